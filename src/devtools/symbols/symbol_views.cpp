/*
 * Runs the grid editor and the small preview of its presets. The base view makes one grid per reel
 * group and places the grids like the groups. The editor holds each preset as lists of ids:
 * painting, typing, clearing and picking a past spin all change the current preset, and all but
 * painting then redraw the grids from it. Applying and saving turn a preset into comma-separated
 * texts for callbacks. The preview keeps no presets of its own but reads the editor's list, so it
 * also shows edits that are not saved.
 */
#include "devtools/symbols/symbol_views.h"

#include "app/screen.h"
#include "devtools/symbols/symbols_contents.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "slots/framework/framework.h"

namespace slots::devtools {

FIELDS(SymbolsContentsBaseView, root, reelGroupView, reelViewReference)
FIELDS(SymbolsContentView, symbolMenu, tabMenu, historyMenu, symsInputField)
METHODS(SymbolsContentView, ClearSymbols, OnApplyButtonClickHandler, OnSaveButtonClickHandler)
FIELDS(SymbolsContentsMiniView, miniView, miniViewReelRoot, miniVewPresetText)

namespace {

char32_t OnValidateInputField(const std::string&, int, char32_t added) {
  static const text::Pattern kPunctuation(R"(\pP)");
  // Only a character that fits one UTF-16 unit is tested against the pattern; a larger one does
  // not count as punctuation.
  bool isPunctuation =
      added <= 0xFFFF &&
      kPunctuation.Matches(text::FromUnits(std::u16string(1, static_cast<char16_t>(added))));
  // The comma is let through because it separates the ids. Returning 0 drops the character.
  bool isRefused = (isPunctuation && added != ',') || text::IsWhiteSpace(added) || added == 0xFFFD;
  return isRefused ? 0 : added;
}

std::string RandomID(const ReelStrip& strip) {
  // An empty strip has nothing to draw from, so 1 is used, as it is for an id that is not a
  // number.
  if (strip.Length() == 0) return "1";
  return std::to_string(text::Parse<int>(strip.GetID(RandomInt(0, strip.Length()))).value_or(1));
}

}  // namespace

// --- the base view

void SymbolsContentsBaseView::Initialize(std::string contentID, Ref<SlotMachine> machine,
                                         std::vector<Ref<ReelGroup>> groups) {
  id = std::move(contentID);
  slotMachine = machine;
  reelGroups = std::move(groups);
  // The pictures come from the first group alone and are shared by all grids. At least one group
  // is required, as at throws on an empty list.
  symbolSpriteFactory = std::make_shared<SymbolSpriteFactory>(*reelGroups.at(0));
  SetupReelView();
  // Needs the grids made just before, since it reads their objects and the cell size of the first
  // one.
  UpdateReelViewPosition();
}

void SymbolsContentsBaseView::SetupReelView() {
  for (const Ref<ReelGroup>& group : reelGroups)
    contentReelViewList.emplace_back(Instantiate(reelViewReference, reelGroupView))
        ->Initialize(group, symbolSpriteFactory,
                     std::bind_front(&SymbolsContentsBaseView::OnSymbolChangedCallback, this));
}

void SymbolsContentsBaseView::UpdateReelViewPosition() {
  Ref<BaseReel> first = reelGroups.at(0)->GetReel(0);
  if (!first) return;
  std::vector<std::pair<Ref<SceneObject>, Vec3>> grids;
  for (size_t i = 0; i < reelGroups.size(); ++i)
    grids.emplace_back(contentReelViewList[i]->object, reelGroups[i]->object->Position());
  // The first group sets the scale for all, so grids keep the relative distances of their groups.
  MirrorLayout(grids, contentReelViewList[0]->SymbolSize,
               first->symbolSize * Vec2(reelGroups[0]->object->LossyScale()));
}

void SymbolsContentsBaseView::SetActive(bool isOn) {
  IsOn = isOn;
  root->SetActive(isOn);
}

void SymbolsContentsBaseView::ShowGrids(const Grids& grids) {
  // There must be a list for each grid; a missing one throws.
  for (size_t i = 0; i < contentReelViewList.size(); ++i)
    contentReelViewList[i]->SetReelsByPreset(grids.at(i));
}

// --- the editor: set-up

void SymbolsContentView::Initialize(std::string contentID, Ref<SlotMachine> machine,
                                    const std::vector<PresetTexts>& presets,
                                    std::vector<Ref<ReelGroup>> groups, Callback onSaveCallback,
                                    Callback onApplyCallback) {
  using Self = SymbolsContentView;
  // Comes first, because the presets are sized by the groups and the palette needs the pictures.
  Base::Initialize(std::move(contentID), machine, std::move(groups));
  onSaveCallback_ = std::move(onSaveCallback);
  onApplyCallback_ = std::move(onApplyCallback);
  SetupPresets(presets);
  symbolMenu->Initialize(*symbolSpriteFactory, std::bind_front(&Self::OnSelectSymbolInMenu, this));
  tabMenu->Initialize(SymbolsContents::PRESET_NUM, std::bind_front(&Self::OnSelectTab, this));
  historyMenu->Initialize(MAX_HISTORY_COUNT, std::bind_front(&Self::OnSelectHistory, this));
  SetupInputField();
  machine->OnStateChange.Add(this, &Self::OnStateChangeHandler);
  // Comes last, when presets, grids and menus are all set up.
  SelectTabMenu(0);
}

// The file may hold more presets or groups than there are, if the machine has changed since.
void SymbolsContentView::SetupPresets(const std::vector<PresetTexts>& presets) {
  Grids empty;
  // A group of 5 columns and 3 rows gets 15 empty texts, which means a grid of random symbols.
  for (const Ref<ReelGroup>& group : reelGroups)
    empty.emplace_back(static_cast<size_t>(group->Column() * group->Row()));
  PresetList.assign(SymbolsContents::PRESET_NUM, empty);
  for (size_t preset = 0; preset < std::min(presets.size(), PresetList.size()); ++preset)
    for (size_t group = 0; group < std::min(presets[preset].size(), empty.size()); ++group)
      if (const std::string& stored = presets[preset][group]; !stored.empty())
        PresetList[preset][group] = text::Split(stored, ",");
}

void SymbolsContentView::SetupInputField() {
  symsInputField->onValidateInput = OnValidateInputField;
  symsInputField->onEndEdit.RemoveAllOf(this);
  symsInputField->onEndEdit.Add(this, &SymbolsContentView::OnInputFieldEndEdit);
}

void SymbolsContentView::SetActive(bool isOn) {
  Base::SetActive(isOn);
  // OnFrame stops writing the flag once the view is off, so it has to be released here.
  if (!isOn) DeveloperToolsContents::ignoreShortcut() = false;
}

void SymbolsContentView::OnFrame() {
  // While the text field has the focus, typed characters must not trigger shortcuts. A view that
  // is off leaves the flag alone.
  if (IsOn) DeveloperToolsContents::ignoreShortcut() = symsInputField->IsFocused();
}

// Otherwise a page that closes during typing would leave all shortcuts switched off.
void SymbolsContentView::OnDisabled() {
  if (App::IsRunning()) DeveloperToolsContents::ignoreShortcut() = false;
}

// --- editing

void SymbolsContentView::OnSelectSymbolInMenu(Ref<SymbolsContentsSymbolItem> item) {
  // Each grid gets the same item, so one choice in the palette serves all groups.
  for (const auto& reelView : contentReelViewList) reelView->SetTargetSymbolItem(item);
}

int SymbolsContentView::GetIndexOfReelView(Ref<SymbolsContentReelView> reelView) const {
  return LudraExtensions::IndexOf(contentReelViewList, reelView);
}

void SymbolsContentView::OnSymbolChangedCallback(Ref<SymbolsContentReelView> reelView, int column,
                                                 int row, const std::string& symbolID) {
  // A grid that is not in the list yields a negative index and is ignored.
  if (int reelIndex = GetIndexOfReelView(reelView); reelIndex >= 0)
    UpdatePreset(GetCurrentPresetIndex(), reelIndex,
                 column + (reelView->Row - 1 - row) * reelView->Column, symbolID);
}

void SymbolsContentView::UpdatePreset(int presetIndex, int reelIndex, int symbolIndex,
                                      std::string symbolID) {
  Cells& cells = PresetList.at(presetIndex).at(reelIndex);
  auto cell = static_cast<size_t>(symbolIndex);
  if (cell >= cells.size()) cells.resize(cell + 1);  // a stored grid may be too short
  cells[cell] = std::move(symbolID);
}

void SymbolsContentView::OnInputFieldEndEdit(const std::string& value) {
  // Leaving the field empty must not wipe the preset.
  if (value.empty()) return;
  Cells typed = text::Split(value, ",");
  size_t next = 0;
  // The ids run on from one group to the next: with two lists of 15, the 16th typed id starts the
  // second. Cells left over become random, and surplus ids are dropped.
  for (Cells& cells : CurrentPreset())
    for (std::string& cell : cells) cell = next < typed.size() ? typed[next++] : "";
  ShowGrids(CurrentPreset());
  symsInputField->SetText("");
}

void SymbolsContentView::ClearSymbols() {
  // Without a current preset there is nothing to change.
  if (GetCurrentPresetIndex() < 0) return;
  for (Cells& cells : CurrentPreset()) std::ranges::fill(cells, "");
  ShowGrids(CurrentPreset());
}

// --- the history

void SymbolsContentView::OnStateChangeHandler(const std::string& state) {
  // Spins that end while this view is off are not remembered.
  if (state == SlotMachineState::SPIN_END && IsOn) AppendHistory();
}

Grids SymbolsContentView::GetCurrentSyms() const {
  Grids grids;
  for (const Ref<ReelGroup>& group : reelGroups) {
    Cells& cells = grids.emplace_back();
    // Going from the highest row down gives the order of the presets, so a past spin can replace
    // one unchanged.
    for (int row = group->Row() - 1; row >= 0; --row)
      for (int column = 0; column < group->Column(); ++column) {
        Ref<Symbol> symbol = group->GetReel(column)->GetMainSymbol(row);
        // A place without a symbol is remembered as a random cell.
        cells.push_back(symbol ? symbol->id : "");
      }
  }
  return grids;
}

void SymbolsContentView::AppendHistory() {
  Grids grids = GetCurrentSyms();
  LogDebug("append : " + text::Join(grids.front(), ","));
  // The newest spin takes index 0 and the others move back by one, in step with the buttons'
  // labels.
  historyList_.push_front(std::move(grids));
  if (std::ssize(historyList_) > MAX_HISTORY_COUNT) historyList_.pop_back();
  // One more button appears per spin: the third shows button 2. Once the history is full, the last
  // button is simply set active again.
  historyMenu->SetActiveMenuItem(static_cast<int>(historyList_.size()) - 1, true);
}

void SymbolsContentView::OnSelectHistory(int historyIndex) {
  if (GetCurrentPresetIndex() < 0) return;
  // The preset receives a copy, so editing it afterwards leaves the history as it was.
  CurrentPreset() = historyList_.at(historyIndex);
  ShowGrids(CurrentPreset());
}

// --- applying and saving

PresetTexts SymbolsContentView::ConvertPresetsToArray(int presetIndex, bool useRandomID) const {
  // Works on a copy, so the random picks below do not get into the preset and each call draws
  // anew.
  Grids grids = PresetList.at(presetIndex);
  PresetTexts texts;
  for (size_t i = 0; i < grids.size(); ++i) {
    const ReelGroup& group = *reelGroups[i];
    for (int index = 0; std::string & cell : grids[i]) {
      // Each random cell draws from the strip of its own column: with 5 columns, index 7 uses reel
      // 2.
      if (useRandomID && cell.empty() && group.Column() > 0)
        cell = RandomID(group.GetReel(index % group.Column())->reelStrip);
      ++index;
    }
    texts.push_back(text::Join(grids[i], ","));
  }
  return texts;
}

void SymbolsContentView::Apply(int presetIndex) {
  // Empty cells are filled here, so the receiver gets a definite id for each of them.
  onApplyCallback_(id, presetIndex, ConvertPresetsToArray(presetIndex, true));
}

void SymbolsContentView::Save(int presetIndex) {
  // Empty cells stay empty, so they are still random when the preset is loaded again.
  onSaveCallback_(id, presetIndex, ConvertPresetsToArray(presetIndex, false));
}

// --- the mini view

void SymbolsContentsMiniView::Initialize(Ref<SymbolsContentView> linkTarget, std::string contentID,
                                         Ref<SlotMachine> machine,
                                         std::vector<Ref<ReelGroup>> groups) {
  linkTarget_ = linkTarget;
  Base::Initialize(std::move(contentID), machine, std::move(groups));
}

void SymbolsContentsMiniView::Show(int presetIndex) {
  miniVewPresetText->text = std::to_string(presetIndex + 1);
  miniView->object->SetActive(true);
  // The view has just been activated, so its layout is rebuilt before the grids are filled.
  RebuildLayout(*miniViewReelRoot);
  // For an index outside the list the number still appears, but the grids keep their former cells.
  if (presetIndex >= 0 && presetIndex < std::ssize(linkTarget_->PresetList))
    ShowGrids(linkTarget_->PresetList[presetIndex]);
  // The routine of an earlier call would otherwise hide the view before the new showing is over.
  autoHide_.Stop();
  autoHide_ = StartRoutine(FlashNotice(miniView));
}

void SymbolsContentsMiniView::Hide() {
  // Ends the pending routine, so it cannot act on the view after it is hidden.
  autoHide_.Stop();
  miniView->object->SetActive(false);
}

}  // namespace slots::devtools
