/*
 * Finds art, sound, templates, texts and films by name and answers at once, with null when there
 * is none. AnalysisPath splits a path into package and asset, some kinds have a default for a
 * missing package, and AssetBundleManager::GetAsset then looks in the open packages, so these must
 * have been opened before. Films, and some textures and sounds, come from what the program itself
 * contains. Icons pass through a cache shared by all callers, while OpenUI takes a screen straight
 * from its package and places it under a parent.
 */
#include "core/files/FileManager.h"

#include <algorithm>
#include <map>

#include "core/files/AssetBundleManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/figures/FigureData.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Texture.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/sound/AudioClip.h"
#include "engine/values/Json.h"
#include "engine/video/VideoClip.h"

using AssetBundles::AssetBundleManager;

namespace {
// Cells of long lists ask for the same few atlases again and again, so these stay in memory, each
// until its package has been opened anew.
struct CachedAtlas {
  std::shared_ptr<Atlas> atlas;
  // Weak, so that the cache does not keep a closed package alive; LoadIcon compares it with the
  // one open now.
  std::weak_ptr<Package> package;
};
struct AtlasCache {
  std::map<std::string, CachedAtlas, std::less<>> atlases;
};

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c;
  return lower;
}

std::string ForLanguage(std::string_view package, std::string_view langTag) {
  std::string name(package);
  // "shop" with the tag "en" gives "shop_en".
  return langTag.empty() ? name : name.append("_").append(langTag);
}

// Tests tell by this line what the game has opened.
void NoteOpened(std::string_view package, std::string_view name) {
  LogInfo("Open " + std::string(package).append("/").append(name));
}

std::shared_ptr<Package> PackageOfUI(std::string_view package, std::string_view langTag) {
  // Lower case comes last, so it covers the suffix and a filled-in tag as well. LoadUI arrives at
  // the same name by way of LoadPrefab, so HasUI answers for the package that LoadUI reads.
  return Package::Find(Lower(FileManager::ResolveLangBundleName(ForLanguage(package, langTag))));
}

FileManager::Path Split(std::string_view path, std::string_view defaultPackage) {
  FileManager::Path split = FileManager::AnalysisPath(path);
  // The default goes in after the analysis and is used as it stands: neither lower-cased nor
  // searched for a placeholder.
  if (split.package.empty()) split.package = defaultPackage;
  return split;
}

// Most effects are particles alone, without a template around them.
std::shared_ptr<TemplateAsset> LoadEffect(const std::string& package, const std::string& name) {
  if (auto effect = AssetBundleManager::GetAsset<TemplateAsset>(package, name)) return effect;
  std::shared_ptr<Package> open = Package::Find(package);
  // Without this test, a name that does not exist would yield a template around nothing instead of
  // null.
  if (!open || !open->Has(AssetKind::Effect, name)) return nullptr;
  std::string path = package + "/" + name;
  // Builds the missing template around the particles: for "hit" in "fx" it reads {"name": "hit",
  // "ParticleEffect": {"data": "fx/hit"}}.
  Json particles = Json::Object({{"data", path}});
  Json object = Json::Object({{"name", name}, {"ParticleEffect", particles}});
  std::vector<TemplateProblem> problems;
  auto effect = std::make_shared<TemplateAsset>(ReadTemplate(object, {}, problems));
  // GetAsset does this by itself for the small assets it finds; this one was made here and has to
  // be handed over.
  AssetBundleManager::KeepForAWhile(effect);
  return effect;
}

std::shared_ptr<AudioClip> LoadSound(std::string_view path, std::string_view defaultPackage,
                                     const char* builtInFolder) {
  FileManager::Path split = Split(path, defaultPackage);
  auto clip = AssetBundleManager::GetAsset<AudioClip>(split.package, split.asset);
  // Only the asset's name counts for the program's own sounds: "sfx2/click" is looked for as
  // "SFX/click". An empty name stops here, or the bare folder would be asked for.
  return clip || split.asset.empty() ? clip
                                     : BuiltInContent::Load<AudioClip>(builtInFolder + split.asset);
}
}  // namespace

FileManager::Path FileManager::AnalysisPath(std::string_view path) {
  AssetPath split(path);
  // Lower case is applied before the language tag goes in, so the tag keeps its capitals here. The
  // asset's name is left as written.
  return {ResolveLangBundleName(Lower(split.package)), std::string(split.name)};
}

