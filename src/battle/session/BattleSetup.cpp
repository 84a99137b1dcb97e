/*
 * Gathers what a battle needs before it starts. Prepare comes first: it reads the player from the
 * account, or from the stored battle in a replay, and both paths leave a log in the cache from
 * which seed, enemy and supporter are the same for either. UnitBuilder then turns the map's points
 * into units, strictly in map order, since open points use up team slots and fixed ones may draw
 * random numbers. MakeLaneInput and LaneActorIndices work on the finished unit list and must agree
 * on its order in the lane.
 */
#include "battle/session/BattleSetup.h"

#include <algorithm>
#include <exception>
#include <map>
#include <numeric>
#include <optional>
#include <tuple>
#include <utility>

#include "battle/rules/BattleFormula.h"
#include "battle/rules/BattleReplayLog.h"
#include "battle/rules/lane/BattleData.h"
#include "core/files/GZip.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/TextFormat.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/AttributeKey.h"
#include "model/ClientData.h"

namespace {
using Cache = BattleDataCache;
using Point = BattleMapPoint;
using PointType = Point::PointType;
using RBattleSystem::Data::BattleUnit;

// Holds a seed for one battle: KeepSeedForNextBattle puts it in and the next Prepare takes it out.
// Being optional, it lets 0 be a seed like any other.
struct NextSeed {
  std::optional<int> seed;
};

// Fills the points of a map with cards.
class UnitBuilder {
 public:
  // Both arguments are kept as references and must outlive the builder. One builder serves one
  // pass over the map, because its slot counter is not set back.
  UnitBuilder(const BattleSetup& setup, const Team& team) : setup_(setup), team_(team) {}

  // Null for a point that stays empty.
  std::shared_ptr<BattleUnitData> Build(const Point& point) {
    // Memory points get no unit of their own; MergeMemories adds them to the unit that holds them.
    if (point.type != PointType::Teammate && point.type != PointType::Enemy) return nullptr;
    const std::optional<Pick> pick = point.id == kOpen ? PickMember() : PickFixed(point);
    if (!pick) return nullptr;
    auto unit = MakeUnit(point, *pick);
    if (!unit) return nullptr;
    MergeMemories(*unit, point, pick->owner);
    unit->wave_id = point.wave;
    unit->battle_id = point.battle;
    return unit;
  }

  // A supporter alone is no team.
  bool LacksTeam() const { return teamCheckIdx > 0 && !hasOwnCard_; }

 private:
  static constexpr int kOpen = -1;
  using Owner = std::shared_ptr<const PlayerData>;
  struct Pick {
    int cardID;
    // A copy, for the battle may change its level. None for a unit of the map itself.
    std::shared_ptr<Card> card;
    // Whose data the unit is built with. PickFixed gives an empty PlayerData where there is
    // nobody.
    Owner owner;
  };

  // The copy keeps a change such as SetLevel out of the list the card came from.
  static std::shared_ptr<Card> CopyOf(const std::shared_ptr<Card>& card) {
    return card ? std::make_shared<Card>(*card) : nullptr;
  }
  // A slot beyond the end reads as empty, so short teams need no filling up.
  static std::string At(const Team::AssetIDs& slots, int slot) {
    return slot < static_cast<int>(slots.size()) ? slots[slot] : "";
  }

  std::shared_ptr<BattleUnitData> MakeUnit(const Point& point, const Pick& pick) const {
    auto unit = std::make_shared<BattleUnitData>(setup_.map.get(), &point,
                                                 CardData::GetInstance().GetDataInfo(pick.cardID),
                                                 pick.owner, pick.card);
    // Without master data for the card there is no unit: Build leaves the point empty and
    // MergeMemories skips the memory.
    return unit->infoRef ? unit : nullptr;
  }

