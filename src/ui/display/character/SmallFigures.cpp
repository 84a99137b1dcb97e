/*
 * Makes the small figures of battles and maps from a look, which is a package, an asset and a
 * skin. Both setups choose a look and pass it to MakeOrDefault, which clears the old figure where
 * needed, tries the look and falls back to the configured default. Battle figures are then also
 * dressed as the player and scaled. The result is null when there is no card, no template, or not
 * even the default could be made.
 */
#include "ui/display/character/SmallFigures.h"

#include <string>

#include "core/files/FileManager.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "engine/Log.h"
#include "engine/figures/Figure.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/character/SpineSkinHelper.h"
#include "ui/display/character/UnitAvatar.h"
#include "ui/framework/screens/UIViewFlowInfo.h"

namespace {
using SmallFigures::Place;

// The configuration names a default figure for each kind: its "bundle", "asset" and "skin".
struct Kind {
  // `word` serves only the log. `defaultKeys` is the start of the configuration keys: for battles,
  // "bundle" is looked up as "4_default_battlechar_bundle".
  std::string word, defaultKeys;
};
const Kind kBattle{"BattleSD", "4_default_battlechar_"};
const Kind kMap{"MapSD", "4_default_mapchar_"};

struct Look {
  // An empty skin leaves the figure with the one it has.
  std::string package, asset, skin;
};

void Loop(Figure& figure, const std::string& animation) {
  figure.loop = true;
  // A figure without this animation is still refreshed and returned; that does not count as a
  // failed load.
  if (figure.HasAnimation(animation)) figure.SetAnimation(animation);
  figure.Refresh();
}

Figure* MakeSmall(const Look& look, const std::string& idle, const Place& place) {
  Figure* figure = SmallFigures::Make(look.package, look.asset, place);
  if (!figure) return nullptr;
  if (!look.skin.empty()) MyUnitSprite::SetSkinCheck(*figure, look.skin);
  Loop(*figure, idle);
  return figure;
}

Figure* MakeDefault(const Kind& kind, const Place& place) {
  auto configured = [&kind](const char* key) {
    return ConfigStringData::GetInstance().GetConfig(kind.defaultKeys + key);
  };
  Look look{configured("bundle"), configured("asset"), configured("skin")};
  Figure* figure = MakeSmall(look, ProjectConfig::SD_ANIMATE_NAME_IDLE, place);
  if (!figure) LogWarning("Load default " + kind.word + " failed.");
  return figure;
}

Figure* MakeOrDefault(const Kind& kind, const Look& look, const std::string& idle, Figure* old,
                      const Place& place) {
  // Below a parent each setup makes a new copy, so the old one has to go. Without a parent the
  // layout's own figure is used again, and `old` may be that very figure.
  if (place.parent) SmallFigures::Clear_sd(old);
  Figure* figure = MakeSmall(look, idle, place);
  if (!figure) {
    LogWarning("Load " + kind.word + " failed, use default " + kind.word + ".");
    figure = MakeDefault(kind, place);
  }
  // A default figure, too, bears the name of the asset that was asked for, in place of the one
  // Make gave it.
  if (figure) figure->GetObject().SetName(look.asset);
  return figure;
}

void DressAsPlayer(Figure& figure, const UserInfo& avatar) {
  auto& helper = figure.GetObject().GetOrAdd<SpineAvatarHelper>();
  helper.Skeleton = figure;
  helper.Gender = static_cast<int>(avatar.gender);
  helper.FaceID = avatar.faceID;
  helper.HairID = avatar.hairID;
  helper.Refresh();
}

Look MapLook(const CardInformation& card, const UserInfo* avatar) {
  if (!IsPlayersOwn(card)) return {card.mapSpineBundle, card.mapSpineAsset, card.mapSpineSkin};
  // The player's own character has no look without an avatar. With a male avatar and hair 3 the
  // skin is "1000_m_3".
  if (!avatar) return {};
  const char* skin = avatar->gender == Gender::MALE ? "1000_m_" : "1000_f_";
  return {card.mapSpineBundle, CardInformation::GetMainCardAsset(card.mapSpineAsset, avatar),
          skin + std::to_string(avatar->hairID)};
}
}  // namespace

Figure* SmallFigures::Make(const std::string& package, const std::string& asset,
                           const Place& place) {
  auto data = FileManager::LoadSpineAsset(package, asset);
  // Checked before the copy is made, so a failed load leaves no empty object behind.
  if (!data || !place.figure) return nullptr;
  using Active = Object::CopyOptions::Active;
  Object& object =
      place.parent ? Object::Copy(*place.figure, {place.parent, Active::Yes}) : *place.figure;
  object.SetName(asset);
  auto& figure = object.GetOrAdd<Figure>();
  figure.SetData(std::move(data));
  figure.SetSortingOrder(place.sortingOrder);
  // The display lifts its figures itself: this one may have been made on a screen that is lifted.
  object.GetOrAdd<IgnoreUIViewFlow>();
  return &figure;
}

void SmallFigures::Clear_sd(Figure* figure) {
  // The whole object goes, not just its figure component.
  if (figure) figure->GetObject().Destroy();
}

Figure* SmallFigures::Setup_btChar(const CardPtr& card, const AvatarPtr& avatar, Figure* old,
                                   const Place& place) {
  if (!card || !place.figure) return nullptr;
  const bool isPlayer = IsPlayersOwn(*card);
  // The player's own figure gets no skin here, because DressAsPlayer sets its face and hair
  // afterwards.
  Look look{card->btSpineBundle, CardData::GetSpineAssetName_battle(card.get(), avatar.get()),
            isPlayer ? "" : card->btSpineSkin};
  Figure* figure =
      MakeOrDefault(kBattle, look, CardData::GetIdleName_battle(card.get()), old, place);
  if (!figure) return nullptr;
  // Also reached with the default figure, which is dressed and scaled in the same way.
  if (isPlayer && avatar) DressAsPlayer(*figure, *avatar);

  float scale = card->btSpineScale;
  // A scale of 0 stands for none of its own: the card then takes the configured base, while 1.2 is
  // used as it is.
  if (scale == 0) {
    scale = static_cast<float>(ConfigDoubleData::GetInstance().GetConfig("btSpine_baseScale", 1));
  }
  figure->GetObject().SetScale({scale, scale, scale});
  return figure;
}

Figure* SmallFigures::Setup_mapChar(const CardPtr& card, const AvatarPtr& avatar, Figure* old,
                                    const Place& place) {
  if (!card || !place.figure) return nullptr;
  return MakeOrDefault(kMap, MapLook(*card, avatar.get()),
                       ProjectConfig::SD_MAP_CHAR_ANIMATE_IDLE_FRONT, old, place);
}
