// Vault symbols: their doors, their trails to the three vaults, and the bonuses inside.
#include "engine/text/format.h"
#include "slots/machines/1049/slot_machine_1049.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

// --- finding them

VaultFeature SlotMachine1049::ConvertSymbolIdToVaultFeature(std::string_view id) {
  // Golden vaults and all other symbols give None, which callers take to mean that no trail flies.
  if (id == ID_SYMBOL_VAULT_RED) return VaultFeature::Red;
  if (id == ID_SYMBOL_VAULT_GREEN) return VaultFeature::Green;
  return id == ID_SYMBOL_VAULT_PURPLE ? VaultFeature::Purple : VaultFeature::None;
}

auto SlotMachine1049::VaultsOnReel(int reelIndex) const -> std::vector<Vault> {
  std::vector<Vault> vaults;
  const BaseReel& reel = *GetCurrentReelGroup()->GetReel(reelIndex);
  // The stop index belongs to the lowest row, so with a stop at 40 the symbol in row 2 reads its
  // bonus from position 42. SetReelStripForVaultBonus writes with the same sum, and the two must
  // stay alike.
  int stop = Info->SpinResult.GetStopInfo(reelIndex).stopIndexOnReelStrip;
  for (int row = 0; row < reel.mainSymbolsLength; ++row)
    if (Ref<Symbol> symbol = reel.GetMainSymbol(row); symbol->isBonus)
      vaults.push_back(
          {symbol, ConvertReelStripValueToVaultBonus(reel.reelStrip.GetValue(stop + row))});
  return vaults;
}

auto SlotMachine1049::VaultsInPayOrder() const -> std::vector<Vault> {
  std::vector<Vault> vaults;
  // With vaults in rows 0 and 2 of a reel, row 2 comes first here.
  for (int reel = 0; reel < GetCurrentReelGroup()->Column(); ++reel)
    std::ranges::reverse_copy(VaultsOnReel(reel), std::back_inserter(vaults));
  return vaults;
}

// --- landing and opening

void SlotMachine1049::OnReelStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // Slowdown brings the sounds and Bounce the doors. In a red game the doors don't open here but
  // one at a time in ResultVaultBonusBySymbol.
  if (state != ReelState::Slowdown && state != ReelState::Bounce) return;
  if (!reel->object->IsActive() || CurrentFeatureInfo().IsNudge(reelIndex)) return;
  if (state == ReelState::Slowdown) return PlayVaultAppearSounds(reelIndex);
  // Nothing waits for a reel without vaults: after the delay it may be spinning again.
  if (isRedVaultFeatureOn_ || !ContainsVaultSymbolsAtReel(reelIndex)) return;
  // Counted now and not at the launch, which follows 0.85 s later in a regular spin. Otherwise a
  // state that waits for the trails could find none and go on too early.
  UpdateVaultTrailEffectCountByReel(reelIndex);
  VaultDoorOpenType door = GetValidVaultDoorOpenType();
  if (isGreenVaultFeatureOn_ || isPurpleVaultFeatureOn_)  // the trails fly with the result
    StartRoutine(OpenVaultSymbolsByReel(vaultFullOpenDelay, reelIndex, door));
  else
    StartRoutine(OpenVaultSymbolsAndPlayTrailEffect(vaultFullOpenDelay, reelIndex, door));
}

void SlotMachine1049::PlayVaultAppearSounds(int reelIndex) const {
  for (const Vault& vault : VaultsOnReel(reelIndex)) {
    const std::string& id = vault.symbol->id;
    if (id == ID_SYMBOL_VAULT_GOLDEN) Play(goldenVaultSymbolAppearSFX);
    if (id == ID_SYMBOL_VAULT_RED) Play(redVaultSymbolAppearSFX);
    if (id == ID_SYMBOL_VAULT_GREEN) Play(greenVaultSymbolAppearSFX);
    if (id == ID_SYMBOL_VAULT_PURPLE) Play(purpleVaultSymbolAppearSFX);
  }
}

auto SlotMachine1049::GetValidVaultDoorOpenType() const -> VaultDoorOpenType {
  return CurrentReelMode == ReelMode::Regular ? VaultDoorOpenType::Half : VaultDoorOpenType::Full;
}

