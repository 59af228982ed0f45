/*
 * Shows the mask game: it turns the three rollers, picks a code for a multiplier and marks the
 * winning cell of the pay table. The roller routines either wait for one another or run side by
 * side, and all turn a roller through MaskRotation, which changes two halves, turns the flap and
 * then changes the other two. The bet, the button and the win box belong to the sender, so it has
 * to be set before the pay table is scaled or a spin is opened.
 */
#include "slots/legacy/themes/masks/rollers.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/themes/masks/game.h"

namespace client::legacy {

FIELDS(MaskType, up, down)
FIELDS(MaskSprites, maskType)
FIELDS(MatchingMaskManager, mainAudioSource, coinAudioSource, fadeInOutTime, rotationSpeed,
       middleRandomSpinCount, bottomRandomSpineCount, roller, maskSprites, secondSprite, mainBgm,
       buttonClick, woodSound, secondAppearanceSound, secondActionSound, spinButtonEffect)
METHODS(MatchingMaskManager, ResultOK)
FIELDS(MatchingMaskFSM, GameState)
METHODS(MatchingMaskFSM, SetState)

namespace {

// A cell of the pay table, which has three to a row.
struct PayCell {
  int multiplier;
  std::vector<std::string> codes;
};
// ScoreBoxSetting relies on this order: index / 3 is the row and index % 3 the column.
const PayCell kPayTable[] = {{8, {"333"}}, {4, {"331", "332"}}, {2, {"133", "233"}},
                             {5, {"222"}}, {3, {"221", "223"}}, {1, {"122", "322"}},
                             {4, {"111"}}, {3, {"112", "113"}}, {1, {"211", "311"}}};

// Two cells may pay the same, so 4 gives 331, 332 and 111. A multiplier outside the table, such as
// 0, gives an empty list, which FindMaskIndex takes as a loss.
std::vector<std::string> CodesThatPay(int multiplier) {
  std::vector<std::string> codes;
  for (const PayCell& cell : kPayTable)
    if (cell.multiplier == multiplier) std::ranges::copy(cell.codes, std::back_inserter(codes));
  return codes;
}

// The upper bound is exclusive, so mask 4 does not turn up in the spins.
int RandomMask() { return RandomInt(0, MatchingMaskManager::kSecondMask); }

}  // namespace

void MatchingMaskManager::OnCreated() {
  for (const Ref<SceneObject>& each : roller) {
    auto half = [&](std::string_view path) {
      return each->Find(path)->GetComponent<SpriteRenderer>();
    };
    flaps_.push_back({each->Find("RollerFront"), half("RollerFront/RollerFront_Up"),
                      half("RollerFront/RollerFront_Down"), half("RollerBack/RollerBack_Up"),
                      half("RollerBack/RollerBack_Down")});
  }
  // The text holds the bare multiplier only until ArraySetting writes an amount over it, so the
  // number is kept here. A text that is no number counts as 0.
  for (SceneObject* number : object->Find("First/Scores")->Children())
    convertScores.push_back(
        {number->GetComponent<CasinoText>(),
         text::Parse<double>(number->GetComponent<zqLudraText>()->Text()).value_or(0)});
}

// --- the pay table

void MatchingMaskManager::ArraySetting() {
  for (const Pay& pay : convertScores)
    pay.text->SetNumValue(pay.multiplier * static_cast<double>(sender->info.betMoney));
}

std::string MatchingMaskManager::FindMaskIndex(int multiplier) {
  const std::vector<std::string> codes = CodesThatPay(multiplier);
  if (!codes.empty()) return codes[RandomInt(0, static_cast<int>(codes.size()))];
  // A loss has mask 0 on exactly one roller.
  std::string code;
  for (int i = 0; i < kRollers; ++i) code += std::to_string(RandomInt(1, kSecondMask));
  // No code in the table holds a 0, so the result cannot match a paying cell.
  code[RandomInt(0, kRollers)] = '0';
  return code;
}

void MatchingMaskManager::ScoreBoxSetting(std::string_view code) {
  constexpr float kColumnX[] = {-250, -75, 103}, kRowY[] = {407, 234, 61};
  Vec3 place{0, 0, sender->winBox->LocalPosition().z};
  size_t row = 0;
  // Code 221 is in cell 4, row 1 and column 1, so the box goes to (-75, 234). A code that does not
  // pay leaves x and y at 0 and takes the sprite of row 0.
  for (size_t cell = 0; cell < std::size(kPayTable); ++cell) {
    if (std::ranges::count(kPayTable[cell].codes, code) == 0) continue;
    row = cell / 3;
    place = {kColumnX[cell % 3], kRowY[row], place.z};
  }
  sender->winBox->SetLocalPosition(place);
  sender->winBoxSprite->sprite = sender->winBoxSprites.at(row);
}

// --- around the spins

void MatchingMaskManager::GameOpening() {
  BonusSoundController::PlayBGM(mainAudioSource, mainBgm);
  sender->spinButton->SetDISABLED(false);
  SpinButtonEffectOn(MatchingMaskMessageSender::kBlinkTime);
}

void MatchingMaskManager::SpinButtonEffectOn(float changeTime) {
  // A loop still asleep from an earlier call would find isEffect true again and toggle beside the
  // new one.
  blinking_.Stop();
  isEffect = true;
  blinking_ = StartRoutine(Blink(changeTime));
}

Routine MatchingMaskManager::Blink(float changeTime) {
  for (; isEffect; co_await Seconds(changeTime))
    spinButtonEffect->SetActive(!spinButtonEffect->IsActiveSelf());
}

void MatchingMaskManager::SpinButtonEffectOff() {
  isEffect = false;
  spinButtonEffect->SetActive(false);
}

void MatchingMaskManager::Result() {
  mainAudioSource->Stop();
  // ResultOK is passed by name, so renaming the method means changing this string and METHODS too.
  sender->ShowResult(sender->totalScore, "ResultOK", false);
}

void MatchingMaskManager::ResultOK() { sender->GameEnd(); }

void MatchingMaskManager::Describe(Description& out) {
  std::string line = "Masks:";
  for (const Flaps& each : flaps_)
    line += each.shown == kSecondMask ? " " + Say("wheel") : Format(" {0}", each.shown);
  out.Line(line);
  for (const Pay& pay : convertScores) {
    const Ref<zqLudraText> amount = pay.text->GetComponent<zqLudraText>();
    const auto codes = CodesThatPay(static_cast<int>(pay.multiplier));
    out.Label(amount, Say("{0} for {1}", amount->Text(), text::Join(codes, " ")));
  }
  out.Label(sender->currentTouchCount, sender->spinCount < MatchingMaskMessageSender::kSpins
                                           ? "Spins left: " + sender->currentTouchCount->Text()
                                           : "The last roll is for the wheel");
  out.Label(sender->winScore, "This spin wins " + sender->winScore->Text());
}

// --- the rollers

void MatchingMaskManager::SpinBeforeSetting(int index, int mask) {
  const MaskType& halves = maskSprites.at(index).maskType.at(mask);
  flaps_[index].rollerFrontDown->sprite = halves.down;
  flaps_[index].rollerBackUp->sprite = halves.up;
}

void MatchingMaskManager::SpinAfterSetting(int index, int mask) {
  const MaskType& halves = maskSprites.at(index).maskType.at(mask);
  Flaps& flaps = flaps_[index];
  flaps.rollerFrontUp->sprite = halves.up;
  flaps.rollerBackDown->sprite = halves.down;
  // All four halves now show the new mask, so the flap can return to angle 0 for the next turn.
  flaps.rollerFront->SetLocalAngles({});
  flaps.shown = mask;
}

Routine MatchingMaskManager::MaskRotation(int index, int mask, bool animate) {
  SpinBeforeSetting(index, mask);
  // At 50 degrees a frame the turn takes four frames and ends at 200; SpinAfterSetting clears the
  // excess. Without animation, or at a speed of 0 or less, the mask changes without a frame
  // passing.
  for (int turned = 0; animate && rotationSpeed > 0 && turned < 180; co_await NextFrame()) {
    turned += rotationSpeed;
    flaps_[index].rollerFront->SetLocalAngles({-static_cast<float>(turned), 0, 0});
  }
  SpinAfterSetting(index, mask);
}

Routine MatchingMaskManager::TurnAll(std::array<int, kRollers> masks) {
  StartRoutine(MaskRotation(0, masks[0]));
  StartRoutine(MaskRotation(1, masks[1]));
  co_await StartRoutine(MaskRotation(2, masks[2]));  // last, so that it ends after the others
}

void MatchingMaskManager::PlayRollerSound() {
  coinAudioSource->clip = woodSound;
  coinAudioSource->Play();
}

Routine MatchingMaskManager::MaskShuffle(int count) {
  PlayRollerSound();
  std::array<int, kRollers> masks{};
  do {
    // Adding 1 to 3 modulo 4 cannot give the same mask: from 3 it leads to 0, 1 or 2. The first
    // round counts from mask 0, not from the mask on show.
    for (int& mask : masks) mask = (mask + RandomInt(1, kSecondMask)) % kSecondMask;  // another
    co_await TurnAll(masks);
  } while (--count > 0);
}

// The rollers settle from the top: the first goes straight to its digit while the others turn at
// random, then the middle one settles while the bottom one goes on. The routine ends with the
// bottom one's last turn.
Routine MatchingMaskManager::MatchingMask(std::string code, bool animate) {
  auto digit = [&](int index) { return code.at(index) - '0'; };
  StartRoutine(MaskRotation(0, digit(0), animate));
  for (int turn = 0; animate && turn < middleRandomSpinCount; ++turn) {
    StartRoutine(MaskRotation(1, RandomMask()));
    co_await StartRoutine(MaskRotation(2, RandomMask()));
  }
  StartRoutine(MaskRotation(1, digit(1), animate));
  for (int turn = 0; animate && turn < bottomRandomSpineCount; ++turn)
    co_await MaskRotation(2, RandomMask());
  co_await MaskRotation(2, digit(2), animate);
}

Routine MatchingMaskManager::SecondGame() {
  sender->spinButton->SetDISABLED(true);
  PlayRollerSound();
  for (int round = 0; round < 5; ++round) {
    co_await TurnAll({kSecondMask, kSecondMask, kSecondMask});
    co_await TurnAll({0, 0, 0});
  }
  co_await MaskRotation(0, kSecondMask);
  // The outer rollers end on mask 4 whatever the outcome, and this one tells it, so isSecond must
  // be set before the routine gets here.
  co_await MaskRotation(1, sender->isSecond ? kSecondMask : 0);
  co_await MaskRotation(2, kSecondMask);
  coinAudioSource->Stop();
}

void MatchingMaskFSM::SetState(STATE state) {
  // Set before the call, so that the method, DoSelect for Select, already finds the new state.
  GameState = state;
  Call(Format("Do{0}", EnumName(state)));
}

}  // namespace client::legacy
