/*
 * Adds up a configured base, the enlargement bought and the VIP bonus afresh at each call, then
 * takes off what is held to tell how much still fits.
 */
#include "model/things/HoldingCaps.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "engine/values/Rounding.h"
#include "masterdata/account/CurveData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"

namespace {
constexpr int kUsualSize = 200;

int TimesEnlarged() {
  const auto& profile = ClientData::instance().myProfile;
  return profile ? profile->GetAttribute("expandAssetTimes") : 0;
}

// Only the step whose ordinal equals times counts; earlier ones are not added, so its param has to
// hold the whole enlargement.
int Enlargement(int times) {
  const int curve = ConfigIntData::GetInstance().GetConfig("expandAsset_curve_eachTime_sizeAdd");
  for (const auto& step : CurveData::GetInstance().GetDataInfos(curve)) {
    if (step->ordinal == times) return step->param;
  }
  return 0;
}

int Cap(const char* key, int enlargement) {
  const int configured = ConfigIntData::GetInstance().GetConfig(key);
  // A number below 1 gives 200; with 50 bought and a bonus of -1 the cap is then 250.
  const double base = configured < 1 ? kUsualSize : configured;
  const int bonus = UserInfo::GetVIPParam(VIPCurveData::TYPE::EquipLimit).param1;
  // The sum is a double, so large numbers reach the cast without overflowing an int.
  return SaturatingCast<int>(base + enlargement + std::max(0, bonus));
}
}  // namespace

int HoldingCaps::maxsize_equip() {
  const int times = TimesEnlarged();
  return Cap("max_size_equipment", times >= 1 ? Enlargement(times) : 0);
}

int HoldingCaps::maxsize_isntEquip() {
  return Cap("max_size_isntEquipment", Enlargement(TimesEnlarged()));
}

int HoldingCaps::RoomLeft(bool isntEquipment) {
  const ClientData::AssetSize held = ClientData::instance().GetAssetSize();
  return isntEquipment ? maxsize_isntEquip() - held.isntEquip : maxsize_equip() - held.equip;
}

int HoldingCaps::MostAtOnce(bool isntEquipment) {
  const int room = RoomLeft(isntEquipment);
  const int most = ConfigIntData::GetInstance().GetConfig("shop_auto_max_limit_equip");
  // Room of -3 stays -3, since the smaller wins; a limit of 0 or less means none.
  return most > 0 ? std::min(room, most) : room;
}
