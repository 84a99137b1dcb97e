// Reads 50 MB of records with 170 members each, beside simdjson's bare parse of the same bytes.
#include <simdjson.h>

#include "Figures.h"
#include "Timing.h"
#include "engine/values/Fields.h"

namespace {

// Compares ReadJson with simdjson on one text, made of a single filled Card repeated to 50 MB.
// ReadRecords copies that text, then times Parse and Read in turn and judges the ratio of their
// medians. TEN pastes the digits 0 to 9 onto a name, so that 17 groups make up the 170 members,
// both where they are declared and where FIELDS lists them.
#define TEN(name) \
  name##0, name##1, name##2, name##3, name##4, name##5, name##6, name##7, name##8, name##9

struct Card {
  int TEN(number), TEN(price), TEN(effect), TEN(level), TEN(skill), TEN(order), TEN(growth);
  double TEN(rate), TEN(power), TEN(speed);
  std::string TEN(text), TEN(info), TEN(picture);
  std::vector<int> TEN(list);
  int64_t TEN(date);
  bool TEN(flag), TEN(shown);

  FIELDS(Card, void, TEN(number), TEN(price), TEN(effect), TEN(level), TEN(skill), TEN(order),
         TEN(growth), TEN(rate), TEN(power), TEN(speed), TEN(text), TEN(info), TEN(picture),
         TEN(list), TEN(date), TEN(flag), TEN(shown))
};

void Fill(Card& card) {
  int value = 7;
  for (const Field& field : Card::Info().Fields()) {
    void* member = reinterpret_cast<char*>(&card) + field.offset;
    // Gives a fixed but uneven run of numbers, 217, 6727, 8397 and so on, so their lengths in the
    // text vary. The product stays far below the limit of an int.
    value = value * 31 % 10007;
    if (field.type->kind == ValueKind::Int) *static_cast<int*>(member) = value;
    // Most of these need more than 32 bits: 5,000 becomes 5,000,015,000.
    if (field.type->kind == ValueKind::Long) *static_cast<int64_t*>(member) = value * 1000003LL;
    if (field.type->kind == ValueKind::Double) *static_cast<double*>(member) = value / 1000.0;
    if (field.type->kind == ValueKind::Text) {
      *static_cast<std::string*>(member) = "lantern quay " + std::to_string(value);
    }
    // Within Card, the lists are what this kind stands for, and the cast relies on that. Another
    // member type of this kind would need its own branch.
    if (field.type->kind == ValueKind::Other) {
      *static_cast<std::vector<int>*>(member) = {value, value + 1};
    }
  }
}

const std::string& Text() {
  static const std::string text = [] {
    Card card{};
    Fill(card);
    std::string record = WriteJson(card), all = "[" + record;
    while (all.size() < 50'000'000) all += "," + record;
    return all + "]";
  }();
  return text;
}

void Parse() {
  // The parser is kept so that it can reuse its buffers, and simdjson wants padding behind its
  // input. Both are made in the first call, and the median keeps that one slow sample from
  // counting.
  static simdjson::dom::parser parser;
  static const simdjson::padded_string text(Text());
  benchmark::DoNotOptimize(parser.parse(text).error());
}

std::vector<Card> cards;
std::string text;
void Read() {
  // Moves the text away, so it has to be filled again before each call.
  if (!ReadJson(std::move(text), cards)) std::abort();
}

// Both by turns, so that whatever else the machine does slows them alike.
void ReadRecords(benchmark::State& state) {
  std::vector<double> parsing, reading;
  for (auto _ : state) {
    text.reserve(Text().size() + 64);
    text = Text();
    parsing.push_back(SecondsOf(Parse));
    reading.push_back(SecondsOf(Read));
    state.SetIterationTime(reading.back());
    // Destroys the records outside both timed calls, so that the next reading starts with an empty
    // list.
    cards = {};
  }
  AtMost(state, "times the bare parse", Median(reading) / Median(parsing), 2);
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);

}  // namespace

FIGURES_MAIN();
