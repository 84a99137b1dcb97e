// What layouts put on figures.
#include "engine/figures/Figure.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/character/MultiSpineBlend.h"
#include "ui/display/character/SpineEventHandler.h"
#include "ui/display/character/SpineFlashEffect.h"
#include "ui/display/character/SpineQuickAnimation.h"
#include "ui/display/character/SpineSkinHelper.h"

namespace {
// The slots have the indices 0 and 1 in the flash test. The events of "wave" differ in upper and
// lower case, and both must be understood.
constexpr const char* kFigure = R"({
  "bones": [{"name": "all", "at": [0, 0]}], "parts": {}, "slots": ["coat", "hair"],
  "skins": {"1": {}, "1_face2": {}, "1_hair5": {}, "blue": {}},
  "animations": {"wave": {"length": 0.3, "events": [[0.1, "FX_On"], [0.2, "fx_off"]]},
                 "nod": {"length": 1}, "step": {"length": 1}}})";

class SpineHelpersTest : public DisplayTest {
 protected:
  SpineHelpersTest() {
    figure.SetData(FigureData::Read(kFigure));
    // With a loop, "wave" would start again after 0.3 seconds and send its events once more.
    figure.loop = false;
  }
  Figure& figure = Object::Create("figure").Add<Figure>();
};

TEST_F(SpineHelpersTest, EffectsFollowTheEventsOfAnAnimation) {
  Object& spark = Object::Create("spark");
  spark.SetActive(false);
  auto& handler = Object::Create("holder").Add<SpineEventHandler>();
  figure.GetObject().SetParent(&handler.GetObject());
  // An empty entry among the targets has to be passed over.
  handler.fx_target = {spark, nullptr};
  handler.fxoff_delay_sec = 0.5f;
  // Gives the handler frames to find the figure below it before the animation sends events.
  Play(0.02f);
  figure.SetAnimation("wave");
  // Counted from the start of "wave": the event at 0.1 has shown the spark by 0.15. The one at 0.2
  // hides it after a delay of 0.5, so at 0.7. At 0.55 it is still seen, at 0.85 no longer.
  Play(0.15f);
  EXPECT_TRUE(spark.IsActive());
  Play(0.4f);
  EXPECT_TRUE(spark.IsActive());
  Play(0.3f);
  EXPECT_FALSE(spark.IsActive());

  // Without a figure below it the handler logs once and switches itself off.
  auto& lonely = Object::Create("lonely").Add<SpineEventHandler>();
  Play(0.1f);
  EXPECT_FALSE(lonely.IsEnabled());
  EXPECT_EQ(Logged("spine null."), 1);
}

TEST_F(SpineHelpersTest, AFlashEndsOnTheOldColours) {
  // Pure green has no red, so any red seen below comes from the flash. The colour has to be set
  // before the flash, which must give it back.
  figure.Pose()->SetSlotColor(0, {0, 1, 0});
  auto& flash = figure.GetObject().Add<SpineFlashEffect>();
  Play(0.02f);
  flash.PlayFlash();
  std::string seen;
  // Looks at 0, 0.1, 0.2, 0.3 and 0.4 seconds, and the flash is on at the first, third and fourth.
  for (int i = 0; i < 5; ++i) {
    seen += figure.Pose()->SlotColor(0).r > 0 ? "!" : ".";
    Play(0.1f);
  }
  EXPECT_EQ(seen, "!.!!.");
  EXPECT_EQ(figure.Pose()->SlotColor(0), (Color{0, 1, 0}));
  EXPECT_EQ(figure.Pose()->SlotColor(1), Color());
}

TEST_F(SpineHelpersTest, AnimationsPlaySideBySide) {
  auto& blend = figure.GetObject().Add<MultiSpineBlend>();
  // The place in the list is the track, so the empty name leaves track 1 free and "nod" plays on
  // 2. A name without a weight gets the full 1.
  blend.animationNames = {"wave", "", "nod"};
  blend.weights = {0.5f};
  Play(0.02f);
  EXPECT_EQ(figure.Player()->At(2)->Name(), "nod");
  EXPECT_EQ(figure.Player()->At(2)->alpha, 1);
  // A weight above 1 is cut to 1. Those for the free track 1 and for 9, beyond the list, do
  // nothing.
  blend.SetWeight(0, 1.5f);
  blend.SetWeight(1, 0);
  blend.SetWeight(9, 0);
  EXPECT_EQ(figure.Player()->At(0)->alpha, 1);
  blend.ReplaceAnimations({"step"}, {0.3f});
  EXPECT_EQ(figure.Player()->At(0)->Name(), "step");
  EXPECT_EQ(figure.Player()->At(0)->alpha, 0.3f);

  auto& quick = Object::Create("quick").Add<SpineQuickAnimation>();
  quick.target = figure;
  quick.skinName = "blue";
  // Here an empty name takes up no track, unlike above: "nod" moves up to 0 and "wave" to 1.
  quick.animationName = {"", "nod", "wave"};
  Play(0.02f);
  EXPECT_EQ(figure.Pose()->Skin()->Name(), "blue");
  EXPECT_EQ(figure.Player()->At(0)->Name(), "nod");
  EXPECT_EQ(figure.Player()->At(1)->Name(), "wave");
}
}  // namespace
