/*
 * Drives the boards for side bets and for all players winning, and the effects for great wins. The
 * two side-bet boards work alike: a single Mark resets every entry and then lights at most one.
 * The seat board keeps one icon for each player and lets the icons of leavers finish their clip,
 * which OnFrame checks through HideLeavers. The effect classes hold no state of their own and
 * simply start clips when called.
 */
#include "tables/blackjack/views/notice_boards.h"

#include "tables/blackjack/common.h"

namespace client {

using namespace blackjack;

FIELDS(Notice21Plus3, Ani21Plus3, AniGetStraightFlush, AniGetTreeOfKind, AniGetStraight,
       AniGetFlush, AniGetPairFlush, NotYetStraightFlush, NotYetTreeOfKind, NotYetStraight,
       NotYetFlush, NotYetPairFlush, DoneStraightFlush, DoneTreeOfKind, DoneStraight, DoneFlush,
       DonePairFlush)
FIELDS(NoticePerfectPair, AniPerfectPair, AniGetPP, AniGetCP, AniGetMP, DonePP, DoneCP, DoneMP)
FIELDS(NoticeAllPlayerWin, IconAniArr, AllWinWaitAni, AllWinAni, TxtRatio)
FIELDS(AllPlayerWinEffectContoller, Ani, TxtTitle, TxtRatio1, TxtRatio2)
FIELDS(MaxWinEffectManager, MaxWinAniRoot, MoveCoinObjArr)

namespace {
// Shared by the 21+3 and the perfect pair boards.
constexpr std::string_view kHandMade = "Notice_23Plus1_Get";
constexpr std::string_view kPlayerIn = "Notice_AllPlayersWin_player_In";
}  // namespace

// --- side bets ----------------------------------------------------------------------------------

void Notice21Plus3::Init() {
  DoneGetObjAllOff();
  Ani21Plus3->Play("Notice_23Plus1_Notyet", 0, 0);
}

void Notice21Plus3::ShowJokbo(bj::EBlackJack21Plus3Jokbo jokbo) {
  // With no hand made the board is left as it is, not reset.
  if (jokbo == bj::EBlackJack21Plus3Jokbo::EBlackJack21Plus3Jokbo_None) return;
  Mark(static_cast<int>(jokbo));
  Ani21Plus3->Play("Notice_23Plus1_Able", 0, 0);
}

void Notice21Plus3::Mark(int jokbo) {
  struct Row {
    Ref<Animator> get;
    Ref<SceneObject> notYet, done;
  };
  // The order must follow the numbers of the enum, starting at 1: a jokbo of 3 lights the third
  // row, the straight. A 0 matches no row, so Mark(0) puts all of them back to "not yet".
  const Row rows[] = {{AniGetStraightFlush, NotYetStraightFlush, DoneStraightFlush},
                      {AniGetTreeOfKind, NotYetTreeOfKind, DoneTreeOfKind},
                      {AniGetStraight, NotYetStraight, DoneStraight},
                      {AniGetFlush, NotYetFlush, DoneFlush},
                      {AniGetPairFlush, NotYetPairFlush, DonePairFlush}};
  for (int number = 1; const Row& row : rows) {
    bool isMade = number++ == jokbo;
    HideAll(row.get);
    if (isMade) PlayFromStart(row.get, kHandMade);
    SetShown(row.notYet, !isMade);
    SetShown(row.done, isMade);
  }
}

void NoticePerfectPair::Mark(std::string_view boardState, Ref<Animator> get,
                             Ref<SceneObject> done) {
  // Clearing all six first lets a new result replace an old one. Init passes no animator and no
  // object, so afterwards every mark stays hidden.
  HideAll(AniGetPP, AniGetCP, AniGetMP, DonePP, DoneCP, DoneMP);
  AniPerfectPair->Play(boardState, 0, 0);
  PlayFromStart(get, kHandMade);
  ShowAll(done);
}

// --- seats --------------------------------------------------------------------------------------

void NoticeAllPlayerWin::Init(int playerCount) {
  CurPlayerCount = playerCount;
  OffList.clear();
  for (const auto& icon : IconAniArr) HideAll(icon);
  for (int i = 0; i < playerCount; ++i) PlayFromStart(ItemAt(IconAniArr, i), kPlayerIn);
  PlayFromStart(AllWinWaitAni, "Notice_AllPlayersWin_WaitPlayer");
  HideAll(AllWinAni);
}

void NoticeAllPlayerWin::SetPlayerCount(int playerCount) {
  // The same count is skipped only while the waiting animation shows. PlayAllWin hides that
  // animation, so the next call rebuilds the board even if nobody came or left.
  if (playerCount == CurPlayerCount && IsShown(AllWinWaitAni)) return;
  HideAll(AllWinAni);
  PrevPlayerCount = std::exchange(CurPlayerCount, playerCount);
  OffList.clear();
  // With 3 players, icons 0 to 2 stay or play their entry, and those from index 3 on are listed to
  // leave. Icons already shown are not restarted.
  for (int i = 0; const auto& icon : IconAniArr)
    if (i++ >= playerCount)
      OffList.push_back(icon);
    else if (!IsShown(icon))
      PlayFromStart(icon, kPlayerIn);
  HideLeavers();
  // Only a full table waits for a common win; below that the board waits for players.
  PlayFromStart(AllWinWaitAni, playerCount < BlackjackData::kSeats
                                   ? "Notice_AllPlayersWin_WaitPlayer"
                                   : "Notice_AllPlayersWin_WaitAllWin");
}

void NoticeAllPlayerWin::HideLeavers() {
  std::erase_if(OffList, [](const Ref<Animator>& icon) {
    // A normalizedTime above 1 means the clip has played through once. An icon that entered long
    // ago therefore goes at once, while one still entering is kept for a later frame.
    if (icon->CurrentState().normalizedTime > 1) HideAll(icon);
    return !IsShown(icon);
  });
}

void NoticeAllPlayerWin::PlayAllWin(int /*winCount*/) {
  TxtRatio->text = LocalizeWapper::GetString("TEXT_NAPW_ALLWIN");
  HideAll(AllWinWaitAni);
  PlayFromStart(AllWinAni, "Notice_AllPlayersWin_WinningStreak");
  for (const auto& icon : IconAniArr) PlayFromStart(icon, kPlayerIn);
}

// --- great wins ---------------------------------------------------------------------------------

void AllPlayerWinEffectContoller::PlayEffect(int continueWinCount) {
  object->SetActive(true);
  TxtTitle->text = LocalizeWapper::Format("TEXT_EFT_BJ_EVERYBODYWIN_NEW_005", continueWinCount);
  // A count of 1 plays the single-win clip, and 2 or more the streak clip with a text such as
  // "3!". At 0 or below only the title is set.
  if (continueWinCount == 1) PlayFromStart(Ani, "Eft_Bj_Everybodywin_renew");
  if (continueWinCount < 2) return;
  PlayFromStart(Ani, "Eft_Bj_Everybodywincontinu_renew");
  TxtRatio1->text = TxtRatio2->text = std::to_string(continueWinCount) + "!";
}

void MaxWinEffectManager::OnStarted() { HideAll(MaxWinAniRoot); }

void MaxWinEffectManager::PlayEffect(std::span<const int> seats) {
  PlayFromStart(MaxWinAniRoot, "Eft_Bj_MaxWin");
  // Coins of an earlier win must go first, since only the given seats are shown again. A seat
  // number is used directly as the index.
  for (const auto& coins : MoveCoinObjArr) HideAll(coins);
  for (int seat : seats) ShowAll(ItemAt(MoveCoinObjArr, seat));
}

}  // namespace client
