// The links of a script and the typing of its lines, without a screen.
#include <gtest/gtest.h>

#include "engine/Singleton.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "story/avatar/ChooseDate.h"
#include "story/script/EventNode.h"
#include "story/script/Typewriter.h"

namespace {

// Checks how script nodes are linked, how a line is typed out, and how long the months are, all
// without a player. The fixture turns a piece of JSON into a small script, with a profile of the
// wanted gender or none, and hands back its first node. Log output is collected in a string, so
// that a wrong tag can be checked by its message.
class Links : public testing::Test {
 protected:
  Links() {
    SetLogSink([this](LogLevel, std::string_view text) { log += text; });
  }
  ~Links() override {
    // The sink writes to a member of this object, so it must go before the object does. The
    // singletons are reset because the profile set below lives in ClientData.
    SetLogSink({});
    ResetSingletons();
  }

  // The node in front of a plain one and those tagged "a", "b", "c" and "ADULT_d".
  const EventNode& Linked(const std::string& node, std::optional<Gender> gender) {
    auto& profile = ClientData::instance().myProfile;
    profile = gender ? std::make_shared<UserInfo>("", 1, 1, *gender, 1, 1) : nullptr;
    Script<EventNode>::Nodes nodes;
    // The indices the cases rely on: the given node is 0, the plain one 1, then "a" 2, "b" 3, "c"
    // 4 and "ADULT_d" 5.
    EXPECT_TRUE(ReadJson(
        "[" + node + R"(, {}, {"tag": "a"}, {"tag": "b"}, {"tag": "c"}, {"tag": "ADULT_d"}])",
        nodes));
    script.SetEventList(nodes);
    return *script.First();
  }

  Script<EventNode> script;
  std::string log;
};

TEST_F(Links, FollowEditionThenGenderThenTag) {
  struct Case {
    const char* node;
    std::optional<Gender> gender;
    int next;
    const char* logged = "";
  };
  const char* all = R"({"femaleTo": "a", "maleTo": "b", "to": "c"})";
  // An edition tag outranks "to" even if it leads nowhere: "NORMAL_x" goes on to node 1, not to
  // "c". An unknown "to" also falls through to the next node, but is logged. Of two equal tags the
  // first is used, here the node itself.
  for (const Case& test : {
           Case{"{}", {}, 1},
           Case{all, Gender::FEMALE, 2},
           Case{all, Gender::MALE, 3},
           Case{all, {}, 4},
           Case{R"({"adualtTo": "NORMAL_x", "to": "c"})", Gender::MALE, 1},
           Case{R"({"adualtTo": "ADULT_d", "to": "c"})", Gender::MALE, 5},
           Case{R"({"to": "z"})", {}, 1, "Tag:z is not exist."},
           Case{R"({"tag": "b", "to": "b"})", {}, 0, "Tag:b has 2 or more.(use first)"},
       }) {
    log.clear();
    EXPECT_EQ(Linked(test.node, test.gender).next->index, test.next) << test.node;
    EXPECT_EQ(log, test.logged);
  }
  EXPECT_TRUE(script.EventList().back()->IsEnd());
}

TEST_F(Links, OfAnOptionFallBackToItsPlainTag) {
  const char* node = R"({"option": [{"normalMaleTo": "a", "normalTo": "b", "to": "c"},
      {"femaleTo": "a", "to": "c"}, {"maleTo": "z", "to": "c"}]})";
  // For a man the options give "a", "c" and "c", as the tag "z" does not exist. Without a profile
  // even "normalTo" is passed over, and all three end at "c".
  const auto ways = [&](std::optional<Gender> gender) {
    const EventNode& choice = Linked(node, gender);
    return choice.Next(0)->tag + choice.Next(1)->tag + choice.Next(2)->tag;
  };
  EXPECT_EQ(ways(Gender::FEMALE), "bac");
  EXPECT_EQ(ways(Gender::MALE), "acc");
  EXPECT_EQ(ways({}), "ccc");
  log.clear();
  EXPECT_FALSE(script.First()->Next(5));
  EXPECT_EQ(log, "unknown index:5");
}

// Each step shows one more character, a whole colour mark or a whole "<5001>". While a colour is
// open, "[-]" is added to close it. A bracket that never closes is 31 characters here, and comes
// as 30 and then 1.
TEST(Typing, NeverSplitsACharacterOrAMark) {
  const auto steps = [](const std::string& line) {
    Typewriter typewriter;
    typewriter.Begin(line);
    std::string shown;
    while (typewriter.Advance(1, 0.1f)) shown += typewriter.Shown() + "|";
    return shown;
  };
  EXPECT_EQ(steps("灯a\\n"), "灯|灯a|灯a\n|");
  EXPECT_EQ(steps("[FF0000]a[-]b"), "[FF0000][-]|[FF0000]a[-]|[FF0000]a[-]|[FF0000]a[-]b|");
  EXPECT_EQ(steps("<5001>!"), "<5001>|<5001>!|");
  const std::string open = "[" + std::string(30, 'x');
  EXPECT_EQ(steps(open), open.substr(0, 30) + "[-]|" + open + "|");
}

// February has 28 days, as a birthday carries no year.
TEST(Calendar, KnowsTheMonths) {
  std::string days;
  for (int month = 1; month <= 12; ++month) days += std::to_string(ChooseDate::DaysIn(month)) + " ";
  EXPECT_EQ(days, "31 28 31 30 31 30 31 31 30 31 30 31 ");
}

}  // namespace
