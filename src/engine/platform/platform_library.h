#pragma once
// The publisher's Android library: web pages, push, gallery picker, advertising id, time zone.
// Answers to numbered calls come as a message "Callback" or "OnRegisterLocalPush" with a JSON text
// to the scene object named by SetCallBackObject.
#include <functional>
#include <string>

namespace engine::platform {

struct NativeProxy {
  std::function<void(std::string)> OnSuccess, OnError;
};

class PlatformLibrary {
 public:
  virtual ~PlatformLibrary() = default;
  virtual bool SetCallBackObject(std::string sceneObjectName);
  virtual void GetAndroidADIDInternal(NativeProxy proxy, int retries);
  virtual void GetLocalTimeZone(NativeProxy proxy);
  virtual void SetClientID(std::string id);
  virtual void SetBrowseList(std::string jsonArray);
  virtual void SetURL(int webViewMode, std::string url);
  virtual void OpenProfileGallery(NativeProxy proxy);  // answers with the path of a picture
  virtual void SetLanguage(std::string code);
  virtual void ShowWebView(std::string url, int number);
  virtual void ShowWebView(std::string url, std::string settingsJson, int number);
  virtual void ShowWebView(int mode, std::string settingsJson, int number, std::string url);
  virtual void ShowWebViewWithHTML(std::string url, std::string page, std::string settingsJson,
                                   int number);
  virtual void CloseWebView();
  virtual void GetFCMToken(NativeProxy proxy);
  virtual void BuildNotiWithJSonData(std::string json, int number);
  virtual void CancelScheduledPushByWorkId(std::string id);

 protected:
  // Sends a numbered answer to the registered scene object in a later frame.
  void Answer(const char* method, std::string json);
  void FailPage(int number);
  std::string callBackObject_;
};

}  // namespace engine::platform
