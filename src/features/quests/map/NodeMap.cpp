/*
 * Places nodes on a scrolling map and joins each by a line to the one it follows. Nodes sit in a
 * pool: the first used_ entries are on the map, the rest are hidden and wait to be filled again.
 * Setup empties the map, adds nodes from the data and then links them all once more. A tap goes
 * from the node's Click to the callback that was given to Setup or AddNode.
 */
#include "features/quests/map/NodeMap.h"

#include "core/files/FileManager.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/LineRenderer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/gating/Locker.h"

void ShowLockFor(Locker* locker, int areaID, int questID) {
  if (!locker) return;
  // Either id at -1 means that nothing is waited for. The lock is then hidden and its old limits
  // stay as they were.
  const bool isLocked = areaID != -1 && questID != -1;
  if (isLocked) {
    locker->LimitArea = areaID;
    locker->LimitStage = questID;
    locker->LevelStage = -1;
    locker->hintStr.clear();
  }
  locker->SetActive(isLocked);
}

namespace NodeMap {

REGISTER_COMPONENT(BaseNodeMapNode);
REGISTER_COMPONENT(BaseNodeMapController);

// ---- A node

void BaseNodeMapNode::Setup(NodeData data, ClickCallback click) {
  nodeData = std::move(data);
  clickCB = std::move(click);
  GetObject().SetPosition({nodeData->MapX(), nodeData->MapY(), 0});
  DrawLine();
}

void BaseNodeMapNode::SetPreviousNode(BaseNodeMapNode* node) {
  prevNode = node;
  DrawLine();
}

void BaseNodeMapNode::DrawLine() {
  if (!line) return;
  const Vec2 here = GetObject().Position().XY();
  // Both points are relative to this node. With the node at (100, 50) and the previous one at (40,
  // 50), the line runs from (0, 0) to (-60, 0). Without a previous node both ends fall on (0, 0).
  line->SetPoints({}, prevNode ? prevNode->GetObject().Position().XY() - here : Vec2());
}

void BaseNodeMapNode::Click() {
  // The callback may build the map anew.
  if (const ClickCallback click = clickCB) click(NodeData(nodeData));
}

void BaseNodeMapNode::CenterOnThis() {
  if (auto* map = GetObject().GetInParents<BaseNodeMapController>()) map->CenterOn(*this);
}

void BaseNodeMapNode::Tint(const Ref<Sprite>& icon, bool isLit) {
  const float shade = isLit ? 1 : 0.5f;
  if (icon) icon->SetColor({shade, shade, shade, 1});
}

// ---- The map

void BaseNodeMapController::Setup(const std::vector<NodeData>& data, const ClickCallback& click) {
  ClearNode();
  for (const NodeData& entry : data) AddNode(entry, click);
  // A node may follow one that is listed after it.
  for (BaseNodeMapNode* node : Nodes()) node->SetPreviousNode(FindPreviousNode(*node));
  if (nodeScrollView) nodeScrollView->ResetPosition();
}

void BaseNodeMapController::ClearNode() {
  // Has to run before used_ is reset, since Nodes() reports only the first used_ entries.
  for (BaseNodeMapNode* node : Nodes()) node->SetActive(false);
  used_ = 0;
}

BaseNodeMapNode* BaseNodeMapController::AddNode(NodeData data, ClickCallback click) {
  if (!data) return nullptr;
  // MakeNode appends to the pool, and it is called only when used_ equals nodes.size(), so the new
  // node lands at index used_. A failure leaves used_ unchanged.
  BaseNodeMapNode* node = used_ < nodes.size() ? nodes[used_].Get() : MakeNode();
  if (!node) return nullptr;
  node->SetActive(true);
  node->Setup(std::move(data), std::move(click));
  if (node->line) node->line->SetDepth(lineOrder);
  node->SetPreviousNode(FindPreviousNode(*node));
  ++used_;
  return node;
}

BaseNodeMapNode* BaseNodeMapController::MakeNode() {
  const auto loaded = nodeRef ? nullptr : FileManager::LoadPrefab("MapNode");
  const Object* model = loaded ? &loaded->Original() : nodeRef.Get();
  if (!model || !model->Get<BaseNodeMapNode>()) return nullptr;
  Object& copy = Object::Copy(*model, {.parent = Root.Get(), .resetPlace = true});
  return nodes.emplace_back(copy.Get<BaseNodeMapNode>()).Get();
}

BaseNodeMapNode* BaseNodeMapController::FindPreviousNode(const BaseNodeMapNode& node) const {
  BaseNodeMapNode* previous = nullptr;
  for (BaseNodeMapNode* other : Nodes()) {
    if (other == &node) break;
    previous = other;
  }
  return previous;
}

BaseNodeMapNode* BaseNodeMapController::GetNode(int id) const {
  for (BaseNodeMapNode* node : Nodes()) {
    if (node->nodeData->ID() == id) return node;
  }
  return nullptr;
}

std::vector<BaseNodeMapNode*> BaseNodeMapController::Nodes() const {
  std::vector<BaseNodeMapNode*> shown;
  for (size_t i = 0; i < used_; ++i) shown.push_back(nodes[i].Get());
  return shown;
}

void BaseNodeMapController::CenterOn(const BaseNodeMapNode& node) {
  constexpr float kStrength = 8;
  if (!nodeScrollView) return;
  const Object& view = nodeScrollView->GetObject();
  // How far the content has to move: the resting place minus the node's place in the view. With
  // the resting place at (0, 0) and the node at (300, -40), way is (-300, 40), or (-300, 0) if the
  // view cannot move vertically.
  Vec2 way = nodeScrollView->GetPanel()->FinalClip().center + restingPoint -
             view.ToLocal(node.GetObject().WorldPosition()).XY();
  if (!nodeScrollView->CanMoveHorizontally()) way.x = 0;
  if (!nodeScrollView->CanMoveVertically()) way.y = 0;
  nodeScrollView->SpringWithinBounds(view.Position().XY() + way, kStrength);
}

}  // namespace NodeMap
