#pragma once
// The player's membership, as the shop's screens ask about it.
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace Kavrin {
struct ShopDisplay;
struct UserPeriodicItem;
}  // namespace Kavrin

namespace client::Membership {

bool IsRunning(Kavrin::MEMBERS_GRADE grade);
bool IsEarlierGradeRunning();   // gold or diamond, which are no longer sold
bool IsAvailableForPurchase();  // no premium, gold or diamond membership runs
void ExplainNotAvailable();     // a message that names the running grade
const Kavrin::UserPeriodicItem* OwnedItem(const Kavrin::ShopDisplay& goods);  // null: none
std::string DaysText(const Kavrin::ShopDisplay& goods);

}  // namespace client::Membership
