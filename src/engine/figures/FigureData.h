// Everything about one kind of figure that does not change while it moves: its bones, the parts
// drawn on them, skins and animations. Read from a text that people can write (see
// content/figures/README.md) and shared by all figures of that kind.
//
// Places are those of the figure at rest: the origin on the ground between its feet, x to the
// right, y upwards. Degrees turn counter-clockwise.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/figures/FigureCurve.h"
#include "engine/packages/Asset.h"
#include "engine/values/Vector.h"

class Texture;

// Loose things (hair, coat tails) that hang from their bone and swing after it.
struct FigureSway {
  float swings = 0;   // Per second; 0 for stiff things.
  float calm = 0.3f;  // How fast it comes to rest: 0 never, 1 without swinging over.
  float drag = 0;     // Degrees that it trails for each 100 units per second.
  float hang = 0;     // How much of the turn of what carries it it makes good, 0 to 1.
  float limit = 25;   // Degrees.
};

struct FigureBone {
  struct Follow {
    int bone = 0;
    float share = 0;
  };
  // What becomes of something long that would go into the ground: a staff slides up in the hand, a
  // blade leans over, a skirt folds.
  enum class Floor { None, Slide, Lean, Fold };
  std::string name;
  int parent = -1;
  Vec2 at;
  // Where it points at rest, from hanging straight down or from the line of its parent.
  float aim = 0;
  // It also turns by a share of other bones' own turns.
  std::vector<Follow> follows;
  // How much of the turn of what carries it it makes good: 1 for a staff that is held upright.
  float upright = 0;
  FigureSway sway;
  Floor floor = Floor::None;
  // The end that touches the ground.
  Vec2 lowest;
};

// A leg that finds its own turns, so that its foot stands where the foot's bone is.
struct FigureReach {
  int upper = 0, lower = 0, foot = 0;
  // Which way the knee bends: 1 to the right, -1 to the left, 0 as it is drawn.
  float bend = 0;
};

struct FigureCorner {
  Vec2 at, uv;
  // It goes with its part's bone, and by this weight with the part's second one.
  float weight = 0;
};

// A piece of the picture. Parts that bend between two bones are cut into a grid.
struct FigurePart {
  std::string name;
  int bone = 0, bendBone = 0;
  std::vector<FigureCorner> corners;
  std::vector<uint16_t> triangles;
};

// A place in the drawing order, back to front, that shows one part at a time.
struct FigureSlot {
  std::string name;
  std::string look;
};

// Which part a slot shows for each of its looks. What a skin does not say, the skin "default" says,
// and after that the part that has the look's name.
class FigureSkin {
 public:
  explicit FigureSkin(std::string name) : name_(std::move(name)) {}

  const std::string& Name() const { return name_; }
  void Set(int slot, std::string look, int part) { parts_[{slot, std::move(look)}] = part; }
  // Takes over everything that the other skin says.
  void Add(const FigureSkin& other);
  // -1 when it does not say.
  int Find(int slot, const std::string& look) const;

 private:
  std::string name_;
  std::map<std::pair<int, std::string>, int> parts_;
};

struct FigureEvent {
  float time = 0;
  std::string name;
  int intValue = 0;
  float floatValue = 0;
  std::string text;
};

struct FigureAnimation {
  struct Change {
    int channel = 0;
    FigureCurve curve;
  };
  struct Look {
    int slot = 0;
    std::vector<std::pair<float, std::string>> keys;
  };
  std::string name;
  float length = 0;
  // Units a second at which the figure has to move for its feet not to slide.
  float speed = 0;
  std::vector<Change> changes;
  std::vector<Look> looks;
  std::vector<FigureEvent> events;
  // For each channel, whether `changes` holds it.
  std::vector<bool> moves;
};

class FigureData {
 public:
  // Null, and the reason in `error`, when the text is no figure.
  static std::shared_ptr<FigureData> Read(std::string_view text, std::string* error = nullptr);
  static constexpr AssetKind kAssetKind = AssetKind::Figure;
  static std::shared_ptr<FigureData> FromAsset(AssetBytes bytes);

  // -1 or null when there is none of that name.
  int FindBone(std::string_view name) const;
  int FindSlot(std::string_view name) const;
  int FindPart(std::string_view name) const;
  std::shared_ptr<const FigureSkin> FindSkin(std::string_view name) const;
  const FigureAnimation* FindAnimation(std::string_view name) const;

  // The part that a slot shows; -1 for nothing.
  int PartFor(const FigureSkin* skin, int slot, const std::string& look) const;

  // The numbers that animations change: those of each bone, the opacity of each slot, and the
  // opacity of the whole.
  enum BoneChannel { Turn, MoveX, MoveY, ScaleX, ScaleY, kBoneChannels };
  int ChannelOf(int bone, BoneChannel kind) const { return bone * kBoneChannels + kind; }
  bool IsTurn(int channel) const { return channel < AlphaOf(0) && channel % kBoneChannels == Turn; }
  int AlphaOf(int slot) const { return static_cast<int>(bones.size()) * kBoneChannels + slot; }
  int WholeAlpha() const { return AlphaOf(static_cast<int>(slots.size())); }
  const std::vector<float>& Rest() const { return rest_; }

  // Parents stand before their children.
  std::vector<FigureBone> bones;
  std::vector<FigureReach> reaches;
  std::vector<FigureSlot> slots;
  std::vector<FigurePart> parts;
  // In the order of the text.
  std::vector<std::shared_ptr<const FigureSkin>> skins;
  std::vector<FigureAnimation> animations;
  // Other names for animations.
  std::map<std::string, std::string, std::less<>> otherNames;
  // All parts on one picture.
  std::shared_ptr<Texture> texture;
  // What it covers at rest.
  Rect bounds;
  // Seconds that one animation flows into the next, where nobody says otherwise.
  float mix = 0;

 private:
  friend class FigureReader;
  std::vector<float> rest_;
};
