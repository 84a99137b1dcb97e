// What has not opened yet, and what opens next.
#include "core/PackageForTests.h"
#include "core/texts/Caption.h"
#include "engine/objects/Template.h"
#include "lobby/LobbyWithContent.h"
#include "lobby/buttons/LobbyActionButton.h"
#include "lobby/gating/ButtonControllerByServer.h"
#include "lobby/gating/Locker.h"
#include "lobby/gating/NextSystemManager.h"
#include "lobby/gating/UnlockAnnouncement.h"
#include "model/features/ButtonControllerDataByServer.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

// Collects what the announcements were asked to show; the constructor of LockTest empties it,
// since it outlives a single test.
std::string announced;
// Stands for the screen that tells of an unlocked feature. It writes down the flag and the hint
// and leaves the callback uncalled.
class FakeAnnouncement : public UIViewFlow, public UnlockAnnouncement {
 public:
  void Show(const UnlockParameter& parameter, std::function<void()>) override {
    announced += parameter.setFlag + " " + parameter.hintKey;
  }
  FIELDS(FakeAnnouncement, UIViewFlow)
};
// Lets the template in AnnouncesOnceThatItHasOpened name this class as its component.
REGISTER_COMPONENT(FakeAnnouncement);

// Gives the tests a small world of their own: three features to unlock, a player whose level they
// choose, and components that are read from JSON like those of real screens.
class LockTest : public LobbyWithContent {
 protected:
  LockTest() {
    // The order differs from the ids on purpose. Secret comes first by order but is invisible, so
    // the next feature to be told of is Garden, then Arena.
    Fill("Next", R"([
        {"id": 1, "order": 2, "name": {"en": "Garden"}, "PlayerLevel": 3},
        {"id": 2, "order": 1, "name": {"en": "Secret"}, "isInvisible": true, "PlayerLevel": 9},
        {"id": 3, "order": 3, "name": {"en": "Arena"}, "PlayerLevel": 5}])");
    AddCurve(1, 100);
    Configure(R"({"playerExpCurve": 1, "arena_level": 4, "event_asset": "Unlocked"})");
    account.myProfile = std::make_shared<UserInfo>();
    announced.clear();
  }
  void SetLevel(int level) {
    // The curve asks 100 for each level, so level 3 needs (3 - 1) * 100 = 200. The check below
    // stops the helper if the curve and this sum ever disagree.
    account.myProfile->experience = (level - 1) * 100;
    account.myProfile->SetLvAndAP();
    ASSERT_EQ(account.myProfile->GetLevel(), level);
  }
  // From a template, as screens hold it.
  template <typename T>
  T& Add(const std::string& fields) {
    std::vector<TemplateProblem> problems;
    const std::string json = R"({"name": "under test", )" + fields + "}";
    Object& original = ReadTemplate(
        Json::Parse(json), [](const std::string&) { return nullptr; }, problems);
    // The text of the first problem is read only when the check fails, so an empty list does no
    // harm here.
    EXPECT_TRUE(problems.empty()) << problems.front().text;
    Object& copy =
        Object::Copy(original, {.parent = &root, .active = Object::CopyOptions::Active::Yes});
    // The copy stands by itself, and the original would otherwise stay behind as a second object.
    original.Destroy();
    return *copy.Get<T>();
  }
};

TEST_F(LockTest, GoesAwayWhenThePlayerHasComeFarEnough) {
  // The level of feature 1, which is 3, takes the place of the 50 written here, so this lock goes
  // at level 3.
  auto& byFeature = Add<Locker>(R"("Locker": {"overwriteByNextID": 1, "PlayerLevel": 50})");
  // Here the level comes from the configuration: arena_level is 4, so the lock still stands at
  // level 3 and is gone at 4.
  auto& byNumber = Add<Locker>(R"("Locker": {"overWriteLimitContents": [
      {"key": "arena_level", "propertyReferences": ["Locker.PlayerLevel"]}]})");
  auto& without = Add<Locker>(R"("Locker": {})");
  for (int level : {1, 3, 4}) {
    SetLevel(level);
    Play(0.05f);
    EXPECT_EQ(byFeature.IsActive(), level < 3) << level;
    EXPECT_EQ(byNumber.IsActive(), level < 4) << level;
    EXPECT_TRUE(without.IsActive());
  }
}