  std::optional<Pick> PickMember() {
    // The slot is used up even when nobody stands in it, so later points keep their members. A
    // team of A, nothing, B puts B on the third open point, not on the second.
    const int slot = teamCheckIdx++;
    const std::string assetID = At(team_.member, slot);
    if (assetID.empty()) {
      // The supporter steps in only where the support slot is empty; a card of the player's own in
      // that slot goes first.
      if (slot != ProjectConfig::SUPPORT_INDEX) return std::nullopt;
      return PickSupporters(SupportTime::represents_battle_normal);
    }
    std::optional<Pick> pick = PickOwn(assetID, setup_.myPlayerData);
    if (pick) LogWarning(std::to_string(pick->cardID));
    // Supporters have returned above, so only the player's own cards set this for LacksTeam.
    hasOwnCard_ |= pick.has_value();
    return pick;
  }

  std::optional<Pick> PickMemory(int slot, const Owner& holdersOwner) const {
    const std::string assetID = At(team_.memoryCard, slot);
    LogInfo("cardAssetID: " + assetID);
    if (assetID.empty()) {
      if (slot != ProjectConfig::SUPPORT_CARD_INDEX) return std::nullopt;
      return PickSupporters(SupportTime::represents_memoryCard);
    }
    // The card is searched among the player's cards even if a supporter holds the memory; the
    // owner passed in is only attached to the pick.
    std::optional<Pick> pick = PickOwn(assetID, holdersOwner);
    if (pick) LogInfo(Format("memoryStatus.id: {0}", pick->cardID));
    return pick;
  }

  std::optional<Pick> PickOwn(const std::string& assetID, const Owner& owner) const {
    for (const auto& card : setup_.myPlayerData->cards) {
      if (card && card->assetID == assetID) return Pick{card->id, CopyOf(card), owner};
    }
    return std::nullopt;
  }

  // A borrowed card is no stronger than the player may be.
  std::optional<Pick> PickSupporters(SupportTime timing) const {
    const auto& supporter = setup_.supporterData;
    if (!supporter || !supporter->profile) return std::nullopt;
    const bool isMemory = timing == SupportTime::represents_memoryCard;
    auto card = CopyOf(supporter->profile->GetRepresentCard(timing, &supporter->cards, isMemory));
    if (!card) return std::nullopt;
    // A replay takes the cap from the stored profile, which ReadStoredBattle guarantees to exist,
    // and not from the configuration.
    const int cap = setup_.isReplay ? setup_.myPlayerData->profile->GetLevel()
                                    : ProjectConfig::GetSupportAllowLvMax();
    // With a cap of 40, a card of level 55 fights at 40 and one of level 30 is left alone. A cap
    // of 0 or less limits nothing.
    if (cap > 0 && card->GetLevel() > cap) card->SetLevel(cap);
    return Pick{card->id, card, supporter};
  }

  Pick PickFixed(const Point& point) const {
    const bool isOwn = point.type == PointType::Teammate || point.type == PointType::TeammateMemory;
    const Owner source = isOwn ? setup_.myPlayerData : setup_.enemyData;
    Pick pick{point.id, nullptr, !isOwn && source ? source : std::make_shared<PlayerData>()};
    if (!source) return pick;
    CardList copies;
    for (const auto& card : source->cards) {
      if (card && card->id == point.id) copies.push_back(card);
    }
    // The pick then has an id but no card, and the unit is built from master data alone.
    if (copies.empty()) return pick;
    // The last copy is never drawn; stored battles rely on that.
    const int last = static_cast<int>(copies.size()) - 1;
    // Of three copies the draw gives the first or the second. Enemies take the first without a
    // draw. The draws follow the battle's seed, so one more or one fewer would change those that
    // come after it in a replay.
    pick.card = CopyOf(copies[isOwn ? BattleFormula::RandomRange_int(0, last) : 0]);
    return pick;
  }

