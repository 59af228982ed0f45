/*
 * Gives each combination of active reel groups an editor and a mini view, made when that
 * combination first comes into play and kept under its joined group names. Initialize loads the
 * saved presets once the machine exists; from then on each frame handles the shortcut keys and
 * looks for a changed combination, which swaps the views and drops the forced symbols. The
 * editor's save callback updates the loaded store and writes the whole of it to the machine's
 * file, and its apply callback turns the preset into the numbers held by CheatInfo.
 */
#include "devtools/symbols/symbols_contents.h"

#include "app/screen.h"
#include "devtools/cheat_info.h"
#include "devtools/panel/keys.h"
#include "slots/framework/foundation/file_io.h"
#include "slots/framework/framework.h"

namespace slots::devtools {

FIELDS(SymbolsContents::PresetValues, values)
FIELDS(SymbolsContents::PresetGroupInfo, id, presets)
FIELDS(SymbolsContents::SymbolsContentsInfo, presetGroupInfos)
FIELDS(SymbolsContents, contentView, contentMiniView, reelGroupNameText, messageText,
       contentViewReference, contentMiniViewReference)

// --- life cycle

bool SymbolsContents::PreInitialize() {
  bool isFirst = Base::PreInitialize();
  if (isFirst) ResetCheatInfo();
  return isFirst;
}

void SymbolsContents::SetActive(bool isOn) {
  Base::SetActive(isOn);
  if (!isOn && currentViewInfo.miniView) currentViewInfo.miniView->Hide();
}

void SymbolsContents::Initialize() {
  Ref<slots::SlotMachine> machine = SlotMachine();
  // The test for the machine comes first, so a call made too early leaves isInit_ false and a
  // later one can still do the work.
  if (!machine || std::exchange(isInit_, true)) return;
  isMachineGroupValid_ = machine->machineGroup.Count() > 1;
  machine->OnStateChange.Add(this, &SymbolsContents::OnStateChangeHandler);
  reelGroupList_ = machine->object->GetComponentsInChildren<ReelGroup>(true);
  // The store has to be loaded before FollowReelGroups, which may build views from it at once.
  symbolsContentsInfo_ = LoadFromStorage();
  // Hides the message of the load just done.
  messageText->color = {1, 1, 1, 0};
  FollowReelGroups();
  ResetCheatInfo();
}

void SymbolsContents::OnFrame() {
  UpdateShortcut();
  if (isInit_ && SlotMachine()) FollowReelGroups();
}

void SymbolsContents::OnStateChangeHandler(const std::string& state) {
  if (EndsCheat(state)) ResetCheatInfo();
}

void SymbolsContents::DisplayMessageText(std::string message) {
  messageText->text = std::move(message);
  // The old fade must end before the colour is set, or it would go on fading the new message,
  // which stays opaque for two seconds and then fades in one.
  Tween::KillOf(messageText, true);
  messageText->color = {1, 1, 1, 1};
  Tween::Fade(messageText, 0, 1).SetDelay(2);
}

// --- the reel groups in play

void SymbolsContents::FollowReelGroups() {
  UpdateActivedReelGroups();
  if (!UpdateContentID()) return;
  ResetCheatInfo();
  SetContentView(currentContentID_);
}

// A machine with several grids contributes its active groups. Otherwise the list gets at most one:
// the main item's group, or else the first active one among the machine's children.
void SymbolsContents::UpdateActivedReelGroups() {
  activedReelGroupList_.clear();
  auto addIfActive = [this](Ref<ReelGroup> group) {
    if (group && group->object->IsActive()) activedReelGroupList_.push_back(group);
  };
  const MachineItemGroup& items = SlotMachine()->machineGroup;
  if (isMachineGroupValid_) return items.ForEachGroup(addIfActive);
  if (items.Count() > 0) addIfActive(items.MainItem()->reelGroup());
  for (const Ref<ReelGroup>& group : reelGroupList_)
    if (activedReelGroupList_.empty()) addIfActive(group);
}

bool SymbolsContents::UpdateContentID() {
  std::vector<std::string> names;
  for (const Ref<ReelGroup>& group : activedReelGroupList_) names.push_back(group->object->name);
  std::string id = text::Join(names, ",");
  // With no active group the last views stay. The names keep their order, so "A,B" and "B,A" are
  // different ids.
  if (id.empty() || id == currentContentID_) return false;
  LogDebug("Content ID Changed : " + id);
  reelGroupNameText->text = currentContentID_ = id;
  return true;
}

void SymbolsContents::SetContentView(const std::string& id) {
  LogDebug("SymbolsContents - SetContentView : " + id);
  // Looked up first because the call of emplace would evaluate CreateViews, and so instantiate new
  // views, even for a known id.
  if (!contentViewInfoList_.contains(id)) contentViewInfoList_.emplace(id, CreateViews(id));
  for (auto& [viewID, views] : contentViewInfoList_) views.contentView->SetActive(viewID == id);
  currentViewInfo = contentViewInfoList_.at(id);
  currentViewInfo.miniView->SetActive(false);
  DisplayMessageText(Format("ReelGroups changed : {0}", id));
}

auto SymbolsContents::CreateViews(const std::string& id) -> ContentViewInfo {
  std::vector<PresetTexts> presets;
  // A preset that was never saved becomes an empty one rather than being left out, so that the
  // later ones keep their index.
  if (const PresetGroupInfo* stored = symbolsContentsInfo_.GetPresetGroup(id))
    for (const PresetValues& preset : stored->presets)
      presets.push_back(preset.values.value_or(PresetTexts()));

  ContentViewInfo views{Instantiate(contentViewReference, contentView),
                        Instantiate(contentMiniViewReference, contentMiniView)};
  LudraExtensions::FullArea(*views.contentView->object);
  views.contentView->Initialize(
      id, SlotMachine(), presets, activedReelGroupList_,
      [this](const auto&... preset) { SaveToStorage(preset...); },
      [this](const auto&... preset) { Apply(preset...); });
  // The editor comes first, because the mini view is linked to it.
  views.miniView->Initialize(views.contentView, id, SlotMachine(), activedReelGroupList_);
  return views;
}

// --- applying

void SymbolsContents::ResetCheatInfo() { client::CheatInfo::Current().symbols.clear(); }

void SymbolsContents::Apply(int presetIndex) {
  Initialize();
  if (currentViewInfo.contentView) currentViewInfo.contentView->Apply(presetIndex);
}

void SymbolsContents::Apply(const std::string&, int presetIndex, const PresetTexts& presets) {
  Initialize();
  std::vector<int> symbols;
  // Each text holds a whole grid, so joining and splitting again flattens them: {"1,2", "3,4"}
  // gives 1, 2, 3, 4. One token that is no number ends the call before CheatInfo is touched, and
  // the symbols forced before stay.
  for (const std::string& token : text::Split(text::Join(presets, ","), ",")) {
    std::optional<int> symbol = text::Parse<int>(token);
    if (!symbol) return DisplayMessageText(Format("\"{0}\" is no symbol id", token));
    symbols.push_back(*symbol);
  }
  client::CheatInfo::Current().symbols = symbols;
  LogDebug("Apply - Preset : {0} , Length : {1} , syms : {2}", presetIndex, symbols.size(),
           LudraExtensions::ToEachString(symbols, ", "));
  viewer->CloseAllContents();
  if (currentViewInfo.miniView) currentViewInfo.miniView->Show(presetIndex);
}

void SymbolsContents::UpdateShortcut() {
  if (ignoreShortcut()) return;
  Ref<SymbolsContentView> view = currentViewInfo.contentView;
  // Adding PRESET_NUM keeps the remainder from being negative: key 1 gives preset 0, key 0 gives
  // (-1 + 10) % 10 = 9, and the right arrow goes from 9 back to 0.
  auto wrapped = [](int index) { return (index + PRESET_NUM) % PRESET_NUM; };
  for (int digit = 0; digit < PRESET_NUM; ++digit) {
    if (!DigitWentDown(digit) || AnyShiftKey()) continue;
    // The same digit applies a preset at once while the page is closed, but just selects its tab
    // while it is open.
    if (!IsOn)
      Apply(wrapped(digit - 1));
    else if (view)
      view->SelectTabMenu(wrapped(digit - 1));
  }
  if (!IsOn || !view) return;
  if (WentDown(kLeftKey))
    view->SelectTabMenu(wrapped(view->GetCurrentPresetIndex() - 1));
  else if (WentDown(kRightKey))
    view->SelectTabMenu(wrapped(view->GetCurrentPresetIndex() + 1));
  if (WentDown('A'))
    view->OnApplyButtonClickHandler();
  else if (WentDown('S'))
    view->OnSaveButtonClickHandler();
}

// --- the file

auto SymbolsContents::SymbolsContentsInfo::GetPresetGroup(std::string_view id) -> PresetGroupInfo* {
  // The pointer leads into the vector, so it holds only until a group is added.
  auto found = std::ranges::find(presetGroupInfos, id, &PresetGroupInfo::id);
  return found == presetGroupInfos.end() ? nullptr : &*found;
}

std::string SymbolsContents::SymbolsContentsInfo::ToString() const {
  std::string dump;
  for (const PresetGroupInfo& group : presetGroupInfos) {
    dump += "SymbolsContentsInfo : " + group.id + "\n";
    for (int index = 0; const PresetValues& preset : group.presets) {
      dump += Format("    - preset index : {0}\n", index++);
      for (int reel = 0; const std::string& syms : preset.values.value_or(PresetTexts()))
        dump += Format("        - reel index : {0} , syms : {1}\n", reel++, syms);
    }
  }
  return dump;
}

// The id is the server's text, and must not name another folder.
std::string SymbolsContents::GetFileName() {
  static const text::Pattern kUnsafe("[^0-9A-Za-z]");
  return Format(FILE_NAME_FORMAT, kUnsafe.Replace(SlotMachine()->GetID(), "_"));
}

auto SymbolsContents::LoadFromStorage() -> SymbolsContentsInfo {
  std::string fileName = GetFileName();
  LogDebug("Load Start!! : " + fileName);
  SymbolsContentsInfo store;
  try {
    // Without a value, or after a runtime_error, the store stays empty and the page starts with no
    // presets.
    store = FileIO::ReadSerializeClassFromFile<SymbolsContentsInfo>(fileName).value_or(store);
  } catch (const std::runtime_error& error) {
    LogWarning(Format("{0} can't be read: {1}", fileName, error.what()));
  }
  LogDebug(store.ToString());
  LogDebug("Load Complete!!");
  DisplayMessageText("Load complete.");
  return store;
}

void SymbolsContents::SaveToStorage(const std::string& id, int presetIndex,
                                    const PresetTexts& presets) {
  std::string fileName = GetFileName();
  LogDebug("Save Start!! : " + fileName);
  PresetGroupInfo* group = symbolsContentsInfo_.GetPresetGroup(id);
  if (!group) group = &symbolsContentsInfo_.presetGroupInfos.emplace_back(PresetGroupInfo{id, {}});
  // The resize makes each index from 0 to 9 valid for at(); presets not yet saved stay without
  // values.
  if (std::ssize(group->presets) < PRESET_NUM) group->presets.resize(PRESET_NUM);
  group->presets.at(presetIndex).values = presets;
  FileIO::WriteSerializeClassToFile(symbolsContentsInfo_, fileName);

  std::string message = Format("Save complete - id : {0} , preset index : {1}, \n{2}", id,
                               presetIndex, text::Join(presets, ","));
  LogDebug(message);
  DisplayMessageText(message);
}

}  // namespace slots::devtools
