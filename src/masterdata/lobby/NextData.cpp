/*
 * Tells which features are open to the player, what is still needed for the others, and which
 * comes next. Loading sorts the records by their order, and the searches that take the first match
 * rely on it. An unlock check finds the record, then passes a copy of its conditions to the
 * account, which gives the verdict and receives the hint to fill. Conditions can also be copied
 * from a record into a lock elsewhere.
 */
#include "masterdata/lobby/NextData.h"

#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LanguageLoader.h"
#include "engine/values/StableSort.h"
#include "masterdata/AccountPort.h"
#include "masterdata/SerialDataInfo.h"

REGISTER_TABLE(NextData, "Next.json");

std::string NextInformation::GetName() const {
  return LanguageLoader::GetInstance().GetCaption(name);
}
std::string NextInformation::GetInfo() const {
  return LanguageLoader::GetInstance().GetCaption(info);
}

bool NextInformation::GetSprite(Sprite* sprite) const {
  auto [atlas, icon] = FileManager::AnalysisPath(iconName);
  // An icon name without an atlas part is looked up in the default atlas.
  return SerialDataInfo::GetSprite(sprite, atlas.empty() ? ProjectConfig::DEFAULT_ATLAS_KEY : atlas,
                                   icon);
}

bool NextInformation::IsUnLock(std::string& unlockHint) const {
  unlockHint.clear();
  // Copies just the conditions, so the two changes below do not touch the shared record.
  UnlockConditions conditions = *this;
  // The level of the stage is left out of the check as well; -1 means that none is set.
  conditions.LevelStage = -1;
  conditions.VIPLevel = 0;
  return AccountPort::Current().isUnlocked(unlockHint, conditions);
}

// ---------------------------------------------------------------------------------------------

void NextData::Loaded(Records& records) {
  StableSort(records, [](const Information& a, const Information& b) { return a.order < b.order; });
}

RecordPtr<NextInformation> NextData::GetDataInfo(int id) const {
  auto found = Find(id);
  if (!found) LogWarning("Missing NextData Information. " + std::to_string(id));
  return found;
}

RecordPtr<NextInformation> NextData::GetDataInfo(std::string_view systemKey) const {
  return FindFirst([systemKey](const Information& info) { return info.systemKey == systemKey; });
}

bool NextData::IsUnlock(std::string& unlockKey, std::string_view systemKey) const {
  // Cleared before the lookup, so an unknown feature gives false with an empty hint and not with
  // one from an earlier call.
  unlockKey.clear();
  auto info = GetDataInfo(systemKey);
  return info && info->IsUnLock(unlockKey);
}

bool NextData::IsUnlock(std::string& unlockKey, int id) const {
  unlockKey.clear();
  auto info = GetDataInfo(id);
  return info && info->IsUnLock(unlockKey);
}

RecordPtr<NextInformation> NextData::GetFirstLockedData(std::string& unlockHint,
                                                        bool skipInvisible) const {
  unlockHint.clear();
  return FindFirst([&](const Information& info) {
    // Skipped records are never checked, and each check clears the hint first, so on a find it
    // belongs to the record returned.
    return !(skipInvisible && info.isInvisible) && !info.IsUnLock(unlockHint);
  });
}

void NextData::OverwriteSettingForLocker(int id, UnlockConditions& locker) const {
  auto info = GetDataInfo(id);
  // A missing feature leaves the lock as it was.
  if (!info) return;
  // Area, stage and level replace the lock's as one set. Area 3 with both others at -1 counts as
  // no condition and keeps what the lock had.
  if (info->LimitArea != 0 && (info->LimitStage != -1 || info->LevelStage != -1)) {
    locker.LimitArea = info->LimitArea;
    locker.LimitStage = info->LimitStage;
    locker.LevelStage = info->LevelStage;
  }
  if (info->PlayerLevel != 0) locker.PlayerLevel = info->PlayerLevel;
  // A card condition needs both its parts; an id without a level changes nothing.
  if (info->CardID != 0 && info->CardLevel != 0) {
    locker.CardID = info->CardID;
    locker.CardLevel = info->CardLevel;
  }
  // The day count decides for all three fields, so the id and the total are copied even when they
  // are 0.
  if (info->QualifyDayCount != 0) {
    locker.QualifyDayCount = info->QualifyDayCount;
    locker.QualifyID = info->QualifyID;
    locker.TotalQualifyDays = info->TotalQualifyDays;
  }
}

std::string NextData::GetUnlockSystemNameByPlayerLevel(int level) const {
  // Only an exact level matches: a feature for level 10 is not named at 11. When several open at
  // once, the first in order is named.
  auto info = FindFirst([level](const Information& info) { return info.PlayerLevel == level; });
  return info ? info->GetName() : std::string();
}
