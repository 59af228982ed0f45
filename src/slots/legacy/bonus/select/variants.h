#pragma once
// The select games of the older machines that differ from the plain one.
#include "slots/legacy/bonus/select/select_game.h"
#include "slots/legacy/bonus/wheel/multi_step_wheel.h"

namespace client::legacy {

// A select game whose second stage is a wheel, which the wheel's own control sets spinning.
class SelectBonusSecondWheel : public SelectBonusGameManager {
  COMPONENT(SelectBonusSecondWheel, SelectBonusGameManager)
 public:
  Ref<SceneObject> wheel;

  void OnWheelEndEvent(WHEELSTEP step);
  void SecondWheelAddScore() { SetState(BonusGameState::Result); }
  void Describe(Description& out) override;

 protected:
  void GameSetting() override;
  Routine DoSecondGame() override;
  bool ReplaysCharacter() const override { return false; }
  Routine ReplaySecondStage() override;

 private:
  Ref<MultiStepWheelController> wheelController;
};

// Each pick brings a prize and one of twelve symbols, which flies to its place. The third symbol of
// a group ends the picks; the second stage only shows the multiplier.
class SelectFormulaBonusGameManager : public SelectBonusGameManager {
  COMPONENT(SelectFormulaBonusGameManager, SelectBonusGameManager)
 public:
  // By symbol.
  std::vector<Vec3> destinationPosition;
  std::vector<Ref<Sprite>> objectSprites;
  Ref<SceneObject> effect;  // copied onto each flying symbol

  static int GetIndex(int value) { return value >> 24; }
  static int GetScore(int value) { return value & 0xffffff; }
  static bool CheckList(const std::vector<int>& group) { return group.size() > 2; }
  int GetEndIndex(const ScoreList& list, int removeCount) const override;
  bool Verification() const override;
  void FormulaFirstAddScore() { EndHandOver(touchCount <= endIndex); }
  void FormulaSecondAddScore() { SetState(BonusGameState::Result); }
  void Describe(Description& out) override;

 protected:
  void GameSetting() override;
  void DoOpening() override;
  Routine DoResultCheck() override;
  Routine DoSecondGame() override;
  void DoEnd() override;
  void TellCharacter(int) override {}
  void PrizePick() override;
  Routine EndingPick() override;
  void ScoreViewer(int index) override;
  Ref<Sprite> MissedSprite() const override { return CurrentSprite(); }

 private:
  static bool IsPlayable();  // results of version 0 have no picks
  Ref<Sprite> CurrentSprite() const;
  void SendFlying(Ref<SceneObject> symbol, Vec3 destination);
  RoutineHandle EffectActive(Ref<SceneObject> effectCopy);

  std::vector<Ref<SceneObject>> destroyList;
};

// A negative value is an object with that prize. Objects fly into a row, and the third ends the
// picks.
class SelectObjectBonusGameManager : public SelectBonusGameManager {
  COMPONENT(SelectObjectBonusGameManager, SelectBonusGameManager)
 public:
  std::vector<Vec3> destinationPositons;
  bool secondObjectMove = false;  // the picked button of the second game flies away
  Vec2 secondObjectDestinationPosition;
  Ref<Sprite> objectSprite;
  Ref<Animator> addedEffect;
  int currentObjectCount = 0;

  std::vector<int64_t> ScoreListSetting(const ScoreList& list, int removeCount,
                                        int64_t betMoney) const override;
  int GetEndIndex(const ScoreList& list, int removeCount) const override;
  void ObejctFirstAddScore() { EndHandOver(touchCount <= endIndex); }
  void Describe(Description& out) override;

 protected:
  void Init() override;
  void GameSetting() override;
  void DoEnd() override;
  void TellCharacter(int index) override;
  void PrizePick() override { HandOver(std::abs(Current().score), "ObejctFirstAddScore"); }
  Routine EndingPick() override;
  void ScoreViewer(int index) override;
  Ref<Sprite> MissedSprite() const override { return objectSprite; }
  Routine ShowSecondPick(int index) override;

 private:
  Routine Injection(int index);

  std::vector<std::pair<Ref<SceneObject>, Vec3>> homes_;  // of what the second pick may move
};

}  // namespace client::legacy
