#pragma once
#include "devtools/slot_pages/slot_machine_contents.h"

namespace slots {
class BaseReel;
}

namespace slots::devtools {

// One position of a strip.
class ReelStripsContentsSymbol : public Component {
  COMPONENT(ReelStripsContentsSymbol, Component)
 public:
  static constexpr Color ON_COLOR{0.08f, 0.3f, 0.5f, 1};

  Ref<Text> idText;
  Ref<Image> bg;

  void SetOn(bool value);
  void SetID(std::string_view id);

 protected:
  void OnCreated() override;

 private:
  Color defaultColor_;
};

// The stretch of a reel's strip around its visible rows, which are highlighted.
class ReelStripsContentsReel : public Component, public Describable {
  COMPONENT(ReelStripsContentsReel, Component)
 public:
  void Initialize(Ref<BaseReel> reel, int mainSymbolsLength);
  void SetupReel(int mainSymbolsLength);

  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  std::vector<Ref<ReelStripsContentsSymbol>> symbols_;  // from the bottom up
  Ref<BaseReel> reel_;                                  // owns the strip
  int currentIndex_ = -1;                               // of the strip, as the labels show it
  int stopSymbolIndex_ = 0;                             // the cell of the bottom visible row
};

// The page that shows the strips of the main reels.
class ReelStripsContents : public SlotMachineContents {
  COMPONENT(ReelStripsContents, SlotMachineContents)
 public:
  Ref<ReelStripsContentsReel> reelReference;

  void Initialize() override { SetupReels(); }

 private:
  void SetupReels();
};

}  // namespace slots::devtools
