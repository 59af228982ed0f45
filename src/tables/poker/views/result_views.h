#pragma once
// What the seven-card, joker and Badugi tables show of hands and their results.
#include "engine/text/datetime.h"
#include "engine/ui/describable.h"
#include "tables/base/animation_clip.h"

namespace Kavrin {
struct GameOverInfo;
}

namespace client {

class PopupAnimatorHandler;

// A row of the list of hand rankings. The lists hold the text of the normal box and that of the
// highlighted one.
class ItemScoreInfoController : public Component {
  COMPONENT(ItemScoreInfoController, Component)
 public:
  Ref<SceneObject> Box_ScoreNormal, Box_ScoreHighLight;
  std::vector<Ref<Text>> ScoreNum, ScoreName, ScorePercent;
  int ScoreCode = -1;

  void SettingScoreInfo(int index, int scoreCode, const std::string& name);
  void SetPercent(const std::string& text);
  void ScoreHighlighted(bool ok);
};

// The window around those rows. It tells all chances in words, wherever the list is scrolled to.
class ScoreListView : public Component, public Describable {
  COMPONENT(ScoreListView, Component)
 public:
  void Describe(Description& out) override;
};

// A player's row in the result box.
class ResultItemController : public Component {
  COMPONENT(ResultItemController, Component)
 public:
  Ref<Image> PlayerSelection;  // marks the player's own
  Ref<Text> User_ID, User_GetMoney;
  // During a golden stage, a winner's amount takes turns with a note on his gauge.
  DateTime StartTime;
  bool bGage = false;
  std::string TxtMoney;
  int64_t GoldGageGet = 0;

 protected:
  void OnFrame() override;
};

// A box that shows and hides through its PopupAnimatorHandler, if it has one.
class TableBox : public Component {
  COMPONENT(TableBox, Component)
 public:
  void Show();
  void Hide();

 protected:
  void OnCreated() override;

  Ref<PopupAnimatorHandler> popupAnimator;
};

// The winners and losers of a hand.
class ResultController : public TableBox {
  COMPONENT(ResultController, TableBox)
 public:
  Ref<SceneObject> ResultList;

  void SetResult(std::span<const Kavrin::GameOverInfo> results);
  void DestroyItems();
  void AddResultItem() {}
  void ShowFade(bool fadeIn);

 private:
  void AddRow(const Kavrin::GameOverInfo& result, bool isWinner);
};

// The banner at a winner's seat: his hand and his win in turns.
class WinnerClipController : public AnimationClipController, public Describable {
  COMPONENT(WinnerClipController, AnimationClipController)
 public:
  Ref<Canvas> canvas;
  float ShowTime = 7;
  std::string WinnerScore, WinnerMoney;
  int ShowType = 0;  // which of them comes next

  void ChangeShowInfo();
  void Describe(Description& out) override;
  void Remove() override { object->Destroy(); }

 protected:
  void OnCreated() override;
};

}  // namespace client
