// The announcements of the notices screen. They come with an answer of the server each time the
// screen opens.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "engine/values/DateTime.h"
#include "masterdata/Table.h"

struct OshiraseInformation {
  std::string GetCaption() const;
  std::string GetInfo() const;
  // The largest date when there is none.
  DateTime GetDate() const;

  LanguageTable caption;
  int id = 0;
  int order = 0;
  LanguageTable info;
  std::string bannerURL, imageURL;
  int image_height = 0, image_width = 0;
  std::string date;
  // The ids of the languages that show it.
  std::optional<std::vector<int>> allowedLangIds;
  FIELDS(OshiraseInformation, void, caption, id, order, info, bannerURL, imageURL, image_height,
         image_width, date, allowedLangIds)
};

class OshiraseData : public Table<OshiraseInformation> {
 public:
  static OshiraseData& GetInstance() { return Singleton<OshiraseData>(); }
  OshiraseData() : Table("Oshirase") {}

  std::shared_ptr<const Records> GetDataInfos() const { return GetTable(); }
};
