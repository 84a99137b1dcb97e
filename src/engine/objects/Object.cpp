/*
 * Keeps the tree of objects and carries its changes through to the components: showing, hiding,
 * copying, moving and ending. What is new is attached and then passed to UpdateActive, which
 * compares what should show with what does; Activate or Deactivate then goes down the tree, using
 * Start and Stop. Handlers run in the middle of these walks and may change the tree, so the walks
 * use snapshots and check the state again as they go. Destroy takes objects out of use and leaves
 * them to FrameLoop. World places are worked out when asked for, and observed changes gather in
 * one list.
 */
#include "engine/objects/Object.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Scene.h"

namespace {

// Goes up whenever an object is attached, detached or reordered, so comparing two readings shows
// whether the tree changed between them.
uint32_t treeVersion = 0;

std::vector<Ref<Object>>& Moved() {
  static std::vector<Ref<Object>> moved;
  return moved;
}

// A list as it stood, for walks in which a handler may change it. Entries that were destroyed on
// the way are skipped.
template <typename T>
class Snapshot {
 public:
  explicit Snapshot(const std::vector<T*>& list) : count_(list.size()) {
    // Up to 12 entries fit in few_ without an allocation; with 13, all of them go into many_.
    if (count_ > kFew) many_.reserve(count_);
    for (size_t i = 0; i < count_; ++i) {
      if (count_ > kFew) {
        many_.push_back(list[i]);
      } else {
        few_[i] = list[i];
      }
    }
  }
  template <typename Visit>
  void Each(Visit visit) const {
    for (size_t i = 0; i < count_; ++i) {
      if (T* entry = (count_ > kFew ? many_[i] : few_[i]).Get()) visit(*entry);
    }
  }

 private:
  static constexpr size_t kFew = 12;
  size_t count_;
  Ref<T> few_[kFew];
  std::vector<Ref<T>> many_;
};

}  // namespace

Object::Object(std::string_view name) : name_(name) {}

// Frees the components but not the children: Bury lists each child with FrameLoop by itself, and
// CopyRoots empties the list before it deletes.
Object::~Object() {
  for (Component* component : components_) delete component;
}

Object& Object::Create(std::string_view name, Object* parent) {
  return (new Object(name))->Enter(parent);
}

// The way of everything new into the tree.
Object& Object::Enter(Object* parent) {
  if (parent && parent->destroyed_) {
    // The caller still gets an object to refer to, but one that is already destroyed and never
    // shows.
    Bury();
  } else {
    Attach(parent);
    UpdateActive();
  }
  return *this;
}

// ---- The tree

void Object::Attach(Object* parent) {
  parent_ = parent;
  // Only a root holds its scene; GetScene climbs to the root to read it.
  if (!parent) scene_ = &SceneManager::Active();
  (parent ? parent->children_ : scene_->roots_).push_back(this);
  ++treeVersion;
}

void Object::Detach() {
  if (parent_) std::erase(parent_->children_, this);
  if (scene_) std::erase(scene_->roots_, this);
  parent_ = nullptr;
  scene_ = nullptr;
  ++treeVersion;
}

void Object::SetParent(Object* parent, bool keepWorldPlace) {
  if (parent == parent_ || destroyed_) return;
  // An object put below itself or its own descendant would close a ring, and Path and World would
  // never end.
  if (parent && (parent == this || parent->destroyed_ || parent->IsChildOf(*this))) return;
  // Read before Detach, because it depends on the old parent.
  Affine world = keepWorldPlace ? World() : Affine();
  Detach();
  Attach(parent);
  if (keepWorldPlace) {
    // Without turns, world x 300 under a parent at x 100 with scale 2 becomes local x 100, and a
    // world scale of 3 becomes 1.5.
    Affine local = parent ? parent->World().Inverse() * world : world;
    position_ = local.origin;
    scale_ = {local.x.Length(), local.y.Length(), local.z.Length()};
  }
  // MarkMoved stops where the place is already unknown. Clearing the mark makes it run for this
  // object, so that an observed one is listed after the change of parent.
  worldIsOld_ = false;
  MarkMoved();
  UpdateActive();
}

void Object::KeepAcrossScenes() {
  if (destroyed_) return;
  SetParent(nullptr, true);
  // SetParent has left it among some scene's roots, or returned at once if it was a root already.
  // It must leave that list before it joins the persistent one.
  Detach();
  scene_ = &SceneManager::Persistent();
  scene_->roots_.push_back(this);
}