std::string FileManager::ResolveLangBundleName(std::string_view package) {
  std::string name(package);
  if (name.find(ProjectConfig::KeyWord::LANGUAGE) == name.npos) return name;
  return ReplaceAll(std::move(name), ProjectConfig::KeyWord::LANGUAGE,
                    LangMaintainData::GetLangTag());
}

// ---------------------------------------------------------------------------------------------

std::shared_ptr<Texture> FileManager::LoadBG(std::string_view path) {
  auto [package, asset] = Split(path, "bg");
  return LoadTexture(package, asset);
}

std::shared_ptr<Texture> FileManager::LoadTexture(std::string_view path) {
  auto [package, asset] = Split(path, "cardimage0");
  return LoadTexture(package, asset);
}

std::shared_ptr<Texture> FileManager::LoadTexture(std::string_view package, std::string_view file) {
  if (package.empty() || file.empty()) return nullptr;
  std::string name = Lower(package);
  // Under this name the program's own folder goes first, and a package called "2d" is asked only
  // when the folder lacks the file. The comparison uses the lower-cased name, so "2D" is meant as
  // well.
  if (name == "2d") {
    auto texture = BuiltInContent::Load<Texture>(std::string("2D/").append(file));
    if (texture) return texture;
  }
  return AssetBundleManager::GetAsset<Texture>(name, file);
}

std::shared_ptr<Atlas> FileManager::LoadIcon(std::string_view path) {
  auto [package, asset] = AnalysisPath(path);
  return LoadIcon(package, asset);
}

std::shared_ptr<Atlas> FileManager::LoadIcon(std::string_view package, std::string_view atlas) {
  auto& atlases = Singleton<AtlasCache>().atlases;
  std::string key = std::string(package).append("/").append(atlas);
  std::shared_ptr<Package> open = Package::Find(package);
  auto cached = atlases.find(key);
  // An atlas is reused while its package is closed, or while the open package is the one it came
  // from. After closing and opening anew, `lock` gives null or the old package, so the atlas is
  // loaded again and replaces the entry.
  if (cached != atlases.end() && (!open || cached->second.package.lock() == open)) {
    return cached->second.atlas;
  }
  auto loaded = AssetBundleManager::GetAsset<Atlas>(package, atlas);
  // A failure is not remembered, so the icon is found once its package has been opened.
  if (loaded) atlases.insert_or_assign(std::move(key), CachedAtlas{loaded, open});
  return loaded;
}

// ---------------------------------------------------------------------------------------------

std::shared_ptr<TemplateAsset> FileManager::LoadPrefab(std::string_view name) {
  return LoadPrefab("lobbyui1", name);
}

std::shared_ptr<TemplateAsset> FileManager::LoadPrefab(std::string_view package,
                                                       std::string_view name) {
  // Resolved before lower-casing, so that the tag is lower-cased too, other than in AnalysisPath.
  const std::string open = Lower(ResolveLangBundleName(package));
  auto prefab = AssetBundleManager::GetAsset<TemplateAsset>(open, name);
  if (prefab) NoteOpened(open, name);
  return prefab;
}

std::shared_ptr<TemplateAsset> FileManager::LoadFX(std::string_view path) {
  auto [package, asset] = AnalysisPath(path);
  return LoadEffect(package, asset);
}

std::shared_ptr<TemplateAsset> FileManager::LoadFX(std::string_view package,
                                                   std::string_view name) {
  return LoadEffect(Lower(package), std::string(name));
}

std::shared_ptr<TemplateAsset> FileManager::LoadTileMap(std::string_view name) {
  return AssetBundleManager::GetAsset<TemplateAsset>("map", name);
}

std::shared_ptr<TemplateAsset> FileManager::LoadCutScene(std::string_view name) {
  return AssetBundleManager::GetAsset<TemplateAsset>("cutscene", name);
}

std::shared_ptr<TemplateAsset> FileManager::Load3D(std::string_view package,
                                                   std::string_view name) {
  return AssetBundleManager::GetAsset<TemplateAsset>(package, name);
}

std::shared_ptr<TemplateAsset> FileManager::LoadUI(std::string_view package, std::string_view name,
                                                   std::string_view langTag) {
  return LoadPrefab(ForLanguage(package, langTag), name);
}

bool FileManager::HasUI(std::string_view package, std::string_view name, std::string_view langTag) {
  const std::shared_ptr<Package> open = PackageOfUI(package, langTag);
  return open && open->Has(AssetKind::Template, name);
}

