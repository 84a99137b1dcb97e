/*
 * Fills the rows of a ranking, one kind for players and one for guilds. Each Setup draws the name
 * and level, looks up the entry for the campaign in ClientData and passes it to the block that
 * UIRankInfo chooses. A player's row also finds the team named by that entry and keeps it in
 * team_, on which ShowTeam, ShowWave and ShowUnits depend.
 */
#include "features/social/rankings/RankRows.h"

#include <algorithm>
#include <utility>

#include "battle/session/players/UIPlayerTitle.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "features/social/guild/UIKnightCard.h"
#include "features/social/rankings/OthersTeam.h"
#include "features/social/rankings/UIRankInfo.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "model/social/PlayerData.h"
#include "model/social/RankingKnight.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/gestures/LongPressDetector.h"
#include "ui/framework/widgets/TypedByPlayer.h"

REGISTER_COMPONENT(UIRankPlayerObject);
REGISTER_COMPONENT(UIRankKnightObject);

namespace {
std::string PlaceText(int rank) {
  // Callers pass 0 when there is no entry, which reads "?"; rank 1 is the first to get the
  // caption.
  return rank < 1 ? "?" : Caption::Get("20_ranking_object_rankHint", CountText(rank));
}

UIRankInfo* BlockOf(const std::vector<Ref<Object>>& uiByType, const CampaignInfo& campaign) {
  Object* layout = UIRankInfo::ChooseLayout(uiByType, campaign);
  // Null both when no layout is chosen and when the chosen one has no UIRankInfo; the row then
  // goes without a block.
  return layout ? layout->Get<UIRankInfo>() : nullptr;
}
}  // namespace

// ---- A player

void UIRankPlayerObject::Setup(const CampaignInfo& campaign,
                               std::shared_ptr<const PlayerData> player) {
  // Kept before anything else, as ShowTeam and AssetsList read it later. The player and their
  // profile must not be null.
  playerData = std::move(player);
  const UserInfo& profile = *playerData->profile;
  const UserInfo& own = *ClientData::instance().myProfile;
  SetShown(ownHint, profile.UID == own.UID);
  if (Title) Title->SetUID(profile.UID);
  ShowTyped(Name, profile.name);
  SetText(Level, std::to_string(profile.GetLevel()));

  const auto entry =
      ClientData::instance().GetRanking(campaign.type, campaign.id, &playerData->ranking);
  SetText(rankingTag, PlaceText(entry ? entry->rank : 0));
  if (UIRankInfo* block = BlockOf(uiByType, campaign)) {
    block->Setup(entry, campaign.rewardPointType, playerData->profile);
  }

  const auto choice = displayTeamByType.find(campaign.type);
  // A campaign type that is not in the map shows the team; only an explicit false hides it. An
  // entry is needed in either case, since it names the team's type and number.
  const bool showsTeam = entry && (choice == displayTeamByType.end() || choice->second);
  team_ = showsTeam ? OthersTeam::Find(*playerData, entry->team_type, entry->team_id) : nullptr;
  if (team_) ShowTeam();
  // Runs without a team as well, and then hides all the grids, so a reused row does not show the
  // last player's.
  ShowWave(1);
  if (representsView) representsView->ResetPosition();
}

void UIRankPlayerObject::ShowTeam() {
  const auto fill = [this](const std::vector<Ref<UICard>>& cells, const Team::AssetIDs& slots) {
    // Goes by cells, not by slots, so cells beyond the team's slots are drawn empty: with six
    // cells and five slots, the sixth gets no card. A missing cell is skipped without shifting the
    // others.
    for (int slot = 0; slot < std::ssize(cells); ++slot) {
      const Ref<UICard>& cell = cells[static_cast<size_t>(slot)];
      if (!cell) continue;
      const auto card = OthersTeam::CardAt(*playerData, slots, slot);
      cell->rankPlayerObject = this;
      OthersTeam::Show(*cell, slot, card, *playerData);
      if (cell->longPressDetector) cell->longPressDetector->SetEnabled(card != nullptr);
    }
  };
  fill(represents_, team_->member);
  fill(represents_MemoryCard, team_->memoryCard);
}

void UIRankPlayerObject::ShowWave(int wave) {
  const std::pair<Ref<Object>, Ref<Object>> waves[] = {{unitGrid_Wave1, memoryCardGrid_Wave1},
                                                       {unitGrid_Wave2, memoryCardGrid_Wave2},
                                                       {unitGrid_Wave3, memoryCardGrid_Wave3}};
  // True when at least one memory slot is filled. A list without slots counts as having none,
  // because all_of holds for an empty range.
  const bool remembers = team_ && !std::ranges::all_of(team_->memoryCard, &std::string::empty);
  for (int number = 1; const auto& [units, memories] : waves) {
    // For wave 2 the numbers 1, 2, 3 give hidden, shown, hidden. The increment stands left of the
    // &&, so it happens with or without a team. A wave outside 1 to 3 hides every grid.
    const bool isShown = number++ == wave && team_;
    SetShown(units, isShown);
    SetShown(memories, isShown && remembers);
  }
  SetShown(emptyHint_MemoryCard, team_ && !remembers);
}

// Touches only the units of the first wave; the memory cards stay as ShowWave left them.
void UIRankPlayerObject::ShowUnits(bool isShown) { SetShown(unitGrid_Wave1, isShown && team_); }

std::vector<std::shared_ptr<Card>> UIRankPlayerObject::CardsList() const {
  std::vector<std::shared_ptr<Card>> cards;
  for (const UITemplateCard* cell : represents()) {
    // Empty cells are left out, so a position in this list need not be the slot number.
    if (cell->thisCard) cards.push_back(cell->thisCard);
  }
  return cards;
}

std::vector<std::shared_ptr<Asset>> UIRankPlayerObject::AssetsList() const {
  return playerData->assets;
}

std::vector<UITemplateCard*> UIRankPlayerObject::represents() const {
  std::vector<UITemplateCard*> cells;
  for (const Ref<UICard>& cell : represents_) {
    if (cell) cells.push_back(cell.Get());
  }
  return cells;
}

// ---- A guild

void UIRankKnightObject::Setup(const CampaignInfo& campaign, const KnightInfo& knightInfo) {
  SetShown(ownHint, knightInfo.knightUID == ClientData::instance().myProfile->knightUID);
  if (flagIcon) flagIcon->Setup(knightInfo.flag);
  ShowTyped(Name, knightInfo.name);
  SetText(Level, Caption::Get("2_lobby_knight_level") + " " + std::to_string(knightInfo.level()));
  const auto entry =
      ClientData::instance().GetKnightRanking(campaign.type, campaign.id, knightInfo.knightUID);
  SetText(rankingTag, PlaceText(entry ? entry->rank : 0));
  // The block is set up even when the guild has no entry, so it gets the null and can replace what
  // an earlier guild left there.
  if (UIRankInfo* block = BlockOf(uiByType, campaign)) {
    block->Setup(entry, campaign.rewardPointType);
  }
}
