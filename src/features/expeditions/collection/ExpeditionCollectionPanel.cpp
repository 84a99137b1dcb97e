/*
 * Shows one expedition's souvenir stats and lets the player plan raises before paying for them.
 * Refresh rebuilds plan_ from the account's levels, while ShowPlan only redraws the rows and
 * buttons from the plan as it stands, so every change to the plan ends in ShowPlan. The rows hold
 * no plan of their own: they draw from the one they are given and report a click through
 * upgradeCallback. Confirm sends the planned levels, and a successful answer leads back to
 * Refresh.
 */
#include "features/expeditions/collection/ExpeditionCollectionPanel.h"

#include <algorithm>
#include <utility>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/events/tasks/UITaskGroupViewer.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/collection/CollectionRules.h"
#include "features/gacha_shop/shop/ShopOpenContext.h"
#include "lobby/LobbyMode.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(ExpeditionCollectionUpgradeObject);
REGISTER_COMPONENT(ExpeditionCollectionPanel);

using std::to_string;

namespace {
constexpr Asking kUpgrade{.captions = {"2_lobby_shop_getList"}, .followsUp = true};

std::optional<Color> If(bool holds, const Color& color) {
  return holds ? std::optional(color) : std::nullopt;
}
}  // namespace

// ---- A row

void ExpeditionCollectionUpgradeObject::UpdateContent(int expeditionID, const LevelPlan& plan,
                                                      size_t index) {
  // The index must lie within the plan's rows; ShowPlan sees to that before it calls.
  const LevelPlan::Row& row = plan.Rows()[index];
  titleLabel->SetText(Caption::GetAbility(AbilityTypeToKey(row.type)));
  levelLabel->SetText(
      Caption::Get("2_lobby_expeditionCollection_abilityLevel", to_string(row.toLevel)));
  Tint(*levelLabel, If(row.IsPlanned(), levelLabelModifiedColor));
  lvMaxLayoutObject->SetActive(row.IsAtTop());
  normalLayoutObject->SetActive(!row.IsAtTop());
  // The current level's value goes into both layouts, the one for a finished row and the one that
  // compares before and after. With nothing planned, before and after read the same.
  const std::string value = ValueText(expeditionID, row.level, row.type);
  abilityValueLabel->SetText(value);
  beforeValueLabel->SetText(value);
  afterValueLabel->SetText(ValueText(expeditionID, row.toLevel, row.type));
  // A row already at its top has no next step to price, and its cost widgets belong to a row that
  // can still rise.
  if (!row.IsAtTop()) ShowCost(plan, index);
}

std::string ExpeditionCollectionUpgradeObject::ValueText(int expeditionID, int level,
                                                         AbilityType type) const {
  const double value = ExpeditionCollection::GetAbilityValue(expeditionID, level, type);
  // Relies on the order of the enum, in which the rates follow the plain stats from CriRate on. As
  // a percentage, 0.1234 reads 12.34%.
  const bool isPercent = ratesInPercent && type >= AbilityType::CriRate;
  return Caption::Get(
      "2_lobby_expeditionCollection_abilityValue",
      isPercent ? Format("{0:0.##}%", value * 100) : Format("{0:#,##0.####}", value));
}

void ExpeditionCollectionUpgradeObject::ShowCost(const LevelPlan& plan, size_t index) {
  const LevelPlan::Row& row = plan.Rows()[index];
  const std::optional<LevelPlan::Cost> cost = plan.NextCost(index);
  if (cost) consumeItemOwnUI->Setup(0, Stuff(cost->itemID, 1));
  // When the plan has reached the top there is no next step, so the item that the card already
  // shows is used to look up what is left.
  const int itemID = cost ? cost->itemID : consumeItemOwnUI->id;
  // Without a next step the need is -1, which a stock of 0 is not below, so neither label takes
  // the fault colour.
  const int need = cost ? cost->amount : -1;
  const int64_t stock = cost || row.IsPlanned() ? plan.Stock(itemID) : 0;
  consumeTotalLabel->SetActive(row.IsPlanned());
  consumeTotalLabel->SetText(CountText(row.predictNeed));
  consumeNeedLabel->SetActive(row.toLevel < row.maxLevel);
  consumeNeedLabel->SetText(CountText(need));
  consumeOwnLabel->SetText(CountText(stock));
  // The stock is what the plan leaves over: with 100 owned, 70 planned and a next step of 40, 30
  // is too little and both labels change colour.
  Tint(*consumeNeedLabel, If(stock < need, consumeNeedLabelFaultColor));
  Tint(*consumeOwnLabel, If(stock < need, ownLabelFaultColor));
  upgradeButton->SetInteractable(plan.CanRaise(index));
}

