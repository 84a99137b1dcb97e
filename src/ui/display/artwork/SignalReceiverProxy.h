// Hears a timeline's signals in place of the SignalReceiver beside it, and passes on those to which
// the receiver had an authored reaction when the proxy was made.
#pragma once

#include <set>
#include <string>

#include "engine/clips/SignalReceiver.h"

class SignalReceiverProxy : public SignalListener {
 public:
  void OnSignal(const std::string& name) override;
  void created() override;

 private:
  Ref<SignalReceiver> sr;
  std::set<std::string> names_;

  FIELDS(SignalReceiverProxy, SignalListener)
};
