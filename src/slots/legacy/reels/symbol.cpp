/*
 * Makes the views that the reel cells show and drives their animators. The manager copies a hidden
 * base object, adds a view to the copy, picks its control type and then initializes it, which
 * finds the animators and texts and shows the first symbol. A look has two parts, the symbol and
 * its pay box, and PlayScatter sets both from the current SymbolIndex. The anticipation code at
 * the end turns a mode number into one PlayScatter call per view. A base object must be set before
 * the first copy is made.
 */
#include "slots/legacy/reels/symbol.h"

#include "engine/animation/animator.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/hub/game_function.h"
#include "slots/legacy/reels/reel_manager.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(SymbolSprite)
FIELDS(SymbolManagerSprite, findName, symbolAnimationName, effectAnimationName)

// --- a view -------------------------------------------------------------------------------------

namespace {

// Separate layers of one animator, so starting a pay box state does not replace the symbol's
// state.
constexpr int kSymbolLayer = 0, kPayBoxLayer = 1;

// Gives null both for a missing path and for a child without the component, so one check by the
// caller covers both.
template <class T>
Ref<T> ComponentAt(const SceneObject& parent, std::string_view path) {
  Ref<SceneObject> child = parent.Find(path);
  return child ? child->GetComponent<T>() : nullptr;
}

template <class T>
Ref<SceneObject> ObjectWith(const SceneObject& root) {
  Ref<T> found = root.GetComponentInChildren<T>();
  return found ? found->object : nullptr;
}

}  // namespace

// Shows the symbol still whenever the view is enabled. That may come before Initialize has found
// the animator, and PlaySymbol returns early then.
void SymbolSprite::OnEnabled() { PlaySymbol(false, false); }

void SymbolSprite::Initialize(std::string symbolName, std::string effectName, int symbolIndex,
                              int symbolHeight) {
  // Without an animator the set-up ends here, before the names and the symbol are stored. Other
  // missing parts are logged and the set-up goes on.
  if (!symbol) symbol = object->GetComponentInChildren<Animator>();
  if (!symbol) return zqDebug::LogError("symbol animator is not exist.");
  const SceneObject& body = *symbol->object;

  // With parameters the events go to the symbol's own animator. With clips they have an animator
  // of their own, on the child "Event".
  if (!eventAni) eventAni = UsesParameters() ? symbol : ComponentAt<Animator>(body, "Event");
  if (!eventAni) zqDebug::LogError("event animator is not exist.");
  index = body.Find("QA");
  if (!index) zqDebug::LogError("index animator is not exist.");
  textBase.target =
      UsesParameters() ? ObjectWith<CasinoString>(*object) : ObjectWith<CasinoText>(*object);
  if (!textBase.target) zqDebug::LogError("score text is not exist.");
  indexText = ComponentAt<zqLudraText>(body, "QA/Index_SB");
  if (index) index->SetActive(false);
  if (!indexText) zqDebug::LogError("index text is not exist.");

  // The names must be stored before ChangeSymbol, which plays states whose names begin with them.
  symbolAnimationName = std::move(symbolName);
  effectAnimationName = std::move(effectName);
  SymbolHeight = symbolHeight;
  ChangeSymbol(symbolIndex, false, false, false);
  // This is the bool overload, which sets the initial value of the text; a number would call the
  // score overload.
  ShowScore(true);
}

void SymbolSprite::ChangeSymbol(int symbolIndex, bool animation, bool effect, bool rot) {
  SymbolIndex = symbolIndex;
  if (indexText) indexText->SetText(std::to_string(symbolIndex));
  PlayScatter(animation, effect, rot);
}

void SymbolSprite::PlaySymbol(bool animation, bool rot) {
  if (!symbol) return;
  symbol->SetBool("rot", rot);
  if (UsesParameters()) {
    symbol->SetInteger("symbol", SymbolIndex);
    symbol->SetBool("animation", animation);
  } else {
    // With the manager's default name, symbol 7 plays "SymbolAnim7" from its beginning. Speed 0
    // then holds it on that first frame, which is how a still symbol is shown in this mode.
    symbol->Play(symbolAnimationName + std::to_string(SymbolIndex), kSymbolLayer, 0);
    symbol->speed = animation ? 1 : 0;
  }
}

void SymbolSprite::PlayPayBox(bool isPayBox) {
  // For symbol 7 and the default name this gives "EffectAnimPlay", or "EffectAnimPlay_7" if each
  // symbol has its own box. The idle state is shared, so it gets no number.
  std::string state = effectAnimationName + (isPayBox ? "Play" : "Idle");
  if (isPayBox && effectUseSymbolIndex) state += "_" + std::to_string(SymbolIndex);
  symbol->Play(state, kPayBoxLayer, 0);
}

void SymbolSprite::PlayScatter(bool animation, bool effect, bool rot) {
  PlaySymbol(animation, rot);
  PlayPayBox(effect);
}

// SymbolIndex is kept, so a later PlaySymbol brings the same symbol back.
void SymbolSprite::Stop() {
  symbol->Play(symbolAnimationName + "Idle", kSymbolLayer, 0);
  PlayPayBox(false);
}

void SymbolSprite::PlaySymbolAnimationHide(bool active) {
  if (UsesParameters()) SetBool("animation_hide", active);
}
void SymbolSprite::SetType(int value) { symbol->SetInteger("type", value); }
void SymbolSprite::SetTrigger(std::string_view name) { symbol->SetTrigger(name); }
void SymbolSprite::SetBool(std::string_view name, bool value) { symbol->SetBool(name, value); }

