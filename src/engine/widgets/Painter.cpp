/*
 * Turns the shown widgets, panels and renderers into draw calls for each camera, and the calls
 * into the window's picture. Widgets that change wait in a list; Build places and redraws them in
 * the meshes of their panels, sorts panels and renderers together and collects what each camera
 * sees. The start of a frame takes over the window's size, its end builds and, where something new
 * is to be seen, draws. All of it works on one shared State behind Now(), so Draw relies on a
 * Build before it.
 */
#include "engine/widgets/Painter.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <tuple>
#include <utility>

#include "engine/graphics/CallMerger.h"
#include "engine/graphics/CallTrimmer.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/GlyphAtlas.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/ShownPicture.h"
#include "engine/graphics/Window.h"
#include "engine/loop/BesideFrame.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Backdrop.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/PanelMask.h"
#include "engine/widgets/PanelMesh.h"
#include "engine/widgets/Renderer.h"
#include "engine/widgets/Surroundings.h"
#include "engine/widgets/Widget.h"

namespace {
// Something that is drawn in one piece, and what decides when.
struct Item {
  // Compared from top to bottom: sorting order first, then panels before renderers, then `within`,
  // then age. At order 3 a panel of depth 100 is thus still drawn before any renderer of order 3.
  int order;
  bool isRenderer;
  // A panel's depth or a renderer's negated distance. A renderer at z 5 gets -5 and is drawn
  // before one at z 2, which gets -2.
  float within;
  uint32_t made;
  Component* component;

  friend bool operator<(const Item& a, const Item& b) {
    return std::tie(a.order, a.isRenderer, a.within, a.made) <
           std::tie(b.order, b.isRenderer, b.within, b.made);
  }
};

struct State {
  Vec2 screen{1920, 1080};
  Rect safeArea{{960, 540}, {1920, 1080}};
  Window* window = nullptr;
  std::unique_ptr<Canvas> canvas;
  float density = 1;
  int glyphVersion = 0;

  std::vector<Panel*> panels;
  bool rests = false;
  std::vector<Renderer*> renderers;
  // Widgets that were shown, and those that asked to be drawn anew.
  std::vector<Widget*> changed;
  // These wait until the next TakeChanged and may be destroyed before it, hence Refs. The plain
  // pointers in `changed` are set to null by Remove instead.
  std::vector<Ref<Widget>> changedLater;
  uint32_t treeVersion = 0;

  std::vector<Item> items, itemsInSpace;
  std::vector<Scenery> sceneries;
  // The latest camera draws over all that the ones before it show.
  bool hidesEarlier = false;
  // Nothing has to be left out because its picture is still being decoded.
  bool isComplete = true;
  CallMerger merger;
  CallTrimmer trimmer;
  ShownPicture shown;
};

// Whether the panel's backdrop hides all that was drawn before it. The picture has to be shown,
// fully opaque and cover all four corners of the view; one corner left open is enough to keep what
// is below.
bool IsHiddenBelow(const Object& panel, const View& view) {
  const Backdrop* backdrop = panel.Get<Backdrop>();
  const Widget* picture = backdrop ? backdrop->picture.Get() : nullptr;
  if (!picture || !picture->IsActiveAndEnabled() || picture->FinalAlpha() < 1) return false;
  const Vec2 half = view.size * 0.5f;
  const Vec2 corners[] = {
      {-half.x, -half.y}, {-half.x, half.y}, {half.x, half.y}, {half.x, -half.y}};
  return std::ranges::all_of(corners, [&](Vec2 corner) {
    return picture->Covers(view.place.Point({corner.x, corner.y, 0}));
  });
}

// Letters are sharp only on whole pixels, so a panel that is neither turned nor scaled is put
// there.
Affine OnWholePixels(Affine place, const View& view, Vec2 screen) {
  bool isPlain = place.x == Vec3{1, 0, 0} && place.y == Vec3{0, 1, 0} && view.size.y > 0;
  if (!isPlain) return place;
  float density = screen.y / view.size.y;
  auto snap = [density](float at, float camera, float pixels) {
    // Pixels are counted from the edge of the screen, not from its middle, which matters for odd
    // sizes. At density 1 and 1921 pixels a place of 10.3 is 970.8 from the edge, is rounded to
    // 971 and comes back as 10.5.
    float pixel = std::round((at - camera) * density + pixels / 2);
    return (pixel - pixels / 2) / density + camera;
  };
  place.origin.x = snap(place.origin.x, view.place.origin.x, screen.x);
  place.origin.y = snap(place.origin.y, view.place.origin.y, screen.y);
  return place;
}

// Never ends: objects may be destroyed after everything static is gone.
State& Now() {
  static State& state = *new State();
  return state;
}

// In space it is the distance from the camera that says which renderer stands behind.
const std::vector<Item>& FarthestFirst(const View& view) {
  // Works on a copy, since the distances hold for this camera only and the next one needs `items`
  // as Sort left them. The answer is overwritten by the next camera in space.
  std::vector<Item>& items = Now().itemsInSpace = Now().items;
  const Affine toView = view.place.Inverse();
  // The view looks along its z axis, so a renderer 10 away gets -10 and comes before one 3 away.
  // Panels keep their depth, and sorting order still outranks distance.
  for (Item& item : items) {
    if (item.isRenderer) item.within = -toView.Point(item.component->GetObject().WorldPosition()).z;
  }
  std::sort(items.begin(), items.end());
  return items;
}
}  // namespace

