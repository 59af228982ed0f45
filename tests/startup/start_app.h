#pragma once
// A run from the first scene on, with all of the practice operator's services.
#include "app/data/config.h"
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/localize.h"
#include "engine/core/scenes.h"
#include "engine/text/text.h"
#include "lobby/scene/lobby_scene_root.h"
#include "practice/content_server.h"
#include "practice/operator.h"
#include "practice/platform_service.h"
#include "startup/login_scene_root.h"
#include "test_app.h"

namespace client {

struct StartApp {
  explicit StartApp(std::string dataFolder = {})
      : StartApp(AppOptions{.dataFolder = std::move(dataFolder)}) {}
  explicit StartApp(AppOptions options) : app(std::move(options)) {
    app->OnLog.Add([this](LogLevel, const std::string& line) { log += line + "\n"; });
  }

  TestApp app;
  std::string log;
  practice::ContentServer& content = practice::ContentServer::Current();
  practice::PlatformService& platform = practice::PlatformService::Current();
  practice::Operator& op = practice::Operator::Current();

  static std::string Text(std::string_view key) { return LocalizeWapper::GetString(key); }
  void Start() { Scenes::Current().Load("Scene_BI"); }
  // By its text's key.
  testing::AssertionResult Sees(std::string_view key, double seconds = 60) {
    return app.Sees(Text(key), seconds);
  }
  std::string LogLineWith(std::string_view part) const {  // empty: none
    for (const std::string& line : text::Split(log, "\n"))
      if (line.find(part) != line.npos) return line;
    return {};
  }
  // The scene is there, and the way to it is gone.
  bool IsIn(std::string_view scene) const {
    return Scenes::Current().IsLoaded(scene) && !Scenes::Current().IsLoaded("Scene_MoveScene");
  }
  bool Reaches(std::string_view scene) {
    return app.Until([&] { return IsIn(scene); }, 60);
  }
  // To the sign-in buttons, and from there on as a guest.
  void SignIn() {
    Start();
    ASSERT_TRUE(Sees("LOGIN_AS_GUEST"));
    app.Press("Guest");
  }
};

}  // namespace client
