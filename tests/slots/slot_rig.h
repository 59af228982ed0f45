/*
 * Runs a slot machine inside a test app and plays the server's part with JSON texts. A constructor
 * builds the machine, either from reels made alike or from the content of a numbered one; Enter
 * then hooks the listeners and initializes it, and has to come before the first spin. When the
 * machine reports SpinStartState, the next queued answer goes to AnswerSpin, which stops the reels
 * on a later frame. Along the way the listeners keep the balance and record states and events,
 * which RunUntil and the tests read.
 */
#pragma once
// A machine with a host that answers from a list: what a test says the server deals.
//
//   SlotRig<> rig;
//   rig.Enter();
//   rig.Spin(R"({"earn":300,"pays":[...]})", "ResultEndState");    with "syms" where they matter
//
//   SlotRig<s1001::SlotMachine1001> rig(1001);    a numbered machine with its content

#include "engine/text/format.h"
#include "slots/framework/foundation/assets/slot_game_asset.h"
#include "slots/framework/framework.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/test_reels.h"
#include "test_app.h"

namespace slots {

template <class T>
T Answer(std::string_view data) {
  // The data must be a complete JSON value. The slotid is 1012 for a numbered machine too.
  return ReadSlotAnswer<T>(Format("{\"ret\":0,\"slotid\":\"1012\",\"data\":{0}}", data));
}

template <class Machine = SlotMachine>
struct SlotRig {
  // Declared first and therefore destroyed last, after the bundles and the references to the
  // machine.
  TestApp app;
  AssetBundle common{"slot_common", Load("slot_common")};
  AssetBundle own;
  Ref<Machine> machine;
  Ref<SceneObject> uiContainer;  // of the control bar
  int64_t balance = 1000;
  // A test may queue several; each SpinStartState takes one from the front.
  std::deque<std::string> answers;  // to the next spins
  std::vector<std::string> states;  // entered so far
  std::vector<std::string> events;  // raised so far, in short
  // This and the bet are read in Enter, so a test that needs others changes them before it.
  std::string enter = R"({"slotid":"1012","bets":[100,200,500],"paylines":[992],
      "reels":["1,2,3,4,5,6","1,2,3,4,5,6","1,2,3,4,5,6","1,2,3,4,5,6","1,2,3,4,5,6"]})";
  std::string bet = R"({"bet":100,"progs":[10000,5000]})";

  SlotRig() : own("slot_1012", {}) {
    Prepare(MakeAsset<SlotPreset>("SlotPreset"));
    Ref<SceneObject> object = SceneObject::Create("SlotMachine1012");
    machine = object->AddComponent<Machine>();
    machine->reelGroup = MakeReels(object);
    // The made reels have their strips from this feed, which must hear of both a change of mode
    // and new strips to keep them current.
    auto feed = machine->reelGroup->template GetComponent<ReelStripFeed>();
    machine->OnChangeReelMode.Add([feed](ReelMode mode) { feed->Feed(mode); });
    machine->OnReelStripChanged.Add(feed.Get(), &ReelStripFeed::OnReelStripChanged);
  }
  explicit SlotRig(int id) : own(Format("slot_{0}", id), Load(Format("slot_{0}", id))) {
    Prepare(own.GetAsset<SlotPreset>("SlotPreset"));
    Ref<SlotMachine> made = SlotGameAsset::Current().InstantiateSlotMachine({});
    machine = made->object->GetComponent<Machine>();
  }
  Machine* operator->() { return machine.Get(); }

  // Sets the machine up and runs it until it is idle.
  void Enter() {
    // Comes before Initialize so that what it raises is recorded too. A second call would hook
    // everything twice, and each payment would then count double in the balance.
    Listen();
    machine->Initialize(Answer<EnterData>(enter), Answer<BetData>(bet), 1, uiContainer,
                        HoldType::Off, MaxbetType::Coin, {});
    machine->SetCoins(balance);
    RunUntil("IdleState");
  }

  void Spin(std::string answer, std::string_view until = "IdleState") {
    // Replaces the whole queue, so an answer left from an earlier spin cannot be taken for this
    // one.
    answers = {std::move(answer)};
    machine->StartSpin();
    RunUntil(until);
  }
  // Until it enters the state; it may have gone on within the frame.
  void RunUntil(std::string_view state) {
    // Only states entered from here on count; otherwise the IdleState of an earlier spin would end
    // the wait at once.
    size_t seen = states.size();
    EXPECT_TRUE(app.Until([&] {
      return std::ranges::count(std::span(states).subspan(seen), state) > 0;
    })) << state
        << " does not come";
  }

 private:
  static Ref<engine::AssetBundle> Load(std::string_view bundle) {
    return engine::AssetBundle::Open(engine::AssetBundle::MakeFile(bundle));
  }
  void Prepare(Ref<SlotPreset> preset) {
    PopupSystem::Instance().Initialize("S_Popup", 1280, 720, ScreenMatchMode::Expand, 100, 0);
    // Points into this rig, so the rig must not be moved or copied afterwards. It has to be set
    // before a numbered machine is instantiated.
    SlotGameAsset::Current() = {&common, &own, preset};
  }
  void Listen() {
    auto note = [this](std::string_view form, const auto&... values) {
      events.push_back(Format(form, values...));
    };
    machine->OnStateChange.Add([this, note](const std::string& state) {
      states.push_back(state);
      note("> {0}", state);
      // The rig's balance is the one that counts: from 1000, a bet of 100 and a win of 300 give
      // 1200, which the machine receives when it is idle.
      if (state == "IdleState") machine->SetCoins(balance);
      // With an empty queue the spin gets no answer from here, which leaves it to the test.
      if (state != "SpinStartState" || answers.empty()) return;
      // The text is copied into the routine's own parameter, since it is read after the front of
      // the queue has been removed.
      Forget(AnswerSpin(machine, answers.front()));
      answers.pop_front();
    });
    machine->OnPayCoins.Add([this, note](int64_t coins) {
      balance -= coins;
      note("pay {0}", coins);
    });
    machine->OnEarnCoins.Add([this, note](int64_t coins) {
      balance += coins;
      note("earn {0}", coins);
    });
    machine->OnWinCoins.Add(
        [note](int64_t coins, float, WinGrade grade, bool) { note("win {0} {1}", coins, grade); });
    machine->OnTotalWinCoins.Add([note](int64_t coins, float) { note("total {0}", coins); });
    machine->OnMoreCoins.Add([note] { note("more coins"); });
    machine->OnChangeJackpotCoins.Add([note](int grade, int64_t value, bool reset) {
      note("jackpot {0} {1}{2}", grade, value, reset ? " reset" : "");
    });
    machine->OnChangeReelMode.Add([note](ReelMode mode) { note("mode {0}", mode); });
    machine->OnChangeFreespins.Add([note](int at, int of) { note("free spin {0}/{1}", at, of); });
    machine->OnEnableSkip.Add([note] { note("may skip"); });
    machine->OnForceStop.Add([note] { note("force stop"); });
    machine->OnReelStripChanged.Add([note] { note("new strips"); });
    machine->OnTotalBetChange.Add([note](int64_t bet) { note("bet {0}", bet); });
  }
  // Answers come with a later frame.
  static Routine AnswerSpin(Ref<Machine> machine, std::string data) {
    co_await NextFrame();
    auto answer = Answer<SpinData>(data);
    // Fifteen symbols fill five reels of three rows, the size MakeReels builds by default. A test
    // that gives syms keeps its own.
    if (answer.syms.empty()) answer.syms = {1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3};
    machine->StopSpin(answer);
  }
};

}  // namespace slots
