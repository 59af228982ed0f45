/*
 * Animates the pieces of a keno game with a Ra ball: banner, ball trail, win panel, board dimming
 * and popups. The machine drives them step by step and mostly waits for fixed times, while the
 * pieces run their own tweens and animators. Several are reused between games, so their starting
 * methods first undo what the last use left behind. The win panel keeps one number format across
 * its calls, and SetWinCoin has to come before SetWinCoinEnd.
 */
#include "slots/machines/1060/parts_1060.h"

#include "engine/content/assets.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1060 {

FIELDS(KenoUI1060)
FIELDS(HotCold1060)
FIELDS(PayTable1060)

void PayTable1060::ShowHitBar(int hitCount) {
  // A count that no row has, such as 0, turns all bars off.
  for (const PayTable& row : payTables) row.OnHitBarActive(row.GetHitCount() == hitCount);
}

// --- the banner

FIELDS(RollingMessage1060)

RollingMessage1060::RollingMessage1060() : RollingMessage(JACKPOT_GRAND) {
  msgGroups[HIT] = "YOU HAVE <size=28><color=#FFD400>{0}</color></size> HIT!";
  msgGroups[HITS] = "YOU HAVE <size=28><color=#FFD400>{0}</color></size> HITS!";
  // The new texts belong at indices 6 to 8, so the base must supply six entries before them.
  msgGroups.insert(msgGroups.end(),
                   {"ALL WINS ARE NOW <size=28><color=#FFD400>{0}x</color></size>!",
                    "<color=#FF0000>FREE GAMES TRIGGERED!</color>",
                    "<color=#FFD400>RA BONUS</color> <color=#FF0000>RETRIGGERED!!</color>"});
  msgGroups.resize(JACKPOT_MINOR + 1, "YOU WON ");
}

// The trigger picks the animation and the state picks the text, so the two are set together.
void RollingMessage1060::Show(std::string_view trigger, int state) {
  anim->SetTrigger(trigger);
  SetCurrentState(state);
}

void RollingMessage1060::OnHitCountUpdate(int count) {
  anim->SetTrigger(IDLE_TRIGGER_NAME);
  Base::OnHitCountUpdate(count);
}

void RollingMessage1060::OnIdle() {
  anim->SetTrigger(IDLE_TRIGGER_NAME);
  Base::OnIdle();
}

void RollingMessage1060::OnSpinEndHitWaiting(int64_t mul) {
  // Stored before the state changes, because MessageNumber reads it in that state.
  mul_ = mul;
  Show(IDLE_TRIGGER_NAME, HIT_WAIT_MUL);
}

void RollingMessage1060::OnJackpot(int jackpotIndex) {
  anim->SetTrigger(FLASH_TRIGGER_NAME);
  Base::OnJackpot(jackpotIndex);
}

// --- the Ra ball

FIELDS(RaTrail1060, curveMovement, ani, trans)

void RaTrail1060::Appear(float x, float y, bool hit) {
  trans->SetPosition({x, y, 0});
  // An earlier trail has moved this child away from its root. Without the reset, a reused ball
  // would appear off its cell.
  curveMovement->object->SetLocalPosition({});
  ani->SetTrigger(hit ? RA_HIT_TRIGGER_NAME : RA_NO_HIT_TRIGGER_NAME);
}

void RaTrail1060::StartTrail(Vec3 target, std::function<void()> callback) {
  curveMovement->Move(target, std::move(callback));
  ani->SetTrigger(RA_TRAIL_TRIGGER_NAME);
}

void RaTrail1060::Disappear() { ani->SetTrigger(RA_DISAPPEAR_TRIGGER_NAME); }

// --- the win panel

FIELDS(WinPanel1060, root, winCoinText, coinIncreaseDuration, scaleUpDuration, moveDuration,
       fadeDuration, kmbMaxLength)

void WinPanel1060::Init(Ref<SceneObject> parent, Vec2 start, Vec2 end) {
  root->SetParent(parent);
  SetNumber(winCoinText, 0);
  winCoinStartPos = start;
  winCoinEndPos = end;
  GoToStart();
}

// Stops a flight still under way, which would otherwise go on moving the panel, and hides the
// panel by scaling it to zero.
void WinPanel1060::GoToStart() {
  flight_.Kill();
  root->SetPosition({winCoinStartPos.x, winCoinStartPos.y, 0});
  root->SetLocalScale({});
}

// The unit is chosen from the final amount and kept in format_, so SetWinCoinEnd writes the amount
// in the same unit as the count before it.
void WinPanel1060::ChooseUnit(int64_t coin) {
  format_.kmb = KMBOption{.forceKMBUnitIndex = -1};
  StringUtils::SetForceUnitKMB(*format_.kmb, coin, kmbMaxLength, -1);
}

void WinPanel1060::SetWinCoin(int64_t coin) {
  ChooseUnit(coin);
  // Starts the count from 0 instead of from the last win.
  SetNumber(winCoinText, 0, {}, 0);
  SetNumber(winCoinText, coin, format_, scaleUpDuration);
  GoToStart();
  // The last flight faded the text to alpha 0.
  winCoinText->color = {1, 1, 1, 1};
  Tween::Scale(root, 1, coinIncreaseDuration).SetEase(Ease::OutExpo);
}

// Jumps to the end of the pop-up: the full amount at once and full size, with the scale tween
// killed so it can't overwrite that size.
void WinPanel1060::SetWinCoinEnd(int64_t coin) {
  SetNumber(winCoinText, coin, format_, 0);
  Tween::KillOf(root);
  root->SetLocalScale({1, 1, 1});
}

