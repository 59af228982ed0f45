#pragma once
// The practice operator's book of balances. In ./run, "balances" compares it with the client's.

namespace client::practice {

// Reads the balances and safes of the last run from the data folder, and saves them when this one
// ends. Without it every run begins with new accounts.
void KeepBalancesBetweenRuns();

// Where the client's balances differ from the operator's, in words; empty if they agree.
std::string BalanceDifferences();

}  // namespace client::practice
