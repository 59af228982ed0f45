#pragma once
// Answers of the Android library to numbered requests.

#include "platform_sdk/sdk.h"

namespace vyrex {

class VyrexNativeCallBack {
 public:
  explicit VyrexNativeCallBack(std::string_view json);  // throws JsonError if it is no object
  const std::string Msg;                                // as it came; may hold tokens
  const Json MsgDictionary;

  int GetInt(std::string_view key) const {  // 0: absent, or no number
    return text::Parse<int>(MsgDictionary[key].Text()).value_or(0);
  }
  std::string GetString(std::string_view key) const { return MsgDictionary[key].Text(); }
  bool HasKey(std::string_view key) const { return MsgDictionary.Has(key); }
  int GetCallBackNum() const { return GetInt("callBackNum"); }
  const std::string& ToString() const { return Msg; }
};

class VyrexNativeCallBackManager {
 public:
  static VyrexNativeCallBackManager& Current() { return RunState<VyrexNativeCallBackManager>(); }
  using OnReturnMessage = std::function<void(const VyrexNativeCallBack&)>;
  // The number to send with the request. The handler is called for every answer to it.
  int AddReturnMessage(OnReturnMessage handler);
  bool InvokeMessage(const VyrexNativeCallBack& answer) const;  // false: no request has that number

 private:
  std::map<int, OnReturnMessage> CallBackDic;
  int CallBackNum = 0;  // the last one given out
};

}  // namespace vyrex
