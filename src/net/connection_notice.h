#pragma once
// The message that a connection is lost or can't be had, or that a login has failed. Its button
// leads on without that connection, and so would end a new login, or the game to which that has led
// back: each login closes it.

namespace client {

class Loading;

void ShowConnectionNotice(std::string text, std::function<void()> onConfirm, int errorCode = 0);
void CloseConnectionNotice();

// Tells the player that a service is busy that he can't go on without, for as long as it is:
//
//   OutageNotice outage;
//   while ((answer = co_await Http::Send(request)).IsBusy()) co_await outage.Show();
//
// His OK asks again. Until the next notice, or the end of this object, the screen shows that it is
// busy, and takes no touches. A second button with the text `otherWay` makes the answer false.
class OutageNotice {
 public:
  OutageNotice() = default;
  OutageNotice(const OutageNotice&) = delete;
  ~OutageNotice();
  Task<bool> Show(std::string otherWay = {});

 private:
  Ref<Loading> indicator_;
  bool wasBusy_ = false;  // a new login in the lobby, which shows it until its end
};

}  // namespace client
