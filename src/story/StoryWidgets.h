// The parts of the story screen that carry text: dialogs, choices, sub-titles and the backlog.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class AudioClip;
class AudioSource;
class Label;
class ScrollBar;
class ScrollView;
class Sprite;

// The box in which lines are typed. One that grows too long scrolls along.
class EventDialog : public Component {
 public:
  // Empties it for that speaker. `bgStyle` names the border's picture; empty for its own.
  void Setup(const std::string& name, const std::string& bgStyle);
  void UpdateMessageLabel(const std::string& text, const std::string& toCome = {});
  void ResetScrollBar();
  void FadeIn();

  void enabled() override;

 private:
  Routine FollowText(bool hasGrown);

  Ref<Label> nameLabel, messageLabel;
  Ref<Object> nameRoot;
  Ref<Sprite> bgSprite;
  Ref<ScrollBar> scrollBar;
  Ref<ScrollView> scrollView;
  float autoScrollHeight = 115;
  bool fadeEffect = false;

  std::string origBorderSpriteName;
  Motion currentTween;

  FIELDS(EventDialog, Component, nameLabel, messageLabel, nameRoot, bgSprite, scrollBar, scrollView,
         autoScrollHeight, fadeEffect)
};

// One answer in the list of a choice.
class EventOptionCard : public BaseScrollViewObject {
 public:
  void Setup(int optionIndex, const std::string& text, bool isLocked);
  void Pick();

 private:
  Ref<Label> msgLabel;
  Ref<Object> lockObj;
  int index = 0;

  FIELDS(EventOptionCard, BaseScrollViewObject, msgLabel, lockObj)
  OPERATIONS(EventOptionCard, Pick)
};

class SubTitle : public Component {
 public:
  void Setup(const std::string& Title, const std::string& subTitle);

 private:
  Ref<Label> TitleLabel, subTitleLabel;

  FIELDS(SubTitle, Component, TitleLabel, subTitleLabel)
};

// One line of the backlog.
class UILogObject : public Component {
 public:
  void Setup(const std::string& name, const std::string& content, const std::string& cv);
  void ReplayCV();
  void SetTextAlpha(float alpha);

 private:
  Ref<::Label> NameLabel, Label;
  Ref<Object> cvButton;
  Ref<AudioSource> CV_Player;
  std::shared_ptr<AudioClip> cvClip;

  FIELDS(UILogObject, Component, NameLabel, Label, cvButton, CV_Player)
  OPERATIONS(UILogObject, ReplayCV)
};

// Everything that has been said and chosen in the story so far. It opens at the newest.
class UILogPanel : public Component {
 public:
  void Add(const std::string& name, const std::string& log, const std::string& cv);
  void Clear();
  void Close();

  std::function<void()> closeCB;

  void enabled() override;

 private:
  Routine ShowNewest();

  Ref<UILogObject> UILogObjectTemplate;
  Ref<Arrangement> Grid;
  Ref<ScrollBar> Scroll;
  std::vector<Ref<UILogObject>> UILogObjects;

  FIELDS(UILogPanel, Component, UILogObjectTemplate, Grid, Scroll)
  OPERATIONS(UILogPanel, Close)
};

// In place of what that source was saying, as loud as the player wants voices.
void PlayVoice(AudioSource& source, std::shared_ptr<AudioClip> clip);
