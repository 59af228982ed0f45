#pragma once
// Numbers and texts of the machines, on a canvas text or a mesh text.
#include "slots/legacy/texts/converted_text.h"

namespace client::legacy {

class CasinoString;

// Shrinks its object where the text gets too large.
class CasinoText : public ConvertedText {
  COMPONENT(CasinoText, ConvertedText)
 public:
  Vec2 preferredSize;
  Vec2 fontLimitedSize;  // 0: no limit on that axis

  // As it is shown.
  std::string TextOut() { return Shown(); }
  void SetTextOut(std::string text) { Show(std::move(text)); }
  Vec3 CurrentLocalScale();  // that of the design
  void FontResizingUpdate();

 protected:
  void OnStarted() override;
  Ref<Font> SharedFont() const override { return CasinoTextShared::Current().peloraFont; }
  void Show(std::string text) override;
  virtual bool FitsCanvasText() const { return true; }

 private:
  Vec3 currentLocalScale;
  bool isResizeDue_ = false;
};

// Fits only mesh texts.
class CasinoText2 : public CasinoText {
  COMPONENT(CasinoText2, CasinoText)
 protected:
  bool FitsCanvasText() const override { return false; }
};

// Writes to the CasinoText or the CasinoString of an object, whichever it has.
class TextBase {
 public:
  TextBase() = default;
  explicit TextBase(Ref<SceneObject> target) : target(target) {}

  Ref<SceneObject> target;

  bool Initialized() const { return casinoText || casinoString; }
  void Initialize();
  void FindComponent();  // also below the target

  std::string Text();
  void SetText(std::string text);
  double NumValue();
  void SetNumValue(double number);
  void SetInitValue(bool clear);
  // Only of a CasinoString with a mesh text.
  void SetFontColor(Color top, Color bottom);
  void SetOutlineColor(Color color);
  void SetShadowColor(Color color);

 private:
  bool HasText();
  Ref<zq::zqLudraText> MeshTextFor(std::string_view operation);

  Ref<CasinoText> casinoText;
  Ref<CasinoString> casinoString;
};

// Scales the numbers of a pay table with the bet. What they show at first counts for the base bet.
class FreeGamePayTableSetting {
 public:
  // The type is "CasinoText", or anything else for CasinoString.
  void Setting(Ref<SceneObject> payTableObject, std::string_view type, int baseBetMoney,
               double betMoney);

 private:
  bool isSetTable = false;
  std::vector<double> restorePayTable;
};

}  // namespace client::legacy
