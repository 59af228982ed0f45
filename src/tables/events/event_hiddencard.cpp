/*
 * Shows the progress of the hidden-card promotion as a row of revealed cards. SetPlayCount sets a
 * state at once, while SetPlayTime animates the newest card and, once the set is complete, plays
 * the reward effect. After that the panel either starts afresh or shows its finished look.
 * AllOffUI clears the panel before each of these looks is built.
 */
#include "tables/events/event_hiddencard.h"

#include "app/screen.h"
#include "protocol/Kavrin/PromotionUserInfo.h"
#include "tables/base/table_common.h"

namespace client {

FIELDS(Event_hiddencard, goBackCard, goCard, goEndCard, goPlayTime, goOverPlay, textPlayTime,
       goInGameUI, goGetEffect)
METHODS(Event_hiddencard, AllOffUI, Init, OverPlay, SetPlayCount, SetPlayTime, PlayShowCard,
        ShowEffect)

void Event_hiddencard::AllOffUI() {
  HideAll(goCard, goEndCard, goOverPlay, goGetEffect, goBackCard, goInGameUI, goPlayTime);
}

void Event_hiddencard::Init() {
  AllOffUI();
  ShowAll(goInGameUI, goBackCard, goPlayTime);
  textPlayTime->text = "0";
}

void Event_hiddencard::OverPlay() {
  AllOffUI();
  ShowAll(goInGameUI, goEndCard, goOverPlay);
}

void Event_hiddencard::ShowCards(int count) {
  // Shows the first cards up to the number there are and hides none, so a lower count needs Init
  // before it.
  for (int i = 0; i < count && i < std::ssize(goCard); ++i) SetShown(ItemAt(goCard, i), true);
}

void Event_hiddencard::SetPlayCount(int count) {
  Init();
  ShowCards(count);
  textPlayTime->text = std::to_string(count);
}

void Event_hiddencard::SetPlayTime(const Kavrin::PromotionUserInfo& info) {
  // The numbers are copied into the routine, so info need not outlive this call. The last flag
  // matters only if the play count has reached its maximum.
  StartRoutine(SetPlayTime(info.curPlayCount, info.curPlayCount >= info.maxPlayCount,
                           info.curCardCount >= info.maxCardCount));
}

Routine Event_hiddencard::SetPlayTime(int count, bool isComplete, bool isOverPlay) {
  textPlayTime->text = std::to_string(count);
  // The newest card finishes its pop before the panel is cleared for the effect.
  co_await PlayShowCard(count);
  if (!isComplete) co_return;
  AllOffUI();
  co_await ShowEffect();
  if (isOverPlay)
    OverPlay();
  else
    Init();
}

Routine Event_hiddencard::PlayShowCard(int count) {
  // A count outside the row pops no card, but the caller has already updated the number.
  if (count <= 0 || count > std::ssize(goCard)) co_return;
  ShowCards(count);
  // For a count of 3 this is index 2, the newest card.
  Ref<SceneObject> card = ItemAt(goCard, count - 1);
  card->SetLocalScale({});
  if (Ref<Image> image = card->GetComponent<Image>()) {
    Color own = image->color;
    image->SetAlpha(0);
    Tween::Color(image, own, 0.7);
  }
  // Grows past full size in 0.7 s, alongside the fade, then settles in 0.1 s.
  Tween grow = Tween::Scale(card, 1.1f, 0.7).SetEase(Ease::OutCubic);
  co_await grow;
  co_await Tween::Scale(card, 1.f, 0.1);
}

Routine Event_hiddencard::ShowEffect() {
  goGetEffect->SetActive(true);
  co_await WaitForEnd(goGetEffect->GetComponent<Animator>());
}

}  // namespace client
