// The reply that carries parts of the account: all of a refresh, or what a request has changed.
// ServerAPI::ProcessUpdateUserData takes it into ClientData.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Asset.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/lobby/BannerData.h"
#include "model/Records.h"
#include "model/account/Benefit.h"
#include "model/account/FlagTimeData.h"
#include "model/account/LoginBonus.h"
#include "model/account/Notify.h"
#include "model/account/PlayLog.h"
#include "model/account/UserInfo.h"
#include "model/account/UserInfoPrivate.h"
#include "model/battle/BattleEnemyData.h"
#include "model/battle/Team.h"
#include "model/features/ButtonControllerDataByServer.h"
#include "model/features/CampaignInfo.h"
#include "model/features/Expedition.h"
#include "model/features/FarmingInfo.h"
#include "model/shop/CashierData.h"
#include "model/shop/GachaInfo.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"
#include "model/social/Castle.h"
#include "model/social/ChatLog.h"
#include "model/social/KnightActionLog.h"
#include "model/social/KnightInfo.h"
#include "model/social/PlayerData.h"
#include "model/social/Ranking.h"
#include "model/social/RankingKnight.h"
#include "model/things/Gift.h"
#include "model/things/Preset.h"
#include "model/things/Qualify.h"
#include "net/APIData.h"

namespace APIData {

struct UserDataResponse : Response {
  // What a reply leaves out is none, which is not the same as empty.
  template <typename T>
  using Maybe = std::optional<T>;
  template <typename Record>
  using List = std::optional<RecordList<Record>>;
  template <typename Record>
  using ByKey = std::optional<RecordMap<Record>>;
  template <typename Value>
  using Map = OrderedMap<std::string, Value>;
  using Texts = std::vector<std::string>;

  bool reEnterTitle() const { return reLogin; }
  // The lobby has to be loaded again.
  bool reEnterLobby = false;

  // ---- The player and what they own.
  std::shared_ptr<UserInfo> userdata;
  std::shared_ptr<UserInfoPrivate> userdataprivate;
  List<Item> item, itemAsset;
  Maybe<std::vector<Qualify>> qualify;
  List<Card> card;
  ByKey<Asset> asset;
  List<Team> team;
  ByKey<Preset> preset;
  List<Castle> castle;

  // ---- Progress.
  Maybe<Map<Map<std::vector<int>>>> myQuestProgress;
  List<TaskProgress> taskList;
  Maybe<std::vector<PlayLog>> playLogs;
  Maybe<Texts> flags;
  Maybe<std::vector<FlagTimeData>> flagtime;
  List<Expedition> myExpedition;
  Maybe<std::vector<ExpeditionReward>> myExpeditionReward;
  List<FarmingInfo> myFarming;
  List<const FarmingCraftingRecipeInformation> myFarmingCraftingRecipe;

  // ---- What the lobby shows.
  ByKey<LoginBonus> loginbonus;
  List<const BannerInformation> popupBanner;
  std::shared_ptr<::Notify> Notify;
  List<::Notify> noResponseNotify;
  Maybe<Map<int>> hints;
  ByKey<ButtonControllerDataByServer> buttonList;
  List<Gift> giftList;
  List<GiftReceived> giftLog;
  Maybe<std::vector<Stuff>> rewardList, bonusList;
  // The screen that is to show what has come of it; empty for none.
  std::string responsePrefab_uiBundle, responsePrefab_uiAsset;

  // ---- Gachas, shops and benefits.
  List<GachaInfo> gachaList;
  Maybe<std::vector<GachaRateInfo>> gachaRateList, gachaEnsureRateList;
  Maybe<Map<int>> gachaExtraEnsureCountList;
  List<ShopInfo> shopList;
  Maybe<RecordListMap<GoodsInfo>> goodsList;
  List<CashierProduct> productList;
  List<Benefit> benefit;

  // ---- Events, by key.
  ByKey<CampaignInfo> campaignInfo, pvpInfo, wbInfo;
  Maybe<Map<Maybe<std::vector<BattleEnemyData>>>> battleList;
  Maybe<Map<List<Ranking>>> ranking;
  Maybe<Map<List<RankingKnight>>> rankingKnight;

  // ---- Other players and guilds.
  Maybe<Map<List<PlayerData>>> socialList;
  Maybe<Texts> speedFriendList;
  Maybe<Texts> social_giftsender, social_giftreceiver;
  // The two lists above are additions to those that the account has.
  bool social_gift_isAdder = false;
  List<ChatLog> chatList;
  ByKey<PlayerData> chatProfile;
  Maybe<Map<int>> talkID;
  std::shared_ptr<KnightInfo> myKnightInfo;
  Maybe<Map<List<KnightInfo>>> knightFreeList;
  List<KnightActionLog> knightActionLog;

  FIELDS(UserDataResponse, Response, reEnterLobby, userdata, userdataprivate, item, itemAsset,
         qualify, card, asset, team, preset, castle, myQuestProgress, taskList, playLogs, flags,
         flagtime, myExpedition, myExpeditionReward, myFarming, myFarmingCraftingRecipe, loginbonus,
         popupBanner, Notify, noResponseNotify, hints, buttonList, giftList, giftLog, rewardList,
         bonusList, responsePrefab_uiBundle, responsePrefab_uiAsset, gachaList, gachaRateList,
         gachaEnsureRateList, gachaExtraEnsureCountList, shopList, goodsList, productList, benefit,
         campaignInfo, pvpInfo, wbInfo, battleList, ranking, rankingKnight, socialList,
         speedFriendList, social_giftsender, social_giftreceiver, social_gift_isAdder, chatList,
         chatProfile, talkID, myKnightInfo, knightFreeList, knightActionLog)
};

}  // namespace APIData
