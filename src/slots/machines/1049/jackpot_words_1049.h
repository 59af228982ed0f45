#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1049/feature_info_1049.h"

namespace slots::s1049 {

// One letter of a jackpot's word.
struct JackpotAlphabet1049 {
  RECORD(JackpotAlphabet1049)
  Ref<SceneObject> root, display1, display2;
  bool IsOn = false;

  void SetActive(bool on);
  Vec2 GetPosition() const { return display1->Position(); }
  Vec3 GetLocalPosition() const { return display1->LocalPosition(); }
};

// The jackpots of the red free game, whose words are collected letter by letter.
class ExpandedJackpotHUD1049 : public Component, public Describable {
  COMPONENT(ExpandedJackpotHUD1049, Component)
 public:
  static constexpr std::string_view TRIGGER_IDLE = "Idle", TRIGGER_TO_IDLE = "ToIdle";
  static constexpr std::string_view TRIGGER_WIN = "Win";

  Ref<JackpotHUD> jackpotHUD;
  Ref<BenefitJackpotHUD> benefitJackpotHUD;
  Ref<SceneObject> grandLastEffect, majorLastEffect, minorLastEffect, miniLastEffect;
  Ref<Animator> grandAnimator, majorAnimator, minorAnimator, miniAnimator;
  std::vector<JackpotAlphabet1049> grand, major, minor, mini;
  Ref<SoundPlayer> lastEffectSFX, jackpotTriggerSFX;

  Ref<JackpotHUD> GetJackpotHUD() const { return jackpotHUD; }
  Ref<BenefitJackpotHUD> GetBenefitJackpotHUD() const { return benefitJackpotHUD; }
  void Clear();
  void IdleAnimation(Jackpot jackpot);
  void WinAnimation(Jackpot jackpot);
  void SetAllJackpotsActive(Jackpot jackpot, bool on);
  void SetAllJackpotsActive(Jackpot jackpot, int letterBits);  // the highest: the first letter
  void SetJackpotActive(Jackpot jackpot, int64_t letterIndex, bool on);
  bool IsJackpotTriggered(Jackpot jackpot);
  Vec2 GetJackpotPosition(Jackpot jackpot, int64_t letterIndex);
  // Empty, or none, for Jackpot::None.
  std::span<JackpotAlphabet1049> GetAlphabetList(Jackpot jackpot);
  Ref<Animator> GetAnimation(Jackpot jackpot) const;
  Ref<SceneObject> GetLastEffect(Jackpot jackpot) const;  // marks the only missing letter

  void Describe(Description& out) override;

 private:
  void SetAnimation(Jackpot jackpot, std::string_view trigger);
  void UpdateLastEffect(Jackpot jackpot);

  std::map<Jackpot, std::string_view> animationStateList_;  // the trigger set last
};

}  // namespace slots::s1049
