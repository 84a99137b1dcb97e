// The names of the pictures, animations and figures that show a card.
#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/CardData.h"

namespace {
// Without client info the && stops before isAdult is read, and the edition counts as the one for
// all ages.
bool IsAdultEdition() {
  return CorePorts::Current().hasClientInfo() &&
         ProjectConfig::isAdult != ProjectConfig::EVENT_TYPE::NORMAL;
}

// Of the standing picture's values for adults and for all ages the one that this edition shows.
template <typename Value>
Value Pick(const CardInformation& info, Value CardInformation::*adult,
           Value CardInformation::*normal) {
  // One field, tachieSpineNormalAsset, decides for every value, so position, scale, skin and
  // animation come from the same set. If it is empty, all editions get the adult values. If it is
  // filled, an all-ages value of 0 or "" is returned as it stands, without falling back to the
  // adult one.
  bool hasNormal = !info.tachieSpineNormalAsset.empty();
  return IsAdultEdition() || !hasNormal ? info.*adult : info.*normal;
}

// Of two names the same, where the one for all ages may be missing alone.
const std::string& PickName(const std::string& adult, const std::string& normal) {
  // Unlike Pick, this looks at the two names themselves. Adult "a" with normal "" gives "a" in
  // both editions, while adult "" gives "" even if the normal name is filled. The result refers to
  // one of the arguments, so both must outlive it.
  return adult.empty() || normal.empty() || IsAdultEdition() ? adult : normal;
}

// A null info and an empty field both lead to the fallback, which must not be null because it is
// turned into a std::string.
std::string NameOr(const CardInformation* info, std::string CardInformation::*name,
                   const char* fallback) {
  return info && !(info->*name).empty() ? info->*name : fallback;
}

// Takes a finished string where NameOr takes a field, so that names already chosen by Pick can
// have a fallback too.
std::string NonEmptyOr(std::string name, std::string_view fallback) {
  return name.empty() ? std::string(fallback) : name;
}
}  // namespace

// Despite "Normal" in its name, this gives the adult value in the adult edition or when the card
// has no all-ages asset. The same holds for the other getters that go through Pick.
double CardInformation::GetTachieNormalX() const {
  return Pick(*this, &CardInformation::tachieX, &CardInformation::tachieNormalX);
}
double CardInformation::GetTachieNormalHeight() const {
  return Pick(*this, &CardInformation::tachieHeight, &CardInformation::tachieNormalHeight);
}
double CardInformation::GetTachieNormalScale() const {
  return Pick(*this, &CardInformation::tachieScale, &CardInformation::tachieNormalScale);
}
float CardInformation::GetTachieNormalRotate() const {
  return Pick(*this, &CardInformation::tachieRotate, &CardInformation::tachieNormalRotate);
}
std::string CardInformation::GetTachieNormalExtraPrefab() const {
  return Pick(*this, &CardInformation::tachieExtraPrefab,
              &CardInformation::tachieNormalExtraPrefab);
}
std::string CardInformation::GetTachieSpineNormalDefaultAnimateIdle() const {
  return Pick(*this, &CardInformation::tachieSpineDefaultAnimateIdle,
              &CardInformation::tachieSpineNormalDefaultAnimateIdle);
}
std::string CardInformation::GetTachieSpineDefaultAnimateWink() const {
  return Pick(*this, &CardInformation::tachieSpineDefaultAnimateWink,
              &CardInformation::tachieSpineNormalDefaultAnimateWink);
}
std::string CardInformation::GetTachieSpineNormalDefaultSkin() const {
  return Pick(*this, &CardInformation::tachieSpineDefaultSkin,
              &CardInformation::tachieSpineNormalDefaultSkin);
}

// Bundle and asset are each picked from their own pair. A record that fills only one of the two
// all-ages names therefore gets it together with the adult partner when the all-ages edition runs.
std::string CardInformation::GetTachieSpineBundle() const {
  return PickName(tachieSpineBundle, tachieSpineNormalBundle);
}
std::string CardInformation::GetTachieSpineAsset() const {
  return PickName(tachieSpineAsset, tachieSpineNormalAsset);
}

