#pragma once
#include "slots/legacy/hub/extension.h"
#include "slots/legacy/hub/model.h"

namespace client::legacy {

class SlotGameController;
class SlotGameReelEventBase;

// Draws what SlotGameReelEventBase presents.
class SlotGameReelEventExtension : public Extension {
  EXTENSION(SlotGameReelEventExtension, Extension)
 public:
  Ref<SlotGameReelEventBase> eventController;

  virtual void ShowReelEvent(Ref<SlotGameModel>, int /*reelIndex*/) {}
  virtual void EndReelEvent(Ref<SlotGameModel>, int /*reelIndex*/) {}
  virtual void EndReelEventAll(Ref<SlotGameModel>) {}
  virtual void ShowSymbolScore(int /*reelIndex*/, int /*lineIndex*/, int64_t /*eventSet*/,
                               int64_t /*score*/) {}
  virtual void ShowSymbolEvent(int /*reelIndex*/, int /*lineIndex*/, int64_t /*eventSet*/) {}
  virtual void PayLineObjectSortingLayer(std::string_view /*sortingLayerName*/, int /*order*/) {}
  virtual void ShowPayLineAll(const std::vector<LineScore>&) {}
  virtual Routine ShowPayLineOrder(std::vector<LineScore>) { co_return; }
  virtual void StopPayLineAll(const std::vector<LineScore>&) {}
  virtual void ShowPayLineEvent(Ref<SlotGameModel>, const LineScore&) {}
  virtual void StopPayLineEvent(const LineScore&) {}
  virtual void ShowSymbolEventAll(Ref<SlotGameModel>) {}
  virtual void StopEventAll() {}
  virtual void StopEventBonusScatter(Ref<SlotGameModel>) {}
  HOOKS(SlotGameReelEventExtension, ShowReelEvent, EndReelEvent, EndReelEventAll, ShowSymbolScore,
        ShowSymbolEvent, PayLineObjectSortingLayer, ShowPayLineAll, ShowPayLineOrder,
        StopPayLineAll, ShowPayLineEvent, StopPayLineEvent, ShowSymbolEventAll, StopEventAll,
        StopEventBonusScatter)
};

// Presents a result on the reels: the events of each reel as it stops, then the winning lines,
// together and one by one, over and over. It owns the order and the pace; without an extension
// that draws, it logs.
class SlotGameReelEventBase : public Component {
  COMPONENT(SlotGameReelEventBase, Component)
 public:
  enum class PayLineType { ALL, ORDER };  // how the lines appear together

  Ref<SlotGameController> gameController;
  float lineEventDelay = 0.5f;             // all lines together; a single one in play by hand
  float lineEventDelayFreeAndAuto = 0.2f;  // a single one otherwise
  float lineEventDelayAll = 0.2f;          // after the last single line
  float lineEventOrderDelay = 0.2f;        // for extensions that show them in order
  Ref<SlotGameReelEventExtension> extension;
  PayLineType IsPayLineType = PayLineType::ALL;
  bool IsPlayingShowLineEvent = false;
  bool ReserveToStopLineEvent = false;  // the flow has asked for the end
  bool ShowOnce = false;                // every line was shown, or the player has skipped

  virtual void ShowSymbolScore(int reelIndex, int lineIndex, int64_t eventSet, int64_t score);
  virtual void ShowSymbolEvent(int reelIndex, int lineIndex, int64_t eventSet);
  virtual void ShowSymbolEventAll(Ref<SlotGameModel> model);
  virtual void ShowPayLineEvent(Ref<SlotGameModel> model, const LineScore& lineScore);
  virtual void PayLineObjectSortingLayer(std::string_view sortingLayerName, int orderInLayer);
  virtual void ShowPayLineAll(const std::vector<LineScore>& lineScores);
  virtual Routine ShowPayLineOrder(std::vector<LineScore> lineScores);
  virtual void StopPayLineAll(const std::vector<LineScore>& lineScores);
  virtual void StopPayLineEvent(const LineScore& lineScore);
  virtual void StopEventAll();
  virtual void StopEventBonusScatter(Ref<SlotGameModel> model);
  virtual void ShowReelEvent(Ref<SlotGameModel> model, int reelIndex);
  virtual void ShowReelEventAll(Ref<SlotGameModel> model);
  virtual void EndReelEvent(Ref<SlotGameModel> model, int reelIndex);
  virtual void EndReelEventAll(Ref<SlotGameModel> model);

  virtual RoutineHandle StartShowLineEvent(Ref<SlotGameModel> model);
  virtual void EndShowLineEvent();   // once every line was shown
  virtual void StopShowLineEvent();  // at once
  virtual Routine ShowLineEvent(Ref<SlotGameModel> model);
  float GetPayLineDelayTime() const;

 private:
  Routine ShowLinesTogether(std::vector<LineScore> lines);
};

}  // namespace client::legacy
