// Fills the master data's tables from 50 MB of enciphered files, beside the bare work on the same
// bytes: Base64, the cipher, and reading the records. Also tells how much memory the records take
// for each byte of their text.
#include <malloc.h>
#include <openssl/evp.h>

#include <algorithm>

#include "Figures.h"
#include "OwnFolder.h"
#include "Timing.h"
#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "core/files/LocalDatabase.h"
#include "engine/files/Files.h"
#include "engine/loop/FrameLoop.h"
#include "engine/packages/BuiltInContent.h"
#include "masterdata/MasterDataManager.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"

namespace {
// The size after enciphering and Base64, shared out evenly among the entries of kFiles.
constexpr size_t kEncipheredBytes = 50'000'000;

// A row as tables are written out: every column, most of them filled.
template <typename Record>
std::string Row(int id) {
  Record record;
  // Starts from the id, so the same id gives the same row in every run.
  int value = id * 31;
  for (const Field& field : Record::Info().Fields()) {
    // The pointer has no type of its own. The comparisons below decide which cast fits, and a
    // column of another type keeps its default.
    void* member = reinterpret_cast<char*>(&record) + field.offset;
    // Moves on with each column, filled or not, and stays below 10007, so the next product fits an
    // int. For id 1 the values begin 961, 9777.
    value = value * 31 % 10007;
    if (field.type == &kTypeOf<int>) *static_cast<int*>(member) = value;
    if (field.type == &kTypeOf<double>) *static_cast<double*>(member) = value / 1000.0;
    if (field.type == &kTypeOf<std::vector<int>>) {
      *static_cast<std::vector<int>*>(member) = {value, value + 1};
    }
    // Strings are filled where the value is odd, so some stay empty.
    if (field.type == &kTypeOf<std::string> && value % 2) {
      *static_cast<std::string*>(member) = "quay_" + std::to_string(value);
    }
    if (field.type == &kTypeOf<LanguageTable>) {
      *static_cast<LanguageTable*>(member) = {{"en", "The lantern keeper of the ninth bell"}};
    }
  }
  // Set after the loop, which may have written another number into the id as one of the columns.
  record.id = id;
  return WriteJson(record);
}

// Adds rows until the text has reached the wanted size, so it ends up to about one row above it.
// There is at least one row, even for a size of 0.
template <typename Record>
std::string Rows(size_t bytes) {
  std::string json = "[" + Row<Record>(1);
  for (int id = 2; json.size() < bytes; ++id) json += "," + Row<Record>(id);
  return json + "]";
}

// As in a table, the records stay until the next ones are there.
template <typename Record>
void Read(std::string json) {
  // Each record type has its own, since every instance of the template has its own static.
  static std::vector<Record> kept;
  std::vector<Record> records;
  ReadJson(std::move(json), records);
  kept = std::move(records);
}

// Plain function pointers hide the record type, so tables of different types fit into one array.
struct File {
  const char* name;
  std::string (*rows)(size_t bytes);
  void (*read)(std::string json);
};
template <typename Record>
constexpr File FileOf(const char* name) {
  return {name, Rows<Record>, Read<Record>};
}
constexpr File kFiles[] = {FileOf<CardInformation>("Card.json"),
                           FileOf<ItemInformation>("Item.json"),
                           FileOf<EquipmentInformation>("Equipment.json"),
                           FileOf<SkillInformation>("Skill.json"),
                           FileOf<SkillEffectInformation>("SkillEffect.json"),
                           FileOf<BuffInformation>("Buff.json")};

struct Written {
  size_t jsonBytes = 0;
  std::vector<std::string> enciphered;
  // Made before the constructor's body runs, which already needs its path.
  const OwnFolder folder;

