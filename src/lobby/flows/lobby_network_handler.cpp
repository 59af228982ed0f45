#include "lobby/flows/lobby_network_handler.h"

#include "app/base/event.h"
#include "app/base/proc_script.h"
#include "app/data/hot_time.h"
#include "app/data/small_datas.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/popup_common_msg.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/core/scenes.h"
#include "features/events/christmas/christmas_event.h"
#include "features/events/ranking_datas.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_popups.h"
#include "features/profile/avatar_commands.h"
#include "features/profile/dialogs.h"
#include "features/security/over_money_data.h"
#include "features/security/popup_restriction.h"
#include "features/security/popup_upp.h"
#include "features/shop/free_charge_datas.h"
#include "features/shop/members/membership.h"
#include "features/shop/shop_datas.h"
#include "features/social/popup_friends_alarm.h"
#include "features/social/sns_mgr.h"
#include "lobby/bars/level_commands.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/scene/lobby_commands.h"
#include "net/control_messages.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/FreeChargeEventInfo_Ntf.h"
#include "protocol/Kavrin/InvitationCard.h"
#include "protocol/Kavrin/Lobby/AdminUser_Ntf.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/BonusMoneyTake_Ntf.h"
#include "protocol/Kavrin/Lobby/BuddyStatusList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_FacebookList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchConnectList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchNicknameList_Ans.h"
#include "protocol/Kavrin/Lobby/CRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Req.h"
#include "protocol/Kavrin/Lobby/CRankingScheduleStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/ChangeEquipItem_Ntf.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Ans.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Ans.h"
#include "protocol/Kavrin/Lobby/DailyMissionComplete_Ntf.h"
#include "protocol/Kavrin/Lobby/FacebookBuddyInviteToGame_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookBuddyInvitedList_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagList_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagReward_Ans.h"
#include "protocol/Kavrin/Lobby/FreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEventInfo_Reload_Req.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEventInfo_Req.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_DailyReward_Req.h"
#include "protocol/Kavrin/Lobby/GetFreeChargeEvent_UseTicket_Req.h"
#include "protocol/Kavrin/Lobby/GoldBank_Ans.h"
#include "protocol/Kavrin/Lobby/HotTimeEvent_Ntf.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/LevelInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/Logout_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Req.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/Members_Expired_Ntf.h"
#include "protocol/Kavrin/Lobby/Message_Self_Verify_Check_Req.h"
#include "protocol/Kavrin/Lobby/MissionCheck_Req.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/OnUserLobby_Ntf.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/PXmas2023_Login_Ntf.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_GuideReward_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Jackpot_List_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/UPPEnterGame_Ntf.h"
#include "protocol/Kavrin/Lobby/UserShopInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/UserSleepMode_Req.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"
#include "slots/host/slot_game_datas.h"
#include "slots/host/slot_game_process.h"
#include "startup/login_manager.h"
#include "startup/login_scene_root.h"
#include "startup/network_reachability_controller.h"
#include "tables/base/game_network_handler.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace Kavrin::Lobby;
using Kavrin::ErrorCode;

FIELDS(LobbyNetworkHandler)

// --- requests -----------------------------------------------------------------------------------

namespace {

void Send(const IRuxMsg& request) { Managers::LobbyNetwork().LobbySend(request); }
void SendBusily(const IRuxMsg& request, bool bShowBlocker) {
  Managers::Indicator().ShowLoading(true, bShowBlocker, false, true);
  Send(request);
}

}  // namespace

