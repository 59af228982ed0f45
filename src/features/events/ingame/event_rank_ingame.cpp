/*
 * Shows the player's rank and reward in a ranking, at a table or beside a slot machine, and counts
 * from the old rank to a new one. Rank and schedule commands lead to SetRank, which reads the
 * stored ranking data and either writes the result at once or starts RankChange to count there.
 * Subclasses supply the GroupID under which the data is found: by channel at a table, by game at a
 * machine. The slot widget also opens a panel for the count and closes it afterwards. _currentRank
 * counts from 0, with -1 for none, and is where the next count starts.
 */
#include "features/events/ingame/event_rank_ingame.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/ui/particle_system.h"
#include "features/events/banner_items.h"
#include "lobby/channels/channel_view_item.h"
#include "lobby/scene/lobby_helper.h"
#include "protocol/Kavrin/Lobby/ScheduleStatus.h"
#include "slots/host/slot_game_process.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/baccarat/seats/payback_rank.h"
#include "tables/base/show_hide_script.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

FIELDS(Event_Rank_ingame, _rankingID, _goEventOver, _goEventRank, _txtRewardGold, _goSingleNumber,
       _sprSingleNumbers, _goDoubleNumber, _sprDoubleNumbers10, _sprDoubleNumbers1, _goNoRank,
       _rankEffectAnimator, _textEffectAnimator, _particleRankIn5, _particleRankIn10,
       _particleRankInOrder, _particleRankUp, _particleRankDown)
FIELDS(Event_Table_ingame, _imgEmblem, _gradient)
FIELDS(Event_BJK_ingame)
FIELDS(Event_Bct_ingame, _line)
METHODS(Event_Bct_ingame, OnClick_Board)
FIELDS(Event_Slot_ingame, _goRankingRoot, _objRankIcon, _goCloseButton, _btnRank, _aniShowHide)
METHODS(Event_Slot_ingame, OnClickShowRank, OnClickClose)

Routine CountRanks(int from, int to, int span, bool isUp, std::function<void(int)> show) {
  // Above rank 10 the steps share about two seconds: from 30 to 10 the span is 20, half is 10, and
  // the 20 steps from 30 to 11 take 0.1 s each. Steps at 10 or less take half a second. A span of
  // 1 gives half 0, and the test below avoids the division.
  const int half = std::abs(span) / 2;
  for (int i = from; isUp ? i >= to : i <= to; i += isUp ? -1 : 1) {
    show(i);
    DebugLog::KELog(
        Format(isUp ? "StartRankAni MyRank UP = {0}" : "StartRankAni MyRank DOWN = {0}", i));
    if (i <= 10)
      co_await Seconds(0.5);
    else if (half > 0)
      co_await Seconds(1.0 / half);
  }
}

void RestartParticles(const Ref<ParticleSystem>& particles) {
  SetShown(particles, true);
  // Stopped first, so that an effect still running starts over.
  particles->Stop();
  particles->Play();
}

// --- every widget -------------------------------------------------------------------------------

void Event_Rank_ingame::OnCreated() {
  Managers::Command().AddCommandListener(this, &Event_Rank_ingame::UpdateMyRank);
  Managers::Command().AddCommandListener(this, &Event_Rank_ingame::UpdateScheduleStatus);
}

// The qualified name bypasses the override in Event_Slot_ingame, so the slot widget too is judged
// here by the ranking's time alone.
void Event_Rank_ingame::OnStarted() { SetEventOver(!Event_Rank_ingame::IsRunning()); }

bool Event_Rank_ingame::IsRunning() const {
  return Managers::Data().Ranking().CheckRankingTime(static_cast<int>(_rankingID));
}

void Event_Rank_ingame::UpdateScheduleStatus(const RankingScheduleStateCommand& command) {
  const int ranking = static_cast<int>(_rankingID);
  if (command.RankingID != 0 && command.RankingID != ranking) return;
  if (command.Status != Kavrin::Lobby::ScheduleStatus::Progress) return SetEventOver(true);
  // Progress outside the ranking's time leaves the display as it is.
  if (!IsRunning()) return;
  SetEventOver(false);
  UpdateMyRank(RankingMyRankCommand(ranking, false));
}

void Event_Rank_ingame::SetEventOver(bool isOver) {
  _goEventOver->SetActive(isOver);
  _goEventRank->SetActive(!isOver);
}

void Event_Rank_ingame::InitRank() {
  WriteText(_txtRewardGold, "-");
  SetRankNumber(_currentRank = -1);
}

