// The shops, from the lobby.
#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/Market.h"
#include "features/gacha_shop/shop/ShopOpenContext.h"
#include "features/gacha_shop/shop/ShoppingCart.h"
#include "features/gacha_shop/shop/UIGoods.h"
#include "features/gacha_shop/shop/UIGoodsButton.h"
#include "features/gacha_shop/shop/UIShopPanel.h"
#include "lobby/LobbyMode.h"
#include "model/shop/GoodsInfo.h"

namespace {

// Buys from the shops one by one, by cart and from screens outside the market, and compares the
// stock before and after, on the server too where a payment could be lost or repeated. OpenStalls
// is the usual way in, and Goods turns the names on show into one string, so that their order and
// number are compared at once. The cart is one shared object, which the tests read directly while
// their taps change it. The last test takes ShopOpenContext by itself, without a lobby.
constexpr int kLoaf = 20005, kLemons = 20015, kTea = 20016, kCandles = 20020, kTalk = 20035;
constexpr int kInvitation = 20027, kBoughtGems = 21001, kNightSurvey = 22002;

// Adds the difference to what is there, so the account ends up with this amount whatever it held:
// with 300 in stock and 1000 wanted, 700 are added.
PlayerInLobby::Change WithAnchors(int amount) {
  return
      [amount](Account& account) { account.AddItem(kAnchors, amount - account.Amount(kAnchors)); };
}

void OpenStalls(Player& player) { Press(player, {"lobby_market", "tab_1"}); }

// The last name is followed by a comma too, so expected lists end in one, and a shop with nothing
// on show gives an empty string.
std::string Goods(Player& player) {
  std::string names;
  for (Object* name : player.FindAll("goods/name")) names += name->Get<Label>()->Text() + ", ";
  return names;
}

TEST(Shop, SellsOneByOneAndSaysWhatIsGone) {
  PlayerInLobby player;
  OpenStalls(player);
  player.Picture("shop");
  const int anchors = Held(kAnchors), loaves = Held(kLoaf), lemons = Held(kLemons);
  // The picker starts at one, so a single step makes two loaves, at 150 anchors each.
  Press(player, {"Ovenden loaf", "picker_more"});
  player.Picture("shop-quantity");
  Press(player, {"quantity_yes"});
  player.Picture("shop-bought");
  Press(player, {"reward_ok"});
  EXPECT_EQ(Held(kLoaf), loaves + 2);
  EXPECT_EQ(Held(kAnchors), anchors - 300);

  // The most is what may still be bought, which is one here, and not what the anchors would pay
  // for.
  Press(player, {"Two lemons", "picker_most", "quantity_yes", "reward_ok"});
  EXPECT_EQ(Held(kLemons), lemons + 1);
  // The loaf stays in front, while what is gone for today has to be scrolled to.
  EXPECT_TRUE(Goods(player).starts_with("Ovenden loaf"));
  player.ScrollTo("list/view", "More tomorrow");
  player.Settle();
  player.Picture("shop-sold-out");

  Press(player, {"For Gems"});
  player.Picture("shop-gems");
  const int gems = Held(kGems), invitations = Held(kInvitation), tea = Held(kTea);
  Press(player, {"Gilt invitation", "picker_most", "quantity_yes"});
  player.Picture("shop-double-check");
  Press(player, {"popup_no"});
  // The server is asked, since a purchase sent in spite of the no would show there first.
  EXPECT_EQ(HeldOnServer(player, kGems), gems);
  Press(player, {"Gilt invitation", "picker_most", "quantity_yes", "popup_yes", "reward_ok"});
  EXPECT_EQ(Held(kInvitation), invitations + 3);
  EXPECT_TRUE(player.Sees("Sold out"));
  const int talks = Held(kTalk);
  // Each talk brings two teas with it, so two talks make four. Unlike the invitation, it is bought
  // without a second question.
  Press(player, {"A long talk", "picker_most", "quantity_yes", "reward_ok"});
  EXPECT_EQ(Held(kTalk), talks + 2);
  EXPECT_EQ(Held(kTea), tea + 4);
  EXPECT_TRUE(player.Sees("More next week"));

  Press(player, {"tab_2"});
  player.Picture("shop-while-it-lasts");
  EXPECT_TRUE(player.Sees("The Games Cupboard"));
  player.PressBack();
  player.Settle();
  EXPECT_FALSE(player.Sees("goods"));
  // Leaving by the back key does not forget the tab: the market opens again on the shop that was
  // shown last.
  Press(player, {"lobby_market"});
  EXPECT_TRUE(player.Sees("The Games Cupboard"));
  Press(player, {"home", "lobby_market"});
}

TEST(Shop, MayHaveTabsOfItsOwn) {
  PlayerInLobby player;
  LobbyMode::instance->Screens().OpenUI("workshop", "ShopTabs", true);
  player.Settle();
  player.Picture("shop-tabs");
  EXPECT_TRUE(player.Sees("Sunday Cards"));
  Press(player, {"tab_2", "The Games Cupboard"});
  EXPECT_TRUE(player.Sees("Drawer that sticks"));
  // The shops of the market's own stalls must not turn up among these tabs.
  EXPECT_FALSE(player.Sees("For Anchors"));
}

TEST(Shop, SellsEachSkinOnceAndNoneThatIsOwned) {
  PlayerInLobby player;
  OpenStalls(player);
  player.ScrollTo("shops", "The Dressmaker's Rail");
  Press(player, {"The Dressmaker's Rail"});
  player.Picture("shop-skins");
  EXPECT_EQ(Goods(player), "Night Survey, An Evening Off, ");
  // One of the two is sold out before anything is bought, and the purchase below makes it both.
  EXPECT_EQ(player.FindAll("Sold out").size(), 1u);
  const int gems = Held(kGems);
  Press(player, {"Night Survey"});
  player.Picture("shop-skin-quantity");
  Press(player, {"quantity_yes", "popup_yes", "reward_ok"});
  // A skin is held once or not at all, so the number itself is checked and not a difference.
  EXPECT_EQ(Held(kNightSurvey), 1);
  EXPECT_EQ(Held(kGems), gems - 400);
  EXPECT_EQ(player.FindAll("Sold out").size(), 2u);
}

TEST(Shop, SaysWhenTimeOrRoomHasRunOut) {
  PlayerInLobby player;
  OpenStalls(player);
  Press(player, {"cart_begin", "Ovenden loaf", "Three candles"});
  // One less than one takes the candles out of the cart, which leaves the loaf alone in it.
  player.Tap(PartOf(player, "Three candles", "cart/tick/on/less"));
  ASSERT_EQ(ShoppingCart::Instance().GoodsList().size(), 1u);

  auto& loaf = *PartOf(player, "Ovenden loaf", "cart").Parent()->Get<UIGoods>();
  const auto ended = std::make_shared<GoodsInfo>();
  ASSERT_TRUE(ReadJson(R"({"shopID": 1, "id": 2, "id_goods": 20005, "amount_goods": 1,
      "priceID": 20021, "price": 150,
      "dateBegin": "2000-01-01T12:00:00.000Z", "dateEnd": "2001-01-01T12:00:00.000Z"})",
                       *ended));
  // The loaf in the cart now has an offer that ended long ago, as if its time had run out after it
  // was chosen.
  loaf.Setup(ended, {});
  PartOf(player, "Three candles", "cart").Parent()->Get<UIGoods>()->isEquipReachMax = true;
  // Neither cell is told to show itself anew, so they are given a little more than a minute to
  // notice.
  player.Wait(61);
  EXPECT_TRUE(player.Sees(Caption::Get("2_lobby_shop_goods_timesExpired")));
  EXPECT_TRUE(player.Sees(Caption::Get("2_lobby_shop_goods_equipMax")));
  // An offer that has run out also has to leave the cart, or it could still be paid for.
  EXPECT_TRUE(ShoppingCart::Instance().GoodsList().empty());
  player.Picture("shop-reasons");
}

