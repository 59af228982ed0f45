/*
 * Drives one seat at the table: its occupant, chips, marks of the round, badges, emoticons and
 * profile panel. SetInfo has to come first, as it stores the PlayerInfo that the money and profile
 * methods read; LeaveRoom clears IsSit but keeps that information. Index decides the layout and
 * the side of the screen, while IsMine asks the scene root whether the seat is the player's own.
 * Chip changes at the own seat also reach the table data and the board, and the account when they
 * come through SetChip.
 */
#include "tables/taisai/seats/taisai_player.h"

#include "app/base/proc_script.h"
#include "app/data/channel.h"
#include "app/data/mediator.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/word_table.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "protocol/Kavrin/CasinoFreeCharge_Ntf.h"
#include "tables/base/seat_effects.h"
#include "tables/popups/profile_choices.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/seats/panels.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(TaisaiChipSaving, SprSetter, SprSetterMembers, AniRoot, TxtTitle, TxtDesc)
FIELDS(TaisaiChipRefill, AniRoot, TxtRefillChip, TxtCount)
FIELDS(TaisaiPass, AniRoot, TxtPassCount)
FIELDS(TaisaiPlayer, ImgProfile, Members, TxtMyName, TxtMyChip, TxtOtherName, TxtOtherChip,
       MyPlayerInfo, OtherPlayerInfo, TxtGetChip, AniGetChip, TxtChipSaving, TxtAccrueChip,
       TxtProcessCount, TxtWinCount, TxtContinueWinCount, DetailInfo, LevelRoot, TxtLevel,
       ImgLevelGuage, LevelRewardTooltip, _allowedAreas, LeaveReserve, EmoticonRoot, ReadyMark,
       BossMark, WinEffect, AniJackpot, ChipSaving, TSPass, frameView, GoldSavingFullScript,
       HotTimeIcon, SprSetterThirdPassword, FxLevelUpRoot)
METHODS(TaisaiPlayer, OnClickProfile)

// --- badges -------------------------------------------------------------------------------------

void TaisaiChipSaving::ShowChipSavig(const Kavrin::GoldSavingUserData& data) {
  TxtTitle->text = LocalizeWapper::GetString("TEXT_TAICS_SAVECHIP");
  TxtDesc->text = LocalizeWapper::Format("TEXT_TAICS_POKERCHIP", SavedAmount(data));
  // The second setter counts one lower: state 2 picks entry 2 here and entry 1 there.
  SprSetter->Set(data.membersState);
  SprSetterMembers->Set(data.membersState - 1);  // hides it without a membership
  StartRoutine(CorChipSaving());
}

Routine TaisaiChipSaving::CorChipSaving() {
  PlayFromStart(AniRoot);
  co_await PlayOnce(AniRoot);
}

void TaisaiChipRefill::Show(int64_t chargeChip, std::string count) {
  // The callers play a clip on this animator next, so it has to be visible first.
  SetShown(AniRoot, true);
  TxtRefillChip->text = LocalizeWapper::Format("TEXT_TAICR_REFILLCHIP", chargeChip);
  TxtCount->text = std::move(count);
}

void TaisaiChipRefill::ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& m, int) {
  Show(m.chargeChip, Format("{0}/{1}", m.remainCount, m.totalCount));
  AniRoot->Play("TS_ChipRefill_My", 0, 0);
}

void TaisaiChipRefill::ShowChipRefill(const Kavrin::CasinoFreeCharge_Ntf& m, int playerIndex) {
  Show(m.chargeChip, "");
  // Seats 2 and 4 play the right clip, 1 and 3 the left. Index 0 gets the text but no clip from
  // here.
  if (playerIndex >= 1 && playerIndex <= 4)
    AniRoot->Play(playerIndex % 2 == 0 ? "TS_ChipRefill_Right" : "TS_ChipRefill_Left", 0, 0);
}

void TaisaiPass::ShowPass(const NonAction_Ntf& m) {
  // The new count is stored even when nothing is shown. The counts 1, 1, 2, 0, 1 play the badge
  // for the first 1, the 2 and the last 1.
  if (std::exchange(CurCount, m.curNonAction) == m.curNonAction || m.curNonAction == 0) return;
  PlayFromStart(AniRoot, "TS_ChipRefill_My");
  TxtPassCount->text = Format("{0}/{1}", m.curNonAction, m.maxNonAction);
}

// --- coming and going ---------------------------------------------------------------------------

void TaisaiPlayer::OnCreated() {
  if (GoldSavingFullScript) GoldSavingFullScript->Init(GAME_CODE_TAISAI);
}

void TaisaiPlayer::OnDestroyed() {
  // Skipped while the application shuts down, when the managers may already be gone.
  if (App::IsRunning()) Managers::Data().HotTimeEvent().StopHotTimeEvent();
}

