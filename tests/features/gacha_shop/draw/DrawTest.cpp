// The draw, the pick-one box and the merge, as a player reaches them from the lobby.
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <string>

#include "engine/input/Input.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/draw/GachaMode.h"
#include "features/gacha_shop/draw/GachaRules.h"
#include "features/gacha_shop/draw/UIGachaInfoPanel.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "localserver/Gachas.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "net/AccountAPI.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
// Plays draws, reward reveals and the bag from the lobby against a local server, and checks the
// printed chances against the server's own drawing. Drawer carries the shared steps: OpenAt enters
// at a banner, Order taps and confirms, and SkipTheShow or MeetHer gets past what follows. Held
// reads the client's amounts and OnServerHolds the server's, so a test can tell whether the two
// agree. Amounts are mostly read before an action and compared as differences, so the reading has
// to come first. Server().Misbehave is set before the request it is meant to spoil.
constexpr int kGem = 20022, kInvitation = 20026, kCrate = 20029, kRibbon = 20037, kReceipt = 20060;
constexpr int kAurelie = 10106, kNaima = 10112, kMemory = 15012, kBoughtMemory = 15005;
constexpr int kGiltInvitation = 20027;
// The values are the banners' ids, as Selected() returns them. After the gap at 3 they run on by
// themselves: kFirstKnock is 5, kSecondKnock 6, kRetry 7 and kGilt 8. A new name in the middle
// would shift those after it.
enum Banner {
  kStairs = 1,
  kPhotographs = 2,
  kLanterns = 4,
  kFirstKnock,
  kSecondKnock,
  kRetry,
  kGilt
};

int Held(int id) { return ClientData::instance().GetAmount(id); }
// Needs the draw to be open, since the instance and its selection are used unchecked.
int Selected() { return GachaMode::GetInstance()->Selected()->id; }

class Drawer : public PlayerInLobby {
 public:
  using PlayerInLobby::PlayerInLobby;

  void OpenAt(int banner) {
    CommandManager::Execute(CommandData(CommandType::GACHA, banner, -1));
    WaitFor("gacha_back");
    Settle();
    // A failed ASSERT leaves this method alone, not the test that called it, so the test goes on
    // at whatever banner is shown.
    ASSERT_EQ(Selected(), banner);
  }
  // Does not settle, so the caller can still act while the answer is on its way or the show is
  // starting.
  void Order(std::string_view button) {
    Tap(button);
    Tap("popup_yes");
  }
  void SkipTheShow() {
    WaitFor("draw_skip");
    Tap("draw_skip");
    // The button's disappearance marks the end of the animation. The short wait after it gives
    // gacha_skipAll time to appear, which does not happen after every draw.
    WaitUntil([&] { return !Sees("draw_skip"); }, "the end of the animation");
    Wait(0.1f);
    if (Sees("gacha_skipAll")) Tap("gacha_skipAll");
    Settle();
  }
  void TapAndSettle(std::string_view what) {
    Tap(what);
    Settle();
  }
  void TapThing(int id) {
    for (Object* object : UIViewFlow::GetTop()->GetObject().Children()) {
      for (UITemplateCard* cell : object->GetAllInChildren<UITemplateCard>()) {
        // Cells without a click handler are passed over, as the same thing may also be shown where
        // it cannot be tapped. The comma runs Settle after Tap, and then the method returns.
        if (cell->id == id && cell->clickCB) return Tap(cell->GetObject()), Settle();
      }
    }
    Fail("no cell of " + std::to_string(id));
  }
  // Through a new heroine's reveal and first story, until that is seen.
  void MeetHer(std::string_view then) {
    WaitFor("plate/new", 60);
    Wait(1);
    Tap("reveal_next");
    WaitFor("story_skip");
    Tap("story_skip");
    // After the story comes either the awaited thing or a question before it. The question is
    // answered with yes, and then the thing is awaited for certain.
    WaitUntil([&] { return Sees(then) || Sees("popup_yes"); }, "the end of her story");
    if (Sees("popup_yes")) Tap("popup_yes");
    WaitFor(then);
    Settle();
  }
  int OnServerHolds(int id) {
    int amount = 0;
    OnServer([&](Account& account) { amount = account.Amount(id); });
    return amount;
  }
  size_t DrawsOnServer() {
    size_t draws = 0;
    // Counts the entries of the server's log, so a draw whose answer never reached the client is
    // counted too.
    OnServer([&](Account& account) { draws = account["_gachaLog"].Size(); });
    return draws;
  }
};

