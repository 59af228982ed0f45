/*
 * Plays the notice: Show first calls Hide, which kills a running sequence and resets alpha and
 * position, then builds a new one.
 */
#include "features/profile/tabs/profile_view.h"

#include "app/screen.h"
#include "engine/ui/loop_list_view.h"

namespace client {

FIELDS(AProfileView)
FIELDS(PopupProfileMessageView, _cachedCanvasGroup, _cachedRectTransform)

void PopupProfileMessageView::Place(float y) {
  _cachedRectTransform->SetAnchoredPosition({_cachedRectTransform->AnchoredPosition().x, y});
}

void PopupProfileMessageView::Hide() {
  _sequence.Kill(true);
  if (!_cachedCanvasGroup || !_cachedRectTransform) return;
  _cachedCanvasGroup->alpha = 0;
  Place(0);
}

void PopupProfileMessageView::Show() {
  Hide();
  if (!_cachedCanvasGroup || !_cachedRectTransform) return;
  Place(-30);
  _sequence = Sequence::Create(this);
  // Fades in while moving from -30 to 0, rests, then fades out towards 30: 0.25 + 1.5 + 0.25 = 2
  // seconds.
  _sequence.Append(Tween::Fade(_cachedCanvasGroup, 1, 0.25))
      .Join(Tween::AnchoredMoveY(_cachedRectTransform, 0, 0.25))
      .AppendInterval(1.5)
      .Append(Tween::Fade(_cachedCanvasGroup, 0, 0.25))
      .Join(Tween::AnchoredMoveY(_cachedRectTransform, 30, 0.25));
}

}  // namespace client
