/*
 * Keeps the dice of past rounds, newest first, and shows them in a strip on the table and in a
 * popup with statistics. InitHistory and AddResult change the list and redraw the strip. Opening
 * the popup first checks the state of the game, then slides the panel in and fills it from the
 * list as it is at that moment; later results do not reach an open popup. The time until it closes
 * by itself is a stored preference, read both before an automatic opening and when the popup is
 * filled.
 */
#include "tables/taisai/dice/dice_history.h"

#include "app/screen.h"
#include "app/ui/ui_util.h"
#include "engine/content/word_table.h"
#include "engine/io/preferences.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/seats/panels.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(DiceHistoryItem, TxtDiceSum, TxtDiceNum)
FIELDS(DiceHistoryPopupItem, TxtSmallBigTriple)
FIELDS(DiceHistory, DiceHistoryInfoArr, MaxCount)
METHODS(DiceHistory, OnClickOpenHistoryPopup)
FIELDS(DiceHistoryPopup, PopupRoot, AniRoot, TxtTotalRound, ImgToggle5, ImgToggle10,
       ImgToggleDisable, HistoryInfoArr, DiceGraphCtrl, STBGraphCtrl, TrpleGraphCtrl, MaxCount)
METHODS(DiceHistoryPopup, OnClickCloseHistory, OnClickToggle5, OnClickToggle10,
        OnClickToggleDisable)

namespace {

// "5" or "10" seconds until the popup closes; "X": it neither opens nor closes by itself.
constexpr std::string_view kShowTimeKey = "TSDiceHistoryTime";
constexpr float kPanelBelow = -580;
constexpr double kPanelSeconds = 0.2;

struct KindLook {
  std::string_view color, labelKey;
};
KindLook LookOf(ThrowKind kind) {
  if (kind == ThrowKind::Triple) return {"#A2D12E", "TEXT_TAISAI_INGAME_TRIPLE_T"};
  if (kind == ThrowKind::Small) return {"#DDB445", "TEXT_TAISAI_INGAME_SMALL_S"};
  return {"#E24000", "TEXT_TAISAI_INGAME_BIG_B"};
}

template <class Row>
void FillRows(const std::vector<Ref<Row>>& rows, const Throws& throws, int maxCount) {
  // Rows beyond the throws are hidden: with 3 throws and 10 rows, the first three are filled and
  // seven disappear.
  std::span<const DiceHistoryInfo> shown = Newest(throws, maxCount);
  for (size_t i = 0; i < rows.size(); ++i) {
    SetShown(rows[i], i < shown.size());
    if (i < shown.size()) rows[i]->SetInfo(shown[i]);
  }
}

// "1 2 6 = 9 Small, 5 5 1 = 11 Big"
std::string ThrowsInWords(const Throws& throws, int maxCount) {
  std::string words;
  for (const DiceHistoryInfo& info : Newest(throws, maxCount)) {
    auto [first, second, third] = FacesOf(info);
    // The first throw starts with a space because callers put the words directly after a colon.
    words += Format("{0}{1} {2} {3} = {4} {5}", words.empty() ? " " : ", ", first, second, third,
                    SumOf(info), Say(std::string(NameOf(KindOf(info)))));
  }
  return words;
}

}  // namespace

// --- rows ---------------------------------------------------------------------------------------

void DiceHistoryItem::SetInfo(const DiceHistoryInfo& info) {
  auto [first, second, third] = FacesOf(info);
  TxtDiceSum->text = std::to_string(SumOf(info));
  TxtDiceNum->text = Format("{0}\n{1}\n{2}", first, second, third);
  TxtDiceSum->color = TxtDiceNum->color = Utils::Color::StrToColor(LookOf(KindOf(info)).color);
}

void DiceHistoryPopupItem::SetInfo(const DiceHistoryInfo& info) {
  // Must run first, since the colour of the kind is taken from the sum that it paints.
  Base::SetInfo(info);
  TxtSmallBigTriple->text = LocalizeWapper::GetString(LookOf(KindOf(info)).labelKey);
  TxtSmallBigTriple->color = TxtDiceSum->color;
}

