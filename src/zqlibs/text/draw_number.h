#pragma once

#include "engine/ui/describable.h"

namespace client::zq {

// Digits of numbers that are not negative.
namespace zqDrawNumberUtils {
int GetDigit(int64_t num);                  // how many it has
int GetNumByDigit(int64_t num, int digit);  // 1: the units; -1 where it has no such digit
int GetNumByOrder(int64_t num, int order);  // 1: the leading digit
int64_t GetIntegerFromNumber(double num);
double GetDecimalFromNumber(double num);
int64_t ConvertDecimalToInteger(double num);  // 1.25 gives 25
}  // namespace zqDrawNumberUtils

enum class Alignment { LEFT, RIGHT, CENTER };
ENUM_NAMES(Alignment, LEFT, RIGHT, CENTER)

// Shows a number as a row of objects, each the copy of a digit's picture.
class zqDrawNumber : public Component, public Describable {
  COMPONENT(zqDrawNumber, Component)
 public:
  Ref<SceneObject> num0, num1, num2, num3, num4, num5, num6, num7, num8, num9;
  Ref<SceneObject> comma, period, dollar;
  float numberWidth = 10;
  float symbolWidth = 5;  // half the advance across a comma or the point
  bool showDollar = false;
  bool showComma = false;
  int commaCount = 3;  // designs state it, but groups are always of three
  int fixedDigit = 0;  // decimals; 0: those that the number has
  double initNumber = 0;
  Alignment alignment = Alignment::LEFT;

  void DrawNumber(double num) { DrawNumber(num, fixedDigit); }
  void DrawNumber(double num, int showDigit);
  void Describe(Description& out) override;

  // --- its steps
  void ClearNumber();
  void ShowNumber();
  void AttachNumber(Ref<SceneObject> placed);
  void DrawUnitNumber(int digit, Vec3 pos);
  // These answer the next position.
  Vec3 DrawDollar(Vec3 pos);
  Vec3 DrawComma(Vec3 pos) { return DrawSymbol(comma, ',', pos); }
  Vec3 DrawPeriod(Vec3 pos) { return DrawSymbol(period, '.', pos); }
  Vec3 DrawStringNumber(std::string_view digits, bool group, Vec3 pos);
  Vec3 DrawIntNumber(int64_t num, bool group, Vec3 pos);  // the position of the last digit

 protected:
  void OnStarted() override;

 private:
  Vec3 DrawSymbol(Ref<SceneObject> original, char character, Vec3 pos);
  void Place(Ref<SceneObject> original, char character, Vec3 pos);

  Vec3 lastPostion;
  Ref<SceneObject> numberRoot;
  std::string drawn_;
};

}  // namespace client::zq
