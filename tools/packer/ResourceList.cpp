/*
 * Builds the rows of the catalogue and hangs them on the package "workshop" as one more entry.
 * Figures come from the card table, the other rows from the packages' asset lists, matched against
 * kRules. The rows are made at once, while the entry is added only when the package's pack
 * function is called, so the asset lists have to be complete before AddResourceList runs.
 */
#include "ResourceList.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "SourceFiles.h"
#include "masterdata/items/ResourceListData.h"

namespace fs = std::filesystem;

namespace {
using Rows = std::vector<ResourceListInformation>;

// The assets of one kind, in the packages whose names begin so, belong to a category.
struct Rule {
  // An empty package prefix fits each package, as for sounds.
  std::string_view package, kind, category;
};
constexpr Rule kRules[] = {
    {"models", "template/", "Model"},      {"weapons", "template/", "WeaponModel"},
    {"cardimage", "picture/", "CharCG"},   {"effects", "template/", "Effects"},
    {"fx", "effect/", "Effects"},          {"", "sound/", "Audio"},
    {"places", "template/", "Background"}, {"event_en", "text/", "Event"},
};

void Add(Rows& rows, std::string_view category, std::string package, std::string asset,
         std::string note) {
  // Numbers run from 1: the first row is added while rows is empty.
  rows.push_back({static_cast<int>(rows.size()) + 1, std::string(category), std::move(package),
                  std::move(asset), std::move(note)});
}

void AddAssets(Rows& rows, const PackageSource& package, const Rule& rule) {
  if (!package.name.starts_with(rule.package)) return;
  // Stories are asked for without their language.
  const std::string name = rule.category == "Event" ? "event" : package.name;
  for (const std::string& asset : package.assets) {
    if (!asset.starts_with(rule.kind)) continue;
    // "picture/quay-far" under the kind "picture/" is listed as "quay-far".
    const std::string own = asset.substr(rule.kind.size());
    Add(rows, rule.category, name, own, rule.category == "Audio" ? "sound" : own);
  }
}

// A figure is shown by its card. The Captain's belongs to an account, which the viewer has not.
void AddFigures(Rows& rows, const Json& cards) {
  for (const Json& card : cards.Items()) {
    const std::string package = card["tachieSpineBundle"].ToText();
    if (package.empty() || card["isMain"] == true) continue;
    Add(rows, "CharSpine", package, std::to_string(card["id"].ToInt()),
        card["name"]["en"].ToText());
  }
}
}  // namespace

void AddResourceList(const fs::path& content, std::vector<PackageSource>& packages) {
  const auto workshop = std::ranges::find(packages, "workshop", &PackageSource::name);
  if (workshop == packages.end()) return;
  const fs::path cards = content / "tables" / "Card.json";
  Rows rows;
  AddFigures(rows, ReadSourceJson(cards));
  std::vector<fs::path> files = {cards};
  for (const PackageSource& package : packages) {
    const size_t before = rows.size();
    for (const Rule& rule : kRules) AddAssets(rows, package, rule);
    // A package that gave rows counts as a source of the list, so a change in its files packs the
    // workshop anew.
    if (rows.size() > before) files.insert(files.end(), package.files.begin(), package.files.end());
  }
  // Added after the loop, since that reads the files of the workshop's package too.
  workshop->files.insert(workshop->files.end(), files.begin(), files.end());
  workshop->assets.push_back("text/ResourceList");
  // The former function and the finished list are held by value, as the rows are gone when this is
  // called.
  workshop->pack = [pack = workshop->pack, list = WriteJson(rows)] {
    std::vector<ArchiveEntry> entries = pack();
    entries.push_back({"text/ResourceList.json", list});
    return entries;
  };
}
