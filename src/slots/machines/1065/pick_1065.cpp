/*
 * Plays the tile boards of a pick bonus. A board's Init deals the order in which kinds come up,
 * fixed so that a winning kind is the first to appear three times, and PickRoutine then turns the
 * buttons on and waits. A click goes from the tile's button through the callback given in Init to
 * the board's OnClickPickSymbol, which reveals the next kind, moves the tile to the picked ones
 * and may set isCompletePick to end PickRoutine. PreEndPickRountine and EndPickRoutine follow in
 * that order to lock the remaining tiles, show what they hid and stop listening for clicks.
 */
#include "slots/machines/1065/pick_1065.h"

#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1065 {

FIELDS(PickSymbol1065, ani, button, root)
FIELDS(SuperPickSymbol1065)
FIELDS(JackpotPickSymbol1065)
FIELDS(PickJackpotUI1065, jackpotAni, jackpotText)
FIELDS(PickJackpotHUD1065, jackpotHUDAni, jackpotUIList, jackpotTextDuration)
FIELDS(Pick1065, root, ani, pickSymbolList, jackpotHUD, notPickIdleDelay, pickOpenDelay,
       lastPickDelay)
FIELDS(SuperPick1065, sfxPick, sfxMatch)
FIELDS(JackpotPick1065, normalPickTextObject, doublePickTextObject1, doublePickTextObject2,
       preJackpotPickDelay, preUpgradeJackpotDelay, preRemove5JackpotDelay,
       preDoublePickJackpotDelay, removeJackpotHUDDelay, removeJackpotPickDelay, sfxPick, sfxMatch,
       sfxRemoveJackpot, sfxUpgradeJackpot)

// --- tiles

void PickSymbol1065::Init(Callback callback) {
  // Removes the click handler before adding it, so a tile that is set up again still reports a
  // click once.
  Release();
  pickCallback = std::move(callback);
  look_ = Look::Closed;
  button->onClick.Add(this, &PickSymbol1065::OnClickButton);
}

void PickSymbol1065::Release() { button->onClick.Remove(this, &PickSymbol1065::OnClickButton); }
void PickSymbol1065::SetButton(bool interactable) { button->interactable = interactable; }
void PickSymbol1065::SetTrigger(std::string_view name) { ani->SetTrigger(name); }
void PickSymbol1065::SetInteger(std::string_view name, int value) { ani->SetInteger(name, value); }

void PickSymbol1065::OnClickButton() {
  if (pickCallback) pickCallback(*this);
}

void PickSymbol1065::Pick() {
  // Uses the kind last given by SetPickIndex, so the board has to set it first, as Reveal does.
  // The face is sent to the animator ahead of the Open trigger.
  ShowKind();
  SetButton(false);
  SetTrigger(OPEN_TRIGGER_NAME);
  look_ = Look::Open;
}

void PickSymbol1065::Dim(bool set) {
  // A tile that was never opened needs its face first. EndPickRoutine passes false for picked
  // tiles, which already show theirs.
  if (set) ShowKind();
  SetButton(false);
  SetTrigger(DIM_TRIGGER_NAME);
  look_ = Look::Dimmed;
}

Routine PickSymbol1065::AlmostPick(float delay) {
  co_await Seconds(delay);
  SetTrigger(ALMOST_TRIGGER_NAME);
}

Routine PickSymbol1065::Hit(float delay, std::function<void()> callback) {
  co_await Seconds(delay);
  if (callback) callback();
  SetTrigger(HIT_TRIGGER_NAME);
  look_ = Look::Hit;
}

void PickSymbol1065::Describe(Description& out) {
  // A closed tile is described by its name alone, so the text does not give a kind away.
  if (look_ == Look::Closed) return out.Label(button, object->name);
  std::string_view form = look_ == Look::Hit      ? "*{0}*"
                          : look_ == Look::Dimmed ? "{0}, dimmed"
                                                  : "{0}";
  out.Label(button, object->name + ": " + Format(form, KindInWords()));
}

