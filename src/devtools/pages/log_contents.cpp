/*
 * Captures the app's log lines in a bounded history and shows those that pass the filters as rows,
 * with a detail view for a clicked one. HandleLog classifies each line and stores it in
 * totalLogList_. currentLogList_ holds pointers to the entries shown, so an entry's pointer has to
 * go before the entry does. A change of toggles or search text rebuilds the second list from the
 * first. Rows are filled by their index in the second list, and copying and saving use that list
 * too.
 */
#include "devtools/pages/log_contents.h"

#include "app/screen.h"
#include "devtools/pages/json_formatter.h"
#include "devtools/pages/log_secrets.h"
#include "devtools/panel/keys.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/toggle.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/foundation/file_io.h"

namespace slots::devtools {

FIELDS(LogContents, listView, itemReference, detailView, messageToggle, warningToggle, errorToggle,
       messageCountText, warningCountText, errorCountText, searchInputField, messagePopup,
       messagePopupText)
METHODS(LogContents, Clear, CopyToClipboard, WriteToFile, Search, UpdateFiltersAndLogList,
        ResetCount, HideMessagePopup)
FIELDS(LogContentsItem, text, button, contentSizeFitter)
METHODS(LogContentsItem, OnClickHandler)
FIELDS(LogContentsDetailView, text, scrollRect, originalTab, prettyTab)
METHODS(LogContentsDetailView, OnOriginalTabClicked, OnPrettyTabClicked, CopyToClipboard, Close)

namespace {

constexpr char kCopiedNotice[] = "Copied to clipboard.";

std::string GetCountText(int count) {
  constexpr int kMost = LogContents::MAX_COUNT_TEXT;
  // With a limit of 99, a count of 100 would read "+99".
  return count <= kMost ? std::to_string(count) : "+" + std::to_string(kMost);
}

std::string LocalTime(std::string_view form) {
  // The invariant culture keeps the format independent of the device's settings.
  return ToText(DateTime::Now(), form, InvariantCulture());
}

}  // namespace

// --- the page

void LogContents::OnCreated() {
  detailView->Close();
  // The filters have to be read before the subscription, because HandleLog sorts new lines by
  // them.
  UpdateFilters();
  App::Current().OnLog.Add(
      this, [this](LogLevel level, const std::string& line) { HandleLog(line, "", level); });
}

void LogContents::Initialize() { listView->SetItemProvider({this, GetIdentity()}); }

void LogContents::SetActive(bool isOn) {
  Base::SetActive(isOn);
  // Until the page is initialized, the list view is left alone.
  if (!IsInitialize) return;
  if (!IsOn) {
    detailView->Close();
    // Given back here, since OnFrame returns early while the page is off and would not reset it.
    ignoreShortcut() = false;
    return;
  }
  UpdateFilters();
  HideMessagePopup();
  // Lines captured while the page was off went into currentLogList_ without a refresh of the list
  // view.
  listView->ResetAllItems();
  ShowLastRow();
}

void LogContents::OnFrame() {
  if (!IsOn) return;
  // Keeps typing in the search field from setting off shortcuts.
  ignoreShortcut() = searchInputField->IsFocused();
  // When the last row is out of view, the reader has scrolled back and new lines must not pull the
  // list down. An empty list is never locked.
  isScrollLock_ = GetItemsCount() > 0 && !listView->IsItemActive(GetItemsCount() - 1);
  if (WentDown('A')) LogWarning("Warning!!!");
  if (WentDown('S')) LogError("Error!!!");
  if (WentDown('D')) LogInfo("Hello World!!!");
}

// --- capturing

void LogContents::HandleLog(std::string_view logString, std::string_view stackTrace,
                            LogLevel type) {
  static const text::Pattern kJsonObject(R"(\{(?:[{}\pL\pN":,-_ ]|\*{3})*\})");  // or a mask
  // Room is made before the new line is added, so the history never exceeds its limit.
  if (std::ssize(totalLogList_) >= MAX_LOG_COUNT) DropOldest();

  // Filtered on the way in, so that the rows, the copied text and the file all draw on the
  // filtered text.
  Log& log = totalLogList_.emplace_back(Log{.time = "[" + LocalTime("HH:mm:ss") + "] ",
                                            .message = WithoutSecrets(logString),
                                            .detail = WithoutSecrets(stackTrace)});
  // The level takes precedence over the content: an error that contains JSON stays an error and
  // keeps the stack trace as its detail. For other lines the detail is just the object found, so
  // that answer {"a":1} yields {"a":1}.
  if (type == LogLevel::Error) {
    log.status = LogStatus::Error;
  } else if (type == LogLevel::Warning) {
    log.status = LogStatus::warning;
  } else if (auto json = kJsonObject.Find(log.message)) {
    log.status = LogStatus::Json;
    log.detail = json->text;
  }
  ++counts_[log.status];
  UpdateCountTexts();
  if (IsValidLogWithFilters(log)) currentLogList_.push_back(&log);
  if (IsOn && !isScrollLock_) ShowLastRow();
}

