/*
 * Plain records whose nesting mirrors the JSON they are turned into. Several members start with
 * usable values, so the reporter fills in only what differs from one report to the next.
 */
#pragma once
// The JSON bodies that the issue reporter sends to the wiki, the tracker and the team's chat.

namespace client {

struct WikiForm {
  RECORD(WikiForm)
  struct Space {
    RECORD(Space)
    std::string key;
  };
  struct Storage {
    RECORD(Storage)
    std::string value, representation;
  };
  struct Body {
    RECORD(Body)
    Storage storage;
  };
  struct Ancestor {
    RECORD(Ancestor)
    int id = 0;
  };
  // A new page starts at 1, and an update must carry the next number.
  struct Version {
    RECORD(Version)
    int number = 1;
  };

  std::string title, type;
  Space space;
  Body body;
  // One entry exists from the start, because the reporter writes to ancestors[0] without adding
  // it.
  std::vector<Ancestor> ancestors = std::vector<Ancestor>(1);
  Version version;
};

struct JiraForm {
  RECORD(JiraForm)
  struct Project {
    RECORD(Project)
    std::string key;
  };
  // CreateIssue leaves this id alone, so its issues share one type.
  struct IssueType {
    RECORD(IssueType)
    std::string id = "10239";
  };
  struct Priority {
    RECORD(Priority)
    std::string iconUrl, id = "3", name = "Medium";
  };
  struct Issue {
    RECORD(Issue)
    Project project;
    std::string summary, description;
    IssueType issuetype;
    // A plain string, not the Environment record further down.
    std::string environment;
    Priority priority;
    // Optional, so that "not given" differs from an empty list.
    std::optional<std::vector<std::string>> versions;
  };

  // The tracker's format for rich text. Reports send plain text instead.
  struct Attr {
    RECORD(Attr)
    std::string href;
  };
  struct Mark {
    RECORD(Mark)
    Attr attrs;
    std::string type;
  };
  struct ContentInfo {
    RECORD(ContentInfo)
    std::vector<Mark> marks;
    std::string text, type = "text";
  };
  struct ContentItem {
    RECORD(ContentItem)
    std::vector<ContentInfo> content;
    std::string type = "paragraph";
  };
  struct Environment {
    RECORD(Environment)
    std::vector<ContentItem> content;
    std::string type = "doc";
    int version = 1;
  };

  Issue fields;
  std::optional<std::string> update;
};

struct TeamsWebhookForm {
  RECORD(TeamsWebhookForm)
  std::string context, type, themeColor, title, text;
};

}  // namespace client