// For a watcher there is no own player, so this is false even at seat 0. Index alone therefore
// does not tell whose seat it is.
bool TaisaiPlayer::IsMine() const { return TableRoot().GetMyPlayer() == this; }

// Removes the traces of the previous occupant before it takes over the new information. The scene
// root must already know the own player, because ShowGoldBank relies on IsMine.
void TaisaiPlayer::SetInfo(Held<EnterPlayerInfo> info) {
  object->SetActive(true);
  HideProfile();
  LeaveReserve->SetActive(false);
  SetShown(TSPass->AniRoot, false);
  Clear();
  PlayerInfo = std::move(info);
  // Has to follow Clear, which hides this mark.
  SetShown(ReadyMark, PlayerInfo->isBettingComplete);
  ShowIdentity();
  ShowGoldBank();
  IsSit = true;

  if (Index == 0) AniGetChip->object->SetLocalPosition({113, -42});
  // Seat 0 has its own spot; the others place the badge 25 towards the middle, so seat 1 gets x 25
  // and seat 2 gets x -25.
  ChipSaving->object->SetLocalPosition(Index == 0 ? Vec3(120, 76)
                                                  : Vec3(IsOnRight() ? -25 : 25, 60));
  SetShown(ChipSaving->AniRoot, false);
  EnterMove();
  SetShown(SprSetterThirdPassword, false);
}

void TaisaiPlayer::ShowIdentity() {
  const EnterPlayerInfo& info = *PlayerInfo;
  frameView->SetFrame(info.playerId, info.frameCode);
  Members->SetMembers(info.playerId, static_cast<int>(info.membersGrade));
  if (int code = info.avatarCode; code > 0)
    ImgProfile->SetAvatar(info.playerId, CurrentAvatarCode(code));

  std::string name = Utils::String::ConvertNickName(info.nickName, true);
  // The length is taken from the raw nickname and the cut from the converted one. If conversion
  // changes nothing, "Jackson" with 7 letters becomes "Jacks...", while a name of 6 stays whole.
  if (Index != 0 && text::Length(info.nickName) > 6) name = Utils::String::Left(name, 5) + "...";
  (Index == 0 ? TxtMyName : TxtOtherName)->text = name;
  // Both layouts get the amount, whichever is visible; Describe reads TxtMyChip for other seats
  // too.
  TxtMyChip->text = TxtOtherChip->text = MoneyText(info.chips);
  MyPlayerInfo->SetActive(Index == 0);
  OtherPlayerInfo->SetActive(Index != 0);
}

void TaisaiPlayer::Clear() {
  // Without this the prize of the last round would show again at the next ShowJackPotResult.
  PrizeType = TJACKPOT_TYPE_NONE;
  HideAll(AniGetChip, AniJackpot, ReadyMark, BossMark, WinEffect);
}

void TaisaiPlayer::LeaveRoom() {
  IsSit = false;
  // Lets the first pass of the next occupant count as a change in ShowPass.
  TSPass->CurCount = 0;
  LeaveMove();
}

void TaisaiPlayer::EnterMove() {
  // Also stops a leaving slide that still waits for the end of its frame, which would otherwise
  // send the new occupant out again.
  StopAllRoutines();
  // The stopped routines would have removed these.
  for (const Ref<SceneObject>& emoticon : ChildrenOf(EmoticonRoot)) emoticon->Destroy();
  if (Index != 0) StartRoutine(CorSlide(50));
}

void TaisaiPlayer::LeaveMove() {
  if (Index != 0) {
    // The object stays active beyond the edge, so IsSit, not visibility, tells whether someone
    // sits here.
    StartRoutine(CorSlide(-150));
    return;
  }
  object->SetActive(false);
  Managers::Data().HotTimeEvent().StopHotTimeEvent();
}

// To that x on the left side, mirrored on the right.
Routine TaisaiPlayer::CorSlide(float leftX) {
  co_await EndOfFrame();
  // Killed after the wait, right before the new movement, so that no older slide pulls against it.
  // A call with -150 moves seat 1 to x -150 and seat 2 to x 150.
  Tween::KillOf(object);
  Tween::LocalMoveX(object, IsOnRight() ? -leftX : leftX, 0.5).SetEase(Ease::InSine);
}

// --- money --------------------------------------------------------------------------------------

void TaisaiPlayer::SetChip(int64_t chips) {
  if (IsMine()) Mediator::SetCoin(chips);
  ShowChip(chips);
}

void TaisaiPlayer::ShowChip(int64_t chips) {
  PlayerInfo->chips = chips;
  TxtMyChip->text = TxtOtherChip->text = MoneyText(chips);
  if (!IsMine()) return;
  // Set before the board's check, so that the check meets the new amount.
  TableRoot().Data.TSMyplayerInfo->chips = chips;
  Board().CheckDisableSelectChip();
}

