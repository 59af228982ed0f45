/*
 * Changes the stack of places and logs the resulting path. Push checks before it drops anything,
 * so a refused place leaves the stack as it was.
 */
#include "app/navigation/locator.h"

#include "app/base/log.h"

namespace client {

FIELDS(Locator)

bool Locator::Push(Place location) {
  if (!location || !location->Validation(*this)) {
    DebugLog::KELogError("Locator : Invalid");
    throw std::runtime_error("Locator : Invalid - " + (location ? location->ToString() : "none"));
  }
  while (!locations.empty() && locations.back()->Depth() >= location->Depth()) locations.pop_back();
  // With 100, 200, 300 held, a new 200 has now dropped the upper two, leaving 100, 200.
  locations.push_back(std::move(location));
  Print();
  return true;
}

void Locator::Pop() {
  if (!locations.empty()) locations.pop_back();
  Print();
}

// The reference points into the vector: copy the pointer to keep it beyond the next change.
const Locator::Place& Locator::Last() const {
  if (locations.empty()) throw std::out_of_range("Locator : empty");
  return locations.back();
}

std::string Locator::ToString() const {
  std::string text = "Locator : ";
  for (const Place& place : locations) {
    if (&place != &locations.front()) text += " > ";
    text += place->ToString();
  }
  return text;
}
void Locator::Print() const { DebugLog::KELog(ToString()); }

}  // namespace client
