/*
 * Gives messages a default way out when the ports are built, and finds the current ports.
 */
#include "model/Ports.h"

#include "core/Port.h"
#include "engine/Log.h"

ModelPorts::ModelPorts() {
  showMessage = [](const std::string& title, const std::string& message) {
    LogWarning(title + ": " + message);
  };
}

ModelPorts& ModelPorts::Current() { return FillPort<ModelPorts>::Current(); }
