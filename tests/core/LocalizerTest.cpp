/*
 * Shows small screens made from template JSON and checks what the components that depend on the
 * language do to labels and pictures. Show packs the template with two pictures, opens the package
 * and copies the screen, after which the tests read the texts, textures and alignment of its
 * children.
 */
#include "core/CoreTest.h"
#include "core/PackageForTests.h"
#include "core/texts/Localizer.h"
#include "engine/packages/Package.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"

namespace {
class LocalizerTest : public CoreTest {
 protected:
  // JSON turns the doubled backslash into a backslash and an n, and the localizer makes a line
  // break of these two letters.
  LocalizerTest() { UseCaptions(R"({"count":{"en":"{0} of {1}\\n{2}"},"hello":{"en":"Hello"}})"); }
  // A copy of the template, as screens use it. The tests' language is English.
  Object& Show(const std::string& json) {
    package =
        Package::OpenBytes("ui", MakePackage({{"template/Screen.json", json},
                                              {"picture/title_en.png", Pixels(3, 1).EncodePng()},
                                              {"picture/sign.png", Pixels(4, 1).EncodePng()}}));
    return Object::Copy(package->Load<TemplateAsset>("Screen")->Original());
  }
  // Kept in the fixture, so that the package outlasts Show while the screen is in use.
  std::shared_ptr<Package> package;
};
}  // namespace

TEST_F(LocalizerTest, FillsCaptionsWithProperties) {
  Object& screen = Show(R"({"name":"Screen","size":[100,100],"Label":{"text":"7","lines":5},
      "Localizer":{"key":"hello"},"children":[
        {"name":"a","Label":{"size":20.5},"Localizer":{"key":"count","propertyReferences":
          [".:Label.lines","Label.size","Localizer.none"]}},
        {"name":"b","Label":{"text":"kept"},"Localizer":{}}]})");
  EXPECT_EQ(screen.Get<Label>()->Text(), "Hello");
  // ".:Label.lines" reads 5 from the parent's label, "Label.size" reads 20.5 from its own, and the
  // unknown property leaves {2} empty.
  EXPECT_EQ(screen.Find("a")->Get<Label>()->Text(), "5 of 20.5\n");
  EXPECT_EQ(screen.Find("b")->Get<Label>()->Text(), "kept");
  EXPECT_EQ(Logged("Localizer has no property \"none\""), 1);

  screen.Get<Label>()->SetMaxLines(6);
  // Refresh fills the caption again with the values of the moment, so 5 becomes 6.
  screen.Find("a")->Get<Localizer>()->Refresh();
  EXPECT_EQ(screen.Find("a")->Get<Label>()->Text(), "6 of 20.5\n");
}

TEST_F(LocalizerTest, FollowsTheLanguage) {
  Object& screen = Show(R"({"name":"Screen","children":[
      {"name":"own","Picture":{},"Localizer_Widget2D":{"target":"own","bundleName":"ui","assetName":"title"}},
      {"name":"listed","Picture":{},"Localizer_Image":{"target":"listed","images":{"en":"ui/sign"}}},
      {"name":"hidden","Label":{"text":"x"},"InvisibleLabelByLanguage":{"contents":[{"language":"en","invisible":true}]}},
      {"name":"seen","Label":{"text":"x"},"InvisibleLabelByLanguage":{"contents":[{"language":"en"}]}},
      {"name":"aligned","Label":{},"SetAlignmentByLanguage":{"contents":[{"language":"en","alignment":"right"}]}}]})");
  FrameLoop::Step(0.02f);
  // The widths tell the pictures apart: title_en, found from "title" and the language, is 3 pixels
  // wide and sign is 4.
  EXPECT_EQ(screen.Find("own")->Get<Picture>()->GetTexture()->Width(), 3);
  EXPECT_EQ(screen.Find("listed")->Get<Picture>()->GetTexture()->Width(), 4);
  EXPECT_EQ(screen.Find("hidden")->Get<Label>()->Text(), "");
  EXPECT_EQ(screen.Find("seen")->Get<Label>()->Text(), "x");
  EXPECT_EQ(screen.Find("aligned")->Get<Label>()->Align(), TextAlign::Right);
}
