/*
 * Takes a machine's name from the localized texts, or from the server's list if the current
 * language has none.
 */
#include "features/events/slot_name.h"

#include "app/screen.h"
#include "engine/content/localization.h"
#include "slots/host/slot_game_datas.h"

namespace client {

std::string GetSlotName(std::string_view gameID) {
  std::string key = "TEXT_SLOT_NAME_" + std::string(gameID);
  // An id that isn't a number is looked up as 0.
  auto listed = Managers::Data().SlotGame().GetSlotGameData(text::Parse<int>(gameID).value_or(0));
  if (listed && Localization::Current().Translate(key).empty()) return listed->SlotName;
  return LocalizeWapper::GetString(key);
}

}  // namespace client
