/*
 * Finds a catalogue entry by its ID; a miss is logged and gives null.
 */
#include "masterdata/items/ResourceListData.h"

RecordPtr<ResourceListInformation> ResourceListData::GetDataInfo(int ID) const {
  auto found = FindFirst([ID](const ResourceListInformation& info) { return info.ID == ID; });
  if (!found) LogWarning("Missing ResourceList Information: " + std::to_string(ID));
  return found;
}
