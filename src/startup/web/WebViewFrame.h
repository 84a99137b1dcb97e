// Holds a web page over the area of a widget.
#pragma once

#include <memory>
#include <string>

#include "engine/device/WebView.h"
#include "engine/objects/ComponentType.h"

class Camera;
class Label;
class Widget;

class WebViewFrame : public Component {
 public:
  void ShowURL(std::string address);
  void SetVisibility(bool visible);

  void enabled() override;
  void frame() override;

 private:
  // False where this device has no web view.
  bool SetUp();
  void FitToFrame();
  // The page asks for something by a short text that begins with a known word.
  void TakeMessage(const std::string& message);

  std::string url_;
  Ref<Camera> targetCamera_;
  Ref<Widget> frame_;
  Ref<Label> label_;
  // Where the page is, for a device that shows it elsewhere, and its address, for one that cannot
  // show it at all. These may be missing.
  Ref<Label> elsewhere_, address_;
  std::unique_ptr<WebView> webView_;

  FIELDS(WebViewFrame, Component, url_, targetCamera_, frame_, label_, elsewhere_, address_)
};
