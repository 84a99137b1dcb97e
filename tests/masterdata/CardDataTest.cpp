// The card table and its lists.
#include "core/CoreTest.h"
#include "core/settings/ClientConfig.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/items/ItemData.h"

// The tables know accounts only from afar.
struct UserInfo {};

namespace {
// Its address is what counts: `myProfile` hands it out, and the `avatar` function below reads
// nothing from it.
const UserInfo kProfile;

using Ids = std::vector<int>;

// Keeps the order of the list, so that comparisons check the sorting as well as the choice.
Ids IdsOf(const CardData::Infos& infos) {
  Ids ids;
  for (const auto& info : infos) ids.push_back(info->id);
  return ids;
}

class CardDataTest : public CoreTest {
 protected:
  CardDataTest() {
    // Fills numbers with zeros to a fixed width, so that texts sort as numbers do: 2.5 and 1
    // become 00002.50_0001.
    UseCaptions(R"({"2_lobby_sort_format_8_8": {"en": "{0:00000.00}_{1:0000}"}})");
    // Reads `owned` whenever it is asked, so cards that Own adds later count at once. It holds the
    // fixture's address and must not be called after the test is over.
    AccountPort::Current().cards = [this]() -> const CardList& { return owned; };
  }

  // The 3 is the card's rarity and the 0 after it its limit, in the order that the filter test
  // below relies on. The id need not be in the table.
  void Own(int id, std::string assetID = {}) {
    owned.push_back(std::make_shared<Card>(std::move(assetID), id, 3, 0, 0, 0));
  }

  CardData& cards = CardData::GetInstance();
  CardList owned;
};
}  // namespace

TEST_F(CardDataTest, KeepsCardsThatALaterFileLacks) {
  // Id 1 appears twice, and the later entry wins with 11.
  ASSERT_TRUE(cards.SetDataInfo(
      R"([{"id": 1, "hp": 10}, {"id": 2, "hp": 20}, {"id": 1, "hp": 11}, {"id": 3, "hp": 30}])"));
  auto held = cards.GetDataInfo(2);
  ASSERT_TRUE(cards.SetDataInfo(R"([{"id": 4, "hp": 40}, {"id": 2, "hp": 21}])"));
  std::vector<std::pair<int, int>> found;
  // The second file brought 4 before 2 and left out 1 and 3. The table still holds all four, by
  // rising id.
  for (const CardInformation& info : *cards.GetTable()) found.emplace_back(info.id, info.hp);
  EXPECT_EQ(found, (std::vector<std::pair<int, int>>{{1, 11}, {2, 21}, {3, 30}, {4, 40}}));
  EXPECT_EQ(cards.GetDataInfo(2)->hp, 21);
  // An update puts a new object in the place of the old one, so whoever holds the old one goes on
  // reading 20.
  EXPECT_EQ(held->hp, 20);

  // Empty text is accepted and changes nothing, while broken JSON is refused. Both leave the four
  // cards as they were.
  EXPECT_TRUE(cards.SetDataInfo(""));
  EXPECT_FALSE(cards.SetDataInfo("{"));
  EXPECT_EQ(cards.GetTable()->size(), 4u);

  EXPECT_EQ(cards.GetDataInfo(9), nullptr);
  EXPECT_EQ(Logged("Cannot find id: 9"), 1);
  EXPECT_EQ(cards.GetCardBaseID(9), -1);
}

TEST_F(CardDataTest, ReadsEachKindOfField) {
  cards.SetDataInfo(R"([{"id": 7, "name": {"en": "Ilse"}, "rareMax": 5, "rare": 3, "tag": [50, 51],
    "gridRangeX": 2, "gridRangeY": 1, "resistance_fire": 0.5, "btSpineScale": 1.5, "isMain": true,
    "tachieSpineDefaultAnimateOverride": ["breathe"], "unknown": {"key": [1]}},
    {"id": 8, "tag": null, "gridRangeX": 1, "gridRangeY": 1, "weightLV": -3}])");
  auto info = cards.GetDataInfo(7);
  EXPECT_EQ(info->RareMax(), 5);
  // A card's own id is added behind its tags, so a card without tags can still be found by it.
  EXPECT_EQ(info->tag, (Ids{50, 51, 7}));
  EXPECT_EQ(info->checkMultiGrid(), std::pair(2.0f, 1.0f));
  EXPECT_EQ(info->resistance_fire, 0.5);
  // Not in the file, so this is the default. The same goes for the radius of card 8.
  EXPECT_EQ(info->resistance_dark, 1);
  EXPECT_EQ(info->btSpineScale, 1.5f);
  EXPECT_EQ(info->tachieSpineDefaultAnimateOverride, std::vector<std::string>{"breathe"});
  EXPECT_FALSE(info->HasLibraryAbility());

  auto plain = cards.GetDataInfo(8);
  EXPECT_EQ(plain->tag, Ids{8});
  // One field by one is no multiple grid, so there is no answer, where card 7 gives its 2 by 1.
  EXPECT_FALSE(plain->checkMultiGrid());
  // The negative -3 is not passed on; 1 is the answer instead.
  EXPECT_EQ(plain->GetWeightLV(), 1);
  EXPECT_EQ(plain->radius, 90);
}

