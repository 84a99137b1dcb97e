/*
 * Looks up the entry for its type on creation, then writes the limit less the uses so far into one
 * label and the limit itself into the other.
 */
#include "features/gacha_shop/points/UIPlayLog.h"

#include "engine/widgets/Label.h"
#include "model/ClientData.h"

REGISTER_COMPONENT(UIPlayLog);

void UIPlayLog::created() {
  if (!pointInfo) pointInfo = DefPointData::GetInstance().GetDataInfo(type);
}

// Hidden when its type has no entry.
void UIPlayLog::enabled() { pointInfo ? RefreshUI() : SetActive(false); }

void UIPlayLog::RefreshUI() {
  if (!pointInfo) return;
  const int most = pointInfo->max_limit;
  const int used = ClientData::instance().GetPlayLogCount(pointInfo->GetPlayLogKey());
  if (playLog_now) playLog_now->SetText(std::to_string(most - used));
  if (playLog_max) playLog_max->SetText(std::to_string(most));
}
