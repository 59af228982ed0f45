/*
 * Fills the cards of a channel list and turns a tap on one into a quick-start request for a table.
 * UpdateItem stores the channel's data in the card; the lock, the jackpot line and the later tap
 * are all worked out from that stored data, so it has to run before the others. The coin cards
 * weigh the channel against the player's Money, the chip cards against Coin. A tap passes two
 * gates on its way to EnterTable: the lobby of the channel's game must still be the current one,
 * and WithinLossLimit must let the request through.
 */
#include "lobby/channels/channel_view_item.h"

#include "app/data/channel.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator.h"
#include "app/screen.h"
#include "lobby/flows/enter_table.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "lobby/scene/lobby_scroll_view_base.h"

namespace client {

FIELDS(JackpotViewItem, JackPotMoney)
FIELDS(TwoColorGradient, color1, color2)
FIELDS(ChannelViewItem, Contents, Button, LockObject, BBSBimg, ChannelName, JoinMoney, JackPotView)
FIELDS(FyxCoinChannelViewItem, FreeChannelName)
FIELDS(PokerChipChannelViewItem, _imgEmblemBack, _imgChannelEmblem)

using Kavrin::GAMEROOM_TYPE;
using Kavrin::ROOM_REQUEST_TYPE;

namespace {

// Channel code whose card also shows FreeChannelName.
constexpr int kFreeChannel = 1;

// A game's channels can still be pressed while they fade out.
bool IsInLobbyOf(int gameCode) {
  // A missing scene root doesn't block the tap; only a tab change in progress does. After that the
  // last channel location decides, and its game code must equal the card's.
  Ref<LobbySceneRoot> scene = Managers::Context().LobbyScene();
  if (scene && scene->IsChangingTab()) return false;
  auto lobby = Managers::Locator().FindLast<Location_Lobby_Channel_Table>();
  return lobby && lobby->GameCode() == gameCode;
}

void QuickStart(const CardChannelInfo& channel, GAMEROOM_TYPE roomType) {
  if (!IsInLobbyOf(channel.gameCode)) return;
  // The lambda below captures the request by value, so it needs neither the card nor its
  // ChannelInfo by the time it runs.
  auto request = CardRequest(channel.gameCode, channel.channelCode, roomType,
                             ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART);
  WithinLossLimit(request, [=] { EnterTable(request); });
}

}  // namespace

void JackpotViewItem::SetJackpotInfo(int64_t jackPotMoney) {
  object->SetActive(true);
  WriteText(JackPotMoney, Utils::Money::GetCommaNumber(jackPotMoney));
}

void ChannelViewItem::Init() { Button->onClick.Add(this, &ChannelViewItem::OnClick); }
void ChannelViewItem::ScrollItemToLeft(float delay) {
  LobbyScrollViewBase::ScrollItemToLeft(Contents, delay);
}
// Only the first jackpot of the list is shown. An empty list hides the view explicitly, since a
// card that is filled again may still show the jackpot of its former channel.
void ChannelViewItem::ShowJackpot(const std::vector<Kavrin::ChannelJackpot_Info>& jackpots) {
  if (!JackPotView) return;
  if (jackpots.empty())
    JackPotView->object->SetActive(false);
  else
    JackPotView->SetJackpotInfo(jackpots.front().jackpotMoney);
}

// --- FyxCoin ------------------------------------------------------------------------------------

void FyxCoinChannelViewItem::UpdateItem(Held<CardChannelInfo> info) {
  ChannelInfo = std::move(info);
  if (!ChannelInfo) return;
  SetShown(BBSBimg, true);
  ChannelName->text = ChannelInfo->channelName;
  JoinMoney->text = LocalizeWapper::Format("CHANNEL_ENTER_MONEY_MIN",
                                           Utils::Money::GetMoneyMarkString(ChannelInfo->min));
  SetShown(FreeChannelName, ChannelInfo->channelCode == kFreeChannel);
  ShowJackpot(ChannelInfo->jackpot_list);
  // Comes after ChannelInfo is stored, because IsEnterable dereferences it.
  SetShown(LockObject, !IsEnterable());
}

bool FyxCoinChannelViewItem::IsEnterable() const {
  return Utils::Channel::IsAvailableChannel(MyInfo::Instance().Money(), *ChannelInfo);
}

void FyxCoinChannelViewItem::OnClick() {
  QuickStart(*ChannelInfo, GAMEROOM_TYPE::GAMEROOM_TYPE_COMMON);
}

// --- poker chips --------------------------------------------------------------------------------

void PokerChipChannelViewItem::UpdateItem(PokerChipChannelData info) {
  ChannelInfo = std::move(info);
  // Hidden first, as only ShowCasinoChannel can bring it back; a card game's channel in a reused
  // card would otherwise keep the old jackpot.
  SetShown(JackPotView, false);
  // Binds to the stored member, not to the parameter, which has been moved from. Where both kinds
  // are set, the card game's channel wins, here as in IsEnterable and OnClick.
  const auto& [card, casino] = ChannelInfo;
  if (!card && !casino) return;
  SetShown(BBSBimg, true);
  ChannelName->text = card ? card->channelName : casino->channelName;
  std::string amount = Utils::Money::GetMoneyMarkString(card ? card->min : casino->minChips);
  // Formatted twice: the amount goes into the chip text, and that text into the minimum for entry.
  JoinMoney->text = LocalizeWapper::Format("CHANNEL_ENTER_MONEY_MIN",
                                           LocalizeWapper::Format("TEXT_EVTTAIIG_CHIP", amount));
  if (casino) ShowCasinoChannel(*casino);
  LockObject->SetActive(!IsEnterable());
}

void PokerChipChannelViewItem::ShowCasinoChannel(const CasinoChannelInfo& channel) {
  ShowJackpot(channel.jackpot_list);
  // One colour serves both the back of the emblem and the start of the gradient. The images and
  // the gradient component are optional, and a card without the emblem image ends before the
  // sprite is fetched.
  Color leftTop = Utils::Color::GetChannelEmblemGradientLeftTopColor(channel.GameCode);
  if (_imgEmblemBack) _imgEmblemBack->color = leftTop;
  if (!_imgChannelEmblem) return;
  _imgChannelEmblem->sprite = Managers::AssetBundle().GetSprite(
      "VPX_Common", LobbyHelper::GetCasinoGameChannelEmblemSpriteName(channel.channelCode));
  if (auto gradient = _imgChannelEmblem->GetComponent<TwoColorGradient>()) {
    gradient->color1 = leftTop;
    gradient->color2 = Utils::Color::GetChannelEmblemGradientRightBottomColor(channel.GameCode);
  }
}

bool PokerChipChannelViewItem::IsEnterable() const {
  int64_t balance = MyInfo::Instance().Coin();
  const auto& [card, casino] = ChannelInfo;
  return card     ? Utils::Channel::IsAvailableChannel(balance, *card)
         : casino ? Utils::Channel::IsAvailableChannel(balance, *casino)
                  : false;
}

void PokerChipChannelViewItem::OnClick() {
  if (const auto& card = ChannelInfo.CardGameChannel) {
    QuickStart(*card, GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD);
  } else if (const auto& casino = ChannelInfo.CasinoGameChannel) {
    if (!IsInLobbyOf(casino->GameCode)) return;
    // Built here and not in QuickStart because a casino request also carries the channel's
    // customMode and has no room type.
    auto request =
        CasinoRequest(casino->GameCode, casino->channelCode,
                      ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART, casino->customMode);
    WithinLossLimit(request, [=] { EnterTable(request); });
  }
}

}  // namespace client
