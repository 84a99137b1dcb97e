/*
 * Lets the player plan raises of the training stats and sends them together. Refresh builds plan_
 * from the account, one row for each entry of upgradeObjectList and in the same order, so an index
 * means the same row in both. Raising, Auto and UpgradeReset change plan_ alone and have ShowPlan
 * draw it again. Confirm sends the targets, and a successful answer leads back to Refresh, which
 * replaces the plan with the levels now reached.
 */
#include "features/expeditions/training/TeamTrainingPanel.h"

#include <algorithm>

#include "battle/rules/BattleFormula.h"
#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/NumberFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/training/DemonstrationBattle.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/Ports.h"
#include "ui/framework/bound/DataSource.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(TeamTrainingUpgradeObject);
REGISTER_COMPONENT(TeamTrainingPanel);

using std::to_string;

namespace {
constexpr Asking kUpgrade{.captions = {"2_lobby_shop_getList"}, .followsUp = true};

int Config(std::string_view key) { return ConfigIntData::GetInstance().GetConfig(key); }
}  // namespace

// ---- A row

std::string TeamTrainingUpgradeObject::ValueText(AbilityType type, int level) {
  const std::string_view key = AbilityTypeToKey(type);
  if (key.empty()) return "0";
  const double value = BattleFormula::CalculateTeamTrainingAbilitValue(level, key);
  // Goes by the order of the enum: CriRate and whatever follows it get the rate format, so a new
  // type's place there decides how it is written.
  const bool isRate = type >= AbilityType::CriRate;
  return Caption::Get(
      "2_lobby_teamTraining_abilityValue",
      FormatNumber(value, isRate ? Caption::Get("2_lobby_teamTraining_doubleFormat") : "0"));
}

void TeamTrainingUpgradeObject::Show(const LevelPlan& plan, size_t index, int currentLayer,
                                     int consumeItemID) {
  // Taken once, before the first SetColor below; a later reading could pick up a changed colour as
  // the normal one.
  if (!normal_) {
    normal_ = {levelLabel->Color(), consumeNeedLabel->Color(), consumeOwnLabel->Color()};
  }
  const LevelPlan::Row& row = plan.Rows()[index];
  const int toLevelInLayer = TeamTraining::GetLevelInLayer(row.toLevel, currentLayer);
  levelLabel->SetText(Caption::Get("2_lobby_teamTraining_abilityLevel", to_string(toLevelInLayer)));
  levelLabel->SetColor(row.IsPlanned() ? levelLabelModifiedColor : normal_->level);

  lvMaxLayoutObject->SetActive(row.IsAtTop());
  normalLayoutObject->SetActive(!row.IsAtTop());
  // Lifts the fade that a disabled button left from the last drawing, so the colours below are set
  // on a plain one.
  upgradeButton->SetInteractable(true);
  if (row.IsAtTop()) {
    abilityValueLabel->SetText(ValueText(abilityType, row.toLevel));
  } else {
    const int64_t stock = plan.Stock(consumeItemID);
    const int need = TeamTraining::CalcualteConsumeNeed(row.toLevel);
    beforeLabel->SetText(ValueText(abilityType, row.level));
    afterLabel->SetText(ValueText(abilityType, row.toLevel));
    totalNeedLabel->SetText(CountText(row.predictNeed));
    consumeNeedLabel->SetText(CountText(need));
    // A row planned up to its top has no next step to price.
    consumeNeedLabel->SetActive(row.toLevel < row.maxLevel);
    // Having exactly enough is no fault: a need of 50 is marked at a stock of 49, but not at 50.
    consumeNeedLabel->SetColor(stock < need ? consumeNeedLabelFaultColor : normal_->need);
    consumeOwnLabel->SetText(CountText(stock));
    consumeOwnLabel->SetColor(stock < row.predictNeed ? consumeNeedLabelFaultColor : normal_->own);
  }
  // Last, since a flat button fades what stands on it from the colours that it finds.
  upgradeButton->SetInteractable(plan.CanRaise(index));
}

void TeamTrainingUpgradeObject::ClickUpgrade() {
  // The row passes its own object, which the panel compares by address to find the index.
  upgradeCallback.Invoke(GetObject(), Ref<Object>(GetObject()));
}

// ---- The screen

void TeamTrainingPanel::created() {
  consumeItemID = Config("2_lobby_teamTraining_consumeItemID");
  for (const Ref<UITemplateCard>& cell : consumeItemUIs) cell->Setup(0, Stuff(consumeItemID, 0));
  // Read before the first ShowPlan, which may recolour the label.
  ownColor_ = consumePredictOwnLabel->Color();
}

void TeamTrainingPanel::enabled() {
  UIViewFlow::enabled();
  Refresh();
}

