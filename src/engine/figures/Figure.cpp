/*
 * Joins a player, which moves the tracks on, with a pose, which takes their state and yields the
 * pieces to draw. Each frame updates the player, applies it to the pose and settles that with the
 * way the object has moved; drawing then turns the pieces into one mesh. Player and pose are made
 * together, at the latest when first asked for.
 */
#include "engine/figures/Figure.h"

#include <utility>

#include "engine/graphics/Texture.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"

REGISTER_COMPONENT(Figure);

namespace {
// Whoever goes further than this in one frame was put there.
constexpr float kLongestWay = 250;
}  // namespace

void Figure::SetData(std::shared_ptr<FigureData> data) {
  data_ = std::move(data);
  Begin();
}

// Templates only bring the fields, so the rest waits until somebody asks for it.
FigurePlayer* Figure::Player() {
  if (data_ && !player_) Begin();
  return player_.get();
}

FigurePose* Figure::Pose() {
  Player();
  return pose_.get();
}

void Figure::Begin() {
  // Both must exist before the skin and animation are set: those calls go through Player(), which
  // would otherwise come back here without end.
  pose_ = data_ ? std::make_unique<FigurePose>(data_) : nullptr;
  player_ = data_ ? std::make_shared<FigurePlayer>(data_) : nullptr;
  // These point into the former data.
  drawn_.clear();
  if (!data_) return;
  if (!skin_.empty()) SetSkin(skin_);
  if (!animation_.empty()) {
    FrameLoop::Guard([&] { SetAnimation(animation_); }, [&] { return GetObject().Path(); });
  }
  Refresh();
}

void Figure::SetAnimation(std::string_view name) {
  // The field animation_ stays as it is, so new data starts with that one again.
  if (Player()) player_->Play(0, name, loop);
}

std::string Figure::AnimationName() const {
  FigurePlayer::TrackRef track = player_ ? player_->At(0) : nullptr;
  return track ? std::string(track->Name()) : "";
}

bool Figure::SetSkin(std::string_view name) {
  auto skin = Pose() ? data_->FindSkin(name) : nullptr;
  if (!skin) return false;
  pose_->SetSkin(std::move(skin));
  return true;
}

void Figure::Refresh() {
  if (!Player()) return;
  player_->Apply(*pose_);
  pose_->Settle(0);
}

Vec3 Figure::WorldPointOf(std::string_view bone) {
  Vec2 point = Pose() ? pose_->PointOf(data_->FindBone(bone)) : Vec2{};
  return GetObject().ToWorld({flipped ? -point.x : point.x, point.y, 0});
}

void Figure::enabled() {
  // Forgets the way made while disabled, which would otherwise swing the figure in its first
  // frame.
  lastPlace_ = GetObject().WorldPosition();
  if (Pose()) pose_->CalmSway();
  Refresh();
}

void Figure::frame() {
  if (!Player()) return;
  float seconds = Time::Delta() * timeScale;
  // Holds the player through its own update, during which a listener may call SetData. After that
  // player_ is null or another, so the lines below use the field.
  std::shared_ptr<FigurePlayer> player = player_;
  player->Update(seconds);
  if (!player_) return;
  player_->Apply(*pose_);
  pose_->Settle(seconds, TakeMovement());
}

Vec2 Figure::TakeMovement() {
  const Affine& world = GetObject().World();
  // The way is turned into the figure's own space, where the pose works; for a flipped figure a
  // step of 10 to the right counts as -10.
  Vec2 way = world.Inverse().Direction(world.origin - std::exchange(lastPlace_, world.origin)).XY();
  if (way.Length() > kLongestWay) {
    pose_->CalmSway();
    return {};
  }
  return {flipped ? -way.x : way.x, way.y};
}

void Figure::AddDrawCalls(std::vector<DrawCall>& calls) {
  if (!Pose() || !data_->texture) return;
  FillMesh();
  DrawCall call;
  // The call only points to the mesh and texture, so the figure and its data must last until it is
  // drawn.
  call.mesh = &mesh_;
  call.texture = data_->texture.get();
  call.count = static_cast<uint32_t>(mesh_.indices.size());
  call.shader = shader;
  call.tint = color * pose_->Whole();
  call.solid = true;
  if (flipped) call.place.x.x = -1;
  calls.push_back(call);
}

void Figure::FillMesh() {
  // Corners are written anew each time, indices only when the list of parts differs from the last
  // one.
  mesh_.vertices.clear();
  size_t count = 0;
  bool isSame = true;
  pose_->EachPiece([&](const FigurePose::Piece& piece) {
    uint32_t packed = piece.color.Packed();
    for (const FigureCorner& corner : piece.part.corners) {
      mesh_.vertices.push_back({piece.At(corner), corner.uv, packed});
    }
    isSame = isSame && count < drawn_.size() && drawn_[count] == &piece.part;
    // Cuts the old list at the first difference and appends from there: with A, B, C drawn before
    // and A, C now, C replaces B and the rest goes.
    if (!isSame) {
      drawn_.resize(count);
      drawn_.push_back(&piece.part);
    }
    ++count;
  });
  if (isSame && count == drawn_.size()) return mesh_.Changed(0, mesh_.vertices.size());

  drawn_.resize(count);
  mesh_.indices.clear();
  uint32_t first = 0;
  for (const FigurePart* part : drawn_) {
    // Each part counts its corners from 0; after a part with 4 corners, the next one's corner 2
    // becomes 6.
    for (uint16_t corner : part->triangles) mesh_.indices.push_back(first + corner);
    first += static_cast<uint32_t>(part->corners.size());
  }
  mesh_.ChangedAll();
}
