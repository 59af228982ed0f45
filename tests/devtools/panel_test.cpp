/*
 * Drives the developer panel without a slot machine: its pages, the log with its filters and
 * masking, the time scale and the list of commands. The fixture opens the panel and lets two
 * frames pass; tests then press labels as a user would and give the panel a few frames to follow.
 * Two tests at the end call the masking and the JSON layout directly.
 */
#include "devtools/pages/json_formatter.h"
#include "devtools/pages/log_contents.h"
#include "devtools/pages/log_secrets.h"
#include "devtools/pages/test_action_system.h"
#include "devtools/panel/developer_panel.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "test_app.h"

namespace slots::devtools {
namespace {

struct PanelTest : testing::Test {
  PanelTest() { app.Step(2); }
  void Open(std::string_view page) {
    app.Press(page);
    app.Step(2);
  }

  // The order of these members matters: the panel needs the app, and the log page is looked up in
  // the world once the panel has been opened.
  TestApp app;
  DeveloperPanel& panel = app.Open<DeveloperPanel>();
  LogContents& log = *World::Current().FindComponent<LogContents>();
};

TEST_F(PanelTest, ShowsOnePageAtATimeAlsoWithoutAMachine) {
  Open("System");
  EXPECT_TRUE(app.Shows("00h 00m 01s"));
  EXPECT_FALSE(app.Shows("Loaded AssetBundles"));
  Open("Symbols");
  EXPECT_FALSE(panel.systemPage->IsOn);
  EXPECT_FALSE(panel.viewer->rightPanel->IsActive());
  // Pressing the label of the open page closes it and brings the side area back.
  Open("Symbols");
  EXPECT_FALSE(panel.symbolsPage->target->IsActive());
  EXPECT_TRUE(panel.viewer->rightPanel->IsActive());
  app.Do("key 1");
  app.Step(2);
  app.Do("key shift 1");
  app.Step(2);
}

TEST_F(PanelTest, LogKeepsTheLatestOfTenThousandLinesAndFiltersThem) {
  Open("Log");
  for (int i = 0; i < 10'000; ++i)
    engine::Log(i % 10 == 0 ? LogLevel::Warning : LogLevel::Info, Format("Line {0};", i));
  app.Step(2);
  EXPECT_EQ(log.GetItemsCount(), 2000);
  EXPECT_EQ(log.messageCountText->text, "+999");
  EXPECT_TRUE(app.Shows("Line 9999;"));

  // Away from the end, the list does not jump to new lines.
  log.listView->GoToFirst();
  app.Step(2);
  LogInfo("unseen");
  app.Step(2);
  EXPECT_FALSE(app.Shows("unseen"));

  app.Press("Messages");
  EXPECT_EQ(log.GetItemsCount(), 199);
  app.Type("Search", "LINE 99");
  // Case does not matter; the matches are 9900, 9910 and so on to 9990. The counter below ignores
  // the search.
  EXPECT_EQ(log.GetItemsCount(), 10);
  EXPECT_EQ(log.warningCountText->text, "199");
}

TEST_F(PanelTest, LogGivesNoSecretToTheClipboardOrTheFile) {
  LogInfo(R"(result {"accessToken":"hush","a":[1]})");
  Open("Log");
  app.Press("Copy");
  std::string copied = Device::Current().clipboard;
  EXPECT_TRUE(copied.ends_with("] result {\"accessToken\":\"***\",\"a\":[1]}\n")) << copied;
  // The last item is the newest line; its detail view lays out the JSON, and the value must be
  // masked there too.
  app.Press(log.listView->GetActiveItem(log.GetItemsCount() - 1)->GetComponent<LogContentsItem>());
  app.Step();
  app.Press("Copy detail");
  EXPECT_TRUE(Device::Current().clipboard.starts_with("{\n    \"accessToken\": \"***\",\n"));
  log.WriteToFile();
  std::string name = "log_" + ToText(DateTime::Now(), "yyMMddHHmm") + ".txt";
  EXPECT_EQ(files::Read(files::DataFolder() + "/" + name), copied + "\n");
}

TEST_F(PanelTest, SliderSetsOnlySlowMotionAndResumeRestoresIt) {
  Open("Time scale");
  app.Press("x 2");
  Ref<Slider> slider = World::Current().FindComponent<Slider>();
  // Moving the slider to 1.5 leaves the chosen speed of 2 alone; 0.537 is slow motion and is
  // rounded to 0.54.
  for (auto [moved, scale] : {std::pair(1.5f, 2.f), {0.537f, 0.54f}}) {
    slider->SetValue(moved);
    app.Step(2);
    EXPECT_EQ(Clock::Scale(), scale);
  }
  app.Press("Pause");
  app.Step(2);
  EXPECT_EQ(Clock::Scale(), 0);
  app.Press("Resume");
  EXPECT_EQ(Clock::Scale(), 0.54f);
}

TEST_F(PanelTest, ACommandThatRemovesItselfTakesItsCategoryAlong) {
  auto info = std::make_shared<TestActionInfo>("once", "Mine", "Once", "");
  // The command is removed while its own action is still running, and as the last of its category
  // it takes that along.
  info->Action->Add([] { TestActionSystem::Instance().Remove("once"); });
  Open("Actions");
  TestActionSystem::Instance().Add(info);
  app.Step();
  Open("Mine");
  Open("Once");
  EXPECT_FALSE(app.Shows("Mine"));
  EXPECT_TRUE(app.Shows("Reset"));  // of the first category that is left
}

TEST(LogSecrets, MasksValuesInEveryNotation) {
  // A value that is an object must be skipped as a whole, and a brace inside one of its strings
  // does not end it. Escaped JSON keeps its outer quotes, a string cut off is closed again, and a
  // word like token without a value after it stays as it is.
  const std::pair<const char*, const char*> cases[] = {
      {"a?token=abc&b=1", "a?token=***&b=1"},
      {R"({"Password": "a\"b", "n": 1})", R"({"Password": "***", "n": 1})"},
      {R"({"receipt":{"a":"}","b":[1]},"n":1})", R"({"receipt":***,"n":1})"},
      {R"("{\"receipt\":\"a\\\"b\",\"n\":1}")", R"("{\"receipt\":***,\"n\":1}")"},
      {"Authorization: Bearer abc def", "Authorization: Bearer *** def"},
      {R"({"req":"slot_login","device_id":"1f3c"})", R"({"req":"slot_login","device_id":"***"})"},
      {"sent ZTEwYWRjMzk0OWJhNTlhYmJlNTZlMDU3ZjIwZjg4M2U= once", "sent *** once"},
      {R"(token:"cut off)", R"(token:"***")"},
      {"the token has expired", "the token has expired"},
  };
  for (auto [logged, shown] : cases) EXPECT_EQ(WithoutSecrets(logged), shown);
}

TEST(JsonFormatter, LaysOutAndUnescapes) {
  using enum JsonFormatter::IndentType;
  // With tabs, the width of 4 has no effect: each level is one tab. An empty array stays on its
  // line, while an empty object is opened up.
  EXPECT_EQ(JsonFormatter::ToPrettyPrint(R"({"a":"x,y","b":[],"c":{}})", Tab, 4),
            "{\n\t\"a\": \"x,y\",\n\t\"b\": [],\n\t\"c\": {\n\t\t\n\t}\n}");
  // Hexadecimal, Unicode and octal escapes give A, B and C, and \cA gives the control character 1.
  // The blank, the tab and the lone backslash at the end are dropped.
  EXPECT_EQ(JsonFormatter::ToMinifyPrint(R"(\"\x41\u0042\103 \t\cA\)"), "\"ABC\x01");
  // An unknown escape, one with too few digits, and a brace that closes nothing.
  for (const char* broken : {"\\q", "\\x4", "}"})
    EXPECT_THROW(JsonFormatter::ToPrettyPrint(broken, Space, 4), std::invalid_argument);
}

}  // namespace
}  // namespace slots::devtools
