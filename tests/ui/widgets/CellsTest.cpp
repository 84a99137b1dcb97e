// The shared cells, on a sheet over the lobby.
#include <gtest/gtest.h>

#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "engine/objects/Layers.h"
#include "engine/values/Clock.h"
#include "engine/values/SteadyClock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/TableLayout.h"
#include "lobby/LobbyMode.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"
#include "player/PlayerInLobby.h"
#include "ui/display/character/NavigatorController.h"
#include "ui/framework/Ports.h"
#include "ui/framework/animated/ExpAnimation.h"
#include "ui/framework/animated/RefreshButton.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/quantities/ConsumeButtonInfo.h"
#include "ui/framework/quantities/UIChangeQuality.h"
#include "ui/framework/quantities/UIQuality.h"
#include "ui/framework/widgets/SwitchGOButton.h"

namespace {
constexpr int kGems = 20022, kBook = 20033, kWenna = 10101;

struct Sheet : testing::Test {
  // The panel's own sorting order puts the sheet above the lobby's screens. The sheet starts
  // inactive, and Show turns it on when the test has filled its cells.
  Sheet() {
    Panel& panel = sheet.Add<Panel>();
    panel.useSortingOrder = true;
    panel.sortingOrder = 5000;
    sheet.SetActive(false);
  }
  // Hidden until all have been filled.
  void Show() {
    // The layer is given to the whole tree at once, so cells must be made before Show to get it
    // here.
    SetLayerOfAll(sheet, sheet.Parent()->Layer());
    sheet.SetActive(true);
    player.Settle();
  }
  // Opens a cell template under the sheet and returns its component T. The template must carry a
  // T, as the result of Get is dereferenced unchecked.
  template <typename T>
  T& Make(const char* cell, Vec2 at = {}) {
    Object& made = *FileManager::OpenUI("cells", cell, &sheet);
    made.SetPosition({at.x, at.y});
    return *made.Get<T>();
  }

  // Declared before sheet and so built first; sheet's initializer already reaches into
  // LobbyMode::instance.
  PlayerInLobby player;
  Object& sheet = Object::Create("sheet", LobbyMode::instance->Screens().GetRootTransform());
};

struct Cards : Sheet {
  Cards() {
    // The tests index into crew, so it holds just the cards of type 0 with ids above 10100, in the
    // order of the account's list.
    std::ranges::copy_if(ClientData::instance().myCards, std::back_inserter(crew),
                         [](const auto& card) { return card->cardType == 0 && card->id > 10100; });
  }
  int Total(int level) const {
    return ExpCurveData::GetInstance().GetTotalExpByLevel(level, Curve());
  }
  int Curve() const { return CardData::GetInstance().GetDataInfo(kWenna)->expCurve; }
  // Level n runs from Total(n - 1) to Total(n). Within(3, 0.4) is therefore the experience of
  // someone on level 3 whose bar is at 0.4, cut to a whole number.
  int Within(int level, double share) const {
    return Total(level - 1) + static_cast<int>((Total(level) - Total(level - 1)) * share);
  }

