#pragma once
// The views that the cells of the reels show. Every view is a copy of the design's base symbol,
// whose animator has a state for each symbol.
#include "slots/legacy/texts/casino_text.h"
#include "zqlibs/singleton.h"

namespace client::legacy {

class ReelManager;

class SymbolSprite : public Component {
  COMPONENT(SymbolSprite, Component)
 public:
  // The animator is told the states to play, or given parameters.
  enum class ControlType { CLIP, PARAMETER };

  ControlType controlType = ControlType::CLIP;
  int SymbolIndex = 0;
  int SymbolHeight = 0;
  bool effectUseSymbolIndex = false;  // every symbol has a pay box of its own
  Ref<Animator> symbol, eventAni;

  void Initialize(std::string symbolName, std::string effectName, int symbolIndex,
                  int symbolHeight);
  void ChangeSymbol(int symbolIndex, bool animation, bool effect, bool rot);

  // --- looks; "rot" is that of anticipation
  void PlaySymbol(bool animation, bool rot);
  void PlayPayBox(bool isPayBox);
  void PlayScatter(bool animation, bool effect, bool rot);
  void Stop();
  void PlaySymbolAnimationHide(bool active);
  void PlayStickyPayBox(bool isPlay) { SetBool("sticky_win", isPlay); }
  void SetType(int value);
  void InitType() { SetType(0); }
  void SetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value);
  void ShowEvent(std::string_view type, int value);
  void StopEvent();

  // --- texts
  void ShowScore(bool initValue) { textBase.SetInitValue(initValue); }
  void ShowScore(int64_t score) { textBase.SetNumValue(static_cast<double>(score)); }
  void SetFontColor(Color top, Color bottom) { textBase.SetFontColor(top, bottom); }
  void SetOutlineColor(Color color) { textBase.SetOutlineColor(color); }
  void SetShadowColor(Color color) { textBase.SetShadowColor(color); }
  void ToggleIndex();  // its number, for testers

  // --- its place in the world
  void SetName(std::string name);
  Vec2 GetSize() const;
  void SetSize(float x, float y);
  Vec3 GetPosition() const;
  void SetPosition(Vec3 position);
  void SetPosX(float x);
  void SetPosY(float y);
  void SetPosZ(float z);
  void AddPosition(Vec3 way) { SetPosition(GetPosition() + way); }
  void AddPosX(float x) { AddPosition({x, 0, 0}); }
  void AddPosY(float y) { AddPosition({0, y, 0}); }
  void AddPosZ(float z) { AddPosition({0, 0, z}); }
  void SetParent(Ref<SceneObject> parent);
  void MoveTowards(Vec3 target, float speed);

 protected:
  void OnEnabled() override;

 private:
  bool UsesParameters() const { return controlType == ControlType::PARAMETER; }

  std::string symbolAnimationName, effectAnimationName;  // what the names of states begin with
  Ref<SceneObject> index;
  Ref<zq::zqLudraText> indexText;
  TextBase textBase;
  std::string currentEvent;
};

// Makes the views, and knows how high each symbol is.
class SymbolManagerSprite : public zq::zqMonoSingleton<SymbolManagerSprite> {
  COMPONENT(SymbolManagerSprite, zq::zqMonoSingleton<SymbolManagerSprite>)
 public:
  Ref<SceneObject> baseSymbol;
  std::string findName = "SpriteSymbolBase";
  bool ReadyToUse = false;
  std::string symbolAnimationName = "SymbolAnim", effectAnimationName = "EffectAnim";
  // By the symbol's number; "default" for the others, "default2" for those from 100 on.
  std::map<std::string, int> symbolHeight;
  Vec3 symbolSize;

  void Init();
  void BaseSymbolInit();
  void FindBaseSymbol() { FindBaseSymbol(findName); }
  void FindBaseSymbol(std::string_view baseSymbolName);
  Ref<SymbolSprite> CreateSymbol(int index);  // without a parent
  int GetSymbolSize(int index) const;
};

using SymbolViews = std::vector<Ref<SymbolSprite>>;

// Turns the modes of anticipation into looks.
struct SymbolAnimationController {
  enum Mode { kStill, kExpecting, kWinning };

  static void ShowAnimation(const SymbolViews& symbols, int mode);
  // In the mode for as many reels as have come to rest.
  static void ShowWinNoMultiEventSymbol(const SymbolViews& symbols,
                                        std::span<const int> lineSymbolAni,
                                        const ReelManager& reelManager);
  static void ShowWinMultiEventSymbol(const SymbolViews& symbols, int mode) {
    ShowAnimation(symbols, mode);
  }
};

}  // namespace client::legacy
