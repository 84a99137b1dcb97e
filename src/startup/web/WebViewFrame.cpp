/*
 * Makes the device's web view when first needed, lays it over frame_, and shows or hides it
 * together with this component. SetUp is tried on enabling and again in ShowURL while there is no
 * view yet. A message from the page can hide it, and frame() keeps the two captions in step with
 * whether the view has a page.
 */
#include "startup/web/WebViewFrame.h"

#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Painter.h"

REGISTER_COMPONENT(WebViewFrame);

void WebViewFrame::enabled() { SetUp(); }

void WebViewFrame::frame() {
  if (!webView_) return;
  const bool hasPage = webView_->HasPage();
  SetText(elsewhere_, Caption::Get(hasPage ? "lobby_web_elsewhere" : "lobby_web_noBrowser"));
  // What follows the question mark names the player.
  SetText(address_, hasPage ? "" : url_.substr(0, url_.find('?')));
}

void WebViewFrame::ShowURL(std::string address) {
  address = MiscUtilities::AppendNeededURL(std::move(address));
  LogInfo("[WebView] ShowURL: " + address.substr(0, address.find('?')));
  SetActive(true);
  url_ = address;
  if (!webView_ && !SetUp()) return;
  webView_->Load(url_);
  SetVisibility(true);
}

void WebViewFrame::SetVisibility(bool visible) {
  if (!webView_) return;
  webView_->SetVisible(visible);
  SetActive(visible);
}

bool WebViewFrame::SetUp() {
  if (webView_) return true;
  auto& make = Device::Current().makeWebView;
  if (!make) return false;
  // A message may arrive after this component is gone, so the callback tests its Ref first.
  webView_ = make([self = Ref(this)](std::string message) {
    if (self) self->TakeMessage(message);
  });
  // Measured once for each view made, so the frame and camera must already be in their places.
  if (webView_) FitToFrame();
  return webView_ != nullptr;
}

void WebViewFrame::FitToFrame() {
  if (!frame_ || !targetCamera_) return;
  auto corners = frame_->WorldCorners();
  auto pixel = [this](Vec3 corner) {
    Vec2 place = targetCamera_->WorldToScreen(corner);
    return std::pair(RoundToInt(place.x), RoundToInt(place.y));
  };
  // Corners 0 and 2 are opposite ones, lower left and upper right, which is enough for a
  // rectangle.
  auto [left, bottom] = pixel(corners[0]);
  auto [right, top] = pixel(corners[2]);
  Vec2 screen = Painter::ScreenSize();
  int width = RoundToInt(screen.x), height = RoundToInt(screen.y);
  int fromTop = std::abs(height - top), fromRight = std::abs(width - right);
  std::string layout =
      Format("LT:({0},{1}) ({2},{3}) \ncw:{4} ch:{5}\n fw:{6} fh:{7},\n sw:{8} sh:{9}", left,
             fromTop, width, height, width, height, right - left, top - bottom, width, height);
  LogInfo(layout);
  if (label_) label_->SetText(layout);
  // The view takes distances from the four screen edges. On a screen of 1080 by 1920, corners at
  // (40,200) and (1040,1700) give left 40, top 220, right 40 and bottom 200.
  webView_->SetMargins(left, fromTop, fromRight, bottom);
}

// Just the beginning is compared, so a message may carry more text after its word.
void WebViewFrame::TakeMessage(const std::string& message) {
  // Pages also send "updateUserData", "startBGM_" and "startQuest_", which ask for nothing here.
  if (message.starts_with("backToHomePage")) SetVisibility(false);
}