void ExpeditionCollectionUpgradeObject::Tint(Label& label, std::optional<::Color> color) {
  // The colour is stored only the first time a label is seen, before anything here has changed it.
  // Later calls find that entry, so a tinted colour is never taken for the normal one.
  const ::Color normal = normalColors_.try_emplace(label.InstanceID(), label.Color()).first->second;
  label.SetColor(color.value_or(normal));
}

void ExpeditionCollectionUpgradeObject::ClickUpgrade() {
  // Called through a copy, because the callback leads to ShowPlan, which assigns a new
  // upgradeCallback to this very row while the old one is still running.
  if (const auto upgrade = upgradeCallback) upgrade();
}

// ---- Opening and closing

ExpeditionCollectionPanel* ExpeditionCollectionPanel::Open(OpenLobbyUIButton* button) {
  Object* screen =
      button ? button->TriggerGetGO(true)
             : LobbyMode::instance->Screens().OpenByConfig("2_lobby_expeditionCollection", true);
  return screen ? screen->Get<ExpeditionCollectionPanel>() : nullptr;
}

void ExpeditionCollectionPanel::enabled() {
  UIViewFlow::enabled();
  CloseTasks();
  // An expedition chosen before the panel became active is kept and drawn now, since SetExpedition
  // does not refresh an inactive panel. Otherwise the configured one is taken, if the table has
  // it.
  if (currentExpeditionID >= 0 && currentGroup >= 0) return Refresh();
  const auto first = ExpeditionData::GetInstance().GetDataInfo(
      ConfigIntData::GetInstance().GetConfig("1_forceGoExpeditionID"));
  if (first) SetExpedition(first->id, first->group);
}

void ExpeditionCollectionPanel::Close() {
  UIViewFlow::Close();
  // The list is emptied before the calls, so a listener that adds itself again during its call
  // waits for the next close instead of being called in this one.
  for (const Listener& listener : std::exchange(listeners_, {})) listener(currentExpeditionID);
}

void ExpeditionCollectionPanel::SetExpedition(int expeditionID, int group) {
  currentExpeditionID = expeditionID;
  currentGroup = group;
  expeditionInfo = ExpeditionData::GetInstance().GetDataInfo(expeditionID);
  // For an unknown id the old name stays on the label, and Refresh does nothing while there is no
  // record.
  if (!expeditionInfo) return;
  expeditionNameLabel->SetText(expeditionInfo->GetName());
  if (IsActive()) Refresh();
}

void ExpeditionCollectionPanel::Turn(int step) {
  const std::vector<int> ids = ExpeditionCollection::GetOpenExpeditions(currentGroup);
  const auto count = std::ssize(ids);
  if (count < 2) return;
  const auto found = std::ranges::find(ids, currentExpeditionID);
  const auto index = found == ids.end() ? -1 : found - ids.begin();
  // Adding count keeps the sum from going negative: with three ids, one step back from index 0
  // gives (3 + 0 - 1) % 3 = 2. If the current one is not in the list, index is -1 and a step
  // forward lands on the first.
  SetExpedition(ids[static_cast<size_t>((count + index + step) % count)], currentGroup);
}

// ---- Drawing

void ExpeditionCollectionPanel::Refresh() {
  const auto& profile = ClientData::instance().myProfile;
  if (!expeditionInfo || !profile) return;
  totalProgressLabel->SetText(
      Caption::Get("souvenirs_progress", {CountText(profile->GetTotalExpeditionCollectionLevel()),
                                          CountText(ExpeditionCollection::GetTotalLevel())}));
  resultDataSource->SetSource(WriteJson(profile->GetExpeditionCollectionAbility(true)));
  // Must come before the shop button and ShowPlan, which both read the new rows.
  plan_ = ExpeditionCollection::NewPlan(*expeditionInfo);
  // The shop is offered only while some row is below its top; an expedition without rows hides it
  // as well.
  shopButton->SetActive(!std::ranges::all_of(plan_.Rows(), &LevelPlan::Row::IsAtTop));
  ShowTasks();
  ShowPlan();
}

