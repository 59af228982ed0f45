/*
 * Keeps the score board at the table in step with the game and controls the panel that shows it.
 * New results arrive through the scene root's AfterAddRoad event, while a start or a re-entry
 * resets the board and replays the whole stored list through the same TotalPosProcess. The numbers
 * on top are counted afresh from the full list each time. The view settings live in the scene
 * root: the manager loads them and fits the layout to them, and the panel script passes button
 * presses on to the root and then refreshes the buttons.
 */
#include "tables/baccarat/roads/ingame_score_board.h"

#include "app/screen.h"
#include "engine/io/preferences.h"
#include "engine/ui/input.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"

namespace client {

FIELDS(ScoreBoardOpenInfo, strChannel, nBettingTime, nOpenTime)
FIELDS(ScoreBoardOpenInfoTable, _scoreBoardOpenInfos)
FIELDS(IngameScoreBoardManager, gameRoot, Text_PlayerCount, Text_BankerCount, Text_TieCount,
       Text_PlayerPairCount, Text_BankerPairCount, Text_Super6Count, summary, Text_PlayerPer,
       Text_BankerPer, Text_TiePer, Text_PlayerPairPer, Text_BankerPairPer, Text_Super6, wonmeBG,
       panel_Wonme, content_Wonme, Button_AutoOpen_Off, Button_AutoOpen_On, Button_Detail_Off,
       Button_Detail_On, IsTest)
FIELDS(ScoreBoardShowHideScript, userSetWidth, userSetHeight, gameRoot, boardManager,
       Button_Detail_Off)
METHODS(ScoreBoardShowHideScript, OnButtonCloseScoreBoard, OnButtonAutoOpen,
        OnButtonScoreBoardDetailview)

std::optional<ScoreBoardOpenInfo> ScoreBoardOpenInfoTable::GetOpenInfo(
    std::string_view channelKey) const {
  // The first row with the key wins. A missing row isn't fatal: the panel then opens without a
  // time limit.
  for (const ScoreBoardOpenInfo& row : _scoreBoardOpenInfos)
    if (row.strChannel == channelKey) return row;
  DebugLog::KELog("접근 정보가 없습니다.");
  return std::nullopt;
}

// --- setting up ---------------------------------------------------------------------------------

void IngameScoreBoardManager::OnCreated() {
  eventProcess = GetComponent<EventProcess>();
  // A preference that was never saved counts as on, so a new player gets automatic opening and the
  // detailed view.
  auto isOn = [](std::string_view key) {
    return !Preferences::Has(key) || Preferences::GetInt(key) == 1;
  };
  gameRoot->IsAutoOpen = isOn("AutoOpen");
  gameRoot->IsSimpleView = !isOn("DetailView");
  ShowPreferences();
}

void IngameScoreBoardManager::OnEnabled() {
  gameRoot->AfterAddRoad.AddUntilDisabled(this, &IngameScoreBoardManager::TotalPosProcess);
  gameRoot->AfterReceiveSuffle.AddUntilDisabled(this, &IngameScoreBoardManager::Reset);
  gameRoot->AfterBettingStart.AddUntilDisabled(this, &IngameScoreBoardManager::ScoreBoardAutoOpen);
  gameRoot->AfterReEntry.AddUntilDisabled(this, &IngameScoreBoardManager::Rebuild);
}

void IngameScoreBoardManager::OnStarted() {
  DebugLog::KELog("Start!!!!");
  if (const auto& room = gameRoot->Data.bctRoomInfo)
    openInfo = ScoreBoardOpenInfoTable::Get()->GetOpenInfo(
        GetChannelKey(static_cast<int>(room->channelCode)));
  if (!openInfo) DebugLog::KELog("채널정보가 없습니다.");
  // The sizes and places are noted once, before SimpleViewProcess changes them. It works from
  // these notes, so switching views back and forth doesn't add up.
  for (const Ref<SceneObject>& part : {wonmeBG->object, panel_Wonme, content_Wonme})
    bigRoadExtents_.push_back({part, part->AnchoredPosition().x, part->Size().x});
  Init();
  StartRoutine(ProcImportData());
}

std::string_view IngameScoreBoardManager::GetChannelKey(int channelCode) {
  constexpr std::array<std::string_view, 5> kKeys{"Rookie", "Pro", "Master", "Grand", "VIP"};
  // Channel codes start at 1: code 1 gives "Rookie" and code 5 gives "VIP".
  return ItemAt(kKeys, channelCode - 1);
}

void IngameScoreBoardManager::ShowPreferences() {
  SetShown(Button_AutoOpen_On, gameRoot->IsAutoOpen);
  SetShown(Button_AutoOpen_Off, !gameRoot->IsAutoOpen);
  SetShown(Button_Detail_On, !gameRoot->IsSimpleView);
  SetShown(Button_Detail_Off, gameRoot->IsSimpleView);
}

// --- results ------------------------------------------------------------------------------------

auto IngameScoreBoardManager::Roads() const -> const std::vector<Road>& {
  // In test mode the counts come from the made-up rounds instead of the real ones.
  return IsTest ? testOriginalData : gameRoot->Data.bctGameInfo.mainRoad.roads;
}

void IngameScoreBoardManager::Init() {
  Reset();
  // The parent is switched, so whatever else it holds disappears along with the number in classic
  // mode.
  for (const Ref<Text>& text : {Text_Super6Count, Text_Super6})
    text->object->Parent()->SetActive(!gameRoot->Data.IsClassicMode());
}

void IngameScoreBoardManager::Reset() {
  testOriginalData.clear();
  for (const Ref<Text>& text :
       {Text_PlayerCount, Text_BankerCount, Text_TieCount, Text_PlayerPairCount,
        Text_BankerPairCount, Text_Super6Count, Text_PlayerPer, Text_BankerPer, Text_TiePer,
        Text_PlayerPairPer, Text_BankerPairPer, Text_Super6})
    text->text = "0";
  // Tells the listeners on this object, such as the preview of the derived roads, to empty
  // themselves too.
  eventProcess->AfterReset.Raise();
}

Routine IngameScoreBoardManager::ProcImportData() {
  co_await EndOfFrame();
  Rebuild();
}

void IngameScoreBoardManager::Rebuild() {
  // The replay places every round again, so the board has to be empty first or the rounds would be
  // added to those already there.
  Reset();
  ImportData();
}

void IngameScoreBoardManager::ImportData() {
  for (const Road& road : gameRoot->Data.bctGameInfo.mainRoad.roads) TotalPosProcess(road);
}

void IngameScoreBoardManager::TotalPosProcess(const Road& road) {
  // The base takes the round first; the numbers are then counted from the list, not from this
  // argument.
  Base::TotalPosProcess(road);
  ScoreBoadrCount_Top();
}

void IngameScoreBoardManager::ScoreBoadrCount_Top() {
  RoadCounts counts(Roads());
  auto show = [&](const Ref<Text>& number, const Ref<Text>& share, int count) {
    number->text = std::to_string(count);
    share->text = text::Replace(counts.WithShare(count), "100.0%", "100%");
  };
  show(Text_PlayerCount, Text_PlayerPer, counts.player);
  show(Text_BankerCount, Text_BankerPer, counts.banker);
  show(Text_TieCount, Text_TiePer, counts.tie);
  // A round with both pairs is counted apart from the single ones, so it is added to either side:
  // 3 Player pairs and 1 double make 4.
  show(Text_PlayerPairCount, Text_PlayerPairPer, counts.playerPair + counts.bothPairs);
  show(Text_BankerPairCount, Text_BankerPairPer, counts.bankerPair + counts.bothPairs);
  Text_Super6Count->text = std::to_string(counts.superSix);
  Text_Super6->text = counts.WithShare(counts.superSix);
}

// --- the view -----------------------------------------------------------------------------------

void IngameScoreBoardManager::ScoreBoardAutoOpen() {
  // Before the first result of a shoe there is nothing worth opening the panel for.
  if (!gameRoot->IsAutoOpen || gameRoot->Data.bctGameInfo.mainRoad.roads.empty()) return;
  // An earlier countdown that is still running would otherwise hide the panel too soon in the new
  // round.
  opening_.Stop();
  opening_ = StartRoutine(OpenForAWhile());
}

// In a channel without a time it stays until the round is over.
Routine IngameScoreBoardManager::OpenForAWhile() {
  co_await EndOfFrame();
  gameRoot->Bct_Scoreboard_InGame->Show();
  // Leaving here means that this routine never hides the panel.
  if (!openInfo) co_return;
  co_await Seconds(openInfo->nOpenTime);
  ScoreBoardHide();
}

void IngameScoreBoardManager::ScoreBoardHide() { gameRoot->Bct_Scoreboard_InGame->Hide(); }

void IngameScoreBoardManager::SimpleViewProcess() {
  constexpr float kSummaryWidth = 96;
  SetShown(summary, !gameRoot->IsSimpleView);
  for (auto& [part, x, width] : bigRoadExtents_) {
    // Only the background takes over the room of the hidden summary: noted at 500 wide, it becomes
    // 596 in the simple view and 500 again in the detailed one. The other parts get their noted
    // width back in both.
    bool fillsGap = gameRoot->IsSimpleView && part == wonmeBG->object;
    part->SetSize({width + (fillsGap ? kSummaryWidth : 0), part->Size().y});
    part->SetAnchoredPosition({x, part->AnchoredPosition().y});
  }
  // Raised last, so that the grids are redrawn for the new sizes.
  eventProcess->AfterGridRedraw.Raise();
}

// --- made-up rounds -----------------------------------------------------------------------------

auto IngameScoreBoardManager::CreateResultData(bct::TWIN_STATE type, int number,
                                               bct::TPAIR_STATE pairType) -> Road {
  return AddMadeUpRound(testOriginalData, type, number, pairType);
}

void IngameScoreBoardManager::OnFrame() {
  if (!IsTest) return;
  auto add = [this](bct::TWIN_STATE winner) {
    int number = RandomInt(1, 10);
    // CreateResultData puts the round into testOriginalData before TotalPosProcess runs, so the
    // new round is already among those counted.
    TotalPosProcess(CreateResultData(winner, number, bct::TPAIR_STATE(RandomInt(0, 4))));
  };
  const Input& keys = Input::Current();
  if (keys.WentDown(Key::Space)) add(WinnerForLongRuns());
  if (keys.WentDown(Key('R'))) Reset();
  // Adds ten rounds at once, each with a random winner; Space adds one from WinnerForLongRuns and
  // R empties the board.
  if (keys.WentDown(Key('A')))
    for (int i = 0; i < 10; ++i) add(bct::TWIN_STATE(RandomInt(0, 3)));
}

// --- the panel ----------------------------------------------------------------------------------

void ScoreBoardShowHideScript::OnStarted() { SetShown(Button_Detail_Off, true); }

Vec3 ScoreBoardShowHideScript::ShownPlace() const {
  // In the simple view a shown place at y 100 with a userSetHeight of 40 becomes y 60.
  return Base::ShownPlace() - Vec3{0, gameRoot->IsSimpleView ? userSetHeight : 0, 0};
}

void ScoreBoardShowHideScript::Show() {
  // A panel that is already open isn't slid in again when the betting starts.
  if (object->IsActiveSelf()) return;
  Base::Show();
  boardManager->SimpleViewProcess();
}

void ScoreBoardShowHideScript::DetailShow() {
  boardManager->SimpleViewProcess();
  // ShownPlace depends on the view, so an open panel slides from where it is to its new place. A
  // hidden one finds the right place at its next Show.
  if (isShowing) Slide(object->LocalPosition(), ShownPlace());
}

void ScoreBoardShowHideScript::recursiveLock(const std::function<void()>& action) {
  // Refreshing the buttons may set off their handlers again; such nested calls find the flag set
  // and are dropped. The root is tested first, so the flag isn't left set when there is none.
  if (!gameRoot || std::exchange(isRecursiveLock, true)) return;
  action();
  // Runs while the lock is still held, because this is the step that switches the buttons.
  boardManager->ShowPreferences();
  isRecursiveLock = false;
}

void ScoreBoardShowHideScript::OnButtonCloseScoreBoard() {
  recursiveLock([this] { gameRoot->OnButtonCloseScoreBoard(); });
}
void ScoreBoardShowHideScript::OnButtonAutoOpen(bool on) {
  recursiveLock([this, on] { gameRoot->OnButtonAutoOpen(on); });
}
void ScoreBoardShowHideScript::OnButtonScoreBoardDetailview(bool on) {
  recursiveLock([this, on] { gameRoot->OnButtonScoreBoardDetailview(on); });
}

}  // namespace client
