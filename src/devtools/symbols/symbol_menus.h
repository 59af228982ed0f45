#pragma once
// The small parts of the grid editor: cells, the palette, the preset tabs and the history.
#include "devtools/symbols/clickable_item.h"
#include "engine/ui/describable.h"

namespace slots {
class ReelGroup;
}

namespace slots::devtools {

// The pictures of a reel group's symbols, for the ids that are whole numbers.
class SymbolSpriteFactory {
 public:
  explicit SymbolSpriteFactory(const ReelGroup& reelGroup);

  int Count() const { return static_cast<int>(sprites_.size()); }
  bool ContainsSymbolSprite(std::string_view id) const;
  Ref<Sprite> GetSymbolSprite(std::string_view id) const;  // none where there is no picture
  void ForEach(const std::function<void(const std::string& id, Ref<Sprite>)>& visit) const;

 private:
  using Entry = std::pair<std::string, Ref<Sprite>>;
  std::vector<Entry> sprites_;  // in the order of the pools
};

// A cell of a grid, or an entry of the palette. Without an id it stands for a random symbol.
class SymbolsContentsSymbolItem : public SymbolsContentsClickableItem<SymbolsContentsSymbolItem> {
  COMPONENT(SymbolsContentsSymbolItem, Component)
 public:
  static constexpr Color selectColor{1, 216 / 255.f, 0, 1};

  Ref<Image> bg, image;
  Ref<Text> idText;
  Ref<SceneObject> randomMark;

  Vec2 SymbolSize() const { return object->Size(); }
  const std::string& GetID() const { return id_; }
  void SetID(std::string_view id);
  Ref<Sprite> GetSprite() const;
  void SetSprite(Ref<Sprite> sprite);
  void SetRandom();
  void Select(bool on);

 protected:
  void OnCreated() override;

 private:
  std::string id_;
  Color noneSelectColor_;
};

// The palette: the symbol that is chosen here is painted into the cells.
class SymbolsContentSymbolMenu : public Component, public Describable {
  COMPONENT(SymbolsContentSymbolMenu, Component)
 public:
  using Callback = std::function<void(Ref<SymbolsContentsSymbolItem>)>;

  Ref<SceneObject> root;
  Ref<SymbolsContentsSymbolItem> symbolItemReference;
  Ref<SceneObject> symbolContainerRefrence;  // a row of two entries
  Ref<SymbolsContentsSymbolItem> CurrentSymbolItem;

  void Initialize(const SymbolSpriteFactory& symbolSpriteFactory, Callback onSelectCallback);
  void SetupMenu(const SymbolSpriteFactory& symbolSpriteFactory);
  void OnSymbolMenuClickHandler(Ref<SymbolsContentsSymbolItem> item);

  void Describe(Description& out) override;

 private:
  Callback onSelectCallback_;
};

// A preset's tab, or a button of the history.
class SymbolsContentsTabItem : public SymbolsContentsClickableItem<SymbolsContentsTabItem> {
  COMPONENT(SymbolsContentsTabItem, Component)
 public:
  static constexpr float DISABLE_ALPHA = 0.2f;

  Ref<CanvasGroup> canvasGroup;
  Ref<Text> idText;

  void Select(bool on);
  void SetEnable(bool isOn);
  void SetDisplayName(std::string name);
  void SetID(int id) { id_ = id; }
  int GetID() const { return id_; }

 private:
  int id_ = 0;
};

// The row of preset tabs.
class SymbolsContentTabMenu : public Component, public Describable {
  COMPONENT(SymbolsContentTabMenu, Component)
 public:
  Ref<SymbolsContentsTabItem> tabItemReference;
  int CurrentTabIndex = -1;

  void Initialize(int presetCount, std::function<void(int)> onSelect);
  void Select(int index);

  void Describe(Description& out) override;

 private:
  void OnTabItemClickHandler(Ref<SymbolsContentsTabItem> tab) { Select(tab->GetID()); }

  std::vector<Ref<SymbolsContentsTabItem>> tabList_;
  std::function<void(int)> onSelect_;
};

// One button for each remembered spin: 0 is the newest, -1 the one before it.
class SymbolsContentsHistoryMenu : public Component, public Describable {
  COMPONENT(SymbolsContentsHistoryMenu, Component)
 public:
  Ref<SymbolsContentsTabItem> historyItemReference;

  void Initialize(int historyCount, std::function<void(int)> onSelectCallback);
  void SetupMenu(int historyCount);  // the buttons are hidden at first
  void SetActiveMenuItem(int itemIndex, bool value);

  void Describe(Description& out) override;

 private:
  void OnHistoryItemClickHandler(Ref<SymbolsContentsTabItem> item);

  std::vector<Ref<SymbolsContentsTabItem>> historyItems_;
  std::function<void(int)> onSelectCallback_;
};

}  // namespace slots::devtools
