#include "terminal/player.h"

#include <fmt/format.h>

#include "engine/content/content.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"

namespace client {

std::string_view Player::Help() {
  return "3  or  Buy               use a control, by its number, text or name\n"
         "hold 3 [2.5]             keep a finger on it, so many seconds\n"
         "type 3 TEXT              fill a field or set a slider; \"Nick name\" in quotes\n"
         "scroll [3] down [2]      a list: down, up, left or right, so many pages\n"
         "back                     the phone's back button\n"
         "wait 2.5                 seconds\n"
         "expect TEXT [within 10]  wait until it is shown; a script fails without it\n"
         "gone TEXT [within 10]    wait until it is no longer shown\n"
         "open NAME                open a screen by its template's or class's name\n"
         "screen                   show all of it again\n"
         "help, quit";
}

namespace {

// Takes the first word, or a part in quotes, off the text.
std::string TakeWord(std::string& text) {
  std::string_view rest = text::Trim(text);
  char close = rest.starts_with('"') ? '"' : ' ';
  if (close == '"') rest.remove_prefix(1);
  size_t end = std::min(rest.find(close), rest.size());
  std::string word(rest.substr(0, end));
  text = std::string(text::Trim(rest.substr(std::min(end + 1, rest.size()))));
  return word;
}

double Seconds(const std::string& text) {
  auto seconds = text::Parse<double>(text);
  if (!seconds || *seconds < 0) throw CommandError(text + " is no number of seconds");
  return *seconds;
}

// True once the condition holds; false after that many seconds.
Task<bool> Within(double seconds, std::function<bool()> condition) {
  double end = Clock::Real() + seconds;
  bool holds = false;
  co_await Until([&] { return (holds = condition()) || Clock::Real() >= end; });
  co_return holds;
}

}  // namespace

Routine Player::Do(std::string line) {
  std::string rest = line, command = text::ToLower(TakeWord(rest));
  if (command == "press" && !rest.empty()) {
    co_await Press(rest);
  } else if (command == "hold" && !rest.empty()) {
    co_await Hold(rest);
  } else if (command == "type" && !rest.empty()) {
    co_await Type(rest);
  } else if (command == "scroll" && !rest.empty()) {
    co_await Scroll(rest);
  } else if (command == "back" && rest.empty()) {
    Input::Current().PressKey(Key::Escape);
  } else if (command == "wait" && !rest.empty()) {
    co_await engine::Seconds(Seconds(rest));
  } else if (command == "expect" && !rest.empty()) {
    co_await Expect(rest, true);
  } else if (command == "gone" && !rest.empty()) {
    co_await Expect(rest, false);
  } else if (command == "open" && !rest.empty()) {
    Open(rest);
  } else if (command == "quit" && rest.empty()) {
    App::Current().Quit();
  } else {
    co_await Press(std::string(text::Trim(line)));
  }
}

Task<ScreenItem> Player::FindControl(std::string name) {
  ScreenItem found;
  bool usable = co_await Within(patience_, [&] {
    ScreenText now = ScreenText::Read(shown);
    const ScreenItem* item = now.Find(name);
    if (item) found = *item;
    return item && item->usable;
  });
  if (!found.control) throw CommandError("there is no control " + name + " on the screen");
  if (!usable) throw CommandError(CanPress(found.control).obstacle);
  co_return found;
}

Routine Player::Press(std::string name) {
  ScreenItem item = co_await FindControl(std::move(name));
  if (PressResult result = engine::Press(item.control); !result)
    throw CommandError(result.obstacle);
}

Routine Player::Hold(std::string arguments) {
  std::string name = TakeWord(arguments);
  double seconds = arguments.empty() ? 2.5 : Seconds(arguments);
  ScreenItem item = co_await FindControl(name);
  if (PressResult result = engine::Hold(item.control); !result) throw CommandError(result.obstacle);
  co_await engine::Seconds(seconds);
  Pointer::Current().Up();
}

Routine Player::Type(std::string arguments) {
  std::string name = TakeWord(arguments);
  ScreenItem item = co_await FindControl(name);
  if (auto* slider = dynamic_cast<Slider*>(item.control.Get())) {
    auto value = text::Parse<float>(arguments);
    if (!value) throw CommandError(arguments + " is no number");
    slider->SetValue(*value);
  } else {
    if (PressResult result = EnterText(item.control, arguments); !result)
      throw CommandError(result.obstacle);
    if (auto field = InputField::Focused(); field && field->lineType != LineType::MultiLineNewline)
      field->Type("\n");
  }
}

Routine Player::Scroll(std::string arguments) {
  std::string word = TakeWord(arguments), name;
  auto direction = [](const std::string& text) -> std::optional<Vec2> {
    // A finger pulls the page the other way.
    if (text == "down") return Vec2{0, 1};
    if (text == "up") return Vec2{0, -1};
    if (text == "left") return Vec2{1, 0};
    if (text == "right") return Vec2{-1, 0};
    return std::nullopt;
  };
  if (!direction(word)) name = std::exchange(word, TakeWord(arguments));
  auto way = direction(word);
  if (!way) throw CommandError("scroll down, up, left or right");
  double pages = arguments.empty() ? 1 : Seconds(arguments);

  Ref<ScrollRect> list;
  if (!name.empty()) {
    ScreenItem item = co_await FindControl(name);
    list = dynamic_cast<ScrollRect*>(item.control.Get());
  } else {
    for (const ScreenSection& section : ScreenText::Read(shown).sections)
      for (const ScreenItem& item : section.items)
        if (!list && item.control) list = dynamic_cast<ScrollRect*>(item.control.Get());
  }
  if (!list) throw CommandError("there is no such list on the screen");

  SceneObject& view = list->viewport ? *list->viewport : *list->object;
  Rect rect = view.GetRect();
  Vec2 middle = LocalToScreen(view, rect.Center());
  Vec2 page = (LocalToScreen(view, {rect.Right(), rect.Top()}) - middle) * 2;
  if (page.x <= 0 || page.y <= 0) page = {400, 400};  // content states no size
  constexpr int kSteps = 10;
  for (; pages > 0.01; pages -= 0.8) {
    Vec2 begin = middle + *way * 20;  // enough for a drag to begin
    Vec2 path = page * *way * static_cast<float>(std::min(pages, 0.8));
    Pointer& pointer = Pointer::Current();
    pointer.Cancel();
    pointer.Down(middle, list->object);
    for (int i = 0; i <= kSteps + 5; ++i) {  // it rests at the end, so that nothing runs on
      pointer.Move(begin + path * (static_cast<float>(std::min(i, kSteps)) / kSteps));
      co_await NextFrame();
    }
    pointer.Up(begin + path);
    if (!list) co_return;
  }
}

Routine Player::Expect(std::string text, bool wanted) {
  double seconds = 10;
  if (size_t within = text.rfind(" within "); within != text.npos)
    if (auto given = text::Parse<double>(std::string_view(text).substr(within + 8))) {
      seconds = *given;
      text.resize(within);
    }
  if (!co_await Within(seconds, [&] { return ScreenText::Read(shown).Shows(text) == wanted; }))
    throw CommandError(fmt::format("the screen {} \"{}\" after {} s",
                                   wanted ? "doesn't show" : "still shows", text, seconds));
}

void Player::Open(const std::string& name) {
  Ref<SceneObject> original = Content::Current().Template(name);
  if (!original) throw CommandError("there is no template or class " + name);
  Instantiate(original);
}

}  // namespace client
