/*
 * Finds the packages below the content folder and says for each which assets it has, from which
 * files, and how to make them. Files become jobs by the kind of folder they lie in, and their
 * bytes are made only when the package's `pack` is called. Models are the exception: they are
 * packed once already for the listing, since their assets are known only then. Figures are
 * gathered apart, and the resources add the captions to what they pack.
 */
#include "PackageSource.h"

#include <algorithm>
#include <map>

#include "Captions.h"
#include "ContentProblem.h"
#include "Drawn.h"
#include "Models.h"
#include "Parallel.h"
#include "Pictures.h"
#include "SourceFiles.h"
#include "engine/clips/AnimationClip.h"
#include "engine/clips/Timeline.h"
#include "engine/sound/AudioClip.h"
#include "engine/video/VideoDecoder.h"
#include "figures/FigurePacker.h"

namespace fs = std::filesystem;

namespace {
using Entries = std::vector<ArchiveEntry>;

// What a file becomes. `name` is its place in the package, without an ending.
struct Job {
  fs::path source;
  // Begins with the folder of its kind, as in "picture/boats/red".
  std::string name;
  Entries (*pack)(const Job& job);
  // Filled in by ReadPackage after the job is made; only PackModelFile reads it.
  std::string package;
};

Entries CopyFile(const Job& job) {
  return {{job.name + job.source.extension().string(), ReadSource(job.source)}};
}

Entries PackJson(const Job& job) {
  return {{job.name + ".json", ReadSourceJson(job.source).Write()}};
}

// What the program would take for damaged stops the packing.
template <typename Asset>
Entries PackChecked(const Job& job) {
  const Json json = ReadSourceJson(job.source);
  ClipProblems problems;
  // What is written is the JSON as it was parsed; the asset that was read serves only as a check.
  if (Asset::Read(json, problems)) return {{job.name + ".json", json.Write()}};
  throw ContentProblem(job.source, problems.front().line, problems.front().text);
}

// Texts that are JSON may carry comments for those who write them.
Entries PackText(const Job& job) {
  return job.source.extension() == ".json" ? PackJson(job) : CopyFile(job);
}

Entries PackPicture(const Job& job) {
  // Only drawings cost time and are kept by DrawnOnce. Other pictures keep their bytes and their
  // ending.
  if (job.source.extension() != ".svg") return CopyFile(job);
  return DrawnOnce(job.name, {job.source}, [&] {
    return Entries{{job.name + ".png", DrawPicture(job.source).EncodePng()}};
  });
}

Entries PackAtlasFolder(const Job& job) {
  // All files of the folder go into the key, so a change to one of them draws the whole atlas
  // anew.
  return DrawnOnce(job.name, FilesBelow(job.source), [&] {
    PackedAtlas atlas = PackAtlas(job.source);
    return Entries{{job.name + ".json", std::move(atlas.data)},
                   {job.name + ".png", std::move(atlas.picture)}};
  });
}

// Not wrapped in DrawnOnce here, because FindFigures knows the other files that the figure depends
// on and does it there.
Entries PackFigureFile(const Job& job) {
  PackedFigure figure = PackFigure(job.source);
  return {{job.name + ".json", std::move(figure.data)},
          {job.name + ".png", std::move(figure.picture)}};
}

Entries PackSound(const Job& job) {
  Entries entries = CopyFile(job);
  // Decoded only to see that it can be; the package gets the file's own bytes.
  if (AudioClip::FromOgg(job.name, entries.front().bytes)) return entries;
  throw ContentProblem(job.source, "is no sound");
}

Entries PackVideo(const Job& job) {
  Entries entries = CopyFile(job);
  std::string problem;
  const auto clip = VideoClip::FromFile(entries.front().bytes, problem);
  if (!clip) throw ContentProblem(job.source, "cannot be played: " + problem);
  // This asks whether the frames are whole, not whether there is audio.
  if (!VideoDecoder(clip).IsSound()) throw ContentProblem(job.source, "has a damaged frame");
  return entries;
}

Entries PackModelFile(const Job& job) {
  // PackModel puts the kind in front itself, so "model/dinghy" is passed as "dinghy".
  return PackModel(job.source, job.package, job.name.substr(job.name.find('/') + 1));
}

const struct Kind {
  const char* folder;
  std::vector<std::string> endings;  // none: each folder in it is one asset
  Entries (*pack)(const Job& job);
} kKinds[] = {
    {"template", {".json"}, PackJson},
    {"atlas", {}, PackAtlasFolder},
    {"picture", {".svg", ".png", ".jpg"}, PackPicture},
    {"text", {".json", ".txt", ".lua"}, PackText},
    {"sound", {".ogg"}, PackSound},
    {"video", {".ogv"}, PackVideo},
    {"model", {".glb"}, PackModelFile},
    {"effect", {".json"}, PackJson},
    {"clip", {".json"}, PackChecked<AnimationClip>},
    {"timeline", {".json"}, PackChecked<Timeline>},
};

// Null for an unknown folder: IsPackage takes that as a sign of a mere group, ReadPackage as an
// error.
const Kind* FindKind(const std::string& folder) {
  auto kind = std::find_if(std::begin(kKinds), std::end(kKinds),
                           [&](const Kind& kind) { return kind.folder == folder; });
  return kind == std::end(kKinds) ? nullptr : kind;
}

std::vector<fs::path> FoldersIn(const fs::path& folder) {
  std::vector<fs::path> folders;
  if (!fs::exists(folder)) return folders;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
    if (entry.is_directory()) folders.push_back(entry.path());
  }
  // The file system lists folders in no fixed order; sorting makes each run give the same one.
  std::sort(folders.begin(), folders.end());
  return folders;
}

