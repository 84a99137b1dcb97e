// What must be fast, and how fast. A benchmark names the limits of its figures when it has run:
//
//   void AFrame(benchmark::State& state) {
//     for (auto _ : state) FrameLoop::Step(1 / 60.f);
//     AtMost(state, 0.2);  // the processor time of a round, in the benchmark's unit
//     AtMost(state, "draw calls", CountCalls(), 60);
//   }
//   BENCHMARK(AFrame)->Unit(benchmark::kMillisecond);
//
//   FIGURES_MAIN();
//
// The program prints each figure beside its limit, and ends with an error when one is missed.
// Everything runs three times and the best counts, for the machine may have been busy.
#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "engine/Log.h"

class Figures : public benchmark::BenchmarkReporter {
 public:
  static int Main(std::vector<char*> arguments) {
    char repetitions[] = "--benchmark_repetitions=3";
    arguments.insert(arguments.begin() + 1, repetitions);
    int count = static_cast<int>(arguments.size());
    benchmark::Initialize(&count, arguments.data());
    if (benchmark::ReportUnrecognizedArguments(count, arguments.data())) return 2;
    SetLogSink([](LogLevel, std::string_view) {});
    Figures figures;
    benchmark::RunSpecifiedBenchmarks(&figures);
    return figures.isMissed_ ? 1 : 0;
  }

  // Of the benchmark that runs. Its time has no name.
  static inline std::map<std::string, double> limits;
  static inline std::string problem;

 private:
  bool ReportContext(const Context&) override { return true; }

  void ReportRuns(const std::vector<Run>& runs) override {
    const Run& first = runs.front();
    if (first.run_type != Run::RT_Iteration) return;  // averages
    std::string title = first.run_name.function_name;
    if (!first.run_name.args.empty()) title += "/" + first.run_name.args;
    if (problem.empty()) {
      Print(title, "", benchmark::GetTimeUnitString(first.time_unit), Best(runs, TimeOf));
      for (const auto& [name, counter] : first.counters) {
        Print("", name, "", Best(runs, [&](const Run& run) { return run.counters.at(name); }));
      }
    } else {
      std::printf("%-32s FAILED: %s\n", title.c_str(), problem.c_str());
      isMissed_ = true;
    }
    std::fflush(stdout);
    limits.clear();
    problem.clear();
  }

  template <typename Value>
  static double Best(const std::vector<Run>& runs, Value value) {
    double best = value(runs.front());
    for (const Run& run : runs) best = std::min<double>(best, value(run));
    return best;
  }

  static double TimeOf(const Run& run) {
    const std::string& type = run.run_name.time_type;
    return type == "manual_time" || type == "real_time" ? run.GetAdjustedRealTime()
                                                        : run.GetAdjustedCPUTime();
  }

  void Print(const std::string& title, const std::string& name, const char* unit, double value) {
    std::printf("%-32s %9.4g %s%s", title.c_str(), value, unit, name.c_str());
    if (const auto limit = limits.find(name); limit != limits.end()) {
      const bool isMissed = value > limit->second;
      std::printf(", at most %g%s", limit->second, isMissed ? ": MISSED" : "");
      isMissed_ |= isMissed;
    }
    std::printf("\n");
  }

  bool isMissed_ = false;
};

inline void AtMost(benchmark::State& state, double limit) {
  if (state.thread_index() == 0) Figures::limits[""] = limit;
}

inline void AtMost(benchmark::State& state, const std::string& name, double value, double limit) {
  state.counters[name] = value;
  Figures::limits[name] = limit;
}

inline void Fail(benchmark::State& state, const std::string& problem) {
  Figures::problem = problem;
  state.SkipWithError(problem.c_str());
}

#define FIGURES_MAIN() \
  int main(int argc, char** argv) { return Figures::Main({argv, argv + argc}); }
