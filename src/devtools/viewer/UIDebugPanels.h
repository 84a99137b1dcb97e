// The lists and controls around the asset viewer's stage.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/Vector.h"

class BaseScrollView;
class Camera;
class Grid;
class Label;
class ScrollView;
class Slider;
class Toggle;

// A line of a UIDebugItemList. Its object is named by its id.
class UIDebugItem : public Component {
 public:
  using Action = std::function<void(UIDebugItem& item)>;
  void OnEvent();

  Ref<Label> Title, Subtitle;
  Ref<::Toggle> Toggle;
  std::string DataType, ID;
  Action Callback;

 private:
  FIELDS(UIDebugItem, Component, Title, Subtitle, Toggle)
  OPERATIONS(UIDebugItem, OnEvent)
};

class UIDebugItemList : public Component {
 public:
  void AddItem(const std::string& id, const std::string& title, const std::string& subtitle,
               const std::string& category, UIDebugItem::Action callback);
  void Clear();
  bool isExist(const std::string& id) const;
  // Also scrolls to the start.
  void RepositionNow();

  void created() override;

  std::vector<Ref<UIDebugItem>> UIDebugItems;

 private:
  Ref<UIDebugItem> Item;
  Ref<::Grid> Grid;
  Ref<ScrollView> scrollView;

  FIELDS(UIDebugItemList, Component, Item, Grid, scrollView)
};

// The clips of one package.
class UIDebugAudioList : public Component {
 public:
  Ref<UIDebugItemList> AudioResList;

 private:
  FIELDS(UIDebugAudioList, Component, AudioResList)
};

// A list of choices, and a row of lesser ones.
class UIDebugAnimation : public Component {
 public:
  using Choices = std::vector<std::string>;
  using Chosen = std::function<void(const std::string&)>;

  // `chosen` hears the choice, `subChosen` the number of the lesser one.
  void Setup(const Choices& choices, Chosen chosen, const Choices& subChoices = {},
             Chosen subChosen = {});
  // For the toggles' events.
  void ToggleAnimation();
  void SubToggle();

 private:
  void ShowSubChoices(const Choices& subChoices);

  Ref<BaseScrollView> list;
  Ref<Grid> subGrid;
  Ref<Object> subToggle;
  std::vector<Ref<Object>> subToggleList;
  Chosen callback, subCallback;

  FIELDS(UIDebugAnimation, Component, list, subGrid, subToggle)
  OPERATIONS(UIDebugAnimation, ToggleAnimation, SubToggle)
};

// How high the camera stands, and how far away.
class UIDebugCameraSetting : public Component {
 public:
  void SetHeight();
  void SetDistance();

  void enabled() override;

 private:
  void ShowPlace(Vec3 place);

  Ref<Slider> CameraDistance, CameraHeight;
  Ref<Label> H, D;
  Ref<Camera> CameraMain;
  float maxD = 6, minD = 1, maxH = 1.5f, minH = 0.2f;

  FIELDS(UIDebugCameraSetting, Component, CameraDistance, CameraHeight, H, D, CameraMain, maxD,
         minD, maxH, minH)
  OPERATIONS(UIDebugCameraSetting, SetHeight, SetDistance)
};
