/*
 * Drives the client against a local server that answers from a script, and checks how often it
 * sends, what it returns and what it logs. Post starts a request and steps the app until it is
 * done; meanwhile the server's handler records each body, and the number of bodies picks the next
 * answer. The rig thus needs at least one answer.
 */
#include "devtools/harness/sample_rest_client.h"
#include "engine/io/http_server.h"
#include "test_app.h"

namespace slots::sample {
namespace {

// A client, and a server that gives its answers in turn and then repeats the last.
struct RestRig {
  explicit RestRig(std::vector<HttpServer::Answer> list) : answers(std::move(list)) {
    client->onErrorLogOccurred.Add([this](const std::string& line) { errorLine = line; });
  }
  SampleLoginResponse Post(Json body, SampleRestClient::Options options = {}) {
    auto request = client->Post<SampleLoginResponse>(server.Url(), body, options);
    // Still pending here: the answer can only come while Until steps the app.
    EXPECT_FALSE(request.isSuccess());
    EXPECT_TRUE(app.Until([&] { return request.isDone(); }, 60));
    return request.data().value_or(SampleLoginResponse());
  }

  TestApp app;
  std::vector<HttpServer::Answer> answers;
  std::vector<std::string> bodies;
  std::string errorLine;
  HttpServer server{[this](const HttpServer::Request& request) {
    bodies.push_back(request.body);
    return answers[std::min(bodies.size(), answers.size()) - 1];
  }};
  Ref<SampleRestClient> client = SceneObject::Create("Client")->AddComponent<SampleRestClient>();
};

TEST(SampleRestClient, RetriesEachKindOfFailureWithinItsOwnBudget) {
  // Failed requests and unusable bodies are counted apart, each against retry. With retry 3 the
  // alternating case survives three of both and stops at the fourth 500, after 7 attempts. A body
  // that can't be used still leaves isSuccess true, and only ret tells of it.
  const HttpServer::Answer good{.body = R"({"data":{"coin":5}})"}, broken{.status = 500}, empty;
  const struct {
    const char* name;
    std::vector<HttpServer::Answer> answers;
    int retry;
    size_t attempts;
    bool isSuccess;
    int ret;
  } cases[] = {
      {"recovers", {broken, empty, good}, 3, 3, true, 0},
      {"error status", {broken}, 3, 4, false, 1},
      {"sent once", {broken, good}, 0, 1, false, 1},
      {"silence", {{.never = true}}, 1, 2, false, 1},
      {"empty", {empty}, 3, 4, true, 1},
      {"no object", {{.body = "[1]"}}, 3, 4, true, 1},
      {"alternating", {broken, empty, broken, empty, broken, empty, broken}, 3, 7, false, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    RestRig rig(each.answers);
    SampleLoginResponse answer = rig.Post(Json::Object(), {.timeOut = 1, .retry = each.retry});
    EXPECT_EQ(rig.bodies.size(), each.attempts);
    EXPECT_EQ(answer.isSuccess, each.isSuccess);
    EXPECT_EQ(answer.ret, each.ret);
    EXPECT_EQ(answer.data.coin, each.ret == 0 ? 5 : 0);
    EXPECT_EQ(answer.error.empty(), each.ret == 0);
    EXPECT_EQ(rig.errorLine.empty(), each.ret == 0);
  }
}

TEST(SampleRestClient, DefaultMessagesReplaceMembersOfTheBody) {
  RestRig rig({{}});
  rig.client->AddDefaultMessage("userid", 7);
  EXPECT_EQ(rig.Post(Json::Object({{"userid", 1}, {"name", "é"}})).error,
            "Json parsing error (200)");
  // The default takes the place of the body's own userid, and a character outside ASCII is sent as
  // a question mark.
  EXPECT_EQ(rig.bodies.at(0), R"({"userid":7,"name":"?"})");
  EXPECT_TRUE(rig.errorLine.starts_with("statusCode : 200, downloadedBytes : 0, retryCount : 4,"));
}

}  // namespace
}  // namespace slots::sample
