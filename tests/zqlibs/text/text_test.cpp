/*
 * Checks how numbers and texts are written and laid out, and how a message box closes. Components
 * are stepped once so that they can build themselves, then the tests read the mesh, the child
 * objects or the screen.
 */
#include "engine/ui/font.h"
#include "engine/ui/mesh.h"
#include "test_app.h"
#include "zqlibs/message_box.h"
#include "zqlibs/text/draw_number.h"
#include "zqlibs/text/ludra_text.h"
#include "zqlibs/text/score_text.h"

namespace client::zq {
namespace {

TEST(ScoreText, ShortensToTheWidthOfItsField) {
  TestApp app;
  // Scores are cut, not rounded: 123,456,789 becomes 123.4M. The width doesn't count commas, so
  // 9,999 fits into 4. A negative score shows as 0, and width 0 turns shortening off.
  const std::tuple<int64_t, int, std::string_view> cases[] = {
      {999, 3, "999"},
      {1'000, 3, "1K"},
      {1'234'567, 3, "1.2M"},
      {2'000'000'000'000'000'000, 3, "2,000Q"},
      {9'999, 4, "9,999"},
      {12'345, 4, "12.3K"},
      {5'000'000'000, 6, "5,000M"},
      {12'000'000'000, 6, "12B"},
      {99'999'999, 8, "99,999,999"},
      {123'456'789, 8, "123.4M"},
      {-5, 3, "0"},
      {1'234'567, 0, "1,234,567"}};
  for (auto [score, width, text] : cases)
    EXPECT_EQ(CasinoTextConverter::ConvertToLong(score, width), text);
  EXPECT_EQ(CasinoTextConverter::ConvertToCountryType(1234.4), "$1,234.40");
}

TEST(LudraText, LaysOutLinesAroundItsAnchorWithAShadowBelow) {
  TestApp app;
  Ref<zqLudraText> text = SceneObject::Create("Text")->AddComponent<zqLudraText>();
  text->SetFontType(MakeAsset<Font>());
  text->SetText("AB\\nC");
  text->SetTextanchor(TEXT_ANCHOR::UpperCenter);
  text->SetTextalignment(TEXT_ALIGNMENT::right);
  text->SetEnableShadow(true);
  app.Step();
  const std::vector<Vec3>& vertices = text->GetComponent<MeshFilter>()->mesh->vertices;
  // Eight quads of four: the line break has one too, and the shadow's four come first, so C starts
  // at 28 and its shadow at 12. AB is 16 wide and centred on 0, which puts the right edge of both
  // lines at 8.
  ASSERT_EQ(vertices.size(), 32u);
  // The lower right corners of B, of C and of C's shadow. Each character is 8 wide.
  Vec3 b = vertices[20], c = vertices[28], shadow = vertices[12];
  EXPECT_FLOAT_EQ(b.x, 8);
  EXPECT_FLOAT_EQ(c.x, 8);
  EXPECT_FLOAT_EQ(b.y - c.y, 16);
  EXPECT_NEAR(c.y - shadow.y, 1.6, 1e-4);
}

TEST(DrawNumber, GroupsDigitsAndFixesDecimals) {
  TestApp app;
  zqDrawNumber& number = app.Open<zqDrawNumber>();
  number.showComma = true;
  app.Step();
  for (auto [value, decimals, text] :
       {std::tuple{1234567.0, 0, "1,234,567"}, {1234.5, 3, "1,234.500"}, {1.05, 0, "1.05"}}) {
    number.DrawNumber(value, decimals);
    EXPECT_TRUE(app.Shows(text)) << text;
    // One child for each character. The last case goes from 9 to 4, so drawing must drop the old
    // ones at once, without a step in between.
    EXPECT_EQ(number.object->Find("number")->ChildCount(), std::strlen(text));
  }
}

TEST(MessageBox, ReportsItsButtonAndGoes) {
  TestApp app;
  std::optional<zqMessageBox::Result> pressed;
  Ref<zqMessageBox> box = zqMessageBox::Show(
      "NOTIFY", "Leave?", zqMessageBox::ButtonType::YesNoCancel,
      [&](zqMessageBox::Result result) { pressed = result; }, 400, 200);
  app.Step();
  EXPECT_TRUE(app.Shows("Leave?"));
  app.Press("Cancel");
  app.Step(3);
  EXPECT_EQ(pressed, zqMessageBox::Result::Cancel);
  // The reference turns empty when the box is destroyed, which the steps above leave time for.
  EXPECT_FALSE(box);
}

}  // namespace
}  // namespace client::zq