void Event_Rank_ingame::SetRankNumber(int rank) {
  DebugLog::KELog(Format("SetRank = {0}", rank));
  // rank counts from 0 and shown from 1, where 0 means none. Rank 9 uses the single sprite 10,
  // rank 11 the digits 1 and 2. Two digits suffice up to rank 98, which kLastShownRank must not
  // pass.
  const int shown = rank >= 0 && rank <= kLastShownRank ? rank + 1 : 0;
  _goNoRank->SetActive(shown == 0);
  _goSingleNumber->SetActive(shown >= 1 && shown <= 10);
  _goDoubleNumber->SetActive(shown > 10);
  for (const auto& particles : {_particleRankIn5, _particleRankIn10, _particleRankInOrder})
    SetShown(particles, false);
  if (shown > 10) {
    _sprDoubleNumbers10->Set(shown / 10);
    _sprDoubleNumbers1->Set(shown % 10);
  } else if (shown > 0) {
    _sprSingleNumbers->Set(shown);
    RestartParticles(shown <= 5 ? _particleRankIn5 : _particleRankIn10);
  }
}

// Reads _currentRank, so that must be set first. Ranks 5 to 9, shown as 6 to 10, get words in
// place of the amount.
void Event_Rank_ingame::SetRewardInfo(int64_t reward) {
  if (reward < 1)
    WriteText(_txtRewardGold, "-");
  else if (_currentRank >= 5 && _currentRank <= 9)
    WriteText(_txtRewardGold, LocalizeWapper::GetString("TEXT_EVTBJKIG_FIGHTING"));
  else
    WriteText(_txtRewardGold,
              LocalizeWapper::Format("TEXT_EVTBJKIG_CHIP", Utils::Money::GetCommaNumber(reward)));
}

void Event_Rank_ingame::PlayEffects(bool isUp) {
  // The state names begin with the class name, for example Event_BJK_ingame_RankIn_100in, so
  // renaming a class breaks its animations.
  std::string widget(GetClass().name);
  _rankEffectAnimator->Play(widget + (isUp ? "_RankIn_100in" : "_RankIn_No"));
  _textEffectAnimator->Play(widget + (isUp ? "_in_Tex10" : "_in_Tex10_No"));
}

void Event_Rank_ingame::SetRank(bool animate) {
  PlayEffects(false);
  const auto* mine =
      Managers::Data().Ranking().GetMyRankingInfo(static_cast<int>(_rankingID), GroupID());
  if (!mine) return InitRank();
  // Two counts at once would write over each other's numbers.
  StopCounting();
  // Counting needs a changed rank within those shown and an active widget to run the routine;
  // anything else, such as a fall beyond kLastShownRank, is written at once.
  if (animate && mine->rank != _currentRank && mine->rank <= kLastShownRank && IsActive()) {
    counting_ = StartRoutine(RankChange(std::max(mine->rank, -1), mine->reward));
    return;
  }
  SetRankNumber(_currentRank = mine->rank);
  SetRewardInfo(mine->reward);
}

Routine Event_Rank_ingame::RankChange(int rank, int64_t reward) {
  co_await EndOfFrame();
  co_await CountTo(rank);
  SetRewardInfo(reward);
}

// Every rank that is not shown counts as the first one beyond those that are.
Routine Event_Rank_ingame::CountTo(int rank) {
  auto place = [](int r) { return r < 0 || r > kLastShownRank ? kLastShownRank + 1 : r; };
  const int from = place(_currentRank), to = place(rank);
  if (from != to) {
    const bool isUp = to < from;
    PlayEffects(isUp);
    SetShown(isUp ? _particleRankUp : _particleRankDown, true);
    co_await CountRanks(from, to, from - to, isUp, [this](int i) { SetRankNumber(i); });
  }
  // Set only when the count is done, so a count stopped midway leaves the old rank in place. Two
  // unshown ranks give no count, yet the new one is kept.
  _currentRank = rank;
}

// Reads the numbers from the sprites, not from _currentRank, so during a count it tells what is on
// the screen.
void Event_Rank_ingame::Describe(Description& out) {
  if (!_goEventRank->IsActive()) return;
  if (_goSingleNumber->IsActive())
    out.Line(Format("Today's bets: rank {0}", _sprSingleNumbers->_index));
  else if (_goDoubleNumber->IsActive())
    out.Line(Format("Today's bets: rank {0}{1}", _sprDoubleNumbers10->_index,
                    _sprDoubleNumbers1->_index));
  else
    out.Line("Today's bets: no rank");
  if (_txtRewardGold) out.Label(_txtRewardGold, "Reward: " + _txtRewardGold->text);
}

// --- at a table ---------------------------------------------------------------------------------

void Event_Table_ingame::Begin(int gameCode, int channelCode) {
  Base::OnStarted();
  // Must be set before SetRank, which finds the player's rank through GroupID.
  channelCode_ = channelCode;
  _imgEmblem->sprite = Managers::AssetBundle().GetSprite(
      "VPX_Common", LobbyHelper::GetCasinoGameChannelEmblemSpriteName(channelCode));
  _gradient->color1 = Utils::Color::GetChannelEmblemGradientRightBottomColor(gameCode);
  _gradient->color2 = Utils::Color::GetChannelEmblemGradientLeftTopColor(gameCode);
  SetRank(false);
}

