/*
 * Lists the fields of the wiki, tracker and chat forms, nested records included, for their
 * conversion to JSON. The lists repeat the header's members by name, so a member renamed there has
 * to be renamed here as well.
 */
#include "app/diagnostics/issue_forms.h"

namespace client {

FIELDS(WikiForm::Space, key)
FIELDS(WikiForm::Storage, value, representation)
FIELDS(WikiForm::Body, storage)
FIELDS(WikiForm::Ancestor, id)
FIELDS(WikiForm::Version, number)
FIELDS(WikiForm, title, type, space, body, ancestors, version)

FIELDS(JiraForm::Project, key)
FIELDS(JiraForm::IssueType, id)
FIELDS(JiraForm::Priority, iconUrl, id, name)
FIELDS(JiraForm::Issue, project, summary, description, issuetype, environment, priority, versions)
FIELDS(JiraForm::Attr, href)
FIELDS(JiraForm::Mark, attrs, type)
FIELDS(JiraForm::ContentInfo, marks, text, type)
FIELDS(JiraForm::ContentItem, content, type)
FIELDS(JiraForm::Environment, content, type, version)
FIELDS(JiraForm, fields, update)

FIELDS(TeamsWebhookForm, context, type, themeColor, title, text)

}  // namespace client
