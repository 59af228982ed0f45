#include "tables/baccarat/seats/mini_profile.h"

#include "app/device/build.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/popups/popup_casino_banish.h"
#include "tables/popups/profile_choices.h"
#include "tables/popups/screenshot.h"

namespace client {

using namespace baccarat;

FIELDS(Bct_MiniProfile, BtnClose, BtnBanish, BtnScreenShot, BtnNicknameCopy, BtnRoot, LevelRoot,
       TxtNickName, TxtLevel, TxtWinChip, TxtLoseChip, TxtTotalPlayCount, TxtTotalWinRate,
       TxtCurrentPlayCount, TxtCurrentWinRateAndWinningStreak, ImgLevelGuage, ThirdPasswordIcon)

void Bct_MiniProfile::OnCreated() {
  BtnClose->onClick.Add(this, &Bct_MiniProfile::OnClickClose);
  BtnBanish->onClick.Add(this, &Bct_MiniProfile::OnClickBanish);
  BtnScreenShot->onClick.Add(this, &Bct_MiniProfile::OnClickScreenShot);
  BtnNicknameCopy->onClick.Add(this, &Bct_MiniProfile::OnClickNicknameCopy);
  SetShown(BtnScreenShot, Utils::Platform::IsAOSPlatform || Utils::Platform::IsIOSPlatform);
}

void Bct_MiniProfile::SetInfo(const bct::PlayerProfile& profile, const bct::PlayerInfo& player) {
  seatNum = player.seatNum;
  playerId = player.playerId;
  nickName = player.nickName;
  TxtNickName->text = Utils::String::ConvertNickName(nickName);
  Ref<BaccarratGameSceneRoot> table = TableRoot();
  bool isMine = table->IsMySeat(seatNum);
  SetShown(LevelRoot, isMine);
  if (isMine) ShowOwnLevel(*TxtLevel, *ImgLevelGuage);
  ShowThirdPassword(ThirdPasswordIcon, nickName == MyInfo::Instance().NickName());
  ShowRecord(profile, player.cntWinning);

  SetShown(BtnRoot, !isMine);
  SetShown(BtnBanish, table->Data.BctOwner(MyInfo::Instance().PID()) &&
                          table->Data.bctChannelCriterion.controlBanish);
  BtnNicknameCopy->interactable = isMine || !Utils::String::isDisableNickName(nickName);
  object->SetActive(true);
}

void Bct_MiniProfile::ShowRecord(const bct::PlayerProfile& profile, int winning) {
  using Utils::Localize::GetStringPlayCount;
  using Utils::String::GetStringWinRate;
  bool hasLost = profile.gainChips < 0;
  SetShown(TxtLoseChip, hasLost);
  SetShown(TxtWinChip, !hasLost);
  (hasLost ? TxtLoseChip : TxtWinChip)->text = MoneyText(profile.gainChips);
  TxtTotalPlayCount->text =
      LocalizeWapper::Format("TEXT_BCTMP_TOTALPLAYCOUNT", GetStringPlayCount(profile.totalBet));
  TxtTotalWinRate->text = LocalizeWapper::Format(
      "TEXT_BCTMP_TOTALWINRATE", GetStringWinRate(profile.totalWin, profile.totalBet));
  TxtCurrentPlayCount->text =
      LocalizeWapper::Format("TEXT_BCTMP_CURPLAYCOUNT", GetStringPlayCount(profile.cntRounds));
  TxtCurrentWinRateAndWinningStreak->text =
      LocalizeWapper::Format("TEXT_BCTMP_CURWINRATE_AND_WINNINGSTREAK",
                             GetStringWinRate(profile.cntWins, profile.cntRounds), winning);
}

void Bct_MiniProfile::OnClickClose() {
  object->SetActive(false);
  object->Destroy();
}

void Bct_MiniProfile::OnClickBanish() {
  auto param = std::make_shared<CasinoBanish_Param>();
  param->banishSeat = seatNum;
  param->playerId = playerId;
  Popup_Bct_Banish::CreatePopup(param);
  OnClickClose();
}

void Bct_MiniProfile::OnClickScreenShot() {
  DebugLog::KELog("OnClickScreenShot");
  Managers::Screenshot().CaptureScreenshot();
}

void Bct_MiniProfile::OnClickNicknameCopy() {
  DebugLog::KELog("OnClickNicknameCopy");
  Utils::String::NickNameCopy(nickName);
}

}  // namespace client
