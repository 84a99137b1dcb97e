/*
 * Does the arithmetic, the work on objects and the timed effects that screens share. The number
 * helpers keep no state, apart from the random vector, which draws from the shared generator.
 * World turns are gathered by walking up the parents and then read back as angles. Both fades are
 * routines built on one frame loop that hands a share from 0 to 1 to a callback, and they call
 * `finished` only after that loop is over.
 */
#include <cmath>
#include <numbers>

#include "core/scenes/SortingLayers.h"
#include "core/utilities/MiscUtilities.h"
#include "core/utilities/TransformOffset.h"
#include "engine/Log.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/files/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioMixer.h"
#include "engine/values/Random.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/TableLayout.h"

namespace {
// Calls `show` in each frame with the share of the time that has passed.
Routine ForSeconds(float seconds, std::function<void(float share)> show) {
  double start = Time::UnscaledNow();
  while (Time::UnscaledNow() < start + seconds) {
    show(static_cast<float>((Time::UnscaledNow() - start) / seconds));
    co_await NextFrame();
  }
  // The loop stops at a share below 1, so the end value is shown here. With 0 seconds the loop
  // body is not entered, nothing is divided by 0, and this is the only call.
  show(1);
}

// In front of everything that the player sees.
Picture& MakeCurtain() {
  Object& object = Object::Create("curtain");
  // Lets a fade go on while scenes change; Fade itself destroys the curtain at its end.
  object.KeepAcrossScenes();
  if (InterfaceRoot* root = InterfaceRoot::First()) object.SetLayer(root->GetObject().Layer());
  object.SetSize({10000, 10000});
  object.Add<Panel>().sortingOrder = OrderOfLayer("fade");
  auto& curtain = object.Add<Picture>();
  curtain.SetTexture(Texture::White());
  return curtain;
}

float Clamp(float value, float low, float high) {
  return value < low ? low : value > high ? high : value;
}

// How the object is turned in the world, without anybody's place or scale.
Affine TurnOf(const Object* object) {
  // Null stands above the topmost parent and ends the recursion. On the way back each parent's
  // turn is multiplied in from the left.
  if (!object) return {};
  return TurnOf(object->Parent()) * Affine::FromPlace({}, object->Rotation(), {1, 1, 1});
}

// Reads the angles from where the turned axes point. A turn of 30 degrees about z gives an x axis
// of about (0.87, 0.5, 0), so `level` is 1, y is 0 and z is atan2(0.5, 0.87), which is 30.
Vec3 DegreesOf(const Affine& turn) {
  constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
  // The length of the x axis within the xy plane, which is the cosine of y. As it is not negative,
  // y comes out between -90 and 90.
  const float level = std::hypot(turn.x.x, turn.x.y);
  const float y = std::atan2(-turn.x.z, level);
  // After a quarter turn about y the other two turn about the same axis.
  if (level < 1e-4f) return Vec3{0, y, std::atan2(-turn.y.x, turn.y.y)} * kDegrees;
  return Vec3{std::atan2(turn.y.z, turn.z.z), y, std::atan2(turn.x.y, turn.x.x)} * kDegrees;
}
}  // namespace

bool MiscUtilities::IsInvalidVector(Vec3 vector) {
  return !std::isfinite(vector.x) || !std::isfinite(vector.y) || !std::isfinite(vector.z);
}

// From 0 to 100 in 4 steps the step is 25: 37 lies 1.48 steps up and becomes 25, 40 lies 1.6 up
// and becomes 50. It needs at least one step and two different bounds, since the step width is a
// divisor.
float MiscUtilities::SnapToStep(float subject, float min, float max, int steps) {
  float low = std::min(min, max);
  float step = (std::max(min, max) - low) / static_cast<float>(steps);
  return low + step * std::nearbyint((subject - low) / step);
}

Vec3 MiscUtilities::ClampVector(Vec3 source, Vec3 lowerBound, Vec3 upperBound) {
  return {Clamp(source.x, lowerBound.x, upperBound.x), Clamp(source.y, lowerBound.y, upperBound.y),
          Clamp(source.z, lowerBound.z, upperBound.z)};
}

float MiscUtilities::WrapDegree(float degrees) {
  // The floor brings negative angles into 0 to 360 as well: -190 becomes 170, and 270 stays until
  // the next line makes it -90.
  float wrapped = degrees - std::floor(degrees / 360) * 360;
  return wrapped > 180 ? wrapped - 360 : wrapped;
}

Vec3 MiscUtilities::WrapEulerAngle(Vec3 degrees) {
  return {WrapDegree(degrees.x), WrapDegree(degrees.y), WrapDegree(degrees.z)};
}

int MiscUtilities::WrapInt(int subject, int intervalMax, int intervalMin) {
  if (std::min(intervalMax, intervalMin) < 0) {
    LogWarning("Positive integer only!!");
    return 0;
  }
  if (intervalMin != 0) {
    LogWarning("Not implemented yet!!");
    return 0;
  }
  // Answered before the remainder, which cannot be taken by 0.
  if (intervalMax == 0) return subject;
  int rest = subject % intervalMax;
  // The remainder has the sign of the subject: -1 by 5 leaves -1, which becomes 4.
  return rest < 0 ? rest + intervalMax : rest;
}

