#pragma once
// Base of the scene roots of all slot machines. It handles the lobby server's notices, leaves for
// the lobby, loads the machine's loading screen and help, and updates the top bar.
#include "app/navigation/scene_root.h"
#include "protocol/irux_msg.h"

namespace Kavrin::Lobby {
struct CasinoFreeCharge_Ans;
struct MoneyInsurance_Ntf;
struct OverMoney_Ntf;
struct Restriction_Status_Ntf;
struct Slot_GoldSavingBank_Ntf;
struct Slot_GoldSystemEventRate_Ans;
struct Slot_Init_Ans;
struct Slot_Leave_Room_Ans;
}  // namespace Kavrin::Lobby

namespace client {

class SlotGameTopUI;
enum class SLOT_ASSET_TYPE : int;

class SlotGameScene_Base : public SceneRootBase {
  COMPONENT(SlotGameScene_Base, SceneRootBase)
 public:
  Ref<Canvas> MainCanvas;
  Ref<SceneObject> UIGameObject;               // around the top bar, in landscape
  Ref<SlotGameTopUI> MenuScript;               // the top bar
  Ref<SceneObject> HelpObject, LoadingObject;  // of the machine's bundles; none without them

  Routine SetUp() override;
  virtual void OnClick_Help();  // shows or hides it
  bool IsActiveHelp() const;

  void ShowMenuUI(float delay);
  void UpdateAllChipInfo();  // shows the balances of SlotGameProcess
  void UpdateAllChipInfo(int64_t chip, int bit, int64_t bankChips, int bankFraction);
  void UpdateChipInfo(int64_t chip, int bit);
  void UpdateBankChip(int64_t bankChips, int bankFraction);
  // Shows a free refill on the top bar, unless the player has left the machine meanwhile.
  void SetCasinoFreeCharge_Ans_PlayingS2(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer);
  virtual void SetIsPlaying(bool isPlaying) = 0;  // a spin or feature runs
  virtual void StopAutoSpin() = 0;
  virtual void SetBottomButtonSatate(bool /*enable*/) {}  // a numbered machine locks its own bar
  // The leave request is out: the machine stands still, unless the server refuses it.
  void BeginLeaving();

 protected:
  void OnCreated() override;
  void OnEnabled() override;

  virtual void OnGameLoadingComplete();
  virtual void LoadPrefabs();
  virtual void Slot_Init_Ans(Msg<Kavrin::Lobby::Slot_Init_Ans>) {}  // for the older machines
  virtual void OverMoney_Ntf(Msg<Kavrin::Lobby::OverMoney_Ntf> notice);
  virtual void HoldMachine(bool hold) = 0;
  virtual void RemoveLoadingScreen() = 0;
  // To the machine, which covers bets by a balance of its own: a notice has changed the player's.
  virtual void TellBalance() = 0;
  // Runs the action if no answer has come in time: the machine would wait for it for ever. Whoever
  // takes the answer stops the watch.
  RoutineHandle WatchAnswer(std::function<void()> onSilence);

  // Makes the machine's loading screen or help as an inactive child. If its bundle can't be used,
  // an error box is shown whose OK leaves the machine.
  Routine ZLoadAssetBundle(SLOT_ASSET_TYPE type);

 private:
  void InitPromotion();
  void MakeFromBundle(SLOT_ASSET_TYPE type, Ref<SceneObject> original);
  Routine ToggleHelp();
  Routine ShowMenuLater(float delay);
  Routine WaitForSilence(std::function<void()> onSilence);
  void OnLeaveRoom(Msg<Kavrin::Lobby::Slot_Leave_Room_Ans> answer);
  void OnSavingRate(Msg<Kavrin::Lobby::Slot_GoldSystemEventRate_Ans> answer);
  void OnSavingBank(Msg<Kavrin::Lobby::Slot_GoldSavingBank_Ntf> notice);
  void OnInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> notice);
  void OnRestriction(Msg<Kavrin::Lobby::Restriction_Status_Ntf> notice);

  RoutineHandle leaveWatch_;
};

}  // namespace client
