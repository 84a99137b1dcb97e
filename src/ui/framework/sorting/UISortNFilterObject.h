// One of several keys to choose from: an entry of the sort dialog, or a tab. Its text is the
// caption "2_lobby_" + displayType + "_" + key; a key as "12@Harbour" brings its own.
#pragma once

#include <functional>
#include <string>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Button;
class Label;
class Picture;
class Sprite;

class UISortNFilterObject : public BaseScrollViewObject {
 public:
  virtual void RefreshUI();
  // Draws it, and shows it where it is hidden.
  void Show() { IsActive() ? RefreshUI() : SetActive(true); }
  void OnClk();
  void DisableThis() { SetActive(false); }

  Ref<Button> btn;
  // Any of the other widgets may be missing.
  Ref<Label> typeLabel;
  // Shows "icon_" + displayType + "_" + key, where its atlas has that.
  Ref<Sprite> typeIcon;
  // The banner of a task group.
  Ref<Picture> typeTexture;
  Ref<Object> isSelectThis;

  bool isThis = false;
  // "sort", "filter", or the kind of tab.
  std::string displayType;
  std::string key;
  std::function<void(const std::string& key)> cb;

  void enabled() override;

 private:
  std::string Text() const;
  void ShowIcon();
  void ShowBanner();

  FIELDS(UISortNFilterObject, BaseScrollViewObject, btn, typeLabel, typeIcon, typeTexture,
         isSelectThis, displayType)
  OPERATIONS(UISortNFilterObject, OnClk, DisableThis)
};
