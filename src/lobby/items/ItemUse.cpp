/*
 * Takes an item from a tap to the server's answer. ClickItem opens the finder with the handler
 * that UseOf picks, the handler opens a dialog, and confirming it starts a routine that ends in
 * Use. The dialogs pass items on through UseItemCache, which must therefore be filled before Use
 * runs. ClickItem's two callbacks are shared in the same way and are replaced by the next click.
 * Books of experience go round in a loop instead: a card is chosen, books are fed to it, and the
 * dialog opens again.
 */
#include "lobby/items/ItemUse.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/TextFormat.h"
#include "lobby/LobbyAPI.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/ScreenName.h"
#include "lobby/ports/FeaturePorts.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "model/ClientData.h"
#include "model/things/UseItemCache.h"
#include "net/UserDataResponse.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/Ports.h"
#include "ui/framework/quantities/UIQualitySelection.h"
#include "ui/framework/screens/Ask.h"

namespace {
using ItemUse::Action;
using ItemPtr = ItemDialogPorts::ItemPtr;

constexpr int kNoChoice = -1;

// Of the last ClickItem.
struct Callbacks {
  Action clickItemSuccessCallback, clickItemErrorCallback;
};

// Dereferences the instance, so everything that goes through here needs a running lobby.
LobbyMode& Lobby() { return *LobbyMode::instance; }

// Calling an empty std::function throws, hence the test. The action is a copy, so it survives even
// if it starts another ClickItem that replaces the stored pair.
void Call(Action action) {
  if (action) action();
}

void ClearCache() { UseItemCache::instance().Clear(); }

// Sends what the cache holds. `present` shows the rewards where the server names no screen for
// them.
RoutineOf<bool> Use(int choiceID, std::function<void(const Answer&)> present) {
  const Answer answer =
      co_await Ask(Asking{.followsUp = true}, ServerAPI::UseItem, UseItemType::USE, choiceID);
  // Only a lost answer runs the error callback. Any answer that tests false then ends the routine,
  // before a screen opens, the success callback runs or the stuffs are cleared.
  if (answer.isLost) Call(Singleton<Callbacks>().clickItemErrorCallback);
  if (!answer) co_return false;
  const ScreenName result{answer->responsePrefab_uiBundle, answer->responsePrefab_uiAsset};
  // The server's own screen takes the place of the reward list, so at most one of them opens. Feed
  // passes no `present` and so shows nothing itself.
  if (result.IsComplete()) {
    Lobby().Screens().OpenUI(result.bundle, result.asset, true);
  } else if (present) {
    present(answer);
  }
  Call(Singleton<Callbacks>().clickItemSuccessCallback);
  // Only the stuffs are dropped here; the started item and the asset ID are left in the cache.
  UseItemCache::instance().stuffs.clear();
  co_return true;
}

// ---- Books of experience

void OfferBooks(const std::string& assetID);

// The books come by value because the routine goes on after the dialog's callback, which only lent
// them, has returned.
Routine Feed(std::vector<Stuff> books) {
  // BooksOf lists each kind with amount 0, so kinds left untouched come back as 0. Amounts 0, 3
  // and 0 leave just the one entry with 3.
  std::erase_if(books, [](const Stuff& book) { return book.amount < 1; });
  UseItemCache::instance().stuffs = std::move(books);
  // Copied before the wait, since another dialog may write a different card into the cache in the
  // meantime.
  const std::string assetID = UseItemCache::instance().assetID;
  if (co_await Use(kNoChoice, {})) OfferBooks(assetID);
}

// Forms a loop with Feed: each feeding that succeeds opens the dialog again with newly computed
// stats, and a failed one ends it.
void OfferBooks(const std::string& assetID) {
  const auto feed = [](const std::vector<Stuff>& books) { Lobby().StartRoutine(Feed(books)); };
  ItemUse::OpenItemConsume_CardExp(assetID, feed, {}, true);
}

void UseItemCB_AddCardExp(ItemPtr item) {
  if (!item) return;
  // Only the item is noted here. The card follows in OpenItemConsume_CardExp, and the books and
  // their amounts in Feed.
  UseItemCache::instance().startedItemInfo = std::move(item);
  Object* selector = Lobby().Screens().OpenScreen(LobbyScreen::CardSelector, false);
  if (!selector) return;
  FeaturePorts::CardChoice choice{.limit = 1, .hintKey = "2_lobby_item_selectCard_cardExp"};
  for (const auto& card : ClientData::instance().myCards) {
    // A card at its maximum level is left out: at level 30 of 30 the comparison fails, at 29 the
    // card is offered.
    const bool canLearn =
        card->cardType == 0 && card->GetLevel() < CardData::GetMaxLevel(*card, false);
    if (canLearn) choice.cards.push_back(card->assetID);
  }
  choice.confirm = [](const std::vector<std::string>& chosen) {
    // The limit of 1 makes the first entry the whole choice; confirming without one does nothing.
    if (!chosen.empty()) OfferBooks(chosen.front());
  };
  FeaturePorts::Current().chooseCards(*selector, std::move(choice));
}

std::vector<Stuff> BooksOf(ItemUsageType usage) {
  std::vector<Stuff> books;
  for (const auto& item : ItemData::GetInstance().GetAllDataInfo()) {
    if (item->usage == usage && item->param1 == ItemParam_Consumable::ADD_CARD_EXP) {
      // The amount starts at 0 and the list comes from the master data, so it also holds books
      // that the player does not own.
      books.emplace_back(item->id, 0);
    }
  }
  return books;
}

// Empty for a card that the player does not have.
std::string StatsOf(const std::string& assetID) {
  const ClientData& account = ClientData::instance();
  // The cast gives null both for an unknown asset and for one that is not a card, and either way
  // the result is empty.
  const auto card = std::dynamic_pointer_cast<Card>(account.GetAsset(assetID));
  const auto info = card ? CardData::GetInstance().GetDataInfo(card->id) : nullptr;
  if (!info) return {};
  const GetStatusInput input(*card, true, account.myProfile.get());
  // Cards of type 0 show their full status, the other types only the base status. The numbers are
  // made whole before they are written as JSON.
  return WriteJson(AbilityStatus::ParseToInt(info->cardType != 0 ? info->GetStatus_base(input)
                                                                 : info->GetStatus_all(input)));
}

// ---- What is used by the number

Routine UseUp(ItemPtr item, int amount, int choiceID, Action afterList) {
  // Replaces the single item that Begin noted with the amount chosen: 3 of item 7 are sent as
  // Stuff(7, 3).
  UseItemCache::instance() = {.startedItemInfo = item, .stuffs = {Stuff(item->id, amount)}};
  // afterList is tied to the closing of this list, so it does not run when the server names a
  // screen of its own.
  co_await Use(choiceID, [afterList](const Answer& answer) {
    Lobby().StartRoutine(Lobby().Rewards().Present({.titleKey = "2_lobby_resultTitle_idleGame",
                                                    .lines = RewardsOf(answer),
                                                    .closeCB = afterList}));
  });
}

void Refuse() {
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::no);
  ClearCache();
}

