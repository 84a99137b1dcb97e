// What other handlers need of those for cards.
#pragma once

#include "localserver/Account.h"

// The client shows the screen "SuccessPanel_" + `kind` after this reply.
void NameResult(Account& account, const std::string& kind);

// A card's scene is entered and left like a battle, with the story's id as its area.
void EnterStory(Account& account, const Json& storyID);
// The first time brings its reward. Answers with a BattleResult.
Json FinishStory(Account& account, const Json& storyID);
// Opens the story of the card that a "UseItem" names, if that is what its items are the price of.
bool UnlockStory(Account& account, const Json& wanted);
