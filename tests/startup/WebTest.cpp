// Web pages and the terms of use.
#include <gtest/gtest.h>

#include "core/CoreTest.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/device/WebView.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "startup/web/UserTreatyPanel.h"
#include "startup/web/WebViewPage.h"

namespace {

// Lives in the test and not in the view or browser, because those are handed over to the device
// and the game; the record can be read whatever becomes of them.
struct Seen {
  std::vector<std::string> pages, browsed;
  bool isVisible = false;
  int views = 0;
  std::function<void(std::string)> send;
};

struct View : WebView {
  // Counting in the constructor shows whether a second page reuses the view or makes a new one.
  explicit View(Seen& seen) : seen(seen) { ++seen.views; }
  void Load(const std::string& address) override { seen.pages.push_back(address); }
  void SetMargins(int, int, int, int) override {}
  void SetVisible(bool visible) override { seen.isVisible = visible; }
  Seen& seen;
};

struct Browser : SystemBrowser {
  explicit Browser(Seen& seen) : seen(seen) {}
  bool OpenPage(const std::string& address) override {
    seen.browsed.push_back(address);
    // Reports that the page was opened.
    return true;
  }
  Seen& seen;
};

struct WebTest : CoreTest {
  WebTest() {
    // The device is furnished before the objects are copied from the template, so they find this
    // browser and view. Both refer to members of the test, and the destructor resets the device.
    Device::Current().browser = std::make_shared<Browser>(seen);
    Device::Current().makeWebView = [this](std::function<void(std::string)> send) {
      // This is the page's way to speak to the game; a test calls it in the page's place.
      seen.send = std::move(send);
      return std::make_unique<View>(seen);
    };
    std::vector<TemplateProblem> problems;
    Object& hidden = ReadTemplate(Json::Parse(R"({"name": "top",
      "WebViewPage": {"webView": "frame"}, "children": [{"name": "frame", "WebViewFrame": {}},
      {"name": "treaty", "active": false, "children": [{"name": "tick", "Widget": {}}],
       "UserTreatyPanel": {"webViewPage": "/", "Checked": "treaty/tick"}}]})"),
                                  {}, problems);
    // An ASSERT cannot be used in a constructor because it returns a value, so the problems are
    // added as failures one by one.
    for (const auto& problem : problems) ADD_FAILURE() << problem.text;
    top = Object::Copy(hidden);
    hidden.Destroy();
  }
  ~WebTest() override { Device::Reset(); }

  Seen seen;
  Ref<Object> top;
};

TEST_F(WebTest, APageOpensInTheGameUnlessItsAddressAsksForTheBrowser) {
  auto* page = top->Get<WebViewPage>();
  int closed = 0;
  // The value no keeps the page in the game. The parameter itself is taken out and k=1 moves up
  // behind the question mark; the check looks at the beginning because more may follow.
  page->OpenWebview("", "https://a.example/x?openbrowser=no&k=1", [&] { ++closed; });
  ASSERT_EQ(seen.pages.size(), 1u);
  EXPECT_TRUE(seen.pages[0].starts_with("https://a.example/x?k=1")) << seen.pages[0];
  EXPECT_TRUE(seen.isVisible);
  // The rest of an address names the player.
  EXPECT_EQ(Logged("k=1"), 0);
  // The page's own message hides the view without calling the callback. CloseWebview further down
  // does call it, and closed is then 1 and not 2, so the first page's callback is not made up for
  // later.
  seen.send("backToHomePage");
  EXPECT_FALSE(seen.isVisible);
  EXPECT_EQ(closed, 0);

  page->OpenWebview("", "https://a.example/y", [&] { ++closed; });
  // The hidden view is used again.
  EXPECT_EQ(seen.views, 1);
  EXPECT_TRUE(seen.isVisible);
  page->CloseWebview();
  EXPECT_FALSE(seen.isVisible);
  EXPECT_EQ(closed, 1);

  page->OpenWebview("", "https://a.example/z?openbrowser=true", [&] { ++closed; });
  // Nothing stays open in the game when the browser takes the page, so the callback comes at once.
  // The view gets no third page.
  EXPECT_EQ(closed, 2);
  ASSERT_EQ(seen.browsed.size(), 1u);
  EXPECT_EQ(seen.browsed[0].find("openbrowser"), std::string::npos);
  EXPECT_EQ(seen.pages.size(), 2u);
}

TEST_F(WebTest, TheTermsAreAgreedToOnlyWithTheBoxTicked) {
  auto* treaty = top->Find("treaty")->Get<UserTreatyPanel>();
  int agreed = 0, refused = 0;
  treaty->Open([&](Object&) { ++agreed; }, [&](Object&) { ++refused; });
  EXPECT_FALSE(treaty->AgreeTreaty());
  // Without the tick OK does nothing: no callback runs and the panel stays open. With the tick the
  // same call agrees and closes it.
  treaty->OnOkCallback();
  EXPECT_EQ(agreed, 0);
  EXPECT_TRUE(treaty->IsActive());
  treaty->SetCheckBox();
  treaty->OnOkCallback();
  EXPECT_EQ(agreed, 1);
  EXPECT_FALSE(treaty->IsActive());

  // The next time it has to be ticked anew.
  treaty->Open([&](Object&) { ++agreed; }, [&](Object&) { ++refused; });
  EXPECT_FALSE(treaty->AgreeTreaty());
  // Refusing needs no tick and calls the second callback alone.
  treaty->OnNoCallback();
  EXPECT_EQ(agreed, 1);
  EXPECT_EQ(refused, 1);
}

}  // namespace
