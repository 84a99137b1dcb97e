// The one way to the portal: hands every call to the strategy of this edition.
#pragma once

#include <memory>

#include "startup/portal/IPlatformSDKStrategy.h"

// Passes each call on to the one strategy object that Strategy() returns, so callers need not know
// which edition's portal answers them. Nothing about the player is kept here: what is known of the
// sign-in lies in the strategy. Requests that take time hand over their callback by move, while
// the questions further down give their answer as a return value. Any of these calls, even a plain
// question, can be the one that creates the strategy.
class PlatformSDKManager {
 public:
  using Callback = IPlatformSDKStrategy::Callback;

  // Made at the first call; it keeps the sign-in for the life of the process.
  static IPlatformSDKStrategy& Strategy();
  // For tests and other editions.
  static void UseStrategy(std::unique_ptr<IPlatformSDKStrategy> strategy);

  // The sign-in scene waits for done before it goes on: an empty string counts as success there,
  // and other text is shown to the player with a button to try again.
  static void Initialize(Callback done) { Strategy().Initialize(std::move(done)); }
  static void OpenLoginPage(Callback done) { Strategy().OpenLoginPage(std::move(done)); }
  static void OpenMemberCenterPage(Callback done) {
    Strategy().OpenMemberCenterPage(std::move(done));
  }
  static void OpenBindingPage(Callback done) { Strategy().OpenBindingPage(std::move(done)); }
  static void OpenTakeoverPage(Callback done) { Strategy().OpenTakeoverPage(std::move(done)); }
  static void RefreshToken(Callback done) { Strategy().RefreshToken(std::move(done)); }
  static void Logout(Callback done) { Strategy().Logout(std::move(done)); }
  static void GetAnnouncementUrls(const std::string& language,
                                  IPlatformSDKStrategy::UrlsCallback done) {
    Strategy().GetAnnouncementUrls(language, std::move(done));
  }

  // Asked by the sign-in scene after Initialize has reported no error; the next scene loads only
  // if this is true.
  static bool IsLogin() { return Strategy().IsLogin(); }
  static bool IsGuest() { return Strategy().IsGuest(); }
  static bool IsTakeOver() { return Strategy().IsTakeOver(); }
  static void SetTakeOver(bool isTakeOver) { Strategy().SetTakeOver(isTakeOver); }
  static bool CanTakeOver() { return Strategy().CanTakeOver(); }
  static bool CanLogout() { return Strategy().CanLogout(); }
  static bool CanOpenMemberCenter() { return Strategy().CanOpenMemberCenter(); }
  static bool CanDisplayTakeOverButton() { return Strategy().CanDisplayTakeOverButton(); }
  static std::string GetGameAccount() { return Strategy().GetGameAccount(); }
  static std::string GetToken() { return Strategy().GetToken(); }
  static IPlatformSDKStrategy::Parameters GetPlatformAPIParam() {
    return Strategy().GetPlatformAPIParam();
  }
  static OrderedMap<std::string, std::string> GetSDKAPIHeader() {
    return Strategy().GetSDKAPIHeader();
  }
};