void ExpeditionCollectionPanel::ShowTasks() {
  TaskData::Infos tasks = ExpeditionCollection::GetTasks(currentExpeditionID, currentGroup);
  taskButton->SetActive(!tasks.empty());
  taskGroupViewer->SetActive(!tasks.empty());
  if (!tasks.empty()) taskGroupViewer->Init(std::move(tasks), [](int) {});
}

void ExpeditionCollectionPanel::ShowPlan() {
  for (size_t index = 0; index < upgradeObjectList.size(); ++index) {
    ExpeditionCollectionUpgradeObject& row = *upgradeObjectList[index];
    row.SetActive(index < plan_.Rows().size());
    // Widgets beyond the plan's rows are hidden and left unfilled, as there is no row to read for
    // them.
    if (index >= plan_.Rows().size()) continue;
    row.UpdateContent(currentExpeditionID, plan_, index);
    row.upgradeCallback = [this, index] {
      // All rows are redrawn after a raise, because they share one stock and a cost planned here
      // can make another row too expensive.
      if (plan_.Raise(index)) ShowPlan();
    };
  }
  resetButton->SetInteractable(!plan_.IsEmpty());
  // Confirming and raising all take turns: one shows only with a plan, the other only without.
  confirmButton->SetActive(!plan_.IsEmpty());
  allUpgradeButton->SetActive(plan_.IsEmpty());
  allUpgradeButton->SetInteractable(plan_.CanRaiseAny());
}

// ---- The plan

void ExpeditionCollectionPanel::Auto() {
  plan_.Auto();
  ShowPlan();
}

void ExpeditionCollectionPanel::UpgradeReset() {
  plan_.Reset();
  ShowPlan();
}

Routine ExpeditionCollectionPanel::Confirm() {
  if (plan_.IsEmpty()) co_return;
  OrderedMap<std::string, ServerAPI::Levels> wanted;
  // Only the rows that rise are sent, as target levels rather than differences, under the
  // expedition's id.
  wanted[to_string(currentExpeditionID)] = plan_.PlannedTargets();
  // Started without waiting, so the effects play while the request is under way. They get a copy
  // of the rows, because Refresh may replace plan_ before the last one has played.
  StartRoutine(PlayGatherEffects(plan_.Rows()));
  const Answer answer = co_await Ask(kUpgrade, ServerAPI::UpgradeExpeditionCollection, wanted);
  // A lost answer closes the panel, and a good one redraws it from the new levels. After another
  // failure neither happens here, so this routine leaves the plan for a further try.
  if (answer.isLost) Close();
  if (answer) Refresh();
}

Routine ExpeditionCollectionPanel::PlayGatherEffects(std::vector<LevelPlan::Row> rows) {
  for (size_t index = 0; index < std::min(rows.size(), spiritGatherEffectList.size()); ++index) {
    if (!rows[index].IsPlanned()) continue;
    spiritGatherEffectList[index]->Play();
    // The pause follows only an effect that was played: with rows 0 and 2 planned and a delay of
    // 0.5, they start at 0 and 0.5 seconds.
    co_await Seconds(upgradeEffectDelay);
  }
}

void ExpeditionCollectionPanel::ClickBtnShop() {
  if (!expeditionInfo || expeditionInfo->shopID < 0) return;
  const auto missing = ExpeditionCollection::GetMissingMaterials(*expeditionInfo);
  // Without complete tables the shop stays closed; the reason has been logged by then.
  if (!missing) return;
  // The panel may be gone when the shop closes, so the reference is tested before use. The refresh
  // picks up what was bought.
  const auto closed = [self = Ref(this)] {
    if (self) self->Refresh();
  };
  CommandManager::Execute(CommandData(CommandType::SHOP_ABOVE, expeditionInfo->shopID, -1, closed),
                          {std::make_shared<ShopOpenContext>(expeditionInfo->goodsID, *missing)});
}
