/*
 * Brings a poker table to life from the server's room data and then draws on it. A new table takes
 * either a quick start or a return to a running room from the scene's parameters, and both paths
 * meet in SetEnterRoomInfo, which fills the shared GameRoomInfo that the rest of the table reads.
 * Effects take a path of their own: a clip is made from a bundle, hung under a layer chosen by
 * depth, given its text or seat, and left to remove itself or handed to the clip manager. Layers
 * are looked up by name on first use and remembered. The banish window and the level-up effect
 * rely on the players stored on entry.
 */
#include "tables/poker/room/game_controller.h"

#include "app/screen.h"
#include "app/sound/snd.h"
#include "lobby/bars/level_commands.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "protocol/Kavrin/BanStatus.h"
#include "protocol/Kavrin/BanishCancel_Req.h"
#include "protocol/Kavrin/EnterRoomInfo.h"
#include "protocol/Kavrin/PokerReEnterRoomInfo.h"
#include "protocol/Kavrin/QuickStart_Ans.h"
#include "startup/login_datas.h"
#include "startup/table_scene_params.h"
#include "tables/base/animation_clip.h"
#include "tables/base/animation_clip_manager.h"
#include "tables/base/game_position.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/bet_views.h"
#include "tables/poker/views/player_info_controller.h"
#include "tables/poker/views/result_views.h"
#include "tables/popups/popup_banish.h"

