#pragma once
// A set of reels: a machine has one for the main game and one for free games. The hub drives it by
// messages, and gets "OnStopReelSpin", "OnStopEndReelSpin" and "OnStopReelSpinAll" back.
#include "engine/ui/describable.h"
#include "slots/legacy/hub/common.h"
#include "slots/legacy/reels/pay_line.h"
#include "slots/legacy/reels/reel_strips.h"

namespace client::legacy {

class ClassicUpDownReelManager;
class ROTManager;
class SlotGameController;
class SlotGameModel;
class SlotMachineStickyWildEvent;
class StickyWildReelEvent;
struct InitReelManagerInfo;

class ReelManager : public Component, public Describable {
  COMPONENT(ReelManager, Component)
 public:
  enum class UpdateMethod { NONE, UPDATE, FIXEDUPDATE, COROUTINE };  // NONE: reels move themselves

  // --- of the design
  Vec3 reelPosition;
  float reelWidth = 145, reelHeight = 140, symbolSpace = 0;
  float movingTime = 5;            // added to the shortest time of a spin
  std::vector<float> stopTimeGab;  // the pause before each reel stops
  bool cannotChangePayLine = false;
  std::vector<Ref<ReelStripsSprite>> reelStripsList;  // from the left; the first is cloned
  UpdateMethod updateInManager = UpdateMethod::NONE;
  std::vector<Ref<SceneObject>> OnSendMessageTargets;
  Curve animationCurve;  // of the change of speed in anticipation

  Ref<SlotGameController> controller;
  Ref<ROTManager> rotManager;
  Ref<SlotMachineStickyWildEvent> slotMachineStickyWildEvent;  // registers itself
  Ref<ClassicUpDownReelManager> classicUpDownReelManager;
  std::vector<PayLine> payLines;
  Vec3 StartPosition;
  int reelMoveEndCount = 0;  // reels that have come to rest
  bool isBreak = false;      // the player wants them to stop at once

  // --- set-up
  void InitReelManager(const InitReelManagerInfo& info);
  void InitReelStrips(const Grid<int>& reelStrips, int row, int col, float width, float space,
                      int symbolHeight);
  void InitReelPosition();
  void SetPosition(Vec3 position, float moveOnHide);
  void SetReelStrips(const Grid<int>& reelStrips);
  void SetReelStrips(int index, std::vector<int> strip);
  void InitPayLines(int count);
  void SetPayLines(const CommonDataType::Array2D& totalPayLines);
  void SetPayLine(int index, std::vector<int> rows);

  bool Show() const { return show; }
  void UseReelManager(bool isUse);
  Routine ChangeReelStripsActive(bool isActive, float delay);

  // --- a spin
  void SpinReel();
  void SetReelStopSymbolIndex(const CommonDataType::ObjectList& symbolsAndModel);
  void SetStopSymbols(const Grid<int>& symbols, const SlotGameModel& model);
  bool Fits(const Grid<int>& symbols) const;  // one for each visible cell
  // Each entry is a step, whose digits name the reels that stop together: 0, 21, 43.
  void SetReelStopOrder(std::span<const int> order);
  int GetOrderReelStopCount(int step) const;
  Grid<int> StopSteps() const;  // the reels of each step that has any
  Routine StopReel();
  void BreakReel();
  void HurryReels();  // to their stops, without anticipation
  void CopyReelSpeed(const ReelManager& other);
  void ResetAnticipation();  // and the break, for the next spin
  bool IsRunAll() const;
  bool IsStopAll() const;
  void SetCoroutineUpdateStart(bool active) { coroutineUpdateStart = active; }
  void ReelCoroutineUpdateStart();
  void OnReelMoveBreak(Ref<ReelStripsSprite> reel);
  void OnReelMoveEnd(Ref<ReelStripsSprite> reel);

