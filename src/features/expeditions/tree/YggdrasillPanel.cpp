/*
 * Builds the tree once in created, one copied node object for each record in a chain, and
 * afterwards only changes the states of those objects. Refresh reads the player's learned ids and
 * material anew, recolours the tree and then redraws the open detail. Touching a node makes it
 * handlingNode and works out willUpgradeNodeInfoList, which the confirm panel shows and the
 * request sends. So a node's detail has to be open before an upgrade can be confirmed. After a
 * successful request both panels close and Refresh runs again.
 */
#include "features/expeditions/tree/YggdrasillPanel.h"

#include <algorithm>
#include <optional>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/texts/Localizer.h"
#include "engine/values/NumberFormat.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/Ports.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/widgets/UISpriteStitching.h"

REGISTER_COMPONENT(YggdrasillNodeObject);
REGISTER_COMPONENT(YggdrasillPanel);

using LampTree::State;
using std::to_string;

namespace {
constexpr Asking kAsking{.captions = {"2_lobby_shop_getList"}, .followsUp = true};

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }
const UserInfo& Profile() { return *ClientData::instance().myProfile; }
}  // namespace

// ---- A node

void YggdrasillNodeObject::SetData(LampTree::Node node) {
  data = std::move(node);
  const std::string key(data->GetAbilityKey());
  const bool isRate = data->ValueIsDouble();
  // A rate of 0.07 is shown as 7. Fifteen digits hide the tail of the binary product, which is
  // 7.000000000000001.
  const std::string value =
      isRate ? FormatNumber(data->GetDoubleValue() * 100, "G15") : CountText(data->GetIntValue());
  SetText(abilityTitleLabel, Caption::GetAbility(key));
  SetText(abilityValueLabel, Caption::Get(isRate ? "2_lobby_yggdrasill_abilityValue_double"
                                                 : "2_lobby_yggdrasill_abilityValue_int",
                                          value));
  SetText(detailLabel, Caption::Get("2_lobby_yggdrasill_nodeDetail_" + key, value));
  if (abilityIcon) abilityIcon->SetSpriteName(key);
  if (lineSprite) ShowLine();
}

void YggdrasillNodeObject::ShowLine() {
  // A node that requires nothing has a negative requireID and so no branch below it.
  lineSprite->SetActive(data->requireID >= 0);
  if (data->requireID < 0) return;
  if (lineSpriteMax > 0) {
    lineSprite->SetSpriteName(
        Format(lineSpriteNameFormat, Random::Shared().Range(0, lineSpriteMax)));
  }
  // With an origin height of 100 and an offset height of 20, an offset of 2 gives 140. PlaceLine
  // spaces the nodes by its own two step fields, so the two pairs have to be kept in tune.
  lineSprite->SetSize({static_cast<float>(lineOriginWidth + lineOffsetWidth * data->offset),
                       static_cast<float>(lineOriginHeight + lineOffsetHeight * data->offset)});
}

// One of the three objects is shown at a time. The branch has just two colours, as learned and
// unlearned share the original one.
void YggdrasillNodeObject::SetNodeSatate(State state) {
  nodeState = state;
  SetShown(learnedObject, state == State::Learned);
  SetShown(unlearnedObject, state == State::Unlearned);
  SetShown(lockedObject, state == State::Locked);
  if (!lineSprite) return;
  lineSprite->SetColor(state == State::Locked ? lineColor_locked : lineColor_origin);
}

void YggdrasillNodeObject::SetSelected(bool isSelected) { SetShown(selectedObject, isSelected); }

// ---- The tree

void YggdrasillPanel::created() {
  // Owned counts this item, so the id must be set before the first Refresh.
  consumeItemID = Config("2_lobby_yggdrasill_consumeItemID");
  consumeItemUI->Setup(0, Stuff(consumeItemID, 0));
  TotalNodeAmount = static_cast<int>(YggdrasillData::GetInstance().GetDataInfos()->size());

  int height = 0;
  for (int line = 0; nodePrefab && line < std::ssize(lineRootList); ++line) {
    const float top = PlaceLine(line);
    // Cut down to a whole number and raised by one, so that the highest node is not clipped. With
    // a step of 100 and two nodes of offset 0, top is 100, height becomes 101 and the background
    // gets 101 + 1 + 100 = 202.
    if (top > static_cast<float>(height)) height = static_cast<int>(top) + 1;
  }
  nodeBackground->Generate(height + 1 + static_cast<int>(originYPerNode));
}

