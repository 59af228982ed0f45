/*
 * Plays one round of the dice shaker, with State as its guide: Ready while it shakes, Cast during
 * the throw, Result once the dice lie open. CorUpdateCastWaitTime starts the shake and counts
 * down, DiceCast starts the throw, and ShowResult moves the dice to the banner and then to the
 * table before it reports the end. SetDiceResult goes to the last stage directly. DiceResult and
 * CurCastWaitTime have to be filled before the shake begins, and DiceReset makes the next round
 * possible.
 */
#include "tables/taisai/dice/dice_cast_manager.h"

#include "app/screen.h"
#include "engine/core/screen.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(Dice, Value)
FIELDS(DiceCastManager, Root3DObjects, DiceArray, DiceRoot, DiceAniRootArray, Ground, CastUIObject,
       AniTimer, AniShaker, AniGauge, AniDice, ResultSum, AniSum, TxtSum, TxtCastWaitTimer,
       ImgGauge, AniShootBtn, AniCountReady, AniCountShoot, LimitTick, ShakeUp, ShakeDown)
METHODS(DiceCastManager, OnClickDiceCast)
FIELDS(DiceSoundEvent)
METHODS(DiceSoundEvent, DiceSound)

namespace {

// Where a die is shown: large in the banner of the result, then small on the table.
struct DiePose {
  Vec3 position;
  float yaw, tilt, scale;
};
constexpr DiePose kBannerPoses[] = {
    {{-2.2f, 6, 0}, 0, -65, 2}, {{0, 6, 0}, 0, -65, 2}, {{2.2f, 6, 0}, 0, -65, 2}};
constexpr DiePose kTablePoses[] = {{{-0.8f, 8, 0.6f}, 10, -30, 0.75f},
                                   {{0, 7.9f, 0.41f}, 0, -40, 0.75f},
                                   {{0.8f, 8, 0.6f}, -10, -30, 0.75f}};
constexpr double kPoseSeconds = 0.3;

// The pose adds its yaw and tilt to the turn that the face needs: a 3 in the first table pose
// becomes {-30 - 90, 10, 0}, that is {-120, 10, 0}.
Vec3 AnglesIn(const DiePose& pose, const Dice& die) {
  return DiceCastManager::GetDiceRotation(die.Value, pose.yaw, pose.tilt);
}

// The three tweens of a die run side by side and end together after kPoseSeconds. Poses go by
// position in the list, and at() throws if there are fewer than three dice.
void MoveDice(const std::vector<Ref<Dice>>& dice, const DiePose (&poses)[3]) {
  for (size_t i = 0; i < 3; ++i) {
    const Dice& die = *dice.at(i);
    Tween::LocalMove(die.object, poses[i].position, kPoseSeconds);
    Tween::Scale(die.object, poses[i].scale, kPoseSeconds);
    Tween::LocalRotate(die.object, AnglesIn(poses[i], die), kPoseSeconds);
  }
}

}  // namespace

// Faces 3 and 4 need a quarter turn about x, which is added to the tilt; 1, 2 and 5 turn about z
// and leave the tilt as it is. A 6 needs no turn and shares the default with values that are no
// face.
Vec3 DiceCastManager::GetDiceRotation(int num, float randomAngle, float addRot) {
  switch (num) {
    case 1: return {addRot, randomAngle, 180};
    case 2: return {addRot, randomAngle, -90};
    case 3: return {addRot - 90, randomAngle, 0};
    case 4: return {addRot + 90, randomAngle, 0};
    case 5: return {addRot, randomAngle, 90};
    default: return {addRot, randomAngle, 0};
  }
}

void DiceCastManager::Init() {
  CastUIObject->SetActive(false);
  SetShown(AniShaker, false);
  ResultSum->SetActive(false);  // a lost connection may have cut the banner short
  // Without a notice DiceCast does nothing, so no throw can start before the next shake is
  // announced.
  Dice_Ntf = nullptr;
  Vec2 screen = Screen::Current().Size();
  // A 4:3 screen has a ratio of about 1.333 and falls under the limit, while 16:9 does not.
  if (screen.x / screen.y < 1.34f) Root3DObjects->SetLocalScale({0.875f, 0.875f, 0.875f});
  for (const Ref<Dice>& die : DiceArray) die->object->SetLocalPosition({});
}

