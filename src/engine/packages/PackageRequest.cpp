/*
 * Takes a package through up to three stages: a search on the device, a download, and the checking
 * and storing of what came. The constructor starts the first, and IsDone moves on when the running
 * stage has ended, so no new stage begins unless it is called. `work_` is valid while a job's
 * result is awaited, and `web_` is set once a download begins; together they tell the stage. Every
 * ending goes through Finish.
 */
#include "engine/packages/PackageRequest.h"

#include <chrono>
#include <filesystem>

#include "engine/Log.h"
#include "engine/packages/Package.h"
#include "engine/packages/PackageCache.h"

using Outcome = WebRequest::Outcome;

namespace {
bool IsWebAddress(const std::string& address) { return address.find("://") != address.npos; }

// Local files have no use for the query that keeps web caches from answering.
std::string WithoutQuery(const std::string& address) {
  return address.substr(0, address.find('?'));
}

// An unreadable file hashes to an empty string, which cannot equal the hash asked for here, so a
// missing file needs no test of its own in that case.
std::string CheckedFile(std::string file, const std::string& hash) {
  std::error_code error;
  bool isWanted = hash.empty() ? std::filesystem::exists(file, error)
                               : PackageCache::HashOfFile(file) == hash;
  return isWanted ? file : std::string();
}
}  // namespace

PackageRequest::PackageRequest(std::string name, std::string address, std::string hash)
    : name_(std::move(name)), address_(std::move(address)), hash_(std::move(hash)) {
  // The job gets copies and no `this`, since it runs beside the frame and must not touch the
  // request's members.
  work_ = BesideFrame::Do([name = name_, address = address_, hash = hash_] {
    if (!IsWebAddress(address)) return Found{.file = CheckedFile(WithoutQuery(address), hash)};
    return hash.empty() ? Found{} : Found{.file = PackageCache::Find(name, hash)};
  });
}

bool PackageRequest::IsDone() {
  if (outcome_ != Outcome::InProgress) return true;
  if (work_.valid()) {
    if (work_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
      // get() leaves `work_` invalid, so the next call looks at `web_`, unless TakeFound has
      // finished the request.
      TakeFound(work_.get());
    }
  } else if (web_->IsDone()) {
    TakeAnswer();
  }
  return outcome_ != Outcome::InProgress;
}

float PackageRequest::Progress() const {
  if (outcome_ == Outcome::Success) return 1;
  return web_ ? web_->Progress() : 0;
}

void PackageRequest::TakeFound(Found found) {
  if (!found.problem.empty()) LogWarning(found.problem);
  if (!found.file.empty()) {
    package_ = Package::OpenFile(name_, found.file);
    return Finish(Outcome::Success, "");
  }
  if (!found.bytes.empty()) {
    package_ = Package::OpenBytes(name_, std::move(found.bytes));
    return Finish(Outcome::Success, "");
  }
  // `web_` is set only further down, so here a download has already been checked and gave nothing
  // to open. Without this line the package would be fetched over and over.
  if (web_) return Finish(Outcome::Success, "");  // it came, and is damaged
  if (!IsWebAddress(address_)) {
    return Finish(Outcome::ConnectionError, "No such package beside the program");
  }
  web_ = WebRequest::Get(address_);
  web_->Send();
}

void PackageRequest::TakeAnswer() {
  if (!web_->Succeeded()) return Finish(web_->GetOutcome(), web_->Error());
  work_ = BesideFrame::Do([name = name_, hash = hash_, bytes = web_->TakeBody()]() mutable {
    return Keep(name, hash, std::move(bytes));
  });
}

PackageRequest::Found PackageRequest::Keep(const std::string& name, const std::string& hash,
                                           std::string bytes) {
  if (hash.empty()) return {.bytes = std::move(bytes)};
  if (PackageCache::HashOf(bytes) != hash) {
    return {.problem = "The package " + name + " came damaged"};
  }
  std::string file = PackageCache::Store(name, hash, bytes);
  if (!file.empty()) return {.file = std::move(file)};
  // A full disk is no reason not to play.
  return {.bytes = std::move(bytes),
          .problem = "Cannot keep the package " + name + " on this device"};
}

void PackageRequest::Finish(Outcome outcome, std::string error) {
  outcome_ = outcome;
  error_ = std::move(error);
  running_.reset();
}
