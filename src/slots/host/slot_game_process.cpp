/*
 * Holds the state of the one open slot machine and passes calls on to whichever scene is set,
 * older or numbered. SetSlotGameStart comes first: it fixes the id and type, copies the account's
 * money and loads the scene, and later calls branch on that type or on the scene references. The
 * money setters write to this object and to the player's account together. Leaving goes through
 * MoveSlotLobby, which sends the request and lets the scene wait for the answer. Once IsClosed is
 * set, Send drops whatever it is given.
 */
#include "slots/host/slot_game_process.h"

#include "app/data/game_code.h"
#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/sound/sound.h"
#include "app/texts/localize.h"
#include "engine/platform/device.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Req.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/slot_game_scene_older.h"
#include "slots/host/slot_game_scene_s2.h"

namespace client {

FIELDS(SlotGameProcess)

using enum SLOT_GID_TYPE;

// An id of unknown type still becomes the current id, but the type set before it stays.
void SlotGameProcess::SetGameID(int gameID) {
  gid_ = gameID;
  if (SLOT_GID_TYPE type = GetSlotGidType(gameID); type != TYPE_NONE) enSlotGameType = type;
}

// --- money --------------------------------------------------------------------------------------

bool SlotGameProcess::KeepsBalance() {
  // IsCreate is asked before Instance, so the object is looked at only if there is one. Without a
  // scene, or after a cut-off, the result is false.
  return LocatorHelper::IsInGameSlot() && IsCreate() && Instance().Scene() &&
         !Instance().IsCutOff();
}

// Sets whole chips only. Bit stays as it was, so a caller with a new fraction has to set that as
// well.
void SlotGameProcess::SetChip(int64_t chip) {
  chip_ = chip;
  MyInfo::Instance().SetCoin(chip);
}
void SlotGameProcess::SetChipBank(int64_t chips) {
  MyInfo::Instance().userInfo_client.goldBank = chipBank_ = chips;
}
void SlotGameProcess::SetChipBankFloat(int fraction) {
  MyInfo::Instance().userInfo_client.goldBankFloat = chipBankFloat_ = fraction;
}
// 12345 thousandths become 12 chips and a Bit of 345. Division truncates towards zero, so a
// negative total also comes back unchanged from TotalBit: -1500 gives -1 and -500.
void SlotGameProcess::SetTotalBit(int64_t bits) {
  SetChip(bits / 1000);
  Bit = static_cast<int>(bits % 1000);
}
void SlotGameProcess::SetBalance(int64_t chip, int bit) {
  // Not by the setter: its REFRESH_COIN would replace that of SetChip.
  MyInfo::Instance().userInfo_client.coinFloat = Bit = bit;
  // Comes last, so that the fraction is already in place when the refresh of the coins goes out.
  SetChip(chip);
}
int64_t SlotGameProcess::RecommendBet() const {
  // The scene is used without a check, so a numbered machine must have set S2Scene before this is
  // called.
  if (IsS2()) return S2Scene->GetCurrentBetting();
  return IsHD() ? recommendbet : 0;
}

// --- entry and exit -----------------------------------------------------------------------------

void SlotGameProcess::SetSlotGameStart(int gameID, int screenType,
                                       Kavrin::Lobby::SLOT_DISPLAY_AREA area, int areaIndex,
                                       std::string location) {
  // A second choice while a machine is open or being opened has no effect.
  if (IsLoaded) return;
  MyInfo& me = MyInfo::Instance();
  // Asked before anything is changed, so that a refusal leaves this object as it was and the
  // player can try again.
  if (me.ActivateLossLimitMoneyPopup(GAME_CODE_SLOT, 0,
                                     static_cast<int>(Kavrin::GAMEROOM_TYPE::GAMEROOM_TYPE_NONE)))
    return;
  Managers::SlotBundle().Downloader().ClearAllSlotDownLoadList(true);
  Managers::Indicator().ShowLoading(true, true, false, true);
  App::Current().targetFrameRate = 60;

  IsLoaded = true;
  // Has to precede the choice of the scene below, because IsS2 reads the type that is set here.
  SetGameID(gameID);
  SlotDisplayArea = area;
  SlotDisplayAreaIndex = areaIndex;
  SlotDisplaylocation = std::move(location);
  SetChip(me.Coin());
  SetChipBank(me.userInfo_client.goldBank);
  SetChipBankFloat(me.userInfo_client.goldBankFloat);
  ScreenType = screenType;
  ActiveOverMoneyNtf = false;
  Managers::Locator().Push(std::make_shared<Location_InGame_Slot>());

  // Only portrait has a scene for each generation; in landscape they share one. Any value but 1
  // counts as landscape.
  if (screenType == 1)
    Managers::Scene().LoadSlotScene(ScreenOrientation::Portrait,
                                    IsS2() ? "Scene_SlotGame_V_S2" : "Scene_SlotGame_V");
  else
    Managers::Scene().LoadSlotScene(ScreenOrientation::LandscapeLeft, "Scene_SlotGame_H");
}

// Null until a scene has been set, which is why the callers test the result.
Ref<SlotGameScene_Base> SlotGameProcess::Scene() const {
  if (S2Scene) return S2Scene;
  return HDScene;
}

// Without any scene this is false, so a reserved exit then leaves at once.
bool SlotGameProcess::IsPlaying() const {
  return S2Scene ? S2Scene->IsPlaying : HDScene && HDScene->IsPlaying();
}

void SlotGameProcess::StopAutoSpin() {
  if (Ref<SlotGameScene_Base> scene = Scene()) scene->StopAutoSpin();
}

void SlotGameProcess::Request_SlotLeaveRoom() {
  Managers::Sound().PlaySFXFromBundle("submodule/submodule_vantry_game_common", "fx_botton");
  if (IsHD() && HDScene) HDScene->StopAutoSpin();
  MoveSlotLobby();
}

void SlotGameProcess::MoveSlotLobby() {
  // The indicator shown below also holds back a second request while the first one waits for its
  // answer.
  if (IsClosed || Managers::Indicator().IsShow()) return;
  Managers::Indicator().ShowLoading(true, false, false, true);
  Send(Kavrin::Lobby::Slot_Leave_Room_Req());
  if (Ref<SlotGameScene_Base> scene = Scene()) scene->BeginLeaving();
}

void SlotGameProcess::Reservation_ExitRoom() {
  if (!IsPlaying()) {
    Request_SlotLeaveRoom();
    return;
  }
  // Only notes the wish and ends auto spin, so that the running spin can finish. The leave request
  // is not sent here.
  IsReservation_LeaveRoom = true;
  StopAutoSpin();
}

// --- messages -----------------------------------------------------------------------------------

void SlotGameProcess::Send(const IRuxMsg& request) const {
  if (!IsClosed) Managers::LobbyNetwork().LobbySend(request);
}

void SlotGameProcess::ErrorMoveSlotLobby(std::string message) {
  StartRoutine(LeaveAfterError(std::move(message)));
}
// The machine can't go on, so the player leaves even if another message replaces the box. If the
// server refuses that, the home button has to work. An answer that was only late may still come:
// it must not lead to further bets behind the box.
Routine SlotGameProcess::LeaveAfterError(std::string message) {
  // Must come before the playing state is cleared below, or a running auto spin would not be
  // noticed and stopped.
  if (IsPlaying()) StopAutoSpin();
  if (Ref<SlotGameScene_Base> scene = Scene()) scene->SetIsPlaying(false);
  co_await Managers::Popup().OpenErrorPopup(0, std::move(message));
  // Without a connection no answer could come, so no request is made.
  if (Managers::LobbyNetwork().IsLSConnected()) Request_SlotLeaveRoom();
}

void SlotGameProcess::ShowMessageBox(std::string message) {
  if (IsHD() && HDScene) HDScene->SetInGameTouchEnable(false);
  // The box may outlast this object, so the reference is tested before it is used.
  auto confirm = [self = Ref(this)] {
    if (!self) return;
    if (self->IsHD() && self->HDScene) self->HDScene->SetInGameTouchEnable(true);
    // The balance is read when OK is pressed, not when the box opens, so a win or refill in
    // between counts.
    if (self->TotalBit() < Managers::Data().SlotGame().GetSlotBetChip(self->GameID(), 1))
      self->Request_SlotLeaveRoom();
  };
  Managers::Popup().CreateMsgOneBtnPopup(LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE"),
                                         std::move(message), {.onConfirm = confirm});
}

// --- the machine's surroundings -----------------------------------------------------------------

void SlotGameProcess::SetSlotSound(bool on) {
  SettingsDatas& settings = Managers::Data().Settings();
  settings.MyOption.sound = settings.MyOption.soundEffect = settings.MyOption.voice = on;
  settings.SaveExOption();
  Managers::Sound().MuteAudioMixerGroupAll(!on);
  if (IsS2()) {
    slots::SoundSystem& sounds = slots::SoundSystem::Instance();
    // ApplySoundOptions may have set the limits to 0, and a volume of 1 would then stay silent.
    // Switching off needs only the volumes.
    if (on) {
      sounds.SetBgmVolumeLimit(1);
      sounds.SetSfxVolumeLimit(1);
    }
    sounds.SetBgmVolume(on ? 1 : 0);
    sounds.SetSfxVolume(on ? 1 : 0);
  } else if (IsHD() && HDScene) {
    HDScene->SetSound(on);
  }
}

void SlotGameProcess::ApplySoundOptions() {
  const Kavrin::ClientOptionModel& option = Managers::Data().Settings().MyOption;
  if (IsS2()) {
    // Only the limits change here, music and effects each by its own option.
    slots::SoundSystem::Instance().SetBgmVolumeLimit(option.sound ? 1 : 0);
    slots::SoundSystem::Instance().SetSfxVolumeLimit(option.soundEffect ? 1 : 0);
  } else if (IsHD() && HDScene) {  // which has one switch
    // One option that is on is enough: with voice alone on, the whole machine sounds.
    HDScene->SetSound(option.sound || option.soundEffect || option.voice);
  }
}

void SlotGameProcess::SetBottomButtonSatate(bool enable) {
  if (Ref<SlotGameScene_Base> scene = Scene()) scene->SetBottomButtonSatate(enable);
}

void SlotGameProcess::OnClick_Help() {
  if (Ref<SlotGameScene_Base> scene = Scene()) scene->OnClick_Help();
}

}  // namespace client
