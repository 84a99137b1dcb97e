// What the dialogs that ask for texts have in common.
#pragma once

class InputField;
class Object;
struct UIPopUpInputData;

// Gives the field its rules and its first text. The dialog watches the length itself, so that the
// player is told of a text that is too long instead of losing its end.
void BindField(InputField& field, const UIPopUpInputData& rules);
// Puts the cursor into a field that can be seen, so that the player may type at once.
void BeginTyping(InputField& field);
// Those that came with a pasted text, also when they are written as "\n".
void RemoveLineBreaks(InputField& field);
// Shows the error hint anew, with its animation, or takes it away.
void ShowRefusal(Object* hint, bool isRefused);
