/*
 * Shows the game's assets by category. A tab's handler calls OpenTab, which clears the stage and
 * turns on the panels the tab needs, and then fills the list on the left from ResourceListData.
 * Each entry carries a callback that hands its row to one of the Show methods, or to PlayStory.
 * Models, artwork and backgrounds stay in last3D, lastCG and lastBG3D, so that the next pick can
 * remove its forerunner. Audio takes two steps: the left list holds packages, and a pick there
 * fills a second list with clips.
 */
#include "devtools/viewer/UIDebug.h"

#include <cstdlib>
#include <vector>

#include "core/files/FileManager.h"
#include "devtools/viewer/UIDebugPanels.h"
#include "engine/Log.h"
#include "engine/figures/Figure.h"
#include "engine/graphics/Texture.h"
#include "engine/models/MeshRenderer.h"
#include "engine/objects/Object.h"
#include "engine/packages/Package.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "lobby/LobbyStories.h"
#include "masterdata/items/ResourceListData.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/display/character/MyUnitSprite.h"

REGISTER_COMPONENT(UIDebug);

namespace {
using Row = ResourceListInformation;
constexpr float kModelScale = 7, kEffectSeconds = 5;

// A row with Bundle "room", Asset "door" and ID 12 gets the id "room/door" and the subtitle
// "room-12".
std::string IDOf(const Row& row) { return row.Bundle + "/" + row.Asset; }
std::string SubtitleOf(const Row& row) { return Format("{0}-{1}", row.Bundle, row.ID); }

std::vector<RecordPtr<Row>> RowsOf(const std::string& category) {
  return ResourceListData::GetInstance().FindAll(
      [&](const Row& row) { return row.Catalog == category; });
}

void Remove(const Ref<Object>& object) {
  if (object) object->Destroy();
}
}  // namespace

void UIDebug::started() {
  // The packer writes it; it is no part of the tables that players get.
  if (const auto list = LoadAsset<TextAsset>("workshop/ResourceList")) {
    ResourceListData::GetInstance().SetDataInfo(list->text);
  }
  // Has to follow SetDataInfo, because opening the tab reads the rows at once.
  OnLabel3DModel();
  MeshRenderer::SetAmbientLight({0.6f, 0.6f, 0.6f, 0.6f});
  MusicManager::stop(1);
}

Object* UIDebug::ChangeModel(const std::string& package, const std::string& asset, Object& parent) {
  return FileManager::OpenUI(package, asset, &parent);
}

// ---- Tabs

void UIDebug::ClearScreen() {
  NormalBG->SetActive(false);
  LeftItemPanel->SetActive(false);
  AudioPanel->SetActive(false);
  AnimationPanel->SetActive(false);
  CameraPanel->SetActive(false);
  // The figure is only hidden, since later picks set up the same object again; the artwork and the
  // model are copies and are destroyed. lastBG3D is left alone, so a chosen background still
  // stands behind the models of other tabs.
  lastSpine->SetActive(false);
  Remove(lastCG);
  Remove(last3D);
}

// Clearing comes first, because it also turns off the panels that the tab is about to turn on. The
// old entries go as well, so List can simply append.
void UIDebug::OpenTab(const char* caption, std::initializer_list<Object*> panels) {
  ClearScreen();
  for (Object* panel : panels) panel->SetActive(true);
  LeftItemPanel->SetActive(true);
  LeftItemPanel->Clear();
  Caption->SetText(caption);
}

// `row` and `show` are captured by value, since the callback runs long after this loop has ended.
// `show` decides what a pick does, so one method serves all tabs but the audio one.
void UIDebug::List(const std::string& category, Show show) {
  for (const auto& row : RowsOf(category)) {
    LeftItemPanel->AddItem(IDOf(*row), category == "Effects" ? row->Note : row->Asset,
                           SubtitleOf(*row), category,
                           [this, show, row](UIDebugItem&) { (this->*show)(*row); });
  }
  LeftItemPanel->RepositionNow();
}

void UIDebug::OnLabel3DModel() {
  OpenTab("Character 3D Model", {&AnimationPanel->GetObject(), &CameraPanel->GetObject()});
  // Empties the choices that a figure's skins may have left in the panel, and drops their
  // callback.
  AnimationPanel->Setup({}, {});
  List("Model", &UIDebug::ShowModel);
}