void SuperPickSymbol1065::SetSuperPick() {
  constexpr std::array triggers{REMOVE_5_TRIGGER_NAME, UPGRADE_JACKPOT_TRIGGER_NAME,
                                DOUBLE_JACKPOT_TRIGGER_NAME, SINGLE_JACKPOT_TRIGGER_NAME};
  // Kind 1 takes the first trigger and kind 4 the last. Kind 0 wraps to the largest size_t, so one
  // comparison rejects it along with kinds above 4, and then only Set fires.
  if (auto at = static_cast<size_t>(GetPickIndex()) - 1; at < triggers.size())
    SetTrigger(triggers[at]);
  SetTrigger(SET_TRIGGER_NAME);
}

std::string SuperPickSymbol1065::KindInWords() const {
  // Indexed by the kind itself, which is why entry 0 is empty; at() throws for a kind above 4.
  constexpr std::array words{"", "No jackpot 5", "Higher jackpots", "Two jackpots", "One jackpot"};
  return words.at(GetPickIndex());
}

void JackpotPickSymbol1065::SetJackpot() {
  SetInteger(JACKPOT_GRADE_INT_NAME, GetPickIndex());
  SetTrigger(SET_TRIGGER_NAME);
}

std::string JackpotPickSymbol1065::KindInWords() const {
  return Format("Jackpot {0}", GetPickIndex());
}

// --- the jackpots above a board

void PickJackpotUI1065::Show(std::string_view trigger) {
  look_ = trigger;
  jackpotAni->SetTrigger(trigger);
}

void PickJackpotUI1065::Describe(Description& out) {
  out.Label(jackpotText, Format("{0}: {1}{2}", object->name, jackpotText->text,
                                look_ == LOCK_TRIGGER_NAME  ? " (locked)"
                                : look_ == HIT_TRIGGER_NAME ? " (won)"
                                                            : ""));
}

void PickJackpotHUD1065::SetJackpot(const std::vector<int64_t>& values,
                                    const std::vector<bool>& locks) {
  // Stops at the shorter list, and a jackpot without an entry in locks counts as unlocked.
  for (size_t i = 0; i < std::min(values.size(), jackpotUIList.size()); ++i) {
    SetNumber(jackpotUIList[i]->jackpotText, values[i], {}, 0);
    jackpotUIList[i]->Show(i < locks.size() && locks[i] ? PickJackpotUI1065::LOCK_TRIGGER_NAME
                                                        : PickJackpotUI1065::IDLE_TRIGGER_NAME);
  }
  jackpotHUDAni->SetTrigger(IDLE_TRIGGER_NAME);
}

void PickJackpotHUD1065::SetJackpot(int jackpot, int64_t value) {
  // Entries run from the highest jackpot down: MAX_JACKPOT is entry 0, the one below it entry 1. A
  // number without an entry changes nothing.
  if (auto entry = ItemAt(jackpotUIList, MAX_JACKPOT - jackpot))
    SetNumber(entry->jackpotText, value, {}, 0);
}

void PickJackpotHUD1065::UpgradeJackpot(const std::vector<int64_t>& values) {
  // Changes the amounts only, so a lock shown by SetJackpot stays in place.
  for (size_t i = 0; i < std::min(values.size(), jackpotUIList.size()); ++i)
    SetNumber(jackpotUIList[i]->jackpotText, values[i], {}, jackpotTextDuration);
  jackpotHUDAni->SetTrigger(UPGRADE_TRIGGER_NAME);
}

void PickJackpotHUD1065::RemoveJackpot() { jackpotHUDAni->SetTrigger(REMOVED_TRIGGER_NAME); }

void PickJackpotHUD1065::HitJackpot(int jackpot) {
  if (auto entry = ItemAt(jackpotUIList, MAX_JACKPOT - jackpot))
    entry->Show(PickJackpotUI1065::HIT_TRIGGER_NAME);
}

// --- any board

