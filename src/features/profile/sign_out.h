#pragma once

namespace client {

// What every sign-out begins with. A failure is logged: the way out must not hang on it.
Routine SignOutOfPlatform();

}  // namespace client
