/*
 * Turns a click on a lobby banner into a quick link and controls what a banner item shows.
 * BannerAction reports the click for the missions, then maps the link type to a popup or a game
 * lobby and leaves the rest to the quick menu. An item starts with its loading sign, which goes
 * once SetBannerInfo finds prepared faces or SetBannerPrefab has made one from a bundle.
 */
#include "features/events/banner_items.h"

#include "app/data/banner.h"
#include "app/data/game_code.h"
#include "app/screen.h"
#include "engine/animation/skeleton.h"
#include "features/events/christmas/christmas_event.h"
#include "features/events/christmas/popup_christmas_event.h"
#include "features/events/ranking_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/MISSION_USER_ACTION.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

FIELDS(BannerItemBase, _spine)
FIELDS(BannerItemPrefab, Prefab, Banner, _objLoading)
METHODS(BannerItemPrefab, OnClick_Banner)

void BannerHelper::BannerAction(Kavrin::Lobby::LINK_ACTION_TYPE type, int openTab,
                                std::string content) {
  using enum Kavrin::Lobby::LINK_ACTION_TYPE;
  using enum Kavrin::Lobby::RankingID;
  using enum Kavrin::ShopGroupCode;
  using enum CARD_GAME_CHANNEL_MODE;
  using Links = QuickMenuLinkMgr;
  // Sent before the type is looked at, so a link that has no case below still counts as a click.
  LobbyNetworkHandler::RequestMissionCheck(Kavrin::Lobby::MISSION_USER_ACTION::CLICK_BANNER);

  // The helpers only hand a link to the quick menu; nothing is opened here.
  auto open = [](std::string name, std::string content = {}) {
    Managers::QuickMenu().SetQuickLinkData(Links::OpenPopup{name, 0, 0, content});
  };
  auto openAt = [](std::string name, auto page, int tab = 0) {
    Managers::QuickMenu().SetQuickLinkData(Links::OpenPopup{name, static_cast<int>(page), tab});
  };
  auto go = [](int game, CARD_GAME_CHANNEL_MODE side,
               Links::CustomMode mode = Links::CustomMode::None) {
    Managers::QuickMenu().SetQuickLinkData(Links::MoveLobby{game, side, mode});
  };
  // Channel 0 stands for none given: openTab 4 leads to channel 4, while 0 falls back to the
  // default channel of that ranking.
  auto openRanking = [&](Kavrin::Lobby::RankingID ranking) {  // an image names no channel
    openAt(
        "PopupRanking", ranking,
        openTab != 0 ? openTab : RankingHelper::GetDefaultChannelCode(static_cast<int>(ranking)));
  };
  switch (type) {
    case LINK_ACTION_RANK_SLOT: return openRanking(RankingSlot);
    case LINK_ACTION_RANK_BACCARAT: return openRanking(RankingBaccarat);
    case LINK_ACTION_RANK_BLACKJACK: return openRanking(RankingBlackJack);
    case LINK_ACTION_NOTICE: return open("Notice");
    case LINK_ACTION_ITEMBAG: return open("PopupInventory");
    case LINK_ACTION_SHOP_SPECIAL: return openAt("PopupShop", SHOPGROUP_SPECIAL);
    case LINK_ACTION_SHOP_AVATAR: return openAt("PopupShop", SHOPGROUP_AVATAR);
    case LINK_ACTION_SHOP_CRYSTAL: return openAt("PopupShop", SHOPGROUP_DIA);
    case LINK_ACTION_SHOP_LOTTERY: return openAt("PopupShop", SHOPGROUP_VANTRYLOTTO);
    case LINK_ACTION_SHOP_MEMBERS: return openAt("PopupShop", SHOPGROUP_MEMBERSHIP);
    case LINK_ACTION_FREE_CHARGE: return open("VideoCharge");
    case LINK_ACTION_LUCKY_BONUS: return open("PopupLuckyBonus");
    case LINK_ACTION_FYXCOIN_MISSION: return openAt("PopupMission", 1);
    case LINK_ACTION_POKERCHIP_MISSION: return openAt("PopupMission", 0);
    case LINK_ACTION_FYXCOIN_BADUKI: return go(GAME_CODE_BADUKI, FYXCOIN);
    case LINK_ACTION_FYXCOIN_7POKER: return go(GAME_CODE_POKER, FYXCOIN);
    case LINK_ACTION_FYXCOIN_NEWPOKER: return go(GAME_CODE_NEWPOKER, FYXCOIN);
    case LINK_ACTION_FYXCOIN_HOLDEM: return go(GAME_CODE_HOLDEM, FYXCOIN);
    case LINK_ACTION_POKERCHIP_BACCARAT_CLASSIC:
      return go(GAME_CODE_BACCARAT, POKERCHIP, Links::CustomMode::Classic);
    case LINK_ACTION_POKERCHIP_BACCARAT_SUPER6:
      return go(GAME_CODE_BACCARAT, POKERCHIP, Links::CustomMode::SuperSix);
    case LINK_ACTION_POKERCHIP_BLACKJACK: return go(GAME_CODE_BLACKJACK, POKERCHIP);
    case LINK_ACTION_POKERCHIP_TAISAI: return go(GAME_CODE_TAISAI, POKERCHIP);
    case LINK_ACTION_POKERCHIP_BADUKI: return go(GAME_CODE_BADUKI, POKERCHIP);
    case LINK_ACTION_POKERCHIP_7POKER: return go(GAME_CODE_POKER, POKERCHIP);
    case LINK_ACTION_POKERCHIP_HOLDEM: return go(GAME_CODE_HOLDEM, POKERCHIP);
    case LINK_ACTION_POKERCHIP_SLOT: return go(GAME_CODE_SLOT, POKERCHIP);
    case LINK_ACTION_WEBVIEW_URL: return open("WebView", std::move(content));
    // The popup's name travels as the content; the link itself keeps the fixed name POPUP.
    case LINK_ACTION_POPUP: return open("POPUP", std::move(content));
    default: return;
  }
}

