/*
 * Keeps all records in memory and writes their changes to one SQLite table. Opening loads the
 * whole table; after that, reads come from memory alone. Transact holds the mutex while the work
 * runs, Edit notes what each record was before, and Write compares against those notes or Undo
 * restores them. Edit and All take no lock themselves, so they belong inside the work given to
 * Transact.
 */
#include "localserver/Store.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <vector>

Store::Store(std::string file) : file_(std::move(file)), database_(nullptr, sqlite3_close) {
  // Made here, so that only its owner can read it.
  if (!file_.empty()) close(open(file_.c_str(), O_CREAT | O_RDONLY, 0600));
  sqlite3* opened = nullptr;
  const int result = sqlite3_open(file_.empty() ? ":memory:" : file_.c_str(), &opened);
  // SQLite usually hands out a connection even when opening fails. It is owned before the check,
  // so that it is closed when Fail throws.
  database_.reset(opened);
  if (result != SQLITE_OK) Fail(sqlite3_errstr(result));
  Load();
}

Store::~Store() = default;

void Store::Load() {
  // Each server has all records in memory, so two would undo each other's work. The lock stays; one
  // that has just been told to end may still hold it.
  constexpr int kPatience = 1000;
  sqlite3_busy_timeout(database_.get(), kPatience);
  Run("PRAGMA locking_mode = EXCLUSIVE");
  // Called without Run, so that a busy file gets its own message. In exclusive locking mode the
  // lock taken here outlasts the COMMIT below.
  if (sqlite3_exec(database_.get(), "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr) == SQLITE_BUSY) {
    Fail("another server is using them");
  }
  sqlite3_exec(database_.get(), "COMMIT", nullptr, nullptr, nullptr);
  // A sound database answers with the single row "ok". This comes before the table is created, so
  // a damaged file is refused before that write.
  Run("PRAGMA quick_check", {}, [this](const auto& row) {
    if (row[0] != "ok") Fail(row[0]);
  });
  Run("PRAGMA synchronous = FULL");
  Run("CREATE TABLE IF NOT EXISTS records ("
      "collection TEXT NOT NULL, key TEXT NOT NULL, json TEXT NOT NULL, "
      "PRIMARY KEY (collection, key))");
  Run("SELECT collection, key, json FROM records", {}, [this](const auto& row) {
    std::string error;
    collections_[row[0]][row[1]] = Json::Parse(row[2], &error);
    if (!error.empty()) Fail("the record " + row[0] + "/" + row[1] + " cannot be read");
  });
}

void Store::Transact(const std::function<void()>& work) {
  const std::lock_guard lock(mutex_);
  try {
    work();
    Write();
  } catch (...) {
    Undo();
    throw;
  }
  // Edit puts a null record in memory for a new key. Those still null after the write are dropped
  // here, and the exchange leaves `before_` empty for the next transaction.
  for (const auto& [place, before] : std::exchange(before_, {})) {
    Collection& records = collections_[place.first];
    if (records[place.second].IsNull()) records.erase(place.second);
  }
}

Json& Store::Edit(const std::string& collection, const std::string& key) {
  Json& record = collections_[collection][key];
  // Only the first Edit of a record is noted, so after several edits Undo still returns to the
  // state before the transaction. The reference stays good while other records are added, because
  // map entries do not move.
  before_.try_emplace({collection, key}, record);
  return record;
}

void Store::Write() {
  bool hasBegun = false;
  for (const auto& [place, before] : before_) {
    const auto& [collection, key] = place;
    const Json& record = collections_[collection][key];
    if (record == before) continue;
    // BEGIN waits for the first real difference, so a transaction that changed nothing runs no
    // SQL.
    if (!std::exchange(hasBegun, true)) Run("BEGIN IMMEDIATE");
    if (record.IsNull()) {
      Run("DELETE FROM records WHERE collection = ? AND key = ?", {collection, key});
    } else {
      Run("REPLACE INTO records VALUES (?, ?, ?)", {collection, key, record.Write()});
    }
  }
  if (hasBegun) Run("COMMIT");
}

void Store::Undo() {
  // Autocommit is off only while a BEGIN is open, as when a write fails halfway. Run is not used,
  // because its exception would replace the one being passed on.
  if (!sqlite3_get_autocommit(database_.get())) {
    sqlite3_exec(database_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
  }
  for (auto& [place, before] : std::exchange(before_, {})) {
    Collection& records = collections_[place.first];
    if (before.IsNull()) {
      records.erase(place.second);
    } else {
      records[place.second] = std::move(before);
    }
  }
}

void Store::Run(const char* sql, std::initializer_list<std::string_view> values,
                const std::function<void(const std::vector<std::string>&)>& row) {
  sqlite3_stmt* statement = nullptr;
  int result = sqlite3_prepare_v2(database_.get(), sql, -1, &statement, nullptr);
  // Finalizes the statement on every way out, also when Fail or `row` throws.
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(statement, sqlite3_finalize);
  int place = 0;
  for (std::string_view value : values) {
    if (result != SQLITE_OK) break;
    // SQLITE_STATIC makes no copy, so the values must live until Run returns. Places count from 1.
    result = sqlite3_bind_text64(statement, ++place, value.data(), value.size(), SQLITE_STATIC,
                                 SQLITE_UTF8);
  }
  if (result != SQLITE_OK) Fail(sqlite3_errmsg(database_.get()));
  while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
    std::vector<std::string> columns;
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
      columns.emplace_back(text ? text : "");
    }
    if (row) row(columns);
  }
  if (result != SQLITE_DONE) Fail(sqlite3_errmsg(database_.get()));
}

void Store::Fail(const std::string& reason) const {
  throw Failure("The accounts in " + (file_.empty() ? "memory" : file_) +
                " cannot be used: " + reason);
}
