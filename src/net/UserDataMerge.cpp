// Takes what a reply tells of the account into ClientData: a table of rows in a fixed order,
// because whoever listens to an event finds the rows above it done and those below still to come.
#include "core/scenes/EventNote.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"
#include "engine/values/SteadyClock.h"
#include "model/ClientData.h"
#include "net/CollectionName.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/UserDataResponse.h"

namespace {
using Reply = APIData::UserDataResponse;
using Name = APIData::CollectionName;
using EventNote::EventName;

// ---- Rules. Each answers whether the reply had anything for it. The reply keeps its records: the
// caller reads them too.

template <typename T>
auto Clean(const T& value) {
  // Decided at compile time: types that WithoutNulls accepts come back without their null entries,
  // others as a plain copy.
  if constexpr (requires { WithoutNulls(value); }) {
    return WithoutNulls(value);
  } else {
    return value;
  }
}

// Takes a member of the reply over whole. One that is absent leaves the account alone and answers
// false, while one that is present but empty does replace what was held.
template <auto kFrom, auto kTo>
bool Replace(const Reply& reply, ClientData& account) {
  const auto& value = reply.*kFrom;
  if (!value) return false;
  if constexpr (std::is_assignable_v<decltype(account.*kTo), decltype(value)>) {
    // The account's member takes the value as it is, such as one shared pointer from another;
    // account and reply then share the record.
    account.*kTo = value;
  } else {
    // Otherwise the value has to be unwrapped first, as with an optional list that goes into a
    // plain one.
    account.*kTo = Clean(*value);
  }
  return true;
}

// The overloads let ByKey write an entry whatever kind of value it has. This one, for plain
// values, writes without a condition.
template <typename Value>
void TakeValue(OrderedMap<std::string, Value>& account, const std::string& key,
               const Value& value) {
  account[key] = Clean(value);
}
// A null record leaves the old entry in place. Otherwise the pointer is stored, so the record is
// shared with the reply.
template <typename Record>
void TakeValue(RecordMap<Record>& account, const std::string& key,
               const std::shared_ptr<Record>& record) {
  if (record) account[key] = record;
}
// A key that is named without a value keeps its old entry as well.
template <typename Value>
void TakeValue(OrderedMap<std::string, Value>& account, const std::string& key,
               const std::optional<Value>& value) {
  if (value) account[key] = Clean(*value);
}

// Keys that the reply does not name stay as they are.
template <auto kFrom, auto kTo>
bool ByKey(const Reply& reply, ClientData& account) {
  const auto& from = reply.*kFrom;
  if (!from) return false;
  for (const auto& [key, value] : *from) TakeValue(account.*kTo, key, value);
  return true;
}

// With the reply's social_gift_isAdder set, a held list of a and b and a reply of c give a, b, c;
// without it only c is left. The one flag governs both gift lists, and entries that occur twice
// are not merged.
template <auto kFrom, auto kTo>
bool ReplaceOrAdd(const Reply& reply, ClientData& account) {
  const auto& from = reply.*kFrom;
  if (!from) return false;
  auto& to = account.*kTo;
  if (!reply.social_gift_isAdder) to.clear();
  to.insert(to.end(), from->begin(), from->end());
  return true;
}

bool TakeProfile(const Reply& reply, ClientData& account) {
  if (!reply.userdata) return false;
  // One that does not say whose it is has come damaged, and would take the player's level away.
  const bool isKnown = account.myProfile && !account.myProfile->UID.empty();
  // An empty UID is refused only when a known player would be lost; the very first profile is
  // taken even so.
  if (isKnown && reply.userdata->UID.empty()) return false;
  // Has to come before the replacement, while the old level can still be read.
  if (account.myProfile) NetPorts::Current().keepLastLevel(account.myProfile->GetLevel());
  account.myProfile = reply.userdata;
  // Works on the record that the reply shares, so the caller's callback sees the result too.
  account.myProfile->SetLvAndAP();
  return true;
}

// The client's own copy of a team wins: it may be newer than the reply. One in doubt gives way, and
// so does one without any place for a member, which only a damaged reply can have brought.
bool TakeTeams(const Reply& reply, ClientData& account) {
  if (!reply.team) return false;
  RecordList<Team>& held = account.myTeams;
  // Noted before the loop, because held grows inside it. On the first fill each team is appended
  // without a search; later a team is matched by type and id together.
  bool isFirst = held.empty();
  for (const std::shared_ptr<Team>& team : WithoutNulls(*reply.team)) {
    auto isSame = [&](const std::shared_ptr<Team>& other) {
      return other->type() == team->type() && other->id == team->id;
    };
    // Searched anew for each team, since push_back can invalidate earlier iterators. If the
    // account holds ids 1 and 2 of a type, undoubted and with members, a reply with 2 and 3 adds 3
    // and leaves 2 as it was. Teams that the reply does not name stay.
    const auto own = isFirst ? held.end() : std::find_if(held.begin(), held.end(), isSame);
    if (own == held.end()) {
      held.push_back(team);
    } else if ((*own)->isInDoubt || (*own)->member.empty()) {
      *own = team;
    }
  }
  constexpr size_t kMemoryCards = 4;
  // Goes over all held teams, not just the new ones. Only an empty list is brought to four places;
  // one that has entries keeps its length.
  for (const std::shared_ptr<Team>& team : held) {
    if (team->memoryCard.empty()) team->memoryCard.resize(kMemoryCards);
  }
  return true;
}

bool TakeFlags(const Reply& reply, ClientData& account) {
  if (reply.flags) account.UpdateFlags(*reply.flags);
  return reply.flags.has_value();
}

bool TakeExpeditions(const Reply& reply, ClientData& account) {
  if (!reply.myExpedition) return false;
  account.UpdateExpeditionList(WithoutNulls(*reply.myExpedition));
  return true;
}

bool TakeCastle(const Reply& reply, ClientData& account) {
  // A list with nothing but nulls counts as absent, so that it cannot wipe the castle. Replace
  // would store the empty list.
  if (!reply.castle || WithoutNulls(*reply.castle).empty()) return false;
  account.myCastle = WithoutNulls(*reply.castle);
  return true;
}

// Splits each list in two: socialList keeps only the UIDs in their order, and the players
// themselves go to playerProfile under those UIDs. A key whose list is null keeps its old one, and
// players who drop out of a list stay in playerProfile.
bool TakeSocialLists(const Reply& reply, ClientData& account) {
  if (!reply.socialList) return false;
  for (const auto& [key, players] : *reply.socialList) {
    if (!players) continue;
    std::vector<std::string> ids;
    for (const std::shared_ptr<PlayerData>& player : *players) {
      // Without a profile there is no UID to file the player under.
      if (!player || !player->profile) continue;
      ids.push_back(player->profile->UID);
      account.playerProfile[ids.back()] = player;
    }
    account.socialList[key] = std::move(ids);
  }
  return true;
}

bool TakeFreeKnights(const Reply& reply, ClientData& account) {
  if (!reply.knightFreeList) return false;
  for (const auto& [key, knights] : *reply.knightFreeList) {
    if (!knights) continue;
    // Stored without nulls first; the loop below walks the stored list and can therefore use each
    // knight unchecked. List and knightProfile share the same records.
    account.knightFreeList[key] = WithoutNulls(*knights);
    for (const std::shared_ptr<KnightInfo>& knight : account.knightFreeList[key]) {
      account.knightProfile[knight->knightUID] = knight;
    }
  }
  return true;
}

// A reply without a notice clears the one before it.
bool TakeNotify(const Reply& reply, ClientData& account) {
  account.myNotify = reply.Notify;
  return true;
}

// The products go to CashierData, not to the account; the second parameter is there only to fit
// Row::take.
bool TakeProducts(const Reply& reply, ClientData&) {
  if (!reply.productList) return false;
  CashierData::GetInstance().SetProductList(WithoutNulls(*reply.productList));
  return true;
}

// ---- The rows.

// A screen that fails to draw itself anew must not keep the rest from the account.
void Trigger(EventName name, const EventNote::IEventData* data) {
  FrameLoop::Guard([&] { ::EventNote::EventNote::TriggerEvent(name, data); },
                   [] { return "a listener to the account"; });
}

// Name and data type are template arguments, so that each event becomes a plain function that Row
// can point to. The data is default-made, carries nothing from the reply and ends with this call,
// so a listener must not keep the pointer.
template <EventName kName, typename Data>
void Raise() {
  Data data;
  Trigger(kName, &data);
}

// One step of the merge. take runs for each reply that is merged; the other members count only
// when it answers true. A null stamp or raise means that there is none.
struct Row {
  bool (*take)(const Reply& reply, ClientData& account);
  // Under which name the account notes when it was refreshed.
  const char* stamp = nullptr;
  bool changesHeader = false;
  void (*raise)() = nullptr;
  std::vector<HintType> hints = {};
};

const std::vector<Row>& Rows() {
  using A = ClientData;
  using enum HintType;
  using enum EventName;
  // Listeners to UpdateUserData, for example, see the new profile but still the old items, and
  // listeners to UpdateItem see both but still the old cards. Moving a row changes what they find.
  // Social lists and chatProfile both write to playerProfile, so the chat's record stands where
  // they share a key.
  static const std::vector<Row> rows = {
      {.take = TakeProfile,
       .stamp = Name::USER_DATA,
       .changesHeader = true,
       .raise = Raise<UpdateUserData, EventNote::UpdateUserDataEventData>},
      {.take = Replace<&Reply::userdataprivate, &A::myProfilePrivate>, .changesHeader = true},
      {.take = Replace<&Reply::item, &A::myItems>,
       .stamp = Name::ITEM,
       .changesHeader = true,
       .raise = Raise<UpdateItem, EventNote::UpdateItemEventData>,
       .hints = {GuildSkill, TeamTraining, Yggdrasill, ExpeditionCollection}},
      {Replace<&Reply::itemAsset, &A::myItemAsset>},
      {Replace<&Reply::qualify, &A::myQualifies>, Name::QUALIFY},
      {.take = Replace<&Reply::card, &A::myCards>,
       .stamp = Name::CARD,
       .raise = Raise<UpdateCard, EventNote::UpdateCardEventData>},
      {.take = Replace<&Reply::asset, &A::myAssets>,
       .stamp = Name::ASSET,
       .raise = Raise<UpdateAsset, EventNote::UpdateAssetEventData>},
      {TakeTeams, Name::TEAM},
      {Replace<&Reply::myQuestProgress, &A::myQuestProgress>},
      {Replace<&Reply::myKnightInfo, &A::myKnightInfo>},
      {Replace<&Reply::loginbonus, &A::loginBonus>},
      {Replace<&Reply::popupBanner, &A::popupBanner>},
      {Replace<&Reply::giftList, &A::giftList>, Name::GIFT},
      {Replace<&Reply::giftLog, &A::giftLog>},
      {.take = Replace<&Reply::taskList, &A::myTask>,
       .stamp = Name::TASK,
       .raise = Raise<UpdateTask, EventNote::UpdateTaskEventData>},
      {TakeExpeditions},
      {Replace<&Reply::myExpeditionReward, &A::myExpeditionReward>},
      {.take = Replace<&Reply::myFarming, &A::myFarming>,
       .raise = Raise<UpdateFarming, EventNote::UpdateFarmingEventData>,
       .hints = {Farming}},
      {.take = Replace<&Reply::myFarmingCraftingRecipe, &A::myFarmingCraftingRecipe>,
       .raise = Raise<UpdateFarmingCraftingRecipe, EventNote::UpdateFarmingCraftingRecipeEventData>,
       .hints = {Crafting}},
      {Replace<&Reply::gachaList, &A::gachaList>},
      {Replace<&Reply::gachaRateList, &A::gachaRateList>},
      {Replace<&Reply::gachaEnsureRateList, &A::gachaEnsureRateList>},
      {Replace<&Reply::gachaExtraEnsureCountList, &A::gachaExtraEnsureCountList>},
      {Replace<&Reply::shopList, &A::shopList>},
      {.take = ByKey<&Reply::goodsList, &A::goodsList>, .hints = {Shop}},
      {.take = TakeProducts, .hints = {Cashier}},
      {ByKey<&Reply::preset, &A::preset>},
      {TakeCastle},
      {Replace<&Reply::speedFriendList, &A::speedFriendList>},
      {TakeSocialLists},
      {ReplaceOrAdd<&Reply::social_giftreceiver, &A::social_giftreceiver>},
      {ReplaceOrAdd<&Reply::social_giftsender, &A::social_giftsender>},
      {Replace<&Reply::chatList, &A::chatList>},
      {ByKey<&Reply::chatProfile, &A::playerProfile>},
      {ByKey<&Reply::talkID, &A::talkID>},
      {TakeFreeKnights},
      {Replace<&Reply::knightActionLog, &A::knightActionLog>},
      {TakeFlags},
      {Replace<&Reply::flagtime, &A::flagTime>},
      {Replace<&Reply::playLogs, &A::playLogs>},
      {Replace<&Reply::benefit, &A::benefit>},
      {TakeNotify},
      {.take = ByKey<&Reply::hints, &A::myHints>, .hints = {Character}},
      {Replace<&Reply::rewardList, &A::rewardList>},
      {Replace<&Reply::bonusList, &A::bonusList>},
      {Replace<&Reply::noResponseNotify, &A::noResponseNotify>},
      {ByKey<&Reply::campaignInfo, &A::campaignInfo>, Name::CAMPAIGN},
      {ByKey<&Reply::ranking, &A::ranking>},
      {ByKey<&Reply::rankingKnight, &A::rankingKnight>},
      {ByKey<&Reply::pvpInfo, &A::pvpInfo>},
      {ByKey<&Reply::battleList, &A::battleList>},
      {ByKey<&Reply::wbInfo, &A::wbInfo>},
      {ByKey<&Reply::buttonList, &A::buttonList>},
  };
  return rows;
}

void TakeIntoAccount(const Reply& reply, bool triggerLobbyThings) {
  ClientData& account = ClientData::instance();
  // Read once, so that all collections from one reply carry the same time.
  const int64_t now = SteadyClock::Now().Ticks();
  std::vector<HintType> hints;
  for (const Row& row : Rows()) {
    if (!row.take(reply, account)) continue;
    if (row.stamp) account.SetUpdateTime(row.stamp, now);
    if (row.changesHeader) NetPorts::Current().redrawProfileHeader();
    // Raised at once, before the next row is taken.
    if (row.raise) row.raise();
    // Only gathered here; UpdateHint runs once after the loop, when the account holds all that the
    // reply told.
    hints.insert(hints.end(), row.hints.begin(), row.hints.end());
  }
  // Added for every reply, even one that had nothing for any row.
  hints.push_back(HintType::Expedition);
  account.UpdateHint(hints);
  if (triggerLobbyThings && NetPorts::Current().isInLobby()) NetPorts::Current().followUpRefresh();
  // Also sent when no row took anything. It carries no data, so its listeners get a null pointer.
  Trigger(EventName::ProcessUpdateUserDataFinish, nullptr);
}

// The server sends the player elsewhere, and says why.
bool IsSentAway(const Reply& reply) {
  if (!reply.reLogin && !reply.reEnterLobby) return false;
  // When both are set the sign-in wins and the player goes to the title.
  GoScene scene = reply.reLogin ? GoScene::Title : GoScene::Lobby;
  NetPorts::Current().showMessage(Caption::Get("uipop_system"),
                                  LanguageLoader::ProcessString(reply.result),
                                  [scene] { NetPorts::Current().switchScene(scene); });
  return true;
}
}  // namespace

