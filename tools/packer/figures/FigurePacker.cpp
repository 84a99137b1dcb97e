/*
 * Turns a figure's settings and its drawing into the data and the picture sheet of a packed
 * figure. The settings are merged with a shared plan first, then every part is drawn, and bones,
 * slots, skins and animations are written into one JSON object. The steps hand their results on
 * through members such as the slot of each part and the names of the bones, so their order
 * matters. At the end the engine's own reader has to accept the result before anything is
 * returned.
 */
#include "figures/FigurePacker.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <stdexcept>
#include <vector>

#include "engine/figures/FigureReader.h"
#include "figures/Drawing.h"
#include "figures/PictureSheet.h"

namespace {

float Number(const Json& json, float fallback = 0) {
  return static_cast<float>(json.ToDouble(fallback));
}

// Objects are merged member by member, everything else is replaced.
void Merge(Json& base, const Json& own) {
  for (const auto& [name, value] : own.Entries()) {
    Json& member = base.Member(name);
    // With {"a": {"x": 1, "y": 2}} as base, an own {"a": {"y": 3}} gives {"a": {"x": 1, "y": 3}}.
    // A list replaces the whole list of the base.
    if (member.IsObject() && value.IsObject()) {
      Merge(member, value);
    } else {
      member = value;
    }
  }
}

// Takes what the plan's animations do with `bones` out of them.
void KeepStill(Json& animations, const Json& bones) {
  // The loops walk over a copy, because lines are removed from the original meanwhile.
  const Json all = animations;
  for (const auto& [name, animation] : all.Entries()) {
    for (const auto& [line, keys] : animation.Entries()) {
      for (const Json& bone : bones.Items()) {
        // The dot ends the bone's name, so "arm" does not take the lines of "arm2" along.
        if (line.starts_with(bone.ToText() + ".")) animations.Member(name).Remove(line);
      }
    }
  }
}

Json ReadSettings(const std::filesystem::path& file) {
  Json own = ReadJsonFile(file);
  std::string plan = own["plan"].ToText();
  if (plan.empty()) return own;
  Json whole = ReadJsonFile(file.parent_path() / "plans" / (plan + ".json"));
  // This comes before the merge, so only the plan's moves are lost: what the figure's own file
  // says about a still bone is kept.
  KeepStill(whole.Member("animations"), own["still"]);
  KeepStill(whole.Member("attacks"), own["still"]);
  Merge(whole, own);
  return whole;
}

class Packer {
 public:
  explicit Packer(const std::filesystem::path& file)
      : file_(file),
        settings_(ReadSettings(file)),
        drawing_(file.parent_path() / "drawings" / settings_["drawing"].ToText()),
        scale_(Number(settings_["scale"], 1)),
        middle_(Number(settings_["middle"])),
        ground_(Number(settings_["ground"])) {}

  // The order is needed. MiddleAbove looks at the pictures that DrawParts makes, bends need the
  // feet and bone names from AddBones, and skins leave out slots that AddPartsAndSlots has not
  // written.
  PackedFigure Pack() {
    DrawParts();
    AddBones();
    out_.Set("mix", settings_["mix"]);
    out_.Set("unit", Round(MoveUnit()));
    AddPartsAndSlots();
    AddSkins();
    AddAnimations();
    Check();
    return {out_.Write(), sheet_.Draw(places_).EncodePng()};
  }

 private:
  struct Foot {
    std::string name;
    Vec2 ankle;
  };

  // What was copied from the settings still knows the lines that it stood on.
  void Check() const {
    FigureReader reader;
    if (reader.Read(out_)) return;
    std::string plan = settings_["plan"].ToText();
    // After the merge a faulty value may come from either file, so the message names both.
    if (!plan.empty()) plan = " or plans/" + plan + ".json";
    throw std::runtime_error(file_.string() + plan + ": " + reader.Problem());
  }

  // Two decimals keep the data short: 1.23456 becomes 1.23.
  static double Round(float value) { return std::round(value * 100.0) / 100; }
  static Json Pair(Vec2 point) { return Json(Json::List{Round(point.x), Round(point.y)}); }
  // From the drawing's units to the figure's.
  Vec2 Place(Vec2 point) const {
    // The drawing's y runs downwards and the figure's upwards from the ground. With middle 100,
    // ground 400 and scale 0.5, the point (140, 300) becomes (20, 50).
    return {(point.x - middle_) * scale_, (ground_ - point.y) * scale_};
  }