  void MergeMemories(BattleUnitData& unit, const Point& holder, const Owner& owner) const {
    const PointType kind =
        holder.type == PointType::Teammate ? PointType::TeammateMemory : PointType::EnemyMemory;
    int openSlots = 0;
    for (const Point& point : setup_.map->pointObject) {
      if (point.type != kind || point.memoryHolder == -1) continue;
      // Slots are counted over all open points of this kind, before asking whose they are, so each
      // point reads the same slot for every holder. With one open memory each for holders 1, 2 and
      // 3, holder 2 passes over slot 0 and takes slot 1.
      const int slot = point.id == kOpen ? openSlots++ : 0;
      if (point.memoryHolder != holder.memoryHolder) continue;
      std::optional<Pick> pick = point.id == kOpen ? PickMemory(slot, owner) : PickFixed(point);
      if (!pick) continue;
      // PickFixed named an owner by the point's side; a memory has to share that of the unit it is
      // merged into.
      if (point.id != kOpen) pick->owner = owner;
      if (auto memory = MakeUnit(point, *pick)) unit.MergeBattleUnit(*memory, holder);
    }
  }

  const BattleSetup& setup_;
  const Team& team_;
  // Stays 0 on a map without open points, and LacksTeam then demands no card of the player's.
  int teamCheckIdx = 0;
  bool hasOwnCard_ = false;
};

std::shared_ptr<BattleUnit> MakeHeroine(const BattleMapInformation& map, const UserInfo& profile) {
  const auto master = BattleSetup::MakeGuildMaster(map, profile);
  // A master exists only if the profile has the card, so the card read next is not null.
  if (!master) return nullptr;
  const std::shared_ptr<Card> card = profile.GetGuildMasterCardData();
  BattleUnitData& data = *master;
  // The skills are replaced by the profile's, in the profile's order, because heroineSkillIndex
  // counts in that order.
  data.SkillList.clear();
  for (int id : profile.guildSkills) {
    const int enhance = card->GetAttribute(AttributeKey::Card::skill + std::to_string(id));
    data.SkillList.push_back(std::make_shared<BattleSkillData>(id, enhance));
  }
  return std::make_shared<BattleUnit>(data);
}
}  // namespace

BattleSetup::Outcome BattleSetup::CannotStart(std::string reason) {
  problem = std::move(reason);
  LogWarning(problem + "--->返回大廳");
  return Outcome::CannotStart;
}

void BattleSetup::KeepSeedForNextBattle(int seed) { Singleton<NextSeed>().seed = seed; }

std::shared_ptr<BattleUnitData> BattleSetup::MakeGuildMaster(const BattleMapInformation& map,
                                                             const UserInfo& profile) {
  const Point nowhere;
  const std::shared_ptr<Card> card = profile.GetGuildMasterCardData();
  const auto info = UserInfo::GetGuildMasterCardInfo();
  if (!card || !info) return nullptr;
  return std::make_shared<BattleUnitData>(&map, &nowhere, info, std::make_shared<PlayerData>(),
                                          card);
}

