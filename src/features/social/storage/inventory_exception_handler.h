#pragma once
// Tells the player why a gift could not be received or sent.

namespace client {

struct GiftRewardErrorException;
struct SendGiftErrorException;

namespace InventoryExceptionHandler {

void OnGiftRewardAnsErrorException(const GiftRewardErrorException& e);
void OnSendGiftErrorException(const SendGiftErrorException& e);
void OpenMembersPopup();  // the shop's membership tab, in front of everything

}  // namespace InventoryExceptionHandler
}  // namespace client
