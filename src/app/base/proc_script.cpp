#include "app/base/proc_script.h"

#include "app/base/log.h"
#include "engine/animation/animator.h"
#include "engine/text/format.h"
#include "engine/ui/text.h"

namespace client {

using DebugLog::KELogProc;

FIELDS(ProcScript, _debugLabel, targetBehaviour)

Ref<ProcScript> ProcScript::AddTo(Component& host) {
  Ref<ProcScript> queue = host.object->AddComponent<ProcScript>();
  queue->targetBehaviour = host;
  return queue;
}

// --- adding -------------------------------------------------------------------------------------

ProcScript::Step ProcScript::MakeStep(std::string procName, Routine routine, Value parameter) {
  auto step = std::make_shared<ProcData>();
  step->procName = std::move(procName);
  step->routine = std::move(routine);
  step->param = std::move(parameter);
  return step;
}

void ProcScript::Enqueue(Step step, bool isFirst) {
  KELogProc("[" + HostName() + "] AddProc : " + step->procName);
  procList.insert(isFirst ? procList.begin() : procList.end(), std::move(step));
  NextProc();
}

void ProcScript::AddProc(std::string procName, Value parameter) {
  Enqueue(MakeStep(std::move(procName), {}, std::move(parameter)), false);
}

void ProcScript::AddProcFront(std::string procName, Value parameter) {
  Enqueue(MakeStep(std::move(procName), {}, std::move(parameter)), true);
}

void ProcScript::AddProc(std::string procName, Routine routine) {
  KELogProc(Format("★★ [{0}] AddProc : {1} / Corutine : {2}", HostName(), procName, "Routine"));
  procList.push_back(MakeStep(std::move(procName), std::move(routine), {}));
  procList.back()->isGivenRoutine_ = true;
  NextProc();
}

void ProcScript::AddHoldProc(std::string procName) {
  Step step = MakeStep(std::move(procName), []() -> Routine { co_return; }(), {});
  step->isHold_ = true;
  Enqueue(std::move(step), false);
}

// --- running ------------------------------------------------------------------------------------

void ProcScript::NextProc() {
  KELogProc(Format("[{0}] NextProc / currentProcData : {1}.{2} / procList {3}", HostName(),
                   currentProcData ? "ProcData" : "", CurrentProcName(), procList.size()));
  while (!currentProcData && !procList.empty()) {
    Step step = currentProcData = std::move(procList.front());
    procList.pop_front();
    if (!targetBehaviour) return;
    KELogProc("[" + HostName() + "] StartProc : " + step->procName + NextInLog());
    onStart.Raise(step);
    Start(step);
  }
}

void ProcScript::Start(const Step& step) {
  if (step->isStopped_) return;  // by a listener of onStart
  Ref<ProcScript> self = this;
  Ref<Component> host = targetBehaviour;
  step->handle_ = step->routine ? host->StartRoutine(std::move(step->routine))
                                : host->StartRoutine(step->procName, step->param);
  // A step that was stopped before its first wait had no handle yet.
  if (step->isStopped_)
    step->handle_.Stop();
  else if (self && currentProcData == step && host && host->object->IsActive())
    Forget(WatchForDone(self, step));
}

// Reports a step that returns without DoneProc, which would otherwise freeze its table silently.
// Stopping the step with its host's routines cancels this watch.
Routine ProcScript::WatchForDone(Ref<ProcScript> queue, Step step) {
  co_await step->handle_;
  if (queue && queue->currentProcData == step && !step->isHold_)
    LogError("[" + queue->HostName() + "] " + step->procName + " returned without DoneProc");
}

void ProcScript::DoneProc() {
  std::string line = "[" + HostName() + "] DoneProc : " + CurrentProcName() + NextInLog();
  if (targetBehaviour) line += Format(" / ProcList Count {0}", procList.size());
  KELogProc(line);
  currentProcData = nullptr;
  onStoppedTrigger = nullptr;
  NextProc();
}

void ProcScript::HoldProc() {
  if (currentProcData) currentProcData->isHold_ = true;
}

// --- removing -----------------------------------------------------------------------------------

void ProcScript::StopCurrentProc() {
  Step step = currentProcData;
  if (!step) return;
  if (auto stopped = std::exchange(onStoppedTrigger, nullptr)) stopped();
  KELogProc("◇◇ [" + HostName() + "] StopProc : " + step->procName +
            (step->isGivenRoutine_ ? " / Coroutine : Routine " : " "));
  step->isStopped_ = true;
  step->handle_.Stop();
  if (currentProcData == step) DoneProc();  // the callback may have ended it already
}

void ProcScript::DeleteWhere(std::string ProcData::* field, std::string_view value) {
  std::erase_if(procList, [&](const Step& step) { return *step.*field == value; });
  if (currentProcData && *currentProcData.*field == value) StopCurrentProc();
}

void ProcScript::DeleteProc(std::string_view procName) {
  DeleteWhere(&ProcData::procName, procName);
}

void ProcScript::DeleteProcWithTag(std::string_view tag) { DeleteWhere(&ProcData::tag, tag); }

void ProcScript::DeleteProc(std::string_view procName,
                            const std::function<bool(const ProcData&)>& condition) {
  KELogProc("◇◇ [" + HostName() + "] DeleteProc : " + std::string(procName));
  std::erase_if(procList,
                [&](const Step& step) { return step->procName == procName && condition(*step); });
}

void ProcScript::DeleteAllProc(std::initializer_list<std::string_view> exceptWaiting) {
  KELogProc("◆◆ [" + HostName() + "] DeleteAllProc");
  OutputProcList();
  std::erase_if(procList, [&](const Step& step) {
    return std::ranges::count(exceptWaiting, step->procName) == 0;
  });
  StopCurrentProc();
}

// Steps that have not started still refer to their host.
void ProcScript::OnDestroyed() { procList.clear(); }

// --- looking ------------------------------------------------------------------------------------

ProcScript::Step ProcScript::GetProcData(std::string_view text) const {
  for (const Step& step : procList)
    if (step->procName.find(text) != std::string::npos) return step;
  return nullptr;
}

std::string ProcScript::CurrentProcName() const {
  return currentProcData ? currentProcData->procName : std::string();
}

void ProcScript::OutputProcList() const {
  if (currentProcData) KELogProc("ProcList(CurrentProc) :: " + currentProcData->procName);
  for (const Step& step : procList) KELogProc("ProcList(in list) :: " + step->procName);
}

void ProcScript::OnLateFrame() {
  if (_debugLabel) _debugLabel->text = currentProcData ? currentProcData->procName : "no proc";
}

std::string ProcScript::HostName() const {
  return targetBehaviour ? targetBehaviour->object->name : std::string();
}

std::string ProcScript::NextInLog() const {
  return procList.empty() ? std::string() : " / NextProc : " + procList.front()->procName;
}

Routine WaitForAnimatorEnd(Ref<Animator> animator, int layer) {
  co_await WaitForEnd(animator, layer);
}

}  // namespace client
