/*
 * Checks the small helpers that the core shares: tags in texts, web addresses, versions, numbers,
 * searches among objects, delayed calls, the fading curtain and icon decorations. The fixture sets
 * captions and answers the core's ports itself, so that names and players come from the test;
 * single tests replace a port or change the player midway. What takes time is driven by hand, with
 * FrameLoop::Step for routines and a fixed Clock for the timing log.
 */
#include "core/CoreTest.h"
#include "core/PackageForTests.h"
#include "core/settings/SystemConfig.h"
#include "core/utilities/IconDecorator.h"
#include "core/utilities/MiscUtilities.h"
#include "core/utilities/TransformOffset.h"
#include "engine/objects/Scene.h"
#include "engine/packages/Package.h"
#include "engine/particles/ParticleEffect.h"
#include "engine/values/Color.h"
#include "engine/widgets/Sprite.h"

using namespace MiscUtilities;

namespace {
class MiscUtilitiesTest : public CoreTest {
 protected:
  MiscUtilitiesTest() {
    UseCaptions(R"({"eventmode_maleTitle":{"en":"Captain"},"eventmode_femaleTitle":{"en":"Lady"},
                    "town":{"en":"Ninebells"}})");
    CorePorts& ports = CorePorts::Current();
    // The port reads the member at each call, so a test can rename or remove the player after
    // this.
    ports.player = [this] { return player; };
    ports.eventName = [this] { return player ? player->name : ""; };
    ports.nickName = [](std::string key) { return key == "3" ? "Bee" : ""; };
    ports.areaName = [](int area) { return area == 1 ? CorePorts::Name("Quay") : std::nullopt; };
    ports.questName = [](int area, int quest) {
      return CorePorts::Name(std::to_string(area) + "-" + std::to_string(quest));
    };
    ports.cardName = [](int card) { return card == 12 ? CorePorts::Name("Kaia") : std::nullopt; };
  }

  // The last value chooses the title: true leads to eventmode_maleTitle, "Captain".
  std::optional<CorePorts::Player> player{{"u1", "p1", "Rin", true}};
};
}  // namespace

