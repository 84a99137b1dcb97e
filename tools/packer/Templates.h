// All templates as they are written. They are checked against the components that the program has:
// unknown components, fields, operations, paths and assets are found here and not by a player. A
// package holds them compiled, with all that they include.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/Template.h"

struct PackageSource;

class TemplateSources {
 public:
  TemplateSources(const std::filesystem::path& content, const std::vector<PackageSource>& packages);

  // Throws an error that names every problem with its file and line. What was sound before is read
  // again only when something in it has changed; `memory` is the file that keeps this.
  void Check(const std::vector<PackageSource>& packages, const std::filesystem::path& memory) const;
  // Has the package's templates compiled whenever it is packed, which a change to anything that
  // they include brings about. This object has to stay until then.
  void CompileIn(PackageSource& package) const;

 private:
  struct Source {
    Json json;
    std::filesystem::path file;
    std::string state;
    // The same file; for a model, those of its package.
    std::vector<std::filesystem::path> madeOf;
    // Met while it was read.
    std::vector<TemplateProblem> problems;
  };

  const Json* Find(const std::string& name) const;
  TemplateIncludes Includes() const {
    return [this](const std::string& name) { return Find(name); };
  }
  void AddIncluded(const Json& json, std::set<std::string>& included) const;

  std::filesystem::path content_;
  std::map<std::string, Source> templates_;  // by "package/name"
};
