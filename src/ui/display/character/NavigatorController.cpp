/*
 * Lets a character speak in one of two ways: through a MyUnitSprite, which loads her picture and
 * says the line, or, when there is none, through the layout's own figure, labels and bubble. A
 * wish to speak while the picture loads is remembered and carried out by the setup's callback.
 * Setups are numbered, and only the callback of the latest one counts. The rune screen's component
 * picks a speaker by bond and then drives the first component through its public calls.
 */
#include "ui/display/character/NavigatorController.h"

#include <algorithm>

#include "core/settings/ProjectConfig.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/figures/Figure.h"
#include "engine/values/Contains.h"
#include "engine/values/Random.h"
#include "engine/widgets/Optional.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/CharLinesData.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(NavigatorController);
REGISTER_COMPONENT(RuneRootNavigatorController);

namespace {
// Who of the player's heroines says such a line; 0 for none.
int AnyoneWith(VoiceSituation situation) {
  // A line is drawn, not a heroine: one who has three fitting lines has three chances against one
  // for somebody with a single line.
  auto lines = CharLinesData::GetInstance().GetDataInfo(situation);
  std::erase_if(lines, [](const auto& line) {
    return std::ranges::find(ClientData::instance().myCards, line->id,
                             [](const auto& card) { return card->id; }) ==
           ClientData::instance().myCards.end();
  });
  if (lines.empty()) return 0;
  return lines[Random::Shared().Range(0, static_cast<int>(lines.size()))]->id;
}
}  // namespace

void NavigatorController::created() {
  if (!myUnitSprite) return;
  // What this layout names replaces the display's own; what it leaves out stays as the display has
  // it.
  if (CVPopUpName) myUnitSprite->CVPopUpName = CVPopUpName;
  if (CVPopUpMessage) myUnitSprite->CVPopUpMessage = CVPopUpMessage;
  if (CVPopUpWidget) myUnitSprite->CVPopUpWidget = CVPopUpWidget;
  if (CVCloseManual) myUnitSprite->CVCloseManual = true;
}

void NavigatorController::enabled() {
  if (!ClientData::instance().HasFlag(ProjectConfig::TUTORIAL_FLAG_END)) return SetActive(false);
  const bool isAnybody = speaksWhenShown && charLinesID < 1;
  if (isAnybody) charLinesID = AnyoneWith(cvType);
  RefreshMyUnitSprite(false);
  if (speaksWhenShown && charLinesID > 0) PlayCV();
  // Forgotten again so that the next showing draws anew. By now the display has been given the id,
  // or SpeakHerself has used it.
  if (isAnybody) charLinesID = 0;
}

void NavigatorController::SetCharLinesID(int id) {
  charLinesID = id;
  // A hidden one starts anew when she is shown, whatever is still on its way.
  if (IsActive()) return RefreshMyUnitSprite(true);
  // With the flag down, the refresh in enabled() is not refused. The higher count keeps the
  // callback of the old setup from ending the new one.
  myUnitSpriteIsSetting = false;
  ++setups_;
}

void NavigatorController::RefreshMyUnitSprite(bool force) {
  if (!myUnitSprite || charLinesID < 1 || (myUnitSpriteIsSetting && !force)) return;
  // If a second setup is forced while the first still loads, `setups_` becomes 2, and the first
  // callback, holding 1, does nothing.
  myUnitSpriteIsSetting = true;
  ::StartRoutine(myUnitSprite->Setup_big(charLinesID, nullptr, [self = Ref(this), own = ++setups_] {
    if (self && self->setups_ == own) self->MyUnitSpriteSetupFinish();
  }));
}

void NavigatorController::MyUnitSpriteSetupFinish() {
  // Must come before PlayCV, which would otherwise only note the wish once more.
  myUnitSpriteIsSetting = false;
  if (myUnitSpriteIsWaitingPlayCV) PlayCV();
}

void NavigatorController::PlayCV(int param) {
  cvParam = param;
  PlayCV();
}

void NavigatorController::PlayCV(std::vector<int> paramList) {
  cvParamList = std::move(paramList);
  PlayCV();
}

void NavigatorController::PlayCV() {
  if (!myUnitSprite) return SpeakHerself();
  // Also drops the wish once the picture is there, so a second callback of the same setup does not
  // make her speak twice.
  myUnitSpriteIsWaitingPlayCV = myUnitSpriteIsSetting;
  if (!myUnitSpriteIsSetting) myUnitSprite->CV_TriggerSpeak(cvType, cvParam, cvParamList);
}