TEST(Draw, ShowsEveryBannerItsChancesAndTheWayBack) {
  Drawer player;
  EXPECT_TRUE(player.Sees("draw/badge"));
  player.Tap("lobby_draw");
  player.WaitFor("gacha_one");
  player.Settle();
  EXPECT_FALSE(player.Sees("gacha_last"));
  player.Picture("gacha-1");
  player.TapAndSettle("gacha_rates");
  player.Picture("gacha-rates");
  player.ScrollTo("rates/view", "ensured-hint");
  player.Picture("gacha-rates-below");
  player.TapAndSettle("close");
  player.TapAndSettle("gacha_featured");
  player.Picture("gacha-featured");
  player.PressBack();
  player.Settle();

  // The order in which gacha_next leads through the banners after the first, which is not that of
  // their ids. Banner 6, the second knock, is not among them before the first has been used.
  for (const int banner : {4, 2, 3, 8, 5, 7}) {
    player.Tap("gacha_next");
    player.Wait(1.2f);
    player.Settle();
    EXPECT_EQ(Selected(), banner);
    player.Picture("gacha-" + std::to_string(banner));
  }
  // Banner 7 is the last, so there is no next. It also has no single draw.
  EXPECT_FALSE(player.Sees("gacha_next"));
  EXPECT_FALSE(player.Sees("gacha_one"));
  // Dragging to the right goes back by one, from 7 to 5.
  player.Drag({500, 300}, {900, 300});
  player.Wait(1);
  EXPECT_EQ(Selected(), kFirstKnock);

  player.PressBack();
  player.WaitFor("lobby_draw");
  player.Settle();
  EXPECT_FALSE(GachaMode::IsOpen());
  player.OpenAt(kPhotographs);
  player.Tap("home");
  player.WaitFor("lobby_draw");
  player.Settle();
  player.OpenAt(kLanterns);
}

TEST(Draw, RevealsANewHeroineStageByStageForNothingOnceADay) {
  Drawer player([](Account& account) {
    // With 49 draws counted, the fiftieth must bring a featured heroine. That is the "1 or fewer"
    // checked below, and after the draw the text is back at 50.
    account["_ensure"].Set("1", 49);
    // She has to be missing for her coming to count as new.
    account.Remove("card", "id", kAurelie);
  });
  const int invitations = Held(kInvitation);
  player.OpenAt(kStairs);
  EXPECT_TRUE(player.Sees("Certain in 1 or fewer"));
  player.TapAndSettle("gacha_one");
  player.Picture("gacha-question");
  // The first draw of the day is free, so the question must not name a price.
  EXPECT_EQ(player.AllText().find("It takes"), std::string::npos);
  player.Tap("popup_yes");
  player.WaitFor("draw_skip");
  player.WaitFor("voice/all/line", 200);
  player.Wait(2);
  player.Picture("gacha-reveal-voice");
  player.WaitFor("band/name");
  player.Wait(0.6f);
  player.Picture("gacha-reveal-cut-in");
  player.WaitFor("plate/new");
  player.Wait(2.6f);
  player.Picture("gacha-reveal-heroine");
  const Object& place = *CharacterCardCG::GetActive()->bgTextxureRoot;
  // The artwork's root has to stand in the middle, within 8 units to either side.
  EXPECT_NEAR(place.WorldPosition().x, 0, 8) << "a wide screen shows its edge";
  player.MeetHer("reward_ok");
  player.TapAndSettle("reward_ok");
  // Either of the two may come, so the sum is checked: exactly one of them is now held.
  EXPECT_EQ(player.OnServerHolds(kAurelie) + player.OnServerHolds(kNaima), 1);
  EXPECT_EQ(Held(kInvitation), invitations);
  EXPECT_TRUE(player.Sees("Certain in 50 or fewer"));

  player.TapAndSettle("gacha_one");
  EXPECT_NE(player.AllText().find("It takes"), std::string::npos) << "the free draw is used up";
  player.Tap("popup_yes");
  player.SkipTheShow();
  // One invitation for the second draw. The first left the amount untouched.
  EXPECT_EQ(Held(kInvitation), invitations - 1);
}

