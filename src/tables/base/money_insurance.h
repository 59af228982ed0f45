#pragma once
// The insurance of a currency, as the tables take notice of it.

namespace Kavrin::Lobby {
struct MoneyInsurance_Ntf;
}

namespace client {

class ProcScript;

// Gives the account the balance that the notice names. True if that was the balance of chips.
bool ApplyMoneyInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice);

// For a player who leaves: deletes the steps of his table but those that settle his account, which
// take no time.
void DeleteStepsOfTable(ProcScript& steps);

}  // namespace client