void SymbolSprite::ShowEvent(std::string_view type, int value) {
  if (!eventAni || type.empty()) return;
  eventAni->SetInteger(type, value);
  currentEvent = type;
}
void SymbolSprite::StopEvent() {
  // The exchange empties currentEvent while handing over its name, so a second call does nothing.
  if (eventAni && !currentEvent.empty()) eventAni->SetInteger(std::exchange(currentEvent, {}), 0);
}

void SymbolSprite::ToggleIndex() { index->SetActive(!index->IsActiveSelf()); }

void SymbolSprite::SetName(std::string name) { object->name = std::move(name); }
Vec2 SymbolSprite::GetSize() const { return object->LocalScale(); }
void SymbolSprite::SetSize(float x, float y) { object->SetLocalScale({x, y, 1}); }
Vec3 SymbolSprite::GetPosition() const { return object->Position(); }
void SymbolSprite::SetPosition(Vec3 position) { object->SetPosition(position); }
void SymbolSprite::SetPosX(float x) {
  Vec3 at = GetPosition();
  SetPosition({x, at.y, at.z});
}
void SymbolSprite::SetPosY(float y) {
  Vec3 at = GetPosition();
  SetPosition({at.x, y, at.z});
}
void SymbolSprite::SetPosZ(float z) {
  Vec3 at = GetPosition();
  SetPosition({at.x, at.y, z});
}
void SymbolSprite::SetParent(Ref<SceneObject> parent) { object->SetParent(parent, true); }

// Call once per frame. With 10 units to go and a step of 4 it moves 4, 4 and then lands exactly on
// the target, without overshooting. A distance of zero also takes the first branch, which keeps
// the division below from dividing by zero.
void SymbolSprite::MoveTowards(Vec3 target, float speed) {
  Vec3 way = target - GetPosition();
  float step = Clock::Delta() * speed;
  if (way.Length() <= step)
    SetPosition(target);
  else
    AddPosition(way * (step / way.Length()));
}

// --- their maker --------------------------------------------------------------------------------

void SymbolManagerSprite::Init() {
  ReadyToUse = false;
  if (baseSymbol) BaseSymbolInit();
  // Each Init empties the table, so heights put in earlier are lost; a design's own heights have
  // to be added afterwards.
  symbolHeight.clear();
  if (!UseFunc(Flag::CLASSIC)) return;
  // The blanks between the symbols of a classic reel.
  constexpr int kFirstBlank = 20, kBlankHeight = 10;
  // The first flag that is set wins: blanks 20 to 26, else 20 and 21, else 20 alone.
  int lastBlank = UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL)     ? 26
                  : UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL_2) ? 21
                                                            : kFirstBlank;
  for (int blank = kFirstBlank; blank <= lastBlank; ++blank)
    symbolHeight[std::to_string(blank)] = kBlankHeight;
}

void SymbolManagerSprite::BaseSymbolInit() {
  baseSymbol->SetActive(false);
  ReadyToUse = true;
}

// If the name is not found, the former base symbol and ReadyToUse stay as they were.
void SymbolManagerSprite::FindBaseSymbol(std::string_view baseSymbolName) {
  Ref<SceneObject> found = World::Current().Find(baseSymbolName);
  if (!found) return zqDebug::LogWarning("cannot find baseSymbol object.");
  baseSymbol = found;
  BaseSymbolInit();
}

Ref<SymbolSprite> SymbolManagerSprite::CreateSymbol(int index) {
  Ref<SceneObject> copy = Instantiate(baseSymbol);
  // The base object is kept inactive, so the copy has to be switched on.
  copy->SetActive(true);
  Ref<SymbolSprite> view = copy->AddComponent<SymbolSprite>();
  // The control type must be chosen before Initialize, which uses it to decide where the event
  // animator and the score text are looked for.
  if (UseFunc(Flag::SYMBOLTYPE_SLOTMACHINE)) {
    view->controlType = SymbolSprite::ControlType::PARAMETER;
    view->effectUseSymbolIndex = true;
  }
  view->Initialize(symbolAnimationName, effectAnimationName, index, GetSymbolSize(index));
  return view;
}

// A symbol's own entry comes first. Without one, 99 takes "default" and 105 takes "default2"; if
// that is missing too, the call throws, and so does CreateSymbol.
int SymbolManagerSprite::GetSymbolSize(int index) const {
  auto found = symbolHeight.find(std::to_string(index));
  if (found == symbolHeight.end()) found = symbolHeight.find(index < 100 ? "default" : "default2");
  if (found == symbolHeight.end())
    throw std::out_of_range(Format("the design has no height for symbol {0}", index));
  return found->second;
}

// --- anticipation -------------------------------------------------------------------------------

void SymbolAnimationController::ShowAnimation(const SymbolViews& symbols, int mode) {
  // Still gives no animation and no pay box, expecting gives animation alone, and winning gives
  // both. "rot" is on for the first two and off for winning. Other numbers leave the views as they
  // are.
  if (mode < kStill || mode > kWinning) return;
  for (const Ref<SymbolSprite>& view : symbols)
    view->PlayScatter(mode != kStill, mode == kWinning, mode != kWinning);
}

void SymbolAnimationController::ShowWinNoMultiEventSymbol(const SymbolViews& symbols,
                                                          std::span<const int> lineSymbolAni,
                                                          const ReelManager& reelManager) {
  // The mode belongs to the reel that stopped last: after three stops, entry 2 is used. With no
  // stop yet the subtraction wraps to a huge number, which the range check rejects.
  size_t last = reelManager.reelMoveEndCount - 1;
  if (last < lineSymbolAni.size()) ShowAnimation(symbols, lineSymbolAni[last]);
}

}  // namespace client::legacy
