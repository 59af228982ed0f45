#pragma once

namespace client {

// Asks the player for what the application may use, one thing after another.
class PermissionManager : public Component {
  COMPONENT(PermissionManager, Component)
 public:
  enum class AndroidPermission : int {
    ACCESS_COARSE_LOCATION,
    ACCESS_FINE_LOCATION,
    ADD_VOICEMAIL,
    BODY_SENSORS,
    CALL_PHONE,
    CAMERA,
    GET_ACCOUNTS,
    PROCESS_OUTGOING_CALLS,
    READ_CALENDAR,
    READ_CALL_LOG,
    READ_CONTACTS,
    READ_EXTERNAL_STORAGE,
    READ_PHONE_STATE,
    READ_SMS,
    RECEIVE_MMS,
    RECEIVE_SMS,
    RECEIVE_WAP_PUSH,
    RECORD_AUDIO,
    SEND_SMS,
    USE_SIP,
    WRITE_CALENDAR,
    WRITE_CALL_LOG,
    WRITE_CONTACTS,
    WRITE_EXTERNAL_STORAGE,
    POST_NOTIFICATIONS
  };

  // Seconds that a question may stay open; then it counts as refused.
  static constexpr double kAnswerLimit = 60;
  bool IsPermissionProcessing = false;  // the player has not answered yet
  std::vector<AndroidPermission> PermissionList = {AndroidPermission::RECORD_AUDIO,
                                                   AndroidPermission::WRITE_EXTERNAL_STORAGE};

  static void SetPlayerPrefs(std::string_view key, int value);
  static int GetPlayerPrefs_int(std::string_view key);
  static std::string GetPermissionStr(AndroidPermission permission);

  // Objects that get the message "OnPermissionCallBack" with the outcome, by their names.
  static void AddResultCallbackReceiever(Ref<SceneObject> object);
  static void RemoveResultCallbackReceiever(std::string_view name);
  static void OnResultPermission(bool granted);

  bool HasUnactivatedPermission() const;  // true when all are granted
  bool IsCheckingPermission() const { return checking_.IsRunning(); }
  void CheckPermission();
  void PermissionResult(std::string result);  // from the Android side: the question was answered

 private:
  std::vector<std::string> Wanted() const;
  Routine CorCheckAllPermissions();

  RoutineHandle checking_;
};
ENUM_NAMES(PermissionManager::AndroidPermission, ACCESS_COARSE_LOCATION, ACCESS_FINE_LOCATION,
           ADD_VOICEMAIL, BODY_SENSORS, CALL_PHONE, CAMERA, GET_ACCOUNTS, PROCESS_OUTGOING_CALLS,
           READ_CALENDAR, READ_CALL_LOG, READ_CONTACTS, READ_EXTERNAL_STORAGE, READ_PHONE_STATE,
           READ_SMS, RECEIVE_MMS, RECEIVE_SMS, RECEIVE_WAP_PUSH, RECORD_AUDIO, SEND_SMS, USE_SIP,
           WRITE_CALENDAR, WRITE_CALL_LOG, WRITE_CONTACTS, WRITE_EXTERNAL_STORAGE,
           POST_NOTIFICATIONS)

}  // namespace client
