#pragma once
// The server lists the actions that the player may take. A press on his turn sends one; a press
// before his turn reserves it.
#include "engine/ui/describable.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "tables/holdem/holdem_messages.h"

namespace client {

class HoldemBetButton : public Component, public Describable {
  COMPONENT(HoldemBetButton, Component)
 public:
  TBET_BUTTONTYPE BtnType{};
  Ref<Animator> AniRoot;
  Ref<Text> TxtBetChip;  // may be none
  Ref<SceneObject> BetChipText;
  int64_t Chip = -1;  // the amount shown

  void OnClickBetButton();
  void BettingSend(bool isReserve);
  void ReservBettingSend();
  void ReservBetBtnAni();  // the caller then makes it the reserved button
  void SetChipText(int64_t amount);
  void ResetChipText();
  void SetNormalState();
  void Clear();
  bool IsReserved() const;

  void Describe(Description& out) override;
};

// The container of one place in the player's order of buttons.
class HoldemBetButtonArea : public Component {
  COMPONENT(HoldemBetButtonArea, Component)
 public:
  Kavrin::BETBUTTON_INDEX betIndex = Kavrin::BETBUTTON_INDEX::BETBUTTON_NONE;
  Kavrin::BETBUTTON_INDEX BetIndex() const { return betIndex; }
};

class HoldemBetButtonManager : public Component {
  COMPONENT(HoldemBetButtonManager, Component)
 public:
  // Three sets of buttons: greyed ones behind, unused ones, and those that work.
  Ref<SceneObject> DisableRoot, NormalRoot, ActiveRoot;
  std::vector<Vec3> BtnPositionList;  // not read: the order of siblings places the buttons

  void Init();
  void SetButton(const Holdem::BattingButtonInfoList& list);
  void ActiveButton(TBET_BUTTONTYPE type, int64_t amount);
  void DisableButton(TBET_BUTTONTYPE type);
  void Clear();
  void ResetBetChipText();
  void ResetSendPacket();
  Ref<HoldemBetButton> GetBetBtn(TBET_BUTTONTYPE type) const;  // none if there is none
  void TurnTimeOverFold();

 private:
  Ref<HoldemBetButton> FindOrLog(TBET_BUTTONTYPE type) const;

  std::map<TBET_BUTTONTYPE, Ref<HoldemBetButton>> ActiveBetBtnDic;
};

enum class KEYMAP_TYPE : int {
  NONE = -1,
  BETTING_BTN_HOTKEY_1_1,
  BETTING_BTN_HOTKEY_1_2,
  BETTING_BTN_HOTKEY_2_1,
  BETTING_BTN_HOTKEY_2_2,
  BETTING_BTN_HOTKEY_3_1,
  BETTING_BTN_HOTKEY_3_2,
  BETTING_BTN_HOTKEY_4_1,
  BETTING_BTN_HOTKEY_4_2,
  BETTING_BTN_HOTKEY_5_1,
  BETTING_BTN_HOTKEY_5_2,
  BETTING_BTN_HOTKEY_6_1,
  BETTING_BTN_HOTKEY_6_2
};

// The label of a button's hot keys. A phone has none, so it hides itself.
class UIBetHotKeyBtnText : public Component {
  COMPONENT(UIBetHotKeyBtnText, Component)
 public:
  Ref<Text> text;
  KEYMAP_TYPE primaryKey = KEYMAP_TYPE::NONE, secondaryKey = KEYMAP_TYPE::NONE;

  void SetHotKey(KEYMAP_TYPE primary, KEYMAP_TYPE secondary);
  void UpdateHotKeyText();

 protected:
  void OnCreated() override;
  void OnEnabled() override { UpdateHotKeyText(); }
};

}  // namespace client