Object* FileManager::OpenUI(std::string_view package, std::string_view uiName, Object* parent,
                            bool active, std::string_view langTag) {
  if (!parent) {
    LogWarning("Didn't know where UI put into.");
    return nullptr;
  }
  const std::shared_ptr<Package> open = PackageOfUI(package, langTag);
  // Taken from the package itself and not through GetAsset, so the template is not handed to
  // KeepForAWhile.
  std::shared_ptr<LooseTemplate> loaded = open ? open->Load<LooseTemplate>(uiName) : nullptr;
  if (!loaded) {
    LogWarning("Load ui failed. (" + std::string(package) + "_" + std::string(uiName) + ")");
    return nullptr;
  }
  NoteOpened(open->Name(), uiName);
  Object& screen = *loaded->tree;
  // The screen may open another one like itself at once, which wants a tree of its own.
  loaded.reset();
  using Active = Object::CopyOptions::Active;
  return &Object::Place(
      screen, {.parent = parent, .active = active ? Active::Yes : Active::No, .resetPlace = true});
}

// ---------------------------------------------------------------------------------------------

std::shared_ptr<AudioClip> FileManager::LoadSFX(std::string_view path) {
  return LoadSound(path, "sfx", "SFX/");
}

std::shared_ptr<AudioClip> FileManager::LoadSFX(std::string_view package, std::string_view name) {
  // Unlike the path form, this has no default package and does not turn to the program's own
  // sounds.
  return AssetBundleManager::GetAsset<AudioClip>(package, name);
}

std::shared_ptr<AudioClip> FileManager::LoadBGM(std::string_view path) {
  return LoadSound(path, "bgm", "BGM/");
}

std::shared_ptr<AudioClip> FileManager::LoadVoice(std::string_view path) {
  auto [package, asset] = AnalysisPath(path);
  return LoadCV(package, asset);
}

std::shared_ptr<AudioClip> FileManager::LoadCV(std::string_view package, std::string_view name) {
  if (package.empty() || name.empty()) return nullptr;
  AssetPath inName(name);
  // A package within the name wins over the argument, and the prefix is added only where it is
  // missing: ("hero", "greet") reads "greet" from "cv/hero", ("hero", "npc/greet") reads it from
  // "cv/npc", and "cv/hero" stays as it is.
  std::string voices(inName.package.empty() ? package : inName.package);
  if (!voices.starts_with("cv/")) voices.insert(0, "cv/");
  return AssetBundleManager::GetAsset<AudioClip>(voices, inName.name);
}

// ---------------------------------------------------------------------------------------------

std::shared_ptr<VideoClip> FileManager::LoadVideo(std::string_view path) {
  auto [package, asset] = AnalysisPath(path);
  return LoadVideo(package, asset);
}

std::shared_ptr<VideoClip> FileManager::LoadVideo(std::string_view package, std::string_view name) {
  // Films are looked for only among what came with the program, not in the downloaded packages:
  // "intro" without a package is "video/intro".
  std::string folder(package.empty() ? "video" : package);
  return BuiltInContent::Load<VideoClip>(folder.append("/").append(name));
}

// ---------------------------------------------------------------------------------------------

std::shared_ptr<TextAsset> FileManager::LoadTextAsset(std::string_view path,
                                                      std::string_view langTag) {
  auto [package, asset] = Split(path, "event");
  return LoadTextAssetBundle(package, asset, langTag);
}

std::shared_ptr<TextAsset> FileManager::LoadTextAssetBundle(std::string_view package,
                                                            std::string_view name,
                                                            std::string_view langTag) {
  // The tag is appended after LoadTextAsset has chosen the package, so its default becomes
  // "event_en" for "en".
  return AssetBundleManager::GetAsset<TextAsset>(ForLanguage(package, langTag), name);
}

std::shared_ptr<FigureData> FileManager::LoadSpineAsset(std::string_view path) {
  auto [package, asset] = AnalysisPath(path);
  return LoadSpineAsset(package, asset);
}

std::shared_ptr<FigureData> FileManager::LoadSpineAsset(std::string_view package,
                                                        std::string_view name) {
  // A language tag that AnalysisPath has put in with capitals is lower-cased here.
  return AssetBundleManager::GetAsset<FigureData>(Lower(package), name);
}
