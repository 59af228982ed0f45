#pragma once
// What the practice operator keeps of its players from run to run. In ./run, "balances" compares it
// with the client's.

namespace client::practice {

// Has the clock go on as far ahead of the real one as the last run has left it, also under virtual
// time. So nothing that a player owns begins in the future or ends early. To be called before
// anything asks for the time.
void KeepTimeBetweenRuns();

// Reads from the data folder what players owned when it was last saved: balances, safes and limits,
// levels, purchases, gifts, missions, bonuses, records and the older machines' open rounds. Saves
// it, and the clock with it, once a minute or wherever fast time stops, after each order of the
// store, and when this run ends. Without it every run begins with new accounts.
void KeepBalancesBetweenRuns();

// Where the client's balances differ from the operator's, in words; empty if they agree.
std::string BalanceDifferences();

}  // namespace client::practice
