// Opens a web page in the system's browser.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class AppOpenURLButton : public Component {
 public:
  // The address, or "#" and the key of the configuration text that holds it.
  std::string url;

  void OnClk();

 private:
  FIELDS(AppOpenURLButton, Component, url)
  OPERATIONS(AppOpenURLButton, OnClk)
};