BattleSetup::Outcome BattleSetup::Prepare() {
  // Taking the seed also empties the store. A replay uses it up too, but then overwrites it with
  // the seed of its log.
  if (auto seed = std::exchange(Singleton<NextSeed>().seed, {})) Cache::randomSeed = *seed;
  Cache::result = BATTLE_RESULT::NONE;
  BuffManager::GetInstance().Reset();
  myPlayerData = std::make_shared<PlayerData>();
  isReplay = Cache::replayMode();
  if (!isReplay) {
    ReadAccount();
  } else if (!ReadStoredBattle()) {
    return Outcome::Damaged;
  }
  // Both ways of reading have settled the seed by now, and the first draw comes only with the
  // units below.
  BattleFormula::InitRandomSeed(Cache::randomSeed);
  enemyData = Cache::battleReplayLog->enemyData;
  supporterData = Cache::battleReplayLog->supportData;
  if ((Cache::IsPvP() || Cache::Is3v3()) && (Cache::enemyUID.empty() || !enemyData)) {
    return CannotStart("是PVP但卻沒有對手資料");
  }
  if (const Outcome found = FindMap(); found != Outcome::Ready) return found;
  // Must follow the Reset above, and needs the map that FindMap has just found.
  BuffManager::GetInstance().SetGlobalBuff(map->globalBuff);

  if (const auto& profile = myPlayerData->profile) {
    profile->GetTeamTrainingAbility(true);
    profile->GetYggdrasillAbility(true);
    profile->GetExpeditionCollectionAbility(true);
  }
  const std::shared_ptr<Team> team = FindTeam();
  // The builder refers to this team, so the local pointer has to live until the last point is
  // built.
  UnitBuilder builder(*this, *team);
  unitDataList.clear();
  for (const Point& point : map->pointObject) {
    if (auto unit = builder.Build(point)) unitDataList.push_back(std::move(unit));
  }
  if (builder.LacksTeam()) return CannotStart("不是RP關卡但也沒有隊友");
  // Team 0 is the player's side; a unit of any other team counts as an enemy.
  if (std::ranges::none_of(unitDataList, [](const auto& unit) { return unit->Team != 0; })) {
    return CannotStart("地圖上沒有敵人");
  }
  return Outcome::Ready;
}

bool BattleSetup::ReadStoredBattle() {
  const std::shared_ptr<BattleLog> stored = Cache::replayRawData;
  if (!stored) return false;
  std::shared_ptr<BattleReplayLog> log;
  try {
    log = BattleReplayLog::Unpack(stored->battleReplayLog);
    DecompressBattleLog = GZip::DecompressString(stored->battleLog);
  } catch (const std::exception& damage) {
    problem = Format("The stored battle cannot be read: {0}", damage.what());
    LogWarning(problem);
    return false;
  }
  if (!log || !log->userInfo) {
    problem = "The stored battle does not say who fought it.";
    return false;
  }
  // What can fail lies above this line, so a damaged battle leaves the cached log, seed and quest
  // untouched.
  Cache::battleReplayLog = log;
  Cache::randomSeed = log->randomSeed;
  Cache::areaID = stored->areaID;
  Cache::questID = stored->questID;
  Cache::SetType(stored->type);
  Cache::isOverwriteRes = log->isOverwriteRes;
  Cache::overwriteRes = log->overwriteRes;
  Cache::enemyUID = stored->targetUID;
  Cache::battleLog.clear();
  myPlayerData->profile = std::make_shared<UserInfo>(log->userInfo->ToUserInfo());
  myPlayerData->cards = stored->card;
  myPlayerData->items = stored->item;
  myPlayerData->assets = stored->asset;
  myPlayerData->knightInfo = log->userKnightInfo;
  return true;
}

void BattleSetup::ReadAccount() {
  const ClientData& account = ClientData::instance();
  myPlayerData->profile = account.myProfile;
  myPlayerData->cards = account.myCards;
  myPlayerData->items = account.myItems;
  myPlayerData->knightInfo = account.myKnightInfo;
  for (const auto& [assetID, asset] : account.myAssets) myPlayerData->assets.push_back(asset);

  // An empty UID means nobody was chosen and gives null, which the check for opponents and
  // PickSupporters both expect.
  auto playerOf = [&](const std::string& UID) {
    return UID.empty() ? nullptr : account.GetPlayerInfo(UID);
  };
  BattleReplayLog& log = *Cache::battleReplayLog;
  if (log.commands.empty()) log.commands.emplace_back();
  if (account.myProfile) log.userInfo->SetUserInfo(*account.myProfile);
  log.userKnightInfo = account.myKnightInfo;
  // What is written into the log here is what ReadStoredBattle later takes out of it, so the two
  // have to change together.
  log.randomSeed = Cache::randomSeed;
  log.isOverwriteRes = Cache::isOverwriteRes;
  log.overwriteRes = Cache::overwriteRes;
  log.enemyData = playerOf(Cache::enemyUID);
  log.supportData = playerOf(Cache::supporterUID);
}

