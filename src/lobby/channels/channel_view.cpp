/*
 * Runs the lobby's channel view for one game: it gathers the channels, lists their winners, fills
 * a list with cards and fades in the title and character. EnableView prepares the content while it
 * is transparent, and OnUpdateScrollView then reveals it, so they run in that order. A refresh
 * command repeats both through RefreshTask once the old content has left. ChannelView holds these
 * shared steps, while the FyxCoin and poker-chip views supply the items, the recommended index and
 * the cards. Routine handles are kept so that a new run can stop the one before it.
 */
#include "lobby/channels/channel_view.h"

#include "app/base/event.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/ranking_datas.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/channels/channel_view_item.h"
#include "lobby/channels/popup_game_guide.h"
#include "lobby/channels/winner_ticker.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"

namespace client {

FIELDS(ChannelView, _uiCanvasGroup, _imgChannelTitle, ChannelFeature, _characterTransform)
METHODS(ChannelView, OnClick_GameGuide)
FIELDS(FyxCoinChannelView)
FIELDS(PokerChipChannelView)

using Kavrin::ChannelWinning_Info;

namespace {

using enum CARD_GAME_CHANNEL_MODE;

constexpr float kFade = 0.2f;

void Append(std::vector<ChannelWinning_Info>& all, const std::vector<ChannelWinning_Info>& more) {
  all.insert(all.end(), more.begin(), more.end());
}

int BaccaratMode() { return static_cast<int>(LocatorHelper::GetBaccaratCustomMode()); }

}  // namespace

// --- showing ------------------------------------------------------------------------------------

void ChannelView::OnCreated() {
  // A balance that changes without a refresh of the whole view opens or locks channels, too.
  Managers::Event().AddEventListener(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS, this,
                                     &ChannelView::RefreshCards);
}
void ChannelView::Describe(Description& out) {
  if (LocationInfo)
    out.Label(_imgChannelTitle, Utils::Localize::GameCodeTo(LocationInfo->GameCode));
}

void ChannelView::RefreshCards(const EventParam*) {
  // This doesn't call MakeItems, so the channels stay those gathered by the last EnableView.
  if (IsActiveView()) mLoopListView->RefreshAllShownItem();
}

void ChannelView::EnableView(const LobbySceneCommand_LoadViewInfo& command) {
  Base::EnableView(command);
  HideUI();
  // The count drops to zero before MakeItems replaces the items, so the list isn't left with a
  // count from the old ones. OnUpdateScrollView sets the new count.
  mLoopListView->SetListItemCount(0);
  ChannelFeature->Reset();
  // MakeItems does two jobs: it refills the view's own item list and returns the winners of those
  // channels. It reads LocationInfo, which must be set by now.
  ShowWinners(MakeItems());
}

void ChannelView::ShowWinners(const std::vector<ChannelWinning_Info>& winners) {
  if (LocationInfo->GameCode == GAME_CODE_TAISAI) return ChannelFeature->object->SetActive(false);
  if (winners.empty()) return ChannelFeature->ShowEmptyView(true);
  ChannelFeature->object->SetActive(true);
  for (const ChannelWinning_Info& winner : winners) {
    auto type = static_cast<CHANNELFEATURE__TYPE>(winner.rank_type);
    if (type == CHANNELFEATURE__TYPE::CHANNEL_FEATURE_NONE) continue;
    // One list can mix winner types, so the type is set ahead of each entry.
    ChannelFeature->SetFeatureType(type);
    ChannelFeature->AddData(
        {std::to_string(winner.avatarCode),
         LobbyHelper::GetLobbyChannelFeatureContent(LocationInfo->GameCode, static_cast<int>(type),
                                                    winner.channel, winner.value),
         RankingHelper::GetRankerNickName(winner.pid, winner.nickName), winner});
  }
}

void ChannelView::OnUpdateScrollView(Place place, bool isMove) {
  if (!IsSameLocation(place.get())) return;
  SetActiveView(true);
  // The count must be set before any move, since the steps below address items by index. A
  // negative recommendation leaves the list where it is.
  mLoopListView->SetListItemCount(ItemCount());
  if (int index = RecommendedItem(); index >= 0) MoveToItem(index);
  if (isMove && ItemCount() > 0) ScrollItemsIn();
  // An earlier run is stopped first, or two fades would work on the same alpha.
  ui_.Stop();
  ui_ = StartRoutine(LoadUIAsync(kFade));
  character_.Stop();
  if (_characterTransform) character_ = StartRoutine(LoadCharacterAsync(kFade));
}

// The item comes first, unless the list would end before the view does.
void ChannelView::MoveToItem(int index) {
  // Keeps the last page full. With a view size of 1000 and items of 300, three fit whole, so among
  // 10 items index 9 becomes 7. With only 2 items the limit would be -1, which is raised to 0.
  // Without a known item size the index is used unchanged.
  if (float size = LobbyHelper::GetShownItemMaximumSize(mLoopListView); size > 0)
    index = std::max(0, std::min(index, ItemCount() - static_cast<int>(_viewRectSize / size)));
  mLoopListView->MoveToItem(index);
}

void ChannelView::HideUI() {
  // The running fade is ended first, as it would otherwise raise the alpha again after it is set
  // to 0.
  Tween::KillOf(_uiCanvasGroup);
  _uiCanvasGroup->alpha = 0;
}

Routine ChannelView::LoadUIAsync(float duration) {
  _imgChannelTitle->sprite = Managers::AssetBundle().GetSprite(
      "VPX_ChannelLobby", LobbyHelper::GetGameChannelTitleSpriteName(
                              LocatorHelper::GetLocationGameCode(), BaccaratMode()));
  // LoadCharacterAsync waits equally long, so title and character fade in together unless the
  // character's prefab still has to load.
  co_await Seconds(Scroll_Left_WaitTime / 2);
  ChannelFeature->Play();
  co_await Tween::Fade(_uiCanvasGroup, 1, duration).SetEase(Ease::InQuad);
}

Routine ChannelView::LoadCharacterAsync(float duration) {
  if (_objCharacterCanvasGroup) {
    Tween::KillOf(_objCharacterCanvasGroup);
    _objCharacterCanvasGroup->alpha = 0;
  }
  co_await Seconds(Scroll_Left_WaitTime / 2);
  std::string name = "ChannelViewCharacter_";
  name += LobbyHelper::GetGameName(LocatorHelper::GetLocationGameCode(), BaccaratMode());
  // The object's name tells which game and Baccarat mode it was made for, so the same character is
  // reused. After DestroyNow, the next check relies on the reference testing as null to load the
  // new one.
  if (_objCharacter && _objCharacter->name != name) _objCharacter->DestroyNow();
  if (!_objCharacter) {
    Ref<SceneObject> original = co_await Managers::AssetBundle().GetPrefabFromBundleAsync(name);
    // Without a prefab the view simply stays without a character.
    if (!original) co_return;
    _objCharacter = Instantiate(original, _characterTransform);
    // Set explicitly because the comparison above reads it on the next run.
    _objCharacter->name = name;
    _objCharacter->SetLocalPosition({});
    _objCharacterCanvasGroup = _objCharacter->GetComponent<engine::CanvasGroup>();
    // Made transparent at once, so the character isn't seen at full strength before its fade.
    if (_objCharacterCanvasGroup) _objCharacterCanvasGroup->alpha = 0;
  }
  if (_objCharacterCanvasGroup)
    co_await Tween::Fade(_objCharacterCanvasGroup, 1, duration).SetEase(Ease::InQuad);
}

// --- refreshing ---------------------------------------------------------------------------------

void ChannelView::StartRefresh(Routine task) {
  // Another view may have taken its place.
  if (SceneRoot && SceneRoot->CurrentScrollViewBase() != this) return;
  refresh_.Stop();
  // A newer refresh replaces one still under way, so at most one is rebuilding the view.
  refresh_ = StartRoutine(std::move(task));
}

// The command is taken by value because the coroutine goes on after its caller has returned; a
// reference could dangle after the first wait.
Routine ChannelView::RefreshTask(LobbySceneCommand_RefreshChannelView command, bool isMove) {
  Place place =
      LocationFactory::CreateLocationLobbyChannel(command.GameCode, command.BaccaratCustom);
  HideUI();
  co_await ViewWillDisappear(0.5f);
  // Checked again because another view may have become current during the wait; going on would
  // then show this one over it.
  if (SceneRoot && SceneRoot->CurrentScrollViewBase() != this) co_return;
  EnableView({place, static_cast<CARD_GAME_CHANNEL_MODE>(command.ChannelMode)});
  OnUpdateScrollView(place, isMove);
}

void ChannelView::OnClick_GameGuide() {
  using enum PopupGameGuide::Type;
  switch (LocatorHelper::GetLocationGameCode()) {
    case GAME_CODE_POKER: return PopupGameGuide::Open(SPoker);
    case GAME_CODE_BADUKI: return PopupGameGuide::Open(Baduki);
    case GAME_CODE_NEWPOKER:  // is played for FyxCoins only
      if (LocatorHelper::GetChannelMode() == FYXCOIN) PopupGameGuide::Open(NPoker);
      return;
    case GAME_CODE_HOLDEM: return PopupGameGuide::Open(Holdem);
    case GAME_CODE_BACCARAT: return PopupGameGuide::Open(Baccarat);
    case GAME_CODE_BLACKJACK: return PopupGameGuide::Open(Blackjack);
    case GAME_CODE_TAISAI: return PopupGameGuide::Open(Taisai);
    default: return;
  }
}

// --- FyxCoin ------------------------------------------------------------------------------------

void FyxCoinChannelView::OnCreated() {
  // The base call registers the balance listener; without it the cards wouldn't follow changes of
  // the balance.
  Base::OnCreated();
  Managers::Command().AddCommandListener(this, &FyxCoinChannelView::RefreshFyxCoinChannel);
}
void FyxCoinChannelView::RefreshFyxCoinChannel(
    const LobbySceneCommand_RefreshChannelView& command) {
  // Both channel views listen for this command, and the mode decides which of them acts on it.
  if (command.ChannelMode == static_cast<int>(FYXCOIN))
    StartRefresh(RefreshFyxCoinChannelTask(command));
}
Routine FyxCoinChannelView::RefreshFyxCoinChannelTask(
    const LobbySceneCommand_RefreshChannelView& command) {
  // Passing true lets the cards scroll in after a refresh; the poker-chip view passes false.
  return RefreshTask(command, true);
}

std::vector<ChannelWinning_Info> FyxCoinChannelView::MakeItems() {
  std::vector<ChannelWinning_Info> winners;
  FyxCoinChannelList.clear();
  for (CardChannelInfo& channel : Managers::Data().CardGameChannel().GetCardGameLobbyChannelList(
           LocationInfo->GameCode, LocationInfo->ChannelMode)) {
    // The winners are copied before the channel is moved into the list, as they may be gone from
    // it afterwards.
    Append(winners, channel.winning_list);
    FyxCoinChannelList.push_back(std::move(channel));
  }
  return winners;
}

int FyxCoinChannelView::RecommendedItem() const {
  // The recommendation is a channel code chosen by the FyxCoin balance, and it has to be
  // translated into a list index. If no channel admits the balance the result is -1; if the code
  // isn't among the held items, it is the first item.
  int channel = Managers::Data().CardGameChannel().GetRecommandChannelList(
      LocatorHelper::GetLocationGameCode(), LocatorHelper::GetChannelMode(),
      MyInfo::Instance().Money());
  if (channel < 0) return -1;
  for (size_t i = 0; i < FyxCoinChannelList.size(); ++i)
    if (FyxCoinChannelList[i]->channelCode == channel) return static_cast<int>(i);
  return 0;
}

Held<CardChannelInfo> FyxCoinChannelView::GetItemDataByIndex(int index) const {
  if (index < 0 || index >= ItemCount()) return {};
  return FyxCoinChannelList[index];
}

Ref<LoopListItem> FyxCoinChannelView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  Held<CardChannelInfo> channel = GetItemDataByIndex(index);
  // An index out of range yields an empty item and therefore no row.
  if (!channel) return {};
  return ProvideRow<FyxCoinChannelViewItem>(
      *list, LobbyHelper::GetFyxCoinChannelViewItemName(channel->gameCode, channel->seed),
      [](auto& card) { card.Init(); },
      [&](auto& card) {
        card.UpdateItem(channel);
        // The card scrolls in only if a delay is due for its index; otherwise it just stays in
        // place.
        if (auto delay = TakeScrollDelay(index)) card.ScrollItemToLeft(*delay);
      });
}

