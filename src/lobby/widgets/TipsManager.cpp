/*
 * Shows a random tip of the configured categories at the start and pages through them in a circle.
 * Each change goes through SetTip, which keeps the index, the labels and the figure in step.
 */
#include "lobby/widgets/TipsManager.h"

#include "core/settings/ConfigStringData.h"
#include "engine/figures/Figure.h"
#include "engine/values/Random.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(TipsManager);

void TipsManager::started() {
  auto categories = ConfigStringData::GetInstance().GetList<int>("1_download_tipShowCategory");
  // Without a configured list, category 0 is used.
  if (categories.empty()) categories = {0};
  Tips = TipData::GetInstance().GetInformation(categories);
  RandonTip();
}

void TipsManager::RandonTip() {
  if (!Tips.empty()) SetTip(Random::Shared().Range(0, static_cast<int>(Tips.size())));
}

void TipsManager::Move(int step) {
  const int count = static_cast<int>(Tips.size());
  // Adding count keeps the remainder from going negative: with 5 tips, one step back from 0 gives
  // (0 - 1 + 5) % 5 = 4.
  if (count > 0) SetTip((current + step + count) % count);
}

void TipsManager::SetTip(int index) {
  if (index < 0 || index >= static_cast<int>(Tips.size())) return;
  current = index;
  const TipInformation& tip = *Tips[static_cast<size_t>(index)];
  if (Caption) Caption->SetText(tip.GetCaption());
  if (Text) Text->SetText(tip.GetTip());
  // The labels are already written, so without a figure or its skin the tip can still be read.
  if (!spine || !spine->SetSkin(tip.spine_skin)) return;
  if (FigurePose* pose = spine->Pose()) pose->RestSlots();
  spine->Refresh();
}
