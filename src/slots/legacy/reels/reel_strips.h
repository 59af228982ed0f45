#pragma once
// One reel. It has a fixed number of cells; the one that leaves at one end comes back at the other
// with the next position of the strip. Told to stop, it takes the positions from a queue instead,
// which brings the server's symbols to rest on the visible rows.
#include "engine/animation/curve.h"
#include "slots/legacy/reels/symbol.h"

namespace client::legacy {

// A cell.
class ReelSprite {
 public:
  ReelSprite(int stripIndex, int symbolIndex, Ref<SceneObject> parent);

  Ref<SymbolSprite> symbol;
  Ref<SceneObject> child;   // what a feature has laid over it
  bool isChildOld = false;  // it was there before this spin
  int StripIndex, SymbolIndex;

  void ChangeReel(int stripIndex, int symbolIndex);
  void AddChild(Ref<SceneObject> overlay, bool usePosition);
  void RemoveChild();

  void PlaySymbol() { symbol->PlaySymbol(true, false); }
  void StopSymbol() { symbol->PlaySymbol(false, false); }
  void PlayAward(int64_t score);
  void StopAward();  // special symbols keep their pay box
  void PlayEvent(std::string_view type, int value) { symbol->ShowEvent(type, value); }
  void StopEvent() { symbol->StopEvent(); }
  void StopEventAll();
  void PlayScatter(bool animation, bool effect, bool rot);
  void PlaySymbolAnimationHide(bool active) { symbol->PlaySymbolAnimationHide(active); }
};

class ReelStripsSprite : public Component {
  COMPONENT(ReelStripsSprite, Component)
 public:
  enum class ExtendReelType { UpDown, Up };  // where the hidden cells are
  enum class UnitReelState {
    REEL_STOP,
    REEL_START,
    REEL_STARTSHAKING,
    REEL_MOVE,
    REEL_ENDING,
    REEL_ENDSHAKING_DOWN,
    REEL_ENDSHAKING_UP,
    REEL_END
  };
  enum class ReelDirection { UP = -1, DOWN = 1 };
  // With UPDATE and METHODCALL its manager moves it.
  enum class UpdateMethod { UPDATE, FIXEDUPDATE, COROUTINE, METHODCALL };

  // --- of the design; distances in units of the world, speeds per second
  ExtendReelType extendReelType = ExtendReelType::UpDown;
  ReelDirection moveDirection = ReelDirection::DOWN;
  UpdateMethod updateMethod = UpdateMethod::FIXEDUPDATE;
  int extendSize = 6;  // hidden cells
  float maxSpeed = 1000, acceleration = 5120, stopMaxSpeed = 1024;
  float moveReelSpeed = 300;  // in anticipation
  float moveUpAndDownReelSpeed = 600;
  float shakingSize = 32;  // of the wind-up and the spring-back
  float endShakingTime = 0.2f, endShakingUpTime = 0.3f;
  // The shake with which a classic reel lands.
  float shakeDuration = 0.1f, shakeAmount = 2, shakeMin = 3, shakeDecrease = 6, decreaseFactor = 1;
  int classicGameBlankSymbol = 20;
  // Gets "OnReelMoveEnding", "OnReelMoveBreak" when it lands and "OnReelMoveEnd" when it rests.
  Ref<SceneObject> OnSendMessage;
  // Designs state these too, and nothing reads them.
  float stopMinSpeed = 128, startAcceleration = 1024, stopAcceleration = 1024;
  float scaleValue = 1, scaleTime = 1, effectOutToFront = 10, scoreOutToFront = -10;
  bool showBound = true;

  // --- of its manager
  int reelSize = 1;  // visible rows
  float space = 0;
  int SymbolStartPosition = 0;  // a cell's height; 0: that of symbol 0
  float symbolStartPositionY = 0;
  Curve currentCurve;
  int orderReelStop = 0;
  float stopTime = 0;

  // --- of the current spin
  UnitReelState reelState = UnitReelState::REEL_STOP;
  float movePerSecond = 0;
  float addStopTime = 0;  // of anticipation
  bool isAddSpeed = false;
  bool stopNow = false;
  bool isReelMoveEnding = false;  // it has come to rest

  std::vector<int> reelStrips;

  void SetReelStrips(std::vector<int> strips);
  void InitReelDefaultPosition();
  void InitReelPosition(float offset);

