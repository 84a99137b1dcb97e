// The workshop's pages, on which components can be tried that no screen uses yet. Every template of
// the package "workshop" that is called page-NAME is one; the list finds it by itself. A page is
// made anew each time it is opened, on a sheet of 1760 x 880 whose middle is its origin.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class WorkshopPages : public Component {
 public:
  void ShowList();
  void ShowPage(const std::string& name);
  // From a page to the list, and from there to the quay.
  void Back();

  void created() override;

  // What is hidden while the list or a page is shown.
  Ref<Object> quay;

 private:
  Ref<Object> opener_, sheet_, list_, entry_, place_, page_;

  FIELDS(WorkshopPages, Component, opener_, sheet_, list_, entry_, place_)
  OPERATIONS(WorkshopPages, ShowList, ShowPage, Back)
};
