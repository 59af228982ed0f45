#pragma once
// What all parts of the Taisai table use. In namespace `taisai` the names of the game's messages
// and enumerators need no prefix.
#include "app/sound/snd.h"
#include "engine/text/format.h"
#include "protocol/taisai.h"
#include "tables/base/table_common.h"

namespace client {
class SpriteSetter;
class TaisaiSceneRoot;
}  // namespace client

namespace client::taisai {

using namespace Kavrin::Taisai;
using enum TBET_TYPE;
using enum TCHANNEL_CODE;
using enum TJACKPOT_TYPE;
using enum TTAISAI_ANIEND_STATE;
using enum TTAISAI_GAME_STATE;

inline constexpr std::string_view kSoundBundle = "taisai/taisai_sounds";

// The menu's options: keys of the preferences, with the values "On" and "Off".
inline constexpr std::string_view kShowEmoticons = "TSEmoticon", kAutoEmoticon = "TSAutoEmoticon",
                                  kShowOnlyMyChip = "TSShowOnlyMyChip";
bool IsOptionOn(std::string_view key);

inline constexpr Color kWhite{1, 1, 1, 1}, kRed{1, 0, 0, 1};
Color GainColor();

TaisaiSceneRoot& TableRoot();  // throws NoneError outside the table's scene
void Report(TTAISAI_ANIEND_STATE ended);

std::string SignedMoneyText(int64_t chips);  // a gain has a "+"
// What a countdown shows: 3 for 2.5 seconds, and 0 once the time has run out.
int ShownSeconds(float secondsLeft);

// How three dice count for the even-money bets.
enum class ThrowKind { Small, Triple, Big };
template <class Dice>
int SumOf(const Dice& dice) {
  return dice.dice1 + dice.dice2 + dice.dice3;
}
template <class Dice>
std::array<int, 3> FacesOf(const Dice& dice) {
  return {dice.dice1, dice.dice2, dice.dice3};
}
template <class Dice>
ThrowKind KindOf(const Dice& dice) {
  if (dice.dice1 == dice.dice2 && dice.dice2 == dice.dice3) return ThrowKind::Triple;
  return SumOf(dice) <= 10 ? ThrowKind::Small : ThrowKind::Big;
}
std::string_view NameOf(ThrowKind kind);

}  // namespace client::taisai
