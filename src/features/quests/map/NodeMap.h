// A map of nodes to tap, each joined by a line to the one that it follows. It knows nothing of what
// they stand for: see QuestNodes.h and IdleNodes.h.
//
//   map->Setup(data, [](const NodeMap::NodeData& tapped) { ... });
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class LineRenderer;
class Locker;
class ScrollView;
class Sprite;

namespace NodeMap {

struct INodeData {
  virtual ~INodeData() = default;
  // Its place on the map.
  virtual float MapX() const = 0;
  virtual float MapY() const = 0;
  // What the map finds it by.
  virtual int ID() const { return -1; }
};
using NodeData = std::shared_ptr<INodeData>;
using ClickCallback = std::function<void(const NodeData& data)>;

class BaseNodeMapNode : public Component {
 public:
  virtual void Setup(NodeData data, ClickCallback click);
  virtual void SetPreviousNode(BaseNodeMapNode* node);
  virtual void DrawLine();
  virtual void Click();
  virtual void Select(bool /*isSelected*/) {}
  void CenterOnThis();

  NodeData nodeData;
  Ref<BaseNodeMapNode> prevNode;
  // May be missing.
  Ref<LineRenderer> line;

 protected:
  // The icon of what cannot be entered is greyed.
  static void Tint(const Ref<Sprite>& icon, bool isLit);

 private:
  ClickCallback clickCB;

  FIELDS(BaseNodeMapNode, Component, line)
  OPERATIONS(BaseNodeMapNode, Click, CenterOnThis)
};

class BaseNodeMapController : public Component {
 public:
  // Takes the place of the map before. Nodes are kept and used again.
  virtual void Setup(const std::vector<NodeData>& data, const ClickCallback& click);
  void ClearNode();
  // After those that it has. Null without data or a template.
  BaseNodeMapNode* AddNode(NodeData data, ClickCallback click);
  // Among the nodes before it; here the last of them.
  virtual BaseNodeMapNode* FindPreviousNode(const BaseNodeMapNode& node) const;
  // Null when this map has none of that id.
  BaseNodeMapNode* GetNode(int id) const;
  // The nodes of this map.
  std::vector<BaseNodeMapNode*> Nodes() const;
  // Brings a node into the middle, as far as the map reaches.
  void CenterOn(const BaseNodeMapNode& node);

 private:
  BaseNodeMapNode* MakeNode();

  Ref<Object> Root;
  // The depth of the lines.
  int lineOrder = -1;
  // May be missing.
  Ref<ScrollView> nodeScrollView;
  // Where in that view a node comes to rest, from its middle.
  Vec2 restingPoint;
  // "MapNode" where the layout has none.
  Ref<Object> nodeRef;
  std::vector<Ref<BaseNodeMapNode>> nodes;
  size_t used_ = 0;

  FIELDS(BaseNodeMapController, Component, Root, lineOrder, nodeScrollView, restingPoint, nodeRef)
};

}  // namespace NodeMap

// Shows the lock with the first quest that `record` still waits for, or hides it. It may be
// missing.
void ShowLockFor(Locker* locker, int areaID, int questID);
template <typename Record>
void ShowLockFor(Locker* locker, const Record& record) {
  int areaID = -1, questID = -1;
  record.GetOneNoPassedID(nullptr, areaID, questID);
  ShowLockFor(locker, areaID, questID);
}
