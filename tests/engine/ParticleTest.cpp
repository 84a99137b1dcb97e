/*
 * Steps particle effects through the frame loop and judges them by the quads they hand over for
 * drawing. An effect is read from JSON text, Wait lets time pass in frames of 0.02 seconds, and
 * the draw calls are then counted or measured. Further tests merge the calls of several effects
 * and read damaged texts.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/graphics/CallMerger.h"
#include "engine/loop/FrameLoop.h"
#include "engine/particles/ParticleEffect.h"

namespace {

std::shared_ptr<ParticleData> Read(const char* text) {
  return ParticleData::FromAsset({.path = "fx/test", .data = text});
}

class ParticleTest : public testing::Test {
 protected:
  ParticleTest() : effect_(Object::Create("effect").Add<ParticleEffect>()) {}
  ~ParticleTest() override { FrameLoop::Reset(); }

  // A particle is a quad of four, so a count of 28 means 7. Looks at the first call alone, which
  // suits effects of one layer.
  size_t Count() {
    std::vector<DrawCall> calls;
    effect_.AddDrawCalls(calls);
    return calls.empty() ? 0 : calls[0].count / 4;
  }
  static void Wait(float seconds) {
    // Adding 0.5 rounds to the nearest frame, so 0.36 seconds are 18 frames even if the product
    // falls just short.
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) FrameLoop::Step(0.02f);
  }

  ParticleEffect& effect_;
};

TEST_F(ParticleTest, ABurstGoesOffOnceAndAgainWhenItIsShownAgain) {
  effect_.SetData(Read(R"({"duration": 0.5, "layers": [{"burst": 7, "delay": 0.1, "life": 1}]})"));
  Wait(0.08f);
  EXPECT_EQ(Count(), 0u);
  Wait(0.1f);
  EXPECT_EQ(Count(), 7u);
  // Now at 0.98 seconds: the duration is over, but particles born at about 0.1 live until about
  // 1.1, and the effect is not done before they are gone.
  Wait(0.8f);
  EXPECT_EQ(Count(), 7u);
  EXPECT_FALSE(effect_.IsDone());
  Wait(0.3f);
  EXPECT_EQ(Count(), 0u);
  EXPECT_TRUE(effect_.IsDone());

  effect_.SetActive(false);
  effect_.SetActive(true);
  Wait(0.2f);
  EXPECT_EQ(Count(), 7u);
}

TEST_F(ParticleTest, ALoopStreamsAndBurstsUntilItIsStopped) {
  effect_.SetData(
      Read(R"({"duration": 1, "loop": true, "layers": [{"burst": 5, "rate": 10, "life": 0.5}]})"));
  Wait(0.36f);
  // The burst of 5 and 0.36 * 10 = 3.6 streamed ones, of which 3 are whole.
  EXPECT_EQ(Count(), 8u);
  Wait(5);
  // Again 0.36 seconds into a round: 5 from its burst, and 10 * 0.5 = 5 streamed ones still alive.
  EXPECT_NEAR(Count(), 10, 1);
  effect_.Stop();
  Wait(0.6f);
  EXPECT_TRUE(effect_.IsDone());
}

TEST_F(ParticleTest, ParticlesFlyWhereTheyAreSent) {
  effect_.SetData(Read(
      R"({"layers": [{"burst": 1, "life": 9, "speed": 100, "direction": 90, "pull": [50, 0]}]})"));
  Wait(1.02f);
  std::vector<DrawCall> calls;
  effect_.AddDrawCalls(calls);
  ASSERT_EQ(calls.size(), 1u);
  const auto& corners = calls[0].mesh->vertices;
  Vec2 middle = (corners[0].at + corners[2].at) * 0.5f;
  // After one second, 100 * 1 upwards and 50 * 1 * 1 / 2 = 25 sideways.
  EXPECT_NEAR(middle.y, 100, 3);
  EXPECT_NEAR(middle.x, 25, 2);
}

TEST_F(ParticleTest, EffectsAreDrawnTogetherUnlessSomethingStandsBetweenThem) {
  effect_.SetData(Read(R"({"layers": [{"burst": 2}, {"burst": 1, "glowing": true}]})"));
  Wait(0.02f);
  std::vector<DrawCall> calls;
  effect_.AddDrawCalls(calls);
  effect_.AddDrawCalls(calls);
  calls[2].place.origin.x = 300;
  calls.push_back({.count = 4});
  effect_.AddDrawCalls(calls);

  CallMerger merger;
  merger.Merge(calls);
  std::vector<uint32_t> quads;
  for (const DrawCall& call : calls) quads.push_back(call.count / 4);
  // The first two effects join layer by layer, 2 + 2 and 1 + 1 quads. The single quad pushed
  // between keeps the third effect apart.
  EXPECT_EQ(quads, (std::vector<uint32_t>{4, 2, 1, 2, 1}));
  const std::vector<Vertex>& both = calls[0].mesh->vertices;
  // Vertex 8 begins the second effect, after two quads of four. Its call's offset of 300 has to be
  // worked into the merged vertices.
  EXPECT_FLOAT_EQ(both[8].at.x, both[0].at.x + 300);
}

TEST(ParticleDataTest, DamagedTextsReadAsNoneAndEmptyListsDoNoHarm) {
  std::string logged;
  SetLogSink([&](LogLevel, std::string_view text) { logged += text; });
  EXPECT_EQ(Read("{"), nullptr);
  EXPECT_NE(logged.find("fx/test"), logged.npos);
  EXPECT_EQ(Read(R"({"layers": [{"burst": "many"}]})"), nullptr);
  SetLogSink({});
  auto data = Read(R"({"duration": 0, "layers": [{"sizes": [], "colors": []}]})");
  ASSERT_TRUE(data);
  EXPECT_GT(data->duration, 0);
  EXPECT_EQ(data->layers[0].sizes.size(), 1u);
}

}  // namespace
