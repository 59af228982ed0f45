/*
 * Lists the player's card decks and lets him wear one. Refresh loads the held groups into the
 * list, whose rows come from OnGetItemByIndex and show either the mark of the worn deck or a
 * button. A tap runs Choose, which equips the deck, redraws and sends CardDeckUpdateCommand;
 * OnCardDeckUpdate then plays the change on the row and shows a message. ReplaceExpired covers
 * decks that have run out.
 */
#include "features/profile/equipment/card_deck_profile_view.h"

#include "app/base/extensions.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/profile/equipment/equipment.h"
#include "features/profile/tabs/profile_view.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(CardDeckListViewItem, _goUsed, _txtName, _txtRemainTime, _aniCarDeck, _imgCardDeck)
METHODS(CardDeckListViewItem, RefreshRemainTime)
FIELDS(CardDeckProfileView, _listView, _messageView)
METHODS(CardDeckProfileView, OnExpiredItem)

namespace {

constexpr Equipment::Worn kWornDeck = &UserInfo_VPClient::curCardDeckItemGroupCode;

int WornDeck() { return MyInfo::Instance().userInfo_client.*kWornDeck; }

}  // namespace

void CardDeckListViewItem::SetItemData(std::shared_ptr<CardDeckListViewItemData> group, int index) {
  ItemData = std::move(group);
  ItemIndex = index;
  const auto* item = TB_ItemInfoList::Find(ItemData->GetItemId());
  if (!item) return;
  _imgCardDeck->sprite = Managers::AssetBundle().GetSprite(
      "VPX_CardDeck", Format("Item_Carddeck_L{0}", ItemData->SubCategoryID));
  _txtName->text = LocalizeWapper::GetString(item->Name);
  SetRemainTime(*ItemData);
  _goUsed->SetActive(item->ItemID == WornDeck());
  // The button is the opposite of the mark, so the worn deck cannot be chosen again.
  _button->object->SetActive(item->ItemID != WornDeck());
}

void CardDeckListViewItem::RefreshRemainTime() {
  if (ItemData && object->IsActive()) SetRemainTime(*ItemData);
}

void CardDeckListViewItem::SetRemainTime(const CardDeckListViewItemData& group) {
  if (_txtRemainTime) Equipment::ShowRemainingTime(group, *_txtRemainTime, *_txtRemainTime->object);
}

void CardDeckListViewItem::Play() { _aniCarDeck->Play("PopupProfile_Change", -1, 0); }

void CardDeckProfileView::OnStarted() {
  _isStarted = true;
  // The list must be set up before Refresh gives it a count.
  _listView->Init(0, this, &CardDeckProfileView::OnGetItemByIndex);
  _messageView->Hide();
  Refresh();
}

void CardDeckProfileView::OnEnabled() {
  Base::OnEnabled();
  Managers::Command().AddCommandListenerUntilDisabled(this, &CardDeckProfileView::OnCardDeckUpdate);
  Refresh();
}

void CardDeckProfileView::Refresh() {
  // OnEnabled can come before OnStarted, when the list is not yet set up; OnStarted then refreshes
  // itself.
  if (!_isStarted) return;
  _itemDatas = Equipment::HeldGroups<CardDeckListViewItemData>(ITEM_MAIN_CATEGORY::CARD_DECK);
  _listView->SetListItemCount(static_cast<int>(_itemDatas.size()));
  // The count may stay the same while the groups behind it have changed.
  _listView->RefreshAllShownItem();
  SetCardDeck(WornDeck());
}

Ref<LoopListItem> CardDeckProfileView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (ExtensionList::OutOfRange(_itemDatas, index)) return {};
  return ProvideRow<CardDeckListViewItem>(
      *list, "Item",
      [this](auto& row) { row.Init(std::bind_front(&CardDeckProfileView::OnItemClicked, this)); },
      [&](auto& row) { row.SetItemData(_itemDatas[index], index); });
}

void CardDeckProfileView::OnCardDeckUpdate(const CardDeckUpdateCommand& command) {
  auto group = std::ranges::find(_itemDatas, command.ItemId, &CardDeckListViewItemData::GetItemId);
  // The position in _itemDatas is also the index in the list; a row that is not shown gets neither
  // animation nor message.
  if (Ref<LoopListItem> row =
          _listView->GetShownItem(static_cast<int>(group - _itemDatas.begin()))) {
    row->GetComponent<CardDeckListViewItem>()->Play();
    _messageView->Show();
  }
}

Routine CardDeckProfileView::Choose(int index) {
  // Read before suspending, since Refresh may replace _itemDatas during the request.
  int itemId = _itemDatas.at(index)->GetItemId();
  if (!MyInfo::Instance().HasItem(itemId)) co_return OnExpiredItem();
  if (!co_await Equipment::Equip(kWornDeck, itemId)) co_return;
  if (!IsDestroyed()) {
    SetCardDeck(WornDeck());
    _listView->RefreshAllShownItem();
  }
  // Sent last, so that the rows are already redrawn when the animation plays, and sent even if the
  // view is gone, for other listeners.
  Managers::Command().InvokeCommand(CardDeckUpdateCommand(WornDeck()));
}

Routine CardDeckProfileView::ReplaceExpired() {
  // A tap on an expired deck also leads here; the timed call must not repeat the notice.
  CancelInvoke("OnExpiredItem");
  const auto groups = _itemDatas;  // the tab may close meanwhile
  co_await Dialogs::Tell(Dialogs::kAlarmTitle, "CARDDECK_UI_ITEM_EXPIRED");
  if (Equipment::HasRunOut(groups, WornDeck())) {  // and not just another that was tapped
    if (!co_await Equipment::EquipStandIn(kWornDeck, Equipment::FirstUsable(groups))) co_return;
    Managers::Command().InvokeCommand(CardDeckUpdateCommand(WornDeck()));
  }
  if (!IsDestroyed()) Refresh();
}

}  // namespace client