// OwnerPID must already name the owner of this round, since the comparison is made only once,
// here.
void DiceCastManager::CheckOwner(std::string_view myPID) {
  CastUIObject->SetActive(OwnerPID == myPID);
}

// Call it before the next shake begins: it clears Dice_Ntf, which the coming throw depends on. The
// scale has to be put back because the table poses leave the dice at 0.75.
void DiceCastManager::DiceReset() {
  State = CastState::Ready;
  for (const Ref<Dice>& die : DiceArray) {
    die->object->SetLocalScale({1, 1, 1});
    die->object->SetPosition({});
  }
  SetShown(AniShaker, false);
  ShootGauge = 1;
  // SetShootGauge prefers this notice to everything else, so one left over would decide the
  // strength of the next throw.
  Bounce_Ntf = nullptr;
  Dice_Ntf = nullptr;
}

void DiceCastManager::ShowDice() {
  for (const Ref<Dice>& die : DiceArray) SetShown(die, true);
}

// Copies the faces out of DiceResult, so that has to be assigned first. The angles are not
// touched; callers set them from Value afterwards.
void DiceCastManager::SetFaces() {
  for (size_t i = 0; int face : FacesOf(DiceResult)) DiceArray.at(i++)->Value = face;
}

// --- the shake ----------------------------------------------------------------------------------

Routine DiceCastManager::CorUpdateCastWaitTime(Msg<TaisaiDice_Ntf> m) {
  // Kept for DiceCast, which later reads the gauge and the throw variant from it.
  Dice_Ntf = m;
  ShowDice();
  SetShown(AniShaker, true);
  DiceRoot->SetLocalAngles({0, static_cast<float>(m->aniRotation), 0});
  // The last round switched these off: DiceCast the timer and the gauge, SettleHolders the dice.
  for (const Ref<Animator>& animator : {AniGauge, AniTimer, AniDice}) animator->SetEnabled(true);
  // The server says where the swing starts, in twentieths of its cycle.
  AniGauge->Play("TS_Shoot_Gauge", 0, m->gauge > 0 ? m->gauge * 0.05 : m->gauge);
  AniShaker->Play("TS_DiceShaker_Start");
  AniShootBtn->Play("TS_Shoot_Button_Ready");
  AniTimer->Play("TS_Shoot_Timer");
  // The number becomes part of a clip name, so it must stay within the variants there are: with
  // AniCountReady at 3, a 7 plays DiceAniRoot_Ready_003_1. AniCountReady itself must be at least
  // 1, or the clamp has no valid range.
  m->aniReady1 = std::clamp(m->aniReady1, 1, AniCountReady);
  AniDice->Play(Format("DiceAniRoot_Ready_00{0}_1", m->aniReady1));
  SetFaces();
  // Each die gets its final angles now, while the clips move only its holder. That is how the
  // throw can end with the decided face on top.
  for (const Ref<Dice>& die : DiceArray)
    die->object->SetLocalAngles(GetDiceRotation(die->Value, 0, 0));

  // Ends when the time runs out or when DiceCast changes State. Running out does not throw: State
  // stays Ready until DiceCast is called. The time is reduced before it is shown, so the last pass
  // can show one slightly below zero.
  while (CurCastWaitTime >= 0 && State == CastState::Ready) {
    CurCastWaitTime -= Clock::Delta();
    TxtCastWaitTimer->text = std::to_string(ShownSeconds(CurCastWaitTime));
    co_await EndOfFrame();
  }
  AniGauge->SetEnabled(false);
}