  Written() {
    SetPersistentFolder(folder.path);
    // AES-256 in CBC mode takes a key of 32 bytes and a start vector of 16. Both must be set
    // before EncryptString below asks for them.
    BuiltInContent::SetSetting("cryptKey", std::string(32, '7'));
    BuiltInContent::SetSetting("cryptIV", std::string(16, '7'));
    for (const File& file : kFiles) {
      // Base64 turns 3 bytes into 4 characters, so the plain text is made a quarter smaller. With
      // six files: 50,000,000 / 6 = 8,333,333, and three quarters of that are 6,249,999 bytes of
      // JSON.
      std::string json = file.rows(kEncipheredBytes / std::size(kFiles) * 3 / 4);
      jsonBytes += json.size();
      enciphered.push_back(
          *DeEncode::EncryptString(json, DeEncode::cryptKey(), DeEncode::cryptIV()));
      WriteFile(LocalDatabase::dir() + file.name, enciphered.back());
    }
  }
};
// Builds the files at the first call and keeps them for the whole run. Benchmarks call it before
// their loop, so that this work is not timed.
const Written& Tables() {
  static const Written written;
  return written;
}

// Calls OpenSSL directly, as the measure for what deciphering costs by itself. The buffer has one
// block of 16 bytes to spare, and the final resize cuts off that and the padding.
std::string DecipherBare(const std::string& bytes) {
  EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
  std::string text(bytes.size() + 16, '\0');
  auto at = [](const std::string& s) { return reinterpret_cast<const unsigned char*>(s.data()); };
  auto* out = reinterpret_cast<unsigned char*>(text.data());
  int written = 0, rest = 0;
  EVP_DecryptInit_ex(context, EVP_aes_256_cbc(), nullptr, at(DeEncode::cryptKey()),
                     at(DeEncode::cryptIV()));
  EVP_DecryptUpdate(context, out, &written, at(bytes), static_cast<int>(bytes.size()));
  EVP_DecryptFinal_ex(context, out + written, &rest);
  EVP_CIPHER_CTX_free(context);
  text.resize(written + rest);
  return text;
}

// Takes the enciphered text from memory, so reading from the disk is not among the bare parts.
void DoBareParts() {
  for (size_t i = 0; i < std::size(kFiles); ++i) {
    kFiles[i].read(DecipherBare(FromBase64(Tables().enciphered[i])));
  }
}

// Setup is a routine that goes on as frames pass, so frames are stepped until it has ended. Needs
// the files and keys from Tables().
void FillTables() {
  RoutineHandle setup = StartRoutine(MasterDataManager::instance().Setup());
  while (setup.IsRunning()) FrameLoop::Step(0.02f);
}

// Both by turns, so that whatever else the machine does slows them alike.
void Setup(benchmark::State& state) {
  Tables();
  std::vector<double> bare, setup;
  for (auto _ : state) {
    bare.push_back(SecondsOf(DoBareParts));
    setup.push_back(SecondsOf(FillTables));
    // The time reported is that of FillTables alone; the bare parts count only for the ratio
    // below.
    state.SetIterationTime(setup.back());
  }
  if (!MasterDataManager::instance().IsSetup()) Fail(state, "The tables were not filled");
  // Compares medians, so a few disturbed rounds hardly matter. With 400 ms for the bare parts, the
  // limit for filling the tables is 600 ms.
  AtMost(state, "times the bare parts", Median(setup) / Median(bare), 1.5);
}
BENCHMARK(Setup)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(50);

void Memory(benchmark::State& state) {
  const Written& tables = Tables();
  double bytes = 0;
  for (auto _ : state) {
    // The singletons are reset before the first count, so that what FillTables builds shows up as
    // growth.
    ResetSingletons();
    malloc_trim(0);
    // glibc counts large blocks, which it maps one by one, in hblkhd and the rest in uordblks.
    // Long tables may lie in either, so both are added.
    size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
    FillTables();
    bytes = static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd - before);
  }
  // Divided by the size of the plain JSON, not by that of the enciphered files.
  AtMost(state, "bytes for each of text", bytes / static_cast<double>(tables.jsonBytes), 1.5);
}
// Once is enough, since this is about bytes and not about time.
BENCHMARK(Memory)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(1);

// Does not look through the others.
void FindingARecord(benchmark::State& state) {
  Tables();
  FillTables();
  const auto& cards = CardData::GetInstance();
  // The last record is the one a search from the front would reach latest.
  const int last = cards.GetTable()->back().id;
  for (auto _ : state) benchmark::DoNotOptimize(cards.Find(last));
  AtMost(state, 0.1);
}
BENCHMARK(FindingARecord)->Unit(benchmark::kMicrosecond);
}  // namespace

FIGURES_MAIN();
