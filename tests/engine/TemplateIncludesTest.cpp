/*
 * Reads a screen that includes a page, which includes a board, which includes a word twice, and
 * checks how the "with" entries of each level combine. The title takes its text from the screen
 * and its font size from the page, since an override replaces only the fields it names. A null
 * removes a component, and an unknown name is reported while the rest is still built.
 */
#include <gtest/gtest.h>

#include <map>

#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "engine/widgets/Label.h"

namespace {

TEST(TemplateIncludes, WithReachesThroughThemAndBoxesFollowTheirParents) {
  const std::map<std::string, Json> templates = {
      {"word", Json::Parse(R"({"size": [10, 10], "Label": {"text": "word", "size": 20}})")},
      {"board", Json::Parse(R"({"size": [100, 100], "children": [
          {"include": "word", "name": "title", "box": [10, 10, -10, 20]},
          {"include": "word", "name": "note"}]})")},
      {"page", Json::Parse(R"({"children": [{"include": "board", "name": "board",
          "with": {"title": {"Label": {"size": 44}}}}]})")}};
  const Json screen = Json::Parse(R"({"include": "page", "with": {
      "board": {"size": [400, 200]},
      "board/title": {"Label": {"text": "Parcels"}},
      "board/note": {"Label": null},
      "board/nobody": {}}})");
  std::vector<TemplateProblem> problems;
  Object& root = ReadTemplate(
      screen, [&](const std::string& name) { return &templates.at(name); }, problems);

  const Object& title = *root.Find("board/title");
  EXPECT_EQ(title.Get<Label>()->Text(), "Parcels");
  EXPECT_EQ(title.Get<Label>()->FontSize(), 44);
  // The box follows the overridden board of 400 by 200: the width is 400 - 10 - 10 = 380, and the
  // centre lies 100 - 10 - 20 / 2 = 80 above the board's middle.
  EXPECT_EQ(title.Size(), Vec2(380, 20));
  EXPECT_EQ(title.Position().XY(), Vec2(0, 80));
  EXPECT_EQ(root.Find("board/note")->Get<Label>(), nullptr);
  ASSERT_EQ(problems.size(), 1u);
  EXPECT_EQ(problems[0].text, "\"board\" has no object \"nobody\"");
  root.Destroy();
}

}  // namespace