TEST(Shop, NewGoodsAreFreeOnce) {
  PlayerInLobby player;
  OpenStalls(player);
  const int gems = Held(kGems);
  const std::string first = Goods(player);
  EXPECT_TRUE(player.Sees("refresh/free"));
  // The question comes both times, but only the second round takes ten gems.
  Press(player, {"shop_refresh", "purchase_yes"});
  EXPECT_NE(Goods(player), first);
  EXPECT_EQ(Held(kGems), gems);
  EXPECT_FALSE(player.Sees("refresh/free"));
  Press(player, {"shop_refresh", "purchase_yes"});
  EXPECT_EQ(Held(kGems), gems - 10);
}

TEST(Cart, SharesOneBudgetAndBelongsToOneShop) {
  PlayerInLobby player(WithAnchors(1000));
  OpenStalls(player);
  const ShoppingCart& cart = ShoppingCart::Instance();
  const int loaves = Held(kLoaf), candles = Held(kCandles);
  // Paying for an empty cart must not bring up a bill.
  Press(player, {"cart_begin", "cart_pay"});
  EXPECT_FALSE(player.Sees("popup_yes"));
  // A touch puts one in, and the next one takes it out again.
  for (const char* goods : {"Two lemons", "Wall honey"}) {
    player.Tap(PartOf(player, goods, "tile"));
    ASSERT_EQ(cart.GoodsList().size(), 1u) << goods;
    EXPECT_EQ(cart.GoodsList()[0].Amount, 1);
    player.Tap(PartOf(player, goods, "tile"));
    EXPECT_TRUE(cart.GoodsList().empty());
  }

  Press(player, {"Ovenden loaf", "Three candles"});
  player.Tap(PartOf(player, "Ovenden loaf", "cart/tick/on/more"));
  // All goods draw on the same 1000 anchors. Two loaves take 300, and six candles at 150 would
  // take 900, which is 1200 together, so the number stays at one.
  player.Tap(PartOf(player, "Three candles", "cart/tick/on/most"));
  ASSERT_EQ(cart.GoodsList().size(), 2u);
  EXPECT_EQ(cart.GoodsList()[0].Amount, 2);
  EXPECT_EQ(cart.GoodsList()[1].Amount, 1) << "six would be too dear beside the loaves";
  // Each of the goods has a button for more, so this one gets a name of its own by which it can be
  // held.
  PartOf(player, "Three candles", "cart/tick/on/more").Get<Button>()->buttonID = "more_candles";
  player.Hold("more_candles");
  // Holding goes up one at a time and stops where the money does: 300 and four times 150 make 900,
  // and the 100 left do not pay for a fifth.
  EXPECT_EQ(cart.GoodsList()[1].Amount, 4);
  player.Wait(4);
  player.Picture("shop-cart");
  Press(player, {"cart_pay"});
  player.Picture("shop-cart-bill");
  Press(player, {"popup_yes", "reward_ok"});
  EXPECT_EQ(Held(kAnchors), 100);
  EXPECT_EQ(Held(kLoaf), loaves + 2);
  EXPECT_EQ(Held(kCandles), candles + 4);

  Press(player, {"For Gems", "cart_begin", "cart_fill"});
  EXPECT_GT(cart.GoodsList().size(), 3u);
  Press(player, {"For Anchors"});
  // Without a shop the cart has the number -1. Changing to another shop gives the cart up, and so
  // does leaving by the back button below.
  EXPECT_EQ(cart.ShopID(), -1);
  Press(player, {"cart_begin", "back"});
  EXPECT_EQ(cart.ShopID(), -1);
}

