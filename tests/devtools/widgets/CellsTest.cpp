// The shared cells, on the workshop's samples over the lobby.
#include <gtest/gtest.h>

#include "core/settings/ProjectConfig.h"
#include "engine/values/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/RichText.h"
#include "engine/widgets/Sprite.h"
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
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/bound/HoldingNumber.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/gestures/LongPressDetector.h"
#include "ui/framework/quantities/ConsumeButtonInfo.h"
#include "ui/framework/quantities/UIChangeQuality.h"
#include "ui/framework/quantities/UIQuality.h"
#include "ui/framework/widgets/HintUI.h"
#include "ui/framework/widgets/StarAnimation.h"

namespace {
constexpr int kGold = 20021, kGems = 20022, kBook = 20033, kWenna = 10101;

// Opens a workshop sample hidden, lets the test fill its cells, then shows it and waits for it to
// settle. The derived fixtures open their screen in the constructor, which works because the
// player, a member here, has already brought up the lobby.
struct Sample : testing::Test {
  // Hidden until it has been filled.
  void Open(const char* name) { screen = LobbyMode::instance->OpenUI("workshop", name, false); }
  void Show() {
    screen->SetActive(true);
    player.Settle();
  }
  // Neither the path nor the component is checked before it is dereferenced, so both must exist in
  // the sample.
  template <typename T>
  T& At(const std::string& path) {
    return *screen->Find(path)->Get<T>();
  }
  template <typename T>
  std::vector<T*> AllIn(const std::string& path) {
    return screen->Find(path)->GetAllInChildren<T>(true);
  }

  PlayerInLobby player;
  Ref<Object> screen;
};

struct Cards : Sample {
  Cards() {
    Open("SampleCards");
    std::ranges::copy_if(ClientData::instance().myCards, std::back_inserter(crew),
                         [](const auto& card) { return card->cardType == 0 && card->id > 10100; });
  }
  int Total(int level) const {
    return ExpCurveData::GetInstance().GetTotalExpByLevel(level, Curve());
  }
  int Curve() const { return CardData::GetInstance().GetDataInfo(kWenna)->expCurve; }
  // The experience of someone who has gone the given share of the way through a level.
  // Total(level) is where that level ends, so Within(5, 0.6) lies 60% of the way from Total(4) to
  // Total(5) and shows level 5 with the bar at 0.6.
  int Within(int level, double share) const {
    return Total(level - 1) + static_cast<int>((Total(level) - Total(level - 1)) * share);
  }

