// All that can be done to a piece, as one table: when it is possible, what it costs, what its
// dialog says and what is sent. The detail card, the upgrade pages and a card's slots use it:
//
//   EquipActions::Offer(EquipAction::Refine, piece, {.done = [](const auto& step) { ... }});
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "features/equipment/pieces/Pieces.h"
#include "ui/framework/screens/Ask.h"

enum class EquipAction {
  Refine,
  RefineBonus,
  LimitBreak,
  RareUp,
  RefreshBuild,
  Customize,
  ReCustomize,
  ClearCustomize,
};

namespace EquipActions {
// One action on one piece.
struct Step {
  EquipAction action;
  std::string assetID;
  // The number of the customisation that it is about; 0 for the first free one.
  int fitting = 0;
  // The copy that a limit break uses up.
  std::string materialID;
};

// Whether pieces of that kind have the action at all.
bool Exists(EquipAction action, const Asset& piece);
// By its level, limit and rarity alone.
bool IsPossible(EquipAction action, const Asset& piece);
// A line with the piece's own id asks for one copy of it.
std::vector<Stuff> Cost(EquipAction action, const Asset& piece, int fitting = 0);
bool IsAffordable(EquipAction action, const Asset& piece);

struct Offering {
  // The card that the dialog of a refinement shows; empty for none.
  std::string wearerID;
  int fitting = 0;
  // After each step, with the account up to date and before its result is shown.
  std::function<void(const Step& step)> done;
  // After a failure that got no answer, or that ends the screen.
  std::function<void()> lost;
};
// Opens the action's dialog, and takes the step on OK (Growth.h). Refinements, builds and
// customisations are offered again for as long as they are possible. A refinement that is not
// possible says why.
void Offer(EquipAction action, const Asset& piece, Offering offering);

// What is sent for it, for who asks in another way.
Asked::Send RequestOf(const Step& step);
Asked::Send Unbinding(const std::string& assetID, const std::string& wearerID, int slot);
// Shows the proceeds as well.
RoutineOf<Answer> Sell(std::vector<std::string> assetIDs,
                       std::function<void()> proceedsClosed = {});
}  // namespace EquipActions
