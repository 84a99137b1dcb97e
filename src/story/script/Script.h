// What stories and tutorials are made of: a list of nodes, each a line or a command, which tags and
// links join into a way through it.
//
//   Script<EventNode> script;
//   if (script.Load("one-captain")) for (auto* node = script.First(); node; node = node->next) ...
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Log.h"
#include "engine/values/Fields.h"

// What the nodes of both kinds have.
struct ScriptNode {
  bool IsDialogue() const { return command.empty(); }
  bool HasLook() const { return !skin.empty() || !skinAnimate.empty(); }
  // The tag to which `adualtTo` leads in this edition; empty for none.
  std::string_view EditionJump() const;
  // "NORMAL" or "ADULT".
  static std::string_view adualtFlag();

  // Empty for a line.
  std::string command;
  std::string param;
  std::string name, message;
  // A card, or any other number for a picture of the stories; below 0 for nobody.
  int faceID = -1;
  std::string skin;
  std::vector<std::string> skinAnimate;
  std::string music, cv, sound;
  std::string tag;
  // A link, unless it begins with the edition's word.
  std::string adualtTo;
  FIELDS(ScriptNode, void, command, param, name, message, faceID, skin, skinAnimate, music, cv,
         sound, tag, adualtTo)
};

// In the player's language, or in the one that lends it its texts; none when there is no such file.
std::optional<std::string> ScriptText(std::string_view name);
// The command "changeScene". False, with a logged error, when the text is no scene's number.
bool ChangeScene(const std::string& buildIndex);

// A node has `next`, and `Link(script, index)`, which sets the links that it names.
template <typename Node>
class Script {
 public:
  using Nodes = std::vector<std::shared_ptr<Node>>;

  // False when it is missing, or with a logged error when it cannot be read.
  bool Load(std::string_view name) {
    std::optional<std::string> text = ScriptText(name);
    if (!text) return false;
    Nodes nodes;
    std::string problems;
    if (!ReadJson(std::move(*text), nodes, &problems)) {
      LogError("The script " + std::string(name) + " cannot be read: " + problems);
      return false;
    }
    SetEventList(std::move(nodes));
    return true;
  }

  const Nodes& EventList() const { return nodes_; }
  // A node that has no link of its own goes on with the one after it.
  void SetEventList(Nodes nodes) {
    std::erase(nodes, nullptr);
    nodes_ = std::move(nodes);
    for (size_t i = 0; i < nodes_.size(); ++i) {
      Node& node = *nodes_[i];
      node.Link(*this, static_cast<int>(i));
      if (!node.next && i + 1 < nodes_.size()) node.next = nodes_[i + 1].get();
    }
  }
  // Leaves out what comes after that node.
  void CutAfter(int index) {
    Nodes kept(nodes_.begin(), nodes_.begin() + index + 1);
    for (const auto& node : kept) node->next = nullptr;
    SetEventList(std::move(kept));
  }

  int Size() const { return static_cast<int>(nodes_.size()); }
  Node* First() const { return nodes_.empty() ? nullptr : nodes_.front().get(); }

  Node* FindEventNode(std::string_view tag) const {
    Node* found = nullptr;
    for (const auto& node : nodes_) {
      if (node->tag.empty() || node->tag != tag) continue;
      if (found) {
        LogError("Tag:" + std::string(tag) + " has 2 or more.(use first)");
        return found;
      }
      found = node.get();
    }
    if (!found) LogError("Tag:" + std::string(tag) + " is not exist.");
    return found;
  }

  // Whether so many nodes, read without a stop, can only have gone round; logs that.
  bool IsCircle(int readInOneGo) const {
    if (readInOneGo <= Size()) return false;
    LogError("The script goes round in a circle without a line or a wait.");
    return true;
  }

 private:
  Nodes nodes_;
};
