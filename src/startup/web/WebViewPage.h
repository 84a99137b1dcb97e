// The one way in which screens show a web page: in a frame of their own, or in the system's browser
// where the address says "openbrowser=true".
#pragma once

#include <functional>
#include <string>

#include "engine/objects/ComponentType.h"

class Label;
class WebViewFrame;

class WebViewPage : public Component {
 public:
  using WCallback = std::function<void()>;

  void OpenWebview(const std::string& title, const std::string& url, WCallback closed = {});
  void CloseWebview();
  // And every open screen.
  void CloseAll();

 private:
  Ref<WebViewFrame> webView_;
  Ref<Label> title_;
  WCallback close_;

  FIELDS(WebViewPage, Component, webView_, title_)
  OPERATIONS(WebViewPage, CloseWebview, CloseAll)
};

// Opens the web links in a text that the player taps.
class TMPLinkHandler : public Component {
 public:
  void created() override;

 private:
  Ref<Label> text_;
  FIELDS(TMPLinkHandler, Component, text_)
};
