/*
 * Gathers log lines in a queue that maxMessageCount can bound and shows them as text with actions
 * to page, clear and fold them. The app's log and direct callers both enter through HandleLog;
 * Labels turns the queue into coloured rows, and Describe picks those that fit windowRect.
 * ToggleHide computes that rectangle, so OnStarted calls it once for a first value.
 */
#include "zqlibs/consoles/debug_console.h"

#include "engine/core/screen.h"
#include "engine/ui/description.h"

namespace client::zq {

FIELDS(zqDebugConsole, windowTitle, windowID, windowMarginH, windowMarginV, maxMessageCount,
       useSetActive, collapse, autoScroll)

namespace {

constexpr float kButtonRowHeight = 30, kLabelHeight = 20;

struct LiveDebugConsole {
  Ref<zqDebugConsole> unique;
};

}  // namespace

void zqDebugConsole::OnCreated() {
  Ref<zqDebugConsole>& unique = RunState<LiveDebugConsole>().unique;
  // A second console takes its whole object down and returns before it can claim the slot.
  if (unique) return object->Destroy();
  unique = this;
  object->KeepOnLoad();
}

void zqDebugConsole::OnEnabled() {
  App::Current().OnLog.AddUntilDisabled(this, [this](LogLevel level, const std::string& line) {
    // Lines from the app's log bring no stack trace, so green rows come only from other callers.
    HandleLog(line, {},
              level == LogLevel::Error     ? LogType::Error
              : level == LogLevel::Warning ? LogType::Warning
                                           : LogType::Log);
  });
}

void zqDebugConsole::OnStarted() {
  // ToggleHide flips this to false, so the console starts open.
  hide = true;
  ToggleHide();
  object->SetActive(useSetActive);
}

void zqDebugConsole::HandleLog(std::string message, std::string stackTrace, LogType type) {
  if (maxMessageCount > 0 && std::ssize(messageQueue) > maxMessageCount) messageQueue.pop_front();
  messageQueue.push_back({std::move(message), std::move(stackTrace), type});
}

void zqDebugConsole::ToggleHide() {
  hide = !hide;
  const Vec2 margin{static_cast<float>(windowMarginH), static_cast<float>(windowMarginV)};
  // A 1280 by 720 screen with the default margins leaves 1240 by 660; hiding cuts only the height,
  // to 30.
  const Vec2 size = Screen::Current().Size() - margin * 2;
  windowRect = {margin.x, margin.y, size.x, hide ? kButtonRowHeight : size.y};
}

std::vector<ConsoleLabel> zqDebugConsole::Labels() const {
  using namespace ConsoleColors;
  std::vector<ConsoleLabel> labels;
  const std::string* last = nullptr;
  for (const auto& [message, stackTrace, type] : messageQueue) {
    // Only neighbours with equal text fold, whatever their type or trace: a, a, b, a gives a, b,
    // a.
    if (collapse && last && *last == message) continue;
    last = &message;
    const bool isError = type == LogType::Error || type == LogType::Exception;
    labels.push_back({message, isError ? red : type == LogType::Warning ? yellow : white});
    if (isError && !stackTrace.empty()) labels.push_back({stackTrace, green});
  }
  return labels;
}

void zqDebugConsole::Describe(Description& out) {
  out.Line(windowTitle);
  if (!hide) {
    const std::vector<ConsoleLabel> labels = Labels();
    // A height of 660 gives (660 - 30) / 20 = 31.5, cut to 31 rows. The minimum of 1 keeps a page
    // from being empty when the height leaves no room.
    const auto page =
        static_cast<size_t>(std::max(1.f, (windowRect.height - kButtonRowHeight) / kLabelHeight));
    // Taking off the smaller number keeps this unsigned subtraction from wrapping: 100 rows give
    // 69, 10 rows give 0.
    const size_t lastPage = labels.size() - std::min(page, labels.size());
    const size_t first = autoScroll ? lastPage : std::min(scrollPos, lastPage);
    for (size_t i = first; i < std::min(first + page, labels.size()); ++i) out.Line(labels[i].text);
    if (!autoScroll) {
      out.Action("Earlier", [=, this] { scrollPos = first - std::min(first, page); }, first > 0);
      // This may pass lastPage; the next Describe brings it back into range.
      out.Action("Later", [=, this] { scrollPos = first + page; }, first < lastPage);
    }
  }
  out.Action("Clear", [this] { messageQueue.clear(); });
  out.Action("Hide", [this] { ToggleHide(); });
  out.Action("Collapse", [this] { collapse = !collapse; });
  out.Action("AutoScroll", [this] { autoScroll = !autoScroll; });
}

}  // namespace client::zq
