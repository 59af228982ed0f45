#pragma once
// A phone to practise on. Its store sells the payment service's products and keeps open
// transactions in the data folder; its web view shows a page as its address with the answers that
// the page can give. It also has ads and a connection to the chat. Its sheets are played like
// any screen:
//
//   practice::Phone::Current();     installs it
//   app.Press("Pay");               or "Decline the card", "Cancel the payment"
#include "engine/platform/fake.h"
#include "practice/platform/phone_sheet.h"

namespace client::practice {

class Phone {
 public:
  static Phone& Current() { return RunState<Phone>(); }
  Phone();

  platform::FakeStore& store;
  platform::FakeLibrary& library;
  // The permission notice, the terms and the news come unasked on the way to the lobby. Unless this
  // is set they are accepted at once, so that scripts and tests need not know of them.
  bool showsWelcomePages = false;

 private:
  void AskForPayment(const platform::StoreItem& item);
  void ShowPage(const platform::FakeLibrary::Page& page);

  Ref<PhoneSheet> page_;
};

}  // namespace client::practice