TEST_F(LockTest, SaysWhyWhenItIsTapped) {
  auto& lock = Add<Locker>(R"("Locker": {"PlayerLevel": 2, "showIfLockMsgBoxNeedCallback": true})");
  Play(0.05f);
  lock.ShowIfLock();
  EXPECT_EQ(Message(), Caption::Get("ui_locker_hint_playerLevel", "2"));
}

TEST_F(LockTest, AnnouncesOnceThatItHasOpened) {
  // Held until the end of the test, because the lock loads its announcement from this package. The
  // asset is named through the configuration, where event_asset stands for Unlocked.
  auto screens = Package::OpenBytes(
      "opened", MakePackage({{"template/Unlocked", R"({"FakeAnnouncement": {}})"}}));
  const std::string fields = R"("Locker": {"PlayerLevel": 1, "unlockSetFlag": "garden",
      "unlockHintKey": "hint", "showUnlockAnimation": true, "unlockAnimationBundle": "#opened",
      "unlockAnimationAsset": "event_asset"})";
  Add<Locker>(fields);
  Play(0.2f);
  EXPECT_EQ(announced, "garden hint");
  // Takes the first announcement away, so that it cannot be what keeps the second lock quiet.
  UIPopManager::GetInstance().ClearPopup();
  // The flag on the account is what marks the feature as announced. The second lock has the same
  // fields and must add nothing to the text.
  account.flags.push_back("garden");
  Add<Locker>(fields);
  Play(0.2f);
  EXPECT_EQ(announced, "garden hint");
}

TEST_F(LockTest, TellsWhatOpensNext) {
  auto& next = Add<NextSystemManager>(R"("NextSystemManager": {})");
  SetLevel(1);
  Play(0.05f);
  // Secret has the lowest order but is passed over as invisible, which leaves Garden.
  EXPECT_EQ(next.currentNextID, 1);
  SetLevel(3);
  Play(0.05f);
  EXPECT_EQ(next.currentNextID, 3);
  SetLevel(5);
  Play(0.05f);
  // Arena opens at 5 and nothing visible is left. Secret, which needs level 9, does not keep the
  // panel up.
  EXPECT_FALSE(next.IsActive());
}

TEST_F(LockTest, TheServerShowsButtonsForATime) {
  struct Case {
    const char* record;
    bool isShown;
  };
  // The fixture's clock stands at 24 December 2026, inside the span that ends on the 31st and past
  // the one that ends on the 5th. Without dates the invisible mark decides alone. With dates it
  // turns the span around: the button is hidden during it and shown outside it.
  for (const Case& each : {
           Case{R"({"invisible": false})", true},
           Case{R"({"invisible": true})", false},
           Case{R"({"dateBegin": "2026/12/01", "dateEnd": "2026/12/31"})", true},
           Case{R"({"dateBegin": "2026/12/01", "dateEnd": "2026/12/05"})", false},
           Case{R"({"invisible": true, "dateBegin": "2026/12/01", "dateEnd": "2026/12/31"})",
                false},
           Case{R"({"invisible": true, "dateBegin": "2026/12/01", "dateEnd": "2026/12/05"})", true},
       }) {
    // The record has to be there before the button is made, for the result is checked without
    // running a frame in between.
    account.buttonList["week"] = Read<ButtonControllerDataByServer>(each.record);
    auto& button = Add<ButtonControllerByServer>(R"("ButtonControllerByServer": {"key": "week"})");
    EXPECT_EQ(button.IsActive(), each.isShown) << each.record;
  }
  // A key that the server has not sent leaves the button hidden.
  auto& unknown = Add<ButtonControllerByServer>(R"("ButtonControllerByServer": {"key": "none"})");
  EXPECT_FALSE(unknown.IsActive());
}

TEST_F(LockTest, TheLobbysButtonsDoWhatIsRegistered) {
  int first = 0, second = 0;
  LobbyActionButton::Register("Greet", [&first] { ++first; });
  // A name that is taken keeps its first action, so a tap counts up first and not second.
  LobbyActionButton::Register("Greet", [&second] { ++second; });
  auto& button = Add<LobbyActionButton>(R"("LobbyActionButton": {"functionName": "Greet"})");
  // Nothing is registered under this name, so the button takes itself away instead of staying
  // there without effect.
  auto& dead = Add<LobbyActionButton>(R"("LobbyActionButton": {"functionName": "OpenNothing"})");
  Play(0.05f);
  button.Trigger();
  EXPECT_EQ(first, 1);
  EXPECT_EQ(second, 0);
  EXPECT_FALSE(dead.IsActive());
}

}  // namespace
