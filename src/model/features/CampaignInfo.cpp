/*
 * Gives an event's name, the text that stands for each type, and the lobby's variant of its
 * banner.
 */
#include "model/features/CampaignInfo.h"

#include "core/texts/LanguageLoader.h"

std::string CampaignInfo::GetName() const { return LanguageLoader::GetInstance().GetCaption(name); }

std::string_view CampaignInfo::GetType(Type type) {
  switch (type) {
    case Type::NORMAL:
      return "normal";
    case Type::CASTLE:
      return "castle";
    case Type::PLAYER_CPU:
      return "playercpu";
    case Type::PLAYER_3v3:
      return "player3v3";
    case Type::WORLD_BOSS:
      return "worldboss";
    case Type::RAID_BOSS:
      return "raidboss";
    case Type::CASINO:
      return "casino";
    // Ends in the empty view below. The other views point to literals, so they stay valid for
    // good.
    case Type::NONE:
      break;
  }
  return {};
}

BannerInfo CampaignInfo::lobbyBanner() const {
  return {lobbyBannerBundle, lobbyBannerAsset, lobbyBannerIsTexture, lobbyBannerURL};
}
