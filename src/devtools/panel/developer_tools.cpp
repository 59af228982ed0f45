/*
 * Keeps the menu's items in a map by id, each with its menu entry and either an action, a page or
 * neither. The Add functions all end in AddItem, which adopts the page, builds the entry from a
 * template and subscribes to its click. A click comes back with the id, and the viewer then runs
 * the action or toggles the page, closing the others first. Pages build themselves at their first
 * opening. The icons and the shortcut flag are shared through the run's PanelState, and the icons
 * must be loaded before an item that has one is added.
 */
#include "devtools/panel/developer_tools.h"

#include "app/screen.h"
#include "devtools/panel/keys.h"
#include "engine/io/preferences.h"
#include "engine/ui/camera.h"
#include "engine/ui/layout.h"

namespace slots::devtools {

FIELDS(DeveloperTools)
FIELDS(DeveloperToolsContents, target)
FIELDS(DeveloperToolsViewer, canvas, menu, contentsRoot, rightPanel, sizeMin, sizeMax,
       sizeControllerText, actionMenuItemReference, contentsMenuItemReference,
       LabelMenuItemReference, seperatorReference)
METHODS(DeveloperToolsViewer, OnSizeControllerToggle)
FIELDS(DeveloperToolsMenuItem, textRoot, nameText, nameFullText, onTarget, icon)
METHODS(DeveloperToolsMenuItem, OnClickHandler)

namespace {

struct PanelState {
  // The position is the numeric value of IconType, with an empty entry at 0 for None.
  std::vector<Ref<Sprite>> icons;  // by type
  bool ignoreShortcut = false;
};

}  // namespace

// --- icons and pages

void DeveloperToolsIcon::Initialize() {
  std::vector<Ref<Sprite>>& icons = RunState<PanelState>().icons;
  // A filled list means an earlier call has done the work, so a second call adds nothing.
  if (!icons.empty()) return;
  // This entry keeps the positions in step with the enum: Play is 1 and is the first path below. A
  // new icon type needs its path at the same place in the list.
  icons.emplace_back();  // None
  for (const char* path : {"Icons/icon_play", "Icons/icon_pause", "Icons/icon_time",
                           "Icons/icon_info", "Icons/icon_tools", "Icons/icon_star",
                           "Icons/icon_paper", "Icons/icon_symbol", "Icons/icon_exit"})
    icons.push_back(Resources::Load<Sprite>(path));
}

Ref<Sprite> DeveloperToolsIcon::GetIcon(IconType iconType) {
  // None is answered before the list is read, so items without an icon work even when Initialize
  // has not run. For other types at() would then throw.
  if (iconType == IconType::None) return {};
  return RunState<PanelState>().icons.at(static_cast<size_t>(iconType));
}

bool& DeveloperToolsContents::ignoreShortcut() { return RunState<PanelState>().ignoreShortcut; }

// The flag is set before Initialize runs, so a page that calls SetActive from its own Initialize
// does not start it again. Closing a page that was never opened leaves the flag alone, because
// isOn is tested first.
void DeveloperToolsContents::SetActive(bool isOn) {
  IsOn = isOn;
  target->SetActive(isOn);
  if (isOn && !std::exchange(IsInitialize, true)) Initialize();
}

// --- the viewer

void DeveloperToolsViewer::OnCreated() {
  // Only a saved 1, the value of Max, gives the wide menu. The call also writes the chosen size
  // back.
  UpdateSizeController(Preferences::GetInt(SIZE_SAVED_KEY) == 1 ? SizeType::Max : SizeType::Min);
}

void DeveloperToolsViewer::OnFrame() {
  if (WentDown(kBackQuoteKey)) CloseAllContents();
}

void DeveloperToolsViewer::AddItem(std::string_view id, std::string_view name,
                                   std::function<void()> action,
                                   Ref<DeveloperToolsContents> contents,
                                   Ref<DeveloperToolsMenuItem> menuItemReference, int siblingIndex,
                                   IconType iconType) {
  // This comes before the page is touched, so a page passed with a known id gets neither a viewer
  // nor a new parent.
  if (ContainsID(id)) return;
  if (contents) {
    // The viewer is set before PreInitialize, so an override can already use it.
    contents->viewer = this;
    contents->object->SetParent(contentsRoot);
    contents->PreInitialize();
    // Hides the view without initializing the page, which waits for the first opening.
    contents->SetActive(false);
  }
  Ref<DeveloperToolsMenuItem> item = Instantiate(menuItemReference, menu->object);
  item->Initialize(id, name, iconType);
  // The size button is child 0 of the menu, so sibling index 0 becomes child 1.
  item->object->SetSiblingIndex(siblingIndex + 1);
  item->SetOn(false);
  item->SetSize(currentSizeType_);
  // Labels and separators have neither a page nor an action and stay without a handler. The click
  // handler relies on this: an item without an action has a page.
  if (contents || action) item->OnClick.Add(this, &DeveloperToolsViewer::OnMenuItemClickHandler);
  items_.emplace(id,
                 ItemInfo{std::string(id), std::string(name), std::move(action), contents, item});
}

void DeveloperToolsViewer::AddLabelItem(std::string_view id, std::string_view name,
                                        int siblingIndex) {
  AddMenuItem(id, name, LabelMenuItemReference, siblingIndex, IconType::None);
}

void DeveloperToolsViewer::AddActionItem(std::string_view id, std::string_view name,
                                         std::function<void()> action, int siblingIndex,
                                         IconType iconType) {
  AddItem(id, name, std::move(action), {}, actionMenuItemReference, siblingIndex, iconType);
}

void DeveloperToolsViewer::AddContentsItem(std::string_view id, std::string_view name,
                                           Ref<DeveloperToolsContents> contents, int siblingIndex,
                                           IconType iconType) {
  AddItem(id, name, {}, contents, contentsMenuItemReference, siblingIndex, iconType);
}

void DeveloperToolsViewer::AddSeparator(std::string_view id, int siblingIndex) {
  AddMenuItem(id, "", seperatorReference, siblingIndex, IconType::None);
}

void DeveloperToolsViewer::AddMenuItem(std::string_view id, std::string_view name,
                                       Ref<DeveloperToolsMenuItem> menuItemReference,
                                       int siblingIndex, IconType iconType) {
  AddItem(id, name, {}, {}, menuItemReference, siblingIndex, iconType);
}

// The pointer leads into the map and stays valid while other items come and go, until this item
// itself is erased.
auto DeveloperToolsViewer::Find(std::string_view id) -> ItemInfo* {
  auto found = items_.find(id);
  return found == items_.end() ? nullptr : &found->second;
}

void DeveloperToolsViewer::RemoveItem(std::string_view id) {
  ItemInfo* item = Find(id);
  if (!item) return;
  item->menuItem->OnClick.RemoveAllOf(this);
  // The viewer destroys the page along with its entry, so the caller must not go on using a page
  // whose item was removed.
  if (item->contents) item->contents->object->Destroy();
  item->menuItem->object->Destroy();
  // The erase comes last, because `item` points into the map.
  items_.erase(items_.find(id));
}

void DeveloperToolsViewer::SetItemName(std::string_view id, std::string_view name) {
  if (ItemInfo* item = Find(id)) item->menuItem->SetName(item->name = name);
}

void DeveloperToolsViewer::SetItemIcon(std::string_view id, IconType iconType) {
  if (ItemInfo* item = Find(id)) item->menuItem->SetIcon(iconType);
}

// Hiding closes the open page as well. Showing brings back the menu and also the right panel,
// which a click that opened a page had hidden.
void DeveloperToolsViewer::SetShown(bool shown) {
  canvas->worldCamera->SetEnabled(shown);
  if (!shown) CloseAllContents();
  for (Ref<SceneObject> area : {menu->object, contentsRoot, rightPanel}) area->SetActive(shown);
}

void DeveloperToolsViewer::CloseAllContents() {
  for (auto& [id, item] : items_) {
    if (!item.contents) continue;
    // Pages that are already closed get this call too, so an override of SetActive must cope with
    // being closed twice.
    item.contents->SetActive(false);
    item.menuItem->SetOn(false);
  }
}

void DeveloperToolsViewer::OnMenuItemClickHandler(const std::string& id) {
  ItemInfo clicked = items_.at(id);  // a copy: an action may remove its own item
  if (clicked.action) return clicked.action();

  // The view counts rather than IsOn, which a slot page without a machine never sets.
  Ref<SceneObject> view = clicked.contents->target;
  // This is read before everything is closed, as afterwards the view would look closed in any
  // case. With page A open, a click on B closes A and opens B, and a second click on B finds it
  // open and only closes it.
  bool wasOpen = view->IsActiveSelf();
  CloseAllContents();
  if (!wasOpen) clicked.contents->SetActive(true);
  // The view is asked again because a page may refuse to open or close itself while it
  // initializes. The mark and the right panel then follow what is really shown.
  clicked.menuItem->SetOn(view->IsActiveSelf());
  rightPanel->SetActive(!view->IsActiveSelf());
}

void DeveloperToolsViewer::OnSizeControllerToggle() {
  UpdateSizeController(currentSizeType_ == SizeType::Min ? SizeType::Max : SizeType::Min);
}

void DeveloperToolsViewer::UpdateSizeController(SizeType sizeType) {
  // Kept for AddItem, which gives the current size to items that are added later.
  currentSizeType_ = sizeType;
  bool isMin = sizeType == SizeType::Min;
  sizeControllerText->text = isMin ? SIZE_CONTROLLER_TEXT_MIN : SIZE_CONTROLLER_TEXT_MAX;
  menu->preferredWidth = isMin ? sizeMin : sizeMax;
  // The entries decide for themselves whether their text fits the new size.
  for (auto& [id, item] : items_) item.menuItem->SetSize(sizeType);
  Preferences::SetInt(SIZE_SAVED_KEY, static_cast<int>(sizeType));
}

void DeveloperToolsViewer::RemoveRightPanelItem(Ref<SceneObject> item, Ref<SceneObject> newParent) {
  // An item that is not a direct child of the right panel stays where it is, and so does one
  // without a new parent to go to.
  if (newParent && rightPanel == item->Parent()) item->SetParent(newParent);
}

void DeveloperToolsViewer::DestroyRightPanelItem(Ref<SceneObject> item) {
  if (rightPanel == item->Parent()) item->Destroy();
}

// The loop asks for the first child until there is none, so each child has to be gone before the
// next look. This is why it uses DestroyNow.
void DeveloperToolsViewer::DestroyAllRightPanelItems() {
  while (Ref<SceneObject> child = rightPanel->Child(0)) child->DestroyNow();
}

// --- a menu item

void DeveloperToolsMenuItem::Initialize(std::string_view id, std::string_view itemName,
                                        IconType iconType) {
  ID = id;
  SetName(itemName);
  SetIcon(iconType);
}

bool DeveloperToolsMenuItem::HasIcon() const { return icon && currentIconType_ != IconType::None; }

void DeveloperToolsMenuItem::SetName(std::string_view value) {
  currentName_ = std::string(value);
  // The full text is for entries that show no icon. A template without that text uses nameText in
  // both cases, and the text not in use is hidden.
  bool useFull = nameFullText && !HasIcon();
  if (Ref<Text> shown = useFull ? nameFullText : nameText) {
    shown->object->SetActive(true);
    shown->text = currentName_;
  }
  if (Ref<Text> hidden = useFull ? nameText : nameFullText) hidden->object->SetActive(false);
}

void DeveloperToolsMenuItem::SetIcon(IconType iconType) {
  if (!icon) return;
  currentIconType_ = iconType;
  icon->sprite = DeveloperToolsIcon::GetIcon(iconType);
  icon->object->SetActive(icon->sprite != nullptr);
  if (icon->sprite) icon->SetNativeSize();
  // Gaining or losing the icon can change which of the two texts is in use, so the name is set
  // again.
  if (!currentName_.empty()) SetName(currentName_);
}

void DeveloperToolsMenuItem::SetSize(DeveloperToolsViewer::SizeType sizeType) {
  // The narrow menu hides the text only where an icon is left to see; otherwise the entry would be
  // blank.
  if (textRoot) textRoot->SetActive(sizeType == DeveloperToolsViewer::SizeType::Max || !HasIcon());
}

void DeveloperToolsMenuItem::SetOn(bool value) {
  if (onTarget) onTarget->SetActive(value);
}

// The narrow menu shows only the icon, which the terminal can't.
void DeveloperToolsMenuItem::Describe(Description& out) {
  Ref<Button> button = GetComponent<Button>();
  out.Label(button, currentName_, ID);
  if (onTarget && onTarget->IsActiveSelf()) out.Hint(button, "open");
}

}  // namespace slots::devtools