TEST(Draw, SaysWhatAHeroineLeavesWhoIsInTheCrewAlready) {
  Drawer player([](Account& account) {
    // Given beforehand so that the heroine drawn is in the crew already. The reveal then shows
    // what is given instead of her, and no mark of a new one.
    for (const int id : {kAurelie, 10109, 10111, kNaima, kGiltInvitation}) {
      account.Give(Json::Object({{"id", id}}));
    }
  });
  player.OpenAt(kGilt);
  player.Order("gacha_one");
  player.WaitFor("draw_skip");
  player.Tap("draw_skip");
  player.WaitFor("instead", 60);
  player.Wait(2.6f);
  EXPECT_EQ(player.Read("instead/name"), "Half a ticket");
  EXPECT_FALSE(player.Sees("plate/new"));
  player.Picture("gacha-reveal-again");
  player.Tap("reveal_next");
  player.WaitFor("reward_ok");
}

TEST(Draw, OfTenBringsItsBonusAndStandsInTheHistory) {
  Drawer player;
  const int gems = Held(kGem);
  player.OpenAt(kLanterns);
  player.Order("gacha_ten");
  player.WaitFor("draw_skip");
  player.Tap("draw_skip");
  // The condition also acts: each time it is asked it taps away a story or a question, since
  // nobody knows how many heroines come before the first thing.
  player.WaitUntil(
      [&] {
        if (player.Sees("story_skip")) player.Tap("story_skip");
        if (player.Sees("popup_yes")) player.Tap("popup_yes");
        return player.Sees("thing/name") || player.Sees("reward_ok");
      },
      "a thing", 200);
  player.Wait(0.6f);
  player.Picture("gacha-reveal-thing");
  // Back during the reveal leads on to the result and does not leave the draw.
  player.PressBack();
  player.Settle();
  player.Picture("gacha-result");
  player.Wait(1.6f);
  player.Picture("gacha-result-later");
  player.Tap("reward_ok");
  player.WaitFor("Left on the step besides");
  player.Settle();
  player.TapAndSettle("reward_ok");
  // The price of ten is 300. The two reward windows before this, the draw's and its bonus, must
  // not change that.
  EXPECT_EQ(Held(kGem), gems - 300);
  // Read after the draw, so that the one invitation gained below can come from the chest alone.
  const int invitations = Held(kInvitation);
  player.Picture("gacha-chest");
  player.TapAndSettle("ready/take");
  player.TapAndSettle("reward_ok");
  EXPECT_EQ(Held(kInvitation), invitations + 1);
  player.TapAndSettle("gacha_log");
  EXPECT_TRUE(player.Sees("Besides"));
  player.Picture("gacha-log");
}

TEST(Draw, GoesStepByStepAndPutsWhatIsUsedUpLast) {
  Drawer player;
  player.OpenAt(kFirstKnock);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.TapAndSettle("reward_ok");
  EXPECT_TRUE(player.Sees("Somebody stirred upstairs. Try the second knock."));
  player.PressBack();
  player.Settle();
  // Closing the hint has moved the draw on to the second knock without a tap on gacha_next.
  EXPECT_EQ(Selected(), kSecondKnock);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.TapAndSettle("reward_ok");
  player.Wait(1);
  // The used-up banner stays selected but now stands last, so there is no next and its button is
  // dead.
  EXPECT_EQ(Selected(), kSecondKnock);
  EXPECT_TRUE(player.Sees("The Second Knock"));
  EXPECT_FALSE(player.Sees("gacha_next"));
  EXPECT_FALSE(player.CanUse("gacha_ten"));
  player.Picture("gacha-used-up");
}