void TaisaiPlayer::ShowGetChip(int64_t chip) {
  PlayFromStart(AniGetChip);
  // Zero takes the colour of a gain but plays no sound below.
  TxtGetChip->color = chip < 0 ? kRed : GainColor();
  TxtGetChip->text = SignedMoneyText(chip);
  if (!IsMine()) return;
  if (chip > 0) {
    PlaySound(SND::SND_TS_WIN_GET);
    PlaySound(SND::SND_TS_WIN);
  } else if (chip < 0) {
    PlaySound(SND::SND_TS_LOSE);
  }
}

void TaisaiPlayer::ShowGoldBank() {
  // The parent is switched, so the whole display disappears at other seats and not just its
  // number.
  TxtChipSaving->object->Parent()->SetActive(IsMine());
  if (IsMine()) {
    SetMyChipSaving();
    WatchHotTime(Ref(this), GAME_CODE_TAISAI);
    CheckGoldBankFull();
  }
}

void TaisaiPlayer::CheckGoldBankFull() {
  if (GoldSavingFullScript) GoldSavingFullScript->CheckBankOverIcon(Mediator::GoldBank(), 21);
}

void TaisaiPlayer::ShowChipSaving(const Kavrin::GoldSavingUserData& data) {
  // Either the whole chips or the fraction must reach 1. A bank already at its limit shows no
  // badge, but the own bank below is updated in any case.
  const bool hasSaved = data.savingChips >= 1 || data.savingChipsFloat >= 1;
  if (hasSaved && data.currentGold < data.limitGoldBank) ChipSaving->ShowChipSavig(data);
  if (!IsMine()) return;
  // Comes before the next two calls, which read the bank back from Mediator.
  Mediator::TakeGoldBank(data);
  CheckGoldBankFull();
  SetMyChipSaving();
}

void TaisaiPlayer::SetMyChipSaving() {
  if (!IsMine()) return;
  int64_t gold = Mediator::GoldBank();
  // When GoldWithFraction gives no text, the whole amount is shown as ordinary money.
  TxtChipSaving->text =
      GoldWithFraction(gold, Mediator::GoldBankFloat(), 15).value_or(MoneyText(gold));
}

void TaisaiPlayer::OnHotTimeChange(bool isOn) { SetShown(HotTimeIcon, isOn); }

// --- marks --------------------------------------------------------------------------------------

// Only watchers see who is about to leave.
void TaisaiPlayer::SetLeaveReserve(bool isReserved) {
  LeaveReserve->SetActive(isReserved && !TableRoot().GetMyPlayer());
}

void TaisaiPlayer::SetOwnerMark(bool isOwner) { BossMark->SetActive(isOwner); }

void TaisaiPlayer::ShowJackPotResult() {
  // Relies on the order of the enumeration: the types before Minor, such as none, show nothing.
  if (PrizeType < TJACKPOT_TYPE_Minor) return;
  SetShown(AniJackpot, true);
  if (PrizeType == TJACKPOT_TYPE_Minor) AniJackpot->Play("TS_JackPop_Other_Minor");
  if (PrizeType == TJACKPOT_TYPE_Major) AniJackpot->Play("TS_JackPop_Other_Major");
  if (PrizeType == TJACKPOT_TYPE_GrandJackPot) AniJackpot->Play("TS_JackPop_Other_Grand");
}

void TaisaiPlayer::ShowEmoticon(Ref<TaisaiEmoticon> original) {
  // A routine needs an active seat to run on, and the type may have had no button.
  if (original && IsActive()) StartRoutine(CorEmoticon(original));
}

Routine TaisaiPlayer::CorEmoticon(Ref<TaisaiEmoticon> original) {
  Ref<TaisaiEmoticon> emoticon = Instantiate(original, EmoticonRoot);
  SceneObject& copy = *emoticon->object;
  copy.SetActive(true);
  copy.SetLocalScale({1, 1, 1});
  // First onto the seat in world coordinates, then moved by a local offset; the other way round
  // the offset would be lost.
  copy.SetPosition(object->Position());
  copy.SetLocalPosition(copy.LocalPosition() + Vec3(IsOnRight() ? 10 : 54, 45));
  emoticon->PlayAnimation(IsOnRight());
  co_await WaitForAnimatorEnd(emoticon->AniRoot);
  emoticon->object->Destroy();
}

// --- the profile --------------------------------------------------------------------------------

void TaisaiPlayer::OnClickProfile() {
  // This only asks for the data; the panel opens when ShowProfile is called. Clicks on an open
  // panel send no further request.
  if (IsShown(DetailInfo)) return;
  PlayClickSound();
  TaisaiProfileInRoom_Req request;
  request.playerId = PlayerInfo->playerId;
  SendToGame(request);
}