void LobbyNetworkHandler::Request_UserSleepMode(bool isSleep) {
  UserSleepMode_Req request;
  request.isSleep = isSleep;
  Send(request);
}
void LobbyNetworkHandler::Request_Logout() { Send(Logout_Req()); }
void LobbyNetworkHandler::Request_RankingMyRank(int rankingID, int channelCode) {
  CRankingMyRank_Req request;
  request.rankingID = rankingID;
  request.channelCode = channelCode;
  Send(request);
}
void LobbyNetworkHandler::Request_RankingInfo(int rankingID) {
  CRankingInfo_Req request;
  request.rankingID = rankingID;
  Send(request);
}
void LobbyNetworkHandler::Request_AllCRankingInfo() { Send(AllCRankingInfo_Req()); }
void LobbyNetworkHandler::Request_GetFreeChargeEventInfo() { Send(GetFreeChargeEventInfo_Req()); }
void LobbyNetworkHandler::Request_GetFreeChargeEventInfo_Reload() {
  SendBusily(GetFreeChargeEventInfo_Reload_Req(), true);
}
void LobbyNetworkHandler::Request_GetFreeChargeEvent_DailyReward() {
  SendBusily(GetFreeChargeEvent_DailyReward_Req(), true);
}
void LobbyNetworkHandler::Request_GetFreeChargeEvent_UseTicket(TICKET_GRADE ticketGrade) {
  GetFreeChargeEvent_UseTicket_Req request;
  request.ticketGrade = ticketGrade;
  SendBusily(request, true);
}
void LobbyNetworkHandler::Request_LuckyBonusCollect(int bonusId) {
  LuckyBonusCollect_Req request;
  request.luckyBonusId = bonusId;
  SendBusily(request, false);
}
void LobbyNetworkHandler::Request_Message_Self_Verify_Check() {
  Send(Message_Self_Verify_Check_Req());
}
void LobbyNetworkHandler::RequestMissionCheck(MISSION_USER_ACTION action) {
  MissionCheck_Req request;
  request.action = action;
  Send(request);
}
void LobbyNetworkHandler::Slot_Jackpot_List_Req() { Send(Kavrin::Lobby::Slot_Jackpot_List_Req()); }

// --- what the server says -----------------------------------------------------------------------

