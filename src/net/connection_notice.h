#pragma once
// The message that a connection is lost or can't be had, or that a login has failed. Its button
// leads on without that connection, and so would end a new login, or the game to which that has led
// back: each login closes it.

namespace client {

void ShowConnectionNotice(std::string text, std::function<void()> onConfirm, int errorCode = 0);
void CloseConnectionNotice();

}  // namespace client
