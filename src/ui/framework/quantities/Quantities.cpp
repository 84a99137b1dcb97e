/*
 * Handles amounts in a picker with bounds, a dialog built on it and a stepping list row, beside a
 * button that shows a price. In the picker each step of the player goes through Choose, which
 * stores the value, redraws, tells the listeners and last the callback. The row keeps its own
 * count and redraws and tells in ForceUpdateQuality. Both turn a held button into steps in frame
 * and end the hold at a bound. The price button is redrawn whole from its fields.
 */
#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "model/things/HoldingCaps.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/quantities/ConsumeButtonInfo.h"
#include "ui/framework/quantities/UIChangeQuality.h"
#include "ui/framework/quantities/UIQualitySelection.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIQuality);
REGISTER_COMPONENT(UIQualitySelection);
REGISTER_COMPONENT(UIChangeQuality);
REGISTER_COMPONENT(ConsumeButtonInfo);

using std::to_string;

namespace {
constexpr int kUsualSystemMax = 999;

void Enable(const Ref<Button>& button, bool isEnabled) {
  if (button) button->SetStateCustom(isEnabled);
}

// What is heard of a step while a button is held.
void Tick(int value, int every, bool isLast) {
  // The last step has its own sound, also where it is a multiple: with 10 for `every` and a bound
  // of 30, 20 gives "ui_yes", 21 nothing and 30 "ui_no". An `every` of 0 mutes the ticks and never
  // reaches the division.
  if (isLast) {
    UIPorts::Current().playSound("ui_no");
  } else if (every > 0 && value % every == 0) {
    UIPorts::Current().playSound("ui_yes");
  }
}

// Answers whether the side can be used now.
bool SetSide(const Ref<Button>& step, const Ref<Button>& toEnd, const Ref<Object>& mark, bool can,
             bool force) {
  // Without `force` a button that is off stays off even when `can` is true, and a mark that is
  // shown stays shown.
  for (const Ref<Button>& button : {step, toEnd}) {
    Enable(button, can && (force || (button && button->IsInteractable())));
  }
  SetShown(mark, !can || (!force && mark && mark->IsActiveSelf()));
  return step ? step->IsInteractable() : can;
}
}  // namespace

// ---- UIQuality

int UIQuality::SYSTEM_MAX() {
  const int limit = ConfigIntData::GetInstance().GetConfig("shop_auto_max_limit");
  return ConfigIntData::IsValidConfig(limit) ? limit : kUsualSystemMax;
}

void UIQuality::SetValue(int value) {
  selectionQuality = value;
  UpdateUI();
  onValueChanged.Invoke(GetObject(), static_cast<double>(value));
}

void UIQuality::SetMaxMin(int max, int min) {
  SetMax(max);
  SetMin(min);
  UpdateUI();
}

void UIQuality::SetMax(int max) {
  qualityMax = std::min(max, SYSTEM_MAX());
  // Two steps in this order let the minimum win: with a maximum of 0 and a minimum of 1, a value
  // of 5 goes to 0 and then to 1. Each step tells onValueChanged.
  if (Value() > qualityMax) SetValue(qualityMax);
  if (Value() < qualityMin) SetValue(qualityMin);
  UpdateUI();
}

void UIQuality::UpdateUI() {
  if (qualityLabel) {
    qualityLabel->SetText(to_string(Value()));
    qualityLabel->SetActive(Value() != 0 || !invisibleValueInZero);
    if (autoLabelColor) {
      qualityLabel->SetColor(IsValidValue() ? validQualityColor : invalidQualityColor);
    }
  }
  for (const Ref<Button>& less : {minusBtn, toMinBtn}) Enable(less, qualityMin < Value());
  for (const Ref<Button>& more : {plusBtn, toMaxBtn}) Enable(more, Value() < qualityMax);
}

void UIQuality::Choose(int value) {
  SetValue(value);
  // Called through a copy, since the callback may replace clickMinusPlusCB while it runs.
  if (const QualityCallback tell = clickMinusPlusCB) tell(value);
}

void UIQuality::ClickPlus() {
  // At the maximum Next() is the maximum itself, so a further click chooses it again and the
  // callback hears the same value.
  if (Allows(Next())) Choose(Next());
}

void UIQuality::ClickMinus() { Choose(Value() > qualityMin ? Value() - 1 : Value()); }

void UIQuality::MaxPlus() {
  // The validator is asked about the maximum alone; when it refuses, the value stays and no
  // smaller one is tried.
  if (Allows(qualityMax)) Choose(qualityMax);
}

void UIQuality::enabled() {
  // A hold left from before would otherwise go on stepping in frame.
  LetGo();
  if (resetValueOnEnable) SetValue(qualityMin);
}

