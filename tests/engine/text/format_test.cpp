/*
 * Checks how values become text, first one value at a time through ToText and then in templates
 * with numbered places. The number table runs from named forms over patterns to the plain form,
 * each with the culture that decides separators and currency. Culture lookup and the current
 * culture come last, since Format without a culture depends on them.
 */
#include "engine/text/format.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

enum class Grade { None, Mini };
ENUM_NAMES(Grade, None, Mini)

const Culture& In(std::string_view name) { return *Culture::Find(name); }

TEST(Format, Numbers) {
  // Halves round away from zero on the decimal digits: 1.005 gives 1.01 although the stored double
  // lies just below it. In patterns a comma after the last digit divides by 1000, so 1234567
  // becomes 1,235K. The section is chosen after rounding, so -0.2 counts as zero and takes the
  // third one. Digits fill from the right, which puts the missing 0 in front of 1012345678.
  struct {
    FormatArgument value;
    std::string_view form, wanted, culture = "en-US";
  } cases[] = {
      {1234567, "N0", "1,234,567"},
      {-1234.5, "N", "-1,234.50"},
      {-0.4, "N0", "0"},
      {999.95, "N1", "1,000.0"},
      {0.05f, "F1", "0.1"},
      {2.5, "F0", "3"},
      {1.005, "F2", "1.01"},
      {12, "F2", "12.00"},
      {1e20, "N0", "100,000,000,000,000,000,000"},
      {1234.5, "N1", "1.234,5", "de-DE"},
      {7, "D2", "07"},
      {-7, "D3", "-007"},
      {INT64_MIN, "D", "-9223372036854775808"},
      {-1, "X8", "FFFFFFFF"},
      {0xb93f2c6au, "x", "b93f2c6a"},
      {1234.5, "C", "$1,234.50"},
      {-3, "C0", "-$3"},
      {1234.5, "C", "₩1,235", "ko-KR"},
      {1234.5, "C", "1.234,50\u00A0€", "de-de"},
      // patterns
      {1234567, "#,##0", "1,234,567"},
      {-123456, "#,##0", "-123,456"},
      {123456, "#,##0", "123.456", "de-DE"},
      {0, "#,###", ""},
      {0, "#,##0", "0"},
      {int64_t{999}, "#,##0", "999"},
      {int64_t{123456}, "#,##0", "123\u202F456", "fr-FR"},
      {INT64_MAX, "#,##0", "9,223,372,036,854,775,807"},
      {1234.5678, "#,#.###", "1,234.568"},
      {0.25, "#,#.###", ".25"},
      {12.0, "0.##", "12"},
      {12.345, "0.##", "12.35"},
      {0.04, "0.0", "0.0"},
      {7, "000", "007"},
      {5, "+#,##0;-#,###", "+5"},
      {-1234, "+#,##0;-#,###", "-1,234"},
      {-0.2, "0;(0);none", "none"},
      {0.256, "0.0%", "25.6%"},
      {1234567, "#,##0,K", "1,235K"},
      {8, "0' of '\\0", "8 of 0"},
      {1012345678, "000-0000-0000", "010-1234-5678"},
      // as they are
      {0.1f, "", "0.1"},
      {2.3f, "", "2.3"},
      {1 / 3.0, "", "0.3333333333333333"},
      {100000000.0f, "", "100000000"},
      {1e16, "", "1E+16"},
      {0.0001, "", "0.0001"},
      {-0.000015, "", "-1.5E-05"},
      {1.5, "", "1,5", "fr-FR"},
      {std::numeric_limits<double>::quiet_NaN(), "N0", "NaN"},
  };
  for (const auto& each : cases)
    EXPECT_EQ(ToText(each.value, each.form, In(each.culture)), each.wanted) << each.form;
}

TEST(Format, Places) {
  App app({.virtualTime = true, .quiet = true});
  EXPECT_EQ(Format("{0:N0} / {1}", 1500, "Kim"), "1,500 / Kim");
  EXPECT_EQ(Format("{1}{0}{1}", true, std::string("x")), "xTruex");
  // Padding counts 한 as one character, so two spaces go before it, although text::Width counts it
  // as two columns.
  EXPECT_EQ(Format("[{0,4}|{0,-4:D2}|{1,3}]", 7, "한"), "[   7|07  |  한]");
  EXPECT_EQ(Format("{{{0}}} {0}", Grade::Mini), "{Mini} Mini");
  EXPECT_EQ(Format("{0:D}{1}{2}", Grade::Mini, std::optional<int>(), 'c'), "1c");
  // FormatList gets its arguments as text, so N0 has no number to group and 1500 stays as it is.
  EXPECT_EQ(FormatList("{1:N0} {0} {2}", std::vector<std::string>{"a", "1500"}), "1500 a {2}");
  // What is broken or has no argument stays as it is written.
  for (std::string form : {"{1}", "{", "}", "{x}", "{0", "{}", "{-1}", "{0:Q}", "{0,99999999}",
                           "{99999999999999}", "{0:D200}"})
    EXPECT_EQ(Format(form, 5), form);
  // A stray brace doesn't stop the places after it from being filled.
  EXPECT_EQ(Format("{ {0} {2}", 5), "{ 5 {2}");

  SetCurrentCulture("ko-kr");
  EXPECT_EQ(Format("{0:C}", 1000), "₩1,000");
  // An unknown name is ignored and leaves the culture set just before in force, so this has to
  // follow the ko-kr call.
  SetCurrentCulture("xx");
  EXPECT_EQ(CurrentCulture().name, "ko-KR");
  EXPECT_EQ(Culture::Find("en")->name, "en-US");
  EXPECT_EQ(Culture::Find("tlh-KL"), nullptr);
}

}  // namespace
}  // namespace engine