BattleSetup::Outcome BattleSetup::FindMap() {
  // The area comes first because the search for the map is given it.
  area = BattleAreaData::GetInstance().GetDataInfo(Cache::areaID);
  map = BattleMapData::GetInstance().GetDataInfo(Cache::areaID, Cache::questID, area.get());
  if (!map) {
    return CannotStart(
        Format("找不到地圖檔（area:{0}, quest:{1}）", Cache::areaID, Cache::questID));
  }
  // Only a replay can end as a story, and only if the map has one and no battle; a new battle goes
  // on with any map that is found.
  if (!isReplay || map->story.empty() || map->hasBattle()) return Outcome::Ready;
  LogInfo("驗證成功-劇情關卡");
  return Outcome::StoryOnly;
}

std::shared_ptr<Team> BattleSetup::FindTeam() const {
  if (!isReplay) return ClientData::instance().GetTeam(Cache::type(), Cache::teamID);
  const BattleLog& stored = *Cache::replayRawData;
  // The stored line-up is used because the account's team may have changed since.
  return std::make_shared<Team>(stored.teamID, stored.member, stored.memoryCard);
}

// ---- The lane

std::shared_ptr<RBattleSystem::Data::BattleData> BattleSetup::MakeLaneInput() const {
  auto input = std::make_shared<RBattleSystem::Data::BattleData>();
  input->randomSeed = Cache::randomSeed;
  input->timeLimit = map->maxTurn;
  input->winType = map->winType.empty() ? 0 : static_cast<int>(map->winType.front());
  input->settings = RBattleSystem::Data::BattleSettings::FromConfig();

  // Sorted by wave, so the groups come out ascending and without gaps: waves 1 and 3 become groups
  // 0 and 1.
  std::map<int, RBattleSystem::Data::BattleUnitList> waves;
  for (const auto& data : unitDataList) {
    auto unit = std::make_shared<BattleUnit>(*data);
    // Every team other than 0 fights as faction 1 on the lane.
    if (data->Team != 0) unit->SetFaction(1);
    (data->Team == 0 ? input->units : waves[data->wave_id]).push_back(std::move(unit));
  }
  for (auto& [wave, enemies] : waves) input->enemyGroups.push_back(std::move(enemies));

  const UserInfo* profile = myPlayerData->profile.get();
  if (!map->noHeroine && profile) {
    input->heroineUnit = MakeHeroine(*map, *profile);
    const std::vector<int>& skills = profile->guildSkills;
    const auto chosen =
        std::ranges::find(skills, ClientData::instance().GetCurrentCombatGuildSkill(profile));
    // The place within guildSkills, which is also the place in the heroine's own list: of 11, 12
    // and 13 a chosen 12 gives 1. A skill that is not among them gives -1.
    input->heroineSkillIndex =
        chosen == skills.end() ? -1 : static_cast<int>(chosen - skills.begin());
  }
  return input;
}

std::vector<int> BattleSetup::LaneActorIndices() const {
  std::vector<int> enlisted(unitDataList.size());
  std::iota(enlisted.begin(), enlisted.end(), 0);
  // Repeats the order of MakeLaneInput: the player's units, then the enemies by wave. The place
  // comes last in the key because this sort does not keep equal elements in order by itself.
  std::ranges::sort(enlisted, {}, [this](int place) {
    const BattleUnitData& unit = *unitDataList[place];
    return std::tuple(unit.Team != 0, unit.Team != 0 ? unit.wave_id : 0, place);
  });
  std::vector<int> indices(enlisted.size());
  // Turns the list round, from place in the lane to place in unitDataList. For an enemy of wave 2,
  // an own unit, an enemy of wave 1 and another own unit, the sorted places are 1, 3, 2, 0 and the
  // answer is 3, 0, 2, 1.
  for (size_t i = 0; i < enlisted.size(); ++i) indices[enlisted[i]] = static_cast<int>(i);
  return indices;
}
