#include "features/profile/avatar.h"

#include "app/assets/assets.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "engine/ui/image.h"
#include "features/social/tb_item_info_list.h"

namespace client {

FIELDS(Avatar, ImgAvatar, objWaitIndicator)
FIELDS(FrameView, _imgFrame, _imgBaseFrame)

void Avatar::SetAvatar(std::string pid, int itemId) {
  SetAvatar("VPX_Avatar_Square_M", "Avatar_Square_M_", itemId);
  _pid = std::move(pid);
}
void Avatar::SetAvatar(std::string_view atlasName, std::string_view fileName, int itemId) {
  _pid.clear();
  const auto* item = TB_ItemInfoList::Find(itemId);
  if (!item) return;
  SetSprite(Managers::AssetBundle().GetSprite(
      atlasName, std::string(fileName) + std::to_string(item->SubCategoryID)));
  SetColor({1, 1, 1, 1});
}
void Avatar::SetSprite(Ref<Sprite> sprite) { ImgAvatar->sprite = sprite; }
void Avatar::SetColor(const Color& color) { ImgAvatar->color = color; }
Color Avatar::GetColor() const { return ImgAvatar->color; }

void Avatar::OnEnabled() {
  if (objWaitIndicator) objWaitIndicator->SetActive(false);
  Managers::Command().AddCommandListener(this, &Avatar::OnAvatarUpdate);
}
void Avatar::OnDisabled() {
  Managers::Command().RemoveCommandListener(this, &Avatar::OnAvatarUpdate);
}
void Avatar::OnAvatarUpdate(const AvatarUpdateCommand&) {
  const MyInfo& me = MyInfo::Instance();
  if (!_pid.empty() && _pid == me.PID()) SetAvatar(_pid, me.userInfo_client.curAvatarItemGroupCode);
}

void FrameView::SetFrame(std::string pid, int itemId) {
  _pid = std::move(pid);
  if (!_imgFrame || !_imgBaseFrame) return;
  const auto* item = TB_ItemInfoList::Find(itemId);
  if (item) {
    bool isSmall = _imgFrame->object->Size().x < 80;
    _imgFrame->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Frame_M", (isSmall ? "Frame_S_" : "Frame_M_") + std::to_string(item->SubCategoryID));
  }
  _imgFrame->object->SetActive(item);
  _imgBaseFrame->object->SetActive(!item);
}
void FrameView::SetFrame(int itemId) {
  if (_imgFrame && _imgBaseFrame) SetFrame({}, itemId);
}

void FrameView::OnCreated() {
  Managers::Command().AddCommandListener(this, &FrameView::OnFrameUpdate);
}
void FrameView::OnFrameUpdate(const FrameUpdateCommand&) {
  const MyInfo& me = MyInfo::Instance();
  if (!_pid.empty() && _pid == me.PID()) SetFrame(_pid, me.userInfo_client.curFrameItemGroupCode);
}

}  // namespace client
