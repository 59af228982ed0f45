#pragma once
// What the practice operator keeps of its players from run to run. In ./run, "balances" compares it
// with the client's.

namespace client::practice {

// Reads from the data folder what players owned at the end of the last run: balances, safes,
// levels, purchases, gifts and missions. Saves it when this one ends. Without it every run begins
// with new accounts.
void KeepBalancesBetweenRuns();

// Where the client's balances differ from the operator's, in words; empty if they agree.
std::string BalanceDifferences();

}  // namespace client::practice
