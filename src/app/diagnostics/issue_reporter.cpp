/*
 * Collects a report from the running game, files it on the wiki and tells the team by chat.
 * StartReport runs as one routine: it gathers player and device details, creates a page, then
 * attaches a screenshot and, if a log viewer exists, two log files. ReportWiki ends with a chat
 * message that links the page; ReportJira opens a tracker issue and links that instead. WikiPage
 * carries the state between requests, since each attachment extends its content and raises its
 * version. A failed request throws, which ends the remaining steps.
 */
#include "app/diagnostics/issue_reporter.h"

#include "app/base/log.h"
#include "app/base/settings.h"
#include "app/data/mediator.h"
#include "app/device/device_info.h"
#include "app/device/publisher.h"
#include "app/diagnostics/issue_forms.h"
#include "app/diagnostics/reporter.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/texts/html.h"
#include "app/texts/localize.h"
#include "engine/content/picture.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/text/format.h"
#include "engine/text/json.h"

namespace client {

FIELDS(IssueReporter)
METHODS(IssueReporter, ReportWiki, ReportJira)

namespace {

std::string Now() { return DateTime::Now().ToText("yyyyMMdd_HHmmss"); }

// --- requests. Errors leave the address out, because a webhook's address is a secret.

Task<std::string> Send(HttpRequest request) {
  // Zero counts as "no limit given" and becomes 100; the address lookup below sets its own 30.
  if (request.timeout == 0) request.timeout = 100;
  HttpAnswer answer = co_await Http::Send(std::move(request));
  // The exception passes through the awaiting tasks up to StartReport, which does not catch it, so
  // later steps never work with a missing page or address.
  if (!answer.Ok()) throw std::runtime_error("The report ends: " + answer.error);
  co_return answer.body;
}

std::string Authorization() {
  const Settings::IssueReports& settings = Settings::Current().issueReports;
  // HTTP Basic authentication wants the id and the key joined by a colon and then written in
  // Base64.
  return "Basic " + crypto::Base64(settings.id + ":" + settings.apiKey);
}

Task<Json> ReqData(std::string url, std::string method, Json body) {
  co_return Json::Parse(co_await Send({.method = std::move(method),
                                       .url = std::move(url),
                                       .headers = {{"Content-Type", "application/json"},
                                                   {"Accept", "application/json"},
                                                   {"Authorization", Authorization()}},
                                       .body = body.Write()}));
}

Task<Json> ReqFileUpLoad(std::string url, std::string fileName, std::string bytes) {
  // The X-Atlassian-Token header switches off the server's cross-site check, which would otherwise
  // reject a form upload. No Content-Type is given for the request, because a form's type has to
  // name the boundary between its parts.
  co_return Json::Parse(co_await Send({.method = "POST",
                                       .url = std::move(url),
                                       .headers = {{"Accept", "application/json"},
                                                   {"X-Atlassian-Token", "nocheck"},
                                                   {"Authorization", Authorization()}},
                                       .form = {{.name = "file",
                                                 .value = std::move(bytes),
                                                 .fileName = std::move(fileName),
                                                 .fileType = "application/json"}}}));
}

Routine SendToChat(std::string webhookUrl, std::string title, std::string text) {
  TeamsWebhookForm card{.context = "https://schema.org/extensions",
                        .type = "MessageCard",
                        .themeColor = "0072C6",
                        .title = std::move(title),
                        .text = std::move(text)};
  // Goes without the Authorization header, so the credentials for wiki and tracker are not sent to
  // the chat service. The answer is not needed and is dropped.
  co_await Send({.method = "POST",
                 .url = std::move(webhookUrl),
                 .headers = {{"Content-Type", "application/json"}},
                 .body = WriteRecord(card)});
  DebugLog::KELog("Send msg!");
}

// --- who and where the player is

using BaseInfo = std::vector<std::pair<const char*, std::string>>;

Task<BaseInfo> CollectBaseInfo() {
  // The public address comes from a web request. In StartReport this is the first one, so a
  // failure here ends the report before a page exists.
  std::string address =
      co_await Send({.url = Settings::Current().issueReports.publicIpUrl, .timeout = 30});
  co_return BaseInfo{{"Date", Now()},
                     {"PID", MyInfo::Instance().PID()},
                     {"NickName", Mediator::NickName()},
                     {"MyIP", address},
                     {"Config", Managers::Publisher().CurrentPlatform().GetConfigUrl()}};
}
std::string ToHtml(const BaseInfo& info) {
  std::string html;
  // Values such as the nickname are free text; unescaped, a "<" or "&" in them would break the
  // page's markup. The labels are fixed and need no escaping.
  for (const auto& [label, value] : info)
    html += Format("<p><b>{0} : {1}</b></p>", label, EscapeHtml(value));
  return html + "<p></p><p><b>DeviceInfo</b> : \n" + EscapeHtml(WriteRecord(DeviceInfo())) + "</p>";
}
std::string ToMarkDown(const BaseInfo& info) {
  std::string text;
  // Asterisks mark bold text in the tracker: the label PID with the value 42 becomes "*PID : 42*".
  for (const auto& [label, value] : info) text += Format("*{0} : {1}*\n", label, value);
  return text + "*DeviceInfo* : \n" + WriteRecord(DeviceInfo(), true);
}

std::string LinkLine(std::string_view label, std::string_view address) {
  // The address fills {1} twice, as the link's target and as its visible text, and is escaped for
  // both.
  return Format("<p><b>{0} :</b> <a href=\"{1}\">{1}</a></p>", label, EscapeHtml(address));
}

// --- the page

struct WikiPage {
  // The content is the whole page body. It grows with each attachment and is sent in full on each
  // update.
  std::string title, content;
  std::string url, link;  // for requests and for people
  int version = 1;

