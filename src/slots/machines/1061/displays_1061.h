/*
 * Declares the views of the link game: displays that stay on screen and popups that open for one
 * event. Callers pass in grades, amounts and callbacks; the views keep just what they need until
 * they are opened again or closed. Lists of scene objects are addressed by index, so their order
 * is part of the contract.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/machines/1061/extra_info_1061.h"
#include "slots/machines/common/dimming.h"
#include "slots/machines/common/gated_popups.h"
#include "slots/machines/common/jackpot_popups.h"

namespace slots {
// Ref members need no more than the names here; the source file includes what it calls.
class BenefitJackpotHUD;
class JackpotHUD;
}  // namespace slots

namespace slots::s1061 {

class SlotMachine1061;

using DimmedSymbolData1061 = DimmedSymbolData;

class DimmedSymbol1061 : public DimmedSymbol {
  COMPONENT(DimmedSymbol1061, DimmedSymbol)
 protected:
  void OnStarted() override;
};

// The jackpots of the link game.
class JackpotHUD1061 : public Component {
  COMPONENT(JackpotHUD1061, Component)
 public:
  static constexpr std::string_view TRIGGER_HIT = "hit";

  // OnHit picks an entry with JackpotIndex, so another order would light the wrong jackpot.
  std::vector<Ref<Animator>> jackpotObj;  // from the grand down
  Ref<BenefitJackpotHUD> benefitJackpot;
  Ref<JackpotHUD> jackpotHUD;

  void UpdateBenefitHUD(const std::vector<int64_t>& jackpotCoins);
  void OnHit(int jackpotGrade);
  void OnIdle();
};

// The respins that a link game has left.
class LinkHUD1061 : public Component, public Describable {
  COMPONENT(LinkHUD1061, Component)
 public:
  Ref<Animator> anim;
  Ref<Text> count;
  float openAnimTime = 0, startDelayTime = 0;
  std::vector<Ref<SceneObject>> spinText;  // singular, plural

  int CurrentCount() const { return currentCount; }
  void SetCurrentCount(int value);
  // Returns after the start delay and the time for the opening animation, so a caller that awaits
  // it can go on with the counter in place.
  Routine Open(int value, bool init);
  void CountReset(int value);
  void CountDown();
  void Close();
  void Describe(Description& out) override;

 private:
  // Written by SetCurrentCount alone, which keeps it in step with the text and the word beside it.
  int currentCount = 0;
};

class JackpotPopup1061 : public CountingJackpotPopup {
  COMPONENT(JackpotPopup1061, CountingJackpotPopup)
 public:
  static constexpr std::string_view ANIM_CLOSE = "close";

  std::vector<Ref<SceneObject>> jackpotObjects;  // from the grand down
  Ref<Animator> anim;

  void Open(int grade, int64_t coin, float duration);
  void OnClickedBtn();  // completes the count; again: closes
  void Close() override;

 protected:
  void OnCreated() override;

 private:
  // Clicks since the last Open.
  int clickCount = 0;
};

// Shows which pots take part, and switches the scene while it closes.
class LinkStartPopup1061 : public FeaturePopup {
  COMPONENT(LinkStartPopup1061, FeaturePopup)
 public:
  // One combination of pots and the objects that picture it. The flags are matched exactly, so
  // each combination that can occur needs an entry of its own; of two equal entries the first is
  // used.
  struct PotDisplayInfo {
    RECORD(PotDisplayInfo)
    bool purple = false, red = false, blue = false;
    std::vector<Ref<SceneObject>> targets;
  };

  Ref<SceneObject> superUI;
  std::vector<Ref<SceneObject>> activeObjs;
  std::vector<PotDisplayInfo> displayInfoList;
  float transitionDelayTime = 0;  // shorter than its closing animation
  Ref<Button> button;
  // How long the button stays without effect after opening.
  float buttonDisableTime = 0;

  void Initialize(PotFeatureType featureType, std::function<void()> onLinkTransition,
                  bool enableAutoClose, bool useVibrate);
  void Close() override;

 private:
  void OnDisplay(PotFeatureType featureType);

  std::function<void()> OnLinkTransition;
  // Makes Close take effect once for each Initialize, which clears it.
  bool isClosed_ = false;
};

// Its closing animation calls OnTransition.
class LinkResultPopup1061 : public GatedResultPopup {
  COMPONENT(LinkResultPopup1061, GatedResultPopup)
 public:
  Ref<Text> wincoin;

  void Initialize(int64_t wonCoins, bool enableAutoClose, std::function<void()> onLinkTransition,
                  std::function<void()> onShared);
  void OnTransition();

 private:
  // May be empty; then OnTransition does nothing.
  std::function<void()> OnLinkTransition;
};

}  // namespace slots::s1061
