/*
 * Builds a number as a row of cloned picture objects under one root. DrawNumber runs the steps
 * from left to right: each takes the position for its piece and answers the next one, while
 * numberRoot, lastPostion and drawn_ gather the result. ClearNumber has to come first, because it
 * makes the root that pieces attach to, and ShowNumber last, because alignment needs the position
 * of the final piece.
 */
#include "zqlibs/text/draw_number.h"

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "zqlibs/debug.h"

namespace client::zq {

FIELDS(zqDrawNumber, num0, num1, num2, num3, num4, num5, num6, num7, num8, num9, comma, period,
       dollar, numberWidth, symbolWidth, showDollar, showComma, commaCount, fixedDigit, initNumber,
       alignment)

namespace {

// The digits behind the point of the shortest text that stands for the number.
std::string DecimalDigits(double num) {
  // Room for any double in fixed form: about 310 characters for the largest, under 330 for the
  // tiniest fraction.
  char text[400];
  std::string_view written(text,
                           std::to_chars(text, std::end(text), num, std::chars_format::fixed).ptr);
  size_t point = written.find('.');
  return std::string(point == written.npos ? "" : written.substr(point + 1));
}

}  // namespace

int zqDrawNumberUtils::GetDigit(int64_t num) {
  return static_cast<int>(std::to_string(num).size());
}

// Counts from the right: in 1234 digit 1 becomes order 4, the 4, and digit 5 becomes order 0,
// which gives -1.
int zqDrawNumberUtils::GetNumByDigit(int64_t num, int digit) {
  return GetNumByOrder(num, GetDigit(num) - digit + 1);
}

int zqDrawNumberUtils::GetNumByOrder(int64_t num, int order) {
  return order < 1 || order > GetDigit(num) ? -1 : std::to_string(num)[order - 1] - '0';
}

int64_t zqDrawNumberUtils::GetIntegerFromNumber(double num) {
  // Casting a double beyond the range of int64_t is undefined, so huge values, infinity and NaN
  // become 0.
  return std::abs(num) < 9e18 ? static_cast<int64_t>(num) : 0;
}
double zqDrawNumberUtils::GetDecimalFromNumber(double num) { return num - std::trunc(num); }

int64_t zqDrawNumberUtils::ConvertDecimalToInteger(double num) {
  return text::Parse<int64_t>(DecimalDigits(num)).value_or(0);
}

void zqDrawNumber::OnStarted() {
  zqDebug::Log(Format("Init Number is {0}", initNumber));
  DrawNumber(initNumber);
}

void zqDrawNumber::Describe(Description& out) {
  out.HideChildren();
  out.Line(drawn_);
}

void zqDrawNumber::DrawNumber(double num, int showDigit) {
  ClearNumber();
  Vec3 pos = showDollar ? DrawDollar({}) : Vec3();
  pos = DrawIntNumber(zqDrawNumberUtils::GetIntegerFromNumber(num), showComma, pos);
  std::string decimals = DecimalDigits(num);
  // Cuts or pads without rounding: with two digits 1.256 shows 25 and 1.5 shows 50.
  if (showDigit > 0) decimals.resize(showDigit, '0');
  if (!decimals.empty()) DrawStringNumber(decimals, false, DrawPeriod(pos));
  ShowNumber();
}

void zqDrawNumber::ClearNumber() {
  if (numberRoot) numberRoot->DestroyNow();
  numberRoot = SceneObject::Create("number");
  numberRoot->SetParent(object, true);
  // Hidden while it is being filled; ShowNumber reveals the finished row.
  numberRoot->SetActive(false);
  lastPostion = {};
  drawn_.clear();
}

void zqDrawNumber::ShowNumber() {
  float share = alignment == Alignment::RIGHT ? 1 : alignment == Alignment::CENTER ? 0.5f : 0;
  // Pieces are laid out from zero, so lastPostion is also the row's length: with the last piece at
  // 40, CENTER moves the root 20 back and RIGHT 40.
  numberRoot->SetPosition(object->Position() - lastPostion * share);
  numberRoot->SetActive(true);
}

void zqDrawNumber::AttachNumber(Ref<SceneObject> placed) {
  lastPostion = placed->Position();
  placed->SetParent(numberRoot, true);
}

void zqDrawNumber::Place(Ref<SceneObject> original, char character, Vec3 pos) {
  Ref<SceneObject> placed = Instantiate(original);
  placed->SetPosition(pos);
  AttachNumber(placed);
  drawn_ += character;
}

void zqDrawNumber::DrawUnitNumber(int digit, Vec3 pos) {
  if (digit < 0 || digit > 9) digit = 0;
  Place(std::array{num0, num1, num2, num3, num4, num5, num6, num7, num8, num9}[digit],
        static_cast<char>('0' + digit), pos);
}

Vec3 zqDrawNumber::DrawDollar(Vec3 pos) {
  Place(dollar, '$', pos);
  return pos + Vec3(numberWidth, 0);
}

Vec3 zqDrawNumber::DrawSymbol(Ref<SceneObject> original, char character, Vec3 pos) {
  Place(original, character, pos + Vec3(symbolWidth, 0));
  return pos + Vec3(2 * symbolWidth, 0);
}

Vec3 zqDrawNumber::DrawStringNumber(std::string_view digits, bool group, Vec3 pos) {
  for (size_t left = digits.size(); char digit : digits) {
    DrawUnitNumber(digit - '0', pos);
    --left;
    // left counts the digits still to come, so 1234567 gets commas after the 1 and the 4. The
    // comma's advance replaces that of the digit.
    pos = group && left > 0 && left % 3 == 0 ? DrawComma(pos) : pos + Vec3(numberWidth, 0);
  }
  return pos;
}

Vec3 zqDrawNumber::DrawIntNumber(int64_t num, bool group, Vec3 pos) {
  // Steps back to the last digit, since DrawPeriod measures from there: with the default widths
  // and a digit at 30, the point stands at 35 and the first decimal at 40.
  return DrawStringNumber(std::to_string(num), group, pos) - Vec3(numberWidth, 0);
}

}  // namespace client::zq
