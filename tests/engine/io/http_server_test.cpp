/*
 * Tests the HttpServer that other tests use as a partner, together with the Patience that spaces
 * out repeated requests. A handler turns each request into an Answer whose fields also describe
 * trouble: a delay, a pause, a cut or silence. The client side sends through Http::Send and lets
 * the app run until the calls are done. The first two tests use TestApp, the last an App in real
 * time, where the thread that runs the handlers matters.
 */
#include "engine/io/http_server.h"

#include "test_app.h"

namespace engine {
namespace {

TEST(HttpServer, AnswersWellOrBadlyAsItIsTold) {
  TestApp app;
  HttpServer server([](const HttpServer::Request& request) -> HttpServer::Answer {
    std::string name = request.path.substr(1);
    // A delay holds back the whole answer, while a pause comes after a part of the body has been
    // sent. cutAt breaks the connection after that many bytes.
    if (name == "late") return {.body = "late", .delay = 5};
    if (name == "slow") return {.body = "slowly", .pause = 5};
    if (name == "half") return {.body = "halved", .cutAt = 3};
    if (name == "none") return {.never = true};
    if (name == "lost") return {.status = 404};
    return {.body = request.method + " " + name + " " + request.query + " " + request.body,
            .headers = {{"X-Kind", "echo"}}};
  });
  auto get = [&](const char* path, std::string method = "GET") {
    return Http::Send(
        {.method = method, .url = server.Url() + path, .body = method == "PUT" ? "me" : ""});
  };
  HttpCall echo = get("/a%20b?c=d", "PUT"), head = get("/", "HEAD"), late = get("/late"),
           slow = get("/slow"), half = get("/half"), none = get("/none"), lost = get("/lost");
  ASSERT_TRUE(app.Until([&] { return echo.IsDone() && head.IsDone() && half.IsDone(); }, 1));
  EXPECT_EQ(echo.Answer().body, "PUT a b c=d me");
  EXPECT_EQ(echo.Answer().Header("x-kind"), "echo");
  // Without a name, query or body the echo is "HEAD" and three spaces, which makes 7 bytes. HEAD
  // states that length without sending them.
  EXPECT_EQ(head.Answer().Header("Content-Length"), "7");
  EXPECT_EQ(half.Answer().failure, HttpFailure::Connection);
  EXPECT_EQ(lost.Answer().error, "HTTP/1.1 404 Not Found");
  // Three of the six bytes of "slowly" arrive before the pause of 5 seconds, so progress can be
  // seen midway.
  EXPECT_EQ(slow.ReceivedBytes(), 3u);
  EXPECT_EQ(slow.ExpectedBytes(), 6u);
  EXPECT_FALSE(late.IsDone());
  app.Run(6);
  EXPECT_EQ(late.Answer().body, "late");
  EXPECT_EQ(slow.Answer().body, "slowly");
  EXPECT_FALSE(none.IsDone());
}

TEST(Patience, ABusyServiceIsAskedAgainWithGrowingPauses) {
  using Answer = HttpServer::Answer;
  // The pauses grow from 2 to 6 seconds, hence requests at 0, 2 and 8; a further one would go
  // beyond a patience of 10. With a silent server the timeout of 20 comes first, so the second
  // request falls at 20 + 2 = 22. A patience of 0 still allows one repetition, at once.
  struct {
    const char* name;
    Answer trouble;
    double busyFor, patience;
    std::vector<double> asked;  // after so many seconds
    bool isAnswered;
  } cases[] = {
      {"a second's outage", {.status = 503}, 1.5, 10, {0, 2}, true},
      {"a longer one", {.status = 500}, 5, 10, {0, 2, 8}, true},
      {"no end", {.status = 503}, 100, 10, {0, 2, 8}, false},
      {"broken off", {.body = "half", .cutAt = 2}, 1, 10, {0, 2}, true},
      {"a lost answer, noticed late", {.never = true}, 1, 10, {0, 22}, true},
      {"silence", {.never = true}, 100, 10, {0, 22}, false},
      {"a refusal", {.status = 404}, 1, 10, {0}, false},
      {"somebody waits", {.status = 503}, 100, 0, {0, 0}, false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    TestApp app;
    const double begin = Clock::Real();
    std::vector<double> asked;
    HttpServer server([&](const HttpServer::Request&) -> Answer {
      asked.push_back(std::floor(Clock::Real() - begin));
      return Clock::Real() - begin < each.busyFor ? each.trouble : Answer{.body = "here I am"};
    });
    HttpAnswer answer;
    auto ask = [&]() -> Routine {
      Patience patience(each.patience);
      // A refusal such as 404 does not count as busy, so the loop ends before it waits. Otherwise
      // Wait decides whether there is patience left for another round.
      do answer = co_await Http::Send({.url = server.Url(), .timeout = 20});
      while (answer.IsBusy() && co_await patience.Wait());
    };
    RoutineHandle asking = Forget(ask());
    EXPECT_TRUE(app.Until([&] { return !asking.IsRunning(); }, 60));
    EXPECT_EQ(asked, each.asked);
    EXPECT_EQ(answer.Ok(), each.isAnswered);
  }
}

// In real time sockets have a thread of their own; handlers stay on the main thread.
TEST(HttpServer, HandlersRunOnTheMainThread) {
  App app({.quiet = true});
  std::vector<std::thread::id> on;
  HttpServer server([&](const HttpServer::Request&) -> HttpServer::Answer {
    on.push_back(std::this_thread::get_id());
    // A megabyte with a pause in it takes more than one piece to send, so the transfer outlasts
    // the handler's return.
    return {.body = std::string(1 << 20, 'x'), .pause = 0.01};
  });
  auto ask = [](std::string url, int& left) -> Routine {
    HttpAnswer answer = co_await Http::Send({.url = url});
    EXPECT_EQ(answer.body.size(), 1u << 20);
    // The counter lives in the test and is shared by the three routines. The last to finish ends
    // Run, which would otherwise go on.
    if (--left == 0) App::Current().Quit();
  };
  int left = 3;
  for (int i = 0; i < 3; ++i) Forget(ask(server.Url(), left));
  app.Run();
  EXPECT_EQ(on, std::vector(3, std::this_thread::get_id()));
}

}  // namespace
}  // namespace engine