Routine SlotMachine1049::OpenVaultSymbolsByReel(float delay, int reelIndex,
                                                VaultDoorOpenType type) {
  // The vaults are looked up after the delay, so the caller must make sure that the reel still
  // shows the same spin by then.
  if (delay > 0) co_await Wait(delay);
  for (const Vault& vault : VaultsOnReel(reelIndex)) {
    OpenVaultSymbol(*vault.symbol, type);
    Play(type == VaultDoorOpenType::Half ? vaultSymbolOpenSFX : vaultSymbolFullOpenSFX);
    // Gold fills an open vault until HitAndTrailVaultSymbolsForResultStart puts the real bonus in
    // its place.
    if (type == VaultDoorOpenType::Full)
      ShowVaultSymbolBonus(*vault.symbol, {VaultBonusType::Gold}, vaultFullOpenBonusDelay);
  }
}

Routine SlotMachine1049::OpenVaultSymbolsAndPlayTrailEffect(float delay, int reelIndex,
                                                            VaultDoorOpenType type) {
  co_await OpenVaultSymbolsByReel(delay, reelIndex, type);
  // Lets the open door be seen for a moment before the trail leaves it.
  co_await Wait(vaultHalfFullOpenAfterDelay);
  PlayVaultTrailEffectByReel(reelIndex);
}

void SlotMachine1049::OpenVaultSymbol(Symbol& symbol, VaultDoorOpenType type) {
  bool isHalf = type == VaultDoorOpenType::Half;
  SymbolVisualType opening = isHalf ? VISUAL_VAULT_OPEN : VISUAL_VAULT_OPEN_FULL;
  SymbolVisualType open = isHalf ? VISUAL_VAULT_IDLE : VISUAL_VAULT_IDLE_FULL;
  SymbolVisualType shown = symbol.GetVisual().visualType;
  // A vault that is opening or open doesn't start over, and one that has been closed stays closed.
  if (shown == opening || shown == open || shown == VISUAL_VAULT_CLOSE) return;
  symbol.SetVisual(opening);
  symbol.SetVisual(open);
}

void SlotMachine1049::ShowVaultSymbolBonus(Symbol& symbol, const BonusVaultSymbolInfo1049& bonus,
                                           float delay) const {
  // The symbols of the taller reels need a smaller bonus, at 0.6 of the usual size.
  float scale = isPurpleVaultFeatureOn_ ? purpleVaultBonusScale : 1;
  Ref<VaultSymbol1049> view = symbol.GetComponent<VaultSymbol1049>();
  delay > 0 ? view->SetWithDelay(delay, bonus, scale) : view->Set(bonus, scale);
}

void SlotMachine1049::ResetVaultBonusSymbols() const {
  // Reaches only the symbols on the current reels, so call it before the reel group changes.
  for (const Vault& vault : VaultsInPayOrder())
    vault.symbol->GetComponent<VaultSymbol1049>()->HideAllItems();
}

// --- trails to the three vaults

bool SlotMachine1049::IsVaultTrailEffectPlaying() const {
  return std::ranges::any_of(vaultTrailEffectCountList_,
                             [](const auto& entry) { return entry.second > 0; });
}

void SlotMachine1049::UpdateVaultTrailEffectCountByReel(int reelIndex) {
  // Must count just those vaults for which PlayVaultTrailEffect launches a trail. If a golden one
  // were counted, nothing would ever count it down, and waiting for the trails would not end.
  for (const Vault& vault : VaultsOnReel(reelIndex))
    if (auto colour = ConvertSymbolIdToVaultFeature(vault.symbol->id); colour != VaultFeature::None)
      ++vaultTrailEffectCountList_[colour];
}

void SlotMachine1049::PlayVaultTrailEffectByReel(int reelIndex) {
  for (const Vault& vault : VaultsOnReel(reelIndex)) PlayVaultTrailEffect(vault);
}

