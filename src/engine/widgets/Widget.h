// The base of everything flat that the interface draws. It covers its object's size; the nearest
// Panel upwards draws it. Used by itself it draws nothing and holds others together: what it fades
// fades all widgets below it.
//
// Setters may be called while hidden, before `created`.
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "engine/graphics/Shader.h"
#include "engine/objects/Object.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"
#include "engine/widgets/Quads.h"

class Panel;

class Widget : public Component {
 public:
  Widget();
  ~Widget() override;

  // Within its panel the higher depth is drawn later; among equals the one made later.
  int Depth() const { return depth_; }
  void SetDepth(int depth);
  const ::Color& Color() const { return color_; }
  void SetColor(const ::Color& color);
  float Alpha() const { return color_.a; }
  void SetAlpha(float alpha);
  const ::Shader& Shader() const { return shader_; }
  void SetShader(const ::Shader& shader);

  // The size stands on the object.
  Vec2 Size() const { return GetObject().Size(); }
  void SetSize(Vec2 size) { GetObject().SetSize(size); }
  // Which point of the widget lies on the object's position: (0, 0) lower left, (1, 1) upper right.
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot);
  // What it covers in its object's own space, with the size that its content asks for.
  Rect Area() const;
  // From the lower left clockwise.
  std::array<Vec3, 4> WorldCorners() const;
  bool Covers(Vec3 world) const;

  // With the fading of all that holds it, panels included.
  float FinalAlpha() const;

  // To be called when what Draw reads has changed.
  void Redraw();

 protected:
  // Adds what the widget shows. Called again only after Redraw or a change of size.
  virtual void Draw(Quads& quads) {}
  // Sets the object's size where the content decides it.
  virtual void FitObject() const {}
  // The picture that it shows, where it shows one. Until another is ready, the old one is shown.
  virtual Texture* ShownTexture() const { return nullptr; }
  // Whether letters make it up, which are sharp only on whole pixels.
  virtual bool IsText() const { return false; }
  // Pixels for one unit of the object's space, while Draw runs.
  float PixelScale() const;

 private:
  friend class PanelMesh;
  friend class Painter;

  void JoinLists() final;
  void LeaveLists() final;

  std::string ShaderName() const { return std::string(shader_.Name()); }
  void SetShaderName(std::string name) { shader_ = ::Shader(name, shader_.color, shader_.amount); }
  float ShaderAmount() const { return shader_.amount; }
  void SetShaderAmount(float amount) { shader_.amount = amount; }
  ::Color ShaderColor() const { return shader_.color; }
  void SetShaderColor(::Color color) { shader_.color = color; }

  int depth_ = 0;
  ::Color color_;
  Vec2 pivot_{0.5f, 0.5f};
  ::Shader shader_;

  // How it stands in its panel's mesh.
  struct Drawn {
    Quads quads;
    ::Panel* panel = nullptr;
    Vec2 size;
    // From the object's space to the panel's.
    Vec2 x, y, origin;
    uint32_t first = 0, room = 0;
    // Of all its quads; null when they show several.
    Texture* texture = nullptr;
    // Places in the panel's list and in the painter's lists of what is new or changed.
    int slot = -1, changedSlot = -1;
    uint32_t serial = 0;
    // What the widgets above it leave of its opacity.
    float fade = 1;
    float letterScale = 1;
    bool isText = false;
    bool quadsAreOld = true;
    bool fadeIsOld = false;
    // What is above it changed, so its panel may be another one.
    bool isResettled = false;
  } drawn_;

  FIELDS(Widget, Component, depth_, color_, pivot_, (shader, ShaderName, SetShaderName),
         (shaderColor, ShaderColor, SetShaderColor), (shaderAmount, ShaderAmount, SetShaderAmount))
};