void UIDebug::OnLabelWeaponModel() {
  OpenTab("Weapon 3D Model", {&CameraPanel->GetObject()});
  List("WeaponModel", &UIDebug::ShowWeapon);
}

// The animation panel is not among the panels here. It appears when ListSkins has skins to offer
// for a picked figure.
void UIDebug::OnLabelSpine() {
  OpenTab("Character Spine", {NormalBG.Get(), &lastSpine->GetObject()});
  List("CharSpine", &UIDebug::ShowFigure);
}

void UIDebug::OnLabelCG() {
  OpenTab("Character CG", {NormalBG.Get()});
  List("CharCG", &UIDebug::ShowArtwork);
}

void UIDebug::OnLabelEffects() {
  OpenTab("Effects Resource", {&CameraPanel->GetObject()});
  const auto [package, asset] = FileManager::AnalysisPath(effectsPlace);
  // Two fields are enough, because ShowBackground reads nothing else of the row. The place
  // replaces whatever background was chosen before.
  ShowBackground({.Bundle = package, .Asset = asset});
  List("Effects", &UIDebug::ShowEffect);
}

void UIDebug::OnLabelAudio() {
  OpenTab("Audio Resource", {NormalBG.Get(), &AudioPanel->GetObject()});
  for (const auto& row : RowsOf("Audio")) {
    // Many rows share a package, but it is listed once. The entries here have the bare package
    // name as id, so rows from "bgm", "voice" and "bgm" give two entries.
    if (LeftItemPanel->isExist(row->Bundle)) continue;
    LeftItemPanel->AddItem(row->Bundle, row->Bundle, "Audio Bundle", row->Catalog,
                           [this](UIDebugItem& item) { ListClips(item.ID); });
  }
  LeftItemPanel->RepositionNow();
}

void UIDebug::OnLabelBG() {
  OpenTab("Background", {&CameraPanel->GetObject()});
  List("Background", &UIDebug::ShowBackground);
}

void UIDebug::OnLabelEvent() {
  OpenTab("Event Text", {NormalBG.Get()});
  List("Event", &UIDebug::PlayStory);
}

// ---- On the stage

void UIDebug::ShowModel(const Row& row) {
  Remove(last3D);
  // The old model is already gone at this point, so a failed load leaves the stage empty.
  const auto model = FileManager::Load3D(row.Bundle, row.Asset);
  if (!model) return;
  last3D = Object::Copy(model->Original(), Char3DRoot.Get());
  last3D->SetPosition({});
  last3D->SetRotation({0, 180, 0});
  // Multiplies the template's own scale: one made at 0.5 ends at 3.5. ShowWeapon sets the scale
  // outright instead.
  last3D->SetScale(last3D->Scale() * kModelScale);
}

void UIDebug::ShowWeapon(const Row& row) {
  Remove(last3D);
  last3D = ChangeModel(row.Bundle, row.Asset, *Char3DRoot);
  if (!last3D) return;
  last3D->SetPosition({0, 0.6f, 0});
  last3D->SetRotation({-90, 0, 0});
  last3D->SetScale({kModelScale, kModelScale, kModelScale});
}

void UIDebug::ShowEffect(const Row& row) {
  const auto effect = FileManager::LoadFX(row.Bundle, row.Asset);
  if (!effect) return;
  Object& copy = Object::Copy(effect->Original(), Char3DRoot.Get());
  // The copy is not kept in last3D. It goes by itself after kEffectSeconds, so effects picked in
  // quick succession overlap, and one may outlast a change of tab.
  copy.SetWorldPosition(Char3DRoot->WorldPosition() + Vec3{0, 1, 0});
  copy.SetRotation({});
  copy.SetScale(copy.Scale() * effectScale);
  copy.DestroyAfter(kEffectSeconds);
}

void UIDebug::ShowBackground(const Row& row) {
  Remove(lastBG3D);
  lastBG3D = ChangeModel(row.Bundle, row.Asset, *BG3DRoot);
}

// ---- In front of it