  void DrawParts() {
    // Pictures are added in the order of the parts, so one index serves for part, picture and
    // place. MiddleAbove and AddPartsAndSlots depend on this.
    for (const DrawingPart& part : drawing_.Parts()) sheet_.Add(drawing_.Draw(part, scale_));
    places_ = sheet_.Arrange();
    if (places_.empty())
      throw std::runtime_error(file_.string() + ": the parts do not fit on one sheet");
  }

  // Moves are written for one height; shorter legs take shorter steps.
  float MoveUnit() const {
    const Json& measure = settings_["measure"];
    const DrawingPart* part = drawing_.Find(measure["part"].ToText());
    if (!part) return scale_;
    // The height of the measured part's pivot above the ground is compared with the height that
    // the moves were written for. With scale 0.5, ground 400, pivot at 300 and height 200, the
    // unit is 0.5 * 100 / 200 = 0.25.
    return scale_ * (ground_ - part->pivot.y) / Number(measure["height"], 1);
  }

  // The middle of the part's picture at a height above its lower end.
  Vec2 MiddleAbove(const DrawingPart& part, float height) const {
    // The index comes from the part's address, so `part` has to be an element of Parts() itself
    // and not a copy.
    const Pixels& picture = sheet_.Picture(static_cast<size_t>(&part - drawing_.Parts().data()));
    // Rows count from the top: for a part 100 units high at scale 0.5, a height of 20 starts at
    // row 40. From there the search goes upwards.
    int row = std::clamp(static_cast<int>((part.bottom - height - part.top) * scale_), 0,
                         picture.height - 1);
    // The lowest rows may hold nothing but the edge of a line.
    for (; row > 0; --row) {
      int first = picture.width, last = -1;
      for (int x = 0; x < picture.width; ++x) {
        // Pixels less than half opaque do not count, or soft edges would shift the middle.
        if (picture.At(x, row)[3] < 128) continue;
        first = std::min(first, x);
        last = x;
      }
      if (last < 0) continue;
      return {part.left + static_cast<float>(first + last) / 2 / scale_,
              part.top + static_cast<float>(row) / scale_};
    }
    return {(part.left + part.right) / 2, part.bottom};
  }

  // Parts that show one at a time in a slot are drawn on the bone that carries them.
  bool IsLook(const std::string& part) const { return slotOfPart_.contains(part); }

  void AddBones() {
    for (const auto& [slot, looks] : settings_["slots"].Entries()) {
      for (const auto& [look, part] : looks.Entries()) {
        // Looks that the drawing lacks are passed over. A slot with none of its parts drawn is
        // therefore never written, and AddSkins drops it as well.
        if (drawing_.Find(part.ToText())) slotOfPart_[part.ToText()] = slot;
      }
    }
    AddBone("all", "", {middle_, ground_});
    // Feet come before the parts: a part with the name of a foot gets no second bone, since
    // AddPartBone skips names that are taken.
    for (const Json& leg : settings_["legs"].Items()) AddFoot(leg);
    for (const DrawingPart& part : drawing_.Parts()) AddPartBone(part);
    for (const auto& [name, point] : settings_["points"].Entries()) AddPoint(name, point);
    out_.Set("bones", Json(bones_));
    out_.Set("reaches", Json(reaches_));
  }

  Json& AddBone(const std::string& name, const std::string& parent, Vec2 at) {
    Json bone = Json::Object({{"name", name}});
    if (!parent.empty()) bone.Set("parent", parent);
    bone.Set("at", Pair(Place(at)));
    boneNames_.insert(name);
    bones_.push_back(std::move(bone));
    // The result refers to an element of bones_. Finish with it before adding the next bone, as
    // AddPartBone does before AddSoftEnd.
    return bones_.back();
  }

  void AddFoot(const Json& leg) {
    const DrawingPart* lower = drawing_.Find(leg["lower"].ToText());
    if (!lower) return;
    Vec2 ankle = MiddleAbove(*lower, Number(leg["ankle"]));
    std::string name = leg["foot"].ToText();
    // Filed under the lower leg's part, because AddBend asks for the foot by the part that has to
    // bend.
    feet_[lower->name] = {name, ankle};
    AddBone(name, "all", ankle);
    reaches_.push_back(leg);
    // The ankle's height has done its work in placing the bone; the rest of the leg's entry is
    // passed on as it is.
    reaches_.back().Remove("ankle");
  }

