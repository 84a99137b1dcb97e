// The portal's own development kit, as far as the game uses it. A phone's build puts the real one
// in place; a desktop has a stand-in that signs in whoever writes a name.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/Fields.h"

struct LoginAPI {
  struct LoginResult {
    std::string access_token, token_type, scope, refresh_token;
    int expires_in = 0;  // seconds
    int64_t member_id = 0;
    FIELDS(LoginResult, void, access_token, token_type, scope, refresh_token, expires_in, member_id)
  };
};

struct PeopleAPI {
  struct PeopleEntry {
    std::string id;
    FIELDS(PeopleEntry, void, id)
  };
  struct PeopleResult {
    std::vector<PeopleEntry> entry;
    FIELDS(PeopleResult, void, entry)
  };
};

class CorvixSDK {
 public:
  using Failure = std::function<void(int64_t code, std::string message)>;
  using LoginSuccess = std::function<void(LoginAPI::LoginResult result)>;
  using PeopleSuccess = std::function<void(PeopleAPI::PeopleResult result)>;
  virtual ~CorvixSDK() = default;

  // As whoever is signed in on this device already.
  virtual void Login(LoginSuccess success, Failure failure) = 0;
  virtual void Login(const std::string& name, const std::string& password, LoginSuccess success,
                     Failure failure) = 0;
  virtual void RefreshAccessToken(LoginSuccess success, Failure failure) = 0;
  virtual void GetProfile(PeopleSuccess success, Failure failure) = 0;
  // Whether a name and a password can be written in the game itself.
  virtual bool HasLoginPanel() const { return false; }

  static CorvixSDK& Current();
  static void Use(std::unique_ptr<CorvixSDK> sdk);
};
