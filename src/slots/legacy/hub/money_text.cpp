/*
 * Reads and writes the win and the balance of a machine behind one interface, once over canvas
 * texts and once over the texts of the designs. In both, a text that is not set reads as an empty
 * string and ignores what is written to it, so a caller cannot tell a missing text from a blank
 * one.
 */
#include "slots/legacy/hub/money_text.h"

#include "engine/ui/text.h"
#include "slots/legacy/texts/converted_text.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(SlotGameMoneyText)
FIELDS(SlotGameMoneyTextUUI, winPointText, playPointText)
FIELDS(SlotGameMoneyTextUUI2, playPointText)

std::string SlotGameMoneyTextUUI::WinPointText() const {
  return winPointText ? winPointText->text : "";
}
void SlotGameMoneyTextUUI::SetWinPointText(std::string text) {
  if (winPointText) winPointText->text = std::move(text);
}
std::string SlotGameMoneyTextUUI::PlayPointText() const {
  return playPointText ? playPointText->text : "";
}
void SlotGameMoneyTextUUI::SetPlayPointText(std::string text) {
  if (playPointText) playPointText->text = std::move(text);
}

std::string SlotGameMoneyTextUUI2::WinPointText() const {
  return winPointText ? winPointText->Shown() : "";
}
void SlotGameMoneyTextUUI2::SetWinPointText(std::string text) {
  if (winPointText) winPointText->Show(std::move(text));
}
std::string SlotGameMoneyTextUUI2::PlayPointText() const {
  return playPointText ? playPointText->Text() : "";
}
void SlotGameMoneyTextUUI2::SetPlayPointText(std::string text) {
  if (playPointText) playPointText->SetText(std::move(text));
}

}  // namespace client::legacy
