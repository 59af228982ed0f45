#pragma once
// The open slot machine, from its entry in the lobby until the player is back there: then the lobby
// ends this object. Machines count money in thousandths of a chip.
#include "app/base/singleton.h"
#include "protocol/irux_msg.h"
#include "slots/host/slot_game_datas.h"

namespace client {

class SlotGameScene_Base;
class SlotGameScene_Older;
class SlotGameScene_S2;

class SlotGameProcess : public MonoSingleton<SlotGameProcess> {
  COMPONENT(SlotGameProcess, MonoSingleton<SlotGameProcess>)
 public:
  SLOT_GID_TYPE enSlotGameType = SLOT_GID_TYPE::TYPE_NONE;
  // Where in the lobby the player has chosen it.
  Kavrin::Lobby::SLOT_DISPLAY_AREA SlotDisplayArea{};
  int SlotDisplayAreaIndex = 0;
  std::string SlotDisplaylocation;
  int ScreenType = 0;      // 1: portrait, 0: landscape
  int Bit = 0;             // thousandths of a chip, below one
  int64_t serverChip = 0;  // as the server of a numbered machine told them last
  int serverBit = 0;
  bool isReconnectSlotGame = false;  // it goes on with a game that was left
  bool IsLoaded = false;             // open, or being opened
  // The player has left, or a new login has begun. The machine runs on while its scene fades, but
  // its requests are dropped and its bets and wins no longer count.
  bool IsClosed = false;
  bool IsReservation_LeaveRoom = false;  // the player leaves after this spin
  int64_t recommendbet = 0;
  int CurrentBetPerLineIndex = 0;    // from 1, in the catalogue's list
  Ref<SlotGameScene_Older> HDScene;  // the root of the open scene, by generation
  Ref<SlotGameScene_S2> S2Scene;
  bool ActiveOverMoneyNtf = false;  // above the limit of money

  // A new login has begun: the player's account follows the server again, and not the machine.
  bool IsCutOff() const { return IsLoaded && IsClosed; }
  bool IsHD() const { return enSlotGameType == SLOT_GID_TYPE::TYPE_HD; }  // an older machine
  // Whether notices of the balance are for the open machine, which then tells the account.
  static bool KeepsBalance();

  int GameID() const { return gid_; }
  void SetGameID(int gameID);

  // --- money. The setters also update the player's account.
  int64_t Chip() const { return chip_; }
  void SetChip(int64_t chip);
  int64_t ChipBank() const { return chipBank_; }
  void SetChipBank(int64_t chips);
  int ChipBankFloat() const { return chipBankFloat_; }
  void SetChipBankFloat(int fraction);
  int64_t TotalBit() const { return chip_ * 1000 + Bit; }
  void SetTotalBit(int64_t bits);
  void SetBalance(int64_t chip, int bit);                    // as the server tells it
  static bool IsValidVIPBetAmount(int64_t) { return true; }  // no grade limits a bet
  int64_t RecommendBet() const;  // the bet of a numbered machine; per line for the older ones

  // --- entry and exit
  void SetSlotGameStart(int gameID, int screenType, Kavrin::Lobby::SLOT_DISPLAY_AREA area,
                        int areaIndex, std::string location);
  bool IsPlaying() const;
  void Request_SlotLeaveRoom();  // at once
  void MoveSlotLobby();
  void Reservation_ExitRoom();  // at once, or after the spin that is playing

  // --- messages
  void Send(const IRuxMsg& request) const;       // to the lobby server, unless IsClosed
  void ErrorMoveSlotLobby(std::string message);  // an error box, whose end leaves the machine
  // A notice whose OK leaves the machine if the player can't afford the lowest bet.
  void ShowMessageBox(std::string message);
  // All kinds of error get the same box.
  void ShowMessageBox(int /*kind*/, std::string message) { ShowMessageBox(std::move(message)); }

  void SetSlotSound(bool on);  // the player's switch, which is stored
  void ApplySoundOptions();    // to the machine that has been loaded
  void SetBottomButtonSatate(bool enable);
  void OnClick_Help();

 private:
  bool IsS2() const { return enSlotGameType == SLOT_GID_TYPE::TYPE_S2; }
  Ref<SlotGameScene_Base> Scene() const;
  void StopAutoSpin();
  Routine LeaveAfterError(std::string message);

  int gid_ = 0;
  int64_t chip_ = 0, chipBank_ = 0;
  int chipBankFloat_ = 0;
};

}  // namespace client
