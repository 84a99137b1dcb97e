// A sample screen for the lobby: a card's artwork and her model inside a panel, and buttons for
// what covers the whole screen.
#pragma once

#include "ui/framework/screens/UIViewFlow.h"

class Picture;

class MediaSample : public UIViewFlow {
 public:
  // Presents a draw of one or ten cards; nothing is drawn.
  Routine Draw(int cards);
  void ShowLights();
  void SetOut();
  Routine PlayVideo();

  void started() override;

 private:
  Ref<Picture> artwork_, model_;

  FIELDS(MediaSample, UIViewFlow, artwork_, model_)
  OPERATIONS(MediaSample, Draw, ShowLights, SetOut, PlayVideo)
};
