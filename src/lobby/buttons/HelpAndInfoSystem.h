// The help and the information button of a screen. Each can be pressed while there is something to
// read.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Button;
class HelpPageTrigger;
class OpenWebviewButton;

class HelpAndInfoSystem : public Component {
 public:
  // Before the screen is shown for the first time. What is empty stays as it was.
  void Setup(const std::string& helpFlag, const std::string& infoTag);
  // The web page about that; a tag without "#" is an address itself.
  static std::string GetHelperURL(const std::string& tag);

  std::string helpFlag;
  Ref<HelpPageTrigger> helpButton;
  Ref<Button> _helpButton;
  std::string infoTag;
  Ref<OpenWebviewButton> infoButton;
  Ref<Button> _infoButton;

  void created() override;

 private:
  FIELDS(HelpAndInfoSystem, Component, helpFlag, helpButton, _helpButton, infoTag, infoButton,
         _infoButton)
};