std::vector<Object*>* Object::Siblings() const {
  return parent_ ? &parent_->children_ : scene_ ? &scene_->roots_ : nullptr;
}

int Object::SiblingIndex() const {
  const std::vector<Object*>* siblings = Siblings();
  return siblings ? static_cast<int>(std::ranges::find(*siblings, this) - siblings->begin()) : 0;
}

void Object::SetSiblingIndex(int index) {
  std::vector<Object*>* siblings = Siblings();
  if (!siblings) return;
  std::erase(*siblings, this);
  // The index counts without the object itself: in A, B, C, moving A to 1 gives B, A, C. Numbers
  // outside the range mean first or last.
  siblings->insert(siblings->begin() + std::clamp<ptrdiff_t>(index, 0, std::ssize(*siblings)),
                   this);
  ++treeVersion;
}

Object* Object::Find(std::string_view path) const {
  const Object* at = this;
  while (!path.empty()) {
    std::string_view name = path.substr(0, path.find('/'));
    // From "a/b" this takes two characters and leaves "b"; the minimum covers the last name, which
    // has no slash. An empty path gives the object itself.
    path.remove_prefix(std::min(path.size(), name.size() + 1));
    auto child = std::find_if(at->children_.begin(), at->children_.end(),
                              [name](const Object* entry) { return entry->name_ == name; });
    if (child == at->children_.end()) return nullptr;
    at = *child;
  }
  return const_cast<Object*>(at);
}

std::string Object::Path() const { return parent_ ? parent_->Path() + "/" + name_ : name_; }

bool Object::IsChildOf(const Object& other) const {
  for (const Object* object = parent_; object; object = object->parent_) {
    if (object == &other) return true;
  }
  return false;
}

::Scene* Object::GetScene() const {
  const Object* root = this;
  while (root->parent_) root = root->parent_;
  return root->scene_;
}

uint32_t Object::TreeVersion() { return treeVersion; }

// ---- Showing and hiding

void Object::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  UpdateActive();
}

void Object::UpdateActive() {
  // With neither parent nor scene it counts as hidden, which keeps a loose copy quiet until it is
  // attached.
  bool active = activeSelf_ && !destroyed_ && (parent_ ? parent_->activeInHierarchy_ : !!scene_);
  if (active == activeInHierarchy_) return;
  if (active) {
    Activate();
  } else {
    Deactivate();
  }
}

void Object::Activate() {
  activeInHierarchy_ = true;
  // If a handler hides the object and shows it again, the flag is true once more but the count has
  // gone from, say, 5 to 6. The outer walk then stops and leaves the rest to the inner one.
  uint32_t showing = ++showing_;
  Snapshot<Component> components(components_);
  auto isStillThisShowing = [this, showing] { return activeInHierarchy_ && showing_ == showing; };

  // The whole list is gone through for `created` before the walk that starts components, so
  // `enabled` can normally rely on its neighbours being set up.
  components.Each([&](Component& component) {
    if (component.wasCreated_ || !isStillThisShowing()) return;
    component.wasCreated_ = true;
    if (component.handlers_ & Component::kCreated) {
      FrameLoop::Guard([&] { component.created(); }, [this] { return Path() + " (created)"; });
    }
  });
  components.Each([&](Component& component) {
    if (component.switchedOn_ && isStillThisShowing()) Start(component);
  });
  if (children_.empty() || !isStillThisShowing()) return;
  Snapshot<Object>(children_).Each([&](Object& child) {
    // A child that a handler has moved elsewhere was already brought up to date by SetParent.
    if (isStillThisShowing() && child.parent_ == this) child.UpdateActive();
  });
}

void Object::Deactivate() {
  activeInHierarchy_ = false;
  Snapshot<Component>(components_).Each([this](Component& component) {
    // Done apart from Stop, which passes over disabled components although their routines may
    // still run. If a handler shows the object again, the remaining components are left alone.
    if (component.hasRoutines_ && !activeInHierarchy_) component.StopAllRoutines();
    if (!activeInHierarchy_) Stop(component);
  });
  if (children_.empty()) return;
  Snapshot<Object>(children_).Each([](Object& child) { child.UpdateActive(); });
}

