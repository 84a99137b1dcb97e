/*
 * Takes labels from pools, sets them moving or fading over a battle for about a second, and
 * recycles each when its last motion ends. World places pass through WorldCamera and Place into
 * the space of the interface, while PopUpTextPool is given places there directly. An item that
 * rises must be placed first, because Lift takes its start from where the item is. PopUpLabelPool
 * stacks the names of skills until they are clear of each other; EffectResultObjectPool scatters
 * its numbers by where each will come to rest.
 */
#include "battle/session/hud/FloatingTexts.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/session/hud/PositionTrackers.h"
#include "core/texts/CountText.h"
#include "engine/values/Random.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Optional.h"

REGISTER_COMPONENT(PopUpLabel);

void PopUpLabel::SetText(const std::string& text) { label->SetText(text); }
void PopUpLabel::SetTextAlpha(float alpha) { label->SetAlpha(alpha); }

// Keeps the label's present alpha and ignores that of the given colour, so a new colour does not
// undo a fade.
void PopUpLabel::SetTextColor(const Color& color) {
  label->SetColor({color.r, color.g, color.b, label->Alpha()});
}

void PopUpLabel::SetGroupAlpha(float alpha) {
  if (widget) widget->SetAlpha(alpha);
}

// Rounding turns the smooth way into a step: while hiding, 0.4 gives round(0.6) = 1 and 0.7 gives
// round(0.3) = 0.
Motion PopUpLabel::SwitchGroup(bool isShown, float seconds) {
  const auto show = [this, isShown](float way) {
    SetGroupAlpha(std::round(isShown ? way : 1 - way));
  };
  return Motion::Over(seconds, show).SetEase(Ease::InOutQuad).TieTo(this);
}

