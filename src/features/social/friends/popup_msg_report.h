#pragma once
#include "app/popups/popup_base.h"

namespace client {

// Reports a received message to the operator.
class PopupMsgReport : public PopupBase {
  COMPONENT(PopupMsgReport, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupMsgReport";
  std::vector<Ref<SceneObject>> BtnArr;  // the marks of the report types, which count from 1
  int64_t ReportMsgSeq = 0;
  int16_t ReportType = 1;

  static void Open(int64_t reportMsgSeq);
  void OnClickReprtType(int type);
  void OnClickSendReport();

 private:
  Routine ReportMsgAsync();
};

}  // namespace client
