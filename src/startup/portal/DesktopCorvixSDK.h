// The portal's kit on a desktop: asks the local server's portal, and remembers on this device who
// signed in. One name is enough; nobody else's account can be meant.
#pragma once

#include "startup/portal/CorvixSDK.h"

class DesktopCorvixSDK : public CorvixSDK {
 public:
  void Login(LoginSuccess success, Failure failure) override;
  void Login(const std::string& name, const std::string& password, LoginSuccess success,
             Failure failure) override;
  void RefreshAccessToken(LoginSuccess success, Failure failure) override;
  void GetProfile(PeopleSuccess success, Failure failure) override;
  bool HasLoginPanel() const override;

 private:
  void Ask(const std::string& page, Json question, LoginSuccess success, Failure failure);
};