void TeamTrainingPanel::Refresh() {
  const UserInfo& profile = *ClientData::instance().myProfile;
  resultDataSource->SetSource(WriteJson(profile.GetTeamTrainingAbility(true)));
  currentLayer = profile.GetTeamTrainingLayer();
  layerLabel->SetText(Caption::Get("2_lobby_teamTraining_layer", to_string(currentLayer + 1)));

  // Layers count from 0. With an interval of 10, layer 2 is shown as 3 and its stats end at level
  // 30.
  const int top = (currentLayer + 1) * Config("2_lobby_teamTraining_layerInterval");
  std::vector<LevelPlan::Row> rows;
  for (const Ref<TeamTrainingUpgradeObject>& row : upgradeObjectList) {
    rows.push_back({row->abilityType, TeamTraining::GetAbilityLevel(row->abilityType), top});
  }
  // The item is captured by value, so the plan does not reach back into the panel. The cost comes
  // from the function that Show uses for the next step, which keeps label and plan in agreement.
  plan_ = LevelPlan(std::move(rows), [item = consumeItemID](AbilityType, int level) {
    return LevelPlan::Cost{item, TeamTraining::CalcualteConsumeNeed(level)};
  });
  ShowPlan();
  // May be called on each refresh, since a battle already showing the same layer and seed is left
  // alone.
  if (battle) battle->Play(currentLayer);
}

void TeamTrainingPanel::ShowPlan() {
  for (size_t i = 0; i < plan_.Rows().size(); ++i) {
    upgradeObjectList[i]->Show(plan_, i, currentLayer, consumeItemID);
  }
  const int64_t stock = plan_.Stock(consumeItemID);
  // A stock that differs from what the account holds is a forecast, and its colour tells the
  // player so.
  const bool isUntouched = stock == ClientData::instance().GetAmount(consumeItemID);
  consumePredictOwnLabel->SetText(CountText(stock));
  consumePredictOwnLabel->SetColor(isUntouched ? ownColor_ : consumePredictOwnLabelModifiedColor);

  const bool hasPlan = !plan_.IsEmpty();
  resetButton->SetInteractable(hasPlan);
  // Confirm and auto take turns: one is active exactly when the other is not.
  confirmButton->SetActive(hasPlan);
  confirmButton->SetInteractable(hasPlan);
  autoButton->SetActive(!hasPlan);
  autoButton->SetInteractable(plan_.CanRaiseAny());
}

void TeamTrainingPanel::UpgradeObjectUpgradeCallback(Ref<Object> row) {
  for (size_t i = 0; i < upgradeObjectList.size(); ++i) {
    // Raise is tried for the matching row alone. If it succeeds all rows are redrawn, because they
    // share one stock.
    if (&upgradeObjectList[i]->GetObject() == row.Get() && plan_.Raise(i)) ShowPlan();
  }
}

void TeamTrainingPanel::Auto() {
  plan_.Auto();
  ShowPlan();
}

void TeamTrainingPanel::UpgradeReset() {
  plan_.Reset();
  ShowPlan();
}

void TeamTrainingPanel::FindItem() { UIPorts::Current().speedAccess(consumeItemID, 0); }

Routine TeamTrainingPanel::Confirm() {
  if (plan_.IsEmpty()) co_return;
  // Comes before the request because it reads the planned needs, which Refresh replaces
  // afterwards.
  PlayGatherEffect();
  const Answer answer = co_await Ask(kUpgrade, ServerAPI::UpgradeTeamTraining, plan_.AllTargets());
  if (answer.isLost) Close();
  // Without a successful answer plan_ is not rebuilt here, so the planned raises are still there.
  if (answer) Refresh();
}

void TeamTrainingPanel::PlayGatherEffect() {
  std::vector<Ref<Object>>& points = SpiritGatherEffect->sourcePoints;
  // The list belongs to the effect and still holds the points of the last run.
  points.clear();
  for (size_t i = 0; i < plan_.Rows().size(); ++i) {
    // At 50 for each spark, a need of 1230 gives 24, which a limit of 20 cuts to 20, and a need of
    // 49 gives none. A consumePerEffect of 0 turns sparks off instead of dividing by zero.
    int64_t sparks = consumePerEffect == 0 ? 0 : plan_.Rows()[i].predictNeed / consumePerEffect;
    // A limit of 0 or less means no limit.
    if (maxEffectCount > 0) sparks = std::min<int64_t>(sparks, maxEffectCount);
    // A row's object is entered once for each of its sparks, so the size of the list is also the
    // particle count.
    for (; sparks > 0; --sparks) points.emplace_back(upgradeObjectList[i]->GetObject());
  }
  SpiritGatherEffect->particleCount = static_cast<int>(points.size());
  SpiritGatherEffect->Play();
}
