/*
 * Switches the pay lines of a design by enabling renderers, draws a preview of them from point
 * models, and hands strips and rows to the reel manager. The controller first makes one empty slot
 * per model on creation; on start it collects the models by name and, if testing is on, builds a
 * hidden line renderer for each. The preview calls then only toggle what was built, so they do
 * nothing before SetPayLineAll has run.
 */
#include "slots/legacy/reels/pay_line.h"

#include "engine/content/assets.h"
#include "engine/text/text.h"
#include "engine/ui/renderer.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(PayLineModel, editModeLock, payLineModelNumber, lineColor, defaultLinePoint, editLineObject,
       numberObject, lineVector3)
FIELDS(Line, size, material)
FIELDS(PayLineController, editModeLock, payLines, line, payLineModel, payLineObjects, testPayLine)
FIELDS(PayLineManager, mainReelStrips, freeReelStrips, reelManager)

void PayLineModel::OnCreated() {
  // A list of the wrong length is replaced by empty slots, so the search below fills exactly
  // defaultLinePoint of them.
  if (std::ssize(editLineObject) != defaultLinePoint) {
    editLineObject.assign(defaultLinePoint, {});
    zqDebug::LogWarning("linePoint length is not defaultPoint");
  }
  // The lock makes the search by name run once; later calls keep the references already found.
  if (std::exchange(editModeLock, true)) return;
  constexpr int kPrefix = std::string_view("PayLine").size();
  // "PayLine12" leaves "12" after the seven letters of the prefix, so the number is 12 and
  // "Number12" is looked up; a rest that is no number gives 0.
  payLineModelNumber = text::Parse<int>(text::Substring(object->name, kPrefix)).value_or(0);
  numberObject = object->Find(Format("Number{0}", payLineModelNumber));
  for (size_t i = 0; i < editLineObject.size(); ++i)
    editLineObject[i] = object->Find(Format("Point{0}", i + 1));
}

// --- drawn lines --------------------------------------------------------------------------------

void PayLineController::OnCreated() { vectorLine.assign(payLineModel.size(), {}); }
void PayLineController::OnStarted() {
  AutoJoinPayLineScripts();
  if (testPayLine) SetPayLineAll();
}

void PayLineController::ShowPayLine(int lineNumber) {
  payLineObjects.at(lineNumber)->GetComponent<Renderer>()->SetEnabled(true);
}
void PayLineController::HidePayLine(int lineNumber) {
  payLineObjects.at(lineNumber)->GetComponent<Renderer>()->SetEnabled(false);
}
void PayLineController::ShowAllPayLine() {
  for (int i = 0; i < std::ssize(payLineObjects); ++i) ShowPayLine(i);
}
void PayLineController::HideAllPayLines() {
  // An empty first slot counts as a design without drawn lines.
  if (payLineObjects.empty() || !payLineObjects[0]) return;
  for (int i = 0; i < std::ssize(payLineObjects); ++i) HidePayLine(i);
}

// --- the preview --------------------------------------------------------------------------------

void PayLineController::AutoJoinPayLineScripts() {
  if (std::exchange(editModeLock, true)) return;
  for (size_t i = 0; i < payLineModel.size(); ++i) {
    // Objects count from 1 and slots from 0: PayLine1 goes to slot 0. A missing object leaves its
    // slot null, which SetPayLineAll skips.
    Ref<SceneObject> found = object->Find(Format("PayLines/PayLine{0}", i + 1));
    payLineModel[i] = found ? found->GetComponent<PayLineModel>() : nullptr;
  }
  zqDebug::LogWarning("AutoJoinPayLineScripts");
}

void PayLineController::SetPayLineAll() {
  for (size_t i = 0; i < payLineModel.size(); ++i) {
    if (!payLineModel[i]) continue;
    // Drawing again replaces the earlier line instead of leaving two on top of each other.
    if (vectorLine[i]) vectorLine[i]->object->Destroy();
    auto drawn =
        SceneObject::Create(Format("PayLine{0}", i), payLines)->AddComponent<LineRenderer>();
    drawn->positions = payLineModel[i]->lineVector3;
    // The points are relative to the line's object, so the preview moves with its parent.
    drawn->useWorldSpace = false;
    drawn->startColor = drawn->endColor = payLineModel[i]->lineColor;
    drawn->startWidth = drawn->endWidth = line.size;
    drawn->sharedMaterials = {line.material};
    drawn->object->SetActive(false);
    vectorLine[i] = drawn;
  }
}

void PayLineController::ShowPreview(size_t lineNumber, bool isShown) {
  // A slot without a drawn line is ignored, but a number outside the list throws.
  if (!vectorLine.at(lineNumber)) return;
  payLineModel[lineNumber]->numberObject->SetActive(isShown);
  vectorLine[lineNumber]->object->SetActive(isShown);
}
void PayLineController::TestShowPayLine(int lineNumber) { ShowPreview(lineNumber, true); }
void PayLineController::TestHidePayLine(int lineNumber) { ShowPreview(lineNumber, false); }
void PayLineController::TestShowAllPayLine() {
  for (size_t i = 0; i < vectorLine.size(); ++i) ShowPreview(i, true);
}
void PayLineController::TestHideAllPayLines() {
  for (size_t i = 0; i < vectorLine.size(); ++i) ShowPreview(i, false);
}

// --- PayLineManager -----------------------------------------------------------------------------

void PayLineManager::SetMainReelStrips(int index, std::vector<int> strip) {
  // The list must have been sized by InitMainReelStrips first, or at() throws.
  mainReelStrips.at(index) = std::move(strip);
}
void PayLineManager::SetFreeReelStrips(int index, std::vector<int> strip) {
  freeReelStrips.at(index) = std::move(strip);
}
void PayLineManager::UseMainReelStrips() { reelManager->SetReelStrips(mainReelStrips); }
void PayLineManager::UseFreeReelStrips() { reelManager->SetReelStrips(freeReelStrips); }
void PayLineManager::InitPayLines(int count) { reelManager->InitPayLines(count); }
void PayLineManager::SetPayLines(int index, std::vector<int> rows) {
  reelManager->SetPayLine(index, std::move(rows));
}

}  // namespace client::legacy
