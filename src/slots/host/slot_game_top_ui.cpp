/*
 * Fills and animates the bar above a slot machine and turns its clicks into requests. Values come
 * in through the Update and Show methods. Clicks go to SlotGameProcess, which also tells whether a
 * spin runs and which generation the machine is; IsHD asks it each time to choose hints, sound
 * state and prefab names. The menu, the saving effect and the refill are made at first use and
 * then kept. Many parts are tested for null before use, so a layout may lack them.
 */
#include "slots/host/slot_game_top_ui.h"

#include "app/assets/assets.h"
#include "app/base/command.h"
#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/locator_helper.h"
#include "app/sound/sound.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/ui/ui_toggle_button.h"
#include "engine/animation/animator.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"
#include "features/missions/popup_level_up.h"
#include "lobby/bars/level_commands.h"
#include "lobby/bars/level_reward_tooltip.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSystemEventRate_Req.h"
#include "slots/host/posters/slot_posters.h"
#include "slots/host/slot_chip_bank.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_scene_older.h"

namespace client {

// Invoke finds OnClickClose and CheckRequestChipSavingRate by their names, so renaming either
// means changing its string as well.
FIELDS(SlotGameTopMenuUI, toggleSound)
METHODS(SlotGameTopMenuUI, ChangeSoundOption, OnClick_Sound, OnClick_PayTable, OnClick_Exit,
        OnClick_MenuClose)
FIELDS(SlotBetPokerChipToolTip, TxtBetChip)
FIELDS(Popup_Slot_BitTooltip_S2, S2TipObject, HDTipObject)
METHODS(Popup_Slot_BitTooltip_S2, OnClickClose)
FIELDS(SlotGameTopUI, isPortraitSlot, TxtChip, TxtChipBank, ImgMenuBtn, ImgHomeBtn,
       SpinTooltipObject, BetTooltipObject, AutoSpinToolObject, BtnClose, BitTipArrow,
       popupBitTooltip, trCenterGroup, Panel_MissionEvent, Panel_DownEvent, ScaleUp,
       ScaleUpDuration, BetPokerChipToolTip, trChipToolTip, _txtLevel, _imgLevelGuage,
       _levelRewardTooltip, _popupLevelUp, _chipSavingTooltip, ChipSavingTooltip, AnimChipFull,
       ImgChipSavingFullText)
METHODS(SlotGameTopUI, OnClick_Home, OnClick_Menu, OnClick_PokerChipBank, OnClick_CloseBitToolTip,
        CheckRequestChipSavingRate)

namespace {

bool IsHD() { return SlotGameProcess::Instance().IsHD(); }

}  // namespace

// --- the menu -----------------------------------------------------------------------------------

void SlotGameTopMenuUI::OnStarted() {
  toggleSound->onValueChanged.Add(this, &SlotGameTopMenuUI::OnClick_Sound);
  // A numbered machine has no voices.
  const Kavrin::ClientOptionModel& option = Managers::Data().Settings().MyOption;
  // An HD machine shows the mixer's mute state. Another machine starts as on when either option is
  // on, so sound off with soundEffect on still gives on.
  toggleSound->Set(
      IsHD() ? !Managers::Sound().IsMuteAudioMixerGroupAll() : option.sound || option.soundEffect,
      false);
}
// Sets the toggle as well as the sound, so that the two agree when the call doesn't come from a
// click on the toggle.
void SlotGameTopMenuUI::ChangeSoundOption(bool on) {
  toggleSound->Set(on, false);
  SlotGameProcess::Instance().SetSlotSound(on);
}
void SlotGameTopMenuUI::OnClick_PayTable() {
  SlotGameProcess::Instance().OnClick_Help();
  object->SetActive(false);
}
// The menu may have stayed open into a spin, whose win the balance doesn't hold yet.
void SlotGameTopMenuUI::OnClick_Exit() { SlotGameProcess::Instance().Reservation_ExitRoom(); }
void SlotGameTopMenuUI::OnClick_MenuClose() {
  object->SetActive(false);
  // Gives back the bottom buttons that OnClick_Menu took away when it opened the menu.
  SlotGameProcess::Instance().SetBottomButtonSatate(true);
}

// --- hints --------------------------------------------------------------------------------------

void SlotBetPokerChipToolTip::SetPokerChip(int64_t bet, float delay, bool isPortrait) {
  if (!TxtBetChip) return;
  // Only a hidden bubble starts from nothing. One still on screen goes on from its present size,
  // so quick changes of the bet don't make it blink.
  if (!object->IsActiveSelf()) {
    object->SetLocalScale({});
    object->SetActive(true);
  }
  // Integer division drops the last three digits: a bet of 1,250,500 shows as 1,250.
  TxtBetChip->text = Format("<color=#FFFFFF>{0}</color><color=#FFD247>{1}</color>",
                            Utils::Money::GetCommaNumber(bet / 1000),
                            LocalizeWapper::GetString("TEXT_SLOT_INGAME_TOTALBET_CHIPS"));
  // Without this, the callback at the end of the previous sequence would hide the bubble in the
  // middle of the new showing.
  seq.Kill();
  float size = isPortrait && bet > 9'999'999 ? 1.1f : 1.2f;  // a long number needs the room
  seq = Sequence::Create(this)
            .Append(Tween::Scale(object, size, 0.3).SetEase(Ease::OutBack))
            .AppendInterval(delay)
            .Append(Tween::Scale(object, 0, 0.1).SetEase(Ease::Linear))
            .AppendCallback([object = object] { object->SetActive(false); });
}

void Popup_Slot_BitTooltip_S2::OnStarted() {
  SetShown(S2TipObject, !IsHD());
  SetShown(HDTipObject, IsHD());
  // Replaces the field's initial 4 seconds before the timer reads it. The timer is set here and
  // not in Show, so a later Show doesn't start it again.
  autoCloseSeconds =
      IsHD() ? SlotGameTopUI::TOOLTIP_DURATION_HD : SlotGameTopUI::TOOLTIP_DURATION_S2;
  Invoke("OnClickClose", autoCloseSeconds);
}
void Popup_Slot_BitTooltip_S2::Show(Ref<SlotGameTopUI> topUI) {
  slotGameTopUI = topUI;
  object->SetParent(topUI->trCenterGroup);
  // Local position and scale are relative to the parent, so they are set after the parent has
  // changed.
  object->SetLocalPosition({});
  object->SetLocalScale({1, 1, 1});
  object->SetActive(true);
}
// Serves both the click and the timer. The bar closes its other hints too; the Hide afterwards
// also covers a popup that was never given a bar.
void Popup_Slot_BitTooltip_S2::OnClickClose() {
  if (slotGameTopUI) slotGameTopUI->OnClick_CloseBitToolTip();
  Hide();
}

// --- the bar ------------------------------------------------------------------------------------

void SlotGameTopUI::OnCreated() {
  if (IsHD() && SlotGameProcess::Instance().HDScene)
    SlotGameProcess::Instance().HDScene->onPlayGame.Add(this, &SlotGameTopUI::SetGamePlayState);
  // Hints start hidden whatever the layout has switched on, and wait for ShowMenu.
  OnClick_CloseBitToolTip();
  SetFullBankText();
}
void SlotGameTopUI::OnStarted() {
  InitUI();
  Managers::Command().AddCommandListener(this, &SlotGameTopUI::OnLevelUpCommand);
  Managers::Command().AddCommandListener(this, &SlotGameTopUI::OnLevelExpUpCommand);
}

void SlotGameTopUI::InitUI() {
  if (trChipToolTip)
    trChipToolTip->SetLocalPosition(
        SlotGameProcess::Instance().GameID() == 1056 ? Vec3{-315, 200, 0} : Vec3{-404, 140, 0});
  RefreshLevel();
}

void SlotGameTopUI::SetUICamera(Ref<Camera> camera) {
  if (_chipSavingTooltip) _chipSavingTooltip->UICamera = camera;
  if (_levelRewardTooltip) _levelRewardTooltip->UICamera = camera;
}

// Reads the level from MyInfo and not from the command, so MyInfo has to be up to date before a
// level command goes out.
void SlotGameTopUI::RefreshLevel() {
  if (_txtLevel)
    _txtLevel->text = Format("Lv.{0}", MyInfo::Instance().userInfo_client.pokerChipLevel);
  if (_imgLevelGuage) _imgLevelGuage->fillAmount = LevelHelper::GetPokerChipExpRate();
}
void SlotGameTopUI::OnLevelUpCommand(const LevelUpCommand& command) {
  RefreshLevel();  // without experience left over, no other command follows
  // The level is refreshed for either kind of money, but the popup shows only if the command's
  // kind and LocatorHelper agree, both true or both false.
  bool isFyxCoin = command.LevelType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY;
  if (isFyxCoin == LocatorHelper::IsFyxCoin() && _popupLevelUp) _popupLevelUp->Show(command);
}

// Grays the two buttons during play. On an HD machine with, say, 5 auto spins left, the end of a
// spin changes no colour, so they stay gray until the count is 0. The spin hint goes at the end of
// each spin regardless.
void SlotGameTopUI::SetGamePlayState(bool isPlaying) {
  auto paint = [](Ref<Image> button, bool gray) {
    if (button) button->color = gray ? Color{.5f, .5f, .5f, 1} : Color{1, 1, 1, 1};
  };
  if (isPlaying || !IsHD()) {
    paint(ImgMenuBtn, isPlaying);
    paint(ImgHomeBtn, isPlaying);
  } else if (SlotGameProcess::Instance().HDScene->AutoSpinCount() == 0) {
    paint(ImgMenuBtn, false);
    paint(ImgHomeBtn, false);
  }
  if (!isPlaying) SetShown(SpinTooltipObject, false);
}

void SlotGameTopUI::ShowMenu() {
  object->SetActive(true);
  ShowBitToolTip();
}
void SlotGameTopUI::ShowBitToolTip() {
  if (AutoSpinToolObject && SlotGameProcess::Instance().GameID() == 51)  // its button is higher
    AutoSpinToolObject->SetLocalPosition(AutoSpinToolObject->LocalPosition() + Vec3{0, 55, 0});
  // SpinTooltipObject is left out because it answers a click made during play.
  ShowAll(AutoSpinToolObject, BetTooltipObject, BitTipArrow);
  if (popupBitTooltip) popupBitTooltip->Show(this);
}
// Hides more than ShowBitToolTip shows, so it also works as the reset in OnCreated. The popup gets
// Hide and not OnClickClose, which would call back here without end.
void SlotGameTopUI::OnClick_CloseBitToolTip() {
  HideAll(AutoSpinToolObject, SpinTooltipObject, BetTooltipObject, BtnClose, BitTipArrow);
  if (popupBitTooltip) popupBitTooltip->Hide();
}

// During play a click asks for nothing and only shows the hint, which SetGamePlayState(false)
// removes.
void SlotGameTopUI::OnClick_Home() {
  if (SlotGameProcess::Instance().IsPlaying())
    SetShown(SpinTooltipObject, true);
  else
    SlotGameProcess::Instance().Request_SlotLeaveRoom();
}

void SlotGameTopUI::OnClick_Menu() {
  if (SlotGameProcess::Instance().IsPlaying()) {
    SetShown(SpinTooltipObject, true);
    return;
  }
  if (MenuScript) {
    MenuScript->object->SetActive(!MenuScript->object->IsActiveSelf());
  } else {
    // The first click makes the menu and leaves it as the prefab has it; later clicks toggle it.
    // If the prefab is missing, the bottom buttons stay as they are.
    MenuScript = MakePart<SlotGameTopMenuUI>("Slot_InGame_TopMenuUI");
    if (!MenuScript) return;
  }
  // Read after the toggle, so the bottom buttons are on exactly when the menu is hidden.
  SlotGameProcess::Instance().SetBottomButtonSatate(!MenuScript->object->IsActiveSelf());
}

// HD wins over the orientation: "Slot_ChipRefill" becomes "Slot_ChipRefill_HD" there, and
// otherwise "Slot_ChipRefill_S2_V" for ScreenType 1 or "Slot_ChipRefill_S2".
std::string SlotGameTopUI::GetSlotTypePrefabName(std::string_view name) {
  return Utils::String::SetString(name, IsHD()                                        ? "_HD"
                                        : SlotGameProcess::Instance().ScreenType == 1 ? "_S2_V"
                                                                                      : "_S2");
}
template <class T>
Ref<T> SlotGameTopUI::MakePart(std::string_view name) {
  Ref<T> made =
      Managers::AssetBundle().InstantiateFromBundle<T>(GetSlotTypePrefabName(name), object);
  if (!made) return {};
  made->object->SetLocalPosition({});
  made->object->SetLocalScale({1, 1, 1});
  // Offsets are measured from the anchors, so zero offsets after these anchors make the part's
  // edges meet those of the bar.
  made->object->SetAnchors({0, 0}, {1, 1});
  made->object->SetOffsets({}, {});
  return made;
}

// --- chips and their bank -----------------------------------------------------------------------

void SlotGameTopUI::UpdateChip(int64_t chip, int bit) {
  if (!TxtChip) return;
  // 1234 chips and 5 bits read 1,234,005, the last group small and in another colour.
  TxtChip->text = Format("{0}<size=19><color=#FD98F7>,{1:000}</Color></size>",
                         Utils::Money::GetCommaNumber(chip), bit);
  // Two statements, because joining the exchanges with || would skip the second when the chips
  // differ and leave MyChipBit stale. An update to the values already shown doesn't animate.
  bool isNew = std::exchange(MyChip, chip) != chip;
  isNew |= std::exchange(MyChipBit, bit) != bit;
  if (!isNew) return;
  // A bump still running would fight the new one over the same scale.
  Tween::KillOf(TxtChip->object);
  Sequence::Create(TxtChip->object)
      .Append(Tween::Scale(TxtChip->object, ScaleUp, ScaleUpDuration).SetEase(Ease::OutSine))
      .Append(Tween::Scale(TxtChip->object, 1, 0.1).SetEase(Ease::OutSine))
      .SetUnscaled();
}

void SlotGameTopUI::UpdateChipBank(int64_t chips, int bits) {
  if (!TxtChipBank) return;
  std::string whole = Utils::Money::GetCommaNumber(chips);
  // Large amounts drop the fraction: 10,000 chips and 250 bits show 10,000.
  if (chips > 9999 || bits == 0) {
    TxtChipBank->text = whole;
    return;
  }
  std::string fraction = Format("{0:000}", bits);
  // 12 chips and 250 bits become 12.25, while 5 bits stay 005. Since bits isn't 0 here, a digit is
  // always left after the point.
  fraction.erase(fraction.find_last_not_of('0') + 1);
  TxtChipBank->text = Format(
      "<size=23><color=#f7c53e>{0}.</color></size><size=19><color=#FFB43E>{1}</Color></size>",
      whole, fraction);
}

// Asks the server for the rate of the current bet at most once in ten seconds. A repeated click
// for the same bet shows the stored rate, or nothing while that is still 0; another bet asks at
// once.
void SlotGameTopUI::OnClick_PokerChipBank() {
  int bet = SlotGameProcess::Instance().CurrentBetPerLineIndex;
  if (bRequestChipSavingRate && bet == RequestBetPerLineIndex) {
    ShowChipBankRate(ChipSavingRate);
    return;
  }
  bRequestChipSavingRate = true;
  ChipSavingRate = 0;  // that of another bet
  Kavrin::Lobby::Slot_GoldSystemEventRate_Req request;
  request.betPerLineIndex = RequestBetPerLineIndex = bet;
  Managers::LobbyNetwork().LobbySend(request);
  // Otherwise the timer of an earlier request would end this one's wait: asked at 0 and again at 8
  // seconds, it would run out at 10 and not at 18.
  CancelInvoke("CheckRequestChipSavingRate");
  Invoke("CheckRequestChipSavingRate", 10);
}
void SlotGameTopUI::ShowChipBankRate(double rate) {
  ChipSavingRate = rate;
  if (rate > 0 && _chipSavingTooltip) _chipSavingTooltip->Show(rate);
}

void SlotGameTopUI::ShowChipSavingEffect() {
  if (!ChipSavingEffect) ChipSavingEffect = MakePart<SlotChipSavingEffect>("Slot_ChipSaving_Eft");
  if (ChipSavingEffect) ChipSavingEffect->ShowChipBankEffect();
}
void SlotGameTopUI::ShowLimitChipSavingEffect() {
  if (!AnimChipFull) return;
  ShowChipSavingEffect();
  // Stops an earlier run, whose step to idle would cut the new animation short.
  fullBank_.Stop();
  fullBank_ = StartRoutine(ShowFullBank());
}
// The full animation starts 1 second after the call and the idle one at 1.733 seconds.
Routine SlotGameTopUI::ShowFullBank() {
  co_await Seconds(1);
  AnimChipFull->Play("Eft_user_goldsaving_full", 0, 0);
  co_await Seconds(0.733);
  AnimChipFull->Play("Eft_user_goldsaving_idle", 0, 0);
}
void SlotGameTopUI::ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer) {
  if (!ChipRefill) ChipRefill = MakePart<SlotChipRefill>("Slot_ChipRefill");
  if (ChipRefill) ChipRefill->ShowChipRefill(answer);
}

void SlotGameTopUI::SetFullBankText() {
  if (!ImgChipSavingFullText) return;
  constexpr std::string_view name = "icon_goldsaving_full_";
  auto find = [&](std::string_view country) {
    return Managers::AssetBundle().GetSprite("Slot", Utils::String::SetString(name, country));
  };
  Ref<Sprite> sprite = find(Utils::Localize::GetCountryName());
  // A country without an image of its own gets the English one.
  ImgChipSavingFullText->sprite = sprite ? sprite : find("en");
}

// On screen only colour sets the thousandths apart, so the description uses a decimal point.
void SlotGameTopUI::Describe(Description& out) {
  int id = SlotGameProcess::Instance().GameID();
  if (auto game = Managers::Data().SlotGame().GetSlotGameData(id))
    out.Line(SlotViewPosterItem::NameOf(*game));
  // Uses the values UpdateChip stored, so 1234 and 5 give "Chips: 1,234.005".
  out.Label(TxtChip, Format("Chips: {0}.{1:000}", Utils::Money::GetCommaNumber(MyChip), MyChipBit));
}

}  // namespace client
