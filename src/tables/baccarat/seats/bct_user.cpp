/*
 * Draws one seat of the table: its player, his money and bets, the effects of wins and emoticons,
 * and the own player's gold bank. BctLoadPrefabs makes the panels, one under each seat's anchor.
 * SetUser() then fills a panel and takes back what an earlier player left on it, and SetStandUp()
 * hides it. Two numbers carry the money: the balance before bets and the sum of the bets; the text
 * shows their difference once a bet is drawn. Whether a panel is the own one is read from its
 * mark, which SetUser() sets.
 */
#include "tables/baccarat/seats/bct_user.h"

#include "app/data/channel.h"
#include "app/data/mediator.h"
#include "app/screen.h"
#include "engine/content/word_table.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/baccarat/chips/bet_spot.h"
#include "tables/baccarat/chips/money_shooter.h"
#include "tables/base/casino_widgets.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_effects.h"
#include "tables/popups/profile_choices.h"

namespace client {

using namespace baccarat;

FIELDS(Bct_User, Text_Id, Text_Money, Text_BetMoney, Image_Avatar, frameVeiw, Image_Members,
       Image_Dots_Bg, Image_Dots_BetKindBG, _chipPool, shooterPool, Eft_bct_userwin,
       Eft_bct_usermaxwin, Eft_bct_usersit, Eft_bct_me, MaxBetEffectAnim, gainGold, gainMaxwinGold,
       winCnt, Eft_bct_emoji, Bct_WinAgain, Image_roomking, LimitTalk, HotTimeIcon, FxLevelUpRoot,
       eft_bct_Goldrefil, eft_bct_goldmileage, GoldSaving, Text_Gold, goldsavingani,
       GoldSavingFullScript)
METHODS(Bct_User, AllOffEmoticon, OnButtonProfile)

void BctLoadPrefabs::LoadUserPrefab(std::vector<Ref<Bct_User>>& seats) {
  std::string_view name = TableRoot()->Data.IsClassicMode() ? "Bct_User_Classic" : "Bct_User";
  for (int seat = 0; seat < MAX_PLAYER; ++seat) {
    Ref<Bct_User> panel = PartOf<Bct_User>(Load("Bct_User_" + std::to_string(seat), name));
    // The number is kept on the panel because clicks, chip flights and the description need it
    // later.
    if (panel) panel->seatNum = seat;
    seats.push_back(panel);  // also a missing one: the index is the seat
  }
}

Ref<SceneObject> BctLoadPrefabs::Load(std::string_view anchorName, std::string_view templateName) {
  // A missing anchor or template is logged and gives an empty reference, so one bad seat doesn't
  // stop the others from loading.
  Ref<SceneObject> anchor = World::Current().Find(anchorName);
  if (!anchor) {
    DebugLog::KELog(Format("BCT Load Panel Error : {0}", anchorName));
    return {};
  }
  Ref<SceneObject> made = Managers::AssetBundle().InstantiateFromBundle(templateName, anchor);
  if (!made) {
    DebugLog::KELog(Format("BCT Load Prefab Error : {0}", templateName));
    return {};
  }
  PlaceUnder(*made, anchor);
  // With its own angles at zero the panel takes over the rotation of the anchor.
  made->SetLocalAngles({});
  return made;
}

// --- the player ---------------------------------------------------------------------------------

void Bct_User::OnStarted() { GoldSavingFullScript->Init(GAME_CODE_BACCARAT); }

void Bct_User::OnDestroyed() {
  // When the program itself is closing, the managers are left alone.
  if (App::IsRunning()) Managers::Data().HotTimeEvent().StopHotTimeEvent();
}

// The answer holds only after SetUser() has run for the present player.
bool Bct_User::IsMine() const { return IsShown(Eft_bct_me->object); }

void Bct_User::SetUser(const bct::PlayerInfo& player) {
  object->SetActive(true);
  Image_Avatar->SetAvatar(player.playerId, CurrentAvatarCode(player.avatarCode));
  frameVeiw->SetFrame(player.playerId, player.frameCode);
  Image_Members->SetMembers(player.playerId, player.members_grade);
  Text_Id->text = Utils::String::ConvertNickName(player.nickName);
  // The money goes first, because ResetBetMoney() below redraws the text from it.
  SetMoney(player.chips);
  SetWinning(player.cntWinning);
  ResetBetMoney();
  HideAll(Eft_bct_userwin, Eft_bct_usermaxwin, Eft_bct_usersit, goldsavingani, eft_bct_Goldrefil,
          eft_bct_goldmileage);

  bool isMine = player.playerId == MyInfo::Instance().PID();
  // This mark is what IsMine() reads, so it also decides which effects play later on.
  SetShown(Eft_bct_me, isMine);
  SetShown(GoldSaving, isMine);
  // The icon stays off until OnHotTimeChange() says otherwise, and only the own seat watches for
  // that.
  SetShown(HotTimeIcon, false);
  if (isMine) {
    ShowGoldBank();
    WatchHotTime(Ref(this), GAME_CODE_BACCARAT);
  }
  // SetRoomKingMark() can only show the crown, so an earlier player's is taken away first.
  SetShown(Image_roomking, false);
  if (TableRoot()->Data.BctOwner(player.playerId)) SetRoomKingMark();
}

void Bct_User::SeatEft() {
  PlayFromStart(Eft_bct_usersit);
  StartRoutine(PlayOnce(Eft_bct_usersit));
  PlayFx("fx_seat");
}

void Bct_User::SetStandUp() {
  // SetPlayers() calls this for every seat. Only a panel that is on and the player's own may stop
  // the hot time, and this must be asked before the panel goes off.
  if (object->IsActiveSelf() && IsMine()) Managers::Data().HotTimeEvent().StopHotTimeEvent();
  object->SetActive(false);
}

void Bct_User::SetMoney(int64_t chips) {
  // Shows the chips in full. Bets already placed come off the text only at the next BetMoney().
  money = chips;
  Text_Money->text = MoneyText(chips);
}

void Bct_User::SetWinning(int streak) {
  // The mark starts at three wins in a row: a streak of 2 hides it, 3 shows it.
  SetShown(Bct_WinAgain, streak > 2);
  if (streak > 2) winCnt->text = std::to_string(streak);
}

// An owner without any power gets no crown.
void Bct_User::SetRoomKingMark() {
  const Kavrin::ChannelCriterion& rules = TableRoot()->Data.bctChannelCriterion;
  if (rules.controlBanish || rules.controlSeat) SetShown(Image_roomking, true);
}

void Bct_User::OnButtonProfile() {
  // An empty seat sends no request. The profile itself opens when ProfileInRoom_Ans() gets the
  // answer.
  const bct::PlayerInfo* player = TableRoot()->Data.PlayerAt(seatNum);
  if (!player) return;
  BlockBriefly();
  bct::ProfileInRoom_Req request;
  request.seatNum = player->seatNum;
  request.playerId = player->playerId;
  SendToGame(request);
}

// --- bets ---------------------------------------------------------------------------------------

void Bct_User::BetMoney(int64_t amount, int betType) {
  // Adds to the bets, it doesn't replace them. With money at 1000, a bet of 300 shows 300 and
  // leaves 700; another 200 shows 500 and leaves 500. The money field itself stays at 1000.
  totalBetMoney += amount;
  DebugLog::KELog(Format("BetMoney : {0} / totalBetMoney : {1}", amount, totalBetMoney));
  SetShown(Text_BetMoney, totalBetMoney >= 1);
  if (totalBetMoney >= 1) Text_BetMoney->text = MoneyText(totalBetMoney);
  // A type of -1 names no spot, so callers can redraw the texts without lighting a dot.
  if (betType != -1) {
    SetShown(Image_Dots_Bg, true);
    SetShown(ItemAt(Image_Dots_BetKindBG, betType), true);
  }
  Text_Money->text = MoneyText(money - totalBetMoney);
}

void Bct_User::ResetBet() {
  // Clears the dots and the effect but not the sum of the bets; ResetBetMoney() does both.
  SetShown(Image_Dots_BetKindBG, false);
  SetShown(Image_Dots_Bg, false);
  SetMaxBettingEffect(false);
}

void Bct_User::ResetBetMoney() {
  // With the sum at zero first, the empty bet below hides the bet text and shows the full money
  // again.
  totalBetMoney = 0;
  BetMoney(0, -1);
  ResetBet();
}

void Bct_User::ShootChip(int64_t amount, Ref<MoneyReceiver> receiver) {
  Ref<MoneyShooter> shooter = shooterPool->GetShooter();
  shooter->SetReceiver(receiver);
  shooter->_chipPool = _chipPool;
  // The seat number as text names the flight; StopChips() ends tweens by the same text, so the two
  // must match.
  shooter->ShootMoney(amount, std::to_string(seatNum), 0.3f);
}

bool Bct_User::IsDoneToShootChip() const {
  // Both are needed: the shooters may be ready again while chips are still out of the pool.
  return shooterPool->AllObjReadyToShoot() && _chipPool->GetActiveChildNum() == 0;
}

void Bct_User::StopChips() {
  // The tweens are stopped before the chips return to the pool, so that none goes on moving a chip
  // that has been put back.
  Tween::KillById(std::to_string(seatNum));
  _chipPool->ClearAllPooledObjects(false);
  shooterPool->ClearAllPooledObjects(false);
}

void Bct_User::SetMaxBettingEffect(bool show) {
  // Hiding works at once. Showing needs the effect to exist and the panel to be active, since it
  // runs as a routine.
  if (!show)
    SetShown(MaxBetEffectAnim, false);
  else if (MaxBetEffectAnim && object->IsActive())
    StartRoutine(ShowMaxBet());
}

Routine Bct_User::ShowMaxBet() {
  // An effect already on show is switched off for a frame, so that it starts afresh.
  if (IsShown(MaxBetEffectAnim->object)) {
    SetShown(MaxBetEffectAnim, false);
    co_await EndOfFrame();
  }
  SetShown(MaxBetEffectAnim, true);
  MaxBetEffectAnim->Play(IsMine() ? "Eft_bct_user_maxbet_my" : "Eft_bct_user_maxbet_other");
}

// Returns the effect that was started, or an empty reference if the result has none, so the caller
// knows what is playing.
Ref<Animator> Bct_User::SetResultInfo(const bct::GameResultUserInfo& result) {
  SetMoney(result.chips);
  std::string change = (result.changeChips < 0 ? "" : "+") + MoneyText(result.changeChips);
  // A top win is tested first and takes the place of the usual win effect; the maximum bet effect
  // makes room for it.
  if (result.isMaxWin) {
    SetMaxBettingEffect(false);
    SetShown(Eft_bct_usermaxwin, true);
    Eft_bct_usermaxwin->Play(IsMine() ? "Eft_bct_userMaxwin_me" : "Eft_bct_userMaxwin_other");
    gainMaxwinGold->text = change;
    return Eft_bct_usermaxwin;
  }
  // A loss or an unchanged balance updates the money but plays nothing.
  if (result.changeChips < 1) return {};
  SetShown(Eft_bct_userwin, true);
  gainGold->text = change;
  return Eft_bct_userwin;
}

// --- emoticons ----------------------------------------------------------------------------------

void Bct_User::SetEmoticon(bct::TEMOJI_TYPE emoticon) {
  // The timer of the previous emoticon must go, or it would cut this one short: sent 1.5 seconds
  // after the first, the second would vanish after half a second.
  CancelInvoke("AllOffEmoticon");
  AllOffEmoticon();
  int number = static_cast<int>(emoticon);
  // Zero only clears what was showing.
  if (number == 0) return;
  SetShown(ItemAt(Eft_bct_emoji, number), true);
  PlayFx("Emoticon_" + std::to_string(number));
  Invoke("AllOffEmoticon", 2);
}

void Bct_User::AllOffEmoticon() { SetShown(Eft_bct_emoji, false); }

// --- the gold bank and the hot time -------------------------------------------------------------

void Bct_User::ShowGoldMileageEft(const Kavrin::GoldSavingUserData& saving) {
  // A bank that has reached its limit gets no mileage effect.
  if (saving.currentGold < saving.limitGoldBank) {
    SetShown(eft_bct_goldmileage, true);
    eft_bct_goldmileage->SetUI(saving);
  }
  // Only the own seat shows a bank, so for other players it ends here.
  if (!IsShown(GoldSaving)) return;
  StartRoutine(PlayOnce(goldsavingani));
  // The new amount is stored first, because ShowGoldBank() reads it back from Mediator.
  Mediator::TakeGoldBank(saving);
  ShowGoldBank();
}

void Bct_User::ShowGoldBank() {
  int64_t gold = Mediator::GoldBank();
  int fraction = Mediator::GoldBankFloat();
  GoldSavingFullScript->CheckBankOverIcon(gold, 21);
  // If GoldWithFraction() gives no text, the whole amount is written plainly.
  Text_Gold->text = GoldWithFraction(gold, fraction, 15, "#ff983d").value_or(MoneyText(gold));
}

void Bct_User::OnHotTimeChange(bool isOn) { SetShown(HotTimeIcon, isOn); }

// --- in words -----------------------------------------------------------------------------------

void Bct_User::Describe(Description& out) {
  out.HideChildren();
  // Seats count from 0 inside but from 1 in words, so seat 0 is told as Seat 1.
  out.Line(Format("Seat {0}: {1}{2}, {3} chips", seatNum + 1, Typed(Text_Id->text),
                  IsMine() ? " (you)" : "", Text_Money->text));
  if (IsShown(Image_roomking)) out.Add("owner");
  if (IsShown(Bct_WinAgain)) out.Add(Format("won {0} in a row", winCnt->text));
  std::string spots;
  // The lit dots are the record of where the bets lie; their names are joined with commas for the
  // line below.
  for (int spot = 0; spot < kSpots; ++spot)
    if (IsShown(ItemAt(Image_Dots_BetKindBG, spot)))
      spots += Format("{0}{1}", spots.empty() ? "" : ", ", SpotName(spot));
  if (totalBetMoney >= 1) out.Add(Say("bets {0} on {1}", Text_BetMoney->text, Say(spots)));
  if (MaxBetEffectAnim && IsShown(MaxBetEffectAnim->object)) out.Add("maximum bet");
  if (IsShown(Eft_bct_userwin->object)) out.Add("wins " + gainGold->text);
  if (IsShown(Eft_bct_usermaxwin->object)) out.Add("top win " + gainMaxwinGold->text);
  for (const Ref<Animator>& emoticon : Eft_bct_emoji)
    if (emoticon && IsShown(emoticon->object))
      out.Add(Say("says {0}", Say(emoticon->object->name)));
  // The amount may carry colour tags from ShowGoldBank(), which have no place in spoken text.
  if (IsMine()) out.Add("chip bank " + Text::WithoutTags(Text_Gold->text));
  DescribeLevelUp(FxLevelUpRoot, out);
  out.Label(PartOf<Button>(object), Format("Profile {0}", seatNum + 1));
}

}  // namespace client
