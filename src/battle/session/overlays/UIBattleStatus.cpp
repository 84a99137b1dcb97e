/*
 * Shows one fighter's stats, coloured by whether they stand above or below their base, and opens
 * the list of her buffs. The unit comes either from Setup or, in a battle in turns, from the Unit
 * callback, which Refresh asks each time. While refreshOnUpdate is set, frame repeats Refresh, so
 * the block follows the changes in the unit. A click on the buff list goes through the static
 * `ins` to UIBattleStatusManager, whose created() must have run by then.
 */
#include "battle/session/overlays/UIBattleStatus.h"

#include <utility>

#include "battle/rules/BattleUnitData.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "battle/session/overlays/UIBuffInfo.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/CountText.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/lists/TypedList.h"

REGISTER_COMPONENT(UIBattleStatus);
REGISTER_COMPONENT(UIBattleStatusManager);
REGISTER_COMPONENT(UIBattleShield);

void UIBattleStatus::Setup(UnitPtr unitData) {
  data = std::move(unitData);
  Refresh();
}

void UIBattleStatus::frame() {
  if (refreshOnUpdate) Refresh();
}

void UIBattleStatus::Refresh() {
  // The callback goes before the unit given to Setup. When it has none to offer, the last unit
  // stays on show; until there has been one, the widgets are left as they are.
  if (UnitPtr own = Unit ? Unit() : nullptr) data = std::move(own);
  if (!data) return;
  const BattleUnitData& unit = *data;
  const bool isHeroine = unit.id == ConfigIntData::GetInstance().GetConfig("guild_masterID");
  const auto& profile = ClientData::instance().myProfile;
  SetText(level, Format(levelFormat, unit.level));
  const std::string name = unit.infoRef ? unit.infoRef->GetName() : "";
  const std::string title = RBattleSystem::Data::MasterDataAdapter::GetUnitName(
      unit, isHeroine, profile ? profile->titleID : 0, heroineTitleEmptyKey);
  SetText(cardName, name);
  // Where both labels exist, a title equal to the card's name is blanked so that it doesn't appear
  // twice. Without a cardName label the title is kept, as nothing else would name her.
  SetText(unitName, cardName && title == name ? "" : title);
  MiscUtilities::ShowSprite(element.Get(), ProjectConfig::DEFAULT_ATLAS_KEY,
                            elem_prefix + std::to_string(unit.elem), false);
  SetShown(hpObject, !isHeroine);
  SetText(hp, Format(hpFormat, int{unit.hp}, int{unit.maxHp}));

  ShowWhole(atk, unit.final_atk(), unit.atk);
  ShowWhole(def, unit.final_def(), unit.def);
  ShowWhole(mag, unit.final_mag(), unit.mag);
  ShowWhole(mdef, unit.final_mdef(), unit.mdef);
  ShowWhole(agi, unit.final_agi(), unit.agi);
  ShowRate(cri, unit.final_cri_rate(), unit.cri_rate());
  // These rates are passed as their own base, so they keep the normal colour whatever the buffs
  // do.
  const auto show = [this](const Ref<Label>& label, double rate) { ShowRate(label, rate, rate); };
  show(criReduce, unit.final_cri_rate_reduce());
  show(criDmg, unit.final_cri_dmg_rate());
  show(criDmgReduce, unit.final_cri_dmg_reduce());
  show(skillPower, unit.final_skill_power());
  show(skillPowerReduce, unit.final_skill_power_reduce());
  show(damageReduceRate, unit.final_damage_reduce_rate());
  show(damageReduceRateReduce, unit.final_damage_reduce_rate_reduce());
  show(peneration, unit.final_penetration_reduce_rate());
}

void UIBattleStatus::ShowStat(const Ref<Label>& label, const std::string& text, double value,
                              double base) const {
  if (!label) return;
  label->SetText(text);
  label->SetColor(value > base ? buffColor : value < base ? nerfColor : normalColor);
}

// The number is compared after the cast, so the colour agrees with the whole number on the label
// and not with a lost fraction.
void UIBattleStatus::ShowWhole(const Ref<Label>& label, double value, int base) const {
  const int whole = SaturatingCast<int>(value);
  ShowStat(label, CountText(whole), whole, base);
}

// Both are rounded, or a rate that no buff has touched could pass for a changed one.
void UIBattleStatus::ShowRate(const Ref<Label>& label, double rate, double base) const {
  // A rate of 0.125 becomes 12.5 and reads "+12.5%". Zero gets no plus, and a negative rate brings
  // its own minus.
  const double percent = RoundHalfEven(rate * 100, 1);
  ShowStat(label, Format(percent > 0 ? "+{0}%" : "{0}%", percent), percent,
           RoundHalfEven(base * 100, 1));
}

void UIBattleStatus::OnBuffListClick() {
  // Asks for the present unit instead of using `data`, so a block filled by Setup alone doesn't
  // react. Nor does anything open while the turn count is 0.
  const UnitPtr unit = Unit ? Unit() : nullptr;
  if (unit && TurnCount && TurnCount() != 0) UIBattleStatusManager::ins->ShowBuff(*unit);
}

void UIBattleStatusManager::ShowBuff(const BattleUnitData& unit) {
  BuffList->SetActive(true);
  UIBuffInfo::ShowAll(*BuffGrid, BuffManager::GetInstance().GetBuff(unit.Key()));
}
