// What the game asks of the portal that it is published on. Each edition has one strategy; a class
// that overrides nothing is that of an edition without a portal.
//
// What takes time reports through a callback with one text: empty is success, all else is the
// message to show. The callback may be absent.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

class IPlatformSDKStrategy {
 public:
  using Callback = std::function<void(std::string error)>;
  using UrlsCallback = std::function<void(std::string error, std::vector<std::string> urls)>;
  virtual ~IPlatformSDKStrategy() = default;

  // ---- Signing in and out.
  virtual void Initialize(Callback done) { Report(done); }
  virtual void OpenLoginPage(Callback done) { Report(done); }
  virtual void RefreshToken(Callback done) { Report(done); }
  virtual void Logout(Callback done) { Report(done); }

  // ---- The portal's pages.
  virtual void OpenMemberCenterPage(Callback done) { Report(done); }
  // Binds a guest account to one of the portal.
  virtual void OpenBindingPage(Callback done);
  virtual void OpenTakeoverPage(Callback done) { Report(done); }
  virtual void GetAnnouncementUrls(const std::string& language, UrlsCallback done) {
    if (done) done("", {});
  }

  // ---- Who is signed in.
  virtual bool IsLogin() const { return false; }
  virtual bool IsGuest() const { return false; }
  // Whether the last sign-in at the game server took an account over.
  virtual bool IsTakeOver() const { return false; }
  virtual void SetTakeOver(bool isTakeOver) {}
  virtual std::string GetGameAccount() const { return ""; }
  virtual std::string GetToken() const { return ""; }

  // ---- Which buttons the screens offer.
  virtual bool CanTakeOver() const { return false; }
  virtual bool CanLogout() const { return false; }
  virtual bool CanOpenMemberCenter() const { return false; }
  virtual bool CanDisplayTakeOverButton() const { return true; }

  // ---- What requests to the game server carry. Parameters without a key are not sent.
  struct Parameters {
    std::string platformParamKey;
    Json values;
  };
  virtual Parameters GetPlatformAPIParam() const { return {}; }
  virtual OrderedMap<std::string, std::string> GetSDKAPIHeader() const { return {}; }

 protected:
  static void Report(const Callback& done, std::string error = "") {
    if (done) done(std::move(error));
  }
};

using DefaultStrategy = IPlatformSDKStrategy;