TEST(Draw, LeadsToWhereALackingPriceIsSold) {
  Drawer player([](Account& account) {
    // Adds the difference, which may be negative, to reach an exact amount: from 30 invitations it
    // adds -21 and leaves 9, one short of ten.
    account.AddItem(kInvitation, 9 - account.Amount(kInvitation));
    account.AddItem(kGem, 100 - account.Amount(kGem));
  });
  // Puts artwork up in the lobby first, so that the check further down can tell whether it shows
  // through into the draw.
  LobbyMode::instance->Display().ShowCardArt({CardData::GetInstance().Find(kAurelie)});
  player.OpenAt(kStairs);
  EXPECT_FALSE(player.CanUse("gacha_ten"));
  player.Picture("gacha-lacking");
  for (const char* step : {"gacha_lacking", "Blank invitation", "quantity_yes"}) {
    player.TapAndSettle(step);
  }
  // A question may or may not follow the purchase, so it is answered only if it is there.
  if (player.Sees("popup_yes")) player.TapAndSettle("popup_yes");
  player.TapAndSettle("reward_ok");
  player.Picture("gacha-shop");
  // A few gems lie there for whoever lacks them.
  const int gems = Held(kGem);
  for (const char* step : {"pack_buy", "popup_yes"}) player.TapAndSettle(step);
  player.WaitFor("result_close");
  player.TapAndSettle("result_close");
  EXPECT_EQ(Held(kGem), gems + 10);
  EXPECT_FALSE(player.Sees("pack_buy"));
  player.PressBack();
  player.Settle();
  // The bought invitation makes ten with the 9 left, and the button works on return without the
  // draw being opened anew.
  EXPECT_TRUE(player.CanUse("gacha_ten"));
  EXPECT_FALSE(CharacterCardCG::GetActive()->IsActive()) << "the lobby's artwork is in the draw";

  // Gems come in packs. Home, from there, leaves the draw as well.
  player.TapAndSettle("gacha_next");
  // This banner asks 300 gems for ten, and 100 + 10 are held, so the way leads to the packs.
  player.TapAndSettle("gacha_lacking");
  EXPECT_TRUE(player.Sees("pack"));
  player.TapAndSettle("home");
  EXPECT_FALSE(GachaMode::IsOpen());
  player.Picture("gacha-left");
  player.Tap("lobby_draw");
  player.WaitFor("gacha_one");
}

TEST(Draw, ThatIsTriedAgainIsPaidAndKeptOnce) {
  Drawer player;
  const int gems = Held(kGem);
  const size_t cards = ClientData::instance().myCards.size();
  player.OpenAt(kRetry);
  player.Order("gacha_ten");
  player.SkipTheShow();
  player.Picture("gacha-retry");
  // Back must not throw the try away: the button to try again is used right after it.
  player.PressBack();
  player.Settle();
  player.Tap("retry_again");
  player.SkipTheShow();
  player.TapAndSettle("retry_keep");
  // Two tries were made, but one price of 300 is paid and ten cards are kept, not twenty.
  EXPECT_EQ(Held(kGem), gems - 300);
  EXPECT_EQ(ClientData::instance().myCards.size(), cards + 10);
  player.TapAndSettle("gacha_back");
  EXPECT_FALSE(GachaMode::IsOpen());
}