uint32_t Painter::NextSerial() {
  static uint32_t made = 0;
  return ++made;
}

void Painter::SetScreen(Vec2 size, Rect safeArea) {
  Now().screen = size;
  Now().safeArea = safeArea;
  InterfaceRoot::FitAll();
}

Vec2 Painter::ScreenSize() { return Now().screen; }
Rect Painter::SafeArea() { return Now().safeArea; }
float Painter::Density() { return Now().density; }

void Painter::SetDensity(float density) {
  // Written as a negation so that NaN is refused along with zero and negative values.
  if (density == Now().density || !(density > 0)) return;
  Now().density = density;
  RedrawTexts();
}

void Painter::RedrawTexts() {
  for (Panel* panel : Now().panels) {
    for (Widget* widget : panel->mesh_->Widgets()) {
      // A mesh keeps null in the place of a removed widget until it is next rebuilt.
      if (widget && widget->drawn_.isText) widget->Redraw();
    }
  }
}

void Painter::Add(Widget& widget) {
  widget.drawn_.quadsAreOld = true;
  Change(widget);
}

void Painter::Change(Widget& widget) {
  // The slot is the widget's index in the list, or -1 when it is not there, so that it waits there
  // only once however often it changes.
  if (widget.drawn_.changedSlot >= 0) return;
  widget.drawn_.changedSlot = static_cast<int>(Now().changed.size());
  Now().changed.push_back(&widget);
}

void Painter::ChangeLater(Widget& widget) { Now().changedLater.push_back(widget); }

void Painter::Remove(Widget& widget) {
  Widget::Drawn& drawn = widget.drawn_;
  drawn.quads.Clear();
  // Leaves a gap instead of erasing, for the slots of the widgets behind it are indices into this
  // list and would all be wrong. TakeChanged skips the gap.
  if (drawn.changedSlot >= 0) Now().changed[static_cast<size_t>(drawn.changedSlot)] = nullptr;
  drawn.changedSlot = -1;
  if (drawn.panel) drawn.panel->mesh_->Remove(widget);
  drawn.panel = nullptr;
}

// While it was switched off, nobody kept its widgets up to date.
void Painter::Add(Panel& panel) {
  Now().panels.push_back(&panel);
  for (Widget* widget : panel.mesh_->Widgets()) {
    if (widget) widget->Redraw();
  }
}
void Painter::Remove(Panel& panel) { std::erase(Now().panels, &panel); }

// Widgets that are still shown go to the panel above.
void Painter::Release(Panel& panel) {
  Remove(panel);
  for (Widget* widget : std::vector<Widget*>(panel.mesh_->Widgets())) {
    if (!widget) continue;
    // The mesh goes with its panel, so taking each widget out of it properly would be wasted.
    // Without a panel the widget is sent through Join by the next TakeChanged.
    widget->drawn_.panel = nullptr;
    widget->drawn_.slot = -1;
    Change(*widget);
  }
}

void Painter::Add(Renderer& renderer) { Now().renderers.push_back(&renderer); }
void Painter::Remove(Renderer& renderer) { std::erase(Now().renderers, &renderer); }

