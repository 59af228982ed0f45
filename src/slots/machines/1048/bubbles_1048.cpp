/*
 * Animates the bubbles of the pot and keeps a record of where each one stands. BubbleInfo1048
 * holds place, state and slot, and turns them into calls on the BubblePath1048 of its object,
 * which plays the skeleton animations and flies along the curve. Collisions travel the other way:
 * the path calls back into the record, which reports a skin change or dims the bubble. A record
 * needs SetBubble before it is moved, shaken or reset.
 */
#include "slots/machines/1048/bubbles_1048.h"

#include "engine/animation/skeleton.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/machines/1048/jackpots_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

namespace {

constexpr std::string_view kSideSkin = "Base";

}  // namespace

std::string BubbleCoreValue::InWords() const {
  return Say(EnumName(static_cast<PICK_HIT_KIND>(ShownColor()))) + " " +
         Say(JackpotName(JackpotGrade()));
}

void BubbleCoreValue::ShowMarks(const std::vector<Ref<SceneObject>>& jackpots,
                                const std::vector<Ref<SceneObject>>& colors) const {
  // Marks are listed from the top bubble down: value 9 gives index 0, value 5 gives index 4.
  ShowOnly(jackpots, JACKPOT_NUM_9 - value);
  ShowOnly(colors, ShownColor());
}

void BubblePools::Create(const std::vector<Ref<SceneObject>>& originals, Ref<SceneObject> root) {
  // Of() looks a pool up by value - 5, so the originals must come in rising order of value, from 5
  // to 9.
  if (!pools_.empty()) return;
  for (const Ref<SceneObject>& original : originals) pools_.emplace_back(original, root, 5);
}

// --- the object

FIELDS(BubblePath1048, moveEase, skeleton, changeTime, removeText, dimdSound)

void BubblePath1048::OnStarted() { SetShown(removeText, false); }

void BubblePath1048::Initialize(PosType posType, int colorIndex, std::function<void()> enter,
                                std::function<void()> exit) {
  onTriggerPotEnter = std::move(enter);
  onTriggerPotExit = std::move(exit);
  SetSkin(posType, colorIndex);
  SetIdle(posType);
}

void BubblePath1048::SetIdle(PosType) { skeleton->SetAnimation(0, "idle", true); }

void BubblePath1048::SetSkin(PosType posType, int colorIndex) {
  // A colour shows only at the centre; side bubbles wear one common skin, whatever colorIndex is.
  if (posType != PosType::Center) return skeleton->SetSkin(kSideSkin);
  std::string skin = EnumName(static_cast<PICK_HIT_KIND>(colorIndex));
  LogDebug("name : {0}, pos : {1}, skinName : {2}", object->name, posType, skin);
  skeleton->SetSkin(skin);
}

void BubblePath1048::OnShakeMove(StateType state) {
  skeleton->SetAnimation(0, state == StateType::Disable ? "shake4" : "shake3", false);
}

void BubblePath1048::OnShake(PosType posType) {
  skeleton->SetAnimation(0, posType == PosType::Center ? "shake1" : "shake2", false);
}

void BubblePath1048::OnReset(PosType posType) {
  if (posType == PosType::Center) return OnHit();
  skeleton->SetAnimation(0, "reset2", false);
}

void BubblePath1048::OnStateDisable(PosType posType) {
  if (posType == PosType::Center) return;
  skeleton->SetAnimation(0, "dimd_base", true);
  skeleton->SetSkin(kSideSkin);
}

void BubblePath1048::OnStateChange() {
  // A change that is still running is left to finish, so repeated calls don't restart it.
  if (!change_.IsRunning()) change_ = StartRoutine(OnChangeDimd());
}

Routine BubblePath1048::OnChangeDimd() {
  Play(dimdSound);
  skeleton->SetAnimation(0, "change", false);
  SetShown(removeText, true);
  co_await Seconds(changeTime);
  skeleton->SetAnimation(0, "dimd", true);
  SetShown(removeText, false);
}

void BubblePath1048::OnHit() { skeleton->SetAnimation(0, "hit", false); }

void BubblePath1048::Move(Vec3 target, float duration) {
  Ref<CurveMovement> curve = GetComponent<CurveMovement>();
  curve->duration = duration;
  curve->Move(target);
}

Routine BubblePath1048::UpdatePosition(Vec3 target) {
  GetComponent<CurveMovement>()->Move(target);
  co_await NextFrame();
}

