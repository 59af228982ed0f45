#pragma once
// The message that a connection is lost or can't be had. Its button leads on without that
// connection, and so would end a new login, or the game to which that has led back.

namespace client {

void ShowConnectionNotice(std::string text, std::function<void()> onConfirm);
void CloseConnectionNotice();

}  // namespace client