  // --- what is shown
  int ReelCount() const { return static_cast<int>(reelStripsList.size()); }
  ReelStripsSprite& Reel(int index) const { return *reelStripsList.at(index); }
  int GetReelSize(int reelIndex) const { return Reel(reelIndex).reelSize; }
  std::optional<int> GetReelValue(int reelIndex, int lineNumber) const;
  std::optional<std::vector<int>> GetFirstLineValue() const;
  std::optional<std::vector<int>> GetPayLineValue(int lineNumber) const;
  Grid<int> GetDisplayReelSymbolIndex() const;                          // hidden cells too
  static Grid<int> GetChangeWantedValue(const Grid<int>& wantedValue);  // rows for columns
  void Describe(Description& out) override;

  // --- wins
  void PlayEvent(int stripIndex, int lineNumber, int64_t score, std::string_view eventType,
                 int eventValue);
  void PlaySymbol(int stripIndex, int lineNumber, int64_t score);
  void StopSymbol(int stripIndex, int lineNumber);
  void StopEventAll(int stripIndex, int lineNumber);
  void ShowPaylineEvent(int payLineIndex, std::span<const int64_t> payLineScore);
  void StopPaylineEvent(int payLineIndex, std::span<const int64_t> payLineScore);
  void PlayStickyEvent(int reelIndex, int lineIndex, bool isPlay);
  // Calls back with the reel, row and score of each cell on the winning lines.
  void EachLineCell(const auto& lineScores, const auto& visit) const {
    for (const auto& line : lineScores) {
      const std::vector<int>& rows = payLines.at(line.lineNum).indexList;
      for (int reel = 0; reel < std::ssize(rows); ++reel)
        visit(reel, rows[reel], line.scoreList.at(reel));
    }
  }

 protected:
  void OnStarted() override;
  void OnFrame() override;
  void OnFixedFrame() override;

 private:
  void CloneReels(int count);
  std::vector<int> ReelsOfStep(int step) const;
  Routine WaitUnlessBreak(double seconds);
  Routine StopStep(std::vector<int> reels, bool isFirst);
  Routine StopAllNow();
  Routine ReportAllStopped();
  Routine UpdateEachFrame();
  void UpdateReels(float seconds);
  void PlayPaylineEvent(int payLineIndex, std::span<const int64_t> scores, bool isPlay);
  void Tell(std::string_view message, const Value& argument = {});
  int IndexOf(Ref<ReelStripsSprite> reel) const;

  Ref<StickyWildReelEvent> stickyWildReelEvent;
  float moveDistanceOnHide = -1000;
  bool coroutineUpdateStart = false;
  bool show = true;
  bool isFirstActive = true;  // it has never been hidden
  RoutineHandle updating_, switching_;
};
ENUM_NAMES(ReelManager::UpdateMethod, NONE, UPDATE, FIXEDUPDATE, COROUTINE)

struct ReelSpeedInfo {
  float moveSpeed = 0, moveTime = 0, gabTime = 0, spinDelayTime = 0;
};

// The three speeds of a machine. Of each, only the shortest time of a spin takes effect.
class ReelSpeed : public Component {
  COMPONENT(ReelSpeed, Component)
 public:
  using Presets = std::array<std::optional<ReelSpeedInfo>, 3>;  // slow, normal, fast
  std::vector<Ref<ReelManager>> reelManager;  // not read: the reels keep their own speeds
  Presets speedInfo{ReelSpeedInfo{1200, 0, 0.4f, 1}, ReelSpeedInfo{1400, 0, 0.35f, 1},
                    ReelSpeedInfo{1600, 0, 0.25f, 1}};

  void SetReelSpeedInfo(const Presets& presets) { speedInfo = presets; }
  void OnClickSlowReelSpeed() { ChangeReelSpeed(0); }
  void OnClickNormalReelSpeed() { ChangeReelSpeed(1); }
  void OnClickFastReelSpeed() { ChangeReelSpeed(2); }
  void ChangeReelSpeed(int index);
  void OnClickReelMoveSpeed(float) {}
  void OnClickReelMovingTime(float) {}
  void OnClickReelStopTimeGab(float) {}
  void OnClickReelBreakDelayTime(float seconds);
};

}  // namespace client::legacy
