/*
 * Fills a grid with profile pictures and tracks which is in use and which is selected. The grid
 * raises Initialized once its cells are ready, and the popup answers with BuildGrid, which hands
 * the entries to ResetItems. A click on a cell runs through UpdateSelectInfo, which marks the
 * entry and has the popup switch its button on or off; the button then moves the used mark through
 * SetAvatarChange. The popup, the grid and the cells rely on an entry's Index being its position
 * in the list.
 */
#include "features/profile/equipment/popup_change_avatar.h"

#include "app/base/extensions.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/profile/avata_datas.h"
#include "features/profile/avatar.h"
#include "protocol/Kavrin/PROFILE_TYPE.h"

namespace client {

using namespace Kavrin;

FIELDS(PopupLobbyProfile_ChangeAvatarGridView, Cells)
FIELDS(ChangeAvatarItem, Avatar, SelectObject, UsedObject, CustomEmptyObject, btnEditAvatar)
METHODS(ChangeAvatarItem, OnClick_Select, OnClickUploadProfile)
FIELDS(PopupLobbyProfile_ChangeAvatar, ListView, BtnChange)
METHODS(PopupLobbyProfile_ChangeAvatar, OnClick_Change)

void PopupLobbyProfile_ChangeAvatarGridView::OnStarted() {
  Cells->Init(0, this, &PopupLobbyProfile_ChangeAvatarGridView::OnGetCell);
  // Raised only after Init, because the popup's handler sets the item count of Cells at once.
  Initialized.Raise();
}

Ref<LoopListItem> PopupLobbyProfile_ChangeAvatarGridView::OnGetCell(Ref<LoopListView> list,
                                                                    int index) {
  if (ExtensionList::OutOfRange(DataList, index)) return {};
  Ref<LoopListItem> cell = list->NewItem("Item");
  if (auto item = cell->GetComponent<ChangeAvatarItem>())
    item->UpdateAvatarInfo(DataList[index], this);
  return cell;
}

void PopupLobbyProfile_ChangeAvatarGridView::ResetItems(std::vector<NormalAvatarInfo> entries) {
  DataList = std::move(entries);
  Cells->SetListItemCount(static_cast<int>(DataList.size()));
  // If no entry matches the player's picture, the grid isn't scrolled. Index can serve as the
  // position because BuildGrid numbers the entries in order.
  if (auto used = std::ranges::find_if(DataList, &NormalAvatarInfo::bUse); used != DataList.end())
    Cells->MoveToItem(used->Index);
}

void PopupLobbyProfile_ChangeAvatarGridView::UpdateSelectInfo(NormalAvatarInfo entry) {
  if (DataList.empty()) return;
  // Comparing by Index clears the previous mark in the same pass, so at most one entry is
  // selected.
  for (NormalAvatarInfo& each : DataList) each.bSelect = each.Index == entry.Index;
  SelectAvatarInfo = entry;
  Cells->RefreshAllShownItem();
  using Popup = PopupLobbyProfile_ChangeAvatar;
  if (auto popup = Managers::Popup().GetPopupScrpit<Popup>(Popup::PopupName))
    popup->UpdateAvataSelected(entry.Index);
}

std::optional<NormalAvatarInfo> PopupLobbyProfile_ChangeAvatarGridView::SetAvatarChange() {
  if (DataList.empty() || !SelectAvatarInfo) return {};
  for (NormalAvatarInfo& each : DataList) {
    each.bUse = each.Index == SelectAvatarInfo->Index;
    each.bSelect = false;
    // Copied after both marks are set, so that the returned entry is used and no longer selected.
    // The Index stays the same, which keeps the comparison valid for the rest of the loop.
    if (each.bUse) SelectAvatarInfo = each;
  }
  Cells->RefreshAllShownItem();
  return SelectAvatarInfo;
}

void ChangeAvatarItem::UpdateAvatarInfo(const NormalAvatarInfo& entry,
                                        Ref<PopupLobbyProfile_ChangeAvatarGridView> grid) {
  // The cell keeps a copy, so a click doesn't depend on a reference into DataList, which
  // ResetItems replaces.
  Data = entry;
  ParentScript = grid;
  bool isUpload = entry.enProfileType == PROFILE_TYPE::PROFILE_TYPE_USER_UPLOAD;
  Avatar->SetAvatar(entry.enProfileType, entry.strProfileUrl,
                    isUpload ? MyInfo::Instance().PID() : "");
  UpdateAvatarBackground(entry);
}

void ChangeAvatarItem::UpdateAvatarBackground(const NormalAvatarInfo& entry) {
  SetShown(SelectObject, entry.bSelect);
  SetShown(UsedObject, entry.bUse);
  bool isEmpty = entry.enProfileType == PROFILE_TYPE::PROFILE_TYPE_USER_UPLOAD
                     ? entry.strProfileUrl.empty()
                     : entry.Index == 0;
  CustomEmptyObject->SetActive(isEmpty);
  Avatar->object->SetActive(!isEmpty);
  if (btnEditAvatar) btnEditAvatar->SetEnabled(false);
}

void ChangeAvatarItem::OnClick_Select() {
  // The first cell is the place for an upload, so it starts one and never becomes the selection.
  if (Data.Index == 0) return OnClickUploadProfile();
  if (!ParentScript) return;
  Data.bSelect = true;
  ParentScript->UpdateSelectInfo(Data);
}

void ChangeAvatarItem::OnClickUploadProfile() {
  Managers::Data().Avata().SetProfileImageViaVyrex(UploadProfileCallback);
}

// Being static, it holds no cell, which may show another entry or be gone by the time the upload
// ends.
void ChangeAvatarItem::UploadProfileCallback(const std::string& url) {
  DebugLog::KELog(url.empty() ? "UploadProfileCallback() URL is null, or Canceled by user."
                              : "UploadProfileCallback() URL : " + url);
}

void PopupLobbyProfile_ChangeAvatar::CreatePopup() {
  Managers::Popup().CreatePopup<PopupLobbyProfile_ChangeAvatar>(PopupName, POPUP_DEPTH::STAGE_03);
}

void PopupLobbyProfile_ChangeAvatar::OnCreated() {
  // Cells has no callback yet at this point, so the entries are built only when the grid reports
  // that it is ready.
  if (ListView) ListView->Initialized.Add(this, &PopupLobbyProfile_ChangeAvatar::BuildGrid);
  BtnChange->interactable = false;
}

void PopupLobbyProfile_ChangeAvatar::BuildGrid() {
  using enum PROFILE_TYPE;
  const MyInfo& me = MyInfo::Instance();
  const auto& account = me.userInfo_client;
  const AvataDatas& pictures = Managers::Data().Avata();
  // The length tells an address from a picture's number: "15" has 2 characters and doesn't count
  // as an upload.
  bool hasUpload =
      pictures.IsExistUploadProfile() ||
      (account.profileType == PROFILE_TYPE_USER_UPLOAD && text::Length(account.profile) > 10);

  std::vector<NormalAvatarInfo> entries;
  auto add = [&](PROFILE_TYPE type, std::string profile) {
    // Compared before the string is moved into the entry. Type and text must both match, so an
    // upload is never mistaken for a numbered picture.
    bool isUsed = type == account.profileType && profile == account.profile;
    entries.push_back({static_cast<int>(entries.size()), type, std::move(profile), isUsed});
  };
  add(PROFILE_TYPE_PIC, hasUpload ? "-2" : "-1");
  if (hasUpload) {
    std::string url = pictures.GetUserProfileURL(me.PID());
    if (url.empty()) url = pictures.VyrexProfileURL;
    // The substitute text keeps the address from being empty, which UpdateAvatarBackground would
    // show as an empty cell.
    add(PROFILE_TYPE_USER_UPLOAD, url.empty() ? "error_url_is_null" : url);
  }
  // With an upload, pictures 0 to 19 follow at indices 2 to 21; without one, pictures 0 to 18
  // follow at 1 to 19.
  for (int picture = 0; picture < (hasUpload ? 20 : 19); ++picture)
    add(PROFILE_TYPE_PIC, std::to_string(picture));
  ListView->ResetItems(std::move(entries));
}

void PopupLobbyProfile_ChangeAvatar::UpdateAvataSelected(int index) {
  const auto& account = MyInfo::Instance().userInfo_client;
  // Repeats the numbering of BuildGrid to find the used entry. An upload is at 1; picture 5 is at
  // 1 + 5 = 6, or at 7 when an upload comes before it. The button stays off while that entry is
  // selected. The 64-bit sum can't overflow, however large the parsed number is.
  int64_t used = 1;
  if (account.profileType != PROFILE_TYPE::PROFILE_TYPE_USER_UPLOAD)
    used += int64_t{text::Parse<int>(account.profile).value_or(0)} +
            Managers::Data().Avata().IsExistUploadProfile();
  BtnChange->interactable = index != used;
}

}  // namespace client