// Puts a widget into the mesh of the panel that is now the nearest above it.
void Painter::Join(Widget& widget) {
  Object& object = widget.GetObject();
  Panel* panel = FindPanel(object);
  // With no panel anywhere above, the topmost object gets one, so that the widget has a mesh to be
  // drawn with.
  if (!panel) {
    Object* top = &object;
    while (top->Parent()) top = top->Parent();
    panel = &top->Add<Panel>();
  }
  // Still in the right mesh: its slot and its room there stay as they are.
  if (panel == widget.drawn_.panel) return;
  if (widget.drawn_.panel) widget.drawn_.panel->mesh_->Remove(widget);
  widget.drawn_.panel = panel;
  widget.drawn_.isText = widget.IsText();
  // A panel that has just been added missed the round at the start of Build, and the widget is
  // about to be placed relative to this world.
  panel->mesh_->SetWorld(panel->GetObject().World());
  panel->mesh_->Add(widget);
}

// The opacity of the widgets that hold this one. What is above their panel fades the whole panel.
void Painter::TakeFade(Widget& widget) {
  float fade = 1;
  const Object* top = &widget.drawn_.panel->GetObject();
  // Climbs from the widget to its panel's object, which counts too, while the widget's own alpha
  // does not. Holders of 0.5 and 0.8 give 0.4; a widget on the panel's own object keeps 1. The
  // panel must be on the widget's object or above it, or the climb would run past the top.
  for (const Object* object = &widget.GetObject(); object != top;) {
    object = object->Parent();
    if (const Widget* holder = object->Get<Widget>()) fade *= holder->Alpha();
  }
  widget.drawn_.fadeIsOld = fade != widget.drawn_.fade;
  widget.drawn_.fade = fade;
}

void Painter::Resettle(Object& top) {
  for (Widget* widget : top.GetAllInChildren<Widget>()) {
    if (!widget->IsActiveAndEnabled()) continue;
    // Without this mark TakeChanged would keep the panel and fade of a widget that already has
    // them.
    widget->drawn_.isResettled = true;
    Change(*widget);
  }
}

void Painter::TakeMoved() {
  // Once the tree has changed, a moved widget may be under another panel or other holders, so it
  // is queued to look for them anew. Otherwise only its place can differ, and its mesh is updated
  // directly. This runs before TakeChanged, which empties the queue.
  bool treeChanged = Now().treeVersion != Object::TreeVersion();
  Now().treeVersion = Object::TreeVersion();
  for (const Ref<Object>& moved : Object::TakeMoved()) {
    Object* object = moved.Get();
    if (!object) continue;
    object->World();
    for (Component* component : object->Components()) {
      Widget* widget = ComponentAs<Widget>(component);
      // A widget without a panel has not joined a mesh yet and has no place in one to update.
      if (!widget || !widget->drawn_.panel) continue;
      if (treeChanged) {
        widget->drawn_.isResettled = true;
        Change(*widget);
      } else {
        widget->drawn_.panel->mesh_->Update(*widget);
      }
    }
  }
}

void Painter::TakeChanged() {
  // The list is taken out first: a widget whose picture is still not ready asks to wait again, and
  // that belongs to the next frame.
  for (const Ref<Widget>& widget : std::exchange(Now().changedLater, {})) {
    if (widget) widget->Redraw();
  }
  std::vector<Widget*>& changed = Now().changed;
  // Drawing a widget may change others, which then join the end of the list.
  for (size_t i = 0; i < changed.size(); ++i) {
    Widget* widget = changed[i];
    if (!widget) continue;
    Widget::Drawn& drawn = widget->drawn_;
    // Cleared before the widget is drawn, so that a change made meanwhile can queue it once more.
    drawn.changedSlot = -1;
    if (!drawn.panel || drawn.isResettled) {
      drawn.isResettled = false;
      Join(*widget);
      if (drawn.panel) TakeFade(*widget);
    }
    if (drawn.panel) drawn.panel->mesh_->Update(*widget);
  }
  changed.clear();
}

void Painter::Sort() {
  std::vector<Item>& items = Now().items;
  items.clear();
  for (Panel* panel : Now().panels) {
    items.push_back(
        {panel->Order(), false, static_cast<float>(panel->depth), panel->serial_, panel});
  }
  for (Renderer* renderer : Now().renderers) {
    items.push_back({renderer->SortingOrder(), true, -renderer->GetObject().WorldPosition().z,
                     renderer->serial_, renderer});
  }
  std::sort(items.begin(), items.end());
}

