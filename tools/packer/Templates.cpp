/*
 * Holds the templates of the content by their names, checks them, and compiles those of a package
 * when it is packed. The constructor reads the files and the models into templates_; after that it
 * is only read, also from several threads at once. Check builds the templates that are not known
 * to be sound and throws their problems in one text. CompileIn wraps a package's pack function and
 * adds the files of included templates to its sources. The wrapped function points back here, so
 * the TemplateSources must live until the packages have been packed.
 */
#include "Templates.h"

#include <algorithm>
#include <map>
#include <set>

#include "ChangeMemory.h"
#include "ContentProblem.h"
#include "LayerNames.h"
#include "PackageSource.h"
#include "Parallel.h"
#include "SourceFiles.h"
#include "engine/objects/Object.h"
#include "engine/objects/Template.h"
#include "engine/packages/AssetField.h"
#include "engine/packages/PackageCache.h"
#include "engine/values/Fields.h"
#include "lobby/buttons/OpenLobbyUIButton.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* kFolder = "template";

// "ui/button-main" for packages/ui/template/button-main.json
std::string TemplateName(const fs::path& content, const fs::path& file) {
  std::string name;
  fs::path relative = file.lexically_relative(content).replace_extension();
  // The first part, such as "packages", is skipped, so a name does not tell which of the three
  // folders the template is in. "packages/ui/template/menu/start.json" gives "ui/menu/start".
  for (auto part = std::next(relative.begin()); part != relative.end(); ++part) {
    if (*part != kFolder) name += (name.empty() ? "" : "/") + part->string();
  }
  return name;
}

std::vector<fs::path> TemplateFiles(const fs::path& content) {
  std::vector<fs::path> files;
  for (const char* folder : {"packages", "shipped", "resources"}) {
    for (const fs::path& file : FilesBelow(content / folder)) {
      bool isTemplate = std::find(file.begin(), file.end(), kFolder) != file.end();
      if (isTemplate) files.push_back(file);
    }
  }
  return files;
}

using Names = std::set<std::string>;

// The sprites of every atlas, by the atlas's "package/name".
std::map<std::string, Names> SpritesByAtlas(const fs::path& content) {
  std::map<std::string, Names> sprites;
  for (const char* folder : {"packages", "shipped"}) {
    for (const fs::path& file : FilesBelow(content / folder)) {
      fs::path atlas = file.parent_path();
      // Takes pictures directly in an atlas's folder: "packages/ui/atlas/main/ok.png" adds the
      // sprite "ok" to "ui/main". JSON beside them is no sprite.
      if (atlas.parent_path().filename() != "atlas" || file.extension() == ".json") continue;
      std::string package = atlas.parent_path().parent_path().lexically_relative(content / folder);
      sprites[package + "/" + atlas.filename().string()].insert(file.stem());
    }
  }
  return sprites;
}

// Goes down through the children but not into included templates, which are checked under their
// own names. An atlas that is not in the map is passed over here.
void CheckSprites(const Json& object, const std::map<std::string, Names>& sprites,
                  std::vector<TemplateProblem>& problems) {
  const Json& sprite = object["Sprite"];
  std::string name = sprite["name"].ToText();
  auto atlas = sprites.find(sprite["atlas"].ToText());
  if (!name.empty() && atlas != sprites.end() && !atlas->second.contains(name)) {
    problems.push_back({sprite["name"].Line(),
                        atlas->first + " has no sprite \"" + name + "\"" +
                            Suggestion(name, {atlas->second.begin(), atlas->second.end()})});
  }
  for (const Json& child : object["children"].Items()) CheckSprites(child, sprites, problems);
}

// Depth first, the line of the first text that equals this one, or 0 if there is none, as when the
// text came from an included template.
int LineOf(const Json& json, std::string_view text) {
  if (json.IsText() && json.ToText() == text) return json.Line();
  int line = 0;
  for (const Json& item : json.Items()) line = line ? line : LineOf(item, text);
  for (const auto& [key, value] : json.Entries()) line = line ? line : LineOf(value, text);
  return line;
}