TEST(Cart, IsNeitherLostNorPaidTwice) {
  PlayerInLobby player(WithAnchors(1000));
  const int loaves = Held(kLoaf);
  // Works from whatever screen the player is on, as it goes by command, and ends with the bill
  // open and not yet accepted.
  const auto fill = [&] {
    Go(player, CommandType::SHOP, 1);
    Press(player, {"cart_begin", "Ovenden loaf", "cart_pay"});
  };
  // Counted from the start of the test, so after two rounds 700 anchors are left. Client and
  // server are checked apart, because either could be right alone.
  const auto expectBought = [&](int times) {
    EXPECT_EQ(HeldOnServer(player, kAnchors), 1000 - 150 * times);
    EXPECT_EQ(Held(kAnchors), 1000 - 150 * times);
    EXPECT_EQ(Held(kLoaf), loaves + times);
  };

  // More taps while the answer is on its way, and then the screen goes.
  fill();
  player.Server().Misbehave({.path = "BuyGoods", .delay = 0.5});
  // Both are looked up while the bill still shows, since the first tap is meant to close it.
  const Ref<Object> yes = player.Find("popup_yes"), pay = player.Find("cart_pay");
  player.Tap(*yes);
  // These taps go by place, so they meet whatever lies there once the first one has been taken.
  for (const Ref<Object>& again : {yes, pay}) player.TapAt(EventSystem::ScreenPlaceOf(*again));
  EXPECT_FALSE(player.Sees("popup_yes"));
  // The answer is still on its way for half a second, and what it brings must arrive although the
  // cart's screen is gone.
  LobbyMode::instance->ReturnToLobby();
  player.Settle();
  expectBought(1);

  // It is carried out, and no answer ever comes.
  fill();
  player.AllowError("BuyGoods");
  player.Server().Misbehave({.path = "BuyGoods", .times = -1, .empty = true});
  Press(player, {"popup_yes", "popup_ok"});
  // After the message about the missing answer the player is in the lobby again, with numbers that
  // match the server's.
  EXPECT_TRUE(player.Sees("lobby_market"));
  expectBought(2);
}

