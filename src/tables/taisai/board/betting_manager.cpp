/*
 * Runs the betting side of a Taisai table: the spots, the chip selector, the player's buttons and
 * the countdown. Init prepares them for the table's channel, ShowPlaceYourBets opens the betting,
 * and CorBettingTime shows the remaining time, which OnFrame lowers. Clicks on the betting buttons
 * only send requests; which buttons are visible follows from SetMyBettingState. BetPointList,
 * filled by InitSpots, is what the marks, the hot place and the resets all work on, so Init has to
 * come before them.
 */
#include "tables/taisai/board/betting_manager.h"

#include "app/data/mediator.h"
#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "tables/taisai/board/chip_result.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/dice/dice_history.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(TaisaiBettingManager, Row1, Row2, Row3, Row4, NumSpriteWhiteArr, DiceSpriteArr,
       DiceSpriteWhiteArr, DiceSpriteBetArr, TxtBettingTimer, TxtMyTotalBetChip, TxtMyTotalBetTitle,
       ImgResetTip, TxtResetTip, TxtTotalRebetChip, AniTimer, SelectChipArr, ImgSelectChipBorder,
       ChipPool, BetMoneyTextPool, BetTypeChipRoot, DoubleLuckyIconPool, ResetDisableBtn, RebetBtn,
       RebetDisableBtn, BetCompleteBtn, BetCompleteCancelBtn, BlackOutRoot, ChipResult,
       SelectChipRoot, MaxWinEffect, PressBtnTime)
METHODS(TaisaiBettingManager, OnlickReset, OnlickReBetting, OnClickBettingComplete,
        OnClickBettingCompleteCancel)
FIELDS(TaisaiResetHold)

namespace {

constexpr float kDialSeconds = 25;      // of the timer's animation
constexpr float kHotPlaceSeconds = 15;  // the last ones of the betting time
constexpr int64_t kNoBetLimit = -1;

// Asks the table's state, not the local countdown, which may run out a little earlier or later.
bool TakesBets() { return TableRoot().CurGameState == TTAISAI_GAME_STATE_BETTING; }

void Announce(std::string_view state, SND voice) {
  Animator& notice = *TableRoot().AniBetNotice;
  // The parent is switched on before Play, and time 0 starts the notice from its beginning even if
  // the same one is still running.
  notice.object->Parent()->SetActive(true);
  notice.Play(state, 0, 0);
  PlayVoice(voice);
}

}  // namespace

// --- set-up -------------------------------------------------------------------------------------

void TaisaiBettingManager::Init() {
  TaisaiSceneRoot& root = TableRoot();
  InitSpots();
  InitChannel();

  SetShown(TxtBettingTimer, false);
  SetMyTotalBettingChip(0);
  TxtMyTotalBetTitle->text = LocalizeWapper::GetString("TEXT_TSR_MYBATINGMONEY");
  TxtMyTotalBetChip->color = kWhite;
  SetShown(AniTimer, false);
  root.AniBlackOut->Play("TS_BlackCover_End");

  CurBetTime = 0;
  const auto& history = root.Data.TSDiceHistoryInfoList;
  // The round after the last one in the history: 58 after 57, or 1 with no history.
  CurRound = history.empty() ? 1 : history.back().round + 1;
  SetMyBettingState(MyBettingState::NoBetAndNoRebet);
  HotPlace = nullptr;

  // The waiting routine and the fade are both stopped first; either could otherwise change the tip
  // again after it is set to full strength.
  resetTip_.Stop();
  resetTipFade_.Kill();
  ShowResetTip(1, 0xFF);
  ChipResult->Init();
}

