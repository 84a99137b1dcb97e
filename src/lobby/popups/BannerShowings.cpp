/*
 * Keeps the server time of the last showing under each banner's key, as one JSON map in a client
 * setting. Record and WasToday read that map afresh, so nothing is held in memory between calls.
 */
#include "lobby/popups/BannerShowings.h"

#include "core/settings/ClientConfig.h"
#include "core/time/TimePeriod.h"
#include "engine/values/DateFields.h"
#include "engine/values/TextFormat.h"
#include "masterdata/lobby/BannerData.h"
#include "net/ServerUtil.h"

namespace {
using Showings = OrderedMap<std::string, DateTime>;
constexpr auto kSetting = ClientConfigKey::ForString::lastUpdate_lobbyPopUp;

Showings Read() {
  Showings showings;
  const auto json = ClientConfig::Get<std::string>(kSetting);
  // Without a stored setting the map stays empty, and no banner counts as shown.
  if (!json.empty()) ReadJson(json, showings);
  return showings;
}
}  // namespace

std::string BannerShowings::KeyOf(const BannerInformation& banner) {
  // Banners with the same URL share one record. Without a URL, id 7, bundle "b" and asset "a" give
  // "7_b_a".
  if (!banner.bannerURL.empty()) return banner.bannerURL;
  return Format("{0}_{1}_{2}", banner.id, banner.bannerBundle, banner.bannerAsset);
}

bool BannerShowings::WasToday(const BannerInformation& banner) {
  const Showings showings = Read();
  const DateTime* last = showings.Find(KeyOf(banner));
  return last && TimePeriod::IsToday(*last);
}

void BannerShowings::Record(const BannerInformation& banner) {
  Showings showings = Read();
  showings[KeyOf(banner)] = ServerUtil::serverTime();
  ClientConfig::Set(kSetting, WriteJson(showings));
}
