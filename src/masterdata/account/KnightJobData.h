// Who in a guild may do what.
#pragma once

#include <vector>

#include "masterdata/KnightPosition.h"
#include "masterdata/Table.h"

enum class KnightJob {
  Undefined = 0,
  ChangeKnightPresident = 1,
  ChangeKnightVicePresident = 2,
  KickOutFromKnight = 3,
  UpdateKnightApply = 4,
  SendKnightInvitation = 5,
  ChangeRecruitment = 6,
  ChangeBulletinBoard = 7,
  ChangeKnightMember1 = 20,
  ChangeKnightMember2 = 21,
  ChangeKnightMember3 = 22,
};

struct KnightJobInformation {
  KnightJob job = KnightJob::Undefined;
  std::vector<KnightPosition> position;
  FIELDS(KnightJobInformation, void, job, position)
};

class KnightJobData : public Table<KnightJobInformation> {
 public:
  static KnightJobData& GetInstance() { return Singleton<KnightJobData>(); }
  KnightJobData() : Table("KnightJobData") {}

  // A miss is logged.
  RecordPtr<Information> GetDataInfo(KnightJob job) const;
  // Whether that position, or the player's own, allows it.
  bool CheckPermission(KnightPosition permission, KnightJob job) const;
  bool CheckPermission(KnightJob job) const;
};
