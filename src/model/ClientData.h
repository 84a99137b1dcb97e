// The signed-in account, as the game server has last told it. The merge of the server's replies and
// a few screens write it, nearly everything else reads it.
//
// Records are shared: a newer reply puts new ones in their place (see Records.h). The record itself
// stays where it is for the whole process; Reset empties it when the player returns to the title.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/settings/ClientConfig.h"
#include "engine/values/DateTime.h"
#include "engine/values/OrderedMap.h"
#include "masterdata/QuestProgress.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/Stuff.h"
#include "model/HintType.h"
#include "model/Records.h"

struct Asset;
struct BannerInformation;
struct BattleEnemyData;
struct Benefit;
struct ButtonControllerDataByServer;
struct CampaignInfo;
struct Card;
struct Castle;
struct ChatLog;
struct Expedition;
struct ExpeditionReward;
struct FarmingCraftingLog;
struct FarmingCraftingRecipeInformation;
struct FarmingInfo;
struct FlagTime;
struct FlagTimeData;
struct GachaInfo;
struct GachaRateInfo;
struct Gift;
struct GiftReceived;
struct GoodsInfo;
struct Item;
struct KnightActionLog;
struct KnightInfo;
struct LocalDataCacheObject;
struct LoginBonus;
struct Notify;
struct PlayLog;
struct PlayerData;
struct Preset;
struct Qualify;
struct Ranking;
struct RankingKnight;
struct ServerResponseObject;
struct ShopInfo;
struct TaskProgress;
struct Team;
struct UserInfo;
struct UserInfoPrivate;
enum class SocialListType;
namespace APIData {
struct ClientInfo;
}

struct ClientData {
  using Type = SerialDataInfo::Type;
  template <typename Value>
  using Map = OrderedMap<std::string, Value>;
  using Texts = std::vector<std::string>;

  // Made at its first use, which empties the event bus: the program asks for it before any screen
  // subscribes.
  static ClientData& instance();
  // Forgets the account and empties the event bus; whoever listens has to subscribe again.
  static void Reset();

  ClientData();
  ~ClientData();
  ClientData(ClientData&&) noexcept;
  ClientData& operator=(ClientData&&) noexcept;

  // ---- When each collection was last refreshed, in ticks of the local clock. A screen remembers
  // when it last drew a list and draws it again when the collection is newer.
  void SetUpdateTime(std::string_view key, int64_t ticks) { updateTime[key] = ticks; }
  bool NeedUpdate(std::string_view key, int64_t last) const;

  // ---- Who the player is, kept on the device for the next start.
  void UpdateLocalDataCache(std::string UID, std::string pID, std::string deviceID);

  // ---- Items and currencies.
  // One with the amount 0 when the player has none. Items that stand for points and experience have
  // the amount of those.
  std::shared_ptr<Item> GetItem(int id, const ItemInformation* info = nullptr) const;
  int GetItemAmount(int id) const;
  bool IsItemEnough(int id, int amount) const { return GetItemAmount(id) >= amount; }
  int GetGemAmount(ItemData::Currency currency) const;
  bool IsGemEnough(ItemData::Currency currency, int amount) const {
    return GetGemAmount(currency) >= amount;
  }
  static bool CheckItemIsGem(int id);
  // How many of an item, a currency or a kind of equipment.
  int GetAmount(int id) const;
  // Whether a price can be paid.
  bool IsConsumeEnough(int consume_id, int consume_amount) const;
  bool IsConsumeEnough(const std::vector<Stuff>& consumes) const;
  // How often it can be paid; -1 when it costs nothing.
  int CountCanUseMaxTimes(int id, int unitPrice) const;
  int CountCanUseMaxTimes(const Stuff& stuff) const {
    return CountCanUseMaxTimes(stuff.id, stuff.amount);
  }

