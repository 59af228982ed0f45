#pragma once
// The bar at the top of every slot machine: chips, the chip bank, the level, the way home, and a
// menu with sound, paytable and exit.
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"

namespace Kavrin::Lobby {
struct CasinoFreeCharge_Ans;
}

namespace client {

class LevelRewardTooltip;
class PopupLevelUp;
class SlotChipRefill;
class SlotChipSaving;
class SlotChipSavingEffect;
class SlotChipSavingTooltip;
class SlotGameTopUI;
class UIToggleButton;
struct LevelExpUpCommand;
struct LevelUpCommand;

class SlotGameTopMenuUI : public Component {
  COMPONENT(SlotGameTopMenuUI, Component)
 public:
  Ref<UIToggleButton> toggleSound;

  void ChangeSoundOption(bool on);
  void OnClick_Sound(bool on) { ChangeSoundOption(on); }
  void OnClick_PayTable();
  void OnClick_Exit();
  void OnClick_MenuClose();

 protected:
  void OnStarted() override;
};

// The total bet, in a bubble that comes and goes.
class SlotBetPokerChipToolTip : public Component {
  COMPONENT(SlotBetPokerChipToolTip, Component)
 public:
  Ref<Text> TxtBetChip;
  void SetPokerChip(int64_t bet, float delay, bool isPortrait);

 private:
  Sequence seq;
};

// Explains the thousandths of a chip, once.
class Popup_Slot_BitTooltip_S2 : public Component {
  COMPONENT(Popup_Slot_BitTooltip_S2, Component)
 public:
  Ref<SceneObject> S2TipObject, HDTipObject;  // by the generation of the machine

  float autoCloseSeconds = 4;

  void Show(Ref<SlotGameTopUI> topUI);
  void Hide() { object->SetActive(false); }
  void OnClickClose();

 protected:
  void OnStarted() override;

 private:
  Ref<SlotGameTopUI> slotGameTopUI;
};

class SlotGameTopUI : public Component, public Describable {
  COMPONENT(SlotGameTopUI, Component)
 public:
  static constexpr float TOOLTIP_DURATION_S2 = 6, TOOLTIP_DURATION_HD = 6;

  bool isPortraitSlot = false;
  Ref<Text> TxtChip, TxtChipBank;
  Ref<Image> ImgMenuBtn, ImgHomeBtn;
  // Hints, and what belongs to them.
  Ref<SceneObject> SpinTooltipObject, BetTooltipObject, AutoSpinToolObject, BtnClose, BitTipArrow;
  Ref<Popup_Slot_BitTooltip_S2> popupBitTooltip;
  Ref<SceneObject> trCenterGroup;                        // around the hint about bits
  Ref<SceneObject> Panel_MissionEvent, Panel_DownEvent;  // around the widgets of events
  Ref<SlotGameTopMenuUI> MenuScript;                     // none until the menu is opened
  Vec3 ScaleUp{1, 1, 1};                                 // of the chips' text when they change
  float ScaleUpDuration = 0;
  Ref<SlotBetPokerChipToolTip> BetPokerChipToolTip;
  Ref<SceneObject> trChipToolTip;  // where that is
  Ref<Text> _txtLevel;
  Ref<Image> _imgLevelGuage;
  Ref<LevelRewardTooltip> _levelRewardTooltip;
  Ref<PopupLevelUp> _popupLevelUp;
  // The chip bank.
  Ref<SlotChipSavingTooltip> _chipSavingTooltip;
  Ref<SlotChipSaving> ChipSavingTooltip;
  Ref<Animator> AnimChipFull;
  Ref<Image> ImgChipSavingFullText;

  void ShowMenu();                       // shows the bar and its hints
  void SetUICamera(Ref<Camera> camera);  // through which the tooltips test touches
  void SetGamePlayState(bool isPlaying);
  void RefreshLevel();

  void UpdateChip(int64_t chip, int bit);
  void UpdateChipBank(int64_t chips, int bits);
  void ShowChipBankRate(double rate);  // in percent
  void ShowChipSavingEffect();
  void ShowLimitChipSavingEffect();  // the bank is full
  void ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer);

  void OnClick_Home();
  void OnClick_Menu();
  void OpenMenuToggle() { OnClick_Menu(); }  // for the back button
  void OnClick_PokerChipBank();
  void OnClick_CloseBitToolTip();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void InitUI();
  void ShowBitToolTip();
  void SetFullBankText();
  void CheckRequestChipSavingRate() { bRequestChipSavingRate = false; }
  Routine ShowFullBank();
  void OnLevelUpCommand(const LevelUpCommand& command);
  void OnLevelExpUpCommand(const LevelExpUpCommand&) { RefreshLevel(); }
  // A template of this generation and orientation, stretched over the bar; none if it is missing.
  template <class T>
  Ref<T> MakePart(std::string_view name);
  static std::string GetSlotTypePrefabName(std::string_view name);

  int64_t MyChip = 0;  // as shown
  int MyChipBit = 0;
  Ref<SlotChipSavingEffect> ChipSavingEffect;
  Ref<SlotChipRefill> ChipRefill;
  bool bRequestChipSavingRate = false;  // asked for less than ten seconds ago
  int RequestBetPerLineIndex = 0;       // for that bet
  double ChipSavingRate = 0;            // the last answer
  RoutineHandle fullBank_;
};

}  // namespace client
