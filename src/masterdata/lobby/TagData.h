// The tags that cards, stories, skills, equipment and player profiles carry.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/Table.h"

struct TagInformation {
  enum class Usage { UserProfile = 1, Story = 2 };

  std::string GetName() const;
  std::string GetInfo() const;
  // The factor that stands behind the multiplication sign of its description; -1 without one.
  double GetKillerRate() const;

  int id = 0;
  bool isVisible = false;
  std::vector<Usage> usage;
  LanguageTable name, info;
  FIELDS(TagInformation, void, id, isVisible, usage, name, info)
};

class TagData : public Table<TagInformation> {
 public:
  using Usage = TagInformation::Usage;
  using Infos = std::vector<RecordPtr<TagInformation>>;

  static TagData& GetInstance() { return Singleton<TagData>(); }
  TagData() : Table("Tag") {}

  // All in the order of the table.
  Infos GetDataInfoByUsage(Usage usage, bool excludeInvisible) const;
  std::vector<int> GetTagIDByUsage(Usage usage) const;
  Infos GetDataInfosByID(const std::vector<int>& ids) const;
  Infos GetVisibleDataInfos(const std::vector<int>& ids) const;

  // The names of the visible tags in one text. The format, that of the language where none is
  // given, joins each name to those before it.
  std::string GetNameListByTagList(const std::vector<int>& ids, std::string_view format = {}) const;
  static std::string GetNameListByTagList(const Infos& tags, std::string_view format = {});

  // Whether a story has tags that the player wants to be warned of; `containList` becomes those.
  bool ContainWarningTag(const std::vector<int>& tagList, std::vector<int>& containList) const;
};