void Object::Start(Component& component) {
  // One that was taken off must not come back into any list.
  if (component.running_ || !Instance::IsAlive(component.InstanceID())) return;
  if (!component.wasCreated_) {
    component.wasCreated_ = true;
    FrameLoop::Guard([&] { component.created(); }, [this] { return Path() + " (created)"; });
    // `created` may have hidden the object, or started this component through its switch; going on
    // would start it wrongly or twice.
    if (!activeInHierarchy_ || component.running_) return;
  }
  component.running_ = true;
  component.hasFailed_ = false;
  component.JoinLists();
  if (component.handlers_ & Component::kEnabled) {
    FrameLoop::Guard([&] { component.enabled(); }, [this] { return Path() + " (enabled)"; });
  }
  // `enabled` may have stopped it again, and a stopped component must not enter the frame lists.
  if (component.running_) FrameLoop::Join(component);
}

void Object::Stop(Component& component) {
  if (!component.running_) return;
  // Cleared before `disabled` runs, so that a Stop from inside that handler returns at once.
  component.running_ = false;
  FrameLoop::Leave(component);
  component.LeaveLists();
  if (component.handlers_ & Component::kDisabled) {
    FrameLoop::Guard([&] { component.disabled(); }, [this] { return Path() + " (disabled)"; });
  }
}

// ---- Ending

void Object::Destroy() {
  if (destroyed_) return;
  // Set first, so that no handler can show the object again or destroy it twice. Deactivate comes
  // before Bury so that `disabled` can still use Refs to the tree, and Detach needs the parent
  // that Bury clears.
  destroyed_ = true;
  if (activeInHierarchy_) Deactivate();
  Detach();
  Bury();
}

// From here on every Ref to the tree reads none. What its objects knew of each other goes too, so
// that a routine that still runs on one of them meets nothing that is already freed.
void Object::Bury() {
  destroyed_ = true;
  std::vector<Object*> children = std::move(children_);
  children_.clear();
  parent_ = nullptr;
  for (Component* component : components_) component->Retire();
  Retire();
  FrameLoop::AddDestroyed(*this);
  for (Object* child : children) child->Bury();
}

void Object::DestroyAfter(float seconds) {
  // Holds a Ref, since the object may be gone before the time is up.
  CallAfter(seconds, [self = Ref<Object>(this)] {
    if (self) self->Destroy();
  });
}

void Object::Remove(Component& component) {
  if (destroyed_ || std::erase(components_, &component) == 0) return;
  if (component.hasRoutines_) component.StopAllRoutines();
  Stop(component);
  // Once retired, Start refuses it, so the second Stop is final.
  component.Retire();
  // `disabled` may have switched it on again.
  Stop(component);
  FrameLoop::AddDestroyed(component);
}

// ---- Components

void Object::Adopt(Component& component) {
  component.object_ = this;
  components_.push_back(&component);
}

Component& Object::Add(const ComponentType& type) {
  Component* component = type.Make();
  if (!component) throw std::logic_error(std::string(type.Name()) + " only serves as a base");
  Adopt(*component);
  // On a hidden object both `created` and `enabled` wait for Activate.
  if (activeInHierarchy_) Start(*component);
  return *component;
}

Component* Object::Get(const ComponentType& type) const {
  auto found = std::find_if(components_.begin(), components_.end(),
                            [&type](Component* component) { return component->Type().Is(type); });
  return found == components_.end() ? nullptr : *found;
}

void Object::SendMessage(std::string_view name, const Argument& argument) {
  // Hidden objects and disabled components get the message too.
  Snapshot<Component>(components_).Each([&](Component& component) {
    const Operation* operation = component.Type().FindOperation(name);
    if (!operation) return;
    FrameLoop::Guard([&] { operation->call(component, argument); },
                     [&] { return Path() + " (" + std::string(name) + ")"; });
  });
}

void Object::BroadcastMessage(std::string_view name, const Argument& argument) {
  SendMessage(name, argument);
  Snapshot<Object>(children_).Each([&](Object& child) { child.BroadcastMessage(name, argument); });
}

// ---- Copying

Object& Object::CopyTree(std::vector<std::pair<Component*, Component*>>& components) const {
  auto* copy = new Object(name_);
  copy->tag_ = tag_;
  copy->position_ = position_;
  copy->rotation_ = rotation_;
  copy->scale_ = scale_;
  copy->size_ = size_;
  copy->activeSelf_ = activeSelf_;
  copy->layer_ = layer_;
  // Notes the twin at the original, so that Redirect can later find it for references within the
  // tree.
  CopyMap::Link(*this, copy);
  copy->components_.reserve(components_.size());
  for (Component* component : components_) {
    Component* twin = component->Type().Make();
    twin->switchedOn_ = component->switchedOn_;
    copy->Adopt(*twin);
    CopyMap::Link(*component, twin);
    components.emplace_back(component, twin);
  }
  copy->children_.reserve(children_.size());
  for (Object* child : children_) {
    Object& twin = child->CopyTree(components);
    // Set directly and not through Attach: the copy belongs to no scene yet, and no handler may
    // run on it.
    twin.parent_ = copy;
    copy->children_.push_back(&twin);
  }
  return *copy;
}