void LogContents::DropOldest() {
  int& count = counts_[totalLogList_.front().status];
  count = std::max(count - 1, 0);
  // Both lists keep the order of arrival, so the oldest line, if shown at all, is the first one
  // shown. The pointers are compared while that line still exists.
  bool wasShown = !currentLogList_.empty() && currentLogList_.front() == &totalLogList_.front();
  if (wasShown) currentLogList_.pop_front();
  totalLogList_.pop_front();
  // Otherwise the list view may hold a row too many until its next refresh, which OnItemEnable
  // allows for.
  if (wasShown && IsOn && !isScrollLock_) listView->RemoveItemInfo(0);
}

void LogContents::UpdateCountTexts() {
  messageCountText->text = GetCountText(counts_.message);
  warningCountText->text = GetCountText(counts_.warning);
  errorCountText->text = GetCountText(counts_.error);
}

void LogContents::Clear() {
  // The pointers go before the entries that they refer to.
  currentLogList_.clear();
  totalLogList_.clear();
  listView->ResetAllItems();
  ResetCount();
  UpdateCountTexts();
}

// --- filters

bool LogContents::IsValidLogWithFilters(const Log& log) {
  // The search text is stored in lower case, so lowering the message makes the match ignore case.
  // Lines with an empty message pass any search, and the status filter applies in either case.
  if (IsSearchMode() && !log.message.empty() &&
      text::ToLower(log.message).find(currentSearchText_) == std::string::npos)
    return false;
  return filters_[log.status];
}

void LogContents::Search(std::string_view searchText) {
  std::string lowered = text::ToLower(searchText);
  // Compared after lowering, so a change of case alone does not rebuild the list.
  if (lowered == currentSearchText_) return;
  currentSearchText_ = std::move(lowered);
  UpdateLogListWithFilters();
}

void LogContents::UpdateFilters() {
  // Assigned by position: the order has to match the fields of filters_.
  filters_ = {messageToggle->IsOn(), warningToggle->IsOn(), errorToggle->IsOn()};
  UpdateCountTexts();
}

void LogContents::UpdateFiltersAndLogList() {
  UpdateFilters();
  UpdateLogListWithFilters();
}

void LogContents::UpdateLogListWithFilters() {
  currentLogList_.clear();
  // Keeping the order of totalLogList_ matters, because DropOldest compares only the first
  // entries.
  for (const Log& log : totalLogList_)
    if (IsValidLogWithFilters(log)) currentLogList_.push_back(&log);
  listView->ResetAllItems();
  ShowLastRow();
}

// --- rows

void LogContents::ShowLastRow() {
  // The list view has to take in new lines before it can go to the last of them.
  listView->ForceUpdate();
  listView->GoToLast();
  isScrollLock_ = false;
}

Ref<SceneObject> LogContents::CreateItem() { return Instantiate(itemReference)->object; }

InitializationItemInfo LogContents::OnItemInitialize(int, Ref<SceneObject> item) {
  // The layout is settled first, because the item info is made from the object.
  RebuildLayout(*item);
  return InitializationItemInfo(*item);
}

void LogContents::OnItemEnable(int index, Ref<SceneObject> item) {
  if (index >= GetItemsCount()) return;  // the list is not updated for a dropped line yet
  const Log& log = *currentLogList_[index];
  Ref<LogContentsItem> row = item->GetComponent<LogContentsItem>();
  // Every part of the row is set anew, so nothing remains from a line that it showed before.
  row->SetStatus(log.status);
  row->SetMessage(log.time + " : " + log.message);
  row->detail = log.detail;
  row->onClick = std::bind_front(&LogContents::OnLogItemClickHandler, this);
}

