// Draws each frame: brings the meshes of the panels up to date, puts panels and renderers in their
// order, and lets every camera show what it sees.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Pixels.h"
#include "engine/graphics/Scenery.h"
#include "engine/loop/Routine.h"
#include "engine/values/Vector.h"

class Camera;
class Object;
class Panel;
class Renderer;
class Widget;
class Window;

class Painter {
 public:
  // From now on every frame is drawn there and takes the screen's size from it. Null ends that.
  static void ShowOn(Window* window);
  // Leaves the frames undrawn, for whoever plays them faster than anyone could look.
  static void Rest(bool rests);
  // What is seen now, drawn anew. Needs a window.
  static Pixels Capture();
  // Ends when no picture of all that is to be seen is still being decoded, so that a curtain can
  // rise; at the latest after a moment.
  static Routine Completion();

  // Pixels of the screen and its part that nothing covers. Without a window these can be told.
  static void SetScreen(Vec2 size, Rect safeArea);
  static void SetScreen(Vec2 size) { SetScreen(size, {size * 0.5f, size}); }
  static Vec2 ScreenSize();
  static Rect SafeArea();
  // Pixels for one interface unit: how finely letters are drawn.
  static float Density();
  static void SetDensity(float density);

  // Needs no window. The answer stays until the next call.
  static const std::vector<Scenery>& Build();

 private:
  friend struct PainterSteps;
  friend class PanelMesh;
  friend class Panel;
  friend class Renderer;
  friend class Widget;

  // Among equals the one made later is drawn later, however often they were hidden and shown.
  static uint32_t NextSerial();

  static void Add(Widget& widget);
  static void Remove(Widget& widget);
  static void Change(Widget& widget);
  // In the next frame.
  static void ChangeLater(Widget& widget);
  static void Add(Panel& panel);
  static void Remove(Panel& panel);
  static void Release(Panel& panel);
  static void Add(Renderer& renderer);
  static void Remove(Renderer& renderer);
  // Everything below looks for its panel and its opacity anew.
  static void Resettle(Object& top);

  static void BeginFrame();
  static void EndFrame();
  static void Draw();

  static void RedrawTexts();
  static void Join(Widget& widget);
  static void TakeFade(Widget& widget);
  static void TakeMoved();
  static void TakeChanged();
  static void Sort();
  static void AddCalls(const Camera& camera, Scenery& scenery);
  static void AddRenderer(Renderer& renderer, const DrawCall& model, std::vector<DrawCall>& calls);
};
