#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots {
class JackpotHUD;
}
namespace slots::s1057 {

// The frame of the free spins, the counter and the win of the link feature, and the jackpots.
class SlotUI1057 : public Component {
  COMPONENT(SlotUI1057, Component)
 public:
  Ref<JackpotHUD> jackpotHUD;
  Ref<Animator> jackpotAnim, baseUI, linkUI, bottomUI;
  Ref<Text> bottomUIText;
  Ref<SceneObject> coinEndTarget;
  float coinAddDuration = 0.2f;
  Ref<SoundPlayer> freespinStartSFX;

  int64_t coinValue = 0;  // collected so far
  Ref<SlotMachine> slot;

  void Setup(Ref<SlotMachine> machine) { slot = machine; }
  Vec3 CoinEndPos() const { return coinEndTarget->Position(); }
  void FreespinStart();
  void FreespinEnd();

  void OpenLink();
  void CloseLink();
  void EndLink();
  void RecoveryLinkCount();
  void UseLinkCount();

  void OpenLinkBottomUI();
  void HitGrandJackpot(int64_t amount, float duration);
  void HitLinkSymbol(int64_t amount);
  void EndLinkBottomUI();
  void CloseLinkBottomUI();

  void WinJackpot(int kind);  // -1: none any more
  void UpdateToNextJackpotValue(int kind);
  void SetJackpotValue(int kind, int64_t amount);
};

// Counts up the amount of a jackpot coin.
class JackpotPopup1057 : public PopupBehaviour, public Describable {
  COMPONENT(JackpotPopup1057, PopupBehaviour)
 public:
  Ref<Animator> anim;
  Ref<Text> jackpotCoinText;
  std::vector<float> jackpotCoinDurations;  // by kind
  Ref<SoundPlayer> miniSFX, minorSFX, majorSFX, grandSFX;

  void Open(int kind, int64_t amount);
  float GetCoinDuration(int kind) const { return jackpotCoinDurations.at(kind); }

  void Describe(Description& out) override;

 private:
  int kind_ = 0;
};

class LinkStartPopup1057 : public FreeSpinPopup {
  COMPONENT(LinkStartPopup1057, FreeSpinPopup)
};

// Covers the screen while the machine changes its look.
class FreeTransition1057 : public Component {
  COMPONENT(FreeTransition1057, Component)
 public:
  Ref<Animator> anim;

  void In(std::function<void()> onTransition) { Run(true, std::move(onTransition)); }
  void Out(std::function<void()> onTransition) { Run(false, std::move(onTransition)); }
  // The animation calls this while the screen is covered. Only the first call counts, so code that
  // can't wait any longer may call it too.
  void ExecuteTransition();

 protected:
  virtual void Run(bool isIn, std::function<void()> onTransition);

 private:
  std::function<void()> onTransition_;
};

// The same, but only there while it runs.
class LinkTransition1057 : public FreeTransition1057 {
  COMPONENT(LinkTransition1057, FreeTransition1057)
 public:
  void Close();

 protected:
  void Run(bool isIn, std::function<void()> onTransition) override;
};

}  // namespace slots::s1057
