#pragma once

#include "features/profile/settings/settings_widgets.h"
#include "features/profile/tabbed_popup.h"

namespace client {

class SettingsListViewItem;

// The settings. Their pages change the options at once; the server gets them when the popup closes.
class PopupSettings : public TabbedPopup {
  COMPONENT(PopupSettings, TabbedPopup)
 public:
  static constexpr char PopupName[] = "PopupSettings";
  enum class CategoryType : int { None = -1, Basic, Auth, Notification, BetButtons, CardDeck };

  static void Open(CategoryType);  // always on the first tab
  void SetCatetoryType(CategoryType type) { AskForTab(static_cast<int>(type)); }
  void OnClickClose() override;
};

// Sound, the hidden card and privacy.
class BasicSettingsView : public ASettingsView {
  COMPONENT(BasicSettingsView, ASettingsView)
 public:
  enum class Type : int { Bgm, Sfx, Voice, HiddenCard, Privacy };

  std::vector<Ref<SettingsListViewItem>> _items;  // by type; none where there is no row

 protected:
  void OnStarted() override;
};

// The player's consents to invitations, push and text messages.
class NotificationSettingsView : public ASettingsView {
  COMPONENT(NotificationSettingsView, ASettingsView)
 public:
  enum class Type : int { GamePush, Push, NightPush, SMS };

  std::vector<Ref<SettingsListViewItem>> _items;  // by type; none where there is no row

 protected:
  void OnStarted() override;

 private:
  Ref<SettingsListViewItem> Row(Type type) const;
  void ShowNightPush();
};

}  // namespace client
