#pragma once
// The insurance of a currency, as the casino tables take notice of it.

namespace Kavrin::Lobby {
struct MoneyInsurance_Ntf;
}

namespace client {

// Gives the account the balance that the notice names. True if that was the balance of chips.
bool ApplyMoneyInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice);

}  // namespace client
