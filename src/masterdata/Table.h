// The frame that every master-data table stands in: one process-wide table for each class, filled
// from one JSON file and searched by id or key.
//
//   struct BuffInformation : SerialDataInfo {
//     int overlay = 0;
//     FIELDS(BuffInformation, SerialDataInfo, overlay)
//   };
//   class BuffData : public Table<BuffInformation> {
//    public:
//     static BuffData& GetInstance() { return Singleton<BuffData>(); }
//     BuffData() : Table("Buff") {}
//   };
//
// and in the source file REGISTER_TABLE(BuffData, "Buff.json"). Records are top-level types, so
// that others can name them by forward declaration.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Fields.h"

// A record as a lookup answers it: immutable, and kept alive by whoever holds it, also when its
// table is filled anew meanwhile.
template <typename Information>
using RecordPtr = std::shared_ptr<const Information>;

template <typename Record>
class Table {
 public:
  using Information = Record;
  using Records = std::vector<Record>;

  // The word that stands in the warning about a missing record: "Missing Buff Information: ".
  explicit Table(std::string_view word) : word_(word) {}
  virtual ~Table() = default;

  // Replaces all records by those of a JSON array; an empty text empties the table. False, with the
  // reason in the log, when the text cannot be read: the records are then as before.
  virtual bool SetDataInfo(std::string json) {
    auto records = std::make_shared<Records>();
    std::string problems;
    if (!json.empty() && !ReadJson(std::move(json), *records, &problems)) {
      LogError("The " + word_ + " table cannot be read: " + problems);
      return false;
    }
    Loaded(*records);
    if constexpr (requires(const Record& record) { record.id; }) {
      byID_.clear();
      byID_.reserve(records->size());
      for (size_t i = 0; i < records->size(); ++i) {
        byID_.emplace((*records)[i].id, static_cast<uint32_t>(i));
      }
    }
    table_ = std::move(records);
    return true;
  }

  // The records in file order. Keep the pointer while walking: a lookup on the way may fill the
  // table anew.
  std::shared_ptr<const Records> GetTable() const { return table_; }

  // The first record of that id in file order; a miss is logged.
  RecordPtr<Record> GetDataInfo(int id) const {
    RecordPtr<Record> found = Find(id);
    if (!found) LogWarning("Missing " + word_ + " Information: " + std::to_string(id));
    return found;
  }

  // The same without a word about a miss.
  RecordPtr<Record> Find(int id) const {
    auto found = byID_.find(id);
    return found == byID_.end() ? nullptr : At(found->second);
  }
  // Those of all these ids, in file order and each once.
  std::vector<RecordPtr<Record>> FindByIDs(const std::vector<int>& ids) const {
    std::set<uint32_t> places;
    for (int id : ids) {
      if (auto found = byID_.find(id); found != byID_.end()) places.insert(found->second);
    }
    std::vector<RecordPtr<Record>> found;
    for (uint32_t place : places) found.push_back(At(place));
    return found;
  }
  template <typename Test>
  RecordPtr<Record> FindFirst(Test test) const {
    for (size_t i = 0; i < table_->size(); ++i) {
      if (test((*table_)[i])) return At(i);
    }
    return nullptr;
  }
  template <typename Test>
  std::vector<RecordPtr<Record>> FindAll(Test test) const {
    std::vector<RecordPtr<Record>> found;
    auto table = table_;
    for (size_t i = 0; i < table->size(); ++i) {
      if (test((*table)[i])) found.push_back(RecordPtr<Record>(table, &(*table)[i]));
    }
    return found;
  }

 protected:
  // For tables that sort, link or complete their records before anyone sees them.
  virtual void Loaded(Records& records) {}

 private:
  RecordPtr<Record> At(size_t index) const { return {table_, &(*table_)[index]}; }

  std::string word_;
  std::shared_ptr<const Records> table_ = std::make_shared<Records>();
  std::unordered_map<int, uint32_t> byID_;
};

// Which table a file of the archive fills. The loader's own list says in which order.
struct TableFile {
  TableFile(std::string_view file, std::function<bool(std::string json)> fill);
  // False when the text cannot be read, true also for a file that no table wants.
  static bool Fill(std::string_view file, std::string json);
};

#define REGISTER_TABLE(Data, file)                          \
  [[maybe_unused]] static const TableFile registered##Data( \
      file, [](std::string json) { return Data::GetInstance().SetDataInfo(std::move(json)); })
