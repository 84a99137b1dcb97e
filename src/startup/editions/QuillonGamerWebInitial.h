// The first scene of the Quillon edition, whose page has signed the player in: straight to the
// title.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Label;

class QuillonGamerWebInitial : public Component {
 public:
  void ShowMessage(std::string text);

  void started() override;

 private:
  Ref<Label> message;

  FIELDS(QuillonGamerWebInitial, Component, message)
  OPERATIONS(QuillonGamerWebInitial, ShowMessage)
};
