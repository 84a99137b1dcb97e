// The one step by which cards, their skills and their gear grow: its price in a dialog, the
// request, and the result that the server names.
//
//   if (co_await Growth::Take({.dialogKey = "2_lobby_itemConsume_rareUp", .cost = cost,
//                              .captions = kRareUp, .screen = this,
//                              .send = Asked::Bind(ServerAPI::RareUpCard, assetID)})) Redraw();
#pragma once

#include <memory>
#include <string>

#include "engine/objects/Ref.h"
#include "engine/values/Json.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "ui/framework/screens/Ask.h"

class UIViewFlow;

namespace Growth {

struct Step {
  // The configuration's key of the cost dialog. Without one nothing is asked.
  std::string dialogKey;
  // What it takes. The two actions of a Consumption are not used here.
  ItemDialogPorts::Consumption cost;
  // For the dialog of an awakening: a Card::QualifyKey.
  std::string cardQualify;
  // For the dialog of a piece in which the player chooses the copy that is used up. Comes before
  // `send`.
  std::function<void(const std::string& copyID)> chosen;
  FailureCaptions captions;
  // Closes when no answer comes, or the server wants the lobby shown. May be none.
  Ref<UIViewFlow> screen;
  // The same for what is no screen.
  std::function<void()> lost;
  Asked::Send send;
  // Runs once the account has changed, before the result is shown.
  std::function<void()> redraw;
  // In place of the result screen that the reply names, from the same package.
  std::string resultAsset;
  // Off where the next step is offered while the result still shows.
  bool waitsForResult = true;
};
// True after a success, when its result has gone again (see waitsForResult) and the screen is still
// there.
RoutineOf<bool> Take(Step step);

// Tells the player why there is no step.
Routine Refuse(std::string captionID);
// DoAction on one card or piece, with another one where it takes two.
Asked::Send Action(std::string assetType, std::string action, std::string assetID, Json json = {},
                   Json other = {});
// Uses those items on that card. Lines without an amount are left out.
Asked::Send UseItems(std::string assetID, std::vector<Stuff> stuffs);
// Whether the configuration wants a second question under that key.
bool Asks(std::string_view configKey);

}  // namespace Growth
