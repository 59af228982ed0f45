#pragma once
// What the special symbols have beside their Symbol.
#include "engine/animation/tween.h"
#include "slots/framework/types.h"

namespace slots::s1039 {

using Look = SymbolVisualType;

// A pumpkin: it sticks where it lands, and shows a value in line bets or stands for a jackpot.
class LinkSymbol1039 : public Component {
  COMPONENT(LinkSymbol1039, Component)
 public:
  enum class LinkType { Normal, Jackpot, Sum };

  Ref<Symbol> symbol;
  LinkType linkType = LinkType::Normal;
  Ref<TextMesh> dpText;  // without one it keeps no value
  int jackpotGrade = -1;
  Ref<Renderer> spineRenderer;
  bool useChangeColor = false;
  Color collectValueColor;
  float collectDuration = 0;
  Ease collectEase = Ease::Linear;
  Color collectEndColor;
  float collectEndDuration = 0;
  Ease collectEndEase = Ease::Linear;

  static Ref<LinkSymbol1039> Of(Ref<Symbol> symbol);  // none for any other symbol
  static std::string GetKMB(int64_t value);           // empty for 0
  static std::string_view JackpotName(int grade);

  int64_t SetDP(int64_t value);  // returns the value that it has afterwards
  int64_t GetDP() const { return _dp; }
  int JackpotGrade() const { return jackpotGrade; }
  bool IsJackpot() const { return linkType == LinkType::Jackpot; }
  Vec3 Position() const { return object->Position(); }

  // --- looks that stay until the symbol is unlocked
  void Loop();
  void Appear();
  void AppearFromDoor(bool expectation);
  void Unlock();
  void LoadRegular();

  // --- steps of the link game
  void Hit();
  void Intro();
  int64_t Send();
  void ReadyReceive();
  void Receive(int64_t value, bool last);
  void Multiplied(int multiplier);
  void FullPumpkin();
  void FullPumpkinImmediately() { FullPumpkin(); }
  void ReadyCollect(bool isFull);
  int64_t Collect();

  // Moves with a symbol that bounces on its reel.
  void SyncYpos(Ref<SceneObject> target, float scale);
  void StopSyncYpos() { follow_.Stop(); }

 protected:
  void OnDisabled() override;

 private:
  void SetValueColor(Color color);
  Routine RestoreSortingOrder();

  int64_t _dp = 0;
  RoutineHandle follow_;
  int cachedAdditionalSortingOrder = 0;
  Tween spineValueTween;
};
ENUM_NAMES(LinkSymbol1039::LinkType, Normal, Jackpot, Sum)

// Opens the next locked board.
class UnlockSymbol1039 : public Component {
  COMPONENT(UnlockSymbol1039, Component)
 public:
  Ref<Symbol> symbol;

  void Appear();
  void Hit();
  Vec3 Position() const { return object->Position(); }
  void SyncYpos(Ref<SceneObject> target);
  void StopSyncYpos() { follow_.Stop(); }

 private:
  RoutineHandle follow_;
};

// Multiplies the link symbols around it.
class MultiplierSymbol1039 : public Component {
  COMPONENT(MultiplierSymbol1039, Component)
 public:
  Ref<Symbol> symbol;
  int multiplierValue = 2;

  void Hit();
  Vec3 Position() const { return object->Position(); }
};

// A jackpot symbol of the main grid.
class MiddleJackpotSymbol1039 : public Component {
  COMPONENT(MiddleJackpotSymbol1039, Component)
 public:
  Ref<SkeletonAnimation> skeletonAnimation;
  std::string longSpinAnim = "Longspin", appearAnim = "Appear";
  float appearToLongAbleTime = 0.3f;

  bool CanLongSpin() const;  // not while it already does, or has only just appeared
};

}  // namespace slots::s1039
