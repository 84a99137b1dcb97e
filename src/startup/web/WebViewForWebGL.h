// The web view of the browser edition: the page that hosts the game shows it, and is told by
// scripts (Device::evaluateScript) what to show and where.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Camera;

class WebViewForWebGL : public Component {
 public:
  static WebViewForWebGL& GetInstance();

  // Over the area of that object: its widget's, or else its size.
  void ShowURL(std::string address, Object& area, Camera& camera);
  void SetVisibility(bool visible);
  // After the area or the screen has changed.
  void RefreshSize();

 private:
  // Left, top, width and height, in hundredths of the screen.
  std::string Margins() const;

  static inline Ref<WebViewForWebGL> instance_;
  std::string url_;
  Ref<Camera> targetCamera_;
  Ref<Object> frame_;

  FIELDS(WebViewForWebGL, Component)
};
