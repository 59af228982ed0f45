/*
 * Tests which signal item plays for a spin's result, and how long it holds up its caller and the
 * reels. SignalRig puts a SignalEffect under a whole slot machine. A test adds items, enters the
 * machine, writes a result into its Info and calls Play, which steps the game until the caller's
 * routine is over and returns the ids of the items seen active. The result stays in Info from one
 * Play to the next, so a test has to overwrite what it no longer wants.
 */
#include "slots/framework/reels/effects/signal_effect.h"

#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using Position = SignalEffect::SignalPosition;
using Condition = SignalEffect::SpinCondition;

struct SignalRig {
  SlotRig<> rig;
  Ref<SignalEffect> signals;

  SignalRig() {
    signals = SceneObject::Create("Signals", rig->object)->AddComponent<SignalEffect>();
  }
  void AddItem(std::string id, std::vector<SignalEffect::SpinConditionItem> conditions) {
    auto& item = signals->spinList.emplace_back();
    // The target takes its name from id, so it must be created before id is moved away below.
    item.target = SceneObject::Create(id, signals->object);
    item.id = std::move(id);
    item.conditions = std::move(conditions);
  }
  // The item that plays, and how long the caller waits.
  std::string Play(double* waited = nullptr) {
    signals->StopAll();
    double begin = Clock::Game();
    RoutineHandle play = Forget(signals->Play(Position::Spin));
    std::string shown;
    // An id is noted at its first sight. As the check looks for it inside the text so far, ids
    // must not contain one another.
    while (play.IsRunning()) {
      rig.app.Step();
      for (auto& item : signals->spinList)
        if (item.target->IsActive() && shown.find(item.id) == shown.npos) shown += item.id;
    }
    if (waited) *waited = Clock::Game() - begin;
    return shown;
  }
};

TEST(SignalEffectTest, PlaysByTheResult) {
  SignalRig rig;
  rig.AddItem("mega", {{Condition::MegaWin}});
  // One condition that is met is enough: the first has a probability of 0, so the second has to
  // let the item play.
  rig.AddItem("big", {{Condition::HugeWin, {}, 0}, {Condition::Bigwin}});
  rig.AddItem("free", {{Condition::FreeGame}});
  rig.AddItem("extra", {{Condition::ExtraFreeSpin}});
  rig.rig.Enter();
  struct Case {
    WinGrade grade;
    bool start, restart, extra;
    const char* shown;
  } cases[] = {
      {WinGrade::Mini, false, false, false, ""},    {WinGrade::Big, true, false, false, "big"},
      {WinGrade::Epic, false, false, true, "mega"}, {WinGrade::None, true, false, true, "free"},
      {WinGrade::None, true, true, false, ""},      {WinGrade::None, false, false, true, "extra"},
  };
  SlotMachineInfo& info = *rig.rig->Info;
  // Where several items fit, one plays, the earliest in the list: Epic with an extra spin gives
  // "mega", a start with an extra spin gives "free". A restart does not count as FreeGame, even
  // with the start flag set.
  for (const Case& each : cases) {
    info.SpinResult.WinGrade = each.grade;
    info.IsFreespinStart = each.start;
    info.IsFreespinRestart = each.restart;
    info.IsExtraSpin = each.extra;
    EXPECT_EQ(rig.Play(), each.shown) << EnumName(each.grade);
  }
}

TEST(SignalEffectTest, ChanceForceAndHandlersDecide) {
  SignalRig rig;
  rig.AddItem("a", {{Condition::Bigwin, {}, 0.3f}});
  rig.rig.Enter();
  SignalEffect::SpinSignalItem& item = rig.signals->spinList[0];
  // Play waits for the life time, so a short one keeps the 1000 rounds quick.
  item.lifeTime = 0.01f;
  rig.rig->Info->SpinResult.WinGrade = WinGrade::Big;
  int played = 0;
  for (int i = 0; i < 1000; ++i) played += rig.Play() == "a";
  // The standard deviation is about 14.5 (the root of 1000 * 0.3 * 0.7), so 60 leaves some four of
  // them on either side.
  EXPECT_NEAR(played, 300, 60);

  rig.rig->Info->SpinResult.WinGrade = WinGrade::None;
  auto playForced = [&] {
    rig.signals->ForcePlayOnce(Position::Spin, "a");
    RoutineHandle play = Forget(rig.signals->Play(Position::Spin, "a"));
    // Read before StopAll, which would end the routine. Play has to start the item at once, as no
    // frame runs here.
    bool isPlayed = item.coroutine.IsRunning();
    rig.signals->StopAll();
    play.Stop();
    return isPlayed;
  };
  item.conditions[0].probability = 1;
  EXPECT_TRUE(playForced());
  EXPECT_EQ(rig.Play(), "");
  item.conditions[0].probability = 0;
  EXPECT_FALSE(playForced());
  // The force is used up even when the chance of 0 kept the item from playing.
  EXPECT_FALSE(item.forcePlayOnce);

  bool refuses = false;
  item.conditions[0].probability = 1;
  item.conditions[0].customConditions.Add([&](SignalEffect::CustomConditionStatus status) {
    if (refuses) status.Failure();
  });
  // The grade is still None, so here the handler decides in place of the result.
  EXPECT_EQ(rig.Play(), "a");
  refuses = true;
  EXPECT_EQ(rig.Play(), "");
  EXPECT_FALSE(playForced());
}

TEST(SignalEffectTest, TheCallerWaitsForTheLifeTime) {
  SignalRig rig;
  rig.AddItem("a", {{Condition::Bigwin}});
  rig.rig.Enter();
  SignalEffect::SpinSignalItem& item = rig.signals->spinList[0];
  item.delay = 0.5f;
  item.lifeTime = 1;
  item.duration = 2;
  std::string heard;
  item.OnSignalStart.Add([&] { heard += "start "; });
  item.OnSignalEnd.Add([&] { heard += "end "; });
  rig.rig->Info->SpinResult.WinGrade = WinGrade::Big;
  double waited = 0;
  EXPECT_EQ(rig.Play(&waited), "a");
  // Delay and life time make 0.5 + 1 = 1.5 s for the caller. The target stays until delay and
  // duration are over, at 2.5 s: it is still on at 2.4 and off at 2.6.
  EXPECT_NEAR(waited, 1.5, 0.05);
  EXPECT_TRUE(item.target->IsActive());
  rig.rig.app.Run(0.9);
  EXPECT_TRUE(item.target->IsActive());
  rig.rig.app.Run(0.2);
  EXPECT_FALSE(item.target->IsActive());
  EXPECT_EQ(heard, "start end ");
  Forget(rig.signals->Play(Position::BigWin, "a"));  // there is none: said, and passed over
}

// The reels stop once the signal's life time is over.
TEST(SignalEffectTest, HoldsTheReels) {
  SignalRig rig;
  rig.AddItem("a", {{Condition::Bigwin}});
  rig.signals->spinList[0].lifeTime = 3;
  rig.rig.Enter();
  double begin = 0;
  rig.rig->OnStateChange.Add([&](const std::string& state) {
    if (state == "SpinPreStopState") begin = Clock::Game();
    // Start minus end, hence the minus sign in the check below.
    if (state == "SpinStopState") begin -= Clock::Game();
  });
  rig.rig.answers = {
      R"({"earn":3000,"pays":[{"line":1,"pos":992,"ori":3000,"pay":3000,"mul":1}]})"};
  rig.rig->StartSpin();
  rig.rig.RunUntil("SpinStopState");
  EXPECT_NEAR(-begin, 3, 0.05);
}

}  // namespace
}  // namespace slots
