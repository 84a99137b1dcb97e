/*
 * Places expeditions on the idle map as nodes. The data half turns an expedition into position, ID
 * and state, the node fills its widgets from that, and the controller follows mapPreNode and moves
 * the marks.
 */
#include "features/quests/map/IdleNodes.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "lobby/gating/Locker.h"
#include "masterdata/quests/ExpeditionData.h"

namespace NodeMap {

REGISTER_COMPONENT(IdleGameMapIconNode);
REGISTER_COMPONENT(IdleGameMapController);

IdleGameMapIconNodeData::IdleGameMapIconNodeData(
    std::shared_ptr<const ExpeditionInformation> expedition)
    : info(std::move(expedition)) {
  UpdateState();
}

// Worked out only when called. The node's tint reads the stored state, so later progress shows
// only after another call.
void IdleGameMapIconNodeData::UpdateState() { state = info->CanOpenExpedition() ? kOpen : kLocked; }
float IdleGameMapIconNodeData::MapX() const { return info->mapX; }
float IdleGameMapIconNodeData::MapY() const { return info->mapY; }
int IdleGameMapIconNodeData::ID() const { return info->id; }

void IdleGameMapIconNode::Setup(NodeData data, ClickCallback click) {
  // Has to come first, because Data() reads the nodeData that the base takes over.
  BaseNodeMapNode::Setup(std::move(data), std::move(click));
  const ExpeditionInformation& expedition = *Data().info;
  if (Icon) Icon->SetActive(expedition.GetSprite(Icon.Get()));
  SetText(Name, expedition.GetName());
  SetShown(Name, true);
  SetShown(InfoObject, true);
  if (enterBtn) {
    enterBtn->SetInteractable(true);
    // Expedition 12 becomes node_12. The ID is set before RegisterID, which would otherwise run
    // with the old one.
    enterBtn->buttonID = "node_" + std::to_string(expedition.id);
    enterBtn->RegisterID();
  }
  ShowLockFor(locker.Get(), expedition);
  if (hintTransform) hintTransform->SetPosition({terrainPos.x, terrainPos.y});
}

void IdleGameMapIconNode::frame() {
  // A frame can come before Setup has given the node its data.
  if (nodeData) Tint(Icon, Data().state == IdleGameMapIconNodeData::kOpen);
}

void IdleGameMapIconNode::Click() {
  CenterOnThis();
  BaseNodeMapNode::Click();
}

void IdleGameMapIconNode::Select(bool isSelected) { SetShown(selectHint, isSelected); }

void IdleGameMapIconNode::SetCurrentNodeHint(bool isCurrent) {
  SetShown(currentNodeHint, isCurrent);
}

BaseNodeMapNode* IdleGameMapController::FindPreviousNode(const BaseNodeMapNode& node) const {
  const auto* data = dynamic_cast<const IdleGameMapIconNodeData*>(node.nodeData.get());
  // A mapPreNode of 0 or less means that the expedition has no predecessor.
  return data && data->info->mapPreNode > 0 ? GetNode(data->info->mapPreNode) : nullptr;
}

void IdleGameMapController::SelectNode(int selectedID, int currentID) {
  for (BaseNodeMapNode* node : Nodes()) {
    auto* idle = node->GetComponent<IdleGameMapIconNode>();
    if (!idle) continue;
    // Both marks are set anew on each idle node, so old ones vanish: SelectNode(5, 3) marks 5 as
    // selected and 3 as current, and clears the rest.
    idle->Select(idle->Data().ID() == selectedID);
    idle->SetCurrentNodeHint(idle->Data().ID() == currentID);
  }
}

}  // namespace NodeMap
