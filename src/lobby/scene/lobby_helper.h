#pragma once
// What all lobby screens share: names of templates and pictures, animation settings, questions.

namespace Kavrin::Lobby {
enum class ITEM_SUB_CATEGORY : int32_t;
}

namespace client {

inline namespace LobbyEnum {
enum class BottomGameTab : int;
enum class LOBBY_BACKGROUND_TYPE : int;
}  // namespace LobbyEnum
enum class CARD_GAME_CHANNEL_MODE : int;

namespace LobbyHelper {

// --- animation, in seconds and units of the canvas
inline constexpr float Scroll_Fade_Duration = 0.5f;
inline constexpr float Scroll_Left_Duration = 0.2f;
inline constexpr float Scroll_UpDown_Duration = 0.2f;
inline constexpr float Scroll_Left_WaitTime = 0.3f;
inline constexpr float Scroll_Left_AddWaitTime = 0.05f;
inline constexpr float Scroll_Left_StartPos_AddWith = 500;
inline constexpr float Scroll_Down_EndPos = -500;
Vec2& Scroll_Left_StartPos();  // added to an item's place before it slides back

// --- templates
inline constexpr std::string_view LobbySceneTop = "LobbySceneTop";
inline constexpr std::string_view LobbySceneBottomMain = "LobbySceneBottomMain";
inline constexpr std::string_view LobbySceneBottomChannel = "LobbySceneBottomChannel";
inline constexpr std::string_view SlotView = "SlotViewPrefab";
inline constexpr std::string_view SlotViewIndicatorItem = "SlotViewIndicatorItem";
inline constexpr std::string_view SlotViewPosterSingleItem = "SlotViewPosterSingleItem";
inline constexpr std::string_view SlotViewPosterDoubleItem = "SlotViewPosterDoubleItem";
inline constexpr std::string_view FyxCoinGameView = "FyxCoinGameViewPrefab";
inline constexpr std::string_view PokerChipGameView = "PokerChipGameViewPrefab";
inline constexpr std::string_view FyxCoinChannelView = "FyxCoinChannelViewPrefab";
inline constexpr std::string_view PokerChipChannelView = "PokerChipChannelViewPrefab";
inline constexpr std::string_view CommonBannerItem = "CommonBannerItem";
inline constexpr std::string_view BannerItemBaccaratRanking = "BannerItemBaccaratRanking";
inline constexpr std::string_view BannerItemBlackJackRanking = "BannerItemBlackJackRanking";
inline constexpr std::string_view BannerItemSlotRanking = "BannerItemSlotRanking";
inline constexpr std::string_view BannerItemDailyRanking = "BannerItemDailyRanking";
inline constexpr std::string_view BannerItemImage = "BannerItemImage";
inline constexpr std::string_view BannerItemPrefab = "BannerItemPrefab";

// Tells the channel views that a balance has changed. Only where they are shown.
void RefreshChannelView();

// --- main lobbies: their tabs, codes and backgrounds
BottomGameTab GetBottomTab(int lobbyCode);  // None: another code
int GetMainLobbyCode(BottomGameTab tab);    // 0: none
LOBBY_BACKGROUND_TYPE GetBackgroundOf(BottomGameTab tab);

// --- names by game; empty for what has none. The sub code of Baccarat is its custom mode.
std::string_view GetGameName(int gameCode, int subCode);
std::string_view GetGameChannelTitleSpriteName(int gameCode, int subCode);
std::string_view GetGameViewPosterItemName(int gameCode, CARD_GAME_CHANNEL_MODE mode, int subCode);
std::string_view GetPokerChipChannelViewItemName(int gameCode, int subCode, int64_t seedMoney);
std::string_view GetFyxCoinChannelViewItemName(int gameCode, int64_t seedMoney);
std::string GetCasinoGameChannelEmblemSpriteName(int channelCode);

// --- of the place the player is at
std::string GetLobbyChannelName(int channelCode);
std::string GetLobbyChannelFeatureContent(int gameCode, int featureType, int channelCode,
                                          int64_t value);
int GetFeatureRankingGameSubID(int gameCode);
LOBBY_BACKGROUND_TYPE GetLobbyBackgroundType();

// Whether a balance is above its limit and the time to spend the excess still runs. What has run
// out is cleared.
bool IsOverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY goods);
bool IsOverPokerChipBank();

bool IsEnterRoom(int entranceState);
float GetShownItemMaximumSize(Ref<LoopListView> list);  // along it; 0: nothing is shown

}  // namespace LobbyHelper
}  // namespace client