void UIQuality::frame() {
  // Minus goes first when both are held. A plus that the validator refuses ends the hold with the
  // sound of the last step, and neither the value nor the callback is touched.
  if (isHoldMinus) {
    const int less = Value() > qualityMin ? Value() - 1 : qualityMin;
    StepWhileHeld(less, less <= qualityMin);
  } else if (isHoldPlus && Allows(Next())) {
    StepWhileHeld(Next(), Next() >= qualityMax);
  } else if (isHoldPlus) {
    LetGo();
    Tick(Value(), qualityChangeSFXSpeed, true);
  }
}

void UIQuality::StepWhileHeld(int value, bool isLast) {
  // Ending the hold at the bound keeps the next frames from choosing, and telling, the same value
  // again.
  if (isLast) LetGo();
  Tick(value, qualityChangeSFXSpeed, isLast);
  Choose(value);
}

// ---- UIQualitySelection

void UIQualitySelection::Setup(const Stuff& stuff, const std::optional<Stuff>& consume, int max,
                               const std::string& msgKey, const std::string& infoOverwrite,
                               OkCallback ok, NoCallback no, QualityCallback update,
                               ValidateFunc validate) {
  // This may change the value, but through SetValue, so the callback of an earlier opening, still
  // in place here, is not told.
  SetMax(max);
  okCB = std::move(ok);
  cancelCB = std::move(no);
  clickMinusPlusCB = std::move(update);
  SetValidateFunc(std::move(validate));
  if (!msgKey.empty()) SetText(msgLabel, Caption::Get(msgKey));
  ShowCost(consume);
  target->Setup(0, stuff);
  if (!infoOverwrite.empty()) SetText(target->stuffInfo, infoOverwrite);

  // What is used up needs no room.
  if (target->info_item && !(consume && consume->id == stuff.id)) {
    const auto held = ClientData::instance().GetItem(stuff.id, target->info_item.get());
    CalculateQualityMaxByItem(target->info_item.get(), held && held->amount > 0 ? &*held : nullptr);
  }
  if (target->info_equip) CalculateQualityMaxByEquipment(*target->info_equip);

  LetGo();
  if (table) table->RepositionLater();
  // Must follow the cuts to qualityMax above, which redraw nothing themselves. Where no room is
  // left the maximum is below the minimum, so the value is invalid and the OK button goes off.
  Choose(qualityMin);
  SetActive(true);
}

void UIQualitySelection::ShowCost(const std::optional<Stuff>& consume) {
  consumeGap = consume ? consume->amount : -1;
  SetShown(consumeRoot, consume.has_value());
  if (!consume) return;
  consumeOrigAmount = ClientData::instance().GetAmount(consume->id);
  if (consumeStuff) consumeStuff->Setup(*consume, true);
}

void UIQualitySelection::CalculateQualityMaxByItem(const ItemInformation* info, const Item* held) {
  if (!info || !held || info->maximum < 1) return;
  // With a maximum of 99, 95 held and a limit of 10, 4 can be chosen. Holding more than the
  // maximum gives a negative limit. An `info->maximum` below 1 sets no limit here.
  qualityMax = std::min(qualityMax, info->maximum - std::max(0, held->amount));
}

void UIQualitySelection::CalculateQualityMaxByEquipment(const EquipmentInformation& info) {
  const auto type = info.equipType();
  qualityMax = std::min(qualityMax, HoldingCaps::MostAtOnce(type && type->isntEquipment));
}

void UIQualitySelection::UpdateUI() {
  UIQuality::UpdateUI();
  Enable(okBtn, IsValidValue());
  if (consumeGap == -1) return;
  // Widened before the multiplication: 3,000,000 apiece times 999 is 2,997,000,000, too much for a
  // 32-bit int.
  const int64_t cost = int64_t{consumeGap} * Value();
  SetText(consumePredic, CountText(consumeOrigAmount - cost));
  if (consumeStuff) SetText(consumeStuff->StuffNum, CountText(cost));
}

// Both close first, so that the callback may ask again with the same dialog.
void UIQualitySelection::ClickOk() {
  // Copied because Close empties okCB.
  const OkCallback ok = okCB;
  Close();
  if (ok) ok(Value());
}

void UIQualitySelection::ClickCancel() {
  const NoCallback cancel = cancelCB;
  Close();
  if (cancel) cancel();
}

void UIQualitySelection::Close() {
  okCB = nullptr;
  cancelCB = nullptr;
  qualityMax = -1;
  // A view flow on the same object does the closing; without one the object is just switched off.
  if (UIViewFlow* viewFlow = GetComponent<UIViewFlow>()) return viewFlow->Close();
  SetActive(false);
}

// ---- UIChangeQuality

