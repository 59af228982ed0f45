#pragma once
// What all parts of the bingo machine speak of.
#include <bitset>

#include "slots/machines/common/common.h"

namespace slots::s1053 {

class BaseFeature1053;
class BaseWildSymbol1053;
class BingoFeature1053;
class BingoReward1053;
class Cell1053;
class CellGroup1053;
class DirectPayManager1053;
class DirectPaySymbol1053;
class ExtraManager1053;
class GoldSymbol1053;
class JackpotHUD1053;
class MiniGameFeature1053;
class MiniGameSymbol1053;
class MultipleFrame1053;
class PopupManager1053;
class SlotMachine1053;
class SlotMachineInfo1053;
class SuperBonusHUD1053;
class TrailManager1053;
class WheelFeature1053;
class WheelSymbol1053;

enum class FeatureType { None, Base, Free, FreeMega, FreeSuper, Bingo, MiniGame, Wheel };
ENUM_NAMES(FeatureType, None, Base, Free, FreeMega, FreeSuper, Bingo, MiniGame, Wheel)
enum class MiniGameType { None, Red, Purple, Blue, Green };
ENUM_NAMES(MiniGameType, None, Red, Purple, Blue, Green)

template <class Enum>
constexpr int ToInt(Enum value) {
  return static_cast<int>(value);
}

// The board. Its cells count row by row from the top left, as the base reels below them.
inline constexpr int ROWS = 5, COLS = 5, BOARD_SIZE = ROWS * COLS;
using BoardMask = std::bitset<BOARD_SIZE>;
using BoardCells = std::array<Ref<Cell1053>, BOARD_SIZE>;
template <class T>
using Grid = std::vector<std::vector<T>>;  // by row and column

inline constexpr int BIG_COINS_IN_BETS = 10;  // from here on an amount is written in red

using Objects = std::vector<Ref<SceneObject>>;
using Texts = std::vector<Ref<TextMesh>>;

template <class T>
Ref<T> TakeAt(GameObjectPool<T>& pool, Vec3 position) {
  Ref<T> taken = pool.Get();
  slots::detail::ObjectOf(taken)->SetPosition(position);
  return taken;
}

int64_t NumberOf(std::string_view symbolId);  // -1 for an id that is no number

Ref<Symbol> StickInCell(BaseReel& reel, std::string_view id);  // of a reel with one cell

void ActivateTexts(const Texts& texts, bool on);
void CountTexts(const Texts& texts, int64_t coins, float duration);  // in the short form
// An amount of the mini games' panels, which is written in full unless it is huge.
void CountLongAmount(Ref<TextMesh> text, int64_t coins, float duration);

}  // namespace slots::s1053
