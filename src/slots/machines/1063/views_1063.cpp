/*
 * Drives what the player sees of the machine: coin texts, dimming, characters, jackpot lights and
 * the parts that follow the reels. Coins and dimmed symbols look up the machine among their
 * parents and react when a symbol's look changes; dimming also listens to the machine's shared
 * data. The characters set animator triggers, and those that can be described remember the state
 * or words that Describe reports. The reel effect, camera and texture parts refresh themselves on
 * each frame.
 */
#include "slots/machines/1063/views_1063.h"

#include "engine/content/assets.h"
#include "engine/text/text.h"
#include "engine/ui/camera.h"
#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "slots/framework/reels/vertical_reel_group_layout.h"
#include "slots/machines/1063/slot_machine_1063.h"
#include "slots/machines/common/common.h"

namespace slots::s1063 {

FIELDS(CoinVisual1063, animObject)
FIELDS(DimmedSymbol1063)
FIELDS(FuLionSymbol1063, anim)
FIELDS(BaseFuLionFeatureCharacter1063, anim)
FIELDS(MoreFuLionCharacter1063)
FIELDS(NormalFuLionCharacter1063, trailPosition)
FIELDS(MoreWildCharacter1063, anim)
FIELDS(JackpotHUD1063, animator, jackpotHitObjects)
FIELDS(JackpotPopup1063)
FIELDS(ReelEffectElement1063, particles, spriteRenderers, spriteRendererSizeOffset)
FIELDS(CameraOrthographicSync1063, target)
FIELDS(ScrollTexture1063, renderer, speed)

// --- symbols

std::string CoinManager1063::GetStringCoinValue(std::string_view id) const {
  auto found = valueList.find(id);
  return found == valueList.end() ? "" : std::to_string(found->second);
}

void CoinVisual1063::OnVisualActivationChangeHandler(Ref<slots::Symbol> symbol,
                                                     SymbolVisualType visualType, bool activation) {
  Base::OnVisualActivationChangeHandler(symbol, visualType, activation);
  if (!activation) return;  // the look that goes on comes last
  // Texts 0 and 1 belong to the coin at rest, 2 and 3 to the animated one. The value is written
  // again below because the text in use may have changed.
  textStartIndex = animObject->IsActive() ? 2 : 0;
  if (!value.empty()) ShowDP(value);
}

// Credit 500 at 50 lines and a bet of 100 is worth 1000, which reaches 10 bets and picks the
// second text of the pair: 1 at rest, 3 when animated. Text that does not parse, or a coin outside
// a machine, leaves the chosen text alone.
void CoinVisual1063::ShowDP(const std::string& text) {
  constexpr int kLargeInBets = 10;
  if (!machine_) machine_ = object->GetComponentInParent<SlotMachine1063>(true);
  if (std::optional<int64_t> credit = text::Parse<int64_t>(text); credit && machine_) {
    const SlotMachineInfo1063& info = *machine_->Info;
    bool isLarge = info.ConvertCreditToDP(*credit) >= kLargeInBets * info.CurrentTotalBet();
    ChangeCoinText(textStartIndex + isLarge);
  }
  Base::ShowDP(text);
}

void DimmedSymbol1063::OnStarted() {
  slotMachine = object->GetComponentInParent<SlotMachine1063>(true);
  symbol = GetComponent<Symbol>();
  slotMachine->dimmedSymbolData.onActive.Add(this, [this](bool) { Apply(); });
  // A look that goes on while dimming is in force needs the tint as well, so it is applied again
  // each time.
  symbol->onVisualActivationChange.Add(this, [this](Ref<Symbol>, SymbolVisualType, bool isOn) {
    if (isOn) Apply();
  });
  Apply();
}

void DimmedSymbol1063::Apply() {
  // OnEnabled also calls this and can come before OnStarted has found the machine; the call at the
  // end of OnStarted makes up for it.
  if (!slotMachine) return;
  const DimmedSymbolData1063& data = slotMachine->dimmedSymbolData;
  data.Tint(*symbol, data.Enable());
}

// --- characters

void FuLionSymbol1063::Show(std::string_view trigger, std::string_view words) {
  anim->SetTrigger(trigger);
  // Only a view is kept, so the words must outlive the component's use of them; the callers pass
  // string literals.
  words_ = words;
}
void FuLionSymbol1063::Describe(Description& out) { out.Line(std::string(words_)); }

void BaseFuLionFeatureCharacter1063::JumpDown() { SetOnlyTrigger(anim, "JumpDown"); }
void BaseFuLionFeatureCharacter1063::JumpUp() { SetOnlyTrigger(anim, "JumpReturn"); }

void NormalFuLionCharacter1063::PotEffect() { anim->SetTrigger("Save"); }
void NormalFuLionCharacter1063::Upgrade() { anim->SetTrigger("Upgrade"); }

void NormalFuLionCharacter1063::PotBlust() {
  anim->SetTrigger("PotBlust");
  // Stays set through later PotLevel calls, and Describe reports the burst in place of the level
  // until Reset.
  hasBurst_ = true;
}

void NormalFuLionCharacter1063::Reset() {
  anim->SetTrigger("Reset");
  hasBurst_ = false;
}

void NormalFuLionCharacter1063::PotLevel(int level) {
  anim->SetInteger("PotGrade", level);
  level_ = level;
}

void NormalFuLionCharacter1063::Describe(Description& out) {
  out.Line(hasBurst_ ? "The pot bursts" : Format("Pot: level {0}", level_));
}

void MoreWildCharacter1063::Show(std::string_view trigger, std::string_view words) {
  SetOnlyTrigger(anim, trigger);
  words_ = words;
}
void MoreWildCharacter1063::Describe(Description& out) {
  out.Line("More wilds" + std::string(words_));
}

// --- jackpots

void JackpotHUD1063::OnStarted() { LudraExtensions::ResetAllTriggers(*animator); }
void JackpotHUD1063::SetJackpotHitEffect(int grade) { ShowOnly(jackpotHitObjects, grade); }

// The grade defaults to -1, so each look other than Hit also puts out the jackpot lights.
void JackpotHUD1063::Show(std::string_view trigger, const std::string& logged, int grade) {
  LogDebug("JackpotHUD1063 - " + logged);
  animator->SetTrigger(trigger);
  SetJackpotHitEffect(grade);
}

// --- the cabinet

void ReelEffectElement1063::Initialize() {
  // Runs its lookups once. Both resize methods call it, since a frame may come before the first
  // showing.
  if (reelGroup) return;
  reelGroup = object->GetComponentInParent<ReelEffect>(true)->ReelGroup();
  targetMask = object->GetComponentInParent<SlotMachine1063>(true)->FlexibleReelMask();
}

void ReelEffectElement1063::OnShowEffect(Ref<SceneObject> target, int preset, int reel) {
  // The width comes first because it also sets the height of the position, which ResizeHeight then
  // replaces with the mask's. Both precede the base call, so the effect starts at its proper size.
  ResizeWidth(reel);
  ResizeHeight();
  Base::OnShowEffect(target, preset, reel);
}

// Covers the reels from the given one to the last and shifts right so that the right edges meet.
// With symbols 2 wide, a gap of 0.5 and 5 reels, reel 2 gives a span of 7 out of 12 and a shift of
// 2.5.
void ReelEffectElement1063::ResizeWidth(int reel) {
  Initialize();
  float gap = reelGroup->GetComponent<VerticalReelGroupLayout>()->spaceX;
  auto widthOf = [&](int reels) {
    return (reelGroup->GetReel(0)->symbolSize.x + gap) * static_cast<float>(reels) - gap;
  };
  float span = widthOf(reelGroup->Column() - reel);
  Vec3 centre = reelGroup->object->Position();
  object->SetPosition({centre.x + (widthOf(reelGroup->Column()) - span) / 2, centre.y, 0});
  for (const Ref<ParticleSystem>& each : particles)
    each->shapeScale = {span, each->shapeScale.y, 1};
  for (const Ref<SpriteRenderer>& each : spriteRenderers)
    each->size = Vec2{span + spriteRendererSizeOffset.x, each->size.value_or(Vec2()).y};
}

// Repeated on each frame, so the effect follows the mask while its height changes. The widths set
// by ResizeWidth are kept.
void ReelEffectElement1063::ResizeHeight() {
  Initialize();
  float height = targetMask->GetBounds().size.y;
  for (const Ref<ParticleSystem>& each : particles)
    each->shapeScale = {each->shapeScale.x, height, 1};
  for (const Ref<SpriteRenderer>& each : spriteRenderers)
    each->size = Vec2{each->size.value_or(Vec2()).x, height + spriteRendererSizeOffset.y};
  object->SetPosition({object->Position().x, targetMask->object->Position().y, 0});
}

void CameraOrthographicSync1063::OnCreated() { myCamera = GetComponent<Camera>(); }
void CameraOrthographicSync1063::OnFrame() {
  if (target) myCamera->orthographicSize = target->orthographicSize;
}

void ScrollTexture1063::OnFrame() {
  offsetY += Clock::Delta() * speed;
  // Keeps the offset from 0 up to 1, so it does not grow and lose precision: 1.05 becomes 0.05,
  // and with a negative speed -0.1 becomes 0.9.
  offsetY -= std::floor(offsetY);
  if (Ref<Material> own = renderer->GetMaterial()) own->mainTextureOffset = {0, offsetY};
}

}  // namespace slots::s1063