void SlotMachine1049::PlayVaultTrailEffect(const Vault& vault) {
  VaultFeature colour = ConvertSymbolIdToVaultFeature(vault.symbol->id);
  if (colour == VaultFeature::None) return;
  // The pool has a separate set of trails for each colour.
  Ref<MovableEffect> trail = vaultTrailEffectPool_.Get(EnumName(colour));
  Play(vaultSymbolTrailSFX);
  // Both callbacks run after this method has returned, so they capture the trail and the vault by
  // value. The first gives the trail back to its pool, the second acts on the landing.
  trail->Play(
      vault.symbol->object->Position(), vaultHUD->GetVaultPosition(colour),
      [this, colour, trail] { vaultTrailEffectPool_.Return(EnumName(colour), trail); },
      [this, colour, vault](MovableEffect::State state) {
        // The callback is told of other states of the flight too; the counter may go down only
        // once per trail.
        if (state != MovableEffect::State::EndEffect) return;
        // In a free game a vault that holds no bonus shuts once its trail has landed. The bonus
        // tested here is the one read at the launch.
        if (CurrentReelMode == ReelMode::Free && vault.bonus.vaultBonusType == VaultBonusType::None)
          vault.symbol->SetVisual(VISUAL_VAULT_CLOSE);
        OnVaultTrailArrived(colour);
      });
}

// Only the last trail of a colour changes what its vault shows.
void SlotMachine1049::OnVaultTrailArrived(VaultFeature colour) {
  // Three red trails take the count to 2, 1 and 0, so only the third is the last. This must run
  // for each landing, including those that change nothing on the HUD.
  bool isLast = --vaultTrailEffectCountList_[colour] <= 0;
  const VaultPotInfo1049& pot = CurrentFeatureInfo().GetVaultPot(colour);
  if (pot.isMaxStep) {
    if (!isLast) return;
    // The sound marks the moment when the vault reaches its highest step; if the HUD shows that
    // step already, it stays silent.
    if (vaultHUD->GetCurrentStep(colour) != VaultHUD1049::MAX_STEP) Play(vaultSymbolTriggerSFX);
    vaultHUD->Skip(colour, VaultHUD1049::MAX_STEP, false);
  } else if (isLast && pot.isUpgrade) {
    vaultHUD->Upgrade(colour, pot.currentStep);
  } else {
    // Taken by each trail before the last, and also by the last one if the spin brought no
    // upgrade.
    vaultHUD->Hit(colour);
  }
}

// --- the start of a result in the green and the purple free game

float SlotMachine1049::VaultHitInterval() const {
  // Green wins when both features are on.
  return isGreenVaultFeatureOn_ ? hitGreenInterval : hitPurpleInterval;
}

Routine SlotMachine1049::HitAndTrailAllVaultSymbols() {
  co_await Wait(hitPurpleAndGreenStartDelay);
  co_await WaitForEndOfMapTrailEffect();
  // Vaults must be fully open before they are hit. Which animation to wait for depends on the
  // reels: the purple ones use the half door's.
  co_await WaitForEndOfSymbolsSpineAnimation(std::string(
      isPurpleVaultFeatureOn_ ? VAULT_HALF_DOOR_OPEN_ANIM_NAME : VAULT_DOOR_OPEN_ANIM_NAME));
  for (int reel = 0; reel < GetCurrentReelGroup()->Column(); ++reel) {
    if (!ContainsVaultSymbolsAtReel(reel)) continue;
    // After a forced stop the reels start together instead of one after another. In a green game
    // three reels then take 1.15 s and not 3.45 s.
    if (IsForceStop)
      StartRoutine(HitAndTrailVaultSymbolsForResultStart(reel));
    else
      co_await HitAndTrailVaultSymbolsForResultStart(reel);
  }
  // Nobody awaits the routines started above, so this adds up their own three waits to outlast
  // them.
  if (IsForceStop)
    co_await Wait(vaultCoinHitDuration + hitPurpleAndGreenBonusDelay + VaultHitInterval());
  // These trails were counted when the reels landed, so the count falls to zero only after each
  // has arrived.
  co_await WaitForEndOfVaultTrailEffect();
}