// The lobby's buttons name a screen with "#" in front; without it they name a setting.
void CheckScreens(const Json& json, const Object& built, const Names& templates,
                  std::vector<TemplateProblem>& problems) {
  for (const OpenLobbyUIButton* button : built.GetAllInChildren<OpenLobbyUIButton>(true)) {
    if (!button->bundleName.starts_with('#') || !button->uiName.starts_with('#')) continue;
    const std::string screen = button->bundleName.substr(1) + "/" + button->uiName.substr(1);
    if (templates.contains(screen)) continue;
    problems.push_back({LineOf(json, button->uiName),
                        "there is no screen \"" + screen + "\"" +
                            Suggestion(screen, {templates.begin(), templates.end()})});
  }
}

// Remembers which templates were sound, so that only those are read again in which something has
// changed: they themselves, what they include, or `surroundings`, in which they find all else.
class SoundTemplates {
 public:
  using States = std::map<std::string, std::string>;

  // before_ is what the last run found sound; now_ starts empty and takes only what this run
  // confirms, so removed and faulty templates fall out when it is saved.
  SoundTemplates(fs::path file, std::string surroundings, States states)
      : file_(std::move(file)), surroundings_(std::move(surroundings)), states_(std::move(states)) {
    if (fs::exists(file_)) ReadJson(ReadSource(file_), before_);
  }

  // Hashes the present states with the includes noted last time. That old list is enough: for the
  // includes to differ, the template or one of those noted must have changed, and then the hash
  // differs too.
  bool Has(const std::string& name) {
    const auto last = before_.find(name);
    if (last == before_.end() || last->second.state != StateWith(name, last->second.includes)) {
      return false;
    }
    now_[name] = last->second;
    return true;
  }
  void Add(const std::string& name, const Names& includes) {
    const std::vector<std::string> list(includes.begin(), includes.end());
    now_[name] = {list, StateWith(name, list)};
  }
  void Save() const { WriteResult(file_, WriteJson(now_)); }

 private:
  struct Sound {
    std::vector<std::string> includes;
    std::string state;
    FIELDS(Sound, void, includes, state)
  };

  std::string StateWith(const std::string& name, const std::vector<std::string>& includes) {
    // A name without a state adds an empty text, so a missing include changes the hash once it
    // exists. The includes come from a sorted set, which keeps their order the same between runs.
    std::string all = surroundings_ + states_[name];
    for (const std::string& include : includes) all += states_[include];
    return PackageCache::HashOf(all);
  }

  fs::path file_;
  std::string surroundings_;
  States states_;
  std::map<std::string, Sound> before_, now_;
};

std::string ListOf(const std::map<std::string, Names>& groups) {
  std::string list;
  for (const auto& [group, names] : groups) {
    list += "\n" + group;
    for (const std::string& name : names) list += " " + name;
  }
  return list;
}
}  // namespace

TemplateSources::TemplateSources(const fs::path& content,
                                 const std::vector<PackageSource>& packages)
    : content_(content) {
  const std::vector<fs::path> files = TemplateFiles(content);
  std::vector<Source> read(files.size());
  ForEachInParallel(files.size(), [&](size_t i) {
    read[i] = {ReadSourceJson(files[i]), files[i], StateOf({files[i]}), {files[i]}};
    NumberLayers(read[i].json, read[i].problems);
  });
  // The map is filled by one thread, after the reading. emplace keeps the first of two equal
  // names, and files go before models.
  for (Source& source : read) {
    templates_.emplace(TemplateName(content, source.file), std::move(source));
  }
  for (const PackageSource& package : packages) {
    for (const auto& [name, text] : package.models) {
      const std::string path = package.name + "/" + name;
      templates_.emplace(
          path, Source{Json::Parse(text), path, PackageCache::HashOf(text), package.files});
    }
  }
}

const Json* TemplateSources::Find(const std::string& name) const {
  auto found = templates_.find(name);
  return found == templates_.end() ? nullptr : &found->second.json;
}

