// Leafs through the pages of a help text: a caption, a text and perhaps a picture each. It shows
// its page whenever it is shown, and keeps the page while it is hidden.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"
#include "masterdata/lobby/HelperData.h"

class Label;
class Picture;
class ScrollView;

class Pager : public Component {
 public:
  // Takes effect at the next refresh. Without any records the pages stay.
  void SetupFromData(const std::vector<RecordPtr<HelperInformation>>& infos);
  // Both go round at the ends.
  void Next() { TurnBy(1); }
  void Perv() { TurnBy(-1); }
  void Refresh();

  // There are as many pages as captions.
  std::vector<std::string> Caption, Content;
  std::vector<std::shared_ptr<Texture>> Pic;
  Ref<Label> CaptionLabel, ContentLabel;
  // These may be missing.
  Ref<ScrollView> ContentScrollView;
  Ref<Picture> Tex;
  Ref<Object> NextBtn, PrevBtn;

  void enabled() override { Refresh(); }

 private:
  void TurnBy(int pages);
  void ShowPicture(std::shared_ptr<Texture> picture);
  void UpdateButton();

  size_t page_ = 0;

  FIELDS(Pager, Component, Caption, Pic, Content, CaptionLabel, ContentScrollView, ContentLabel,
         Tex, NextBtn, PrevBtn)
  OPERATIONS(Pager, Next, Perv, Refresh)
};
