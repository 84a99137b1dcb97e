// The pages that explain the game. A flag names a group of them, such as one step of a tutorial.
#pragma once

#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/GroupedTable.h"
#include "masterdata/lobby/BannerInfo.h"

struct HelperInformation {
  std::string GetCaption() const;
  std::string GetContent() const;
  BannerInfo GetBanner() const { return {bannerBundle, bannerAsset, true, {}}; }

  std::string flag;
  // The page's number in its group.
  int index = 0;
  LanguageTable caption, content;
  std::string bannerBundle, bannerAsset;
  FIELDS(HelperInformation, void, flag, index, caption, content, bannerBundle, bannerAsset)
};

class HelperData : public GroupedTable<HelperInformation, std::string> {
 public:
  static HelperData& GetInstance() { return Singleton<HelperData>(); }
  HelperData() : GroupedTable("Helper", [](const HelperInformation& info) { return info.flag; }) {}

  std::vector<RecordPtr<HelperInformation>> GetDataInfos(const std::string& flag) const;
  RecordPtr<HelperInformation> GetDataInfo(const std::string& flag, int index) const;
};
