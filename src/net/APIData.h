// What the game server answers to requests about the session, the account and the system. The
// replies of other features stand beside their records; all of them begin with APIData::Response.
#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Fields.h"

namespace APIData {

struct Response {
  // Below 0: a failure, by the server's number or one of ServerAPI::ERROR.
  int errorCode = 0;
  // What the server says about a failure, for LanguageLoader::ProcessString.
  std::string result;
  // The player has to sign in again.
  bool reLogin = false;
  // Seconds before the same may be asked again.
  int cdTimeSec = 0;

  // The moment of the reply, which sets the clock as it is read.
  void SetTimeTicks(int64_t milliseconds);
  int64_t GetTimeTicks() const { return 0; }

  FIELDS(Response, void, errorCode, result, reLogin, cdTimeSec,
         (timeTicks, GetTimeTicks, SetTimeTicks))
};

// Where the content lies, and which version of the client the server expects.
struct ClientInfo : Response {
  // With the content server's domain in its place.
  std::string fileurl() const;
  std::string cdnurl() const;
  std::string GetCDNDomain() const;
  const std::string& storeURL() const { return storeURL_Corvina_NORMAL; }

  std::string CDNDomain;
  std::string game_server_version;
  std::string storeURL_Corvina_NORMAL;

 private:
  const std::string& RawFileUrl() const { return fileurl_; }
  const std::string& RawCdnUrl() const { return cdnurl_; }
  void SetFileUrl(std::string address) { fileurl_ = std::move(address); }
  void SetCdnUrl(std::string address) { cdnurl_ = std::move(address); }
  std::string fileurl_, cdnurl_;

  FIELDS(ClientInfo, Response, CDNDomain, (fileurl, RawFileUrl, SetFileUrl),
         (cdnurl, RawCdnUrl, SetCdnUrl), game_server_version, storeURL_Corvina_NORMAL)
};

// The number under which the player may ask for help.
struct SDKFailedWarningResult : Response {
  std::string case_number;
  FIELDS(SDKFailedWarningResult, Response, case_number)
};

// The identity that was taken over.
struct UseTransferResult : Response {
  std::string seqID, publicID;
  FIELDS(UseTransferResult, Response, seqID, publicID)
};

struct GetTraansferResult : Response {
  std::string transferID;
  FIELDS(GetTraansferResult, Response, transferID)
};

// Notices, as OshiraseData reads them.
struct WebviewContentResult : Response {
  std::string webcontent;
  FIELDS(WebviewContentResult, Response, webcontent)
};

struct CaptchaResult : Response {
  enum State { Wrong = 0, Passed = 1 };  // anything else: the puzzle is out of date
  int state = Wrong;
  std::string token;
  FIELDS(CaptchaResult, Response, state, token)
};

}  // namespace APIData
