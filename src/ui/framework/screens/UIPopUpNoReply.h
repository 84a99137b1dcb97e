// The toast: a short message that comes, stays for a moment and goes by itself. Its opening
// animation is all of that.
#pragma once

#include <string>

#include "ui/framework/screens/UIPopUp_.h"

class UIPopUpNoReply : public UIPopUp_ {
 public:
  // On the default toast; nothing where there is none.
  static void Quick(const std::string& message);
  // Finds a toast, or makes it where a parent is given. Empty names mean the default one.
  static UIPopUpNoReply* InitUIPopUp(Object* parent, std::string bundleName = {},
                                     std::string assetName = {});

  void QuickMsg(const std::string& message);

 private:
  FIELDS(UIPopUpNoReply, UIPopUp_)
};
