#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/machines/1049/feature_info_1049.h"
#include "slots/machines/common/jackpot_popups.h"

namespace slots::s1049 {

class JackpotPopup1049 : public GradedJackpotPopup {
  COMPONENT(JackpotPopup1049, GradedJackpotPopup)
};

// Has a look for each combination of vaults; "mega" is all three.
class FreeSpinPopup1049 : public FreeSpinPopup {
  COMPONENT(FreeSpinPopup1049, FreeSpinPopup)
 public:
  struct DisplayInfo {
    RECORD(DisplayInfo)
    Ref<SceneObject> title, bg;
    Ref<SoundPlayer> sfx;
  };

  DisplayInfo mega, red, purple, green, redPurple, redGreen, greenPurple;

  void Initialize(bool isRed, bool isGreen, bool isPurple, int freeSpins, bool enableAutoClose,
                  bool useVibrate, bool muteBgm);
};

class ResultWinPopup1049 : public ResultWinPopup {
  COMPONENT(ResultWinPopup1049, ResultWinPopup)
 public:
  Ref<SceneObject> mega, red, purple, green, redPurple, redGreen, greenPurple;

  void Initialize(bool isRed, bool isGreen, bool isPurple, int64_t wonCoins, bool enableAutoClose,
                  std::function<void()> shareAction);
};

// The prize of a map step, which then flies to the control bar.
class MapResultWinPopup1049 : public ResultWinPopup {
  COMPONENT(MapResultWinPopup1049, ResultWinPopup)
 public:
  struct VaultView {
    RECORD(VaultView)
    Ref<SceneObject> body, door;
  };
  static constexpr std::string_view COIN_ANIM_TRIGGER_HIT = "Hit";

  Ref<Soundproof> soundproof;
  Ref<SceneObject> coinTextObject, coinTextEndEffect;
  Ref<Animator> coinTextAnim;
  float coinTextMoveDuration = 0.6f;
  Curve coinTextMoveAnimCurve = Curve::Linear();
  Vec2 coinTextMoveOffset;
  std::vector<VaultView> vaultViewList;  // by chapter
  Ref<SoundPlayer> moveCoinStartSFX, moveCoinEndSFX;

  void Initialize(Ref<BottomUI> bottomUI, int chapter, int64_t wonCoins,
                  std::function<void()> onCoinMoveComplete);
  void Counting(float duration) override;
  void MoveCoinToBottom();  // called by its animation; once for each opening
  void Close() override;

 private:
  void OnCoinArrived();

  Ref<BottomUI> bottomUI_;
  std::function<void()> onCoinMoveComplete_;
  std::optional<Vec3> coinTextDefaultLocalPos_;
  bool enableMoveCoinToBottom_ = false;
};

class MegaBonusGameStartPopup1049 : public FeaturePopup {
  COMPONENT(MegaBonusGameStartPopup1049, FeaturePopup)
 public:
  std::vector<Ref<SoundPlayer>> introSfxList;  // one of them plays

  void Initialize(bool enableAutoClose, bool useVibrate) override;
};

// Shows the view of the paylines in force. All instances follow one index.
class PaylineObject1049 : public Component {
  COMPONENT(PaylineObject1049, Component)
 public:
  std::vector<Ref<SceneObject>> viewList;

  static int Index();
  static void SetIndex(int index);
  static Event<>& onIndexChange();

 protected:
  void OnCreated() override;

 private:
  void UpdateView();
};

}  // namespace slots::s1049
