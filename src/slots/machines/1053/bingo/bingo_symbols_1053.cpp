/*
 * Keeps and draws the mark of a board cell in one of three forms: coins and jackpots, a mini game,
 * or the wheel. The first two let the base class merge an update into `info` and then choose their
 * objects and texts from the result, so that step has to come first. The wheel overwrites `info`
 * itself. Removal empties `info` except for the animation state.
 */
#include "slots/machines/1053/bingo/bingo_symbols_1053.h"

#include "engine/ui/text_mesh.h"

namespace slots::s1053 {

FIELDS(BingoSymbol1053, animator, whiteTextMeshArr, redTextMeshArr, setTextDurationTime)

void BingoSymbol1053::UpdateSymbol(CreateType createType, const UpdateInfo& update, bool isExtra) {
  Show(createType, isExtra);
  if (update.type != BingoSymbolType::None) info.type = update.type;
  // A target from 1 on wins over addCoins: a symbol with 500 coins ends at 700 after addCoins 200,
  // but at 200 after targetCoins 200.
  info.coins = update.targetCoins >= 1 ? update.targetCoins : info.coins + update.addCoins;
  if (update.isForceDirectPay) info.type = BingoSymbolType::None;
}

// With CreateType::None the trigger follows the recorded state, which is therefore reset only
// after the choice.
void BingoSymbol1053::Show(CreateType createType, bool isExtra) {
  object->SetActive(true);
  if (isExtra || createType == CreateType::Strong)
    SetTrigger(animator, "StrongShow");
  else if (createType == CreateType::Normal)
    SetTrigger(animator, "Show");
  else
    SetTrigger(animator, info.bingoSymbolState == BingoSymbolState::Bingo ? "Bingo" : "Idle");
  if (!isExtra) info.bingoSymbolState = BingoSymbolState::Idle;
}

void BingoSymbol1053::Idle() {
  info.bingoSymbolState = BingoSymbolState::Idle;
  SetTrigger(animator, "Idle");
}
void BingoSymbol1053::Bingo() {
  info.bingoSymbolState = BingoSymbolState::Bingo;
  SetTrigger(animator, "Bingo");
}

void BingoSymbol1053::SelectTexts(bool isRed) {
  ActivateTexts(whiteTextMeshArr, !isRed);
  ActivateTexts(redTextMeshArr, isRed);
}
void BingoSymbol1053::ToggleTextMesh(bool isOn) {
  ActivateTexts(whiteTextMeshArr, isOn);
  ActivateTexts(redTextMeshArr, isOn);
}
void BingoSymbol1053::SetCoinTextMeshArr(int64_t coins, float duration) {
  CountTexts(whiteTextMeshArr, coins, duration);
  CountTexts(redTextMeshArr, coins, duration);
}
// The colour is judged by info.coins and not by the argument, so info has to be up to date before
// the call.
void BingoSymbol1053::UpdateCoins(int64_t targetCoins) {
  SelectTexts(IsBigCoins());
  SetCoinTextMeshArr(targetCoins, setTextDurationTime);
}

std::string BingoSymbol1053::FirstText() const {
  return whiteTextMeshArr.empty() ? "" : whiteTextMeshArr.front()->text;
}
std::string BingoSymbol1053::BadgeInWords() const { return IsJackpot() ? EnumName(info.type) : ""; }

// --- coins and jackpots

FIELDS(GoldSymbol1053, grandArr, megaArr, majorArr, minorArr, miniArr, singleRoot, dualRoot)

void GoldSymbol1053::UpdateSymbol(CreateType createType, const UpdateInfo& update, bool isExtra) {
  Base::UpdateSymbol(createType, update, isExtra);
  bool isDual = info.coins >= 1 && IsJackpot();
  SetShown(dualRoot, isDual);
  SetShown(singleRoot, !isDual);
  // Major is id 23, so its grade is 23 - 21 = 2 and the third group is shown. Grade -1 matches
  // none and hides them all.
  for (int grade = 0; const Objects* badge : {&grandArr, &megaArr, &majorArr, &minorArr, &miniArr})
    SetShown(*badge, grade++ == GetJackpotGrade());
  if (info.coins >= 1)
    UpdateCoins(info.coins);
  else
    ToggleTextMesh(false);
}

void GoldSymbol1053::Remove() {
  Base::Remove();
  SetCoinTextMeshArr(0, 0);
  HideAll(singleRoot, dualRoot, object);
}

// --- mini games

FIELDS(MiniGameSymbol1053, redObjects, purpleObjects, blueObjects, greenObjects, miniGameTexts)

void MiniGameSymbol1053::UpdateSymbol(CreateType createType, const UpdateInfo& update,
                                      bool isExtra) {
  Base::UpdateSymbol(createType, update, isExtra);
  // Only the first update after a removal sets the colour. It reads info.type, which the base step
  // has just filled.
  if (!std::exchange(isSetup_, true)) SetupMiniGame();
  if (info.coins >= 1) UpdateCoins(info.coins);
  ToggleText(info.coins < 1);
}

void MiniGameSymbol1053::SetupMiniGame() { ShowColour(info.type); }

void MiniGameSymbol1053::ShowColour(BingoSymbolType type) {
  colour_ = type;
  // Blue, id 33, meets the third group, as id counts up from 31. None is -1 and so hides all four.
  for (int id = SYMBOL_INDEX_BALANCE;
       const Objects* group : {&redObjects, &purpleObjects, &blueObjects, &greenObjects})
    SetShown(*group, id++ == ToInt(type));
}

void MiniGameSymbol1053::AllUnactive() {
  ShowColour(BingoSymbolType::None);
  ToggleTextMesh(false);
  object->SetActive(false);
}

void MiniGameSymbol1053::Remove() {
  Base::Remove();
  SetCoinTextMeshArr(0, 0);
  isSetup_ = false;
  AllUnactive();
}

std::string MiniGameSymbol1053::BadgeInWords() const { return EnumName(colour_); }

// --- the wheel

FIELDS(WheelSymbol1053, wheelObject, jackpotObjects)

void WheelSymbol1053::UpdateSymbol(CreateType, const UpdateInfo& update, bool) {
  // The result replaces what was there: coins are set and not added, and a type of None is taken
  // as it is.
  info.coins = update.addCoins;
  info.type = update.type;
  SetShown(wheelObject, info.coins < 1 && !IsJackpot());
  if (info.coins >= 1) {
    // UpdateCoins of this class only counts the texts, so the colour has to be chosen here.
    SelectTexts(info.coins > StandardBigCoins);
    UpdateCoins(info.coins);
  } else {
    ToggleTextMestArr(false);
  }
  UpdateJackpot(GetJackpotGrade());
}

void WheelSymbol1053::Remove() {
  Idle();
  SetCoinTextMeshArr(0, 0);
  ToggleTextMestArr(false);
  ToggleJackpotObject(false);
  SetShown(wheelObject, true);
  Base::Remove();
}

std::string WheelSymbol1053::BadgeInWords() const {
  return info.coins < 1 && !IsJackpot() ? "Wheel" : Base::BadgeInWords();
}

}  // namespace slots::s1053