  // Serves creation and update alike, so an update repeats the title, space and parent along with
  // the new content.
  Json ToJson() const {
    WikiForm form;
    form.title = title;
    form.type = "page";
    form.space.key = "GDD";
    // The "storage" representation is the wiki's XML-based format, so the content has to be
    // well-formed markup.
    form.body.storage = {.value = content, .representation = "storage"};
    form.ancestors[0].id = Settings::Current().issueReports.rootPageId;
    form.version.number = version;
    return engine::ToJson(form);
  }

  Routine Create() {
    const std::string& wiki = Settings::Current().issueReports.wikiUrl;
    Json made = co_await ReqData(wiki, "POST", ToJson());
    // Attach builds its requests on this address, so Create must finish first. Page id 12 gives
    // the wiki address followed by "/12".
    url = wiki + "/" + made.At("id").Text();
    link = made.At("_links").At("base").Text() + made["_links"].At("webui").Text();
    DebugLog::KELog("Create wiki Page!");
  }

  // Returns the attachment's address. The file also stays in the data folder until the next report.
  Task<std::string> Attach(std::string fileName, std::string bytes, std::string shownAs) {
    // Has to come before the upload, which moves the name and the bytes away.
    files::Write(files::DataFolder() + "/" + fileName, bytes);
    Json made =
        co_await ReqFileUpLoad(url + "/child/attachment", std::move(fileName), std::move(bytes));
    // The upload only stores the file with the page. To show it, the markup is added to the
    // content and the page is sent again with the next version number: three attachments take it
    // from 1 to 4.
    content += shownAs;
    ++version;
    co_await ReqData(url, "PUT", ToJson());
    co_return made.At("_links").At("base").Text() +
        made["results"][0].At("_links").At("download").Text();
  }

  Task<std::string> AttachScreen() {
    Ref<Texture> screen = CaptureScreen();
    std::string bytes = EncodePng(*screen);
    // The encoded bytes are a string of their own, so the texture can be released before the
    // upload instead of being held until it ends.
    DestroyAsset(screen);
    return Attach("CurScene.png", std::move(bytes),
                  "<p><ac:image ac:height=\"500\"><ri:attachment ri:filename=\"CurScene.png\"/>"
                  "</ac:image></p>");
  }

