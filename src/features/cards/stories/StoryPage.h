// A card's stories: scenes that are watched over the lobby and rewarded once, and battles of her
// own, after which the player is back here.
#pragma once

#include <functional>
#include <memory>

#include "features/cards/profile/ProfilePage.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseScrollView;
class Button;
class Label;
class Picture;
class UIStuff;
class UITag;
struct Card;
struct CharEventInformation;

// One story in a list. Any of its widgets may be missing; its layout is cards/story-row.
class UIStoryCard : public BaseScrollViewObject {
 public:
  using StoryPtr = std::shared_ptr<const CharEventInformation>;
  using ClickCallback = std::function<void(StoryPtr story)>;
  struct Subject {
    StoryPtr info;
    std::shared_ptr<const Card> card;
    bool notOwn = false;
    // Either may be empty.
    ClickCallback cb, unlockCB;

    bool CanWatch() const;
    // Whether it deserves a badge.
    bool IsNews() const;
  };

  void Setup(Subject subject);
  void WatchStory();

 private:
  std::string Conditions() const;
  void ShowPreview();

  Ref<Label> hint, title, restTimesLabel;
  Ref<UIStuff> reward;
  Ref<Picture> preview;
  bool previewMakePixelPerfect = true;
  Ref<Object> invalidHint;
  Ref<Label> invalidHintLabel;
  Ref<UITag> uiTag;
  Subject subject_;

  FIELDS(UIStoryCard, BaseScrollViewObject, hint, title, restTimesLabel, reward, preview,
         previewMakePixelPerfect, invalidHint, invalidHintLabel, uiTag)
  OPERATIONS(UIStoryCard, WatchStory)
};

class StoryPage : public ProfilePage {
 public:
  using StoryPtr = UIStoryCard::StoryPtr;

  void Show() override;
  void ShowContent() override;
  void Forget() override;
  void Left() override { CloseOffer(); }

  void CloseOffer();

 private:
  std::vector<UIStoryCard::Subject> Subjects();
  void ClickStoryCB(StoryPtr story);
  Routine Watch(StoryPtr story);
  void Fight(const CharEventInformation& story);
  Routine Unlock(StoryPtr story);
  void ShowCheckAutoReadNextStory(const CharEventInformation& last);

  Ref<BaseScrollView> storyScrollView;
  // Any of these may be missing.
  Ref<Button> kizunaBtn;
  Ref<Object> hint_story, kizuna_storyUnavailableHint;
  Ref<Object> autoReadNextStoryObject;
  Ref<UIStoryCard> autoReadNextStoryCard;
  bool isAtStart_ = true;

  FIELDS(StoryPage, ProfilePage, storyScrollView, kizunaBtn, hint_story,
         kizuna_storyUnavailableHint, autoReadNextStoryObject, autoReadNextStoryCard)
  OPERATIONS(StoryPage, CloseOffer)
};
