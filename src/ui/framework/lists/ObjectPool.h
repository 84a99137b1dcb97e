// Keeps objects that are not needed now for their next use.
#pragma once

#include <functional>
#include <ranges>
#include <utility>
#include <vector>

template <typename T>
class ObjectPool {
 public:
  using CreateFunc = std::function<T()>;
  using ResetAction = std::function<void(T&)>;

  ObjectPool() = default;
  ObjectPool(int poolSize, CreateFunc createFunc, ResetAction resetAction) {
    Init(poolSize, std::move(createFunc), std::move(resetAction));
  }

  // Makes so many at once. Without a function of its own the type's default is made.
  void Init(int poolSize, CreateFunc createFunc, ResetAction resetAction) {
    m_objStack.clear();
    m_createFunc = std::move(createFunc);
    m_resetAction = std::move(resetAction);
    for (int i = 0; i < poolSize; ++i) m_objStack.push_back(Create());
  }

  // The one stored last, made ready for use; a new one when there is none.
  T GetObject() {
    if (m_objStack.empty()) return Create();
    T object = std::move(m_objStack.back());
    m_objStack.pop_back();
    if (m_resetAction) m_resetAction(object);
    return object;
  }

  void Store(T object) {
    if constexpr (std::is_constructible_v<T, std::nullptr_t>) {
      if (object == nullptr) return;
    }
    if (m_resetAction) m_resetAction(object);
    m_objStack.push_back(std::move(object));
  }

  // Lets go of all without destroying what they stand for.
  void Clear() { m_objStack.clear(); }
  int Count() const { return static_cast<int>(m_objStack.size()); }
  // The one stored last comes first.
  auto GetIter() const { return std::views::reverse(m_objStack); }

 private:
  std::vector<T> m_objStack;
  ResetAction m_resetAction;
  CreateFunc m_createFunc;

  T Create() const { return m_createFunc ? m_createFunc() : T(); }
};
