// Using items in the lobby, and the dialogs in which a cost is confirmed:
//
//   ItemUse::ClickItem(itemID, [self = Ref(this)] { if (self) self->Refresh(); });
//
// shows where the item can be had, with a button to use it where it is a book of experience, time
// for the idle game or a box to choose from. UseItemCache holds the one use that is under way.
#pragma once

#include <string>
#include <vector>

#include "lobby/commands/Destinations.h"
#include "lobby/ports/ItemDialogPorts.h"

namespace ItemUse {
using Action = ItemDialogPorts::Action;

// `failed` follows a use that got no answer, or after which the server wants the lobby shown.
void ClickItem(int itemID, Action succeeded = {}, Action failed = {});
// What the finder's button does with that item; empty for one that is not used from there.
ItemFinder::Use UseOf(const ItemInformation& item);

// The plain dialog of that key of the configuration.
void OpenItemConsume(const std::string& uiKey, std::string title, std::vector<std::string> msg,
                     std::vector<Stuff> fixedConsume, Action okCB, Action noCB);
// The dialog for a card.
void OpenItemConsume(const std::string& bundle, const std::string& asset,
                     ItemDialogPorts::Consumption cost);
// The books for that card, or with `isUnitCard` off for that memory. Null without such a dialog.
Object* OpenItemConsume_CardExp(const std::string& assetID, ItemDialogPorts::FeedCallback y_CB,
                                Action n_CB, bool isUnitCard);
}  // namespace ItemUse
