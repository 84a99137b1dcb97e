// The presentation of a draw: a video, an animation and the music, and for each card a mark that
// tells how rare she is. Its templates are "lobbyui2/UIGachaAnimation" and the number of cards.
//
//   animation->Setup(rarities.size() == 1, rarities);
//   animation->SetActive(true);
//   co_await Until([animation] { return animation->IsFinished; });
#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "ui/display/video/VideoPreloadVFX.h"

// The place of one card. It shows the mark of its rarity when it has been seen for long enough.
class UIGachaOpenObject : public Component {
 public:
  int Rare = 0;
  // The marks 1, 2 and 3, and that of what is no card.
  Ref<Object> RareN, RareR, RareSR, other;
  // Which mark the rarities get, from rarity 1 on.
  std::vector<int> markOfRarity{1, 2, 3};
  float OpenDelayTime = 1;

  void frame() override;

 private:
  float lifeTime = 0;

  FIELDS(UIGachaOpenObject, Component, Rare, RareN, RareR, RareSR, other, markOfRarity,
         OpenDelayTime)
};

class UIGachaAnimation : public PreloadedVideo {
 public:
  UIGachaAnimation() { delay = 0.85f; }

  // The rarities in the order of drawing.
  void Setup(bool isSingle, std::vector<int> rareList);
  void Skip() { IsFinished = true; }
  // The animation's last event.
  void OnEnd() { IsFinished = true; }

  // Shows the video.
  Ref<Object> MovieTex;
  std::vector<Ref<UIGachaOpenObject>> GachaOpenObjects;

  bool IsSingleGacha = false;
  std::vector<int> RareList;
  bool IsFinished = false;

  void started() override;

 private:
  void Beginning(bool hasVideo) override { MovieTex->SetActive(hasVideo); }

  FIELDS(UIGachaAnimation, PreloadedVideo, MovieTex, GachaOpenObjects)
  OPERATIONS(UIGachaAnimation, Skip, OnEnd)
};
