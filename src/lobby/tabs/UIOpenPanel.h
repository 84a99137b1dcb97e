// A host whose pages are screens of the lobby. Each toggle carries the OpenLobbyUIButton of its
// screen, which is loaded when it is first chosen.
// Source: TabHosts.cpp
#pragma once

#include <string>

#include "engine/values/OrderedMap.h"
#include "lobby/tabs/TabHost.h"

class UIOpenPanel : public TabHost {
 public:
  void Close() override;

 protected:
  void ShowPageOf(Toggle& toggle) override;

 private:
  void ClosePages();

  OrderedMap<std::string, Ref<Object>> uiList;

  FIELDS(UIOpenPanel, TabHost)
};
