// Turns the names by which records, scripts and screens know their assets into the assets. Loads
// answer at once and never download: they look into the packages that are open and into what the
// program brings along. What is not there reads as none.
//
// An asset is named by its package and its own name, or by one path, "package/name". Package names
// are in lower case; "[lang]" in one stands for the player's language.
#pragma once

#include <memory>
#include <string>
#include <string_view>

class Atlas;
class AudioClip;
class FigureData;
class Object;
class TemplateAsset;
class Texture;
class VideoClip;
struct TextAsset;

class FileManager {
 public:
  // ---- Pictures. Paths without a package mean "bg" and "cardimage0".
  static std::shared_ptr<Texture> LoadBG(std::string_view path);
  static std::shared_ptr<Texture> LoadTexture(std::string_view path);
  static std::shared_ptr<Texture> LoadTexture(std::string_view package, std::string_view file);
  static std::shared_ptr<Atlas> LoadIcon(std::string_view path);
  static std::shared_ptr<Atlas> LoadIcon(std::string_view package, std::string_view atlas);

  // ---- Screens, cells and effects, to be copied.
  static std::shared_ptr<TemplateAsset> LoadPrefab(std::string_view name);
  static std::shared_ptr<TemplateAsset> LoadPrefab(std::string_view package, std::string_view name);
  static std::shared_ptr<TemplateAsset> LoadFX(std::string_view path);
  static std::shared_ptr<TemplateAsset> LoadFX(std::string_view package, std::string_view name);
  static std::shared_ptr<TemplateAsset> LoadTileMap(std::string_view name);
  static std::shared_ptr<TemplateAsset> LoadCutScene(std::string_view name);
  static std::shared_ptr<TemplateAsset> Load3D(std::string_view package, std::string_view name);
  static std::shared_ptr<TemplateAsset> LoadUI(std::string_view package, std::string_view name,
                                               std::string_view langTag = {});
  // Whether LoadUI would find it, without reading it.
  static bool HasUI(std::string_view package, std::string_view name, std::string_view langTag = {});
  // A new copy of the screen under `parent`; null when there is none.
  static Object* OpenUI(std::string_view package, std::string_view uiName, Object* parent,
                        bool active = true, std::string_view langTag = {});

  // ---- Sounds. Paths without a package mean "sfx" and "bgm".
  static std::shared_ptr<AudioClip> LoadSFX(std::string_view path);
  static std::shared_ptr<AudioClip> LoadSFX(std::string_view package, std::string_view name);
  static std::shared_ptr<AudioClip> LoadBGM(std::string_view path);
  static std::shared_ptr<AudioClip> LoadVoice(std::string_view path);
  static std::shared_ptr<AudioClip> LoadCV(std::string_view package, std::string_view name);

  // ---- Videos. These are only found among what the program brings along; no package means
  // "video".
  static std::shared_ptr<VideoClip> LoadVideo(std::string_view path);
  static std::shared_ptr<VideoClip> LoadVideo(std::string_view package, std::string_view name);

  // ---- Scripts and stories. A path without a package means "event".
  static std::shared_ptr<TextAsset> LoadTextAsset(std::string_view path,
                                                  std::string_view langTag = {});
  static std::shared_ptr<TextAsset> LoadTextAssetBundle(std::string_view package,
                                                        std::string_view name,
                                                        std::string_view langTag = {});

  // ---- Drawn people that move.
  static std::shared_ptr<FigureData> LoadSpineAsset(std::string_view path);
  static std::shared_ptr<FigureData> LoadSpineAsset(std::string_view package,
                                                    std::string_view name);

  // ---- Names.
  struct Path {
    std::string package, asset;
  };
  static Path AnalysisPath(std::string_view path);
  static std::string ResolveLangBundleName(std::string_view package);
};
