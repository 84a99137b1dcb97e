/*
 * Checks what keeps a player waiting and what is then put before them. UILoading counts open
 * waits, blocks the screen, shows a wheel after a while and locks the back button once for each
 * wait. UISceneLoading covers the change of scenes with a single instance. The notices go through
 * UIPopManager, which shows one at a time, moves on when triggered with the key of the one shown,
 * and holds a UILoading wait while it opens the next. That is why several queue tests end by
 * checking that the count is back at 0.
 */
#include "core/scenes/AndroidBackManager.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Sprite.h"
#include "net/Ports.h"
#include "ui/framework/Ports.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UISceneLoading.h"

namespace {
struct Waiting : ScreenFixture {
  // Used as a number and not as a yes or no: several holders can lock the back button at once.
  static int Locks() { return AndroidBackManager::GetInstance().islock(); }
};

TEST_F(Waiting, TheWheelComesWhenAWaitTakesLong) {
  auto& overlay = Open<UILoading>("UILoading");
  Frames();
  const auto isBlocked = [&] { return overlay.uiVer0->IsActive(); };
  const auto isTold = [&] { return overlay.uiVer0_connectObject->IsActive(); };
  EXPECT_FALSE(isBlocked());
  UILoading::Open();
  EXPECT_TRUE(isBlocked());
  // The wheel's delay lies between 25 and 35 frames, roughly 0.42 to 0.58 seconds. The screen is
  // blocked from the first moment.
  Frames(25);
  EXPECT_FALSE(isTold());
  Frames(10);
  EXPECT_TRUE(isTold());
  UILoading::Open();
  EXPECT_TRUE(isTold());
  // The wait that is left counts anew.
  UILoading::Close();
  EXPECT_TRUE(isBlocked());
  EXPECT_FALSE(isTold());
  Frames(35);
  EXPECT_TRUE(isTold());
  UILoading::Close();
  EXPECT_FALSE(isBlocked());
}

TEST_F(Waiting, WhoeverWaitsLetsGoOfExactlyWhatItTook) {
  // A lock taken by someone else, which has to survive everything UILoading does below.
  AndroidBackManager::GetInstance().LockBack();
  // Nothing is open, so this must not give back the foreign lock.
  UILoading::Close();
  EXPECT_EQ(Locks(), 1);
  auto early = UILoading::Cover();
  UILoading::Open();
  // One foreign lock, one for the cover and one for the opened wait.
  EXPECT_EQ(Locks(), 3);
  UILoading::ResetAll();
  EXPECT_EQ(Locks(), 1);
  auto late = UILoading::Cover();
  // This handle is from before ResetAll, which has already settled its wait. Letting it go must
  // not lower the count that now belongs to late.
  early.reset();
  EXPECT_EQ(UILoading::Count(), 1);
  // Copies share one wait, which ends when the last of them is reset.
  auto copy = late;
  late.reset();
  EXPECT_EQ(UILoading::Count(), 1);
  copy.reset();
  EXPECT_EQ(UILoading::Count(), 0);
  EXPECT_EQ(Locks(), 1);
}

TEST_F(Waiting, TheScreenTurnsDarkAndLightAgain) {
  Sprite& layer = *Open<UILoading>("UILoading").uiVer1;
  // The second round shows that a finished fade leaves the layer fit for another.
  for (int i = 0; i < 2; ++i) {
    UILoading::Open(1);
    Frames(30);
    EXPECT_EQ(layer.FinalAlpha(), 1);
    UILoading::ResetAll();
    Frames(5);
    EXPECT_GT(layer.FinalAlpha(), 0);
    Frames(30);
    EXPECT_EQ(layer.FinalAlpha(), 0);
  }
  UILoading::Open(1);
  // Closed in the same frame it was opened, so there is no darkness to fade out and the layer goes
  // at once.
  UILoading::Close(1);
  EXPECT_FALSE(layer.IsActive());
}

TEST_F(Waiting, TheLobbyMakesTheOverlayWhenItIsFirstNeeded) {
  UILoading::Open();
  // Outside the lobby a wait without an overlay passes without making one.
  EXPECT_FALSE(UILoading::ins);
  UIPorts::Current().isInLobby = [] { return true; };
  UIPorts::Current().openUI = [this](auto&, auto&, bool, bool) -> Object* {
    return &Open<UILoading>("UILoading").GetObject();
  };
  UILoading::Open();
  ASSERT_TRUE(UILoading::ins);
  EXPECT_TRUE(UILoading::ins->uiVer0->IsActive());
  EXPECT_TRUE(UILoading::IsUILoading(&UILoading::ins->GetObject()));
  EXPECT_FALSE(UILoading::IsUILoading(&root));
}

TEST_F(Waiting, OneCoverStaysForAllScenes) {
  Draw();
  auto& cover = Open<UISceneLoading>("UISceneLoading");
  // Held by a Ref because this copy removes itself, and a plain reference would then point to
  // nothing.
  const Ref<UISceneLoading> second = Open<UISceneLoading>("UISceneLoading");
  Frames();
  EXPECT_EQ(UISceneLoading::Instance(), &cover);
  EXPECT_FALSE(second);
  CorePorts::Current().openSceneCover();
  SavePicture("scene-cover");
  EXPECT_TRUE(cover.camera->IsActive());
  CorePorts::Current().closeSceneCover();
  EXPECT_FALSE(cover.camera->IsActive());
}

// ---- The queue of notices

struct Notices : ScreenFixture {
  // The keys in the order in which their notices were shown, each followed by a space.
  std::string shown;
  UIPopManager& queue = UIPopManager::GetInstance();

