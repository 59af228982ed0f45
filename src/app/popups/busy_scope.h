#pragma once
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "net/network_helper.h"

namespace client {

// The blocker of the busy indicator. Both kinds keep touches from the screen.
enum class Blocker : bool { Clear, Dim };

// Shows the busy indicator until the end of the scope, also if a request fails or the routine is
// stopped. Of several at a time the last one hides it. Once something else has hidden it, those
// that are still under way neither keep up nor hide the next showing.
class BusyScope {
 public:
  explicit BusyScope(Blocker blocker = Blocker::Clear) : indicator_(&Managers::Indicator()) {
    indicator_->ShowLoading(true, blocker == Blocker::Dim, false, true);
    ++indicator_->scopes;
    showing_ = indicator_->fCheckTimeBegin;
  }
  BusyScope(const BusyScope&) = delete;
  ~BusyScope() {
    if (!indicator_ || indicator_->fCheckTimeBegin != showing_) return;
    if (--indicator_->scopes == 0 && indicator_->IsActive()) indicator_->ShowLoading(false);
  }

 private:
  Ref<Loading> indicator_;
  double showing_ = 0;  // when it began
};

// One request to the lobby server under the busy indicator.
template <class R>
Task<Msg<typename R::Answer>> AskLobby(R request, Blocker blocker = Blocker::Clear) {
  BusyScope busy(blocker);
  co_return co_await NetworkHelper::SendToLobbyServer(request);
}

}  // namespace client
