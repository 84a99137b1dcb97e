// The workshop's page "logs": writes into its log panel what the probes answer.
#include "devtools/logs/LogSystem.h"
#include "devtools/logs/Probes.h"
#include "engine/objects/Object.h"

class ProbeSample : public Component {
 public:
  void ShowMemory() { LogSystem::Msg(MemoryLogger::Totals::Now().Line() + "\n"); }
  void ShowCommit() { LogSystem::Msg("Commit " + ScreenCaptureWithGit::GetGitCommitHash() + "\n"); }
  void SwitchOn(Ref<Object> probe) { probe->SetActive(true); }

 private:
  FIELDS(ProbeSample, Component)
  OPERATIONS(ProbeSample, ShowMemory, ShowCommit, SwitchOn)
};

REGISTER_COMPONENT(ProbeSample);