void TaisaiBettingManager::InitSpots() {
  ChipPool->InitPool();
  for (Ref<TaisaiBettingRow> row : std::array<Ref<TaisaiBettingRow>, 4>{Row1, Row2, Row3, Row4})
    row->Init();
  // Works on the list as it was before this call, since BetPointList is filled again further down.
  Clear();
  BetMoneyTextPool->ClearAllPooledObjects(false);
  BetPointList = object->GetComponentsInChildren<TaisaiBettingPoint>();
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) {
    // Every spot gets a label of its own from the pool, hidden for now and placed over the spot's
    // total.
    Ref<SceneObject> label = BetMoneyTextPool->AllocPooledObject();
    label->SetActive(false);
    label->SetPosition(spot->TotalBetRect->Position());
    spot->TotalBetText = label->GetComponent<TaisaiTotalBetText>();
    spot->CreateChipRoot(BetTypeChipRoot);
  }
}

// A selector chip for which the channel names no value is hidden.
void TaisaiBettingManager::InitChannel() {
  for (auto& channel : Mediator::CasinoGameChannelList().ChannelListTaisai) {
    if (channel.channelCode != TableRoot().Data.TSChannelCode) continue;
    // The fifth chip stands for the highest bet, so it takes its value from the channel. Shorter
    // lists have no such chip. The value is written into the shared channel list before
    // ChannelConfig is set from it, so both carry it.
    if (auto& chips = channel.betChip.betChipInfos; chips.size() >= 5)
      chips[4].value = channel.maxBet;
    ChannelConfig = channel;
  }
  // This and the lines below read ChannelConfig, so they have to follow the search. If no channel
  // matches, they work with what it held before.
  InitChipUnit();
  // A minimum bet of 100 passes 200 here.
  SideBet().Init(ChannelConfig.minBet * 2);
  const std::vector<BetChipConfig>& chips = ChannelConfig.betChip.betChipInfos;
  for (size_t i = 0; i < SelectChipArr.size(); ++i) {
    SetShown(SelectChipArr[i], i < chips.size());
    if (i < chips.size()) SelectChipArr[i]->InitChip(chips[i], ChannelConfig.channelCode);
  }
  SelectChipArr.at(0)->OnClickSelectChip();
}

void TaisaiBettingManager::InitChipUnit() {
  // The units rise from left to right. Where a channel has four, a 0 fills the fifth place; an
  // unknown channel leaves the array as it was.
  switch (ChannelConfig.channelCode) {
    case TCHANNEL_CODE_ROOKIE:
    case TCHANNEL_CODE_PRO: ChipUnitArr = {1, 10, 100, 1'000, 10'000}; break;
    case TCHANNEL_CODE_MASTER: ChipUnitArr = {100, 1'000, 10'000, 100'000, 0}; break;
    case TCHANNEL_CODE_GRAND: ChipUnitArr = {1'000, 10'000, 100'000, 1'000'000, 0}; break;
    case TCHANNEL_CODE_VIP: ChipUnitArr = {1'000, 10'000, 100'000, 1'000'000, 10'000'000}; break;
    default: break;
  }
}

void TaisaiBettingManager::Clear() {
  MaxWinEffect->SetActive(false);
  IsOnHotPlace = false;
  SetHotPlace(false);
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) {
    spot->Clear();
    spot->PlayBetAnimation("Tai_Betting_Panel_Idle");
  }
  // Forgetting the last sources lets PlaySFX start each sound afresh.
  PlaySFXDic.clear();
  // What a step leaves behind when a lost connection cuts it short.
  ResultChipDic.clear();
  StopTicking();
}

void TaisaiBettingManager::OnFrame() {
  // Time adds up only while the button is held. OnPressAllReset ends the press, so one hold sends
  // one request however long it lasts.
  if (IsPressing && (CurPressTime += Clock::Delta()) > PressBtnTime) OnPressAllReset();
  // The last step can go slightly below zero, for example from 0.01 to -0.01, and the value then
  // stays there.
  if (CurBetTime > 0) CurBetTime -= Clock::Delta();
}

// --- the spots ----------------------------------------------------------------------------------

Ref<TaisaiBettingPoint> TaisaiBettingManager::GetBettingPoint(TBET_TYPE type) const {
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList)
    if (spot->BetType == type) return spot;
  // An empty reference means that no spot has this type; the callers that set marks test for it.
  return {};
}

void TaisaiBettingManager::SortChip() {
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) spot->SortChip();
}

