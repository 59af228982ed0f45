#pragma once

namespace client {

// What the server of a casino table answers to a player who wants to leave, to stand up, to change
// rooms or to make one.
enum RoomCode : int {
  kGranted = 0,
  kNoAnswer = 6,  // AskGame says so in the server's place
  kNotEnoughGold = 6051,
  kIdleTooLong = 6120,
  kCreateReserved = 50101,
  kLeaveReserved = 50102,
  kStandUpReserved = 50103,
  kMoveReserved = 50104,
  kInviteReserved = 50105,
  kLeftForInvitation = 50113,
  kRoomDeleted = 50114,
  kOutOfChips = 50115,
  kSentAway = 50201,
  kKicked = 50401,
};

// The player goes after the hand.
constexpr bool IsReserved(int code) { return code >= kCreateReserved && code <= kInviteReserved; }

// The player has to go, and the lobby tells him why.
constexpr bool IsForcedLeave(int code) {
  return code == kRoomDeleted || code == kOutOfChips || code == kSentAway || code == kKicked;
}

}  // namespace client
