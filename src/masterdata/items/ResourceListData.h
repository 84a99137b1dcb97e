// The catalogue of content that the asset viewer for developers lists.
#pragma once

#include <string>

#include "masterdata/Table.h"

struct ResourceListInformation {
  int ID = 0;
  std::string Catalog, Bundle, Asset, Note;
  FIELDS(ResourceListInformation, void, ID, Catalog, Bundle, Asset, Note)
};

class ResourceListData : public Table<ResourceListInformation> {
 public:
  static ResourceListData& GetInstance() { return Singleton<ResourceListData>(); }
  ResourceListData() : Table("ResourceList") {}

  RecordPtr<ResourceListInformation> GetDataInfo(int ID) const;
};