namespace {

std::string Translated(std::string_view key) { return LocalizeWapper::GetString(key); }

void ShowMessage(std::string_view titleKey, std::string text, MsgPopupOptions options = {}) {
  Managers::Popup().CreateBasicMsgPopup(Translated(titleKey), std::move(text), std::move(options));
}
void HideIndicator() { Managers::Indicator().ShowLoading(false); }
void RefreshTopMenu() {
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}
void QuitByPlatform() { Managers::Publisher().CurrentPlatform().QuitApplication(); }

// --- the session

// Ends the connection for a reason that the player reads. Another message can take the place of
// that notice, which is his way on.
void DisconnectWithNotice() {
  NetworkController_Lobby& lobby = Managers::LobbyNetwork();
  lobby.Disconnect();
  HideIndicator();  // the answer that it waits for won't come
  lobby.NetworkHandler_Lobby->RemindOfLostConnection();
}

Routine AfterServerNotice(Completion<> gone) {
  co_await gone;
  Managers::LobbyNetwork().dontDisconnectMsg = false;
  Managers::LobbyNetwork().NetworkHandler_Lobby->RemindOfLostConnection();
}

// A connection that ends while the notice is open is reported after it, not in its place.
void ShowServerNotice(std::string text, bool quits) {
  auto param = std::make_shared<PopupCommonMsg_Param>();
  param->strTitle = Translated("TEXT_SERVERNOTICE_NTF_T");
  param->strMsg = std::move(text);
  param->strConfirm = Translated("BUTTON_TEXT_OK");
  param->autoClose = quits;
  param->confirmAction = [quits] {
    if (quits)
      App::Current().Quit();
    else
      Managers::Scene().LoadScene("Scene_Login", std::make_shared<LoginSceneParam>());
  };
  PopupCommonMsg_Title::CreatePopup(param);
  Managers::LobbyNetwork().dontDisconnectMsg = true;
  struct Open {
    RoutineHandle end;
  };
  RoutineHandle& end = RunState<Open>().end;
  end.Stop();  // of a notice that this one replaces
  end = Forget(AfterServerNotice(param->Gone));
}

void OnServerNotice(const ServerNotice_Ntf& m) {
  if (m.disconnected == 1) DisconnectWithNotice();
  std::string text = LocalizeWapper::GetKeyString(m.strChat);
  bool quits = m.disconnected == 1 && Scenes::Current().ActiveName() == "Scene_Login";
  if (quits) {
    DebugLog::KELog(Format("Application will shot down in device due to disconnect flag :: {0}",
                           m.disconnected));
    text += Translated("TEXT_SERVERNOTICE_NTF_CHAT");
  }
  if (m.Kind == 0)
    DebugLog::KELog(text);
  else if (m.Kind == 1 || m.Kind == 2 || m.Kind == 1000)
    ShowServerNotice(std::move(text), quits);
}

void OnClientAliveCheck(const ClientAliveCheck_Ans& m) {
  Managers::LobbyNetwork().ResetAliveTime();
  Utils::Time::SetServerTime(m.serverTimestamp);
}

constexpr float kMaintenanceNoticeTime = 5;

// Over a running game, which goes on below it.
void ShowMaintenanceToast(std::string notice) {
  Managers::Popup().ShowAlramPopup(std::move(notice), kMaintenanceNoticeTime, 0, -1, 26,
                                   /*IsBlocker=*/false);
}

// At a card table. The notice is shown there; the message box follows in the lobby.
void ShowMaintenanceAtTable(const Msg<Maintenance_Ntf>& m, int gameCode, std::string notice) {
  Ref<GameController> table = Managers::Context().ActiveGameController();
  float displayTime = kMaintenanceNoticeTime;
  bool isLeaving = m->info.step == 3;
  if (isLeaving) {
    notice = Translated("TEXT_MSGMANAGER_MAIN_N_MSG1");
    displayTime = 600;
    Managers::Popup().CreateMsgOneBtnPopup(Translated("POPUP_COMMON_ALARM_TITLE"), notice);
    // A second request would take the player's own reservation back.
    if (!table || !table->ReserveExitRoom())
      GameNetworkHandler::Request_CardGameOutRoom(gameCode, GameRoomInfo::Instance().RoomNum());
    Managers::MsgBox().EnqueueInfo(m);
  }
  if (table)
    table->ShowTopNotice(std::move(notice), displayTime);
  else if (!isLeaving)
    ShowMaintenanceToast(std::move(notice));
}

void OnMaintenance(Msg<Maintenance_Ntf> m) {
  if (m->info.step == 4) {
    LobbyNetworkHandler::Request_Logout();
    DisconnectWithNotice();
    Managers::GameNetwork().Disconnect();
    ShowMessage("TEXT_MAINTENANCE_NTF_POPUP_TITLE", Translated("TEXT_MAINTENANCE_NTF_POPUP_MSG"),
                {.onConfirm = QuitByPlatform, .bDontResponseBackButton = true});
    return;
  }
  if (MyInfo::Instance().IsGameRoom()) {
    auto game = Managers::Locator().FindLast<ILocation_GameRelatedData>();
    if (!game) return;
    int gameCode = game->GameCode();
    std::string notice = LocalizeWapper::Format(
        "TEXT_MSGMANAGER_MAIN_N_MSG",
        Utils::Time::SetTimeForRoulette(m->info.remainTime, Utils::Time::TIME_MIN, false));
    if (IsCardGame(gameCode)) return ShowMaintenanceAtTable(m, gameCode, std::move(notice));
    if (gameCode != GAME_CODE_SLOT) return;
    if (m->info.step != 3) return ShowMaintenanceToast(std::move(notice));
    SlotGameProcess::Instance().Reservation_ExitRoom();
  }
  Managers::MsgBox().EnqueueInfo(m);
}

void OnUserSleepMode(const UserSleepMode_Ans& m) {
  if (m.errorCode == 0) return;
  DisconnectWithNotice();
  ShowMessage("TEXT_USERSLEEPMODE_ANS_T", Translated("TEXT_USERSLEEPMODE_ANS"),
              {.onConfirm = QuitByPlatform, .bDontResponseBackButton = true});
}

void OnLogout(const Logout_Ans&) { Managers::LobbyNetwork().Disconnect(); }

void OnUserLobby(const OnUserLobby_Ntf& m) {
  if (m.error == 0)
    Managers::GameNetwork().SetJoinGameType(NetworkController_Game::JoinGameType::Accept_OutRoom);
}

Routine ShowInvitation(Msg<ConfirmInviteFriendlyGame_Ntf> m) {
  if (Managers::Locator().Contain<Location_Login>()) {
    DebugLog::KELog("로그인 중 초대 메세지 무시");
    co_return;
  }
  co_await Popup_Friends_Alarm::Open(m->invitation);
}

// --- the account

void OnOverMoney(const OverMoney_Ntf& m) {
  // The numbered machines have a notice of their own.
  if (LocatorHelper::IsInGameSlot() && SlotGameProcess::IsCreate() &&
      SlotGameProcess::Instance().enSlotGameType == SLOT_GID_TYPE::TYPE_S2)
    return;
  MyInfo::Instance().ProcessOverMoney_Ntf(OverMoneyData(m), 0);
}

void OnRestrictionStatus(Msg<Restriction_Status_Ntf> m) {
  if (Managers::Locator().Contain<Location_Lobby>()) Forget(Popup_Restriction::Open(m));
}

void OnUPPEnterGame(const UPPEnterGame_Ntf& m) {
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  account.uppLevel = m.uppLevel;
  account.uppPlayTime = m.uppPlayTime;
  account.uppFlag = m.uppFlag;
  account.uppBillingMoney = m.uppBillingMoney;
  Forget(Popup_UPP::CheckUpp());
}

void OnMoneyInsurance(Msg<MoneyInsurance_Ntf> m) {
  MyInfo::Instance().MoneyInsurance_Ntf(*m);
  auto& pending = Managers::Data().MoneyInsurance().ListMoneyInsurance;
  pending.push_back(m);
  DebugLog::KELog(Format("OnMoneyInsurance_Ntf ListMoneyInsurance.Count = {0}", pending.size()));
}

// The lobby tells the player about these two later.
void OnChangeEquipItem(Msg<ChangeEquipItem_Ntf> m) {
  MyInfo& me = MyInfo::Instance();
  for (const ChangeEquipItem& item : m->changeEquipItemList) {
    if (item.itemMainCategory == ITEM_MAIN_CATEGORY::AVATAR) {
      me.userInfo_client.curAvatarItemGroupCode = item.itemID;
      Managers::Command().InvokeCommand(AvatarUpdateCommand());
    } else if (item.itemMainCategory == ITEM_MAIN_CATEGORY::CARD_DECK) {
      me.userInfo_client.curCardDeckItemGroupCode = item.itemID;
    }
  }
  me.ItemBag = m->itemBag;
  me.PeriodicItemBag = m->periodicItemBag;
  Managers::Data().ChangeEquipItemDatas().ChangeEquip = m;
}

void OnVipInfo(Msg<VIPInfo_Ntf> m) {
  MyInfo& me = MyInfo::Instance();
  me.ItemBag = m->itemBag;
  me.PeriodicItemBag = m->periodicItemBag;
  me.VipInfo_Ntf = m;
}

Routine ApplyExpiredMembership(Msg<Members_Expired_Ntf> m) {
  // The login may still be under way, and may fail.
  auto isSignedIn = [] { return !MyInfo::Instance().userInfo_client.dtLogin.empty(); };
  co_await Until([&] { return isSignedIn() || !Managers::LobbyNetwork().IsLSSocketActive(); });
  if (!isSignedIn()) co_return;
  Membership::Apply(*m);
  Managers::Command().InvokeCommand(MembersUpdateCommand(m->members_grade));
  RefreshTopMenu();
}

void OnGoldBank(const GoldBank_Ans& m) {
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  std::string notice;
  if (m.errorCode == static_cast<int>(ErrorCode::ErrorCode_NotEnoughCoin)) {
    notice = Translated("TEXT_LOBBYCTLR_GOLDBANK_E1009");
  } else if (m.errorCode == static_cast<int>(ErrorCode::ErrorCode_OverMax)) {
    notice = Translated("TEXT_WR_GB_E33");
  } else if (m.errorCode == 0) {
    notice =
        LocalizeWapper::Format("TEXT_LOBBYCTLR_GOLDBANK_OK",
                               Utils::Money::GetCommaNumber(account.goldBank - m.currentGoldBank));
    account.goldBank = m.currentGoldBank;
    account.goldBankFloat = m.currentGoldBankFloat;
    account.coin = m.currentGold;  // no change that the tables would show
  } else {
    Forget(Dialogs::TellErrorCode(m.errorCode));
  }
  if (!notice.empty()) Managers::Popup().CreateMsgNotiPopup(std::move(notice));
  RefreshTopMenu();
  HideIndicator();
}

// --- levels

void OnLevelInfo(const LevelInfo_Ntf& m) {
  LevelDatas& levels = Managers::Data().Level();
  auto moneyType = static_cast<Kavrin::MONEYTYPE>(m.moneyType);
  if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_GOLD)
    levels.PokerChipNextLevelInfo = m.nextLevelInfo;
  else if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY)
    levels.FyxCoinNextLevelInfo = m.nextLevelInfo;
}

