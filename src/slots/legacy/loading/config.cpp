/*
 * Finds the settings of the machine being opened in a JSON table and loads the scene that they
 * name. ReadTable takes the table from the text of a scene object and keeps it in the
 * SlotGameConfig singleton, OnParsingGameConfig looks for the entry whose id equals gameID, and
 * GoNextScene loads its scene on top of the current one. If the object, the entry or the loaded
 * scene is missing, LeaveUnconfigured reports the error. gameID has to be set before a table is
 * read.
 */
#include "slots/legacy/loading/config.h"

#include "app/texts/localize.h"
#include "engine/core/scenes.h"
#include "engine/ui/text.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/hub/common.h"
#include "zqlibs/assets/bundle_loader.h"

namespace client::legacy {

FIELDS(SlotGameConfig)
FIELDS(PipeScene)
FIELDS(Revision)

namespace {

// An absent result means that the entry has no such setting, an empty slot that only this reel has
// none. Keys "0" and "3" fill slots 0 and 3 and leave 1, 2 and 4 empty.
std::optional<SlotGameConfig::PerReel> ReadPerReel(const Json& values) {
  if (values.IsNull()) return std::nullopt;
  SlotGameConfig::PerReel list;
  for (size_t reel = 0; reel < list.size(); ++reel)
    if (const Json& value = values[std::to_string(reel)]; !value.IsNull())
      list[reel] = static_cast<float>(value.Number());
  return list;
}

void LeaveUnconfigured() {
  SlotGameProcess::Instance().ErrorMoveSlotLobby(
      LocalizeWapper::GetString("TEXT_MOVESLOTLOBBY_ERROR_P1"));
}

}  // namespace

void SlotGameConfig::Read(const Json& entry) {
  auto whole = [](const Json& value) { return static_cast<int>(value.Number()); };
  ID = whole(entry["id"]);
  ProbID = whole(entry["prob_id"]);
  Title = entry["title"].Text();
  Scene = entry["scene"].Text();
  const Json& grades = entry["win_effect"];
  None = whole(grades["none"]);
  BigWin = whole(grades["big_win"]);
  HugeWin = whole(grades["huge_win"]);
  MegaWin = whole(grades["mega_win"]);
  RestoreShowDelay = whole(entry["restore"]["show_delay"]);
  RestoreNextDelay = whole(entry["restore"]["next_delay"]);
  AwardPayLineZ = whole(entry["award_layer"]["payline_z"]);
  AwardBlindZ = whole(entry["award_layer"]["blind_z"]);
  ReelPosYList = ReadPerReel(entry["reelPosY"]);
  ReelSizeList = ReadPerReel(entry["reelSize"]);
}

void PipeScene::OnStarted() {
  gameID = SlotGameProcess::Instance().GameID();
  ReadTable("Slot_GameConfigObject");
}

void PipeScene::ReadTable(std::string_view objectName) {
  Ref<SceneObject> holder = World::Current().Find(objectName);
  if (!holder) return LeaveUnconfigured();
  SlotGameConfig& config = SlotGameConfig::Instance();
  std::optional<Json> table = Json::TryParse(holder->GetComponent<Text>()->text);
  // Text that doesn't parse, or holds no array, is stored as null, which OnLoadGameConfig takes as
  // not read yet.
  config.GameConfigList = table && table->IsArray() ? *std::move(table) : Json();
  config.Version = holder->Position().x;
  OnParsingGameConfig();
  holder->SetActive(false);
}

void PipeScene::OnParsingGameConfig() {
  SlotGameConfig& config = SlotGameConfig::Instance();
  for (const Json& entry : config.GameConfigList) {
    if (entry["id"].Int() != gameID) continue;
    // Must come before GoNextScene, which takes the scene's name from the config.
    config.Read(entry);
    StartRoutine(GoNextScene());
    return;
  }
  LeaveUnconfigured();
}

Routine PipeScene::GoNextScene() {
  // A copy, so that the name stays the same across the wait even if the config is read again.
  const std::string scene = SlotGameConfig::Instance().Scene;
  co_await Scenes::Current().LoadOnTop(scene);
  if (!Scenes::Current().IsLoaded(scene)) LeaveUnconfigured();
}

Routine PipeScene::OnLoadGameConfig() {
  if (!SlotGameConfig::Instance().GameConfigList.IsNull()) {
    OnParsingGameConfig();
    co_return;
  }
  Ref<zqAssetBundleLoader> loader = FindInScene<zqAssetBundleLoader>();
  loader->assetInfos.push_back({.name = "gameconfig",
                                .url = "gameconfig.ludra3d",
                                .assetType = zqLoadAssetInfo::AssetType::AddtiveScene,
                                .isInstalled = true});
  // The bundle is requested by name, so its entry has to be in assetInfos first.
  co_await loader->LoadAssetBundle("gameconfig");
  ReadTable("GameConfig");
}

void Revision::OnStarted() { zqDebug::Log(Format("Current Revision is {0}", Number)); }

}  // namespace client::legacy
