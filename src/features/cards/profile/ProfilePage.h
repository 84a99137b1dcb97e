// A part of a card's profile. Every one that stands inside a CharaProfile is drawn with it, so a
// layout is made by including the pages that it wants (package "cards").
//
// A page with a `content` has a tab, and one such page is open at a time. Its own object stays
// shown, and holds the tab.
// Source: CharaProfile.cpp
#pragma once

#include "engine/objects/Object.h"

class CharaProfile;
struct CardView;

class ProfilePage : public Component {
 public:
  // What is seen whichever page is open: for a page with a tab, its badges.
  virtual void Show() {}
  // Only while the page is open.
  virtual void ShowContent() {}
  // Another card is about to be shown.
  virtual void Forget() {}
  // Another page has been opened, or the profile closed.
  virtual void Left() {}

  // Shows the page, as a touch on its tab does.
  void Open();
  bool HasTab() const { return static_cast<bool>(content); }
  bool IsOpen() const { return content && content->IsActiveSelf(); }
  void SetOpen(bool isOpen);

 protected:
  CharaProfile& Profile() const;
  const CardView& View() const;

 private:
  Ref<Object> content, tabMark;

  FIELDS(ProfilePage, Component, content, tabMark)
  OPERATIONS(ProfilePage, Open)
};