TEST_F(CardDataTest, NamesCardsByTheirCharacter) {
  cards.SetDataInfo(R"([{"id": 1, "isMain": true, "name": {"en": "You"}},
    {"id": 2, "originIDBind": 2, "name": {"en": "Ilse"}}, {"id": 3, "originIDBind": 2},
    {"id": 4, "originIDBind": 99}])");
  EXPECT_EQ(cards.GetDataInfo(1)->GetName(), "You");
  // Until now there was no profile, and the main card bore its name from the table. With one, the
  // avatar's name takes its place.
  AccountPort::Current().myProfile = [] { return &kProfile; };
  AccountPort::Current().avatar = [](const UserInfo&) { return AccountPort::Avatar{"u1", "Mika"}; };
  EXPECT_EQ(cards.GetDataInfo(1)->GetName(), "Mika");
  // Card 3 has no name and borrows that of card 2, to which originIDBind leads. Card 4 points to
  // 99, which does not exist, and gets an empty name.
  EXPECT_EQ(cards.GetDataInfo(3)->GetName(), "Ilse");
  EXPECT_EQ(cards.GetDataInfo(4)->GetName(), "");
  // The name stays what it was when first asked for.
  cards.SetDataInfo(R"([{"id": 2, "originIDBind": 2, "name": {"en": "Renamed"}}])");
  EXPECT_EQ(cards.GetDataInfo(3)->GetName(), "Ilse");
}

TEST_F(CardDataTest, ListsCardsByWhatTheyAreFor) {
  CharBaseData::GetInstance().SetDataInfo(R"([{"id": 10}])");
  cards.SetDataInfo(R"([{"id": 10, "order": 1}, {"id": 11, "order": 2}, {"id": 12, "order": 0},
    {"id": 13, "order": 3, "cardType": 1}, {"id": 14}, {"id": 15, "order": 4, "cardType": 1}])");
  // 10 is left out as it is in CharBaseData, 13 and 15 by their cardType, and 14 because it has no
  // order. An order of 0 is enough for 12.
  EXPECT_EQ(IdsOf(cards.GetPlayerCardDatas()), (Ids{11, 12}));
  // The function names what to leave out, not what to keep.
  EXPECT_EQ(
      IdsOf(cards.GetPlayerCardDatas([](const CardInformation& info) { return info.id == 11; })),
      Ids{12});
  EXPECT_EQ(IdsOf(cards.GetMonsterCardDatas(false)), (Ids{12, 14}));
  EXPECT_EQ(IdsOf(cards.GetMonsterCardDatas(true)), Ids{});

  auto without13 = [](const CardInformation& info) { return info.id == 13; };
  EXPECT_EQ(IdsOf(cards.GetPlayerMemoryCardData(without13)), Ids{15});
  // 13 stays out although no filter is given now: the list made by the first call still holds. The
  // order of these two calls therefore matters.
  EXPECT_EQ(IdsOf(cards.GetPlayerMemoryCardData()), Ids{15});
}

TEST_F(CardDataTest, FindsTheAvatarAndWhereCardsStart) {
  cards.SetDataInfo(R"([{"id": 1, "initPos": 30}, {"id": 2, "isMain": true}, {"id": 3}])");
  // Nobody owns a card yet, so the one marked isMain is taken. Once there are owned cards, the
  // first of them comes before it.
  EXPECT_EQ(cards.GetDataInfoMain()->id, 2);
  Own(1, "a");
  Own(9, "b");
  EXPECT_EQ(cards.GetDataInfoMain()->id, 1);
  EXPECT_EQ(CardData::GetInitPosByAssetID("a"), 30);
  // "b" is owned but its card 9 is not in the table, and "c" is not owned at all. Both get the
  // same number.
  EXPECT_EQ(CardData::GetInitPosByAssetID("b"), 999999999);
  EXPECT_EQ(CardData::GetInitPosByAssetID("c"), 999999999);
}

