// What every list of the player's cards does: filter, work each key out once, sort, and bind.
//
//   CardFill::Show(*list, CardFill::Arrange(cards, *sortBar), sortBar,
//                  [](UICard& cell, auto card, int i) { cell.Setup(i, card); });
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Routine.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "ui/framework/lists/ListRows.h"

class BaseScrollView;
class UICard;
class UISortNFilterHint;

namespace CardFill {
using CardPtr = std::shared_ptr<Card>;

// Null when the player has no such card.
CardPtr Owned(std::string_view assetID);
// In the given order; ids that name no card of the player's drop out.
CardList AllOwned(const std::vector<std::string>& assetIDs);
// The player's cards of that kind. Base characters are of none.
CardList OfKind(CardType kind);
std::vector<std::string> AssetIDs(const CardList& cards);

// Her full stats, which are worked out once after each change of the account.
const AbilityStatus::ForDouble& FullStatus(const CardPtr& card);
// Does so for all cards, a few in each frame, ahead of a list that will be sorted by them.
Routine WorkOutStats();

// Those that pass the bar's filter, in its order, without base characters.
CardList Arrange(CardList cards, const UISortNFilterHint& bar);

using Bind = std::function<void(UICard& cell, const CardPtr& card, int index)>;
// With a bar each card says by what it is sorted.
void Show(BaseScrollView& list, CardList cards, const Ref<UISortNFilterHint>& bar, Bind bind,
          ListPlace place = kListToStart);
}  // namespace CardFill
