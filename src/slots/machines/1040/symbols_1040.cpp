/*
 * Picks the sprite and tint of the tall wild picture from its reel and symbol index, and keeps the
 * drawing order of sevens. SetBG comes first, as it stores the reel whose sprite list the later
 * spin and stop updates read. Disabling drops the sprite, so a spin update then does nothing until
 * SetBG runs again.
 */
#include "slots/machines/1040/symbols_1040.h"

#include "engine/content/assets.h"
#include "engine/ui/renderer.h"

namespace slots::s1040 {

FIELDS(WildBG1040, bg, sprites_0, sprites_1, sprites_2, sprites_3, sprites_4, symbol, idleColor,
       spinColor, disableColor)
FIELDS(SymbolSeven1040, symbol, sortingGroup)

void WildBG1040::SetBG(int reel) {
  reelIndex = reel;
  bg->SetEnabled(true);
  UpdateBGSprite(WildBGType::Full);
  UpdateBGColor(spinColor);
}

void WildBG1040::UpdateBGSprite(WildBGType type) {
  // A short list falls back to its last sprite: with three sprites, T1 (4) uses index 2. An empty
  // list leaves the sprite as it was.
  const Sprites& sprites = GetSprites(reelIndex);
  if (!sprites.empty())
    bg->sprite = sprites[std::min(static_cast<size_t>(type), sprites.size() - 1)];
}

void WildBG1040::UpdaetBGForSpin() {
  if (!bg->IsEnabled() || !bg->sprite || symbolIndex < 2 || symbolIndex > 6) return;
  UpdateBGSprite(WildBGType::Full);
  UpdateBGColor(idleColor);
}

void WildBG1040::UpdaetBGForStop() {
  using enum WildBGType;
  constexpr int kFirstSeen = 3;
  constexpr WildBGType kCuts[] = {B1, B2, Full, T2, T1};
  if (!bg->IsEnabled()) return;
  // Index 3 gives B1, 4 B2, 5 Full, 6 T2 and 7 T1.
  bool isSeen = symbolIndex >= kFirstSeen && symbolIndex < kFirstSeen + std::ssize(kCuts);
  UpdateBGSprite(isSeen ? kCuts[symbolIndex - kFirstSeen] : Full);
  UpdateBGColor(isSeen ? idleColor : disableColor);
}

auto WildBG1040::GetSprites(int reel) const -> const Sprites& {
  // A negative reel becomes a huge size_t, so it also ends at sprites_4.
  return *std::array{&sprites_0, &sprites_1, &sprites_2, &sprites_3,
                     &sprites_4}[std::min<size_t>(static_cast<size_t>(reel), 4)];
}

void WildBG1040::UpdateBGColor(Color color) { bg->color = color; }

void WildBG1040::OnDisabled() {
  if (!bg) return;
  bg->SetEnabled(false);
  bg->sprite = {};
}

void SymbolSeven1040::OnCreated() {
  symbol->onVisualActivationChange.Add(this, [this](Ref<Symbol>, SymbolVisualType, bool active) {
    if (active) SetSevenOrder(sevenOrder);
  });
}

void SymbolSeven1040::SetSevenOrder(int order) {
  // Stored even without a group, since the activation callback applies it again.
  sevenOrder = order;
  if (sortingGroup) sortingGroup->sortingOrder = order;
}

}  // namespace slots::s1040
