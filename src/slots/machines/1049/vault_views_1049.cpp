/*
 * Shows how full the three vaults are and what a vault symbol holds. The HUD keeps a step for each
 * vault and turns changes of it into animator triggers whose names contain the step. A vault
 * symbol hides all its items, picks the one view that fits the bonus, fills it, and then publishes
 * the same bonus in words as the symbol's value. Enabling a symbol hides its items again, so it
 * starts out closed.
 */
#include "slots/machines/1049/vault_views_1049.h"

#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1049/slot_machine_1049.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {
namespace {

std::string VaultBonusInWords(const BonusVaultSymbolInfo1049& bonus) {
  switch (bonus.vaultBonusType) {
    case VaultBonusType::Gold: return "gold";
    case VaultBonusType::DP: return bonus.value;
    case VaultBonusType::ExtraSpin: return bonus.value + (bonus.origin > 1 ? " spins" : " spin");
    // The other types are jackpots here, since Set returns on None before it asks for words.
    default: return Say("{0} of {1}", bonus.value, Say(EnumName(bonus.vaultBonusType)));
  }
}

}  // namespace

FIELDS(VaultHUD1049, vault1, vault2, vault3, purpleVaultTrailPoint, redVaultTrailPoint,
       greenVaultTrailPoint)
FIELDS(BaseVaultBonus1049)
FIELDS(VaultBonusText1049, text)
FIELDS(VaultBonusFreegame1049, freespinDisplay, freespinsDisplay)
FIELDS(VaultBonusJackpot1049, animator, animTriggerOnEnable, grand, major, minor, mini)
FIELDS(VaultBonusMovableEffect1049, movableEffect, vaultBonus)
FIELDS(VaultSymbol1049, dpText, extraSpinText, jackpotText, gold, goldAnimator, openBack)

// --- the three vaults

void VaultHUD1049::Skip(VaultFeature vault, int step, bool force) {
  int shown = GetCurrentStep(vault);
  Ref<Animator> animator = GetAnimator(vault);
  // force replays the animation of a step that is already shown. Without an animator the stored
  // step stays as it is too.
  if (!animator || (step == shown && !force)) return;
  // A trigger still pending from an earlier Hit or Upgrade could otherwise fire after the skip.
  LudraExtensions::ResetAllTriggers(*animator);
  // A jump to the top has its own trigger for each starting step: from step 0 it is Skip5_1. The
  // clamp gives a forced skip that already starts at MAX_STEP the last of these names.
  if (step == MAX_STEP)
    animator->SetTrigger(Format("Skip5_{0}", std::clamp(shown, 0, MAX_STEP - 1) + 1));
  else if (step >= 0 && step < MAX_STEP)
    animator->SetTrigger(Format("Skip{0}", step));
  SetCurrentStep(vault, step);
}

void VaultHUD1049::Hit(VaultFeature vault, int step) {
  if (step >= 0 && step < MAX_STEP) GetAnimator(vault)->SetTrigger(Format("Hit{0}", step));
}

void VaultHUD1049::Upgrade(VaultFeature vault, int step) {
  // Steps 0 and MAX_STEP have no upgrade trigger, so the stored step doesn't change for them.
  if (step <= 0 || step >= MAX_STEP) return;
  GetAnimator(vault)->SetTrigger(Format("Upgrade{0}", step));
  SetCurrentStep(vault, step);
}

int VaultHUD1049::GetCurrentStep(VaultFeature vault) const {
  // A vault that has no stored step yet counts as step 0.
  return steps_.contains(vault) ? steps_.at(vault) : 0;
}
void VaultHUD1049::SetCurrentStep(VaultFeature vault, int step) {
  if (LudraExtensions::Contains(kVaults, vault)) steps_[vault] = step;
}

Vec2 VaultHUD1049::GetVaultPosition(VaultFeature vault) const {
  if (vault == VaultFeature::Red) return redVaultTrailPoint->Position();
  return (vault == VaultFeature::Green ? greenVaultTrailPoint : purpleVaultTrailPoint)->Position();
}

Ref<Animator> VaultHUD1049::GetAnimator(VaultFeature vault) const {
  switch (vault) {
    case VaultFeature::Purple: return vault1;
    case VaultFeature::Red: return vault2;
    case VaultFeature::Green: return vault3;
    default: return {};
  }
}

void VaultHUD1049::Describe(Description& out) {
  out.HideChildren();
  out.Line("Vaults:");
  for (VaultFeature vault : kVaults)
    out.Add(Format("{0} {1}/{2}", vault, GetCurrentStep(vault), MAX_STEP));
}