  // ---- Equipment and cards.
  // A card or a piece; a miss is logged.
  std::shared_ptr<Asset> GetAsset(std::string_view assetID) const;
  // All cards or all equipment; other types have none, which is logged.
  RecordList<Asset> GetAssets(Type type) const;
  // Their ids. Memory cards are not among those of the cards.
  Texts GetAssetIDs(Type type) const;
  // The pieces for which the function answers no.
  RecordList<Asset> GetAssetForSpecifyFilter(
      const std::function<bool(const Asset&)>& needFilter = {}) const;
  struct AssetSize {
    int equip = 0, isntEquip = 0;
  };
  AssetSize GetAssetSize() const;
  // "Equip_isntEquipment" for the things that are kept like equipment without being worn.
  RecordList<Asset> GetEquipListByType(std::string_view specifyDisplayType) const;
  // A selection as it is now; what is no longer owned drops out.
  RecordList<Asset> UpdateEquipListBaseOnTarget(const RecordList<Asset>& targetList) const;
  // Whether nobody wears some piece of that type.
  bool HasOtherEquip(int equipmentType) const;
  std::shared_ptr<Card> GetMainCard(const RecordList<Card>* refList = nullptr) const;
  bool CanRareUpCard(const Card& card) const;
  int GetCardProvideGuildPoint() const;
  int GetVIPProvideGuildPoint() const;

  // ---- Crafting.
  std::shared_ptr<const FarmingCraftingRecipeInformation> GetFarmingCraftingRecipe(int id) const;
  std::shared_ptr<const FarmingCraftingRecipeInformation> GetFarmingCraftingRecipeByRewardID(
      int rewardID) const;
  int GetCraftingMaxAmount(int recipeRewardID) const;
  int GetCraftingMaxAmount(const FarmingCraftingRecipeInformation* recipeData) const;
  void AddFarmingCraftingLog(FarmingCraftingLog logData);
  void UpdateFarmingCraftingLogs(std::vector<FarmingCraftingLog> logList);
  void CheckFarmingCraftingLength();

  // One line for each kind of thing, in the order of their first lines.
  static std::vector<Stuff> MergeSameContent(const std::vector<Stuff>& target);

  // ---- Teams.
  // Which team of a type is chosen, kept on the device.
  int GetTeamStatus(std::string_view teamType);
  void UpdateTeam(std::string_view teamType, int selectID);
  // An empty one that is not kept when there is none.
  std::shared_ptr<Team> GetTeam(std::string_view teamType, int id) const;
  std::shared_ptr<Team> GetInit3v3Team(std::string_view teamType) const;
  // Takes the team over at once and sends it. A caller whose request fails puts the old members
  // back with RevertTeammate.
  void UpdateTeammate(std::shared_ptr<Team> team,
                      std::function<void(ServerResponseObject&)> cb = {});
  void RevertTeammate(std::string_view type, int id, Texts member);
  int GetCurrentCombatGuildSkill(const UserInfo* profile = nullptr) const;
  void SetCurrentCombatGuildSkill(int id);
  // Works `localTotalCardBp` out, over some frames where the player has many cards, and tells the
  // event bus when it has changed.
  void CalculateTotalCardBp();

  // ---- Progress.
  bool IsPassedBattle(int area, int quest) const;
  std::shared_ptr<TaskProgress> GetTaskProgress(int id) const;
  int GetPlayLogCount(std::string_view key) const;
  // Seconds for each regained action point.
  static int GetAPInterval();
  std::vector<int> GetExpeditionReward(int id) const;
  // Takes over expeditions by their id; others stay. -1 stands for the present moment.
  void UpdateExpeditionList(const RecordList<Expedition>& list, int64_t updateTicks = -1);
  bool HasFlag(std::string_view flag) const;
  void SetFlag(const std::string& flag);
  // Takes over the server's list. Flags that it lacks, because they were lost on the way, stay and
  // are sent again.
  void UpdateFlags(Texts told);
  // Whether the event has happened within so many minutes.
  bool IsInFlagTime(const FlagTime& flag, int aftermins) const;
  // When it last happened; the smallest date for never.
  DateTime GetFlagEventTime(const FlagTime& flag) const;