Routine SlotMachine1049::HitAndTrailVaultSymbolsForResultStart(int reelIndex) {
  // The list is kept through the waits, so all loops below work on the same symbols and bonuses.
  std::vector<Vault> vaults = VaultsOnReel(reelIndex);
  for (const Vault& vault : vaults) vault.symbol->GetComponent<VaultSymbol1049>()->HitGold();
  co_await Wait(vaultCoinHitDuration);
  // An empty bonus replaces the gold before the trail leaves; the real one appears 0.15 s later.
  for (const Vault& vault : vaults) ShowVaultSymbolBonus(*vault.symbol, {});
  PlayVaultTrailEffectByReel(reelIndex);
  co_await Wait(hitPurpleAndGreenBonusDelay);
  for (const Vault& vault : vaults) ShowVaultSymbolBonus(*vault.symbol, vault.bonus);
  co_await Wait(VaultHitInterval());
}

// --- bonuses

// The server lists them reel by reel, each from the bottom up.
void SlotMachine1049::SetReelStripForVaultBonus() {
  // Values from an earlier spin have to go first, since only cells with a bonus are written below.
  ClearReelStripValues();
  const FeatureInfo1049& info = CurrentFeatureInfo();
  const ReelGroup& reels = *GetCurrentReelGroup();
  int next = 0;
  for (auto [reel, row] : CellsFromBottom(reels)) {
    // Ends as soon as the server's list is used up, which also keeps the index in range; an empty
    // list leaves the strips cleared.
    if (next == info.GetBonusVaultSymbolCount()) return;
    ReelStrip& strip = reels.GetReel(reel)->reelStrip;
    int position = Info->SpinResult.GetStopInfo(reel).stopIndexOnReelStrip + row;
    const std::string& id = strip.GetID(position);
    // Skipped cells use up no entry. With golden, red and golden in this order, the first entry
    // goes to the first cell and the second to the third. Green vaults take one only in the green
    // game, red and purple ones never.
    if (id != ID_SYMBOL_VAULT_GOLDEN && !(id == ID_SYMBOL_VAULT_GREEN && isGreenVaultFeatureOn_))
      continue;
    BonusVaultSymbolInfo1049 bonus = info.GetBonusVaultSymbol(next++);
    // The strip value is the only place where the bonus is kept. VaultsOnReel turns it back into a
    // bonus whenever the vaults are listed.
    strip.SetValue(position, ConvertVaultBonusToReelStripValue(bonus));
    LogDebug("Vault Bonus - pos : {0},{1} , type : {2} , value : {3}", reel, row,
             bonus.vaultBonusType, bonus.value);
  }
}

// A later spin may stop on the same vault without a bonus for it.
void SlotMachine1049::ClearReelStripValues() {
  // Clears the whole strips, not just the visible part, but only those of the current reel group.
  const ReelGroup& reels = *GetCurrentReelGroup();
  for (BaseReel& reel : reels.Reels()) {
    ReelStrip& strip = reel.reelStrip;
    for (int i = 0; i < strip.Length(); ++i) strip.SetValue(i, {});
  }
}

Completion<> SlotMachine1049::PlayVaultBonusTrailEffect(const Vault& vault) {
  Completion<> arrived;
  VaultBonusType type = vault.bonus.vaultBonusType;
  Ref<VaultBonusMovableEffect1049> trail = vaultBonusTrailEffectPool_.Get(EnumName(type));
  // A type without a trail in the pool counts as arrived at once, so a caller that waits for it
  // goes straight on.
  if (!trail) {
    arrived.Set();
    return arrived;
  }
  // Coins fly to the total win and extra spins to the spin counter. For a jackpot, the bonus value
  // picks the light of that jackpot to fly to.
  Vec2 target = type == VaultBonusType::DP ? MachineUI->GetTotalWinCoinsPosition()
                : type == VaultBonusType::ExtraSpin
                    ? MachineUI->GetFreeSpinPosition()
                    : expandedJackpotHUD->GetJackpotPosition(ConvertVaultBonusTypeToJackpot(type),
                                                             vault.bonus.origin);
  // The trail comes from a pool and may still show an earlier bonus, so it is set before it flies.
  trail->Bonus()->Set(vault.bonus);
  trail->Effect()->Play(
      vault.symbol->object->Position(), target,
      [this, type, trail] { vaultBonusTrailEffectPool_.Return(EnumName(type), trail); },
      [this, arrived](MovableEffect::State state) {
        if (state == MovableEffect::State::Move) Play(vaultBonusTrailStartSFX);
        if (state != MovableEffect::State::EndEffect) return;
        Play(vaultBonusTrailEndSFX);
        // Releases the caller when the end effect begins, so the payment doesn't wait until the
        // trail is back in its pool.
        arrived.Set();
      });
  return arrived;
}

