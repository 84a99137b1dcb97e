// The retained geometry of one panel: the quads of its widgets in drawing order, in the panel's own
// space. So a panel that moves or fades costs nothing, and a widget that moves only its own quads.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/DrawCall.h"
#include "engine/graphics/Mesh.h"
#include "engine/values/Vector.h"

class Widget;

class PanelMesh {
 public:
  void Add(Widget& widget);
  void Remove(Widget& widget);
  void ChangeOrder() { isOld_ = orderIsOld_ = true; }

  // Where the panel stands; to be told before the widgets are updated.
  void SetWorld(const Affine& world);
  // Draws the widget anew if it asked for that, and puts its quads where it is now.
  void Update(Widget& widget);
  // Once all changes of a frame are in.
  void Finish();

  // `model` holds what all calls of the panel have in common.
  void AddCalls(std::vector<DrawCall>& calls, DrawCall model);
  const std::vector<Widget*>& Widgets() const { return widgets_; }

 private:
  // Widgets that follow each other and are drawn in one go.
  struct Run {
    std::shared_ptr<Texture> texture;
    Shader shader;
    uint32_t first, count;
  };

  bool Redraw(Widget& widget);
  bool Place(Widget& widget) const;
  void Write(const Widget& widget);
  void Rebuild();
  void Append(Widget& widget);
  bool IsFarOutside(const Run& run, const DrawCall& model) const;

  std::vector<Widget*> widgets_;
  std::vector<Run> runs_;
  Mesh mesh_;
  bool isOld_ = false, orderIsOld_ = false;

  Affine world_, back_;
  // The panel is neither turned nor scaled: places need only be shifted.
  bool isPlain_ = true;
};
