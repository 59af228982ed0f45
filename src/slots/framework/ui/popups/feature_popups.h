#pragma once
// The popups that machines have in common. Machines derive their own from them.
#include "slots/framework/machine/win_sound_player.h"
#include "slots/framework/ui/popups/popup_behaviour.h"
#include "slots/framework/ui/set_number.h"

namespace slots {

class GameObjectVisibleToggle;

// Base of the popups with an optional time-out and vibration.
class FeaturePopup : public PopupBehaviour {
  COMPONENT(FeaturePopup, PopupBehaviour)
 public:
  Ref<PopupAutoCloser> popupAutoCloser;  // beside it, of the type External

  virtual void Initialize(bool enableAutoClose, bool useVibrate);
  virtual void OnTimesUp() {}
  void Close() override;
};

class FreeSpinPopup : public FeaturePopup {
  COMPONENT(FreeSpinPopup, FeaturePopup)
 public:
  enum class FreeSpinTextType { Text = 0, TextList = 1, VisibleToggle = 2, None = 100 };
  struct CharacterCalibration {
    RECORD(CharacterCalibration)
    std::string character;
    float offsetX = 0;
  };

  Ref<Button> start;
  Ref<SoundPlayer> beginSound;
  FreeSpinTextType freeSpinTextType = FreeSpinTextType::Text;
  Ref<Text> freeSpinCountText;
  Ref<SceneObject> freespinTextRoot;
  std::vector<Ref<Text>> freespinTextList;  // one per character
  float freespinTextWidth = 100, freespinTextVerticalSpace = 10;
  std::vector<CharacterCalibration> firstCalibrations;
  std::string freespinTextPrefix = "+";
  Ref<GameObjectVisibleToggle> visibleToggle;  // shows the object that is named as the count

  int freeSpinCount = 0;

  void Initialize(int freeSpinCount, bool enableAutoClose, bool useVibrate, bool muteBgm);
  void OnTimesUp() override { Close(); }
  void Close() override;

 private:
  void ShowCount();
  void ShowCharacters();
};
ENUM_NAMES(FreeSpinPopup::FreeSpinTextType, Text, TextList, VisibleToggle, None)

class ExtraSpinPopup : public FreeSpinPopup {
  COMPONENT(ExtraSpinPopup, FreeSpinPopup)
 public:
  void Initialize(int extraSpinCount, bool muteBgm) {
    FreeSpinPopup::Initialize(extraSpinCount, true, false, muteBgm);
  }
};

class ResultWinPopup : public FeaturePopup {
  COMPONENT(ResultWinPopup, FeaturePopup)
 public:
  bool autoCounting = true;
  float countingDuration = 0.416666f;
  Ref<Text> coinsText;
  Ref<Button> share, confirm;
  Ref<SoundPlayer> beginSound;

  int64_t coins = 0;
  bool isClosing = false;
  std::function<void()> onShare;

  // The share button shows only with an action.
  virtual void Initialize(int64_t coins, bool enableAutoClose, std::function<void()> onShare);
  virtual void Counting(float duration);
  void OnShare();
  void OnConfirm();
  void OnTimesUp() override { Close(); }
  void Close() override;
};

class ResultLosePopup : public FeaturePopup {
  COMPONENT(ResultLosePopup, FeaturePopup)
 public:
  Ref<Button> confirm;
  Ref<SoundPlayer> soundPlayer;
  bool isClosing = false;

  void Initialize(int64_t coins, bool enableAutoClose);
  void OnConfirm();
  void OnTimesUp() override { Close(); }
  void Close() override;
};

// Content animates the choice, and closes the popup when that has ended.
class ChoicePopup : public FeaturePopup {
  COMPONENT(ChoicePopup, FeaturePopup)
 public:
  Event<const std::vector<Ref<Button>>&, int> onChoiceReady;  // with the selected one
  Event<Ref<Button>, int> onChoiceClicked;
  std::vector<Ref<Button>> choices;
  int selectedIndex = 0;

  void Initialize(std::function<void(int)> onSelected, bool enableAutoClose, bool useVibrate);
  void OnTimesUp() override;
  void Close() override;

 private:
  void OnClickChoice(int index);

  std::function<void(int)> onSelected_;
  bool isClicked_ = false;
};

class BigWinPopup : public PopupBehaviour {
  COMPONENT(BigWinPopup, PopupBehaviour)
 public:
  float buttonActivationDelay = 0;
  Ref<SetNumberPlayer> coinsText;
  float autoCloseTime = 8;
  Ref<Button> share, confirm;
  Ref<SoundPlayer> winSoundOrigin, winSoundNew;  // without and with a sound of the machine's
  Ref<SoundPlayer> skipSound;

  Ref<SoundPlayer> winSound;  // the one that plays
  std::optional<WinSoundInfo> winSoundInfo;
  std::function<void()> onShare;
  float TextDuration = 0;

  void Initialize(int64_t coins, bool enableAutoClose, std::function<void()> onShare, bool vibrate,
                  std::optional<WinSoundInfo> winSoundInfo);
  virtual void OnConfirm();
  void End(bool fromAutoClose);  // shows the full amount and closes
  void OnShare();
  void Close() override;

 private:
  std::optional<float> textDurationOrigin_;  // as content has it
};

class JackpotPopup : public BigWinPopup {
  COMPONENT(JackpotPopup, BigWinPopup)
};

}  // namespace slots
