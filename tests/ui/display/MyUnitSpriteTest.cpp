#include "engine/figures/Figure.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Widget.h"
#include "masterdata/CardData.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/character/MyUnitSprite.h"

namespace {
constexpr int kWenna = 10101;

class MyUnitSpriteTest : public DisplayTest {
 protected:
  MyUnitSprite& AddCharacter(Vec3 place = {}) {
    auto layout = LoadAsset<TemplateAsset>("interface/character");
    Object& object = Object::Copy(layout->Original(), &root);
    object.SetPosition(place);
    return *object.Get<MyUnitSprite>();
  }
  static CardFace::CardPtr Card(int id) { return CardData::GetInstance().GetDataInfo(id); }
};

TEST_F(MyUnitSpriteTest, StandsAndSpeaks) {
  SetBackground("bg/room-far");
  MyUnitSprite& she = AddCharacter({-300, 0, 0});
  she.StartRoutine(she.Setup_big(Card(kWenna), nullptr, false, {}, 0));
  Play(1);
  she.CV_TriggerSpeak(CVManager::Type::home);
  Play(0.5f);
  Show("character-speaks");
  for (const std::string& line : log) printf("%s\n", line.c_str());
}
}  // namespace
