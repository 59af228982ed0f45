/*
 * Shows a player's picture and frame from catalogue items, built-in pictures or uploads. An upload
 * goes from SetAvatar to SetAvatarAsync, which waits for a running download of the same address,
 * has AvataDatas fetch what it lacks, and shows the stored sprite unless a later call has
 * cancelled the request. Avatar and FrameView remember the player's id, and on an update command
 * they redraw from MyInfo if it is the player's own.
 */
#include "features/profile/avatar.h"

#include "app/screen.h"
#include "engine/content/word_table.h"
#include "features/profile/avata_datas.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/PROFILE_TYPE.h"

namespace client {

FIELDS(Avatar, ImgAvatar, objWaitIndicator)
FIELDS(FrameView, _imgFrame, _imgBaseFrame)

namespace {

// False if the download of that address is still running after 10 s.
Task<bool> AwaitAction(std::string url) {
  const AvataDatas& pictures = Managers::Data().Avata();
  // Polls every tenth of a second; a download of another address does not hold the caller up.
  for (int tenths = 1; pictures.IsProcessing && pictures.ProcessingURL == url; ++tenths) {
    co_await Seconds(0.1);
    if (tenths >= 100) co_return false;
  }
  co_return true;
}

}  // namespace

void Avatar::SetAvatar(std::string pid, int itemId) {
  SetAvatar("VPX_Avatar_Square_M", "Avatar_Square_M_", itemId);
  // Set last, because the call above clears it.
  _pid = std::move(pid);
}
void Avatar::SetAvatar(std::string_view atlasName, std::string_view fileName, int itemId) {
  // Without an id the widget no longer follows the player's own changes.
  _pid.clear();
  const auto* item = TB_ItemInfoList::Find(itemId);
  if (!item) return;
  SetSprite(Managers::AssetBundle().GetSprite(
      atlasName, std::string(fileName) + std::to_string(item->SubCategoryID)));
  SetColor({1, 1, 1, 1});
}
void Avatar::SetAvatar(std::string_view profile) {
  SetSprite(Resources::Load<Sprite>("Images/Item_New/" + std::string(profile)));
}

void Avatar::SetAvatar(Kavrin::PROFILE_TYPE type, std::string profile, std::string targetPlayerId) {
  using enum Kavrin::PROFILE_TYPE;
  if (type == PROFILE_TYPE_NONE) return ShowBuiltInProfile(0);
  if (profile.empty()) return;
  // Other types carry a number as text; one that cannot be parsed becomes 0.
  if (type != PROFILE_TYPE_USER_UPLOAD)
    return ShowBuiltInProfile(text::Parse<int>(profile).value_or(0));
  // Rows of lists are reused: a late picture of the former player must not replace this one.
  std::exchange(tokenSetAvatar, {}).Cancel();
  if (!targetPlayerId.empty()) DebugLog::KELog("SetAvatar targetPlayerId : " + targetPlayerId);
  Forget(SetAvatarAsync(std::move(targetPlayerId), std::move(profile)));
}

void Avatar::ShowBuiltInProfile(int number) {
  // Cancels both the request that would show an upload and its download, as either could finish
  // later.
  tokenSetAvatar.Cancel();
  tokenGetSprite.Cancel();
  // A cancelled SetAvatarAsync returns before it hides the indicator, so it is hidden here.
  ShowWaiting(false);
  // Padded to three digits: 7 gives avatar_007.
  SetSprite(Managers::AssetBundle().GetSprite("Popup_profile", Format("avatar_{0:D3}", number)));
  SetColor({1, 1, 1, 1});
}

// Runs on while the widget is hidden, and after it is gone: others wait for the same download.
Routine Avatar::SetAvatarAsync(std::string playerId, std::string url) {
  AvataDatas& pictures = Managers::Data().Avata();
  // Taken before the first suspension: a later SetAvatar replaces the source, and this token must
  // stay tied to the old one.
  CancellationToken request = tokenSetAvatar.Token();
  bool isByUrl = playerId.empty();
  std::string name = isByUrl ? "SetAvatarAsyncViaURL" : "SetAvatarAsync";

  if (!co_await AwaitAction(url) || IsDestroyed()) co_return;
  if (!request.IsCancelled()) {
    SetColor({0, 0, 0, 1});
    ShowWaiting(true);
    // IsChanged also records the address, so a repeat for the same player skips the download and
    // uses the stored sprite.
    if (isByUrl ? !pictures.IsExistURL(url) : pictures.IsChanged(playerId, url)) {
      // A source already cancelled by ShowBuiltInProfile would cancel the new download too.
      tokenGetSprite = {};
      co_await (isByUrl ? pictures.GetSpriteAsyncViaURL(url, tokenGetSprite.Token())
                        : pictures.GetSpriteAsync(playerId, url, tokenGetSprite.Token()));
    }
  }
  if (IsDestroyed()) co_return;
  if (request.IsCancelled()) co_return DebugLog::KELog(name + "() is Canceled by user.");

  if (Ref<Sprite> sprite = isByUrl ? pictures.GetSpriteViaURL(url) : pictures.GetSprite(playerId)) {
    SetSprite(sprite);
    SetColor({1, 1, 1, 1});
  } else {
    DebugLog::KELog(name + " Profile Sprite is null.");
  }
  ShowWaiting(false);
}

void Avatar::ShowWaiting(bool isWaiting) { SetShown(objWaitIndicator, isWaiting); }

void Avatar::SetSprite(Ref<Sprite> sprite) { ImgAvatar->sprite = sprite; }
void Avatar::SetColor(const Color& color) { ImgAvatar->color = color; }
Color Avatar::GetColor() const { return ImgAvatar->color; }

void Avatar::OnEnabled() {
  ShowWaiting(false);
  Managers::Command().AddCommandListenerUntilDisabled(this, &Avatar::OnAvatarUpdate);
}
void Avatar::LabelProfile(Description& out, const std::string& name) const {
  out.Label(GetComponent<Button>(), Say("Profile of {0}", name), "Avatar");
}

void Avatar::OnAvatarUpdate(const AvatarUpdateCommand&) {
  const MyInfo& me = MyInfo::Instance();
  // The id is passed by value, so clearing _pid inside SetAvatar does not lose it.
  if (!_pid.empty() && _pid == me.PID()) SetAvatar(_pid, me.userInfo_client.curAvatarItemGroupCode);
}

void FrameView::SetFrame(std::string pid, int itemId) {
  _pid = std::move(pid);
  if (!_imgFrame || !_imgBaseFrame) return;
  const auto* item = TB_ItemInfoList::Find(itemId);
  if (item) {
    // Below 80 wide the Frame_S_ picture is used, from 80 on the Frame_M_ one.
    bool isSmall = _imgFrame->object->Size().x < 80;
    _imgFrame->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Frame_M", (isSmall ? "Frame_S_" : "Frame_M_") + std::to_string(item->SubCategoryID));
  }
  _imgFrame->object->SetActive(item);
  _imgBaseFrame->object->SetActive(!item);
}
void FrameView::SetFrame(int itemId) {
  // Tested here too, since the call would drop the remembered id even with an image missing.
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
