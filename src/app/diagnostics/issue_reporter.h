#pragma once

namespace client {

// Files what is on the screen as an issue, for test builds: a page in the team's wiki with the
// screen, the log and who and where the player is, and a message with its link to the team's chat.
// Where that is: Settings::issueReports. A report that fails ends where it stands.
class IssueReporter : public Component {
  COMPONENT(IssueReporter, Component)
 public:
  void ReportWiki();
  void ReportJira();  // with an issue in the tracker as well

 private:
  Routine StartReport(std::string webhookUrl, bool createJira);
};

}  // namespace client