Routine SlotMachine1049::ResultVaultsBonus() {
  // A purple game on its own has no bonuses to pay.
  if (!isRedVaultFeatureOn_ && !isGreenVaultFeatureOn_) co_return;
  bool containsBonus = false;
  // A forced stop shortens only games without red. Red vaults are still closed at this point and
  // have to be opened one by one.
  if (IsForceStop && !isRedVaultFeatureOn_) {
    containsBonus = co_await ResultVaultBonusAll();
  } else {
    for (const Vault& vault : VaultsInPayOrder()) {
      // Vaults without a bonus still get their turn and their time, but don't call for the delay
      // at the end.
      containsBonus |= vault.bonus.vaultBonusType != VaultBonusType::None;
      co_await ResultVaultBonusBySymbol(vault);
    }
  }
  if (containsBonus) co_await Wait(vaultResultEndDelay);
}

Routine SlotMachine1049::ResultVaultBonusBySymbol(Vault vault) {
  if (isRedVaultFeatureOn_) {
    Play(vaultSymbolFullOpenSFX);
    // Red doors were left shut when the reel landed, so this is where the player first sees what
    // is inside.
    OpenVaultSymbol(*vault.symbol, GetValidVaultDoorOpenType());
    co_await Wait(resultRedOpenDuration);
    ShowVaultSymbolBonus(*vault.symbol, vault.bonus);
    co_await Wait(resultRedBonusDuration);
  } else {
    co_await Wait(resultPurpleAndGreenBonusDuration);
  }
  VaultBonusType type = vault.bonus.vaultBonusType;
  // Comes after the waits, so an empty red vault still opens before the next one has its turn.
  if (type == VaultBonusType::None) co_return;
  // The amount changes only when the trail has reached its target.
  co_await PlayVaultBonusTrailEffect(vault).Wait();
  if (type == VaultBonusType::ExtraSpin) co_await ResultVaultBonusFreeGame(vault.bonus.origin);
  if (type == VaultBonusType::DP) co_await ResultVaultBonusDP(vault.bonus.origin);
  if (IsJackpotBonusType(type)) co_await ResultVaultBonusJackpot(vault.bonus);
}

// After a forced stop in the green game, all coins and all spins are paid at once.
Task<bool> SlotMachine1049::ResultVaultBonusAll() {
  co_await Wait(resultPurpleAndGreenBonusDuration);
  std::vector<Routine> payments;
  payments.push_back(ResultVaultBonusSum(VaultBonusType::DP));
  payments.push_back(ResultVaultBonusSum(VaultBonusType::ExtraSpin));
  // Coins and spins are paid side by side, so the longer of the two sets the time.
  co_await WhenAll(std::move(payments));
  co_return SumOfVaultBonuses(VaultBonusType::DP) > 0 ||
      SumOfVaultBonuses(VaultBonusType::ExtraSpin) > 0;
}

int64_t SlotMachine1049::SumOfVaultBonuses(VaultBonusType type) const {
  int64_t sum = 0;
  for (const Vault& vault : VaultsInPayOrder())
    if (vault.bonus.vaultBonusType == type) sum += vault.bonus.origin;
  // With coin vaults of 500 and 300 the sum for DP is 800, paid as one amount by
  // ResultVaultBonusSum.
  return sum;
}

// Every bonus sends a trail, of whatever type it is.
Routine SlotMachine1049::ResultVaultBonusSum(VaultBonusType type) {
  std::vector<Completion<>> arrivals;
  for (const Vault& vault : VaultsInPayOrder())
    if (vault.bonus.vaultBonusType != VaultBonusType::None)
      arrivals.push_back(PlayVaultBonusTrailEffect(vault));
  int64_t sum = SumOfVaultBonuses(type);
  if (sum < 1) co_return;
  // A sum of at least 1 proves that some vault held a bonus, so the list isn't empty here. All
  // trails left together, so the first one stands for the rest.
  co_await arrivals.front().Wait();
  if (type == VaultBonusType::DP)
    co_await ResultVaultBonusDP(sum);
  else
    co_await ResultVaultBonusFreeGame(sum);
}