void TemplateSources::Check(const std::vector<PackageSource>& packages,
                            const fs::path& memory) const {
  // By kind, as "package/name".
  std::map<std::string, Names> assets;
  for (const PackageSource& package : packages) {
    for (const std::string& asset : package.assets) {
      size_t slash = asset.find('/');
      assets[asset.substr(0, slash)].insert(package.name + asset.substr(slash));
    }
  }
  // The function holds a reference to the local assets, so it has to be cleared before Check
  // returns.
  checkAsset = [&](AssetKind kind, std::string_view path) -> std::string {
    const Names& known = assets[std::string(NameOf(kind))];
    if (known.contains(std::string(path))) return {};
    return "there is no " + std::string(NameOf(kind)) + " \"" + std::string(path) + "\"" +
           Suggestion(path, {known.begin(), known.end()});
  };

  const std::map<std::string, Names> sprites = SpritesByAtlas(content_);
  SoundTemplates::States states;
  for (const auto& [name, source] : templates_) states.emplace(name, source.state);
  // The program's own file belongs to the surroundings: a new build may judge templates
  // differently, so it checks them all again.
  const std::string program = StateOf({fs::read_symlink("/proc/self/exe")});
  SoundTemplates sound(memory, PackageCache::HashOf(program + ListOf(assets) + ListOf(sprites)),
                       std::move(states));
  std::string all;
  for (const auto& [name, source] : templates_) {
    if (sound.Has(name)) continue;
    // Starts with a copy of what was found on reading, so that the problems with layers are
    // reported too.
    std::vector<TemplateProblem> problems = source.problems;
    Object& built = ReadTemplate(source.json, Includes(), problems);
    CheckScreens(source.json, built, assets[kFolder], problems);
    built.Destroy();
    CheckSprites(source.json, sprites, problems);
    Names included;
    AddIncluded(source.json, included);
    // A template with problems is not remembered, so it is reported in each run until it is
    // mended.
    if (problems.empty()) sound.Add(name, included);
    for (const TemplateProblem& problem : problems) {
      all += ContentProblem(source.file, problem.line, problem.text).what();
      all += "\n";
    }
  }
  checkAsset = {};
  // Saved before the throw, so that the sound templates need not be built again although others
  // failed.
  sound.Save();
  if (all.empty()) return;
  all.pop_back();
  throw std::runtime_error(all);
}

void TemplateSources::AddIncluded(const Json& json, std::set<std::string>& included) const {
  const std::string name = json["include"].ToText();
  // A name that is already in the set is not followed again, which ends circles of includes. One
  // that no template has still enters the set.
  const Json* found = name.empty() || !included.insert(name).second ? nullptr : Find(name);
  if (found) AddIncluded(*found, included);
  for (const Json& child : json["children"].Items()) AddIncluded(child, included);
  // The changes made to an included object may bring includes of their own.
  for (const auto& [path, changes] : json["with"].Entries()) AddIncluded(changes, included);
}

void TemplateSources::CompileIn(PackageSource& package) const {
  std::set<std::string> included;
  // The files are gone through to the end before more are added to the same list, which would
  // upset the loop. Files whose name is not in templates_ are skipped.
  for (const fs::path& file : package.files) {
    const auto own = templates_.find(TemplateName(content_, file));
    if (own != templates_.end()) AddIncluded(own->second.json, included);
  }
  for (const std::string& name : included) {
    const auto found = templates_.find(name);
    if (found == templates_.end()) continue;
    // A change in an included template thus packs this package anew, since compiling draws on it.
    const std::vector<fs::path>& files = found->second.madeOf;
    package.files.insert(package.files.end(), files.begin(), files.end());
  }
  package.pack = [this, pack = package.pack] {
    std::vector<ArchiveEntry> entries = pack();
    ForEachInParallel(entries.size(), [&](size_t i) {
      ArchiveEntry& entry = entries[i];
      if (!entry.name.starts_with(std::string(kFolder) + "/")) return;
      std::vector<TemplateProblem> problems;
      Json json = Json::Parse(entry.bytes);
      // The constructor numbered only its own copies of the template files; these bytes come fresh
      // from pack and have to be numbered here.
      NumberLayers(json, problems);
      entry.bytes = CompileTemplate(json, Includes(), problems);
    });
    return entries;
  };
}
