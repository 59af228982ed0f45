/*
 * Fills the common part of a player's card at a casino table and connects its buttons. ShowPlayer
 * stores the nickname as given and displays a converted form, while the copy button hands on the
 * stored one. Closing and kicking are left to the derived classes.
 */
#include "tables/popups/casino_mini_profile.h"

#include "app/device/build.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "tables/popups/profile_choices.h"
#include "tables/popups/screenshot.h"

namespace client {

FIELDS(CasinoMiniProfile, BtnClose, BtnBanish, BtnScreenShot, BtnNicknameCopy, BtnRoot, LevelRoot,
       TxtNickName, TxtLevel, TxtWinChip, TxtLoseChip, TxtTotalPlayCount, TxtCurrentPlayCount,
       ImgLevelGuage, ThirdPasswordIcon)

void CasinoMiniProfile::OnCreated() {
  if (BtnClose) BtnClose->onClick.Add(this, &CasinoMiniProfile::OnClickClose);
  if (BtnBanish) BtnBanish->onClick.Add(this, &CasinoMiniProfile::OnClickBanish);
  if (BtnScreenShot) BtnScreenShot->onClick.Add(this, &CasinoMiniProfile::OnClickScreenShot);
  if (BtnNicknameCopy) BtnNicknameCopy->onClick.Add(this, &CasinoMiniProfile::OnClickNicknameCopy);
  // On other platforms the button is hidden, whatever the layout shows by default.
  SetShown(BtnScreenShot, Utils::Platform::IsAOSPlatform || Utils::Platform::IsIOSPlatform);
}

void CasinoMiniProfile::ShowPlayer(std::string name, bool isMine, bool mayKick) {
  nickName_ = std::move(name);
  TxtNickName->text = Utils::String::ConvertNickName(nickName_);
  SetShown(LevelRoot, isMine);
  if (isMine) ShowOwnLevel(*TxtLevel, *ImgLevelGuage);
  ShowThirdPassword(ThirdPasswordIcon, isMine);
  SetShown(BtnRoot, !isMine);
  SetShown(BtnBanish, mayKick);
  // The player can copy his own name in any case, another's only if that name is not a disabled
  // one.
  BtnNicknameCopy->interactable = isMine || !Utils::String::isDisableNickName(nickName_);
}

void CasinoMiniProfile::ShowResult(int64_t chips, std::string words) {
  // Exactly one of the two texts is visible, and zero counts as a gain: 0 goes to TxtWinChip, -500
  // to TxtLoseChip.
  SetShown(TxtLoseChip, chips < 0);
  SetShown(TxtWinChip, chips >= 0);
  (chips < 0 ? TxtLoseChip : TxtWinChip)->text = std::move(words);
}

void CasinoMiniProfile::OnClickScreenShot() {
  DebugLog::KELog("OnClickScreenShot");
  Managers::Screenshot().CaptureScreenshot();
}

void CasinoMiniProfile::OnClickNicknameCopy() {
  DebugLog::KELog("OnClickNicknameCopy");
  Utils::String::NickNameCopy(nickName_);
}

}  // namespace client
