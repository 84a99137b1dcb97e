#include "engine/figures/FigurePose.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
// Springs are followed in steps no longer than this.
constexpr float kSwayStep = 1 / 120.f;
// Longer frames are hitches, in which nothing should be flung about.
constexpr float kLongestSway = 0.1f;

float AngleOf(Vec2 v) { return std::atan2(v.y, v.x); }

float HalfTurns(float degrees) { return std::remainder(degrees, 360.f); }

// A leg of two bones in which the foot is `distance` away from the hip.
struct Leg {
  float upper, lower;

  // How far the knee is bent when the foot is that far away; 0 when stretched.
  float BendFor(float distance) const {
    float cosine = (distance * distance - upper * upper - lower * lower) / (2 * upper * lower);
    return std::acos(std::clamp(cosine, -1.f, 1.f));
  }
  // The direction of the foot, seen from the upper bone.
  float FootDirection(float bend) const {
    return std::atan2(lower * std::sin(bend), upper + lower * std::cos(bend));
  }
};

}  // namespace

FigurePose::FigurePose(std::shared_ptr<const FigureData> data)
    : data_(std::move(data)), bones_(data_->bones.size()), slots_(data_->slots.size()) {
  Rest();
}

void FigurePose::SetSkin(std::shared_ptr<const FigureSkin> skin) {
  skin_ = std::move(skin);
  for (size_t i = 0; i < slots_.size(); ++i) {
    slots_[i].part = data_->PartFor(skin_.get(), static_cast<int>(i), slots_[i].look);
  }
}

void FigurePose::RestSlots() {
  for (size_t i = 0; i < slots_.size(); ++i) {
    SetLook(static_cast<int>(i), data_->slots[i].look);
    slots_[i].color = {};
  }
}

void FigurePose::Rest() {
  numbers = data_->Rest();
  RestSlots();
  CalmSway();
  Settle(0);
}

void FigurePose::SetLook(int slot, const std::string& look) {
  if (slots_[slot].look == look) return;
  slots_[slot].look = look;
  slots_[slot].part = data_->PartFor(skin_.get(), slot, look);
}

void FigurePose::CalmSway() { hasSwung_ = false; }

void FigurePose::Settle(float seconds, Vec2 moved) {
  reached_.assign(bones_.size(), 0);
  for (size_t i = 0; i < bones_.size(); ++i) {
    int index = static_cast<int>(i);
    for (const FigureReach& reach : data_->reaches) {
      if (reach.upper == index) SettleReach(reach);
    }
    SettleBone(index, seconds, moved);
  }
  hasSwung_ = true;
  for (const FigureReach& reach : data_->reaches) {
    // A foot that is out of reach stays on its leg.
    Vec2 foot = data_->bones[reach.foot].at;
    FigurePlace& place = bones_[reach.foot].place;
    place.origin = place.origin + bones_[reach.lower].place.Point(foot) - place.Point(foot);
  }
}

void FigurePose::SettleBone(int index, float seconds, Vec2 moved) {
  const FigureBone& data = data_->bones[index];
  Bone& bone = bones_[index];
  FigurePlace parent = PlaceOf(data.parent);
  bone.turn = Number(index, FigureData::Turn) + reached_[index];
  for (const auto& follow : data.follows) bone.turn += bones_[follow.bone].turn * follow.share;
  if (data.upright != 0) bone.turn -= data.upright * HalfTurns(parent.Degrees());
  Vec2 scale{Number(index, FigureData::ScaleX), Number(index, FigureData::ScaleY)};
  Vec2 move{Number(index, FigureData::MoveX), Number(index, FigureData::MoveY)};
  float sway = data.sway.swings > 0 ? Sway(index, parent, seconds, moved) : 0;
  bone.place = parent * FigurePlace::About(data.at, bone.turn + sway, scale, move);
  if (data.floor != FigureBone::Floor::None) KeepAboveFloor(data, bone.place);
}

