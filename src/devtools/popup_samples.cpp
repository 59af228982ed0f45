/*
 * Each handler opens a sample popup, toast or busy indicator through the managers. The message
 * popups get callbacks made by Answer, which write the chosen answer into one shared text field,
 * so the field shows the latest answer.
 */
#include "devtools/popup_samples.h"

#include "app/screen.h"

namespace client {

FIELDS(PopupSamples, lastAnswer)
METHODS(PopupSamples, OnClickOneButtonMessage, OnClickTwoButtonMessage, OnClickThreeButtonMessage,
        OnClickQuestion, OnClickError, OnClickToasts, OnClickBusy, OnClickStage, OnClickDialog,
        OnClickBaseStage)

std::function<void()> PopupSamples::Answer(std::string text) {
  // The callback holds the text field and its own copy of the words, not this component, since it
  // runs only when the popup is answered. Without a field it does nothing.
  return [shown = lastAnswer, text = std::move(text)] {
    if (shown) shown->text = "The answer was " + text;
  };
}

void PopupSamples::OnClickOneButtonMessage() {
  Managers::Popup().CreateBasicMsgPopup("One button", "Back is the same as OK",
                                        {.onConfirm = Answer("OK")});
}
void PopupSamples::OnClickTwoButtonMessage() {
  Managers::Popup().CreateTwoBtnMsgPopup("", "Back is the same as Cancel",
                                         {.onConfirm = Answer("OK"), .onCancel = Answer("cancel")});
}
void PopupSamples::OnClickThreeButtonMessage() {
  // With onClose given as well, leaving by Close reports "none", apart from the "no" of the cancel
  // button.
  Managers::Popup().CreateTwoBtnMsgPopup("Three buttons", "Back is the same as Close",
                                         {.txtConfirm = "Yes",
                                          .txtCancel = "No",
                                          .onConfirm = Answer("yes"),
                                          .onCancel = Answer("no"),
                                          .onClose = Answer("none")});
}
Routine PopupSamples::OnClickQuestion() {
  // The routine is suspended here until the popup is answered. Answer only builds a callback,
  // hence the second pair of brackets that calls it.
  bool yes = co_await Managers::Popup().OpenConfirmPopupWithTwoBtn("", "A routine waits for this");
  Answer(yes ? "yes" : "no")();
}
void PopupSamples::OnClickError() {
  Managers::Popup().CreateErrorPopup(107, "Something went wrong", Answer("seen"));
}
void PopupSamples::OnClickToasts() {
  // The texts do not follow the order of the calls: the toast named second is requested first,
  // with different arguments.
  Managers::Popup().ShowAlramPopup("The second toast", 1.5f, 0, 0, 26, false);
  Managers::Popup().ShowAlramPopup("The first toast", 1.5f, 1, -1, 26, false);
}
void PopupSamples::OnClickBusy() { Managers::Indicator().ShowTimeLoading(3, true, true); }

void PopupSamples::OnClickStage() {
  Managers::Popup().CreatePopup<PopupBase>("SampleStage", POPUP_DEPTH::STAGE_02);
}
void PopupSamples::OnClickDialog() {
  Managers::Popup().CreatePopup<PopupBase>("SampleDialog", POPUP_DEPTH::DIALOG);
}
void PopupSamples::OnClickBaseStage() {
  Managers::Popup().CreatePopup<PopupBase>("SampleBaseStage", POPUP_DEPTH::STAGE_00);
}

}  // namespace client