TEST(Draw, IsNeitherLostNorPaidTwice) {
  Drawer player;
  const int gems = Held(kGem);
  const size_t cards = ClientData::instance().myCards.size();
  // The figures are totals since the start of the test, not what the last step added. Server and
  // client must both show the price, so a draw known to one side alone is noticed.
  const auto expectDraws = [&](size_t draws, int price, size_t gained) {
    EXPECT_EQ(player.DrawsOnServer(), draws);
    EXPECT_EQ(player.OnServerHolds(kGem), gems - price);
    EXPECT_EQ(Held(kGem), gems - price);
    EXPECT_EQ(ClientData::instance().myCards.size(), cards + gained);
  };

  // Taps while the answer is on its way, and leaves in the middle of the show.
  player.OpenAt(kPhotographs);
  // The delay leaves time for a second order and the back key before the first answer arrives.
  player.Server().Misbehave({.path = "Gacha", .delay = 0.3});
  player.Order("gacha_one");
  // Calls the draw directly, past the buttons, to see that a second order during the first one has
  // no effect.
  GachaMode::GetInstance()->GachaOne();
  for (const auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) {
    Input::Main().Post({.kind = kind, .key = Key::Back});
  }
  player.WaitFor("draw_skip");
  player.StartAgain();
  // One draw, 20 gems, one card. Leaving during the show loses nothing, because the server had
  // already settled the draw.
  expectDraws(1, 20, 1);

  // One answer is lost, and the request is sent again. Then all of them are.
  player.OpenAt(kPhotographs);
  player.AllowError("Gacha");
  // The server draws, but its first answer comes back empty. The repeated request must bring that
  // same draw, so the totals grow by one draw and 20 gems, not by two.
  player.Server().Misbehave({.path = "Gacha", .empty = true});
  player.Order("gacha_one");
  player.SkipTheShow();
  player.TapAndSettle("reward_ok");
  expectDraws(2, 40, 2);
  // With times at -1 the answers stay empty until Behave is called, so repeating does not help and
  // the failure is shown.
  player.Server().Misbehave({.path = "Gacha", .times = -1, .empty = true});
  player.Order("gacha_ten");
  player.WaitUntil([&] { return player.AllText().find("past draws.") != std::string::npos; },
                   "the failure", 120);
  player.Settle();
  player.Server().Behave();
  player.Picture("gacha-lost");
  player.PressBack();
  player.WaitFor("lobby_draw");
  player.Settle();
  // The client never got an answer, yet the ten were drawn and paid: 40 + 200 gems and 2 + 10
  // cards. On the way back to the lobby the client must have caught up.
  expectDraws(3, 240, 12);

  // It is refused.
  player.OpenAt(kPhotographs);
  player.Server().Misbehave({.path = "Gacha", .refusal = -1});
  player.Order("gacha_ten");
  player.Settle();
  player.PressBack();
  player.Settle();
  // A refusal leaves the totals as they were on both sides.
  expectDraws(3, 240, 12);
  player.TapAndSettle("gacha_back");

  // The game ends before a try is accepted, and a flag is answered before the list that brings it.
  player.OpenAt(kRetry);
  player.Order("gacha_ten");
  player.SkipTheShow();
  // Starts again before retry_keep is tapped, so the try is still undecided.
  player.StartAgain();
  player.Server().Misbehave({.path = "GetGachaList", .lag = 0.5});
  // The shorter lag lets the flag's answer overtake that of the list.
  player.Server().Misbehave({.path = "SetFlag", .lag = 0.2});
  ServerAPI::SetFlag("Anything");
  player.OpenAt(kRetry);
  // The try is neither lost nor charged again: 240 + 300 gems, 12 + 10 cards, and one more entry
  // in the log.
  expectDraws(4, 540, 22);
}

TEST(Rewards, RevealOnlyTheirCards) {
  Drawer player;
  Stuff again(20038, 1);
  // Marks the thing as come from a heroine while its own id is 20038. It lies between gems and a
  // card to see that the reveal goes to the card.
  again.originID = kAurelie;
  LobbyRewards& rewards = LobbyMode::instance->Rewards();
  StartRoutine(rewards.Present({"2_lobby_resultTitle_gacha", {{kGem, 5}, again, {kMemory, 1}}}));
  player.WaitFor("On the Step");
  player.Wait(0.7f);
  player.Picture("gacha-reveal-memory");
  player.WaitFor("reward_ok");
  player.TapAndSettle("reward_ok");
}

TEST(Rewards, RevealAHeroineFromTheGiftBoxOnlyWhenSheIsNew) {
  Drawer player([](Account& account) {
    account.Remove("card", "id", kAurelie);
    const auto gift = [](const char* uuid) {
      return Json::Object({{"uuid", uuid}, {"from", "Wenna"}, {"id", kAurelie}, {"amount", 1}});
    };
    // Two gifts of the same heroine: the first finds her missing, the second finds her in the
    // crew.
    account["giftList"] = Json::List{gift("first"), gift("second")};
  });
  player.TapAndSettle("lobby_gifts");
  player.Tap("gift_take");
  player.MeetHer("reward_ok");
  player.Picture("gift-heroine");
  player.TapAndSettle("reward_ok");
  EXPECT_EQ(player.FindAll("Wenna").size(), 2u) << "one row is left, and its letter";

  player.TapAndSettle("gift_all");
  // No reveal is waited for this time, since she is no longer new. The reward window follows at
  // once.
  player.TapAndSettle("reward_ok");
  EXPECT_FALSE(player.CanUse("gift_all"));
  player.PressBack();
  player.Settle();
  player.Picture("gift-heroine-lobby");
}

