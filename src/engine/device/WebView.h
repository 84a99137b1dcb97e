// A web page shown over a part of the screen.
#pragma once

#include <string>

class WebView {
 public:
  virtual ~WebView() = default;
  virtual void Load(const std::string& address) = 0;
  // What stays free of it at the edges of the screen, in pixels.
  virtual void SetMargins(int left, int top, int right, int bottom) = 0;
  virtual void SetVisible(bool visible) = 0;
};

// A desktop has its pages in the system browser, beside the game.
class DesktopWebView final : public WebView {
 public:
  void Load(const std::string& address) override;
  void SetMargins(int, int, int, int) override {}
  void SetVisible(bool) override {}
};