TEST(Shop, SellsNoMoreThanACallerNeeds) {
  PlayerInLobby player;
  // The first list names goods and the second the materials still needed. Three goods are let
  // through but two are shown, as being named is not enough for a place in the list.
  const auto needs = std::make_shared<ShopOpenContext>(
      std::vector{2, 3, 4}, ShopOpenContext::Amounts{{kLoaf, 3}, {kCandles, 2}});
  const int loaves = Held(kLoaf), candles = Held(kCandles);
  Press(player, {"lobby_gifts"});
  Go(player, CommandType::SHOP_ABOVE, 1, -1, {needs});
  player.Picture("shop-above");
  EXPECT_EQ(Goods(player), "Ovenden loaf, Three candles, ");
  Press(player, {"Ovenden loaf", "quantity_yes", "reward_ok"});
  // One loaf was bought singly, so filling the cart may take only two more beside the two candles.
  // Both ways of buying have to count down the same needs.
  Press(player, {"cart_begin", "cart_fill", "cart_pay", "popup_yes", "reward_ok"});
  EXPECT_EQ(Held(kLoaf), loaves + 3);
  EXPECT_EQ(Held(kCandles), candles + 2);
  // Once the needs are met nothing is left to show, even though the goods are still named.
  EXPECT_EQ(Goods(player), "");
  player.PressBack();
  player.Settle();
  // The shop was laid over the gifts, so the back key uncovers them instead of leading to the
  // lobby.
  EXPECT_TRUE(player.Sees("gift_all"));
}

TEST(Shop, TheFinderLeadsToTheGoods) {
  constexpr int kBoathook = 30006, kMarkedPage = 20034;
  PlayerInLobby player;
  player.Refresh();
  Go(player, CommandType::SHOP, 1, 9);
  player.Wait(0.2f);
  // The test does not scroll, so the command itself has to bring the goods into view.
  EXPECT_TRUE(player.Sees(SerialDataInfo::GetDataInfoByID(kBoathook)->GetName()));
  Press(player, {"home"});
  Go(player, CommandType::SPEED_ACCESS, kMarkedPage, 1);
  EXPECT_TRUE(player.Sees("At the market"));
  // The finder names the shops that sell the page, and pressing one has to open it.
  Press(player, {"For Anchors"});
  player.Wait(0.2f);
  EXPECT_TRUE(player.Sees("cart_begin"));

  // Also from inside the market.
  Go(player, CommandType::SPEED_ACCESS, kNightSurvey, 1);
  Press(player, {"The Dressmaker's Rail"});
  player.Wait(0.2f);
  EXPECT_TRUE(player.Sees("goods"));
  // The market was showing another shop, so the jump has to change it.
  EXPECT_TRUE(Goods(player).starts_with("Night Survey"));
}

TEST(Shop, AFixedShopAndAButtonSellOnOtherScreens) {
  PlayerInLobby player;
  Press(player, {"lobby_gifts"});
  Object* page = &UIViewFlow::GetTop()->GetObject();
  Object& board = *FileManager::OpenUI("market", "fixed-shop", page, false);
  auto* shop = board.Get<UIShopPanel_direct>();
  auto* cell = FileManager::OpenUI("market", "goods-direct", &board, false)->Get<UIGoods_direct>();
  // Number 2 in shop 1 is the loaf. Cell, shop and contents are joined by hand before the panel is
  // switched on, so that it starts with all of them.
  cell->goodID = 2;
  cell->GetObject().SetPosition({500, 0, 0});
  shop->goodsContent = {cell};
  shop->shopID = 1;
  shop->SetActive(true);
  player.Settle();
  const int loaves = Held(kLoaf), lemons = Held(kLemons);
  Press(player, {"Ovenden loaf", "quantity_yes"});
  EXPECT_EQ(Held(kLoaf), loaves + 1);
  // Goods bought here come without a window for the reward, so there is none to close.
  EXPECT_FALSE(player.Sees("reward_ok"));
  // Switched off before the next one is set up, so that what is found from here on belongs to
  // that.
  shop->SetActive(false);

  auto* list = FileManager::OpenUI("market", "fixed-list", page, false)->Get<UIShopPanel>();
  // The shop is chosen while the panel is still off, so it opens on shop 2 straight away.
  list->PresetSelect(2, -1, "");
  list->SetActive(true);
  player.Settle();
  EXPECT_TRUE(Goods(player).starts_with("Blank invitation"));
  list->SetActive(false);

  auto* button = FileManager::OpenUI("market", "goods-button", page, false)->Get<UIGoodsButton>();
  button->GetObject().SetPosition({500, 0, 0});
  // Both numbers are 1, which in this shop means the lemons.
  button->shopID = button->goodsID = 1;
  button->SetActive(true);
  Press(player, {"goods", "quantity_yes", "reward_ok"});
  EXPECT_EQ(Held(kLemons), lemons + 1);
  EXPECT_TRUE(player.Sees("More tomorrow"));
}

