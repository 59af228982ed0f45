/*
 * Declares the popups that the machine opens around a link game, with the animation names and
 * durations they use. Each has its own open method that takes the values to show and must be
 * called for every showing, and each overrides Close to add its own step before the base class
 * closes.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/display/spine_player.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1039 {

// The jackpot of a link symbol. It closes by itself.
class JackpotPopup1039 : public PopupBehaviour, public Describable {
  COMPONENT(JackpotPopup1039, PopupBehaviour)
 public:
  static constexpr std::string_view SPINE_GRAND = "Jackpot_Grand", SPINE_MAJOR = "Jackpot_Major",
                                    SPINE_MINOR = "Jackpot_Minor", SPINE_MINI = "Jackpot_Mini";
  // The order is that of the jackpot grades, as OpenJackpot uses the grade as the index: 1 gives
  // Jackpot_Major.
  static constexpr std::array spineJackpotNames{SPINE_GRAND, SPINE_MAJOR, SPINE_MINOR, SPINE_MINI};
  static constexpr std::string_view ANIM_GRADE = "grade";

  float jackpotDuration = 2;
  Ref<Text> coinText;
  Ref<Animator> anim;
  Ref<SpinePlayer> spine;

  void OpenJackpot(int jackpotGrade, int64_t coin);
  void Close() override;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Routine AutoClose(float openDuration);

  // Stays -1 until OpenJackpot sets it; Describe reads it.
  int grade_ = -1;
};

// Announces the link game. The machine goes on while it plays its way out.
class LinkStartPopup1039 : public FeaturePopup {
  COMPONENT(LinkStartPopup1039, FeaturePopup)
 public:
  static constexpr std::string_view SPINE_APPEAR = "Appear", SPINE_LOOP = "Loop",
                                    SPINE_LINK = "DisAppear_Link",
                                    SPINE_BONANZA = "DisAppear_Bonanza";
  static constexpr std::string_view ANIM_CLOSE = "Close", ANIM_BONANAZA = "Bonanaza";

  Ref<Button> start;
  Ref<Text> countText;  // optional
  Ref<Animator> anim;
  Ref<SkeletonGraphic> spine;
  // Seconds that Disappear waits, the second one for a bonanza, before the popup is really closed.
  float linkDuration = 2, bonanzaDuration = 3;

  void Open(int count, bool bonanza, bool autoClose);
  void Close() override;

 protected:
  void OnCreated() override;

 private:
  Routine Disappear();

  // Open sets both for each showing: closed stops a repeated Close, and isBonanaza is kept for the
  // way out, which runs later.
  bool closed = false, isBonanaza = false;
};

// The total of a link game.
class LinkResultPopup1039 : public FeaturePopup {
  COMPONENT(LinkResultPopup1039, FeaturePopup)
 public:
  static constexpr std::string_view SPINE_APPEAR = "Appear", SPINE_LOOP = "Loop",
                                    SPINE_DISAPPEAR = "DisAppear";

  Ref<Text> countText;
  Ref<SkeletonGraphic> spine;

  void Open(int64_t win, bool autoClose);
  void Close() override;
};

}  // namespace slots::s1039
