// Brings one package: from the device's cache, from beside the program, or from the content server,
// in which case it is kept for the next time. It runs beside the frame; ask IsDone once per frame.
#pragma once

#include <future>
#include <memory>
#include <optional>
#include <string>

#include "engine/loop/BesideFrame.h"
#include "engine/web/WebRequest.h"

class Package;

class PackageRequest {
 public:
  // An address without a protocol is a file of this device. Without a hash (the manifest has none)
  // the package is neither checked nor kept.
  PackageRequest(std::string name, std::string address, std::string hash = {});

  bool IsDone();
  float Progress() const;
  // How the transfer ended. A package that came but is damaged ends as a success without a package.
  WebRequest::Outcome GetOutcome() const { return outcome_; }
  const std::string& Error() const { return error_; }
  const std::string& Address() const { return address_; }
  const std::shared_ptr<Package>& GetPackage() const { return package_; }

 private:
  // What was found or kept: a file to open, or the bytes where there is no file.
  struct Found {
    std::string file;
    std::string bytes;
    std::string problem;
  };

  static Found Keep(const std::string& name, const std::string& hash, std::string bytes);
  void TakeFound(Found found);
  void TakeAnswer();
  void Finish(WebRequest::Outcome outcome, std::string error);

  std::string name_;
  std::string address_;
  std::string hash_;
  std::future<Found> work_;
  std::optional<WebRequest> web_;
  WebRequest::Outcome outcome_ = WebRequest::Outcome::InProgress;
  std::string error_;
  std::shared_ptr<Package> package_;
  std::optional<BesideFrame> running_{std::in_place};
};