Vec3 MiscUtilities::RandomVector(Vec3 lowerBound, Vec3 upperBound) {
  // The three draws advance the shared generator, and with it what its other users get next.
  Random& random = Random::Shared();
  float x = random.Range(lowerBound.x, upperBound.x);
  float y = random.Range(lowerBound.y, upperBound.y);
  return {x, y, random.Range(lowerBound.z, upperBound.z)};
}

float MiscUtilities::TruncateWithBase(float number, float base) {
  // Rounds downwards, not towards 0: with base 5, 7 becomes 5 and -7 becomes -10.
  return std::floor(number / base) * base;
}

// ---------------------------------------------------------------------------------------------

void MiscUtilities::ResetLocalTransformation(Object& subject) {
  subject.SetPosition({});
  subject.SetRotation({});
  subject.SetScale({1, 1, 1});
}

void MiscUtilities::CopyLocalTransformation(Object& target, const Object& source) {
  target.SetPosition(source.Position());
  target.SetRotation(source.Rotation());
  target.SetScale(source.Scale());
}

void MiscUtilities::CopyTransformationExceptScale(Object& target, const Object& source) {
  target.SetWorldPosition(source.WorldPosition());
  // The rotation is stored relative to the parent, so the parent's world turn is taken out first:
  // under a parent turned 90 degrees about z, a source at 120 in the world gives 30.
  target.SetRotation(DegreesOf(TurnOf(target.Parent()).Inverse() * TurnOf(&source)));
}

void MiscUtilities::SetLocalTransformOffset(Object& subject, const TransformOffset& offset) {
  // Adds to the present values, so a second call moves the object again. The scale is added too,
  // not multiplied: 1 with an offset of 0.2 becomes 1.2, and an offset of 0 changes nothing.
  subject.SetPosition(subject.Position() + offset.localPosition);
  subject.SetRotation(subject.Rotation() + offset.localRotate);
  subject.SetScale(subject.Scale() + offset.localScale);
}

Object* MiscUtilities::FindDirectChildByName(const Object* root, std::string_view name) {
  if (!root || name.empty()) return nullptr;
  for (Object* child : root->Children()) {
    if (child->Name() == name) return child;
  }
  return nullptr;
}

void MiscUtilities::DisableRootChildren(Object& root) {
  // Goes through a copy, so the loop stays valid even if switching a child off changes the list of
  // children.
  for (Object* child : std::vector<Object*>(root.Children())) child->SetActive(false);
}

void MiscUtilities::PositionToFirstFrame(Object& target, const std::string& clip) {
  auto* player = target.Get<ClipPlayer>();
  if (player && player->Play(clip)) player->Stop();
}

void MiscUtilities::SwitchState(Object* ui, bool active) {
  if (ui) ui->SetActive(active);
}

void MiscUtilities::UpdateWidget(const std::vector<Ref<Object>>& containers) {
  for (const Ref<Object>& container : containers) {
    if (!container) continue;
    for (Arrangement* arrangement : container->GetAll<Arrangement>()) arrangement->Reposition();
  }
}

// ---------------------------------------------------------------------------------------------

Routine MiscUtilities::DelayedLambda0Arg(float seconds, std::function<void()> action) {
  co_await Seconds(seconds);
  if (action) action();
}

Routine MiscUtilities::DelayedFrameLambda0Arg(std::function<void()> action, int frames) {
  // Waits at least one frame, also for 0 or a negative count, so the action does not run within
  // the starting call.
  for (int frame = 0; frame < std::max(frames, 1); ++frame) co_await NextFrame();
  if (action) action();
}

Routine MiscUtilities::Fade(float seconds, Color from, Color to, std::function<void()> finished) {
  Ref<Picture> curtain = MakeCurtain();
  co_await ForSeconds(seconds, [=](float share) {
    auto mix = [share](float a, float b) { return a + (b - a) * share; };
    curtain->SetColor({mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)});
  });
  // Comes before the callback. Each fade makes its own curtain, so `finished` may start another
  // one.
  curtain->GetObject().Destroy();
  if (finished) finished();
}

Routine MiscUtilities::FadeGlobalSound(float seconds, float from, float to,
                                       std::function<void()> finished) {
  co_await ForSeconds(seconds, [=](float share) {
    AudioMixer::Main().SetListenerVolume(from + (to - from) * share);
  });
  if (finished) finished();
}

bool MiscUtilities::SaveTextureToFile(Texture* texture, std::string_view filePath) {
  // A missing texture and one that cannot be read end alike: no pixels, and false without a log
  // entry.
  std::optional<Pixels> pixels = texture ? texture->Read() : std::nullopt;
  if (!pixels || filePath.empty()) return false;
  try {
    WriteFile(PersistentFolder() + "/" + std::string(filePath), pixels->EncodePng());
    return true;
  } catch (const std::runtime_error& problem) {
    LogError(problem.what());
    return false;
  }
}
