#pragma once
// The step queue: what a table shows of the server's messages, strictly one after another.
//
//   procScript = ProcScript::AddTo(*this);
//   procScript->AddProc(STEP(Proc_CardDeal), notice);
//
//   Routine Table::Proc_CardDeal(Msg<CardDeal_Ntf> notice) {
//     co_await WaitForAnimatorEnd(dealer);
//     procScript->DoneProc();
//   }

// A method of the class at hand as a step: its name and the method.
#define STEP(method) #method, &ThisClass::method

namespace client {

class ProcScript : public Component {
  COMPONENT(ProcScript, Component)
 public:
  struct ProcData {
    std::string tag;
    std::string procName;
    Routine routine;  // until it starts. Without one, the host's method of that name is the step.
    Value param;

   private:
    friend class ProcScript;
    RoutineHandle handle_;
    bool isHold_ = false;  // it may return without DoneProc
    bool isStopped_ = false;
    bool isGivenRoutine_ = false;  // for the log
  };
  using Step = std::shared_ptr<ProcData>;

  Ref<Text> _debugLabel;
  Ref<Component> targetBehaviour;          // the host: steps are its routines
  std::function<void()> onStoppedTrigger;  // of the running step: called if that is stopped
  Event<const Step&> onStart;

  // A new queue on the host's object.
  static Ref<ProcScript> AddTo(Component& host);

  // --- adding. A step starts inside the call if none runs.
  void AddProc(std::string procName, Value parameter = {});  // a routine in the host's METHODS
  void AddProc(std::string procName, Routine routine);
  template <class Host, class... Param, class... Arg>
  void AddProc(std::string procName, Routine (Host::*method)(Param...), Arg&&... parameter) {
    Enqueue(Bind<Host, Param...>(std::move(procName), method, parameter...), false);
  }
  // Ahead of all that wait.
  void AddProcFront(std::string procName, Value parameter = {});
  template <class Host, class... Param, class... Arg>
  void AddProcFront(std::string procName, Routine (Host::*method)(Param...), Arg&&... parameter) {
    Enqueue(Bind<Host, Param...>(std::move(procName), method, parameter...), true);
  }
  // A step that does nothing and never ends: the queue rests on it until it is deleted.
  void AddHoldProc(std::string procName);

  // --- for the running step. One that returns without having called either is logged as an error.
  void DoneProc();  // the next step starts inside the call; the caller may go on beside it
  void HoldProc();  // something else will call DoneProc for it, or delete it

  // --- from outside
  void NextProc();
  void StopCurrentProc();
  void DeleteProc(std::string_view procName);  // the running step too
  void DeleteProcWithTag(std::string_view tag);
  // Waiting steps only.
  void DeleteProc(std::string_view procName, const std::function<bool(const ProcData&)>& condition);
  void DeleteAllProc(std::initializer_list<std::string_view> exceptWaiting = {});

  // The first waiting step whose name contains the text; null if there is none.
  Step GetProcData(std::string_view text) const;
  bool IsProcPending(std::string_view text) const { return GetProcData(text) != nullptr; }
  std::string CurrentProcName() const;  // empty: none runs
  bool EmptyProc() const { return !currentProcData && procList.empty(); }
  void OutputProcList() const;

 protected:
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  static Step MakeStep(std::string procName, Routine routine, Value parameter);
  template <class Host, class... Param>
  Step Bind(std::string procName, Routine (Host::*method)(Param...), const Param&... parameter) {
    static_assert(sizeof...(Param) <= 1 && !(std::is_reference_v<Param> || ...),
                  "a step takes at most one parameter, by value");
    auto& host = dynamic_cast<Host&>(*targetBehaviour);
    return MakeStep(std::move(procName), (host.*method)(parameter...), Value(parameter...));
  }
  void Enqueue(Step step, bool isFirst);
  void Start(const Step& step);
  static Routine WatchForDone(Ref<ProcScript> queue, Step step);
  void DeleteWhere(std::string ProcData::* field, std::string_view value);
  std::string HostName() const;
  std::string NextInLog() const;

  Step currentProcData;
  std::deque<Step> procList;
};

// Ends at once if there is no queue.
inline auto WaitForProcEmpty(Ref<ProcScript> queue) {
  return While([queue] { return queue && !queue->EmptyProc(); });
}
// Ends at once if the animator is missing, switched off or inactive.
Routine WaitForAnimatorEnd(Ref<Animator> animator, int layer = 0);

}  // namespace client
