/*
 * Turns a folder of content into what a server hands out and what the program brings along, or
 * draws one figure's animations as a picture. Pack gathers the package sources, checks and
 * compiles the templates, and then writes packages, resources, tables, configuration, downloads
 * and the local server's answers. A count of what was packed anew runs through these steps and
 * decides whether a summary is printed. Failures travel up as exceptions to main, which turns them
 * into a message and an exit status.
 */
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <string>

#include "ChangeMemory.h"
#include "Drawn.h"
#include "PackageSource.h"
#include "PackedPackages.h"
#include "Parallel.h"
#include "Pictures.h"
#include "RemoteConfiguration.h"
#include "ResourceList.h"
#include "Scripts.h"
#include "SourceFiles.h"
#include "SuppliedSettings.h"
#include "Tables.h"
#include "Templates.h"
#include "engine/packages/BuiltInContent.h"
#include "figures/FigureSheet.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* kHelp =
    "packer CONTENT SETTINGS OUT [--for-players]\n"
    "Turns the folder CONTENT, which people edit, into OUT/served, which a content server hands\n"
    "out, and OUT/builtin, which the program brings along. The file SETTINGS holds the keys of\n"
    "one's own builds and is made when it is missing. Players get no workshop.\n"
    "\n"
    "packer --look FIGURE PICTURE [ANIMATION ...]\n"
    "Draws how a figure, a file of CONTENT/figures, moves: a row for each animation.\n";

// DrawnOnce deals in lists of archive entries, so the picture is wrapped as the only entry and its
// bytes are taken out again.
std::string Download(const fs::path& drawing) {
  const auto draw = [&] {
    return std::vector<ArchiveEntry>{{"download", DrawPicture(drawing).EncodePng()}};
  };
  return DrawnOnce("download", {drawing}, draw).front().bytes;
}

void Pack(const fs::path& content, const fs::path& settingsFile, const fs::path& out) {
  auto start = std::chrono::steady_clock::now();
  Json settings = SupplySettings(content / "settings.json", settingsFile);
  WriteResult(out / "builtin" / "settings.json", settings.WritePretty());
  BuiltInContent::SetFolder(out / "builtin");

  std::vector<PackageSource> sources = FindPackages(content);
  AddResourceList(content, sources);
  const TemplateSources templates(content, sources);
  ChangeMemory memory(out / "results.json");
  // What a template names may be missing after a change to anything, the components included.
  std::vector<fs::path> named = {fs::read_symlink("/proc/self/exe")};
  for (const PackageSource& source : sources) {
    // The running program, which /proc/self/exe links to on Linux, already heads the list, so the
    // check depends on it as well as on the packages' files.
    named.insert(named.end(), source.files.begin(), source.files.end());
  }
  memory.Check("templates", named, [&] {
    templates.Check(sources, out / "templates.json");
    CheckScripts(sources);
  });

  // Has to come before Pack, which takes the sources as they are by then; the resources below
  // follow the same order.
  for (PackageSource& source : sources) templates.CompileIn(source);
  PackedPackages packages(out / "served", out / "builtin", out / "packages.json");
  int packed = packages.Pack(sources);

  PackageSource resources = FindResources(content);
  templates.CompileIn(resources);
  packed += memory.Update(out / "builtin" / "resources", resources.files,
                          [&] { return WriteArchive(resources.pack()); });

  std::vector<fs::path> tables = TableFiles(content);
  // PackTables is not handed the settings file, but it counts among the tables' inputs here.
  tables.push_back(settingsFile);
  packed += memory.Update(out / "served" / "table" / "clientData.zip", tables,
                          [&] { return PackTables(content); });
  RemoteConfiguration configuration = PackConfiguration(content / "config.json");
  fs::path configurationFile = out / "served" / "config" / configuration.name;
  WriteResult(configurationFile, configuration.content);
  // The name comes with the configuration, so an earlier one may lie beside it under another name.
  // Paths are compared as spelled, which is why the search starts from the new file's own parent.
  for (const fs::path& file : FilesBelow(configurationFile.parent_path())) {
    if (file != configurationFile) fs::remove(file);  // of another version or another key
  }

  std::vector<fs::path> downloads = FilesBelow(content / "downloads");
  for (const fs::path& drawing : downloads) {
    // Folders below downloads are kept: downloads/a/b with any extension becomes served/a/b.png.
    // Two drawings in one folder therefore need names that differ in more than the extension.
    fs::path picture = out / "served" / drawing.lexically_relative(content / "downloads");
    packed += memory.Update(picture.replace_extension(".png"), {drawing},
                            [&] { return Download(drawing); });
  }

  // For the local server, which reads the tables as they are, and every file of this folder.
  for (const fs::path& file : FilesBelow(out / "answers/account/seasoned")) {
    // The path below OUT is the same as below CONTENT here, so a copy whose source is gone can be
    // told by looking there.
    if (!fs::exists(content / file.lexically_relative(out))) fs::remove(file);
  }
  // Tables go second, so one of them replaces an answer that has the same path below
  // answers/tables.
  for (const auto& [from, to] : {std::pair("answers", "answers"), {"tables", "answers/tables"}}) {
    const std::vector<fs::path> files = FilesBelow(content / from);
    // The function refers to locals of this loop, so all its calls must be over before
    // ForEachInParallel returns. Each call writes a file of its own. The pairs' names are captured
    // explicitly because some compilers don't let a lambda take structured bindings by default.
    ForEachInParallel(files.size(), [&, &from = from, &to = to](size_t i) {
      WriteResult(out / to / files[i].lexically_relative(content / from),
                  ReadSourceJson(files[i]).Write());
    });
  }

  std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
  // Nothing is printed when nothing was packed anew. The 2 stands for the archives of resources
  // and tables: 10 packages and 3 downloads make 15 parts. The configuration and the local
  // server's files are not counted.
  if (packed) {
    std::printf("Packed %d of %zu parts of the content in %.1f s\n", packed,
                sources.size() + downloads.size() + 2, seconds.count());
  }
}
}  // namespace

int main(int count, char** arguments) {
  bool isLook = count > 3 && std::string(arguments[1]) == "--look";
  const bool isForPlayers = count == 5 && std::string(arguments[4]) == "--for-players";
  // Pack has no parameter for this, so it must be set before Pack starts.
  if (isForPlayers) LeaveOutDevelopersContent();
  if (count != 4 && !isLook && !isForPlayers) {
    std::fputs(kHelp, count == 2 && std::string(arguments[1]) == "--help" ? stdout : stderr);
    return count == 2 ? 0 : 2;
  }
  try {
    if (isLook) {
      PackedFigure figure = PackFigure(arguments[2]);
      // With no names after PICTURE the range is empty, which selects all of the figure's
      // animations.
      FigureSheetOptions options{.animations = {arguments + 4, arguments + count}};
      WriteResult(arguments[3], DrawFigureSheet(figure, options).EncodePng());
    } else {
      Pack(arguments[1], arguments[2], arguments[3]);
    }
    return 0;
  } catch (const std::exception& problem) {
    // Status 1 means that the work failed, while 2 above stands for arguments that don't fit.
    std::fprintf(stderr, "%s\n", problem.what());
    return 1;
  }
}
