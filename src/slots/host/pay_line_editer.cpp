/*
 * Finds the guide points of the paylines by name and shows them on the first LockEditMode call,
 * then hides them on later ones; editModeLock tells the two apart.
 */
#include "slots/host/pay_line_editer.h"

#include "engine/text/format.h"

namespace client {

FIELDS(CreateAssetForPayLine)
FIELDS(PayLineEditer, editModeLock, payLinePoint)
METHODS(PayLineEditer, LockEditMode)

void PayLineEditer::OnStarted() { LockEditMode(); }

void PayLineEditer::LockEditMode() {
  if (std::exchange(editModeLock, true)) {
    SetActiveLine(false);
    return;
  }
  EditPayLine();
  SetActiveLine(true);
}

void PayLineEditer::EditPayLine() {
  for (size_t i = 0; i < payLinePoint.size(); ++i) FindPayLinePoint(i);
  LogError("Please lock the editor mode.");
}

void PayLineEditer::FindPayLinePoint(size_t index) {
  // The names count from 1, so index 0 looks up PayLines/PayLine1.
  std::string path = Format("PayLines/PayLine{0}", index + 1);
  payLinePoint.at(index) = object->Find(path);
  LogInfo(object->name + "/" + path);
}

void PayLineEditer::SetActiveLine(bool active) {
  if (payLinePoint.empty()) return;
  // The first line's count serves for all lines: 6 children give Point1 to Point5, so the others
  // need the same points.
  size_t points = payLinePoint[0]->ChildCount();  // one of the children is the number label
  for (size_t i = 0; i < payLinePoint.size(); ++i) {
    for (size_t point = 1; point < points; ++point)
      payLinePoint[i]->Find(Format("Point{0}", point))->SetActive(active);
    payLinePoint[i]->Find(Format("Number{0}", i + 1))->SetActive(active);
  }
}

}  // namespace client
