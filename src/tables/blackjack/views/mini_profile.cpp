#include "tables/blackjack/views/mini_profile.h"

#include "app/device/build.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/popups/popup_casino_banish.h"
#include "tables/popups/profile_choices.h"
#include "tables/popups/screenshot.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackMiniProfile, GoProfile, BtnRoot, LevelRoot, BtnClose, BtnBanish, BtnScreenShot,
       BtnNicknameCopy, TxtNickName, TxtLevel, TxtWinChip, TxtLoseChip, TxtTotalPlayCount,
       TxtTotalWinRateAndBJ, TxtCurrentPlayCount, TxtCurrentWinRateAndBJ, ImgLevelGuage,
       ThirdPasswordIcon)

void BlackjackMiniProfile::OnCreated() {
  if (BtnClose) BtnClose->onClick.Add(this, &ThisClass::Hide);
  if (BtnScreenShot) BtnScreenShot->onClick.Add(this, &ThisClass::OnClickScreenShot);
  if (BtnNicknameCopy) BtnNicknameCopy->onClick.Add(this, &ThisClass::OnClickNicknameCopy);
  if (BtnBanish) BtnBanish->onClick.Add(this, &ThisClass::OnClickBanish);
  SetShown(BtnScreenShot, Utils::Platform::IsAOSPlatform || Utils::Platform::IsIOSPlatform);
  Hide();
}

void BlackjackMiniProfile::Show(float x, float y, float z) {
  ShowAll(GoProfile);
  GoProfile->SetPosition({x, y, z});
}

void BlackjackMiniProfile::Hide() { HideAll(GoProfile); }
bool BlackjackMiniProfile::IsShow() const { return IsShown(GoProfile); }

bool BlackjackMiniProfile::IsMyProfile() const {
  return player && player == player->SceneRoot->MySeat();
}

void BlackjackMiniProfile::SetInfo(Ref<BlackjackPlayer> seat, const bj::PlayerProfile& profile) {
  player = seat;
  playerProfile = profile;
  bool isMine = IsMyProfile();
  TxtNickName->text = Utils::String::ConvertNickName(profile.nickName);
  SetShown(LevelRoot, isMine);
  if (isMine) ShowOwnLevel(*TxtLevel, *ImgLevelGuage);
  ShowFigures(profile);

  const BlackjackData& room = seat->SceneRoot->Data;
  SetShown(BtnRoot, !isMine);
  ShowAll(BtnScreenShot, BtnNicknameCopy);
  SetShown(BtnBanish,
           room.BljOwner(MyInfo::Instance().PID()) && room.bljChannelCriterion.controlBanish);
  BtnNicknameCopy->interactable = isMine || !Utils::String::isDisableNickName(profile.nickName);
  UpdateThirdPasswordIcon(true);
}

void BlackjackMiniProfile::ShowFigures(const bj::PlayerProfile& profile) {
  using Utils::Money::GetCommaNumber;
  using Utils::String::GetStringWinRate;
  bool hasLost = profile.changeMoney < 0;
  SetShown(TxtLoseChip, hasLost);
  SetShown(TxtWinChip, !hasLost);
  (hasLost ? TxtLoseChip : TxtWinChip)->text = LocalizeWapper::Format(
      hasLost ? "TEXT_BJMP_GOLDDROP" : "TEXT_BJMP_GOLDRAISE", MoneyText(profile.changeMoney));
  int played = profile.win + profile.lose;
  TxtTotalPlayCount->text =
      LocalizeWapper::Format("TEXT_BJMP_TOTALPLAYCOUNT", GetCommaNumber(profile.totalBet));
  TxtTotalWinRateAndBJ->text =
      LocalizeWapper::Format("TEXT_BJMP_TOTALWINRATEANDBJ",
                             GetStringWinRate(profile.totalWin, profile.totalBet), profile.totalBJ);
  TxtCurrentPlayCount->text =
      LocalizeWapper::Format("TEXT_BJMP_CURPLAYCOUNT", GetCommaNumber(played));
  TxtCurrentWinRateAndBJ->text = LocalizeWapper::Format(
      "TEXT_BJMP_CURWINRATEANDBJ", GetStringWinRate(profile.win, played), profile.blackJack);
}

void BlackjackMiniProfile::UpdateThirdPasswordIcon(bool isRoom) {
  ShowThirdPassword(ThirdPasswordIcon, IsMyProfile(), isRoom);
}

void BlackjackMiniProfile::OnClickScreenShot() {
  DebugLog::KELog("OnClickScreenShot");
  Managers::Screenshot().CaptureScreenshot();
}

void BlackjackMiniProfile::OnClickNicknameCopy() {
  DebugLog::KELog("OnClickNicknameCopy");
  if (playerProfile) Utils::String::NickNameCopy(playerProfile->nickName);
}

void BlackjackMiniProfile::OnClickBanish() {
  auto param = std::make_shared<CasinoBanish_Param>();
  param->banishSeat = player->SeatNum;
  param->playerId = player->PlayerInfo().playerId;
  Popup_BJ_Banish::CreatePopup(param);
  Hide();
}

}  // namespace client
