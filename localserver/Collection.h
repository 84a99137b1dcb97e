// What follows from the cards that a player has.
#pragma once

class Account;

// Gives each heroine's own card with the first of hers, and works out what the collection adds to
// the stats: "libraryAbility" for all, "libraryAbilityDictionary" by heroine.
void KeepCollection(Account& account);