// --- poker chips --------------------------------------------------------------------------------

void PokerChipChannelView::OnCreated() {
  Base::OnCreated();
  Managers::Command().AddCommandListener(this, &PokerChipChannelView::RefreshPokerChipChannel);
}
void PokerChipChannelView::RefreshPokerChipChannel(
    const LobbySceneCommand_RefreshChannelView& command) {
  // In the slot lobby the command is ignored here.
  if (command.ChannelMode == static_cast<int>(POKERCHIP) && !LocatorHelper::IsSlotLobby())
    StartRefresh(RefreshPokerChipChannelTask(command));
}
Routine PokerChipChannelView::RefreshPokerChipChannelTask(
    const LobbySceneCommand_RefreshChannelView& command) {
  return RefreshTask(command, false);
}

int PokerChipChannelView::ItemCount() const {
  return static_cast<int>(PokerChipChannelList.size());
}

std::vector<ChannelWinning_Info> PokerChipChannelView::MakeItems() {
  std::vector<ChannelWinning_Info> winners;
  PokerChipChannelList.clear();
  int game = LocationInfo->GameCode;
  // These three games take their poker-chip channels from the card data. Any other game goes on to
  // the casino data, which returns an empty list for a game it doesn't know.
  if (game == GAME_CODE_POKER || game == GAME_CODE_BADUKI || game == GAME_CODE_HOLDEM) {
    for (CardChannelInfo& channel : Managers::Data().CardGameChannel().GetCardGameLobbyChannelList(
             game, LocationInfo->ChannelMode)) {
      Append(winners, channel.winning_list);
      PokerChipChannelList.push_back({.CardGameChannel = std::move(channel)});
    }
    return winners;
  }
  auto* baccarat = dynamic_cast<Location_Lobby_Channel_Baccarat*>(LocationInfo->LoadView.get());
  for (CasinoChannelInfo& channel :
       Managers::Data().CasinoGameChannel().GetCasinoLobbyChannelList(game)) {
    // The channel data doesn't fill in the custom mode, so it is copied from the Baccarat location
    // to each channel for the choice of row below. For other games the cast gives null and the
    // mode stays 0.
    if (baccarat) channel.customMode = static_cast<int>(baccarat->CustomMode);
    Append(winners, channel.winning_list);
    PokerChipChannelList.push_back({.CasinoGameChannel = std::move(channel)});
  }
  return winners;
}

