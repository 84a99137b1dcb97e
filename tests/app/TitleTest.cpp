// What else can happen at the title and the download.
#include <gtest/gtest.h>

#include "core/files/FileManager.h"
#include "core/scenes/MySceneManager.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/values/Contains.h"
#include "engine/values/Json.h"
#include "engine/widgets/Picture.h"
#include "localserver/WebHandler.h"
#include "masterdata/lobby/BannerData.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/SignInAPI.h"
#include "player/Road.h"
#include "startup/TitleMode.h"
#include "ui/display/audio/MusicManager.h"

namespace {

// Notes the addresses in their order instead of opening them, and reports success so that the game
// goes on as usual.
struct Browser : SystemBrowser {
  bool OpenPage(const std::string& address) override {
    opened.push_back(address);
    return true;
  }
  std::vector<std::string> opened;
};

// Sends a request and waits for one member of the reply. The callback writes into a local
// variable, so the function must not return before the reply has come. A member that is missing or
// empty counts as no answer, and the wait goes on until it gives up.
std::string Ask(Player& player, const std::function<void(ServerAPI::callback_sro)>& request,
                const char* member) {
  std::string answer;
  request(
      [&](ServerResponseObject& reply) { answer = Json::Parse(reply.Result)[member].ToText(); });
  player.WaitUntil([&] { return !answer.empty(); }, member);
  return answer;
}

TEST(Title, TellsWhenNobodyAnswersAndGoesOnOnceTheyDo) {
  Player player;
  GoToTitle(player);
  EXPECT_EQ(MusicManager::current(), "main");
  player.WaitFor("warning");
  player.ExpectError("Download config failed");
  player.Server().Misbehave({.times = -1, .status = 503});
  player.WaitFor("No word from the harbour yet", 40);
  // Nothing is tapped from here on, so the start button can come only if the title goes on by
  // itself.
  player.Server().Behave();
  player.WaitFor("title_start", 40);
}

TEST(Title, WhoeverTouchesTheHarbourIsGreeted) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  player.Tap("title_voice");
  for (const char* voice : {"1", "2", "3", "4", "5", "6", "7"}) {
    // Does not stop at the first one that is missing, so a single run names them all.
    EXPECT_TRUE(FileManager::LoadSFX(voice)) << voice;
  }
}

TEST(Title, TheTermsCanBeReadInFullBeforeTheyAreAgreedTo) {
  Player player;
  const auto browser = std::make_shared<Browser>();
  Device::Current().browser = browser;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
  player.WaitFor("treaty_read");
  player.Wait(0.5f);
  player.Picture("title-terms");
  player.Tap("treaty_read");
  // Has to stop the test here, since front() needs at least one address.
  ASSERT_EQ(browser->opened.size(), 1u);
  const std::string& address = browser->opened.front();
  // The question mark belongs to what is checked: the address has to carry parameters.
  EXPECT_TRUE(address.starts_with(player.Server().Address() + "rules.html?")) << address;
  const WebHandler::Answer* page = WebHandler::Find("rules.html");
  ASSERT_TRUE(page);
  EXPECT_NE((*page)({.server = player.Server()}).body.find("House rules"), std::string::npos);
}

// Another one takes its place while it still fetches the tables: the first has to stop.
TEST(Title, LeftInTheMiddleOfItsWorkItBeginsAnew) {
  Player player;
  // The request for the tables stays without an answer, which holds the first title in the middle
  // of its work.
  player.Server().Misbehave({.path = "table/clientData.zip", .silent = true});
  GoToTitle(player);
  player.WaitUntil([&] { return Contains(player.Server().Asked(), "table/clientData.zip"); },
                   "the request for the tables", 40);
  const Ref<TitleMode> first = TitleMode::instance;
  MySceneManager::SwitchScene(MySceneManager::Type::TITLE);
  // The Ref does not keep the first title alive but turns false when it is gone. Both conditions
  // are needed, as there may be a moment without any title.
  player.WaitUntil([&] { return !first && TitleMode::instance; }, "another title");
  player.WaitUntil(
      [&] {
        // Read as "if seen, then finished": a button that is seen too early gives 1 <= 0 and
        // fails, while one that is not seen passes either way.
        EXPECT_LE(player.Sees("title_start"), TitleMode::instance->isPreparseStartFinished);
        return player.Sees("title_start");
      },
      "start button", 40);
}