const std::vector<Scenery>& Painter::Build() {
  State& state = Now();
  GlyphAtlas::Tidy();
  // When the atlas has changed since the last frame, the texts are drawn anew. This comes before
  // TakeChanged, so that they are right in this same frame.
  if (std::exchange(state.glyphVersion, GlyphAtlas::Version()) != GlyphAtlas::Version()) {
    RedrawTexts();
  }
  // The order matters from here on. Widgets are placed relative to their panels, so the panels'
  // worlds come first; TakeChanged may add panels and leave meshes to be rebuilt, so finishing and
  // sorting come after it.
  for (Panel* panel : state.panels) panel->mesh_->SetWorld(panel->GetObject().World());
  TakeMoved();
  TakeChanged();
  for (Panel* panel : state.panels) panel->mesh_->Finish();
  Sort();

  const std::vector<Camera*>& cameras = Camera::Sorted();
  state.merger.BeginFrame();
  state.sceneries.resize(cameras.size());
  for (size_t i = 0; i < cameras.size(); ++i) {
    state.sceneries[i].view = cameras[i]->GetView();
    state.sceneries[i].target = cameras[i]->targetTexture;
    state.sceneries[i].background = cameras[i]->background;
    // Clearing keeps the memory of the calls from frame to frame.
    state.sceneries[i].calls.clear();
    AddCalls(*cameras[i], state.sceneries[i]);
    // AddCalls raises this flag when a backdrop covers this camera's whole view. Earlier cameras
    // then lose their calls, but only those with the same target: a camera that draws into a
    // texture hides nothing on the screen. Reading it also lowers it for the next camera.
    if (!std::exchange(state.hidesEarlier, false)) continue;
    for (size_t below = 0; below < i; ++below) {
      if (state.sceneries[below].target == state.sceneries[i].target)
        state.sceneries[below].calls.clear();
    }
  }
  // The next pictures of widgets that still show another one.
  state.isComplete = state.changedLater.empty();
  for (const Scenery& scenery : state.sceneries) {
    for (const DrawCall& call : scenery.calls) {
      // Each texture that is about to be shown is asked for here; Completion waits until none of
      // them is undrawable.
      call.texture->Want();
      if (call.mask) call.mask->Want();
      state.isComplete &= call.texture->IsDrawable();
    }
  }
  return state.sceneries;
}

void Painter::AddCalls(const Camera& camera, Scenery& scenery) {
  const bool isFlat = scenery.view.IsFlat();
  for (const Item& item : isFlat ? Now().items : FarthestFirst(scenery.view)) {
    const Object& object = item.component->GetObject();
    if (!camera.Sees(object.Layer())) continue;
    Surroundings around = Surroundings::Of(object);
    // Nothing of a fully faded item could be seen, so it makes no calls and its textures are not
    // asked for.
    if (around.alpha <= 0) continue;
    DrawCall model;
    model.place = object.World();
    model.tint.a = around.alpha;
    model.clipped = around.clipped;
    model.clip = around.clip;
    model.core = around.core;
    if (item.isRenderer) {
      AddRenderer(static_cast<Renderer&>(*item.component), model, scenery.calls);
    } else {
      // Only in a flat view, where pixels and units keep one ratio over the whole screen.
      if (isFlat) model.place = OnWholePixels(model.place, scenery.view, camera.PixelSize());
      Panel& panel = static_cast<Panel&>(*item.component);
      if (const PanelMask* mask = object.Get<PanelMask>(); mask && mask->IsEnabled()) {
        model.mask = mask->clipMask.get();
        model.maskArea = panel.FinalClip();
      }
      // How many calls there were before this panel, and so the index of its first own call.
      const auto below = std::ssize(scenery.calls);
      panel.mesh_->AddCalls(scenery.calls, model);
      // A panel may hide others only if it added calls, is not clipped, as its backdrop could be
      // cut short, and has its first texture ready, for otherwise a gap would show.
      const bool isDrawn = below < std::ssize(scenery.calls) && !around.clipped &&
                           scenery.calls[static_cast<size_t>(below)].texture->IsReady();
      if (isFlat && isDrawn && IsHiddenBelow(object, scenery.view)) {
        // With 7 calls from before and 3 from this panel, the first 7 go and its own 3 stay.
        scenery.calls.erase(scenery.calls.begin(), scenery.calls.begin() + below);
        Now().hidesEarlier = true;
      }
    }
  }
  // Flat calls keep their order and are merged. In space they are sorted once more, and the stable
  // sort keeps farthest first among calls of equal `deep`.
  if (isFlat) return Now().merger.Merge(scenery.calls);
  // Models first, so that they hide whatever stands behind them.
  StableSort(scenery.calls, [](const DrawCall& a, const DrawCall& b) { return a.deep > b.deep; });
}

