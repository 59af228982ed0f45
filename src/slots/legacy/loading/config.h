#pragma once
// The table of machines, and the entry of the one that is being opened.
#include "app/base/singleton.h"
#include "engine/text/json.h"

namespace client::legacy {

class SlotGameConfig : public MonoSingleton<SlotGameConfig> {
  COMPONENT(SlotGameConfig, MonoSingleton<SlotGameConfig>)
 public:
  static constexpr int kReels = 5;
  using PerReel = std::array<std::optional<float>, kReels>;

  Json GameConfigList;  // null until it is read, and where it is no list
  float Version = 0;
  int ID = 0, ProbID = 0;
  std::string Title, Scene;
  int None = 0, BigWin = 0, HugeWin = 0, MegaWin = 0;  // multiples of the total bet
  float RestoreShowDelay = 0, RestoreNextDelay = 0;
  float AwardPayLineZ = 0, AwardBlindZ = 0;
  std::optional<PerReel> ReelPosYList, ReelSizeList;

  void Read(const Json& entry);
};

// The scene between the lobby and a machine: it configures the machine and loads its scene.
class PipeScene : public Component {
  COMPONENT(PipeScene, Component)
 public:
  int gameID = 0;

  void OnParsingGameConfig();
  Routine OnLoadGameConfig();  // from a bundle of its own, where no table was read yet

 protected:
  void OnStarted() override;

 private:
  void ReadTable(std::string_view objectName);
  Routine GoNextScene();
};

// The revision of the code that runs the machines.
class Revision : public Component {
  COMPONENT(Revision, Component)
 public:
  static constexpr std::string_view Number = "1.0.0";

 protected:
  void OnStarted() override;
};

}  // namespace client::legacy
