/*
 * Shows a machine's jackpots: amounts that count upwards, tooltips that name a bet, and the looks
 * and sounds that tell locked grades from unlocked ones. Both HUD components find their
 * SlotMachine on awake, draw a first state on start and follow the machine's events. Amounts come
 * from a delegate or the machine's info and pass through SetCoins to the texts, in a unit settled
 * beforehand. UpdateItems turns the bet index into locked and unlocked items and opens the
 * tooltips; a tap on an item sends a bet request back to the machine.
 */
#include "slots/framework/ui/jackpot_hud.h"

#include "engine/animation/animator.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/bottom_ui.h"

namespace slots {

// --- amounts

FIELDS(JackpotHUD::JackpotItem, text, animationTime, useKMB, useComma, kiloStartingPoint, prefix,
       suffix, maxLength)
FIELDS(JackpotHUD, jackpotItemList, useForceKMBUnitIndex, startingCoinPercentage, useGlobalSettings)

void JackpotHUD::OnSlotMachineAwake() {
  // Must come before the unit is chosen, since without a delegate the amounts are read through
  // slotMachine.
  slotMachine = object->GetComponentInParent<SlotMachine>(true);
  UpdateJackpotUnitIndex();
}

void JackpotHUD::OnSlotMachineStart() {
  slotMachine->OnTotalBetChange.Add(this, &JackpotHUD::OnTotalBetChange);
  slotMachine->OnChangeJackpotCoins.Add(this, &JackpotHUD::OnChangeJackpotCoins);
  std::vector<int64_t> coins = JackpotCoins();
  // Amounts beyond the last item are dropped by the index check in SetCoins.
  for (int i = 0; i < static_cast<int>(coins.size()); ++i) SetCoins(i, coins[i]);
}

const std::vector<int64_t>& JackpotHUD::JackpotCoins() const {
  return jackpotCoinsDelegate ? jackpotCoinsDelegate->JackpotCoins()
                              : slotMachine->Info->GetSuggestFinalJackpotCoins();
}

void JackpotHUD::UpdateJackpotUnitIndex() {
  if (useForceKMBUnitIndex) DetermineKMBUnit();
}

// The first amount that is too long for its text decides.
void JackpotHUD::DetermineKMBUnit() {
  // Cleared first, so that when no amount is too long each item goes back to its own useKMB
  // setting.
  kmbUnitIndex_.reset();
  const std::vector<int64_t>& coins = JackpotCoins();
  for (size_t i = 0; i < std::min(coins.size(), jackpotItemList.size()); ++i) {
    int maxLength = jackpotItemList[i].maxLength;
    int length = MathUtils::DigitCount(std::max<int64_t>(coins[i], 0));
    if (maxLength == 0 || length <= maxLength) continue;
    // One to three digits too many give 0, four to six give 1. With maxLength 6, a 7-digit amount
    // gives (7 - 6 - 1) / 3 = 0 and a 10-digit one gives 1.
    kmbUnitIndex_ = (length - maxLength - 1) / 3;
    return;
  }
}

// Two steps: the true amount is stored and shown at once, then the text starts towards a slightly
// higher one that is not stored. GetCoins therefore keeps returning the true amount during the
// creep.
void JackpotHUD::SetCoins(int index, int64_t coins, bool immediately) {
  SetCoins(index, coins, true, true);
  if (immediately) return;
  float share = useGlobalSettings ? GLOBAL_SETTINGS_STARTING_PER : startingCoinPercentage;
  // The share is a fraction, not a percentage. With global settings a bet of 5,000 gives 50, so
  // 1,000,000 creeps to 1,000,050 in 60 seconds. The cast below drops fractions, so a bet of 50
  // gives no creep.
  float creep = share * static_cast<float>(slotMachine->GetCurrentTotalBet());
  SetCoins(index, coins + static_cast<int64_t>(creep), false, false);
}

void JackpotHUD::SetCoins(int index, int64_t coins, bool updateCoins, bool immediately) {
  // Machines may report more jackpots than there are items; the surplus ends here without effect.
  if (index < 0 || index >= Count()) return;
  JackpotItem& item = jackpotItemList[index];
  if (updateCoins) item.coins = coins;
  float time = useGlobalSettings ? GLOBAL_SETTINGS_ANIM_TIME : item.animationTime;
  NumberFormat format{.useComma = item.useComma, .prefix = item.prefix, .suffix = item.suffix};
  // The shared unit wins over the item's own choice, so an item with useKMB off is shortened too
  // while a unit is set.
  if (kmbUnitIndex_)
    format.kmb = StringUtils::KMBOption{.forceKMBUnitIndex = kmbUnitIndex_};
  else if (item.useKMB)
    format.kmb = StringUtils::KMBOption{.kiloStartingPoint = item.kiloStartingPoint};
  SetNumber(item.text, coins, format, immediately ? 0 : time);
}

int64_t JackpotHUD::GetCoins(int index) const {
  return index >= 0 && index < Count() ? jackpotItemList[index].coins : 0;
}
// With three items, 7 gives the last and -1 the first. The inner max keeps the upper bound of
// clamp from falling below the lower one; on an empty list, at() then throws.
JackpotHUD::JackpotItem& JackpotHUD::GetJackpotItem(int index) {
  return jackpotItemList.at(std::clamp(index, 0, std::max(Count() - 1, 0)));
}

// The amounts follow with the jackpots' own changes.
void JackpotHUD::OnTotalBetChange(int64_t) {
  // The delegate recomputes first because the unit is chosen from its amounts. Nothing is redrawn
  // here: a new unit shows at the next SetCoins.
  if (jackpotCoinsDelegate) jackpotCoinsDelegate->UpdateJackpotCoinsWhenBetChanged();
  UpdateJackpotUnitIndex();
}

void JackpotHUD::OnChangeJackpotCoins(int index, int64_t coins, bool isReset) {
  if (jackpotCoinsDelegate) {
    // With a delegate the announced amount is only a signal. The delegate must update this jackpot
    // before its list is read, and at() throws if the list has no such index.
    jackpotCoinsDelegate->UpdateJackpotCoin(index);
    coins = jackpotCoinsDelegate->JackpotCoins().at(index);
  }
  // A reset jumps to the new amount and creeps on from there; any other change is stored and
  // counted towards, with no creep after it.
  if (isReset)
    SetCoins(index, coins);
  else
    SetCoins(index, coins, true, false);
}

// --- tooltips

FIELDS(BenefitJackpotTooltip::TextOption, useComma, useKMB, kmbStartingPoint, kmbSpace,
       kmbMinLength, kmbIgnoreDecimalPointUnderKilos, kmbIgnorZeroDecimalPoint, prefix, sufix)
FIELDS(BenefitJackpotTooltip::DestinationInfo, target, offset, textOption)
FIELDS(BenefitJackpotTooltip, useAutoClose, autoCloseTime, disableWhenClose, unlockText, gradeList,
       destinationList)
METHODS(BenefitJackpotTooltip, Close)

void BenefitJackpotTooltip::Open(int index, int64_t unlockCoin) {
  LogDebug("BenefitJackpotNextTooltip Open - index : {0} , unlockCoin : {1}", index, unlockCoin);
  if (disableWhenClose) {
    object->SetActive(false);  // its animations begin anew
    object->SetActive(true);
  }
  // Leaves just the object of this grade active; an index past the list turns them all off.
  for (size_t i = 0; i < gradeList.size(); ++i)
    gradeList[i]->SetActive(static_cast<int>(i) == index);
  if (index < static_cast<int>(destinationList.size())) {
    const DestinationInfo& destination = destinationList[index];
    const TextOption& option = destination.textOption;
    NumberFormat format{
        .useComma = option.useComma, .prefix = option.prefix, .suffix = option.sufix};
    if (option.useKMB)
      format.kmb = StringUtils::KMBOption{
          .kiloStartingPoint = option.kmbStartingPoint,
          .space = option.kmbSpace,
          .minLength = option.kmbMinLength,
          .ignoreDecimalPointUnderKilos = option.kmbIgnoreDecimalPointUnderKilos,
          .ignorZeroDecimalPoint = option.kmbIgnorZeroDecimalPoint};
    if (unlockText) unlockText->text = Say(format.Write(unlockCoin));
    object->SetPosition(destination.target->ToWorld(destination.offset));
  }
  // A timer still running from an earlier Open would otherwise close this one too soon.
  CancelInvoke("Close");
  if (useAutoClose) Invoke("Close", autoCloseTime);
}

// With disableWhenClose off this changes nothing, and the object stays as it is.
void BenefitJackpotTooltip::Close() {
  if (disableWhenClose) object->SetActive(false);
}
// Stops the pending timer when something else hides the tooltip, so that it can't cut a later
// opening short.
void BenefitJackpotTooltip::OnDisabled() { CancelInvoke("Close"); }

// --- what the bet unlocks

FIELDS(BenefitJackpotHUD::ColorInfo, target, on, off)
FIELDS(BenefitJackpotHUD::AlphaInfo, target, on, off)
FIELDS(BenefitJackpotHUD::GameObjectInfo, onList, offList)
FIELDS(BenefitJackpotHUD::AnimationParameterInfo, parameterType, triggerValue, floatValue,
       boolValue, intValue, skipAtFirstUpdate, skipParameterType, skipTriggerValue, skipFloatValue,
       skipBoolValue, skipIntValue)
FIELDS(BenefitJackpotHUD::AnimatorInfo, target, on, off)
FIELDS(BenefitJackpotHUD::SoundInfo, on, off)
FIELDS(BenefitJackpotHUD::Item, isOn, effectOn, effectOff, button, useColor, colorInfoList,
       useAlpah, alphaInfoList, useGameObject, gameObjectInfo, useAnimator, animatorInfoList,
       useSound, soundInfoList)
FIELDS(BenefitJackpotHUD, changeBetCondition, ignoreBenefitIndexList, nextTooltip, unlockTooltip,
       disableFirstUpdateNextTooltip, disableFirstUpdateUnlockTooltip, onValueChanged, itemList)

void BenefitJackpotHUD::OnEnabled() { latestTotalBetForNotEqual_ = 0; }

void BenefitJackpotHUD::OnSlotMachineAwake() {
  slotMachine = object->GetComponentInParent<SlotMachine>(true);
  AllTooltipsClose();
}

// The first pass is forced, so each item is drawn even if its saved isOn already matches, and it
// runs without effects or sounds. Bet changes are listened to only afterwards.
void BenefitJackpotHUD::OnSlotMachineStart() {
  isFirstUpdate_ = true;
  UpdateItems(true, false);
  slotMachine->OnTotalBetChange.Add(this, &BenefitJackpotHUD::OnTotalBetChange);
}

void BenefitJackpotHUD::OnTotalBetChange(int64_t totalBet) {
  latestTotalBetForNotEqual_ = totalBet;
  UpdateItems(false, true);
}

// Works out which items the present bet unlocks, redraws those that changed and opens the fitting
// tooltip. The bet is taken from the machine's info, not from the event's argument.
void BenefitJackpotHUD::UpdateItems(bool force, bool isEffectOn) {
  const SlotMachineInfo& info = *slotMachine->Info;
  benefitRangeList_.clear();
  for (int grade = 0; grade < info.GetBenefitRangeCount(); ++grade)
    if (std::ranges::count(ignoreBenefitIndexList, grade) == 0)
      benefitRangeList_.push_back(info.GetBenefitIndex(grade));
  int reached = 0;
  for (int betIndex : benefitRangeList_) {
    // Stopping at the first threshold out of reach relies on the list rising.
    if (betIndex > info.TotalBetIndex) break;
    ++reached;
  }

  // The last ones are unlocked first; those without a threshold are always on.
  int firstOn = static_cast<int>(benefitRangeList_.size()) - reached;
  int unlocked = -1, next = -1;  // the smallest that went on, and off
  for (int i = 0; i < static_cast<int>(itemList.size()); ++i) {
    Item& item = itemList[i];
    if (item.button) {
      // This runs again at each bet change, so the old handler is removed or a single tap would
      // count several times. It comes before the skip below, so unchanged items get their handler
      // as well.
      item.button->onClick.Clear();
      item.button->onClick.Add(this, [this, i] { OnButtonClick(i); });
    }
    bool on = i >= firstOn;
    if (on == item.isOn && !force) continue;
    item.isOn = on;
    // A reference, so the line below writes to whichever of the two indices fits this item.
    int& first = on ? unlocked : next;
    if (first < 0) first = i;
    onValueChanged(i, on, isFirstUpdate_);
    item.Show(isFirstUpdate_, isEffectOn);
  }
  // Raising the bet sets only `unlocked` and lowering it only `next`. The forced first pass can
  // set both; the unlock tooltip then comes last and closes the other.
  OpenTooltip(nextTooltip, disableFirstUpdateNextTooltip, next);
  OpenTooltip(unlockTooltip, disableFirstUpdateUnlockTooltip, unlocked);
  // Cleared last, since the items, the listeners and the tooltips above all read it.
  isFirstUpdate_ = false;
}

void BenefitJackpotHUD::OpenTooltip(Ref<BenefitJackpotTooltip> tooltip, bool disabledAtFirst,
                                    int index) {
  if (!tooltip || index < 0 || (isFirstUpdate_ && disabledAtFirst)) return;
  AllTooltipsClose();
  tooltip->Open(index, UnlockingBet(index));
}

void BenefitJackpotHUD::AllTooltipsClose() {
  if (nextTooltip) nextTooltip->Close();
  if (unlockTooltip) unlockTooltip->Close();
}

// One without a threshold has the lowest bet.
int64_t BenefitJackpotHUD::UnlockingBet(int index) const {
  int range = static_cast<int>(benefitRangeList_.size()) - 1 - index;
  return slotMachine->Info->GetTotalBet(range < 0 ? 0 : benefitRangeList_[range]);
}

void BenefitJackpotHUD::OnButtonClick(int index) {
  const SlotMachineInfo& info = *slotMachine->Info;
  // Taps count only while the machine is idle and outside auto spin, free spins and respins, so
  // the bet can't be changed in the middle of a round.
  if (slotMachine->autoSpin || info.IsFreespin || info.IsRespin || info.IsLinkRespin ||
      slotMachine->CurrentState != SlotMachineState::IDLE || !slotMachine->MachineUI)
    return;
  int64_t wanted = UnlockingBet(index);
  // Less asks only for a higher bet, while NotEqual can also lower it. NotEqual compares with the
  // last bet announced or asked for, not with the current one.
  bool asks = changeBetCondition == ChangeBetCondition::NotEqual
                  ? wanted != latestTotalBetForNotEqual_
                  : info.CurrentTotalBet() < wanted;
  if (!asks) return;
  // Noted before the request, so that under NotEqual a second tap on the same item isn't sent
  // again while the bet has yet to change.
  latestTotalBetForNotEqual_ = wanted;
  slotMachine->MachineUI->RequestTotalBet(wanted);
}

void BenefitJackpotHUD::Item::Show(bool isFirstUpdate, bool isEffectOn) const {
  if (useColor)
    for (const ColorInfo& info : colorInfoList) info.target->color = isOn ? info.on : info.off;
  if (useAlpah)
    for (const AlphaInfo& info : alphaInfoList) info.target->SetAlpha(isOn ? info.on : info.off);
  if (useAnimator)
    for (const AnimatorInfo& info : animatorInfoList)
      (isOn ? info.on : info.off).Set(*info.target, isFirstUpdate);
  if (useGameObject) {
    for (const Ref<SceneObject>& each : gameObjectInfo.onList) {
      each->SetActive(false);  // what it plays begins anew
      each->SetActive(isOn);
    }
    for (const Ref<SceneObject>& each : gameObjectInfo.offList) each->SetActive(!isOn);
  }
  if (useSound && isEffectOn)
    for (const SoundInfo& info : soundInfoList) Play(isOn ? info.on : info.off);
  // Both effects are switched off first, which also restarts the one that is shown. Without
  // isEffectOn neither comes back, so entering the machine plays none.
  for (const auto& [effect, shown] : {std::pair(effectOn, isOn), std::pair(effectOff, !isOn)}) {
    if (!effect) continue;
    effect->SetActive(false);
    if (shown && isEffectOn) effect->SetActive(true);
  }
}

void BenefitJackpotHUD::AnimationParameterInfo::Set(Animator& animator, bool isFirstUpdate) const {
  // On the first update the skip set replaces type, name and value together. If its type is left
  // at None, the animator is not touched at all.
  bool skip = isFirstUpdate && skipAtFirstUpdate;
  const std::string& name = skip ? skipTriggerValue : triggerValue;
  switch (skip ? skipParameterType : parameterType) {
    case AnimationParameterType::None: break;
    case AnimationParameterType::Trigger: animator.SetTrigger(name); break;
    case AnimationParameterType::Int:
      animator.SetInteger(name, skip ? skipIntValue : intValue);
      break;
    case AnimationParameterType::Float:
      animator.SetFloat(name, skip ? skipFloatValue : floatValue);
      break;
    case AnimationParameterType::Bool:
      animator.SetBool(name, skip ? skipBoolValue : boolValue);
      break;
  }
}

}  // namespace slots
