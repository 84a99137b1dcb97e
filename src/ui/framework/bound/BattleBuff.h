// The sign and the texts of a buff, as its record has them or as a fighter bears it. Any of its
// widgets may be missing.
// Source: BoundMarks.cpp
#pragma once

#include <memory>

#include "engine/objects/ComponentType.h"

class Label;
class Sprite;
struct Buff;
struct BuffInformation;

class BattleBuff : public Component {
 public:
  // Either may be null.
  void Setup(std::shared_ptr<const BuffInformation> info, const Buff* buff);
  void Setup_byId(int buffID);
  void ResetUI();
  // The picture that stands for buffs without one, and for null.
  static void ShowSign(::Sprite& sign, const BuffInformation* info);

  Ref<Label> Stack, MaxStack, BuffName, BuffInfo, Turn;
  Ref<::Sprite> Sprite;
  std::shared_ptr<const BuffInformation> dataInfo;

 private:
  FIELDS(BattleBuff, Component, Stack, MaxStack, BuffName, BuffInfo, Turn, Sprite)
};