void TaisaiBettingManager::AllResetMyBetting() {
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) spot->ResetMyBetting();
}

void TaisaiBettingManager::ReturnBettetPoint() {
  TableRoot().AniBlackOut->Play("TS_BlackCover_Start");
}

void TaisaiBettingManager::SetDoubleMark(const TaisaiDoubleBonus_Ntf& m) {
  for (TBET_TYPE type : m.vecBetType)
    if (Ref<TaisaiBettingPoint> spot = GetBettingPoint(type)) {
      spot->PlayBetAnimation("Tai_Betting_Panel_X2_");
      spot->DoubleChance(false);
      spot->AddIcon("TS_Betting_Pannel_Icon_X2");
    }
}

void TaisaiBettingManager::SetJackPotMark(const TaisaiJackPot_Ntf& m) {
  Ref<TaisaiBettingPoint> spot = GetBettingPoint(m.betType);
  if (!spot) return;
  spot->PlayBetAnimation("Tai_Betting_Panel_Lucky");
  spot->LuckyChance(false);
  spot->AddIcon("TS_Betting_Pannel_Icon_Lucky");
  PlaySound(SND::SND_TS_LUCKYPOT_APPEAR);
}

void TaisaiBettingManager::PlaySFX(SND snd) {
  auto last = PlaySFXDic.find(snd);
  // A sound that is still playing isn't started again, so many chips landing together are heard
  // once. An entry without a source also blocks the sound, until Clear empties the map.
  if (last != PlaySFXDic.end() && (!last->second || last->second->IsPlaying())) return;
  PlaySFXDic[snd] = PlaySound(snd);
}

// --- the player ---------------------------------------------------------------------------------

void TaisaiBettingManager::SetMyTotalBettingChip(int64_t chip) {
  TotalMyBetChip = chip;
  TxtMyTotalBetChip->text = MoneyText(chip);
}

void TaisaiBettingManager::SetMyBettingState(MyBettingState state) {
  using enum MyBettingState;
  MyBetState = state;
  // The state is stored even if it is out of range, but then the buttons stay as they are. The
  // test relies on NoBetAndNoRebet being the first enumerator and BettingTimeEnd the last.
  if (state < NoBetAndNoRebet || state > BettingTimeEnd) return;
  ResetDisableBtn->SetActive(state != Betting);
  RebetBtn->SetActive(state == NoBetAndRebet);
  RebetDisableBtn->SetActive(state == NoBetAndNoRebet || state == BettingTimeEnd);
  BetCompleteBtn->SetActive(state == Betting);
  BetCompleteCancelBtn->SetActive(state == BettingComplete);
  TxtTotalRebetChip->object->Parent()->SetActive(state == NoBetAndRebet);
  if (state == NoBetAndRebet)
    TxtTotalRebetChip->text =
        LocalizeWapper::Format("TEXT_TAIBMGR_REBETCHIP", MoneyText(TableRoot().Data.TSReBetChip));
  // Depends on the enum's order too: the states declared before BettingComplete keep the chip
  // selector on.
  ActiveSelectChips(state < BettingComplete);
}

bool TaisaiBettingManager::IsMaxBetChip() const {
  // The last selector chip carries the limit, but only if it is marked as the maximum chip and its
  // value isn't -1. With a limit of 1,000,000, a total of 999,999 gives false and 1,000,000 gives
  // true.
  int64_t limit = SelectChipArr.back()->ChipValue;
  return SelectChipArr.back()->IsMaxChip && limit != kNoBetLimit && TotalMyBetChip >= limit;
}

