// A web page shown over a part of the screen.
#pragma once

#include <memory>
#include <string>

class WebView {
 public:
  virtual ~WebView() = default;
  virtual void Load(const std::string& address) = 0;
  // What stays free of it at the edges of the screen, in pixels.
  virtual void SetMargins(int left, int top, int right, int bottom) = 0;
  virtual void SetVisible(bool visible) = 0;
  // False once it has turned out that the page cannot be shown.
  virtual bool HasPage() const { return true; }
};

// A desktop has its pages in the system browser, beside the game.
class DesktopWebView final : public WebView {
 public:
  void Load(const std::string& address) override;
  void SetMargins(int, int, int, int) override {}
  void SetVisible(bool) override {}
  bool HasPage() const override { return *hasPage_; }

 private:
  std::shared_ptr<bool> hasPage_ = std::make_shared<bool>(true);
};
