#pragma once
// Amounts shortened to fit a field of three, four, six or eight characters.

namespace client::zq {

class zqLudraText;

// The conversions that all texts of one kind share. They are empty until a converter installs them.
struct TextConversions {
  std::function<std::string(const std::string&)> ConvertToMultilanguage;
  std::function<std::string(double, int)> ConvertToNumberSymbol;
  std::function<std::string(double)> ConvertToCountryType;

  void InstallStandard();  // those of CasinoTextConverter

  // Through these. Where one is missing that is logged, and the value stays as it is.
  std::string Translated(const std::string& text) const;
  std::string Shortened(double value, int count) const;
  std::string AsCurrency(double value) const;
};

// What every CasinoText shares.
struct CasinoTextShared : TextConversions {
  static CasinoTextShared& Current() { return RunState<CasinoTextShared>(); }
  Ref<Font> peloraFont;
};

// Gives every CasinoText its conversions and its font.
class CasinoTextConverter : public Component {
  COMPONENT(CasinoTextConverter, Component)
 public:
  Ref<Font> fontTarget;

  // 1234567 in a field of 3 is "1.2M". Any width but 3, 4, 6 and 8 gives the grouped amount.
  static std::string ConvertToLong(int64_t score, int count);
  static std::string ConvertToNumberSymbol(double numValue, int count);
  static std::string ConvertToCountryType(double numValue);
  static std::string ConvertToMultilanguage(const std::string& text) { return text; }

 protected:
  void OnCreated() override;
};

enum class TextFieldType {
  TextField_Normal,
  TextField_Third,
  TextField_Fourth,
  TextField_Sixth,
  TextField_Eightieth
};
ENUM_NAMES(TextFieldType, TextField_Normal, TextField_Third, TextField_Fourth, TextField_Sixth,
           TextField_Eightieth)

// Shows an amount without grouping, and always with a decimal where it is shortened: "1.0M".
class ConvertToScore : public Component {
  COMPONENT(ConvertToScore, Component)
 public:
  TextFieldType textFieldType = TextFieldType::TextField_Normal;
  Ref<engine::Text> canvasTextTarget;
  Ref<zqLudraText> zqTextTarget;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  int64_t Value() const { return value_; }
  void SetValue(int64_t value);
  void SetInitValue(bool clear);

 private:
  std::string text_;
  int64_t value_ = 0;
};

}  // namespace client::zq
