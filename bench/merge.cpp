// Takes the reply of a large account, 5 MB with 2,000 cards and 5,000 pieces of equipment, into
// ClientData, beside reading nothing but its records: the reply as the transport hands it over, and
// with its cipher, as it comes from the network.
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
#include "engine/values/Json.h"
#include "masterdata/MasterDataManager.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"

namespace {
// Builds one large reply and times three ways of taking it in: reading its two record lists alone,
// merging the plain reply, and merging it after deciphering and decoding. Large() makes the
// Account once, and the three timed functions draw their input from it. MergeLargeAccount runs
// them in turn and compares medians, so the result is a ratio to plain reading more than a time.
constexpr int kCards = 2000, kPieces = 5000;
constexpr size_t kBytes = 5'000'000;

// The game's own tables, so that what follows a merge has its work to do.
void FillTables() {
  const OwnFolder folder;
  SetPersistentFolder(folder.path);
  LocalDatabase::ExtractZipFile(BuiltInContent::Folder() + "/../served/table/clientData.zip", "",
                                LocalDatabase::dir());
  // Setup is a routine that runs across frames, so the loop is stepped until it has ended.
  // MakeReply reads the tables right afterwards.
  RoutineHandle setup = StartRoutine(MasterDataManager::instance().Setup());
  while (setup.IsRunning()) FrameLoop::Step(0.02f);
}

template <typename Record>
void Fill(Record& record, const std::string& assetID, int id, size_t bytes) {
  record.assetID = assetID;
  record.id = id;
  record.rare = 3;
  // Adds one attribute and one reference at a time until the written record reaches the wanted
  // size, so it can exceed that by at most one such pair. The record is written out anew at each
  // check, which is slow but happens only while the account is built.
  for (int i = 0; WriteJson(record).size() < bytes; ++i) {
    record.attribute["refine@" + std::to_string(i)] = i;
    record.reference["slot@" + std::to_string(i)] = "asset-" + std::to_string(i);
  }
}

std::string MakeReply() {
  RecordList<Card> cards;
  RecordMap<Asset> pieces;
  // 5,000,000 / 7,000 gives 714, less 20 is 694 bytes for a record. The rest is room for the
  // commas and keys around the records.
  size_t each = kBytes / (kCards + kPieces) - 20;
  std::vector<int> cardIDs;
  for (const CardInformation& card : *CardData::GetInstance().GetTable()) {
    if (card.potentialType > 0) cardIDs.push_back(card.id);  // opponents have none
  }
  auto pieceTable = EquipmentData::GetInstance().GetTable();
  for (int i = 0; i < kCards; ++i) {
    cards.push_back(std::make_shared<Card>());
    // Table IDs repeat once the list is used up, while the assetIDs stay unique. cardIDs must not
    // be empty, or the remainder would divide by zero.
    Fill(*cards.back(), "card-" + std::to_string(i), cardIDs[i % cardIDs.size()], each);
  }
  for (int i = 0; i < kPieces; ++i) {
    std::string assetID = "asset-" + std::to_string(i);
    pieces[assetID] = std::make_shared<Asset>();
    Fill(*pieces[assetID], assetID, (*pieceTable)[i % pieceTable->size()].id, each);
  }
  return "{\"errorCode\":0,\"userdata\":{\"UID\":\"U1\"},\"card\":" + WriteJson(cards) +
         ",\"asset\":" + WriteJson(pieces) + "}";
}

struct Account {
  Account() {
    // The tables come first because MakeReply picks its IDs from them. The two lists are then cut
    // from the parsed reply, so that ReadRecords reads the same records that a merge gets.
    FillTables();
    reply = MakeReply();
    Json all = Json::Parse(reply);
    cards = all["card"].Write();
    pieces = all["asset"].Write();
    // Wraps the reply from the inside out: Base64 under "output", that object enciphered, the
    // outcome under "result". MergeAnswer undoes these layers in reverse.
    std::string payload = Json::Object({{"output", ToBase64(reply)}}).Write();
    answer = Json::Object({{"result", DeEncode::EncryptFast(payload, key)}}).Write();
  }
  std::string reply, cards, pieces;
  std::string key = "0123456789abcdefghijklmnopqrstuv", answer;
};
const Account& Large() {
  static const Account account;
  return account;
}

void ReadRecords() {
  // The records of one round live until the next round moves its own over them, so letting go of
  // the old ones is part of the measured reading.
  static RecordList<Card> keptCards;
  static RecordMap<Asset> keptPieces;
  RecordList<Card> cards;
  RecordMap<Asset> pieces;
  ReadJson(Large().cards, cards);
  ReadJson(Large().pieces, pieces);
  keptCards = std::move(cards);
  keptPieces = std::move(pieces);
}

// Takes the text by value because the response keeps it. MergeReply therefore pays for a copy of
// the 5 MB, while MergeAnswer hands over the text it has just decoded.
void Merge(std::string reply) {
  ServerResponseObject response;
  response.IsFailed = false;
  response.Result = std::move(reply);
  ServerAPI::ProcessUpdateUserData(response, false, {});
}
void MergeReply() { Merge(Large().reply); }
// Serves both layers of an answer: the outer one fills only result, the inner one only output.
struct Envelope {
  std::string result, output;
  FIELDS(Envelope, void, result, output)
};
void MergeAnswer() {
  Envelope envelope, payload;
  ReadJson(Large().answer, envelope);
  ReadJson(DeEncode::DecryptFast(envelope.result, Large().key), payload);
  Merge(FromBase64(payload.output));
}

// All by turns, so that whatever else the machine does slows them alike.
void MergeLargeAccount(benchmark::State& state) {
  // Builds the account before the first round, which would otherwise carry that cost in its
  // reading time.
  Large();
  std::vector<double> reading, merging, deciphering;
  for (auto _ : state) {
    reading.push_back(SecondsOf(ReadRecords));
    merging.push_back(SecondsOf(MergeReply));
    deciphering.push_back(SecondsOf(MergeAnswer));
    state.SetIterationTime(merging.back());
  }
  if (ClientData::instance().myCards.size() != kCards) Fail(state, "Nothing was merged");
  // The limit is on the ratio: a merge of 30 ms beside a reading of 20 ms gives 1.5 and stays
  // below 2. The ratio with the cipher is only reported.
  AtMost(state, "times reading", Median(merging) / Median(reading), 2);
  state.counters["times reading, with the cipher"] = Median(deciphering) / Median(reading);
}
BENCHMARK(MergeLargeAccount)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(50);
}  // namespace

FIGURES_MAIN();
