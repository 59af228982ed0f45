#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1053/bingo/bingo_checker_1053.h"
#include "slots/machines/1053/bingo/cell_1053.h"

namespace slots::s1053 {

// The sum of the cells that have paid.
class BingoRewardPanel1053 : public Component, public Describable {
  COMPONENT(BingoRewardPanel1053, Component)
 public:
  Texts coinTextArray;
  float coinDuration = 1;
  Ref<SceneObject> target;  // of the trails
  Ref<Animator> animator;
  int64_t coins = 0;

  void SetCoins(int64_t sum);  // 0 is shown as no text
  void AddCoins(int64_t added, bool isEnter);
  void HitEffect() { SetTrigger(animator, "Hit"); }
  Vec3 GetTrailTargetPosition() const { return target->Position(); }
  void Close(Ref<BingoReward1053> reward);
  // The closing animation calls these two at its end.
  void CloseAsync();
  void Unactive();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Ref<BingoReward1053> reward_;
};

// Pays the complete lines cell by cell. It stops at a mini game, and goes on from there afterwards.
class BingoReward1053 : public Component {
  COMPONENT(BingoReward1053, Component)
 public:
  // A cell on one line.
  struct RewardInfo {
    RewardInfo(Ref<Cell1053> cell, int64_t wheelResult, int64_t lineBet);
    std::string ToString() const;

    Ref<Cell1053> cell;
    CellType cellType;  // before it has paid
    bool isReward = false;
    bool isJackpot = false, isWheel = false, isMiniGame = false, isPlayedMiniGame = false;
    int jackpotGrade = -1;
    int64_t coins = 0;  // beside what its feature pays
    int64_t stopWheelCondition = 0, lingBet = 0;
  };

  Ref<TrailManager1053> trailManager;
  Ref<PopupManager1053> popupManager;
  Ref<ExtraManager1053> extraManager;
  Ref<SlotMachine1053> slotMachine;
  Ref<WheelFeature1053> wheelFeature;
  Ref<BingoRewardPanel1053> rewardPanel;
  Ref<JackpotHUD1053> jackpotHUD;
  Ref<SoundPlayer> sfxOpenRewardPanel, sfxCloseRewardPanel, sfxJackpotBell, sfxWheelHit;
  std::vector<Ref<SoundPlayer>> sfxMiniGameIntroArray;
  float rewardPanelDelayTime = 0, rewardCellDelayTime = 0;
  float openCloseFeatureDelayTime = 0.45f, openCloseWheelFeatureDelayTime = 0.83f;

  bool isRewardPanelClose = false;

  // When entering, the cells before the running mini game count as paid.
  Routine RewardStart(BoardCells board, BingoResult result, bool isEnter);
  Routine Reward();
  void CloseRewardPannel();
  void Clear() { rewardInfo_.clear(); }

 private:
  using Line = std::vector<RewardInfo>;

  void InitializeRewardInfo(const BoardCells& board);
  int64_t SkipPaidCells();
  void RestoreUnpaidJackpots(const std::set<int>& paidGrades);
  int64_t PaidJackpot(int grade, std::set<int>& gradesSeen) const;
  Routine OpenRewardPanel(bool isEnter, int64_t coins);
  static void RestoreLine(const Line& line);
  // False: it has stopped at a mini game.
  Task<bool> PlayRewardInfos(Line* line, std::set<int>* gradesSeen);
  Routine PlayRewardInfo(RewardInfo* record);
  // Each returns what the feature pays.
  Task<int64_t> ShowJackpot(RewardInfo record);
  Task<int64_t> PlayJackpot(RewardInfo record);
  Task<int64_t> PlayWheel(RewardInfo record);
  Task<int64_t> PlayMiniGameWin(RewardInfo record);

  std::map<int, Line> rewardInfo_;  // by line index
  BingoResult bingoResult_;
};

}  // namespace slots::s1053