void TaisaiBettingManager::SetSelectChip(Ref<TaisaiSelectChip> chip) {
  // The previous chip gets its text back before the reference to it is replaced. On the first
  // choice there is none.
  if (CurSelectChip) CurSelectChip->ReturnOriginText();
  CurSelectChip = chip;
  ImgSelectChipBorder->object->SetPosition(chip->object->Position());
  SetShown(ImgSelectChipBorder, true);
}

// A chip that the player can no longer afford gives way to a smaller one.
void TaisaiBettingManager::CheckDisableSelectChip() {
  const TaisaiSceneRoot& root = TableRoot();
  // The seat is tested before TSMyplayerInfo is read below. The comparison counts on the states
  // after betting having higher values.
  if (root.CurGameState > TTAISAI_GAME_STATE_BETTING || !root.Data.HasSeat()) return;
  int64_t chips = root.Data.TSMyplayerInfo->chips;
  for (const Ref<TaisaiSelectChip>& chip : SelectChipArr) chip->SetDisable(chips);
  // A chip must have been selected by now, because CurSelectChip is read without a test.
  if (CurSelectChip->IsDisabled()) {
    SetShown(ImgSelectChipBorder, false);
    int no = CurSelectChip->ChipConfig.no;
    // Tries places 3, 2 and 1 and takes the first chip that is still enabled, provided the lost
    // chip had a number from 1 to 3. Place 0 is left to the check below.
    for (int place = 3; place >= 1 && no >= 1 && no <= 3; --place)
      if (auto chip = ItemAt(SelectChipArr, place); chip && !chip->IsDisabled()) {
        chip->OnClickSelectChip();
        break;
      }
  }
  // A border that is still hidden means no chip has taken over, so the first one is chosen if the
  // player can pay for it.
  if (chips >= SelectChipArr[0]->ChipValue && !IsShown(ImgSelectChipBorder->object))
    SelectChipArr[0]->OnClickSelectChip();
}

void TaisaiBettingManager::ActiveSelectChips(bool isActive) {
  const TaisaiData& data = TableRoot().Data;
  if (!data.HasSeat()) return;
  SetShown(ImgSelectChipBorder, isActive);
  // A balance of 0 stands in for the real one to switch the chips off.
  for (const Ref<TaisaiSelectChip>& chip : SelectChipArr)
    chip->SetDisable(isActive ? data.TSMyplayerInfo->chips : 0);
  if (isActive) CheckDisableSelectChip();
}

// --- the betting time ---------------------------------------------------------------------------

void TaisaiBettingManager::ShowPlaceYourBets() {
  // The reserved setting is taken over here, at the start of the betting.
  IsShowOnlyMyChip = IsReserveShowOnlyMyChip;
  StartRoutine(CorPlaceYourBets());
}

Routine TaisaiBettingManager::CorPlaceYourBets() {
  const TaisaiData& data = TableRoot().Data;
  // There must be an earlier stake, and the player must be able to pay all of it: a stake of 5,000
  // with 4,999 chips offers no rebet. The player's data is read only if there is such a stake.
  bool canRebet = data.TSReBetChip >= 1 && data.TSMyplayerInfo->chips >= data.TSReBetChip;
  SetMyBettingState(canRebet ? MyBettingState::NoBetAndRebet : MyBettingState::NoBetAndNoRebet);
  Announce("TS_BetText_PlaceBet", SND::SND_TS_BET_START_EN);
  // Leaves the notice on the screen for a while before the history may open over it.
  co_await Seconds(2.5);
  TableRoot().DiceHistory->AutoOpenHistoryPopup();
}

