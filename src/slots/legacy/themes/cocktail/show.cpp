// What the cocktail game shows. Nothing here changes an amount, a state or the saved bytes.

#include "engine/ui/collider.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/cocktail/game.h"

namespace client::legacy {

namespace {

using Cocktail = ZedaruzerIdidiBonusManager;
using Buttons = std::vector<Ref<ButtonBase>>;
using Scores = std::vector<Ref<zqLudraText>>;

// Added to a button's position so that a text placed there lies in front of the button rather than
// level with it.
constexpr Vec3 kNearer{0, 0, -1};
constexpr float kArrived = 10;  // from its goal

// Takes both the lists of scores and the lists of images, since it needs no more of a part than
// its object.
void ShowEach(const auto& parts, bool isShown) {
  for (const auto& part : parts) part->object->SetActive(isShown);
}

// Sprites are matched to buttons by index. The list must be at least as long as the buttons, or
// at() throws.
void ShowSprites(const Buttons& buttons, const std::vector<Ref<Sprite>>& sprites) {
  for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->SetSprite(sprites.at(i));
}

// Keeps the object's own z, so that a move in the plane does not change what it is drawn in front
// of.
Vec3 AtItsDepth(const SceneObject& object, float x, float y) { return {x, y, object.Position().z}; }

// The text that lies on a button, once a pick has revealed it.
Ref<zqLudraText> ScoreOn(const ButtonBase& button, const Scores& scores) {
  // Compares x alone, because SectorScoreViewer sets the texts 27 above or below their buttons.
  // Hidden texts are skipped, as they may still stand where an earlier round left them.
  for (const Ref<zqLudraText>& score : scores)
    if (score->object->IsActive() &&
        std::abs(score->GetPosition().x - button.object->Position().x) < 1)
      return score;
  return {};
}

// Numbers the buttons from 1. A button without a shown text gets just its name, such as "Fruit 2";
// with one, the text follows after a colon.
void LabelButtons(Description& out, std::string_view kind, const Buttons& buttons,
                  const Scores& scores) {
  for (int number = 0; const Ref<ButtonBase>& button : buttons) {
    const Ref<zqLudraText> score = ScoreOn(*button, scores);
    out.Label(button->GetComponent<Collider>(),
              Format("{0} {1}", kind, ++number) + (score ? ": " + score->Text() : ""));
  }
}

// Lists the texts in the order of the buttons and marks the picked one, which SectorScoreViewer
// puts into the row's first score. With the middle of three buttons picked, the line shows scores
// 1, >0< and 2.
std::string PickedRowInWords(const SectorPartition& row) {
  std::string line = row.parent->name + ":";
  for (const Ref<ButtonBase>& button : row.buttons)
    if (const Ref<zqLudraText> score = ScoreOn(*button, row.scores))
      line += Format(score == row.scores.front() ? " >{0}<" : " {0}", score->Text());
  return line;
}

}  // namespace

// --- the board

void Cocktail::Describe(Description& out) {
  out.HideChildren();
  if (!design_) return;
  if (design_->second->IsActive()) {
    out.Line("Pick a fruit: it multiplies the win");
    return LabelButtons(out, "Fruit", design_->secondButtons, design_->secondScores);
  }
  // stage counts from 0, so the first cocktail is announced as 1.
  out.Line(Format("Cocktail {0} of {1}: pick a bottle from each shelf", stage + 1, kSecondStage));
  out.Line("The bottles hold the digits of the win: first bottom, then top, then middle");
  // touchCount is both the number of rows already picked and the index of the row whose turn it
  // is. Once it reaches kRows there is no row left to label, hence the check before the buttons
  // are named.
  for (int row = 0; row < touchCount; ++row) out.Line(PickedRowInWords(design_->rows[row]));
  if (touchCount < kRows)
    LabelButtons(out, design_->rows[touchCount].parent->name, design_->rows[touchCount].buttons,
                 {});
  if (design_->window->IsActive()) out.Line(Format("Mixed: {0:N0}", StageAmount(stage, 0)));
}

// Undoes what the picks and the sequences leave behind: CloseSecondButtons hides the multiples and
// ShowShaking hides the shaker. The second scores must be hidden too, because SecondScoreViewr
// takes an inactive text for an unused one.
void Cocktail::ResetBoard() {
  ShowEach(design_->movingScores, false);
  for (const SectorPartition& row : design_->rows) ShowEach(row.scores, false);
  SectorBackgroundEffectSetting({});
  ShowEach(design_->secondScores, false);
  ShowEach(design_->secondMultiples, true);
  design_->sectorEffect->SetEnabled(false);
  design_->shaker->object->SetActive(true);
  design_->effectAnimator->object->SetActive(true);
  design_->ButtonSpriteSetting();
}

// The type of the argument chooses the overload: true closes every row, while the int 1 closes all
// but row 1.
void Cocktail::ButtonsDisable(bool isDisabled) {
  for (const SectorPartition& row : design_->rows)
    for (const Ref<ButtonBase>& button : row.buttons) button->SetDISABLED(isDisabled);
}

void Cocktail::ButtonsDisable(int exceptRow) {
  for (int row = 0; row < kRows; ++row)
    for (const auto& button : design_->rows[row].buttons) button->SetDISABLED(row != exceptRow);
}

// An empty optional equals no index, so passing none turns the effect off on all rows.
void Cocktail::SectorBackgroundEffectSetting(std::optional<int> row) {
  for (int i = 0; i < kRows; ++i) design_->rows[i].sectorEffect->SetEnabled(i == row);
}

// Works on the row at touchCount, so it has to run before that count moves on. The picked button
// gets its effect image as its disabled look and thus still stands out from the others once all
// are disabled.
void Cocktail::CloseRow(int pick) {
  const ZedaruzerIdidiSprites& sprites = design_->rows[touchCount].buttonsImage;
  for (int i = 0; const Ref<ButtonBase>& button : design_->rows[touchCount].buttons) {
    button->disable = (i == pick ? sprites.effect : sprites.disable).at(i);
    button->SetDISABLED(true);
    ++i;
  }
}

// Draws one of the positions in the number that are still unplaced and fills the current row with
// that position's digits. The generator starts anew on each call, so the draw is always about
// 0.549 of the list: the second of three entries, then the second of two, then the last one.
// gameScoreArray must not be empty, and the calls must come in the same order for a restored game
// to match.
void Cocktail::SectorScoreViewer(int pick) {
  // A fixed seed: a restored game must show the groups on the same rows.
  const auto chosen =
      gameScoreArray.begin() + (uint64_t{std::mt19937(0)()} * gameScoreArray.size() >> 32);
  const SectorPartition& row = design_->rows[touchCount];
  for (int i = 0, other = 0; i < std::ssize(row.buttons); ++i) {
    // Amount 0 is the one really won and goes to the picked button; the others take 1, 2 and so on
    // from left over amounts. With pick 1 of three buttons, the amounts are 1, 0, 2.
    const int amount = i == pick ? 0 : ++other;
    // Neighbouring texts are set off in opposite directions, which leaves wide ones room beside
    // each other.
    const Vec3 offset{0, i % 2 == 1 ? 27.f : -27.f, -1};
    row.scores.at(amount)->SetText(digitGroups_.at(amount)[*chosen]);
    design_->ShowScore(*row.scores[amount], row.buttons[i]->object->Position() + offset, i == pick);
  }
  // Erased only now, since the loop still reads through the iterator. Without this a later row
  // could show the same group again.
  gameScoreArray.erase(chosen);
}

void Cocktail::CloseSecondButtons() {
  ShowEach(design_->secondMultiples, false);
  for (const Ref<ButtonBase>& button : design_->secondButtons) button->SetDISABLED(true);
}

// Reveals the won multiplier on the picked button and spreads other multipliers over the rest.
// Texts are found by the name of their object, so a multiplier of 3 needs one named "3"; without
// it the pick stays unlabelled.
void Cocktail::SecondScoreViewr(int pick) {
  const Buttons& buttons = design_->secondButtons;
  auto showFirst = [&](int button, auto&& fits) {
    const auto score = std::ranges::find_if(design_->secondScores, fits);
    if (score == design_->secondScores.end()) return;
    design_->ShowScore(**score, buttons.at(button)->object->Position() + kNearer, button == pick);
  };
  const std::string multiplier = std::to_string(Entry(2));
  // The pick goes first: its text is then active, and the search for unused texts below passes
  // over it.
  showFirst(pick, [&](const auto& score) { return score->object->name == multiplier; });
  for (int i = 0; i < std::ssize(buttons); ++i) {
    if (i == pick) continue;
    showFirst(i, [](const auto& score) { return !score->object->IsActiveSelf(); });
    buttons[i]->disable = design_->secondSButtonSprites.disable.at(i);
    buttons[i]->SetDISABLED(true);
  }
}

// --- sequences

Routine Cocktail::PlayEffect(Ref<AnimationClip> clip) {
  // The clip's name also serves as the name of the animator's state, so the two must agree. The
  // wait is the clip's length, not a signal from the animator.
  design_->effectAnimator->Play(clip->name, 0, 0);
  co_await Seconds(clip->length);
}

// Gathers the picked digits in the shaker, pours them out at the glass, spreads them into the
// number and fades in the window with the amount. It needs a pick in every row, as it copies each
// row's first score. Heights are offsets from this object's own y, except where a local position
// is set.
Routine Cocktail::ShowShaking() {
  const ZedaruzerIdidiData& design = *design_;
  const Ref<SceneObject> effect = design.effectAnimator->object;
  const float y = object->Position().y;
  auto playSound = [&](Ref<AudioClip> clip) {
    design.coinAudio->clip = clip;
    design.coinAudio->Play();
  };
  // Copies fly instead of the row's own texts, which therefore stay on their bottles.
  for (int row = 0; row < kRows; ++row) {
    zqLudraText &moving = *design.movingScores.at(row), &picked = *design.rows[row].scores[0];
    moving.SetText(picked.Text());
    const Vec3 at = picked.GetPosition();
    design.ShowScore(moving, AtItsDepth(*moving.object, at.x, at.y), true);
  }
  co_await ScoreMoving(-242, y + 300, 3);

  ShowEach(design.movingScores, false);
  design.shaker->object->SetActive(false);
  design.shakeBackground->object->SetActive(true);
  effect->SetLocalPosition({-295, -182, 0});
  playSound(design.shakerSound);
  co_await PlayEffect(design.shakeEffect);

  design.shakeBackground->object->SetActive(false);
  effect->SetPosition(AtItsDepth(*effect, 15.5f, y + 318.5f));
  design.effectAnimator->Play(design.glassEffect->name);
  playSound(design.cocktailsPourSound);
  // The texts were hidden while shaking and now reappear together at the spout, from where they
  // drop into the glass.
  for (const auto& score : design.movingScores)
    design.ShowScore(*score, AtItsDepth(*score->object, 107, y + 454), true);
  co_await Seconds(0.5);

  // Not awaited, so the texts turn while the next two movements carry them.
  StartRoutine(ScoreRotation(6));
  co_await ScoreMoving(0, y + 237, 2);
  design.coinAudio->Stop();
  co_await ScoreMoving(0, y + 375, 1.5f);
  co_await ScoreDivision(3);
  design.windowScore->GetComponent<CasinoText>()->SetNumValue(
      static_cast<double>(StageAmount(stage, 0)));
  co_await FadeWindow(true, 0.8f);
}

// Fades the window and its amount side by side: the first runs as a routine of its own while the
// second is awaited. Both must have ended before the parts are reset below.
Routine Cocktail::FadeWindow(bool isFadeIn, float seconds) {
  const std::array parts{design_->window, design_->windowScore->object};
  for (const Ref<SceneObject>& part : parts) part->SetActive(true);
  const RoutineHandle frame = StartRoutine(BonusEffects::FadeInOut(parts[0], isFadeIn, seconds));
  co_await BonusEffects::FadeInOut(parts[1], isFadeIn, seconds);
  co_await frame;
  for (const Ref<SceneObject>& part : parts) {
    // After a fade-out the parts are hidden by being inactive, and their visibility is put back so
    // that a later use does not start out faded.
    BonusEffects::FadeSetting(*part, true);
    part->SetActive(isFadeIn);
  }
}

// Sends a copy of the picked fruit to the glass, then shows the finished cocktail and the
// multiplier. The token is one shared object, so its place and sprite are set before it becomes
// visible.
Routine Cocktail::ShowSecondPick(int pick) {
  const Ref<SceneObject> token = design_->secondMoveObject;
  token->SetPosition(design_->secondButtons.at(pick)->object->Position());
  token->GetComponent<SpriteRenderer>()->sprite = design_->secondSButtonSprites.effect.at(pick);
  token->SetActive(true);
  co_await ObjectMove(token, 0, object->Position().y + 640, 3);
  co_await BonusEffects::FadeInOut(token, false, 0.5f);
  BonusEffects::FadeSetting(*token, true);
  token->SetActive(false);

  design_->glass->sprite = design_->glassSprites.effect.at(pick);
  co_await PlayEffect(design_->cockatilComplete);
  StartBlinking(GlassEffect(pick));
  SecondScoreViewr(pick);
  // The value stands for a single frame: long enough for the animator to see it, while the 0
  // afterwards keeps it from being acted on again.
  multipleAnimator->SetInteger("Multiple", Entry(2));
  co_await NextFrame();
  multipleAnimator->SetInteger("Multiple", 0);
  design_->secondAudio->Stop();
}

// --- blinking

// The last one may still be in its hold, and would take the raised flag for its own.
void Cocktail::StartBlinking(Routine blinking) {
  blinking_.Stop();
  blinking_ = StartRoutine(std::move(blinking));
}

// Alternates two looks until isEffect goes down, which it notices only after a hold. If the flag
// drops at 0.4 seconds, the second look stays until 0.6. The look it ends on is whichever was
// last, so the caller sets the final one.
Routine Cocktail::Blink(std::function<void(bool)> show) {
  isEffect = true;
  for (bool isFirstLook = true; isEffect; isFirstLook = !isFirstLook) {
    show(isFirstLook);
    co_await Seconds(0.3);
  }
}

Routine Cocktail::SectorEffect(int row) {
  const Ref<SpriteRenderer> highlight = design_->sectorEffect;
  Vec3 place = highlight->object->Position();
  // sectorPos holds heights relative to this object, while the highlight is placed by its world
  // position.
  place.y = design_->sectorPos.at(row) + object->Position().y;
  highlight->object->SetPosition(place);
  highlight->SetEnabled(true);
  co_await Blink([this, row](bool isLit) {
    const ZedaruzerIdidiSprites& sprites = design_->rows[row].buttonsImage;
    ShowSprites(design_->rows[row].buttons, isLit ? sprites.effect : sprites.normal);
  });
  highlight->SetEnabled(false);
}

Routine Cocktail::SecondButtonEffect() {
  return Blink([this](bool isLit) {
    const ZedaruzerIdidiSprites& sprites = design_->secondSButtonSprites;
    ShowSprites(design_->secondButtons, isLit ? sprites.effect : sprites.normal);
  });
}

// Here the first look is the plain one, the reverse of the buttons, which begin lit.
Routine Cocktail::GlassEffect(int pick) {
  return Blink([this, pick](bool isPlain) {
    const ZedaruzerIdidiSprites& sprites = design_->glassSprites;
    design_->glass->sprite = (isPlain ? sprites.normal : sprites.effect).at(pick);
  });
}

// --- movements

Routine Cocktail::ScoreMoving(float x, float y, float speed) {
  // Limits the wait, so that a goal the texts never reach cannot hold up the sequence.
  constexpr float kLongest = 5;
  const Ref<SceneObject> first = design_->movingScores.front()->object;
  float elapsed = 0;
  // Moves all texts but measures only the first, which is enough when they share one goal. They
  // stop within kArrived of it and are not snapped onto it.
  do {
    for (const auto& score : design_->movingScores)
      score->SetPosition(
          BonusEffects::Approach(score->GetPosition(), AtItsDepth(*score->object, x, y), speed));
    if ((elapsed += Clock::Delta()) > kLongest) co_return;
    co_await NextFrame();
  } while ((first->Position() - AtItsDepth(*first, x, y)).Length() > kArrived);
}

Routine Cocktail::ScoreRotation(float speed) {
  // Turns by frames, not by time. At speed 6 it takes 120 frames for exactly two full turns, which
  // leaves the texts upright; a speed that does not divide 720 would leave them tilted.
  for (float angle = 0; angle < 720; angle += speed) {
    for (const auto& score : design_->movingScores)
      score->object->SetLocalAngles(score->object->LocalAngles() + Vec3{0, 0, speed});
    co_await NextFrame();
  }
}

// The texts stand on one spot; the first and the last group move aside to make the number.
Routine Cocktail::ScoreDivision(float speed) {
  const DigitGroups& groups = digitGroups_[0];
  // Finds a text by its digits, since the groups were drawn onto the rows out of order. The result
  // is used unchecked, so each group must be on one of the moving texts.
  auto showing = [&](const std::string& group, Ref<zqLudraText> except) {
    return *std::ranges::find_if(design_->movingScores, [&](const Ref<zqLudraText>& score) {
      return score != except && score->Text() == group;
    });
  };
  auto gap = [&](const std::string& group) {
    // Makes room for half of both neighbours, roughly: with groups "12", "345" and "67", each side
    // moves 2 * 15 + 3 * 17 = 81.
    return Vec3{static_cast<float>(group.size() * 15 + groups[1].size() * 17), 0, 0};
  };
  // Excluding the left text matters when the first and last groups have the same digits; otherwise
  // one text would be sent both ways.
  const Ref<zqLudraText> left = showing(groups[0], {}), right = showing(groups[2], left);
  const Vec3 leftGoal = left->GetPosition() - gap(groups[0]);
  const Vec3 rightGoal = right->GetPosition() + gap(groups[2]);
  // Runs for two seconds whatever the distance, so the split takes equally long for short and long
  // groups.
  for (float elapsed = 0; elapsed < 2; co_await NextFrame()) {
    left->SetPosition(BonusEffects::Approach(left->GetPosition(), leftGoal, speed));
    right->SetPosition(BonusEffects::Approach(right->GetPosition(), rightGoal, speed));
    elapsed += Clock::Delta();
  }
}

// Works in local coordinates, unlike ScoreMoving, and has no time limit: it ends by distance
// alone.
Routine Cocktail::ObjectMove(Ref<SceneObject> target, float x, float y, float speed) {
  const Vec3 goal{x, y, target->LocalPosition().z};
  do {
    target->SetLocalPosition(BonusEffects::Approach(target->LocalPosition(), goal, speed));
    co_await NextFrame();
  } while ((target->LocalPosition() - goal).Length() > kArrived);
}

// Fades evenly over one second from full volume, so after 0.25 seconds it is at 0.75. The last
// line is needed because the loop ends before it has written an exact 0.
Routine Cocktail::AudioFadeOut(Ref<AudioSource> source) {
  for (float elapsed = 0; elapsed < 1; co_await NextFrame()) {
    source->volume = 1 - elapsed;
    elapsed += Clock::Delta();
  }
  source->volume = 0;
}

}  // namespace client::legacy
