// The portal of this edition. The sign-in scene's component (TollenCorvixSDK) holds the sign-in;
// this takes the account and a token from it and hands them to the game's requests. The portal
// offers no guests, no binding, no member centre, no take-over and no signing out inside the game.
#pragma once

#include "startup/portal/IPlatformSDKStrategy.h"

class TollenCorvixSDK;

struct CorvinaData {
  std::string m_gameAccount, m_token;
  bool m_isGuest = false, m_isTakeOver = false;
};

class CorvinaPlatformSDKStrategy : public IPlatformSDKStrategy {
 public:
  void Initialize(Callback done) override;
  void OpenLoginPage(Callback done) override { Initialize(std::move(done)); }
  void OpenMemberCenterPage(Callback done) override;
  void OpenBindingPage(Callback done) override;
  void OpenTakeoverPage(Callback done) override;
  void RefreshToken(Callback done) override;
  void Logout(Callback done) override;
  void GetAnnouncementUrls(const std::string& language, UrlsCallback done) override;

  bool IsLogin() const override { return !m_data.m_gameAccount.empty(); }
  bool IsTakeOver() const override { return m_data.m_isTakeOver; }
  void SetTakeOver(bool isTakeOver) override { m_data.m_isTakeOver = isTakeOver; }
  bool CanDisplayTakeOverButton() const override { return false; }
  std::string GetGameAccount() const override { return m_data.m_gameAccount; }
  std::string GetToken() const override { return m_data.m_token; }
  Parameters GetPlatformAPIParam() const override;
  OrderedMap<std::string, std::string> GetSDKAPIHeader() const override;

  // What the player reads of a failure at the portal.
  static std::string ParseCorvinaError(int64_t code, const std::string& message);

 private:
  // Null, and the reason told, while nobody is signed in.
  TollenCorvixSDK* CheckInitialized(const Callback& done) const;
  void CacheTokenFromSDK(Callback done);
  void TakeToken(const std::string& token, const Callback& done);

  CorvinaData m_data;
  bool m_isInitialComplete = false;
  // Of the component, when the record was filled: a later one may be another player's.
  int signIn_ = 0;
};
