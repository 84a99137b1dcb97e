// The notices that the lobby shows without being asked, one after the other: a level gained, the
// day's news, rewards that came in. Features queue them. One ends when its screen goes away,
// however that was closed, or when TriggerPOPUI is called with its key; then the next one comes.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/Ref.h"
#include "engine/values/OrderedMap.h"

class Object;
struct PopUIData;

class UIPopManager {
 public:
  // "key" names the notice; with "isSuper" it comes through a locked queue. All else is the
  // feature's own.
  using Parameters = OrderedMap<std::string, std::any>;
  using CheckFunc = std::function<bool(Parameters& parameters)>;
  using CreateUIFunc = std::function<bool(Parameters& parameters, Object*& ui)>;
  using SetupFunc = std::function<bool(Parameters& parameters, Object* ui)>;

  static UIPopManager& GetInstance();
  static void ClearInstance();

  void Setup();
  void ClearPopup();

  // Opens nothing by itself.
  void EnqueueData(std::shared_ptr<PopUIData> data);
  // Ends the notice of that key and opens the next one. Another key than the shown one's changes
  // nothing.
  void TriggerPOPUI(const std::string& key);
  bool IsPopping() const;
  // Forgets the shown one without opening the next.
  void ExitPopUP() { currentPOPUI_ = nullptr; }
  void LockPopup() { isLock_ = true; }
  void UnlockPopup() { isLock_ = false; }
  bool isLock() const { return isLock_; }

 private:
  void OpenNext();
  std::shared_ptr<PopUIData> DequeueData();
  void HandlePOPUI(std::shared_ptr<PopUIData> data);
  static Routine OpenEntry(std::shared_ptr<PopUIData> data);
  static Routine EndWithScreen(std::shared_ptr<PopUIData> data);

  std::vector<std::shared_ptr<PopUIData>> popupList_;
  bool isLock_ = false;
  std::shared_ptr<PopUIData> currentPOPUI_;
  // Something was queued since the queue last ran dry.
  bool checkWhenQueueClear_ = false;
};

struct PopUIData {
  using Parameters = UIPopManager::Parameters;
  // What is left out passes.
  explicit PopUIData(Parameters parameters, UIPopManager::CheckFunc check = {},
                     UIPopManager::CreateUIFunc create = {}, UIPopManager::SetupFunc setup = {});

  std::string Key() const;
  bool IsSuper() const;

  Parameters paramDatas;
  UIPopManager::CheckFunc checkFunc;
  UIPopManager::CreateUIFunc createUIFunc;
  UIPopManager::SetupFunc setupFunc;
  Ref<Object> obj;
};