  CardList crew;
};

TEST_F(Cards, ShowTheCrew) {
  ASSERT_GE(crew.size(), 6u);
  crew[0]->SetLevel(12);
  crew[0]->attribute["kizuna"] = 40;
  crew[1]->rare = 6;
  // The place in the team decides the hint: crew[1] stands first and becomes "Leader", the empty
  // second place is skipped, and crew[2] in the third becomes "Mate 2". crew[3] is in no team and
  // gets none.
  UIPorts::Current().teamBeingEdited = [this] {
    return std::make_shared<Team>(0, Team::AssetIDs{crew[1]->assetID, "", crew[2]->assetID});
  };
  int clicks = 0, holds = 0;
  const auto cards = AllIn<UICard>("board/cards"), faces = AllIn<UICard>("board/faces");
  for (int i = 0; i < 5; ++i) {
    cards[i]->Setup(i, crew[i], [&](auto&, auto) { ++clicks; });
    faces[i]->Setup(i, crew[i]);
  }
  cards[0]->longPressCB = [&](auto&, auto) { ++holds; };
  cards[0]->SetSelector(true, 0);
  cards[3]->hintUI->count = 1;
  cards[5]->checkOwnThisCard = true;
  cards[5]->Setup(5, Stuff(10112, 1));
  cards[6]->Setup(6, UICard::AssetPtr());
  // Fills the fifth cells a second time, replacing the crew card from the loop, so this also tries
  // a cell being reused for a plain item.
  for (UICard* cell : {cards[4], faces[4]}) cell->Setup(4, Stuff(15009, 1));
  const Stuff things[] = {{kGold, 860}, {kGems, 30}, {kBook, 1}, {30001, 1}, {kWenna, 1}};
  for (int i = 0; i < 5; ++i) AllIn<UITemplateCard>("board/tiles")[i]->Setup(i, things[i]);
  auto& gains = At<UICard>("board/gains");
  // The gain is counted back from the present experience to the middle of level 11. As the card is
  // now at level 12, the cell must report a level gained.
  gains.SetExpAdder(crew[0]->experience - Within(11, 0.5));
  gains.SetAttributeAdder("kizuna", 10);
  gains.Setup(0, crew[0]);
  At<ExpAnimation>("board/captain").Setup(Within(24, 0.6), 92, Curve(), 60);
  At<ConditionUIReach>("board/condition").Setup(true, "Bring 3 <20033> along");
  At<Label>("board/star/words").SetText("Nobody falls");
  At<UICard>("board/tagged").Setup(0, crew[0]);
  Show();
  player.Wait(1);

  EXPECT_EQ(cards[0]->levelLabel->Text(), "12");
  EXPECT_EQ(cards[1]->borderIcon->SpriteName(), "frame-6");
  EXPECT_EQ(cards[1]->correctTeamHint->Text(), "Leader");
  EXPECT_EQ(cards[2]->correctTeamHint->Text(), "Mate 2");
  EXPECT_FALSE(cards[3]->correctTeamHint->IsActive());
  EXPECT_TRUE(cards[5]->notOwnHint->IsActive());
  EXPECT_FALSE(cards[6]->elemS->IsActive());
  EXPECT_TRUE(gains.ExpAdder->IsLevelup);
  // Only the first mark is a picture: the short number and the one with a letter in it are not.
  EXPECT_EQ(RichText::Parse("<20033> <7> <20033x>").pictures.size(), 1u);

  player.Tap(cards[0]->GetObject());
  // The renamed cell can be found by a path of its own for the hold. The counts then show that a
  // tap is no hold and a hold is no click.
  cards[0]->GetObject().SetName("first");
  player.Hold("cards/first");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(holds, 1);

  Object& tag = *screen->Find("board/tagged/tags")->Children().front();
  const Label& explanation = At<Label>("board/tagged/box/text");
  player.Tap(tag);
  EXPECT_TRUE(explanation.IsActive());
  player.Picture("cells_cards");
  player.Tap(tag);
  EXPECT_FALSE(explanation.IsActive());
}

TEST_F(Cards, CountExperienceUpToItsEnd) {
  Show();
  auto& gain = At<ExpAnimation>("board/captain");
  // From and to are total experience. Reaching Total(3) exactly already shows level 4 with an
  // empty bar, and a cap of 4 does the same however much more is gained. One point short of
  // Total(55) is still level 55, its bar full to within the tolerance.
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
    // Setup takes the final total and the amount gained, not the starting point, hence the
    // subtraction.
    gain.Setup(with.to, with.to - with.from, Curve(), with.cap);
    gain.Play();
    player.Wait(0.8f);
    EXPECT_EQ(gain.LvLabel->Text(), with.level);
    EXPECT_NEAR(gain.ExpBar->Value(), with.bar, 0.02);
    EXPECT_EQ(gain.IsLevelup, with.isLevelUp);
  }
  // At the highest level there is no next one to measure against; the bar must then be 0 rather
  // than the result of a division by nothing.
  gain.Setup(Total(9999) + 5, 5, Curve(), 9999);
  gain.Play();
  player.Wait(0.1f);
  EXPECT_EQ(gain.ExpBar->Value(), 0);
}

struct Counts : Sample {
  Counts() {
    Open("SampleCounts");
    UIPorts::Current().playSound = [this](const std::string& name) { heard += name + " "; };
    At<NavigatorController>("host").SetCharLinesID(10102);
    At<UIChangeQuality>("board/books").Setup(Stuff(kBook, 0), 200, [this](int id, int count) {
      told = {id, count};
      // The owner stops the stepper from inside its own callback. With the limit at 1000 and the
      // maximum at 200 this does not happen until a test lowers the limit.
      if (count >= limit) At<UIChangeQuality>("board/books").SetPlusState(false, false);
    });
    At<UIChangeQuality>("board/rounds").Setup({}, 10, {});
    At<UIQuality>("board/picker").SetMaxMin(25, 1);
    At<HoldingNumber>("board/holding").Setup(HoldingNumber::Type::equipment, 43);
    At<ConsumeButtonInfo>("board/free").Setup(kGems, 0, 2, "Draw");
    At<ConsumeButtonInfo>("board/dear").Setup(kGems, 90000, -1, "Ten");
    At<ConsumeButtonInfo>("draw").Setup(kGems, 300, -1, "Draw");
    At<RefreshButton>("board/again")
        .Setup([] { return true; }, {}, [this] { ++refreshes; }, true, "");
  }

  std::string heard;
  Stuff told;
  int limit = 1000, refreshes = 0;
};

