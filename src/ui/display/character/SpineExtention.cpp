/*
 * Adds the named skins in their order to a new one, which leaves the figure's own skins unchanged,
 * and puts it on the pose; a figure without a pose is left alone.
 */
#include "ui/display/character/SpineExtention.h"

#include "engine/figures/Figure.h"

std::shared_ptr<const FigureSkin> SpineExtention::MakeSkin(
    const FigureData& data, std::string_view name, const std::vector<std::string>& skinNames) {
  auto whole = std::make_shared<FigureSkin>(std::string(name));
  for (const std::string& part : skinNames) {
    if (auto skin = data.FindSkin(part)) whole->Add(*skin);
  }
  return whole;
}

void SpineExtention::CombineSkins(Figure& figure, const std::vector<std::string>& skinNames) {
  FigurePose* pose = figure.Pose();
  if (!pose) return;
  pose->SetSkin(MakeSkin(pose->Data(), "main", skinNames));
  // Comes after the change of skin, so that the slots are reset with the new one in place.
  pose->RestSlots();
  figure.Refresh();
}
