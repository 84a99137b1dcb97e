// What the editions for other portals keep of a sign-in, and are set up with. Their strategies are
// not part of this edition; its own record is CorvinaData.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct OstraData {
  bool m_isGuest = false, m_isTakeOver = false;
  std::string m_gameAccount, m_Token;
  bool m_isSandbox = false;
  std::string m_gamesId, m_viewerId;
};

struct BrioData {
  bool m_isGuest = true, m_isTakeOver = false;
  std::string m_gameAccount, m_Token;
};

struct OrvelData : BrioData {};

// The keys are supplied to a build for that portal, and stand in no template.
struct OstraPlatformConfigSO {
  bool useSandbox = false;
  std::string appId, consumerKey, consumerSecret, GameName, OauthSignaturePublicKey;
  int webViewTimeoutMillis = 10000;

  FIELDS(OstraPlatformConfigSO, void, useSandbox, appId, consumerKey, consumerSecret, GameName,
         OauthSignaturePublicKey, webViewTimeoutMillis)
};
