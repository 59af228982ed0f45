#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1064/extra_info_1064.h"

namespace slots::s1064 {

// Covers a row of the free reels until enough unlock symbols have landed.
class LockRow1064 : public Component {
  COMPONENT(LockRow1064, Component)
 public:
  static constexpr std::string_view ANIM_HASH_UNLOCK = "Unlock", ANIM_HASH_DOWN = "Down";

  Ref<TextMesh> count;
  Ref<Animator> anim;

  int UnlockCount() const { return unlockCount; }
  void SetUnlockCount(int value);
  bool IsLocked() const { return isLocked_; }
  void Initialize(int needed);
  void OnCountDown();  // the last count stays on the text while the row opens
  void OnUnlock();

 private:
  int unlockCount = 0;
  bool isLocked_ = false;
};

class LockRowManager1064 : public Component, public Describable {
  COMPONENT(LockRowManager1064, Component)
 public:
  std::vector<Ref<LockRow1064>> lockRows;  // in the order of the extras

  void Initialize(const ExtraInfo1064& extraInfo);
  void OnAppear();  // an unlock symbol has landed
  void Describe(Description& out) override;
};

// Free spins on taller reels of their own.
class FreeFeature1064 : public Feature1064 {
  COMPONENT(FreeFeature1064, Feature1064)
 public:
  static constexpr std::string_view UNLOCK_ROW_SYMBOL_ID = "21";

  Ref<ReelGroup> reelGroup;
  std::string defaultReelStrip;
  Ref<LockRowManager1064> lockRowManager;
  Ref<ReelStripFeed> feed;

  void Initialize(const StartSyms* startSymsList, Ref<ExtraInfo1064> extraInfo) override;
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnEnd() override;

 protected:
  void OnCreated() override;

 private:
  void SetupReelGroup();

  ReelStripHelper reelStripHelper;
  Ref<SlotMachine> slotMachine;
};

}  // namespace slots::s1064