void Pick1065::Init() {
  // Clears the last round so that the same board can be played again. The winning kinds, the list
  // and savePickedDic are filled afterwards by the Init of each board that takes arguments.
  time = 0;
  pickSelectIndex = 0;
  isCompletePick = false;
  selectCount = doubleSelectCount = 0;
  pickSelectList.clear();
  pickedSymbolList.clear();
  notPickedSymbolList = pickSymbolList;
  for (const Ref<PickSymbol1065>& tile : pickSymbolList) {
    tile->Init([this](PickSymbol1065& symbol) {
      if (!isCompletePick) OnClickPickSymbol(symbol);  // the buttons go off only a frame later
    });
    // The buttons stay off until PickRoutine, so the opening animation and the steps before the
    // picks pass without input.
    tile->SetButton(false);
  }
  SetActive(true);
}

void Pick1065::StartSuperPickAni() { ani->SetTrigger(START_SUPER_PICK_TRIGGER_NAME); }
void Pick1065::StartJackpotPickAni() { ani->SetTrigger(START_JACKPOT_PICK_TRIGGER_NAME); }
void Pick1065::ChangeJackpotPickAni() { ani->SetTrigger(CHANGE_JACKPOT_PICK_TRIGGER_NAME); }
void Pick1065::EndPickAni() { ani->SetTrigger(END_PICK_TRIGGER_NAME); }

void Pick1065::SetSavePickedDictionary(std::span<const int> kinds) {
  savePickedDic.clear();
  for (int kind : kinds) savePickedDic[kind] = 0;
}

void Pick1065::BuildSelectList(std::span<const int> pairs, std::span<const int> kinds,
                               const std::vector<int>& winners) {
  // With winner 2 on the board of modes, the pairs 1 1 2 2 3 3 4 4 and one more 2 make nine
  // shuffled entries, then 1, 3 and 4 follow as entries ten to twelve. Only 2 occurs three times
  // among the first nine, so the ninth pick decides the board at the latest.
  pickSelectList.assign(pairs.begin(), pairs.end());
  for (int kind : winners) {
    // A kind that has no pair here could not reach three tiles and PickRoutine would wait forever,
    // so it is refused before the round starts.
    if (std::ranges::count(kinds, kind) == 0)
      throw std::runtime_error(Format("the board has no tiles of the kind {0}", kind));
    pickSelectList.push_back(kind);
  }
  // Swaps each entry with a randomly drawn one. It has to run before the losers' last entries are
  // appended, or a losing kind could complete its three first.
  for (int& kind : pickSelectList) std::swap(kind, *DrawOne(pickSelectList));
  for (int kind : kinds)
    if (std::ranges::count(winners, kind) == 0) pickSelectList.push_back(kind);
}

Routine Pick1065::PickRoutine() {
  // Tiles that RemoveJackpotRoutine has taken away are no longer in this list and so stay switched
  // off.
  for (const Ref<PickSymbol1065>& tile : notPickedSymbolList) tile->SetButton(true);
  while (!isCompletePick) {
    time += Clock::Delta();
    // After this long without a click one random closed tile plays its hint and the wait starts
    // again.
    if (time > notPickIdleDelay) {
      time = 0;
      if (auto* tile = DrawOne(notPickedSymbolList)) (*tile)->Pickme();
    }
    co_await NextFrame();
  }
}

int Pick1065::Reveal(PickSymbol1065& symbol) {
  // Reads the entry but does not move on; the base OnClickPickSymbol advances the index. An
  // override must therefore call both, once per click.
  int kind = pickSelectList.at(pickSelectIndex);
  ++savePickedDic[kind];
  symbol.SetPickIndex(kind);
  symbol.Pick();
  return kind;
}

void Pick1065::OnClickPickSymbol(PickSymbol1065& symbol) {
  time = 0;
  ++pickSelectIndex;
  MarkPicked(symbol);
}

void Pick1065::MarkPicked(PickSymbol1065& symbol) {
  Ref<PickSymbol1065> tile(&symbol);
  std::erase(notPickedSymbolList, tile);
  pickedSymbolList.push_back(tile);
}

