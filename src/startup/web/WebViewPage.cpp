/*
 * Opens an address in the frame or in the system's browser, depending on a parameter that
 * ProcessingURL hands back with the final address. The closed callback runs at CloseWebview, or
 * right away for the browser, where no frame is left to close. TMPLinkHandler works apart from
 * this and sends tapped links of a text to the browser.
 */
#include "startup/web/WebViewPage.h"

#include "core/texts/Caption.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "startup/web/WebViewFrame.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(WebViewPage);
REGISTER_COMPONENT(TMPLinkHandler);

void WebViewPage::OpenWebview(const std::string& title, const std::string& url, WCallback closed) {
  // An empty address is only logged; the rest still runs.
  if (url.empty()) LogWarning("URL is empty.");
  if (title_) title_->SetText(title.empty() ? Caption::Get("x_webview_title") : title);
  // Stored before the address is processed, because the answer may call it.
  close_ = std::move(closed);
  MiscUtilities::ProcessingURL(url, [this](std::string address, auto parameters) {
    if (parameters.Get("openbrowser") == "true") {
      if (close_) close_();
      Device::Current().browser->Open(address);
    } else if (webView_) {
      webView_->ShowURL(address);
    }
  });
}

void WebViewPage::CloseWebview() {
  if (webView_) webView_->SetVisibility(false);
  if (close_) close_();
}

void WebViewPage::CloseAll() {
  CloseWebview();
  UIViewFlow::CloseAllUI();
}

void TMPLinkHandler::created() {
  if (!text_) return;
  // Holds the label and not the component; the tapped place is turned into world coordinates for
  // LinkAt.
  EventListener::Of(text_->GetObject()).onClick = [text = text_](Object& object) {
    Vec2 place = EventSystem::CurrentPlaceOn(object);
    std::string link = text->LinkAt(object.ToWorld({place.x, place.y, 0}));
    // Other links are commands of the game, which are not for here.
    if (link.starts_with("http")) Device::Current().browser->Open(link);
  };
}
