#pragma once
// The developer panel: a menu column, one open page at a time, and a side area for widgets.
#include "engine/ui/describable.h"
#include "engine/ui/view_helpers.h"
#include "slots/framework/foundation/singletons.h"

namespace slots::devtools {

class DeveloperToolsMenuItem;
class DeveloperToolsViewer;

// Names the standard items, and runs the routines that must go on while their page is hidden.
class DeveloperTools : public GameObjectSingleton<DeveloperTools> {
  COMPONENT(DeveloperTools, Component)
 public:
  static constexpr std::string_view ITEM_ID_FPS = "fps";
  static constexpr std::string_view ITEM_ID_PAUSE_AND_RESUME = "pause_resume";
  static constexpr std::string_view ITEM_ID_LOG = "log";
  static constexpr std::string_view ITEM_ID_SYSTEM = "system";
  static constexpr std::string_view ITEM_ID_TEST = "testaction";
  static constexpr std::string_view ITEM_ID_TIMESCALE = "timescale";
};

// The pictures of the menu.
struct DeveloperToolsIcon {
  enum class IconType { None, Play, Pause, Time, Info, Tools, Star, Paper, Symbol, Exit };

  static void Initialize();  // before the first item with an icon is added
  static Ref<Sprite> GetIcon(IconType iconType);
};

// Base of the pages. A page's own object stays active; only `target` is shown and hidden.
class DeveloperToolsContents : public Component {
  COMPONENT(DeveloperToolsContents, Component)
 public:
  Ref<SceneObject> target;
  Ref<DeveloperToolsViewer> viewer;  // set when the page is added
  bool IsOn = false;
  bool IsInitialize = false;

  // Set while a text field of the open page has the focus: keys are then text, not shortcuts.
  static bool& ignoreShortcut();

  virtual bool PreInitialize() { return !std::exchange(isPreinitialize_, true); }
  virtual void SetActive(bool isOn);
  virtual void Initialize() = 0;  // at the first opening

 private:
  bool isPreinitialize_ = false;
};

// Holds the menu's items, and opens and closes their pages.
class DeveloperToolsViewer : public Component {
  COMPONENT(DeveloperToolsViewer, Component)
 public:
  using IconType = DeveloperToolsIcon::IconType;
  enum class SizeType { Min, Max };

  static constexpr std::string_view SIZE_CONTROLLER_TEXT_MIN = ">>>";
  static constexpr std::string_view SIZE_CONTROLLER_TEXT_MAX = "<<<";
  static constexpr std::string_view SIZE_SAVED_KEY = "dtv_size_con";

  Ref<engine::Canvas> canvas;
  Ref<LayoutElement> menu;  // its first child is the size button
  Ref<SceneObject> contentsRoot, rightPanel;
  float sizeMin = 50, sizeMax = 120;
  Ref<Text> sizeControllerText;
  Ref<DeveloperToolsMenuItem> actionMenuItemReference, contentsMenuItemReference;
  Ref<DeveloperToolsMenuItem> LabelMenuItemReference, seperatorReference;

  Ref<engine::Canvas> Canvas() const { return canvas; }

  // The first item with an id stays; later ones are ignored.
  void AddItem(std::string_view id, std::string_view name, std::function<void()> action,
               Ref<DeveloperToolsContents> contents, Ref<DeveloperToolsMenuItem> menuItemReference,
               int siblingIndex, IconType iconType);
  void AddLabelItem(std::string_view id, std::string_view name, int siblingIndex);
  void AddActionItem(std::string_view id, std::string_view name, std::function<void()> action,
                     int siblingIndex, IconType iconType);
  void AddContentsItem(std::string_view id, std::string_view name,
                       Ref<DeveloperToolsContents> contents, int siblingIndex, IconType iconType);
  void AddSeparator(std::string_view id, int siblingIndex);
  void AddMenuItem(std::string_view id, std::string_view name,
                   Ref<DeveloperToolsMenuItem> menuItemReference, int siblingIndex,
                   IconType iconType);

  // These ignore an unknown id.
  void RemoveItem(std::string_view id);
  void SetItemName(std::string_view id, std::string_view name);
  void SetItemIcon(std::string_view id, IconType iconType);
  bool ContainsID(std::string_view id) const { return items_.contains(id); }

  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  void CloseAllContents();  // leaves the right panel as it is
  void OnSizeControllerToggle();

  void AddRightPanelItem(Ref<SceneObject> item) { item->SetParent(rightPanel); }
  void RemoveRightPanelItem(Ref<SceneObject> item, Ref<SceneObject> newParent);
  void DestroyRightPanelItem(Ref<SceneObject> item);
  void DestroyAllRightPanelItems();

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  struct ItemInfo {
    std::string id, name;
    std::function<void()> action;
    Ref<DeveloperToolsContents> contents;
    Ref<DeveloperToolsMenuItem> menuItem;
  };

  ItemInfo* Find(std::string_view id);
  void SetShown(bool shown);
  void OnMenuItemClickHandler(const std::string& id);
  void UpdateSizeController(SizeType sizeType);

  std::map<std::string, ItemInfo, std::less<>> items_;
  SizeType currentSizeType_ = SizeType::Min;
};

// One entry of the menu column. Its template may lack any of the elements.
class DeveloperToolsMenuItem : public Component, public Describable {
  COMPONENT(DeveloperToolsMenuItem, Component)
 public:
  using IconType = DeveloperToolsIcon::IconType;

  Event<const std::string&> OnClick;  // with the id
  Ref<SceneObject> textRoot;
  Ref<Text> nameText, nameFullText;  // beside an icon, and without one
  Ref<SceneObject> onTarget;         // shown while the item's page is open
  Ref<Image> icon;
  std::string ID;

  void Initialize(std::string_view id, std::string_view itemName, IconType iconType);
  void SetName(std::string_view value);
  void SetIcon(IconType iconType);
  void SetSize(DeveloperToolsViewer::SizeType sizeType);
  void SetOn(bool value);
  void OnClickHandler() { OnClick(ID); }

  void Describe(Description& out) override;

 private:
  bool HasIcon() const;

  IconType currentIconType_ = IconType::None;
  std::string currentName_;
};

}  // namespace slots::devtools
