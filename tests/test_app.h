#pragma once
// A run for one test: virtual time, fixed chance, no console. Errors in the log fail the test
// unless it expects them.
//
//   TestApp app;
//   PopupShop& shop = app.Open<PopupShop>();
//   app.Press(shop.buyButton);
//   EXPECT_TRUE(app.Until([&] { return shop.IsBought(); }));
#include <gtest/gtest.h>

#include "engine/content/content.h"
#include "engine/content/content_file.h"
#include "engine/content/localization.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "terminal/player.h"

namespace engine {

class TestApp {
 public:
  explicit TestApp(AppOptions options = {}) : app_(WithDefaults(std::move(options))) {
    if (app_.options.contentFolder == AppOptions().contentFolder) {
      static const auto files = std::make_shared<const ContentFiles>(app_.options.contentFolder);
      RunState<std::shared_ptr<const ContentFiles>>() = files;
    }
    app_.OnProblem.Add([this](LogLevel level, const std::string& text) {
      if (level == LogLevel::Error) errors_.texts.push_back(text);
    });
  }

  App& operator*() { return app_; }
  App* operator->() { return &app_; }

  // --- time
  void Step(int frames = 1) {
    while (frames-- > 0) app_.Step(kFrame);
  }
  void Run(double seconds) { Step(static_cast<int>(std::ceil(seconds / kFrame - 1e-6))); }
  // Steps until the condition holds; false if that takes longer than so many seconds.
  template <class F>
  bool Until(F condition, double seconds = 30) {
    for (double end = Clock::Real() + seconds; !condition(); Step())
      if (Clock::Real() >= end) return false;
    return true;
  }

  // --- screens
  // A copy of the template of that name, by default the one named after the class.
  template <class T>
  T& Open(std::string_view name = T::StaticClass().name, Ref<SceneObject> parent = {}) {
    Ref<T> original = Content::Current().Load<T>(name);
    if (!original) throw std::runtime_error("no template " + std::string(name));
    return *Instantiate(original, parent);
  }

  // --- the player. What a player can't do now fails the test and says why.
  void Press(Ref<Component> control) {
    PressResult result = engine::Press(control);
    EXPECT_TRUE(result) << result.obstacle;
  }
  void Type(Ref<Component> inputField, std::string_view text) {
    PressResult result = EnterText(inputField, text);
    EXPECT_TRUE(result) << result.obstacle;
  }
  // The same by the text or name of a control, as the terminal shows it.
  void Press(std::string_view name) {
    std::optional<client::ScreenItem> item = client::ScreenText::Reach(name);
    ASSERT_TRUE(item) << "there is no control " << name << " on this screen:\n" << ScreenInWords();
    EXPECT_EQ(item->Press(), "") << CanPress(item->control).obstacle;
  }
  void Type(std::string_view name, std::string_view text) { Type(FindControl(name), text); }
  bool Shows(std::string_view text) const { return client::ScreenText::Read().Shows(text); }
  // Waits until the screen shows the words. Reading it is slow, so that it is done every few
  // frames.
  testing::AssertionResult Sees(std::string_view words, double seconds = 30) {
    if (Until([&] { return Shows(words) || (Step(3), false); }, seconds))
      return testing::AssertionSuccess();
    return testing::AssertionFailure() << "no \"" << words << "\" in:\n" << ScreenInWords();
  }
  std::string ScreenInWords() const {
    std::string all;
    for (const std::string& line : client::ScreenText::Read().Lines({})) all += line + "\n";
    return all;
  }
  // Texts are Korean, as the client chooses them, unless a test names "en"; LANG never counts.
  void SetLocale(std::string_view code) { Localization::Current().ShowWordingOf(code); }
  // A line of the terminal, such as "drag Card up" or "deal link", played to its end. Answers why
  // it failed; empty if it worked.
  [[nodiscard]] std::string Try(std::string line) {
    std::string failure;
    RoutineHandle running = Forget(Play(std::move(line), failure));
    while (running.IsRunning()) Step();
    return failure;
  }
  void Do(const std::string& line) { EXPECT_EQ(Try(line), "") << line; }
  // The phone's back button, pressed and released.
  void Back() {
    Input::Current().PressKey(Key::Escape);
    Step(2);
  }

  // --- errors
  // Whether an error with that text was logged since the last call; it then counts as expected.
  bool TookError(std::string_view part) {
    return std::erase_if(errors_.texts,
                         [&](const std::string& e) { return e.find(part) != e.npos; }) > 0;
  }
  const std::vector<std::string>& Errors() const { return errors_.texts; }

  static constexpr double kFrame = 1 / 60.;

 private:
  static Ref<Component> FindControl(std::string_view name) {
    std::optional<client::ScreenItem> item = client::ScreenText::Reach(name);
    return item ? item->control : nullptr;
  }
  static Routine Play(std::string line, std::string& failure) {
    client::TerminalPlayer player(10);
    try {
      co_await player.Do(std::move(line));
    } catch (const std::exception& error) {
      failure = error.what();
    }
  }
  static AppOptions WithDefaults(AppOptions options) {
    if (!options.seed) options.seed = 1;
    options.virtualTime = options.quiet = true;
    return options;
  }

  struct Logged {
    std::vector<std::string> texts;
    ~Logged() {
      for (const std::string& error : texts) ADD_FAILURE() << "unexpected error: " << error;
    }
  };
  Logged errors_;  // outlives the run: its end may log as well
  App app_;
};

}  // namespace engine