void OnLevelExpUp(const LevelExpUp_Ntf& m) {
  MyInfo& me = MyInfo::Instance();
  LevelDatas& levels = Managers::Data().Level();
  auto moneyType = static_cast<Kavrin::MONEYTYPE>(m.moneyType);
  if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_GOLD && m.level > me.userInfo_client.pokerChipLevel)
    levels.PokerChipNextLevelInfo = m.nextLevelInfo;
  if (moneyType == Kavrin::MONEYTYPE::MONEYTYPE_MONEY && m.level > me.userInfo_client.fyxCoinLevel)
    levels.FyxCoinNextLevelInfo = m.nextLevelInfo;
  me.SetLevelExpUp(m);
  if (!m.periodicItemBag.empty()) me.PeriodicItemBag = m.periodicItemBag;

  CommandManager& commands = Managers::Command();
  for (const Kavrin::LevelDataInfo& level : m.levelUpList)
    commands.InvokeCommand(LevelUpCommand(moneyType, level));
  int64_t needed = m.nextLevelInfo.exp;
  if (m.exp == 0 || needed == 0) return;
  auto rate = static_cast<float>(static_cast<double>(m.exp) / needed);
  commands.InvokeCommand(LevelExpUpCommand(moneyType, m.level, rate));
}

// --- rankings