void TaisaiPlayer::ShowProfile(const MiniProfile& profile) {
  int64_t wins = profile.winCnt, rounds = wins + profile.loseCnt;
  DetailInfo->SetActive(true);
  TxtAccrueChip->text = MoneyText(profile.accrueChips);
  TxtAccrueChip->color = profile.accrueChips < 0 ? kRed : Utils::Color::StrToColor("#FFE16C");
  TxtProcessCount->text = LocalizeWapper::Format("TEXT_TAIP_PLAYCOUNT", rounds);
  // Whole percent, rounded down: 2 wins and 1 loss give 200 / 3, shown as 66%. The test also keeps
  // a player without rounds from dividing by zero.
  TxtWinCount->text = std::to_string(wins < 1 || rounds < 1 ? 0 : wins * 100 / rounds) + "%";
  TxtContinueWinCount->text = std::to_string(profile.continueWinCnt);
  LevelRoot->SetActive(IsMine());
  if (IsMine()) ShowOwnLevel(*TxtLevel, *ImgLevelGuage);
  // A profile shown again after 2 s stays until 5 s, as the first timer no longer closes it at 3
  // s.
  profileTime_.Stop();
  profileTime_ = After(3, [this] { HideProfile(); });
}

void TaisaiPlayer::HideProfile() {
  // A timer left running could close a panel that is opened later.
  profileTime_.Stop();
  DetailInfo->SetActive(false);
  SetShown(LevelRewardTooltip, false);
}

void TaisaiPlayer::OnFrame() {
  if (!IsShown(DetailInfo)) return;
  const Input& input = Input::Current();
  auto isTouched = [&](const Ref<SceneObject>& area) {
    return ScreenPointInside(*area, input.PointerPosition());
  };
  // Any touch counts as the trigger, but the place tested is the pointer's. With no allowed areas,
  // every touch closes the panel.
  if (!input.Touches().empty() && std::ranges::none_of(_allowedAreas, isTouched)) HideProfile();
}

// --- in words -----------------------------------------------------------------------------------

std::string TaisaiPlayer::MarksInWords() const {
  // Read from what is visible rather than from the data, so the words match the screen and end
  // when a mark disappears.
  std::string words;
  if (IsShown(BossMark)) words += ", owner";
  if (IsShown(ReadyMark)) words += ", ready";
  if (IsShown(LeaveReserve)) words += ", leaving";
  if (AniGetChip->IsActive()) words += ", result " + TxtGetChip->text;
  if (AniJackpot->IsActive())
    words += ", " + Say("{0} jackpot", Say(std::string(JackPotName(PrizeType))));
  // The badge's object can stay active after its clip, so the clip's progress decides: from 1 on
  // it has finished and is not mentioned.
  if (TSPass->AniRoot->IsActive() && TSPass->AniRoot->CurrentState().normalizedTime < 1)
    words += ", passed " + TSPass->TxtPassCount->text;
  if (TxtChipSaving->IsActive()) words += ", chip bank " + Text::WithoutTags(TxtChipSaving->text);
  if (ChipSaving->AniRoot->IsActive())
    words += ", " + ChipSaving->TxtTitle->text + " " + ChipSaving->TxtDesc->text;
  // ShowEmoticon puts its copies under this root and removes them at the end of their clip, so
  // those found are still playing.
  for (const Ref<TaisaiEmoticon>& shown : EmoticonRoot->GetComponentsInChildren<TaisaiEmoticon>())
    words += ", " + Say("says \"{0}\"", Say(std::string(shown->Name())));
  return words;
}

void TaisaiPlayer::Describe(Description& out) {
  out.HideChildren();
  // An empty seat has its children hidden and adds nothing, although its old texts are still
  // filled.
  if (!IsSit) return;
  const std::string& nickname = (Index == 0 ? TxtMyName : TxtOtherName)->text;
  // The nickname follows the layout of the seat and "You" follows ownership, so a watcher hears
  // the real name at seat 0.
  std::string name = IsMine() ? "You" : nickname;
  out.Label(GetComponent<Button>(), name + ": " + TxtMyChip->text + MarksInWords(), name);
  DescribeLevelUp(FxLevelUpRoot, out);
  if (!IsShown(DetailInfo)) return;
  out.Line(Say("Profile of {0}: {1}, won {2}, {3} in a row, total {4}", nickname,
               TxtProcessCount->text, TxtWinCount->text, TxtContinueWinCount->text,
               TxtAccrueChip->text));
  if (IsShown(LevelRoot)) out.Add(TxtLevel->text);
}

}  // namespace client::taisai