int PokerChipChannelView::RecommendedItem() const {
  int game = LocatorHelper::GetLocationGameCode();
  // Casino games have no recommendation, so their list isn't moved.
  if (game != GAME_CODE_POKER && game != GAME_CODE_BADUKI && game != GAME_CODE_HOLDEM) return -1;
  int channel = Managers::Data().CardGameChannel().GetRecommandChannelList(
      game, LocatorHelper::GetChannelMode(), MyInfo::Instance().Coin());
  if (channel < 0) return -1;
  for (size_t i = 0; i < PokerChipChannelList.size(); ++i)
    if (const auto& card = PokerChipChannelList[i].CardGameChannel;
        card && card->channelCode == channel)
      return static_cast<int>(i);
  return 0;
}

const PokerChipChannelData* PokerChipChannelView::GetItemDataByIndex(int index) const {
  // The pointer leads into the item list and is valid only until MakeItems refills it.
  return index >= 0 && index < ItemCount() ? &PokerChipChannelList[index] : nullptr;
}

Ref<LoopListItem> PokerChipChannelView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  const PokerChipChannelData* data = GetItemDataByIndex(index);
  if (!data) return {};
  const auto& [card, casino] = *data;
  // MakeItems sets exactly one of the two sides in each entry, so casino can be read whenever card
  // is empty. The row's name depends on the stake for a card channel, and on custom mode and
  // minimum chips for a casino channel.
  return ProvideRow<PokerChipChannelViewItem>(
      *list,
      card ? LobbyHelper::GetPokerChipChannelViewItemName(card->gameCode, 0, card->seed)
           : LobbyHelper::GetPokerChipChannelViewItemName(casino->GameCode, casino->customMode,
                                                          casino->minChips),
      [](auto& channel) { channel.Init(); },
      [&](auto& channel) {
        channel.UpdateItem(*data);
        if (auto delay = TakeScrollDelay(index)) channel.ScrollItemToLeft(*delay);
      });
}

}  // namespace client
