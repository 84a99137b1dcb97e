/*
 * Checks that values described by FIELDS can be read from JSON, written back, found by name and
 * copied, and that the parser beneath reports bad text. Sailor gathers the hard cases in one type:
 * a described and an undescribed base, a property with a setter, and nested lists, maps and
 * pointers. Reading changes only what the text names with a fitting type, so defaults double as
 * proof of what was left alone.
 */
#include <gtest/gtest.h>

#include <map>

#include "engine/values/Fields.h"
#include "engine/values/Json.h"

namespace {

enum class Mood { Calm, Glad };
// The argument only selects the overload. Names stand in the order of the enumerators, so "glad"
// at index 1 reads as Mood::Glad and is written as 1.
constexpr std::array<std::string_view, 2> NamesOf(Mood) { return {"calm", "glad"}; }

struct Person {
  virtual ~Person() = default;
  int age = 30;
  std::string name = "someone";
  Mood mood = Mood::Calm;
  FIELDS(Person, void, age, name, mood)
};

struct Other {
  // Other has no FIELDS and Sailor's does not name it, so the 9 in the text below must leave this
  // at 7.
  int64_t padding = 7;
};

class Sailor : public Other, public Person {
 public:
  const std::string& GetShip() const { return ship_; }
  // The added "the " and the count show whether a value went through the setter, and how often.
  void SetShip(std::string ship) { ship_ = "the " + ship, ++changes; }
  int changes = 0;

 private:
  double pay_ = 0.5;
  std::string ship_ = "none";
  std::vector<Person> crew_;
  std::map<int, std::optional<bool>> berths_;
  std::shared_ptr<Person> friend_;

  // Keys lose the trailing underscore, so pay_ is "pay". The property in brackets gives its key,
  // getter and setter.
  FIELDS(Sailor, Person, pay_, (ship, GetShip, SetShip), crew_, berths_, friend_)
};

TEST(Fields, ReadsBasesPropertiesListsMapsAndPointersAndWritesThemBack) {
  Sailor sailor;
  std::string problems;
  EXPECT_TRUE(ReadJson(R"({"ship": "Patience", "age": 41.0, "unknown": [{}], "pay": 2,
      "crew": [{"name": "Ann \u4e91"}, {}], "berths": {"3": true, "4": null},
      "friend": {"mood": "glad"}, "padding": 9})",
                       sailor, &problems))
      << problems;
  // The base's fields come first. The empty object in the crew becomes a Person with its defaults,
  // and the empty friend pointer gets one made for it.
  EXPECT_EQ(WriteJson(sailor),
            R"({"age":41,"name":"someone","mood":0,"pay":2,"ship":"the Patience",)"
            R"("crew":[{"age":30,"name":"Ann 云","mood":0},{"age":30,"name":"someone","mood":0}],)"
            R"("berths":{"3":true,"4":null},"friend":{"age":30,"name":"someone","mood":1}})");
  EXPECT_EQ(sailor.changes, 1);
  EXPECT_EQ(sailor.padding, 7);
}

TEST(Fields, TellsWrongTypesAndKeepsWhatStood) {
  Sailor sailor;
  std::string problems;
  EXPECT_FALSE(ReadJson(R"({"age": "old", "name": 5, "mood": "sad", "crew": 3, "pay": 1.5})",
                        sailor, &problems));
  EXPECT_EQ(problems,
            "Sailor.age has the wrong type\nSailor.name has the wrong type\n"
            "Sailor.mood has the wrong type\nSailor.crew has the wrong type\n");
  EXPECT_EQ(sailor.age, 30);
  EXPECT_EQ(sailor.name, "someone");

  // Null is no error: a number keeps its value, while a string becomes empty.
  EXPECT_TRUE(ReadJson(R"({"age": null, "name": null})", sailor));
  EXPECT_EQ(sailor.age, 30);
  EXPECT_EQ(sailor.name, "");
}

TEST(Fields, TakesNoListOrObjectForASingleValue) {
  for (const char* text : {"[]", "[1]", "{}", R"({"a": 1})"}) {
    bool flag = false;
    int whole = 0;
    double real = 0;
    std::string words;
    // One success would make the whole condition true, so all four types have to refuse the text.
    EXPECT_FALSE(ReadJson(text, flag) || ReadJson(text, whole) || ReadJson(text, real) ||
                 ReadJson(text, words))
        << text;
  }
}

TEST(Fields, RefusesDamagedText) {
  for (const char* text : {"", "{", "{\"age\":", "[1,2", "{\"age\":1}x", "nonsense"}) {
    Person person;
    EXPECT_FALSE(ReadJson(std::string(text), person)) << text;
  }
  int whole = 0;
  EXPECT_TRUE(ReadJson(std::string("12"), whole));
  EXPECT_EQ(whole, 12);
  // An int ends at 2147483647; a number beyond it is refused rather than cut, and the 12 stays.
  EXPECT_FALSE(ReadJson(std::string("3000000000"), whole));
  EXPECT_EQ(whole, 12);
}

TEST(Fields, FindsMembersByNameAndCopies) {
  Sailor sailor, copy;
  *FindMember<int>(sailor, "age") = 52;
  EXPECT_EQ(FindMember<std::string>(sailor, "age"), nullptr);
  EXPECT_EQ(FindMember<int>(sailor, "height"), nullptr);
  sailor.SetShip("Ninth Bell");
  Sailor::Info().Copy(&copy, &sailor);
  EXPECT_EQ(copy.age, 52);
  // SetShip stored "the Ninth Bell", and Copy passed that through the setter again, hence the
  // second "the".
  EXPECT_EQ(copy.GetShip(), "the the Ninth Bell");
}

TEST(Json, KeepsOrderReadsCommentsAndSaysWhereItFails) {
  std::string error;
  // The comment, the comma before the closing brace and the surrogate pair, which joins into one
  // character, are all accepted.
  Json json = Json::Parse("{\n // the size\n \"b\": [1, 2.5, \"\\ud83d\\ude00\"], \"a\": {},\n}");
  EXPECT_EQ(json.Write(), "{\"b\":[1,2.5,\"😀\"],\"a\":{}}");
  EXPECT_EQ(json["b"].Line(), 3);
  EXPECT_TRUE(Json::Parse("{\"a\": 1,\n \"b\" 2}", &error).IsNull());
  EXPECT_EQ(error, "line 2: ':' is missing after \"b\"");
  // Nesting this deep would exhaust the stack if each bracket cost a call, so the parser has to
  // give up with an error.
  EXPECT_TRUE(Json::Parse(std::string(100000, '['), &error).IsNull());
  // Looking up a key in a list, and an index in what that yields, does not fail; the chain ends in
  // the given default.
  EXPECT_EQ(json["b"]["x"].At(3).ToInt(-1), -1);
}

}  // namespace
