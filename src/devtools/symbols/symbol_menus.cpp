/*
 * Provides the cells, palette, preset tabs and history buttons of the grid editor, and the
 * pictures they show. The pictures are collected once from the reels' symbol pools, and the
 * palette makes one entry for each. Each menu clones its items from a reference, listens to their
 * clicks and hands the chosen item or its number to a callback. The callback is stored before the
 * items are made. The menus hold no presets or past spins themselves; their owner keeps those and
 * decides what a choice does.
 */
#include "devtools/symbols/symbol_menus.h"

#include "app/screen.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/framework/reels/symbols/symbol_pool.h"

namespace slots::devtools {

FIELDS(SymbolsContentsSymbolItem, button, bg, image, idText, randomMark)
FIELDS(SymbolsContentSymbolMenu, root, symbolItemReference, symbolContainerRefrence)
FIELDS(SymbolsContentsTabItem, button, canvasGroup, idText)
FIELDS(SymbolsContentTabMenu, tabItemReference)
FIELDS(SymbolsContentsHistoryMenu, historyItemReference)

// --- pictures

SymbolSpriteFactory::SymbolSpriteFactory(const ReelGroup& reelGroup) {
  for (int column = 0; column < reelGroup.Column(); ++column) {
    Ref<SymbolPool> pool = reelGroup.GetReel(column)->symbolPool;
    for (const std::string& id : pool->GetAllID()) {
      // Reels may share ids, so the first pool that has one supplies its picture. Ids that do not
      // parse as an integer are left out.
      if (ContainsSymbolSprite(id) || !text::Parse<int>(id)) continue;
      Ref<Symbol> symbol = pool->Get(id);
      // The symbol is borrowed and put in its idle look, because the sprite is read from its
      // renderer.
      symbol->SetVisual(SymbolVisualType::Idle, 0);
      auto renderer = symbol->object->GetComponentInChildren<SpriteRenderer>();
      // An id without a renderer is stored with no sprite. It still counts as contained and gets a
      // palette entry, which shows just its text.
      sprites_.emplace_back(id, renderer ? renderer->sprite : nullptr);
      pool->Return(symbol);
    }
  }
}

bool SymbolSpriteFactory::ContainsSymbolSprite(std::string_view id) const {
  return std::ranges::count(sprites_, id, &Entry::first) > 0;
}

Ref<Sprite> SymbolSpriteFactory::GetSymbolSprite(std::string_view id) const {
  auto found = std::ranges::find(sprites_, id, &Entry::first);
  // An unknown id and a known one without a picture give the same result; ContainsSymbolSprite
  // tells them apart.
  return found == sprites_.end() ? nullptr : found->second;
}

void SymbolSpriteFactory::ForEach(
    const std::function<void(const std::string&, Ref<Sprite>)>& visit) const {
  for (const auto& [id, sprite] : sprites_) visit(id, sprite);
}

// --- a cell

// A cell made while its page is closed has its id before this runs, so the mark is left alone.
void SymbolsContentsSymbolItem::OnCreated() {
  // The base hooks up the button; without this call the item would report no clicks.
  SymbolsContentsClickableItem::OnCreated();
  // Has to be taken before the first Select(true), or deselecting would restore the highlight
  // colour.
  noneSelectColor_ = bg->color;
}

void SymbolsContentsSymbolItem::SetID(std::string_view id) {
  id_ = id;
  // Mark and text exclude each other: an empty id shows the mark, any other shows the text.
  randomMark->SetActive(id_.empty());
  idText->object->SetActive(!id_.empty());
  idText->text = id_;
  idText->color = {1, 1, 1, 1};
  idText->fontSize = 30;
}

Ref<Sprite> SymbolsContentsSymbolItem::GetSprite() const { return image->sprite; }

void SymbolsContentsSymbolItem::SetSprite(Ref<Sprite> sprite) {
  image->sprite = sprite;
  // Without a sprite the image turns fully transparent, and a later sprite makes it opaque again.
  image->color = {1, 1, 1, sprite ? 1.f : 0.f};
  if (sprite) image->preserveAspect = true;
}

void SymbolsContentsSymbolItem::SetRandom() {
  // Both are needed, since the id and the picture are stored apart and neither call updates the
  // other.
  SetID({});
  SetSprite({});
}

void SymbolsContentsSymbolItem::Select(bool on) { bg->color = on ? selectColor : noneSelectColor_; }

// --- the palette

void SymbolsContentSymbolMenu::Initialize(const SymbolSpriteFactory& symbolSpriteFactory,
                                          Callback onSelectCallback) {
  onSelectCallback_ = std::move(onSelectCallback);
  SetupMenu(symbolSpriteFactory);
}

void SymbolsContentSymbolMenu::SetupMenu(const SymbolSpriteFactory& symbolSpriteFactory) {
  Ref<SceneObject> row;
  int count = 0;
  symbolSpriteFactory.ForEach([&](const std::string& id, Ref<Sprite> sprite) {
    // Entries 0, 2 and 4 open a new row, and each odd one joins the row of its predecessor. With
    // five symbols the third row holds one entry.
    if (count++ % 2 == 0) row = Instantiate(symbolContainerRefrence, root);
    Ref<SymbolsContentsSymbolItem> entry = Instantiate(symbolItemReference, row);
    entry->SetID(id);
    entry->SetSprite(sprite);
    entry->OnClick.Add(this, &SymbolsContentSymbolMenu::OnSymbolMenuClickHandler);
  });
}

void SymbolsContentSymbolMenu::OnSymbolMenuClickHandler(Ref<SymbolsContentsSymbolItem> item) {
  // Deselecting comes first, so that a click on the entry already chosen leaves it highlighted.
  if (CurrentSymbolItem) CurrentSymbolItem->Select(false);
  CurrentSymbolItem = item;
  item->Select(true);
  if (onSelectCallback_) onSelectCallback_(item);
}

void SymbolsContentSymbolMenu::Describe(Description& out) {
  for (const auto& entry : root->GetComponentsInChildren<SymbolsContentsSymbolItem>())
    out.Label(entry->button, "Symbol " + entry->GetID());
  if (CurrentSymbolItem) out.Hint(CurrentSymbolItem->button, "chosen");
}

// --- tabs

void SymbolsContentsTabItem::Select(bool on) { canvasGroup->alpha = on ? 1 : 0.25f; }

void SymbolsContentsTabItem::SetEnable(bool isOn) {
  // A disabled tab takes no input. Select writes the same alpha, so the later of the two calls
  // decides how the tab looks.
  canvasGroup->interactable = canvasGroup->blocksRaycasts = isOn;
  canvasGroup->alpha = isOn ? 1 : DISABLE_ALPHA;
}

void SymbolsContentsTabItem::SetDisplayName(std::string name) { idText->text = std::move(name); }

void SymbolsContentTabMenu::Initialize(int presetCount, std::function<void(int)> onSelect) {
  onSelect_ = std::move(onSelect);
  tabList_.clear();
  // With no tab current, a following Select(0) is not taken for a repeat and reaches the callback.
  CurrentTabIndex = -1;
  for (int i = 0; i < presetCount; ++i) {
    auto tab = tabList_.emplace_back(Instantiate(tabItemReference, object));
    // Numbers count from 0 and labels from 1, so the tab labelled 3 reports 2.
    tab->SetID(i);
    tab->SetDisplayName(std::to_string(i + 1));
    tab->Select(false);
    tab->OnClick.Add(this, &SymbolsContentTabMenu::OnTabItemClickHandler);
  }
}

void SymbolsContentTabMenu::Select(int index) {
  if (index == CurrentTabIndex) return;
  // An index out of range throws here, before the old tab or the current index has changed.
  tabList_.at(index)->Select(true);
  if (CurrentTabIndex >= 0) tabList_[CurrentTabIndex]->Select(false);
  CurrentTabIndex = index;
  // Called after the index is updated, so the callback already sees the new tab as current.
  if (onSelect_) onSelect_(index);
}

void SymbolsContentTabMenu::Describe(Description& out) {
  for (const auto& tab : tabList_) {
    out.Label(tab->button, "Preset " + tab->idText->text);
    if (tab->GetID() == CurrentTabIndex) out.Hint(tab->button, "shown");
  }
}

// --- the history

void SymbolsContentsHistoryMenu::Initialize(int historyCount,
                                            std::function<void(int)> onSelectCallback) {
  onSelectCallback_ = std::move(onSelectCallback);
  SetupMenu(historyCount);
}

void SymbolsContentsHistoryMenu::SetupMenu(int historyCount) {
  historyItems_.clear();
  for (int i = 0; i < historyCount; ++i) {
    auto item = historyItems_.emplace_back(Instantiate(historyItemReference, object));
    item->SetID(i);
    item->SetDisplayName(std::to_string(-i));
    item->OnClick.Add(this, &SymbolsContentsHistoryMenu::OnHistoryItemClickHandler);
    // Gives the button full alpha; here it marks no choice.
    item->Select(true);
    item->object->SetActive(false);
  }
}

void SymbolsContentsHistoryMenu::SetActiveMenuItem(int itemIndex, bool value) {
  // An index outside the list is ignored.
  if (itemIndex >= 0 && itemIndex < std::ssize(historyItems_))
    historyItems_[itemIndex]->object->SetActive(value);
}

void SymbolsContentsHistoryMenu::OnHistoryItemClickHandler(Ref<SymbolsContentsTabItem> item) {
  if (onSelectCallback_) onSelectCallback_(item->GetID());
}

void SymbolsContentsHistoryMenu::Describe(Description& out) {
  for (const auto& item : historyItems_) out.Label(item->button, "History " + item->idText->text);
}

}  // namespace slots::devtools
