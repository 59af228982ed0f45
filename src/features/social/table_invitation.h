#pragma once
// How a friend is invited to the player's card table: first a check of his connection, whose answer
// the table's panel awaits, and then the invitation.

namespace Kavrin {
enum class GAMEROOM_TYPE : int32_t;
}

namespace client {
struct Buddy_InfoExtention;
}

namespace client::TableInvitation {

// These show the busy indicator, which the panel hides with the answer. It may be the player's
// turn, so they keep him from his cards for moments only.
void AskWhoIsOnline(std::vector<std::string> pids, Kavrin::GAMEROOM_TYPE roomType);
void AskWhoIsOnline(std::vector<std::string> pids);  // for this table
// The same without a spinner, for one who is to be invited if the answer comes within so long.
void AskBeforeInviting(Buddy_InfoExtention& buddy, double seconds);

// With the answer.
std::vector<std::string> TakeAsked();  // empty: it has been taken already
bool InviteIfAsked(Buddy_InfoExtention& buddy);

}  // namespace client::TableInvitation
