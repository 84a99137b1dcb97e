// A button that the server shows or hides, with a picture and a message of its own.
#pragma once

#include <memory>

#include "lobby/gating/InvisibleButton.h"

class Localizer_Widget2D;
struct ButtonControllerDataByServer;

class ButtonControllerByServer : public InvisibleButton {
 public:
  void ShowMessageBox();

  Ref<Localizer_Widget2D> picture;
  std::shared_ptr<ButtonControllerDataByServer> controllerData;

  void created() override {}
  void enabled() override;

 private:
  FIELDS(ButtonControllerByServer, InvisibleButton, picture)
  OPERATIONS(ButtonControllerByServer, ShowMessageBox)
};
