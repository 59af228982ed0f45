/*
 * Hides the tooltip once a touch lands where it shouldn't stay open: in each frame with touches,
 * the pointer position is tested against both area lists, and a null area counts as not touched.
 */
#include "lobby/bars/tooltip_controller.h"

#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "engine/ui/view_helpers.h"

namespace client {

FIELDS(TooltipController, tooltip, _allowedAreas, _ignoredAreas)
METHODS(TooltipController, Show, Hide)

void TooltipController::Show() {
  _isShow = true;
  SetShown(tooltip, true);
}

void TooltipController::Hide() {
  if (!tooltip || !tooltip->IsActive()) return;
  tooltip->SetActive(false);
  _isShow = false;
}

void TooltipController::OnStarted() {
  // A Show call made before the start is honoured; otherwise a tooltip left active is hidden here.
  if (!_isShow) Hide();
}
void TooltipController::OnDisabled() { Hide(); }

void TooltipController::OnFrame() {
  const Input& input = Input::Current();
  if (input.Touches().empty()) return;
  auto isTouched = [&](const Ref<SceneObject>& area) {
    if (!area) return false;
    return UICamera ? ScreenPointInside(*area, input.PointerPosition(), UICamera)
                    : ScreenPointInside(*area, input.PointerPosition());
  };
  // An ignored area wins where it overlaps an allowed one, and with no allowed areas any touch
  // hides the tooltip.
  if (std::ranges::any_of(_ignoredAreas, isTouched) ||
      std::ranges::none_of(_allowedAreas, isTouched))
    Hide();
}

}  // namespace client