void Pick1065::SetAlmostPick(std::span<const int> kinds) {
  if (isCompletePick) return;
  // Looks at all picked tiles after a click, so a pair opened earlier plays its hint again, while
  // kinds with one or three opened tiles do not.
  for (const Ref<PickSymbol1065>& tile : pickedSymbolList) {
    int kind = tile->GetPickIndex();
    if (std::ranges::count(kinds, kind) > 0 && savePickedDic[kind] == ALMOST_PICK_NUM)
      StartRoutine(tile->AlmostPick(pickOpenDelay));
  }
}

void Pick1065::HitPickSymbol(int index, std::function<void()> callback) {
  // The callback goes to each matching tile, so with three of them it runs three times and must
  // bear repeating.
  for (const Ref<PickSymbol1065>& tile : pickedSymbolList)
    if (tile->GetPickIndex() == index) StartRoutine(tile->Hit(pickOpenDelay, callback));
}

Routine Pick1065::PreEndPickRountine() {
  for (const Ref<PickSymbol1065>& tile : notPickedSymbolList) tile->SetButton(false);
  co_await Seconds(lastPickDelay);
}

Routine Pick1065::EndPickRoutine() {
  for (const Ref<PickSymbol1065>& tile : notPickedSymbolList) {
    // Goes on from the entry after the last pick, so the closed tiles show what was still to come.
    // at() throws if more tiles than entries are left.
    tile->SetPickIndex(pickSelectList.at(pickSelectIndex++));
    tile->Dim(true);
  }
  for (const Ref<PickSymbol1065>& tile : pickedSymbolList) {
    // With a single winner doubleSelectIndex is 0, a kind no board deals, so the second test
    // matches nothing.
    if (tile->GetPickIndex() == selectIndex || tile->GetPickIndex() == doubleSelectIndex)
      StartRoutine(tile->Hit(0, {}));
    else
      tile->Dim(false);
  }
  for (const Ref<PickSymbol1065>& tile : pickSymbolList) tile->Release();
  co_await NextFrame();
}

// --- the board of modes

void SuperPick1065::Init(int index) {
  Init();
  // Has to be set between the reset and the building of the list, which takes its winner from
  // here.
  selectIndex = index;
  SetSelectSuperPickList();
  SetSavePickedDictionary(SUPER_PICK_KIND);
}

void SuperPick1065::SetSelectSuperPickList() {
  BuildSelectList(SUPER_PICK_ARRAY, SUPER_PICK_KIND, {selectIndex});
}

void SuperPick1065::OnClickPickSymbol(PickSymbol1065& symbol) {
  Play(sfxPick);
  // The count grows only for the winning kind, and its third tile ends the round.
  if (Reveal(symbol) == selectIndex && ++selectCount == SELECT_SUPER_PICK_NUM) {
    isCompletePick = true;
    Play(sfxMatch);
  }
  Base::OnClickPickSymbol(symbol);
  SetAlmostPick(SUPER_PICK_KIND);
}

// --- the board of jackpots

void JackpotPick1065::Init(SuperPickMode mode, int index1, int index2) {
  Init();
  // Set first because IsDouble, the list and the caption depend on it. Outside double mode index2
  // is ignored in favour of 0.
  pickMode = mode;
  selectIndex = index1;
  doubleSelectIndex = IsDouble() ? index2 : 0;
  SetSelectJakcpotList();
  SetSavePickedDictionary(JACKPOT_KIND);
  ShowCaption(IsDouble() ? doublePickTextObject1 : normalPickTextObject);
}

