// The asset viewer: a tab for each category of ResourceListData, its entries in a list on the left,
// and the one that is picked in the middle.
#pragma once

#include <initializer_list>
#include <string>

#include "engine/objects/ComponentType.h"

class Label;
class MyUnitSprite;
class Picture;
class UIDebugAnimation;
class UIDebugAudioList;
class UIDebugCameraSetting;
class UIDebugItemList;
struct ResourceListInformation;

class UIDebug : public Component {
 public:
  void OnLabel3DModel();
  void OnLabelWeaponModel();
  void OnLabelSpine();
  void OnLabelCG();
  void OnLabelEffects();
  void OnLabelAudio();
  void OnLabelBG();
  void OnLabelEvent();

  // Null when there is no such template.
  static Object* ChangeModel(const std::string& package, const std::string& asset, Object& parent);

  void started() override;

 private:
  using Row = ResourceListInformation;
  using Show = void (UIDebug::*)(const Row& row);

  void ClearScreen();
  void OpenTab(const char* caption, std::initializer_list<Object*> panels);
  void List(const std::string& category, Show show);

  void ShowModel(const Row& row);
  void ShowWeapon(const Row& row);
  void ShowFigure(const Row& row);
  void ListSkins();
  void ChooseSkin(const std::string& skin);
  void ShowArtwork(const Row& row);
  void ShowEffect(const Row& row);
  void ListClips(const std::string& package);
  void ShowBackground(const Row& row);
  void PlayStory(const Row& row);

  Ref<Object> UIRoot, NormalBG, BG3DRoot, Char3DRoot;
  Ref<UIDebugItemList> LeftItemPanel;
  Ref<UIDebugAudioList> AudioPanel;
  Ref<UIDebugAnimation> AnimationPanel;
  Ref<UIDebugCameraSetting> CameraPanel;
  Ref<Label> Caption;
  Ref<MyUnitSprite> lastSpine;
  // Copied for artwork that is a picture alone.
  Ref<Picture> plainArtwork;
  // What effects are seen against, as "package/name".
  std::string effectsPlace;
  // Effects are drawn in the interface's units, which are far smaller than those of the stage.
  float effectScale = 1;

  Ref<Object> last3D, lastBG3D, lastCG;

  FIELDS(UIDebug, Component, UIRoot, NormalBG, BG3DRoot, Char3DRoot, LeftItemPanel, AudioPanel,
         AnimationPanel, CameraPanel, Caption, lastSpine, plainArtwork, effectsPlace, effectScale)
  OPERATIONS(UIDebug, OnLabel3DModel, OnLabelWeaponModel, OnLabelSpine, OnLabelCG, OnLabelEffects,
             OnLabelAudio, OnLabelBG, OnLabelEvent)
};