void UIChangeQuality::Setup(std::optional<Stuff> stuff, int max, ChangeCallback callback) {
  qualityMax = max;
  targetStuff = std::move(stuff);
  clkCB = std::move(callback);
  // A finger still down from the row's former thing must not step the new count.
  isHoldMinus = isHoldPlus = false;
  if (targetStuff && target) target->Setup(*targetStuff, true);
  if (targetStuff && toMaxBtn) {
    toMaxBtn->buttonID = "QualiftyToMax_" + to_string(targetStuff->id);
    toMaxBtn->RegisterID();
  }
  // Comes after qualityMax is set, which decides the plus side. The callback stays silent, as the
  // player has chosen nothing yet.
  ForceUpdateQuality(qualityMin, false);
  SetActive(true);
}

void UIChangeQuality::UpdateQualityMax(int max) {
  qualityMax = max;
  // A count of 8 under a new maximum of 5 stays 8, with the plus side off and the minus side
  // judged by the minimum.
  ForceUpdateQuality(quality, false);
}

void UIChangeQuality::ForceUpdateQuality(int count, bool triggerCallback) {
  quality = count;
  if (target) SetText(target->StuffNum, CountText(count));
  SetText(countLabel, CountText(count));
  SetMinusState(qualityMin < count, true);
  SetPlusState(count < qualityMax, true);
  if (!triggerCallback || !clkCB) return;
  const int id =
      targetStuff ? targetStuff->id : ItemData::GetInstance().GetIDByUsage(ItemUsageType::AP);
  // The copy lets the callback call Setup, which replaces clkCB, while it runs. Count and buttons
  // are already up to date by then.
  ChangeCallback{clkCB}(id, count);
}

// A button that is switched off under the finger tells of no release.
void UIChangeQuality::SetMinusState(bool canMinus, bool force) {
  if (!SetSide(minusBtn, toMinBtn, minusDisableObj, canMinus, force)) isHoldMinus = false;
}

void UIChangeQuality::SetPlusState(bool canPlus, bool force) {
  if (!SetSide(plusBtn, toMaxBtn, plusDisableObj, canPlus, force)) isHoldPlus = false;
}

void UIChangeQuality::Press(bool& hold) {
  UIPorts::Current().playSound("ui_yes");
  hold = isFirstStep_ = true;
  pressStarted = PRESS_TIME;
}

void UIChangeQuality::frame() {
  if (!isHoldMinus && !isHoldPlus) return;
  // The first step comes in the first frame after the press, the next ones once PRESS_TIME has run
  // out, then one a frame. At 60 frames a second about 48 frames lie between the first and the
  // second.
  if (std::exchange(isFirstStep_, false) || pressStarted <= 0) StepWhileHeld();
  pressStarted -= Time::Delta();
}

void UIChangeQuality::StepWhileHeld() {
  // Plus adds 1 or 0, so a count above the maximum is kept and not pulled down. At a bound
  // ForceUpdateQuality switches the side off, which ends the hold.
  const int count =
      isHoldMinus ? std::max(quality - 1, qualityMin) : quality + (quality < qualityMax);
  Tick(count, qualityChangeSFXSpeed, isHoldMinus ? count <= qualityMin : count >= qualityMax);
  ForceUpdateQuality(count, true);
}

// ---- ConsumeButtonInfo

void ConsumeButtonInfo::Setup(int id, int amount, int dailyCount, const std::string& hint) {
  consume_id = id;
  consume_amount = amount;
  daily_count = dailyCount;
  buttonHint = hint;
  RefreshContent();
}

void ConsumeButtonInfo::RefreshData() { consumeInfo = ItemData::GetInstance().Find(consume_id); }

void ConsumeButtonInfo::RefreshContent() {
  RefreshData();
  if (!btn) btn = GetComponent<Button>();
  btn->SetStateCustom(GetButtonState());
  if (const std::string hint = GetButtonHint(); !hint.empty()) SetText(buttonHintLabel, hint);
  // The icon is shown only if the item is known and GetSmallSprite answers true for it.
  SetShown(consumeIcon, consumeInfo && consumeInfo->GetSmallSprite(consumeIcon.Get()));
  SetText(consumeAmount, CountText(consume_amount));

  const bool isFree = consume_amount == 0;
  SetShown(hintIsPaid, ItemData::IsPaidGem(consume_id));
  SetShown(hintIsFree_daily, isFree && daily_count > 0);
  // At a price of 0, 3 uses left show the daily mark and -1 the plain one. The plain one also
  // stands in where the daily mark is missing.
  SetShown(hintIsFree, isFree && (daily_count < 1 || !hintIsFree_daily));
  for (const Ref<Arrangement>& arrangement : table) {
    if (arrangement) arrangement->RepositionLater();
  }
}

bool ConsumeButtonInfo::GetButtonState() const {
  // Only exactly 0 means used up; a count below 0 is no limit and goes on to the price.
  if (daily_count == 0) return false;
  const ClientData& account = ClientData::instance();
  if (!ItemData::IsGem(consume_id)) return account.IsItemEnough(consume_id, consume_amount);
  using enum ItemData::Currency;
  return account.IsGemEnough(ItemData::IsPaidGem(consume_id) ? PAID_GEM : GEM, consume_amount);
}
