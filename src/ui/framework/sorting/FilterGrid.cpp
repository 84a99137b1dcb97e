/*
 * Places the cells from their keys alone: what stands before the first underscore is the group,
 * and a change of group between neighbours starts a new row. The children must arrive with their
 * groups together, or a group would get a second heading.
 */
#include "ui/framework/sorting/FilterGrid.h"

#include <optional>

#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "ui/framework/sorting/UISortNFilterObject.h"

REGISTER_COMPONENT(FilterGrid);

void FilterGrid::Arrange(const std::vector<Object*>& children) {
  // Empty before the first child, so even a child without a key, whose group is "", begins a
  // group.
  std::optional<std::string> lastGroup;
  int column = 0;
  // Half a cell above zero: with the defaults the first step of 200 + 48 puts the first row's
  // middle at -148, leaving 0 to -48 for its heading.
  float y = cellHeight / 2;
  for (Object* child : children) {
    const auto* entry = child->Get<UISortNFilterObject>();
    const std::string group = entry ? entry->key.substr(0, entry->key.find('_')) : "";
    const bool beginsGroup = group != lastGroup;
    // A seventh entry of one group wraps with a step of 200, without room for a heading.
    if (beginsGroup || column >= maxPerLine) {
      column = 0;
      y -= cellHeight + (beginsGroup ? headingHeight : 0);
    }
    child->SetPosition({static_cast<float>(column++) * cellWidth, y, 0});
    lastGroup = group;

    Object* title = child->Find(heading);
    if (!title) continue;
    title->SetActive(beginsGroup);
    Label* words = title->GetInChildren<Label>();
    if (words) words->SetText(Caption::Get("2_lobby_filter_group_" + group));
  }
}
