/*
 * Installs DefaultStrategy as the portal strategy when the component is created.
 */
#include "startup/editions/WithoutPortal.h"

#include <memory>

#include "startup/portal/PlatformSDKManager.h"

REGISTER_COMPONENT(WithoutPortal);

void WithoutPortal::created() {
  PlatformSDKManager::UseStrategy(std::make_unique<DefaultStrategy>());
}
