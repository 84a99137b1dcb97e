/*
 * Fills a cut-in with the caster's pictures, artwork and skill name, then lets it run out by
 * itself. Init is called once by whoever created the object; after that frame adds up the time,
 * raises IsHit, reports the end and destroys the object. The end can be reported twice, by a clip
 * through End and again when the time is up, so the callback must bear repetition.
 */
#include "battle/session/ultimate/CutinControllor.h"

#include <utility>

#include "battle/session/hud/BattleWidgetSystem.h"
#include "core/files/FileManager.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Optional.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/SkillData.h"
#include "model/ClientData.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(CutinControllor);

void CutinControllor::Init(int id, int skillID, std::shared_ptr<const UserInfo> avatar,
                           bool isReverse, std::function<void()> OnEndCB) {
  // Stored before the card is looked up: with an unknown id the pictures stay unset, but the
  // cut-in still runs its time and reports its end.
  OnEnd = std::move(OnEndCB);
  const auto card = CardData::GetInstance().GetDataInfo(id);
  if (!card) return;
  if (!avatar) avatar = ClientData::instance().myProfile;
  if (MyUnit) ::StartRoutine(MyUnit->Setup_big(card, avatar, true, {}, 0));
  if (MySDUnit) MySDUnit->Setup_btChar_spine(card, avatar);
  ShowSkillName(SkillData::GetInstance().GetDataInfo(skillID)->GetName());
  if (isReverse) GetObject().SetScale({-1, 1, 1});
  ShowArtwork(card);
}

void CutinControllor::ShowSkillName(const std::string& name) const {
  SetText(skillNameLabel, name);
}

void CutinControllor::ShowArtwork(const std::shared_ptr<const CardInformation>& card) {
  if (!characterCardCGRoot || card->cgPrefab1Bundle.empty() || card->cgPrefab1Asset.empty()) return;
  Object* screen =
      FileManager::OpenUI(card->cgPrefab1Bundle, card->cgPrefab1Asset, characterCardCGRoot.Get());
  auto* artwork = screen ? screen->Get<CharacterCardCG>() : nullptr;
  if (!artwork) return;
  const Card* own = nullptr;
  if (cardCGAnimationType == CharacterCardCG::AnimaitonType::ByPlayerCardData) {
    for (const auto& mine : ClientData::instance().myCards) {
      // The first owned card with this id is taken. If the player has none, own stays null and is
      // passed on so.
      if (!own && mine->id == card->id) own = mine.get();
    }
  }
  artwork->Setup(own, card, cardCGAnimationType);
}

bool CutinControllor::HidesAMenu() {
  return Time::Scale() == 0 || (UIPopUp_::ins && UIPopUp_::ins->IsActive());
}

void CutinControllor::frame() {
  life += Time::Delta();
  // With the default values IsHit turns true after 1 second, and the object goes after 1.5.
  IsHit = life > HitTime;
  if (life <= Life) return;
  End();
  isEnd = true;
  GetObject().Destroy();
}

void CutinControllor::End() {
  // Called through a copy, so the callback may replace or clear OnEnd while it runs.
  if (const auto end = OnEnd) end();
}

void CutinControllor::uSKill(bool isShown) {
  const auto& display = RBattleSystem::Client::BattleWidgetSystem::Instance;
  if (display) SetShown(display->USkillPreloadVFX, isShown);
}
