#pragma once

#include "app/popups/popup_base.h"
#include "features/profile/avatar.h"
#include "protocol/Kavrin/PROFILE_TYPE.h"

namespace client {

// An entry of the grid of profile pictures.
struct NormalAvatarInfo {
  int Index = 0;
  Kavrin::PROFILE_TYPE enProfileType{};
  std::string strProfileUrl;  // a picture's number, or an uploaded picture's address
  bool bUse = false, bSelect = false;
};

// The grid of profile pictures. Its first cell is the place for an upload.
class PopupLobbyProfile_ChangeAvatarGridView : public Component {
  COMPONENT(PopupLobbyProfile_ChangeAvatarGridView, Component)
 public:
  Ref<LoopListView> Cells;
  Event<> Initialized;
  std::vector<NormalAvatarInfo> DataList;
  std::optional<NormalAvatarInfo> SelectAvatarInfo;

  void ResetItems(std::vector<NormalAvatarInfo> entries);  // and scrolls to the one in use
  void UpdateSelectInfo(NormalAvatarInfo entry);
  // Marks the selected picture as used, in this list only.
  std::optional<NormalAvatarInfo> SetAvatarChange();

 protected:
  void OnStarted() override;

 private:
  Ref<LoopListItem> OnGetCell(Ref<LoopListView> list, int index);
};

// A cell of that grid.
class ChangeAvatarItem : public Component {
  COMPONENT(ChangeAvatarItem, Component)
 public:
  Ref<client::Avatar> Avatar;
  Ref<SceneObject> SelectObject, UsedObject, CustomEmptyObject;
  Ref<Button> btnEditAvatar;
  Ref<PopupLobbyProfile_ChangeAvatarGridView> ParentScript;
  NormalAvatarInfo Data;

  void UpdateAvatarInfo(const NormalAvatarInfo& entry,
                        Ref<PopupLobbyProfile_ChangeAvatarGridView> grid);
  void UpdateAvatarBackground(const NormalAvatarInfo& entry);
  void OnClick_Select();
  void OnClickUploadProfile();
  static void UploadProfileCallback(const std::string& url);
};

// The choice of a profile picture. It sends nothing and changes nothing of the player's.
class PopupLobbyProfile_ChangeAvatar : public PopupBase {
  COMPONENT(PopupLobbyProfile_ChangeAvatar, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupLobbyProfile_ChangeAvatar";

  Ref<PopupLobbyProfile_ChangeAvatarGridView> ListView;
  Ref<Button> BtnChange;

  static void CreatePopup();
  void UpdateAvataSelected(int index);
  void OnClick_Change() { ListView->SetAvatarChange(); }

 protected:
  void OnCreated() override;

 private:
  void BuildGrid();
};

}  // namespace client
