#pragma once
// The client's log: lines with the local time and a tag. No token, password or receipt goes here.

namespace client::DebugLog {

void KELog(std::string_view text);
void KELogProc(std::string_view text);
void KELogError(std::string_view text);
void KELogResources(std::string_view text);

// What the connections send and receive. Only while the in-app log viewer exists: callers build the
// text of a dump only if IsDumping.
bool IsDumping();
void KESendLog(std::string_view dump, std::string_view messageName, bool bLobby);
void KERecvLog(std::string_view dump, std::string_view messageName, bool bLobby);

// A telemetry event. Without a value it carries the player's id.
void SendApplicationInsightLog(std::string_view name, std::string_view value = {});

}  // namespace client::DebugLog
