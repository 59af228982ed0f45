#pragma once

namespace client {

// A machine's name, by its id as rankings and missions write it. A machine that is newer than the
// client's texts goes by its name in the server's list.
std::string GetSlotName(std::string_view gameID);

}  // namespace client
