/*
 * Shows sprites and lays decorations over icons. Decorate takes either a prefab copied under the
 * root or the icon's own sprite, and Place then applies the position, scale and rotation. As cells
 * are used again, earlier decorations must not add up: prefab copies are reset, the icon returns
 * to the state kept by UndecoratedIcon, and the caller's map can keep its first depth. The two
 * entry points deal with the root's children once, before decorating.
 */
#include <algorithm>

#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/utilities/IconDecorator.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/figures/Figure.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/particles/ParticleEffect.h"
#include "engine/widgets/Sprite.h"

// How an icon stood before its first decoration. Each one begins from there, since cells are used
// again.
class UndecoratedIcon : public Component {
 public:
  // The first call keeps the icon's present state, so it has to come before the first Place; later
  // calls bring that state back.
  static void Restore(Object& icon) {
    auto* kept = icon.Get<UndecoratedIcon>();
    if (!kept) {
      kept = &icon.Add<UndecoratedIcon>();
      kept->position = icon.Position();
      kept->rotation = icon.Rotation();
      kept->scale = icon.Scale();
    }
    icon.SetPosition(kept->position);
    icon.SetRotation(kept->rotation);
    icon.SetScale(kept->scale);
  }

 private:
  Vec3 position, rotation, scale;

  FIELDS(UndecoratedIcon, Component, position, rotation, scale)
};
REGISTER_COMPONENT(UndecoratedIcon);

namespace {
using MiscUtilities::ResetLocalTransformation;

void Place(Object& target, const IconDecorator& decoration) {
  // Zero leaves the target's own value in place.
  if (decoration.localPosition != Vec3()) target.SetPosition(decoration.localPosition);
  if (decoration.localScale != Vec3()) target.SetScale(decoration.localScale);
  // The turn is added to the present one, so the target must be reset beforehand, or each use
  // would turn it further.
  target.SetRotation(target.Rotation() + Vec3{0, 0, decoration.rotate_z});
}

// The lowest one comes to stand at `order`, and the others as far above it as before.
template <typename T>
void LiftTo(const Object& root, int order) {
  std::vector<T*> all = root.GetAllInChildren<T>(true);
  if (all.empty()) return;
  auto lowest = std::min_element(all.begin(), all.end(), [](const T* a, const T* b) {
    return a->SortingOrder() < b->SortingOrder();
  });
  // Orders 3 and 5 lifted to 10 shift by 7 and become 10 and 12.
  int shift = order - (*lowest)->SortingOrder();
  for (T* renderer : all) renderer->SetSortingOrder(renderer->SortingOrder() + shift);
}

// Made once and then used again; null when there is no such asset.
Object* FetchDecoratePrefab(Object& root, const IconDecorator& decoration) {
  // Bundle and asset form the name under which a later call finds the copy again among the root's
  // children.
  std::string name = decoration.prefabBundle + "_" + decoration.prefabAsset;
  const auto& children = root.Children();
  auto made = std::find_if(children.begin(), children.end(),
                           [&](const Object* child) { return child->Name() == name; });
  Object* object = made == children.end() ? nullptr : *made;
  if (!object) {
    auto prefab = FileManager::LoadPrefab(decoration.prefabBundle, decoration.prefabAsset);
    if (!prefab) {
      LogWarning("Cannot find prefab. bundle:" + decoration.prefabBundle +
                 ", asset:" + decoration.prefabAsset);
      return nullptr;
    }
    object = &Object::Copy(prefab->Original(), &root);
    object->SetName(name);
  }
  // A copy used again still stands as its last decoration left it and may be switched off.
  ResetLocalTransformation(*object);
  object->SetActive(true);
  return object;
}

void ShowPrefab(Object& root, const IconDecorator& decoration, int sortOrderBase) {
  Object* object = FetchDecoratePrefab(root, decoration);
  if (!object) return;
  Place(*object, decoration);
  int order = sortOrderBase + decoration.renderOrder;
  // An order of 0 or below leaves the prefab's own orders as they are.
  if (order <= 0) return;
  // Figures and particle effects are lifted separately, so the lowest of each kind comes to stand
  // at `order`.
  LiftTo<Figure>(*object, order);
  LiftTo<ParticleEffect>(*object, order);
}

int DepthOf(const Sprite& icon, const IconDecorator& decoration, std::map<int, int>* originDepth,
            int index) {
  if (decoration.isAbsoluteDepth) return decoration.widgetDepth;
  // `try_emplace` keeps the first depth seen for this index and returns it later on. A depth of 5
  // with 2 on top gives 7 each time; without the map a second call would start from 7 and give 9.
  int before =
      originDepth ? originDepth->try_emplace(index, icon.Depth()).first->second : icon.Depth();
  return before + decoration.widgetDepth;
}

void ShowIcon(Sprite& icon, const IconDecorator& decoration, std::map<int, int>* originDepth,
              int index) {
  CorePorts::Icon picture{decoration.atlasName, decoration.iconName};
  // The item's icon serves when both names are empty. If there is none, the picture stays empty
  // and the next check leaves the icon hidden.
  if (picture.atlas.empty() && picture.name.empty() && decoration.itemID != -1) {
    picture = CorePorts::Current().itemIcon(decoration.itemID).value_or(picture);
  }
  if (picture.atlas.empty() || picture.name.empty()) return;
  MiscUtilities::ShowSprite(&icon, picture.atlas, picture.name, true);
  // Comes before Place, which adds its rotation to whatever the icon has.
  UndecoratedIcon::Restore(icon.GetObject());
  Place(icon.GetObject(), decoration);
  icon.SetDepth(DepthOf(icon, decoration, originDepth, index));
}

void Decorate(Object* root, const IconDecorator* decoration, Sprite* icon,
              std::map<int, int>* originDepth, int index, int sortOrderBase) {
  // Hidden first, so a cell used again does not keep its old decoration; ShowSprite switches the
  // icon on again when its sprite is valid.
  if (icon) icon->SetActive(false);
  if (!decoration) return;
  // A prefab goes before a sprite, and the icon then stays hidden even when there is no root to
  // hold the prefab.
  if (!decoration->prefabBundle.empty() && !decoration->prefabAsset.empty()) {
    if (root) ShowPrefab(*root, *decoration, sortOrderBase);
  } else if (icon) {
    ShowIcon(*icon, *decoration, originDepth, index);
  }
}
}  // namespace

