/*
 * Builds a FigureData from JSON in one pass, table by table, into the object behind data_. Names
 * are turned into indices as they are met, so the order of the steps matters: bones come first,
 * then the parts and slots, then the skins and animations that refer to them. Fail keeps the first
 * problem in problem_ and reading carries on, so later steps must cope with input already found
 * wrong. At the end the data is handed out if problem_ is empty, and null otherwise.
 */
#include "engine/figures/FigureReader.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
// How many rows and columns a part that bends is cut into.
constexpr int kRows = 12, kColumns = 4;

// From hanging straight down, counter-clockwise.
float AimOf(Vec2 direction) { return std::atan2(direction.x, -direction.y) * kDegrees; }

// Eases from 0 to 1 with a level start and end, after clamping to that range: 0.25 gives 0.0625 *
// 2.5, about 0.16, and 0.5 stays 0.5.
float Smooth(float t) {
  t = std::clamp(t, 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

struct Line {
  std::string_view target, kind;
};

// Cuts at the last dot, so a target may have dots of its own: "arm.left.turn" is the target
// "arm.left" and the kind "turn". Both are views into `name`, which has to outlive them.
Line SplitLine(std::string_view name) {
  size_t dot = name.rfind('.');
  if (dot == name.npos) return {name, {}};
  return {name.substr(0, dot), name.substr(dot + 1)};
}

}  // namespace

std::shared_ptr<FigureData> FigureReader::Read(std::string_view text) {
  Json json = Json::Parse(text, &problem_);
  return problem_.empty() ? Read(json) : nullptr;
}

std::shared_ptr<FigureData> FigureReader::Read(const Json& json) {
  data_ = std::make_shared<FigureData>();
  data_->mix = static_cast<float>(json["mix"].ToDouble());
  unit_ = static_cast<float>(json["unit"].ToDouble(1));
  ReadBones(json["bones"]);
  ReadReaches(json["reaches"]);
  ReadParts(json["parts"]);
  ReadSlots(json["slots"]);
  ReadSkins(json["skins"]);
  ReadAnimations(json["animations"]);
  // Comes last, so that a problem found on the way is reported instead, as Fail keeps the first.
  if (data_->bones.empty()) Fail(json, "a figure needs bones");
  return problem_.empty() ? data_ : nullptr;
}

void FigureReader::ReadBones(const Json& json) {
  for (const Json& bone : json.Items()) ReadBone(bone);
  size_t channels = data_->bones.size() * FigureData::kBoneChannels;
  // Sized after the loop, when the number of bones is known. 0 means no change for turns and
  // moves, but as a scale it would shrink the bone to nothing, hence the ones.
  data_->rest_.assign(channels, 0);
  for (size_t i = 0; i < data_->bones.size(); ++i) {
    int bone = static_cast<int>(i);
    data_->rest_[data_->ChannelOf(bone, FigureData::ScaleX)] = 1;
    data_->rest_[data_->ChannelOf(bone, FigureData::ScaleY)] = 1;
  }
}

void FigureReader::ReadBone(const Json& json) {
  FigureBone bone;
  bone.name = json["name"].ToText();
  if (data_->FindBone(bone.name) >= 0) Fail(json, "two bones named \"" + bone.name + "\"");
  // Bone finds only what was read before, and this bone is added at the end, so in a valid figure
  // a parent has a lower index than its child and there are no circles.
  if (const Json* parent = json.Find("parent")) bone.parent = Bone(*parent);
  bone.at = Point(json["at"]);
  for (const auto& [other, share] : json["follow"].Entries()) {
    bone.follows.push_back({Bone(Json(other)), static_cast<float>(share.ToDouble())});
  }
  if (const Json* tip = json.Find("tip")) {
    bone.aim = AimOf(Point(*tip) - bone.at);
    // A bone that bends is measured against the line from its parent to itself. With the parent at
    // (0, 10), the bone at (5, 5) and the tip at (5, 0), the tip lies at 0 degrees and that line
    // at 45, so aim is -45.
    if (json["bends"].ToBool() && bone.parent >= 0)
      bone.aim -= AimOf(bone.at - data_->bones[bone.parent].at);
  }
  bone.upright = static_cast<float>(json["upright"].ToDouble());
  const Json& sway = json["sway"];
  auto number = [&](const char* name, float& value) {
    // The field's present value is the fallback, so a setting left out keeps its default.
    value = static_cast<float>(sway[name].ToDouble(value));
  };
  number("swings", bone.sway.swings);
  number("calm", bone.sway.calm);
  number("drag", bone.sway.drag);
  number("hang", bone.sway.hang);
  number("limit", bone.sway.limit);
  ReadFloor(json, bone);
  data_->bones.push_back(std::move(bone));
}

void FigureReader::ReadFloor(const Json& json, FigureBone& bone) {
  // The position in this list becomes the value of FigureBone::Floor, so both must keep the same
  // order. The empty name is a bone without a floor.
  constexpr std::string_view kNames[] = {"", "slide", "lean", "fold"};
  std::string name = json["floor"].ToText();
  const auto* found = std::ranges::find(kNames, name);
  if (found == std::end(kNames))
    return Fail(json["floor"], "a floor makes things slide, lean or fold");
  bone.floor = static_cast<FigureBone::Floor>(found - std::begin(kNames));
  bone.lowest = Point(json["lowest"]);
}

void FigureReader::ReadReaches(const Json& json) {
  for (const Json& entry : json.Items()) {
    FigureReach reach{Bone(entry["upper"]), Bone(entry["lower"]), Bone(entry["foot"])};
    reach.bend = static_cast<float>(entry["bend"].ToDouble());
    if (reach.upper < reach.foot || reach.lower < reach.upper) {
      Fail(entry, "a leg's bones stand in the order foot, upper, lower");
    }
    auto at = [&](int bone) { return data_->bones[bone].at; };
    // Bone gives 0 for an unknown name, and without bones not even that index exists, so the empty
    // list has to be tested before any place is looked up.
    if (data_->bones.empty() || at(reach.upper) == at(reach.lower) ||
        at(reach.lower) == at(reach.foot)) {
      Fail(entry, "a leg needs some length");
    }
    data_->reaches.push_back(reach);
  }
}

void FigureReader::ReadParts(const Json& json) {
  Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (const auto& [name, part] : json.Entries()) {
    ReadPart(name, part);
    for (const FigureCorner& corner : data_->parts.back().corners) {
      low = {std::min(low.x, corner.at.x), std::min(low.y, corner.at.y)};
      high = {std::max(high.x, corner.at.x), std::max(high.y, corner.at.y)};
    }
  }
  // Middle and size: corners from (-10, 0) to (30, 80) give (10, 40) and (40, 80). Without parts
  // the limits are still infinite, so the bounds are left alone.
  if (!data_->parts.empty()) data_->bounds = {(low + high) * 0.5f, high - low};
}

void FigureReader::ReadPart(const std::string& name, const Json& json) {
  FigurePart part;
  part.name = name;
  part.bone = part.bendBone = Bone(json["bone"]);
  auto number = [](const Json& list, int i) { return static_cast<float>(list.At(i).ToDouble()); };
  const Json& box = json["box"];
  const Json& uv = json["uv"];
  const Json& bend = json["bend"];
  Vec2 from, along;
  if (!bend.IsNull()) {
    part.bendBone = Bone(bend["bone"]);
    from = Point(bend["from"]);
    along = Point(bend["to"]) - from;
  }
  // The length squared, which the projection below divides by. At least 1, so that a bend whose
  // ends meet does not divide by zero.
  float length = std::max(along.x * along.x + along.y * along.y, 1.f);
  int rows = bend.IsNull() ? 1 : kRows, columns = bend.IsNull() ? 1 : kColumns;
  for (int row = 0; row <= rows; ++row) {
    for (int column = 0; column <= columns; ++column) {
      float x = static_cast<float>(column) / columns, y = static_cast<float>(row) / rows;
      FigureCorner corner;
      corner.at = {std::lerp(number(box, 0), number(box, 2), x),
                   std::lerp(number(box, 1), number(box, 3), y)};
      corner.uv = {std::lerp(number(uv, 0), number(uv, 2), x),
                   std::lerp(number(uv, 1), number(uv, 3), y)};
      Vec2 way = corner.at - from;
      // How far along the bend the corner lies, whatever its distance to the side. For a bend from
      // (0, 10) to (0, 0), the corner (3, 7.5) gives 25 / 100 = 0.25 before smoothing.
      if (rows > 1) corner.weight = Smooth((way.x * along.x + way.y * along.y) / length);
      part.corners.push_back(corner);
      if (row == rows || column == columns) continue;
      // Corners are stored row by row, and those of the last row and column start no cell. In a
      // part that bends, row 2 and column 1 give i = 11 and above = 16, so the triangles are 11,
      // 12, 16 and 16, 12, 17.
      int i = row * (columns + 1) + column, above = i + columns + 1;
      for (int corner : {i, i + 1, above, above, i + 1, above + 1}) {
        part.triangles.push_back(static_cast<uint16_t>(corner));
      }
    }
  }
  data_->parts.push_back(std::move(part));
}

void FigureReader::ReadSlots(const Json& json) {
  for (const Json& entry : json.Items()) {
    // A slot that always shows the same part is just that part's name.
    FigureSlot slot{entry.ToText(), entry.ToText()};
    if (entry.IsObject()) slot = {entry["name"].ToText(), entry["look"].ToText()};
    data_->slots.push_back(std::move(slot));
  }
  // The channels behind those of the bones are alphas, which rest at 1. Growing the list keeps
  // what ReadBones wrote, so this has to come after it, and after the loop that adds the slots.
  data_->rest_.resize(data_->WholeAlpha() + 1, 1);
}

void FigureReader::ReadSkins(const Json& json) {
  for (const auto& [name, slots] : json.Entries()) {
    auto skin = std::make_shared<FigureSkin>(name);
    for (const auto& [slotName, looks] : slots.Entries()) {
      int slot = data_->FindSlot(slotName);
      if (slot < 0) Fail(looks, "no slot named \"" + slotName + "\"");
      for (const auto& [look, part] : looks.Entries()) {
        int index = data_->FindPart(part.ToText());
        if (index < 0) Fail(part, "no part named \"" + part.ToText() + "\"");
        skin->Set(slot, look, index);
      }
    }
    data_->skins.push_back(std::move(skin));
  }
}

void FigureReader::ReadAnimations(const Json& json) {
  for (const auto& [name, animation] : json.Entries()) {
    if (animation.IsText()) {
      data_->otherNames[name] = animation.ToText();
    } else {
      ReadAnimation(name, animation);
    }
  }
  // Checked after the loop, because another name may be listed before the animation it stands for.
  for (const auto& [name, other] : data_->otherNames) {
    if (!data_->FindAnimation(name)) Fail(json, "no animation named \"" + other + "\"");
  }
}

void FigureReader::ReadAnimation(const std::string& name, const Json& json) {
  FigureAnimation animation;
  animation.name = name;
  animation.length = static_cast<float>(json["length"].ToDouble());
  // Put this way round so that a length that is not a number fails too.
  if (!(animation.length > 0)) Fail(json, "animation \"" + name + "\" needs a length");
  animation.speed = static_cast<float>(json["speed"].ToDouble()) * unit_;
  animation.moves.resize(data_->Rest().size());
  bool cycle = json["cycle"].ToBool();
  for (const auto& [line, keys] : json.Entries()) {
    // Names with a dot are lines, the others are settings such as the length. The whole animation
    // goes along because a line may borrow the keys of another.
    if (line.find('.') != line.npos) ReadLine(animation, line, json, cycle);
  }
  ReadEvents(animation, json["events"]);
  data_->animations.push_back(std::move(animation));
}

void FigureReader::ReadLine(FigureAnimation& animation, const std::string& name, const Json& whole,
                            bool cycle) {
  const Json& keys = whole[name];
  auto [target, kind] = SplitLine(name);
  auto add = [&](int channel, int column, float factor, float shift) {
    animation.moves[channel] = true;
    auto read = KeysOf(animation, keys, whole, column, factor, shift);
    animation.changes.push_back({channel, FigureCurve(std::move(read), cycle)});
  };
  if (kind == "show" || kind == "alpha") {
    int slot = data_->FindSlot(target);
    // Tested before the slot is, so "all.alpha" fades the whole figure and needs no slot of that
    // name.
    if (kind == "alpha" && target == "all") return add(data_->WholeAlpha(), 1, 1, 0);
    if (slot < 0) return Fail(keys, "no slot named \"" + std::string(target) + "\"");
    if (kind == "alpha") return add(data_->AlphaOf(slot), 1, 1, 0);
    return ReadLooks(animation, slot, keys);
  }
  int bone = data_->FindBone(target);
  if (bone < 0) return Fail(keys, "no bone named \"" + std::string(target) + "\"");
  if (kind == "turn") return add(data_->ChannelOf(bone, FigureData::Turn), 1, 1, 0);
  if (kind == "aim") {
    // The keys give a direction, but the channel holds a turn away from rest: with an aim of 20 at
    // rest, a key of 50 becomes a turn of 30.
    return add(data_->ChannelOf(bone, FigureData::Turn), 1, 1, -data_->bones[bone].aim);
  }
  // Feet are set down at the same places, however the figure stands at rest.
  bool isStand = kind == "stand", isMove = kind == "move" || isStand;
  if (!isMove && kind != "scale") return Fail(keys, "\"" + name + "\" changes nothing known");
  // The unit is applied before the shift: with a unit of 2 and a bone at x = 6, a "stand" key of 5
  // becomes 10 - 6 = 4. The height is not shifted.
  float factor = isMove ? unit_ : 1, shift = isStand ? -data_->bones[bone].at.x : 0;
  add(data_->ChannelOf(bone, isMove ? FigureData::MoveX : FigureData::ScaleX), 1, factor, shift);
  add(data_->ChannelOf(bone, isMove ? FigureData::MoveY : FigureData::ScaleY), 2, factor, 0);
}

std::vector<FigureCurve::Key> FigureReader::KeysOf(const FigureAnimation& animation,
                                                   const Json& line, const Json& whole, int column,
                                                   float factor, float shift) {
  if (!line.IsObject()) return ReadKeys(line, column, factor, shift);
  const Json& other = whole[line["like"].ToText()];
  // The other line must have an array of its own, so borrowing cannot lead on to a third line or
  // round in a circle.
  if (!other.IsArray()) {
    Fail(line, "no line \"" + line["like"].ToText() + "\" with keys of its own");
    return {};
  }
  // The other line's keys are read afresh with this line's column, factor and shift, so they fit
  // the bone that borrows them. The shift in time is a share of the length: 0.5 of 1.2 is 0.6.
  FigureCurve curve(ReadKeys(other, column, factor, shift), true);
  return curve.Shifted(static_cast<float>(line["shift"].ToDouble()) * animation.length,
                       animation.length, static_cast<float>(line["times"].ToDouble(1)));
}

std::vector<FigureCurve::Key> FigureReader::ReadKeys(const Json& keys, int column, float factor,
                                                     float shift) {
  std::vector<FigureCurve::Key> read;
  for (const Json& entry : keys.Items()) {
    FigureCurve::Key key{static_cast<float>(entry.At(0).ToDouble())};
    const Json& value = entry.At(column);
    // A limb's place at rest is another one for every figure.
    if (value.ToText() != "rest") {
      if (!value.IsNumber()) Fail(entry, "a key needs its time and its numbers");
      key.value = static_cast<float>(value.ToDouble()) * factor + shift;
    }
    // How a key is reached is an optional text at its end: [0.5, 10, "line"] has one, while in
    // [0.5, "rest"] the last text is the value itself.
    const Json& last = entry.At(entry.Size() - 1);
    bool hasReach = last.IsText() && last.ToText() != "rest";
    if (hasReach && !FigureCurve::ParseReach(last.ToText(), key.reach)) {
      Fail(entry, "a key is reached by smooth, line, hold, in or out");
    }
    read.push_back(key);
  }
  if (read.empty()) Fail(keys, "a line of an animation needs keys");
  return read;
}

void FigureReader::ReadLooks(FigureAnimation& animation, int slot, const Json& keys) {
  FigureAnimation::Look look{slot};
  for (const Json& key : keys.Items()) {
    look.keys.emplace_back(static_cast<float>(key.At(0).ToDouble()), key.At(1).ToText());
  }
  // Sorted by time, so the text may list the keys in any order.
  std::ranges::sort(look.keys, {}, [](const auto& key) { return key.first; });
  if (look.keys.empty()) return Fail(keys, "a line of an animation needs keys");
  animation.looks.push_back(std::move(look));
}

void FigureReader::ReadEvents(FigureAnimation& animation, const Json& json) {
  for (const Json& entry : json.Items()) {
    const Json& values = entry.At(2);
    animation.events.push_back(
        {static_cast<float>(entry.At(0).ToDouble()), entry.At(1).ToText(), values["int"].ToInt(),
         static_cast<float>(values["float"].ToDouble()), values["text"].ToText()});
  }
  std::ranges::sort(animation.events, {}, &FigureEvent::time);
}

// An unknown name is reported but still gives index 0, so callers can go on indexing as long as
// there is any bone.
int FigureReader::Bone(const Json& name) {
  int bone = data_->FindBone(name.ToText());
  if (bone < 0) Fail(name, "no bone named \"" + name.ToText() + "\" so far");
  return std::max(bone, 0);
}

Vec2 FigureReader::Point(const Json& json) const {
  return {static_cast<float>(json.At(0).ToDouble()), static_cast<float>(json.At(1).ToDouble())};
}

// Later problems are often consequences of the first, so they are dropped. Where Line gives 0, the
// problem is told without a line.
void FigureReader::Fail(const Json& at, const std::string& problem) {
  if (!problem_.empty()) return;
  problem_ = at.Line() ? "line " + std::to_string(at.Line()) + ": " + problem : problem;
}
