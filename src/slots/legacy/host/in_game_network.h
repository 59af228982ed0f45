#pragma once
#include "slots/legacy/host/base_client.h"

namespace client::legacy {

class SlotGameLogicBase;

// The server client of a machine. It takes the logic's requests as messages, answers by calling the
// logic, and saves the steps of a game.
class InGameNetwork : public BaseClient {
  COMPONENT(InGameNetwork, BaseClient)
 public:
  Ref<SlotGameLogicBase> slotGameLogic;
  // The loading screen stays until the first is set and the second is not.
  bool isDataDone = false;
  bool isRestore = false;

  void GameStart();
  Routine GameEnd();  // once no step is on its way
  void ShowRestore(bool isShown) { isRestore = isShown; }

  void SendRestoreData(int step) override;  // with the data of the step before
  void SendRestoreData(int step, Bytes data);
  void ResetRestoreData();

  // Older records have their symbols row by row; the reels need them reel by reel.
  static void OnChangeDisplaySymbolValue(Held<SlotInfoGameStart> result);

 protected:
  void OnCreated() override;
  void OnInitGame(const InitAnswer& answer) override;
  void OnStartGame(Held<SlotInfoGameStart> result) override;
  void OnEndGame(const std::vector<double>& jackpot) override;
  void OnError(ERROR_TYPE type, PROTOCOL_TYPE protocol) override;
  void OnUpdateMoney(int64_t money) override;

 private:
  RestoreDataManager& Record() const;
  void ShowJackpotProgress(std::vector<double> progress) const;
};

}  // namespace client::legacy
