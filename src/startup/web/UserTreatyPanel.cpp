/*
 * Shows the terms in a web page and reports the player's decision through the two actions given to
 * Open. While needCheckBox is set, OK confirms only once the box is ticked; otherwise it confirms
 * at once. The tick has no field of its own: it is whether the Checked widget is active, and it is
 * cleared each time the panel is enabled.
 */
#include "startup/web/UserTreatyPanel.h"

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Widget.h"
#include "startup/web/WebViewPage.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(UserTreatyPanel);

void UserTreatyPanel::Open(Action confirm, Action cancel) {
  confirm_ = std::move(confirm);
  cancel_ = std::move(cancel);
  OnWebLink();
  SetActive(true);
}

void UserTreatyPanel::OnWebLink() {
  if (!webViewPage) return;
  webViewPage->OpenWebview(Caption::Get("2_lobby_system_UserTreaty"),
                           ConfigStringData::GetInstance().GetConfig("0_title_userTreatyURL@"));
}

void UserTreatyPanel::enabled() {
  GetObject().SetScale(localScale);
  if (Checked) Checked->SetActive(false);
  if (checkBoxRoot) checkBoxRoot->SetActive(needCheckBox);
  ShowWhetherReady();
}

// Without a Checked widget the answer is false, so a panel that needs the box cannot be confirmed.
bool UserTreatyPanel::AgreeTreaty() const { return Checked && Checked->IsActive(); }

void UserTreatyPanel::SetCheckBox() {
  if (Checked) Checked->SetActive(!AgreeTreaty());
  ShowWhetherReady();
}

void UserTreatyPanel::ShowWhetherReady() {
  if (okButton) okButton->SetReady(!needCheckBox || AgreeTreaty());
}

void UserTreatyPanel::OnOkCallback() {
  if (!needCheckBox || AgreeTreaty()) {
    if (confirm_) confirm_(GetObject());
    return Close();
  }
  // The page is closed before the warning opens, and the warning's callback opens it again.
  if (webViewPage) webViewPage->CloseWebview();
  UIPopUp_::Open(Caption::Get("0_title_ui_userTreaty"),
                 Caption::Get("0_title_userTreatyURL_warning"), [self = Ref(this)] {
                   if (self) self->OnWebLink();
                 });
}

void UserTreatyPanel::OnNoCallback() {
  if (cancel_) cancel_(GetObject());
  Close();
}

void UserTreatyPanel::Close() {
  if (webViewPage) webViewPage->CloseWebview();
  SetActive(false);
}