void FigurePose::KeepAboveFloor(const FigureBone& bone, FigurePlace& place) {
  Vec2 root = place.Point(bone.at), way = place.Point(bone.lowest) - root;
  if (root.y + way.y >= 0 || root.y <= 0) return;
  if (bone.floor == FigureBone::Floor::Slide) {
    place.origin.y -= root.y + way.y;
    return;
  }
  if (bone.floor == FigureBone::Floor::Fold) {
    place = FigurePlace::About(root, 0, {1, root.y / -way.y}, {}) * place;
    return;
  }
  float side = bone.lowest.x < bone.at.x ? -1.f : 1.f, length = way.Length();
  Vec2 lying{side * std::sqrt(std::max(length * length - root.y * root.y, 0.f)), -root.y};
  float turn = (AngleOf(lying) - AngleOf(way)) * kDegrees;
  place = FigurePlace::About(root, turn, {1, 1}, {}) * place;
}

// How far a loose thing hangs from where its bone would have it: it lags behind when its root
// moves, swings over when that stops, and would rather hang down than lean with what carries it.
float FigurePose::Sway(int index, const FigurePlace& parent, float seconds, Vec2 moved) {
  const FigureSway& sway = data_->bones[index].sway;
  Bone& bone = bones_[index];
  Vec2 root = parent.Point(data_->bones[index].at);
  float wanted = -sway.hang * HalfTurns(parent.Degrees());
  if (hasSwung_ && seconds > 0) {
    float speed = (root.x - bone.last.x + moved.x) / seconds;
    wanted -= sway.drag * speed / 100;
  }
  bone.last = root;
  wanted = std::clamp(wanted, -sway.limit, sway.limit);
  if (!hasSwung_) {
    bone.sway = wanted;
    bone.swaySpeed = 0;
  }
  float pull = 2 * std::numbers::pi_v<float> * sway.swings;
  float left = std::min(seconds, kLongestSway);
  while (left > 0) {
    float step = std::min(left, kSwayStep);
    left -= step;
    bone.swaySpeed +=
        (pull * pull * (wanted - bone.sway) - 2 * sway.calm * pull * bone.swaySpeed) * step;
    bone.sway += bone.swaySpeed * step;
  }
  return bone.sway * swayShare;
}

// Turns a leg so that it ends where its foot is. At rest that gives no turn at all.
void FigurePose::SettleReach(const FigureReach& reach) {
  const FigureBone& upper = data_->bones[reach.upper];
  Vec2 hip = upper.at, knee = data_->bones[reach.lower].at, foot = data_->bones[reach.foot].at;
  FigurePlace parent = PlaceOf(upper.parent);
  Vec2 move{Number(reach.upper, FigureData::MoveX), Number(reach.upper, FigureData::MoveY)};
  Vec2 way = bones_[reach.foot].Point(data_->bones[reach.foot]) - parent.Point(hip + move);

  Leg leg{(knee - hip).Length(), (foot - knee).Length()};
  float restDistance = (foot - hip).Length(), distance = way.Length();
  float restBend =
      std::remainder(AngleOf(foot - knee) - AngleOf(knee - hip), 2 * std::numbers::pi_v<float>);
  float restSide = restBend < 0 ? -1.f : 1.f, side = reach.bend == 0 ? restSide : -reach.bend;
  // Knees drawn slightly bent the wrong way straighten before they bend the right way.
  float change = std::clamp((restDistance - distance) / (0.03f * restDistance), 0.f, 1.f);
  float bend = leg.BendFor(distance);
  bend = std::lerp(restSide * std::min(bend, std::abs(restBend)), side * bend,
                   side == restSide ? 1 : change);
  float restDirection = AngleOf(foot - hip) - leg.FootDirection(restBend);
  float direction = AngleOf(way) - leg.FootDirection(bend) - parent.Degrees() / kDegrees;
  reached_[reach.upper] = HalfTurns((direction - restDirection) * kDegrees);
  reached_[reach.lower] = (bend - restBend) * kDegrees;
}

Vec2 FigurePose::Piece::At(const FigureCorner& corner) const {
  Vec2 at = place.Point(corner.at);
  if (corner.weight == 0) return at;
  return at * (1 - corner.weight) + bendPlace.Point(corner.at) * corner.weight;
}

void FigurePose::EachPiece(const std::function<void(const Piece&)>& draw) const {
  for (size_t i = 0; i < slots_.size(); ++i) {
    const Slot& slot = slots_[i];
    if (slot.part < 0) continue;
    Color shade = slot.color;
    shade.a *= numbers[data_->AlphaOf(static_cast<int>(i))];
    if (shade.a <= 0) continue;
    const FigurePart& part = data_->parts[slot.part];
    draw({part, PlaceOf(part.bone), PlaceOf(part.bendBone), shade});
  }
}