// --- bonuses

void VaultBonusText1049::Set(const BonusVaultSymbolInfo1049& bonus) { text->text = bonus.value; }

void VaultBonusFreegame1049::Set(const BonusVaultSymbolInfo1049& bonus) {
  Base::Set(bonus);
  // The two tests are opposites, so just one caption shows: 1 gives the singular, 2 the plural.
  freespinDisplay->SetActive(bonus.origin < 2);
  freespinsDisplay->SetActive(bonus.origin > 1);
}

void VaultBonusJackpot1049::Initialize() {
  // Both OnCreated and Set come here. Without the guard, a creation after the first Set would hide
  // the item that Set had shown.
  if (std::exchange(isInit_, true)) return;
  for (const auto* word : {&grand, &major, &minor, &mini}) ShowOnly(*word, -1);
}

void VaultBonusJackpot1049::OnEnabled() {
  if (animator && !animTriggerOnEnable.empty()) animator->SetTrigger(animTriggerOnEnable);
}

void VaultBonusJackpot1049::Set(const BonusVaultSymbolInfo1049& bonus) {
  Initialize();
  // Hide the previous item before the None check, so that a bonus without a jackpot leaves nothing
  // visible.
  SetShown(currentTarget_, false);
  Jackpot jackpot = ConvertVaultBonusTypeToJackpot(bonus.vaultBonusType);
  if (jackpot == Jackpot::None) return;
  // The order must match the numeric values of Jackpot, which index it: value 1 with origin 2
  // shows major[2].
  const std::array words{&grand, &major, &minor, &mini};
  currentTarget_ = ItemAt(*words[static_cast<size_t>(jackpot)], bonus.origin);
  SetShown(currentTarget_, true);
}

// --- a vault symbol

void VaultSymbol1049::OnCreated() {
  Ref<Symbol> symbol = GetComponent<Symbol>();
  // The handler uses openBack unchecked, so it is added only when there is one.
  if (openBack)
    symbol->onVisualActivationChange.Add(this, &VaultSymbol1049::OnVisualActivationChange);
  // The reel hands over the strip's encoded bonus, which a closed vault must not give away.
  symbol->onExtraValueChange.Add(this, [this](const std::string&) { ShowInWords(words_); });
}

// The terminal shows a symbol's value beside its id.
void VaultSymbol1049::ShowInWords(std::string words) {
  // Taken by value because the callback in OnCreated passes words_ itself.
  words_ = std::move(words);
  GetComponent<Symbol>()->SetValue(words_);
}

void VaultSymbol1049::OnVisualActivationChange(Ref<Symbol>, SymbolVisualType type, bool isOn) {
  // Only a visual that turns on decides about the back, so one that turns off can't undo its
  // successor's choice.
  if (!isOn) return;
  openBack->SetActive(type == SlotMachine1049::VISUAL_VAULT_OPEN ||
                      type == SlotMachine1049::VISUAL_VAULT_IDLE);
}

void VaultSymbol1049::Set(const BonusVaultSymbolInfo1049& bonus, float scale) {
  HideAllItems();
  Ref<BaseVaultBonus1049> view;
  switch (bonus.vaultBonusType) {
    case VaultBonusType::None: return;
    case VaultBonusType::Gold: break;
    case VaultBonusType::DP: view = dpText; break;
    case VaultBonusType::ExtraSpin: view = extraSpinText; break;
    default: view = jackpotText;
  }
  // Fill the view before it is activated, as the jackpot view fires its animator trigger on being
  // enabled.
  if (view) view->Set(bonus);
  Ref<SceneObject> shown = view ? Ref<SceneObject>(view->object) : gold;
  shown->SetActive(true);
  shown->SetLocalScale({scale, scale, 1});
  ShowInWords(VaultBonusInWords(bonus));
}

void VaultSymbol1049::SetWithDelay(float delay, BonusVaultSymbolInfo1049 bonus, float scale) {
  // The closure owns the bonus, so the caller's copy needn't outlive the delay.
  After(delay, [this, bonus = std::move(bonus), scale] { Set(bonus, scale); });
}
void VaultSymbol1049::HideAllItems() {
  dpText->object->SetActive(false);
  extraSpinText->object->SetActive(false);
  jackpotText->object->SetActive(false);
  gold->SetActive(false);
  // Clears the value too, or the symbol would still tell what a closed vault holds.
  ShowInWords({});
}

void VaultSymbol1049::HitGold() {
  if (goldAnimator) goldAnimator->SetTrigger(GOLD_EFFECT_ANIM);
}

}  // namespace slots::s1049