void AddJobs(const Kind& kind, const fs::path& folder, std::vector<Job>& jobs) {
  std::string prefix = std::string(kind.folder) + "/";
  // Only the folders directly inside count as assets; what lies deeper belongs to them.
  if (kind.endings.empty()) {
    for (const fs::path& asset : FoldersIn(folder)) {
      jobs.push_back({asset, prefix + asset.filename().string(), kind.pack});
    }
    return;
  }
  for (const fs::path& file : FilesBelow(folder)) {
    std::string ending = file.extension();
    if (std::find(kind.endings.begin(), kind.endings.end(), ending) == kind.endings.end()) {
      // A stray file stops the packing instead of being left out in silence.
      throw ContentProblem(file, "\"" + ending + "\" is no file for the folder " + kind.folder);
    }
    // Folders below the kind stay part of the name, and only the last ending goes: "boats/red.png"
    // in "picture" becomes "picture/boats/red".
    std::string name = file.lexically_relative(folder).replace_extension().generic_string();
    jobs.push_back({file, prefix + name, kind.pack});
  }
}

Entries RunJobs(const std::vector<Job>& jobs) {
  std::vector<Entries> results(jobs.size());
  // Each job writes to its own place in `results`, which has its full size beforehand, so no lock
  // is needed and the order is that of the jobs, whichever ends first.
  ForEachInParallel(jobs.size(), [&](size_t i) { results[i] = jobs[i].pack(jobs[i]); });
  Entries all;
  for (Entries& entries : results) {
    std::move(entries.begin(), entries.end(), std::back_inserter(all));
  }
  return all;
}

// One folder named like a kind is enough. A group must therefore not hold a package called "text"
// or "sound", or it would itself be read as a package.
bool IsPackage(const fs::path& folder) {
  std::vector<fs::path> inside = FoldersIn(folder);
  return std::any_of(inside.begin(), inside.end(),
                     [](const fs::path& path) { return FindKind(path.filename()) != nullptr; });
}

// Only the file can say which assets a model becomes.
void ListModel(const Job& job, PackageSource& package) {
  // Runs the whole packing for the names and the template's text; the other bytes are dropped and
  // made again by `pack`.
  for (const ArchiveEntry& entry : job.pack(job)) {
    const std::string asset = entry.name.substr(0, entry.name.rfind('.'));
    package.assets.push_back(asset);
    // The template's text is kept under its bare name: "template/dinghy" gives "dinghy".
    if (asset.starts_with("template/"))
      package.models[asset.substr(asset.find('/') + 1)] = entry.bytes;
  }
}

PackageSource ReadPackage(const fs::path& folder, std::string name, bool ships) {
  std::vector<Job> jobs;
  for (const fs::path& inside : FoldersIn(folder)) {
    const Kind* kind = FindKind(inside.filename());
    if (!kind) throw ContentProblem(inside, "is no kind of asset");
    AddJobs(*kind, inside, jobs);
  }
  // Takes in every file below the folder, also one that lies beside the kinds and becomes no
  // asset.
  PackageSource package{name, ships, {}, FilesBelow(folder)};
  for (Job& job : jobs) {
    // Must be set before ListModel runs and before `pack` copies the jobs, or models would refer
    // to their pieces without the package's name.
    job.package = name;
    job.pack == PackModelFile ? ListModel(job, package) : package.assets.push_back(job.name);
  }
  package.pack = [jobs] { return RunJobs(jobs); };
  return package;
}

