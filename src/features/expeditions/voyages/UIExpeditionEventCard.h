// A card on her heroine's bond screen, with the scenes of her setting out and of her coming back.
// Those that the player has seen can be watched again.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/framework/lists/BaseScrollViewObject.h"

class UITemplateCard;
struct Card;
struct CardInformation;

class UIExpeditionEventCard : public BaseScrollViewObject {
 public:
  using ClickCallback = std::function<void(const std::string& eventName)>;

  void Setup(std::shared_ptr<Card> card, const CardInformation& cardInfo, ClickCallback cb);
  void WatchStory_start() { Watch(canWatch_start, eventName_start); }
  void WatchStory_end() { Watch(canWatch_end, eventName_end); }

 private:
  void Watch(bool canWatch, const std::string& eventName) const;

  Ref<UITemplateCard> targetCard;
  Ref<Object> invalidHint_start, validHint_start, invalidHint_end, validHint_end;
  bool canWatch_start = false, canWatch_end = false;
  std::string eventName_start, eventName_end;
  ClickCallback cb;

  FIELDS(UIExpeditionEventCard, BaseScrollViewObject, targetCard, invalidHint_start,
         validHint_start, invalidHint_end, validHint_end)
  OPERATIONS(UIExpeditionEventCard, WatchStory_start, WatchStory_end)
};
