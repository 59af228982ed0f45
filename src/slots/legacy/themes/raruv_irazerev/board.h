#pragma once
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/content/localization.h"
#include "engine/ui/describable.h"
#include "slots/legacy/hub/common.h"

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class CasinoText;
class WildBlockEffect;
class WildThrowingEffect;

// The board of the free games: three boxes of six values. One highlight runs to the box that the
// server has awarded, and a second to the value. board.cpp fills it; board_award.cpp runs them.
class MovementFreeGame : public Component, public Describable {
  COMPONENT(MovementFreeGame, Component)
 public:
  enum class Move { LEFT, RIGHT, TOP, BOTTOM };
  enum class Direction { TOP_AND_BOTTOM, LEFT_AND_RIGHT };      // of the rows, or of the boxes
  enum LineCount { ROW = 3, COLUMN = 6 };                       // boxes, and values in each
  enum class Type { SPIN, WILD, SCORE, NONE };                  // the boxes from the left
  enum class TextRowLine { LEFT, CENTER, RIGHT, COUNT, NONE };  // the texts of a wild row
  using Values = std::vector<int64_t>;                          // wilds below 0: so many wild reels

  Type WinRowType = Type::NONE;

  // The scores are in total bets.
  void InitGame(Values spins, Values wilds, Values scores, int64_t totalBet);
  void InitVariableSetting(int64_t typeCode, int64_t value, Grid<int64_t> cellEvents);
  void SetWinRowType(int64_t typeCode);
  bool IsStartGame() const;  // the spin has an award to present
  Routine ChangeWildEffect();
  void ChangeWildList(int64_t needed);  // deals the wild box anew; 0: any values will do
  void InitRandomList();
  const Values& ValuesOf(Type box) const { return boxes_.at(static_cast<size_t>(box)).values; }
  static int GetMaxBlockIndex(const Values& values, Type box);  // the row of the best one
  static std::string GetMaxBlockName(Type box);

  Routine ShowAward();
  void OnAwardScoreAnimationEnd() { IsScore = false; }
  Routine HideBackGround();
  static Routine FadeOutObject(Ref<SceneObject> target, float seconds);
  void HideCharacter();
  void ShowCharacter();
  bool IsSetUp() const { return isSetUp_; }  // false: the finder has reported a missing part
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  struct Box {
    Ref<SceneObject> canvas;
    Values values;
  };

  // --- the boxes
  Box& BoxOf(Type box) { return boxes_.at(static_cast<size_t>(box)); }
  void InitText(Type box, Values values);
  void InitTextPrefab(Type box);
  Ref<SceneObject> RowText(Type box, std::string name, float x, int row);
  static void SetText(SceneObject& holder, Type box, int64_t value, TextRowLine column);
  void InitMaxBlock(Type box);

  // --- animators and sounds
  void SetSound(const std::string& key, const std::string& path);
  void PlaySpinSound(const std::string& key);
  void SpinSound(bool isLastStep);
  void SetInteger(const std::string& animator, std::string_view parameter, int value);
  void Control(const std::string& animator, int value) { SetInteger(animator, "control", value); }
  void Place(const std::string& animator, Vec2 place, float z);

  // --- the highlights
  Vec2 BoxPosition(int box) const { return {mainSpinMoveX * static_cast<float>(box - 1), -20}; }
  void InitSubSpinPosition();
  Routine StartBonusGame();
  void StartSetting(Direction direction, int count, int winIndex);
  void ChangePosition();
  void ChangeMoveType(Move atFirst, Move atLast);
  void PlaceHighlight();
  Routine StartRowMove();
  Routine StartRowSpin();
  Routine MovementRow(float endTime, float increase);
  Routine StartColMove();
  Routine StartColSpin();
  int GetWinColIndex();
  void ColSpinSetting(int steps, bool isUpwards);
  Routine MovementCol();
  void ShowBlockBlind();
  void SetBlockBlindPosition(int leftBox, int rightBox);
  void HideBlockBlind();

  // --- the awards
  Routine ResetAnimatorValue();
  Routine EndBonusGame();
  Routine OnAwardSpin();
  Routine OnAwardWild();
  Routine OnAwardScore();
  void HideBonus();
  void ResetAwardText();

  std::array<Box, ROW> boxes_;
  Ref<SceneObject> textPrefab, maxBlockPrefab;
  std::array<Ref<SceneObject>, 2> blockBlind;  // cover the boxes that are not awarded
  Ref<WildThrowingEffect> throws_;
  Ref<WildBlockEffect> blocks_;
  Ref<zqLudraText> awardTextSpin;
  Ref<Localizer> awardLocalizeTextSpin;
  Ref<CasinoText> awardTextScore;
  std::map<std::string, Ref<Animator>> animators;  // by the names of their objects
  std::map<std::string, Ref<AudioSource>> audioSources;
  float mainSpinMoveX = 0;                         // from box to box
  std::array<Vec2, COLUMN> subSpinStartPositions;  // the rows of the awarded box

  Values wildList;  // all that the wild box may show
  int64_t batting = 0;
  int64_t winColValue = 0;
  Grid<int64_t> winReelInfo;

  bool isHighlightShown_ = false, hasStopped_ = false;
  Direction DirectionMove = Direction::LEFT_AND_RIGHT;
  Move MoveState = Move::RIGHT;
  int lineCount = ROW, CurrentIndex = 0, WinIndex = 0;
  int ColWinCount = 0;  // rows that hold the awarded value
  // The row highlight begins to slow down when it passes this row in this direction.
  int SlowIndex = 0;
  Move SlowDirectionState = Move::BOTTOM;
  float repeatTime = 0;  // between two steps of the box highlight
  bool IsScore = false;  // credits are being counted up
  bool isSetUp_ = false;
};

}  // namespace client::legacy