// Compares the group with those of channels 3, 4 and 5 and returns the first match. The result 0
// fits openTab in BannerAction, where it selects the default channel.
int BannerHelper::GetBannerRankingChannelCode(std::string_view groupID) {
  for (int channel : {3, 4, 5})
    if (RankingHelper::GetGroupIDByChannelCode(channel) == groupID) return channel;
  return 0;
}

void BannerItemBase::SpineAnimationPlay(bool toRight) {
  if (_spine) _spine->SetAnimation(0, toRight ? "animation_right" : "animation_left", false);
}

// The index is not used. The loading sign stays until one of the two setters below hides it.
void BannerItemPrefab::Init(int) { SetShown(_objLoading, true); }

void BannerItemPrefab::SetBannerInfo(const BannerData& banner) {
  SetShown(_objLoading, Banner.empty());
  // Every face is set again, not just the matching one, so a face shown for an earlier banner
  // disappears. The null check protects the reading of the name; SetShown skips an empty reference
  // by itself.
  for (const Ref<SceneObject>& face : Banner)
    SetShown(face, face && face->name == banner.Info.contentURL);
}

void BannerItemPrefab::SetBannerPrefab(std::string_view templateName) {
  Ref<SceneObject> face = Managers::AssetBundle().InstantiateFromBundle(templateName, Prefab);
  // If no instance could be made, the loading sign is left as it was.
  if (!face) return;
  // Siblings are drawn in order, so the first place puts the face behind the item's other
  // children.
  face->SetAsFirstSibling();
  face->SetLocalPosition({});
  face->SetActive(true);
  SetShown(_objLoading, false);
}

void BannerItemPrefab::OnClick_Banner() {
  // Outside the event's whole period a click does nothing. The popup's routine is not awaited.
  if (ChristmasEvent_Common::IsChristmasEvent()) Forget(PopupChristmasEvent::Open(true));
}

}  // namespace client
