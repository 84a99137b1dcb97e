/*
 * Fills one row of an arena's opponent list and pages through the opponent's defence cards. Setup
 * stores the arena, the opponent and both callbacks, then draws page 0; Next moves the page
 * counter and redraws along the same path. The other methods read what Setup stored, so it must
 * run before a tap, a long press or Next.
 */
#include "features/social/arena/UIPvPEnemyObject.h"

#include <utility>

#include "battle/session/players/UIPlayerTitle.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Optional.h"
#include "features/social/rankings/OthersTeam.h"
#include "features/social/rankings/UIRankInfo.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/PlayerData.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIPvPEnemyObject);

void UIPvPEnemyObject::Setup(std::shared_ptr<const CampaignInfo> arena,
                             std::shared_ptr<const PlayerData> opponent, EnterPVPCallback tapped,
                             EnterPVPCallback held) {
  campaignInfo = std::move(arena);
  playerData = std::move(opponent);
  clkCB = std::move(tapped);
  pressCB = std::move(held);
  // The map may be null. Next and the hint both test for that, and then there is a single page and
  // no hint.
  mapInfo = BattleMapData::GetInstance().GetDataInfo(campaignInfo->areaID, 0);
  title->SetUID(playerData->profile->UID);
  ShowTyped(Name, playerData->profile->name);
  if (rankInfo) {
    rankInfo->Setup(ClientData::instance().GetRanking(campaignInfo->type, campaignInfo->id,
                                                      &playerData->ranking),
                    campaignInfo->rewardPointType, nullptr);
  }
  battleOrWaveCount = 0;
  UpdateRepresentList();
}

void UIPvPEnemyObject::OnClk() {
  // Called through a copy, so that the function stays alive even if the call leads to a new Setup
  // that replaces clkCB.
  if (const auto tapped = clkCB) tapped(playerData->profile->UID);
}

void UIPvPEnemyObject::OnLongPress() {
  if (const auto held = pressCB) held(playerData->profile->UID);
}

void UIPvPEnemyObject::Next() {
  const int battles = mapInfo && mapInfo->IsGvGBattle() ? mapInfo->BattleCount() : 0;
  // With 3 battles the counter runs 0, 1, 2, 0. On a map that is no GvG battle the limit is 0, so
  // it falls back to 0 at once.
  if (++battleOrWaveCount >= battles) battleOrWaveCount = 0;
  UpdateRepresentList();
}

void UIPvPEnemyObject::UpdateRepresentList() {
  const auto team = OthersTeam::Find(*playerData, campaignInfo->defenceTeamType, 0);
  const CardList& cards = playerData->cards;
  for (size_t i = 0; i < represents.size(); ++i) {
    // A page holds as many cards as there are widgets: with 5 of them, page 1 shows slots 5 to 9.
    const int slot = static_cast<int>(i) + static_cast<int>(represents.size()) * battleOrWaveCount;
    // Without a team for this defence type the plain card list is read by i, not by slot. A widget
    // past its end gets null and is hidden.
    const auto card = team               ? OthersTeam::CardAt(*playerData, team->member, slot)
                      : i < cards.size() ? cards[i]
                                         : nullptr;
    if (represents[i]) OthersTeam::Show(*represents[i], static_cast<int>(i), card, *playerData);
    SetShown(represents[i], card != nullptr);
  }
  representsGrid->Reposition();
  ShowBattleHint();
}

void UIPvPEnemyObject::ShowBattleHint() {
  const bool hasBattles = mapInfo && mapInfo->IsGvGBattle();
  SetText(battleHint, Caption::Get(hasBattles ? "20_pvp_hint_battle" : "20_pvp_hint_wave",
                                   std::to_string(battleOrWaveCount + 1)));
  SetShown(battleHint, hasBattles || (mapInfo && mapInfo->MyTeamHasMultiWave()));
}
