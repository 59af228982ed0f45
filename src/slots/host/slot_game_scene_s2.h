#pragma once
// Root of the scenes of numbered machines: loads the machine, hands it what the slot server
// answers, and keeps the player's money in step with what the machine pays and earns.
#include "engine/ui/describable.h"
#include "slots/host/slot_game_loader.h"
#include "slots/host/slot_game_player.h"
#include "slots/host/slot_game_scene_base.h"

namespace Kavrin::Lobby {
struct Slot_S2_Ans;
struct Slot_S2_Req;
}  // namespace Kavrin::Lobby

namespace slots {
class PopupBehaviour;
}

namespace client {

class SlotLoadingSlider;

class SlotGameScene_S2 : public SlotGameScene_Base, public Describable {
  COMPONENT(SlotGameScene_S2, SlotGameScene_Base)
 public:
  static constexpr int SCREEN_SIZE_WIDTH = 1280, SCREEN_SIZE_HEIGHT = 720;

  Ref<SceneObject> slotMachineRoot;
  Ref<SceneObject> LoadingBackground;
  Ref<SlotLoadingSlider> LoadingSlider;
  Ref<SceneObject> uiRoot;                     // around the control bar, in landscape
  Ref<SceneObject> TopGroup_V, BottomGroup_V;  // around the bars, in portrait
  std::vector<Ref<CanvasScaler>> scalerList;
  Ref<SceneObject> LetterBoxBottom, LetterBoxTop, LetterBoxHorizontal, LetterBoxVertical;

  SlotGamePlayer S2SlotPlayer;
  SlotGameLoader S2GameLoader;
  bool IsPlaying = false;  // a spin or feature runs

  Routine SetUp() override;
  void SetIsPlaying(bool isPlaying) override;
  int64_t GetCurrentBetting() const;
  void StopAutoSpin() override;
  void ShowTopUI();
  void HideTopUI();
  void ShowCurrentBettingValue(int64_t bet, float seconds);
  void BackButtonUp();
  static bool IsDeviceIPhoneXSeries() { return false; }

  // --- loading
  void ShowLoadingScreen() { SetLoadingScreen(true); }
  void HideLoadingScreen();  // and finishes the loading
  // Loads the machine, and passes the loader's data to `onLoaded` if that succeeds.
  Routine Loading(std::string slotID, std::function<void(const SlotGameLoader::Data&)> onLoaded);
  void PlayGame(const SlotGameLoader::Data& data);
  // Replaces the loading screen by an error box whose OK leaves the machine.
  void OnLoadFailed(const std::string& error);

  // --- requests
  void Send(const Kavrin::Lobby::Slot_S2_Req& request);  // has to be answered
  void Send_Slot_S2_Req_Enter();
  void Send_Slot_S2_Req_Bet(int64_t totalBet);
  void Send_Slot_S2_Req_Spin(const std::vector<int>& symbols, const std::string& buyFeatureValue,
                             int cheat);
  void Send_Slot_S2_Req_Choice(int choice);

  // --- the machine
  void OnMachineFailed();
  void ActiveJackPot();  // credits the jackpot of the last spin, if it had one
  void OnStateChangeHandler(const std::string& state);
  void OnPayCoinsHandler(int64_t coins);
  void OnEarnCoinsHandler(int64_t coins);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void LoadPrefabs() override;
  void OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice) override;
  void HoldMachine(bool hold) override;
  void RemoveLoadingScreen() override { SetLoadingScreen(false); }
  void TellBalance() override;

 private:
  bool isWinPending_ = false;  // the server has booked a spin that the machine has not yet paid
  // The server's balance has replaced the counted one: it holds all that the last answer pays.
  bool isBalanceFinal_ = false;

  // --- loading
  void SetupManagers();
  Routine SetSkins(int gameID);
  Routine LoadingStep_1();
  Routine LoadingStep_2();
  void SetLoadingScreen(bool show);
  Routine AdjustAverageBetImage(Ref<SceneObject> uiContainer);

  // --- popups of an upright machine in a desktop's window
  void OnTikoPopupOpened(Ref<slots::PopupBehaviour> popup);
  static void AdjustTikoPopupScale(slots::PopupBehaviour& popup);
  Routine UpdateTikoPopupScale();

  // --- answers
  void Slot_S2_Ans(Msg<Kavrin::Lobby::Slot_S2_Ans> answer);
  void OnAnswer(Msg<Kavrin::Lobby::Slot_S2_Ans> answer);
  void OnEnter(const Kavrin::Lobby::Slot_S2_Ans& answer, slots::EnterData data);
  void OnBet(slots::BetData data);
  void OnBetRefused();
  void OnSpecial(std::string_view response);
  void OnSpin(const Kavrin::Lobby::Slot_S2_Ans& answer, const slots::SpinData& data);

  void ApplyOverMoney(const Msg<Kavrin::Lobby::OverMoney_Ntf>& notice);
  void TakeServerBalance();
  void ShowChips();
  Routine ShowJackpot(int64_t chips);

  bool isPortraitSlot = false;
  bool IsInitBet = false;                                   // the first bet is set
  Msg<Kavrin::Lobby::OverMoney_Ntf> Receive_OverMoney_Ntf;  // waits for the end of the spin
  int64_t JackpotMoney = 0;                                 // chips, not yet added
  std::string awaited_;                                     // the last request
  RoutineHandle answerWatch_;
};

}  // namespace client