namespace RBattleSystem::Client {

REGISTER_COMPONENT(FloatingLabelPool);
REGISTER_COMPONENT(PopUpLabelPool);
REGISTER_COMPONENT(PopUpTextPool);
REGISTER_COMPONENT(EffectResultObject);
REGISTER_COMPONENT(EffectResultObjectPool);

namespace {
constexpr float kRiseSeconds = 0.8f, kRise = 80;
// What a number of the usual size takes up, and how many places are tried for it.
constexpr Vec2 kNumberRoom{110, 46};
constexpr int kMostPlaces = 16;
// Around and between the names of skills.
constexpr Vec2 kNameRoom{28, 44};

void Shift(Object& item, float x, float y) { item.SetPosition(item.Position() + Vec3{x, y, 0}); }

void Resize(Object& item, float from, float to, float seconds) {
  const auto apply = [&item](float scale) { item.SetScale({scale, scale, scale}); };
  // Set at once, so that a reused item does not start with the scale its last motion left.
  apply(from);
  Motion::Between<float>(from, to, seconds, apply).SetEase(Ease::Linear).TieTo(&item);
}

Motion Lift(Object& item, float height) {
  const Vec3 start = item.Position();
  return Motion::Between<Vec3>(start, start + Vec3{0, height, 0}, kRiseSeconds,
                               [&item](Vec3 place) { item.SetPosition(place); })
      .SetEase(Ease::OutBack)
      .TieTo(&item);
}

// Without either camera the item stays where it is.
void Place(Object& item, Vec3 world, const Camera* worldCamera, const Camera* widgetCamera) {
  if (!widgetCamera) return LogWarning("The widget camera is missing.");
  if (worldCamera) item.SetWorldPosition(Reproject(world, *worldCamera, *widgetCamera));
}

// The battle's own camera is hidden during the staged scene of an ultimate skill.
Camera* WorldCamera(Ref<Camera>& mainCam) {
  // Looked up once and then kept. While the main camera is inactive, the first tagged one takes
  // its place; null if there is none.
  if (!mainCam) mainCam = Camera::Main();
  if (mainCam && mainCam->IsActive()) return mainCam.Get();
  for (Camera* camera : Camera::Sorted()) {
    if (camera->GetObject().Tag() == "UltSequenceCamera") return camera;
  }
  return nullptr;
}
}  // namespace

// ---- Plain texts

void FloatingLabelPool::Rise(Ref<PopUpLabel> item, const std::string& text, const Color& color) {
  item->SetTextColor(color);
  item->SetTextAlpha(1);
  item->SetText(text);
  // The delay of 0.5 and the fade of 0.3 add up to kRiseSeconds, so the letters are gone just when
  // the end of Lift recycles the item. Change them together.
  Motion::Between<float>(1, 0, 0.3f, [item](float alpha) { item->SetTextAlpha(alpha); })
      .SetDelay(0.5f)
      .TieTo(item.Get());
  Resize(item->GetObject(), 0.8f, 1.2f, 0.5f);
  Lift(item->GetObject(), kRise).OnEnd([this, item] { Recycle(item); });
}

void FloatingLabelPool::Linger(Ref<PopUpLabel> item, const std::string& text) {
  item->SetText(text);
  // An earlier use ended with the group at 0. It now vanishes after about 0.9 seconds, halfway
  // through the switch, and is recycled after 1.
  item->SetGroupAlpha(1);
  item->SwitchGroup(false, 0.2f).SetDelay(0.8f).OnEnd([this, item] { Recycle(item); });
}

void PopUpLabelPool::WorldToWidgetPos(PopUpLabel& item, Vec3 world) {
  if (!widgetCamera) widgetCamera = Camera::ForLayer(GetObject().Layer());
  Place(item.GetObject(), world, WorldCamera(mainCam), widgetCamera.Get());
}

void PopUpLabelPool::SpawnText_Dmg(Vec3 world, const std::string& text, const Color& color) {
  PopUpLabel* item = SpawnObject();
  WorldToWidgetPos(*item, {world.x, world.y, 0});
  Shift(item->GetObject(), 0, numberLift);
  Rise(item, text, color);
}

// Compares local positions with the pool's other active labels. Names 100 and 60 wide collide when
// their centres are less than (100 + 60) / 2 + 28 = 108 apart across and less than 44 apart in
// height.
bool PopUpLabelPool::IsCovered(const PopUpLabel& item) const {
  const Vec2 place = item.GetObject().Position().XY();
  const auto covers = [&](const Object* child) {
    const auto* other = child->IsActive() ? child->Get<PopUpLabel>() : nullptr;
    if (!other || other == &item) return false;
    const Vec2 way = child->Position().XY() - place;
    const float words = (item.label->PrintedSize().x + other->label->PrintedSize().x) / 2;
    return std::abs(way.x) < words + kNameRoom.x && std::abs(way.y) < kNameRoom.y;
  };
  return std::ranges::any_of(GetObject().Children(), covers);
}

void PopUpLabelPool::SpawnText_Skill(Vec3 world, const std::string& text) {
  PopUpLabel* item = SpawnObject();
  WorldToWidgetPos(*item, world);
  Shift(item->GetObject(), 0, skillLift);
  // The text has to be set before the loop below measures it. Each step is as high as the room a
  // name needs, so one step clears a label at the same height, and the loop ends above the topmost
  // at the latest.
  Linger(item, text);
  while (IsCovered(*item)) Shift(item->GetObject(), 0, kNameRoom.y);
}

void PopUpTextPool::SpawnText_Dmg(Vec2 place, const std::string& text, const Color& color) {
  PopUpLabel* item = SpawnObject();
  item->GetObject().SetPosition({place.x, place.y, 0});
  Rise(item, text, color);
}

void PopUpTextPool::SpawnText_Skill(Vec2 place, const std::string& text) {
  PopUpLabel* item = SpawnObject();
  item->GetObject().SetPosition({place.x, place.y + 120, 0});
  Linger(item, text);
}

// ---- What came of a blow

void EffectResultObject::Setup(int value, EffectResultType type) {
  using enum EffectResultType;
  SetShown(damageObject, type == Damage);
  SetShown(criticalObject, type == Critical);
  SetShown(healObject, type == Heal);
  SetShown(missObject, type == Miss);
  SetShown(immunityObject, type == Immunity);
  // All three labels get the number, though at most one of their parents is shown.
  const std::string number = CountText(value);
  for (const auto& label : {damageValueLabel, criticalValueLabel, healValueLabel}) {
    ::SetText(label, number);
  }
}

void EffectResultObjectPool::WorldToWidgetPos(Object& item, Vec3 world) {
  Place(item, world, WorldCamera(mainCam), Camera::ForLayer(GetObject().Layer()));
}

// From 1 on it touches no other that can still be read.
float EffectResultObjectPool::RoomAt(Vec2 rest, const EffectResultObject& result) const {
  // Stays at the largest float when no other number is active, so the first place tried is then
  // taken.
  float room = std::numeric_limits<float>::max();
  for (const Object* child : GetObject().Children()) {
    const auto* other = child->IsActive() ? child->Get<EffectResultObject>() : nullptr;
    if (!other || other == &result) continue;
    // Measures to where the others will rest, not to where they are in their rise. With both sizes
    // 1, a way of 55 across and 69 up gives max(0.5, 1.5) = 1.5, which is free: being clear in one
    // direction is enough.
    const Vec2 way = other->rest - rest, needed = kNumberRoom * ((other->size + result.size) / 2);
    room = std::min(room, std::max(std::abs(way.x) / needed.x, std::abs(way.y) / needed.y));
  }
  return room;
}

// To the first free place around it, or else to the one with the most room.
Vec2 EffectResultObjectPool::Scatter(const EffectResultObject& result) const {
  Vec2 best;
  float most = -1;
  // The first try is kept in any case, as no room is below 0. Rooms of 0.4, 0.9 and 0.7 leave the
  // second place as the best until one reaches 1 or the tries run out.
  for (int i = 0; i < kMostPlaces && most < 1; ++i) {
    const int x = Random::Shared().Range(-100, 100), y = Random::Shared().Range(-50, 50);
    const Vec2 way{static_cast<float>(x), static_cast<float>(y)};
    const float room = RoomAt(result.rest + way, result);
    if (room <= most) continue;
    best = way;
    most = room;
  }
  return best;
}

void EffectResultObjectPool::SpawnText_Dmg(Vec3 world, int value, EffectResultType type,
                                           float size) {
  const bool isCritical = type == EffectResultType::Critical;
  const float rise = isCritical ? 20 : kRise;
  const Ref<EffectResultObject> result = SpawnObject();
  result->Setup(value, type);
  Object& item = result->GetObject();
  WorldToWidgetPos(item, world);
  result->size = size;
  // Lowers the start so that the end of the rise stays within `highest`: at y 500 with a limit of
  // 700 and a rise of 80, min(150, 120) = 120 and it rests at 700. Scatter may still move it from
  // there.
  const float start = std::min(lift, highest - rise - item.Position().y);
  result->rest = item.Position().XY() + Vec2{0, start + rise};
  // Scatter reads the size and the resting place of the result, so both must be set by now.
  const Vec2 way = Scatter(*result);
  result->rest = result->rest + way;
  // The rise is left out here, since Lift adds it and so ends at `rest`.
  Shift(item, way.x, way.y + start);

  // At size 1 a critical number shrinks from `criticalFrom` to 1.125 and the others from 2 to 0.9.
  const float rest = size * 0.9f;
  if (isCritical) {
    Resize(item, criticalFrom, 1.25f * rest, 0.15f);
  } else {
    Resize(item, 2, rest, 0.2f);
  }
  Lift(item, rise).OnEnd([this, result] { Recycle(result); });
}

}  // namespace RBattleSystem::Client
