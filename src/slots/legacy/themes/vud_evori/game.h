#pragma once
// The Vud Evori: a wheel of 15 sectors pays spin after spin, until it stops on the end or on the
// jackpot. For the jackpot a second wheel comes in and shows the grade.
#include "slots/legacy/bonus/casino_sender.h"
#include "slots/legacy/bonus/wheel/progress.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/themes/vud_evori/show.h"
#include "slots/legacy/themes/vud_evori/wheel.h"

namespace client::legacy {

struct BigWheelGrade {
  std::string_view name, coverTrigger;
  Ref<AudioClip> BigWheelSoundManager::* clip;

  static const BigWheelGrade* Of(int64_t value);  // -1 to -4; none for any other
};

// The bonus list: the total, the type, the layout, a count of entries that are no spins, the 15
// sectors, and the spins up to the first that is below 1.
struct BigWheelInfo {
  int64_t totalPoint = 0, type = 0, totalBet = 0;
  std::vector<int64_t> point;  // by spin: amounts, and then 0 or the negative grade
  int count = 0;               // spins left
  int absCount = 0;
  int64_t lastValue = 0;
  std::vector<double> jackpot;      // amounts, by grade from 1 to 4
  std::vector<int64_t> wheelPoint;  // in total bets

  BigWheelInfo() = default;
  BigWheelInfo(const SlotBonusGameInfo& start, int lines);
  void SetExtra(std::vector<double> values);
  int64_t GetWinTotalPoint() const;  // of the spins that are made
};

class BigWheelRestore : public WheelProgress {
  COMPONENT(BigWheelRestore, WheelProgress)
 public:
  bool IsRestoreDataSuccess = false;

  void SaveData(Ref<SceneObject> sender, float angle, int count, bool isResult,
                bool isWheelRunning);
  void LoadData(Bytes bytes);
  bool CheckRestoreData();
  float GetRotationPoint() const { return GetRotation(); }
};

class BigWheelCasinoSender : public CasinoSender {
  COMPONENT(BigWheelCasinoSender, CasinoSender)
 public:
  static void SpinButton(bool isEnabled);
  void SetSpinButtonTarget();  // the machine's spin button is the game's, until:
  void LoadSpinButtonTarget();
  static void SlotEventAnimation(bool isAward);
  static void OnLEDEffect(std::string_view message);
  void OnSpinText(bool) {}  // these machines' spin buttons keep their text

 private:
  BorrowedButton spinButton_;
};

// The big wheel's controller. The components that it works with are on the same object.
class BigWheelController : public Component {
  COMPONENT(BigWheelController, Component)
 public:
  enum class State {
    GameStart,
    GameRestart,
    GameCheck,
    GameWait,
    WheelStart,
    WheelEnd,
    WheelEndCheck,
    JackpotEvent,
    AwardStart,
    AwardEnd,
    ResultStart,
    ResultEnd,
    JackpotResultStart,
    JackpotResultEnd,
    GameEnd
  };

  Ref<BigWheelRotateManager> bigWheel, jackpotWheel;
  Ref<BigWheelPin> pin, jackpotPin;

  BigWheelInfo info;
  State state = State::GameEnd;
  bool isPlaying = false;
  bool isJackpotGame = false;  // the jackpot wheel is in play

  void StartBonusGame(const SlotBonusGameInfo& start) { RestartBonusGame({{}, start}); }
  void RestartBonusGame(const SlotInfoRestoreDataBonus& saved);
  void OnClickSpin();
  void OnSTOCallback() { OnClickSpin(); }
  void AwardEnd();  // a win is counted
  void GameEnd();   // the result panel has closed
  Routine SendMessageOnGameEnd();

  void SetRotatingPoint();
  void WheelRotationSetting();
  void UseBigWheel();
  void UseJackpotWheel();
  void OnAddScore(std::string_view message, std::string callback, int64_t point, bool animate,
                  Ref<SceneObject> target) const;
  // For the result panel of a jackpot, which plays the triggers of the grade.
  void OnAddScore(std::string_view message, std::string callback, int64_t point, bool animate,
                  int jackpotType, Ref<SceneObject> target) const;

 protected:
  void OnCreated() override;

 private:
  Routine GameStart();
  Routine GameRestart(Bytes progress);
  Routine BringIn();
  void SetUpScreen();
  void GameCheck();
  Routine WheelStart();
  Routine JackpotEvent();
  Routine AwardStart();
  Routine ResultStart();
  Routine JackpotResultStart();
  Routine JackpotResultEnd();

  void Save(RestoreLevel::Level level, float angle);  // only at that level
  void SetMusicVolume(float volume);
  BigWheelRotateManager& ActiveWheel() const { return *(isJackpotGame ? jackpotWheel : bigWheel); }
  int64_t LastSpin() const { return info.point.at(info.absCount - info.count - 1); }

  Ref<BigWheelObjectEventManager> eventManager;
  Ref<BigWheelSoundManager> soundManager;
  Ref<BigWheelTextUI> textUI;
  Ref<BigWheelRestore> restore;
  Ref<BigWheelCasinoSender> casinoSender;
  Ref<BigWheelValue> gameValue;
  Ref<SceneObject> infoSender;
  bool isWheelRunning = false, isResult = false;
};

// Drives the game from the keyboard, in the hub's place: 0 and 1 start it, and 2 spins.
class TestBigWheelBonusGame : public Component {
  COMPONENT(TestBigWheelBonusGame, Component)
 public:
  Ref<SceneObject> target;
  std::vector<int> bonusInfo{15, 75, 15};
  int betPoint = 0;  // per line

  void OnAddScore() { zqDebug::Log("OnAddScore"); }
  void OnAddScoreDone() { zqDebug::Log("OnAddScoreDone"); }
  void OnScoreResult() { zqDebug::Log("OnScoreResult"); }
  void OnBonusGameAddScore() { zqDebug::Log("OnBonusGameAddScore"); }
  void OnStopScoring() { zqDebug::Log("OnStopScoring"); }
  void OnBonusGameEnd();

 protected:
  void OnFrame() override;
};

class TestPinColliderEnter : public Component, public TriggerEnterHandler {
  COMPONENT(TestPinColliderEnter, Component)
 public:
  void OnTriggerEnter(Ref<Collider> other) override { zqDebug::Log(other->object->name); }
};

}  // namespace client::legacy
