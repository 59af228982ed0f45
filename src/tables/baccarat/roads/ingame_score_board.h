#pragma once
// The roads at the table, in a panel that can open by itself when the betting begins.
#include "app/data/data_table.h"
#include "tables/baccarat/roads/score_board.h"
#include "tables/base/show_hide_script.h"

namespace client {

class BaccarratGameSceneRoot;

struct ScoreBoardOpenInfo {
  RECORD(ScoreBoardOpenInfo)
  std::string strChannel;
  int nBettingTime = 0;
  int nOpenTime = 0;  // seconds that the panel stays when it has opened by itself
};

class ScoreBoardOpenInfoTable : public BaseDataTable<ScoreBoardOpenInfoTable> {
  ASSET(ScoreBoardOpenInfoTable, BaseDataTable<ScoreBoardOpenInfoTable>)
 public:
  std::vector<ScoreBoardOpenInfo> _scoreBoardOpenInfos;

  std::optional<ScoreBoardOpenInfo> GetOpenInfo(std::string_view channelKey) const;
};

// A score board whose object stays active while the panel is hidden, so that no result is missed.
class IngameScoreBoardManager : public ScoreBoardManager {
  COMPONENT(IngameScoreBoardManager, ScoreBoardManager)
 public:
  Ref<BaccarratGameSceneRoot> gameRoot;
  Ref<Text> Text_PlayerCount, Text_BankerCount, Text_TieCount;
  Ref<Text> Text_PlayerPairCount, Text_BankerPairCount, Text_Super6Count;
  Ref<SceneObject> summary;  // of the detailed view
  Ref<Text> Text_PlayerPer, Text_BankerPer, Text_TiePer;
  Ref<Text> Text_PlayerPairPer, Text_BankerPairPer, Text_Super6;
  Ref<Image> wonmeBG;
  Ref<SceneObject> panel_Wonme, content_Wonme;
  Ref<SceneObject> Button_AutoOpen_Off, Button_AutoOpen_On, Button_Detail_Off, Button_Detail_On;
  std::optional<ScoreBoardOpenInfo> openInfo;
  bool IsTest = false;  // keys add made-up rounds
  std::vector<Road> testOriginalData;

  void TotalPosProcess(const Road& road) override;
  void ImportData();
  void Init();
  void Reset();
  void ScoreBoadrCount_Top();
  void ScoreBoardAutoOpen();
  void ScoreBoardHide();
  void SimpleViewProcess();
  void ShowPreferences();
  static std::string_view GetChannelKey(int channelCode);
  Road CreateResultData(Kavrin::Baccarat::TWIN_STATE type, int number,
                        Kavrin::Baccarat::TPAIR_STATE pairType);

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  struct Extent {
    Ref<SceneObject> of;
    float x, width;
  };

  const std::vector<Road>& Roads() const;
  void Rebuild();
  Routine ProcImportData();
  Routine OpenForAWhile();

  std::vector<Extent> bigRoadExtents_;  // in the detailed view
  RoutineHandle opening_;
};

class ScoreBoardShowHideScript : public ShowHideScript {
  COMPONENT(ScoreBoardShowHideScript, ShowHideScript)
 public:
  float userSetWidth = 0, userSetHeight = 0;  // the simple view lies lower by that height
  Ref<BaccarratGameSceneRoot> gameRoot;
  Ref<IngameScoreBoardManager> boardManager;
  Ref<SceneObject> Button_Detail_Off;

  void Show() override;
  void DetailShow();
  void OnButtonCloseScoreBoard();
  void OnButtonAutoOpen(bool on);
  void OnButtonScoreBoardDetailview(bool on);

 protected:
  void OnStarted() override;
  Vec3 ShownPlace() const override;

 private:
  void recursiveLock(const std::function<void()>& action);

  bool isRecursiveLock = false;
};

}  // namespace client
