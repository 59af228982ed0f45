#pragma once
// Components of the symbols of machine 1040.
#include "slots/framework/reels/symbols/symbol.h"

namespace slots::s1040 {

// The whole stack; cut at the bottom with one or two cells left; its centre; cut at the top.
enum class WildBGType { Full, B1, B2, C, T1, T2 };

// The tall picture behind a stack of three wilds. The middle one carries it.
class WildBG1040 : public Component {
  COMPONENT(WildBG1040, Component)
 public:
  using Sprites = std::vector<Ref<Sprite>>;  // by WildBGType

  Ref<SpriteRenderer> bg;
  Sprites sprites_0, sprites_1, sprites_2, sprites_3, sprites_4;  // by reel
  Ref<Symbol> symbol;
  Color idleColor, spinColor, disableColor;

  int symbolIndex = 0;  // in the reel's whole list
  int reelIndex = 0;
  static bool& starSpinning() { return RunState<State>().starSpinning; }

  void SetBG(int reel);
  void UpdateBGSprite(WildBGType type);
  void UpdaetBGForSpin();
  void UpdaetBGForStop();
  const Sprites& GetSprites(int reel) const;
  void UpdateBGColor(Color color);

 protected:
  void OnDisabled() override;

 private:
  struct State {
    bool starSpinning = false;
  };
};

// Sevens in a row overlap: each is drawn behind the one before.
class SymbolSeven1040 : public Component {
  COMPONENT(SymbolSeven1040, Component)
 public:
  Ref<Symbol> symbol;
  Ref<SortingGroup> sortingGroup;
  int sevenOrder = 0;

  void SetSevenOrder(int order);

 protected:
  void OnCreated() override;
  void OnDisabled() override { SetSevenOrder(0); }
};

}  // namespace slots::s1040
