// Services that the connections call and that are still being built. A service that is there takes
// the place of its line here; the file goes away with the last of them.
#include "app/loading.h"
#include "app/msg_box.h"
#include "app/popup.h"

namespace client {

#define UNTIL_BUILT __attribute__((weak))

namespace {
void NotBuiltYet(std::string_view what) { LogError(std::string(what) + " is not built yet"); }
}  // namespace

UNTIL_BUILT void Loading::ShowLoading(bool, bool, bool, bool) { NotBuiltYet("Loading"); }
UNTIL_BUILT void Loading::SetRemainTimeText(std::string) { NotBuiltYet("Loading"); }
UNTIL_BUILT void MsgBoxManager::RemoveQueueAll() { NotBuiltYet("MsgBoxManager"); }
UNTIL_BUILT void PopupMgr::CloseAllPopup() { NotBuiltYet("PopupMgr"); }
UNTIL_BUILT void PopupMgr::CreateErrorPopup(int, std::string text, std::function<void()>) {
  NotBuiltYet("PopupMgr: " + text);
}

}  // namespace client