TEST_F(Counts, StandBesideTheNavigator) {
  auto& host = At<NavigatorController>("host");
  screen->SetActive(true);
  host.cvType = CVManager::Type::enter_gacha;
  host.PlayCV();
  EXPECT_EQ(host.CVPopUpMessage->Text(), "") << "not before her picture is there";
  Show();
  player.Tap("refresh");
  // Dates the last refresh 9.5 seconds back, which must still be too recent for another one.
  At<RefreshButton>("board/again")
      .UpdateRefreshTime((Clock::Now() - TimeSpan::FromSeconds(9.5)).Ticks());
  player.Wait(0.3f);
  EXPECT_EQ(refreshes, 1);
  EXPECT_FALSE(At<RefreshButton>("board/again").CanRefresh());
  EXPECT_EQ(host.CVPopUpName->Text(), "Omara");
  EXPECT_NE(host.CVPopUpMessage->Text(), "");
  EXPECT_TRUE(player.Sees("Free today"));
  EXPECT_FALSE(At<Button>("board/dear").IsInteractable());
  EXPECT_TRUE(At<Button>("draw").IsInteractable());
  player.Picture("cells_counts");

  // The price is the same as before, when -1 left the button usable; 0 must block it although the
  // gems suffice.
  At<ConsumeButtonInfo>("draw").Setup(kGems, 300, 0);
  EXPECT_FALSE(At<Button>("draw").IsInteractable()) << "none is left today";

  std::erase(ClientData::instance().flags, ProjectConfig::TUTORIAL_FLAG_END);
  // Switching the navigator off and on makes her look at the flags again. Without the one for the
  // tutorial's end she hides herself at once.
  host.SetActive(false);
  host.SetActive(true);
  EXPECT_FALSE(host.IsActive());
}

TEST_F(Counts, OneOfTheCrewGreetsOnTheRuneScreen) {
  Show();
  auto& host = At<NavigatorController>("host");
  // Any heroine that the player has may greet.
  std::erase_if(ClientData::instance().myCards, [](const auto& card) { return card->id != 10001; });
  auto& greeter = screen->Add<RuneRootNavigatorController>();
  // The navigator is assigned before enabled() is called by hand, since that call picks the
  // greeter and makes the host speak.
  greeter.navigator = host;
  greeter.enabled();
  player.Wait(0.5f);
  EXPECT_EQ(host.CVPopUpName->Text(), "Wenna");
  EXPECT_NE(host.CVPopUpMessage->Text(), "");

  // With no cards left there is nobody to greet, so the host must be hidden instead of keeping the
  // last heroine.
  ClientData::instance().myCards.clear();
  greeter.enabled();
  EXPECT_FALSE(host.IsActive());
}

TEST_F(Counts, ThePickerStepsOnceForATapAndRunsWhileHeld) {
  Show();
  auto& picker = At<UIQuality>("board/picker");
  player.Tap("picker_more");
  EXPECT_EQ(picker.Value(), 2);
  player.Hold("picker_more", 2);
  EXPECT_EQ(picker.Value(), 25);
  // One sound for the tap, one for the whole held run however many steps it makes, and a different
  // one on reaching the maximum.
  EXPECT_EQ(heard, "ui_yes ui_yes ui_no ");

  player.Tap("picker_least");
  // The jump to 25 is refused as a whole and leaves the value at 1. Held, the picker goes through
  // 2 and 3 and stops there, as 4 is not valid.
  picker.SetValidateFunc([](int value) { return value < 4; });
  player.Tap("picker_most");
  EXPECT_EQ(picker.Value(), 1);
  player.Hold("picker_more", 1);
  EXPECT_EQ(picker.Value(), 3);
  // A maximum beyond the system's own is cut down to it.
  picker.SetMax(5000);
  EXPECT_EQ(picker.Max(), UIQuality::SYSTEM_MAX());
}

TEST_F(Counts, TheStepperRepeatsAfterAWhileUntilItsOwnerSaysStop) {
  Show();
  // A hold of 0.7 gives a single step, so the repeating has not begun by then.
  player.Hold("books/count/more", 0.7f);
  EXPECT_EQ(told.id, kBook);
  EXPECT_EQ(told.amount, 1);
  // The longer hold would run on past 8, but the callback switches the plus off there. The minus
  // must still work afterwards, taking the count to 7.
  limit = 8;
  player.Hold("books/count/more", 2);
  EXPECT_EQ(told.amount, 8);
  player.Tap("books/count/less");
  EXPECT_EQ(told.amount, 7);
}
}  // namespace
