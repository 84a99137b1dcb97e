// Runs the packer on small contents, as the build does.
#include <SDL_filesystem.h>
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "OwnFolder.h"
#include "core/files/DeEncode.h"
#include "engine/graphics/Atlas.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/Package.h"
#include "engine/packages/PackageManifest.h"

namespace fs = std::filesystem;

namespace {
// Runs the packer as a program of its own, in a folder that belongs to the test. SetUp writes the
// settings and an empty config, Write adds content, and Pack returns what was printed and notes in
// succeeded whether the exit code was 0.
class PackerTest : public testing::Test {
 protected:
  void SetUp() override {
    Write("settings.json",
          "{ \"cryptKey\": { \"length\": 32, \"letters\": \"12\" },"
          "  \"cryptIV\": { \"length\": 16, \"letters\": \"12\" },"
          "  \"pathKey\": { \"value\": \"a\" }, \"dataKey\": { \"value\": \"b\" } }");
    Write("config.json", "{}");
  }

  void Write(const std::string& name, const std::string& text) {
    fs::path file = folder / "content" / name;
    // Names such as "packages/ui/template/a.json" lead into folders that do not exist yet.
    fs::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }

  // What the packer says; `succeeded` tells how it ended.
  std::string Pack() {
    // The packer lies beside the test program, and SDL's base path ends with a separator, so the
    // name can follow directly.
    char* base = SDL_GetBasePath();
    // Changing into the folder keeps the paths in messages short, beginning with "content/". Leak
    // detection is off because its report would mix with the packer's words and change the exit
    // code, and 2>&1 brings errors into the same pipe.
    std::string command = "cd '" + folder.string() + "' && ASAN_OPTIONS=detect_leaks=0 '" + base +
                          "packer' content keys.json out 2>&1";
    SDL_free(base);
    FILE* pipe = popen(command.c_str(), "r");
    std::string said;
    // The letter is an int so that EOF differs from each possible byte. Reading to the end before
    // pclose keeps the packer from waiting on a full pipe.
    for (int letter; (letter = std::fgetc(pipe)) != EOF;) said += static_cast<char>(letter);
    succeeded = pclose(pipe) == 0;
    return said;
  }

  const OwnFolder own;
  // Must stand after own, since members are initialised in the order of their declaration.
  const fs::path folder = own.path;
  bool succeeded = false;
};
}  // namespace

TEST_F(PackerTest, StopsAtMistakesWithFileLineAndReason) {
  // Each case breaks one file and names a part of the expected message. Where a line is given, it
  // is that of the mistake: "Panle" stands after the first line break, hence a.json:2.
  struct {
    const char* file;
    const char* text;
    const char* said;
  } cases[] = {
      {"packages/ui/template/a.json", "{ \"name\": \"a\",\n \"Panle\": {} }",
       "content/packages/ui/template/a.json:2: there is no component Panle; did you mean "
       "\"Panel\"?"},
      {"packages/ui/template/a.json", "{\n\n \"Picture\": { \"texture\": \"bg/quay\" } }",
       "content/packages/ui/template/a.json:3: Picture.texture: there is no picture \"bg/quay\""},
      {"packages/ui/template/a.json", "{ \"Panel\": {\n \"sortingOrder\": \"covers\" } }",
       "a.json:2: Panel.sortingOrder: there is no layer \"covers\"; did you mean \"cover\"?"},
      {"packages/ui/template/a.json",
       "{ \"children\": [\n { \"Panel\": { \"sortingOrder\": 100 } } ] }",
       "a.json:2: Panel.sortingOrder: 100 lies outside of a screen"},
      {"packages/ui/template/a.json", R"({ "ParticleEffect": { "sortingOrder": "cover + 1000" } })",
       "\"cover + 1000\" lies outside of its layer"},
      {"packages/ui/template/a.json",
       "{ \"OpenLobbyUIButton\": { \"bundleName\": \"#ui\",\n \"uiName\": \"#b\" } }",
       "a.json:2: there is no screen \"ui/b\"; did you mean \"ui/a\"?"},
      {"packages/event_en/text/a.json", "[{},\n {\"command\": \"dance\"}]",
       "a.json:2: there is no command \"dance\""},
      {"packages/tutorial_en/text/a.json", R"([{"music": "jig"}])",
       "there is no sound \"bgm/jig\""},
      {"packages/event_en/text/a.json", R"([{"to": "end"}])", "there is no tag \"end\""},
      {"packages/event_en/text/a.json", R"([{"option": [{"pickFlagKey": "a"}, {}]}])",
       "pickFlagKey"},
      {"packages/ui/sound/a.wav", "", "content/packages/ui/sound/a.wav: "},
      {"packages/ui/picture/a.svg", "no picture", "content/packages/ui/picture/a.svg: "},
      {"tables/Card.json", "[\n { \"id\" 3 } ]", "content/tables/Card.json:2: "},
      {"captions/b.json", "{ \"x\": \"1\",\n \"x\": \"2\" }", "content/captions/b.json:2: "},
  };
  for (const auto& [file, text, said] : cases) {
    Write(file, text);
    std::string answer = Pack();
    EXPECT_FALSE(succeeded) << file;
    EXPECT_NE(answer.find(said), answer.npos) << file << " gave: " << answer;
    // Without this, the mistake would still be there for the next case, and its message could come
    // in place of the expected one.
    fs::remove(folder / "content" / file);
  }
}

