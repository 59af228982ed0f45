/*
 * Times frames of the lobby in three states: a channel view at rest, the whole lobby at rest, and
 * a room list that scrolls. Each case first builds its screen and lets it settle or fills it, then
 * times single steps. The two cases that build a view by hand also check the number of items
 * shown, so that an empty list cannot pass for a fast one.
 */
#include <benchmark/benchmark.h>

#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/navigation/locator_helper.h"
#include "bench/allocations.h"
#include "bench/quiet_run.h"
#include "engine/core/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/loop_list_view.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/channel_view.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/lobby_app.h"
#include "lobby/rooms/room_list_view.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_scene_root.h"
#include "practice/content_server.h"

namespace client {
namespace {

// The channels of Hold'em with their winners, once all has moved in.
void BM_IdleChannelLobby(benchmark::State& state) {
  App app(Quiet());
  auto canvas = SceneObject::Create("Canvas");
  canvas->AddComponent<Canvas>();
  // The channel goes on top of the main lobby, since the view below is given the last location.
  Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(LOBBY_POKERCHIP));
  Managers::Locator().Push(LocationFactory::CreateLocationLobbyChannel(GAME_CODE_HOLDEM, 1));
  auto& channels = Managers::Data().CardGameChannel().ChannelListHoldemGold;
  // The view reads shared data, so the five channels are filled in before it is made and enabled.
  channels.resize(5);
  for (auto& channel : channels) {
    channel.config.max_player = 9;
    channel.config.winning_list.resize(1);
    channel.config.winning_list[0].rank_type =
        Kavrin::WINNING_INFO_RANK_TYPE::WINNING_INFO_RANK_TYPE_GETMONEY;
  }
  auto view = Instantiate(
      Content::Current().Load<ChannelView>("PokerChipChannelViewPrefab", "zuzadudorur/common"),
      canvas);
  view->Init({});
  view->EnableView({Managers::Locator().Last(), LocatorHelper::GetChannelMode()});
  view->OnUpdateScrollView(Managers::Locator().Last(), true);
  // 120 frames are two seconds of game time, left out of the measurement.
  for (int i = 0; i < 120; ++i) app.Step(1. / 60);
  if (view->mLoopListView->ShownItems().size() != 5) state.SkipWithError("no channels");
  for (auto _ : state) app.Step(1. / 60);
}
BENCHMARK(BM_IdleChannelLobby)->Unit(benchmark::kMicrosecond);

// The whole lobby against the practice operator, while nobody touches it.
void BM_IdleLobby(benchmark::State& state) {
  LobbyApp app;
  practice::ContentServer::Current().BringBundles();
  // The client takes over the operator's account, so both sides start from the same player.
  MyInfo::Instance().userInfo_client = app.op.Player("").account;
  app.Outcome(LobbyTasks::LeaveGameLobbyTask(""));  // brings the games
  Scenes::Current().Load("Scene_Lobby");
  app.Run(20);
  // Taken after the 20 units of running above, so that loading does not count.
  size_t before = AllocationCount();
  for (auto _ : state) app.Step();
  // kAvgIterations divides the total by the iterations, which gives heap allocations per frame:
  // 600 over 200 frames would show as 3.
  state.counters["allocations"] = benchmark::Counter(
      static_cast<double>(AllocationCount() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(BM_IdleLobby)->Unit(benchmark::kMicrosecond);

void BM_ScrollingRooms(benchmark::State& state) {
  App app(Quiet());
  auto canvas = SceneObject::Create("Canvas");
  canvas->AddComponent<Canvas>();
  auto popup = Instantiate(Content::Current().Load<SceneObject>("Popup_GameRoomList"), canvas);
  auto view = popup->GetComponentInChildren<HoldemRoomListView>(true);
  view->Contents->SetActive(true);
  app.Step(1. / 60);
  // The data grows before the list is told its count, so that there is a room behind each index it
  // may ask for.
  view->RoomItems.resize(1000);
  view->mLoopListView->SetListItemCount(1000);
  float at = 0;
  for (auto _ : state) {
    // Moves by 30 a frame: 49,980 is followed by 50,010, which is over the limit, so the next
    // frame starts again at 0. The list thus has to bring in new rows throughout.
    at = at > 50'000 ? 0 : at + 30;
    view->mLoopListView->content->SetAnchoredPosition({0, at});
    app.Step(1. / 60);
  }
  if (view->mLoopListView->ShownItems().empty()) state.SkipWithError("no rooms");
}
BENCHMARK(BM_ScrollingRooms)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
