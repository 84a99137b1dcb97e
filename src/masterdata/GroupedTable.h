// The frame of tables whose records belong together: the steps of a curve, the requirements of one
// refine type. Finds a group without a walk through the table.
#pragma once

#include <map>

#include "masterdata/Table.h"

template <typename Record, typename Key>
class GroupedTable : public Table<Record> {
 public:
  using typename Table<Record>::Records;

  GroupedTable(std::string_view word, Key (*keyOf)(const Record&))
      : Table<Record>(word), keyOf_(keyOf) {}

 protected:
  // In file order.
  std::vector<RecordPtr<Record>> GetGroup(const Key& key) const {
    std::vector<RecordPtr<Record>> found;
    auto table = this->GetTable();
    for (uint32_t index : IndicesOf(key)) found.emplace_back(table, &(*table)[index]);
    return found;
  }
  template <typename Test>
  RecordPtr<Record> FindInGroup(const Key& key, Test test) const {
    auto table = this->GetTable();
    for (uint32_t index : IndicesOf(key)) {
      if (test((*table)[index])) return {table, &(*table)[index]};
    }
    return nullptr;
  }

  void Loaded(Records& records) override {
    groups_.clear();
    for (size_t i = 0; i < records.size(); ++i) {
      groups_[keyOf_(records[i])].push_back(static_cast<uint32_t>(i));
    }
  }

 private:
  const std::vector<uint32_t>& IndicesOf(const Key& key) const {
    static const std::vector<uint32_t> none;
    auto found = groups_.find(key);
    return found == groups_.end() ? none : found->second;
  }

  Key (*keyOf_)(const Record&);
  std::map<Key, std::vector<uint32_t>> groups_;
};
