// A figure in a scene: it plays its animations and draws itself in one piece. One unit of the
// figure is one of its object's; its feet stand on the object's position.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/figures/FigurePlayer.h"
#include "engine/figures/FigurePose.h"
#include "engine/graphics/Mesh.h"
#include "engine/packages/AssetField.h"
#include "engine/values/VectorFields.h"
#include "engine/widgets/Renderer.h"

class Figure : public Renderer {
 public:
  // Null is a figure without anything to show. Another one starts at rest, in its first skin and
  // animation.
  void SetData(std::shared_ptr<FigureData> data);
  const std::shared_ptr<FigureData>& Data() const { return data_; }
  // Both null without data.
  FigurePlayer* Player();
  FigurePose* Pose();

  // Plays on track 0, again and again where `loop` says so. Throws MissingAnimation.
  void SetAnimation(std::string_view name);
  // Empty while nothing plays on track 0.
  std::string AnimationName() const;
  bool HasAnimation(std::string_view name) const { return data_ && data_->FindAnimation(name); }
  // False, and nothing changes, when it has no skin of that name.
  bool SetSkin(std::string_view name);
  const std::string& FirstSkin() const { return skin_; }
  // Shows at once what the tracks say now, instead of at the next frame.
  void Refresh();

  // Where a bone's own point is in the world, for effects and speech; the figure's place where
  // there is no such bone.
  Vec3 WorldPointOf(std::string_view bone);

  float timeScale = 1;
  bool loop = true;
  // Looks the other way.
  bool flipped = false;
  // Colours the whole, on top of its pose's colours.
  ::Color color;
  ::Shader shader;

  void enabled() override;
  void frame() override;
  void AddDrawCalls(std::vector<DrawCall>& calls) override;

 private:
  void Begin();
  Vec2 TakeMovement();
  void FillMesh();

  std::string ShaderName() const { return std::string(shader.Name()); }
  void SetShaderName(std::string name) { shader = ::Shader(name, shader.color, shader.amount); }
  ::Color ShaderColor() const { return shader.color; }
  void SetShaderColor(::Color color) { shader.color = color; }
  float ShaderAmount() const { return shader.amount; }
  void SetShaderAmount(float amount) { shader.amount = amount; }

  std::shared_ptr<FigureData> data_;
  std::string skin_, animation_;

  std::unique_ptr<FigurePose> pose_;
  // Shared, because what it calls may give the figure other data.
  std::shared_ptr<FigurePlayer> player_;
  Mesh mesh_;
  std::vector<const FigurePart*> drawn_;
  Vec3 lastPlace_;

  FIELDS(Figure, Renderer, data_, skin_, animation_, timeScale, loop, flipped, color,
         (shader, ShaderName, SetShaderName), (shaderColor, ShaderColor, SetShaderColor),
         (shaderAmount, ShaderAmount, SetShaderAmount))
};
