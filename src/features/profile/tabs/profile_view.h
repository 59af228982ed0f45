#pragma once

#include "app/base/log.h"
#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "net/network_helper.h"
#include "platform_sdk/auth_results.h"
#include "protocol/irux_msg.h"

namespace client {

// A tab of the profile.
class AProfileView : public Component {
  COMPONENT(AProfileView, Component)
 public:
  // Cancelled when the tab is hidden.
  const CancellationSource& DisableCancellation() const { return _disableCancellation; }

 protected:
  void OnEnabled() override { _disableCancellation = {}; }
  void OnDisabled() override { _disableCancellation.Cancel(); }

  // Asks for the tab's data and shows it. A failure or a refusal is only logged, under the tab's
  // name.
  template <class Request>
  Routine Load(std::string tab, std::function<void(Msg<typename Request::Answer>)> show) {
    CancellationToken token = _disableCancellation.Token();
    try {
      auto answer = co_await WithToken(NetworkHelper::SendToLobbyServer(Request()), token);
      token.ThrowIfCancelled();
      if (answer->errorCode == 0)
        show(answer);
      else
        DebugLog::KELog(Format("{0}::OnEnable - refused: {1}", tab, answer->errorCode));
    } catch (const std::exception&) {
      DebugLog::KELog(tab + "::OnEnable - Exception");
    }
  }

 private:
  CancellationSource _disableCancellation;
};

// A short notice that slides in and fades out.
class PopupProfileMessageView : public Component {
  COMPONENT(PopupProfileMessageView, Component)
 public:
  Ref<CanvasGroup> _cachedCanvasGroup;
  Ref<SceneObject> _cachedRectTransform;

  void Show();
  void Hide();

 protected:
  void OnEnabled() override { Hide(); }
  void OnDisabled() override { Hide(); }

 private:
  void Place(float y);

  Sequence _sequence;
};

}  // namespace client