void Painter::AddRenderer(Renderer& renderer, const DrawCall& model, std::vector<DrawCall>& calls) {
  // Calls from here on are the renderer's own; those before it already have their place and tint.
  size_t first = calls.size();
  FrameLoop::GuardEachFrame(renderer, [&] { renderer.AddDrawCalls(calls); });
  for (size_t i = first; i < calls.size(); ++i) {
    // The renderer gives its calls relative to its object, so the call's place applies first and
    // the object's world after it. Tints multiply: 0.5 within 0.5 leaves 0.25.
    calls[i].place = model.place * calls[i].place;
    calls[i].tint.a *= model.tint.a;
    calls[i].clipped = model.clipped;
    calls[i].clip = model.clip;
    calls[i].core = model.core;
  }
}

void Painter::ShowOn(Window* window) {
  // The canvas and what was remembered of the last picture belong to the former window. They go
  // before the new one is set, so its first picture is not compared with an old one.
  Now().canvas.reset();
  Now().merger = {};
  Now().shown = {};
  Now().window = window;
  if (window) Now().canvas = std::make_unique<Canvas>();
  // Takes over the size at once instead of at the next frame.
  BeginFrame();
}

void Painter::BeginFrame() {
  Window* window = Now().window;
  if (!window) return;
  window->Refresh();
  if (window->Size() != ScreenSize() || window->SafeArea() != SafeArea()) {
    SetScreen(window->Size(), window->SafeArea());
  }
}

// Without a window too: whoever takes no notice of what moved would be told ever more of it.
void Painter::EndFrame() {
  Build();
  Window* window = Now().window;
  // Resting skips the drawing only; the build above has been done by then.
  if (!window || Now().rests || !window->IsSeen()) return;
  // Take stands first so that it is told of the sceneries even when the window wants a picture
  // anyway.
  if (!Now().shown.Take(Now().sceneries) && !window->needsPicture) return;
  Draw();
  window->Present();
}

// What Build has put together.
void Painter::Draw() {
  const Window& window = *Now().window;
  Canvas& canvas = *Now().canvas;
  std::vector<Scenery>& sceneries = Now().sceneries;
  auto drawInto = [&](const std::shared_ptr<RenderTexture>& target) {
    for (const Scenery& scenery : sceneries) {
      if (scenery.target == target) canvas.Draw(scenery.calls, scenery.view);
    }
  };
  // Textures first, for the screen may show them.
  for (auto first = sceneries.begin(); first != sceneries.end(); ++first) {
    auto isSameTarget = [&](const Scenery& other) { return other.target == first->target; };
    // Each texture is begun once, by the first camera that has it and with that camera's
    // background. Later cameras with the same target are drawn over it in drawInto, as a second
    // Begin would start the texture afresh.
    if (!first->target || std::any_of(sceneries.begin(), first, isSameTarget)) continue;
    canvas.Begin(*first->target, first->background);
    drawInto(first->target);
    first->target->FinishAsTarget();
  }
  const Color veil = Now().trimmer.Trim(sceneries, window.Size());
  // The veil laid over black: a red of 0.8 at an alpha of 0.5 becomes 0.4.
  const Color background{veil.r * veil.a, veil.g * veil.a, veil.b * veil.a, 1};
  canvas.Begin(window.Width(), window.Height(), background, window.Band());
  drawInto(nullptr);
}

void Painter::Rest(bool rests) { Now().rests = rests; }

Pixels Painter::Capture() {
  // The first build finds out which pictures are wanted, FinishAll completes them, and the second
  // build lets widgets that waited for one take it up.
  Build();
  Texture::FinishAll();
  Build();
  Draw();
  return Now().window->Read();
}

Routine Painter::Completion() {
  constexpr double kPatience = 2;
  const double since = Time::UnscaledNow();
  // At least one frame passes before the answer counts, since `isComplete` tells of the latest
  // build, which may not know of widgets shown just now.
  do {
    co_await NextFrame();
    // Where the time is stepped each run is to be the same.
    if (BesideFrame::isAtOnce) Texture::FinishAll();
  } while (!Now().isComplete && Time::UnscaledNow() - since < kPatience);
}

// Constructing it hooks the two halves of a frame into the loop. It stays outside the unnamed
// namespace because Painter's friend declaration, which opens the private methods to it, names a
// global struct.
struct PainterSteps {
  InPhase begin{FramePhase::Requests, Painter::BeginFrame};
  InPhase end{FramePhase::Drawing, Painter::EndFrame};
};

namespace {
const PainterSteps steps;
}
