// What of the scenes a player sees and can touch.
#pragma once

#include <vector>

class Label;
class Object;

// Every object that is shown, parents first.
std::vector<Object*> ShownObjects();
// Its middle lies outside a list's view, or outside another clipping panel.
bool IsClippedAway(const Object& object);
bool CanBeRead(const Label& label);
// What a finger on its middle touches; null for nothing.
Object* TouchedAt(const Object& object);
// That is the object itself, a part of it, or what it is a part of.
bool IsReached(const Object& object);
