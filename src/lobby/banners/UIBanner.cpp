/*
 * Shows a banner as a picture or as an object of its own and reports taps with its link. The
 * overload for a record passes goURL to the one that takes a link, then sets up the button and the
 * panels. The pop-up stores its closing callback and leaves the rest to UIBanner.
 */
#include "lobby/banners/UIBanner.h"

#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "lobby/commands/Link.h"
#include "masterdata/lobby/BannerData.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(UIBanner);
REGISTER_COMPONENT(UIBannerDot);
REGISTER_COMPONENT(UIBannerPopUpVer);

std::string UIBanner::UIDOf(int index) {
  return Caption::Get("ui_banner_formatOrder", std::to_string(index));
}

void UIBanner::Initialize(int index, const BannerInformation& banner, Callback clicked) {
  Initialize(index, banner.goURL, banner, std::move(clicked));
  SetShown(goButton, !URL.empty() && !Link::IsWebPage(URL));
  UIViewFlow* screen = GetComponent<UIViewFlow>();
  // Skipped for index 0, for plain pictures and where the object has no UIViewFlow.
  if (index > 0 && ui && screen) screen->RefreshViewFlowPanels();
}

void UIBanner::Initialize(int index, std::string link, const BannerInfo& picture,
                          Callback clicked) {
  this->index = index;
  URL = std::move(link);
  cb = std::move(clicked);
  SetupUID(UIDOf(index));
  // A result means that the banner is an object, and then the texture is hidden; null means that
  // it is a picture.
  ui = picture.SetBanner(&GetObject(), ui.Get(), texture.Get());
  SetShown(texture, !ui);
}

void UIBanner::Clear() {
  if (texture) texture->SetTexture(nullptr);
  if (ui) ui->Destroy();
}

void UIBanner::OnClk() {
  // Callback and link are both copied, since the handler may set this banner up anew while it
  // runs.
  if (const Callback clicked = cb) clicked(std::string(URL));
}

void UIBannerDot::SetDot(bool isLit) {
  active->SetActive(isLit);
  inactive->SetActive(!isLit);
}

// ---- As a pop-up

void UIBannerPopUpVer::Initialize(int index, const BannerInformation& banner, Callback clicked,
                                  Action closed) {
  closeCB = std::move(closed);
  UIBanner::Initialize(index, banner, std::move(clicked));
}

void UIBannerPopUpVer::Initialize(int index, std::string link, const BannerInfo& picture,
                                  Callback clicked, Action closed) {
  closeCB = std::move(closed);
  UIBanner::Initialize(index, std::move(link), picture, std::move(clicked));
}

void UIBannerPopUpVer::Close() {
  // The banner is emptied before the callback runs, so a banner that the callback sets up here
  // isn't cleared again.
  Clear();
  if (const Action closed = closeCB) closed();
}
