// The account screens, from the player's side.
#include <gtest/gtest.h>

#include <mutex>

#include "Visitor.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/device/Clipboard.h"
#include "engine/device/LinkInbox.h"
#include "engine/input/Input.h"
#include "engine/values/Clock.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "player/Road.h"

namespace {
namespace Keys = VuzevaZovazidu::SDK::PreferenceKeys;
using SDK = VuzevaZovazidu::SDK::VuzevaZovaziduSDK;

bool Has(const std::string& text, std::string_view part) { return text.find(part) != text.npos; }

// All that is logged while it lives.
struct Logbook {
  // Takes over the log sink for as long as it lives. The lock is there because lines may come from
  // more than one thread.
  Logbook() {
    SetLogSink([this](LogLevel, std::string_view line) {
      const std::lock_guard lock(mutex);
      text.append(line).push_back('\n');
    });
  }
  ~Logbook() { SetLogSink({}); }
  std::mutex mutex;
  std::string text;
};

// Changes every token of that kind in the platform's books.
void ChangeTokens(Player& player, const std::string& kind, const char* member, Json value) {
  // Changes the server's records and leaves the copies the game holds alone, so the game finds out
  // when it next uses a token. All changes of one call are made in one transaction.
  Store& store = player.Server().Records();
  store.Transact([&] {
    for (const auto& [key, token] : Store::Collection(store.All("platformTokens"))) {
      if (token["kind"].ToText() == kind) store.Edit("platformTokens", key).Set(member, value);
    }
  });
}

std::string StateOf(const Visitor& player) {
  // Reads the state from the address opened last, so a page must have been opened. Without a state
  // the answer is empty.
  return SDK::ExtractQueryParameter(player.Opened().back(), "state").value_or("");
}

// Fills in the page that the game has opened; answers the link that leads back.
std::string UseLoginPage(Visitor& player, const std::string& form) {
  // The page has to carry the state in its form, for that is how it comes back with the login.
  EXPECT_TRUE(Has(player.Fetch(player.Opened().back()), "value=\"" + StateOf(player) + "\""));
  const std::string page =
      player.Fetch(player.Site() + "return.html", form + "&state=" + StateOf(player),
                   "application/x-www-form-urlencoded");
  // Six is the length of the text searched for, so from is the first character of the address; the
  // address ends at the next quotation mark. In HTML its ampersands are written as entities and
  // have to be turned back before the link is used.
  const size_t from = page.find("href=\"") + 6;
  return ReplaceAll(page.substr(from, page.find('"', from) - from), "&amp;", "&");
}

TEST(AccountScreens, TheTreatyWakesTheButtonsAndTheLanguageIsKept) {
  Visitor player;
  player.Picture("account-login-asleep");
  const auto buttons = {"account_login", "account_register", "account_guest",
                        "account_web",   "account_google",   "account_apple"};
  // Every way to sign in sleeps until the treaty is ticked.
  for (const char* button : buttons) EXPECT_FALSE(player.CanUse(button)) << button;
  // Showing a language by default must not store it as the player's choice.
  EXPECT_FALSE(Device::Current().preferences->Find(Keys::UiLanguage));
  // The back button is locked while these screens are open; the next test sees the lock gone at
  // the title.
  EXPECT_EQ(AndroidBackManager::GetInstance().islock(), 1);
  player.Tap("agree");
  for (const char* button : buttons) EXPECT_TRUE(player.CanUse(button)) << button;

  player.TapAt(EventSystem::ScreenPlaceOf(*player.Find("treaty-link")) - Vec2{30, 0});
  ASSERT_EQ(player.Opened(), std::vector{player.Site() + "treaty.html?lang=en"});
  EXPECT_TRUE(Has(player.Fetch(player.Opened()[0]), "User Treaty"));

  player.Tap("languages");
  player.AllowFlaw("behind canvas/platform/root/login/languages/list");
  player.Picture("account-languages");
  player.Tap("日本語");
  EXPECT_EQ(player.Read("account_guest"), "ゲスト");
  EXPECT_TRUE(Has(player.Read("treaty-link"), "lang=ja"));
  // Both the language and the tick must last: the guest button is in Japanese and can be used
  // without ticking again.
  player.ComeAgain();
  EXPECT_EQ(player.Read("account_guest"), "ゲスト");
  EXPECT_TRUE(player.CanUse("account_guest"));
  player.Picture("account-login-japanese");

  // Stored directly, without the list. The number 4 brings up Korean, and reading it must leave
  // the stored value as it is.
  Device::Current().preferences->SetInt(Keys::UiLanguage, 4);
  player.ComeAgain();
  EXPECT_EQ(player.Read("account_guest"), "게스트");
  EXPECT_EQ(Device::Current().preferences->GetInt(Keys::UiLanguage), 4);
}

TEST(AccountScreens, AGuestReachesTheLobbyAndIsTheSameNextTime) {
  Visitor player;
  player.Tap("agree");
  player.Tap("account_guest");
  player.WaitFor("Guest Login Successful");
  const std::string guest = player.Client().GameAccountId;
  ASSERT_FALSE(guest.empty());
  player.Settle();
  player.Picture("account-guest");
  player.Confirm("Current ID: " + guest);
  player.WaitFor("title_start", 40);
  // The lock taken by the account screens has to be given back, or the back button would stay dead
  // in the game.
  EXPECT_EQ(AndroidBackManager::GetInstance().islock(), 0);
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Tap("treaty_ok");
  player.WaitFor("popup_ok");
  GoToLobby(player);

  // A token that lies among the preferences moves to where it belongs.
  const std::string token = player.Kept(Keys::LocalGuestToken);
  // The token has been read beforehand, because this removes it from the protected store. What
  // follows sets up the misplaced state by hand.
  Device::Current().protectedStore->Remove(Keys::LocalGuestToken);
  Device::Current().preferences->Set(Keys::LocalGuestToken, token);
  player.ComeAgain();
  EXPECT_EQ(player.Kept(Keys::LocalGuestToken), token);
  // Being readable again is not enough; the copy among the preferences must be gone as well.
  EXPECT_FALSE(Device::Current().preferences->Find(Keys::LocalGuestToken));

  EXPECT_TRUE(player.Client().IsGameSessionValid());
  // 56 minutes are already too long for a game session. The fixed time is lifted again before the
  // next login.
  Clock::Fix(Clock::UtcNow() + TimeSpan::FromMinutes(56));
  EXPECT_FALSE(player.Client().IsGameSessionValid());
  Clock::Use({});
  player.Tap("account_guest");
  player.WaitFor("Current ID: " + guest);
  // The second tap signs in with the kept token. A second creation would mean that the player had
  // lost the first guest.
  EXPECT_EQ(player.Count("game/guest/create"), 1);
}

TEST(AccountScreens, Registering) {
  Member player;
  player.Tap("languages");
  player.Tap("繁體中文");
  player.Tap("account_register");
  // The treaty cannot be accepted before it has been opened for reading.
  EXPECT_FALSE(player.CanUse("account_accept"));
  player.Picture("account-treaty");
  player.Tap("account_read");
  EXPECT_TRUE(player.Opened().back().ends_with("lang=zh-TW"));
  player.Tap("account_accept");

  // Tells the state of the five rules as five signs, in the order of the list. A rule counts as
  // met when its label is more green than red.
  auto met = [&] {
    std::string rules;
    for (const char* rule : {"length", "upper", "lower", "digit", "special"}) {
      const Color color = player.Find(rule)->Get<Label>()->Color();
      rules += color.g > color.r ? '+' : '-';
    }
    return rules;
  };
  EXPECT_EQ(met(), "-----");
  player.Fill("new-name", "Yun");
  player.Fill("new-email", Visitor::kEmail);
  player.Fill("new-password", "Élan");
  // É counts as a capital and lan as small letters; four characters are too short, and there is
  // neither digit nor special sign. So the second and third rules are met and the others are not.
  EXPECT_EQ(met(), "-++--");
  // One dot for each character and not for each byte, since É takes two bytes in UTF-8.
  EXPECT_EQ(player.Read("new-password"), "••••");
  player.Fill("new-again", "Él");
  EXPECT_TRUE(player.Sees("differs"));
  player.Picture("account-register");
  player.Fill("new-password", "Élan-1234");
  EXPECT_EQ(met(), "+++++");
  // All five rules are met, but the repetition is still the earlier Él, so the form cannot be
  // sent.
  EXPECT_FALSE(player.CanUse("account_confirm"));

  Device::Current().clipboard->Copy("before");
  // Select all and copy, pressed after a password field was filled, must not bring the password to
  // the clipboard.
  for (Key key : {Key::A, Key::C}) {
    Input::Main().Post({.kind = InputEvent::KeyDown, .key = key, .control = true});
  }
  player.Wait(0.1f);
  EXPECT_EQ(Device::Current().clipboard->Text(), "before");

  player.Fill("new-again", "Élan-1234");
  EXPECT_FALSE(player.Sees("differs"));
  player.Tap("account_confirm");
  player.Confirm("電子郵件 yun@harbour.example 已被註冊");
  player.Fill("new-email", "hai@harbour.example");
  // The form stays filled after the lost request, so a second tap is enough. That it succeeds also
  // shows that the address was not taken by the first try.
  player.Lose("auth/register");
  player.Tap("account_confirm");
  player.Confirm("註冊失敗");
  player.Tap("account_confirm");
  player.Confirm("註冊成功");
  EXPECT_FALSE(player.Sees("register"));
  // Registering makes the account but does not sign in.
  EXPECT_FALSE(player.Client().IsLoggedIn());

  // The treaty is accepted for this run.
  player.Tap("account_register");
  // This opens the form directly, with nothing left from the last registration.
  EXPECT_EQ(player.Find("new-email")->Get<InputField>()->Text(), "");
}

TEST(AccountScreens, WithoutAGuestOneIsMadeAndTheCloudKeepsIt) {
  // Declared before the player, so it hears the log from the player's beginning and is destroyed
  // after the player.
  Logbook log;
  Member player;
  player.ExpectError("[SDK Error]");
  player.ExpectError("登入流異常");
  player.Client().SetEnvironment(VuzevaZovazidu::SDK::SDKEnvironment::Dev);
  player.LogIn("wrong");
  player.WaitFor("Invalid email or password");
  player.Settle();
  player.Picture("account-wrong-password");
  player.Tap("account_ok");
  // A wrong password is asked about once, without a repetition, and no guest is made for a login
  // that failed.
  EXPECT_EQ(player.Count("auth/login"), 1);
  EXPECT_EQ(player.Count("game/guest/create"), 0);

  player.LogIn();
  player.WaitForTitle();
  // The guest made during the login has been bound to the account, so its own token is given up.
  EXPECT_EQ(player.Kept(Keys::LocalGuestToken), "");
  const std::string token = player.Kept(Keys::AccessToken);
  player.ComeAgain();
  const std::string account = player.Client().GameAccountId;
  EXPECT_FALSE(account.empty());
  EXPECT_TRUE(player.Sees(Visitor::kEmail));
  // Markup in a player's name is shown as written and not carried out.
  EXPECT_TRUE(player.Find("[b]Yun")->Get<Label>()->IsPlain());
  player.Picture("account-dashboard");

  player.Tap("account_logout");
  player.Confirm("Logout Successful");
  // Joined together, the two are empty only if both tokens are gone.
  EXPECT_EQ(player.Kept(Keys::AccessToken) + player.Kept(Keys::RefreshToken), "");
  EXPECT_EQ(player.Client().GameAccountId, "");
  player.LogIn();
  player.WaitForTitle();
  player.ComeAgain();
  EXPECT_EQ(player.Client().GameAccountId, account);
  // The second login finds the account's game account on the server and binds nothing again.
  EXPECT_EQ(player.Count("game/account/bind"), 1);
  player.Tap("account_close");
  player.WaitForTitle();
  // Checked at the end, so the log covers the logins, the logout and both returns.
  EXPECT_FALSE(Has(log.text, token) || Has(log.text, Visitor::kPassword)) << log.text;
}

TEST(AccountScreens, AGuestIsGivenUpOnlyOnceItIsBound) {
  Member player;
  player.ExpectError("登入流異常");
  const std::string guest = player.HaveGuest();
  // Checks that the guest's token has survived the failure just met, then signs out and in again
  // for the next try.
  auto logInAnew = [&] {
    EXPECT_NE(player.Kept(Keys::LocalGuestToken), "");
    player.Tap("account_logout");
    player.Confirm("Logout Successful");
    player.LogIn();
  };
  player.Lose("auth/login");
  player.LogIn();
  player.Confirm("Operation failed");
  // No answer is not the same as no progress.
  player.Lose("game/account/restore");
  // If the lost answer were taken for an account without a game account, the player would be asked
  // to bind one over progress that may exist.
  player.LogIn();
  player.Confirm("Operation failed");

  player.LogIn();
  player.WaitFor("Game Account Binding");
  player.Settle();
  player.Picture("account-bind");
  player.Lose("game/account/bind");
  player.Tap("account_yes");
  // A bind that did not go through leaves the guest as it was; logInAnew checks that its token is
  // still there.
  player.Confirm("Binding failed");
  logInAnew();
  // Done, though its answer is lost.
  player.Server().Misbehave({.path = "platform/game/account/bind", .cut = true});
  // The server has bound the guest but the game hears no answer. It has to find out that the bind
  // took effect and report success, with the same account as before; only now may the guest's
  // token go.
  player.Confirm("Game Account Binding", "account_yes");
  player.WaitFor("Binding Successful");
  EXPECT_EQ(player.Client().GameAccountId, guest);
  EXPECT_EQ(player.Kept(Keys::LocalGuestToken), "");
  player.Confirm("Binding Successful");
  player.WaitForTitle();
}

TEST(AccountScreens, ABindThatCannotBeCheckedKeepsTheGuest) {
  Member player;
  player.ExpectError("登入流異常");
  // Login goes on to make a guest here. When that is lost the login fails as a whole, and the next
  // one tries again.
  player.Lose("game/guest/create");
  player.LogIn();
  player.Confirm("Operation failed");
  // This time the guest is made and only its binding is lost. It stays on the device, so the login
  // after that finds a guest and asks whether to bind it.
  player.Lose("game/account/bind");
  player.LogIn();
  player.Confirm("Operation failed");
  player.LogIn();
  player.WaitFor("Game Account Binding");
  // With the restore lost, the game cannot learn whether the bind took effect. It must report a
  // failure and keep the guest's token, because giving it up could cost the player the guest.
  player.Lose("game/account/restore");
  player.Confirm("Game Account Binding", "account_yes");
  player.Confirm("Binding failed");
  const std::string guest = player.Client().LocalGameAccountId;
  EXPECT_NE(player.Kept(Keys::LocalGuestToken), "");
  player.ComeAgain();
  // Once the server answers again, the account turns out to be joined to that same guest.
  EXPECT_EQ(player.Client().GameAccountId, guest);
}

TEST(AccountScreens, BeginningAnewLeavesTheGuest) {
  Member player;
  const std::string guest = player.HaveGuest();
  // Choosing no begins with a preregistration. If that is lost, nothing is decided, and the
  // question comes again at the next login.
  player.Lose("game/account/preregister");
  player.LogIn();
  player.Confirm("Game Account Binding", "account_no");
  player.Confirm("Operation failed");
  player.Tap("account_logout");
  player.Confirm("Logout Successful");
  player.LogIn();
  player.Confirm("Game Account Binding", "account_no");
  player.WaitFor("New Account Created");
  EXPECT_NE(player.Client().GameAccountId, guest);
  // The new account is in use, while the guest is still remembered on the device under its old id.
  EXPECT_EQ(player.Client().LocalGameAccountId, guest);
}

TEST(AccountScreens, ATokenIsRenewedOnceAndARevokedOneSignsOut) {
  Member player;
  player.ExpectError("[InitSDK] 同步資料失敗");
  player.LogIn();
  player.WaitForTitle();
  const std::string first = player.Kept(Keys::AccessToken);
  // The access token has run out for the server while the game still holds it. The game has to
  // renew it and go on to the dashboard without a new login.
  ChangeTokens(player, "access", "ends", 0);
  player.ComeAgain();
  EXPECT_TRUE(player.Sees("dashboard"));
  EXPECT_EQ(player.Count("auth/refresh"), 1);
  EXPECT_NE(player.Kept(Keys::AccessToken), first);

  // Refused again after the renewal: one repetition, and no more.
  const int asked = player.Count("auth/me");
  // A count of -1 refuses every request until Behave is called, so the renewed token is refused
  // too.
  player.Server().Misbehave({.path = "platform/auth/me", .times = -1, .status = 401});
  // The lambda captures nothing: it is a temporary and gone before the routine ends, so captures
  // could not be used after the first wait.
  StartRoutine([]() -> Routine { co_await SDK::Instance().GetMeAsync(); }());
  player.WaitUntil([&] { return player.Count("auth/me") == asked + 2; }, "repetition");
  // A wrong third request would come after the second, so two more seconds are given for it to
  // show. The count must still be asked + 2, the request and its repetition, with one renewal
  // between them.
  player.Wait(2);
  EXPECT_EQ(player.Count("auth/me"), asked + 2);
  EXPECT_EQ(player.Count("auth/refresh"), 2);
  // Ends the refusals, which would otherwise spoil the next step as well.
  player.Server().Behave();

  ChangeTokens(player, "access", "ends", 0);
  // With the access token run out and the refresh token revoked there is nothing left to renew
  // with. The player is told, the tokens are cleared, and a new login works.
  ChangeTokens(player, "refresh", "kind", "revoked");
  player.ComeAgain();
  player.Confirm("Session has been revoked");
  EXPECT_EQ(player.Kept(Keys::RefreshToken), "");
  player.LogIn();
  player.WaitForTitle();
}

TEST(AccountScreens, OtherPeoplesPagesAreFailuresAndStayOutOfTheLog) {
  Logbook log;
  Member player;
  player.ExpectError("[SDK Error]");
  player.ExpectError("登入流異常");
  player.Client().SetEnvironment(VuzevaZovazidu::SDK::SDKEnvironment::Dev);
  // A page that is not the server's own must count as a failure under either status, and its text
  // must not reach the log.
  for (int status : {0, 502}) {
    player.Server().Misbehave({.path = "platform/auth/login", .status = status, .nonsense = true});
    player.LogIn();
    player.Confirm("Operation failed");
  }
  EXPECT_FALSE(Has(log.text, "hotel")) << log.text;
  // One lost guest login is reported and does no lasting harm: the next tap succeeds.
  player.Lose("game/guest/login");
  player.Tap("account_guest");
  player.Confirm("Guest mode failed");
  player.Tap("account_guest");
  player.Confirm("Guest Login Successful");
  player.WaitForTitle();
}

TEST(WebLogin, OnlyTheRightLinkIsBelieved) {
  Logbook log;
  Member player;
  player.ExpectError("SOCIAL_LOGIN_FAILED");
  player.Tap("account_web");
  // The way back is percent-encoded inside the address. The platform is empty because no provider
  // was chosen. The state is read from this same address, so the check is of the address's form
  // and not of the state's value.
  EXPECT_EQ(player.Opened().back(), player.Site() +
                                        "login.html?redirect_uri=ninebells%3A%2F%2Fauth&lang=en"
                                        "&platform=&state=" +
                                        StateOf(player));
  player.Picture("account-web-login");
  player.Tap("account_cancel");
  player.Confirm("Web login has been cancelled.");

  // The @ is replaced by the right state below. The first link has a wrong state, so its own
  // message is not shown. The second is recognised in spite of its capitals and extra slash, and
  // its description is decoded to Not today. The third brings no token. The fourth brings one that
  // the server does not know.
  const std::pair<std::string, const char*> refused[] = {
      {"ninebells://auth?state=other&error=Send+me+money", "does not match"},
      {"NINEBELLS:///Auth?state=@&error=no&error_description=Not%20today", "Not today"},
      {"ninebells://auth?state=@&provider=google", "response is invalid"},
      {"ninebells://auth?state=@&provider_type=apple&token=forged", "Social login failed"}};
  for (const auto& [link, words] : refused) {
    player.Tap("account_web");
    // Links with another form or another place are taken in but do not belong to the login, so it
    // must go on waiting and not end with their error.
    for (const char* other : {"ninebells:/auth?error=x", "ninebells://shop?error=x"}) {
      ASSERT_TRUE(LinkInbox::HandOver(other));
    }
    player.Wait(0.1f);
    ASSERT_TRUE(player.Client().IsWebLoginInProgress());
    // The state is read anew in each round, since each tap opens a page of its own.
    ASSERT_TRUE(LinkInbox::HandOver(ReplaceAll(link, "@", StateOf(player))));
    player.Confirm(words);
    EXPECT_FALSE(player.Client().IsLoggedIn());
  }

  player.Tap("account_web");
  const std::string link = UseLoginPage(player, "email=yun%40harbour.example&password=Lantern-9");
  ASSERT_TRUE(LinkInbox::HandOver(link));
  player.WaitForTitle();
  // The token that came with the link is the one kept. Neither it nor the link may be found in the
  // log.
  EXPECT_EQ(player.Kept(Keys::AccessToken), SDK::ExtractQueryParameter(link, "access_token"));
  EXPECT_FALSE(Has(log.text, player.Kept(Keys::AccessToken)) || Has(log.text, "://auth"));
  // The login page must not offer its form when it is asked to lead back to a foreign address.
  EXPECT_FALSE(
      Has(player.Fetch(player.Site() + "login.html?redirect_uri=https://else.example"), "<form"));
}

TEST(WebLogin, EachProviderVouchesWithAnIdentityToken) {
  Visitor player;
  player.Tap("agree");
  // The same name is used with both providers, and each must lead to its own address on the
  // dashboard. The logout at the end of a round makes the login buttons available for the next.
  for (const std::string provider : {"google", "apple"}) {
    player.Tap("account_" + provider);
    EXPECT_EQ(SDK::ExtractQueryParameter(player.Opened().back(), "platform"), provider);
    ASSERT_TRUE(LinkInbox::HandOver(UseLoginPage(player, "name=wenna&platform=" + provider)));
    player.WaitForTitle();
    player.ComeAgain();
    EXPECT_TRUE(player.Sees("wenna@" + provider + ".example"));
    player.Tap("account_logout");
    player.Confirm("Logout Successful");
  }
}

}  // namespace