// A folder without assets groups packages: "cv/wenna".
void FindPackagesIn(const fs::path& folder, const std::string& prefix, bool ships,
                    std::vector<PackageSource>& packages) {
  for (const fs::path& inside : FoldersIn(folder)) {
    std::string name = prefix + inside.filename().string();
    if (IsPackage(inside)) {
      PackageSource package = ReadPackage(inside, name, ships);
      if (!package.assets.empty()) packages.push_back(std::move(package));
    } else {
      // The name grows with each level: "cv" passes on "cv/", and "wenna" in it becomes
      // "cv/wenna".
      FindPackagesIn(inside, name + "/", ships, packages);
    }
  }
}

// Each figure is a package of its own, for they are large: "figures/wenna" holds "wenna".
// Those that name the same "package" share it.
void FindFigures(const fs::path& folder, std::vector<PackageSource>& packages) {
  if (!fs::exists(folder)) return;
  // Each package starts with all plans among its files, so a changed plan counts for every figure.
  std::vector<fs::path> plans = FilesBelow(folder / "plans");
  std::map<std::string, PackageSource> found;
  for (const fs::path& file : FilesBelow(folder)) {
    // Settings lie directly in the folder; the plans and drawings below it are passed over.
    if (file.parent_path() != folder || file.extension() != ".json") continue;
    const std::string name = file.stem();
    const Json settings = ReadSourceJson(file);
    // Without a setting, the drawing and the package take the figure's own name.
    const std::string drawing = folder / "drawings" / settings["drawing"].ToText(name);
    const std::string packageName = "figures/" + settings["package"].ToText(name);
    PackageSource& package =
        found.try_emplace(packageName, PackageSource{packageName, false, {}, plans}).first->second;
    const Job job{file, "figure/" + name, PackFigureFile};
    package.assets.push_back(job.name);
    package.files.insert(package.files.end(), {file, drawing + ".svg", drawing + ".json"});
    package.pack = [job, files = package.files, others = package.pack] {
      // `others` is the package's `pack` from before this figure, empty for the first. With three
      // figures the third calls the second, which calls the first, so entries come in the order in
      // which the figures were found.
      Entries entries = others ? others() : Entries();
      // `files` was copied after this figure's own were added, and holds those of earlier figures
      // in the package too: a change to one of them also draws this figure anew.
      for (ArchiveEntry& entry : DrawnOnce(job.name, files, [&] { return job.pack(job); })) {
        entries.push_back(std::move(entry));
      }
      return entries;
    };
  }
  for (auto& [name, package] : found) packages.push_back(std::move(package));
}
}  // namespace

std::vector<PackageSource> FindPackages(const fs::path& content) {
  std::vector<PackageSource> packages;
  FindPackagesIn(content / "packages", "", false, packages);
  FindPackagesIn(content / "shipped", "", true, packages);
  FindFigures(content / "figures", packages);
  // Sorting brings equal names together, which adjacent_find needs. It finds, say, a "map" that
  // lies in both "packages" and "shipped".
  std::sort(packages.begin(), packages.end(),
            [](const PackageSource& a, const PackageSource& b) { return a.name < b.name; });
  auto same = std::adjacent_find(
      packages.begin(), packages.end(),
      [](const PackageSource& a, const PackageSource& b) { return a.name == b.name; });
  if (same != packages.end()) {
    throw ContentProblem(content, "there are two packages \"" + same->name + "\"");
  }
  return packages;
}

PackageSource FindResources(const fs::path& content) {
  PackageSource resources = ReadPackage(content / "resources", "resources", true);
  std::vector<fs::path> captions = FilesBelow(content / "captions");
  // Captions lie outside of the resources folder, so they are added by hand to the files that the
  // package depends on.
  resources.files.insert(resources.files.end(), captions.begin(), captions.end());
  // Wraps the earlier `pack`, copied before it is replaced. `content` is copied too, as this runs
  // after FindResources has returned, and the captions are read only then.
  resources.pack = [content, pack = resources.pack] {
    Entries entries = pack();
    CaptionTables captions = ReadCaptions(content);
    entries.push_back({"text/StaticData/LanguageClient.json", captions.client.Write()});
    entries.push_back({"text/StaticData/LanguageSystem.json", captions.system.Write()});
    return entries;
  };
  return resources;
}
