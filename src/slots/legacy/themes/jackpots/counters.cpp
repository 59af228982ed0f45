/*
 * Keeps the jackpot counter of a theme in step with the server's value and with the special
 * symbols of each spin. SetJackpot or RestoreMain gives the counter its starting count; StartRun
 * then adds the symbols on display, waiting for each animation to report its end. A jackpot list
 * longer than three entries means that the jackpot has been won.
 */
#include "slots/legacy/themes/jackpots/counters.h"

#include "engine/ui/description.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

FIELDS(JackpotCounterDesign, textWinJackpot, winMax)
FIELDS(VizurivOzeruJackpotDesign, textCount, textAddCount)
FIELDS(DizoZizorerJackpotDesign, jackpotGageBar)
FIELDS(JackpotCounterEvent)
FIELDS(VizurivOzeruJackpotEvent)
FIELDS(DizoZizorerJackpotEvent)
FIELDS(JackpotCounterRun)
METHODS(JackpotCounterRun, SpecialSymbolMoveAniamtionEnd, AddCountAniamtionEnd,
        WinJackpotAniamtionEnd)
FIELDS(SlotMachineStateMonsterMainEvent)
FIELDS(SlotMachineStateDizoZizorerMainEvent)
FIELDS(SlotMachineStateVizurivOzeruInit)

namespace {

constexpr size_t kAmountEntry = 1, kCountEntry = 2, kEntriesWithoutWin = 3;

std::vector<Cell> CellsWithSpecialSymbols() {
  std::vector<Cell> cells;
  const Grid<int>& symbols = Hub().Result().DisplaySymbolInfo;
  for (int reel = 0; reel < std::ssize(symbols); ++reel)
    for (int row = 0; row < std::ssize(symbols[reel]); ++row)
      if (Hub().Model().gameInitInfo->IsSpecialSymbol(symbols[reel][row]))
        cells.push_back({reel, row});
  return cells;
}

}  // namespace

// --- the designs

void JackpotCounterDesign::Restart(int count) {
  // The counter is emptied first, because AddJackpot adds to what is there.
  InitJackpot();
  AddJackpot(count);
  Show(count);
}

void JackpotCounterDesign::Describe(Description& out) {
  out.Line(Format("Collected for the jackpot: {0} of {1}", shown_, winMax));
}

void VizurivOzeruJackpotDesign::Draw(int count) {
  textCount->GetComponent<Text>()->text = std::to_string(count);
}

void VizurivOzeruJackpotDesign::ShowAdded(int count) {
  textAddCount->GetComponent<Text>()->text = Format("+{0}", count);
}

void DizoZizorerJackpotDesign::Draw(int count) {
  jackpotGageBar->GetComponent<Slider>()->SetValue(static_cast<float>(count));
}

// --- the server's value

void JackpotCounterEvent::SetJackpot(const std::vector<double>& jackpot, int64_t) {
  // Takes the first usable value only. The flag is raised after a counter has been found, so a
  // call that comes too early does not use up the chance.
  if (isSetJacpot || jackpot.size() < kEntriesWithoutWin) return;
  Ref<JackpotCounterDesign> counter = FindInScene<JackpotCounterDesign>();
  if (!counter) return;
  counter->Restart(static_cast<int>(jackpot[kCountEntry]));
  isSetJacpot = true;
}

// Tells whether the theme has such a counter at all, even if its event is absent and nothing could
// be set.
bool ShowThemeJackpot(Ref<JackpotCounterEvent> vizurivOzeru, Ref<JackpotCounterEvent> dizoZizorer,
                      const std::vector<double>& jackpot) {
  const bool isFirst = UseFunc(Flag::VIZURIVOZERU_MAIN);
  if (!isFirst && !UseFunc(Flag::ZODUDADUZIZA_MAIN)) return false;
  if (Ref<JackpotCounterEvent> counter = isFirst ? vizurivOzeru : dizoZizorer)
    counter->SetJackpot(jackpot, Hub().money->BetMoney());
  return true;
}

void JackpotCounterRun::RestoreMain() {
  std::vector<double>& jackpot = Hub().Model().winJackpot;
  if (jackpot.size() < kEntriesWithoutWin) return;
  // Takes off the symbols on display, which StartRun counts itself: with 12 saved and 2 showing,
  // the counter starts at 10. This changes the model's own list.
  jackpot[kCountEntry] -= static_cast<double>(CellsWithSpecialSymbols().size());
  FindInScene<JackpotCounterDesign>()->Restart(static_cast<int>(jackpot[kCountEntry]));
}

// --- a spin

Routine JackpotCounterRun::StartRun() {
  const std::vector<Cell> cells = CellsWithSpecialSymbols();
  if (Hub().IsFreeGame || cells.empty()) co_return;
  // A copy, so that a change to the model during the waits below cannot alter what this run shows.
  const std::vector<double> jackpot = Hub().Model().winJackpot;
  Ref<JackpotCounterDesign> counter = FindInScene<JackpotCounterDesign>();
  Ref<Animator> animator = counter->GetComponent<Animator>();
  OnSymbolsFound();
  // Reset before the first trigger, since the wait after the loop compares it with the number of
  // cells.
  currentSymbolCount = 0;
  for (Cell cell : cells) {
    // The cell's number is padded to two digits, so cell 7 triggers "moveEvent07".
    animator->SetTrigger(Format("moveEvent{0:D2}", counter->CellNumber(cell)));
    co_await Seconds(0.5);
  }
  co_await Until([&] { return currentSymbolCount >= cells.size(); });

  const int count = static_cast<int>(cells.size());
  counter->AddJackpot(count);
  counter->ShowAdded(count);
  co_await Animate(animator, "addCount");
  if (jackpot.size() <= kEntriesWithoutWin) co_return counter->Show(counter->Shown() + count);

  counter->AddJackpot(count);  // at its maximum, that starts it again from what is left over
  // Shows the full counter during the win animation; what is left over appears only after it.
  counter->Show(counter->FullCount());
  TextBase(counter->textWinJackpot).SetNumValue(jackpot[kAmountEntry]);
  RoutineHandle muting = After(2, [] { Hub().sound->audioBgmSource->volume = 0; });
  co_await Animate(animator, "winJackpot");
  muting.Stop();  // after a short clip it would silence the music for good
  Hub().sound->audioBgmSource->volume = 1;
  counter->Show(counter->jackpotCount);
}

Routine JackpotCounterRun::Animate(Ref<Animator> animator, std::string trigger) {
  // Raised before the trigger, so that an end reported at once is not lost. The flag is shared, so
  // only one animation can be awaited at a time.
  isAnimating_ = true;
  animator->SetTrigger(trigger);
  co_await While([this] { return isAnimating_; });
}

}  // namespace client::legacy