TEST_F(CardDataTest, OffersOwnedCardsFirst) {
  cards.SetDataInfo(R"([{"id": 1, "order": 5}, {"id": 2, "order": 1}, {"id": 3, "order": 9},
                        {"id": 4, "order": 2}, {"id": 5, "order": 9}])");
  Own(2);
  Own(4);
  auto all = cards.FindAll([](const CardInformation&) { return true; });
  // Owned cards come first, then the others, both by falling order: 4 (2) and 2 (1), then 3 and 5
  // (9 each, by id). Card 1 with its 5 no longer fits into four places.
  EXPECT_EQ(IdsOf(CardData::GetSortedQuestForSpeedAccess(all, 4)), (Ids{4, 2, 3, 5}));
  // When everything fits, nothing is sorted and the list comes back as it was.
  EXPECT_EQ(IdsOf(CardData::GetSortedQuestForSpeedAccess(all, 5)), (Ids{1, 2, 3, 4, 5}));
}

TEST_F(CardDataTest, GivesFiltersTheirChoices) {
  auto same = [](ValueRange a, int min, int max) { return a.min == min && a.max == max; };
  // The ranges of an empty table, which differ: this one ends before it begins.
  EXPECT_TRUE(same(cards.GetLimitRange(), 0, -1));
  EXPECT_TRUE(same(cards.GetRareRange(), -1, -1));
  // Card 4 has an order of -1 and does not count, or its 9 and 99 would be the upper ends. The
  // rarity reaches up to rareMax, so 2 to 5, and the job of -1 does not lower the range of jobs.
  cards.SetDataInfo(R"([{"id": 1, "order": 1, "rare": 2, "rareMax": 5, "limit": 6, "job": 3},
    {"id": 2, "order": 1, "rare": 3, "job": 0}, {"id": 3, "order": 1, "job": -1},
    {"id": 4, "order": -1, "rare": 9, "limit": 99, "job": 9}])");
  EXPECT_TRUE(same(cards.GetLimitRange(), 0, 6));
  EXPECT_TRUE(same(cards.GetRareRange(), 2, 5));
  EXPECT_TRUE(same(cards.GetJobRange(), 0, 3));
}

TEST_F(CardDataTest, FiltersByWhatTheCardHasBecome) {
  cards.SetDataInfo(R"([{"id": 1, "rare": 3, "job": 2, "elem": 21}])");
  ItemData::GetInstance().SetDataInfo(
      R"([{"id": 70, "usage": 1, "usage_extra": [7], "param1": 1}])");
  ClientConfig::Set(ClientConfigKey::ForString::favoriteCardList, "[5,1]");
  // Its rarity is 4 and its limit 2, while the table gives the same card a rarity of 3.
  Card card("a", 1, 4, 2, 0, 0);
  // RARE_3 holds for the table's entry but not for the card, which has become a 4. LIMIT_0 accepts
  // the card with its limit of 2, yet fails without a card; other limits must match exactly.
  // Several filters of one kind are alternatives, so JOB_2 is enough.
  struct {
    std::vector<std::string> filter;
    const Card* card;
    bool any;
  } cases[] = {
      {{"RARE_3"}, nullptr, true},       {{"RARE_3"}, &card, false},
      {{"MEMORYRARE_4"}, &card, true},   {{"LIMIT_0"}, &card, true},
      {{"LIMIT_1"}, &card, false},       {{"LIMIT_2"}, &card, true},
      {{"LIMIT_0"}, nullptr, false},     {{"FAVORITE_1"}, &card, true},
      {{"HASSKIN_0"}, &card, false},     {{"ELEM_21"}, &card, true},
      {{"JOB_1", "JOB_2"}, &card, true},
  };
  auto info = cards.GetDataInfo(1);
  for (const auto& test : cases) {
    EXPECT_EQ(info->CanDisplay(test.filter, test.card, false), test.any) << test.filter[0];
  }
}

TEST_F(CardDataTest, RemembersThatThereAreNoFavouritesYet) {
  // Asking is not without effect: when no list is stored, an empty one is written to the settings.
  EXPECT_EQ(CardData::GetFavoriteList(), Ids{});
  EXPECT_EQ(ClientConfig::Get<std::string>(ClientConfigKey::ForString::favoriteCardList), "[]");
}