std::string CardInformation::GetTachieFullBodyURL() const {
  // The adult field alone decides here. Empty stays empty, so that no address is built from a
  // missing name, and a full address is passed on unchanged in both editions. Only a bare name
  // gets the configured prefix, the choice by edition and ".png".
  if (tachieFullBodyURL.empty() || tachieFullBodyURL.starts_with("http")) return tachieFullBodyURL;
  return ConfigStringData::GetInstance().GetConfig("2_lobby_fullBody_URL") +
         PickName(tachieFullBodyURL, tachieFullBodyNormalURL) + ".png";
}

std::string CardInformation::GetIdleName() const {
  // Reads the same field as GetIdleName_battle but has a different fallback, so the two differ for
  // cards that leave btSpineIdle empty.
  return NameOr(this, &CardInformation::btSpineIdle, ProjectConfig::SD_ANIMATE_NAME_IDLE);
}

CardAsset CardInformation::GetCardCG(std::string_view kind) const {
  if (kind == "awaken_sp") return {cgPrefab3Bundle, cgPrefab3Asset};
  return {cgPrefab2Bundle, cgPrefab2Asset};
}

// The name may hold one variant for each gender, split by '#'. From "f#m" a female avatar gets "f"
// and any other "m"; a name without '#' suits both and is returned whole. A null account stands
// for the player's own profile, and if that is missing too the result is empty, even for a name
// without '#'.
std::string CardInformation::GetMainCardAsset(std::string_view name, const UserInfo* account) {
  AccountPort& port = AccountPort::Current();
  if (!account) account = port.myProfile();
  if (!account) return {};
  size_t split = name.find('#');
  if (split == name.npos) return std::string(name);
  if (port.avatar(*account).gender == Gender::FEMALE) return std::string(name.substr(0, split));
  std::string_view rest = name.substr(split + 1);
  // Drops whatever follows a second '#': "f#m#x" gives "m". Without a second one, find returns
  // npos and substr takes all the rest.
  return std::string(rest.substr(0, rest.find('#')));
}

std::string CardData::GetIdleName_tachie(const CardInformation* info) {
  return NonEmptyOr(info ? info->GetTachieSpineNormalDefaultAnimateIdle() : "",
                    ProjectConfig::CHAR_ANIMATE_NAME_IDLE);
}
std::string CardData::GetWinkName_tachie(const CardInformation* info) {
  return NonEmptyOr(info ? info->GetTachieSpineDefaultAnimateWink() : "",
                    ProjectConfig::CHAR_ANIMATE_NAME_WINK);
}
std::string CardData::GetSkinName_tachie(const CardInformation* info) {
  return NonEmptyOr(info ? info->GetTachieSpineNormalDefaultSkin() : "",
                    ProjectConfig::CHAR_SKIN_NAME());
}

// The battle names are read straight from their fields, with no choice by edition as in the
// _tachie getters.
std::string CardData::GetIdleName_battle(const CardInformation* info) {
  return NameOr(info, &CardInformation::btSpineIdle,
                ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_IDLE);
}
std::string CardData::GetWalkName_battle(const CardInformation* info) {
  return NameOr(info, &CardInformation::btSpineWalk,
                ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_WALK);
}
std::string CardData::GetRunName_battle(const CardInformation* info) {
  return NameOr(info, &CardInformation::btSpineRun, ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_RUN);
}
std::string CardData::GetAttackName_battle(const CardInformation* info) {
  return NameOr(info, &CardInformation::btSpineAttack,
                ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_ATK);
}
std::string CardData::GetWoundName_battle(const CardInformation* info) {
  return NameOr(info, &CardInformation::btSpineWound,
                ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_WOUND);
}
std::string CardData::GetStunName_battle(const CardInformation* info) {
  return NameOr(info, &CardInformation::btSpineStun,
                ProjectConfig::SD_BATTLE_CHAR_ANIMATE_NAME_STUN);
}

// A main card in a used skin has a name split by gender, which is resolved for the given avatar
// without looking at the bundle. For other cards the asset counts only if a bundle is named, so an
// empty result means that there is no figure to load.
std::string CardData::GetSpineAssetName_battle(const CardInformation* info,
                                               const UserInfo* avatar) {
  if (!info) return {};
  if (info->isMain && info->isUsedSkin) {
    return CardInformation::GetMainCardAsset(info->btSpineAsset, avatar);
  }
  return info->btSpineBundle.empty() ? std::string() : info->btSpineAsset;
}

std::shared_ptr<TemplateAsset> CardInformation::Get3DModel() const {
  return FileManager::Load3D(bundle3D, asset3D);
}
