// What shows the player where to touch: a tutorial's pointer, and the marker of a hint that is
// given once.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class BaseScrollViewObject;
class Widget;

// Sits on the control with that id, wherever it goes, and scrolls a list until it is seen. While
// there is no such control it waits off the screen. Its hand stands beside the control, and its
// words keep clear of both.
class TutorialAnchor : public Component {
 public:
  Object* Target() const { return go.Get(); }

  std::string FollowButtonID;

  void afterFrame() override;
  void disabled() override { isFocusingScrollView = false; }

 private:
  Routine Focus(Ref<BaseScrollViewObject> row, Ref<Object> target, std::string id);
  void PlaceHand(Vec2 size);
  void ClearView();

  // Takes the target's size, and this much more.
  Ref<Widget> autoSizeWidget;
  Vec2 widgetThresold;
  // Points upwards with its fingertip at its own place. May be missing.
  Ref<Object> hand;
  // Steps aside while anything of these would cover the target.
  Ref<Object> speech;
  std::vector<Ref<Object>> words;

  Ref<Object> go, lastFocusedObject;
  std::string lastFocusedButtonID;
  bool isFocusingScrollView = false;

  FIELDS(TutorialAnchor, Component, FollowButtonID, autoSizeWidget, widgetThresold, hand, speech,
         words)
};

// Gives a pointer something to point at that is no control.
class TutorialAnchorPoint : public Component {
 public:
  // The first that is enabled; null for none.
  static TutorialAnchorPoint* GetAnchorPoint(const std::string& id);

  std::string id;

  void enabled() override;
  void disabled() override;

 private:
  FIELDS(TutorialAnchorPoint, Component, id)
};

// A marker that goes for good, on this device, once its feature has been used.
class VCTutorial : public Component {
 public:
  // Counts only while there is a marker of that key.
  static void Done(const std::string& key);

  void started() override;
  void frame() override;

 private:
  // Also the name of the setting that remembers it.
  std::string Key;
  bool isDone = false;

  FIELDS(VCTutorial, Component, Key)
};
