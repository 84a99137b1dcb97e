// The tips that pass the time of a download and fill a page of the library.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/Table.h"

struct TipInformation {
  std::string GetCaption() const;
  std::string GetTip() const;

  int id = 0;
  int category = 0;
  // What the figure beside the tip wears.
  std::string spine_skin;
  LanguageTable caption, tip;
  FIELDS(TipInformation, void, id, category, spine_skin, caption, tip)
};

class TipData : public Table<TipInformation> {
 public:
  static TipData& GetInstance() { return Singleton<TipData>(); }
  TipData() : Table("Tip") {}

  std::vector<RecordPtr<TipInformation>> GetInformation(const std::vector<int>& categorys) const;
};
