// What the core services ask of the folders above them. Until someone fills it in (see Port.h),
// each question has the answer of a client that has not reached its server yet.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/loop/Routine.h"
#include "engine/values/Clock.h"
#include "engine/values/DateTime.h"

struct CorePorts {
  static CorePorts& Current();

  // ---- The game server.
  // Its time, in the device's time zone.
  std::function<DateTime()> serverTime = Clock::Now;
  // Asks for the digest of the master-data archive. `digest` stays empty when the request failed.
  std::function<Routine(std::shared_ptr<std::optional<std::string>> digest)> requestArchiveDigest =
      [](auto) -> Routine { co_return; };
  // Whether the server has told its addresses and version yet, and the domain of the content server
  // among them.
  std::function<bool()> hasClientInfo = [] { return false; };
  std::function<std::string()> contentDomain = [] { return std::string(); };

  // ---- Where a domain lookup sends the client for its configuration; none when there was none.
  struct ConfigPlace {
    std::string configPath, configSuffix, area;
  };
  std::function<std::optional<ConfigPlace>()> configPlace = [] {
    return std::optional<ConfigPlace>();
  };

  // ---- The account.
  // 1 while nobody has signed in.
  std::function<int()> playerLevel = [] { return 1; };

  // ---- The master data.
  // Whether its tables have been filled once, captions among them.
  std::function<bool()> isMasterDataSetup = [] { return false; };
};