float YggdrasillPanel::PlaceLine(int line) {
  // Starts one step below zero, so that a first node with offset 0 lands at 0. A line without
  // nodes answers this negative value, which does not raise the height.
  float y = -originYPerNode;
  for (const LampTree::Node& node : LampTree::ChainOf(line)) {
    Object& object = Object::Copy(nodePrefab->GetObject(), &*lineRootList[line]);
    object.SetName("node_" + to_string(node->id));
    nodeObjectList.emplace_back(object.Get<YggdrasillNodeObject>())->SetData(node);
    y += originYPerNode + offsetYPerNode * static_cast<float>(node->offset);
    object.SetPosition({0, y, 0});
    object.SetActive(true);
  }
  return y;
}

void YggdrasillPanel::enabled() {
  UIViewFlow::enabled();
  // The detail is closed first, so Refresh finds no handlingNode to redraw. Scrolling comes last
  // because it reads the states that Refresh sets.
  CloseUpgradeConfirm();
  CloseNodeDetail();
  Refresh();
  ScrollToLowestLearnable();
}

int YggdrasillPanel::Owned() const { return ClientData::instance().GetAmount(consumeItemID); }

void YggdrasillPanel::Refresh() {
  resultDataSource->SetSource(WriteJson(Profile().GetYggdrasillAbility(true)));
  consumeOwnLabel->SetText(CountText(Owned()));
  RefreshNodeState();
  // Set before the localizer refreshes, as the progress label shows this count.
  LearnedNodeAmount = static_cast<int>(Profile().yggdrasillLearnedIDs.size());
  nodeAmountLocalizer->Refresh();
  // Must follow RefreshNodeState, since the detail copies its state from the node in the tree.
  if (handlingNode) ShowDetail();
}

void YggdrasillPanel::RefreshNodeState() {
  const std::vector<int>& learned = Profile().yggdrasillLearnedIDs;
  const int owned = Owned();
  for (const Ref<YggdrasillNodeObject>& node : nodeObjectList) {
    // Each node is weighed against the whole amount owned, so two can both be Unlearned although
    // the player can pay for only one of them.
    node->SetNodeSatate(LampTree::StateOf(node->Data(), learned, owned));
  }
  resetButton->SetInteractable(!learned.empty());
}

void YggdrasillPanel::ScrollToLowestLearnable() {
  float topY = 0;
  std::optional<float> bottomY;
  for (const Ref<YggdrasillNodeObject>& node : nodeObjectList) {
    const float y = node->GetObject().Position().y;
    topY = std::max(topY, y);
    // Finds the lowest node that can be paid for now; learned and locked ones are passed over.
    if (node->NodeState() == State::Unlearned) bottomY = std::min(bottomY.value_or(y), y);
  }
  nodeScrollView->ContentChanged();
  // With the top node at 400 and the lowest learnable one at 100, the amount is 1 - 100 / 400 =
  // 0.75. With nothing to learn, or a tree of no height, it is 1, which also avoids dividing by
  // zero.
  nodeScrollView->SetDragAmount({0.5f, bottomY && topY != 0 ? 1 - *bottomY / topY : 1});
}

void YggdrasillPanel::FindItem() { UIPorts::Current().speedAccess(consumeItemID, 0); }

// ---- Learning

void YggdrasillPanel::OpenNodeDetail(Ref<Object> node) {
  auto* touched = node ? node->Get<YggdrasillNodeObject>() : nullptr;
  if (!touched) return;
  // Deselected before the new one is selected, so touching the same node twice leaves it selected.
  if (handlingNode) handlingNode->SetSelected(false);
  handlingNode = touched;
  touched->SetSelected(true);
  resultPanel->SetActive(false);
  detailPanel->SetActive(true);
  ShowDetail();
}

