#pragma once
#include "platform_sdk/auth_types.h"

namespace client {

// Ends what goes on for the account: its login, its connection and what waits to be shown. The next
// one asks for the second password.
void EndSession();

// What every sign-out begins with. A failure is logged: the way out must not hang on it. The phone
// forgets who was signed in to the providers, but for one that the next sign-in is to use.
Routine SignOutOfPlatform(vyrex::AuthPlatform toKeep = vyrex::AuthPlatform::None);
Routine SignOutToLoginScene();
void AskToSignOut();  // and does so if the player agrees

}  // namespace client