void OnAllRankingInfo(const AllCRankingInfo_Ans& m) {
  if (m.errorCode != 0) return;
  Managers::Data().Ranking().AllRankingInfos = m.rankingInfos;
  DebugLog::KELog("@@ AllCRankingInfo_Ans RankingScheduleStateCommand");
  Managers::Command().InvokeCommand(RankingScheduleStateCommand(0, ScheduleStatus::Progress));
}

template <class M>
void OnMyRank(const M& m) {
  if constexpr (requires { m.errorCode; })
    if (m.errorCode != 0) return;
  Managers::Data().Ranking().AddMyRankingData(m.rankingID, m.groupID, m.rankerData);
  if (LocatorHelper::IsInGame())
    Managers::Command().InvokeCommand(
        RankingMyRankCommand(m.rankingID, std::same_as<M, CRankingMyRank_Ntf>));
}

void OnRankingScheduleStatus(const CRankingScheduleStatus_Ntf& m) {
  int id = m.scheduleData.rankingID;
  DebugLog::KELog(Format(" CRankingScheduleStatus_Ntf rankingID : {0}", id));
  RankingDatas& rankings = Managers::Data().Ranking();
  auto stored = std::ranges::find(rankings.AllRankingInfos, id, &CRankingInfo_Ntf::rankingID);
  bool isStored = stored != rankings.AllRankingInfos.end();
  if (m.scheduleStatus == ScheduleStatus::Progress) {
    if (id == static_cast<int>(RankingID::RankingSlot)) {
      LobbyNetworkHandler::Request_AllCRankingInfo();
    } else if (isStored) {
      stored->scheduleData = m.scheduleData;
      stored->scheduleStatus = m.scheduleStatus;
    }
  } else if (m.scheduleStatus == ScheduleStatus::Result ||
             m.scheduleStatus == ScheduleStatus::Close) {
    rankings.dicRankingMyRank_Ntf.clear();
    rankings.MyRankingData.clear();
    rankings.RankingBannerClear();
    if (isStored) stored->scheduleStatus = m.scheduleStatus;
    Managers::Command().InvokeCommand(RankingScheduleStateCommand(id, m.scheduleStatus));
  }
}

// --- free charges

void WarnOfFreeCharge(std::string_view key) {
  Managers::Popup().ShowAlramPopup(Translated(key), 1.5f, 0, -1, 26, true,
                                   "Popup_Alarm_FreeCharge_Warning");
}

