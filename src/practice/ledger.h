#pragma once
// What the practice operator keeps of its players from run to run. In ./run, "balances" compares it
// with the client's.

namespace client::practice {

// Has the clock go on as far ahead of the real one as the last run has left it, also under virtual
// time. So nothing that a player owns begins in the future or ends early. To be called before
// anything asks for the time.
void KeepTimeBetweenRuns();

// Reads from the data folder what players owned at the end of the last run: balances, safes and
// limits, levels, purchases, gifts, missions, bonuses and records. Saves it when this one ends.
// Without it every run begins with new accounts.
void KeepBalancesBetweenRuns();

// Where the client's balances differ from the operator's, in words; empty if they agree.
std::string BalanceDifferences();

}  // namespace client::practice