Routine SlotMachine1049::ResultVaultBonusDP(int64_t winCoins) {
  // Builds on the total that the machine shows, so the payments of a spin add up: 500 on top of
  // 1,000 gives 1,500.
  int64_t total = winCoins + MachineUI->GetTotalWinCoins();
  DispatchWinCoins(winCoins, resultBonusWinCoinsDuration, WinGrade::Normal, true);
  DispatchTotalWinCoins(total, resultBonusWinCoinsDuration);
  co_await Wait(resultBonusWinCoinsDelay);
}

Routine SlotMachine1049::ResultVaultBonusFreeGame(int64_t extraSpins) {
  // The sum is made in 64 bits and held between 0 and the largest int before the cast, so a huge
  // bonus can't wrap round. A total of 10 and a bonus of 3 give 13.
  freespinTotalCountWhenSpinStart_ = static_cast<int>(
      std::clamp<int64_t>(freespinTotalCountWhenSpinStart_ + extraSpins, 0, INT32_MAX));
  DispatchChangeFreespins(Info->FreespinCurrentCount, freespinTotalCountWhenSpinStart_);
  co_await Wait(resultBonusWinExtraDelay);
}

Routine SlotMachine1049::ResultVaultBonusJackpot(BonusVaultSymbolInfo1049 bonus) {
  Jackpot jackpot = ConvertVaultBonusTypeToJackpot(bonus.vaultBonusType);
  // Lights one lamp of this jackpot, chosen by the bonus value. Whether that completes it is asked
  // from the HUD below, so the order matters.
  expandedJackpotHUD->SetJackpotActive(jackpot, bonus.origin, true);
  // The list is kept in a variable because the iterator found in it is used further down.
  auto wins = Info->SpinResult.AllWins();
  auto win = std::ranges::find(wins, static_cast<int>(jackpot), &SpinResult::WinInfo::jackpot);
  // Pays only if the lamps on the HUD are complete and the spin result also lists a win for this
  // jackpot; otherwise the lamp is all that changes.
  if (expandedJackpotHUD->IsJackpotTriggered(jackpot) && win != wins.end()) {
    int64_t winCoins = win->winCoins, total = MachineUI->GetTotalWinCoins() + winCoins;
    co_await Wait(jackpotWinAnimDelay);
    expandedJackpotHUD->WinAnimation(jackpot);
    co_await Wait(jackpotWinAnimDuration);
    co_await HitVaultJackpot(jackpot, winCoins, total);
    expandedJackpotHUD->IdleAnimation(jackpot);
    co_await Wait(jackpotToIdleAnimDuration1);
    // The lamps go dark after the win, so a later vault of this spin starts collecting anew.
    expandedJackpotHUD->SetAllJackpotsActive(jackpot, false);
    co_await Wait(jackpotToIdleAnimDuration2);
  }
  co_await Wait(resultBonusWinJackpotDelay);
}

Routine SlotMachine1049::HitVaultJackpot(Jackpot jackpot, int64_t winCoins, int64_t totalWinCoins) {
  co_await Wait(jackpotHitDelayTime);
  co_await OpenPopup<JackpotPopup1049>(POPUP_JACKPOT_1049)
      .OnInitialize(&JackpotPopup1049::Open, static_cast<int>(jackpot), winCoins)
      .WaitForClose();
  // Sent once the player has closed the popup, before the coins begin to count.
  DispatchJackpotClosed(winCoins, static_cast<int>(jackpot));
  DispatchWinCoins(winCoins, winCoinDuration, WinGrade::None, true);
  DispatchTotalWinCoins(totalWinCoins, winCoinDuration);
  // Unlike Wait, this one can be cut short by a skip. The two calls after it send the same amounts
  // with a duration of 0, so the final numbers show at once either way.
  co_await WaitForSeconds(winCoinDuration);
  DispatchWinCoins(winCoins, 0, WinGrade::None, true);
  DispatchTotalWinCoins(totalWinCoins, 0);
}

}  // namespace slots::s1049
