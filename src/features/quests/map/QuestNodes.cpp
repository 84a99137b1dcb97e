/*
 * Turns quest records into map nodes and keeps their look in step with the quest's state. The data
 * object works out that state from the player's progress; the node fills its widgets once in
 * Setup, then applies whatever depends on the state again in each frame through UpdateState.
 * ShowIcon and ShowFigure have to run before UpdateState, which reads the hasIcon_ and hasFigure_
 * they decide. The list's variant adds stars and keeps passed quests, and its map hands taps on as
 * an area id and a quest id.
 */
#include "features/quests/map/QuestNodes.h"

#include "core/settings/ProjectConfig.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Sprite.h"
#include "features/quests/entry/PlaysLeft.h"
#include "features/quests/selection/QuestSelectorRows.h"
#include "lobby/gating/Locker.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/widgets/StarAnimation.h"

namespace NodeMap {

REGISTER_COMPONENT(QuestMapIconNode);
REGISTER_COMPONENT(QuestMapController);

using State = QuestMapIconNodeData::State;

// isEvent reads info, not quest, which has been moved from by then. This depends on info being
// declared before isEvent. The quest must not be null.
QuestMapIconNodeData::QuestMapIconNodeData(std::shared_ptr<const BattleMapInformation> quest,
                                           int spineSortOrder)
    : info(std::move(quest)), isEvent(!info->story.empty()), spineSortOrder(spineSortOrder) {
  UpdateState();
}

void QuestMapIconNodeData::UpdateState() {
  // The lock is tested first, so a quest that was passed but cannot be opened now counts as
  // kLocked.
  state = !info->CanOpenQuest(nullptr, true) ? kLocked
          : info->IsPassedThisQuest()        ? kPassed
                                             : kOpen;
}

// ---- A node

void QuestMapIconNode::Setup(NodeData data, ClickCallback click) {
  // Stores nodeData, which Data() dereferences in everything that follows.
  BaseNodeMapNode::Setup(std::move(data), std::move(click));
  const BattleMapInformation& quest = *Data().info;
  ShowIcon();
  SetText(Name, quest.GetName());
  SetText(subName, quest.GetSubName());
  SetShown(EventObject, Data().isEvent);
  SetShown(BattleObject, !Data().isEvent);
  if (enterBtn) {
    const State state = Data().state;
    enterBtn->SetInteractable(state == State::kOpen ||
                              (state == State::kPassed && CanEnterAgain()));
    enterBtn->buttonID = Format("node_{0}_{1}", quest.areaID, quest.questID);
    enterBtn->RegisterID();
  }
  ShowLockFor(locker.Get(), quest);
  SetShown(playLogLimit, quest.HasDailyLimit());
  SetText(playLogLimit, PlaysLeftText(quest));
  hasFigure_ = ShowFigure();
  const Vec2 hint = hasFigure_ ? facePos : terrainPos;
  if (hintTransform) hintTransform->SetPosition({hint.x, hint.y});
  if (questUI) questUI->Initialize(Data().info, {});
  constexpr auto kForAll = ProjectConfig::EVENT_TYPE::NORMAL;
  // Needs both the quest and the project setting to differ from NORMAL; either one at NORMAL hides
  // it.
  SetShown(r18Hint, quest.isAdult != kForAll && ProjectConfig::isAdult != kForAll);
  UpdateState();
}

void QuestMapIconNode::ShowIcon() {
  const BattleMapInformation& quest = *Data().info;
  hasIcon_ =
      Icon && !quest.atlasName.empty() && !quest.iconName.empty() && quest.GetSprite(Icon.Get());
  if (!hasIcon_ || Data().state != State::kPassed) return;
  const std::string passed = quest.iconName + "-passed";
  // Chosen only during Setup. UpdateState changes the tint and visibility later, but not the
  // sprite name.
  if (Icon->GetAtlas()->Find(passed)) Icon->SetSpriteName(passed);
}

bool QuestMapIconNode::ShowFigure() {
  const int cardID = Data().info->cardID;
  const auto card = face && cardID > 0 ? CardData::GetInstance().GetDataInfo(cardID) : nullptr;
  SetShown(face, card != nullptr);
  if (!card) return false;
  const Vec2 place = face->GetObject().Position().XY();
  // The sort order becomes a negative depth, so order 3 gives z -3, while x and y stay as laid
  // out.
  face->GetObject().SetPosition({place.x, place.y, -static_cast<float>(Data().spineSortOrder)});
  face->Setup_mapChar_spine(card, nullptr);
  return true;
}

bool QuestMapIconNode::StaysWhenPassed() const {
  return !Data().info->story.empty() || !Data().info->endStory.empty();
}

bool QuestMapIconNode::CanEnterAgain() const {
  return Data().info->isPureStory || StaysWhenPassed();
}

void QuestMapIconNode::UpdateState() {
  // frame() can call this before Setup has supplied any data.
  if (!nodeData) return;
  const State state = Data().state;
  // A passed quest without story or end story loses its icon, info and name here. A locked one
  // keeps its icon at half brightness but shows neither info nor name.
  const bool isGone = state == State::kPassed && !StaysWhenPassed();
  const bool isLit = state != State::kLocked && !isGone;
  SetShown(Icon, hasIcon_ && !isGone);
  Tint(Icon, isLit);
  SetShown(InfoObject, isLit);
  SetShown(Name, isLit);
  SetShown(openHint, state == State::kOpen);
  // The figure stands on the map, wherever the screen has lifted that.
  if (const Panel* map = hasFigure_ ? GetObject().GetInParents<Panel>() : nullptr) {
    // Compared first, so that the list is built only when the order differs. A figure with three
    // sorting orders on a panel of order 12 gets {12, 12, 12}.
    if (face->spineMapCharSortOrder != map->Order()) {
      face->SetSortingOrders(std::vector(face->SortingOrders().size(), map->Order()));
    }
  }
}

BaseNodeMapNode* QuestMapController::FindPreviousNode(const BaseNodeMapNode& node) const {
  const auto* data = dynamic_cast<const QuestMapIconNodeData*>(node.nodeData.get());
  if (!data) return nullptr;
  // Requirements are keyed by area id as text, so a quest of area 3 looks under "3". GetNode
  // compares quest ids alone, which suits a map that holds a single area. If the required quest is
  // not on the map, no line is drawn.
  const auto* before = data->info->preBattle.Find(std::to_string(data->info->areaID));
  return before && !before->empty() ? GetNode(before->front()) : nullptr;
}

}  // namespace NodeMap