  // ---- Gachas.
  std::vector<GachaRateInfo> GetGachaInfoByGachaID(int gachaID) const;
  std::vector<GachaRateInfo> GetGachaInfoEnsureByGachaID(int gachaID) const;

  // ---- Other players and guilds.
  std::shared_ptr<PlayerData> GetPlayerInfo(std::string_view uid) const;
  RecordList<PlayerData> GetPlayerInfoByType(std::string_view type) const;
  std::vector<SocialListType> GetPlayerStatus(std::string_view UID) const;
  std::shared_ptr<KnightInfo> GetKnightInfo(std::string_view uid) const;
  RecordList<KnightInfo> GetKnightInfoByType(std::string_view type) const;
  std::shared_ptr<RankingKnight> GetKnightRanking(std::string_view type, int id,
                                                  std::string_view knightUID) const;
  // In the player's own rankings, or in those of another player.
  std::shared_ptr<Ranking> GetRanking(std::string_view type, int id,
                                      const RecordListMap<Ranking>* list = nullptr) const;

  // ---- Benefits and presets.
  std::shared_ptr<Benefit> GetBenefitByID(int id) const;
  // Those that change this, there. -1 stands for any area or any quest.
  RecordList<Benefit> GetBenefit(std::string_view condition, std::string_view paramType,
                                 int param1 = -1, int param2 = -1) const;
  bool IsBonusCard(int cardID, int areaID, int questID) const;
  // An empty one with a default name, which is not kept, when there is none.
  std::shared_ptr<Preset> GetPreset(int id) const;

  // ---- Events.
  std::shared_ptr<CampaignInfo> GetPVPInfo(std::string_view type) const;
  std::shared_ptr<CampaignInfo> GetWBInfo(std::string_view type) const;
  std::vector<BattleEnemyData> GetBattleList(std::string_view type) const;
  std::shared_ptr<CampaignInfo> GetCampaignInfo(std::string_view type, int id) const;
  std::shared_ptr<CampaignInfo> GetPVPInfoByArea(int areaID) const;
  std::shared_ptr<CampaignInfo> GetCampaignInfoByArea(int areaID) const;
  std::shared_ptr<ButtonControllerDataByServer> GetButtonControllerData(std::string_view key) const;

  // ---- The player's names and tags.
  std::string GetEventName() const;
  // What the character of that base card calls the player.
  std::string GetNickName(std::string_view key) const;
  std::vector<int> GetMyWarningTagList() const;
  std::vector<int> GetMyProfileTagList() const;

  // ---- Badges (HintManager.h). An empty key is ignored.
  void UpdateHint(const std::vector<HintType>& updateList);
  void AddHintKey(std::string_view key, int addValue);
  void UpdateHintKey(std::string_view key, int value);
  void ResetHintKey(std::string_view key) { UpdateHintKey(key, 0); }

  // ---- Configured numbers.
  // What each rarity that a card has gained grants in guild points.
  static int cardPerRareProvideGuildPoint();
  // The bond level and the card quest that a rarity upgrade asks for.
  static int cardRareUpCondition_kizunaLv();
  static int cardRareUpCondition_progress();

  static constexpr char LOCAL_CACHE_FILE_NAME_USER_DATA[] = "userDataCache";

  Map<int64_t> updateTime;
  std::shared_ptr<LocalDataCacheObject> myLocalDataCache;
  // Where to find the other servers, as the game server told at the title.
  std::shared_ptr<APIData::ClientInfo> clientInfo;

