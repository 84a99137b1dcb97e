// Asks the client's own code, which reads tables of its own here: a game that runs in the same
// process, as in tests, never meets them.
#include "localserver/Strength.h"

#include <mutex>
#include <utility>

#include "engine/Singleton.h"
#include "engine/values/Contains.h"
#include "localserver/Account.h"
#include "localserver/LocalServer.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/items/Item.h"
#include "masterdata/skills/AttributeKey.h"
#include "masterdata/skills/Strength.h"
#include "model/account/UserInfo.h"

namespace {
// What strength is made of.
constexpr const char* kTables[] = {"ConfigString", "ConfigInt",     "ConfigDouble", "ExpCurve",
                                   "Card",         "CardPotential", "CharBase",     "Item",
                                   "EquipType",    "Equipment",     "Build",        "CurveAbility",
                                   "Yggdrasill"};

// Works out strength with the client's classes, on a set of singletons that belongs to this
// object.
class GameRules {
 public:
  int StrengthOf(Account& account, const Json& assetIDs) {
    // One calculation at a time, since all share singletons_ and hasTables_. The lock is declared
    // before inUse and therefore released after it.
    std::lock_guard lock(mutex_);
    Singletons::InUse inUse(singletons_);
    // The tables are read once, at the first call, and under inUse so that they land in this
    // object's singletons. Profile and items are read anew each time.
    if (!std::exchange(hasTables_, true)) ReadTables(account.Data());
    UserInfo profile;
    ReadJson(account["userdata"], profile);
    ItemList items;
    ReadJson(account["item"], items);
    int strength = 0;
    for (const Json& assetID : assetIDs.Items()) {
      Card card;
      ReadJson(account.Get("card", "assetID", assetID), card);
      GetStatusInput input(card);
      input.equips = Worn(account, card);
      // The input points to locals of this method, so they are declared outside the loop.
      input.items = &items;
      input.profile = &profile;
      const auto info = CardData::GetInstance().Find(card.id);
      // The leading colons reach the free function, which the method of the same name hides. A
      // card without master data adds nothing.
      if (info) strength += ::StrengthOf(info->GetStatus_all(input));
    }
    return strength;
  }

 private:
  static void ReadTables(ServerData& data) {
    for (const std::string table : kTables) {
      // For "Card" this fills "Card.json" from the entry "tables/Card".
      TableFile::Fill(table + ".json", data["tables/" + table].Write());
    }
  }

  // Picks the account's assets whose IDs stand in the card's weapon slots. The result follows the
  // order of the account's entries, and a slot whose ID has no entry is left out.
  static AssetList Worn(Account& account, const Card& card) {
    const auto slots = card.GetReferenceListByKey(AttributeKey::Card::weaponSlot);
    AssetList worn;
    for (const auto& [assetID, piece] : account["asset"].Entries()) {
      if (!Contains(slots, assetID)) continue;
      auto asset = std::make_shared<Asset>();
      ReadJson(piece, *asset);
      worn.push_back(std::move(asset));
    }
    return worn;
  }

  std::mutex mutex_;
  Singletons singletons_;
  bool hasTables_ = false;
};

// The mutex and the tables read once count on Memory giving the same GameRules at each call.
const StrengthRules rules([](Account& account, const Json& assetIDs) {
  return account.Server().Memory<GameRules>().StrengthOf(account, assetIDs);
});
}  // namespace
