// One figure as it stands at this moment: where its bones are, what its slots show and in which
// colours. FigurePlayer moves it; Settle works out the places and lets loose things swing on.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/figures/FigureData.h"
#include "engine/figures/FigurePlace.h"
#include "engine/values/Color.h"

class FigurePose {
 public:
  explicit FigurePose(std::shared_ptr<const FigureData> data);

  const FigureData& Data() const { return *data_; }

  // Null shows what the skin "default" says. Looks and colours stay as they are.
  void SetSkin(std::shared_ptr<const FigureSkin> skin);
  const std::shared_ptr<const FigureSkin>& Skin() const { return skin_; }
  // Back to rest: the slots' looks and colours, or with them every bone.
  void RestSlots();
  void Rest();

  const std::string& Look(int slot) const { return slots_[slot].look; }
  // An empty look shows nothing.
  void SetLook(int slot, const std::string& look);
  const Color& SlotColor(int slot) const { return slots_[slot].color; }
  void SetSlotColor(int slot, const Color& color) { slots_[slot].color = color; }

  // Puts every bone in its place. `moved` is how far the whole figure has gone in the meantime, in
  // its own units: hair and coats trail behind.
  void Settle(float seconds, Vec2 moved = {});
  // Lets loose things hang still, as after a leap to another place.
  void CalmSway();

  // The place of a bone and the point that it turns about; the figure's own place for -1.
  FigurePlace PlaceOf(int bone) const { return bone < 0 ? FigurePlace{} : bones_[bone].place; }
  Vec2 PointOf(int bone) const {
    return bone < 0 ? Vec2{} : bones_[bone].Point(data_->bones[bone]);
  }

  struct Piece {
    const FigurePart& part;
    FigurePlace place, bendPlace;
    Color color;
    Vec2 At(const FigureCorner& corner) const;
  };
  // What is to be drawn, back to front; Whole colours it all together.
  void EachPiece(const std::function<void(const Piece&)>& draw) const;
  Color Whole() const { return color.WithAlpha(color.a * numbers[data_->WholeAlpha()]); }

  // The channels of FigureData, which FigurePlayer fills at each step.
  std::vector<float> numbers;
  Color color;
  // How much loose things swing: 0 freezes them.
  float swayShare = 1;

 private:
  struct Bone {
    FigurePlace place;
    // Its whole turn against its parent, for those that follow it.
    float turn = 0;
    float sway = 0, swaySpeed = 0;
    Vec2 last;
    Vec2 Point(const FigureBone& bone) const { return place.Point(bone.at); }
  };
  struct Slot {
    std::string look;
    int part = -1;
    Color color;
  };
  void SettleBone(int index, float seconds, Vec2 moved);
  void SettleReach(const FigureReach& reach);
  static void KeepAboveFloor(const FigureBone& bone, FigurePlace& place);
  float Sway(int index, const FigurePlace& parent, float seconds, Vec2 moved);
  float Number(int bone, FigureData::BoneChannel kind) const {
    return numbers[data_->ChannelOf(bone, kind)];
  }

  std::shared_ptr<const FigureData> data_;
  std::shared_ptr<const FigureSkin> skin_;
  std::vector<Bone> bones_;
  std::vector<Slot> slots_;
  // What legs add to the turns of their bones at this step.
  std::vector<float> reached_;
  bool hasSwung_ = false;
};