void UIDebug::ShowFigure(const Row& row) {
  // The callback is given before Setup_big starts, as ListSkins needs the figure that the setup
  // makes. It holds a Ref and checks it, because the viewer may be gone by the time it runs. The
  // row's Asset is a number in text: "1023" is passed on as 1023.
  lastSpine->PresetBeforeSetup([self = Ref(this)] {
    if (self) self->ListSkins();
  });
  ::StartRoutine(lastSpine->Setup_big(std::atoi(row.Asset.c_str()), nullptr, [figure = lastSpine] {
    if (figure) figure->SetupCallback_setup();
  }));
  lastSpine->SetupCallback_calling();
}

// Tries a two-digit name for each index below the number of skins and keeps those that exist. A
// figure with the skins "default", "00" and "01" is asked for "00", "01" and "02", and offers the
// first two. Without skeleton data the panel is hidden.
void UIDebug::ListSkins() {
  const auto data = lastSpine->spineChar ? lastSpine->spineChar->Data() : nullptr;
  if (!data) return AnimationPanel->SetActive(false);
  std::vector<std::string> skins;
  for (int i = 0; i < std::ssize(data->skins); ++i) {
    const std::string name = Format("{0:00}", i);
    if (data->FindSkin(name)) skins.push_back(name);
  }
  AnimationPanel->Setup(skins, [this](const std::string& skin) { ChooseSkin(skin); });
}

// For skin "02" the animations are "emo_02" and then "idle", provided the figure has "emo_02";
// otherwise an empty list is passed on.
void UIDebug::ChooseSkin(const std::string& skin) {
  if (!lastSpine->spineChar) return;
  MyUnitSprite::Names animations;
  if (lastSpine->spineChar->HasAnimation("emo_" + skin)) animations = {"emo_" + skin, "idle"};
  lastSpine->ChangeSkinAndAnimate(skin, animations);
}

void UIDebug::ShowArtwork(const Row& row) {
  Remove(lastCG);
  NormalBG->SetActive(false);
  const auto texture = FileManager::LoadTexture(row.Bundle, row.Asset);
  if (!texture) {
    // No texture under this name, so the artwork is tried as a template of its own. If that is
    // missing too, lastCG stays null.
    lastCG = ChangeModel(row.Bundle, row.Asset, *UIRoot);
    return;
  }
  lastCG = Object::Copy(plainArtwork->GetObject(), UIRoot.Get());
  lastCG->Get<Picture>()->SetTexture(texture);
  // Keeps the template's height and fits the width to the picture's proportions. With a template
  // 1000 high, a texture of 500 by 250 is scaled by 4, to 2000 by 1000.
  lastCG->SetSize(texture->Size() * (lastCG->Size().y / texture->Size().y));
  lastCG->SetActive(true);
}

void UIDebug::ListClips(const std::string& package) {
  // The kind is worked out once and stored as a bool, because `package` is a reference that the
  // stored callbacks could outlive. Clips of "bgm" go to the music player, all others to the sound
  // effects.
  const auto play = [isMusic = package == "bgm"](UIDebugItem& clip) {
    if (isMusic) return MusicManager::play(FileManager::LoadBGM(clip.ID), 1, 1);
    SystemSFX::GetInstance().Play(clip.ID);
  };
  UIDebugItemList& clips = *AudioPanel->AudioResList;
  clips.Clear();
  for (const auto& row : RowsOf("Audio")) {
    if (row->Bundle != package) continue;
    clips.AddItem(IDOf(*row), row->Asset + ": " + row->Note, SubtitleOf(*row), row->Catalog, play);
  }
  clips.RepositionNow();
}

void UIDebug::PlayStory(const Row& row) {
  const auto original = FileManager::LoadPrefab("EventMode");
  if (!original) return LogWarning("Load resource in \"EventMode\" failed.");
  Object& screen = Object::Copy(original->Original(), UIRoot.Get());
  screen.SetActive(true);
  const std::string name = IDOf(row);
  StoryPlayer* player = screen.Get<StoryPlayer>();
  // Success leaves here with the screen still open. Both failures, a missing player and a story
  // that does not load, fall through to the warning and destroy the copy.
  if (player && player->Load({.name = name})) return LogInfo("Play event: " + name);
  LogWarning(player ? "Play event [" + name + "] failed."
                    : "EventMode prefab didn't attach Script.");
  screen.Destroy();
}
