/*
 * Draws the pots as chips and side-pot labels, and sends them to the winners at the result.
 * SetBettingPot takes over the caller's list, redraws the main pile only if its amount has
 * changed, and then lays out the side pots. The redraw starts with Clear, which wipes the side
 * pots too, so the main pot has to come first. CorShowWinResult works on what is then on the
 * table: it flies copies of the main pile, and after them the side piles.
 */
#include "tables/holdem/table/holdem_pot_manager.h"

#include "app/screen.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/table/holdem_table_views.h"

namespace client {

using namespace holdem;

FIELDS(HoldemPotManager, AniMainPotCase, MainPotFx, ChipRoot, PotPositionList, TxtTotalPotChip,
       AniSidePot, SidePotArr, MySidePotFxArr, BigSideNumArr, TxtSideChipArr, SidePotBG,
       SidePotOpenBtn, SidePotCloseBtn, BigSidePot, TxtBigSideChip, SideChipRootArr)
METHODS(HoldemPotManager, OnClickSideInfoOpen, OnClickSideInfoClose)

namespace {

constexpr int kChipsInColumn = 10, kMostPotChips = 100;
constexpr int kCollapsedSidePots = 4;

bool IsMyPot(const Holdem::PotInfo& pot) {
  return std::ranges::any_of(pot.potInPlayerId, [](auto& id) { return MySeat().Holds(id); });
}

// Remembers the state last played, so drawing the same pots again does not restart the animation.
// Clear empties the remembered names, which lets the next draw play in any case.
void PlayIfChanged(const Ref<Animator>& animator, std::string& last, const std::string& state) {
  if (std::exchange(last, state) != state) animator->Play(state);
}

// Without a winner or a pile nothing is touched and the result is false. The scale goes back to 1
// first because an earlier flight leaves the pile at 0.3.
bool FlyToWinner(const Ref<SceneObject>& pile, const Holdem::PotResultChipInfo& pot,
                 double seconds) {
  Ref<HoldemPlayer> winner = Manager().FindWinner(pot);
  if (!winner || !pile) return false;
  pile->SetActive(true);
  pile->SetLocalScale({1, 1, 1});
  Tween::Move(pile, winner->GetWinChipTrans->Position(), seconds);
  Tween::Scale(pile, 0.3f, seconds);
  return true;
}

}  // namespace

std::string HoldemPotManager::GetSidePotMoneyString(int64_t chip) {
  return Utils::Money::GetShortMoneyMark(chip);
}

void HoldemPotManager::ReturnChips() {
  for (const Ref<HoldemChip>& chip : std::exchange(TotalChipList, {})) Manager().DeallocChip(chip);
}

void HoldemPotManager::DestroyCopies() {
  for (const Ref<SceneObject>& copy : std::exchange(WinChipRootList, {})) copy->Destroy();
}

void HoldemPotManager::Clear() {
  ReturnChips();
  DestroyCopies();
  HideAll(SidePotArr, MySidePotFxArr, SideChipRootArr);
  // A side pile stays where its last flight took it, so it is put back to its origin for the next
  // one.
  for (const Ref<SceneObject>& pile : SideChipRootArr) pile->SetLocalPosition({});
  SidePotsInfo.clear();
  TxtTotalPotChip->text = MainPotAniName = SidePotAniName = "";
  ChipRoot->SetLocalPosition({});
  HideAll(MainPotFx, BigSidePot, AniSidePot, SidePotBG, SidePotOpenBtn, SidePotCloseBtn);
  AniMainPotCase->Play("HD_MainPot_Idle");
  // With 0 here, the next main pot above zero counts as changed and its chips are drawn.
  CurMainPotChip = 0;
}

// --- drawing ------------------------------------------------------------------------------------

void HoldemPotManager::SetMainPotText(const Pots& potsInfo) {
  if (potsInfo.empty()) return;
  std::string amount = MoneyText(potsInfo.front().potChips);
  // The new text is stored and compared in one step; an unchanged amount ends here without a
  // flash. CurMainPotChip is left alone, so SetBettingPot still sees that the chips are out of
  // date.
  if (std::exchange(TxtTotalPotChip->text, amount) == amount) return;
  HideAll(MainPotFx);  // restarts the flash
  SetShown(MainPotFx, true);
}

void HoldemPotManager::SetBettingPot(Pots& potsInfo) {
  Pots pots = std::exchange(potsInfo, {});
  if (pots.empty()) return;
  int64_t mainPot = pots.front().potChips;
  if (mainPot != CurMainPotChip) DrawMainPot(mainPot);
  // What remains are the side pots alone, and DrawSidePots is called only if there is at least
  // one.
  pots.erase(pots.begin());
  if (!pots.empty()) DrawSidePots(mainPot, std::move(pots));
}

void HoldemPotManager::DrawMainPot(int64_t amount) {
  Clear();
  CurMainPotChip = amount;
  TxtTotalPotChip->text = MoneyText(amount);
  for (int64_t value : SmallestChipsOf(amount, Manager().ChipUnitList, kMostPotChips)) {
    // The chips drawn so far give the place of the next: with 22 in the list, the 23rd goes to
    // column 2, level 2, which is 8 up and appears after 0.04 s. The limit of 100 chips fills ten
    // columns of ten and no more.
    auto [column, level] = std::div(static_cast<int>(TotalChipList.size()), kChipsInColumn);
    Ref<HoldemChip> chip = TotalChipList.emplace_back(Manager().AllocChip());
    PlaceUnder(*chip->object, ItemAt(PotPositionList, column), {0, static_cast<float>(4 * level)});
    chip->SetChip(value, HoldemChip::ChipAniType::MainPot, level * 0.02);
  }
  SetShown(MainPotFx, true);
}

void HoldemPotManager::DrawSidePots(int64_t mainPot, Pots sidePots) {
  SidePotsInfo = std::move(sidePots);
  // A pair compares its flag first, so the player's own pots lead whatever their size. Own 300
  // with others of 500 and 900 becomes 300, 900, 500; equal pots keep the server's order.
  std::ranges::stable_sort(SidePotsInfo, std::greater(), [](const Holdem::PotInfo& pot) {
    return std::pair(IsMyPot(pot), pot.potChips);
  });
  for (int i = 0; i < std::ssize(SidePotsInfo); ++i)
    if (IsMyPot(SidePotsInfo[i])) {
      SetShown(ItemAt(MySidePotFxArr, i), true);
      MySeat().SetSidePotIcon(i);
    }

  // The biggest need not be the first, as own pots lead: in 300, 900, 500 it is at index 1, and
  // that number is shown beside the amount if the main pot is below 900. An equal main pot does
  // not count as exceeded.
  auto biggest = std::ranges::max_element(SidePotsInfo, {}, &Holdem::PotInfo::potChips);
  bool exceedsMainPot = biggest->potChips > mainPot;
  PlayIfChanged(AniMainPotCase, MainPotAniName,
                exceedsMainPot ? "HD_MainPot_SidePot2" : "HD_MainPot_SidePot1");
  if (exceedsMainPot) {
    SetShown(BigSidePot, true);
    ShowOnly(BigSideNumArr, static_cast<int>(biggest - SidePotsInfo.begin()));
    TxtBigSideChip->text = MoneyText(biggest->potChips);
  }

  SetShown(AniSidePot, true);
  PlayIfChanged(AniSidePot, SidePotAniName, Format("HD_SidePot_Case_{0}_In", SidePotsInfo.size()));
  ShowSidePotEntries();
  if (std::ssize(SidePotsInfo) > kCollapsedSidePots) SetShown(SidePotOpenBtn, true);
}

void HoldemPotManager::ShowSidePotEntries() {
  HideAll(SidePotArr);
  for (int i = 0; const Holdem::PotInfo& pot : SidePotsInfo) {
    // The visible close button serves as the flag for the expanded list; without it only the first
    // four entries show.
    SetShown(ItemAt(SidePotArr, i), i < kCollapsedSidePots || IsShown(SidePotCloseBtn));
    WriteText(ItemAt(TxtSideChipArr, i), GetSidePotMoneyString(pot.potChips));
    ++i;
  }
}

// The buttons are switched before the entries are drawn, because ShowSidePotEntries reads the
// state of the close button.
void HoldemPotManager::ExpandSidePots(bool isExpanded) {
  SetShown(SidePotOpenBtn, !isExpanded);
  SetShown(SidePotCloseBtn, isExpanded);
  SetShown(SidePotBG, isExpanded);
  ShowSidePotEntries();
}

// --- paying out ---------------------------------------------------------------------------------

Routine HoldemPotManager::CorShowWinResult(Msg<Holdem::HoldemGameResult_Ntf> m) {
  CopyMainPot(*m);
  co_await Seconds(0.2);
  ShowWinners(*m);
  co_await Seconds(0.2);
  FlyMainPot(*m);
  // This wait matches the 0.7 s flight, so the copies are destroyed only when they have arrived.
  co_await Seconds(0.7);

  MySeat().ShowGetChipFx();
  DestroyCopies();
  bool hasSidePots = FlySidePots(*m);
  for (const Holdem::ResultUserChipInfo& user : m->resultUserChips)
    if (Ref<HoldemPlayer> seat = Manager().FindPlayer(user.playerId)) {
      seat->PlayerInfo->chips = user.chips;
      seat->SetMyChip();
    }
  co_await Seconds(1);
  if (hasSidePots) {
    MySeat().ShowGetChipFx();
    HideAll(SideChipRootArr);
    co_await Seconds(1);
  }
  TableRoot().ShowChipSaving();
  co_await Seconds(0.5);
}

void HoldemPotManager::CopyMainPot(const Holdem::HoldemGameResult_Ntf& m) {
  for (const Ref<HoldemChip>& chip : TotalChipList) chip->AniRoot->SetEnabled(false);
  // The columns share a parent, so cloning it copies the whole pile. A main pot split between two
  // winners has two entries and gets two copies.
  Ref<SceneObject> columns = PotPositionList.at(0)->Parent();
  for (const Holdem::PotResultChipInfo& pot : m.resultPots)
    if (pot.potIndex == HoldemGameManager::kMainPotIndex)
      PlaceUnder(*WinChipRootList.emplace_back(Instantiate(columns, columns->Parent())), nullptr);
  // The chips may go back to the pool only after the cloning, which needs them in the columns.
  ReturnChips();
}

void HoldemPotManager::ShowWinners(const Holdem::HoldemGameResult_Ntf& m) {
  HideAll(Manager().AniWaitingGame);
  for (const Ref<HoldemPlayer>& seat : Manager().PlayerList)
    if (seat->MainWinChip > 0 || seat->SideWinChip > 0) {
      // NoteWinnings has to have filled both sums before this. More than one copy means that the
      // main pot is shared, so CopyMainPot must have run as well.
      seat->ShowWinFx(seat->MainWinChip + seat->SideWinChip,
                      seat->MainWinChip > 0 && WinChipRootList.size() > 1);
      seat->SetLossMoneyLimit(false);
    }
  // A bigger hand has had this sound with its effect.
  if (!m.resultPots.empty() && m.resultPots.front().jokbo <= THOLDEM_THREE_OF_A_KIND)
    PlaySound(SND_HD_Winner);
}

void HoldemPotManager::FlyMainPot(const Holdem::HoldemGameResult_Ntf& m) {
  // Counts main-pot entries in the order in which CopyMainPot made the copies. It advances even if
  // a winner is not found, which keeps later copies with their own entries.
  int copy = 0;
  for (const Holdem::PotResultChipInfo& pot : m.resultPots)
    if (pot.potIndex == HoldemGameManager::kMainPotIndex)
      FlyToWinner(ItemAt(WinChipRootList, copy++), pot, 0.7);
}

// Piles are chosen by the server's pot index, not by the sorted SidePotsInfo: index 2 takes pile
// 0, index 3 pile 1.
bool HoldemPotManager::FlySidePots(const Holdem::HoldemGameResult_Ntf& m) {
  bool hasFlown = false;
  for (const Holdem::PotResultChipInfo& pot : m.resultPots)
    if (pot.potIndex > HoldemGameManager::kMainPotIndex)
      hasFlown |= FlyToWinner(ItemAt(SideChipRootArr, pot.potIndex - 2), pot, 1);
  return hasFlown;
}

void HoldemPotManager::Describe(Description& out) {
  out.HideChildren();
  // An empty total is the sign that no pot is drawn, as Clear leaves it. Collapsed side pots are
  // left out below, since only visible entries are described.
  if (TxtTotalPotChip->text.empty()) return;
  out.Line("Pot " + TxtTotalPotChip->text);
  for (int i = 0; i < std::ssize(SidePotsInfo); ++i)
    if (IsShown(ItemAt(SidePotArr, i)))
      out.Add(Format("side pot {0}{1}", ItemAt(TxtSideChipArr, i)->text,
                     IsShown(ItemAt(MySidePotFxArr, i)) ? " (with you)" : ""));
  out.Label(SidePotOpenBtn->GetComponent<Button>(), "More side pots");
  out.Label(SidePotCloseBtn->GetComponent<Button>(), "Fewer side pots");
}

}  // namespace client
