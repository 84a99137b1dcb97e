/*
 * Reveals one card in steps that partly start themselves and partly wait for the player. Setup
 * opens the artwork, derives the level of the show from the rarity and starts the clip, whose last
 * event calls Wait. Levels 1 and 2 go on to the artwork by themselves, while 3 and 4 wait for
 * ShowCG. ClickEnd then hands control back to whoever called Setup.
 */
#include "features/gacha_shop/draw/GachaObject.h"

#include <algorithm>
#include <utility>

#include "engine/clips/ClipPlayer.h"
#include "engine/tweens/Motion.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Panel.h"
#include "features/gacha_shop/draw/Gacha.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(GachaObject);
REGISTER_COMPONENT(GachaObjectListener);

namespace {
constexpr float kLaterDrawsFrom = 6.8f, kBurstSeconds = 0.2f, kFadeSeconds = 0.35f;
constexpr float kMoveSeconds = 5;

// Rarity 3 and below gives 1, 4 gives 2, 5 gives 3 and 6 gives 4. From 7 on it is 2 again.
int LevelOf(int rare) { return rare < 4 ? 1 : rare > 6 ? 2 : rare - 2; }

// Returns at once, so a caller that needs the end of the fade waits kFadeSeconds itself.
void Fade(const Ref<Panel>& panel, float to) {
  Motion::Between<float>(panel->alpha, to, kFadeSeconds, [panel](float alpha) {
    panel->alpha = alpha;
  }).TieTo(panel);
}
}  // namespace

void GachaObject::Setup(std::shared_ptr<const CardInformation> cardInfo, bool isFirstGacha,
                        std::function<void()> cb) {
  endCallback = std::move(cb);
  const auto& cards = ClientData::instance().myCards;
  // A card the player does not own is opened with a null Card.
  const auto own = std::ranges::find(cards, cardInfo->id, &Card::id);
  cgObject = CharacterCardCG::Open(cardInfo, own == cards.end() ? nullptr : own->get(), CG.Get());
  if (infoAnimation) infoAnimation->Stop();
  if (infoBrand) infoBrand->Setup(*cardInfo);
  SetShown(infoBrand, false);
  // Must be set before SetActive, because enabled hides the object again at level 0.
  Level = LevelOf(cardInfo->rare);
  SetActive(true);
  gachaAnimation->PlayFrom("gachaClip", isFirstGacha ? 0 : kLaterDrawsFrom);
}

void GachaObject::enabled() {
  if (Level == 0) return SetActive(false);
  int level = 0;
  // Lights as many steps as the level: at 3 the first three are on and the fourth is off.
  for (const Ref<Object>& step : {Step1, Step2, Step3, Step4}) step->SetActive(++level <= Level);
}

void GachaObject::afterFrame() { DrawWithPanelAbove(*CG); }

void GachaObject::Wait() {
  gachaAnimation->Stop();
  L2->SetActive(true);
  if (Level < 3) {
    StartRoutine(ShowLight());
    return;
  }
  (Level == 3 ? L3 : L4)->SetActive(true);
  Jen->SetActive(true);
}

Routine GachaObject::ShowLight() {
  explosion->SetActive(true);
  co_await Seconds(kBurstSeconds);
  Blank->SetActive(true);
  co_await NextFrame();
  co_await ShowArtwork();
}

Routine GachaObject::ShowArtwork() {
  Jen->SetActive(false);
  // The lower levels have had their burst in ShowLight.
  if (Level > 2) {
    explosion->SetActive(true);
    co_await Seconds(kBurstSeconds);
  }
  CG->SetPosition({});
  CG->SetScale({1, 1, 1});
  if (cgObject && cgObject->myUnitSprite) {
    Sway(cgObject->myUnitSprite->GetObject(), 0.9f, -20);
    if (cgObject->bgTextxureRoot) Sway(*cgObject->bgTextxureRoot, 1.1f, 20);
    co_await Seconds(kFadeSeconds);
  } else if (const Ref<Panel> artwork = cgObject ? cgObject->GetComponent<Panel>() : nullptr) {
    L3->SetActive(false);
    L4->SetActive(false);
    artwork->alpha = 0;
    Fade(artwork, 1);
  }
  Fade(UI_fade, 0);
  co_await Seconds(kFadeSeconds);
  if (infoAnimation) {
    infoAnimation->Play({});
    co_await Seconds(1);
  }
  if (infoBrand) {
    infoBrand->SwitchState(true);
    co_await Seconds(0.5f);
  }
  // Comes last, so the player cannot go on early. At level 3 with a unit sprite and both info
  // parts that is after 0.2 + 0.35 + 0.35 + 1 + 0.5 = 2.4 seconds.
  continueBtn->SetActive(true);
}

// From there back to where it stands, and to and fro.
void GachaObject::Sway(Object& part, float scale, float rise) {
  // The resting values are read before the part is displaced, as they are where the tweens lead.
  const Vec3 place = part.Position(), size = part.Scale();
  part.SetPosition(place + Vec3{0, rise, 0});
  part.SetScale({scale, scale, 1});
  Tweener* const tweens[] = {&TweenPosition::Begin(part, kMoveSeconds, place),
                             &TweenScale::Begin(part, kMoveSeconds, size)};
  for (Tweener* tween : tweens) {
    tween->ease = Ease::InOutSine;
    tween->style = TweenStyle::PingPong;
  }
}

void GachaObject::ClickEnd() {
  // Calls a copy, since the callback may run Setup for the next card and so replace endCallback
  // while it is still executing.
  if (const auto end = endCallback) end();
}