TEST_F(PackerTest, WritesWhatTheClientReads) {
  Write("packages/town/text/sign.txt", "No fishing");
  // Nothing declares a dependency here. The mere text "town/sign" is what makes quay depend on
  // town below.
  Write("packages/quay/template/pier.json", "{ \"name\": \"town/sign\" }  // mentions another");
  Write("shipped/first/text/hello.txt", "Hello");
  // A picture of one colour is drawn from a single pixel, unless it has margins.
  const std::string square = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8">
                                  <rect width="8" height="8" fill="#1E2340"/></svg>)";
  Write("shipped/first/atlas/parts/plain.svg", square);
  Write("shipped/first/atlas/parts/edged.svg", square);
  // Gives edged margins of 2 on each side, so it has to keep its full size while plain shrinks to
  // one pixel.
  Write("shipped/first/atlas/parts/slices.json", "{ \"edged\": [2, 2, 2, 2] }");
  Write("tables/Map/Pier.json", "[ 1, /* two */ 2 ]");
  Write("captions/system/a.json", "{ \"title\": \"Ninebells\" }");
  std::string said = Pack();
  ASSERT_TRUE(succeeded) << said;
  // A second run over the same content finds nothing to do and stays silent.
  EXPECT_EQ(Pack(), "") << "nothing has changed";

  fs::path out = folder / "out";
  auto lists = Package::OpenFile("android", out / "served/android/android");
  ASSERT_TRUE(lists);
  auto manifest = lists->Load<PackageManifest>(PackageManifest::kAssetName);
  // The shipped package is listed in the served manifest along with the two others.
  EXPECT_EQ(manifest->Names(), (std::vector<std::string>{"first", "quay", "town"}));
  EXPECT_EQ(manifest->AllDependencies("quay"), std::vector<std::string>{"town"});

  // The folder is shared by the whole program, so it is remembered here and put back at the end.
  std::string earlier = BuiltInContent::Folder();
  BuiltInContent::SetFolder(out / "builtin");
  auto captions = BuiltInContent::Load<TextAsset>("StaticData/LanguageSystem");
  ASSERT_TRUE(captions);
  // The packer puts each caption under its language and writes the JSON without spaces.
  EXPECT_EQ(captions->text, "{\"title\":{\"en\":\"Ninebells\"}}");
  BuiltInContent::OpenPackages();
  EXPECT_TRUE(LoadAsset<TextAsset>("first/hello"));
  const auto atlas = LoadAsset<Atlas>("first/parts");
  ASSERT_TRUE(atlas);
  EXPECT_EQ(atlas->Find("plain")->Width(), 1);
  EXPECT_EQ(atlas->Find("edged")->Width(), 8);

  auto tables = Package::OpenFile("tables", out / "served/table/clientData.zip");
  ASSERT_TRUE(tables);
  // 32 is the length that SetUp asks for in settings.json.
  EXPECT_EQ(DeEncode::cryptKey().size(), 32u);
  BuiltInContent::SetFolder(earlier);
}
