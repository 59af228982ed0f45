/*
 * Deals the answers of a slot machine from content nodes that state parts of them, and draws from
 * the reels what they leave open. The last answer, in last_, decides what kind of spin comes next,
 * and the queue steps_ holds what the running round still has to state. Spin() stacks the nodes
 * that apply as layers, writes them over a fresh answer, deals the grids, lets the rules act, adds
 * up the pays and remembers the result. Choose() and Special() take their answer from the front
 * step, and Spin() refuses to run while one of them is due.
 */
#include "practice/slots/slot_game.h"

#include "engine/text/format.h"
#include "practice/slots/machine_rules.h"
#include "practice/slots/named_rounds.h"

namespace client::practice {

namespace {

// Keys of a step that are the dealer's, beside the fields of its record.
constexpr std::string_view kSpinKeys[] = {"free", "link",    "times",       "payLines",
                                          "keep", "reelSet", "nextReelSet", "resume"};
constexpr std::string_view kAnswerKeys[] = {"earn", "keep", "resume", "then"};

// Indexed by SpinKind, so the order must follow the enum. Paid has no layer of its own:
// TakeSpinLayers() passes over the empty key.
constexpr std::string_view kLayerOfKind[] = {"", "freeSpin", "linkSpin", "respinSpin"};
constexpr int kJackpotGrowth = 5;  // with each spin, in thousandths of a bet

const ContentNode* FindLast(const std::vector<const ContentNode*>& layers, std::string_view key) {
  for (size_t i = layers.size(); i-- > 0;)
    if (const ContentNode* found = layers[i]->Find(key)) return found;
  return nullptr;
}

std::vector<int> LineMasks(const std::vector<ReelSet::Line>& lines) {
  std::vector<int> masks;
  for (const ReelSet::Line& line : lines) masks.push_back(static_cast<int>(ReelSet::Mask(line)));
  return masks;
}

bool AreFreeSpinsUnplayed(const slots::SpinData& spin) {
  return spin.free_total > 0 && spin.free_remained == spin.free_total;
}

// Puts the strips into the record, or into each of its grids; stated ones stay.
template <class Record>
void PutStrips(const ReelSet& set, Record& record, std::vector<std::string> Record::* single,
               std::vector<std::string> slots::MachineData::* ofGrid) {
  if (!set.sendsStrips) return;
  if (!record.multi_result) {
    if ((record.*single).empty()) record.*single = set.StripsForClient();
    return;
  }
  for (slots::MachineData& grid : *record.multi_result)
    if ((grid.*ofGrid).empty()) grid.*ofGrid = set.StripsForClient();
}

}  // namespace

// Holds pointers to the machine and the generator, so both must outlive the game. The machine
// needs at least one bet, as the first becomes the starting bet. Copies of a game share one rules
// object, but not the counters.
SlotGame::SlotGame(const MachineDescription& machine, std::mt19937& random,
                   std::shared_ptr<MachineRules> rules)
    : machine_(&machine),
      random_(&random),
      rules_(rules ? std::move(rules) : std::make_shared<MachineRules>()),
      bet_(machine.bets.front()),
      jackpotGrowth_(machine.jackpots.size()),
      kept_(machine.kept),
      reels_(&machine.BaseReels()),
      clientReels_(reels_) {
  // Special() stores the sent numbers under this name through Kept(), which throws for an unknown
  // one. Values that the description gives for it stay.
  kept_.try_emplace("marks");
}

// --- entering and betting -----------------------------------------------------------------------

slots::EnterData SlotGame::Enter() {
  const ReelSet& base = machine_->BaseReels();
  slots::EnterData enter{.slotid = std::to_string(machine_->id),
                         .paylines = LineMasks(base.lines),
                         .bets = machine_->bets};
  if (const ContentNode* lines = machine_->stated->Find("lines2")) {
    // A text names the reel set whose lines they are.
    enter.paylines2 = LineMasks(lines->IsText() ? FindReels(lines)->lines : base.ReadLines(*lines));
  }
  Overlay(machine_->stated->Find("enter"), enter, Scope());
  if (IsInFeature())
    AddRunningFeature(enter);
  else
    clientReels_ = &base;
  // PutStrips() hands strips only to grids that exist, so they must be made first.
  if (clientReels_->grids > 1 && !enter.multi_result)
    enter.multi_result.emplace(static_cast<size_t>(clientReels_->grids));
  PutStrips(*clientReels_, enter, &slots::EnterData::reels, &slots::MachineData::reels);
  rules_->Enter(*this, enter);
  return enter;
}

void SlotGame::AddRunningFeature(slots::EnterData& enter) {
  enter.bet = bet_;
  enter.syms = last_.syms;
  enter.vs = last_.vs;
  if (last_.extras) enter.extras = last_.extras;
  // This answer can't say that free spins wait for the end of a link game; the next spin will.
  if (last_.link_respin == 0 || !AreFreeSpinsUnplayed(last_)) {
    enter.free_remained = last_.free_remained;
    enter.free_total = last_.free_total;
  }
  enter.free_coin = featureWin_;
  enter.free_choice = last_.free_choice;
  enter.choice = choice_;
  enter.respin = last_.respin;
  enter.link_respin = last_.link_respin;
  enter.link_respin_cnt = last_.link_respin > 0 ? last_.link_respin_cnt : 0;
  if (last_.multi_result) {
    enter.multi_result.emplace();
    for (const slots::MachineData& grid : *last_.multi_result)
      enter.multi_result->push_back({.syms = grid.syms});
  }
  // The resume node of the last answer overrides what was copied from it. FillIn() has to follow,
  // as that node may state symbols too.
  Overlay(resume_, enter, Scope());
  reels_->FillIn(enter.syms);
}

slots::BetData SlotGame::Bet(int64_t bet) {
  // Another bet is ignored without an error, and the answer tells which one holds: with bets 100
  // and 200, a request for 150 at 100 is answered with 100.
  if (!IsInFeature() && std::ranges::count(machine_->bets, bet) > 0) bet_ = bet;
  slots::BetData answer{.bet = bet_, .progs = Jackpots(), .buy = Offers()};
  Overlay(machine_->stated->Find("bet"), answer, Scope());
  rules_->Bet(*this, answer);
  // The client applies this answer after that to "enter": it must not undo the restored feature.
  if (IsInFeature()) {
    if (answer.extras) answer.extras = Enter().extras;
    answer.syms.reset();
  }
  return answer;
}

// --- rounds -------------------------------------------------------------------------------------

auto SlotGame::NextSpinKind() const -> SpinKind {
  // The order nests the features: respins finish before the link game goes on, and that before the
  // free spins. With respin 1, link_respin 3 and free_remained 5 the next spin is a Respin.
  if (last_.respin > 0) return SpinKind::Respin;
  if (last_.link_respin > 0) return SpinKind::Link;
  return last_.free_remained > 0 ? SpinKind::Free : SpinKind::Paid;
}

bool SlotGame::IsInFeature() const { return NextSpinKind() != SpinKind::Paid || AwaitsPlayer(); }
bool SlotGame::AwaitsPlayer() const {
  return awaitsSpecial_ || last_.free_choice > 0 || NextAnswers("choice") || NextAnswers("special");
}
const ContentNode* SlotGame::NextAnswers(std::string_view request) const {
  // Only the front step counts: a choice further back holds up nothing until the steps before it
  // are spent.
  return steps_.empty() ? nullptr : steps_.front()->Find(request);
}

void SlotGame::BeginRound() {
  // Clearing next_ makes a named round play once. A name from DealNext() comes first, then a
  // requested one, then the draw, which forced symbols suppress.
  roundName_ = std::exchange(next_, {});
  if (roundName_.empty()) {
    std::optional<std::string> requested = NamedRounds::Current().Take();
    roundName_ = requested ? *requested : forced_.empty() ? DrawRound() : "";
  }
  choice_ = -1;
  round_ = machine_->FindRound(roundName_);
  if (round_)
    InsertSteps(*round_->steps);
  else if (!roundName_.empty() && roundName_ != "lose" && roundName_ != "win")
    throw DealError("there is no round " + roundName_);
}

void SlotGame::DropRoundThatDoesNotResume() {
  if (!round_ || round_->resumes) return;
  // Both the steps and last_ must go, since IsInRound() looks at either. featureWin_ can stay:
  // Remember() starts it anew with the next paid spin.
  steps_.clear();
  last_ = {};
  awaitsSpecial_ = false;
}

std::string SlotGame::DrawRound() {
  int total = 0;
  for (const NamedRound& round : machine_->rounds) total += round.weight;
  if (total == 0 || machine_->roundEvery == 0 || Roll(machine_->roundEvery) != 0) return {};
  // With weights 3 and 1 the draw is 0 to 3. A 2 falls below zero at the first round; a 3 becomes
  // 0 there and -1 at the second, which is taken.
  int drawn = Roll(total);
  for (const NamedRound& round : machine_->rounds)
    if ((drawn -= round.weight) < 0) return round.name;
  return {};
}

// Before the steps that are to come. A text stands for the steps of the round of that name.
void SlotGame::InsertSteps(const ContentNode& steps, int depth) {
  if (steps.IsText()) {
    const NamedRound* round = machine_->FindRound(steps.text);
    if (!round) steps.Fail("names no round");
    // Each name followed adds a level, so this stops a round that names itself, directly or
    // through others.
    if (depth > 20) steps.Fail("the round contains itself");
    InsertSteps(*round->steps, depth + 1);
  } else if (steps.IsList()) {
    // Inserting at the front reverses the order, so the items go in from last to first: for a, b
    // the queue gets b, then a before it.
    std::vector<const ContentNode*> items;
    for (const ContentNode& item : steps) items.insert(items.begin(), &item);
    for (const ContentNode* item : items) InsertSteps(*item, depth);
  } else {
    // A step with times 3 stands in the queue as three pointers to the same node, so the
    // description must stay in place while they wait.
    const ContentNode* times = steps.Find("times");
    steps_.insert(steps_.begin(), times ? static_cast<size_t>(times->Integer()) : 1, &steps);
  }
}

// --- spins --------------------------------------------------------------------------------------

slots::SpinData SlotGame::Spin() {
  if (AwaitsPlayer())
    throw DealError("a spin came where round " + roundName_ +
                    " awaits a choice or special request");
  SpinKind kind = NextSpinKind();
  if (!IsInRound()) BeginRound();
  Layers layers = TakeSpinLayers(kind);
  // Falls back to the base reels when no layer names a set, so a set doesn't outlast the spin that
  // names it.
  reels_ = FindReels(FindLast(layers, "reelSet"));
  resume_ = FindLast(layers, "resume");
  for (int64_t& growth : jackpotGrowth_) growth += kJackpotGrowth;

  slots::SpinData spin{.buy = Offers()};
  CountSpins(kind, layers, spin);
  // Kept values change before the answer is filled in, so a "$" word in the layers reads the new
  // ones.
  for (const ContentNode* layer : layers) Keep(*layer);
  // A jackpot that the answer names is won.
  std::set<int> wonJackpots;
  ValueScope scope = Scope();
  // Only notes the grade. Resetting the jackpot at once would give a second mention of it a
  // smaller value.
  scope.jackpot = [&, value = scope.jackpot](int grade) {
    wonJackpots.insert(grade);
    return value(grade);
  };
  for (const ContentNode* layer : layers) Overlay(layer, spin, scope, kSpinKeys);
  for (int grade : wonJackpots) WinJackpot(grade);
  if (!FindLast(layers, "respin_start"))
    spin.respin_start = spin.respin > 0 && kind != SpinKind::Respin;

  const ContentNode* payLines = FindLast(layers, "payLines");
  bool isForced = PutForcedGrids(spin);
  DealGrids(isForced || (payLines && payLines->Bool()), spin);
  SendStrips(layers, spin);
  // Runs after the deal, so the rules can see the grids, and before the sum, so pays that they add
  // are counted. Jackpots filled in below already show the restarted value of one just won.
  rules_->Spin(*this, spin);
  AddUpPays(spin);
  if (spin.progs.empty()) spin.progs = Jackpots();
  Remember(spin);
  return spin;
}

auto SlotGame::TakeSpinLayers(SpinKind kind) -> Layers {
  Layers layers;
  // Later layers override earlier ones. A free spin gets the machine's "spin", the round's "spin",
  // the machine's "freeSpin", the round's "freeSpin" and last the step, as far as they exist.
  for (std::string_view key : {std::string_view("spin"), kLayerOfKind[static_cast<size_t>(kind)]})
    for (const ContentNode* owner : {machine_->stated, round_ ? round_->stated : nullptr})
      if (const ContentNode* layer = owner && !key.empty() ? owner->Find(key) : nullptr)
        layers.push_back(layer);
  if (!steps_.empty()) {
    layers.push_back(steps_.front());
    steps_.pop_front();
  }
  return layers;
}

// A respin uses up no link respin, and neither of them a free spin.
void SlotGame::CountSpins(SpinKind kind, const Layers& layers, slots::SpinData& spin) const {
  if (kind != SpinKind::Paid) {
    spin.free_total = last_.free_total;
    spin.free_remained = last_.free_remained - (kind == SpinKind::Free);
  }
  if (last_.link_respin > 0) {
    spin.link_respin = last_.link_respin - (kind == SpinKind::Link);
    spin.link_respin_cnt = last_.link_respin_cnt + (kind == SpinKind::Link);
  }
  // A stated "link" replaces the count, while "free" below is added to it.
  Overlay(FindLast(layers, "link"), spin.link_respin, {});

  int won = 0;
  Overlay(FindLast(layers, "free"), won, {});
  // Must see the total before the new spins are added, as only a first win starts them. With 3 of
  // 10 left, a free spin that wins 5 gives 7 of 15 and no start.
  spin.free_start = won > 0 && spin.free_total == 0;
  spin.free_total += won;
  spin.free_remained += won;
  // Free spins that were won with or in a link game start when it ends. Each of its answers must
  // announce them: else the client takes them as running, and never credits the link game's win.
  if (last_.link_respin > 0) spin.free_start = AreFreeSpinsUnplayed(spin);
}

bool SlotGame::PutForcedGrids(slots::SpinData& spin) {
  // Taken out even when the size turns out not to fit, so the symbols don't linger for a later
  // spin.
  std::vector<int> forced = std::exchange(forced_, {});
  int cells = reels_->Cells();
  if (forced.empty() || std::ssize(forced) != cells * reels_->grids) return false;
  spin.syms.assign(forced.begin(), forced.begin() + cells);
  if (reels_->grids == 1) return true;
  if (!spin.multi_result) spin.multi_result.emplace();
  spin.multi_result->resize(static_cast<size_t>(reels_->grids));
  for (auto from = forced.begin(); slots::MachineData & grid : *spin.multi_result) {
    grid.syms.assign(from, from + cells);
    from += cells;
  }
  return true;
}

void SlotGame::DealGrids(bool paysStatedGrids, slots::SpinData& spin) {
  if (reels_->grids > 1 && !spin.multi_result)
    spin.multi_result.emplace(static_cast<size_t>(reels_->grids));
  if (!spin.multi_result || spin.multi_result->empty())
    return DealGrid(paysStatedGrids, spin.syms, spin.pays);
  for (slots::MachineData& grid : *spin.multi_result)
    DealGrid(paysStatedGrids, grid.syms, grid.pays);
  // The client reads the pays of the grids alone.
  slots::MachineData& first = spin.multi_result->front();
  // Pays stated on the record move to the first grid, since AddUpPays() skips the record's own
  // once there are grids.
  std::ranges::move(std::exchange(spin.pays, {}), std::back_inserter(first.pays));
  if (spin.syms.empty()) spin.syms = first.syms;
  reels_->FillIn(spin.syms);
}

void SlotGame::DealGrid(bool paysStatedGrid, ReelSet::Grid& syms, std::vector<slots::Pay>& pays) {
  constexpr int kMostDraws = 1000;
  std::vector<slots::Pay> wins;
  if (!syms.empty()) {
    reels_->FillIn(syms);
    if (paysStatedGrid) wins = reels_->Wins(syms, bet_);
  } else {
    for (int draws = 0; draws < kMostDraws; ++draws) {
      syms = reels_->Draw(*random_);
      wins = reels_->Wins(syms, bet_);
      // Ends at the first draw unless the spin was named "win" or "lose" with no round behind it.
      // For "win", a grid without wins is drawn again; after 1000 tries the last one stands.
      if (round_ || roundName_ != (wins.empty() ? "win" : "lose")) break;
    }
  }
  pays.insert(pays.begin(), wins.begin(), wins.end());
}

void SlotGame::SendStrips(const Layers& layers, slots::SpinData& spin) {
  if (reels_ != clientReels_ && reels_->sendsStrips) {
    clientReels_ = reels_;
    PutStrips(*reels_, spin, &slots::SpinData::reels, &slots::MachineData::reels);
  }
  if (const ContentNode* next = FindLast(layers, "nextReelSet")) {
    // From here on the client counts as having these strips, so a next spin on this set doesn't
    // send them again.
    clientReels_ = FindReels(next);
    PutStrips(*clientReels_, spin, &slots::SpinData::next_reels, &slots::MachineData::next_reels);
  }
}

// Also completes each pay: most need no more than their amount.
void SlotGame::AddUpPays(slots::SpinData& spin) const {
  int64_t sum = 0;
  auto add = [&](std::vector<slots::Pay>& pays) {
    for (slots::Pay& pay : pays) {
      // The amount already includes mul: 600 at mul 3 has an ori of 200. Raising mul to 1 first
      // keeps the division valid.
      pay.mul = std::max(pay.mul, 1);
      if (pay.ori == 0) pay.ori = pay.pay / pay.mul;
      if (pay.pos == 0 && pay.line >= 1 && pay.line <= std::ssize(reels_->lines))
        pay.pos = ReelSet::Mask(reels_->lines[pay.line - 1]);
      // With allwins_mul 2, a line pay of 600 adds 1200, but a feature pay of 600 adds just 600.
      sum += pay.pay * (pay.feature > 0 ? 1 : std::max(spin.allwins_mul, 1));
    }
  };
  if (spin.multi_result)
    for (slots::MachineData& grid : *spin.multi_result) add(grid.pays);
  else
    add(spin.pays);
  if (spin.earn == 0) spin.earn = sum;
}

void SlotGame::Remember(const slots::SpinData& spin) {
  constexpr int kPayTogether = 2;  // respins that are credited as one, with the spin before them
  // last_ still holds the answer before this one, so this must be asked before it is replaced
  // below.
  bool isPaid = NextSpinKind() == SpinKind::Paid;
  bool leavesLinkForFreeSpins = last_.link_respin > 0 && spin.link_respin == 0 && spin.free_start;
  bool leavesRespinsForFreeSpins =
      last_.respin == kPayTogether && spin.respin == 0 && AreFreeSpinsUnplayed(spin);
  bool isCredited =
      isPaid ? spin.respin != kPayTogether : leavesLinkForFreeSpins || leavesRespinsForFreeSpins;
  // A paid spin that earns 100 with respin 2 sets 100. A respin that earns 50 and still says 2
  // makes it 150. If the next ends the respins with 30, the sum is 180, or 0 when unplayed free
  // spins follow.
  featureWin_ = isCredited ? 0 : (isPaid ? 0 : featureWin_) + spin.earn;
  Pay(spin.earn);
  last_ = spin;
  ++answers_;
}

// --- choices and special requests ---------------------------------------------------------------

template <class T>
void SlotGame::TakeAnswer(const ContentNode& stated, T& answer) {
  // The stated node lives in the description, not in the queue, so it outlasts the pop. The pop
  // must come before "then" is inserted, or it would drop the first of the new steps.
  steps_.pop_front();
  Keep(stated);
  Overlay(&stated, answer, Scope(), kAnswerKeys);
  int64_t earn = 0;
  Overlay(stated.Find("earn"), earn, Scope());
  Pay(earn);
  resume_ = stated.Find("resume");
  if (const ContentNode* then = stated.Find("then")) InsertSteps(*then);
}

slots::ChoiceData SlotGame::Choose(int choice) {
  slots::ChoiceData answer{.choice = choice};
  const ContentNode* stated = NextAnswers("choice");
  if (stated && stated->IsList()) {
    // A list holds one answer per choice, counted from 0; a single object answers whichever choice
    // was made.
    if (choice < 0 || choice >= static_cast<int>(stated->Count()))
      throw DealError(Format("round {0} has no choice {1}", roundName_, choice));
    auto option = stated->begin();
    for (int i = 0; i < choice; ++i) ++option;
    stated = &*option;
  }
  if (stated) TakeAnswer(*stated, answer);
  if (!rules_->Choice(*this, answer) && !stated) throw DealError("no choice is awaited");
  Remember(answer);
  return answer;
}

void SlotGame::Remember(const slots::ChoiceData& choice) {
  // Ends the wait, or Spin() would still refuse. The equal counts below mark the free spins as
  // unplayed.
  last_.free_choice = 0;
  last_.free_remained = last_.free_total = choice.free_total;
  choice_ = choice.choice;
  ++answers_;
}

slots::SpecialData SlotGame::Special(const std::string& act, const Numbers& sent) {
  slots::SpecialData answer{.act = act, .extras = sent};
  // Stored before the answer is filled in, so that can read them as "$marks". An empty request
  // keeps the earlier marks.
  if (!sent.empty()) Kept("marks") = sent;
  const ContentNode* acts = NextAnswers("special");
  const ContentNode* stated = acts ? acts->Find(act) : nullptr;
  if (stated) TakeAnswer(*stated, answer);
  // The marks of a keno board need no more than to be confirmed.
  if (!rules_->Special(*this, answer) && !stated && sent.empty())
    throw DealError("the special request " + act + " is not awaited");
  ++answers_;
  return answer;
}

// --- values -------------------------------------------------------------------------------------

const ReelSet* SlotGame::FindReels(const ContentNode* name) const {
  if (!name) return &machine_->BaseReels();
  auto found = machine_->reelSets.find(name->Text());
  if (found == machine_->reelSets.end()) name->Fail("names no reel set");
  return &found->second;
}

ValueScope SlotGame::Scope() {
  // The functions hold a pointer to this game, so a scope must not outlive it. The line bet comes
  // from the base reels, whatever set is spinning.
  return {.bet = bet_,
          .lineBet = machine_->BaseReels().LineBet(bet_),
          .jackpot = [this](int grade) -> std::optional<int64_t> {
            if (grade < 0 || grade >= std::ssize(jackpotGrowth_)) return std::nullopt;
            return Jackpot(grade);
          },
          .kept = [this](std::string_view name) { return FindKept(name); }};
}

Numbers* SlotGame::FindKept(std::string_view name) {
  // The first look at a bet copies the description's starting values, so changes at one bet don't
  // reach another. A name in kept hides the same name in keptPerBet.
  KeptValues& ofBet = keptPerBet_.try_emplace(bet_, machine_->keptPerBet).first->second;
  for (KeptValues* values : {&kept_, &ofBet})
    if (auto found = values->find(name); found != values->end()) return &found->second;
  return nullptr;
}

Numbers& SlotGame::Kept(std::string_view name) {
  Numbers* found = FindKept(name);
  if (!found) throw DealError(Format("{0} is not kept", name));
  return *found;
}

void SlotGame::Keep(const ContentNode& stated) {
  const ContentNode* values = stated.Find("keep");
  if (!values) return;
  for (const ContentNode& value : *values) {
    if (!FindKept(value.key)) value.Fail("is neither in kept nor in keptPerBet");
    // The old value is still there while the new one is read: with a at 5, "$a+1" makes it 6.
    Kept(value.key) = ReadNumbers(value, Scope());
  }
}

int64_t SlotGame::Jackpot(int grade) const {
  auto at = static_cast<size_t>(grade);
  // For a jackpot of 50 bets at bet 20000, three spins bring the growth to 15, so the value is
  // 1000000 + 20 * 15 = 1000300.
  return bet_ * machine_->jackpots.at(at) + bet_ / 1000 * jackpotGrowth_[at];
}
int64_t SlotGame::WinJackpot(int grade) {
  int64_t value = Jackpot(grade);
  jackpotGrowth_[grade] = 0;
  return value;
}
Numbers SlotGame::Jackpots() const {
  Numbers values;
  for (int grade = 0; grade < std::ssize(jackpotGrowth_); ++grade) values.push_back(Jackpot(grade));
  return values;
}

std::optional<slots::BuyData> SlotGame::Offers() {
  std::optional<slots::BuyData> offers;
  Overlay(machine_->stated->Find("buy"), offers, Scope());
  return offers;
}

int64_t SlotGame::Price(std::string_view boughtFeature) {
  // A spin inside a feature costs nothing, whatever was asked for.
  if (NextSpinKind() != SpinKind::Paid) return 0;
  if (boughtFeature.empty()) return bet_;
  slots::BuyData offers = Offers().value_or(slots::BuyData());
  auto offer = std::ranges::find(offers.list, boughtFeature, &slots::BuyDataItem::feature);
  if (offer == offers.list.end()) throw DealError(Format("{0} is not for sale", boughtFeature));
  return offer->coin;
}

// --- rehearsal ----------------------------------------------------------------------------------

void SlotGame::Rehearse(MachineDescription& machine) {
  // Left at its default seed, so a rehearsal draws the same numbers on each run. The games get the
  // default MachineRules.
  std::mt19937 random;
  for (const std::string& name : machine.RoundNames()) {
    SlotGame game(machine, random);
    game.DealNext(name);
    game.Bet(game.bet_);
    RehearseRest(std::move(game), machine);
  }
}

void SlotGame::RehearseRest(SlotGame game, MachineDescription& machine) {
  constexpr int kMostAnswers = 500;
  auto include = [&](const ReelSet::Grid& grid) {
    // The game sees its reels as const; their address finds the entry that may be changed.
    for (auto& [name, set] : machine.reelSets)
      if (&set == game.reels_) set.Include(grid);
  };
  // No round has begun before the first answer, so the count has to let that spin through.
  while (game.answers_ == 0 || game.IsInRound()) {
    // Branches copy the count, so it limits a whole path, also one whose choices lead back to
    // themselves.
    if (game.answers_ > kMostAnswers) machine.stated->Fail(game.roundName_ + " has no end");
    if (game.resume_) include(game.Enter().syms);
    if (game.AwaitsPlayer()) break;
    slots::SpinData spin = game.Spin();
    if (std::ssize(spin.syms) < game.reels_->Cells())
      machine.stated->Fail(Format("answer {0} of round {1} has {2} symbols for {3} cells",
                                  game.answers_, game.roundName_, spin.syms.size(),
                                  game.reels_->Cells()));
    include(spin.syms);
    if (spin.multi_result)
      for (const slots::MachineData& grid : *spin.multi_result) include(grid.syms);
  }

  if (const ContentNode* choices = game.NextAnswers("choice")) {
    for (int choice = 0; choice < (choices->IsList() ? static_cast<int>(choices->Count()) : 1);
         ++choice) {
      // A copy, so that the next choice starts from the same state.
      SlotGame branch = game;
      branch.Choose(choice);
      RehearseRest(std::move(branch), machine);
    }
  } else if (const ContentNode* acts = game.NextAnswers("special")) {
    for (const ContentNode& act : *acts) {
      SlotGame branch = game;
      branch.Special(std::string(act.key), {});
      RehearseRest(std::move(branch), machine);
    }
  }
}

}  // namespace client::practice
