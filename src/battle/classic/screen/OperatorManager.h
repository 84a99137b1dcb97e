// The arena's commentator. A scene has one; she says a line of the table `PvPLine` when she is told
// what has happened, and keeps quiet for a moment after that.
#pragma once

#include <optional>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/objects/Object.h"

class Label;
class Sprite;

class OperatorManager : public Component {
 public:
  static inline Ref<OperatorManager> ins;
  static OperatorManager* GetInstance() { return ins.Get(); }

  void Talk(const std::string& dialogueType);
  void Close() { SetActive(false); }

  // The battle is one of the arena; in any other she says nothing.
  bool isPVP = false;

  void created() override;

 private:
  Ref<Label> Message, Name;
  Ref<::Sprite> Sprite;
  // The time of her last line.
  std::optional<double> timestamp;

  FIELDS(OperatorManager, Component, Message, Name, Sprite)
  OPERATIONS(OperatorManager, Close)
};
