// What other portals' sign-ins leave for the title; emptied at each start of the title.
#pragma once

#include <string>

struct ThirdPartyData {
  static inline std::string GameAccount, platformDeviceID;
  static inline bool isBoundPlatform = false;

  static void InitializeData();
  // Opens the portal's binding page and shows what it answers.
  static void BindAccount();
};
