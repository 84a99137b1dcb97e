/*
 * Gives a gacha's captions, its remaining draws until the guaranteed one, its campaign gifts and
 * its animation, with defaults where the record leaves these out.
 */
#include "model/shop/GachaInfo.h"

#include "core/settings/ConfigIntData.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LanguageLoader.h"
#include "masterdata/items/GiftLines.h"
#include "model/ClientData.h"

std::string GachaInfo::GetName() const { return LanguageLoader::GetInstance().GetCaption(name); }
std::string GachaInfo::GetInfo() const { return LanguageLoader::GetInstance().GetCaption(info); }

int GachaInfo::GetExtraEnsureRemain() const {
  if (!HasExtraEnsure()) return 0;
  // The counts are keyed by the gacha's id as text.
  return ClientData::instance().gachaExtraEnsureCountList.Get(std::to_string(id));
}

std::vector<Stuff> GachaInfo::GetCampaignV1Gifts() const {
  if (!campaignV1_content) return {};
  // The configuration sets how many gift lines are read from the content.
  int size = ConfigIntData::GetInstance().GetConfig("stuffMax_gachaCampaignV1Gifts");
  return GetGifts(*campaignV1_content, size, {}, "_gift{0}");
}

std::string GachaInfo::gachaAnimBundle() const {
  // Bundle and asset fall back separately, so naming only one pairs it with the default of the
  // other.
  return gachaAnimBundle_.empty() ? ProjectConfig::CARD_ANIMATE_BUNDLE : gachaAnimBundle_;
}

std::string GachaInfo::gachaAnimAsset() const {
  return gachaAnimAsset_.empty() ? ProjectConfig::CARD_ANIMATE_ASSET : gachaAnimAsset_;
}