void BubblePath1048::OnTriggerEnter(Ref<Collider> other) {
  if (!other->GetComponent<BubblePath1048>() && onTriggerPotEnter) onTriggerPotEnter();
}

void BubblePath1048::OnTriggerExit(Ref<Collider> other) {
  if (other->GetComponent<BubblePath1048>()) return;
  skeleton->SetSkin(kSideSkin);
  if (onTriggerPotExit) onTriggerPotExit();
}

// --- the record

void BubbleInfo1048::SetStateType(StateType state) {
  // Only disabling shows at once. An enabled bubble keeps its old look until a call such as
  // OnStateEnable.
  state_ = state;
  if (bubble_) OnStateDisable();
}

void BubbleInfo1048::SetParent(Ref<SceneObject> slot) {
  parent_ = slot;
  // Null only clears the record; the object stays where it is. With a slot, a bubble must already
  // be set.
  if (!slot) return;
  bubble_->SetParent(slot, true);
  bubble_->SetLocalPosition({});
  bubble_->SetLocalScale({1, 1, 1});
}

void BubbleInfo1048::SetBubble(Ref<SceneObject> bubble) {
  // The old path's callbacks point at this record, so they are cut before another object takes
  // over.
  Detach();
  bubble_ = bubble;
  if (!bubble) return;
  bubblePath_ = bubble->GetComponent<BubblePath1048>();
  // The top bubble is set up as a centre one with colour 0 and no callbacks, so its collisions
  // don't reach the record.
  if (core.IsTop())
    bubblePath_->Initialize(PosType::Center, 0, {}, {});
  else
    bubblePath_->Initialize(
        posType, core.index, [this] { OnTriggerPotEnter(); }, [this] { OnTriggerPotExit(); });
  OnStateDisable();
}

void BubbleInfo1048::Detach() {
  if (bubblePath_) bubblePath_->onTriggerPotEnter = bubblePath_->onTriggerPotExit = nullptr;
  bubblePath_ = {};
}

Routine BubbleInfo1048::DoMove(Ref<SceneObject> target, float duration,
                               std::function<void()> onIdle, float shakeDuration, float hitDuration,
                               bool pickEnd) {
  // The two enums share their numbers: ToLeft is 1 and so is Left. Stay is 3, which is
  // PosType::Max and no place, so moveType must be set before each move; the exchange uses it up.
  posType = static_cast<PosType>(std::exchange(moveType, MoveType::Stay));
  parent_ = target;  // at once: a quick next spin may move it on before it has arrived
  co_await Seconds(shakeDuration);
  if (!pickEnd) {
    OnHit();
    co_await Seconds(hitDuration);
  }
  bubblePath_->Move(target->Position(), duration);
  co_await Seconds(duration);
  // If another move has changed parent_ meanwhile, the bubble is left to that one, but onIdle is
  // still called.
  if (parent_ == target) SetParent(target);
  if (onIdle) onIdle();
}

void BubbleInfo1048::OnIdle() { IsEnabled() ? bubblePath_->SetIdle(posType) : OnStateDisable(); }

void BubbleInfo1048::OnShake(bool movable) {
  // A movable bubble shakes even when disabled, one that stays put only when enabled.
  if (movable)
    bubblePath_->OnShakeMove(state_);
  else if (IsEnabled())
    bubblePath_->OnShake(posType);
}

void BubbleInfo1048::OnReset() {
  // A centre bubble other than the top one gets no reset. The top one at the centre plays its hit
  // animation instead, and side ones "reset2".
  if (posType != PosType::Center || core.IsTop()) bubblePath_->OnReset(posType);
}

void BubbleInfo1048::OnHit() {
  if (IsEnabled()) bubblePath_->OnHit();
}

void BubbleInfo1048::OnStateEnable() {
  if (!IsEnabled()) return;
  bubblePath_->SetIdle(posType);
  if (!core.IsTop()) bubblePath_->SetSkin(posType, core.index);
}

void BubbleInfo1048::OnStateDisable() {
  if (state_ == StateType::Disable) bubblePath_->OnStateDisable(posType);
}

void BubbleInfo1048::OnChangeEnable() {
  if (onChangeSkin) onChangeSkin();
}

std::string BubbleInfo1048::ToString() const {
  return Format("{0}({1}) ", core.originValue, core.index);
}

std::string BubbleInfo1048::ToStringMove() const {
  return Format("{1}({0}) {2} {3} /", core.index, core.value, posType, moveType);
}

}  // namespace slots::s1048
