#pragma once
#include "slots/legacy/records/serializer.h"

namespace client::legacy {

class ReelManager;
class SlotGameButtonState;
class SlotGameModel;
class SlotGameSoundExtensionStandard;

// The reels of the pearl bonus, which take the place of the free games' reels while it lasts.
// Colours are 0 green, 1 blue and 2 red; rows are three of five symbols.
class VidUrOredidiReelManager : public Component {
  COMPONENT(VidUrOredidiReelManager, Component)
 public:
  static constexpr int kRows = 3, kEmptyCell = 15;
  static constexpr std::array kPearlOfColor{14, 13, 12};

  Ref<SlotGameButtonState> buttonState;
  Ref<SlotGameSoundExtensionStandard> soundExtensionStandard;
  Ref<ReelManager> reelManager;  // the one beside it
  Ref<ReelManager> freeReelManager;
  Ref<SlotGameModel> model;  // not read: the pearl reels always have three rows of five

  void Init();

  void Spin();
  void Setting(const Grid<int>& rows);  // and has them stop there
  Routine Stop();
  void Break();
  bool IsRunAll() const;
  void OnStopReelSpin();

  void ChangePosition(bool isBonusStart);
  Routine ReelManagerActive(bool isActive, float delay);
  void ShowReelManager() { ShowInPlaceOfFreeReels(true); }
  void HideReelManager() { ShowInPlaceOfFreeReels(false); }
  Routine InitReelManagerActive(bool isActive, float delay);

  void DisPlayReelStrips(int color);
  void DisplayReelStrips(int color, const Grid<int>& rows);

 private:
  void ShowInPlaceOfFreeReels(bool isShown);
  void UseStrips(int color);

  bool hasTakenPlace_ = false;
};

}  // namespace client::legacy