  void Add(const std::string& key, bool isSuper = false, UIPopManager::CheckFunc check = {}) {
    queue.EnqueueData(std::make_shared<PopUIData>(
        PopUIData::Parameters{{"key", key}, {"isSuper", isSuper}}, std::move(check),
        UIPopManager::CreateUIFunc(), [this, key](auto&, Object*) {
          shown += key + " ";
          return true;
        }));
  }
  // With nothing shown, a trigger starts the queue; with the key of the shown notice, it ends that
  // one and brings the next. The frames give the queue time to open it.
  void Trigger(const std::string& key) {
    queue.TriggerPOPUI(key);
    Frames(3);
  }
};

TEST_F(Notices, ComeOneAfterTheOther) {
  int checks = 0;
  UIPorts::Current().isInLobby = [] { return true; };
  UIPorts::Current().triggerAfterRefresh = [&] { ++checks; };
  // The second b is dropped, since one is already waiting.
  for (const char* key : {"a", "b", "b"}) Add(key);
  Trigger("lobby");
  // The one that is shown may wait once more.
  Add("a");
  Trigger("b");
  // The key b doesn't belong to the notice on screen, so a stays and b keeps waiting.
  EXPECT_EQ(shown, "a ");
  for (const char* key : {"a", "b", "a", "lobby"}) Trigger(key);
  EXPECT_EQ(shown, "a b a ");
  EXPECT_EQ(checks, 1);
  EXPECT_FALSE(queue.IsPopping());
  EXPECT_EQ(UILoading::Count(), 0);
}

TEST_F(Notices, TheGameMayEndWhileOneOpens) {
  Add("a");
  // Called directly, without the frames of Trigger, so the test ends while the notice is still
  // opening and the fixture has to clear it away in that state.
  queue.TriggerPOPUI("lobby");
  EXPECT_EQ(UILoading::Count(), 1);
}

TEST_F(Notices, OnlyUrgentOnesComeThroughALockedQueue) {
  Add("plain");
  Add("urgent", true);
  queue.LockPopup();
  Trigger("lobby");
  Trigger("urgent");
  // Although plain was added first, the lock holds it back until the queue is unlocked.
  EXPECT_EQ(shown, "urgent ");
  queue.UnlockPopup();
  Trigger("lobby");
  EXPECT_EQ(shown, "urgent plain ");
}

TEST_F(Notices, OneThatFailsMakesRoomForTheNext) {
  Add("refused", false, [](auto&) { return false; });
  // The return type is written out because a body that only throws would be deduced as void.
  Add("broken", false, [](auto&) -> bool { throw std::runtime_error("a widget is missing"); });
  Add("good");
  Trigger("lobby");
  // Two failures come before the good one, so it needs more frames than Trigger gives.
  Frames(6);
  EXPECT_EQ(shown, "good ");
  EXPECT_NE(log.find("[POPUP Manager]: checkFunction is not valid"), log.npos);
  Trigger("good");

  // Also when nothing can follow it.
  Add("refused", false, [this](auto&) { return queue.LockPopup(), false; });
  Trigger("lobby");
  EXPECT_FALSE(queue.IsPopping());
  EXPECT_EQ(UILoading::Count(), 0);
}
}  // namespace
