#pragma once
#include "app/hub/data.h"
#include "app/popups/popup.h"
#include "engine/ui/button.h"
#include "engine/ui/loop_list_view.h"
#include "features/shop/items/shop_item.h"
#include "features/shop/popup_shop.h"
#include "features/shop/shop_datas.h"
#include "features/support/feature_app.h"
#include "practice/shop/shop.h"

namespace client {

// A player whose phone's store sells.
struct ShopApp : FeatureApp {
  using FeatureApp::FeatureApp;

  practice::Customer& Customer() { return practice::Shop::Current().Of(Player()); }
  static ShopGoods Goods(int id) { return Managers::Data().Shop().GoodsDict().at(id); }

  void Settle() { app.Run(2); }
  void CloseAll() {
    Managers::Popup().CloseAllPopup();
    Settle();
  }
  // As on the way back from a game.
  void ArriveAgain() {
    CloseAll();
    Scenes::Current().Load("Scene_Lobby");
    app.Run(5);
  }

  // Opens the shop on the goods' tab if it is not there, and scrolls to their row.
  APopupShopItem& Row(int goodsID) {
    PopupShop::BringUp(static_cast<Kavrin::ShopGroupCode>(Goods(goodsID)->displayGroup));
    Settle();
    auto list = Managers::Popup().FindPopup<PopupShop>(PopupShop::PopupName)->_loopListView;
    for (int i = 0; i < list->ItemCount(); ++i) {
      list->MoveToItem(i);
      app.Step(3);
      auto row = list->GetShownItem(i)->GetComponent<APopupShopItem>();
      if (row->GetData()->goodsID == goodsID) return *row;
    }
    throw std::runtime_error("the shop does not show these goods");
  }
  void PressBuy(int goodsID) {
    app.Press(Row(goodsID)._btnPurchase);
    Settle();
  }
};

}  // namespace client