void NavigatorController::SpeakHerself() {
  // The timer of the line before would close the new bubble too early.
  cvCoroutine.Stop();
  const CVManager::Line line = CVManager::GetManager().PlayCV(
      charLinesID, cvType, {.param = cvParam, .paramList = cvParamList});
  const bool hasFace = !line.faceID.empty() || !line.faceAnimation.empty();
  // A line without a face must still undo the face of the line before. The exchange stands first
  // because `||` would skip it otherwise, and the flag would keep its old value.
  if (std::exchange(cv_needToResetFace, hasFace) || hasFace) {
    ChangeSpineSkinAndAnimate(line.faceID, line.faceAnimation);
  }
  if (line.text.empty()) {
    if (CVPopUpWidget) bubble_.Hide(*CVPopUpWidget);
    return;
  }
  if (const auto her = CardData::GetInstance().Find(charLinesID)) {
    SetText(CVPopUpName, her->GetName());
  }
  SetText(CVPopUpMessage, MiscUtilities::RegText(line.text));
  if (CVPopUpWidget) bubble_.Open(*CVPopUpWidget);
  if (CVCloseManual) return;
  // A voice of 2 seconds with a reading time of 3.5 keeps the bubble for 3.5.
  const float seconds = std::max(line.endSec, SpeechBubble::ReadingTime(line.text));
  cvCoroutine = CallAfter(seconds, [self = Ref(this)] {
    if (self) self->CV_Close(false);
  });
}

float NavigatorController::ChangeSpineSkinAndAnimate(const std::string& skin,
                                                     std::vector<std::string> animations,
                                                     float timeScale) {
  if (!spine || !spine->Data()) return 0;
  if (animations.empty()) {
    animations = {ProjectConfig::CHAR_ANIMATE_NAME_WINK, ProjectConfig::CHAR_ANIMATE_NAME_IDLE};
    // Only the default animations are checked against the figure here; those that a caller names
    // are passed on as they are.
    std::erase_if(animations, [this](const auto& name) { return !spine->HasAnimation(name); });
  }
  const float longest = MyUnitSprite::PlayTogether(*spine, animations, timeScale, tracks_);
  MyUnitSprite::SetSkinCheck(*spine, skin.empty() ? ProjectConfig::CHAR_SKIN_NAME() : skin);
  return longest;
}

void NavigatorController::CV_Close(bool force) {
  if (std::exchange(cv_needToResetFace, false)) ChangeSpineSkinAndAnimate({}, {});
  if (!CVPopUpWidget) return;
  // Only the bubble fades: neither the voice nor the timer is stopped here.
  if (!force) return bubble_.FadeOut(*CVPopUpWidget);
  cvCoroutine.Stop();
  CVManager::GetManager().Stop();
  bubble_.Hide(*CVPopUpWidget);
}

// ---------------------------------------------------------------------------------------------

namespace {
// The lines of the player's characters that ask for the highest bond that has been reached.
CharLinesData::Infos RuneGreetings() {
  // First adds up the bond of all owned characters, then keeps the owned lines within that sum,
  // and of those only the ones with the highest demand. With bonds of 30 and 50 the sum is 80: of
  // lines that ask for 0, 50 and 100, those for 50 remain.
  const auto& cards = ClientData::instance().myCards;
  std::vector<int> owned;
  int64_t bond = 0;
  for (int id : CharBaseData::GetInstance().baseCharIDList()) {
    const auto card = std::ranges::find(cards, id, [](const auto& card) { return card->id; });
    if (card == cards.end()) continue;
    bond += (*card)->GetAttribute("kizuna");
    owned.push_back(id);
    // Her lines may stand under the id of one of her cards.
    if (const auto info = CardData::GetInstance().Find(id)) owned.push_back(info->dialog);
  }
  auto lines = CharLinesData::GetInstance().GetDataInfo(VoiceSituation::enter_rune);
  std::erase_if(
      lines, [&](const auto& line) { return !Contains(owned, line->id) || line->param1 > bond; });
  int threshold = -1;
  for (const auto& line : lines) threshold = std::max(threshold, line->param1);
  std::erase_if(lines, [threshold](const auto& line) { return line->param1 != threshold; });
  return lines;
}
}  // namespace

void RuneRootNavigatorController::enabled() {
  if (!navigator) return;
  const CharLinesData::Infos lines = RuneGreetings();
  if (lines.empty()) return navigator->SetActive(false);
  navigator->SetCharLinesID(lines[Random::Shared().Range(0, static_cast<int>(lines.size()))]->id);
  // Set before she is shown, since enabled() may already speak with it. If she was hidden, showing
  // her starts the setup, and PlayCV then waits for it.
  navigator->cvType = VoiceSituation::enter_rune;
  navigator->SetActive(true);
  navigator->PlayCV();
}