// --- the strip ----------------------------------------------------------------------------------

void DiceHistory::OnCreated() {
  float ratio = Utils::UI::GetScreenRatio(1280, 720);
  object->SetLocalScale({ratio, ratio, 1});  // a depth of 0 would keep touches from its button
}

void DiceHistory::InitHistory(const std::vector<DiceHistoryInfo>& oldestFirst) {
  // The source is ordered oldest first; everything that reads the list, Newest above all, expects
  // the reverse.
  DiceInfoList.assign(oldestFirst.rbegin(), oldestFirst.rend());
  FillRows(DiceHistoryInfoArr, DiceInfoList, MaxCount);
}

void DiceHistory::AddResult(const DiceHistoryInfo& info) {
  // The list is not cut to MaxCount, which limits only the rows of the strip: the popup and its
  // graphs look further back.
  DiceInfoList.insert(DiceInfoList.begin(), info);
  FillRows(DiceHistoryInfoArr, DiceInfoList, MaxCount);
}

// Opened by hand, the popup stays until it is closed by hand.
void DiceHistory::OnClickOpenHistoryPopup() { Open(false); }

void DiceHistory::AutoOpenHistoryPopup() {
  // A player who has never chosen has no "X" stored, so the popup opens for them.
  if (!DiceInfoList.empty() && Preferences::GetString(kShowTimeKey) != "X") Open(true);
}

// Not from the end of the betting time until the dice have fallen: it would cover the marks.
void DiceHistory::Open(bool isAutoOpen) {
  TTAISAI_GAME_STATE state = TableRoot().CurGameState;
  // Relies on the order of the enum: any state whose value lies between these two is blocked as
  // well.
  if (state >= TTAISAI_GAME_STATE_DOUBLE && state <= TTAISAI_GAME_STATE_DICE) return;
  if (state == TTAISAI_GAME_STATE_BETTING && !Board().IsBettingTime()) return;
  TaisaiEmoticonManager::Instance().OnClickEmoticonClose();
  DiceHistoryPopup& popup = *TableRoot().HistoryPopup;
  // Comes first because it calls off a hiding that is still pending from an earlier close.
  popup.OpenPopup();
  popup.InitHistoryPopup(DiceInfoList, isAutoOpen);
}

void DiceHistory::Describe(Description& out) {
  out.HideChildren();
  if (!DiceInfoList.empty()) out.Line("Last dice:" + ThrowsInWords(DiceInfoList, MaxCount));
  out.Label(PartOf<Button>(object), "History");
}

// --- the popup ----------------------------------------------------------------------------------

void DiceHistoryPopup::Slide(float from, float to) {
  // Without this, a popup opened again within 0.2 seconds of closing would be hidden by the
  // earlier close. The running tween is ended for the same reason, as two would pull the panel in
  // different directions.
  hiding_.Stop();
  Tween::KillOf(AniRoot);
  AniRoot->SetLocalPosition({0, from});
  Tween::LocalMoveY(AniRoot, to, kPanelSeconds);
}

void DiceHistoryPopup::OpenPopup() {
  IsClose = false;
  PopupRoot->SetActive(true);
  Slide(kPanelBelow, 0);
}

void DiceHistoryPopup::ClosePopup() {
  IsClose = true;
  // Slide stops hiding_, so the new delay has to be stored after it, not before.
  Slide(0, kPanelBelow);
  hiding_ = After(kPanelSeconds, [this] {
    Tween::KillOf(AniRoot);
    PopupRoot->SetActive(false);
  });
}

