#pragma once
// The Zazura bonus: in each of two turns a light runs over the board and stops on a multiplier.
#include "engine/animation/animator.h"
#include "engine/ui/button.h"
#include "slots/legacy/bonus/casino_sender.h"
#include "slots/legacy/states/restore_base.h"
#include "slots/legacy/themes/classic/scarab_board.h"

namespace client::legacy {

class CasinoString;

// The bonus list: the total, the type, a multiplier that is not used, and that of each turn.
struct ScarabBonusGameInfo {
  int64_t totalScore = 0, multiplication = 0, type = 0;
  std::vector<int64_t> scores, multiple;  // by turn
  int count = 0, absCount = 0;
  int64_t betMoney = 0;

  ScarabBonusGameInfo() = default;
  explicit ScarabBonusGameInfo(const SlotBonusGameInfo& start);
  int GetCount() const { return absCount - count; }
};

class ScarabBonusGameAnimatorEvent : public Component {
  COMPONENT(ScarabBonusGameAnimatorEvent, Component)
 public:
  Ref<Animator> inGameAssets;

  void CameraUp() { Set("game_camera", 1); }
  void CameraDown() { Set("game_camera", 0); }
  void MoveGoldObject(int value) { Set("move_bonus_object", value); }
  void MoveGoldObjectReset() { MoveGoldObject(0); }
  void SetGold1(int value) { Set("gold_1", value); }
  void SetGold2(int value) { Set("gold_2", value); }
  void Reset1() { inGameAssets->SetTrigger("reset1"); }
  void Reset2() { inGameAssets->SetTrigger("reset2"); }

 private:
  void Set(std::string_view parameter, int value);
};

class ScarabBonusGameController : public CasinoSender {
  COMPONENT(ScarabBonusGameController, CasinoSender)
 public:
  enum class State {
    BonusStart,
    Opening,
    Check,
    Restore,
    Wait,
    GameStart,
    GameRunning,
    GameEnd,
    Result,
    End
  };
  static constexpr int maxGameCount = 2;

  Ref<ScarabBonusGame> scarabBonusGame;
  Ref<ScarabBonusGameAnimatorEvent> animatorEvent;
  Ref<ScarabBonusGameGold> gold;
  Ref<ScarabBonusGameSound> sound;
  Ref<Button> gameStartButton;
  Ref<CasinoString> betScore, totalScore;
  int playTime = 0;  // seconds before the light makes for its target

  ScarabBonusGameInfo info;
  State state = State::End;
  int currentCount = 0;  // turns begun
  int targetNumber = 0;
  bool isPlaying = false, isRestoreGame = false;

  void StartBonusGame(const SlotBonusGameInfo& start) { RestartBonusGame({{}, start}); }
  void RestartBonusGame(const SlotInfoRestoreDataBonus& saved);
  void OnButtonClick();
  void OnSTOCallback() { OnButtonClick(); }
  Routine End();  // the result panel has closed
  void OnAddScore(std::string_view message, std::string callback, int64_t point, bool animate,
                  Ref<SceneObject> target) const;

  // --- for the design's animations
  void SetActiveButton(bool isShown) { gameStartButton->object->SetActive(isShown); }
  void ShowButton() { gameStartButton->interactable = true; }
  void HideButton() { gameStartButton->interactable = false; }
  void GoldMoveEnd() { goldMoveEnd = true; }
  void OnEndGameCameraIntro() {}
  Routine OnEndGameCameraOutro();
  void MoveGoldObject(int index) { animatorEvent->MoveGoldObject(gold->MoveGoldObject(index)); }
  void SetGold1(int index) { animatorEvent->SetGold1(gold->GetGoldNumber(index)); }
  void SetGold2(int index) { animatorEvent->SetGold2(gold->GetGoldNumber(index)); }
  void SetGoldFirst();
  void SetGoldSecond();

  // --- progress: the piece and the number of the turn that has begun, and the cells of the reels
  void SaveRestore_GameStart();
  void SaveDisplayReelSymbolData();
  void CallBackDisplayReelSymbol(const Grid<int>& cells) { displaySymbol = cells; }
  void SaveRestoreData(Ref<SceneObject> receiver, int goldNumber, int count,
                       const Grid<int>& cells);
  void LoadRestore(const Bytes& bytes);
  void LoadRestoreData(Bytes bytes) { data = std::move(bytes); }
  int GetRestoreGoldNumber() const { return data.at(0); }
  int GetRestoreCount() const { return data.at(1); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Routine Opening();
  Routine Restore();
  Routine Check();
  Routine ShowBoard();
  Routine GameEnd();
  void Result();
  void RaiseCamera();
  void SetGolds(int value);
  void ChooseTarget(int turn);
  void ShowAmounts(int64_t total);

  Ref<SceneObject> sender;
  bool goldMoveEnd = false;
  Grid<int> displaySymbol;
  Bytes data;
};

}  // namespace client::legacy
