/*
 * Rolls lines of winners through a window in an endless loop and shows the picture that belongs to
 * the line at rest. SetDatas and AddData only store data and show the window; Play starts the
 * loop, in which Rolling fills a line, animates it and schedules itself again. The base class owns
 * the pool, the index and the sequence, while the derived views supply count, template, filling
 * and picture. Lines are copied from the template, so it must be set before Play is called with
 * data.
 */
#include "lobby/channels/winner_ticker.h"

#include "app/screen.h"
#include "features/events/ranking/channel_feature_ranking.h"
#include "features/profile/avatar.h"

namespace client {

FIELDS(GameFeatureAvatarView, _avatar, _emptySprite, _avatarGroup, _frameView)
FIELDS(ChannelFeatureAvatarView, _jackpotGroup)
FIELDS(WinnerTicker, RollingTrans, ViewTrans)
FIELDS(ChannelFeatureViewItem, _txtFeatureName, _txtNickName)
FIELDS(ChannelFeatureView, _winnigTemplate, _itemJackpotTemplate, _avatarView, EmptyText,
       EmptyTrans)
METHODS(ChannelFeatureView, OnClick)
FIELDS(GameFeatureViewItem, _txtContents)
FIELDS(GameFeatureView, _avatarView, _itemTemplate)

// --- pictures -----------------------------------------------------------------------------------

void GameFeatureAvatarView::OnCreated() { _avatarGroup->SetActive(false); }
void GameFeatureAvatarView::Clear() {
  _avatarGroup->SetActive(false);
  _avatar->SetSprite(_emptySprite);
}
void GameFeatureAvatarView::SetAvatar(std::string_view avatarId, int frameId) {
  // An empty id leaves the picture as it is; Clear is what removes it.
  if (avatarId.empty()) return;
  _avatarGroup->SetActive(true);
  // An id that isn't a number counts as avatar 0.
  _avatar->SetAvatar(text::Parse<int>(avatarId).value_or(0));
  _frameView->SetFrame(frameId);
}

void ChannelFeatureAvatarView::OnCreated() {
  Base::OnCreated();
  _jackpotGroup->SetActive(false);
}
void ChannelFeatureAvatarView::Clear() {
  Base::Clear();
  _jackpotGroup->SetActive(false);
}
void ChannelFeatureAvatarView::SetAvatar(std::string_view avatarId, int frameId) {
  // A jackpot's line has no avatar id. The base class returns at once for it, so only the jackpot
  // group appears.
  if (avatarId.empty()) _jackpotGroup->SetActive(true);
  Base::SetAvatar(avatarId, frameId);
}

// --- rolling ------------------------------------------------------------------------------------

void WinnerTicker::OnEnabled() { _sequence.Resume(); }
// Paused, not killed, so that OnEnabled carries on at the same point of the roll.
void WinnerTicker::OnDisabled() { _sequence.Pause(); }

void WinnerTicker::Init() {
  ClearWinner();
  // One before the first line, since Rolling adds 1 before it uses the index.
  _currentIndex = -1;
  _currentItem = {};
  // Killed before the lines are hidden, so that no pending callback of the old roll acts on them
  // or on the picture.
  _sequence.Kill();
  if (Ref<SceneObject> original = ItemTemplate()) original->SetActive(false);
  for (const Ref<SceneObject>& line : _pool) ReturnItem(line);
}

void WinnerTicker::Play() {
  Init();
  Rolling();
}

// Takes the first hidden line, or adds a copy if all are in use. Rolling asks while the former
// line is still active, so two lines are enough for any number of winners.
Ref<SceneObject> WinnerTicker::GetItem() {
  auto idle = std::ranges::find_if(_pool, [](const auto& line) { return !line->IsActiveSelf(); });
  Ref<SceneObject> line =
      idle != _pool.end() ? *idle : _pool.emplace_back(Instantiate(ItemTemplate(), ViewTrans));
  line->SetAnchoredPosition({0, -line->Size().y});
  line->SetActive(true);
  return line;
}

void WinnerTicker::Rolling() {
  constexpr double kSlide = 0.5, kRest = 3;
  if (Count() == 0) return;
  // With 3 winners the index runs 0, 1, 2, 0. A single winner follows itself, in the other line of
  // the pool.
  int index = _currentIndex = (_currentIndex + 1) % Count();
  Ref<SceneObject> before = std::exchange(_currentItem, GetItem());
  Fill(*_currentItem, index);
  _sequence = Sequence::Create(this);
  if (before) {
    _sequence.Append(Tween::AnchoredMoveY(before, before->Size().y, kSlide));
    _sequence.Join(Tween::AnchoredMoveY(_currentItem, 0, kSlide));
    // The picture changes only once the new line has arrived. The callback holds its own copies of
    // line and index.
    _sequence.AppendCallback([this, before, index] {
      ReturnItem(before);
      ShowWinner(index);
    });
  } else {
    // The first line has none to push out, so it stands in place at once, with its picture.
    _currentItem->SetAnchoredPosition({});
    ShowWinner(index);
  }
  _sequence.AppendInterval(kRest);
  _sequence.OnComplete(this, &WinnerTicker::Rolling);
  // A sequence made while the component is inactive has missed OnDisabled, so it is paused here
  // and waits for OnEnabled.
  if (!IsActive()) _sequence.Pause();
}

// --- of channels --------------------------------------------------------------------------------

void ChannelFeatureViewItem::SetData(const ChannelFeatureViewData& data) {
  _txtFeatureName->text = data.FeatureName;
  _txtNickName->text = data.NickName;
  // Null for a jackpot's line, whose second text is the amount and not a name; OnClick then opens
  // nothing.
  _data = data.ChannelWinning;
}

void ChannelFeatureView::OnCreated() {
  Reset();
  ShowRollingView(false);
  object->SetActive(false);
  EmptyText->text = LocalizeWapper::GetString("LOBBY_CHANNEL_FEATURE_EMPTY_WINMONEYMSG");
}

void ChannelFeatureView::SetFeatureType(CHANNELFEATURE__TYPE type) {
  // The type starts as CHANNEL_FEATURE_NONE, so setting that first leaves the view hidden.
  if (type == _rankType) return;
  object->SetActive(true);
  _rankType = type;
  if (type == CHANNELFEATURE__TYPE::CHANNEL_FEATURE_NONE) return;
  EmptyText->text = LocalizeWapper::GetString(type == CHANNELFEATURE__TYPE::CHANNEL_FEATURE_WINCOUNT
                                                  ? "LOBBY_CHANNEL_FEATURE_EMPTY_WINNINGMSG"
                                                  : "LOBBY_CHANNEL_FEATURE_EMPTY_WINMONEYMSG");
  // The rolling has no template until this is set, so a type other than CHANNEL_FEATURE_NONE has
  // to be chosen before Play is called with data.
  _itemTemplate = _winnigTemplate;
}

void ChannelFeatureView::ShowRollingView(bool show) {
  RollingTrans->SetActive(show);
  EmptyTrans->SetActive(!show);
}
void ChannelFeatureView::ShowEmptyView(bool show) {
  if (!object->IsActive()) object->SetActive(true);
  RollingTrans->SetActive(!show);
  EmptyTrans->SetActive(show);
}
void ChannelFeatureView::OnClick() {
  // Empty until the first roll. During a slide the current line is already the incoming one,
  // though the picture still belongs to the line before.
  if (!CurrentItem()) return;
  auto winner = CurrentItem()->GetComponent<ChannelFeatureViewItem>()->GetWinningData();
  if (winner) Popup_ChannelFeatureRanking::Open(winner->rank_type, winner->channel);
}

void ChannelFeatureView::ShowWinner(int index) {
  const ChannelFeatureViewData& data = At(index);
  _avatarView->SetAvatar(data.AvatarId, data.FrameId);
}
void ChannelFeatureView::ClearWinner() { _avatarView->Clear(); }

// --- of a game ----------------------------------------------------------------------------------

void GameFeatureViewItem::SetData(const GameFeatureViewData& data) {
  _txtContents->text = data.FeatureContents;
  _data = data.ChannelWinning;
}

void GameFeatureView::OnCreated() {
  Reset();
  RollingTrans->SetActive(false);
  object->SetActive(false);
}
void GameFeatureView::ShowRollingView(bool show) {
  // Switches the view itself on even when the window is to be hidden, unlike the channels'
  // version, which leaves the view's own state alone.
  if (!object->IsActive()) object->SetActive(true);
  RollingTrans->SetActive(show);
}
void GameFeatureView::SetFeatureType(CHANNELFEATURE__TYPE type) {
  // The type starts as CHANNEL_FEATURE_WINCOUNT, so setting that first changes nothing;
  // ShowRollingView then makes the view visible.
  if (type == _rankType) return;
  object->SetActive(true);
  _rankType = type;
}
void GameFeatureView::SetAvatar(std::string_view avatarId, int frameId) {
  _avatarView->SetAvatar(avatarId, frameId);
}
void GameFeatureView::ShowWinner(int index) {
  const auto& winner = At(index).ChannelWinning;
  // The code becomes text because SetAvatar takes an id as text. It is never empty, so each winner
  // replaces the picture of the one before.
  SetAvatar(std::to_string(winner.avatarCode), winner.frameCode);
}
void GameFeatureView::ClearWinner() { _avatarView->Clear(); }

}  // namespace client