Routine TaisaiBettingManager::CorBettingTime() {
  // Stops the tip of an earlier run, so that two routines never drive it at once.
  resetTip_.Stop();
  resetTip_ = StartRoutine(CorResetTip());
  HotPlace = nullptr;
  IsOnHotPlace = false;
  SetShown(TxtBettingTimer, true);
  SetShown(AniTimer, true);
  AniTimer->Play("TS_BetTimer");
  // Has to follow Play, because it reads the length and name of the state now running.
  SyncTimerDial();
  ticking_ = PlaySound(SND::SND_TS_TIME_25);

  // The check time starts at 0, so the first hot place is looked for in the first frame with 15
  // seconds or less to go, and after that about once a second.
  for (float HotPlaceCheckTime = 0; IsBettingTime(); co_await NextFrame()) {
    HotPlaceCheckTime -= Clock::Delta();
    TxtBettingTimer->text = std::to_string(ShownSeconds(CurBetTime));
    if (HotPlaceCheckTime <= 0 && CurBetTime <= kHotPlaceSeconds) {
      HotPlaceCheckTime = 1;
      CheckHotPlace();
    }
  }

  // If the routine is cut off before it gets here, Clear stops the ticking instead.
  StopTicking();
  TxtBettingTimer->text = "0";
  AniTimer->Play("TS_BetTimer_Return");
  SetHotPlace(false);
  IsOnHotPlace = false;
  HotPlace = nullptr;
  Announce("TS_BetText_NoBet", SND::SND_TS_BET_CLOSE_EN);
}

void TaisaiBettingManager::StopTicking() {
  // The exchange empties the member, so a second call finds nothing to stop.
  if (Ref<AudioSource> source = std::exchange(ticking_, nullptr)) source->Stop();
}

void TaisaiBettingManager::SyncTimerDial() {
  AnimatorStateInfo state = AniTimer->CurrentState();
  // Play takes the start as a fraction of the animation. With 20 seconds left and a length of 25,
  // it starts at 5 / 25 = 0.2. More than 25 seconds left starts it at 0, and a length of 0 is
  // skipped because it would divide by zero.
  if (state.length > 0)
    AniTimer->Play(state.Name(), 0, std::max(0.f, kDialSeconds - CurBetTime) / state.length);
}

void TaisaiBettingManager::ShowResetTip(float imageAlpha, int textAlpha) {
  ImgResetTip->color = {1, 1, 1, imageAlpha};
  // The text takes its alpha as two hexadecimal digits: 255 becomes FF and 10 becomes 0A.
  TxtResetTip->text = LocalizeWapper::Format("TEXT_TAISAI_0016", Format("{0:X2}", textAlpha));
}

Routine TaisaiBettingManager::CorResetTip() {
  resetTipFade_.Kill();
  ShowResetTip(1, 0xFF);
  co_await Seconds(5);
  // The image fades from 256 / 256 = 1 down to 0, while the text starts at half, 128 or
  // hexadecimal 80. Halving also keeps the first value within two digits.
  resetTipFade_ = Tween::Value(this, 256, 0, 1, [this](int value) {
    ShowResetTip(static_cast<float>(value) / 256, value / 2);
  });
}

void TaisaiBettingManager::CheckHotPlace() {
  auto stakes = [](const Ref<TaisaiBettingPoint>& spot) { return spot->TotalChip; };
  // Needs at least one spot, since the maximum of an empty range is undefined.
  Ref<TaisaiBettingPoint> hottest = std::ranges::max(BetPointList, {}, stakes);
  // A tie at the top has no hottest spot: 300, 300 and 100 hide the mark, and so does a board
  // where all stakes are 0.
  if (std::ranges::count(BetPointList, hottest->TotalChip, stakes) > 1) return SetHotPlace(false);
  TaisaiSceneRoot& root = TableRoot();
  if (hottest->TotalChip < 1 || !root.HotPlaceMark) return;
  // Compared before HotPlace is replaced. The first hot place of a round has no predecessor and so
  // doesn't count as a move.
  bool hasMoved = HotPlace && HotPlace != hottest;
  HotPlace = hottest;
  // Must be set before SetHotPlace(true), which shows nothing without it.
  IsOnHotPlace = true;
  // Lifts the mark by half the spot's height, 40 for a height of 80.
  root.HotPlaceMark->SetLocalPosition(hottest->object->LocalPosition() +
                                      Vec3(0, hottest->BetRect->Size().y / 2));
  root.TextHotPlaceChip->text = MoneyText(hottest->TotalChip);
  SetHotPlace(true);
  if (hasMoved) PartOf<Animator>(root.HotPlaceMark)->Play("TS_HotPlace", 0, 0);
}