TEST(Rewards, RevealABoughtCard) {
  Drawer player;
  const int memories = player.OnServerHolds(kBoughtMemory);
  CommandManager::Execute(CommandData(CommandType::SHOP, 1, 16));
  player.Settle();
  player.Wait(0.2f);
  // The cell is found by its name, taken from the master data, so a renamed card does not break
  // the test.
  player.TapAndSettle(SerialDataInfo::GetDataInfoByID(kBoughtMemory)->GetName());
  player.Tap("quantity_yes");
  player.WaitFor("reveal_skip");
  // The reveal comes before the reward window, so the window must not be open yet.
  EXPECT_FALSE(player.Sees("reward_ok"));
  player.WaitFor("reward_ok", 60);
  player.Settle();
  player.TapAndSettle("reward_ok");
  EXPECT_EQ(player.OnServerHolds(kBoughtMemory), memories + 1);
  player.Picture("shop-after-reveal");

  // The same for a pack, which is paid by another way and ends in result_close instead of
  // reward_ok. Here the reveal is skipped, above it ran to its end.
  CommandManager::Execute(CommandData(CommandType::EXPRESS_CASHIER, 7, -1));
  player.Settle();
  player.TapAndSettle("pack_buy");
  player.Tap("popup_yes");
  player.WaitFor("reveal_skip");
  player.Wait(0.5f);
  player.Tap("reveal_skip");
  player.WaitFor("result_close");
}

TEST(Bag, OpensAPickOneBox) {
  Drawer player;
  const int crates = Held(kCrate), ribbons = Held(kRibbon);
  CommandManager::Execute(CommandData(CommandType::BACKPACK_ITEM, -1, -1));
  player.Settle();
  player.TapThing(kCrate);
  player.TapAndSettle("item_open");
  player.TapAndSettle("finder_choices");
  player.Picture("box-contents");
  player.PressBack();
  player.Settle();
  player.TapAndSettle("finder_use");
  // Raises the number from one to two. Each crate brings two ribbons, hence two crates fewer and
  // four ribbons more.
  player.Tap("picker_more");
  player.TapThing(kRibbon);
  player.Picture("box-choice");
  player.TapAndSettle("quantity_yes");
  EXPECT_EQ(Held(kCrate), crates - 2);
  EXPECT_EQ(Held(kRibbon), ribbons + 4);
}

TEST(Bag, ABoxPutsKnownRecipesLastTeachesOthersAndMayHoldACard) {
  constexpr int kDrawer = 20061, kHelping = 21016, kGlass = 21018, kPhotograph = 15004;
  Drawer player([](Account& account) {
    // Two boxes, one for each of the two choices made below.
    account.AddItem(kDrawer, 2);
    account.AddItem(kHelping, 1);
  });
  const auto knows = [](int recipe) {
    return ClientData::instance().GetFarmingCraftingRecipe(recipe)->IsLearned();
  };
  // Starts from the bag and stops at the chosen content, before the confirmation, so that the list
  // can still be looked at.
  const auto choose = [&](int content) {
    player.TapThing(kDrawer);
    player.TapAndSettle("item_open");
    player.TapAndSettle("finder_use");
    player.TapThing(content);
  };
  CommandManager::Execute(CommandData(CommandType::BACKPACK_ITEM, -1, -1));
  player.Settle();
  choose(kGlass);
  player.Picture("box-recipes");
  std::vector<int> ids;
  // Reads the rows in the order of the list. The recipe given at the start must be the last of
  // them.
  for (const UITemplateCard* cell :
       UIViewFlow::GetTop()->GetObject().GetInChildren<BaseScrollView>()->Rows<UITemplateCard>()) {
    ids.push_back(cell->id);
  }
  EXPECT_EQ(ids.back(), kHelping);
  player.TapAndSettle("quantity_yes");
  player.TapAndSettle("reward_ok");
  EXPECT_TRUE(knows(4));
  // Only the recipe that was chosen is learned, not its neighbour.
  EXPECT_FALSE(knows(3));

  const int photographs = player.OnServerHolds(kPhotograph);
  choose(kPhotograph);
  player.Tap("quantity_yes");
  // A card from a box gets a reveal as a drawn one does, while the recipe above went straight to
  // the reward window.
  player.WaitFor("reveal_skip");
  player.Wait(0.7f);
  player.Picture("box-card");
  player.WaitFor("reward_ok", 60);
  player.TapAndSettle("reward_ok");
  EXPECT_EQ(player.OnServerHolds(kPhotograph), photographs + 1);
}