// Moves the ground between two heights, half of LimitTick at each: with 0.14 it is at ShakeUp for
// the first 0.07 seconds and at ShakeDown for the rest. Once State leaves Ready, the ground stays
// where DiceCast puts it.
void DiceCastManager::OnFixedFrame() {
  if (State != CastState::Ready) return;
  Tick += static_cast<float>(Clock::FixedDelta());
  if (Tick > LimitTick) Tick = 0;
  Ground->SetLocalPosition({0, 0, Tick < LimitTick / 2 ? ShakeUp : ShakeDown});
}

// The middle level owns both of its limits: 0.584 and 0.666 both give 3. A fill of 0.55 gives 2,
// 0.7 gives 4, and all above 0.748 gives 5.
int DiceCastManager::LevelOfFill(float fillAmount) {
  if (fillAmount < 0.502f) return 1;
  if (fillAmount < 0.584f) return 2;
  if (fillAmount <= 0.666f) return 3;
  return fillAmount <= 0.748f ? 4 : 5;
}

// A click only tells the server the level and remembers it in ShootGauge. State stays Ready; the
// throw itself starts in DiceCast.
void DiceCastManager::OnClickDiceCast() {
  if (State != CastState::Ready) return;
  TaisaiDiceBounce_Req request;
  request.gauge = ShootGauge = LevelOfFill(ImgGauge->fillAmount);
  SendToGame(request);
}

// --- the throw ----------------------------------------------------------------------------------

void DiceCastManager::DiceCast(bool isAutoShot) {
  // A shake can be announced before the dice step has begun; that step then throws by itself.
  if (State != CastState::Ready || !Dice_Ntf) return;
  // Set first, as it ends the countdown loop and the shaking of the ground, and turns away a
  // second call in the same round.
  State = CastState::Cast;
  AniTimer->SetEnabled(false);
  AniGauge->SetEnabled(false);
  // Has to come before the clip is named, which needs both numbers it sets: variant 2 at level 4
  // is DiceAniRoot_Shoot_002_4.
  SetShootGauge(isAutoShot);
  AniDice->CrossFade(Format("DiceAniRoot_Shoot_00{0}_{1}", ShootAniNum, ShootGauge), 0.05);
  Ground->SetLocalPosition({0, 0, ShakeDown + 0.04f});
  AniShootBtn->Play("TS_Shoot_Button_Press");
  PlaySound(SND::SND_TS_DICE_SHOOT);
}

// A level sent by the server comes first. Otherwise an automatic throw derives it from the start
// of the swing, where 7 gives level 4 and 10 gives level 5. In the remaining cases, a throw by
// hand or a start above 10, ShootGauge keeps the level of the click, or the 1 from DiceReset.
// Dice_Ntf must be set, which DiceCast has checked.
void DiceCastManager::SetShootGauge(bool isAutoShot) {
  ShootAniNum = std::clamp(Dice_Ntf->aniShoot, 1, AniCountShoot);
  int gauge = Dice_Ntf->gauge;
  if (Bounce_Ntf)
    ShootGauge = std::clamp(Bounce_Ntf->gauge, 1, 5);
  else if (isAutoShot && gauge <= 10)
    ShootGauge = gauge <= 1 ? 1 : gauge <= 4 ? 2 : gauge <= 6 ? 3 : gauge <= 8 ? 4 : 5;
}

// --- the result ---------------------------------------------------------------------------------

void DiceCastManager::SettleHolders() {
  // The clips move the holders, so the animator stops before the tweens bring them to zero. The
  // poses of the dice are local and only come out right under holders at rest.
  AniDice->SetEnabled(false);
  for (const Ref<SceneObject>& holder : DiceAniRootArray) {
    Tween::LocalMove(holder, {}, kPoseSeconds);
    Tween::LocalRotate(holder, {}, kPoseSeconds);
  }
}

