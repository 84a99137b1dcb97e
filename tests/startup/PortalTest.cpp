// Signing in to the portal, with a portal that answers when the test says so.
#include <gtest/gtest.h>

#include "core/texts/Caption.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "model/ModelTest.h"
#include "model/account/LocalDataCacheObject.h"
#include "startup/ForceReLoginMode.h"
#include "startup/portal/CorvinaPlatformSDKStrategy.h"
#include "startup/portal/PlatformSDKComponent.h"
#include "startup/portal/PlatformSDKManager.h"
#include "startup/portal/TollenCorvixSDK.h"

namespace {

// Login with a LoginSuccess keeps the callback instead of calling it, so a test decides when and
// in which order logins are answered. RefreshAccessToken and GetProfile answer at once, inside the
// call.
struct Portal : CorvixSDK {
  // The failure callback is dropped, so a login here either succeeds or stays unanswered.
  void Login(LoginSuccess success, Failure) override { logins.push_back(std::move(success)); }
  void Login(const std::string&, const std::string&, LoginSuccess, Failure) override {}
  void RefreshAccessToken(LoginSuccess success, Failure failure) override {
    // Counted before the refusal is looked at, so refused renewals count too.
    ++renewals;
    if (refusal) return failure(refusal, "");
    success(Ticket("renewed"));
  }
  // The member is read when the profile is asked for, so a test that wants another player has to
  // change it before answering the login.
  void GetProfile(PeopleSuccess success, Failure) override { success({.entry = {{.id = member}}}); }
  static LoginAPI::LoginResult Ticket(const std::string& token) {
    LoginAPI::LoginResult result;
    result.access_token = token;
    // One hour, which puts the renewal at 3600 - 600 = 3000 seconds after the ticket is given.
    result.expires_in = 3600;
    return result;
  }

  // Answered callbacks stay in the list: the front is the first attempt, the back the latest, and
  // the size is the number of logins asked for.
  std::vector<LoginSuccess> logins;
  std::string member = "anna";
  int renewals = 0;
  // Zero grants the renewal; another value is passed on as the error code, with an empty text.
  int64_t refusal = 0;
};

struct PortalTest : ModelTest {
  PortalTest() {
    auto made = std::make_unique<Portal>();
    // The pointer is taken before the move, because made is empty afterwards.
    portal = made.get();
    CorvixSDK::Use(std::move(made));
    SceneManager::SetBuildList({"0_Portal", "0_Initial"});
    // No scene is built; the requests are counted. The function holds this, so the destructor has
    // to take it away again.
    SceneManager::SetSource([this](const std::string&) -> Object* {
      ++scenes;
      return nullptr;
    });
    // Comes last, since the portal and the scene source have to be in place when the component
    // starts and asks for its login.
    OpenSignIn();
  }
  ~PortalTest() override {
    SceneManager::SetSource({});
    SceneManager::SetBuildList({});
    // The reason is static and would otherwise carry over into the next test.
    ForceReLoginMode::reason.clear();
  }

  static void OpenSignIn() {
    Object::Create("portal").Add<TollenCorvixSDK>();
    Frames();
  }
  static void Frames() {
    for (int i = 0; i < 5; ++i) FrameLoop::Step(0.02f);
  }
  void SignIn(const std::string& token) {
    // Answers the latest attempt, so at least one login must have been asked for. The frames
    // afterwards let the work that follows the answer finish.
    portal->logins.back()(Portal::Ticket(token));
    Frames();
  }
  static void Pass(int seconds) {
    // Counts from the clock's present reading, so calls add up: 2999 and then 2 make 3001 seconds.
    Clock::Fix(Clock::UtcNow() + TimeSpan::FromSeconds(seconds), TimeSpan::FromHours(8));
  }

