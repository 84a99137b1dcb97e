#include "startup/portal/PlatformSDKManager.h"

#include "core/Port.h"
#include "core/texts/Caption.h"
#include "engine/Singleton.h"
#include "net/Ports.h"
#include "startup/portal/CorvinaPlatformSDKStrategy.h"
#include "startup/portal/ThirdPartyData.h"
#include "ui/framework/screens/UIPopUp_.h"

namespace {

struct Chosen {
  std::unique_ptr<IPlatformSDKStrategy> strategy = std::make_unique<CorvinaPlatformSDKStrategy>();
};

const FillPort<NetPorts> filled([](NetPorts& ports) {
  ports.portalHeaders = PlatformSDKManager::GetSDKAPIHeader;
  ports.portalParameters = [] {
    auto [key, values] = PlatformSDKManager::GetPlatformAPIParam();
    return NetPorts::PortalParameters{key, values};
  };
  ports.portalAccount = [] {
    return NetPorts::PortalAccount{PlatformSDKManager::GetGameAccount(),
                                   PlatformSDKManager::GetToken(), PlatformSDKManager::IsGuest()};
  };
});

}  // namespace

IPlatformSDKStrategy& PlatformSDKManager::Strategy() { return *Singleton<Chosen>().strategy; }

void PlatformSDKManager::UseStrategy(std::unique_ptr<IPlatformSDKStrategy> strategy) {
  Singleton<Chosen>().strategy = std::move(strategy);
}

void IPlatformSDKStrategy::OpenBindingPage(Callback done) {
  ThirdPartyData::isBoundPlatform = true;
  Report(done);
}

void ThirdPartyData::InitializeData() {
  GameAccount.clear();
  platformDeviceID.clear();
  isBoundPlatform = false;
}

void ThirdPartyData::BindAccount() {
  PlatformSDKManager::OpenBindingPage(
      [](std::string message) { UIPopUp_::Open(::Caption::Get("uipop_system"), message, [] {}); });
}