  CardList crew;
};

TEST_F(Cards, TellWhatSheIsAndHerPlaceInTheTeam) {
  ASSERT_GE(crew.size(), 4u);
  crew[0]->SetLevel(12);
  crew[1]->rare = 6;
  UIPorts::Current().teamBeingEdited = [this] {
    // The middle place is left empty. It still counts: the card in the third place is "Mate 2",
    // not "Mate 1".
    return std::make_shared<Team>(0, Team::AssetIDs{crew[1]->assetID, "", crew[2]->assetID});
  };
  int clicks = 0, holds = 0;
  std::vector<UICard*> cards;
  for (int i = 0; i < 4; ++i) {
    cards.push_back(&Make<UICard>("card", {208.0f * i - 600, 200}));
    cards[i]->Setup(i, crew[i], [&](auto&, auto) { ++clicks; });
  }
  cards[0]->longPressCB = [&](auto&, auto) { ++holds; };
  UICard &stranger = Make<UICard>("card", {300, 200}), &nobody = Make<UICard>("card", {500, 200});
  stranger.checkOwnThisCard = true;
  // A card the player does not own; the hint for that is asked for by checkOwnThisCard. The next
  // cell gets a null card and must hide its content.
  stranger.Setup(5, Stuff(10112, 1));
  nobody.Setup(6, UICard::AssetPtr());
  Show();

  EXPECT_EQ(cards[0]->levelLabel->Text(), "12");
  EXPECT_EQ(cards[1]->borderIcon->SpriteName(), "frame-6");
  EXPECT_EQ(cards[1]->correctTeamHint->Text(), "Leader");
  EXPECT_EQ(cards[2]->correctTeamHint->Text(), "Mate 2");
  EXPECT_FALSE(cards[3]->correctTeamHint->IsActive());
  EXPECT_TRUE(stranger.notOwnHint->IsActive());
  EXPECT_FALSE(nobody.elemS->IsActive());
  // Only a number alone between the brackets that belongs to a known thing becomes a picture, so
  // <7> and <20033x> add none.
  EXPECT_EQ(RichText::Parse("<20033> <7> <20033x>").pictures.size(), 1u);

  player.Tap(cards[0]->GetObject());
  // The cards come from one template and share a name, so the first gets its own for the path to
  // find it. The tap must count as a click alone and the hold as a hold alone.
  cards[0]->GetObject().SetName("first");
  player.Hold("sheet/first");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(holds, 1);
}

// No layout binds these.
TEST_F(Cards, ExplainTheirTags) {
  auto& card = Make<UICard>("face");
  card.tagPrefab = Make<Label>("tag").GetObject();
  card.tagTable = Object::Create("tags", &sheet).Add<TableLayout>();
  card.tagTable->GetObject().SetPosition({0, 200});
  card.infoLabel = Object::Create("words", &sheet).Add<Label>();
  card.infoBtn = Object::Create("box", &sheet).Add<SwitchGOButton>();
  card.infoBtn->open = card.infoLabel->GetObject();
  // The box starts closed, so that the first touch of a tag opens it and the second touch of the
  // same tag closes it.
  card.infoBtn->ForceClose();
  card.Setup(0, crew[0]);
  Show();
  const Ref<Object> tag = card.tagTable->GetObject().Children().front();
  for (const bool isShown : {true, false}) {
    card.WatchInfo(tag);
    EXPECT_EQ(card.infoLabel->IsActive(), isShown);
  }
  EXPECT_NE(card.infoLabel->Text(), "");
}

TEST_F(Cards, CountExperienceUpToItsEnd) {
  auto& gain = Make<ExpAnimation>("level-gain");
  Show();
  // Setup takes the experience after the gain, the gain itself, the curve and the highest level.
  // The same widget runs through the cases, so a level-up from one must not linger in the next.
  const struct {
    int from, to, cap;
    const char* level;
    float bar;
    bool isLevelUp;
  } cases[] = {
      {Within(3, 0.4), Within(5, 0.6), 60, "5", 0.6f, true},
      {Within(3, 0.4), Total(3), 60, "4", 0, true},
      {Within(3, 0.4), Within(9, 0.5), 4, "4", 0, true},
      {Within(3, 0.4), Within(3, 0.4), 60, "3", 0.4f, false},
      {Within(55, 0.9), Total(55) - 1, 60, "55", 1, false},
  };
  for (const auto& with : cases) {
    SCOPED_TRACE(with.to);
    gain.Setup(with.to, with.to - with.from, Curve(), with.cap);
    gain.Play();
    player.Wait(0.8f);
    EXPECT_EQ(gain.LvLabel->Text(), with.level);
    EXPECT_NEAR(gain.ExpBar->Value(), with.bar, 0.02);
    EXPECT_EQ(gain.IsLevelup, with.isLevelUp);
  }
  // Here the count starts where the capped level is already complete, so there is nothing to fill
  // and the bar stays empty.
  gain.Setup(Total(9999) + 5, 5, Curve(), 9999);
  gain.Play();
  player.Wait(0.1f);
  EXPECT_EQ(gain.ExpBar->Value(), 0);
}

TEST_F(Sheet, ThePriceOnAButtonSaysWhetherItCanBePressed) {
  struct Case {
    int amount, leftToday;
    bool canUse;
  };
  // A leftToday of -1 sets no limit, while 0 forbids the press even though 300 gems can be paid.
  // 90000 is more than the player has. An amount of 0 with tries left is the free one, which the
  // text looked for below belongs to.
  for (const auto& [amount, leftToday, canUse] :
       {Case{300, -1, true}, Case{300, 0, false}, Case{90000, -1, false}, Case{0, 2, true}}) {
    auto& button = Make<ConsumeButtonInfo>("cost-button");
    button.Setup(kGems, amount, leftToday, "Draw");
    EXPECT_EQ(button.GetComponent<Button>()->IsInteractable(), canUse) << amount;
  }
  Show();
  EXPECT_TRUE(player.Sees("Free today"));
}

TEST_F(Sheet, ATouchNamesAThingThatShowsNoName) {
  auto& tile = Make<UITemplateCard>("tile");
  tile.Setup(0, Stuff(kBook, 1));
  Show();
  // The name must be absent first, or finding it after the tap would prove nothing.
  EXPECT_FALSE(player.Sees(tile.info->GetName()));
  player.Tap(tile.GetObject());
  player.WaitFor(tile.info->GetName());
}

TEST_F(Sheet, ARefreshWaitsForItsTime) {
  auto& button = Make<RefreshButton>("refresh-button");
  int refreshes = 0;
  button.Setup([] { return true; }, {}, [&] { ++refreshes; }, true, "");
  Show();
  player.Tap("refresh");
  // The test starts the wait itself, after the first tap has refreshed. The second tap then opens
  // a popup instead, and confirming that does not refresh either.
  button.UpdateRefreshTime(TimeSpan::FromSeconds(9.5));
  player.Tap("refresh");
  player.Tap("popup_ok");
  EXPECT_EQ(refreshes, 1);

  // Whoever sets the device's clock back waits no longer.
  SteadyClock::Use([now = SteadyClock::Now()] { return now; });
  button.UpdateRefreshTime(TimeSpan::FromMinutes(2));
  Clock::Fix(Clock::UtcNow() - TimeSpan::FromHours(1), {});
  EXPECT_TRUE(button.CanRefresh());
  // Both clocks are shared by the whole program and go back to normal here for the tests that
  // follow.
  Clock::Use({});
  SteadyClock::Use({});
}

struct Navigators : Sheet {
  Navigators() { host.SetCharLinesID(10102); }
  NavigatorController& host = Make<NavigatorController>("navigator");
};

TEST_F(Navigators, SpeakOnceTheyAreThereAndNotBeforeTheTutorialsEnd) {
  sheet.SetActive(true);
  host.cvType = CVManager::Type::enter_gacha;
  host.PlayCV();
  EXPECT_EQ(host.CVPopUpMessage->Text(), "") << "not before her picture is there";
  // Nothing calls PlayCV a second time: the line asked for above is spoken once the picture has
  // come.
  Show();
  EXPECT_EQ(host.CVPopUpName->Text(), "Omara");
  EXPECT_NE(host.CVPopUpMessage->Text(), "");

  std::erase(ClientData::instance().flags, ProjectConfig::TUTORIAL_FLAG_END);
  // Switching the navigator off and on makes it look at the flags again. Without the flag of the
  // finished tutorial it turns itself off.
  host.SetActive(false);
  host.SetActive(true);
  EXPECT_FALSE(host.IsActive());
}

TEST_F(Navigators, OneOfTheCrewGreetsOnTheRuneScreen) {
  // With one card left the choice is certain. The fixture gave the host another speaker, Omara, so
  // the name below shows that the greeter replaced her.
  Show();
  // Any heroine that the player has may greet.
  std::erase_if(ClientData::instance().myCards, [](const auto& card) { return card->id != 10001; });
  auto& greeter = sheet.Add<RuneRootNavigatorController>();
  greeter.navigator = host;
  greeter.enabled();
  player.Wait(0.5f);
  EXPECT_EQ(host.CVPopUpName->Text(), "Wenna");
  EXPECT_NE(host.CVPopUpMessage->Text(), "");

  // With no card there is nobody to greet, and the host is hidden.
  ClientData::instance().myCards.clear();
  greeter.enabled();
  EXPECT_FALSE(host.IsActive());
}

TEST_F(Sheet, ThePickerStepsOnceForATapAndRunsWhileHeld) {
  std::string heard;
  UIPorts::Current().playSound = [&](const std::string& name) { heard += name + " "; };
  auto& picker = Make<UIQuality>("picker");
  // The maximum comes first, then the minimum, at which the picker starts.
  picker.SetMaxMin(25, 1);
  Show();
  player.Tap("picker_more");
  EXPECT_EQ(picker.Value(), 2);
  player.Hold("picker_more", 2);
  EXPECT_EQ(picker.Value(), 25);
  // The tap makes one sound, the whole run from 2 to 25 one more, and reaching the end the last;
  // the steps in between are silent.
  EXPECT_EQ(heard, "ui_yes ui_yes ui_no ");

  player.Tap("picker_least");
  // The check refuses 25, so the jump to the most leaves the value at 1. Steps of one pass it
  // until 4, which is why the hold ends on 3.
  picker.SetValidateFunc([](int value) { return value < 4; });
  player.Tap("picker_most");
  EXPECT_EQ(picker.Value(), 1);
  player.Hold("picker_more", 1);
  EXPECT_EQ(picker.Value(), 3);
  picker.SetMax(5000);
  // A maximum above the system's own is cut down to that.
  EXPECT_EQ(picker.Max(), UIQuality::SYSTEM_MAX());
}

// The callback hears the new total and not the step, and by calling SetPlusState it can end a run
// from within. Since limit is captured by reference, the test can lower it between two holds.
TEST_F(Sheet, TheStepperRepeatsAfterAWhileUntilItsOwnerSaysStop) {
  Stuff told;
  int limit = 1000;
  auto& books = Make<UIChangeQuality>("stepper-row");
  books.Setup(Stuff(kBook, 0), 200, [&](int id, int count) {
    told = {id, count};
    if (count >= limit) books.SetPlusState(false, false);
  });
  Show();
  player.Hold("count/more", 0.7f);
  EXPECT_EQ(told.id, kBook);
  // 0.7 s is still too short for repeating, so the hold counts as one step. The next one runs from
  // 1 and stops at 8, where the callback switches plus off; minus still works after that.
  EXPECT_EQ(told.amount, 1);
  limit = 8;
  player.Hold("count/more", 2);
  EXPECT_EQ(told.amount, 8);
  player.Tap("count/less");
  EXPECT_EQ(told.amount, 7);
}
}  // namespace
