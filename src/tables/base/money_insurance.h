#pragma once
// The insurance of a currency, as the tables take notice of it.

namespace Kavrin::Lobby {
struct MoneyInsurance_Ntf;
}

namespace client {

class ProcScript;

// Whether the notice names the balance of chips, or else of FyxCoins. The account has it already.
bool TellsBalance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice, bool ofChips);

// For a player who leaves: deletes the steps of his table but those that settle his account, which
// take no time.
void DeleteStepsOfTable(ProcScript& steps);

}  // namespace client
