#pragma once
// The reel that opens over a big block and scrolls through what the block pays.
#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"
#include "slots/framework/reels/vertical_reel.h"
#include "slots/machines/1042/merge_records_1042.h"

namespace slots::s1042 {

class VerticalReel1042 : public VerticalReel {
  COMPONENT(VerticalReel1042, VerticalReel)
 public:
  float moveTime = 1;  // of one step
  float hitTime = 0;   // nothing reads it

  Routine ReelNext() { return MoveReel(-symbolSize.y, moveTime, slowdownAnimationCurve); }

 protected:
  void OnStarted() override { OnSlotMachineStart(); }  // it is made after the machine's start
};

// Shows the label of the jackpot that its symbol stands for.
class JackpotSymbol1042 : public Component {
  COMPONENT(JackpotSymbol1042, Component)
 public:
  struct JackpotKind {
    RECORD(JackpotKind)
    std::string id;
    Ref<SceneObject> activeObj, particle;
  };

  std::vector<JackpotKind> jackpotKind;
  Ref<Symbol> symbol;

  void SetJackpotNum(std::string_view id);

 protected:
  void OnStarted() override;
};

class LinkResultReel1042 : public Component, public PointerDownHandler, public Describable {
  COMPONENT(LinkResultReel1042, Component)
 public:
  // The symbol that has arrived, the reel's look, its entry, and whether the value stays on it.
  using Callback = std::function<void(Ref<Symbol>, int, SymbolInfo, bool)>;

  static constexpr int MAIN_REEL_INDEX = 0;
  static constexpr int MULTIPLY_VALUE = 5;     // the super look shows a fifth of each value
  static constexpr int PARSE_REEL_VALUE = 10;  // an entry's id, divided by this, is its symbol
  static constexpr int JACKPOT_SYMBOL_ID = 1;
  static constexpr std::string_view SUBTITLE_SYMBOL_ID = "3", DEFAULT_SYMBOL_ID = "2";

  std::string reelName;  // of the block that it serves
  Ref<VerticalReel1042> reel;
  Ref<Symbol> frameSymbol;
  float jackpotHitTime = 2, autoCloseDuration = 10;
  Ref<SoundPlayer> touchPressSound;
  SymbolVisualType textIntroVisual = SymbolVisualType::Etc4, startVisual = SymbolVisualType::Etc4;
  SymbolVisualType emptyVisual = SymbolVisualType::Etc7, idleVisual = SymbolVisualType::Idle;
  SymbolVisualType coinVisual = SymbolVisualType::Etc8, subtitleVisual = SymbolVisualType::Etc3;
  SymbolVisualType superTextInVisual = SymbolVisualType::Etc1;
  SymbolVisualType superTextOutVisual = SymbolVisualType::Etc2;
  SymbolVisualType superFrameHitVisual = SymbolVisualType::Hit;
  float pressDelayTime = 0.5f, pressOnTime = 1;
  int jackpotIdGap = 14;  // the id of grade 0

  // Ends when the player has touched the reel, or has been waited for long enough.
  Routine OnStart(std::vector<SymbolInfo> entries, Vec3 position, int visualIndex,
                  bool isAutoStart);
  Routine MoveSubtitle();
  Routine MoveNext(SymbolInfo entry, Callback onValue);  // no call for a jackpot
  Routine MoveLast(Callback onArrival);
  Routine OnJackpotHit();
  void EndJackpot() { ShowOnSuperFrame(superTextInVisual); }
  void SetCoinValue(int64_t value);
  void OnTouched();

  bool IsJackpot(std::string_view id);       // a jackpot also takes the super text off the frame
  int GetJackpotGrade(std::string_view id);  // -1: it has none
  std::vector<std::string> ConvertReelStrip(const std::vector<SymbolInfo>& entries);

  void OnPointerDown(PointerEvent& event) override;
  void Describe(Description& out) override;

 protected:
  void OnStarted() override;

 private:
  Routine OnPressText(bool isAutoStart);
  Routine AutoClose();
  Ref<Symbol> Shown() const { return reel->GetMainSymbol(MAIN_REEL_INDEX); }
  Ref<Symbol> Entering() const { return reel->GetMainSymbol(MAIN_REEL_INDEX + 1); }
  void ShowOnSuperFrame(SymbolVisualType look);

  bool isTouched_ = true;
  int visualIndex_ = 0;  // 1: the super look
};

}  // namespace slots::s1042
