#pragma once
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

class ShopDataSource;
class UITabGroup;
struct ShopRefreshCommand;

// The shop: six tabs over one list of goods. A tab's index is its category's code.
class PopupShop : public PopupBase {
  COMPONENT(PopupShop, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupShop";

  Ref<UITabGroup> _tabGroup;
  Ref<LoopListView> _loopListView;
  std::vector<Ref<SceneObject>> _descripts;  // by category; any may be none
  Ref<Button> _btnSubscriptionWithdrawal;

  // Fetches the catalogue, then opens the shop.
  static void Open(Kavrin::ShopGroupCode category);
  // Puts an open shop in front, on that tab; opens it only if there is none.
  static void BringUp(Kavrin::ShopGroupCode category);

  void Init(std::shared_ptr<ShopDataSource> dataSource, Kavrin::ShopGroupCode category);
  void SetCatetoryType(Kavrin::ShopGroupCode category);
  void Refresh();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override { SetTabIndex(); }

 private:
  void SetTabIndex();
  void OnTabChanged(int tab);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void OnRefresh(const ShopRefreshCommand&) { Refresh(); }
  void OnClickSubscriptionWithdrawal();

  std::shared_ptr<ShopDataSource> _dataSource;
  int _selectTabIndex = 0;
};

}  // namespace client
