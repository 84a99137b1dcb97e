// Hands out copies of one object and takes them back, so that hits and numbers are not made anew
// each time. A kind of pool derives from it and names the three members among its fields:
//
//   class NumberPool : public ComponentPool<Number> {
//     FIELDS(NumberPool, Component, componentPrefab, capacity, maxSize)
//   };
//
// The copies stand below the pool's object; those that wait are hidden.
#pragma once

#include <algorithm>
#include <utility>

#include "battle/session/scene/LaneSpace.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "ui/framework/lists/ObjectPool.h"

template <typename T>
class ComponentPool : public Component {
 public:
  // Nothing happens without a template. What waits in the pool is destroyed.
  void Setup(Ref<T> prefab, int newCapacity, int newMaxSize) {
    if (!prefab) return;
    componentPrefab = prefab;
    Begin(newCapacity, newMaxSize);
  }

  // Shown; null from a pool that was never set up.
  T* SpawnObject() {
    if (!isSetUp_) return nullptr;
    Ref<T> item;
    while (!item && pool.Count() > 0) item = pool.GetObject();
    if (!item) item = &CreatePooledItem();
    OnTakeFromPool(*item);
    return item.Get();
  }

  void Recycle(Ref<T> item) {
    if (!item) return;
    if (std::ranges::count(pool.GetIter(), item) > 0) {
      return LogError(item->GetObject().Path() + " is in its pool already.");
    }
    OnReturnToPool(*item);
    if (pool.Count() < maxSize) return pool.Store(item);
    OnDestroyPoolObject(*item);
  }

  int IdleCount() const { return pool.Count(); }

  Ref<T> componentPrefab;
  // How many are expected, and how many may wait. None is made before it is asked for.
  int capacity = 10, maxSize = 20;

  void created() override {
    if (!isSetUp_) Setup(componentPrefab, capacity, maxSize);
  }

 protected:
  void Begin(int newCapacity, int newMaxSize) {
    capacity = newCapacity;
    maxSize = newMaxSize;
    for (const Ref<T>& item : pool.GetIter()) {
      if (item) OnDestroyPoolObject(*item);
    }
    pool.Clear();
    isSetUp_ = true;
  }

  // Makes a new copy, which is hidden.
  virtual T& CreatePooledItem() {
    return *LaneSpace::CopyInto(componentPrefab->GetObject(), GetObject()).template Get<T>();
  }
  virtual void OnTakeFromPool(T& item) { item.SetActive(true); }
  virtual void OnReturnToPool(T& item) { item.SetActive(false); }
  virtual void OnDestroyPoolObject(T& item) { item.GetObject().Destroy(); }

  // In game time.
  Routine RecycleAfter(float seconds, Ref<T> item) {
    co_await Seconds(seconds);
    Recycle(item);
  }

 private:
  ObjectPool<Ref<T>> pool;
  bool isSetUp_ = false;
};
