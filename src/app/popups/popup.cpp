/*
 * Opens, stacks and closes popups. CreatePopup only queues a request; a single routine then takes
 * the requests in order, loads each prefab, instantiates it and adds it to PopupList, whose order
 * is the order of opening. The Gone of a request is set when its popup closes, is dropped from the
 * queue or cannot be made, and callers wait on it. After changes to the list, UpdatePopupList
 * drops dead references and puts the one shared blocker under the newest popup that wants it.
 */
#include "app/popups/popup.h"

#include "app/assets/assets.h"
#include "app/assets/resources.h"
#include "app/base/command.h"
#include "app/base/log.h"
#include "app/hub/managers.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/popup_common_msg.h"
#include "app/popups/popup_parts.h"
#include "engine/platform/device.h"
#include "engine/ui/canvas.h"

namespace client {

FIELDS(PopupMgr, Canvas_Default, popupBlocker, Canvas_ForceTop)
METHODS(PopupMgr, AlarmProc, OnClickShowNextError, OnClickSkipError)

// --- opening ------------------------------------------------------------------------------------

namespace {

// Maps a depth to one of three classes: all depths above STAGE_00 count as DIALOG.
POPUP_DEPTH ClassOf(POPUP_DEPTH depth) {
  return depth > POPUP_DEPTH::STAGE_00 ? POPUP_DEPTH::DIALOG : depth;
}

// Resets the flag however the scope ends; if it stayed set, CreatePopup would never start the
// routine again.
struct SetInScope {
  bool& flag;
  explicit SetInScope(bool& flag) : flag(flag) { flag = true; }
  ~SetInScope() { flag = false; }
};

}  // namespace

void PopupMgr::CreatePopup(std::shared_ptr<Popup_Param> param) {
  if (!param) return;
  // A new request drops waiting ones of the same name and, unless its depth is NONE, those deeper
  // than its class. A STAGE_00 request thus drops a waiting DIALOG, while a DIALOG request leaves
  // another DIALOG waiting.
  std::erase_if(createPopupParams, [&](const std::shared_ptr<Popup_Param>& waiting) {
    bool closed = param->depth != POPUP_DEPTH::NONE && waiting->depth > ClassOf(param->depth);
    if (!closed && waiting->strName != param->strName) return false;
    waiting->Gone.Set();
    return true;
  });
  // Has to follow the erasing: if this same param was waiting, its Gone has just been set there,
  // and CreateNext would refuse to make the popup.
  if (param->Gone.IsDone()) param->Gone = {};  // it has been used before
  createPopupParams.push_back(std::move(param));
  if (!isCreating_) StartRoutine(CreatePopups());
}

// Creates the queued popups one after another, each in a frame of its own.
Routine PopupMgr::CreatePopups() {
  SetInScope creating(isCreating_);
  while (!createPopupParams.empty()) {
    // Taken out before the wait, because new requests may change the queue while this one loads.
    std::shared_ptr<Popup_Param> param = std::move(createPopupParams.front());
    createPopupParams.erase(createPopupParams.begin());
    try {
      co_await CreateNext(param);
    } catch (...) {
      // One popup's failure must not stop the queue, so it is logged, its waiters are released and
      // the next one follows.
      LogCurrentException("popup " + param->strName);
      param->Gone.Set();
    }
    co_await EndOfFrame();
  }
}

Routine PopupMgr::CreateNext(std::shared_ptr<Popup_Param> param) {
  ClosePopup(param->strName);
  // Lower stages stay; only popups from STAGE_01 up make way, before the loading begins.
  if (param->depth == POPUP_DEPTH::STAGE_00) CloseFrom(POPUP_DEPTH::STAGE_01);

  Ref<SceneObject> original = co_await LoadPopupAsync(param);
  Ref<SceneObject> made;
  if (original && !param->Gone.IsDone())  // nobody has closed it meanwhile
    made = Instantiate(original, Canvas_Default ? Canvas_Default->object : Ref<SceneObject>());
  Ref<PopupBase> popup = made ? made->GetComponent<PopupBase>() : Ref<PopupBase>();
  if (!popup) {
    // Without this, whoever waits for the popup to close would wait forever for one that was never
    // made.
    param->Gone.Set();
    co_return;
  }
  try {
    popup->OnCreatePopup(param);
  } catch (...) {
    made->Destroy();  // half of a popup would only be in the way
    throw;
  }
  // Listed only after its preparation has succeeded, so a popup that throws there never gets into
  // the list.
  PopupList.push_back(popup);
  UpdatePopupList();
}

Task<Ref<SceneObject>> PopupMgr::LoadPopupAsync(std::shared_ptr<Popup_Param> param) {
  const std::string& name = param->strName;
  Ref<SceneObject> original =
      co_await Managers::Resource().GetAssetFromResourcesAsync<SceneObject>("Popup/" + name);
  // The bundle is asked only if the resources have no such popup.
  if (!original) original = co_await Managers::AssetBundle().GetPrefabFromBundleAsync(name);
  if (!original)
    DebugLog::KELog("ILoadPopupRoutine: Load is Fail - " + param->assetBundle + " / " + name);
  co_return original;
}

// Makes the object at once, without the queue. It does not enter PopupList, so closing by name or
// depth does not find it.
Ref<SceneObject> PopupMgr::LoadPopupPrefab(std::string_view name, Ref<SceneObject> parent) {
  Ref<SceneObject> made =
      Managers::Resource().InstantiateFromResources("Popup/" + std::string(name), parent);
  if (!made) made = Managers::AssetBundle().InstantiateFromBundle(name, parent);
  if (!made) DebugLog::KELog("LoadPopupData Error Name = " + std::string(name));
  return made;
}

// --- looking up ---------------------------------------------------------------------------------

Ref<PopupBase> PopupMgr::FindPopup(std::string_view name) const {
  for (const Ref<PopupBase>& popup : PopupList)
    if (popup && popup->paramBase && popup->paramBase->strName == name) return popup;
  return {};
}

int PopupMgr::GetPopupDepthNum(POPUP_DEPTH depth) const {
  return static_cast<int>(std::ranges::count_if(PopupList, [&](const Ref<PopupBase>& popup) {
    return popup && popup->PopupDepth() == depth;
  }));
}

// --- closing ------------------------------------------------------------------------------------

bool PopupMgr::ClosePopup(Ref<PopupBase> popup) {
  if (!popup) return false;
  // Removed before the commands below are chosen, so that the popup no longer counts as open. One
  // that was not listed is still destroyed, but the result is false.
  bool wasOpen = std::erase(PopupList, popup) > 0;
  if (popup->paramBase) popup->paramBase->Gone.Set();
  popup->object->Destroy();
  UpdatePopupList();
  TellWhatIsClosed();
  return wasOpen;
}

bool PopupMgr::ClosePopup(std::string_view name) { return ClosePopup(FindPopup(name)); }

// Tells the lobby that popups have closed, so that it can go on with what waited for them.
void PopupMgr::TellWhatIsClosed() {
  if (!LocatorHelper::IsLobby()) return;
  bool stageOpen = false, dialogOpen = false;
  for (const Ref<PopupBase>& popup : PopupList) {
    // Needs a list without dead references, which UpdatePopupList has just seen to.
    POPUP_DEPTH depth = popup->PopupDepth();
    dialogOpen |= depth == POPUP_DEPTH::DIALOG;
    stageOpen |= depth >= POPUP_DEPTH::STAGE_00 && depth < POPUP_DEPTH::DIALOG;
  }
  // With no stage left ClosePopupCommnad goes out, even if a dialog is still open. With a stage
  // but no dialog it is CloseDialogPopupCommnad, and with both nothing is sent.
  if (!stageOpen)
    Managers::Command().InvokeCommand(ClosePopupCommnad());
  else if (!dialogOpen)
    Managers::Command().InvokeCommand(CloseDialogPopupCommnad());
}

bool PopupMgr::ClosePopupByDepth(POPUP_DEPTH depth) {
  // NONE closes nothing. A depth above STAGE_00 closes from DIALOG up, so a stage between the two
  // stays open.
  return depth != POPUP_DEPTH::NONE && CloseFrom(ClassOf(depth));
}

bool PopupMgr::CloseFrom(POPUP_DEPTH depth) {
  // Collected first, because closing changes PopupList while it would be walked.
  std::vector<Ref<PopupBase>> closing;
  std::ranges::copy_if(PopupList, std::back_inserter(closing), [&](const Ref<PopupBase>& popup) {
    return popup && popup->PopupDepth() >= depth;
  });
  // Closing one popup may have closed others, whose objects remain until the frame ends.
  for (const Ref<PopupBase>& popup : closing)
    if (popup && std::ranges::count(PopupList, popup) > 0) popup->ClosePopup();
  return !closing.empty();
}

void PopupMgr::CloseAllPopup() {
  for (const std::shared_ptr<Popup_Param>& waiting : createPopupParams) waiting->Gone.Set();
  createPopupParams.clear();
  // The list is emptied before the first popup is destroyed. The lobby gets no close command on
  // this path.
  for (const Ref<PopupBase>& popup : std::exchange(PopupList, {})) {
    if (!popup) continue;
    if (popup->paramBase) popup->paramBase->Gone.Set();
    popup->object->Destroy();
  }
  UpdatePopupList();
}

void PopupMgr::OnClickShowNextError() { ClosePopup(PopupCommonMsg_Title::PopupName); }
void PopupMgr::OnClickSkipError() { ClosePopup(PopupCommonMsg_Title::PopupName); }

bool PopupMgr::ProcessBackButton() {
  // A copy, since a popup may close itself while handling the button. The newest is asked first,
  // and the first to handle it ends the search.
  std::vector<Ref<PopupBase>> open = PopupList;
  return std::any_of(open.rbegin(), open.rend(), [](const Ref<PopupBase>& popup) {
    return popup && popup->ProcessBackButton();
  });
}

// --- what lies where ----------------------------------------------------------------------------

void PopupMgr::UpdatePopupList() {
  // Comes before all else: the search below dereferences each entry, and the list needs this also
  // where there is no blocker.
  std::erase_if(PopupList, [](const Ref<PopupBase>& popup) { return !popup; });
  if (!popupBlocker) return;
  auto top = std::ranges::find_if(PopupList.rbegin(), PopupList.rend(),
                                  [](const auto& popup) { return popup->IsShowBlocker(); });
  if (top == PopupList.rend()) {
    popupBlocker->SetShow(false);
    return;
  }
  // Taking the blocker from below the popup moves the popup down by one.
  int popup = (*top)->object->SiblingIndex(), blocker = popupBlocker->object->SiblingIndex();
  popupBlocker->SetShow(true);
  // With the popup at 5 and the blocker at 2, the blocker goes to 4 and the popup stays at 5. With
  // the popup at 2 and the blocker at 5, the blocker takes 2 and pushes the popup to 3.
  popupBlocker->object->SetSiblingIndex(popup >= blocker ? popup - 1 : popup);
}

void PopupMgr::CheckActiveCanvas() {
  for (const Ref<Canvas>& canvas : {Canvas_Default, Canvas_ForceTop})
    if (canvas && !canvas->object->IsActive()) canvas->object->SetActive(true);
}

void PopupMgr::CanvasRotation(ScreenOrientation orientation) {
  // Orientations other than Portrait count as landscape.
  Vec2 size = orientation == ScreenOrientation::Portrait ? Vec2{720, 1280} : Vec2{1280, 720};
  for (const Ref<Canvas>& canvas : {Canvas_Default, Canvas_ForceTop})
    canvas->GetComponent<CanvasScaler>()->referenceResolution = size;
}

}  // namespace client
