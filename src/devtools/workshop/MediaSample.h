// A sample screen for the lobby, with what no screen shows yet: a card's artwork and her model
// inside a panel, the reveal as a show of lights, and the page for videos.
#pragma once

#include "ui/framework/screens/UIViewFlow.h"

class Picture;

class MediaSample : public UIViewFlow {
 public:
  void ShowLights();
  Routine PlayVideo();

  void started() override;

 private:
  Ref<Picture> artwork_, model_;

  FIELDS(MediaSample, UIViewFlow, artwork_, model_)
  OPERATIONS(MediaSample, ShowLights, PlayVideo)
};
