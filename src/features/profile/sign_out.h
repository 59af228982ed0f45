#pragma once

namespace client {

// Ends what goes on for the account: its login, its connection and what waits to be shown. The next
// one asks for the second password.
void EndSession();

// What every sign-out begins with. A failure is logged: the way out must not hang on it. Unless the
// next sign-in is to use the same provider account, the phone forgets who was signed in to them.
Routine SignOutOfPlatform(bool ofProviders = true);

}  // namespace client