void WinPanel1060::SetMultiWinCoin(int64_t coin) {
  ChooseUnit(coin);
  SetNumber(winCoinText, coin, format_, coinIncreaseDuration);
}

// Moves and shrinks to half size at the same time, then fades. The sequence is kept so that
// GoToStart can kill it.
void WinPanel1060::MoveWinCoin() {
  Vec3 end{winCoinEndPos.x, winCoinEndPos.y, 0};
  flight_ = Sequence::Create(this)
                .Append(Tween::Move(root, end, moveDuration).SetEase(Ease::OutExpo))
                .Join(Tween::Scale(root, 0.5f, moveDuration).SetEase(Ease::OutExpo))
                .Append(Tween::Fade(winCoinText, 0, fadeDuration));
}

void WinPanel1060::Describe(Description& out) {
  // The panel is never deactivated here, so a zero scale or a faded text is what tells that it is
  // hidden.
  bool shows = root->LocalScale().x > 0 && winCoinText->Alpha() > 0;
  out.Label(winCoinText, shows ? "Win: " + winCoinText->text : "");
}

// --- dimming

FIELDS(DissolveEffect1060, img, speed, diffValue)

void DissolveEffect1060::Init() {
  rend = img->material;
  SetLevel(MAX_LEVEL_VALUE);
}

void DissolveEffect1060::Hide(bool immediately) {
  if (immediately)
    SetLevel(MAX_LEVEL_VALUE);
  else
    StartRoutine(Dissolve(MIN_LEVEL_VALUE, MAX_LEVEL_VALUE));
}

// Sets the first level without waiting a frame. From 1 to 0 at speed 2, the level is 0.5 after
// 0.25 s, and at the default diffValue it ends near 0.495 s. The speed must be above 0, or the
// loop doesn't end.
Routine DissolveEffect1060::Dissolve(float from, float to) {
  for (float time = 0;; co_await NextFrame()) {
    time += Clock::Delta();
    float value = std::lerp(from, to, std::min(time * speed, 1.f));
    SetLevel(value);
    if (std::abs(value - to) <= diffValue) co_return;
  }
}

void DissolveEffect1060::SetLevel(float value) {
  rend->numbers[std::string(PROPERTY_NAME)] = value;
}

// --- popups

FIELDS(KenoWinPopupBall1060, multiHitBall, multiHitBallAnim, multiText, addMultiText)

// Balls are pooled, so each form hides what the other has shown.
void KenoWinPopupBall1060::Initialize(const std::string& number, bool free) {
  multiNum = 0;
  multiHitBall->SetActive(false);
  Base::Initialize(number, free);
}
void KenoWinPopupBall1060::Initialize(int multi) {
  multiNum = multi;
  hitBall->SetActive(false);
  freeHitBall->SetActive(false);
}

void KenoWinPopupBall1060::Play() {
  // A number ball has multiNum 0 and plays the base's animation.
  if (multiNum < 1) return Base::Play();
  multiText->text = std::to_string(multiNum) + addMultiText;
  multiHitBall->SetActive(true);
  multiHitBallAnim->SetTrigger(TRIGGER_PLAY);
}

FIELDS(Multiple1060, multiAni, multiEffect)

void Multiple1060::Initialize(int64_t multiple) {
  Base::Initialize(multiple);
  // Set before the trigger, so the animator already knows the multiplier when it leaves its state.
  multiAni->SetInteger(MULTI_INT_NAME, multiple);
  multiAni->SetTrigger(TRAIL_TRIGGER_NAME);
}

void Multiple1060::MoveMultiEffect(Vec3 start, Vec3 end) {
  multiEffect->object->SetPosition(start);
  // The arrival closes the popup, so its life follows the flight and not the machine's wait.
  multiEffect->Move(end, [popup = Ref<Multiple1060>(this)] { popup->Close(); });
}

FIELDS(FreeSpin1060)
FIELDS(Retrigger1060, ani)

void Retrigger1060::SetData(bool isMaxMulti) {
  ani->SetTrigger(isMaxMulti ? MAX_MULTI_TRIGGER_NAME : MULTI_TRIGGER_NAME);
}

FIELDS(ResultWin1060, ani, skipButton, totalWinText, winTextDuration, freeSpinNum)

void ResultWin1060::OnCreated() {
  Base::OnCreated();
  // Added once at creation. SetTotalWin runs at each opening and would add the handler again.
  skipButton->onClick.Add(this, &ResultWin1060::OnClickCloseButton);
}

// The popup is cached and reused, so the button and both flags are reset before the count starts.
void ResultWin1060::SetTotalWin(int64_t win, int freeNum) {
  skipButton->interactable = true;
  isSetText = isSkip = false;
  totalWinText->startValue = 0;
  totalWinText->endValue = win;
  totalWinText->duration = winTextDuration;
  totalWinText->Play();
  freeSpinNum->text = std::to_string(freeNum);
  After(winTextDuration, [this] { isSetText = true; });
}

// The first press during the count stops it and marks it as ended; the next one closes. After
// winTextDuration the flag is already set, so a single press closes.
void ResultWin1060::OnClickCloseButton() {
  std::exchange(isSetText, true) ? StartClosing() : totalWinText->Stop(false);
}

// Runs twice: the first call starts the closing animation, and the call from that animation finds
// isSkip set and really closes.
void ResultWin1060::Close() { isSkip ? Base::Close() : StartClosing(); }

void ResultWin1060::StartClosing() {
  isSkip = true;
  // Keeps further presses from starting the closing animation again.
  skipButton->interactable = false;
  ani->SetTrigger(CLOSE_TRIGGER_NAME);
}

}  // namespace slots::s1060