// Checks from the outside in: transport, empty text, JSON, null, sent elsewhere, the server's
// error. The account is touched only when all of these are passed. A failure reaches cb with true,
// a code and no reply; when the player is sent elsewhere cb is not called at all.
void ServerAPI::ProcessUpdateUserData(const ServerResponseObject& SRO, bool triggerLobbyThings,
                                      const callback_process& cb) {
  auto fail = [&](int errorCode, const std::string& errorRes = {}) {
    // Noted before cb runs, so that the callback already finds the doubt recorded.
    NoteDoubt(SRO, errorCode);
    if (cb) cb(true, errorCode, errorRes, nullptr);
  };
  if (SRO.HasNoReply()) return fail(ERROR::CONNECT);
  if (SRO.Result.empty()) return fail(ERROR::RESULT_EMPTY);
  std::shared_ptr<Reply> reply;
  std::string problems;
  if (!ReadJson(SRO.Result, reply, &problems)) {
    LogError("A reply of " + std::to_string(SRO.Result.size()) +
             " bytes cannot be read: " + problems);
    return fail(ERROR::RESULT_UNREADABLE);
  }
  // A text can be read without error and still yield no reply, and everything below dereferences
  // it.
  if (!reply) return fail(ERROR::RESULT_NULL);
  if (IsSentAway(*reply)) return;
  // Only negative codes are failures. Any other goes on to the account, and cb is then given 0.
  if (reply->errorCode < 0) {
    return fail(reply->errorCode, LanguageLoader::ProcessString(reply->result));
  }
  TakeIntoAccount(*reply, triggerLobbyThings);
  // It may have put back what the other change had told.
  if (SRO.IsOvertaken) {
    GetUserData(APIData::CollectionName::GetChangeableCollection(), {.needRetryWhenFailed = true});
  }
  // Comes after the merge, so the callback can read the new state from ClientData as well as from
  // the reply.
  if (cb) cb(false, 0, "", reply);
}
