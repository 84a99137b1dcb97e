// The small figures of a character display, and those that are kept for the next battle.

#include <map>
#include <set>

#include "core/Port.h"
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/figures/Figure.h"
#include "engine/values/Contains.h"
#include "model/battle/Team.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/character/SmallFigures.h"
#include "ui/display/character/SpineSkinHelper.h"
#include "ui/display/character/UnitAvatar.h"

// The present figure is handed over to be replaced. Without a card, a root or a template nothing
// happens, and the present figure stays.
void MyUnitSprite::Setup_btChar_spine(CardPtr card, AvatarPtr avatar) {
  if (!card || !spineBattleCharRoot || !spineBattleCharGO) return;
  spineBattleChar = SmallFigures::Setup_btChar(
      card, AvatarOr(std::move(avatar)), spineBattleChar.Get(),
      {spineBattleCharRoot.Get(), spineBattleCharGO.Get(), spineBattleCharSortOrder});
  // Fetched anew with each figure, so that it does not refer to the replaced one. It is null when
  // loading failed or the figure has no such helper, and then `RefreshBtChar` refuses.
  mainCharHelper_btChar =
      spineBattleChar ? spineBattleChar->GetComponent<SpineAvatarHelper>() : nullptr;
}

void MyUnitSprite::Setup_mapChar_spine(CardPtr card, AvatarPtr avatar) {
  if (!card || !spineMapCharRoot || !spineMapCharGO) return;
  spineMapChar = SmallFigures::Setup_mapChar(
      card, AvatarOr(std::move(avatar)), spineMapChar.Get(),
      {spineMapCharRoot.Get(), spineMapCharGO.Get(), spineMapCharSortOrder});
}

bool MyUnitSprite::CanRefreshBtChar() const { return static_cast<bool>(mainCharHelper_btChar); }

// Changes face and hair on the standing battle figure without loading it again. The three values
// must be set before `Refresh`, which builds the skin names from them. False means that nothing
// was changed.
bool MyUnitSprite::RefreshBtChar(Gender gender, int hairID, int faceID) {
  if (!mainCharHelper_btChar) return false;
  mainCharHelper_btChar->Gender = static_cast<int>(gender);
  mainCharHelper_btChar->FaceID = faceID;
  mainCharHelper_btChar->HairID = hairID;
  mainCharHelper_btChar->Refresh();
  return true;
}

// ---------------------------------------------------------------------------------------------

namespace {
// A figure that lacks the animation goes on with what it plays.
void Loop(const Ref<Figure>& figure, const char* animation) {
  if (!figure || !figure->HasAnimation(animation)) return;
  figure->loop = true;
  figure->SetAnimation(animation);
}
}  // namespace

void MyUnitSprite::IdleAnimation() {
  Loop(spineChar, ProjectConfig::CHAR_ANIMATE_NAME_IDLE);
  Loop(spineBattleChar, ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_IDLE);
}
void MyUnitSprite::WalkAnimation() {
  Loop(spineBattleChar, ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_WALK);
}
void MyUnitSprite::AttackAnimation() { Loop(spineChar, ProjectConfig::CHAR_ANIMATE_NAME_ATK); }
void MyUnitSprite::WoundAnimation() { Loop(spineChar, "wound"); }

void MyUnitSprite::TriggerAttackAnimation() {
  PlayOnce(ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_ATK, true);
}
void MyUnitSprite::TriggerWoundAnimation() {
  PlayOnce(ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_WOUND, true);
}
// Does not go back to idle, or the fallen figure would stand up again.
void MyUnitSprite::TriggerDeadAnimation() {
  PlayOnce(ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_DEAD, false);
}

// Plays on track 0, where a new animation takes over from the current one. If the battle figure
// lacks the animation nothing starts, and no return to idle is set up either.
void MyUnitSprite::PlayOnce(const std::string& animation, bool backToIdle) {
  if (!spineBattleChar || !spineBattleChar->HasAnimation(animation)) return;
  auto track = spineBattleChar->Player()->Play(0, animation, false);
  if (!backToIdle) return;
  // The track may outlast this display, hence the checked reference. `IdleAnimation` also sets
  // `spineChar` back to idle, not just the battle figure.
  track->onComplete = [self = Ref(this)](FigureTrack&) {
    if (self) self->IdleAnimation();
  };
}

// ---------------------------------------------------------------------------------------------

namespace {
// Each holds the data of one figure, by its "package#asset".
struct Prepared {
  std::map<std::string, std::shared_ptr<FigureData>> figures;
};

// Lets the core drop the prepared figures through a port, without having to know this class.
const FillPort<CorePorts> filled([](CorePorts& ports) {
  ports.dropPreparedFigures = [] { MyUnitSprite::DestroyPreloadBtChar(); };
});
}  // namespace

// Loads the battle figures of these cards ahead of use, in the look of the signed-in player. Ids
// that match no player card are passed over, and repeated ones cost no second load.
void MyUnitSprite::PreloadBtChar(const std::vector<int>& cardIDs) {
  auto& figures = Singleton<Prepared>().figures;
  const AvatarPtr avatar = AvatarOr(nullptr);
  for (const auto& card : CardData::GetInstance().GetPlayerCardDatas()) {
    if (!Contains(cardIDs, card->id)) continue;
    const std::string asset = CardData::GetSpineAssetName_battle(card.get(), avatar.get());
    // The asset's name depends on the avatar too, so one card can have several entries, one for
    // each look.
    auto& figure = figures[card->btSpineBundle + "#" + asset];
    // A failed load leaves an empty entry, which the next call tries again.
    if (!figure) figure = FileManager::LoadSpineAsset(card->btSpineBundle, asset);
  }
}

// Gathers the members of all the player's teams first, then looks up which owned cards they are.
// The set makes a card that stands in several teams count once. Teams name cards by `assetID`,
// while preloading wants `id`, hence the way through the owned cards.
void MyUnitSprite::PreloadBtChar_team() {
  std::set<std::string> members;
  for (const auto& team : ClientData::instance().myTeams) {
    members.insert(team->member.begin(), team->member.end());
  }
  std::vector<int> cardIDs;
  for (const auto& card : ClientData::instance().myCards) {
    if (members.contains(card->assetID)) cardIDs.push_back(card->id);
  }
  PreloadBtChar(cardIDs);
}

// Gives up only this store's share in the data; whoever else holds a shared pointer to it keeps it
// alive.
void MyUnitSprite::DestroyPreloadBtChar() { Singleton<Prepared>().figures.clear(); }