void OnFreeChargeReload(const GetFreeChargeEventInfo_Reload_Ans& m) {
  HideIndicator();
  auto& held = MyInfo::Instance().FreeChargeEventInfo;
  if (!held) held = Kavrin::FreeChargeEventInfo_Ntf();
  held->dailyRewardType = m.dailyRewardType;
  held->eventSchedule = m.eventSchedule;
  held->ticket = m.ticket;
  held->GoldCount = m.GoldCount;
  held->SilverCount = m.SilverCount;
  held->BronzeCount = m.BronzeCount;
  held->GoldLimit = m.GoldLimit;
  held->SilverLimit = m.SilverLimit;
  held->BronzeLimit = m.BronzeLimit;
  held->GoldPrice = m.GoldPrice;
  held->SilverPrice = m.SilverPrice;
  held->BronzePrice = m.BronzePrice;
  DebugLog::KELog("GetFreeChargeEventInfo_Reload_Ans");
}

void OnFreeChargeDailyReward(const GetFreeChargeEvent_DailyReward_Ans& m) {
  HideIndicator();
  switch (ErrorCode(m.errorCode)) {
    case ErrorCode::ErrorCode_FreeChargeEvent_DailyRewardFail:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_DAILYREWARD_ANS_E5204");
      break;
    case ErrorCode::ErrorCode_FreeChargeEvent_DailyRewardAlready:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_DAILYREWARD_ANS_E5203");
      break;
    case ErrorCode::ErrorCode_Result_OK:
      MyInfo::Instance().FreeChargeEventInfo->dailyRewardType = m.dailyRewardType;
      break;
    default: break;
  }
}

void OnFreeChargeUseTicket(const GetFreeChargeEvent_UseTicket_Ans& m) {
  HideIndicator();
  switch (ErrorCode(m.errorCode)) {
    case ErrorCode::ErrorCode_FreeChargeEvent_OverCount:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_USETICKET_ANS_E5202");
      break;
    case ErrorCode::ErrorCode_FreeChargeEvent_InvalidTicket:
      WarnOfFreeCharge("TEXT_GETFREECHARGEEVENT_USETICKET_ANS_E5201");
      break;
    case ErrorCode::ErrorCode_Result_OK: {
      auto& held = MyInfo::Instance().FreeChargeEventInfo;
      held->ticket = m.ticket;
      held->GoldCount = m.GoldCount;
      held->SilverCount = m.SilverCount;
      held->BronzeCount = m.BronzeCount;
      break;
    }
    default: break;
  }
}

// --- friends

void OnBuddyStatusList(Msg<BuddyStatusList_Ans> m) {
  if (m->errorCode != 0) return;
  SnsMGR& sns = Managers::Sns();
  sns.NotifiedToGetPacket(m);
  sns.RefreshBuddyList();
  sns.TodayPresentsSentCount = m->todaySentCount;
}
void OnInvitedFriends(Msg<FacebookBuddyInvitedList_Ans> m) {
  if (m->errorCode == 0) {
    Managers::Sns().NotifiedToGetPacket(m);
    Managers::Sns().SetInvitedFBID(m->facebookInvitedList);
  }
  DebugLog::KELog("StopNetworkProcScript(Proc_GetInvetedFBFriendList)");
}
void OnFriendsInvited(const FacebookBuddyInviteToGame_Ans& m) {
  if (m.errorCode == 0) Managers::Sns().AddInvitedFBID(m.facebookInvitedList);
}
void OnNetworkFriends(const Buddy_FacebookList_Ans&) {
  DebugLog::KELog("StopNetworkProcScript(Proc_SendFBFriendList)");
}
template <class M>
void OnBuddies(Msg<M> m) {
  Managers::Sns().NotifiedToGetPacket(m);
}
void OnPresentReceived(const FacebookGiftBagReward_Ans& m) {
  Managers::Sns().NotifiedGetReceiveGiftAns(m);
}
void OnBonusMoneyTake(Msg<BonusMoneyTake_Ntf> m) {
  Managers::Sns().bonusMoney_Ntf = m;
  Managers::Sns().bonumsMoney_Ntf_receivedTime = Clock::Real();
}

// --- bonuses, missions, slots, shop