bool MiscUtilities::ShowSprite(Sprite* sprite, std::string_view atlas, std::string_view name,
                               bool pixelSize) {
  if (!sprite) return false;
  // With the default key the sprite keeps the atlas it already has.
  if (atlas != ProjectConfig::DEFAULT_ATLAS_KEY) {
    std::shared_ptr<Atlas> loaded = FileManager::LoadIcon(atlas);
    if (!loaded) {
      sprite->SetActive(false);
      return false;
    }
    sprite->SetAtlas(std::move(loaded));
  }
  sprite->SetSpriteName(name);
  // Asked after atlas and name are both set, since it judges the two together; a sprite that is
  // not valid is hidden.
  bool isValid = sprite->IsValid();
  sprite->SetActive(isValid);
  if (isValid && pixelSize) sprite->MakePixelPerfect();
  return isValid;
}

void MiscUtilities::SetIconDecoration(Object* root, const IconDecorator* decoration, Sprite* icon,
                                      std::map<int, int>* originDepth, int index,
                                      int sortOrderBase) {
  if (root) DisableRootChildren(*root);
  Decorate(root, decoration, icon, originDepth, index, sortOrderBase);
}

void MiscUtilities::SetIconDecorations(Object* root, const std::vector<IconDecorator>& decorations,
                                       const std::vector<Ref<Sprite>>& icons,
                                       std::map<int, int>* originDepth, int sortOrderBase) {
  // Done once before the loop; inside it, each decoration would switch off the prefab shown by the
  // one before.
  if (root) DisableRootChildren(*root);
  // Runs to the end of the longer list: an icon without a decoration is hidden, and a decoration
  // without an icon can still show its prefab.
  for (size_t i = 0; i < std::max(decorations.size(), icons.size()); ++i) {
    Decorate(root, i < decorations.size() ? &decorations[i] : nullptr,
             i < icons.size() ? icons[i].Get() : nullptr, originDepth, static_cast<int>(i),
             sortOrderBase);
  }
}
