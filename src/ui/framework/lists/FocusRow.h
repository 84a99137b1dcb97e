// Brings a row of a list that has just been filled into view, once the rows have their places.
#pragma once

class BaseScrollView;
class Object;

void FocusWhenLaidOut(BaseScrollView& list, Object& row);
