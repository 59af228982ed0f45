#pragma once
// How a friend is invited to the player's card table: first a check of his connection, whose answer
// the table's panel awaits, and then the invitation.

namespace Kavrin {
enum class GAMEROOM_TYPE : int32_t;
}

namespace client::TableInvitation {

// These show the busy indicator, which the panel hides with the answer: only the latest question is
// kept. It may be the player's turn, so they keep him from his cards for moments only.
void AskWhoIsOnline(std::vector<std::string> pids, Kavrin::GAMEROOM_TYPE roomType);
void AskWhoIsOnline(std::vector<std::string> pids);  // for this table
// The same without a spinner.
void AskBeforeInviting(std::string pid);
std::vector<std::string> TakeAsked();  // empty: the answer has been taken already
void Invite(std::string_view pid);

}  // namespace client::TableInvitation
