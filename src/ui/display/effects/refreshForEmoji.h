// Lets the platform have a panel's texts drawn anew after the pictures of emoji have changed.
#pragma once

#include "engine/objects/ComponentType.h"

class InterfaceRoot;
class Panel;

class refreshForEmoji : public Component {
 public:
  // For the one that started last.
  static void Refresh();

  Ref<InterfaceRoot> uIRoot;
  Ref<Panel> uIPanel;

  void started() override { instance_ = this; }

 private:
  static inline Ref<refreshForEmoji> instance_;

  FIELDS(refreshForEmoji, Component, uIRoot, uIPanel)
};