  // ---- The player and what they own.
  std::shared_ptr<UserInfo> myProfile;
  std::shared_ptr<UserInfoPrivate> myProfilePrivate;
  RecordList<Item> myItems;
  // Things in a player's storage that came and went.
  RecordList<Item> myItemAsset;
  std::vector<Qualify> myQualifies;
  // Memory cards too.
  RecordList<Card> myCards;
  // Equipment, by its instance id.
  RecordMap<Asset> myAssets;
  RecordList<Team> myTeams;
  // The total battle power of all cards, -1 before it was worked out.
  int localTotalCardBp = -1;
  // The skill of the guild that was chosen for battle.
  int combatGuildSkills = 0;
  Map<std::shared_ptr<Preset>> preset;
  RecordList<Castle> myCastle;

  // ---- Progress.
  // The stars of each quest by area and quest; a quest with any has been won.
  QuestProgress myQuestProgress;
  std::vector<int> myOpenArea;
  RecordList<TaskProgress> myTask;
  std::vector<PlayLog> playLogs;
  Texts flags;
  std::vector<FlagTimeData> flagTime;
  RecordList<Expedition> myExpedition;
  std::vector<ExpeditionReward> myExpeditionReward;
  RecordList<FarmingInfo> myFarming;
  RecordList<const FarmingCraftingRecipeInformation> myFarmingCraftingRecipe;
  // The newest first.
  std::vector<FarmingCraftingLog> farmingCraftingLogs;

  // ---- What the lobby shows.
  RecordMap<LoginBonus> loginBonus;
  RecordList<const BannerInformation> popupBanner;
  std::shared_ptr<Notify> myNotify;
  RecordList<Notify> noResponseNotify;
  // The counts of badges; one shows while its count is above 0.
  Map<int> myHints;
  RecordMap<ButtonControllerDataByServer> buttonList;
  RecordList<Gift> giftList;
  RecordList<GiftReceived> giftLog;
  // What the last operation has brought, to be shown.
  std::vector<Stuff> rewardList;
  std::vector<Stuff> bonusList;

  // ---- Gachas; those behind items have maps of their own, by gacha.
  RecordList<GachaInfo> gachaList;
  std::vector<GachaRateInfo> gachaRateList, gachaEnsureRateList;
  Map<int> gachaExtraEnsureCountList;
  OrderedMap<int, std::shared_ptr<GachaInfo>> item_gachaList;
  OrderedMap<int, std::vector<GachaRateInfo>> item_gachaRateList, item_gachaEnsureRateList;
  Map<int> item_gachaExtraEnsureCountList;

  // ---- Shops, their goods by shop, and benefits.
  RecordList<ShopInfo> shopList;
  RecordListMap<GoodsInfo> goodsList;
  RecordList<Benefit> benefit;

  // ---- Events, by key.
  RecordMap<CampaignInfo> campaignInfo, pvpInfo, wbInfo;
  Map<std::vector<BattleEnemyData>> battleList;
  RecordListMap<Ranking> ranking;
  RecordListMap<RankingKnight> rankingKnight;

  // ---- Other players by their id, and lists of such ids.
  RecordMap<PlayerData> playerProfile;
  Texts speedFriendList;
  Map<Texts> socialList;
  // To whom the player has sent a gift, and who has sent the player one.
  Texts social_giftsender, social_giftreceiver;
  RecordList<ChatLog> chatList;
  // How far each chat has been read.
  Map<int> talkID;
  // What the player owns whose cards are being looked at.
  RecordList<Card> targetTempPlayerCards;
  RecordList<Asset> targetTempAsset;

  // ---- Guilds: the player's, known ones by their id, and the lists of the guild finder.
  std::shared_ptr<KnightInfo> myKnightInfo;
  RecordMap<KnightInfo> knightProfile;
  RecordListMap<KnightInfo> knightFreeList;
  RecordList<KnightActionLog> knightActionLog;

 private:
  void SendFlag(const std::string& flag);

  ClientConfig::CustomTable<int> teamStatus_;
  // Set, but nobody knows whether the server has heard of them.
  Texts lostFlags_;
};
