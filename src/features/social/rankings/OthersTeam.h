// Another player's team, as the rows of arenas and rankings show it.
#pragma once

#include <memory>
#include <string>
#include <vector>

class UICard;
struct Card;
struct PlayerData;
struct Team;

namespace OthersTeam {
// Null when they have none of that type and number.
std::shared_ptr<const Team> Find(const PlayerData& player, const std::string& type, int id);
// Their card in that one of a team's slots; null for an empty one.
std::shared_ptr<Card> CardAt(const PlayerData& player, const std::vector<std::string>& slots,
                             int slot);
// Without a card the cell is empty.
void Show(UICard& cell, int index, std::shared_ptr<Card> card, const PlayerData& owner);
}  // namespace OthersTeam
