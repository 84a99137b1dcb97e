// Aligns the label beside it as the player's language wants it.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/widgets/TextLayout.h"

class SetAlignmentByLanguage : public Component {
 public:
  struct Content {
    std::string language;
    TextAlign alignment = TextAlign::Center;
    FIELDS(Content, void, language, alignment)
  };
  std::vector<Content> contents;

  void created() override;

 private:
  FIELDS(SetAlignmentByLanguage, Component, contents)
};
