// Keep a text of the account platform in its current language.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"

class Label;

namespace VuzevaZovazidu::UI {

class LocalizeString : public Component {
 public:
  std::string key;
  // Passes on the new text, and only when it is another.
  EventList onStringChanged;

  void UpdateString();

  void created() override { UpdateString(); }
  void enabled() override;
  void disabled() override;

 protected:
  std::string handlingString;

 private:
  int listener_ = 0;

  FIELDS(LocalizeString, Component, key, onStringChanged)
};

// Writes it on a label: the one on its own object, unless another is named.
class LocalizeRichText : public LocalizeString {
 public:
  Ref<Label> text;

  void created() override;

 private:
  void HandleStringChanged();

  FIELDS(LocalizeRichText, LocalizeString, text)
};

}  // namespace VuzevaZovazidu::UI