  Portal* portal;
  int scenes = 0;
};

TEST_F(PortalTest, TheTokenIsRenewedTenMinutesBeforeItRunsOut) {
  SignIn("first");
  EXPECT_EQ(scenes, 1);
  EXPECT_EQ(PlatformSDKManager::GetGameAccount(), "anna");
  // 601 seconds are left at this point, one more than the ten minutes, so the token stays. Two
  // seconds later 599 are left and it is renewed.
  Pass(2999);
  PlatformSDKManager::RefreshToken({});
  EXPECT_EQ(PlatformSDKManager::GetToken(), "first");
  Pass(2);
  PlatformSDKManager::RefreshToken({});
  EXPECT_EQ(PlatformSDKManager::GetToken(), "renewed");
  EXPECT_EQ(PlatformSDKManager::GetSDKAPIHeader()["corvina-access-token"], "renewed");
  EXPECT_EQ(portal->renewals, 1);

  // A refusal is told, and the last token stays.
  Pass(3001);
  // The renewed token has its own hour, of which 3001 seconds are now gone, so a renewal is due
  // again and meets the refusal.
  portal->refusal = 500;
  std::string error;
  PlatformSDKManager::RefreshToken([&](std::string text) { error = text; });
  EXPECT_EQ(error, "Corvina error. Code:500");
  EXPECT_EQ(PlatformSDKManager::GetToken(), "renewed");
}

TEST_F(PortalTest, AnAnswerToAnEarlierAttemptIsIgnored) {
  // Starts a second attempt while the first is still unanswered. The late answer to the first must
  // load no scene, and the second must still be accepted after it.
  TollenCorvixSDK::Instance()->ClickMessageWindowOK();
  ASSERT_EQ(portal->logins.size(), 2u);
  portal->logins.front()(Portal::Ticket("late"));
  Frames();
  EXPECT_EQ(scenes, 0);
  SignIn("second");
  EXPECT_EQ(scenes, 1);
  EXPECT_EQ(PlatformSDKManager::GetToken(), "second");
}

TEST_F(PortalTest, OnANewDayWhoeverSignsInTakesTheOthersPlace) {
  SignIn("first");
  TollenCorvixSDK* sdk = TollenCorvixSDK::Instance();
  // While the player is signed in, opening the screen again keeps the same instance and asks for
  // no further login.
  OpenSignIn();
  EXPECT_EQ(TollenCorvixSDK::Instance(), sdk);
  EXPECT_EQ(portal->logins.size(), 1u);

  // With this reason set, the same instance does ask for a login again, although somebody is
  // signed in.
  ForceReLoginMode::reason = "CrossDays";
  OpenSignIn();
  EXPECT_EQ(TollenCorvixSDK::Instance(), sdk);
  ASSERT_EQ(portal->logins.size(), 2u);
  portal->member = "bela";
  SignIn("second");
  EXPECT_EQ(PlatformSDKManager::GetGameAccount(), "bela");
  EXPECT_EQ(PlatformSDKManager::GetToken(), "second");
}

TEST_F(PortalTest, WhatThisPortalLacksIsSaidOnlyToWhoeverIsSignedIn) {
  std::string answer;
  auto listen = [&](std::string text) { answer = text; };
  PlatformSDKManager::OpenBindingPage(listen);
  EXPECT_EQ(answer, Caption::Get("0_SDKFailedWarning_SDK_not_initialized"));
  SignIn("first");
  PlatformSDKManager::OpenBindingPage(listen);
  // The answer still held the warning from before, so the empty text shows that the listener was
  // called and had nothing to complain of.
  EXPECT_EQ(answer, "");
  PlatformSDKManager::SetTakeOver(true);
  PlatformSDKManager::RefreshToken(listen);
  // The mark set two lines above does not outlast RefreshToken, even though the token is fresh and
  // needs no renewal.
  EXPECT_FALSE(PlatformSDKManager::IsTakeOver());
  PlatformSDKManager::Logout(listen);
  // The caller hears that the portal cannot do this, yet the player is signed out in the game all
  // the same.
  EXPECT_EQ(answer, Caption::Get("0_SDKFailedWarning_SDK_invalid"));
  EXPECT_FALSE(PlatformSDKManager::IsLogin());
}

TEST_F(PortalTest, AScreenHearsWhatCameOfItsPortalButtons) {
  SignIn("first");
  auto& screen = Object::Create("screen").Add<PlatformSDKComponent>();
  int calls = 0;
  screen.bindingPageCallback.Add([&] { ++calls; });
  screen.Logout();
  // A logout must not be heard through the callback of the binding page.
  EXPECT_EQ(calls, 0);
  screen.OpenBindingPage();
  EXPECT_EQ(calls, 1);
}

TEST(ParseCorvinaError, SaysWhatThePortalSaid) {
  using Strategy = CorvinaPlatformSDKStrategy;
  // Without code or text a general sentence is used. With both, the text comes first and the code
  // below it. Code 401 has its own caption, and the portal's text is dropped.
  EXPECT_EQ(Strategy::ParseCorvinaError(TollenCorvixSDK::kNoCode, ""), "Corvina unknown error.");
  EXPECT_EQ(Strategy::ParseCorvinaError(7, "No."), "No.\n(Code:7)");
  EXPECT_EQ(Strategy::ParseCorvinaError(401, "No."),
            Caption::Get("2_cashier_ui_cashier_CorvinaGetAccessTokenError"));
}

}  // namespace
