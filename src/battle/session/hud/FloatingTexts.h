// The numbers and words that rise over a battle. Each comes from its pool and goes back by itself.
#pragma once

#include <limits>
#include <string>

#include "battle/session/EffectResultType.h"
#include "battle/session/scene/ComponentPool.h"
#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"
#include "engine/values/Color.h"

class Camera;
class Label;
class Widget;

class PopUpLabel : public Component {
 public:
  void SetText(const std::string& text);
  // The colour and the alpha of the letters are set apart.
  void SetTextColor(const Color& color);
  void SetTextAlpha(float alpha);
  // How opaque the text and its ground are, 0 to 1.
  void SetGroupAlpha(float alpha);
  // Shows or hides it at once, in the middle of that time.
  Motion SwitchGroup(bool isShown, float seconds);

  // May be missing.
  Ref<Widget> widget;
  Ref<Label> label;

 private:
  FIELDS(PopUpLabel, Component, widget, label)
};

namespace RBattleSystem::Client {

// What the pools of plain texts have in common.
class FloatingLabelPool : public ComponentPool<PopUpLabel> {
 protected:
  // The text grows, rises from its place and fades.
  void Rise(Ref<PopUpLabel> item, const std::string& text, const Color& color);
  // The text stands still for a second.
  void Linger(Ref<PopUpLabel> item, const std::string& text);

 private:
  FIELDS(FloatingLabelPool, Component, componentPrefab, capacity, maxSize)
};

// Takes places of the battlefield.
class PopUpLabelPool : public FloatingLabelPool {
 public:
  void SpawnText_Dmg(Vec3 world, const std::string& text, const Color& color);
  void SpawnText_Skill(Vec3 world, const std::string& text);
  void WorldToWidgetPos(PopUpLabel& item, Vec3 world);

  Ref<Camera> widgetCamera, mainCam;
  // How far above the place each kind appears.
  float numberLift = 100, skillLift = 300;

 private:
  bool IsCovered(const PopUpLabel& item) const;

  FIELDS(PopUpLabelPool, FloatingLabelPool, widgetCamera, mainCam, numberLift, skillLift)
};

// Takes places in its own space.
class PopUpTextPool : public FloatingLabelPool {
 public:
  void SpawnText_Dmg(Vec2 place, const std::string& text, const Color& color);
  void SpawnText_Skill(Vec2 place, const std::string& text);

 private:
  FIELDS(PopUpTextPool, FloatingLabelPool)
};

// What came of a blow. It has a child for each kind; any may be missing.
class EffectResultObject : public Component {
 public:
  void Setup(int value, EffectResultType type);

  // Where it comes to rest, and how large.
  Vec2 rest;
  float size = 1;

 private:
  Ref<Object> damageObject, criticalObject, healObject, missObject, immunityObject;
  Ref<Label> damageValueLabel, criticalValueLabel, healValueLabel;

  FIELDS(EffectResultObject, Component, damageObject, damageValueLabel, criticalObject,
         criticalValueLabel, healObject, healValueLabel, missObject, immunityObject)
};

class EffectResultObjectPool : public ComponentPool<EffectResultObject> {
 public:
  void SpawnText_Dmg(Vec3 world, int value, EffectResultType type, float size);
  void WorldToWidgetPos(Object& item, Vec3 world);

  Ref<Camera> mainCam;
  // How far above the place they are scattered, and how high at most: further up something may lie
  // over them.
  float lift = 150, highest = std::numeric_limits<float>::max();
  // The scale from which a critical hit's number shrinks to its size.
  float criticalFrom = 5;

 private:
  float RoomAt(Vec2 rest, const EffectResultObject& result) const;
  Vec2 Scatter(const EffectResultObject& result) const;

  FIELDS(EffectResultObjectPool, Component, componentPrefab, capacity, maxSize, mainCam, lift,
         highest, criticalFrom)
};

}  // namespace RBattleSystem::Client