std::string Event_Table_ingame::GroupID() const {
  return std::string(RankingHelper::GetGroupIDByChannelCode(channelCode_));
}

void Event_BJK_ingame::OnStarted() {
  Begin(GAME_CODE_BLACKJACK, Managers::Context().BlackjackScene()->Data.ChannelCode());
}

void Event_Bct_ingame::OnStarted() {
  const auto& table = Managers::Context().BaccaratScene()->Data;
  _line->sprite = Managers::AssetBundle().GetSprite(
      "Baccarrat",
      table.bctCustomMode != 0 ? "evt_bct_open_game_03_line_02" : "evt_bct_open_game_03_line");
  Begin(GAME_CODE_BACCARAT, static_cast<int>(table.bctRoomInfo->channelCode));
}

// The board is made at the first click and reused afterwards.
void Event_Bct_ingame::OnClick_Board() {
  if (!board_)
    board_ = Managers::AssetBundle().InstantiateFromBundle(
        "Bct_PaybackRankBoard", object->GetComponentInParent<Canvas>()->object);
  Ref<Bct_PaybackRankBoard> board = board_->GetComponent<Bct_PaybackRankBoard>();
  board->showHideScript->Show();
  board->OnButtonTab(BannerHelper::GetBannerRankingChannelCode(GroupID()));
}

// --- beside a machine ---------------------------------------------------------------------------

namespace {
constexpr std::string_view kSlotPanelIn = "Event_Slot_ingame_Start_In";
constexpr std::string_view kSlotPanelOut = "Event_Slot_ingame_Start_Out";
}  // namespace

void Event_Slot_ingame::OnStarted() {
  Base::OnStarted();
  _goRankingRoot->SetActive(false);
  _objRankIcon->SetActive(true);
  SetRank(false);
}

std::string Event_Slot_ingame::GroupID() const {
  return std::to_string(SlotGameProcess::Instance().GameID());
}

bool Event_Slot_ingame::IsRunning() const {
  return Managers::Data().Ranking().CheckRankingOpenEvent(static_cast<int>(_rankingID),
                                                          SlotGameProcess::Instance().GameID());
}

bool Event_Slot_ingame::IsPlaying(std::string_view state) const {
  return _aniShowHide->IsActive() && _aniShowHide->CurrentState().IsName(state);
}

void Event_Slot_ingame::UpdateMyRank(const RankingMyRankCommand& command) {
  // While the opening state is current, from its first advance on, the news is not shown.
  // KeepOwnRank has stored it already, so a later SetRank picks it up.
  if (IsPlaying(kSlotPanelIn) && _aniShowHide->CurrentState().normalizedTime > 0) return;
  if (IsPlaying(kSlotPanelOut)) _isShowRank = false;  // SetRank stops the routine that would say so
  SetRank(command.IsChange);
}

Routine Event_Slot_ingame::RankChange(int rank, int64_t reward) {
  // An open panel counts at once; a closed one first finishes its opening, so that no step is
  // missed. It closes 3 seconds after the count.
  if (!_isShowRank) {
    Show();
    co_await WaitForEnd(_aniShowHide);
  }
  co_await CountTo(rank);
  SetRewardInfo(reward);  // its words depend on the rank
  co_await Hide(3);
}

void Event_Slot_ingame::Show() {
  // Set before the animation starts, so a click to show the rank during it is ignored.
  _isShowRank = true;
  _goRankingRoot->SetActive(true);
  _aniShowHide->Play(kSlotPanelIn);
  _goCloseButton->SetActive(true);
}

Routine Event_Slot_ingame::Hide(float seconds) {
  co_await Seconds(seconds);
  _goCloseButton->SetActive(false);
  _aniShowHide->Play(kSlotPanelOut);
  co_await WaitForEnd(_aniShowHide);
  // Cleared only after the closing animation, so OnClickShowRank cannot reopen the panel during
  // it.
  _isShowRank = false;
}

void Event_Slot_ingame::OnClickShowRank() {
  if (_isShowRank) return;
  SetRank(false);  // it may have changed while the panel was open
  Show();
  StartRoutine(Hide(3));
}

void Event_Slot_ingame::OnClickClose() {
  if (!_isShowRank || IsPlaying(kSlotPanelOut)) return;
  // Checked before the routines stop: an unfinished count is replaced by the final rank.
  // StopAllRoutines then also ends a waiting Hide(3), which would close the panel a second time.
  if (counting_.IsRunning()) SetRank(false);
  StopAllRoutines();
  StartRoutine(Hide(0));
}

void Event_Slot_ingame::SetIconPosition(bool isPortrait) {
  _goRankingRoot->SetAnchoredPosition(isPortrait ? Vec2{85, -110} : Vec2{0, -5});
  _objRankIcon->SetAnchoredPosition(isPortrait ? Vec2{96, -100} : Vec2{10, 0});
}

}  // namespace client
