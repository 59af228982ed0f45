#pragma once
// Reads the records in the slot server's answers. What can't be read gives none, and a line to the
// logger.

#include "app/base/held.h"
#include "slots/legacy/records/game_init.h"
#include "slots/legacy/records/game_start.h"

namespace client::legacy::SlotGameParser {

// Without a logger, logging costs nothing.
std::function<void(std::string_view)>& Logger();
void Log(std::string_view message);

Held<SlotInfoGameInit> ParseGameInitFromBase64(std::string_view text, int gameID);
Held<SlotInfoGameInit> ParseGameInitFromByteArray(ByteSpan data, int gameID);
Held<SlotInfoGameInit>& GameInitInfo();  // the last one read; none if that failed

Held<SlotInfoGameStart> ParseGameStartFromBase64(std::string_view text, int payLineCount = 0);
Held<SlotInfoGameStart> ParseGameStartFromByteArray(ByteSpan data, int payLineCount = 0);
void ShowStartInfoData(const SlotInfoGameStart& info);

// A table as bytes, and back. Errors are logged and thrown on.
Bytes Serialize(const engine::Json& table);
engine::Json Deserialize(ByteSpan bytes);

}  // namespace client::legacy::SlotGameParser
