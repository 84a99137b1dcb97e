// Keeps the label beside it empty in some languages, whatever is written into it.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;

class InvisibleLabelByLanguage : public Component {
 public:
  struct Content {
    std::string language;
    bool invisible = false;
    FIELDS(Content, void, language, invisible)
  };
  std::vector<Content> contents;

  void created() override;
  void afterFrame() override;

 private:
  // None where the label is to be seen.
  Ref<Label> target_;

  FIELDS(InvisibleLabelByLanguage, Component, contents)
};
