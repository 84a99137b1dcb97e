// The first scenes of the other editions, and the browser edition's web view.
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/packages/Package.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/Json.h"
#include "engine/widgets/Camera.h"
#include "player/Player.h"
#include "startup/editions/OstraSDKLogin.h"
#include "startup/editions/UITollenGamesSDKController.h"
#include "startup/portal/PlatformSDKManager.h"
#include "startup/web/WebViewForWebGL.h"

namespace {

// Starts the game in other edition scenes and drives it as a player would, through taps and waits.
// Where an edition talks to something outside the game, a test puts its own hook there: a portal
// that answers on command, a scene source that alters an asset, or a script sink that collects
// what is sent to the page. These hooks are shared by the whole process, so each is set after the
// player exists.
TEST(Editions, OstraAndQuillonGoStraightToTheTitle) {
  for (const std::string scene : {"0_Ostra", "0_Quillon"}) {
    Player player({.scene = scene});
    player.WaitFor("title_start", 40);
    player.Picture("edition-" + scene);
  }
}

// Keeps each callback instead of answering it, so the test decides when the portal replies and
// with what. The text passed back is an error; an empty one means none, and then isLogin decides
// the outcome.
struct SlowPortal : IPlatformSDKStrategy {
  void Initialize(Callback done) override { asked.push_back(std::move(done)); }
  bool IsLogin() const override { return isLogin; }
  std::vector<Callback> asked;
  bool isLogin = false;
};

TEST(Editions, OstrasSignInCanBeTriedAgain) {
  Player player({.scene = "0_Ostra"});
  player.ExpectError("[OSTRA LOGIN]");
  const auto scene = LoadAsset<TemplateAsset>("scenes/0_Ostra");
  // Runs whenever a scene is looked up and empties the next scene in the loaded asset, before an
  // object is made from it. The static pointer keeps the last asset alive, since only a raw
  // pointer goes back.
  SceneManager::SetSource([&](const std::string& name) -> Object* {
    scene->Original().GetInChildren<OstraSDKLogin>(true)->nextSceneName = "";
    static std::shared_ptr<TemplateAsset> other;
    other = name == "0_Ostra" ? scene : LoadAsset<TemplateAsset>("scenes/" + name);
    return &other->Original();
  });
  player.WaitFor("ostra_signIn");
  EXPECT_FALSE(player.Sees("drawer"));
  OstraSDKLogin& login = *player.Find("ostra")->Get<OstraSDKLogin>();
  login.nextSceneName = "0_Title";
  PlatformSDKManager::UseStrategy(std::make_unique<SlowPortal>());
  auto& portal = static_cast<SlowPortal&>(PlatformSDKManager::Strategy());

  player.Tap("ostra_signIn");
  // A second start while the first is unanswered must not ask the portal again, hence the single
  // callback below.
  login.StartLoginFlow();
  EXPECT_TRUE(player.Sees("Ostra SDK initialize..."));
  ASSERT_EQ(portal.asked.size(), 1u);
  portal.asked.back()("The platform is closed.");
  player.WaitFor("The platform is closed.");
  player.Picture("ostra-failed");
  player.Tap("ostra_signIn");
  // No error, yet isLogin is still false, so this counts as a failed login too.
  portal.asked.back()("");
  player.WaitFor("Login failed.");
  player.Tap("ostra_signIn");
  portal.isLogin = true;
  portal.asked.back()("");
  player.WaitFor("ostra_ok");
  EXPECT_TRUE(player.Sees("a good place for sound"));
  player.Picture("ostra-sound");
  player.Tap("ostra_ok");
  player.WaitUntil([] { return SceneManager::Find("0_Title"); }, "title");
}

TEST(Editions, TheBridgeDestroysItselfWhereItIsNotWanted) {
  Player player({.scene = "0_Quillon"});
  const Ref<Object> object = Object::Create("bridge");
  object->Add<UITollenGamesSDKController>();
  // The Ref turns false once its object is gone, so adding the component was enough to destroy it.
  EXPECT_FALSE(object);
}

TEST(Editions, TheHostingPageIsToldWhatToShowAndWhere) {
  Player player({.scene = "0_Quillon"});
  player.WaitFor("title_start", 40);
  std::vector<std::string> scripts;
  Device::Current().evaluateScript = [&](const std::string& script) { scripts.push_back(script); };
  Object& root = *player.Find("title");
  Object& area = Object::Create("area", &root);
  area.SetSize({960, 540});

  WebViewForWebGL& view = WebViewForWebGL::GetInstance();
  // The address contains a quote and a bracket, so it stays one argument only if it is escaped on
  // the way into the script.
  view.ShowURL("https://harbour.example/\");alert(1);//", area, *root.Get<Camera>());
  view.SetVisibility(false);
  area.SetPosition({480, 270, 0});
  view.RefreshSize();
  Device::Current().evaluateScript = {};

  ASSERT_EQ(scripts.size(), 3u);
  ASSERT_TRUE(scripts[0].starts_with("ShowURL(") && scripts[0].ends_with(",25,25,50,50)"))
      << scripts[0];
  // Cuts off the 8 characters of "ShowURL(" and the closing bracket, which leaves a list that
  // parses as JSON.
  const Json arguments = Json::Parse("[" + scripts[0].substr(8, scripts[0].size() - 9) + "]");
  EXPECT_EQ(arguments.Size(), 5u);
  EXPECT_TRUE(arguments.At(0).ToText().starts_with("https://harbour.example/\");alert(1);//"));
  EXPECT_EQ(scripts[1], "SetVisibility_ForWebGL(\"False\")");
  // The numbers are percentages: left, top, width, height. An area 960 wide fills 50, and moving
  // it by 480 and 270 adds 25 to the left and takes 25 from the top.
  EXPECT_EQ(scripts[2], "SetMargins_ForWebGL(50,0,50,50)");
}

}  // namespace
