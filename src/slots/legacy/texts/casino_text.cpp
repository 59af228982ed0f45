/*
 * Shows machine texts, shrinks those that exceed a size limit, and gives other code one way to
 * reach either kind of text component. A write to a CasinoText schedules a single
 * FontResizingUpdate, which compares the measured size with fontLimitedSize and rescales the
 * object. TextBase looks up its component on first use and forwards to it, with CasinoText going
 * before CasinoString. The pay table setting reads and writes through TextBase, so its scaled
 * numbers pass through the same conversion as other numbers.
 */
#include "slots/legacy/texts/casino_text.h"

#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "slots/legacy/design/casino_string.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(CasinoText, fontLimitedSize)
METHODS(CasinoText, FontResizingUpdate)
FIELDS(CasinoText2)

// --- CasinoText ---------------------------------------------------------------------------------

void CasinoText::OnStarted() {
  // The base sets the shared font, so it has to run before the switching off and on below.
  Base::OnStarted();
  // The renderers take up the font when they are enabled.
  object->SetActive(false);
  object->SetActive(true);
}

// Several writes before the update share one pending call. The update clears the flag first, so a
// later write schedules again even if that update returned early.
void CasinoText::Show(std::string text) {
  Base::Show(std::move(text));
  // A frame later, when a mesh text has been measured.
  if (!std::exchange(isResizeDue_, true)) Invoke("FontResizingUpdate", 0);
}

// Taken once and then kept. A default Vec3 stands for "not taken yet".
Vec3 CasinoText::CurrentLocalScale() {
  if (currentLocalScale == Vec3()) currentLocalScale = object->LocalScale();
  return currentLocalScale;
}

void CasinoText::FontResizingUpdate() {
  isResizeDue_ = false;
  // With both targets, the mesh text is measured last and its size counts. An inactive target ends
  // the update and leaves the scale as it is.
  if (canvasTextTarget && FitsCanvasText()) {
    if (!canvasTextTarget->IsActive()) return;
    preferredSize = {canvasTextTarget->PreferredWidth(), canvasTextTarget->PreferredHeight()};
  }
  if (zqTextTarget) {
    if (!zqTextTarget->IsActive()) return;
    preferredSize = zqTextTarget->FontSize();
  }
  if (preferredSize == Vec2()) return;
  const Vec3 initial = CurrentLocalScale();  // taken before the first shrinking
  Vec3 scale = object->LocalScale();
  // One axis is fitted per pass, width first: a limit of 200 and a measured width of 250 set
  // scale.x to 0.8. When neither limit is exceeded, the initial scale returns, so a shorter text
  // grows back.
  if (fontLimitedSize.x > 0 && preferredSize.x > fontLimitedSize.x)
    scale.x = fontLimitedSize.x / preferredSize.x;
  else if (fontLimitedSize.y > 0 && preferredSize.y > fontLimitedSize.y)
    scale.y = fontLimitedSize.y / preferredSize.y;
  else
    scale = initial;
  object->SetLocalScale(scale);
}

// --- TextBase -----------------------------------------------------------------------------------

void TextBase::Initialize() {
  // Cheap to call before each access: it stops once a component is found, and a lookup that found
  // nothing is repeated next time.
  if (Initialized() || !target) return;
  casinoText = target->GetComponent<CasinoText>();
  casinoString = target->GetComponent<CasinoString>();
}

// Needs a target, and replaces whatever an earlier lookup found.
void TextBase::FindComponent() {
  casinoText = target->GetComponentInChildren<CasinoText>();
  casinoString = target->GetComponentInChildren<CasinoString>();
  if (!Initialized()) zqDebug::LogError("text component is not exist.");
}

// Guards the accessors below: without a component, reads give "" or 0 and writes do nothing, after
// an error in the log.
bool TextBase::HasText() {
  Initialize();
  if (!Initialized()) zqDebug::LogError("Target has not text component.");
  return Initialized();
}

std::string TextBase::Text() {
  return !HasText() ? "" : casinoText ? casinoText->TextOut() : casinoString->Text();
}
void TextBase::SetText(std::string text) {
  if (!HasText()) return;
  casinoText ? casinoText->SetTextOut(std::move(text)) : casinoString->SetText(std::move(text));
}
double TextBase::NumValue() {
  return !HasText() ? 0 : casinoText ? casinoText->NumValue() : casinoString->NumValue();
}
void TextBase::SetNumValue(double number) {
  if (HasText()) casinoText ? casinoText->SetNumValue(number) : casinoString->SetNumValue(number);
}
void TextBase::SetInitValue(bool clear) {
  if (HasText()) casinoText ? casinoText->SetInitValue(clear) : casinoString->SetInitValue(clear);
}

// A CasinoText alone is not enough here. The message names what is lacking: the mesh text if there
// is a CasinoString, otherwise the CasinoString itself. Callers skip the change on null.
Ref<zqLudraText> TextBase::MeshTextFor(std::string_view operation) {
  Initialize();
  Ref<zqLudraText> mesh = casinoString ? casinoString->zqTextTarget : nullptr;
  if (!mesh)
    LogError(Format("{0} use only {1}", operation, casinoString ? "zqLudraText" : "CasinoString"));
  return mesh;
}
void TextBase::SetFontColor(Color top, Color bottom) {
  if (auto mesh = MeshTextFor("SetFontColor")) mesh->SetColor(top, bottom);
}
void TextBase::SetOutlineColor(Color color) {
  if (auto mesh = MeshTextFor("SetOutlineColor")) mesh->SetOutlineColor(color);
}
void TextBase::SetShadowColor(Color color) {
  if (auto mesh = MeshTextFor("SetShadowColor")) mesh->SetShadowColor(color);
}

// --- pay tables ---------------------------------------------------------------------------------

void FreeGamePayTableSetting::Setting(Ref<SceneObject> payTableObject, std::string_view type,
                                      int baseBetMoney, double betMoney) {
  std::vector<TextBase> texts;
  auto add = [&](const auto& found) {
    for (const auto& text : found) texts.emplace_back(text->object);
  };
  if (type == "CasinoText")
    add(payTableObject->GetComponentsInChildren<CasinoText>());
  else
    add(payTableObject->GetComponentsInChildren<CasinoString>());
  // Only the first call reads the shown numbers; later ones would read values that are already
  // scaled. "1,500" is kept as 1500, and a text that is no number as 0.
  if (!std::exchange(isSetTable, true))
    for (TextBase& text : texts)
      restorePayTable.push_back(
          text::Parse<double>(text::Replace(text.Text(), ",", "")).value_or(0));
  // Numbers are matched by index, so the components must be found in the same order each time.
  // With a base bet of 100 and a bet of 300, 1500 becomes 4500. The base bet must not be 0.
  for (size_t i = 0; i < std::min(texts.size(), restorePayTable.size()); ++i)
    texts[i].SetNumValue(betMoney / baseBetMoney * restorePayTable[i]);
}

}  // namespace client::legacy
