// The scroll bar of a long list: a thumb that follows the list and moves it when it is dragged.
#pragma once

#include "engine/objects/Object.h"

class ScrollView;
class UIRecycleGrid;

class UIBar : public Component {
 public:
  // The last two serve a track that is turned a quarter against the list.
  enum class Movement { Horizontal, Vertical, VHorizontal, HVertical };

  // Takes the list's measure; to be called for each new one.
  void Setup(::ScrollView* scrollView);
  // Back to the start of the list that was set up last.
  void ResetBar();
  // The list's place, to come back to after it was filled anew; -1 without a list.
  float GetLastPosition() const;
  void GoPosition(float LP);

  void OnPressed(Object& thumb, bool isPressed);
  void OnDrag(Object& thumb, Vec2 delta);

  Movement movement = Movement::Horizontal;
  Ref<Object> bar;   // the thumb
  int barSize = 50;  // its least length

  void frame() override;

 private:
  struct Kind;
  const Kind& GetKind() const;
  UIRecycleGrid* Grid() const;
  float ListPosition() const;
  // What is seen and where the list stands for it, both at once.
  void PlaceList(float clipOffset, float position);
  void PlaceThumb(float position);
  void MoveListTo(float clipOffset);
  void RunGrid();

  Ref<::ScrollView> ScrollView;
  int OriginBarSize = 0;      // the thumb's length as authored
  float top = 0, bottom = 0;  // the thumb's way, from the start of the list to its end
  // The list at its start and its end.
  float topScrollViewGameObjectPosition = 0, bottomScrollViewGameObjectPosition = 0;
  float topScrollViewPanelClipOffset = 0, bottomScrollViewPanelClipOffset = 0;
  bool Pressed = false;

  FIELDS(UIBar, Component, movement, bar, barSize)
};