  // A bone for a part, after those that it hangs on and follows.
  void AddPartBone(const DrawingPart& part) {
    if (boneNames_.contains(part.name) || IsLook(part.name) || part.IsOtherLook()) return;
    auto addFirst = [&](const std::string& name) {
      if (const DrawingPart* other = drawing_.Find(name)) AddPartBone(*other);
    };
    addFirst(part.parent);
    const Json& change = settings_["bones"][part.name];
    // The settings replace what the drawing says about following and do not add to it, so an empty
    // "follow" ends it for this part.
    const Json& follow = change.Find("follow") ? change["follow"] : part.follow;
    for (const auto& [other, share] : follow.Entries()) addFirst(other);

    Json& bone = AddBone(part.name, part.parent.empty() ? "all" : part.parent, part.pivot);
    if (follow.Size()) bone.Set("follow", follow);
    AddTip(bone, part);
    if (const Json* upright = change.Find("upright")) bone.Set("upright", *upright);
    if (const Json* floor = change.Find("floor")) {
      bone.Set("floor", *floor);
      bone.Set("lowest", Pair(Place(MiddleAbove(part, 14))));
    }
    const Json& loose = settings_["loose"][part.name];
    if (loose.IsNull()) return;
    bone.Set("sway", loose);
    if (loose["soft"].ToBool()) AddSoftEnd(part, loose);
  }

  void AddTip(Json& bone, const DrawingPart& part) {
    const Json& limb = settings_["limbs"][part.name];
    if (const DrawingPart* next = drawing_.Find(limb.ToText())) {
      bone.Set("tip", Pair(Place(next->pivot)));
      // A limb bends when the part it hangs on is a limb too. With {"thigh": "shin", "shin":
      // "foot"}, the shin hangs on the thigh and bends.
      bone.Set("bends", IsLimb(part.parent));
    }
  }
  bool IsLimb(const std::string& part) const { return settings_["limbs"].Find(part); }

  // The lower half of something soft swings after the upper one, and the part bends between them.
  void AddSoftEnd(const DrawingPart& part, const Json& loose) {
    Json& end = AddBone(part.name + "_end", part.name, SoftMiddle(part));
    end.Set("sway", loose);
  }
  static Vec2 SoftMiddle(const DrawingPart& part) {
    Vec2 middle{(part.left + part.right) / 2, (part.top + part.bottom) / 2};
    // The bone sits nine tenths of the way from the pivot to the middle of the box: with the pivot
    // at 0 and the middle at 50, at 45.
    return part.pivot + (middle - part.pivot) * 0.9f;
  }

  // A place of its own for effects and speech.
  void AddPoint(const std::string& name, const Json& point) {
    std::string parent = point["on"].ToText();
    const DrawingPart* part = drawing_.Find(parent);
    if (!part) return;
    // Given in the drawing's units before Place turns them over, so a negative second number lies
    // above the pivot.
    Vec2 by{Number(point["by"].At(0)), Number(point["by"].At(1))};
    AddBone(name, parent, part->pivot + by);
  }

  const DrawingPart& FirstLookOf(const DrawingPart& part) const {
    const DrawingPart* first = part.IsOtherLook() ? drawing_.Find(part.slot) : &part;
    if (!first) throw std::runtime_error(file_.string() + ": no part named " + part.slot);
    return *first;
  }

  void AddPartsAndSlots() {
    Json parts = Json::Object(), slots = Json::Array();
    std::set<std::string> known;
    for (size_t i = 0; i < drawing_.Parts().size(); ++i) {
      const DrawingPart& part = drawing_.Parts()[i];
      const Pixels& picture = sheet_.Picture(i);
      auto edge = [&](int at, int whole) { return Json(static_cast<double>(at) / whole); };
      int x = places_[i].x, y = places_[i].y;
      // The lower left corner comes first in both box and uv. In the picture the lower edge has
      // the larger y, hence y plus height there.
      Vec2 low = Place({part.left, part.bottom}), high = Place({part.right, part.top});
      // Every look moves and bends like the first one. If that one sits in a slot of the settings
      // it has no bone of its own, and its parent's is used.
      const DrawingPart& first = FirstLookOf(part);
      Json entry = Json::Object({{"bone", IsLook(first.name) ? first.parent : first.name}});
      entry.Set("box", Json(Json::List{Round(low.x), Round(low.y), Round(high.x), Round(high.y)}));
      entry.Set("uv", Json(Json::List{
                          edge(x, sheet_.Width()), edge(y + picture.height, sheet_.Height()),
                          edge(x + picture.width, sheet_.Width()), edge(y, sheet_.Height())}));
      AddBend(entry, first);
      parts.Set(part.name, std::move(entry));
      // Slots follow the order of the parts in the drawing. Other looks open none, as they are
      // worn in the slot of the first.
      if (!part.IsOtherLook()) AddSlot(part, slots, known);
    }
    out_.Set("parts", std::move(parts));
    out_.Set("slots", std::move(slots));
  }

