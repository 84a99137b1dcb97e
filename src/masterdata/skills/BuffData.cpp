/*
 * Registers the buff table and answers questions about a buff from its fields, drawing on the
 * battle's random numbers only for its chance.
 */
#include "masterdata/skills/BuffData.h"

#include "masterdata/skills/BattlePort.h"

REGISTER_TABLE(BuffData, "Buff.json");

namespace {
constexpr int kAfterMove = 4;
constexpr int kAfterAction = 8;
}  // namespace

bool BuffInformation::TriggerBuff_random() const {
  return rate <= 0 || rate >= BattlePort::Current().randomRange(0, 1);
}

// `cond` combines bits, so 12 (4 + 8) holds for both this and IsCleanAfterAction. A negative value
// counts as no condition, whatever its bits.
bool BuffInformation::IsCleanAfterMove() const { return cond > 0 && (cond & kAfterMove); }

bool BuffInformation::IsCleanAfterAction() const { return cond > 0 && (cond & kAfterAction); }

double BuffInformation::GetBuffDamageBoostByElement(int element) const {
  switch (element) {
    case 0:
      return rateElem0;
    case 1:
      return rateElem1;
    case 2:
      return rateElem2;
    default:
      return 0;
  }
}

std::vector<RecordPtr<BuffInformation>> BuffData::GetKnightSkills() const {
  return FindAll([](const BuffInformation& buff) { return buff.learnPoint > 0; });
}
