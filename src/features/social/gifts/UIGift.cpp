/*
 * Fills one cell with a gift's sender, message, time left and rewards, and passes taps on to the
 * callback it was given. Setup can run again on the same cell: reward cards made earlier are
 * reused, and surplus ones are hidden. UIGiftLog adds the time of receipt and passes no callback,
 * so a tap there does nothing.
 */
#include "features/social/gifts/UIGift.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "core/time/TimeLeft.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "model/things/Gift.h"
#include "ui/framework/cells/UITemplateCard.h"

REGISTER_COMPONENT(UIGift);
REGISTER_COMPONENT(UIGiftLog);

namespace {
// Turns a backslash followed by the letter n into one real line break.
std::string WithLineBreaks(const std::string& text) { return ReplaceAll(text, "\\n", "\n"); }
}  // namespace

void UIGift::Setup(int index, const Gift* gift, Callback click) {
  SetActive(gift);
  // Hiding leaves the former texts, gift_uuid and callback in place.
  if (!gift) return;
  clickCB = std::move(click);
  gift_uuid = gift->uuid;
  fromLabel->SetText(WithLineBreaks(gift->from));
  std::string message = WithLineBreaks(gift->message);
  // Comes after WithLineBreaks, so written-out breaks go too. "\r\n" is removed first, or a lone
  // "\r" would remain. Nothing takes their place: "a\r\nb" becomes "ab".
  if (msgNeedReplaceEOL) message = ReplaceAll(ReplaceAll(message, "\r\n", ""), "\n", "");
  SetText(messageLabel, MiscUtilities::RegText(std::move(message)));
  ResetScrollView();
  SetText(endTimeLabel, gift->endTime.empty() ? "" : TimeLeftText(gift->time()));
  ShowRewards(index, *gift);
}

void UIGift::ShowRewards(int index, const Gift& gift) {
  if (!stuffPrefab || !stuffGrid) {
    return LogError("[UIGift] Either stuffPrefab or stuffGrid has not been set up!");
  }
  stuffPrefab->SetActive(false);
  const std::vector<Stuff> lines = gift.GetGiftList();
  // Five rewards with a maximum of 3 show three cards; a later gift with one reward keeps the
  // three and hides two.
  const size_t shown = std::min(lines.size(), static_cast<size_t>(showStuffMaxSize));
  while (uiStuffList.size() < shown) {
    Object& copy = Object::Copy(stuffPrefab->GetObject(), &stuffGrid->GetObject());
    uiStuffList.push_back(copy.Get<UITemplateCard>());
  }
  for (size_t i = 0; i < uiStuffList.size(); ++i) {
    uiStuffList[i]->SetActive(i < shown);
    if (i < shown) uiStuffList[i]->Setup(index, lines[i]);
  }
  stuffGrid->GetComponent<Arrangement>()->RepositionLater();
}

void UIGift::SetSelectState(bool isOn) { SetShown(selectedHint, isOn); }

void UIGift::ResetScrollView() {
  if (!scrollView) return;
  scrollView->ContentChanged();
  scrollView->ResetPosition();
}

void UIGift::ClickCallback() {
  // Calls a copy, since the callback may lead to a new Setup of this cell, which replaces clickCB.
  if (const Callback click = clickCB) click(*this);
}

bool UIGiftLog::Setup(int index, const GiftReceived& gift) {
  UIGift::Setup(index, &gift);
  timeLabel->SetText(Format(Caption::Get("2_lobby_gift_receiveTime"), gift.GetReceivedTime()));
  return true;
}
