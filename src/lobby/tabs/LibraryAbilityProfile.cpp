/*
 * Writes the player's library bonus into the labels of a DataSource whenever the component is
 * enabled.
 */
#include "lobby/tabs/LibraryAbilityProfile.h"

#include "engine/objects/Object.h"
#include "masterdata/skills/AbilityStatus.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/bound/DataSource.h"

REGISTER_COMPONENT(LibraryAbilityProfile);

void LibraryAbilityProfile::PreCheck() {
  if (!libraryAbilityDataSource) libraryAbilityDataSource = GetObject().GetInChildren<DataSource>();
}

void LibraryAbilityProfile::Setup() {
  PreCheck();
  if (!libraryAbilityDataSource) return;
  const auto& profile = ClientData::instance().myProfile;
  // Before there is a profile, a default-built bonus goes through the same path, so the labels are
  // still filled.
  const auto bonus = profile ? profile->libraryAbility : AbilityStatus::ForInt();
  libraryAbilityDataSource->SetSource(WriteJson(AbilityStatus::ParseForView(bonus)));
}