TEST(Bag, MergesWholeBatchesOnly) {
  Drawer player;
  CommandManager::Execute(CommandData(CommandType::BACKPACK_ITEM, -1, -1));
  player.Settle();
  player.TapAndSettle("bag_merge");
  // Nothing is chosen yet, so there is nothing to merge.
  EXPECT_FALSE(player.CanUse("merge_do"));
  const int receipts = Held(kReceipt);
  player.TapThing(kReceipt);
  player.TapAndSettle("picker_most");
  player.Picture("merge");
  player.Order("merge_do");
  player.Settle();
  player.TapAndSettle("reward_ok");
  // Ten go into one merge, and picker_most takes as many whole tens as there are. Of 37 receipts,
  // 30 would go and 7 stay, too few for another.
  EXPECT_EQ(Held(kReceipt), receipts % 10);
  EXPECT_FALSE(player.CanUse("merge_do"));
}

TEST(Bag, KnowsOfAMergeWhoseAnswerWasLost) {
  Drawer player;
  const int receipts = Held(kReceipt);
  CommandManager::Execute(CommandData(CommandType::BACKPACK_ITEM, -1, -1));
  player.Settle();
  player.TapAndSettle("bag_merge");
  player.TapThing(kReceipt);
  player.AllowError("Gacha");
  // A merge goes by the same path as a draw, so it is spoiled in the same way.
  player.Server().Misbehave({.path = "Gacha", .times = -1, .empty = true});
  player.Order("merge_do");
  player.WaitFor("popup_ok", 120);
  player.Settle();
  player.TapAndSettle("popup_ok");
  // The server merged one batch of ten although no answer arrived, and the client must show the
  // amount that is left there.
  EXPECT_EQ(Held(kReceipt), receipts - 10);
}

TEST(Draw, CopesWithOddListsOfBanners) {
  Drawer player;
  const auto open = [&](const std::string& banners) {
    // Replaces the server's list with the given banners, written as JSON objects. It starts from
    // the lobby, so the draw has to be closed between two calls.
    player.Server().Misbehave(
        {.path = "GetGachaList", .reply = R"({"errorCode": 0, "gachaList": [)" + banners + "]}"});
    player.Tap("lobby_draw");
    player.WaitFor("gacha_back");
    player.Settle();
  };
  open("");
  // With no banner there is nothing to draw, but the screen opens and can be left again.
  EXPECT_FALSE(player.Sees("gacha_one"));
  player.Picture("gacha-none");
  player.TapAndSettle("gacha_back");

  // A banner with few fields, a limit on draws and a link. Neither draw can be used, while the
  // link still opens a page and comes back.
  open(
      R"({"id": 9, "consumeID": 20022, "consumeAmount": 1, "combo": 10, "goURL": "https://a.example",
           "playForGachaLimit": {"playLogType": 0, "playLogKey": "nine", "playLogLimit": 3}})");
  player.Wait(1.5f);
  EXPECT_FALSE(player.CanUse("gacha_one"));
  EXPECT_FALSE(player.CanUse("gacha_ten"));
  player.TapAndSettle("gacha_link");
  player.TapAndSettle("web_back");
  player.TapAndSettle("gacha_back");
  EXPECT_FALSE(GachaMode::IsOpen());
}

