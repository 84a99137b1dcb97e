// The icons of a character display.
#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/character/UnitAvatar.h"

namespace {
// An icon that names no atlas of its own finds the authored one again.
void TakeOff(const Ref<Sprite>& icon, std::shared_ptr<Atlas>& authored) {
  if (!icon) return;
  // Stored only while nothing is stored yet. A second call finds the icon's atlas already cleared,
  // and would otherwise replace the authored one with null.
  if (!authored) authored = icon->GetAtlas();
  icon->SetAtlas(nullptr);
  icon->SetSpriteName("");
}

// The authored atlas goes back on before the lookup, since TakeOff has left the icon without one.
// The icon must not be null here; both callers check it first.
void Show(const Ref<Sprite>& icon, const std::shared_ptr<Atlas>& authored, const std::string& atlas,
          const std::string& name) {
  icon->SetAtlas(authored);
  if (!SerialDataInfo::GetSprite(icon.Get(), atlas, name)) {
    LogWarning("Setup MyUnitSprite failed! atlas: " + atlas + " sprite: " + name);
  }
}
}  // namespace

// An id without a card serves as the sprite's name in the configured atlas: 1203 looks for "1203".
// The avatar plays no part then, and the second icon is emptied.
void MyUnitSprite::Setup_small(int id, AvatarPtr avatar) {
  if (auto card = CardData::GetInstance().Find(id)) return Setup_small(card, std::move(avatar));
  Setup_small(ConfigStringData::GetInstance().GetConfig("x_event_image_bundle_sprite"),
              std::to_string(id));
  Setup_smallSD(nullptr);
}

// A null card leaves the present icon as it is, and so does the player's own card when no avatar
// can be had.
void MyUnitSprite::Setup_small(CardPtr card, AvatarPtr avatar) {
  if (!card) return;
  if (IsPlayersOwn(*card)) {
    avatar = AvatarOr(std::move(avatar));
    if (avatar) ShowPlayerIcon(*card, *avatar);
    return;
  }
  Setup_small(isSpriteUseV2 ? card->atlasName_v2 : card->atlasName,
              isSpriteUseV2 ? card->iconName_v2 : card->iconName);
  // Comes second because the call above clears both icons through Clear_small, and would wipe this
  // one again.
  Setup_smallSD(card.get());
}

void MyUnitSprite::ShowPlayerIcon(const CardInformation& card, const UserInfo& avatar) {
  if (!MainCharIconTransform) return;
  // Clear_small switches MainCharIconTransform off, so it has to run before the figure is shown
  // there, not after.
  Clear_small();
  const std::string asset = CardInformation::GetMainCardAsset(card.iconName, &avatar);
  if (!playerIcon_.Show(*MainCharIconTransform, card.atlasName, asset, avatar,
                        mainCharIconBaseDepth)) {
    LogWarning("Cannot find main char prefab: " + card.atlasName + ", " + asset);
  }
}

void MyUnitSprite::Setup_small(const std::string& atlas, const std::string& name) {
  if (!sprite) return;
  Clear_small();
  Show(sprite, spriteAtlas_, atlas, name);
}

void MyUnitSprite::Setup_smallSD(const CardInformation* card) {
  if (!spriteSpineVer) return;
  TakeOff(spriteSpineVer, spriteSpineVerAtlas_);
  if (card) {
    Show(spriteSpineVer, spriteSpineVerAtlas_, card->s_atlasName, card->s_iconName);
  } else {
    spriteSpineVer->SetSpriteName("");
  }
}

void MyUnitSprite::Clear_small() {
  // The next icon is not to be left half faded.
  if (tweener) {
    tweener->SetEnabled(false);
    tweener->SetValue(1);
  }
  TakeOff(sprite, spriteAtlas_);
  TakeOff(spriteSpineVer, spriteSpineVerAtlas_);
  if (MainCharIconTransform) MainCharIconTransform->SetActive(false);
}

// Another's card gets a texture in face. The player's own hides face and is drawn under iconParent
// instead, by the MyUnitSprite that sits there, with that one's playerBattleIcon_ and depth.
void MyUnitSprite::Setup_btChar_icon(CardPtr card, AvatarPtr avatar, Picture* face,
                                     Object* iconParent) {
  if (!card) return;
  const bool isOwn = IsPlayersOwn(*card);
  if (iconParent) iconParent->SetActive(isOwn);
  if (!isOwn) {
    auto orDefault = [](const std::string& name, const char* key) {
      return name.empty() ? ConfigStringData::GetInstance().GetConfig(key) : name;
    };
    // Bundle and asset fall back separately: a card that names only its bundle gets the default
    // asset's name looked up in its own bundle.
    return SerialDataInfo::GetTexture(
        face, orDefault(card->btIconBundle, "4_battle_default_sdIcon_bundle"),
        orDefault(card->btIconAsset, "4_battle_default_sdIcon_asset"));
  }
  if (face) face->SetActive(false);
  avatar = AvatarOr(std::move(avatar));
  auto* display = iconParent ? iconParent->Get<MyUnitSprite>() : nullptr;
  if (!display || !avatar) return;
  const std::string asset = CardInformation::GetMainCardAsset(card->btIconAsset, avatar.get());
  if (!display->playerBattleIcon_.Show(*iconParent, card->btIconBundle, asset, *avatar,
                                       display->mainCharIconBaseDepth)) {
    LogWarning("Cannot find main char prefab[SD]: " + card->btIconBundle + ", " + asset);
  }
}
