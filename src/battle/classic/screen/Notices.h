// The small things that a battle in turns shows for a while: numbers, lines of its log and the
// signs of buffs.
#pragma once

#include <memory>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;
class Sprite;
struct SkillInformation;

// A number that counts up over a unit, rises and destroys itself.
class DamageBoard : public Component {
 public:
  void Setup(int v);
  void SetupMiss();

  Ref<Object> CriticalObject;
  Ref<Label> Elemental, Damage, Miss;

  void frame() override;

 private:
  Routine Live();

  int targetNum = 1000, currentNum = 0;

  FIELDS(DamageBoard, Component, CriticalObject, Elemental, Damage, Miss)
};

class LogObject : public Component {
 public:
  // The lines that are there, oldest first.
  static inline std::vector<Ref<LogObject>> Logs;

  void Remove();

  Ref<Sprite> Back;
  Ref<Label> Text;
  // Seconds left.
  float LifeTime = 200;

  void frame() override;

 private:
  FIELDS(LogObject, Component, Back, Text, LifeTime)
};

class BuffObject : public Component {
 public:
  Ref<Label> stack;
  Ref<Sprite> Icon;

 private:
  FIELDS(BuffObject, Component, stack, Icon)
};

// Marks a unit that a skill can be aimed at.
class TargetToken : public Component {
 public:
  std::shared_ptr<const SkillInformation> Skill;
  Ref<Sprite> Token;

 private:
  FIELDS(TargetToken, Component, Token)
};