void TaisaiBettingManager::SetHotPlace(bool isOn) {
  TaisaiSceneRoot& root = TableRoot();
  // The mark also stays hidden while the history popup is open, even if there is a hot place.
  SetShown(root.HotPlaceMark, isOn && IsOnHotPlace && !IsShown(root.HistoryPopup->PopupRoot));
}

// --- buttons and requests -----------------------------------------------------------------------

void TaisaiBettingManager::SetPressing(bool isPressing) {
  // Both the start and the end of a press set the time back to 0, so two short presses don't add
  // up to a long one.
  IsPressing = isPressing;
  CurPressTime = 0;
}

void TaisaiBettingManager::OnlickReset() {
  // Ends the press first, so that a click can't also grow into the long press, which asks for the
  // reset of everything.
  SetPressing(false);
  SoundHelper::ClickNormalButton_c();
  if (TakesBets()) Request_TSBettingReset(false);
}

void TaisaiBettingManager::OnPressAllReset() {
  SetPressing(false);
  if (TakesBets()) Request_TSBettingReset(true);
}

// The button lights up with "Place your bets", a moment before the server takes any.
Routine TaisaiBettingManager::OnlickReBetting() {
  PlaySound(SND::SND_TS_CHIP_BET);
  // A click during START is held back until the state changes, not dropped. The other betting
  // buttons test TakesBets instead.
  co_await While([] { return TableRoot().CurGameState == TTAISAI_GAME_STATE_START; });
  Request_TSBettingReBetting();
}

void TaisaiBettingManager::OnClickBettingComplete() {
  if (TakesBets()) Request_TSBettingComplete();
}

void TaisaiBettingManager::OnClickBettingCompleteCancel() {
  if (TakesBets()) Request_TSBettingCompleteCancel();
}

void TaisaiBettingManager::Request_TSBettingReset(bool isAllRest) {
  TaisaiUserBettingReset_Req request;
  request.isAllReset = isAllRest;
  SendToGame(request);
}

void TaisaiBettingManager::Request_TSBettingReBetting() { SendToGame(TaisaiUserRebetting_Req()); }

void TaisaiBettingManager::Request_TSBettingComplete() {
  SendToGame(TaisaiUserBettingComplete_Req());
}

void TaisaiBettingManager::Request_TSBettingCompleteCancel() {
  SendToGame(TaisaiUserBettingCompleteCancel_Req());
}

void TaisaiBettingManager::Describe(Description& out) {
  out.Line(Format("Round {0}", CurRound));
  // Needs both the local time and the table's state, so no seconds are given once either of them
  // has ended.
  if (IsBettingTime() && TakesBets())
    out.Add(Format("{0} s left to bet", ShownSeconds(CurBetTime)));
  out.Label(TxtBettingTimer, "");
  // Title and amount are joined into one text, and the amount's own label is emptied so that it
  // isn't given twice.
  out.Label(TxtMyTotalBetTitle, TxtMyTotalBetTitle->text + ": " + TxtMyTotalBetChip->text);
  out.Label(TxtMyTotalBetChip, "");
  // The tip counts only while it is still visible and the player has bets that he could reset.
  if (ImgResetTip->color.a <= 0 || MyBetState != MyBettingState::Betting)
    out.Label(TxtResetTip, "");
  // The rows say these, also of spots that are lifted above the dark cover.
  out.Label(TableRoot().TextHotPlaceChip, "");
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList)
    if (ResultChipDic.contains(spot->BetType)) out.Label(spot->TxtSumRatio, "");
}

}  // namespace client::taisai
