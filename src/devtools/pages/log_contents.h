#pragma once
#include "devtools/panel/developer_tools.h"
#include "slots/framework/ui/lists/recycler_list_view.h"

namespace slots {
class DisplayToggle;
}

namespace slots::devtools {

class LogContentsDetailView;
class LogContentsItem;

// The page that keeps the latest lines of the log, from the moment its object exists.
class LogContents : public DeveloperToolsContents, public IRecyclingItemProvider {
  COMPONENT(LogContents, DeveloperToolsContents)
 public:
  enum class LogStatus { Normal, Error, warning, Json };
  struct Log {
    std::string time;
    LogStatus status = LogStatus::Normal;
    std::string message;
    std::string detail;  // the JSON object in the message, or a stack trace

    bool HasDetail() const { return !detail.empty(); }
  };

  static constexpr int MAX_LOG_COUNT = 2000, MAX_COUNT_TEXT = 999;

  Ref<RecyclerListView> listView;
  Ref<LogContentsItem> itemReference;
  Ref<LogContentsDetailView> detailView;
  Ref<Toggle> messageToggle, warningToggle, errorToggle;
  Ref<Text> messageCountText, warningCountText, errorCountText;
  Ref<InputField> searchInputField;
  Ref<SceneObject> messagePopup;
  Ref<Text> messagePopupText;

  void SetActive(bool isOn) override;
  void Initialize() override;

  // Secrets are masked here, so that neither the screen nor a file nor the clipboard gets them.
  void HandleLog(std::string_view logString, std::string_view stackTrace, LogLevel type);

  void Clear();
  void CopyToClipboard();
  void WriteToFile();
  void Search(std::string_view searchText);
  void UpdateFiltersAndLogList();
  void ResetCount() { counts_ = {}; }
  bool IsSearchMode() const { return !currentSearchText_.empty(); }

  void OnLogItemClickHandler(LogStatus status, const std::string& detail);
  void ShowMessagePopup(std::string message);
  void HideMessagePopup();

  int GetItemsCount() override { return static_cast<int>(currentLogList_.size()); }
  Ref<SceneObject> CreateItem() override;
  void RemoveItem(int) override {}
  InitializationItemInfo OnItemInitialize(int index, Ref<SceneObject> item) override;
  void OnItemEnable(int index, Ref<SceneObject> item) override;
  void OnItemDisable(int, Ref<SceneObject>) override {}

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  // One value for each of the three toggles.
  template <class T>
  struct ByKind {
    T message{}, warning{}, error{};

    T& operator[](LogStatus status) {
      return status == LogStatus::Error ? error : status == LogStatus::warning ? warning : message;
    }
  };

  void DropOldest();
  bool IsValidLogWithFilters(const Log& log);
  void UpdateFilters();
  void UpdateLogListWithFilters();
  void UpdateCountTexts();
  void ShowLastRow();
  std::string ShownText() const;

  std::deque<Log> totalLogList_;
  std::deque<const Log*> currentLogList_;  // those that pass the filters and the search
  std::string currentSearchText_;          // in lower case
  ByKind<bool> filters_;
  ByKind<int> counts_;
  bool isScrollLock_ = false;  // the last row is out of view: new lines don't move the list
};

// One row of the log.
class LogContentsItem : public Component, public Describable {
  COMPONENT(LogContentsItem, Component)
 public:
  using LogStatus = LogContents::LogStatus;

  static constexpr Color COLOR_ERROR{1, 0, 0, 1}, COLOR_WARNING{1, 0.92156863f, 0.015686275f, 1};
  static constexpr Color COLOR_NORMAL{1, 1, 1, 1}, COLOR_JSON{0, 1, 1, 1};

  std::function<void(LogStatus, const std::string& detail)> onClick;
  Ref<Text> text;
  Ref<Button> button;
  Ref<ContentSizeFitter> contentSizeFitter;
  std::string detail;

  void SetStatus(LogStatus status);
  void SetMessage(std::string message);  // the row's height follows it
  void OnClickHandler();

  void Describe(Description& out) override;

 protected:
  void OnEnabled() override { FitWidth(); }
  void OnFrame() override { FitWidth(); }

 private:
  void FitWidth();

  LogStatus status_ = LogStatus::Normal;
};

// Shows the detail of a row; JSON as it was logged, or laid out.
class LogContentsDetailView : public Component {
  COMPONENT(LogContentsDetailView, Component)
 public:
  enum class Mode { Normal, Json };
  enum class Tab { Original, Pretty };

  Ref<Text> text;
  Ref<ScrollRect> scrollRect;
  Ref<DisplayToggle> originalTab, prettyTab;

  void Draw(LogContents::LogStatus status, std::string message,
            std::function<void(std::string)> onDispatchMessage);
  void OnOriginalTabClicked() { SelectTab(Tab::Original); }
  void OnPrettyTabClicked() { SelectTab(Tab::Pretty); }
  void CopyToClipboard();
  void Close() { object->SetActive(false); }

 private:
  void SelectTab(Tab tab);
  void Refresh();

  Mode currentMode_ = Mode::Normal;
  Tab currentJsonTab_ = Tab::Pretty;
  std::string currentMessage_;
  std::function<void(std::string)> onDispatchMessage_;
};

}  // namespace slots::devtools
