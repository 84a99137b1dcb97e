// A screen, a cell or a scene as a package holds it. Copy the original wherever it is needed:
//
//   auto panel = LoadAsset<TemplateAsset>("interface/UIGiftPanel");
//   Object& screen = Object::Copy(panel->Original(), parent);
#pragma once

#include "engine/objects/Ref.h"
#include "engine/packages/Asset.h"

class Object;

class TemplateAsset {
 public:
  explicit TemplateAsset(Object& original);
  ~TemplateAsset();
  // Hidden, and in no scene.
  Object& Original() const { return *original_; }

  static constexpr AssetKind kAssetKind = AssetKind::Template;
  static std::shared_ptr<TemplateAsset> FromAsset(AssetBytes bytes);

 private:
  Ref<Object> original_;
};

// A tree for one alone, such as a screen, which spares it the copying. Whoever loads it places it.
struct LooseTemplate {
  Ref<Object> tree;

  static constexpr AssetKind kAssetKind = AssetKind::Template;
  static std::shared_ptr<LooseTemplate> FromAsset(AssetBytes bytes);
};
