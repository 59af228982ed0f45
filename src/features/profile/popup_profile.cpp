/*
 * Opens the profile popup and has its setup callback ask for the tab that matches the given
 * category.
 */
#include "features/profile/popup_profile.h"

#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"

namespace client {

FIELDS(PopupProfile)

void PopupProfile::Open(CategoryType categoryType) {
  Forget(Dialogs::OpenBusy<PopupProfile>(
      POPUP_DEPTH::STAGE_00, [=](auto& popup) { popup.SetCatetoryType(categoryType); }));
}

}  // namespace client
