/*
 * Sets the pace of a battle, plays the cover between waves and passes on the use of a heroine's
 * skill. Each choice of speed takes one path: the step is clamped, turned into a time scale, shown
 * and stored, and the next start reads it back. Pausing leaves the step alone, so Resume finds the
 * same pace again.
 */
#include "battle/session/hud/BattleControls.h"

#include <algorithm>

#include "battle/rules/BattleDataCache.h"
#include "battle/session/BattleTime.h"
#include "core/scenes/EventNote.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigIntData.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Optional.h"
#include "model/ClientData.h"
#include "model/things/Qualify.h"

REGISTER_COMPONENT(BattleSpeedUp);
REGISTER_COMPONENT(BattleWaveTransitionPanel);
REGISTER_COMPONENT(HeroineSkillIndexWatchdog);

namespace {
constexpr float timeScales[] = {1, 1.5f, 2};
// TogglePause takes any scale below this as paused, so the scale need not be exactly zero.
constexpr float kStandsStillBelow = 0.01f;
constexpr auto kHeroineSkill = EventNote::EventName::Battle_PlayHeroineUltimateSkill;
}  // namespace

void BattleSpeedUp::started() {
  if (BattleDataCache::isLobbyMode) return;
  SetSpeedIdx(ClientConfig::Get<int>(ClientConfigKey::ForNumber::battle_speed));
}

int BattleSpeedUp::maxSpeedIdx() const {
  const int vipQualifyID = ConfigIntData::GetInstance().GetConfig("btf_speedUpx3_qualifyID");
  const std::vector<Qualify>& passes = ClientData::instance().myQualifies;
  const auto pass = std::ranges::find(passes, vipQualifyID, &Qualify::id);
  // This is the highest index into timeScales, not a count: 2 allows the scale 2, while 1 ends at
  // 1.5.
  return vipQualifyID > 0 && pass != passes.end() && pass->HasQualify() ? 2 : 1;
}

void BattleSpeedUp::SetSpeedIdx(int step) {
  idx = std::clamp(step, 0, maxSpeedIdx());
  Resume();
  // The label counts from one and does not show the factor: step 1 reads "2" and runs at 1.5.
  SetText(speedLabel, std::to_string(idx + 1));
  SetShown(speedUpHint, idx > 0);
  ClientConfig::Set(ClientConfigKey::ForNumber::battle_speed, idx);
}

// With a highest step of 1 this goes 0, 1, 0; with 2 it goes 0, 1, 2, 0.
void BattleSpeedUp::SwitchSpeed() { SetSpeedIdx((idx + 1) % (maxSpeedIdx() + 1)); }
void BattleSpeedUp::Pause() { BattleTime::Stop(); }
void BattleSpeedUp::Resume() { Time::SetScale(timeScales[idx]); }
void BattleSpeedUp::TogglePause() { Time::Scale() >= kStandsStillBelow ? Pause() : Resume(); }

void BattleWaveTransitionPanel::FadeIn() {
  if (animator) animator->Play("FadeIn");
}

void BattleWaveTransitionPanel::FadeOut() {
  if (animator) animator->Play("FadeOut");
}

void HeroineSkillIndexWatchdog::enabled() {
  EventNote::EventNote::RegisterEvent(kHeroineSkill,
                                      EventNote::Handler<&HeroineSkillIndexWatchdog::Check>(this));
}

void HeroineSkillIndexWatchdog::disabled() {
  EventNote::EventNote::RemoveEvent(kHeroineSkill,
                                    EventNote::Handler<&HeroineSkillIndexWatchdog::Check>(this));
}

void HeroineSkillIndexWatchdog::Check(const EventNote::IEventData* data) {
  // Null or data of another kind makes the cast null, and nobody is told.
  if (auto* used = dynamic_cast<const EventNote::Battle_PlayHeroineUltimateSkillData*>(data)) {
    onChange.Invoke(GetObject(), static_cast<double>(used->skillIndex));
  }
}
