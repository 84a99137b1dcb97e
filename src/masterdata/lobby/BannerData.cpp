/*
 * Narrows the banners in two steps: loading drops the records of the other edition, and each query
 * for the active ones tests the rest against the player's present state. A lookup by id skips that
 * second step, so it also finds banners that are not due now.
 */
#include "masterdata/lobby/BannerData.h"

#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "engine/values/Contains.h"
#include "masterdata/AccountPort.h"
#include "masterdata/quests/BattleMapData.h"

REGISTER_TABLE(BannerData, "Banner.json");

bool BannerInformation::IsValidAccountLv() const {
  int level = AccountPort::Current().level();
  // The upper bound wins when both are set: with down 10 and up 5, level 3 passes and level 11
  // does not.
  return accountLevel_down > 0 ? level <= accountLevel_down : level >= accountLevel_up;
}

void BannerData::Loaded(Records& records) {
  const bool isAdult = ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::ADULT;
  const VERSION ofOthers = isAdult ? VERSION::NORMAL_ONLY : VERSION::R18_ONLY;
  std::erase_if(records,
                [=](const Information& banner) { return banner.versionControl == ofOthers; });
}

std::vector<RecordPtr<BannerInformation>> BannerData::GetActiveList(Type type) const {
  int language = ClientConfig::Get<int>(ClientConfigKey::ForNumber::system_language);
  return FindAll([&](const Information& banner) {
    // A missing list admits every language, but a list that is present and empty admits none.
    return banner.type == type && banner.IsInTime() && banner.IsValidAccountLv() &&
           (!banner.allowedLangIds || Contains(*banner.allowedLangIds, language)) &&
           BattleMapData::IsPreBattleeAllPassed(banner.preBattle);
  });
}

RecordPtr<BannerInformation> BannerData::GetInfo(Type type, int id) const {
  return FindFirst(
      [&](const Information& banner) { return banner.type == type && banner.id == id; });
}
