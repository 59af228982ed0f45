#include "app/diagnostics/issue_reporter.h"

#include "app/base/log.h"
#include "app/base/settings.h"
#include "app/diagnostics/reporter.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "engine/content/assets.h"
#include "engine/io/http_server.h"
#include "engine/text/json.h"
#include "startup/developer/develop_helper.h"
#include "test_app.h"

namespace client {
namespace {

// Plays the wiki, the tracker, the chat and the address look-up.
class IssueReporterTest : public testing::Test {
 protected:
  TestApp app;
  struct Heard {
    std::string what, body, authorization;
  };
  std::vector<Heard> heard;
  int failAfter = 100;

  HttpServer server{[this](const HttpServer::Request& request) -> HttpServer::Answer {
    std::string authorization;
    for (const auto& [name, value] : request.headers)
      if (name == "Authorization") authorization = value;
    heard.push_back({request.method + " " + request.path, request.body, authorization});
    if (static_cast<int>(heard.size()) > failAfter) return {.status = 500};
    if (request.path == "/ip") return {.body = "1.2.3.4"};
    if (request.path.ends_with("/attachment"))
      return {.body = R"({"_links": {"base": "http://wiki"},
                          "results": [{"_links": {"download": "/file"}}]})"};
    return {
        .body =
            R"({"id": 7, "key": "GAME-1", "_links": {"base": "http://wiki", "webui": "/page"}})"};
  }};
  Ref<IssueReporter> reporter = SceneObject::Create("Tools")->AddComponent<IssueReporter>();

  IssueReporterTest() {
    Settings::IssueReports& settings = Settings::Current().issueReports;
    settings.id = "me@kavrin";
    settings.apiKey = "key";
    settings.wikiUrl = server.Url() + "/wiki";
    settings.jiraUrl = server.Url() + "/issue";
    settings.jiraBrowseUrl = "http://tracker";
    settings.teamsWebhookUrl = server.Url() + "/chat";
    settings.teamsWebhookUrlJira = server.Url() + "/chat-of-issues";
    settings.publicIpUrl = server.Url() + "/ip";
    DevelopHelper::Data().ID = "player";
    MyInfo::Instance().SetNickName("<Kim>");
  }
  std::string Names() const {
    std::string names;
    for (const Heard& each : heard) names += each.what + "\n";
    return names;
  }
  Json LastBody() const { return Json::Parse(heard.back().body); }
};

TEST_F(IssueReporterTest, APageWithTheScreenAndAMessage) {
  reporter->ReportWiki();
  ASSERT_TRUE(app.Until([&] { return heard.size() == 5; }, 5)) << Names();
  EXPECT_EQ(Names(),
            "GET /ip\nPOST /wiki\nPOST /wiki/7/child/attachment\nPUT /wiki/7\nPOST /chat\n");
  EXPECT_EQ(heard[1].authorization, "Basic bWVAa2F2cmluOmtleQ==");
  EXPECT_EQ(heard.back().authorization, "");

  Json page = Json::Parse(heard[3].body);
  EXPECT_EQ(page["version"]["number"].Int(), 2);
  std::string content = page["body"]["storage"]["value"].Text();
  EXPECT_NE(content.find("<p><b>NickName : &lt;Kim&gt;</b></p><p><b>MyIP : 1.2.3.4</b></p>"),
            content.npos)
      << content;
  std::string file = heard[2].body.substr(heard[2].body.find("\r\n\r\n") + 4);
  Ref<Texture> picture = Texture::Decode(file);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->width, 1280);
  EXPECT_EQ(LastBody()["text"].Text(),
            "<p><b>Pid :</b> player</p><p><b>Nickname :</b> &lt;Kim&gt;</p>"
            "<p><b>ScreenShot :</b> <a href=\"http://wiki/file\">http://wiki/file</a></p>"
            "<p><b>WikiPage :</b> <a href=\"http://wiki/page\">http://wiki/page</a></p>");
}

TEST_F(IssueReporterTest, AnIssueWithTheLogs) {
  Managers::AddReporter();
  DebugLog::KELog("a line");
  DebugLog::KESendLog("{}", "Some_Req", true);
  reporter->ReportJira();
  ASSERT_TRUE(app.Until([&] { return heard.size() == 11; }, 5)) << Names();
  EXPECT_NE(heard[4].body.find("a line"), std::string::npos);
  EXPECT_EQ(heard[6].body.find("a line"), std::string::npos);
  EXPECT_NE(heard[6].body.find("Some_Req"), std::string::npos);
  EXPECT_EQ(Json::Parse(heard[7].body)["version"]["number"].Int(), 4);

  std::string environment = Json::Parse(heard[9].body)["fields"]["environment"].Text();
  EXPECT_TRUE(
      environment.starts_with("**ScreenShot :**http://wiki/file\n"
                              "**LogFile :**http://wiki/file\n"
                              "**NetLogFile :**http://wiki/file\n\n*Date : "))
      << environment;
  EXPECT_EQ(heard.back().what, "POST /chat-of-issues");
  std::string text = LastBody()["text"].Text();
  EXPECT_EQ(text.find("LogFile"), text.npos);
  EXPECT_NE(text.find("http://tracker/browse/GAME-1"), text.npos) << text;
}

TEST_F(IssueReporterTest, AFailureEndsItWithoutAMessageAndTellsNoKey) {
  failAfter = 2;
  reporter->ReportWiki();
  app.Run(2);
  EXPECT_EQ(heard.size(), 3u) << Names();
  ASSERT_EQ(app.Errors().size(), 1u);
  EXPECT_EQ(app.Errors()[0].find("127.0.0.1"), std::string::npos) << app.Errors()[0];
  EXPECT_TRUE(app.TookError("The report ends"));
}

}  // namespace
}  // namespace client
