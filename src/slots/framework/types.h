#pragma once
// What all of the slot framework speaks of: its small values, its enumerations and its classes by
// name. Layouts and servers store the enumerations' numbers.
#include "app/base/held.h"

namespace slots {

using namespace engine;
using client::Held;  // a record or helper that may be absent

class AssetBundle;
class BaseReel;
class BottomUI;
class BuyFeatureUI;
class DimPanel;
class MachineItem;
class MachineItemGroup;
class Paylines;
class PaylinesHelper;
class PopupBehaviour;
class PopupSystem;
class ReelEffect;
class ReelGroup;
class ReelGroupHelper;
class ReelStrip;
class ReelStripFeed;
class ReelStripHelper;
class SignalEffect;
class SlotMachine;
class SlotMachineInfo;
class SlotPreset;
class SoundPlayer;
class SpinResult;
class Symbol;
class SymbolPool;
class VerticalReel;
class WinSoundPlayer;

// An argument that callers, content among them, may leave out.
template <class T>
struct Given : std::optional<T> {
  using std::optional<T>::optional;
  static Given FromValue(const Value& value) {
    return value.Empty() ? Given() : Given(value.As<T>());
  }
};

// Enumerations whose members combine:   paylineIgnoreType | PaylineIgnoreType::Feature1
template <class E>
inline constexpr bool isFlagSet = false;
template <class E>
  requires isFlagSet<E>
constexpr E operator|(E a, E b) {
  return static_cast<E>(static_cast<int>(a) | static_cast<int>(b));
}
template <class E>
  requires isFlagSet<E>
constexpr E operator&(E a, E b) {
  return static_cast<E>(static_cast<int>(a) & static_cast<int>(b));
}
template <class E>
  requires isFlagSet<E>
constexpr bool Has(E set, E any) {
  return static_cast<int>(set & any) != 0;
}

// --- cells. A grid in the server's order lists its cells row by row from the top; bit n of a mask
// is its cell n. Reels count their visible rows from the bottom.
struct SymbolPosition {
  RECORD(SymbolPosition)
  int reelIndex = 0;
  int mainIndex = 0;  // visible row, 0 at the bottom
  bool operator==(const SymbolPosition&) const = default;
  std::string ToString() const {
    return std::to_string(reelIndex) + " x " + std::to_string(mainIndex);
  }
};

// Where a reel stops.
struct ReelStopInfo {
  RECORD(ReelStopInfo)
  int machineIndex = 0;
  int reelIndex = 0;
  int stopIndexOnReelStrip = 0;  // position in the bottom row; the strip's length stands for 0
  int nudgeCount = 0;            // cells that it lands beyond its stop and then steps back
  bool operator==(const ReelStopInfo&) const = default;
  std::string ToString() const {
    return "[ReelStopInfo] reelIndex: " + std::to_string(reelIndex) +
           ", stopIndex: " + std::to_string(stopIndexOnReelStrip) +
           ", nudgeCount: " + std::to_string(nudgeCount);
  }
};

// --- reels
enum class ReelState { Idle, Wind, Spin, Slowdown, Bounce, Nudge, Stop };  // in this order
ENUM_NAMES(ReelState, Idle, Wind, Spin, Slowdown, Bounce, Nudge, Stop)

enum class ReelMode { None, Regular, Free, RespinOnRegular, RespinOnFree, LinkRespin };
ENUM_NAMES(ReelMode, None, Regular, Free, RespinOnRegular, RespinOnFree, LinkRespin)

// A look of a symbol. From Etc1 on, each machine gives them a meaning of its own.
enum class SymbolVisualType {
  Idle,
  Hit,
  Disable,
  Spin,
  Appear,
  Stop,
  Wild,
  Sticky,
  Jackpot,
  Multiply,
  Extra,
  Etc1,
  Etc2,
  Etc3,
  Etc4,
  Etc5,
  Etc6,
  Etc7,
  Etc8,
  Etc9,
};
ENUM_NAMES(SymbolVisualType, Idle, Hit, Disable, Spin, Appear, Stop, Wild, Sticky, Jackpot,
           Multiply, Extra, Etc1, Etc2, Etc3, Etc4, Etc5, Etc6, Etc7, Etc8, Etc9)

// One of the variants of a look.
struct SymbolVisualInfo {
  RECORD(SymbolVisualInfo)
  SymbolVisualType visualType = SymbolVisualType::Idle;
  int index = 0;
  bool operator==(const SymbolVisualInfo&) const = default;
  std::string ToString() const { return EnumName(visualType) + " , " + std::to_string(index); }
};

// Values by symbol id, in no order. Ids have a digit or two: too few to be worth the standard hash.
struct IdHash {
  using is_transparent = void;
  size_t operator()(std::string_view id) const noexcept {
    size_t hash = 0;
    for (char c : id) hash = hash * 31 + static_cast<unsigned char>(c);
    return hash;
  }
};
template <class T>
using ById = std::unordered_map<std::string, T, IdHash, std::equal_to<>>;

// --- wins
enum class WinGrade { None, Normal, Mini, Big, Huge, Mega, Epic };  // a big win from Big on
ENUM_NAMES(WinGrade, None, Normal, Mini, Big, Huge, Mega, Epic)

// What a jackpot counts as: a line win, a feature win, or a line win with a presentation of its
// own.
enum class JackpotWinType { Normal, Feature, ExcludeHitWin };
ENUM_NAMES(JackpotWinType, Normal, Feature, ExcludeHitWin)
enum class JackpotType { Single, Mutiple };
ENUM_NAMES(JackpotType, Single, Mutiple)

// The wins that are neither hit nor drawn, by the feature that pays them.
enum class PaylineIgnoreType {
  None = 0,
  Normal = 1,
  Feature1 = 2,
  Feature2 = 4,
  Feature3 = 8,
  Featuer4 = 16,
};
ENUM_NAMES(PaylineIgnoreType, None, Normal, Feature1, Feature2, Feature3, Featuer4)
template <>
inline constexpr bool isFlagSet<PaylineIgnoreType> = true;
constexpr bool IsIgnored(PaylineIgnoreType ignore, int feature) {
  return (static_cast<uint32_t>(ignore) >> (feature & 31) & 1) != 0;
}

enum class WinningLinesRepeatType { None = 0, AllLines = 1, SingleLine = 2, JackpotSymbols = 4 };
ENUM_NAMES(WinningLinesRepeatType, None, AllLines, SingleLine, JackpotSymbols)
template <>
inline constexpr bool isFlagSet<WinningLinesRepeatType> = true;

// --- the machine's settings
enum class SlotOrientationType { Landscape, Portrait };
ENUM_NAMES(SlotOrientationType, Landscape, Portrait)
enum class MachineUiType { General = 0, Classic = 100, Keno = 200 };
ENUM_NAMES(MachineUiType, General, Classic, Keno)
enum class LetterCase { None, Lower, Upper };
ENUM_NAMES(LetterCase, None, Lower, Upper)
// When jackpot values after a result, and new reel strips, are shown.
enum class ResetJackpotCoins { Idle, SpinStart };
ENUM_NAMES(ResetJackpotCoins, Idle, SpinStart)
enum class UpdateNextReelType { ResultEnd, SpinStop };
ENUM_NAMES(UpdateNextReelType, ResultEnd, SpinStop)
enum class MachineItemsStopType { All, Sequence };
ENUM_NAMES(MachineItemsStopType, All, Sequence)
// Whether popups wait for the player: features run on by themselves unless it is On.
enum class HoldType { On, Off, Auto };
ENUM_NAMES(HoldType, On, Off, Auto)
enum class MaxbetType { Coin, Index };
ENUM_NAMES(MaxbetType, Coin, Index)

enum class GameUIType { All, Top, Machine, Side };
ENUM_NAMES(GameUIType, All, Top, Machine, Side)
enum class OutsideUIType { All, Top, Side };  // what the host has around the machine
ENUM_NAMES(OutsideUIType, All, Top, Side)

// What a component under a machine implements to be told of its life. The machine's own class may
// as well. One that fails does not keep the others from being told.
class ISlotMachineListener {
 public:
  virtual ~ISlotMachineListener() = default;
  virtual void OnSlotMachineAwake() {}  // set up, but for the control bar
  virtual void OnSlotMachineStart() {}  // the reels stand at their start; no state has run
  virtual void OnSlotMachineExit() {}
};

}  // namespace slots