void DiceHistoryPopup::InitHistoryPopup(const Throws& throws, bool isAutoOpen) {
  IsAutoOpen = isAutoOpen;
  std::string choice = Preferences::GetString(kShowTimeKey);
  // With nothing stored the popup takes 5 seconds, and Choose below writes that down as the
  // choice. An unknown value leaves the toggles and the preference as they are.
  if (choice.empty()) choice = "5";
  if (choice == "5" || choice == "10" || choice == "X") Choose(choice);
  // The countdown starts afresh with each opening.
  RemainShowTime = ChosenSeconds();

  PopupRoot->SetActive(true);
  FillRows(HistoryInfoArr, throws, MaxCount);
  rowsInWords_ = ThrowsInWords(throws, MaxCount);
  DiceGraphCtrl->SetGraph(throws);
  STBGraphCtrl->SetGraph(throws);
  TrpleGraphCtrl->SetGraph(throws);
  TxtTotalRound->text = LocalizeWapper::Format("TEXT_POPUPDH_ROUND", Board().CurRound);
  // Taken back in OnClickCloseHistory, not in ClosePopup, so a caller that uses ClosePopup alone
  // has to do it itself.
  Board().SetHotPlace(false);
  PlaySound(SND::SND_TS_HISTORY_POPUP);
}

void DiceHistoryPopup::OnClickCloseHistory() {
  // The panel stays active while it slides out. In that time OnFrame, whose countdown has run out,
  // or another press would close it again and repeat the sound.
  if (IsClose) return;
  PlayClickSound();
  ClosePopup();
  Board().SetHotPlace(true);
}

void DiceHistoryPopup::Choose(std::string_view choice) {
  // The enabled marks are themselves the record of the choice, and ChosenSeconds reads them. They
  // must be set before the time is taken, and each choice restarts the countdown in full.
  ImgToggle5->SetEnabled(choice == "5");
  ImgToggle10->SetEnabled(choice == "10");
  ImgToggleDisable->SetEnabled(choice == "X");
  RemainShowTime = ChosenSeconds();
  Preferences::SetString(kShowTimeKey, choice);
}

float DiceHistoryPopup::ChosenSeconds() const {
  // Zero stands for no automatic closing, and OnFrame then leaves the popup alone.
  return ImgToggle5->IsEnabled() ? 5 : ImgToggle10->IsEnabled() ? 10 : 0;
}

void DiceHistoryPopup::OnFrame() {
  if (!IsAutoOpen || !IsShown(PopupRoot) || ChosenSeconds() == 0) return;
  if ((RemainShowTime -= Clock::Delta()) <= 0) OnClickCloseHistory();
}

// Rates between 0 and 1 go first, as their whole part would read 0% for something that did occur;
// after them the largest fraction is raised. For 0.4, 49.8 and 49.8 the whole parts make 98: the
// first call turns 0.4 into 1, the second turns one 49.8 into 50, and the sum is 100.
bool DiceHistoryPopup::CheckRateSum100(std::vector<float>& rates) {
  auto fraction = [](float rate) { return rate - std::floor(rate); };
  auto raised = std::ranges::find_if(rates, [](float rate) { return rate > 0 && rate < 1; });
  if (raised == rates.end()) raised = std::ranges::max_element(rates, {}, fraction);
  // The end is reached only with an empty list; a fraction of zero means that all rates are whole
  // already.
  if (raised == rates.end() || fraction(*raised) <= 0) return false;
  *raised = std::floor(*raised) + 1;
  return true;
}

void DiceHistoryPopup::Describe(Description& out) {
  out.HideChildren();
  // IsClose is set when the sliding out begins, so the popup falls silent before it has left the
  // screen.
  if (IsClose || !IsShown(PopupRoot)) return;
  out.Line(TxtTotalRound->text + ":" + rowsInWords_);
  out.Line("Faces:" + DiceGraphCtrl->InWords());
  out.Line(STBGraphCtrl->InWords());
  if (std::string triples = TrpleGraphCtrl->InWords(); !triples.empty())
    out.Line("Triples:" + triples);
  // Only the toggles whose "Mark" image is enabled get the "(on)". Each button needs a text, which
  // becomes its label.
  for (const Ref<Button>& button : PopupRoot->GetComponentsInChildren<Button>()) {
    Ref<Image> mark = PartOf<Image>(button->object->Find("Mark"));
    out.Label(button,
              PartOf<Text>(button->object)->text + (mark && mark->IsEnabled() ? " (on)" : ""));
  }
}

}  // namespace client::taisai
