// Passes and privileges that a player holds for a time.
#pragma once

#include <string>
#include <vector>

#include "masterdata/SerialDataInfo.h"

struct QualificationInformation : SerialDataInfo {
  std::string GetTitle() const;
  // Whether its entry in the campaign list leads anywhere.
  bool HasCommand() const { return !command_strParam1.empty() && !command_strParam2.empty(); }

  // What the lobby command of its campaign entry is called with. The second names what the entry
  // depends on, such as "task" or "loginbonus".
  std::string command_strParam1, command_strParam2, command_strParam3;
  // The title.
  LanguageTable command_iconName;
  FIELDS(QualificationInformation, SerialDataInfo, command_strParam1, command_strParam2,
         command_strParam3, command_iconName)
};

class QualificationData : public Table<QualificationInformation> {
 public:
  static QualificationData& GetInstance() { return Singleton<QualificationData>(); }
  QualificationData() : Table("Qualification") {}

  // In the order of the table.
  std::vector<RecordPtr<QualificationInformation>> GetDataInfos(const std::vector<int>& ids) const;
};