// By the id of a prize.
using Shares = std::map<int, double>;

Shares Printed(const char* table) {
  Shares shares;
  for (auto* prize : UIViewFlow::GetTop()->GetObject().GetAllInChildren<UIGachaInfoObject>()) {
    Object& row = prize->GetObject();
    // The table is known by the name of the row's grandparent, as both tables lie on the same
    // panel. A table that is not there gives an empty map.
    if (row.Parent()->Parent()->Name() != table) continue;
    // Adds up, since a prize may stand in several rows. stod stops at the percent sign, so "12.5%"
    // becomes 0.125.
    shares[row.GetInChildren<UITemplateCard>()->id] +=
        std::stod(row.Find("rate")->Get<Label>()->Text()) / 100;
  }
  return shares;
}

// Chance alone strays so far less than once in a million runs.
void ExpectDrawnAsPrinted(Shares counts, int draws, const Shares& printed) {
  double whole = 0;
  for (const auto& [id, share] : printed) {
    // The standard deviation of a binomial count. For 9000 draws at a share of 0.1 it is about
    // 28.5, so the count may stray from 900 by about 175. The added 4 leaves room for very rare
    // prizes.
    const double spread = std::sqrt(draws * share * (1 - share));
    // Looking up a prize that was never drawn adds it with a count of 0. The sizes compared at the
    // end therefore differ only if something unlisted was drawn, and that is why counts is taken
    // by value.
    EXPECT_NEAR(counts[id], draws * share, 6 * spread + 4) << "prize " << id;
    whole += share;
  }
  // The printed shares are cut off, so their sum may miss 1 by a little.
  EXPECT_NEAR(whole, 1, 0.0005);
  EXPECT_EQ(counts.size(), printed.size()) << "something was drawn that is not listed";
}

TEST(Rates, AreThoseByWhichTheServerDraws) {
  constexpr int kTens = 1000;
  Drawer player([](Account& account) { account.Play("gacha_step_5", 1, 1); });
  player.OpenAt(kStairs);
  // Goes through the banners until there is no next, which the assignment at the end of the loop
  // decides.
  for (bool hasMore = true; hasMore;) {
    const int banner = Selected();
    SCOPED_TRACE("banner " + std::to_string(banner));
    player.TapAndSettle("gacha_rates");
    // Both tables are read while the panel is open, since the rows are gone from the top screen
    // once it closes.
    const Shares usual = Printed("usual-lines"), ensured = Printed("ensured-lines");
    player.TapAndSettle("close");

    Shares firstNine, last;
    player.OnServer([&](Account& account) {
      for (int i = 0; i < kTens; ++i) {
        // The featured heroine of every fiftieth draw is promised apart, on the banner.
        account["_ensure"].Set(std::to_string(banner), 0);
        // Draws straight on the server's account, without requests or animations, which makes
        // 10,000 lines for each banner affordable.
        const Json::List lines = DrawLines(account, banner, 10);
        // Tells the tenth line by its address and counts it apart, as it may follow other chances
        // than the nine before it. That gives 9000 and 1000 lines.
        for (const Json& line : lines)
          ++(&line == &lines.back() ? last : firstNine)[line["id"].ToInt()];
      }
    });
    ExpectDrawnAsPrinted(firstNine, 9 * kTens, usual);
    // A banner without a table for the ensured line draws its tenth by the usual chances.
    ExpectDrawnAsPrinted(last, kTens, ensured.empty() ? usual : ensured);
    if ((hasMore = player.Sees("gacha_next"))) player.TapAndSettle("gacha_next");
  }
  // Makes sure the walk got as far as the last banner and did not stop early.
  EXPECT_EQ(Selected(), kRetry);
}

TEST(Rates, AreCutOffButLoseNothingToRounding) {
  // 0.29 * 100 is slightly below 29 in floating point, so plain cutting would print 28%.
  EXPECT_EQ(GachaRules::RateText(0.29), "29%");
  // 12.3456 is cut after three decimals, where rounding would give 12.346%.
  EXPECT_EQ(GachaRules::RateText(0.123456), "12.345%");
}
}  // namespace