void YggdrasillPanel::ShowDetail() {
  const LampTree::Node& node = handlingNode->Data();
  // The list starts with the node itself, so more than one entry means that earlier nodes are
  // learned along with it. It is kept for the confirm panel and the request.
  willUpgradeNodeInfoList = LampTree::LearnList(node, Profile().yggdrasillLearnedIDs);
  ExtraUpgradeHint->SetText(willUpgradeNodeInfoList.size() > 1
                                ? Caption::Get("2_lobby_yggdrasill_upgradeHint_extra",
                                               CountText(LampTree::CostOf(willUpgradeNodeInfoList)))
                                : Caption::Get("2_lobby_yggdrasill_upgradeHint"));
  nodeDetailObject->SetData(node);
  nodeDetailObject->SetNodeSatate(handlingNode->NodeState());
  // This is the price of the one node. The sum with those before it stands in the hint above.
  nodeConsumeNeedLabel->SetText(CountText(node->consumeNeed));
  nodeConsumeOwnLabel->SetText(CountText(Owned()));
  upgradeButton->SetInteractable(handlingNode->NodeState() == State::Unlearned);
}

void YggdrasillPanel::CloseNodeDetail() {
  if (handlingNode) handlingNode->SetSelected(false);
  handlingNode = nullptr;
  detailPanel->SetActive(false);
  resultPanel->SetActive(true);
}

void YggdrasillPanel::OpenUpgradeConfirm() {
  // A learned node's list still holds the node itself, so the state has to be tested and not the
  // list.
  if (!handlingNode || handlingNode->NodeState() != State::Unlearned) return;
  confirmPanel->SetActive(true);
  confirmScrollView->Show<YggdrasillNodeObject>(
      willUpgradeNodeInfoList,
      [](YggdrasillNodeObject& row, const LampTree::Node& node) { row.SetData(node); });
  allConsumeNeedLabel->SetText(CountText(LampTree::CostOf(willUpgradeNodeInfoList)));
  allConsumeOwnLabel->SetText(CountText(Owned()));
}

Routine YggdrasillPanel::ClickUpgradeConfirm() {
  if (!handlingNode) co_return;
  std::vector<int> ids;
  for (const LampTree::Node& node : willUpgradeNodeInfoList) ids.push_back(node->id);
  SpiritGatherEffect->targetPoint = handlingNode->GetObject();
  // Plays at once, without waiting for the answer.
  SpiritGatherEffect->Play();
  const Answer answer = co_await Ask(kAsking, ServerAPI::UpgradeYggdrasill, ids);
  if (answer.isLost) Close();
  if (!answer) co_return;
  // Clears handlingNode before Refresh, which would otherwise open the learned node's detail
  // again.
  CloseNodeDetail();
  CloseUpgradeConfirm();
  Refresh();
}

Routine YggdrasillPanel::ClickReset() {
  const auto fee = ItemData::GetInstance().Find(Config("2_lobby_yggdrasill_resetConsumeItemID"));
  if (!fee) co_return;
  const std::string question = Caption::Get(
      "2_lobby_yggdrasill_resetMessage",
      {fee->GetName(), CountText(Config("2_lobby_yggdrasill_resetConsumeItemAmount"))});
  if (!co_await Confirm(Caption::Get("2_lobby_yggdrasill_resetTitle"), question)) co_return;
  // Paying with gems takes a second confirmation.
  if (ItemData::IsGem(fee->id)) {
    const std::string again = Caption::Get("2_lobby_yggdrasill_confirmReset");
    if (!co_await Confirm(Caption::Get("uipop_system"), again)) co_return;
  }
  const Answer answer = co_await Ask(kAsking, ServerAPI::ResetYggdrasill);
  if (answer.isLost) Close();
  // An open detail stays open, and Refresh works out its list and price again from the emptied
  // tree.
  if (answer) Refresh();
}
