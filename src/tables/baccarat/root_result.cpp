// The result: the winner, lost chips, the pay-out and its way to the seats.
#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/device/platform_log.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "app/ui/effects.h"
#include "tables/baccarat/root_views.h"

namespace client {

using namespace baccarat;
using Root = BaccarratGameSceneRoot;
using enum bct::TBACCARAT_ANIEND_STATE;
using enum bct::TWIN_STATE;

namespace {

std::vector<int> WinningSpots(const bct::Road& result) {
  using enum bct::TPAIR_STATE;
  // The winner's state is used as a spot number, so the states for Player, Banker and Tie must
  // keep the numbers of their spots. More spots can join it: a Banker win with Super Six and both
  // pairs gives four.
  std::vector<int> spots{static_cast<int>(result.winState)};
  if (result.superSix) spots.push_back(kSuperSix);
  if (result.pairState == TPAIR_STATE_PLAYER || result.pairState == TPAIR_STATE_BOTH)
    spots.push_back(kPlayerPair);
  if (result.pairState == TPAIR_STATE_BANKER || result.pairState == TPAIR_STATE_BOTH)
    spots.push_back(kBankerPair);
  return spots;
}

// The winning ones; a tie also returns the stakes on Player and Banker.
std::vector<int> SpotsThatReturn(const bct::Road& result) {
  // A tie with a Player pair gives Tie, Player pair, Player and Banker. The last two are given
  // back without a gain, which is why Proc_AddMoney goes by WinningSpots instead.
  std::vector<int> spots = WinningSpots(result);
  if (result.winState == TWIN_STATE_TIE) spots.insert(spots.end(), {kPlayer, kBanker});
  return spots;
}

// The spot whose pay-out takes the most chips, the first among equals.
int LongestPayOut(const bct::GameResultUserInfo& user) {
  // Goes by the sum of the digits, not by the amount: among 0, 950 and 1000 the sums are 0, 14 and
  // 1, so 950 is chosen. The index in this list is the spot's number.
  const auto& gains = user.pureGainChipInfo;
  return static_cast<int>(std::ranges::max_element(gains, {}, Root::GetSumDigit) - gains.begin());
}

}  // namespace

// 1250 gives 1 + 2 + 5 + 0 = 8. Zero and negative amounts give 0.
int Root::GetSumDigit(int64_t amount) {
  int sum = 0;
  for (; amount > 0; amount /= 10) sum += static_cast<int>(amount % 10);
  return sum;
}

int Root::GetTopAddMoneySeatNumber(const bct::BaccaratGameResult_Ntf& result) {
  // Compares the users by their own longest pay-out and returns the seat of the first with the
  // highest sum, or -1 if the result lists nobody.
  auto top = std::ranges::max_element(result.userInfos, {}, [](const auto& user) {
    return GetSumDigit(ItemAt(user.pureGainChipInfo, LongestPayOut(user)));
  });
  return top == result.userInfos.end() ? -1 : top->seatNum;
}

void Root::BaccaratGameResult_Ntf(Msg<bct::BaccaratGameResult_Ntf> m) {
  bct::TWIN_STATE winner = m->gameResult.winState;
  // WinningSpots turns the winner into a spot number, so a state outside Player to Tie is dropped
  // before a step is queued.
  if (!IsInRoom() || winner < TWIN_STATE_PLAYER || winner > TWIN_STATE_TIE) return;
  // The account doesn't wait for the steps below: leaving the room may delete them.
  for (const bct::GameResultUserInfo& user : m->userInfos)
    if (user.includeResult && IsMySeat(user.seatNum)) Mediator::SetCoin(user.chips);
  // Skips the show: the data is brought up to date at once, and the table is cleared with an empty
  // clean notice.
  if (result_ForcEnd) {
    UpdateBctData(*m);
    return _procScript->AddProc(STEP(Proc_GameInit),
                                std::make_shared<bct::BaccaratGameClean_Ntf>());
  }
  // Has to come before the steps are queued, because they take the chips off the spots.
  CheckBettedPB();
  // The order matters: lost chips leave first, then the winnings are laid beside the stakes, then
  // both travel to the seats, and the new balances are shown last.
  _procScript->AddProc(STEP(Proc_WindAni), m);
  _procScript->AddProc(STEP(Proc_ClearFailedBetCoin), m);
  _procScript->AddProc(STEP(Proc_AddMoney), m);
  _procScript->AddProc(STEP(Proc_BringMoney), m);
  _procScript->AddProc(STEP(Proc_ResultUserData), m);
}

// Must run once for a result, since it adds a road entry. BaccaratGameResult_Ntf calls it when the
// show is skipped, Proc_ResultUserData otherwise. Chips and wins change just for users who took
// part, while the road grows in either case.
void Root::UpdateBctData(const bct::BaccaratGameResult_Ntf& result) {
  for (const bct::GameResultUserInfo& user : result.userInfos)
    if (bct::PlayerInfo* player = Data.PlayerAt(user.seatNum); player && user.includeResult) {
      player->chips = user.chips;
      player->cntWinning = user.cntWinning;
    }
  Data.bctGameInfo.mainRoad.roads.push_back(result.gameResult);
  AfterAddRoad.Raise(result.gameResult);
}

// --- the winner ---------------------------------------------------------------------------------

Routine Root::Proc_WindAni(Msg<bct::BaccaratGameResult_Ntf> m) {
  DebugLog::KELog("Proc_WindAni Process");
  const bct::Road& result = m->gameResult;
  // Takes back the marking that the deal has put on the player's spots.
  SetBetSign(false);
  co_await AnnounceWinner(result);
  for (int spot : WinningSpots(result)) SetShown(ItemAt(Eft_bct_resultInSpot, spot), true);
  if (result.superSix) {
    SetShown(Eft_bct_s6, true);
    PlayFx("fx_super6_appear");
    PlayVoice(SND::SND_BCT_Supersix_EN);
  }
  // The shaking and the Super Six effect run at the same time, so the wait for the effect covers
  // what is left of it. A tie has no shaking.
  if (result.winState != TWIN_STATE_TIE) {
    Panel_Shake->SetShake(3);
    co_await While([this] { return Panel_Shake->shakePower > 0; });
  }
  if (result.superSix) co_await WaitForEnd(Eft_bct_s6);
  _procScript->DoneProc();
}

Routine Root::AnnounceWinner(bct::Road result) {
  auto announce = [](SND voice, const Ref<Animator>& effect, std::string_view sound) {
    PlayVoice(voice);
    SetShown(effect, true);
    PlayFx(sound);
  };
  if (result.winState == TWIN_STATE_TIE) {
    announce(SND::SND_BCT_TIE_EN, Eft_bct_tie, "fx_tie");
    co_await WaitForEnd(Eft_bct_tie);
    co_return;
  }
  bool isPlayer = result.winState == TWIN_STATE_PLAYER;
  // A Banker win by Super Six isn't announced here, because Proc_WindAni gives it a voice and an
  // effect of its own. The Banker's cards still move.
  if (isPlayer)
    announce(SND::SND_BCT_Playerwin_EN, Eft_bct_playerwin, "fx_win_player");
  else if (!result.superSix)
    announce(SND::SND_BCT_Bankerwin_EN, Eft_bct_bankerwin, "fx_win_banker");
  co_await Seconds(0.5);
  for (const Ref<BctCardOpen>& card : isPlayer ? panel_CardP : panel_CardB) card->Win_MoveDown();
}

// --- the chips ----------------------------------------------------------------------------------

Routine Root::Proc_ClearFailedBetCoin(Msg<bct::BaccaratGameResult_Ntf> m) {
  DebugLog::KELog("Proc_ClearFailedBetCoin Process");
  // After a tie the chips on Player and Banker stay, to be carried back by Proc_BringMoney.
  std::vector<int> staying = SpotsThatReturn(m->gameResult);
  for (int spot = 0; spot < kSpots; ++spot)
    if (std::ranges::count(staying, spot) == 0) ItemAt(chips_Position, spot)->ClearAllSeatCoin();
  UpdateBetCoinInfo();
  _procScript->DoneProc();
  co_return;
}

// All pots fill at once; only the one that takes longest is heard.
Routine Root::Proc_AddMoney(Msg<bct::BaccaratGameResult_Ntf> m) {
  DebugLog::KELog("Proc_AddMoney Process");
  // Chosen once for the table: one seat, and on it one spot. The other pots fill silently.
  int loudSeat = GetTopAddMoneySeatNumber(*m);
  Refs<CoinPot> filling;
  for (const bct::GameResultUserInfo& user : m->userInfos)
    for (int spot : WinningSpots(m->gameResult)) {
      int64_t gain = ItemAt(user.pureGainChipInfo, spot);
      Ref<MoneyReceiver> receiver = ReceiverOf(user.seatNum, spot);
      // No gain or no such seat means no pot to fill, and so nothing to wait for.
      if (gain <= 0 || !receiver) continue;
      receiver->coinPot->AddCoinAtResult(gain,
                                         user.seatNum == loudSeat && spot == LongestPayOut(user));
      filling.push_back(receiver->coinPot);
    }
  co_await EndOfFrame();
  // Polls the pots collected above until none is still filling. With no winner the list is empty
  // and the wait ends at once.
  co_await While(
      [&] { return std::ranges::any_of(filling, [](auto& pot) { return pot->startResultAni; }); });
  co_await Seconds(1);
  _procScript->DoneProc();
}

Routine Root::Proc_BringMoney(Msg<bct::BaccaratGameResult_Ntf> m) {
  for (int spot : SpotsThatReturn(m->gameResult)) BringMoney(spot);
  // The spots are emptied together. The extra 0.2 lets the moves finish before the next step shows
  // the balances.
  co_await Seconds(chipBringTime + 0.2);
  _procScript->DoneProc();
}

void Root::BringMoney(int spot) {
  bool isFirst = true;
  for (int seat = 0; seat < kSeats; ++seat) {
    if (StakeOf(seat, spot) <= 0) continue;
    Ref<MoneyReceiver> receiver = ReceiverOf(seat, spot);
    // A copy makes the journey, so the pot itself can be cleared at once. The copy must be taken
    // before ClearCoin, and it is destroyed when it arrives.
    Ref<SceneObject> chips = receiver->coinPot->CopyCoinPotObj();
    chips->SetParent(receiver->object, true);
    chips->SetLocalScale({1, 1, 1});
    // The sound is played for the first seat with a stake, so once for the spot.
    if (std::exchange(isFirst, false)) PlayFx("fx_chip_c");
    Tween::Move(chips, SeatView(seat)->object->Position(), chipBringTime).OnComplete([chips] {
      chips->Destroy();
    });
    ItemAt(chips_Position, spot)->ClearCoin(seat);
  }
}

// --- the seats ----------------------------------------------------------------------------------

Routine Root::Proc_ResultUserData(Msg<bct::BaccaratGameResult_Ntf> m) {
  DebugLog::KELog("Proc_ResultUserData Process");
  Ref<Animator> lastEffect;
  for (const bct::GameResultUserInfo& user : m->userInfos)
    if (Ref<Bct_User> seat = SeatView(user.seatNum); seat && user.includeResult)
      if (Ref<Animator> effect = seat->SetResultInfo(user)) lastEffect = effect;
  // Comes after the views have been given their results, and before the wait, so the data doesn't
  // depend on the effects.
  UpdateBctData(*m);
  // The seats' effects run together and the last one started is waited for. If no seat has one, a
  // second's pause takes its place and the maximum win isn't looked for.
  if (lastEffect) {
    StartRoutine(PlayMaxWinAni(m));
    co_await PlayOnce(lastEffect);
  } else {
    co_await Seconds(1);
  }
  CheckMyPlayGameLog(*m);
  _procScript->DoneProc();
  Request_BaccaratAnimationEnd(TBACCARAT_ANIEND_STATE_RESULT);
}

Routine Root::PlayMaxWinAni(Msg<bct::BaccaratGameResult_Ntf> m) {
  // Marks from an earlier round are removed first, as the loop below only switches marks on.
  SetShown(maxwinSpot, false);
  if (m->gameResult.superSix) SetShown(Eft_bct_s6, false);
  for (const bct::GameResultUserInfo& user : m->userInfos)
    if (user.isMaxWin) {
      SetShown(Eft_bct_maxwin, true);
      SetShown(ItemAt(maxwinSpot, user.seatNum), true);
    }
  if (!IsShown(Eft_bct_maxwin->object)) co_return;
  PlayFx("fx_maxwin");
  co_await PlayOnce(Eft_bct_maxwin);
}

void Root::CheckMyPlayGameLog(const bct::BaccaratGameResult_Ntf& result) {
  int seat = Data.MySeat();
  // An onlooker, or a player whom the result doesn't list, leaves here without a log entry, and
  // his marks stay for later.
  auto mine = std::ranges::find(result.userInfos, seat, &bct::GameResultUserInfo::seatNum);
  if (seat < 0 || mine == result.userInfos.end()) return;
  LogDatas& log = Managers::Data().Log();
  if (mine->includeResult) PlatformLog::SendPlayLog(++log.BctPlayCnt, "Play_Baccarat");
  // The index tells which bet it was, as NoteOwnBet has numbered them. Reading a mark also clears
  // it, so the next round starts fresh.
  for (size_t i = 0; i < rebetEvt.size(); ++i)
    if (std::exchange(rebetEvt[i], false)) PlatformLog::SendLog(Format("bct_betting = {0}", i));
  // The count is sent and set back to -1 in one go, so the same emoticons aren't logged again
  // after the next round.
  if (log.EmoticonEvtCnt >= 1)
    PlatformLog::SendLog(Format("EmoticonEvtCnt : GameCode = 2001, Seat = {0},Count = {1}", seat,
                                std::exchange(log.EmoticonEvtCnt, -1)));
}

}  // namespace client
