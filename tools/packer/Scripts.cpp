/*
 * Reads the scripts of the story and tutorial packages and gathers what does not fit into one
 * text, so that a single run shows the problems of many scripts. AssetsOf first turns the
 * packages' asset lists into a set for lookup. A ScriptCheck then goes through one file twice, for
 * the tags and then for the rest, and appends to the shared text, which CheckScripts throws at the
 * end. A file that cannot be read as JSON ends the run at once.
 */
#include "Scripts.h"

#include <filesystem>
#include <initializer_list>
#include <set>
#include <string>

#include "ContentProblem.h"
#include "PackageSource.h"
#include "SourceFiles.h"
#include "engine/values/Json.h"
#include "story/EventMode.h"
#include "story/tutorial/TutorialStep.h"

namespace {
using Names = std::set<std::string>;

// Each as "kind:package/name".
Names AssetsOf(const std::vector<PackageSource>& packages) {
  Names assets;
  for (const PackageSource& package : packages) {
    for (const std::string& asset : package.assets) {
      const size_t slash = asset.find('/');
      // "picture/quay-far" of the package "bg" becomes "picture:bg/quay-far". An asset without a
      // slash would make substr throw.
      assets.insert(asset.substr(0, slash) + ":" + package.name + asset.substr(slash));
    }
  }
  return assets;
}

class ScriptCheck {
 public:
  // Keeps references only, so the three must outlive the check; problems is shared by the checks
  // of all files.
  ScriptCheck(const std::filesystem::path& file, const Names& assets, std::string& problems)
      : file_(file), assets_(assets), problems_(problems) {}

  void Run(bool (*isCommand)(std::string_view)) {
    const Json script = ReadSourceJson(file_);
    if (!script.IsArray()) return Report(script, "a script is a list of nodes");
    // The tags are collected in a pass of their own, because a link may lead to a node further
    // down.
    for (const Json& node : script.Items()) {
      const std::string tag = node["tag"].ToText();
      if (!tag.empty() && !tags_.insert(tag).second) Report(node, "a second tag \"" + tag + "\"");
    }
    for (const Json& node : script.Items()) {
      const std::string command = node["command"].ToText();
      if (!command.empty() && !isCommand(command)) {
        Report(node, "there is no command \"" + command + "\"");
      }
      CheckLinks(node);
      CheckAssets(node, command);
      CheckChoice(node, command);
    }
  }

 private:
  void Report(const Json& where, const std::string& reason) {
    problems_ += ContentProblem(file_, where.Line(), reason).what() + std::string("\n");
  }

  void CheckLinks(const Json& from) {
    for (const char* link :
         {"to", "femaleTo", "maleTo", "normalTo", "normalFemaleTo", "normalMaleTo", "adualtTo"}) {
      // An "adualtTo" that begins with the flag is no tag, and is not looked up.
      const std::string tag = from[link].ToText();
      const bool isNoLink =
          link == std::string_view("adualtTo") && tag.starts_with(ScriptNode::adualtFlag());
      if (!tag.empty() && !isNoLink && !tags_.contains(tag)) {
        Report(from, "there is no tag \"" + tag + "\"");
      }
    }
  }

  // `package` is meant by a name that has none.
  void Need(const Json& name, std::initializer_list<const char*> kinds, const char* package = "") {
    std::string path = name.ToText();
    // An absent name needs nothing, and one with "[lang]" is not a finished path to look up.
    if (path.empty() || path.find("[lang]") != path.npos) return;
    // A music "harbour" is looked up as "bgm/harbour".
    if (path.find('/') == path.npos) path = package + ("/" + path);
    // One match among the kinds is enough, with or without "cv/" in front of the path; the message
    // names only the first kind.
    for (const std::string kind : kinds) {
      if (assets_.contains(kind + ":" + path) || assets_.contains(kind + ":cv/" + path)) return;
    }
    Report(name, std::string("there is no ") + *kinds.begin() + " \"" + path + "\"");
  }

  void CheckAssets(const Json& node, const std::string& command) {
    Need(node["music"], {"sound"}, "bgm");
    Need(node["sound"], {"sound"}, "sfx");
    Need(node["cv"], {"sound"});
    Need(node["background"], {"picture", "template"}, "bg");
    Need(node["prefab"], {"template"}, "eventprefab");
    if (node["assetName"].ToText().find('/') != std::string::npos) {
      Need(node["assetName"], {"picture", "template", "figure"});
    }
    if (command == "image on") Need(node["cg"], {"picture"}, "bg");
    if (command == "spine on") Need(node["param"], {"figure"});
    if (command.starts_with("fx") || command == "fade") Need(node["param"], {"template"});
  }

  void CheckChoice(const Json& node, const std::string& command) {
    const Json& options = node["option"];
    if (command == "switch" && options.Size() == 0) Report(node, "a choice without options");
    Names keys;
    for (const Json& option : options.Items()) {
      CheckLinks(option);
      if (std::string key = option["pickFlagKey"].ToText(); !key.empty()) keys.insert(key);
    }
    // Empty keys are not in the set and repeated ones only once: three options with the keys
    // "left", "left" and "right" give two, and that is reported.
    if (!keys.empty() && keys.size() != options.Size()) {
      Report(node, "either each option has a pickFlagKey of its own, or none has one");
    }
  }

  const std::filesystem::path& file_;
  const Names& assets_;
  std::string& problems_;
  Names tags_;
};
}  // namespace

void CheckScripts(const std::vector<PackageSource>& packages) {
  const Names assets = AssetsOf(packages);
  std::string problems;
  for (const PackageSource& package : packages) {
    const bool isStory = package.name.starts_with("event_");
    if (!isStory && !package.name.starts_with("tutorial_")) continue;
    for (const std::filesystem::path& file : package.files) {
      // Scripts are the JSON files directly in a folder "text"; the package's other files are
      // passed over.
      if (file.parent_path().filename() != "text" || file.extension() != ".json") continue;
      ScriptCheck(file, assets, problems)
          .Run(isStory ? EventMode::IsCommand : TutorialStep::IsCommand);
    }
  }
  if (problems.empty()) return;
  problems.pop_back();
  throw std::runtime_error(problems);
}
