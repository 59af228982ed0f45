/*
 * Fills the bar above the lobby from the player's account: avatar, frame, membership, VIP grade,
 * balances, bank share and level. OnStarted draws it all; afterwards events for goods and the VIP
 * grade and the members command redraw their parts, while ViewChange renews what depends on the
 * player's place, the level and the back button. The click handlers open popups, but for the two
 * currencies that LobbyHelper can report as over, they dispatch an event instead.
 */
#include "lobby/bars/lobby_scene_top_menu.h"

#include "app/base/event.h"
#include "app/base/extensions.h"
#include "app/data/small_datas.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "features/profile/popup_more_details.h"
#include "features/profile/popup_profile.h"
#include "features/security/popup_gold_bank.h"
#include "features/shop/popup_shop.h"
#include "features/shop/shop_datas.h"
#include "features/shop/vip/vip_popups.h"
#include "features/social/storage/popup_inventory.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

FIELDS(LevelGaugeData, levelType, spriteGauge, colorGaugeBg, colorLevelOutline)
FIELDS(LobbySceneTopMenu, TxtVIPLevel, TxtPokerChip, TxtFyxCoin, TxtCrystal, TxtPiggyBankRate,
       ImgAvata, FrameView, ImgMembers, VipImage, TxtLevelTitle, ImgLevelExpGauge, ImgLevelGaugeBg,
       TxtLevel, OutlineLevel, BackBtnObject, BackBtnSpacingObject, LevelGaugeDatas,
       _objOverMoneyFyxCoin, _objOverMoneyPokerChip)
METHODS(LobbySceneTopMenu, OnClick_Back, OnClick_MyProfile, OnClick_Crystal, OnClick_Money,
        OnClick_PokerChip, OnClick_PokerChipBank, OnClick_MessageBox, OnClick_Option,
        OnBtnVipRewardView)

using Kavrin::ShopGroupCode;
using Kavrin::Lobby::ITEM_SUB_CATEGORY;
using LocalizeWapper::GetString;

namespace {

// A reference, so nothing is copied and each call sees the current values.
const Kavrin::UserInfo_VPClient& Account() { return MyInfo::Instance().userInfo_client; }

// How full the poker-chip bank is: "12.<size=16>3%</size>". A bank without a limit has no share.
std::string BankRate() {
  const Kavrin::UserInfo_VPClient& me = Account();
  // goldBankFloat counts thousandths of a chip: 5 and 250 make 5.25.
  double chips = static_cast<double>(me.goldBank) + me.goldBankFloat / 1000.;
  double limit = static_cast<double>(me.members_limitGoldBank);
  // The invariant culture guarantees the point that the text is split at: 246 chips of 2000 give
  // "12.3", cut into "12" and "3". With a decimal comma the search would fail and both halves
  // would be the whole text.
  std::string rate = ToText(limit > 0 ? chips / limit * 100 : 0, "F1", InvariantCulture());
  size_t point = rate.find('.');
  return Format("{0}.<size=16>{1}%</size>", rate.substr(0, point), rate.substr(point + 1));
}

}  // namespace

void LobbySceneTopMenu::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this,
                                                      &LobbySceneTopMenu::OnMembersUpdateCommand);
  // Both events lead to the same handler, because UpdateGoods writes the balances and the VIP
  // grade together.
  for (std::string_view change :
       {EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS, EventName::CHANGE_VIPGRADE})
    Managers::Event().AddEventListener(change, this, &LobbySceneTopMenu::OnGoods);
}
void LobbySceneTopMenu::OnStarted() {
  UpdateAvatar();
  UpdateFrame();
  UpdateMembers();
  UpdateGoods();
  ViewChange();
}

// --- what it shows ------------------------------------------------------------------------------

void LobbySceneTopMenu::UpdateAvatar() {
  if (ImgAvata) ImgAvata->SetAvatar(MyInfo::Instance().PID(), Account().curAvatarItemGroupCode);
}
// Draws the profile it is given and leaves the account alone; a later UpdateAvatar shows the
// account's avatar again.
void LobbySceneTopMenu::UpdateAvateEvent(Kavrin::PROFILE_TYPE type, std::string profile,
                                         std::string pid) {
  if (ImgAvata) ImgAvata->SetAvatar(type, std::move(profile), std::move(pid));
}
void LobbySceneTopMenu::UpdateFrame() {
  if (FrameView) FrameView->SetFrame(MyInfo::Instance().PID(), Account().curFrameItemGroupCode);
}
void LobbySceneTopMenu::UpdateMembers() {
  if (ImgMembers) ImgMembers->SetMembers(MyInfo::Instance().PID(), Account().members_grade);
}

void LobbySceneTopMenu::UpdateGoods() {
  const MyInfo& me = MyInfo::Instance();
  WriteText(TxtVIPLevel, Format("{0} {1}", GetString("BUTTON_TEXT_VIP"), me.GetVipGrade()));
  LudraScriptExtension::Set(
      VipImage, Managers::AssetBundle().GetSprite("VPX_VIP_Icon",
                                                  Format("Vip_Icon_S_{0}", me.GetVipGrade())));
  WriteText(TxtPokerChip, Utils::Money::GetMoneyMarkString(me.Coin()));
  WriteText(TxtFyxCoin, Utils::Money::GetMoneyMarkString(me.Money()));
  WriteText(TxtCrystal, Utils::Money::GetMoneyMarkString(me.Crystal()));
  WriteText(TxtPiggyBankRate, BankRate());
  // Called from here so that the marks are renewed together with the amounts they stand beside.
  UpdateOverMoney();
}