// The server may have paid a bonus whose answer was lost with the connection.
Routine ReloadLuckyBonuses() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(LuckyBonusInfo_Req());
  if (answer->errorCode != 0) co_return;
  Managers::Data().LuckyBonus().Set(*answer);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_BONUS_GAME);
}

void OnLuckyBonusCollect(Msg<LuckyBonusCollect_Ans> m) {
  HideIndicator();
  switch (ErrorCode(m->errorCode)) {
    case ErrorCode::ErrorCode_LuckyBonus_OverCoin:
      ShowMessage("INVENTORY_CANNOT_COLLECT_TITLE",
                  LocalizeWapper::Format("INVENTORY_CANNOT_COLLECT",
                                         Translated("INVENTORY_CANNOT_COLLECT_POCKERCHIP")));
      break;
    case ErrorCode::ErrorCode_LuckyBonus_Cannot_Collect_Yet:
      ShowMessage("POPUP_COMMON_ALARM_TITLE", Translated("TEXT_BONUS_CANNOT_COLLECT"));
      Forget(ReloadLuckyBonuses());
      break;
    case ErrorCode::ErrorCode_Result_OK:
      Managers::Data().LuckyBonus().DailyCasinoBettingAmount = m->dailyCasinoBettingAmount;
      Forget(LuckyBonusTask::OpenLuckyBonusAsync(m));
      break;
    default: Forget(Dialogs::TellErrorCode(m->errorCode));
  }
}

void OnDailyMission(const DailyMissionComplete_Ntf& m) {
  Managers::Command().InvokeCommand(MissionProgressCommand(m.mission));
  if (m.mission.processCount < m.mission.completeCount) return;
  bool isInGame = LocatorHelper::IsInGame();
  PopupMissionNotice::Open(isInGame ? 1 : 0);
  if (isInGame) return;
  Managers::Data().Mission().IsRemainRewardMission = true;
  Managers::Command().InvokeCommand(LobbyMissionNewCommnad());
}

void OnSlotGuideReward(const Slot_GuideReward_Ans& m) {
  if (m.errorCode != 0) return;
  MyInfo::Instance().SetCoin(m.userGoodsInfo.coin);
  RefreshTopMenu();
  Managers::Popup().ShowAlramPopup(Translated("TEXT_SLOT_GUIDEREWARD_ANS"));
}

void OnSlotJackpotList(const Slot_Jackpot_List_Ans& m) {
  HideIndicator();
  if (m.errorCode != 0) return;
  Managers::Data().SlotGame().SetSlotGameJackpotListInfo(m.jackpotList);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_SLOT_JACKPOT_MONEY);
}

void OnUserShopInfo(const UserShopInfo_Ntf& m) {
  Managers::Data().Shop().AddGoods(m.goodsList);
  Managers::Data().Shop().AddOffers(m.offerGoodsList);
}

// --- subscriptions

// Subscribes what is listed below, until the handler is disabled.
struct Listener {
  LobbyNetworkHandler* owner;

  template <class M>
  void operator()(void (*react)(Msg<M>)) const {
    Listen<M>([react](Msg<M> m) { react(std::move(m)); });
  }
  template <class M>
  void operator()(void (*react)(const M&)) const {
    Listen<M>([react](Msg<M> m) { react(*m); });
  }
  template <class M>
  void operator()(Routine (*react)(Msg<M>)) const {
    Listen<M>([react](Msg<M> m) { Forget(react(std::move(m))); });
  }
  // Stores each such message in the member that `place` returns.
  template <class M, class F>
  void Keep(F place) const {
    Listen<M>([place](Msg<M> m) { place() = std::move(m); });
  }

 private:
  template <class M, class F>
  void Listen(F react) const {
    NetworkBroadcaster::On<M>().AddUntilDisabled(owner, std::move(react));
  }
};

