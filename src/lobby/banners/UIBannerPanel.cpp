#include "lobby/banners/UIBannerPanel.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/loop/Time.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/CenterOnChild.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "lobby/banners/UIBanner.h"
#include "lobby/commands/Link.h"
#include "masterdata/lobby/BannerData.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UIBannerPanel);

namespace {
using Banners = std::vector<RecordPtr<BannerInformation>>;

template <typename Cell, typename Fill>
Routine ShowCells(BaseScrollView& list, const Banners& banners, Fill fill) {
  list.SetSort(BaseScrollView::SortByNumericNameAscending);
  auto setup = [fill](int index, const auto& banner, BaseScrollViewObject& row, bool& isUsed) {
    Cell* cell = row.GetComponent<Cell>();
    isUsed = cell != nullptr;
    if (cell) return fill(*cell, index, *banner);
    LogWarning(Format("Didn't attach UIBanner script. (order: {0})", banner->order));
  };
  return list.ShowList(banners, setup, {}, kListToStart);
}
}  // namespace

void UIBannerPanel::ClickBannerCB(const std::string& link) { Link::Follow(link); }

// ---- Building

void UIBannerPanel::enabled() {
  if (isFirstTimeInitial) {
    if (!Initialize()) return Close();
    ::StartRoutine(ShowList());
  } else if (isAlreadySetup) {
    ResetAnimate();
    isBannerReadyToMove = activeBannerConter > 1;
  }
}

void UIBannerPanel::disabled() { isBannerReadyToMove = false; }

void UIBannerPanel::ForceOpen() {
  isFirstTimeInitial = true;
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

Routine UIBannerPanel::ShowList() {
  const Ref<UIBannerPanel> self(this);
  Banners banners = BannerData::GetInstance().GetActiveList(BannerData::Type::LOBBY_BANNER);
  if (banners.empty()) co_return Close();
  std::ranges::stable_sort(banners, {}, [](const auto& banner) { return banner->order; });
  move_.Cancel();
  co_await ShowCells<UIBanner>(*scrollView, banners, [](UIBanner& cell, int i, const auto& banner) {
    cell.Initialize(i, banner, ClickBannerCB);
  });
  if (!self) co_return;
  isFirstTimeInitial = false;
  activeBannerConter = scrollView->counter();
  if (activeBannerConter == 0) co_return Close();

  co_await ShowCells<UIBannerDot>(*dotScrollView, banners,
                                  [](UIBannerDot& dot, int i, const auto&) {
                                    dot.SetupUID(UIBanner::UIDOf(i));
                                    dot.SetDot(i == 0);
                                  });
  if (!self) co_return;
  UpdateDots(0);
  isBannerReadyToMove = activeBannerConter > 1;
  isAlreadySetup = true;
}

// ---- Moving

void UIBannerPanel::frame() {
  if (!isBannerReadyToMove) return;
  if (scrollView->ScrollView->IsPressed()) {
    move_.Cancel();
    movingTimer = -movingSpeed;
  } else if (movingTimer < autoMovingTimeInterval) {
    movingTimer += Time::Delta();
  } else {
    movingTimer = -movingSpeed;
    AutoMoving();
  }
}

void UIBannerPanel::AutoMoving() {
  if (!bnGrid || !bnPanel) return;
  if (activeIndex + movingDirection >= activeBannerConter) movingDirection = -1;
  if (activeIndex + movingDirection < 0) movingDirection = 1;
  AnimateBanner(activeIndex + movingDirection);
  UpdateDots(activeIndex + movingDirection);
}

void UIBannerPanel::AnimateBanner(int index) {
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