void LobbySceneTopMenu::UpdateOverMoney() {
  SetShown(_objOverMoneyFyxCoin, LobbyHelper::IsOverMoney(ITEM_SUB_CATEGORY::FYXCOIN));
  SetShown(_objOverMoneyPokerChip, LobbyHelper::IsOverMoney(ITEM_SUB_CATEGORY::POKERCHIP));
}

// Whatever isn't the poker-chip side is drawn as the FyxCoin side.
void LobbySceneTopMenu::UpdateLevel() {
  if (LocatorHelper::IsPokerChip())
    SetPokerChipLevel();
  else
    SetFyxCoinLevel();
}
void LobbySceneTopMenu::SetFyxCoinLevel() {
  SetLevel(LevelType::Fyxcoin, LevelHelper::GetFyxCoinExpRate(), "TEXT_LOBBY_FYXCOIN_LEVEL",
           Account().fyxCoinLevel);
}
void LobbySceneTopMenu::SetPokerChipLevel() {
  SetLevel(LevelType::Pokerchip, LevelHelper::GetPokerChipExpRate(), "TEXT_LOBBY_POKER_CHIP_LEVEL",
           Account().pokerChipLevel);
}

// Both currency sides share the same gauge objects, so each call replaces the look of the other
// side as well as the numbers. A type without an entry in LevelGaugeDatas leaves the whole gauge
// as it was, its text included; of two entries for a type the first counts.
void LobbySceneTopMenu::SetLevel(LevelType type, float rate, std::string_view title, int level) {
  auto look = std::ranges::find(LevelGaugeDatas, type, &LevelGaugeData::levelType);
  if (look == LevelGaugeDatas.end()) return;
  if (ImgLevelExpGauge) {
    ImgLevelExpGauge->sprite = look->spriteGauge;
    // The rate goes in as it is, so it has to be a share from 0 to 1: 0.25 fills a quarter.
    ImgLevelExpGauge->fillAmount = rate;
  }
  if (ImgLevelGaugeBg) ImgLevelGaugeBg->color = look->colorGaugeBg;
  if (OutlineLevel) OutlineLevel->color = look->colorLevelOutline;
  // Title and level share one text: a title "Lv" and level 12 would read "Lv.12".
  WriteText(TxtLevel, Format("{0}.{1}", GetString(title), level));
}

// Both objects follow the same test, so the spacing doesn't stay behind without its button.
void LobbySceneTopMenu::UpdateBackButton() {
  bool isChannel = LocatorHelper::IsChannelLobby();
  SetShown(BackBtnObject, isChannel);
  SetShown(BackBtnSpacingObject, isChannel);
}

// Both parts ask LocatorHelper where the player is, so his location has to be up to date before
// this is called.
void LobbySceneTopMenu::ViewChange() {
  UpdateLevel();
  UpdateBackButton();
}

// --- buttons ------------------------------------------------------------------------------------

void LobbySceneTopMenu::OnClick_Back() {
  // Where back leads is up to the lobby root; without a lobby scene the click does nothing.
  if (Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene()) lobby->OnClick_Back();
}
void LobbySceneTopMenu::OnClick_MyProfile() {
  SoundHelper::ClickNormalButton();
  PopupProfile::Open(PopupProfile::CategoryType::Basic);
}
void LobbySceneTopMenu::OnClick_Crystal() {
  SoundHelper::ClickNormalButton();
  PopupShop::Open(ShopGroupCode::SHOPGROUP_DIA);
}
// The state is asked at the click and not taken from the mark in the bar, so the choice is right
// even if the mark hasn't been redrawn yet.
void LobbySceneTopMenu::OnClick_Money() {
  SoundHelper::ClickNormalButton();
  if (LobbyHelper::IsOverMoney(ITEM_SUB_CATEGORY::FYXCOIN))
    Forget(MyInfo::Instance().DispatchEvent_OverMoney(ITEM_SUB_CATEGORY::FYXCOIN));
  else
    PopupShop::Open(ShopGroupCode::SHOPGROUP_AVATAR);
}
// Takes the same detour as OnClick_Money, but otherwise leads to the lucky bonus and not to the
// shop.
void LobbySceneTopMenu::OnClick_PokerChip() {
  SoundHelper::ClickNormalButton();
  if (LobbyHelper::IsOverMoney(ITEM_SUB_CATEGORY::POKERCHIP))
    Forget(MyInfo::Instance().DispatchEvent_OverMoney(ITEM_SUB_CATEGORY::POKERCHIP));
  else
    PopupLuckyBonus::Open();
}
void LobbySceneTopMenu::OnClick_PokerChipBank() {
  PopupGoldBank::CreatePopup();
  SoundHelper::ClickNormalButton();
}
void LobbySceneTopMenu::OnClick_MessageBox() {
  SoundHelper::ClickNormalButton();
  PopupInventory::Open();
}
void LobbySceneTopMenu::OnClick_Option() {
  SoundHelper::ClickNormalButton();
  PopupMoreDetails::Open();
}
// Forget starts the routine without waiting for it, so the click handler returns while the popup
// is still at work.
void LobbySceneTopMenu::OnBtnVipRewardView() { Forget(Popup_VIP::Open()); }

}  // namespace client