TEST(Shop, ACampaignPageSellsOneOfItsGoods) {
  PlayerInLobby player;
  Press(player, {"campaign_the-queue"});
  player.PressBack();
  player.Settle();
  Press(player, {"help_close"});
  player.Picture("shop-campaign");
  // The skin is paid for without the second question that the Dressmaker's Rail asks.
  Press(player, {"Night Survey", "quantity_yes", "reward_ok"});
  EXPECT_EQ(Held(kNightSurvey), 1);
  // Read from the page's own cell, which has to follow the purchase without being opened again.
  EXPECT_EQ(player.Read("dress/cell/refusal"), "Sold out");
}

TEST(Gems, HaveBatchesAndAHistory) {
  PlayerInLobby player([](Account& account) {
    account.AddItem(kBoughtGems, 100);
    account.AddItem(kBoughtGems, 250);
    account.Pay(kBoughtGems, 120);
  });
  Press(player, {"lobby_market", "market_batches"});
  player.Picture("gem-batches");
  // Two batches of the same gem share one row, which shows 100 + 250 - 120 = 230.
  EXPECT_EQ(player.FindAll("Bought sea gem").size(), 1u);
  EXPECT_TRUE(player.Sees("× 230"));
  Press(player, {"close", "market_history"});
  player.Picture("gem-history");
  EXPECT_TRUE(player.Sees("-120"));

  // Within the pause nothing is asked, and the list stays.
  player.OnServer([](Account& account) { account.Pay(kGems, 77); });
  Press(player, {"close", "market_history"});
  EXPECT_TRUE(player.Sees("-120"));
  EXPECT_FALSE(player.Sees("-77"));

  // The device has kept it for when the server refuses.
  player.StartAgain();
  // A fresh start and a server that turns the question down leave just the copy on the device as a
  // source for the -120.
  player.Server().Misbehave({.path = "QueryLog", .reply = R"({"errorCode": -1, "cdTimeSec": 30})"});
  Press(player, {"lobby_market", "market_history"});
  EXPECT_TRUE(player.Sees("-120"));
  // The refusal itself is kept from the player, as there is something to show.
  EXPECT_FALSE(player.Sees("popup_ok"));
}

TEST(ShopOpenContext, CountsPurchasesUpwardsAndOverAllMaterials) {
  GoodsInfo goods;
  ASSERT_TRUE(ReadJson(R"({"id": 1, "id_goods": 5, "amount_goods": 2,
      "extraGoods": {"id_gift1": 5, "amount_gift1": 1, "id_gift2": 6, "amount_gift2": 9}})",
                       goods));
  ShopOpenContext context({1}, {{5, 7}, {6, 1}, {7, -3}});
  // One purchase gives 2 + 1 = 3 of item 5 and 9 of item 6. Seven of the first need three
  // purchases, rounded up, and one of the second needs one; the larger number counts. A need below
  // zero asks for nothing.
  EXPECT_EQ(context.GetPurchaseLimit(goods), 3);
  context.ApplyPurchase(goods, 2);
  // Two purchases bring six of item 5, which leaves one. Needs stop at zero, both the 1 - 18 of
  // item 6 and the one that began at -3.
  EXPECT_EQ(context.materialNeeds, (ShopOpenContext::Amounts{{5, 1}, {6, 0}, {7, 0}}));
  context.ApplyPurchase(goods, 1);
  // The last need is now met, so the goods are no longer shown.
  EXPECT_FALSE(context.CanDisplay(goods));
  // Here the need is there, but the goods with number 1 are not among those named.
  EXPECT_FALSE(ShopOpenContext({2}, {{5, 7}}).CanDisplay(goods));
}

}  // namespace