// The sum and the kind come from DiceResult, but the angles come from the Value of each die, so
// SetFaces must have run for the same result.
Routine DiceCastManager::ShowResult() {
  State = CastState::Result;
  SettleHolders();
  Tween::LocalRotate(DiceRoot, {}, kPoseSeconds);
  MoveDice(DiceArray, kBannerPoses);
  AniShaker->Play("TS_DiceShaker_End");
  PlaySound(SND::SND_TS_DICE_UP);

  ResultSum->SetActive(true);
  TxtSum->text = std::to_string(SumOf(DiceResult));
  auto call = [this](std::string_view state, SND voice) {
    AniSum->Play(state);
    PlayVoice(voice);
  };
  switch (KindOf(DiceResult)) {
    case ThrowKind::Triple: call("TS_ShootSum_Triple", SND::SND_TS_TRIPLE_VOICE_EN); break;
    case ThrowKind::Small: call("TS_ShootSum_Small", SND::SND_TS_SMALL_VOICE_EN); break;
    case ThrowKind::Big: call("TS_ShootSum_Big", SND::SND_TS_BIG_VOICE_EN); break;
  }
  // The flight to the banner is not awaited, so its 0.3 seconds are part of these three.
  co_await Seconds(3);

  ResultSum->SetActive(false);
  TableRoot().AniBlackOut->Play("TS_BlackCover_End");
  MoveDice(DiceArray, kTablePoses);
  // Lets the tweens finish, so that the end is reported when the dice have reached the table.
  co_await Seconds(kPoseSeconds);
  Report(TTAISAI_ANIEND_STATE_DICE);
}

// The dice stay hidden until the result of their round arrives.
void DiceCastManager::SetDiceResult(const DiceInfo& diceInfo) {
  // Leaves out the throw, the banner and the voice, and reports the end at once instead of after a
  // wait.
  State = CastState::Result;
  DiceResult = diceInfo;
  SetFaces();
  CastUIObject->SetActive(false);
  Root3DObjects->SetActive(true);
  SetShown(AniShaker, true);
  // The last argument is a starting point in cycles, as for the gauge: 2 lies beyond one full run,
  // so the clip does not start from its beginning.
  AniShaker->Play("TS_DiceShaker_End", 0, 2);
  for (size_t i = 0; const DiePose& pose : kTablePoses) {
    const Dice& die = *DiceArray.at(i++);
    Tween::Scale(die.object, pose.scale, 1);
    die.object->SetLocalPosition(pose.position);
    die.object->SetLocalAngles(AnglesIn(pose, die));
    // ShowDice brings them back; until then Describe gives no dice either.
    die.object->SetActive(false);
  }
  SettleHolders();
  Report(TTAISAI_ANIEND_STATE_DICE);
}

void DiceCastManager::Describe(Description& out) {
  out.HideChildren();
  if (!IsShown(Root3DObjects)) return;
  if (State == CastState::Ready) {
    out.Line(Format("The dice are shaken: {0} s", ShownSeconds(CurCastWaitTime)));
    // Those who do not own the throw get only the countdown.
    if (!IsShown(CastUIObject)) return;
    out.Add(Format("strength {0} of 5", LevelOfFill(ImgGauge->fillAmount)));
    out.Label(AniShootBtn->GetComponent<Button>(), "Throw");
  } else if (State == CastState::Cast) {
    out.Line(Format("The dice roll, with strength {0}", ShootGauge));
  } else if (IsShown(DiceArray.at(0)->object)) {
    out.Line(Format("Dice: {0} {1} {2} = {3}, {4}", DiceArray[0]->Value, DiceArray[1]->Value,
                    DiceArray[2]->Value, SumOf(DiceResult), NameOf(KindOf(DiceResult))));
  }
}

// A name with "Ready" in it belongs to the shaking and is collected; any other name ends what was
// collected. The new sound starts before the others stop, so its source can be compared with
// theirs and spared. The list is emptied in the same step, so a later throw does not stop these
// sources again.
void DiceSoundEvent::DiceSound(std::string name) {
  Ref<AudioSource> source = Managers::Sound().PlaySFXFromBundle(kSoundBundle, name);
  if (name.find("Ready") != name.npos) {
    if (source) SoundList.push_back(source);
    return;
  }
  // A source that has ended is used again, perhaps for this very sound.
  for (const Ref<AudioSource>& shaking : std::exchange(SoundList, {}))
    if (shaking && shaking != source) shaking->Stop();
}

}  // namespace client::taisai