TEST_F(MiscUtilitiesTest, PutsNamesIntoTexts) {
  // A tag that cannot be filled stays as it was written: area 9999 has no name, "x" is no number
  // and questName_1 lacks its quest. Two tags have a substitute instead: an unknown nickname
  // becomes the player's own name, and an unknown key is shown in quotes. The spelling qusetName
  // is read as well.
  const std::pair<const char*, const char*> cases[] = {
      {"Hello <name>, <title>", "Hello Rin, Captain"},
      {"<NAME> 1 < 2 <b>bold</b>", "<NAME> 1 < 2 <b>bold</b>"},
      {"a <<name>> b", "a <Rin> b"},
      {"<nickname_3> <nickname_4>", "Bee Rin"},
      {"<areaName_1> <areaName_9999> <areaName_x>", "Quay <areaName_9999> <areaName_x>"},
      {"<questName_1_2><qusetName_3_4><questName_1>", "1-23-4<questName_1>"},
      {"<CARDNAME_12>", "Kaia"},
      {"<key_town>, <key_none>, <key_open", "Ninebells, \"none\", <key_open"},
      {"", ""},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(RegText(text), shown) << text;
  // What a player chose for a name is never read as a tag.
  player->name = "<key_town>$0";
  // Many regex libraries read $0 in a replacement as the whole match, so the name has to go in
  // literally.
  EXPECT_EQ(RegText("<name>"), "<key_town>$0");
}

TEST_F(MiscUtilitiesTest, KnowsTheNameThatIsBeingChosen) {
  player->name.clear();
  // An empty name leaves the tag in place until the enteredName port offers one.
  EXPECT_EQ(RegText("<title> <name>"), "Captain <name>");
  CorePorts::Current().enteredName = [] { return "Ri"; };
  EXPECT_EQ(RegText("<title> <name>"), "Captain Ri");
  player.reset();
  // Without a player there is no title to choose, but the entered name does not depend on one.
  EXPECT_EQ(RegText("<title> <name>"), "<title> Ri");
}

TEST_F(MiscUtilitiesTest, TellsWebPagesWhoIsPlaying) {
  SystemConfig::Reset();
  CorePorts::Current().deviceID = [] { return "0123456789"; };
  std::string url = AppendNeededURL("https://a.example/x?server=mine");
  // The address brings its own server parameter, which is kept, and the list goes on with port.
  EXPECT_TRUE(url.starts_with("https://a.example/x?server=mine&port="));
  // Only the first eight characters of the device ID are passed on.
  EXPECT_NE(url.find("&uid=u1&publicid=p1&im=01234567&lang=en&symbol="), std::string::npos);
  EXPECT_TRUE(url.ends_with("&isAdult=0"));
  EXPECT_TRUE(AppendNeededURL("https://a.example/?").starts_with("https://a.example/?server="));
  EXPECT_EQ(AppendNeededURL(""), "");
  EXPECT_EQ(WithoutQuery(url), "https://a.example/x");
}

TEST_F(MiscUtilitiesTest, RebuildsAddresses) {
  // Rebuilding drops openbrowser and the fragment, keeps the first of two equal names and writes
  // each value anew. For example a%26b%3d1+2 is read as "a&b=1 2" and written as a%26b=1%202: the
  // & must stay encoded, or it would begin another parameter.
  const std::pair<const char*, const char*> cases[] = {
      {"https://a.example/x?b=1&openbrowser=true&c=#top", "https://a.example/x?b=1&c="},
      {"https://a.example:80/x?next=a%26b%3d1+2", "https://a.example:80/x?next=a%26b=1%202"},
      {"https://a.example/x?n=%25zz&&n=2", "https://a.example/x?n=%25zz"},
      {"https://a.example", "https://a.example"},
      {"no address?a=1", "no address?a=1"},
      {"", ""},
  };
  for (const auto& [url, rebuilt] : cases) EXPECT_EQ(RebuildURL(url), rebuilt);
  // Only "no address" is logged. The empty text comes back without an error.
  EXPECT_EQ(Logged("[RebuildURL] Parser Uri Error: "), 1);
  // Parameters given by the caller go first and replace those of the same name, so b=2 is gone.
  EXPECT_EQ(RebuildURL("https://a.example/?a=1&b=2", {{"b", "mine"}}),
            "https://a.example/?b=mine&a=1");

  int calls = 0;
  ProcessingURL("https://a.example/?openbrowser=true&t=a%26b",
                [&](std::string url, auto parameters) {
                  ++calls;
                  // openbrowser is taken out of the address but still handed over among the
                  // parameters, whose values are decoded.
                  EXPECT_EQ(url, "https://a.example/?t=a%26b");
                  EXPECT_EQ(parameters.Get("openbrowser"), "true");
                  EXPECT_EQ(parameters.Get("t"), "a&b");
                });
  ProcessingURL(
      "", [&](std::string url, auto parameters) { calls += url.empty() && parameters.empty(); });
  ProcessingURL("//", [&](std::string url, auto) { calls += url == "//"; });
  // One for each callback, so unreadable and empty addresses are passed on as well.
  EXPECT_EQ(calls, 3);
}

TEST_F(MiscUtilitiesTest, FindsTheAddressForTheLanguage) {
  std::string url;
  EXPECT_TRUE(IsWebviewURL("https://a.example", url));
  EXPECT_EQ(url, "https://a.example");
  EXPECT_TRUE(IsWebviewURL(R"({"en":"https://en.example","ja":"https://ja.example"})", url));
  EXPECT_EQ(url, "https://en.example");
  // None of these holds a web address for English: "OpenShop" is no address, and the others lack
  // the language or cannot be read.
  for (const char* text : {"", "{}", R"({"en":"OpenShop"})", R"({"type":4})", "{broken"}) {
    EXPECT_FALSE(IsWebviewURL(text, url)) << text;
  }
}

TEST_F(MiscUtilitiesTest, ComparesVersionsByTheirNumbers) {
  std::string client = SystemConfig::instance().global().Get("game_version");
  // The type is the client's place relative to the server: -1 older, 0 equal, 1 newer.
  auto is = [](std::string server, int type) {
    CorePorts::Current().gameServerVersion = [server] { return server; };
    return CheckClientVersionIs({type});
  };
  EXPECT_TRUE(is("99.0", -1));
  EXPECT_FALSE(is("99.0", 1));
  EXPECT_TRUE(is("0.0.0", 1));
  EXPECT_TRUE(is(client, 0));
  EXPECT_FALSE(is(client, -1));
}

TEST_F(MiscUtilitiesTest, WritesTimesNumbersAndColours) {
  EXPECT_EQ(ShowRestTime(DateTime(2024, 4, 3, 9, 5)), "09:05");
  EXPECT_EQ(ShowRestTime(DateTime(2023, 9, 5, 9, 5)), "9/5");
  // Ten is written without a leading one, a hundred with it, and zero gives no text at all.
  const std::pair<int, const char*> numbers[] = {{0, ""},       {1, "壹"},      {10, "拾"},
                                                 {12, "拾貳"},  {20, "貳拾"},   {31, "參拾壹"},
                                                 {100, "壹佰"}, {205, "貳佰伍"}};
  for (const auto& [number, text] : numbers) EXPECT_EQ(GetCountRefundInfoInChinese(number), text);
  // 0.5 * 255 = 127.5 is cut to 127, which is 7F, and -1 is raised to 0.
  EXPECT_EQ(ToRGBHex({1, 0.5f, -1}), "FF7F00");
  using Element = ElementSearchType;
  // 2 is Parent and 0 is Self. The space does no harm, and "x" is left out because it is no
  // number.
  EXPECT_EQ(AnalysisDeviceConfigr<Element>("2, 0,x"),
            (std::vector<Element>{Element::Parent, Element::Self}));
}

TEST_F(MiscUtilitiesTest, WrapsAndSnapsNumbers) {
  // The range excludes -180 and includes 180, so each direction has one value: 540 - 360 = 180,
  // and -180 becomes 180.
  const std::pair<float, float> degrees[] = {
      {540, 180}, {-90, -90}, {270, -90}, {-180, 180}, {0, 0}};
  for (const auto& [raw, wrapped] : degrees) EXPECT_EQ(WrapDegree(raw), wrapped);
  // Four steps from 0 to 10 are 2.5 each; 7 / 2.5 = 2.8 rounds to 3, and 3 * 2.5 = 7.5.
  EXPECT_EQ(SnapToStep(7, 0, 10, 4), 7.5f);
  // In a range that runs down, steps count from 10: (10 - 6.25) / 2.5 = 1.5 rounds to 2, which
  // gives 5.
  EXPECT_EQ(SnapToStep(6.25f, 10, 0, 4), 5);
  // The result is not negative, unlike that of the % operator: -3 % 5 is -3 in C++, but wraps to 2
  // here.
  const std::pair<int, int> whole[] = {{-3, 2}, {-5, 0}, {7, 2}, {-7, 3}};
  for (const auto& [raw, wrapped] : whole) EXPECT_EQ(WrapInt(raw, 5), wrapped);
  // Both numbers are equally far from zero, so these two lines fix what a tie gives.
  EXPECT_EQ(AbsMax(-3, 3), -3);
  EXPECT_EQ(AbsMin(-3.0f, 3.0f), 3.0f);
}

TEST_F(MiscUtilitiesTest, FindsComponentsAround) {
  Object& top = Object::Create("top");
  Object& self = Object::Create("self", &top);
  // "between" makes the child a grandchild of self, so the search has to go deeper than one level.
  Object& child = Object::Create("child", &Object::Create("between", &self));
  auto& above = top.Add<Sprite>();
  auto& below = child.Add<Sprite>();
  using Search = ElementSearchType;
  EXPECT_EQ(SearchComponentByType<Sprite>(&self, {Search::Self, Search::Child}), &below);
  // The order of the list decides: Parent stands first, so the sprite above wins although there is
  // one below.
  EXPECT_EQ(SearchComponentByType<Sprite>(&self, {Search::Parent, Search::Child}), &above);
  EXPECT_EQ(SearchComponentByType<Sprite>(&self, {Search::Self}), nullptr);
  EXPECT_EQ(SearchComponentByType<Sprite>(nullptr, {Search::Self}), nullptr);
}

TEST_F(MiscUtilitiesTest, CallsLater) {
  int calls = 0;
  StartRoutine(DelayedFrameLambda0Arg([&] { ++calls; }, 0));
  StartRoutine(DelayedFrameLambda0Arg([&] { ++calls; }, 3));
  StartRoutine(DelayedLambda0Arg(0.05f, [&] { ++calls; }));
  std::vector<int> seen;
  for (int i = 0; i < 4; ++i) {
    FrameLoop::Step(0.02f);
    seen.push_back(calls);
  }
  // The delay of 0 frames is over by the first step. Three frames and 0.05 seconds both end in the
  // third, as two steps make only 0.04 seconds and three make 0.06.
  EXPECT_EQ(seen, (std::vector<int>{1, 1, 3, 3}));
}

TEST_F(MiscUtilitiesTest, FadesTheScreen) {
  bool isOver = false;
  StartRoutine(Fade(0.1f, {0, 0, 0, 0}, {0, 0, 0, 1}, [&] { isOver = true; }));
  auto curtain = [] { return SceneManager::Persistent().Find("curtain"); };
  // The curtain is there before the first step, still fully transparent.
  ASSERT_TRUE(curtain());
  EXPECT_EQ(curtain()->Get<Widget>()->Alpha(), 0);
  FrameLoop::Step(0.05f);
  EXPECT_FLOAT_EQ(curtain()->Get<Widget>()->Alpha(), 0.5f);
  EXPECT_FALSE(isOver);
  // The time is now 0.11 of 0.1 seconds, so this step both reports the end and removes the
  // curtain.
  FrameLoop::Step(0.06f);
  EXPECT_TRUE(isOver);
  EXPECT_FALSE(curtain());
}

TEST_F(MiscUtilitiesTest, DecoratesIcons) {
  auto package = Package::OpenBytes(
      "deco", MakePackage({{"atlas/marks.json", R"({"sprites":{"star":{"area":[0,0,4,4]}}})"},
                           {"atlas/marks.png", Pixels(4, 4).EncodePng()},
                           {"template/Glow.json", R"({"name":"Glow","children":[
                              {"name":"a","ParticleEffect":{"sortingOrder":5}},
                              {"name":"b","ParticleEffect":{"sortingOrder":9}}]})"}}));
  CorePorts::Current().itemIcon = [](int) { return CorePorts::Icon{"deco/marks", "star"}; };
  Object& root = Object::Create("root");
  std::vector<Ref<Sprite>> icons;
  for (int i = 0; i < 4; ++i) icons.push_back(Object::Create("icon").Add<Sprite>());
  icons[0]->SetDepth(7);
  // This depth is added to the icon's own, 7 + 2 = 9, whereas the absolute depth of item below is
  // taken as it is.
  IconDecorator star{.atlasName = "deco/marks", .iconName = "star", .widgetDepth = 2};
  star.localPosition = {10, 0, 0};
  star.rotate_z = 30;
  IconDecorator glow{.prefabBundle = "deco", .prefabAsset = "Glow", .renderOrder = 90};
  IconDecorator item{.itemID = 3, .widgetDepth = 4, .isAbsoluteDepth = true};

  std::map<int, int> originDepth;
  // The second round must give the same as the first. originDepth remembers the 7, without which
  // the depth would grow from 9 to 11, and the Glow made first is used again, so root keeps one
  // child.
  for (int time = 0; time < 2; ++time) {
    SetIconDecorations(&root, {star, glow, item}, icons, &originDepth, 10);
    EXPECT_EQ(icons[0]->Depth(), 9);
    EXPECT_EQ(icons[0]->GetObject().Position().x, 10);
    EXPECT_EQ(icons[0]->GetObject().Rotation().z, 30);
    EXPECT_EQ(icons[2]->Depth(), 4);
    std::vector<bool> shown;
    for (const auto& icon : icons) shown.push_back(icon->IsActive());
    // Each decorator goes with the icon of the same index. glow shows a template instead of a
    // sprite, so icon 1 stays hidden, and icon 3 has no decorator.
    EXPECT_EQ(shown, (std::vector<bool>{true, false, true, false}));
    ASSERT_EQ(root.ChildCount(), 1u);
    EXPECT_TRUE(root.Children()[0]->IsActive());
    // The lowest order in the template, 5, is moved to 90 + 10 = 100, and 9 keeps its distance of
    // 4 and becomes 104.
    EXPECT_EQ(root.Find("deco_Glow/a")->Get<ParticleEffect>()->SortingOrder(), 100);
    EXPECT_EQ(root.Find("deco_Glow/b")->Get<ParticleEffect>()->SortingOrder(), 104);
  }
  // item now takes icon 0, which star had moved and turned, so both have to be set back.
  SetIconDecorations(&root, {item}, icons, &originDepth, 10);
  EXPECT_EQ(icons[0]->GetObject().Position(), Vec3());
  EXPECT_EQ(icons[0]->GetObject().Rotation(), Vec3());
  SetIconDecorations(&root, {}, icons, &originDepth, 10);
  EXPECT_FALSE(root.Children()[0]->IsActive());
}

using MiscHelpersTest = CoreTest;

TEST_F(MiscHelpersTest, CopiesPlaceAndTurnIntoAnotherBranch) {
  Object& parent = Object::Create("parent");
  // The parent is moved and turned so that local values copied unchanged would put the target in
  // the wrong place.
  parent.SetPosition({5, 6, 7});
  parent.SetRotation({20, -35, 110});
  Object& target = Object::Create("target");
  target.SetParent(&parent);
  EXPECT_EQ(MiscUtilities::FindDirectChildByName(&parent, "target"), &target);
  Object& source = Object::Create("source");
  source.SetPosition({100, -40, 0});
  for (Vec3 turn : {Vec3{10, 50, -70}, Vec3{0, 0, 180}}) {
    source.SetRotation(turn);
    MiscUtilities::CopyTransformationExceptScale(target, source);
    // A point off all axes lands in the same place only if position and turn both agree. Comparing
    // angles would not do, as different angles can describe the same turn.
    const Vec3 off = target.ToWorld({1, 2, 3}) - source.ToWorld({1, 2, 3});
    EXPECT_NEAR(std::hypot(off.x, off.y, off.z), 0, 0.001);
  }
}

TEST_F(MiscHelpersTest, TimesEachEventFromTheLastOne) {
  MiscUtilities::TimePassEvent("early");
  // With the clock fixed, only the quarter seconds added below pass.
  Clock::Fix(Clock::UtcNow());
  MiscUtilities::TimePassStart();
  for (const char* event : {"first", "second"}) {
    Clock::Fix(Clock::UtcNow() + TimeSpan::FromSeconds(0.25));
    MiscUtilities::TimePassEvent(event);
  }
  MiscUtilities::TimePassEnd();
  MiscUtilities::TimePassEvent("late");
  Clock::Use({});
  // Counted from the first event, not from the start, which would give 500.
  EXPECT_EQ(Logged("[TimePass] second: 250(ms)"), 1);
  EXPECT_EQ(Logged("[TimePass] End: 0(ms)"), 1);
  // Once for "early", before the start, and once for "late", after the end.
  EXPECT_EQ(Logged("[TimePass] Must Start First."), 2);
}
