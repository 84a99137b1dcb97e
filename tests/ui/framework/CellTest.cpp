/*
 * Checks how single cells show an amount, a card, a bonus or a price, and how the reward screen
 * fills a long list over several frames. The fixture loads five tables from content/tables for
 * each test, and the cells look up the ids used here in them. Cells are put together by hand with
 * just the labels a test reads, while the reward screen comes from its served layout. What the
 * player owns and which bonuses run is written to ClientData, from where the cells take it.
 */
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "engine/widgets/Label.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"
#include "model/ClientData.h"
#include "model/account/Benefit.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/cells/UIRewardRes.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"

namespace {
constexpr int kItem = 20001, kCard = 10001, kQualify = 40001;

struct Cells : ScreenFixture {
  Cells() {
    Fill(ConfigIntData::GetInstance(), "ConfigInt");
    Fill(ConfigStringData::GetInstance(), "ConfigString");
    Fill(ItemData::GetInstance(), "Item");
    Fill(CardData::GetInstance(), "Card");
    Fill(QualificationData::GetInstance(), "Qualification");
  }
  // A file that can't be read gives the table an empty text instead of an error, so a missing
  // table shows only in the expectations of the tests.
  template <typename Table>
  static void Fill(Table& table, const std::string& name) {
    table.SetDataInfo(ReadFile("content/tables/" + name + ".json").value_or(""));
  }
};

TEST_F(Cells, Rewards) {
  Draw();
  OpenServed("screens");
  auto& screen = Open<UIRewardRes>("screens/UIRewardRes");
  std::vector<Stuff> list = {{20001, 12}, {20002, 2}, {20003, 900}, {20004, 1}, {20005, 6}};
  screen.Setup("", &list);
  // The rows don't come at once: after three frames a list can still be empty, after six it is
  // complete. A picture taken earlier might show no rewards.
  Frames(6);
  SavePicture("rewards");
  // Adds 14 entries to the first 5, enough to see how the screen looks with 19.
  for (int i = 6; i < 20; ++i) list.emplace_back(20000 + i, i);
  screen.Setup("", &list);
  Frames(6);
  SavePicture("rewards-many");
}
// Gives the cell only an amount and a name. Its other parts stay unset, and Setup has to manage
// without them.
UITemplateCard& MakeCell(Object& root) {
  auto& cell = Object::Create("cell", &root).Add<UITemplateCard>();
  cell.stuffAmount = Object::Create("amount", &cell.GetObject()).Add<Label>();
  cell.stuffName = Object::Create("name", &cell.GetObject()).Add<Label>();
  return cell;
}

TEST_F(Cells, AnAmountIsShownWhereItSaysSomething) {
  UITemplateCard& cell = MakeCell(root);
  struct Case {
    int amount;
    bool showsOne, showsAll;
    std::string text;
  };
  // By default a single piece bears no number and two show x2. The first flag brings out x1 but
  // leaves 0 hidden; the second shows whatever the amount is, even 0 and -3.
  for (const Case& test :
       {Case{1, false, false, ""}, Case{2, false, false, "x2"}, Case{1, true, false, "x1"},
        Case{0, true, false, ""}, Case{0, false, true, "x0"}, Case{-3, false, true, "x-3"}}) {
    // Despite its name, true makes the amount of one visible.
    cell.invisibleAmountOne = test.showsOne;
    cell.invisibleAmountAll = test.showsAll;
    cell.Setup(0, Stuff(kItem, test.amount));
    EXPECT_EQ(cell.stuffAmount->Text(), test.text);
    // An empty text also switches the label off, unlike for the qualifications below.
    EXPECT_EQ(cell.stuffAmount->IsActive(), !test.text.empty());
  }
}

TEST_F(Cells, AQualificationIsCountedInDays) {
  UITemplateCard& cell = MakeCell(root);
  for (auto [minutes, text] :
       std::vector<std::pair<int, std::string>>{{1440, "+1 \"ui_time_day\""},
                                                {4320, "+3 \"ui_time_days\""},
                                                {-2880, "\"ui_qualify_time_hint\""},
                                                {36500 * 1440, ""}}) {
    // The amount is in minutes and 1440 make a day, so 4320 become +3, with the plural key. A
    // negative amount gives a hint instead of a number, and 36500 days give no text at all, though
    // the label stays on.
    cell.Setup(0, Stuff(kQualify, minutes));
    EXPECT_EQ(cell.stuffAmount->Text(), text) << minutes;
    EXPECT_TRUE(cell.stuffAmount->IsActive());
  }
}

TEST_F(Cells, AReusedCellForgetsWhatItShowed) {
  UITemplateCard& cell = MakeCell(root);
  auto card = std::make_shared<Card>("a1", kCard, 5, 3, 0, 0);
  cell.Setup(0, card);
  EXPECT_EQ(cell.thisCard, card);
  // Each kind of content that follows the card has to clear it. A cell is used again and again in
  // a list, and one that kept its old card would answer for something it no longer shows.
  cell.Setup(0, Stuff(kItem, 1));
  EXPECT_FALSE(cell.thisCard || cell.thisAsset);
  cell.Setup(0, card);
  cell.Setup(0, std::make_shared<Item>(kItem, 7));
  EXPECT_FALSE(cell.thisCard || cell.thisAsset);
  cell.Setup(0, card);
  cell.Setup(0, std::shared_ptr<Asset>());
  EXPECT_FALSE(cell.thisCard || cell.info) << "a long press must open nothing";
  EXPECT_TRUE(cell.IsActive());
  // Only one that was never given anything hides.
  EXPECT_FALSE(MakeCell(root).IsActive());
}

TEST_F(Cells, ABonusAppliesWhereItSays) {
  auto bonus = std::make_shared<Benefit>();
  bonus->paramArray1 = {1, 2};
  bonus->paramArray4 = {kCard};
  ClientData::instance().benefit = {bonus};
  // 2 is listed in paramArray1 and the card in paramArray4, and both have to fit. The 9 is listed
  // nowhere and does no harm.
  EXPECT_EQ(UITemplateCard::FindBonusBenefit(kCard, 2, 9), bonus);
  // -1 asks for the card alone: the bonus is found although -1 is not in paramArray1.
  EXPECT_EQ(UITemplateCard::FindBonusBenefit(kCard, -1, -1), bonus);
  EXPECT_FALSE(UITemplateCard::FindBonusBenefit(kCard, 3, 9));
  EXPECT_FALSE(UITemplateCard::FindBonusBenefit(kCard + 1, 2, 9));
}

TEST_F(Cells, APriceSaysWhetherThePlayerHasEnough) {
  ClientData::instance().myItems = {std::make_shared<Item>(kItem, 3)};
  auto& cell = Object::Create("price", &root).Add<UIStuff>();
  cell.StuffNum = Object::Create("number", &cell.GetObject()).Add<Label>();
  cell.needCheckNumEnough = true;
  // The player owns 3. A price of 5 is too much, while a price of exactly 3 can still be paid and
  // keeps the usual colour.
  for (auto [amount, color] :
       {std::pair(5, cell.StuffNumNotEnoughColor), std::pair(3, cell.StuffNumOriginColor)}) {
    cell.Setup(Stuff(kItem, amount));
    EXPECT_EQ(cell.StuffNum->Text(), std::to_string(amount));
    EXPECT_EQ(cell.StuffNum->Color(), color);
  }
  // A negative price hides the number.
  cell.Setup(Stuff(kItem, -1));
  EXPECT_FALSE(cell.StuffNum->IsActive());
}

TEST_F(Cells, ALongRewardListComesInPieces) {
  OpenServed("screens");
  auto& screen = Open<UIRewardRes>("screens/UIRewardRes");
  int closed = 0;
  // Without a list there is nothing to wait for, so the callback comes during Setup itself.
  screen.Setup("", nullptr, [&] { ++closed; });
  EXPECT_EQ(closed, 1);
  const std::vector<Stuff> list(61, Stuff(kItem, 2));
  screen.Setup("", &list, [&] { ++closed; });
  Frames(3);
  EXPECT_EQ(screen.scrollView->GetObjects().size(), 0u);
  Frames(3);
  ASSERT_EQ(screen.scrollView->GetObjects().size(), 61u);
  // The names count from 0 and are filled up to four digits, so the last of 61 is 0060.
  EXPECT_EQ(screen.scrollView->GetLastObject()->GetUID(), "0060");
  // Closed while the next list is being made, it stays empty.
  screen.Setup("", &list, [&] { ++closed; });
  Frames(3);
  screen.Close();
  Frames(6);
  // One call came from the missing list and one from this Close. The callback of the second Setup
  // was replaced by the third and is never heard. The 61 rows made before are gone as well.
  EXPECT_EQ(closed, 2);
  EXPECT_EQ(screen.scrollView->GetObjects().size(), 0u);
}
}  // namespace
