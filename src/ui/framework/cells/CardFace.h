// How a cell shows a character: as a small icon, a standing picture or a figure in battle, whatever
// its layout has room for. The character display stands above the cells and is one of these.
#pragma once

#include <functional>
#include <memory>

#include "engine/loop/Routine.h"

struct CardInformation;
struct UserInfo;

class CardFace {
 public:
  using CardPtr = std::shared_ptr<const CardInformation>;
  // Whose avatar stands for the player's own character; none for the signed-in player's.
  using AvatarPtr = std::shared_ptr<const UserInfo>;

  virtual ~CardFace() = default;

  virtual void Setup_small(CardPtr card, AvatarPtr avatar) = 0;
  // A limit-break level below the card's own threshold shows a still picture.
  virtual Routine Setup_big(CardPtr card, AvatarPtr avatar, bool setupSD,
                            std::function<void()> callback, int limit) = 0;
  virtual void Setup_btChar_spine(CardPtr card, AvatarPtr avatar) = 0;
  virtual void Clear(bool clearMark) = 0;
  // Fades the picture in.
  virtual void OpenTweener() = 0;

  // What the layout has room for.
  virtual bool HasBigPlace() const = 0;
  virtual bool HasBattlePlace() const = 0;
  virtual void ShowBattlePlace(bool shown) = 0;
};
