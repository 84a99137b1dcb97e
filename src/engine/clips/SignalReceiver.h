// What an object does at a timeline's signals, by their names:
//
//   "SignalReceiver": { "reactions": [
//     { "signal": "hit", "action": "CameraImpulseSource.GenerateImpulse" } ] }
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/objects/EventList.h"

// The base of the components that hear the signals for their object, as long as they are enabled.
class SignalListener : public Component {
 public:
  virtual void OnSignal(const std::string& name) = 0;

  static void TellAll(Object& object, const std::string& name);

 private:
  FIELDS(SignalListener, Component)
};

class SignalReceiver : public SignalListener {
 public:
  struct Reaction {
    std::string signal;
    EventList action;
    FIELDS(Reaction, void, signal, action)
  };
  std::vector<Reaction> reactions;

  // The action for that signal, an empty one where there was none.
  EventList& ReactionTo(const std::string& name);
  // Also while it is disabled, for whoever listens in its place.
  void OnSignal(const std::string& name) override;

 private:
  // Apart from the authored ones: a list that grows would lose its listeners.
  std::map<std::string, EventList> added_;

  FIELDS(SignalReceiver, SignalListener, reactions)
};
