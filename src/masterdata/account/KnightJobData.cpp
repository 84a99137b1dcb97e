/*
 * Answers whether a guild position may do a job. The table has one row of allowed positions for a
 * job, and both checks end in a search for that row. The names serve the warning about a missing
 * one.
 */
#include "masterdata/account/KnightJobData.h"

#include "engine/values/Contains.h"
#include "masterdata/AccountPort.h"
#include "masterdata/EnumName.h"

REGISTER_TABLE(KnightJobData, "KnightJob.json");

namespace {
constexpr std::pair<KnightJob, std::string_view> kNames[] = {
    {KnightJob::Undefined, "Undefined"},
    {KnightJob::ChangeKnightPresident, "ChangeKnightPresident"},
    {KnightJob::ChangeKnightVicePresident, "ChangeKnightVicePresident"},
    {KnightJob::KickOutFromKnight, "KickOutFromKnight"},
    {KnightJob::UpdateKnightApply, "UpdateKnightApply"},
    {KnightJob::SendKnightInvitation, "SendKnightInvitation"},
    {KnightJob::ChangeRecruitment, "ChangeRecruitment"},
    {KnightJob::ChangeBulletinBoard, "ChangeBulletinBoard"},
    {KnightJob::ChangeKnightMember1, "ChangeKnightMember1"},
    {KnightJob::ChangeKnightMember2, "ChangeKnightMember2"},
    {KnightJob::ChangeKnightMember3, "ChangeKnightMember3"}};
}

// The records have no `id` member, so the table builds no index for them and the rows are walked
// instead.
RecordPtr<KnightJobInformation> KnightJobData::GetDataInfo(KnightJob job) const {
  auto found = FindFirst([job](const Information& row) { return row.job == job; });
  if (!found) LogWarning("Missing KnightJobData Information, job(" + NameOf(kNames, job) + ")");
  return found;
}

bool KnightJobData::CheckPermission(KnightPosition permission, KnightJob job) const {
  auto row = GetDataInfo(job);
  // A job without a row is refused to every position, and GetDataInfo logs the miss.
  return row && Contains(row->position, permission);
}

bool KnightJobData::CheckPermission(KnightJob job) const {
  return CheckPermission(AccountPort::Current().knightPosition(), job);
}
