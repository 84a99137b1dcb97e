// A frame of the lobby as players see it: the room, a card that stands and breathes, the header and
// the ways on. Draw calls are built, not drawn.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "core/settings/ProjectConfig.h"
#include "engine/files/Files.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Scene.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/Json.h"
#include "engine/widgets/Painter.h"
#include "features/cards/profile/CharaProfile.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "masterdata/Table.h"
#include "masterdata/cards/Card.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/display/character/MyUnitSprite.h"

namespace {

std::vector<std::shared_ptr<Package>> OpenAllPackages() {
  std::vector<std::shared_ptr<Package>> packages;
  const std::string folder = BuiltInContent::Folder() + "/../served/android/";
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    const std::string name = file.path().string().substr(folder.size());
    if (file.is_regular_file() && name != "filelist") {
      packages.push_back(Package::OpenFile(name, file.path().string()));
    }
  }
  return packages;
}

void FillAccount() {
  for (const char* table :
       {"ConfigString", "ConfigInt", "ConfigDouble", "ExpCurve", "DefPoint", "Item", "CharBase",
        "Card", "CharLines", "Radio", "Skill", "SkillEffect", "Refine", "Tag", "CharEvent",
        "CardPotential", "CurveAbility", "EquipType", "Equipment"}) {
    const std::string file = std::string(table) + ".json";
    TableFile::Fill(file, *ReadFile("content/tables/" + file));
  }
  ClientData& account = ClientData::instance();
  account.flags = {ProjectConfig::TUTORIAL_FLAG_END};
  account.myProfile = std::make_shared<UserInfo>();
  account.myProfile->lobbyDisplayList = {"card-1"};
  for (int i = 1; i <= 1000; ++i) {
    account.myCards.push_back(
        std::make_shared<Card>("card-" + std::to_string(i), 10101 + i % 12, 3, 0, 0, 0));
  }
}

void EnterLobby() {
  static const auto packages = OpenAllPackages();
  FillAccount();
  SceneManager::SetSource([](const std::string& name) -> Object* {
    static std::shared_ptr<TemplateAsset> scene;
    scene = LoadAsset<TemplateAsset>("scenes/" + name);
    return scene ? &scene->Original() : nullptr;
  });
  SceneManager::Load("2_Lobby");
  for (int i = 0; i < 600; ++i) FrameLoop::Step(1 / 60.f);
}

void AFrameOfTheLobby(benchmark::State& state) {
  EnterLobby();
  if (!LobbyMode::IsInLobby()) return state.SkipWithError("There is no lobby");
  if (!LobbyMode::instance->Display().lobbyCard->spineChar) {
    return state.SkipWithError("Nobody stands there");
  }
  for (auto _ : state) FrameLoop::Step(1 / 60.f);
  size_t calls = 0;
  for (const Scenery& scenery : Painter::Build()) calls += scenery.calls.size();
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(AFrameOfTheLobby)->Unit(benchmark::kMillisecond);

// The frame in which a profile turns to the next of 1,000 cards, with 5,000 pieces in the bag.
void PagingAProfile(benchmark::State& state) {
  if (!LobbyMode::IsInLobby()) EnterLobby();
  CharaProfile* profile = CharaProfile::GetCharaProfileUI();
  if (!profile) return state.SkipWithError("There is no profile");
  ClientData& account = ClientData::instance();
  for (int i = 0; i < 5000; ++i) {
    const auto piece = std::make_shared<Asset>();
    piece->assetID = "piece-" + std::to_string(i);
    piece->id = 30001 + i % 12;
    account.myAssets[piece->assetID] = piece;
  }
  CharaProfile::Opening opening{"card-1"};
  for (const auto& card : account.myCards) opening.assetidList.push_back(card->assetID);
  profile->InitialData(std::move(opening));
  profile->Open();
  for (auto _ : state) {
    profile->Next();
    FrameLoop::Step(1 / 60.f);
  }
}
BENCHMARK(PagingAProfile)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
