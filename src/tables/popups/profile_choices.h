#pragma once
// What the mini profiles of all card tables have in common.
#include "protocol/Kavrin/Lobby/BuddyType.h"

namespace Kavrin {
struct BanStatus;
}

namespace client {

class SpriteSetter;

enum class eBuddyState : int { BUDDY, NOT_BUDDY };
enum class eBlockState : int { BLOCKED, UNBLOCKED };

// The friend and block states chosen on a profile. They reach the server when the profile closes.
struct RelationChoice {
  enum class Request { Block, Unblock, AddBuddy, DeleteBuddy };

  explicit RelationChoice(int buddyType = 0);

  Kavrin::Lobby::BuddyType received;
  eBuddyState addBuddyState;
  eBlockState blockState;

  eBuddyState ReceivedBuddyState() const;
  eBlockState ReceivedBlockState() const;
  bool IsOwn() const { return received == Kavrin::Lobby::BuddyType::BuddyType_My; }
  bool IsBuddy() const { return addBuddyState == eBuddyState::BUDDY; }
  bool IsBlocked() const { return blockState == eBlockState::BLOCKED; }
  // A friend can't be blocked, and a blocked player can't become a friend.
  bool MayToggleBlock() const { return !IsOwn() && !IsBuddy(); }
  bool MayToggleBuddy() const { return !IsOwn() && !IsBlocked(); }
  void ToggleBlock();
  void ToggleBuddy();

  // What turns the received relation into the chosen one, in the order of sending.
  std::vector<Request> Requests() const;
  // Sends them one after another, also after the profile is gone; the chosen relation then counts
  // as the received one. The keys name the toasts for a list that has no room left.
  void Send(std::string playerId, std::string blockListFullKey, std::string buddyListFullKey);
};

// What the room owner's kick button does next. An owner without a membership has to warn first,
// and can't kick during the hand of the warning.
enum class KickStep { Kick, Warn, AlreadyWarned, CancelKick };
KickStep NextKickStep(int ownMembersGrade, const Kavrin::BanStatus* target);
std::string_view KickLabelKey(KickStep step, std::string_view kickKey, std::string_view warnKey);

// The player's level and experience on the side of the lobby where he plays.
void ShowOwnLevel(Text& level, Image& gauge);
// Whether the third password protects the player: only on his own profile, and if he has one.
void ShowThirdPassword(const Ref<SpriteSetter>& icon, bool isOwnProfile, bool isInRoom = true);

}  // namespace client