  void AddSlot(const DrawingPart& part, Json& slots, std::set<std::string>& known) {
    if (!IsLook(part.name)) {
      slots.Add(part.name);
      slotNames_.insert(part.name);
      return;
    }
    const std::string& slot = slotOfPart_[part.name];
    // Several parts may share the slot; the first of them in the drawing decides where it stands
    // in the order.
    if (!known.insert(slot).second) return;
    slotNames_.insert(slot);
    // The first look of a slot is the one at rest.
    slots.Add(
        Json::Object({{"name", slot}, {"look", settings_["slots"][slot].Entries().front().first}}));
  }

  void AddBend(Json& entry, const DrawingPart& part) {
    auto bend = [&](const std::string& bone, Vec2 from, Vec2 to) {
      entry.Set(
          "bend",
          Json::Object({{"bone", bone}, {"from", Pair(Place(from))}, {"to", Pair(Place(to))}}));
    };
    if (auto foot = feet_.find(part.name); foot != feet_.end()) {
      Vec2 ankle = foot->second.ankle;
      // From 40 units above the ankle to 20 below it, as y still runs downwards here. A foot takes
      // precedence over a soft end.
      bend(foot->second.name, ankle - Vec2{0, 40}, ankle + Vec2{0, 20});
    } else if (boneNames_.contains(part.name + "_end")) {
      Vec2 middle = SoftMiddle(part), half = middle - part.pivot;
      // With the pivot at 0 and the box's middle at 50, the end bone is at 45 and the bend runs
      // from 13.5 to 81.
      bend(part.name + "_end", part.pivot + half * 0.3f, middle + half * 0.8f);
    }
  }

  void AddSkins() {
    Json skins = Json::Object();
    Json base = Json::Object();
    for (const auto& [slot, looks] : settings_["slots"].Entries()) {
      if (slotNames_.contains(slot)) base.Set(slot, looks);
    }
    skins.Set("default", std::move(base));
    for (const auto& [name, slots] : settings_["skins"].Entries()) {
      Json skin = Json::Object();
      for (const auto& [slot, looks] : slots.Entries()) {
        if (slotNames_.contains(slot)) skin.Set(slot, looks);
      }
      skins.Set(name, std::move(skin));
    }
    // Done after the skins of the settings, so that a look can add to a skin of the same name.
    AddLookSkins(skins);
    out_.Set("skins", std::move(skins));
  }

  // Each look of the drawing is a skin of its name, and of the names that "looks" gives it: with
  // "hair": ["0_hair"], "hair2" is "0_hair2" as well.
  void AddLookSkins(Json& skins) const {
    for (const DrawingPart& part : drawing_.Parts()) {
      if (part.look.empty()) continue;
      Wear(skins.Member(part.look), part);
      for (const auto& [kind, others] : settings_["looks"].Entries()) {
        if (!part.look.starts_with(kind)) continue;
        for (const Json& other : others.Items()) {
          Wear(skins.Member(other.ToText() + part.look.substr(kind.size())), part);
        }
      }
    }
  }

  void Wear(Json& skin, const DrawingPart& part) const {
    if (!IsLook(part.slot)) {
      // A part outside the settings' slots is a slot by itself, and its only look bears the same
      // name.
      skin.Member(part.slot).Set(part.slot, part.name);
      return;
    }
    const std::string& slot = slotOfPart_.at(part.slot);
    for (const auto& [look, first] : settings_["slots"][slot].Entries()) {
      // The new part takes over each look that showed the first one. If the slot "hand" has
      // "open": "palm", a part "palm2" in place of "palm" becomes "open" in this skin.
      if (first == part.slot) skin.Member(slot).Set(look, part.name);
    }
  }

  void AddAnimations() {
    Json animations = settings_["animations"];
    // Plans know several attacks; each figure names the one that suits its weapon.
    const Json& attack = settings_["attacks"][settings_["attack"].ToText()];
    if (attack.IsObject()) animations.Set("attack", attack);
    out_.Set("animations", std::move(animations));
  }

  std::filesystem::path file_;
  // Members are initialised in the order in which they stand here: the settings have to precede
  // the drawing and the three numbers, which are read from them.
  Json settings_, out_ = Json::Object();
  Drawing drawing_;
  float scale_, middle_, ground_;
  PictureSheet sheet_;
  std::vector<PictureSheet::Place> places_;
  std::map<std::string, std::string> slotOfPart_;
  std::set<std::string> boneNames_, slotNames_;
  std::map<std::string, Foot> feet_;
  Json::List bones_, reaches_;
};

}  // namespace

PackedFigure PackFigure(const std::filesystem::path& settings) { return Packer(settings).Pack(); }