  Task<std::string> AttachLog(std::string fileName, const std::deque<std::string>& lines,
                              bool (*isWanted)(std::string_view line)) {
    // The UTF-8 byte order mark, which tells text viewers how to decode the file.
    std::string text = "\xEF\xBB\xBF";
    // This method is no coroutine: the lines are copied into the text during the call, so log
    // lines added during the upload cannot disturb the loop.
    for (const std::string& line : lines)
      if (isWanted(line)) text += line + "\n";
    // Must be built before the file name is moved into Attach. The new GUID gives each file view
    // on the page an id of its own.
    std::string shownAs = Format(
        "<ac:structured-macro ac:name =\"view-file\" ac:schema-version=\"1\" ac:macro-id=\"{0}\">"
        "<ac:parameter ac:name=\"name\"><ri:attachment ri:filename=\"{1}\"/></ac:parameter>"
        "<ac:parameter ac:name=\"height\">250</ac:parameter></ac:structured-macro>",
        crypto::NewGuid(), fileName);
    return Attach(std::move(fileName), std::move(text), std::move(shownAs));
  }
};

bool IsMessageDump(std::string_view line) {
  // Either marker is enough, so the network log holds both directions of traffic, in the order of
  // the full log.
  return line.find("[>SEND<]") != line.npos || line.find("[>RECV<]") != line.npos;
}

// --- the issue

// Returns the address of the issue's page.
Task<std::string> CreateIssue(std::string summary, std::string environment) {
  const Settings::IssueReports& settings = Settings::Current().issueReports;
  JiraForm form;
  form.fields.project.key = settings.jiraProject;
  form.fields.summary = std::move(summary);
  // The fixed Korean text asks the reader to write up the issue; the collected details go into the
  // environment field.
  form.fields.description = "**이슈 내용 정리 부탁 드립니다.**";
  form.fields.environment = std::move(environment);
  form.fields.priority.iconUrl = settings.priorityIconHost + "/images/icons/priorities/medium.svg";
  Json made = co_await ReqData(settings.jiraUrl, "POST", ToJson(form));
  DebugLog::KELog("Create Jira Page!");
  co_await Seconds(0.2);
  // The page for people is addressed by the issue's key, so a key "AB-12" ends the link with
  // "/browse/AB-12".
  co_return settings.jiraBrowseUrl + "/browse/" + made.At("key").Text();
}

}  // namespace

void IssueReporter::ReportWiki() {
  StartRoutine(StartReport(Settings::Current().issueReports.teamsWebhookUrl, false));
}
void IssueReporter::ReportJira() {
  StartRoutine(StartReport(Settings::Current().issueReports.teamsWebhookUrlJira, true));
}

// The address is taken by value because the routine goes on after the method that started it has
// returned.
Routine IssueReporter::StartReport(std::string webhookUrl, bool createJira) {
  WikiPage page;
  // The time, exact to the second, keeps titles apart; the wiki refuses two pages of the same
  // title in one space.
  page.title = Now() + "_" + Mediator::NickName();
  // Set before Create, so the first version of the page already shows the player and the device.
  page.content = ToHtml(co_await CollectBaseInfo());
  co_await page.Create();
  std::string msgTeams =
      Format("<p><b>Pid :</b> {0}</p><p><b>Nickname :</b> {1}</p>",
             EscapeHtml(MyInfo::Instance().PID()), EscapeHtml(Mediator::NickName()));
  std::string markDownMsg;
  co_await Seconds(0.2);

  // The picture must be of a finished frame. AttachScreen captures it during the call, before its
  // first request, so no wait may come between these two lines.
  co_await EndOfFrame();
  std::string link = co_await page.AttachScreen();
  markDownMsg += "**ScreenShot :**" + link + "\n";
  msgTeams += LinkLine("ScreenShot", link);
  DebugLog::KELog("Capture screen!");

  // Without a log viewer both files are skipped, and the report still goes out with its
  // screenshot.
  if (Ref<Reporter> viewer = Managers::Reporter()) {
    // Log links go into the issue if one is created and into the chat message otherwise, whereas
    // the screenshot's link above is added to both texts.
    auto tell = [&](std::string_view label, const std::string& address) {
      if (createJira)
        markDownMsg += Format("**{0} :**{1}\n", label, address);
      else
        msgTeams += LinkLine(label, address);
    };
    auto all = [](std::string_view) { return true; };
    tell("LogFile", co_await page.AttachLog("LogFile.txt", viewer->lines, all));
    DebugLog::KELog("Make logfile!");
    tell("NetLogFile", co_await page.AttachLog("NetLogFile.txt", viewer->lines, IsMessageDump));
    DebugLog::KELog("Make Netlogfile!");
  }

  std::string title = "Project_" + LocalizeWapper::AppName();
  if (!createJira) {
    co_await SendToChat(webhookUrl, title + "_Issue", msgTeams + LinkLine("WikiPage", page.link));
    co_return;
  }
  // The details are collected a second time, so the issue's Date is later than that on the page,
  // and the public address is requested again.
  std::string environment = markDownMsg + "\n" + ToMarkDown(co_await CollectBaseInfo());
  std::string issue =
      co_await CreateIssue(Now() + "_" + Mediator::NickName() + "_제목", std::move(environment));
  // Comes last because it needs the issue's address: if creating the issue fails, no chat message
  // is sent, though the wiki page remains.
  co_await SendToChat(webhookUrl, title + "_Jira_Ticket",
                      "<p><b>deviceName :</b> " + EscapeHtml(DeviceInfo().deviceName) + "</p>" +
                          msgTeams + LinkLine("JiraPage", issue));
}

}  // namespace client