  // --- motion
  void StartReelGame();
  bool StopReelGame();  // false while it winds up or has no symbols to stop on
  void UpdateReelStrips(float seconds);
  bool IsRun() const { return movePerSecond >= maxSpeed; }
  bool IsStop() const { return reelState == UnitReelState::REEL_STOP; }
  bool IsWindingUp() const;
  Routine Timer(float targetTime);                       // the wait of anticipation
  float TotalMoveTime() const { return totalMoveTime; }  // how much of it has passed
  Routine MoveReelOneShot(ReelDirection direction);
  void MoveCurrentReel(float distance);  // against its direction

  // --- what it stops on, top row first
  void SelectReelClean() { selectReel.clear(); }
  void SelectSymbolIndex(std::span<const int> selected);
  int GetChStripIndex(int symbol) const;              // its first position; 0 without one
  int GetSingleRandomChStripIndex(int symbol) const;  // any of them; -1 without one

  // --- cells, from the top
  int BaseLine() const { return baseLine; }  // the cell of line 0
  int MiddleLine() const { return middleLine; }
  std::deque<ReelSprite>& CurrentReel() { return currentReel; }
  ReelSprite& GetReel(int index) { return currentReel.at(index); }
  ReelSprite& GetFirstReel() { return GetReel(0); }
  ReelSprite& GetLastReel() { return currentReel.at(currentReel.size() - 1); }
  ReelSprite RemoveFirstReel();
  ReelSprite RemoveLastReel();
  void InsertFirstReel(ReelSprite cell);
  void InsertLastReel(ReelSprite cell);
  int GetStripIndex(int index) const;  // the strip has no ends
  int GetStripValue(int index) const { return reelStrips.at(GetStripIndex(index)); }

  // --- visible lines. A score below 1 ends what is shown.
  std::optional<int> GetLineValue(int lineNumber) const;
  ReelSprite& GetLineIndexReel(int lineIndex) { return GetReel(lineIndex + baseLine); }
  void PlayEvent(int lineNumber, int64_t score, std::string_view eventType, int eventValue);
  void PlaySymbol(int lineNumber, int64_t score);
  void PlayAward(int lineNumber, int64_t score);
  void StopSymbol(int lineNumber);
  void StopEventAll(int lineNumber);

 protected:
  void OnEnabled() override;
  void OnFixedFrame() override;

 private:
  void SetExtendSize();
  void MakeCells();
  void PlaceBeside(const ReelSprite& cell, const ReelSprite* neighbour, int side);
  void MoveReelState(float seconds);
  void UpdateReel();
  void UpdateSpeed(float seconds);
  void BeginShaking();
  bool ReelLerpStart(float progress);
  bool HasLanded();
  void Recycle(ReelDirection direction, int stripIndex);
  int NextStripIndex(ReelDirection direction);
  bool IsPastCentre(ReelDirection direction);
  void ClassicGameRemoveEqualsSymbol();
  Routine ShakingClassic();
  Routine UpdateEachFrame();
  ReelSprite* CellOfLine(int lineNumber);
  float CellY(int index) { return GetReel(index).symbol->GetPosition().y; }
  void Tell(std::string_view message);

  bool isClassic_ = false;
  int totalSize = 0, baseLine = 0, middleLine = 0;
  std::deque<ReelSprite> currentReel;
  std::vector<int> selectReel;  // positions still to come, the next one last
  float symbolHeight = 0;
  float removeBoundCenter = 0;     // the height of the middle cell
  int insertSymbolHeightTemp = 0;  // half the height of the cell inserted last
  std::vector<Vec3> reelStripsDefaultPositionList;
  float currentMovePerSecond = 0;  // before anticipation began
  float totalMoveTime = 0;
  float addReachPosition = 0;
  float lerpTime = 0;
  bool hasReached_ = false;         // the end of the shaking
  std::vector<Vec3> startPosition;  // of the cells, when the shaking began
  RoutineHandle updating_;
};
ENUM_NAMES(ReelStripsSprite::ExtendReelType, UpDown, Up)
ENUM_NAMES(ReelStripsSprite::UnitReelState, REEL_STOP, REEL_START, REEL_STARTSHAKING, REEL_MOVE,
           REEL_ENDING, REEL_ENDSHAKING_DOWN, REEL_ENDSHAKING_UP, REEL_END)
ENUM_NAMES(ReelStripsSprite::ReelDirection, UP, DOWN)
ENUM_NAMES(ReelStripsSprite::UpdateMethod, UPDATE, FIXEDUPDATE, COROUTINE, METHODCALL)

}  // namespace client::legacy
