// The banners of the lobby, of its pop-ups and of the loading screen.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "masterdata/QuestProgress.h"
#include "masterdata/Table.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/lobby/BannerInfo.h"

struct BannerInformation : BannerInfo, TimeWindow {
  enum class Type { LOBBY_BANNER = 0, LOADING_AD = 1, LOBBY_POPUP = 2 };
  // Which editions show it.
  enum class VERSION { DEFAULT = 0, R18_ONLY = 1, NORMAL_ONLY = 2 };

  bool IsValidAccountLv() const;

  // Unique among those of its type.
  int id = 0;
  Type type = Type::LOBBY_BANNER;
  int order = 0;
  VERSION versionControl = VERSION::DEFAULT;
  // A web page, or a command for the lobby.
  std::string goURL;
  PreBattle preBattle;
  // Up to this level of the player; where that is 0 or less, from that level on.
  int accountLevel_down = 0, accountLevel_up = 0;
  // The ids of the languages that show it; without a list all of them.
  std::optional<std::vector<int>> allowedLangIds;
  FIELDS(BannerInformation, BannerInfo, id, type, order, versionControl, goURL, preBattle,
         accountLevel_down, accountLevel_up, TIME_WINDOW, allowedLangIds)
};

class BannerData : public Table<BannerInformation> {
 public:
  using Type = Information::Type;
  using VERSION = Information::VERSION;

  static BannerData& GetInstance() { return Singleton<BannerData>(); }
  BannerData() : Table("Banner") {}

  // Those to show now, in the order of the table.
  std::vector<RecordPtr<Information>> GetActiveList(Type type) const;
  RecordPtr<Information> GetInfo(Type type, int id) const;

 protected:
  void Loaded(Records& records) override;
};