void LogContents::OnLogItemClickHandler(LogStatus status, const std::string& detail) {
  detailView->object->SetActive(true);
  detailView->Draw(status, detail, std::bind_front(&LogContents::ShowMessagePopup, this));
}

// --- copying and saving

std::string LogContents::ShownText() const {
  std::string all;
  // Takes only the lines that pass the filters. The time already ends with a blank, so none is
  // added.
  for (const Log* log : currentLogList_) all += log->time + log->message + "\n";
  return all;
}

void LogContents::CopyToClipboard() {
  LudraExtensions::CopyToClipboard(ShownText());
  ShowMessagePopup(kCopiedNotice);
}

void LogContents::WriteToFile() {
  std::string fileName = "log_" + LocalTime("yyMMddHHmm") + ".txt";
  FileIO::WriteStringToFile(ShownText(), fileName);
  ShowMessagePopup("Wrote logs to a file named " + fileName + ".");
}

void LogContents::ShowMessagePopup(std::string message) {
  // Without this, the timer of an earlier message would hide the new one too soon.
  CancelInvoke("HideMessagePopup");
  messagePopupText->text = std::move(message);
  messagePopup->SetActive(true);
  Invoke("HideMessagePopup", 1.5);
}

void LogContents::HideMessagePopup() {
  // A call that does not come from the timer has to stop it as well.
  CancelInvoke("HideMessagePopup");
  messagePopup->SetActive(false);
}

// --- a row

void LogContentsItem::SetStatus(LogStatus status) {
  // Indexed by the status, so the colours must follow the order of LogStatus.
  constexpr Color kColors[] = {COLOR_NORMAL, COLOR_ERROR, COLOR_WARNING, COLOR_JSON};
  status_ = status;
  text->color = kColors[static_cast<size_t>(status)];
}

void LogContentsItem::SetMessage(std::string message) {
  text->text = std::move(message);
  // The width comes first, as the layout is rebuilt for it.
  FitWidth();
  RebuildLayout(*contentSizeFitter->object);
}

void LogContentsItem::OnClickHandler() {
  // Rows without a detail ignore the click.
  if (!detail.empty() && onClick) onClick(status_, detail);
}

void LogContentsItem::Describe(Description& out) { out.Label(button, text->text); }

void LogContentsItem::FitWidth() {
  // The anchors span the middle 96 percent of the parent's width, so a parent of 1000 gives 960.
  // The height is kept.
  object->SetAnchors({0.02f, 0.5f}, {0.98f, 0.5f});
  object->SetSizeDelta({0, object->SizeDelta().y});
}

// --- the detail view

void LogContentsDetailView::Draw(LogContents::LogStatus status, std::string message,
                                 std::function<void(std::string)> onDispatchMessage) {
  onDispatchMessage_ = std::move(onDispatchMessage);
  // The chosen JSON tab is not reset, so the next JSON line opens in the same one.
  currentMode_ = status == LogContents::LogStatus::Json ? Mode::Json : Mode::Normal;
  currentMessage_ = std::move(message);
  Refresh();
}

void LogContentsDetailView::SelectTab(Tab tab) {
  // The tab is remembered only in JSON mode, and choosing the current one again does nothing.
  if (currentMode_ == Mode::Json && std::exchange(currentJsonTab_, tab) != tab) Refresh();
}

void LogContentsDetailView::Refresh() {
  bool isPretty = currentMode_ == Mode::Json && currentJsonTab_ == Tab::Pretty;
  prettyTab->object->SetActive(currentMode_ == Mode::Json);
  prettyTab->SetIsOn(isPretty);
  originalTab->SetIsOn(!isPretty);
  // Set before the formatting is tried, so that the logged text remains if it throws.
  text->text = currentMessage_;
  if (!isPretty) return;
  try {
    text->text = JsonFormatter::ToPrettyPrint(currentMessage_, JsonFormatter::IndentType::Space, 4);
  } catch (const std::invalid_argument&) {
    // The text only looked like JSON: show it as it was logged.
  }
}

void LogContentsDetailView::CopyToClipboard() {
  // Copies what is on show, so the chosen tab decides between the laid out and the logged form.
  LudraExtensions::CopyToClipboard(text->text);
  if (onDispatchMessage_) onDispatchMessage_(kCopiedNotice);
}

}  // namespace slots::devtools
