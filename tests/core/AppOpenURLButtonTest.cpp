/*
 * Clicks a button with various addresses and compares the pages that reached a recording browser,
 * which takes the place of the device's own.
 */
#include "core/CoreTest.h"
#include "core/components/AppOpenURLButton.h"
#include "core/settings/ConfigStringData.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/objects/Object.h"

namespace {
struct BrowserForTests : SystemBrowser {
  bool OpenPage(const std::string& address) override {
    opened.push_back(address);
    return true;
  }
  std::vector<std::string> opened;
};
using AppOpenURLButtonTest = CoreTest;
}  // namespace

TEST_F(AppOpenURLButtonTest, OpensWebPagesAndNothingElse) {
  auto browser = std::make_shared<BrowserForTests>();
  Device::Current().browser = browser;
  ConfigStringData::GetInstance().SetDataInfo(
      R"([{"key":"help","content":"https://help.example/"}])");
  auto& button = Object::Create("button").Add<AppOpenURLButton>();
  // Only two of the seven get through: the plain https address, and "#help", which is looked up in
  // the configuration. "#none" has no entry there, and the last address has a space in it.
  for (const char* url : {"", "https://a.example/", "#help", "#none", "file:///etc/passwd",
                          "--version", "https://a.example/ x"}) {
    button.url = url;
    button.OnClk();
  }
  EXPECT_EQ(browser->opened,
            (std::vector<std::string>{"https://a.example/", "https://help.example/"}));
  // The device is shared, so the recording browser must not stay behind.
  Device::Reset();
}
