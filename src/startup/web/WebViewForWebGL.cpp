/*
 * Shows a web page by sending scripts to the page that hosts the game. ShowURL remembers the
 * object and camera it was given, so that RefreshSize can work out the place again without them.
 * Where the device offers no evaluateScript, the scripts are dropped.
 */
#include "startup/web/WebViewForWebGL.h"

#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/objects/Object.h"
#include "engine/values/Json.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(WebViewForWebGL);

namespace {
// Scripts are not logged: the address in them names the player.
void Evaluate(const std::string& script) {
  if (const auto& evaluate = Device::Current().evaluateScript) evaluate(script);
}
}  // namespace

WebViewForWebGL& WebViewForWebGL::GetInstance() {
  if (!instance_) {
    Object& object = Object::Create("WebViewForWebGL");
    object.KeepAcrossScenes();
    instance_ = object.Add<WebViewForWebGL>();
  }
  return *instance_;
}

void WebViewForWebGL::ShowURL(std::string address, Object& area, Camera& camera) {
  url_ = MiscUtilities::AppendNeededURL(std::move(address));
  // Without a question mark find gives npos, and the whole address is logged.
  LogInfo("[WebView For WebGL] ShowURL: " + url_.substr(0, url_.find('?')));
  frame_ = area;
  targetCamera_ = camera;
  // Writing the address as JSON adds the quotes and escapes those inside it, so it stays one
  // string argument.
  Evaluate(Format("ShowURL({0},{1})", Json(url_).Write(), Margins()));
}

void WebViewForWebGL::SetVisibility(bool visible) {
  Evaluate(Format("SetVisibility_ForWebGL(\"{0}\")", visible));
}

void WebViewForWebGL::RefreshSize() {
  if (frame_ && targetCamera_) Evaluate(Format("SetMargins_ForWebGL({0})", Margins()));
}

// Needs both frame_ and targetCamera_; ShowURL sets them and RefreshSize tests them first.
std::string WebViewForWebGL::Margins() const {
  const Widget* widget = frame_->Get<Widget>();
  const Rect area = widget ? widget->Area() : Rect{{}, frame_->Size()};
  const Vec2 screen = Painter::ScreenSize();
  auto onScreen = [this](Vec2 place) {
    return targetCamera_->WorldToScreen(frame_->ToWorld({place.x, place.y, 0}));
  };
  const Vec2 low = onScreen(area.center - area.size * 0.5f);
  const Vec2 high = onScreen(area.center + area.size * 0.5f);
  // The screen counts upwards from the bottom, the result downwards from the top. On a screen of
  // 1000 by 500, corners at (100,50) and (600,450) give 10,10,50,80.
  return Format("{0},{1},{2},{3}", low.x / screen.x * 100, (screen.y - high.y) / screen.y * 100,
                (high.x - low.x) / screen.x * 100, (high.y - low.y) / screen.y * 100);
}
