/*
 * Fills a list of banners and a matching row of dots, then moves the list to and fro on a timer.
 * enabled() builds both once and later only sets the movement going again, while frame() counts
 * the rest between moves and hands over to AutoMoving(). Automatic moves and centred banners both
 * end in UpdateDots(), which keeps activeIndex, the place the next move starts from.
 */
#include "lobby/banners/UIBannerPanel.h"

#include <algorithm>

#include "engine/loop/Time.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/banners/UIBanner.h"
#include "lobby/commands/Link.h"
#include "masterdata/lobby/BannerData.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UIBannerPanel);

void UIBannerPanel::ClickBannerCB(const std::string& link) { Link::Follow(link); }

// ---- Building

void UIBannerPanel::enabled() {
  if (isFirstTimeInitial) {
    Initialize() ? ShowList() : Close();
  } else if (isAlreadySetup) {
    ResetAnimate();
    isBannerReadyToMove = activeBannerConter > 1;
  }
}

void UIBannerPanel::disabled() { isBannerReadyToMove = false; }

void UIBannerPanel::ForceOpen() {
  isFirstTimeInitial = true;
  // Off and on again, so that enabled() runs even when the panel is already showing.
  SetActive(false);
  SetActive(true);
}

void UIBannerPanel::Close() {
  isAlreadySetup = false;
  SetActive(false);
}

bool UIBannerPanel::Initialize() {
  if (!centerController || !scrollView || !dotScrollView) return false;
  centerController->onCenter = [this](Object& centred) { CenterControllCB(centred); };
  if (!bnPanel && scrollView->ScrollView) bnPanel = scrollView->ScrollView->GetPanel();
  if (!bnGrid && scrollView->Grid) bnGrid = scrollView->Grid->GetComponent<Grid>();
  ResetAnimate();
  return true;
}

void UIBannerPanel::ShowList() {
  auto banners = BannerData::GetInstance().GetActiveList(BannerData::Type::LOBBY_BANNER);
  // isFirstTimeInitial has not been cleared by this point, so the next showing looks for banners
  // again.
  if (banners.empty()) return Close();
  std::ranges::sort(banners, {}, [](const auto& banner) { return banner->order; });
  // A move still running would go on shifting the list under the new banners.
  move_.Cancel();
  scrollView->Show<UIBanner>(banners, [](UIBanner& cell, const auto& banner, int index) {
    cell.Initialize(index, *banner, ClickBannerCB);
  });
  dotScrollView->Show<UIBannerDot>(banners, [](UIBannerDot& dot, const auto&, int index) {
    dot.SetupUID(UIBanner::UIDOf(index));
  });
  UpdateDots(0);
  activeBannerConter = static_cast<int>(banners.size());
  isFirstTimeInitial = false;
  isBannerReadyToMove = activeBannerConter > 1;
  isAlreadySetup = true;
}

// ---- Moving

void UIBannerPanel::frame() {
  if (!isBannerReadyToMove) return;
  if (scrollView->ScrollView->IsPressed()) {
    move_.Cancel();
    // Set back in each frame of the press, so the count begins at the release.
    movingTimer = -movingSpeed;
  } else if (movingTimer < autoMovingTimeInterval) {
    movingTimer += Time::Delta();
  } else {
    // Starting below zero keeps the move itself out of the rest: with 1 and 5 the timer runs from
    // -1 to 5, so moves start about six seconds apart.
    movingTimer = -movingSpeed;
    AutoMoving();
  }
}

void UIBannerPanel::AutoMoving() {
  if (!bnGrid || !bnPanel) return;
  // Turns round at either end: with three banners the index goes 0, 1, 2, 1, 0. It needs at least
  // two, which isBannerReadyToMove sees to; a single one would be sent to index 1.
  if (activeIndex + movingDirection >= activeBannerConter) movingDirection = -1;
  if (activeIndex + movingDirection < 0) movingDirection = 1;
  // Before UpdateDots(), which changes activeIndex; the other way round the list would aim one
  // banner too far.
  AnimateBanner(activeIndex + movingDirection);
  UpdateDots(activeIndex + movingDirection);
}

void UIBannerPanel::AnimateBanner(int index) {
  // Object and clip move by opposite amounts, so the window stays put while the banners slide:
  // index 2 at a cell width of 600 ends at object x -1200 and clip offset 1200.
  auto scrollTo = [panel = bnPanel](float x) {
    Object& list = panel->GetObject();
    list.SetPosition({-x, list.Position().y, 0});
    panel->SetClipOffset({x, panel->ClipOffset().y});
  };
  const float to = static_cast<float>(index) * bnGrid->cellWidth;
  move_.Cancel();
  move_ = Motion::Between<float>(-bnPanel->GetObject().Position().x, to, movingSpeed, scrollTo);
  move_.SetEase(movingEase).TieTo(bnPanel);
}

void UIBannerPanel::CenterControllCB(Object& centred) {
  if (const auto* banner = centred.Get<UIBanner>()) UpdateDots(banner->GetIndex());
}

void UIBannerPanel::UpdateDots(int index) {
  activeIndex = index;
  const std::string lit = UIBanner::UIDOf(activeIndex);
  for (const auto& row : dotScrollView->GetObjects()) {
    if (auto* dot = row->GetComponent<UIBannerDot>()) dot->SetDot(dot->GetUID() == lit);
  }
}
