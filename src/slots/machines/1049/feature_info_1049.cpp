/*
 * Turns the flat row of extra numbers in a spin's answer into named state: vault bonuses, reel
 * nudges, vault steps, map progress and jackpot letters. Initialize ties the record to a machine
 * and sizes its lists, and must precede Update, which then reads each group in turn. Some values
 * outlive an update on purpose of comparison or because the answer does not carry them, so the
 * record is a running state and not a plain copy of the last answer. The free functions convert
 * vault bonuses to jackpots and to reel strip text and back.
 */
#include "slots/machines/1049/feature_info_1049.h"

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {
namespace {

// A pair that means nothing is an empty vault, so that the later ones still find their symbols.
BonusVaultSymbolInfo1049 ReadVaultBonus(int64_t number, int64_t value) {
  using enum VaultBonusType;
  // The range is tested before the cast, so a number outside the enum becomes None.
  auto type = number > 0 && number <= static_cast<int>(Mini) ? VaultBonusType(number) : None;
  if (type == ExtraSpin) return {type, "+" + std::to_string(value), value};
  if (type == DP) return {type, StringUtils::ToGeneralKMB(value), value};
  if (type != None) {
    std::string word = JackpotWord(ConvertVaultBonusTypeToJackpot(type));
    if (value >= 0 && value < std::ssize(word)) {
      // The value counts letters from the end of the word, while the result counts from the front.
      // In a word of four letters, value 0 is the last letter at place 3, and value 3 is the first
      // at place 0.
      int64_t place = std::ssize(word) - 1 - value;
      return {type, word.substr(static_cast<size_t>(place), 1), place};
    }
  }
  // A zero number is an ordinary empty place and gets no warning. A jackpot with a letter outside
  // its word ends up here too.
  if (number != 0) LogWarning(Format("[Vault] no such bonus: {0}, {1}", number, value));
  return {};
}

// How far a reel moves until it shows its whole stack of wilds.
int CountNudge(std::string_view strip, int stop) {
  std::vector<std::string> ids = text::Split(strip, ",");
  // An empty strip would make the modulo below divide by zero, and a negative stop would turn into
  // a huge index.
  if (ids.empty() || stop < 0) return 0;
  auto isWild = [&](size_t offset) {
    // Wraps around, so a stack may run over the end of the strip.
    return ids[(static_cast<size_t>(stop) + offset) % ids.size()] ==
           FeatureInfo1049::WILD_SYMBOL_ID;
  };
  int missing = 0;
  for (size_t i = 0; i < FeatureInfo1049::STACKED_WILD_COUNT; ++i) missing += !isWild(i);
  // The size is the number of places in the window without a wild, and the sign tells which end
  // the stack is at. For a window of three, "other, wild, wild" gives 1 and "wild, other, other"
  // gives -2; a full stack gives 0.
  return isWild(0) ? -missing : missing;
}

}  // namespace

Jackpot ConvertVaultBonusTypeToJackpot(VaultBonusType type) {
  if (type < VaultBonusType::Grand || type > VaultBonusType::Mini) return Jackpot::None;
  // Works by distance from Grand, so Jackpot must list its grades in the same order as
  // VaultBonusType, starting at 0.
  return Jackpot(static_cast<int>(type) - static_cast<int>(VaultBonusType::Grand));
}

std::string JackpotWord(Jackpot jackpot) { return text::ToUpper(EnumName(jackpot)); }

std::string ConvertVaultBonusToReelStripValue(const BonusVaultSymbolInfo1049& bonus) {
  // Three fields with colons between them, for example ExtraSpin:+3:3.
  // ConvertReelStripValueToVaultBonus splits at the colons, so the shown value must not contain
  // one.
  return EnumName(bonus.vaultBonusType) + ":" + bonus.value + ":" + std::to_string(bonus.origin);
}

BonusVaultSymbolInfo1049 ConvertReelStripValueToVaultBonus(std::string_view value) {
  std::vector<std::string> parts = text::Split(value, ":");
  // Text with too few fields gives an empty bonus. An unknown type name or an unreadable origin
  // falls back to 0.
  if (parts.size() < 3) return {};
  return {VaultBonusType(FindEnumValue(EnumEntries<VaultBonusType>(), parts[0]).value_or(0)),
          parts[1], text::Parse<int64_t>(parts[2]).value_or(0)};
}

std::string VaultPotInfo1049::ToString() const {
  return Format("currentStep : {0}\nprevStep : {1}\nisMaxStep : {2}\nisUpgrade : {3}", currentStep,
                prevStep, isMaxStep, isUpgrade);
}

// --- the record

FeatureInfo1049& FeatureInfo1049::Initialize(const SlotMachine& machine) {
  info_ = machine.Info;
  // The lists get their full size with zeros here, so readers can index them before the first
  // answer has filled them.
  mapResultList_.assign(EXTRA_INDEX_VAULT_BONUS_RESULT_CNT, 0);
  nudgeList_.assign(static_cast<size_t>(machine.reelGroup->Column()), 0);
  MegaBonusFloorInfoList.assign(EXTRA_COUNT_MAP_RESULT_HIT, {});
  for (VaultFeature vault : kVaults) vaultPotList_[vault] = {};
  return *this;
}

// Only the vaults are taken over. The next Update then compares its steps with those of the other
// record, so an upgrade between the two is still noticed.
void FeatureInfo1049::Copy(const FeatureInfo1049& other) { vaultPotList_ = other.vaultPotList_; }

// With isEnter, the flags and coins of a map win are left as they are, since no spin has just been
// won; the progress is read either way.
void FeatureInfo1049::Update(bool isEnter) {
  Extras extras = SpinExtras(*info_);
  UpdateVaultBonuses(extras);
  UdpateNudge(extras);
  UpdateVaults(extras);
  IsMysteryTrigger = extras.At(EXTRA_INDEX_MYSTERY_TRIGGER) == 1;
  UpdateMap(extras, isEnter);
  GrandJackpotWordsBinary = extras.Int(EXTRA_INDEX_JACKPOT_GRAND);
  MajorJackpotWordsBinary = extras.Int(EXTRA_INDEX_JACKPOT_MAJOR);
  MinorJackpotWordsBinary = extras.Int(EXTRA_INDEX_JACKPOT_MINOR);
  MiniJackpotWordsBinary = extras.Int(EXTRA_INDEX_JACKPOT_MINI);
}

void FeatureInfo1049::UpdateVaultBonuses(const Extras& extras) {
  bonuses_.clear();
  int64_t count = extras.At(EXTRA_INDEX_BONUS_VAULT_SYMBOL_COUNT);
  // The answer may hold more pairs than are in use, so reading stops at the count. Each pair adds
  // an entry, even a meaningless one, which keeps the positions aligned with the symbols.
  for (auto [type, value] : extras.Groups<2>(EXTRA_INDEX_BONUS_VAULT_SYMBOL_INFO))
    if (std::ssize(bonuses_) < count) bonuses_.push_back(ReadVaultBonus(type, value));
  if (std::ssize(bonuses_) < count)
    LogWarning(Format("[Vault] the answer has {0} of {1} bonuses", bonuses_.size(), count));
}

void FeatureInfo1049::UdpateNudge(const Extras& extras) {
  // An answer without nudge values leaves the list unchanged.
  if (!extras.Has(EXTRA_INDEX_NUDGE)) return;
  const std::vector<int>& stops = info_->SpinResult.GetData().reel_stops;
  const std::vector<std::string>& strips = info_->GetReels();
  for (size_t reel = 0; reel < nudgeList_.size(); ++reel) {
    if (extras.At(EXTRA_INDEX_NUDGE + static_cast<int>(reel)) != 1)
      nudgeList_[reel] = 0;
    else if (reel < stops.size() && reel < strips.size())
      nudgeList_[reel] = CountNudge(strips[reel], stops[reel]);
  }
}

void FeatureInfo1049::UpdateVaults(const Extras& extras) {
  auto holds = [](int64_t word, VaultFeature vault) {
    // The word is a set of bits, one for each vault, so several can be on at once.
    return (word & static_cast<int>(vault)) != 0;
  };
  int64_t inForce = extras.At(EXTRA_INDEX_VAULTFEATURE);
  // The flags keep their last values when the answer does not have this word.
  if (IsValidVaultFeature()) {
    IsRedVaultFeatureOn = holds(inForce, VaultFeature::Red);
    IsGreenVaultFeatureOn = holds(inForce, VaultFeature::Green);
    IsPurpleVaultFeatureOn = holds(inForce, VaultFeature::Purple);
  }
  // The spin that starts the free games reports the filled vaults in the general word; during the
  // free games they have a word of their own. On other spins no vault counts as filled.
  int64_t filled = info_->IsFreespinStart ? inForce
                   : info_->IsFreespin    ? extras.At(EXTRA_INDEX_VAULT_TRIGGER_IN_FREEGAME)
                                          : 0;
  for (auto& [vault, pot] : vaultPotList_) {
    // The old step moves to prevStep as the new one is stored. Going from 2 to 3 is an upgrade;
    // falling from 3 to 0 is not. A second Update on the same answer would make both steps equal
    // and lose the upgrade.
    pot.prevStep = std::exchange(pot.currentStep, GetCurrentVaultStep(vault));
    pot.isMaxStep = holds(filled, vault);
    pot.isUpgrade = pot.prevStep < pot.currentStep;
  }
}

void FeatureInfo1049::UpdateMap(const Extras& extras, bool isEnter) {
  if (!extras.Has(EXTRA_INDEX_MAP_STEP)) return;
  // The upper limit equals the length of mapResultList_, so a map that asks for the results of all
  // passed steps stays within the list.
  CurrentMapIndex =
      std::clamp(extras.Int(EXTRA_INDEX_MAP_STEP), 0, EXTRA_INDEX_VAULT_BONUS_RESULT_CNT);
  CurrentMapChapter = CurrentMapIndex / MAP_CHATER_CNT;
  CurrentMapGauge = extras.At(EXTRA_INDEX_MAP_GAUGE_CURRENT);
  GoalMapGauge = extras.At(EXTRA_INDEX_MAP_GAUGE_GOAL);
  if (!isEnter) {
    const auto* win = info_->SpinResult.GetFeatureWinInfo(FEATURE_MAP_INDEX);
    IsMapFeatureTrigger = win != nullptr;
    // A mega win is a map win whose first listed item has a type above 0.
    IsMegaFeatureTrigger = win && extras.At(EXTRA_INDEX_MAP_RESULT_START) > 0;
    MapFeatureWinCoins = win ? win->winCoins : 0;
  }
  if (IsMegaFeatureTrigger) UpdateMegaBonusFloors(extras);
  if (extras.Has(EXTRA_INDEX_VAULT_BONUS_RESULT))
    mapResultList_ =
        extras.Range(EXTRA_INDEX_VAULT_BONUS_RESULT, EXTRA_INDEX_VAULT_BONUS_RESULT_CNT);
}

// Runs only for a mega win, and insists that the answer reaches past the last floor's choice
// before anything is overwritten.
void FeatureInfo1049::UpdateMegaBonusFloors(const Extras& extras) {
  extras.Require(EXTRA_INDEX_MAP_RESULT_HIT_START + EXTRA_COUNT_MAP_RESULT_HIT);
  for (size_t f = 0; f < MegaBonusFloorInfoList.size(); ++f) {
    MegaBonusFloorInfo1049& floor = MegaBonusFloorInfoList[f];
    // Comes first because the items below are appended.
    floor.Reset();
    // The answer counts choices from 1 and uses 0 for none: 3 becomes index 2, while 0 and
    // negative numbers become -1.
    floor.selectIndex =
        std::max(extras.Int(EXTRA_INDEX_MAP_RESULT_HIT_START + static_cast<int>(f)), 0) - 1;
    int last = MAP_MEGA_BONUS_ITEM_INDEX_ARRAY[f];
    // The array holds each floor's last item, so the first is found from the count: last 4 with 3
    // items gives 2, 3 and 4. Items are numbered across all floors and take two values each, so
    // item 2 has its type at offset 4 and its value at offset 5.
    for (int item = last - MAP_MEGA_BONUS_FLOOR_COUNT_ARRAY[f] + 1; item <= last; ++item) {
      auto type = MegaBonusType(extras.Int(EXTRA_INDEX_MAP_RESULT_START + 2 * item));
      int64_t value = extras.At(EXTRA_INDEX_MAP_RESULT_START + 2 * item + 1);
      std::string shown = type == MegaBonusType::Multiple ? std::to_string(value) + "X"
                          : type == MegaBonusType::coin   ? ToKmbForMegaBonus(value)
                                                          : "";
      floor.itemList.push_back({type, std::move(shown), value});
    }
  }
}

int FeatureInfo1049::GetCurrentVaultStep(VaultFeature vault) const {
  int index = vault == VaultFeature::Red      ? EXTRA_INDEX_VAULT_RED_STEP
              : vault == VaultFeature::Green  ? EXTRA_INDEX_VAULT_GREEN_STEP
              : vault == VaultFeature::Purple ? EXTRA_INDEX_VAULT_PURPLE_STEP
                                              : -1;
  return SpinExtras(*info_).Int(index);
}

bool FeatureInfo1049::IsValidVaultFeature() const {
  return info_->IsValidExtra(EXTRA_INDEX_VAULTFEATURE);
}

std::string FeatureInfo1049::GetMapWinCoins(int stepIndex) const {
  // Takes a step counted from 0, one less than its item on the map; at() throws for a step outside
  // the list.
  return ToKmbForMegaBonus(mapResultList_.at(stepIndex));
}
std::string FeatureInfo1049::ToKmbForMegaBonus(int64_t value) {
  return StringUtils::ToKMB(value, {.minLength = 2, .ignoreDecimalPointUnderKilos = true});
}

}  // namespace slots::s1049
