#pragma once
// The respin bonus: some reels are held, and the others spin again. It is played on the main reels,
// or on one extra reel set after the other.
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/states/state_machine.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

class SlotMachineGameButtonState;
class SlotMachineLongPressButton;

struct RespinBonusInfo {
  struct SpinInfo {
    int64_t spinScore = 0;
    std::array<int, Classic::kReels> symbolIndex{};  // negative: the reel is held
    bool isWin = false;
    std::array<bool, Classic::kReels> isAnimation{};
    bool isEnd = false;
    bool isROT = false;  // one reel is held back
    int rotTargetReelIndex = 2;
  };
  // A bonus list has a header, and then for each respin its win in total bets, three flags for the
  // symbols that take part in it, and three symbols.
  static constexpr int kHeader = 3, scoreListArrayCount = 7;
  static int CountIn(const std::vector<int>& scoreList) {
    return (static_cast<int>(scoreList.size()) - kHeader) / scoreListArrayCount;
  }

  int totalScore = 0, totalSpinCount = 0;
  std::vector<SpinInfo> spinInfo;
};

// Plays the respins. Meanwhile it is the reels' only listener, and owns the spin button.
class ClassicRespinController : public Component {
  COMPONENT(ClassicRespinController, Component)
 public:
  enum class State { None, Ready, Start, Spin, Stop, Award, End };

  std::string rotName = "rot_show";
  std::string bigWinName = "big_win", hugeWinName = "big_win", megaWinName = "big_win";

  State currentState = State::None;
  Ref<Animator> director;
  Ref<ReelManager> mainReelManager, targetReelManager;
  RespinBonusInfo respinBonusInfo;
  int totalRespinCount = 0, currentRespinIndex = 0;

  // For one bonus; each may be empty.
  std::function<void()> ReturnOnClickSpin, ReturnOnAwardDone, ReturnOnGameEnd;
  std::function<void(int reelIndex)> ReturnOnStopReelSpin;
  std::function<Routine()> ReturnOnReelMoveEndAll;
  void ResetReturnValues();

  void AddMainReelManager(Ref<ReelManager> reels);
  void AddDirector(Ref<Animator> animator);
  void ChangeTargetReelManager(Ref<ReelManager> reels);
  void CopyReelSpeed() { targetReelManager->CopyReelSpeed(*mainReelManager); }
  void StartRespinBonusGame();
  void ChangeState(State state);
  void OnReady() {}  // it only waits for a bonus
  void SetListener(bool isBonusPlaying);

  // --- what the reels, the money and the player report
  void OnStopReelSpin(int reelIndex);
  void OnStopEndReelSpin();
  void OnAwardDone();
  void OnClickSpin();

  // --- looks
  void ShowROT(bool isOn) { director->SetInteger(rotName, isOn ? 2 : 0); }
  void ShowBigWin(bool isOn);
  void ShowSymbolAnimation(bool isOn);
  void AddScore(int64_t score, bool animate);
  void SetSkip(bool isOn);
  void SetStop(bool isOn);
  void SpinButtonSetActive(bool isOn);
  static bool IsSpinSymbol(int symbolIndex) { return symbolIndex < 0; }  // that of a held reel
  static bool IsAuto();

 private:
  void OnStart();
  Routine OnSpin();
  Routine OnStop();
  Routine OnReelMoveEndAll();
  Routine OnAward();
  void OnEnd();
  const RespinBonusInfo::SpinInfo& Respin() const {
    return respinBonusInfo.spinInfo.at(currentRespinIndex);
  }

  Ref<SlotMachineGameButtonState> slotMachineGameButtonState;
  Ref<SlotMachineLongPressButton> spinButtonAction;
  ReelListening listening_;
  std::vector<int> spinning_;  // the reels that are not held
  int stopReelCount = 0;
  bool isAwardDone = false;
  bool reelStop = false;  // the player has pressed stop
};

// What both kinds of the bonus do alike. It is added to the object of the controller.
class ClassicRespinManagerBase : public Component {
  COMPONENT(ClassicRespinManagerBase, Component)
 public:
  using Group = std::span<const int>;  // the entries of one respin

  Ref<ClassicRespinController> respinController;
  Ref<Animator> director;
  std::vector<std::array<int, 2>> rotInfoValues;  // symbols of two reels that hold the third back
  int64_t betMoney = 0;
  int spinCount = 0;

  virtual void Init();
  virtual void StartBonusGame(const SlotBonusGameInfo& info) = 0;
  // Nothing is saved, so an interrupted bonus begins again once the loading screen is gone.
  Routine RestartBonusGame(SlotInfoRestoreDataBonus saved) {
    co_await Seconds(3);
    StartBonusGame(saved.slotBonusGameInfo);
  }

  int64_t GetSpinScore(Group group) const { return group[0] * betMoney; }
  static std::array<int, 3> GetSymbolIndex(Group group) { return {group[4], group[5], group[6]}; }
  static bool GetIsWin(Group group) { return group[0] > 0; }
  static std::array<bool, 3> GetIsAnimation(Group group) {
    return {group[1] != 0, group[2] != 0, group[3] != 0};
  }
  bool GetIsEnd(int respin) const { return respin == spinCount - 1; }
  bool GetIsROT(Group group) const;
  static int GetIsROTReelIndex() { return 2; }

 protected:
  void Play(const SlotBonusGameInfo& info, Ref<ReelManager> reels);
};

class ClassicRespinBonusGameManager : public ClassicRespinManagerBase {
  COMPONENT(ClassicRespinBonusGameManager, ClassicRespinManagerBase)
 public:
  std::string respinName = "respin_show";
  bool IsPlayRespin = false;

  void Init() override;
  void StartBonusGame(const SlotBonusGameInfo& info) override;
  void EndBonusGame();
  void OnStopReelSpin(int reelIndex);  // outside of the bonus: chooses a sound
};

// Each respin that wins moves the play on to the next extra reel set.
class ClassicMultiReelBonusGameManager : public ClassicRespinManagerBase {
  COMPONENT(ClassicMultiReelBonusGameManager, ClassicRespinManagerBase)
 public:
  std::string currentReelIndexName = "currentReelIndex";
  std::vector<Ref<ReelManager>> targetReelManagers;  // the main set, then the extra ones
  int reelManagerIndex = 0;

  void Init() override;
  void StartBonusGame(const SlotBonusGameInfo& info) override;
  void AwardDone();
  void EndBonusGame() { director->SetInteger(currentReelIndexName, 0); }

 private:
  void AddReelSet(Vec3 position);
  Ref<ReelManager> MoveTo(int index);  // the last set at most
};

class SlotMachineStateClassicRespinInit : public StateBase {
  COMPONENT(SlotMachineStateClassicRespinInit, StateBase)
 public:
  Ref<ClassicRespinBonusGameManager> classicRespinBonusGameManager;

  Routine Enter(Ref<StateMachine> machine) override;
};

class SlotMachineStateClassicMultiReelInit : public StateBase {
  COMPONENT(SlotMachineStateClassicMultiReelInit, StateBase)
 public:
  Ref<ClassicMultiReelBonusGameManager> classicMultiReelBonusGameManager;

  Routine Enter(Ref<StateMachine> machine) override;
};

}  // namespace client::legacy