namespace client {

FIELDS(GameController, PlayerObj, ChipPool, TurnBKAni, TurnTimeBar, TurnBetState, bAniIndex,
       BetChipRect, GamePos, CardCnt, _fxLevelUpPrefab)

// --- entering -----------------------------------------------------------------------------------

void GameController::OnCreated() {
  Base::OnCreated();
  CardPoolHelper =
      SceneObject::Create("CardPoolHelper", object)->AddComponent<client::CardPoolHelper>();
  auto param = GetSceneParam<PokerSceneParam>();
  // A quick start wins if both are given. With neither, the room information is left as it stands.
  if (param && param->QuickStgart_Ans)
    SetQuickStgart_Ans(*param->QuickStgart_Ans);
  else if (param && param->ReEntryInfo)
    SetReEntryInfo(*param->ReEntryInfo);
}

void GameController::OnEnabled() {
  // The listener ends when the object is disabled, so it has to be added on enabling and not once
  // in OnCreated.
  Managers::Command().AddCommandListenerUntilDisabled(this, &GameController::OnLevelUpCommand);
}

void GameController::SetEnterRoomInfo(const Kavrin::EnterRoomInfo& ei, int64_t dailyLossBlockTime) {
  GameRoomInfo& room = GameRoomInfo::Instance();
  // The calls below are given no room data and work on what is stored, so this must come first.
  // The seat in turn must be known before the player is looked up by it.
  room.RoomInfo = ei;
  room.MySeatNum = room.GetMySeatNumber();
  room.MakeAllPlayerAddInfo();
  room.NeedRoomReload = true;
  // A watcher has no player entry, and his golden gauge stays as it was.
  if (const GameRoomInfo::Player* me = room.GetPlayerInfo(room.MySeatNum)) {
    MyInfo::Instance().userInfo_client.goldenGageMax = me->Ui.goldenGageMax;
    MyInfo::Instance().userInfo_client.goldenGage = me->Ui.goldenGage;
  }
  auto& limits = Managers::Data().LawLimitMoney().lawLimitMoneyList;
  // Zero means that the caller has no time to report, as on a return to the room, and the stored
  // one is kept. The test for an empty list is needed because front() must not be called on one.
  if (dailyLossBlockTime != 0 && !limits.empty())
    limits.front().dailyLossBlockTime = dailyLossBlockTime;
}

void GameController::SetQuickStgart_Ans(const Kavrin::QuickStart_Ans& answer) {
  SetEnterRoomInfo(answer.ei, answer.dailyLossBlockTime);
}

void GameController::SetReEntryInfo(const Kavrin::PokerReEnterRoomInfo& info) {
  // Stored for ShowBanishWindow, which asks this list whether a player has already been warned or
  // marked.
  Managers::Data().Login().BanList = info.bs;
  GameRoomInfo::Instance().gameStartSeatNum = -1;
  SetEnterRoomInfo(info.ei, 0);
  // A hand may have ended since the login told the balance. Buy-ins are booked with their seats.
  GameRoomInfo& room = GameRoomInfo::Instance();
  // Must follow SetEnterRoomInfo, which sets the seat and the players read here. The zeros stand
  // for no bet and no buy-in, so only the balance is brought up to date.
  if (const GameRoomInfo::Player* me = room.GetPlayerInfo(room.MySeatNum); me && !room.HasBuyIn())
    room.UpdatePlayerInfo(me->seatNum, me->Ui.money, 0, 0, false, false, false);
}

// For a table that already stands: it takes the same steps as OnCreated does on a return, without
// a new scene.
void GameController::ReEntry(const Kavrin::PokerReEnterRoomInfo& info) { SetReEntryInfo(info); }

Routine GameController::LoadResources() {
  using enum SND;
  // Static, so the table does not have to live in the routine's frame across its waits. A sound
  // that is not listed here is not loaded ahead by this routine.
  static constexpr std::pair<SND, const char*> kSounds[] = {
      {SND_V_ALLIN_EN, "7Poker_Allin_EN"},
      {SND_V_HALF_EN, "7Poker_Half_EN"},
      {SND_V_CALL_EN, "7Poker_Call_EN"},
      {SND_V_DIE_EN, "7Poker_Die_EN"},
      {SND_V_PING_EN, "7Poker_Ping_EN"},
      {SND_V_MAX_EN, "7Poker_Max_EN"},
      {SND_V_CHECK_EN, "7Poker_Check_EN"},
      {SND_V_FULL_EN, "7Poker_Full_EN"},
      {SND_V_H_ALLIN_EN, "7Poker_Allin_Hidden_EN"},
      {SND_V_H_HALF_EN, "7Poker_Half_Hidden_EN"},
      {SND_V_H_CALL_EN, "7Poker_Call_Hidden_EN"},
      {SND_V_H_DIE_EN, "7Poker_Die_Hidden_EN"},
      {SND_V_H_MAX_EN, "7Poker_Max_Hidden_EN"},
      {SND_V_H_CHECK_EN, "7Poker_Check_Hidden_EN"},
      {SND_V_H_FULL_EN, "7Poker_Full_Hidden_EN"},
      {SND_EFT_CARDMOVE, "cardmove"},
      {SND_EFT_CARDSEL, "cardselect"},
      {SND_EFT_TURN, "myturn"},
      {SND_EFT_CHIP, "chip"},
      {SND_EFT_BD_MADE, "bd_made"},
      {SND_EFT_LOSE, "lose_normal"},
      {SND_EFT_WIN_SP, "win_high"},
      {SND_EFT_GAMESTART, "start"},
      {SND_5POKER_GAMESTART, "jp_start2_fx"},
      {SND_5POKER_TIMER, "jp_timer"},
      {SND_5POKER_GETMONEY, "jp_win_bgm"},
      {SND_V_M_CUT_1, "Mbd_cut_1"},
      {SND_V_M_CUT_2, "Mbd_cut_2"},
      {SND_V_M_CUT_3, "Mbd_cut_3"},
      {SND_V_M_CUT_4, "Mbd_cut_4"},
      {SND_V_M_PASS, "Mbd_pass"},
      {SND_V_M_CUTSTAGE_M, "Mbd_mon"},
      {SND_V_M_CUTSTAGE_A, "Mbd_aft"},
      {SND_V_M_CUTSTAGE_N, "Mbd_nig"},
      {SND_V_F_ALLIN, "Fallin"},
      {SND_V_F_HALF, "Fhalf"},
      {SND_V_F_CALL, "Fcall"},
      {SND_V_F_DIE, "Fdie"},
      {SND_V_F_PING, "Fping"},
      {SND_V_F_MAX, "Fmax"},
      {SND_V_F_DDADANG, "Fddang"},
      {SND_V_F_CHECK, "Fcheck"},
      {SND_V_F_FULL, "Ffull"},
      {SND_V_F_H_ALLIN, "Fallin_hidden"},
      {SND_V_F_H_HALF, "Fhalf_hidden"},
      {SND_V_F_H_CALL, "Fcall_hidden"},
      {SND_V_F_H_DIE, "Fdie_hidden"},
      {SND_V_F_H_MAX, "Fmax_hidden"},
      {SND_V_F_H_DDADANG, "Fddang_hidden"},
      {SND_V_F_H_CHECK, "Fcheck_hidden"},
      {SND_V_F_H_FULL, "Ffull_hidden"},
      {SND_V_F_CUT_1, "Fbd_cut_1"},
      {SND_V_F_CUT_2, "Fbd_cut_2"},
      {SND_V_F_CUT_3, "Fbd_cut_3"},
      {SND_V_F_CUT_4, "Fbd_cut_4"},
      {SND_V_F_PASS, "Fbd_pass"},
      {SND_V_F_CUTSTAGE_M, "Fbd_mon"},
      {SND_V_F_CUTSTAGE_A, "Fbd_aft"},
      {SND_V_F_CUTSTAGE_N, "Fbd_nig"},
  };
  // One sound is loaded after another, in the order of the table, so whoever waits for this
  // routine goes on after the last of them.
  for (auto [sound, clip] : kSounds) co_await Managers::Sound().PreloadSoundAsync(sound, clip);
}

// --- layers -------------------------------------------------------------------------------------

namespace {

constexpr EFF_POS kLayers[] = {EFF_POS::EFF_TOP, EFF_POS::EFF_MID, EFF_POS::EFF_BOT};

// Finds a layer by name once and keeps it in the caller's array. Index 1 with the card prefix
// looks for "Panel-CardTable_Mid". A search without result leaves the entry empty, so the next
// call tries again. The suffixes must stay in the order of the EFF_POS values, and at() throws for
// a value beyond the array.
Ref<SceneObject> FindLayer(std::array<Ref<SceneObject>, 3>& found, std::string_view prefix,
                           EFF_POS layer) {
  constexpr std::array kSuffixes{"Top", "Mid", "Bot"};
  const auto index = static_cast<size_t>(layer);
  if (!found.at(index))
    found[index] = World::Current().Find(std::string(prefix) + kSuffixes[index]);
  return found[index];
}

}  // namespace

// Positions 1 and 4 lie in the middle, 2 and 3 on top. Position 0, the player's own, and any other
// number go to the bottom layer.
EFF_POS GameController::GetCardPosObject(int position) {
  if (position == 1 || position == 4) return EFF_POS::EFF_MID;
  return position == 2 || position == 3 ? EFF_POS::EFF_TOP : EFF_POS::EFF_BOT;
}

Ref<SceneObject> GameController::GetCardTableObject(EFF_POS layer) {
  return FindLayer(cardLayers_, "Panel-CardTable_", layer);
}
Ref<SceneObject> GameController::GetCardTableObject(int position) {
  return GetCardTableObject(GetCardPosObject(position));
}
Ref<SceneObject> GameController::GetPlayerEffectObject(EFF_POS layer) {
  return FindLayer(effectLayers_, "Panel-EffectRoot_", layer);
}
// Uses the same table of positions as the cards, so the effects of a player lie at the level that
// matches his hand.
Ref<SceneObject> GameController::GetPlayerEffectObject(int position) {
  return GetPlayerEffectObject(GetCardPosObject(position));
}

Ref<SceneObject> GameController::GetParentObj(ANIMATION_CLIP_TYPE type, EFF_POS layer) {
  // The section clips of Badugi get no parent. ShowAnimationClip then skips placing them,
  // activating them and writing their text.
  if (type == ANIMATION_CLIP_TYPE::TYPE_BD_SECTION ||
      type == ANIMATION_CLIP_TYPE::TYPE_BD_SECTION_END)
    return {};
  DebugLog::KELog("ef_pos ============================= " + EnumName(layer));
  return GetPlayerEffectObject(layer);
}

// Empties the layers but does not destroy them, so the remembered references remain good.
void GameController::ClearPanelList() {
  for (EFF_POS layer : kLayers) ClearChild(GetCardTableObject(layer));
  for (EFF_POS layer : kLayers) ClearChild(GetPlayerEffectObject(layer));
}

// The child has to be gone at once, because the loop ends only when the count has fallen to zero.
// A removal put off to the end of the frame would keep it running for ever. A layer that was not
// found is passed over.
void GameController::ClearChild(Ref<SceneObject> parent) {
  while (parent && parent->ChildCount() > 0) parent->Children().back()->DestroyNow();
}

void GameController::PlayTurnBackground(int position, std::string_view state) const {
  if (Ref<Animator> background = ItemAt(TurnBKAni, position)) background->Play(state);
}

// --- clips --------------------------------------------------------------------------------------

namespace {

void GiveInformation(AnimationClipController& clip, const std::string& addInfo) {
  using enum ANIMATION_CLIP_TYPE;
  // A part that is not a number gives -1, which is no seat.
  auto seatIn = [](std::string_view part) { return text::Parse<int>(part).value_or(-1); };
  const std::vector<std::string> parts = text::Split(addInfo, "|");
  if (clip.Type == TYPE_BET || clip.Type == TYPE_REMAINTIME) {
    clip.SeatNum = seatIn(addInfo);
  } else if (clip.Type == TYPE_RESULT_WIN) {
    // The text holds money, score and seat: "5000|Flush|2" gives 5000, Flush and seat 2. With
    // fewer parts, or a clip of another class, nothing is filled in.
    auto* winner = dynamic_cast<WinnerClipController*>(&clip);
    if (!winner || parts.size() < 3) return;
    winner->WinnerMoney = parts[0];
    winner->WinnerScore = parts[1];
    winner->SeatNum = seatIn(parts[2]);
  } else if (clip.Type == TYPE_RESULT_LOSE) {
    // Here the text comes first and the seat second. Without both parts the label and the seat
    // keep their values.
    if (parts.size() < 2) return;
    WriteText(PartOf<Text>(clip.object), parts[0]);
    clip.SeatNum = seatIn(parts[1]);
  } else {
    clip.AddInfo = addInfo;
  }
}

}  // namespace

void GameController::ShowAnimationClip(std::string_view name, Vec3 position, Vec3 scale,
                                       ANIMATION_CLIP_TYPE type, const std::string& addInfo,
                                       EFF_POS layer, float selfRemoveTime) {
  using enum ANIMATION_CLIP_TYPE;
  Ref<SceneObject> made = Managers::AssetBundle().InstantiateFromBundle(name);
  if (!made) return;
  made->SetLocalScale(scale);
  if (Ref<Canvas> canvas = PartOf<Canvas>(made)) {
    // A prefab with its own canvas has its images moved one by one, by adding the wanted position
    // to the place they have in the prefab.
    for (const Ref<Image>& image : canvas->object->GetComponentsInChildren<Image>())
      image->object->SetLocalPosition(image->object->LocalPosition() + position);
    // Under a canvas, just these two kinds get their text written here, and in gold games it is
    // put into the localized format first. The branch without a canvas writes the text for
    // whatever kind it places.
    if ((type == TYPE_WINNER_MONEY || type == TYPE_SUPERSCORE) && !addInfo.empty())
      WriteText(PartOf<Text>(made),
                GameRoomInfo::Instance().IsGoldTypeGame()
                    ? LocalizeWapper::Format("TEXT_GLOBAL_SHOWANIMATIONCLIP", addInfo)
                    : addInfo);
    DebugLog::KELog("ef_pos ============================= " + EnumName(layer));
    if (auto parent = GetPlayerEffectObject(layer)) PlaceUnder(*made, parent, position, scale);
  } else if (Ref<SceneObject> parent = GetParentObj(type, layer)) {
    PlaceUnder(*made, parent, position, scale);
    made->SetActive(true);
    WriteText(PartOf<Text>(made), addInfo);
  }

  Ref<AnimationClipController> clip = PartOf<AnimationClipController>(made);
  // A prefab without a controller has been placed by now, but it gets no type and no removal time,
  // and the manager does not learn of it.
  if (!clip) return;
  // GiveInformation chooses how to read the text by the type, so this has to be set before it.
  clip->Type = type;
  if (!addInfo.empty()) GiveInformation(*clip, addInfo);
  clip->SetSelfRemove(selfRemoveTime);
  // A clip with a time above 0 removes itself, so the manager need not hold it. One with 0 has to
  // be registered, and the section clips are registered in either case: a bet clip with 2 seconds
  // is not added, a section clip with 2 seconds is.
  if (selfRemoveTime <= 0 || type == TYPE_BD_SECTION || type == TYPE_BD_SECTION_END)
    Managers::AnimationClip().Add(clip);
}

// --- players ------------------------------------------------------------------------------------

void GameController::ShowBanishWindow(int seat) {
  GameRoomInfo& room = GameRoomInfo::Instance();
  const GameRoomInfo::Player* target = room.GetPlayerInfo(seat);
  if (!target) return;
  // The ban list is searched by the converted name, while the popup below gets the name as the
  // server sent it.
  std::string nickname = Utils::String::ConvertNickName(target->Ui.nickName, true);
  DebugLog::KELog("Finded NickName : " + nickname);

  const Kavrin::BanStatus* status = Managers::Data().Login().GetBanStatus(nickname);
  // A warning counts only if at least one was given and the status marks this as the warning
  // round. A player who is not in the list has no status at all.
  const bool isWarned = status && status->banWarningCount >= 1 && status->isWarningRound;
  if (isWarned) DebugLog::KELog("경고 취소");
  // For a player already warned or marked, the same action takes it back: the cancel request goes
  // out and no popup opens.
  if (isWarned || (status && status->banReserve)) {
    Kavrin::BanishCancel_Req request;
    request.roomNum = room.RoomNum();
    request.seatNum = seat;
    return SendToGame(request);
  }
  const GameRoomInfo::Player* me = room.GetPlayerInfo(room.MySeatNum);
  // The id, name and grade are copied into the callback, because the player entries may have
  // changed by the time the popup is made. A watcher has no entry of his own and counts as grade
  // 0.
  Popup_Banish::CreatePopup([pid = target->Ui.pid, name = target->Ui.nickName,
                             grade = me ? me->Ui.members_grade : 0](Popup_Banish& popup) {
    // The popup gets a function and not a seat number, so it can find the player by his id at the
    // moment it needs the seat, even if he has moved.
    popup.ShowBanishPopup([pid] { return GameRoomInfo::Instance().ReturnPlayerSeatNumber(pid); },
                          grade, name, false);
  });
}

void GameController::OnLevelUpCommand(const LevelUpCommand& command) {
  // Index 0 holds the player's own panel, as positions count from him. Without a panel there the
  // level-up is not shown.
  if (auto me = PartOf<PlayerInfoController>(ItemAt(PlayerObj, 0)))
    ShowLevelUp(command, _fxLevelUp, _fxLevelUpPrefab, me->FxLevelUpRoot);
}

}  // namespace client
