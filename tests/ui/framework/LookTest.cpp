/*
 * Puts the ready-made parts of the screens side by side into one picture, to be looked at by a
 * person. The dark panel on the left holds buttons and lights, the one on the right texts and
 * controls. Each part is opened by its name and moved to its place, and labels that are still
 * empty get a sample text just before the picture is saved.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "engine/widgets/Widget.h"
#include "ui/framework/ScreenFixture.h"

namespace {
struct Look : ScreenFixture {
  Object& Put(const char* name, Vec2 place, Vec2 size = {}) {
    Object& object = Open<Component>(name).GetObject();
    object.SetPosition({place.x, place.y});
    // Without a size the part keeps the one from its layout.
    if (size != Vec2()) object.SetSize(size);
    return object;
  }
};

TEST_F(Look, OfEverythingThatScreensAreMadeOf) {
  Draw();
  root.Add<Panel>();
  Put("panel-dusk", {-480, 0}, {880, 1000});
  Put("panel", {480, 0}, {880, 1000});
  Put("header", {-480, 420}, {720, 96});
  float y = 280;
  for (const char* name : {"button-main", "button-plain", "button-back"}) {
    Put(name, {-680, y});
    // The same button again, switched off, to compare the two states in one row.
    Put(name, {-260, y}).Get<Button>()->SetInteractable(false);
    y -= 136;
  }
  Put("counter", {-680, -160});
  Object& mail = Put("button-round", {-360, -160});
  // 48 to the right of the round button and 48 above its middle, so the badge sits on its corner.
  Put("badge", {-312, -112});
  EXPECT_TRUE(mail.Get<Button>());
  Put("light-title", {-480, -270});
  Put("light-header", {-480, -340});
  Put("light", {-480, -390});
  Put("light-caption", {-480, -430});

  Put("text-title", {480, 410});
  Put("text-header", {480, 340});
  Put("text", {480, 290});
  Put("text-caption", {480, 250});
  Put("text-warning", {320, 210});
  Put("text-gain", {640, 210});
  Put("input", {480, 120});
  Put("toggle", {200, 0});
  Put("toggle", {380, 0}).Get<Toggle>()->SetValueQuietly(true);
  Put("tick", {520, 0}).Get<Toggle>()->SetValueQuietly(true);
  Put("row", {480, -120});
  Put("slot", {260, -300});
  Put("cell", {480, -320});
  Put("wheel", {700, -300});
  for (Label* label : root.GetAllInChildren<Label>(true)) {
    // Labels that already have a text keep it; the others would leave gaps in the picture.
    if (label->Text().empty()) label->SetText("Lantern 12");
  }
  SavePicture("look");
}
}  // namespace