void Object::Unlink() const {
  // A link left behind would lead a later copy's references to this copy's twins.
  CopyMap::Link(*this, nullptr);
  for (Component* component : components_) CopyMap::Link(*component, nullptr);
  for (Object* child : children_) child->Unlink();
}

Object& Object::CopyLoose(const Object& source) {
  std::vector<std::pair<Component*, Component*>> components;
  Object& copy = source.CopyTree(components);
  CopyMap copies;
  // Fields follow only when the whole tree has its twins, because a reference may point to an
  // object further on.
  for (auto [from, to] : components) {
    const ComponentType& type = from->Type();
    void* record = type.Record(*to);
    type.Info().Copy(record, type.Record(*from));
    type.Info().Redirect(record, copies);
  }
  source.Unlink();
  return copy;
}

void Object::CopyRoots(const Object& content) {
  Object& copy = CopyLoose(content);
  std::vector<Object*> roots = std::exchange(copy.children_, {});
  for (Object* root : roots) root->Attach(nullptr);
  // A separate pass, so that handlers of the first root already find the others in the scene.
  for (Object* root : roots) root->UpdateActive();
  // Only the emptied holder goes; it never entered the tree, so nothing needs to be told.
  delete &copy;
}

Object& Object::Copy(const Object& source, const CopyOptions& options) {
  return Place(CopyLoose(source), options);
}

Object& Object::Place(Object& hidden, const CopyOptions& options) {
  // All options are applied before Enter, because handlers may run there and should see the final
  // state.
  if (options.active != CopyOptions::Active::AsTemplate) {
    hidden.activeSelf_ = options.active == CopyOptions::Active::Yes;
  }
  if (options.resetPlace) {
    hidden.position_ = hidden.rotation_ = {};
    hidden.scale_ = {1, 1, 1};
  }
  return hidden.Enter(options.parent);
}

// ---- Place

void Object::MarkMoved() {
  // When this one's place is already unknown, so is that of everything below it.
  if (worldIsOld_) return;
  worldIsOld_ = true;
  ListAsMoved();
  for (Object* child : children_) child->MarkMoved();
}

void Object::ListAsMoved() {
  // The mark keeps an object from being listed twice between two calls of TakeMoved.
  if (!observed_ || listedAsMoved_) return;
  listedAsMoved_ = true;
  Moved().push_back(this);
}

void Object::Observe(bool observed) {
  observed_ = observed;
  // Listed at once when observing begins, so that the observer also learns of a place that never
  // changes.
  ListAsMoved();
}

std::vector<Ref<Object>> Object::TakeMoved() {
  std::vector<Ref<Object>> moved = std::exchange(Moved(), {});
  for (const Ref<Object>& object : moved) {
    if (object) object->listedAsMoved_ = false;
  }
  return moved;
}

const Affine& Object::World() const {
  if (worldIsOld_) {
    world_ = Affine::FromPlace(position_, rotation_, scale_);
    // Asking the parent brings everything above up to date as well. Without turns, local x 10
    // under a parent at x 100 with scale 2 gives 120.
    if (parent_) world_ = parent_->World() * world_;
    worldIsOld_ = false;
  }
  return world_;
}

void Object::SetPosition(Vec3 position) {
  if (position == position_) return;
  position_ = position;
  MarkMoved();
}

void Object::SetRotation(Vec3 degrees) {
  if (degrees == rotation_) return;
  rotation_ = degrees;
  MarkMoved();
}

void Object::SetScale(Vec3 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  MarkMoved();
}

void Object::SetWorldPosition(Vec3 position) {
  SetPosition(parent_ ? parent_->ToLocal(position) : position);
}

void Object::SetSize(Vec2 size) {
  if (size == size_) return;
  size_ = size;
  // Size plays no part in World, so the places below stay valid and only this object is listed.
  ListAsMoved();
}

void Object::SetLayer(int layer) {
  if (layer == layer_) return;
  layer_ = layer;
  ListAsMoved();
}