// ---- Beside the quest list

REGISTER_COMPONENT(MapIconNode);
REGISTER_COMPONENT(QuestMap);

void MapIconNode::Setup(NodeMap::NodeData data, NodeMap::ClickCallback click) {
  QuestMapIconNode::Setup(std::move(data), std::move(click));
  const BattleMapInformation& quest = *Data().info;
  const int conditions = static_cast<int>(quest.starType.size());
  int starCount = 0;
  for (int i = 0; i < conditions; ++i) starCount += quest.IsGotStar(i);
  for (int i = 0; i < std::ssize(StarObjects); ++i) {
    // Stars light from the left by count, not by condition: with conditions 0 and 2 of three met,
    // stars 0 and 1 are lit. Widgets beyond the number of conditions are hidden.
    StarObjects[i]->Setup(i < starCount, false);
    StarObjects[i]->GetObject().SetActive(!Data().isEvent && i < conditions);
  }
}

NodeMap::BaseNodeMapNode* QuestMap::AddNode(std::shared_ptr<const BattleMapInformation> info,
                                            Callback cb) {
  if (!info || !cb) return nullptr;
  const int order = static_cast<int>(Nodes().size());
  // The base version is named because this overload hides it. It links the node at once, with no
  // second pass as in Setup.
  return QuestMapController::AddNode(
      std::make_shared<NodeMap::QuestMapIconNodeData>(info, order),
      [info, cb](const NodeMap::NodeData&) { cb(info->areaID, info->questID); });
}
