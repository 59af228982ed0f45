/*
 * Decides from the result of a spin how the reels build up tension: which ones stop later, which
 * sounds they play on stopping and which symbols animate. Init turns feature flags into a type for
 * each feature. After that SetReelStripSpecialEffect runs once a spin, marking the reels with
 * event symbols, setting the modes and choosing late reels and sounds. The landing methods read
 * the modes, so they depend on that call having come first. ReelIncrease keeps its own flags and
 * works them out for one reel index at a time from the event sets.
 */
#include "slots/legacy/reels/anticipation.h"

#include "slots/legacy/hub/hub.h"
#include "slots/legacy/records/game_event.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/classic/wiring.h"

namespace client::legacy {

FIELDS(ROTManager, rotType, ROTaddStopTime, ROTFreeSymbolCount, specialReelStop)

namespace {

using SpecialType = ROTManager::SpecialType;
using Looks = SymbolAnimationController;

// If several flags are on, the first in the order of the arguments wins; with none on the feature
// is off.
SpecialType TypeByFlags(Flag all, Flag firstThree, Flag everyOther) {
  return UseFunc(all)          ? SpecialType::All
         : UseFunc(firstThree) ? SpecialType::ReelStrip_123
         : UseFunc(everyOther) ? SpecialType::ReelStrip_135
                               : SpecialType::None;
}

// The symbols look expectant for as long as the reels still to stop can win the feature.
ROTManager::Modes ModesFor(const ROTManager::Marks& marks, int winCount, SpecialType type) {
  const auto count = std::ranges::count(marks, true);
  if (count == 0) return {};
  if (count >= winCount) return {1, 1, 1, 1, 1};
  switch (type) {
    // Reels not listed get 0. With winCount 3, marks on reels 0 and 1 give {1, 1, 0, 0, 0}, and
    // marks on 0 and 2 give {1, 0, 0, 0, 0}.
    case SpecialType::ReelStrip_123: return {marks[0], marks[0] && count == 2 && !marks[2]};
    case SpecialType::ReelStrip_135: {
      // Marks on reels 0 and 2 give {1, 1, 1, 1, 0}. If the second mark is on the last reel
      // instead, reel 2 has missed, and the result is {1, 1, 0, 0, 0}.
      const bool lastCanWin = marks[0] && count == 2 && !marks[4];
      return {marks[0], marks[0], lastCanWin, lastCanWin};
    }
    case SpecialType::All: {
      // Two marks before the last reel leave hope for it, so reel 3 still looks expectant; with
      // one of the two on reel 4 that ends after reel 2.
      if (winCount == 3) return {1, 1, 1, count == 2 && !marks[4]};
      // For a win with more symbols, hope past the second reel needs two marks among the first
      // three reels or at least three in all. With winCount 4, marks on 0, 1 and 4 give {1, 1, 1,
      // 0, 0}.
      const bool afterThird = count != 1 && !(count == 2 && (marks[3] || marks[4]));
      return {1, 1, afterThird, afterThird && !(count == 3 && marks[4])};
    }
    default: return {};
  }
}

int BonusKindOf(int64_t events) {
  return SlotGameEvent::GetEventValue(SlotGameEvent::GetEvent(events, SlotGameEvent::BonusSymbol));
}

// Later symbols move along the list, so with two sounds the third symbol gets none.
Ref<AudioSource> NextSound(const ROTManager::Sounds& sounds, size_t& used) {
  return used < sounds.size() ? sounds[used++] : nullptr;
}

}  // namespace

bool ROTManager::Feature::CountsOn(int reel) const {
  switch (type) {
    case SpecialType::All: return reel < kReels;
    case SpecialType::ReelStrip_15: return reel == 0 || reel == 4;
    case SpecialType::ReelStrip_123: return reel <= 2;
    case SpecialType::ReelStrip_135: return reel % 2 == 0 && reel < kReels;
    default: return false;
  }
}

// --- set-up -------------------------------------------------------------------------------------

void ROTManager::Init(Ref<SlotGameSoundExtension> sounds) {
  soundExtension = sounds;
  free.sounds = sounds->reelBreakFree;
  bonus.sounds = sounds->reelBreakBonus;
  minorBonus.sounds = sounds->reelBreakMinorBonus;
  jackpot.sounds = sounds->reelBreakJackpot;
  ReelStripSpecialEffectInit();
}

void ROTManager::ReelStripSpecialEffectInit() {
  // Ordered stops take their timing and sounds from the free marks alone, so the types of minor
  // bonus and jackpot are left as they were.
  isOrdered_ = UseFunc(Flag::ROT_ORDER_FREE_REELSTOP);
  if (isOrdered_) {
    if (UseFunc(Flag::ROT_FREE_3TH)) specialReelStop = SpecialReelStopType::REELSTOP_0TH;
    free.type = bonus.type = SpecialType::All;
    if (!playNoneAudioSource) playNoneAudioSource = object->AddComponent<AudioSource>();
    return;
  }
  free.type = TypeByFlags(Flag::ROT_FREE_12345, Flag::ROT_FREE_123, Flag::ROT_FREE_135);
  bonus.type = TypeByFlags(Flag::ROT_BONUS_12345, Flag::ROT_BONUS_123, Flag::ROT_BONUS_135);
  minorBonus.type =
      UseFunc(Flag::ROT_MINORBONUS_15) ? SpecialType::ReelStrip_15 : SpecialType::None;
  // One symbol is enough: a minor bonus on the first reel holds back the last.
  minorBonus.animationCount = 1;
  jackpot.type = UseFunc(Flag::ROT_JACKPOT_12345) ? SpecialType::All : SpecialType::None;
  if (UseFunc(Flag::WIN_SYMBOL_JACKPOT_4)) {
    jackpot.winCount = 4;
    jackpot.animationCount = 3;
  }
  isMultiBonusSymbol = UseFunc(Flag::MULTI_BONUS);
}

void ROTManager::SetClassicROTTypes(int option, std::vector<std::array<int, 3>> rows,
                                    int ignoreNumber) {
  classicROTOption = option;
  classicROTTypes = std::move(rows);
  classicIgnoreNumber = ignoreNumber;
}

// --- once a spin --------------------------------------------------------------------------------

void ROTManager::SetReelStripSpecialEffect(const SlotGameModel& model) {
  const SlotInfoGameStart& result = *model.gameStartInfo;
  // The list starts empty so that no reel of the last spin stays in it. Marks come next, as modes,
  // late reels and sounds are worked out from them.
  reelIncreaseList.clear();
  MarkReels(result);
  if (isOrdered_) return SpecialReelStopEffect();

  for (Feature* feature : {&free, &bonus, &jackpot})
    for (int kind = 0; kind < kBonusKinds; ++kind)
      feature->modes[kind] = ModesFor(feature->marks[kind], feature->winCount, feature->type);
  // Marks on reels 0 and 4 give {1, 0, 0, 0, 1}. Without one on reel 0 there is nothing to
  // complete, and the modes stay 0.
  for (int reel = 0; reel < kReels; ++reel)
    minorBonus.modes[0][reel] =
        minorBonus.marks[0][0] && minorBonus.marks[0][reel] && minorBonus.CountsOn(reel);

  for (const Feature* feature : {&free, &bonus, &minorBonus, &jackpot}) HoldBackFor(*feature);
  for (int reel = 0, landed = 0; reel < kReels; ++reel)
    if (jackpot.marks[0][reel] && ++landed == jackpot.animationCount)
      zqDebug::Log(Format("Start Index : {0}", reel + 1));
  // Sounds follow the modes, which therefore have to be final by now. The classic check goes last
  // because it can replace the list of late reels.
  soundExtension->reelBreakClips = ListValueSound(result);
  SetReelStripSpecialEffectForClassic(result);
}

void ROTManager::MarkReels(const SlotInfoGameStart& result) {
  using namespace SlotGameEvent;
  // Marks are added to with |= below, so they have to be cleared first. Several symbols on one
  // reel still make one mark.
  for (Feature* feature : {&free, &bonus, &minorBonus, &jackpot}) feature->marks = {};
  const bool hasJackpotSymbols = UseFunc(Flag::SYMBOL_JACKPOT);
  for (int reel = 0; reel < std::min<int>(kReels, std::ssize(result.WinReelInfo)); ++reel)
    for (int64_t events : result.WinReelInfo[reel]) {
      free.marks[0][reel] |= HasEvent(events, FreeSymbol);
      minorBonus.marks[0][reel] |= HasEvent(events, MinorBonus);
      jackpot.marks[0][reel] |= hasJackpotSymbols && HasEvent(events, SpecialSymbol);
      if (HasEvent(events, BonusSymbol) && BonusKindOf(events) < BonusKinds())
        bonus.marks[BonusKindOf(events)][reel] = true;
    }
}

// Once enough symbols have landed, the reels that could bring the rest are held back. With free
// symbols on every other reel that is only the last.
void ROTManager::HoldBackFor(const Feature& feature) {
  const int firstCandidate = &feature == &free && free.type == SpecialType::ReelStrip_135 ? 4 : 2;
  // The count grows after the body, so it covers the reels before this one. With animationCount 2,
  // type All and marks on reels 0 and 2, reels 3 and 4 are held back.
  for (const Marks& marks : feature.marks)
    for (int reel = 0, landed = 0; reel < kReels; landed += marks[reel++])
      if (landed >= feature.animationCount && reel >= firstCandidate && feature.CountsOn(reel))
        HoldBack(reel);
}

void ROTManager::HoldBack(int reel) {
  if (reel >= currentReelManager->ReelCount()) return;
  reelIncreaseList.insert(reel);
  currentReelManager->Reel(reel).addStopTime = ROTaddStopTime;
}

ROTManager::Sounds ROTManager::ListValueSound(const SlotInfoGameStart& result) const {
  using namespace SlotGameEvent;
  Sounds sounds(currentReelManager->ReelCount());
  size_t usedFree = 0, usedMinor = 0, usedJackpot = 0;
  std::array<size_t, kBonusKinds> usedBonus{};
  const size_t reels = std::min({sounds.size(), result.WinReelInfo.size(), size_t{kReels}});
  for (size_t reel = 0; reel < reels; ++reel)
    for (int64_t events : result.WinReelInfo[reel]) {
      const int kind = isMultiBonusSymbol ? std::min(BonusKindOf(events), kBonusKinds - 1) : 0;
      if (HasEvent(events, FreeSymbol) && free.type != SpecialType::None && free.modes[0][reel])
        sounds[reel] = NextSound(free.sounds, usedFree);
      else if (HasEvent(events, BonusSymbol) && bonus.type != SpecialType::None &&
               bonus.modes[kind][reel])
        sounds[reel] = NextSound(bonus.sounds, usedBonus[kind]);
      else if (HasEvent(events, MinorBonus) && minorBonus.modes[0][reel])
        sounds[reel] = NextSound(minorBonus.sounds, usedMinor);
      else if (HasEvent(events, SpecialSymbol) && jackpot.modes[0][reel])
        sounds[reel] = NextSound(jackpot.sounds, usedJackpot);
      else
        continue;
      // The first symbol that has a part in a live feature settles the reel, so a reel uses up one
      // sound at most.
      break;
    }
  return sounds;
}

void ROTManager::SpecialReelStopEffect() {
  auto isMarked = [&](int reel) { return reel < kReels && free.marks[0][reel]; };
  Sounds sounds(currentReelManager->ReelCount());
  size_t used = 0;
  for (int reel = 0; reel < std::ssize(sounds); ++reel)
    if (isMarked(reel)) sounds[reel] = NextSound(free.sounds, used);

  int landed = 0;
  // A step lists the reels that stop together and needs at least one. With a sound on reel 3
  // alone, step {1, 3} plays it on reel 1 and gives reel 3 playNoneAudioSource.
  for (const std::vector<int>& step : currentReelManager->StopSteps()) {
    // Reels that land together make one sound.
    auto others = std::span(step).subspan(1);
    auto sounding = std::ranges::find_if(others, [&](int reel) { return bool(sounds[reel]); });
    if (sounding != others.end()) sounds[step[0]] = sounds[*sounding];
    for (int reel : others) sounds[reel] = playNoneAudioSource;
    for (int reel : step) {
      // The count moves on within a step, so the symbol that reaches the limit already holds back
      // the reels after it in the same step.
      if (landed < static_cast<int>(specialReelStop))
        landed += isMarked(reel);
      else
        HoldBack(reel);
    }
  }
  soundExtension->reelBreakClips = std::move(sounds);
  free.modes[0] = bonus.modes[0] = {1, 1, 1, 1, 0};
}

void ROTManager::SetReelStripSpecialEffectForClassic(const SlotInfoGameStart& result) {
  enum Option { kTurnWheel, kHoldLastReel, kHoldByMultiplier };
  auto shown = [&](int reel) { return result.DisplaySymbolInfo.at(reel).at(0); };
  // Without rows nothing matches, and the symbols aren't looked at. Otherwise at() throws if a
  // reel it asks for has no first symbol.
  const bool matches = std::ranges::any_of(classicROTTypes, [&](const std::array<int, 3>& row) {
    // Here a row is a multiplier and the symbols of the first two reels. {-1, 7, 7} fits any
    // multiplier.
    if (classicROTOption == kHoldByMultiplier)
      return (row[0] == -1 || row[0] == result.BaseMultiplier) && shown(0) == row[1] &&
             shown(1) == row[2];
    // Otherwise a row is three symbols. If its last number is classicIgnoreNumber, the third reel
    // may show anything.
    return shown(0) == row[0] && shown(1) == row[1] &&
           (row[2] == classicIgnoreNumber || shown(2) == row[2]);
  });
  if (!matches) return;
  if (classicROTOption == kTurnWheel) {
    FindInScene<ClassicWheelController>()->OnEventROT();
  } else if (classicROTOption == kHoldLastReel || classicROTOption == kHoldByMultiplier) {
    reelIncreaseList.clear();
    HoldBack(2);
  }
}

// --- landing ------------------------------------------------------------------------------------

void ROTManager::ShowLanding(const Feature& feature, const SymbolViews& symbols,
                             int reelIndex) const {
  if (feature.CountsOn(reelIndex))
    Looks::ShowWinNoMultiEventSymbol(symbols, feature.modes[0], *currentReelManager);
}

void ROTManager::ShowFreeSymbolAnimation(const SymbolViews& symbols, int reelIndex) const {
  ShowLanding(free, symbols, reelIndex);
}
void ROTManager::ShowJackpotSymbolAnimation(const SymbolViews& symbols, int reelIndex) const {
  ShowLanding(jackpot, symbols, reelIndex);
}
void ROTManager::ShowBonusSymbolAnimation(const BonusSymbolViews& symbols, int reelIndex) const {
  if (!isMultiBonusSymbol) return ShowLanding(bonus, symbols[0], reelIndex);
  if (!bonus.CountsOn(reelIndex)) return;
  for (int kind = 0; kind < kBonusKinds; ++kind)
    Looks::ShowWinMultiEventSymbol(symbols[kind], bonus.modes[kind][reelIndex]);
}
void ROTManager::ShowMinorBonusSymbolAnimation(const SymbolViews& symbols, int reelIndex) const {
  if (minorBonus.CountsOn(reelIndex))
    Looks::ShowAnimation(symbols, static_cast<int>(symbols.size()));
}

void ROTManager::ShowWon(const Feature& feature, const SymbolViews& symbols) {
  if (feature.type != SpecialType::None && std::ssize(symbols) >= feature.winCount)
    Looks::ShowAnimation(symbols, Looks::kWinning);
}
void ROTManager::ShowFreeSymbolFayBoxAnimation(const SymbolViews& symbols) const {
  ShowWon(free, symbols);
}
void ROTManager::ShowBonusSymbolFayBoxAnimation(const BonusSymbolViews& symbols) const {
  // Kinds are counted apart: with winCount 3, two of one kind and one of another don't animate.
  for (int kind = 0; kind < BonusKinds(); ++kind) ShowWon(bonus, symbols[kind]);
}
void ROTManager::ShowJackpotSymbolFayBoxAnimation(const SymbolViews& symbols) const {
  ShowWon(jackpot, symbols);
}
void ROTManager::HideMinorBonusSymbolAnimation(const SymbolViews& symbols) const {
  Looks::ShowAnimation(symbols, Looks::kStill);
}

// --- ReelIncrease -------------------------------------------------------------------------------

namespace {

// The event sets with an event of the type, on the reels before the one at the index.
std::vector<int64_t> LandedBefore(const ReelIncrease::Events& reelEvent, int index, int type) {
  // Equal sets stay in the list as often as they landed, because the callers count them.
  std::vector<int64_t> landed;
  for (int reel = 0; reel < index; ++reel)
    for (int64_t events : reelEvent.at(reel))
      if (SlotGameEvent::HasEvent(events, type)) landed.push_back(events);
  return landed;
}

}  // namespace

void ReelIncrease::InitTitleType(std::string_view gameName) {
  static constexpr std::string_view kFirstThree[] = {
      "VidirezOrodedo_25Line", "RoduVuru_25Line",    "VozivAzizeRarev_25Line",
      "ViVazuzov_25Line",      "DivodIvod_25Line",   "VezirOvor_50Line",
      "ZiVizuv_40Line",        "VeroridOver_40Line", "ZurodEvererur_40Line"};
  static constexpr std::string_view kEveryOther[] = {
      "24ruzAvavOradize_25Line", "RerezOzaro_25Line",   "ZedaruzerIdidi_25Line",
      "ZaviriVazidazi_25Line",   "ZiraZadevaro_25Line", "RiziDazev_25Line"};
  // The name has to match in full; a game in neither list uses all five reels.
  invokeEventBonus = std::ranges::count(kFirstThree, gameName)   ? InvokeType::INVOKE_123
                     : std::ranges::count(kEveryOther, gameName) ? InvokeType::INVOKE_135
                                                                 : InvokeType::INVOKE_12345;
  zqDebug::Log(Format("gameName:{0}", gameName));
  invokeEventFree = InvokeType::INVOKE_12345;
}

bool ReelIncrease::CheckStripsEvent(std::span<const int> selectSymbolValue, int symbolEventValue) {
  return std::ranges::count(selectSymbolValue, symbolEventValue) > 0;
}

int ReelIncrease::SymbolEventCount(const Grid<int>& symbolValue, int index, int symbolEventValue) {
  int count = 0;
  for (int row = 0; row < index; ++row)
    count += static_cast<int>(std::ranges::count(symbolValue.at(row), symbolEventValue));
  return count;
}

bool ReelIncrease::CheckInvokeEventType(InvokeType invokeType, int index) {
  if (invokeType == InvokeType::INVOKE_123) return index != 3 && index != 4;
  return invokeType != InvokeType::INVOKE_135 || index != 3;
}

void ReelIncrease::SetFreeBonusExist(const Events& reelEvent, int index) {
  auto exists = [&](int type) {
    // Whole event sets are compared, so sets that share the type but differ elsewhere don't add
    // up. At index 4 the same set must have landed twice before.
    const std::vector<int64_t> before = LandedBefore(reelEvent, index, type);
    const int needed = index == 3 ? 1 : index == 4 ? 2 : 0;  // for three of them to be possible
    bool result = false;
    for (int64_t events : reelEvent.at(index))
      if (SlotGameEvent::HasEvent(events, type))
        result = std::ranges::count(before, events) >= needed;
    return result;
  };
  isExistBonusSymbol = exists(SlotGameEvent::BonusSymbol);
  isExistFreeSymbol = exists(SlotGameEvent::FreeSymbol);
}

void ReelIncrease::SetFreeBonusInvoke(const Events& reelEvent, int index) {
  auto invokes = [&](int type, InvokeType reels) {
    const std::vector<int64_t> before = LandedBefore(reelEvent, index, type);
    // One set that has landed invokeEventMax times is enough. Unlike SetFreeBonusExist, this looks
    // at the reels before the index and not at the reel itself.
    return CheckInvokeEventType(reels, index) && std::ranges::any_of(before, [&](int64_t events) {
             return std::ranges::count(before, events) >= invokeEventMax;
           });
  };
  isBonusEffectInvoke = invokes(SlotGameEvent::BonusSymbol, invokeEventBonus);
  isFreeEffectInvoke = invokes(SlotGameEvent::FreeSymbol, invokeEventFree);
}

bool ReelIncrease::GetReelMoveSound() {
  // IsInvoked is tested first, so the flag isn't used up early. The first call that finds an
  // effect invoked answers true, and later ones false while the flag stays set.
  return IsInvoked() && !std::exchange(isfreeBonusPlaySound, true);
}

}  // namespace client::legacy
