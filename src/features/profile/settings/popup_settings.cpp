/*
 * Opens the settings popup and ties the rows of its sound, privacy and consent pages to the
 * player's options. A click on a row's switch first writes the option in the shared settings data,
 * then runs the row's own reaction, such as muting a mixer group. The consent rows go further:
 * they save the options, pass the consent to the push platform and confirm it with a toast. Night
 * push hangs on push, so its row is drawn from both options.
 */
#include "features/profile/settings/popup_settings.h"

#include "app/base/extensions.h"
#include "app/data/settings_datas.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/text/datetime.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "features/profile/settings/settings_widgets.h"
#include "platform_sdk/auth_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ClientOptionModel.h"

namespace client {

using namespace Kavrin;

FIELDS(PopupSettings)
FIELDS(BasicSettingsView, _items)
FIELDS(NotificationSettingsView, _items)

namespace {

ClientOptionModel& OwnOptions() { return Managers::Data().Settings().MyOption; }

Routine OpenSettings() {
  BusyScope busy;
  co_await OpenPopup<PopupSettings>(POPUP_DEPTH::STAGE_00, nullptr,
                                    [](PopupBase&) { Managers::Data().Settings().SaveExOption(); });
}

// With a single consent, second stays false and the last argument is the word for a rejection, so
// the text for such a toast must not show it.
void ToastConsent(std::string_view key, bool first, bool second = false) {
  auto result = [](bool isAgreed) {
    return LocalizeWapper::GetString(isAgreed ? "SETTINGS_UI_NOTIFICATION_AGREEMENT"
                                              : "SETTINGS_UI_NOTIFICATION_REJECT");
  };
  Dialogs::Toast(LocalizeWapper::Format(key, DateTime::Now().ToText("yyyy. MM. dd"), result(first),
                                        result(second)));
}

Routine WriteConsents(std::map<vyrex::TermsType, bool> consents) {
  // Without an initialized push service the platform update is skipped, but the callers still go
  // on to their toast.
  if (Managers::VyrexPush().IsInitialized())
    co_await Managers::VyrexPush().UpdateTermsInfo(std::move(consents));
}

// Both save the options at once: the next login writes the server's record of the consents to the
// platform.
Routine ChangeConsent(vyrex::TermsType type, bool isAgreed, std::string toastKey) {
  // BindOption has already stored the new value, so this save includes it.
  Managers::Data().Settings().SaveExOption();
  std::map<vyrex::TermsType, bool> consents{{type, isAgreed}};
  co_await WriteConsents(consents);
  ToastConsent(toastKey, isAgreed);
}

// The reminders of the lucky bonuses follow the push consents when the player leaves the app.
Routine ChangePushConsents(std::map<vyrex::TermsType, bool> consents) {
  Managers::Data().Settings().SaveExOption();
  co_await WriteConsents(std::move(consents));
  LuckyBonusTask::CancelAllNotifications();
  // Both results are read from the options, not from the map, which holds only the night consent
  // when that switch alone was clicked.
  ToastConsent("SETTINGS_UI_NOTIFICATION_PUSH_TOAST_MESSAGE", OwnOptions().push,
               OwnOptions().pushNight);
}

// Shows an option in its row, and keeps it in step with the row's switch.
void BindOption(Ref<SettingsListViewItem> row, bool ClientOptionModel::* option,
                std::function<void(bool)> onChange = nullptr) {
  if (!row) return;
  // Drawing the row doesn't call the listener, so showing the stored value saves and sends
  // nothing.
  row->SetEnable(OwnOptions().*option);
  row->AddEventForValueChanged([=](bool value) {
    // The option is written before the reaction runs, because the reactions save the options or
    // read them back.
    OwnOptions().*option = value;
    if (onChange) onChange(value);
  });
}

}  // namespace

void PopupSettings::Open(CategoryType) { Forget(OpenSettings()); }

void PopupSettings::OnClickClose() {
  Managers::Data().Settings().SaveExOption();  // the close animation may be cut short
  Base::OnClickClose();
}

void BasicSettingsView::OnStarted() {
  auto row = [&](Type type) { return ItemAt(_items, static_cast<int>(type)); };
  auto mixer = [](AudioMixerGroupId group) {
    // The mixer is told whether to mute, the opposite of the switch: a row turned off passes true.
    return [group](bool isOn) { Managers::Sound().MuteAudioMixerGroup(group, !isOn); };
  };
  BindOption(row(Type::Bgm), &ClientOptionModel::sound, mixer(AudioMixerGroupId::Music));
  BindOption(row(Type::Sfx), &ClientOptionModel::soundEffect, mixer(AudioMixerGroupId::SFX));
  BindOption(row(Type::Voice), &ClientOptionModel::voice, mixer(AudioMixerGroupId::Voice));
  BindOption(row(Type::HiddenCard), &ClientOptionModel::hiddenCard);
  BindOption(row(Type::Privacy), &ClientOptionModel::privacy);
}

Ref<SettingsListViewItem> NotificationSettingsView::Row(Type type) const {
  return ItemAt(_items, static_cast<int>(type));
}

// With push off and pushNight still true, the row shows OFF and can't be clicked, while the stored
// night consent stays untouched.
void NotificationSettingsView::ShowNightPush() {
  if (auto row = Row(Type::NightPush))
    row->SetEnable(OwnOptions().push && OwnOptions().pushNight, OwnOptions().push);
}

void NotificationSettingsView::OnStarted() {
  using enum vyrex::TermsType;
  BindOption(Row(Type::GamePush), &ClientOptionModel::inviteFriendlyGame, [](bool value) {
    Forget(ChangeConsent(gamePushAgreement, value,
                         "SETTINGS_UI_NOTIFICATION_INVITE_FRIEND_BATTLE_TOAST_MESSAGE"));
  });
  BindOption(Row(Type::Push), &ClientOptionModel::push, [this](bool value) {
    // Push takes the night consent along in both directions. It is stored before the night row is
    // redrawn and the toast is made, as both read it.
    OwnOptions().pushNight = value;
    ShowNightPush();
    Forget(ChangePushConsents({{pushAgreement, value}, {nightPushAgreement, value}}));
  });
  BindOption(Row(Type::NightPush), &ClientOptionModel::pushNight,
             [](bool value) { Forget(ChangePushConsents({{nightPushAgreement, value}})); });
  BindOption(Row(Type::SMS), &ClientOptionModel::SMS, [](bool value) {
    Forget(ChangeConsent(smsAgreement, value, "SETTINGS_UI_NOTIFICATION_SMS_PUSH_TOAST_MESSAGE"));
  });
  // BindOption drew the night row from pushNight alone and left it clickable; this corrects it by
  // the push option, so it must follow the binding.
  ShowNightPush();
}

}  // namespace client
