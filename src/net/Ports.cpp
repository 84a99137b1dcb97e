/*
 * Gives showMessage, switchScene and forceReLogin a first version that writes to the log, and
 * hands out the shared set that FillPort keeps.
 */
#include "net/Ports.h"

#include "core/Port.h"
#include "engine/Log.h"

NetPorts& NetPorts::Current() { return FillPort<NetPorts>::Current(); }

NetPorts::NetPorts() {
  showMessage = [](const std::string& title, const std::string& message,
                   const std::function<void()>& closed) {
    LogWarning(title + ": " + message);
    // Called at once, so whatever waits for the closing still goes on.
    if (closed) closed();
  };
  switchScene = [](GoScene scene) {
    LogWarning("No scene to switch to: " + std::to_string(static_cast<int>(scene)));
  };
  forceReLogin = [](const std::string& reason, GoScene) {
    LogWarning("The player has to sign in anew: " + reason);
  };
}
