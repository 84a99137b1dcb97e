// The screen of the player's own guild: the frame around four pages. It asks for what the chosen
// tab needs, shows that page, and gives way to UIKnightFree when a reply says that the player
// belongs nowhere. The pages read only the account.
#pragma once

#include <memory>
#include <string>

#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class UIKnightInfo;
class UIRecoverPointButton;
class UITab;

enum class KnightInfoPageType { info = 0, members = 1, applies = 2, manage = 3, donate = 4 };

class KnightPage : public Component {
 public:
  // Draws it anew; it is shown by then.
  virtual void Fill(ListPlace place) = 0;

 protected:
  UIKnightInfo& Screen() const;

 private:
  FIELDS(KnightPage, Component)
};

class UIKnightInfo : public UIViewFlow {
 public:
  // The key of the tab.
  static std::string GetUITabType(KnightInfoPageType type);
  // For all that is answered with the guild itself.
  static constexpr FailureCaptions kGuildCaptions{"2_lobby_knight_GetMyKnightInfo",
                                                  "2_lobby_knight_GetMyKnightInfoFailed"};

  // It opens on the first page the next time.
  void Close() override;

  // ---- For the pages, once a failure has been shown.
  // Fills the page. Any failure closes the screen.
  void GetMyKnightInfoCB(const Answer& answer, ListPlace place = kListStays);
  // Whether the page goes on with it. Only a lost request closes the screen.
  bool Accepts(const Answer& answer);
  void RefreshContributions();

  void enabled() override;

 private:
  bool IsOn(KnightInfoPageType type) const;
  Routine ClickUITabCB();
  // Shows the active tab's page; null when there is none, or a page is missing.
  KnightPage* SwitchUI();

  Ref<UITab> uiTab;
  Ref<KnightPage> ui_info, ui_members, ui_applies, ui_manage;
  // The flag with its plate, beside the first two pages. Like the counter it may be missing.
  Ref<Object> crest;
  Ref<UIRecoverPointButton> uii_contributeInfo;
  // The guild has not been fetched since it was opened.
  bool isReopen = true;

  FIELDS(UIKnightInfo, UIViewFlow, uiTab, ui_info, ui_members, ui_applies, ui_manage, crest,
         uii_contributeInfo)
};
