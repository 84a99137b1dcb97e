// Buttons that can be hidden, always or for a time.
#pragma once

#include <string>

#include "masterdata/Table.h"
#include "masterdata/TimeWindow.h"

struct InvisibleButtonInformation : TimeWindow {
  std::string key;
  bool invisible = false;
  FIELDS(InvisibleButtonInformation, void, key, invisible, TIME_WINDOW)
};

class InvisibleButtonData : public Table<InvisibleButtonInformation> {
 public:
  static InvisibleButtonData& GetInstance() { return Singleton<InvisibleButtonData>(); }
  InvisibleButtonData() : Table("InvisibleButtonData") {}

  // "event@" is another key in each edition, and "event$" on each platform. A miss is logged.
  RecordPtr<Information> GetDataInfo(std::string key) const;
};
