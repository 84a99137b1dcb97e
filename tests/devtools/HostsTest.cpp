// Screens whose tabs show pages, on the workshop's samples over the lobby.
#include <gtest/gtest.h>

#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
// Takes both hosts through the same steps: the first page, the second by its tab, then closing and
// opening again.
TEST(Hosts, ShowOnePageAndComeBackToIt) {
  PlayerInLobby player;
  const auto open = [&](const char* host) {
    auto& screen =
        *LobbyMode::instance->Screens().OpenUI("workshop", host, true)->Get<UIViewFlow>();
    // The screen has to come to rest before the test looks for texts or taps.
    player.Settle();
    return Ref<UIViewFlow>(screen);
  };
  for (const auto& [host, tab] :
       {std::pair("SampleHost", "Second"), std::pair("SampleLibraryHost", "Opponents")}) {
    SCOPED_TRACE(host);
    const Ref<UIViewFlow> screen = open(host);
    EXPECT_TRUE(player.Sees("The first page"));
    player.Tap(tab);
    player.Settle();
    EXPECT_FALSE(player.Sees("The first page"));
    player.Picture(std::string("tabs-") + host);

    screen->Close();
    EXPECT_FALSE(player.Sees("The second page"));
    open(host);
    // No tab was tapped since the opening, so the page must have been remembered from before the
    // closing.
    EXPECT_TRUE(player.Sees("The second page"));
    screen->Close();
  }
}
}  // namespace