// Notes the item in the cache, and answers one of it.
Stuff Begin(const ItemPtr& item) {
  // One piece is the unit in which the dialogs count: CountCanUseMaxTimes takes it to find the
  // upper limit.
  const Stuff one(item->id, 1);
  UseItemCache::instance() = {.startedItemInfo = item, .stuffs = {one}};
  return one;
}

void UseItemCB_IDLE_GAME(ItemPtr item) {
  auto* dialog =
      Lobby().Screens().OpenUIByConfig<UIQualitySelection>("2_lobby_qualitySelection2", false);
  if (!dialog || !item) return Refuse();
  const Stuff one = Begin(item);
  // The callback shares ownership of the item, which therefore lives at least as long as the
  // dialog keeps the callback.
  const auto ok = [item](int amount) {
    Lobby().StartRoutine(UseUp(item, amount, kNoChoice, UIPorts::Current().playGatherEffect));
  };
  // The gather effect waits in `ok` for the reward list. ClearCache goes along so that the dialog
  // can drop what Begin noted when nothing is used.
  dialog->Setup(one, one, ClientData::instance().CountCanUseMaxTimes(one),
                "2_lobby_itemPanel_idleGame_selectMsg", {}, ok, ClearCache);
}

void UseItemCB_ChoiceBox(ItemPtr item) {
  Object* dialog = Lobby().Screens().OpenByConfig("2_lobby_choiceBox", false);
  if (!dialog || !item) return Refuse();
  const Stuff one = Begin(item);
  const auto ok = [item](int amount, int choiceID) {
    Lobby().StartRoutine(UseUp(item, amount, choiceID, {}));
  };
  const int max = ClientData::instance().CountCanUseMaxTimes(one);
  const auto& show = ItemDialogPorts::Current().showChoiceBox;
  // The dialog is already open and the cache filled when the port reports failure, so Refuse has
  // to clear the cache again.
  if (!show(*dialog, {item, one, max, item->GetName(), ok, ClearCache})) Refuse();
}

// Opens the screen, has it set up and shows it. Null, and logged, when that fails.
Object* ShowDialog(const ScreenName& name, const std::function<bool(Object&)>& setUp) {
  Object* screen = Lobby().Screens().GetUI(name.bundle, name.asset);
  // A screen that is already active is reused and only set up anew; otherwise it is opened.
  if (!screen || !screen->IsActive())
    screen = Lobby().Screens().OpenUI(name.bundle, name.asset, false);
  // Set up before it is activated, so the player does not see it unfilled.
  if (screen && setUp(*screen)) return screen->SetActive(true), screen;
  // The message tells the two failures apart: "GameObject" when no screen opened, "Script" when
  // there was one but its setup failed.
  LogError(Format("Cannot find {0}. bundle:{1}, asset:{2}", screen ? "Script" : "GameObject",
                  name.bundle, name.asset));
  return nullptr;
}

