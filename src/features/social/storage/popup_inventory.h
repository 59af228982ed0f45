#pragma once
#include "app/popups/popup_base.h"
#include "engine/ui/describable.h"
#include "features/social/storage/inventory_data_source.h"

namespace client {

class UITabGroup;

// The storage box: the gifts that the server keeps for the player.
class PopupInventory : public PopupBase, public Describable {
  COMPONENT(PopupInventory, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupInventory";
  enum class CategoryType : int { None = -1, All, Goods, Scratch, Item };

  Ref<LoopListView> _loopListView;
  Ref<SceneObject> _emptyTextObject;
  Ref<Button> _btnReceiveAll;
  Ref<UITabGroup> _tabGroup;
  float _loadingTipItemHeight = 100;  // how far the list's end is pulled up to load a page

  static void Open();
  void SetDataSource(InventoryDataSource dataSource) { _dataSource = std::move(dataSource); }
  void SetTabIndex(int tab);
  void RefreshListView(bool resetPos);
  void OnClick_ReceiveAll();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  enum class LoadingTipStatus { None, WaitRelease, WaitLoad };

  static Routine OpenAsync();
  CategoryType Tab() const;
  int GiftsOnTab() const { return static_cast<int>(_currentItems.size()); }
  int LoadedGifts() const { return static_cast<int>(_dataSource.Items.size()); }  // of all tabs
  bool isPullToLoadMore() const;
  int ItemCount() const { return GiftsOnTab() + (isPullToLoadMore() ? 1 : 0); }
  void OnTabChanged(int tab);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);

  bool CanPull() const;
  void OnDraging();
  void OnEndDrag();
  Routine PullToLoadMoreAsync();

  // These outlive the popup: what the server has handed over must reach the player's record.
  void OnRewardGiftBag(const Kavrin::GiftBagModel& gift);
  Routine GiftRewardAsync(Kavrin::GiftBagModel gift);
  Routine TicketRewardAsync(Kavrin::GiftBagModel gift);
  Routine GiftRewardAllAsync();
  void OnSendGift(const Kavrin::GiftBagModel& gift);
  Routine OnSendGiftAsync(Kavrin::GiftBagModel gift);
  Routine ReloadFirstPage();

  InventoryDataSource _dataSource;
  std::vector<InventoryGiftItem> _currentItems;
  LoadingTipStatus _loadingTipStatus = LoadingTipStatus::None;
  bool _isInit = false;
};

}  // namespace client
