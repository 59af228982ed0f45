#pragma once
// Pay lines: which cells they pass, and how a design draws them. They are numbered from 0.

namespace client::legacy {

class ReelManager;

struct PayLine {
  std::vector<int> indexList;  // its row on each reel

  void ResetList(std::vector<int> rows) { indexList = std::move(rows); }
};

// The points of a line in a design's preview, on an object named "PayLine" and its number from 1.
class PayLineModel : public Component {
  COMPONENT(PayLineModel, Component)
 public:
  bool editModeLock = false;  // it has found its objects
  int payLineModelNumber = 0;
  Color lineColor;
  int defaultLinePoint = 7;
  std::vector<Ref<SceneObject>> editLineObject;
  Ref<SceneObject> numberObject;
  std::vector<Vec3> lineVector3;

 protected:
  void OnCreated() override;
};

// The look of the lines in the preview.
struct Line {
  RECORD(Line)
  float size = 5;
  Ref<Material> material;
};

// Switches the drawn lines of a design. For checking one, it can also draw them from their models.
class PayLineController : public Component {
  COMPONENT(PayLineController, Component)
 public:
  bool editModeLock = false;  // the models are collected
  Ref<SceneObject> payLines;  // around the preview
  Line line;
  std::vector<Ref<PayLineModel>> payLineModel;
  std::vector<Ref<SceneObject>> payLineObjects;  // each with a renderer
  bool testPayLine = false;

  void ShowPayLine(int lineNumber);
  void HidePayLine(int lineNumber);
  void ShowAllPayLine();
  void HideAllPayLines();

  // --- the preview
  void AutoJoinPayLineScripts();
  void SetPayLineAll();
  void TestShowPayLine(int lineNumber);
  void TestHidePayLine(int lineNumber);
  void TestShowAllPayLine();
  void TestHideAllPayLines();

 protected:
  void OnCreated() override;
  void OnStarted() override;

 private:
  void ShowPreview(size_t lineNumber, bool isShown);
  std::vector<Ref<LineRenderer>> vectorLine;
};

// Keeps both sets of strips for a reel manager.
class PayLineManager : public Component {
  COMPONENT(PayLineManager, Component)
 public:
  std::vector<std::vector<int>> mainReelStrips, freeReelStrips;
  Ref<ReelManager> reelManager;

  void SetReelManager(Ref<ReelManager> manager) { reelManager = manager; }
  void InitMainReelStrips(int count) { mainReelStrips.assign(count, {}); }
  void InitFreeReelStrips(int count) { freeReelStrips.assign(count, {}); }
  void SetMainReelStrips(int index, std::vector<int> strip);
  void SetFreeReelStrips(int index, std::vector<int> strip);
  void UseMainReelStrips();
  void UseFreeReelStrips();
  void InitPayLines(int count);
  void SetPayLines(int index, std::vector<int> rows);
};

}  // namespace client::legacy
