#include "battle/session/scene/LaneCamera.h"

#include <cmath>

#include "battle/session/scene/BattleSceneSystem.h"
#include "battle/session/scene/LaneSpace.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Panel.h"

REGISTER_COMPONENT(AutoCamera);
REGISTER_COMPONENT(LaneBackdrop);

// Nobody runs ahead so far: they have been put there, at the start of a wave.
static constexpr float kLeap = 400;

void AutoCamera::frame() {
  Vec3 place = GetObject().WorldPosition();
  const float way = RBattleSystem::Client::BattleSceneSystem::UnitCenter.x - place.x;
  const bool glides = lag > 0 && std::abs(way) < kLeap;
  place.x += glides ? way * (1 - std::exp(-Time::Delta() / lag)) : way;
  GetObject().SetWorldPosition(place);
}

void LaneBackdrop::Spread(Object& place) {
  for (Object* layer : place.Children()) {
    layers_.push_back(layer);
    // Both are made before they join the layer, or the second would hold the first.
    Object* sides[] = {&LaneSpace::CopyInto(*layer, GetObject()),
                       &LaneSpace::CopyInto(*layer, GetObject())};
    // They overlap a little, so that no seam shows.
    float x = layer->Size().x - 2;
    for (Object* side : sides) {
      if (Panel* own = side->Get<Panel>()) side->Remove(*own);
      side->SetParent(layer);
      side->SetPosition({x = -x, 0, 0});
      side->SetScale({-1, 1, 1});
      side->SetActive(true);
    }
  }
}

void LaneBackdrop::afterFrame() {
  const float x = GetObject().ToLocal(camera->WorldPosition()).x;
  for (const Ref<Object>& layer : layers_) {
    const Vec3 place = layer->Position();
    layer->SetPosition({x * following.Get(layer->Name()), place.y, place.z});
  }
}