TEST(Title, ClearedDownloadsLeadToANewStart) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  TitleMode::instance->ClearCache();
  player.Tap("popup_yes");
  player.WaitFor("All cleared");
  player.Tap("popup_ok");
  // Shows that the title has begun anew; the start button alone could still be the one from
  // before.
  player.WaitFor("Asking the harbour", 10);
  player.WaitFor("title_start", 40);
}

TEST(Download, ShowsTheOnlyBannerThatThereIs) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  // The table is replaced once the title is ready and before the download opens, so that the
  // download finds this one banner.
  BannerData::GetInstance().SetDataInfo(
      R"([{"id": 1, "type": 1, "order": 1, "bannerURL": "http://[cdn]/banner/the-queue.png"}])");
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Tap("treaty_ok");
  player.WaitFor("popup_ok", 20);
  const Object* banner = SceneManager::Active().Find("download/ui/banners/second");
  const Picture* picture = banner->GetInChildren<Picture>();
  // The picture arrives some time after the banner is set up, so its texture has to be waited for.
  player.WaitUntil([&] { return picture->GetTexture() != nullptr; }, "banner");
  EXPECT_TRUE(banner->IsActive());
}

TEST(Download, BeginsWithTheFirstBanner) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  // The order contradicts both the ids and the sequence in the table: the second entry has order
  // 1, so lantern-week.png has to be asked for first.
  BannerData::GetInstance().SetDataInfo(
      R"([{"id": 1, "type": 1, "order": 2, "bannerURL": "http://[cdn]/banner/the-queue.png"},
          {"id": 2, "type": 1, "order": 1, "bannerURL": "http://[cdn]/banner/lantern-week.png"}])");
  GoFromTitleToDownload(player);
  const auto asked = player.Server().Asked();
  const auto first = std::ranges::find_if(
      asked, [](const std::string& path) { return path.starts_with("banner/"); });
  // Stops the test if no banner was asked for, since the iterator is read right after.
  ASSERT_NE(first, asked.end());
  EXPECT_EQ(*first, "banner/lantern-week.png");
}

TEST(Title, AnAccountMovesHereByItsCode) {
  Player player;
  GoToDownload(player);
  ClientData& old = ClientData::instance();
  // Copied now, because the cache that holds it is emptied further down, and it is compared at the
  // very end.
  const std::string account = old.myLocalDataCache->seqID;
  const std::string code = Ask(player, ServerAPI::GetTransferID, "transferID");
  Ask(
      player, [&](auto done) { ServerAPI::SetTransferPassword(code, "lantern9", done); }, "seqID");

  // Now as on a device that has never seen that player.
  old.UpdateLocalDataCache("", "", "");
  MySceneManager::SwitchScene(MySceneManager::Type::TITLE);
  player.WaitFor("title_start", 40);
  TitleMode::instance->TransferAccount();
  player.Wait(0.5f);
  EXPECT_FALSE(player.Sees("title_start"));
  player.Tap("input1");
  player.Type(code);
  player.Tap("input2");
  // Differs from the password set above in its last digit. The refusal has to lead back to a title
  // that can still be used.
  player.Type("lantern8");
  player.Picture("title-transfer");
  player.Tap("popup_yes");
  player.WaitFor("could not be moved");
  player.Tap("popup_ok");
  player.WaitFor("title_start");

  // The refused try has closed the dialog, so it is opened again and both fields are filled anew.
  TitleMode::instance->TransferAccount();
  player.Wait(0.5f);
  player.Tap("input1");
  player.Type(code);
  player.Tap("input2");
  player.Type("lantern9");
  player.Tap("popup_yes");
  player.WaitFor("on this device now");
  player.Tap("popup_ok");
  player.WaitFor("Asking the harbour", 10);
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
  player.WaitFor("popup_ok", 20);
  // After the move the title starts over and leads to the download without the treaty being
  // answered again. The account has to be the one noted before the cache was emptied, not a new
  // one.
  EXPECT_EQ(ClientData::instance().myLocalDataCache->seqID, account);
}

}  // namespace