const FillPort<ItemDialogPorts> filled([](ItemDialogPorts& ports) {
  ports.useItem = [](int itemID, Action used) { ItemUse::ClickItem(itemID, std::move(used)); };
});
}  // namespace

ItemFinder::Use ItemUse::UseOf(const ItemInformation& item) {
  constexpr int kAny = -1;
  static constexpr struct {
    ItemUsageType usage;
    int effect;
    void (*use)(ItemPtr);
  } kKinds[] = {
      {ItemUsageType::ChoiceBox, kAny, UseItemCB_ChoiceBox},
      {ItemUsageType::Consumables, ItemParam_Consumable::IDLE_GAME, UseItemCB_IDLE_GAME},
      {ItemUsageType::Consumables, ItemParam_Consumable::ADD_CARD_EXP, UseItemCB_AddCardExp},
  };
  // The first matching row wins. A choice box matches by its usage whatever its param1 is, while a
  // consumable needs the right effect too. For other items the result is an empty function, which
  // the finder receives in place of a use.
  for (const auto& [usage, effect, use] : kKinds) {
    if (item.usage == usage && (effect == kAny || item.param1 == effect)) return use;
  }
  return {};
}

void ItemUse::ClickItem(int itemID, Action succeeded, Action failed) {
  // Stored before the finder opens, because the use that calls them comes much later, after a
  // dialog and the server's answer.
  Singleton<Callbacks>() = {std::move(succeeded), std::move(failed)};
  // Leftovers of an earlier use must not be sent along with this one.
  ClearCache();
  auto* finder = Lobby().Screens().OpenUIByConfig<ItemFinder>("2_lobby_speedAccess", false);
  const ItemPtr item = ItemData::GetInstance().GetDataInfo(itemID);
  if (!finder || !item) return;
  finder->Setup(Stuff(itemID, -1), item, UseOf(*item));
}

void ItemUse::OpenItemConsume(const std::string& uiKey, std::string title,
                              std::vector<std::string> msg, std::vector<Stuff> fixedConsume,
                              Action okCB, Action noCB) {
  Object* screen = Lobby().Screens().OpenByConfig(uiKey, false);
  ItemDialogPorts::Consumption cost{.fixedConsume = std::move(fixedConsume),
                                    .okCB = std::move(okCB),
                                    .noCB = std::move(noCB),
                                    .title = std::move(title),
                                    .lines = std::move(msg)};
  // A missing screen and a failed setup end in the same log entry, and the screen is then not
  // activated here.
  if (!screen || !ItemDialogPorts::Current().setUpConsumer(*screen, std::move(cost))) {
    return LogError("Cannot find script, bundle/asset key: " + uiKey + ".");
  }
  screen->SetActive(true);
}

void ItemUse::OpenItemConsume(const std::string& bundle, const std::string& asset,
                              ItemDialogPorts::Consumption cost) {
  // Capturing by reference and moving out of `cost` works because ShowDialog calls this at most
  // once, and before it returns.
  ShowDialog({bundle, asset}, [&cost](Object& screen) {
    return ItemDialogPorts::Current().setUpCardConsumer(screen, std::move(cost));
  });
}

Object* ItemUse::OpenItemConsume_CardExp(const std::string& assetID,
                                         ItemDialogPorts::FeedCallback y_CB, Action n_CB,
                                         bool isUnitCard) {
  // Feed reads the card from here when the player confirms, so it has to be noted before the
  // dialog can call back.
  UseItemCache::instance().assetID = assetID;
  const std::string stats = StatsOf(assetID);
  // Without stats the player does not have the card, and no dialog opens.
  if (stats.empty()) return nullptr;
  return ShowDialog(ScreenName::ByKey("2_lobby_itemConsume_cardExp"), [&](Object& screen) {
    ConfigIntData& config = ConfigIntData::GetInstance();
    // isUnitCard decides which books are listed: Consumables when true, MemoryCardExp when false.
    // The gold entry pairs the item ID of gold with the configured value per point of experience,
    // not with a total.
    return ItemDialogPorts::Current().setUpCardExp(
        screen, {Caption::Get("2_lobby_item_itemConsume_cardExp_title"), stats, assetID,
                 BooksOf(isUnitCard ? ItemUsageType::Consumables : ItemUsageType::MemoryCardExp),
                 Stuff(config.GetConfig("itemIDForGold"), config.GetConfig("goldValuePerCardExp")),
                 std::move(y_CB), std::move(n_CB)});
  });
}
