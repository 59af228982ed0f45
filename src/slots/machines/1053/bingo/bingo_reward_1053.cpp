/*
 * Pays the complete lines of a bingo cell by cell into the sum on a panel. RewardStart stores the
 * result, builds one record for each cell of each line and opens the panel; Reward then walks the
 * records in order of the line index. What has been paid or played is kept in the records, so
 * Reward can stop at a mini game and a later call finds its place again. On entering,
 * SkipPaidCells recovers that state from the boards of the server. A cell on two lines has two
 * records and pays in both.
 */
#include "slots/machines/1053/bingo/bingo_reward_1053.h"

#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1053/bingo/bingo_feature_1053.h"
#include "slots/machines/1053/bingo/wheel_feature_1053.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/views/displays_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"
#include "slots/machines/1053/views/trail_manager_1053.h"

namespace slots::s1053 {

// --- the panel

FIELDS(BingoRewardPanel1053, coinTextArray, coinDuration, target, animator)
METHODS(BingoRewardPanel1053, CloseAsync, Unactive)

void BingoRewardPanel1053::OnCreated() {
  if (!animator) animator = GetComponent<Animator>();
  SetCoins(0);
}

// A sum of 0 shows as an empty text, not as a zero, and is set without a duration. The clearing
// has to follow SetNumber.
void BingoRewardPanel1053::SetCoins(int64_t sum) {
  coins = sum;
  for (const Ref<TextMesh>& text : coinTextArray) {
    SetNumber(text, coins, {}, coins == 0 ? 0 : coinDuration);
    if (coins == 0) text->text.clear();
  }
}

// On entering, the sum is only restored, so there is no hit effect.
void BingoRewardPanel1053::AddCoins(int64_t added, bool isEnter) {
  if (!isEnter) HitEffect();
  SetCoins(coins + added);
}

void BingoRewardPanel1053::Close(Ref<BingoReward1053> reward) {
  // CloseAsync dereferences this, so Close has to come before it.
  reward_ = reward;
  SetTrigger(animator, "Close");
}
void BingoRewardPanel1053::CloseAsync() { reward_->isRewardPanelClose = true; }
void BingoRewardPanel1053::Unactive() {
  // AddCoins builds on the old sum, so without this the next bingo would start with the coins of
  // this one.
  SetCoins(0);
  object->SetActive(false);
}

void BingoRewardPanel1053::Describe(Description& out) {
  out.HideChildren();
  out.Line("Bingo win: " + StringUtils::ToComma(coins));
}

// --- the records

BingoReward1053::RewardInfo::RewardInfo(Ref<Cell1053> lineCell, int64_t wheelResult,
                                        int64_t lineBet)
    : cell(lineCell), cellType(cell->CurrentType()) {
  // The types are flags that can come together: a jackpot or mini game cell may also carry coins,
  // which are kept beside its feature.
  if (Has(cellType, CellType::DirectPay)) coins = cell->GetCoins();
  if (cellType == CellType::Wheel) {
    isWheel = true;
    stopWheelCondition = wheelResult;
    lingBet = lineBet;
    // The result of the wheel is either the id of a jackpot or an amount. A result of 5000 that
    // names no grade becomes 5000 coins, while a jackpot is left to be paid by grade.
    jackpotGrade = JackpotGradeOf(wheelResult);
    if (jackpotGrade < 0) coins = wheelResult;
  } else if (Has(cellType, CellType::MiniGame)) {
    isMiniGame = true;
  } else if (Has(cellType, CellType::Jackpot)) {
    isJackpot = true;
    jackpotGrade = cell->GetJackpotGrade();
  }
}

std::string BingoReward1053::RewardInfo::ToString() const {
  auto [row, column] = cell->coordinate();
  return Format("[{0}, {1}] CellType : {2}, isJackpot : {3}, coins : {4}, jackpotGrade : {5}", row,
                column, cellType, isJackpot, coins, jackpotGrade);
}

FIELDS(BingoReward1053, trailManager, popupManager, extraManager, slotMachine, wheelFeature,
       rewardPanel, jackpotHUD, sfxOpenRewardPanel, sfxCloseRewardPanel, sfxJackpotBell,
       sfxWheelHit, sfxMiniGameIntroArray, rewardPanelDelayTime, rewardCellDelayTime,
       openCloseFeatureDelayTime, openCloseWheelFeatureDelayTime)

// Each line through the centre takes the next result of the wheel.
void BingoReward1053::InitializeRewardInfo(const BoardCells& board) {
  Clear();
  const auto& wheelResults = extraManager->extra.wheelResultSymbolIDs;
  int wheels = 0;
  for (const auto& [index, mask] : bingoResult_.matchedBingoBoardInfo)
    for (const Ref<Cell1053>& cell : CellsIn(board, mask))
      rewardInfo_[index].emplace_back(cell, cell->IsWheel() ? ItemAt(wheelResults, wheels++) : 0,
                                      bingoResult_.lineBet);
}

// The first cell of a grade has won what the jackpot had grown to, the others its starting value.
int64_t BingoReward1053::PaidJackpot(int grade, std::set<int>& gradesSeen) const {
  // The insertion both tests and records the grade, so callers have to pass one set through a
  // whole walk, in the order of payment.
  if (!gradesSeen.insert(grade).second) return bingoResult_.GetJackpotCoins(grade);
  return ItemAt(extraManager->extra.progressiveJackpotCoinsArray, grade);
}

// Returns what they have paid.
int64_t BingoReward1053::SkipPaidCells() {
  const Extra& extra = extraManager->extra;
  std::set<int> gradesSeen;
  int64_t coins = 0;
  // This walk has the same order as Reward. If it meets no open mini game, every record ends as
  // paid and the full sum is returned.
  for (auto& [index, line] : rewardInfo_)
    for (RewardInfo& record : line) {
      auto holdsMiniGame = [&](const Extra::Board& ids) {
        return BingoFeature1053::IsMiniGameSymbol(ItemAt(ids, record.cell->cellIndex));
      };
      // A mini game that stands on both boards is not paid yet. It is marked as played, so that
      // Reward goes straight to its win without the intro, and the records after it stay unpaid.
      if (holdsMiniGame(extra.standardRewardBingoBoard) &&
          holdsMiniGame(extra.randomBingoSymbolID)) {
        record.isPlayedMiniGame = true;
        RestoreUnpaidJackpots(gradesSeen);
        return coins;
      }
      record.isReward = true;
      coins += record.coins;
      if (record.jackpotGrade >= 0) coins += PaidJackpot(record.jackpotGrade, gradesSeen);
    }
  return coins;
}

// After entering, the result has only the values with which the jackpots have begun anew.
void BingoReward1053::RestoreUnpaidJackpots(const std::set<int>& paidGrades) {
  for (int grade = 0; int64_t won : extraManager->extra.progressiveJackpotCoinsArray) {
    // With grade 1 paid and won amounts of 0, 500 and 9000, only grade 2 is set, to 9000. Grade 0
    // has won nothing, and grade 1 keeps its new starting value for later cells.
    if (won > 0 && !paidGrades.contains(grade)) bingoResult_.SetJackpotPayInfo(grade, won);
    ++grade;
  }
}

Routine BingoReward1053::RewardStart(BoardCells board, BingoResult result, bool isEnter) {
  // The order matters: the records are built from the stored result, and SkipPaidCells needs the
  // records.
  bingoResult_ = std::move(result);
  InitializeRewardInfo(board);
  co_await OpenRewardPanel(isEnter, isEnter ? SkipPaidCells() : 0);
}

Routine BingoReward1053::OpenRewardPanel(bool isEnter, int64_t coins) {
  rewardPanel->object->SetActive(true);
  if (isEnter) {
    rewardPanel->AddCoins(coins, true);
    co_await NextFrame();
  } else {
    Play(sfxOpenRewardPanel);
    co_await Seconds(rewardPanelDelayTime);
  }
}

void BingoReward1053::CloseRewardPannel() {
  Play(sfxCloseRewardPanel);
  rewardPanel->Close(this);
}

// --- paying

Routine BingoReward1053::Reward() {
  LogDebug("[Bingo Reward] Count : {0}", rewardInfo_.size());
  // Each call walks from the first line again, so the set starts empty and fills up from the
  // records that are already paid.
  std::set<int> gradesSeen;
  for (auto& [index, line] : rewardInfo_) {
    // A line that has not begun may share cells with an earlier one, whose payment has changed
    // their symbols. A line that was interrupted is left as it stands.
    if (!line.front().isReward) RestoreLine(line);
    // False means that a mini game has to be played first. The remaining lines wait for the next
    // call.
    if (!co_await PlayRewardInfos(&line, &gradesSeen)) co_return;
  }
}

void BingoReward1053::RestoreLine(const Line& line) {
  for (const RewardInfo& record : line) {
    record.cell->Bingo();
    if (record.isJackpot || record.isMiniGame || record.isWheel) record.cell->LoadBingoSymbolInfo();
  }
}

Task<bool> BingoReward1053::PlayRewardInfos(Line* line, std::set<int>* gradesSeen) {
  for (RewardInfo& record : *line) {
    if (record.isReward) {
      // This runs for a jackpot from the wheel too. Its amount is not shown here, but its grade
      // has to enter the set, or a later cell would be taken for the first.
      int64_t jackpot = record.jackpotGrade < 0 ? 0 : PaidJackpot(record.jackpotGrade, *gradesSeen);
      if (record.isJackpot)
        record.cell->UpdateBingoSymbol(
            CreateType::Normal, {.isForceDirectPay = true, .targetCoins = jackpot + record.coins});
      record.cell->Idle();
    } else if (record.isMiniGame && !record.isPlayedMiniGame) {
      // Mini games count from 1, so winMiniGame 1 picks sound 0.
      Play(ItemAt(sfxMiniGameIntroArray, int64_t{extraManager->extra.winMiniGame} - 1));
      record.cell->IntroFeature();
      co_await Seconds(openCloseFeatureDelayTime);
      // Set before the return, so that the next call takes the branch below and pays the win.
      record.isPlayedMiniGame = true;
      co_return false;
    } else {
      co_await PlayRewardInfo(&record);
    }
  }
  co_return true;
}

Routine BingoReward1053::PlayRewardInfo(RewardInfo* record) {
  LogDebug(record->ToString());
  Ref<Cell1053> cell = record->cell;
  // The symbol is saved before the feature changes it; RestoreLine loads it again for a later line
  // through this cell.
  cell->SaveBingoSymbolInfo();
  int64_t coins = record->coins;
  if (record->isJackpot || record->isWheel || record->isMiniGame) {
    // The feature returns only what it adds to the coins of the record. A jackpot of 10000 on a
    // cell with 300 coins makes 10300.
    coins += co_await (record->isJackpot ? PlayJackpot(*record)
                       : record->isWheel ? PlayWheel(*record)
                                         : PlayMiniGameWin(*record));
    co_await Seconds(openCloseFeatureDelayTime);
  }
  cell->Reward();
  co_await trailManager->RewardTrail(cell->Position(), rewardPanel->GetTrailTargetPosition());
  rewardPanel->AddCoins(coins, false);
  record->isReward = true;
  co_await Seconds(rewardCellDelayTime);
}

// A later cell of the same grade pays the value with which the jackpot begins anew.
Task<int64_t> BingoReward1053::ShowJackpot(RewardInfo record) {
  int grade = record.jackpotGrade;
  Play(sfxJackpotBell);
  jackpotHUD->Hit(grade);
  record.cell->IntroFeature();
  co_await Seconds(openCloseFeatureDelayTime);
  // The pay is read before the reset below overwrites it. If a grade stands at 90000 and begins
  // anew at 10000, the first cell gets 90000 and the next one 10000.
  int64_t pay = bingoResult_.GetJackpotCoins(grade);
  co_await popupManager->OpenJackpotPopup(grade, pay);
  const std::vector<int64_t>& anew = slotMachine->Info->GetSuggestFinalJackpotCoins();
  if (grade >= 0 && grade < std::ssize(anew)) {
    jackpotHUD->ResetJackpotUnit(anew[grade], grade);
    bingoResult_.SetJackpotPayInfo(grade, anew[grade]);
  }
  co_return pay;
}

Task<int64_t> BingoReward1053::PlayJackpot(RewardInfo record) {
  int64_t pay = co_await ShowJackpot(record);
  // The cell shows both amounts together, but only the jackpot is returned, since PlayRewardInfo
  // already counts the coins of the record.
  record.cell->UpdateBingoSymbol(CreateType::Normal,
                                 {.isForceDirectPay = true, .targetCoins = record.coins + pay});
  record.cell->OutroFeature();
  co_return pay;
}

Task<int64_t> BingoReward1053::PlayWheel(RewardInfo record) {
  Ref<Cell1053> cell = record.cell;
  Play(sfxWheelHit);
  cell->IntroFeature();
  co_await Seconds(openCloseWheelFeatureDelayTime);
  co_await wheelFeature->StartWheel(record.stopWheelCondition, record.lingBet);
  cell->OutroFeature();
  int64_t pay = 0;
  // A jackpot on the wheel first turns the cell into the badge of that grade, on which ShowJackpot
  // plays a second intro. That is why there is a second outro.
  if (record.jackpotGrade >= 0) {
    auto badge = static_cast<BingoSymbolType>(record.jackpotGrade + JACKPOT_SYMBOL_INDEX_BALANCE);
    cell->UpdateBingoSymbol(CreateType::None, {.type = badge});
    pay = co_await ShowJackpot(record);
    cell->OutroFeature();
  }
  cell->UpdateBingoSymbol(CreateType::None, {.addCoins = record.coins + pay});
  cell->PlusCoins();
  co_return pay;
}

Task<int64_t> BingoReward1053::PlayMiniGameWin(RewardInfo record) {
  co_await Seconds(openCloseFeatureDelayTime);
  // The win is read now and not from the record, which may have been built before the mini game
  // was played.
  int64_t win = extraManager->extra.winMiniGameCoins;
  record.cell->UpdateBingoSymbol(CreateType::None, {.addCoins = win});
  record.cell->OutroFeature();
  co_return win;
}

}  // namespace slots::s1053