void ForAllMessages(Listener on) {
  on(&OnServerNotice);
  on(&OnClientAliveCheck);
  on(&OnOverMoney);
  on(&OnMaintenance);
  on(&OnBonusMoneyTake);
  on(&OnRestrictionStatus);
  on(+[](const AdminUser_Ntf& m) { MyInfo::Instance().AdminGrade = m.adminType; });
  on(&OnUserSleepMode);
  on(+[](const LawLimitMoneyInfo_Ntf& m) {
    Managers::Data().LawLimitMoney().SetLawLimitMoneyInfoNtf(m);
  });
  on.Keep<ThirdAuthStatus_Ntf>([]() -> auto& { return MyInfo::Instance().ThirdPasswordInfo; });
  on.Keep<HotTimeEvent_Ntf>([]() -> auto& { return Managers::Data().HotTimeEvent().HotTimeEVent; });
  on(&OnUPPEnterGame);
  on(&OnMoneyInsurance);
  on(&OnChangeEquipItem);
  // channels
  on(&OnLogout);
  on(&OnUserLobby);
  on(&ShowInvitation);
  // events
  on(&OnAllRankingInfo);
  on(&OnMyRank<CRankingMyRank_Ans>);
  on(&OnMyRank<CRankingMyRank_Ntf>);
  on(&OnRankingScheduleStatus);
  on(+[](const PXmas2023_Login_Ntf& m) { ChristmasEvent_Common::SetEventDate(m); });
  // free charges
  on.Keep<Kavrin::FreeChargeEventInfo_Ntf>(
      []() -> auto& { return MyInfo::Instance().FreeChargeEventInfo; });
  on(&OnFreeChargeReload);
  on(&OnFreeChargeDailyReward);
  on(&OnFreeChargeUseTicket);
  on(+[](Msg<FreeCharge_Ntf> m) { Managers::Data().FreeCharge().SetFreeChargeInfo(m); });
  // friends
  on(&OnBuddyStatusList);
  on(&OnInvitedFriends);
  on(&OnFriendsInvited);
  on(&OnNetworkFriends);
  on(&OnBuddies<Buddy_List_Bidirectional_Ans>);
  on(&OnBuddies<Buddy_SearchNicknameList_Ans>);
  on(&OnBuddies<Buddy_List_Ans>);
  on(&OnBuddies<Buddy_BlockList_Ans>);
  on(&OnBuddies<Buddy_SearchConnectList_Ans>);
  on(&OnBuddies<FacebookGiftBagList_Ans>);
  on(&OnPresentReceived);
  // other messages
  on(&OnGoldBank);
  on(&OnLevelInfo);
  on(&OnLevelExpUp);
  on(&OnLuckyBonusCollect);
  on(&OnDailyMission);
  on(&OnSlotGuideReward);
  on(&OnSlotJackpotList);
  on(&OnVipInfo);
  on(&OnUserShopInfo);
  on(&ApplyExpiredMembership);
}

}  // namespace

void LobbyNetworkHandler::OnEnabled() {
  ListenTo(NetworkControlPacket::LobbySocketHandler::Instance());
  ForAllMessages({.owner = this});
}

void LobbyNetworkHandler::RemindOfLostConnection() {
  reminder_.Stop();
  reminder_ = StartRoutine(Remind());
}

Routine LobbyNetworkHandler::Remind() {
  // A login scene that lost the connection halfway shows no buttons: only a new one is a way out.
  const Ref<LoginSceneRoot> interrupted = Managers::Context().LoginScene();
  for (;;) {
    co_await RealSeconds(1);
    bool isBetweenScenes = Managers::Scene().IsLeavingScene() || !Managers::Context().LoginManager;
    if (isBetweenScenes || LoginManager::IsLoginUnderWay()) continue;
    if (Managers::LobbyNetwork().IsLSConnected()) co_return;
    if (!interrupted && Managers::Context().LoginScene()) co_return;
    if (!Managers::Popup().PopupList.empty() || Managers::NetworkReachability().IsWaiting())
      continue;
    Managers::Indicator().ShowLoading(false);
    OpenConnectionLostPopup();
  }
}

void LobbyNetworkHandler::ConnectorVersion_Ans(const Kavrin::Lobby::ConnectorVersion_Ans& answer) {
  if (answer.errorCode == 0) return;
  Managers::LobbyNetwork().NetworkHandler_Lobby->procScript->DeleteAllProc();
  Managers::LobbyNetwork().Disconnect();
  ShowMessage("POPUP_COMMON_ALARM_TITLE", Translated("TEXT_SERVERNOTICE_NTF_CHAT"),
              {.onConfirm = [] { App::Current().Quit(); }});
}

}  // namespace client