void JackpotPick1065::SetSelectJakcpotList() {
  std::vector winners{selectIndex};
  if (IsDouble()) winners.push_back(doubleSelectIndex);
  BuildSelectList(JACKPOT_ARRAY, JACKPOT_KIND, winners);
  // Takes out all three 5s, the pair and the one appended for a losing kind. Fifteen entries
  // become twelve, to match the three tiles that RemoveJackpotRoutine dims.
  if (pickMode == SuperPickMode::REMOVE_5_JACKPOT) {
    if (selectIndex == REMOVE_JACKPOT) throw std::runtime_error("the removed jackpot is won");
    std::erase(pickSelectList, REMOVE_JACKPOT);
  }
  std::string line = "pickSelectList : ";
  for (int kind : pickSelectList) line += Format("{0}, ", kind);
  LogDebug(line);
}

void JackpotPick1065::ShowCaption(Ref<SceneObject> shown) {
  for (const auto& caption : {normalPickTextObject, doublePickTextObject1, doublePickTextObject2})
    caption->SetActive(caption == shown);
}

void JackpotPick1065::SetUpgradeJackpot(const std::vector<int64_t>& values) {
  // Reverses into the highest-first order of the HUD's entries: 10, 20, 30 becomes 30, 20, 10.
  upgradeJackpotList.assign(values.rbegin(), values.rend());
}

Routine JackpotPick1065::PrePickRoutine() {
  if (pickMode == SuperPickMode::REMOVE_5_JACKPOT)
    co_await RemoveJackpotRoutine();
  else if (pickMode == SuperPickMode::UPGRADE_JACKPOT)
    co_await UpgradeJackpotRoutine();
  else
    co_await Seconds(preJackpotPickDelay);
}

Routine JackpotPick1065::RemoveJackpotRoutine() {
  Play(sfxRemoveJackpot);
  jackpotHUD->RemoveJackpot();
  co_await Seconds(removeJackpotHUDDelay);
  // The removed tiles use no entry of pickSelectList and do not count in savePickedDic, so later
  // picks and hints are unaffected. The check for an empty list protects the dereference of what
  // DrawOne returns.
  for (int i = 0; i < SELECT_JACKPOT_NUM && !notPickedSymbolList.empty(); ++i) {
    Ref<PickSymbol1065> tile = *DrawOne(notPickedSymbolList);
    tile->SetPickIndex(REMOVE_JACKPOT);
    tile->Dim(true);
    // This erases the list element that DrawOne pointed to, which is why tile is a Ref of its own.
    MarkPicked(*tile);
    co_await Seconds(removeJackpotPickDelay);
  }
}

Routine JackpotPick1065::UpgradeJackpotRoutine() {
  Play(sfxUpgradeJackpot);
  jackpotHUD->UpgradeJackpot(upgradeJackpotList);
  co_await Seconds(preUpgradeJackpotDelay);
}

void JackpotPick1065::OnClickPickSymbol(PickSymbol1065& symbol) {
  LogDebug("pickSelectIndex : {0}", pickSelectIndex);
  Play(sfxPick);
  int kind = Reveal(symbol);
  // Must come before SetCompletePick, because HitPickSymbol searches the picked tiles and has to
  // find this one among them.
  Base::OnClickPickSymbol(symbol);
  // isFound is true only on the pick that brings a count to three. The |= still evaluates its
  // right side, so both counts move if both winners are the same kind.
  bool isFound = kind == selectIndex && ++selectCount == SELECT_JACKPOT_NUM;
  isFound |= kind == doubleSelectIndex && ++doubleSelectCount == SELECT_JACKPOT_NUM;
  if (isFound) {
    // Counts of 3 and 1 have a minimum of 1, so the first jackpot is celebrated, the caption
    // changes and picking goes on. At 3 and 3 the board is complete.
    bool isComplete = !IsDouble() || std::min(selectCount, doubleSelectCount) >= SELECT_JACKPOT_NUM;
    if (!isComplete) ShowCaption(doublePickTextObject2);
    SetCompletePick(isComplete, kind);
  }
  SetAlmostPick(JACKPOT_KIND);
}

void JackpotPick1065::SetCompletePick(bool isComplete, int index) {
  isCompletePick = isComplete;
  HitPickSymbol(index, [this, index] { jackpotHUD->HitJackpot(index); });
  Play(sfxMatch);
}

}  // namespace slots::s1065
