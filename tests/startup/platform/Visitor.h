// A player of the edition with the account platform, who has a browser.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/files/KeyValueStore.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/values/Json.h"
#include "engine/web/WebRequest.h"
#include "engine/widgets/InputField.h"
#include "player/Player.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

class Visitor : public Player {
 public:
  static constexpr const char* kEmail = "yun@harbour.example";
  static constexpr const char* kPassword = "Lantern-9";

  Visitor() : Player({.scene = "0_Account"}) { Arrive(); }

  static auto& Client() { return VuzevaZovazidu::SDK::VuzevaZovaziduSDK::Instance(); }
  static std::string Kept(std::string_view key) {
    return Device::Current().protectedStore->GetText(key);
  }
  const std::vector<std::string>& Opened() const { return browser_->opened; }
  int Count(const std::string& endpoint) {
    return static_cast<int>(std::ranges::count(Server().Asked(), "platform/" + endpoint));
  }
  // The next requests to that endpoint are not carried out, and bring nothing back.
  void Lose(const std::string& endpoint, int times = 1) {
    Server().Misbehave({.path = "platform/" + endpoint, .times = times, .status = 502});
  }

  void ComeAgain() {
    StartAgain();
    Arrive();
  }
  void Fill(std::string_view field, std::string_view text) {
    Find(field)->Get<InputField>()->SetText("");
    Tap(field);
    Type(text);
  }
  // Waits for the box with these words, and answers it.
  void Confirm(std::string_view words, std::string_view button = "account_ok") {
    WaitFor(words);
    Settle();
    Tap(button);
  }
  void WaitForTitle() {
    WaitUntil([] { return SceneManager::Find("0_Title"); }, "title");
  }

  // What the platform answers a request that is not the game's; a GET where there is no body.
  std::string Fetch(const std::string& address, const std::string& body = "",
                    const char* type = "application/json") {
    WebRequest web = body.empty() ? WebRequest::Get(address) : WebRequest::Post(address, body);
    web.SetHeader("Content-Type", type);
    web.Send();
    WaitUntil([&] { return web.IsDone(); }, "answer");
    return web.Body();
  }
  std::string Site() { return Server().Address() + "platform/"; }
  void HaveAccount() {
    Fetch(Site() + "auth/register",
          Json::Object({{"email", kEmail}, {"password", kPassword}, {"display_name", "[b]Yun"}})
              .Write());
  }
  void LogIn(std::string_view password = kPassword) {
    Fill("email", kEmail);
    Fill("password", password);
    Tap("account_login");
  }
  // Plays as a guest once, and is back at the login. Answers the guest's id.
  std::string HaveGuest() {
    Tap("account_guest");
    WaitFor("Guest Login Successful");
    ComeAgain();
    return Client().LocalGameAccountId;
  }

 private:
  struct Browser : SystemBrowser {
    bool OpenPage(const std::string& address) override {
      opened.push_back(address);
      return true;
    }
    std::vector<std::string> opened;
  };

  void Arrive() {
    Device::Current().browser = browser_;
    Device::Current().language = SystemLanguage::Unknown;
    WaitUntil([&] { return Sees("login") || Sees("dashboard"); }, "account screen");
    Settle();
  }

  std::shared_ptr<Browser> browser_ = std::make_shared<Browser>();
};

// One who has an account on the platform, and has ticked the treaty.
class Member : public Visitor {
 public:
  Member() {
    HaveAccount();
    Tap("agree");
  }
};
