/*
 * Turns the friend and block picks made on a profile into server requests, and works out the kick
 * button's next step and two displays of the player's own data. RelationChoice keeps the received
 * relation beside two chosen states: the toggles change the chosen ones, Requests takes the
 * difference, and Send gives it to a coroutine. Send then counts the choice as received without
 * waiting for an answer, so a second Send with no toggle in between has nothing to send.
 */
#include "tables/popups/profile_choices.h"

#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "protocol/Kavrin/BanStatus.h"
#include "protocol/Kavrin/Lobby/Buddy_Add_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockAdd_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockDelete_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_Delete_Req.h"
#include "protocol/Kavrin/Lobby/ThirdAuthStatus_Ntf.h"

namespace client {

using Kavrin::Lobby::BuddyType;

namespace {

constexpr int kListIsFull = 33;

// The strings are taken by value so that they live in the coroutine while it waits. Removals pass
// no key, since taking a player off a list can't fill it; error codes other than the full list
// show nothing.
template <class Request>
Routine ChangeRelation(std::string playerId, std::string listFullKey = {}) {
  Request request;
  request.playerIdList = {playerId};
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode == kListIsFull && !listFullKey.empty())
    Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString(listFullKey));
}

Routine SendInTurn(std::vector<RelationChoice::Request> requests, std::string playerId,
                   std::string blockListFullKey, std::string buddyListFullKey) {
  using namespace Kavrin::Lobby;
  using enum RelationChoice::Request;
  try {
    // Each answer is awaited before the next request leaves. An error code in an answer doesn't
    // stop the loop, but an exception does, and the requests after it are dropped.
    for (RelationChoice::Request request : requests) switch (request) {
        case Block: co_await ChangeRelation<Buddy_BlockAdd_Req>(playerId, blockListFullKey); break;
        case Unblock: co_await ChangeRelation<Buddy_BlockDelete_Req>(playerId); break;
        case AddBuddy: co_await ChangeRelation<Buddy_Add_Req>(playerId, buddyListFullKey); break;
        case DeleteBuddy: co_await ChangeRelation<Buddy_Delete_Req>(playerId); break;
      }
  } catch (const std::exception& error) {  // a time-out or a lost connection shows nothing
    DebugLog::KELog(error.what());
  }
}

}  // namespace

// Both states are computed from received, so it has to stay declared before them in the struct:
// members are initialised in the order of declaration.
RelationChoice::RelationChoice(int buddyType)
    : received(static_cast<BuddyType>(buddyType)),
      addBuddyState(ReceivedBuddyState()),
      blockState(ReceivedBlockState()) {}

eBuddyState RelationChoice::ReceivedBuddyState() const {
  return received == BuddyType::BuddyType_Buddy ? eBuddyState::BUDDY : eBuddyState::NOT_BUDDY;
}

eBlockState RelationChoice::ReceivedBlockState() const {
  return received == BuddyType::BuddyType_Block ? eBlockState::BLOCKED : eBlockState::UNBLOCKED;
}

void RelationChoice::ToggleBlock() {
  if (!MayToggleBlock()) return;
  // Lifting a block brings back the received friend state. For a received friend who was
  // unfriended and then blocked, unblocking gives BUDDY and UNBLOCKED again, and Requests is
  // empty. This must come before the next line, which changes what IsBlocked says.
  if (IsBlocked()) addBuddyState = ReceivedBuddyState();
  blockState = IsBlocked() ? eBlockState::UNBLOCKED : eBlockState::BLOCKED;
}

void RelationChoice::ToggleBuddy() {
  if (MayToggleBuddy()) addBuddyState = IsBuddy() ? eBuddyState::NOT_BUDDY : eBuddyState::BUDDY;
}

// A received block that was lifted and followed by a friend pick gives Unblock, then AddBuddy. An
// unchanged choice gives an empty list.
std::vector<RelationChoice::Request> RelationChoice::Requests() const {
  std::vector<Request> requests;
  if (blockState != ReceivedBlockState()) {
    if (IsBlocked()) return {Request::Block};  // which ends a friendship too
    requests.push_back(Request::Unblock);
  }
  if (addBuddyState != ReceivedBuddyState())
    requests.push_back(IsBuddy() ? Request::AddBuddy : Request::DeleteBuddy);
  return requests;
}

void RelationChoice::Send(std::string playerId, std::string blockListFullKey,
                          std::string buddyListFullKey) {
  if (IsOwn()) return;
  // Requests compares with received, so it has to run before received is overwritten below.
  Forget(SendInTurn(Requests(), std::move(playerId), std::move(blockListFullKey),
                    std::move(buddyListFullKey)));
  received = IsBlocked() ? BuddyType::BuddyType_Block
             : IsBuddy() ? BuddyType::BuddyType_Buddy
                         : BuddyType::BuddyType_None;
}

// With grade 0, a missing status or no warnings gives Warn, and one warning in its own round gives
// AlreadyWarned. Any other case, such as one warning from an earlier round, goes on to the kick,
// which a reserved ban turns into CancelKick.
KickStep NextKickStep(int ownMembersGrade, const Kavrin::BanStatus* target) {
  if (ownMembersGrade == 0) {
    if (!target || target->banWarningCount == 0) return KickStep::Warn;
    if (target->banWarningCount == 1 && target->isWarningRound) return KickStep::AlreadyWarned;
  }
  return target && target->banReserve ? KickStep::CancelKick : KickStep::Kick;
}

std::string_view KickLabelKey(KickStep step, std::string_view kickKey, std::string_view warnKey) {
  if (step == KickStep::CancelKick) return "TEXT_POPUP_MINIPROFILE_FAMILY_INGAME_KICK_CANCEL";
  // Warn and AlreadyWarned share the warning label.
  return step == KickStep::Kick ? kickKey : warnKey;
}

void ShowOwnLevel(Text& level, Image& gauge) {
  const Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  bool isChips = LocatorHelper::IsPokerChip();
  auto current = static_cast<float>(isChips ? me.pokerChipCurExp : me.fyxCoinCurExp);
  auto most = static_cast<float>(isChips ? me.pokerChipMaxExp : me.fyxCoinMaxExp);
  level.text = Format("Lv.{0}", isChips ? me.pokerChipLevel : me.fyxCoinLevel);
  // A maximum of 0 gives an empty gauge instead of a division by zero. 150 of 200 fills 0.75, and
  // anything above the maximum stays at 1.
  gauge.fillAmount = most > 0 ? std::clamp(current / most, 0.f, 1.f) : 0;
}

void ShowThirdPassword(const Ref<SpriteSetter>& icon, bool isOwnProfile, bool isInRoom) {
  using enum Kavrin::THIRDAUTHSTATE;
  // Hidden first, so that each early return below leaves the icon off.
  SetShown(icon, false);
  const auto& info = MyInfo::Instance().ThirdPasswordInfo;
  if (!isOwnProfile || !icon || icon->Length() != 2 || !info ||
      info->thirdState == THIRDAUTHSTATE_DISABLE)
    return;
  // Index 0 needs both the USE state and a place in the room; every other case that gets here
  // takes index 1. That is why the setter must hold exactly two sprites.
  icon->Set(info->thirdState == THIRDAUTHSTATE_USE && isInRoom ? 0 : 1);
}

}  // namespace client
