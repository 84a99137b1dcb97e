#include "masterdata/lobby/InvisibleButtonData.h"

#include "core/settings/ProjectConfig.h"
#include "core/texts/ReplaceAll.h"

REGISTER_TABLE(InvisibleButtonData, "InvisibleButton.json");

// What stands for the platform in keys is followed by its name.
static constexpr std::string_view kPlatform = "$Android";

RecordPtr<InvisibleButtonInformation> InvisibleButtonData::GetDataInfo(std::string key) const {
  key = ReplaceAll(ProjectConfig::ForEdition(key), "$", kPlatform);
  auto found = FindFirst([&key](const Information& button) { return button.key == key; });
  if (!found) LogWarning("Missing InvisibleButtonData Information: " + key);
  return found;
}
