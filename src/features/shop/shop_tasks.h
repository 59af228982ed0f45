#pragma once
// Buying goods: in a store for real money, or from the lobby server for a game currency. The player
// state changes only after a successful answer. Start a purchase with Forget, not from a component:
// it must run to its end even if its screen closes.
#include "features/shop/shop_helper.h"
#include "protocol/irux_msg.h"

namespace Kavrin {
struct BillingVerifyInfo;
struct BillingVerifyPurchase;
namespace Lobby {
struct BuyItem_Ans;
struct VerifyTransactions_Ans;
}  // namespace Lobby
}  // namespace Kavrin

namespace vyrex {
struct IAPResult;
struct KobAlItemData;
}  // namespace vyrex

namespace client::ShopTasks {

using Bought = Msg<Kavrin::Lobby::BuyItem_Ans>;
using Verified = Msg<Kavrin::Lobby::VerifyTransactions_Ans>;

// Whether the purchase went through; a refusal has been shown. The reward index is the number of
// the chosen coupon, or a mission pass's index, or 0.
Task<bool> PurchaseAsync(ShopGoods goods, int64_t rewardIdx, ShopCancellation cts = {});
// For a game currency and without a reward index; none after a refusal, which has been shown.
Task<Bought> PurchaseItemAsync(ShopGoods goods);

// The two flows themselves. They throw their refusals (shop_exception_handler.h), and return none
// if the player cancelled or has been told already.
Task<Verified> PurchaseInAppItemAsync(ShopGoods goods, int64_t rewardIdx);
Task<Bought> PurchaseItemAsync(ShopGoods goods, int64_t rewardIdx);

// Both throw VerifyTransactionsAnsException where the lobby server refuses.
Task<Verified> VerifyTransctionsAsync(Kavrin::BillingVerifyInfo data, int64_t rewardIdx);
// Has the lobby server credit purchases that were paid but never verified.
Task<Verified> RemainTransactionAsync(std::vector<vyrex::KobAlItemData> transactions,
                                      int64_t rewardIdx = 0);
// Does so with all that the platform lists, each with the reward index that was chosen in this run.
// Never fails: what is left waits for the next replay.
Routine ReplayPurchases();
void SendBillingLocationLog(const vyrex::IAPResult& result,
                            const Kavrin::BillingVerifyPurchase& purchase);

// Throws CancelledError if another message takes the question's place.
Task<bool> OpenPurchaseConfirmPopup(const Kavrin::ShopDisplay& goods);
Task<bool> OpenPurchaseCompletePopup(const Kavrin::ShopDisplay& goods);
Task<bool> OpenPurchaseErrorPopup(std::string errorCode);
Task<bool> ConfirmToProceedIfGuestAccount();

// Tells the server that the player has seen those offers.
Routine CheckedUserShopInfoPopup(std::vector<int> goodsIDs, CancellationSource cts);

}  // namespace client::ShopTasks
