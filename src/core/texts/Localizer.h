// Shows a caption on the label beside it, in the player's language.
#pragma once

#include <string>
#include <vector>

#include "core/texts/PropertyReference.h"

class Localizer : public Component {
 public:
  // The caption's id.
  std::string key;
  // What fills the caption's places {0}, {1} and so on.
  std::vector<PropertyReference> propertyReferences;

  // To be called when one of those values has changed.
  void Refresh();

  void enabled() override;

 private:
  FIELDS(Localizer, Component, key, propertyReferences)
  OPERATIONS(Localizer, Refresh)
};
