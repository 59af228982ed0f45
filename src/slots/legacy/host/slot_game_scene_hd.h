#pragma once
// Root of the scenes of machines up to 1000, and their only link to the lobby connection: it sends
// their requests, checks the answers and hands the good ones on.
// Its source is in slots/legacy/host, since builds of other areas leave the older machines out.
#include "protocol/Kavrin/Lobby/Slot_Init_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Start_Req.h"
#include "slots/host/slot_game_scene_older.h"

namespace Kavrin::Lobby {
struct Slot_End_Ans;
struct Slot_Init_Ans;
struct Slot_Start_Ans;
struct Slot_Step_Ans;
}  // namespace Kavrin::Lobby

namespace client {

class DVMinVipBetButtonController;
namespace legacy {
class SlotGameButtonState;
class SlotMachineGameButtonState;
}  // namespace legacy

enum class SFGAMESPEED { SPEED_NONE, SPEED_SLOW, SPEED_NORMAL, SPEED_FAST, SPEED_UNKNOWN };
ENUM_NAMES(SFGAMESPEED, SPEED_NONE, SPEED_SLOW, SPEED_NORMAL, SPEED_FAST, SPEED_UNKNOWN)

// What the server has kept of an interrupted game.
struct RestoreData {
  std::string restoreMainData, restoreFreeData;  // spin results, in Base64
  int restoreCoinValue = 0;
  std::vector<uint8_t> restoreStepData;
};

// An event that also tells whether all its listeners got through.
template <class... Args>
class CheckedEvent {
 public:
  template <class T, class C>
  void Add(T* target, void (C::*method)(Args...)) {
    event_.Add(target, [=, this](Args... args) {
      ++failures_;
      (target->*method)(args...);
      --failures_;
    });
  }
  void RemoveAllOf(const Object* owner) { event_.RemoveAllOf(owner); }
  [[nodiscard]] bool Raise(Args... args) {
    failures_ = 0;
    event_.Raise(args...);
    return failures_ == 0;
  }

 private:
  Event<Args...> event_;
  int failures_ = 0;
};

class SlotGameScene_HD : public SlotGameScene_Older {
  COMPONENT(SlotGameScene_HD, SlotGameScene_Older)
 public:
  static Ref<SlotGameScene_HD> Current();  // none: no older machine is open

  static constexpr int kTimeOutCode = 0;  // a step has not been answered

  Ref<DVMinVipBetButtonController> BetListCtr;
  std::vector<double> jackpot;  // multiples of the total bet, the highest grade first
  std::vector<int> betList;     // per line

  CheckedEvent<const std::string&, const RestoreData&> OnGameInit;
  CheckedEvent<const std::string&> OnGameStart;
  Event<> OnGameEnd;
  Event<> OnGameExit;
  CheckedEvent<bool> OnGameStep;
  Event<int, const std::string&> OnError;
  Event<int64_t> OnFreeChargeUpdateMoney;
  Event<bool> onInGameTouchEnable;
  Event<SFGAMESPEED> onSpeed;
  Event<bool> onMoneyAnimationPlay;

  // Wins that the lobby announces while the machine is open.
  int64_t nJackpot = 0;
  bool raiseJackpot = false, raiseTournament = false;
  int64_t raiseTournamentWinMoney = 0;

  bool IsPlaying() const override { return _isPlaying; }
  void SetIsPlaying(bool isPlaying) override;
  void OnMachineReady();  // it waits for the player, or for the next auto spin
  bool InGameTouchEnable() const { return _InGameTouchEnable; }
  void SetInGameTouchEnable(bool enable) override;
  SFGAMESPEED Speed() const { return _speed; }
  void SetSpeed(SFGAMESPEED speed);
  bool MoneyAnimationPlay() const { return _MoneyAnimationPlay; }
  void SetMoneyAnimationPlay(bool isPlaying);

  // --- requests
  void GameInit(int gameID);
  void GameStart(int gameID, int betPerLine, int selectLine, int coinValue,
                 const std::vector<int>& gameOption);
  void GameStep(int gameID, std::span<const uint8_t> stepData);
  void GameEnd(int gameID);

  // --- the machine's controls
  void SetBetPerLine(int betPerLine);
  bool GetAutoSpinState() const;
  int AutoSpinCount() const override;
  void StopAutoSpin() override;
  void SetBottomButtonSatate(bool enable) override;
  void SetSound(bool on) override;
  void OnClick_Help() override;
  void ProcessBackButton();

  void ChipUpdate(int64_t chip, int bit, int64_t bankChips, int bankFraction);
  void CheckMyPlayGameLog();
  Routine SetUp() override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnFrame() override;
  void OnGameLoadingComplete() override;
  void LoadPrefabs() override;
  void OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice) override;
  void TellBalance() override;
  void RemoveLoadingScreen() override;

 private:
  void Slot_Init_Ans(Msg<Kavrin::Lobby::Slot_Init_Ans> answer) override;
  void Slot_Start_Ans(Msg<Kavrin::Lobby::Slot_Start_Ans> answer);
  void Slot_Step_Ans(Msg<Kavrin::Lobby::Slot_Step_Ans> answer);
  void Slot_End_Ans(Msg<Kavrin::Lobby::Slot_End_Ans> answer);
  bool TakeInit(const Kavrin::Lobby::Slot_Init_Ans& answer);
  void Send(const IRuxMsg& request);
  template <class Request>
  void Resend(const Request& kept, std::string_view errorKey);
  void OnSilence();
  void LeaveIfReserved();
  bool CloseOpenList();
  bool EndAutoSpin();

  int nError_RequestCount = 0;  // requests sent again since the last good answer
  std::optional<Kavrin::Lobby::Slot_Init_Req> request_Init_Req;
  std::optional<Kavrin::Lobby::Slot_Start_Req> request_Start_Req;
  // A machine has one of the two.
  Ref<legacy::SlotGameButtonState> slotGameButtonState;
  Ref<legacy::SlotMachineGameButtonState> slotMachineGameButtonState;
  bool _isPlaying = false;
  bool _InGameTouchEnable = true;
  SFGAMESPEED _speed = SFGAMESPEED::SPEED_NORMAL;
  bool _MoneyAnimationPlay = false;
  RoutineHandle stepWatch_, answerWatch_;
};

}  // namespace client
