/*
 * Turns one line of text into input for the running client. A line is tried as the text of a
 * control, an added command, a built-in command, a code for a number pad and at last the name of
 * something to press. Commands take their arguments off the line word by word, look controls up in
 * a fresh reading of the screen and wait up to patience_ for them. They then work the shared
 * Pointer and Input over several frames, so these steps are coroutines. What goes wrong is thrown
 * as a CommandError with words for the player.
 */
#include "terminal/player.h"

#include <fmt/format.h>

#include "engine/content/content.h"
#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "terminal/object_names.h"

namespace client {

namespace {

// Takes the first word, or a part in quotes, off the text.
std::string TakeWord(std::string& text) {
  // For "Nick name" Bob, with the quotes, this returns Nick name and leaves Bob. A quote that is
  // never closed takes all the rest, and an empty text gives an empty word.
  std::string_view rest = text::Trim(text);
  char close = rest.starts_with('"') ? '"' : ' ';
  if (close == '"') rest.remove_prefix(1);
  size_t end = std::min(rest.find(close), rest.size());
  // rest looks into text itself, so the word is copied out before text is overwritten below.
  std::string word(rest.substr(0, end));
  text = std::string(text::Trim(rest.substr(std::min(end + 1, rest.size()))));
  return word;
}

// Scroll reads its number of pages with this as well, so fractions are allowed there too.
double Seconds(const std::string& text) {
  auto seconds = text::Parse<double>(text);
  if (!seconds || *seconds < 0) throw CommandError(Say("{0} is no number of seconds", text));
  return *seconds;
}

// True once the condition holds; false after that many seconds.
Task<bool> Within(double seconds, std::function<bool()> condition) {
  // The condition is asked before the clock in each check, so one that has come true by the last
  // look still counts, even past the end.
  double end = Clock::Real() + seconds;
  bool holds = false;
  co_await Until([&] { return (holds = condition()) || Clock::Real() >= end; });
  co_return holds;
}

// On the screen, whose y axis points up.
std::optional<Vec2> Direction(std::string_view word) {
  if (word == "up") return Vec2{0, 1};
  if (word == "down") return Vec2{0, -1};
  if (word == "left") return Vec2{-1, 0};
  if (word == "right") return Vec2{1, 0};
  return std::nullopt;
}

// Puts a finger on a control, both for its handlers and for code that polls touches. Returns the
// position.
Vec2 PutFingerOn(const ScreenItem& item) {
  // An item with an action is a line that a component tells of itself; it has no place of its own
  // for a finger.
  if (item.action) throw CommandError(Say("{0} can only be pressed", item.text));
  if (!engine::Hold(item.control)) throw CommandError(item.Obstacle());
  Vec2 at = Pointer::Current().Event().position;
  Input::Current().TouchDown(at);
  return at;
}

// From side to side, row by row, as one scratches a card.
std::vector<Vec2> PathOver(const SceneObject& object) {
  // Ten rows at the middle of each tenth: with a height of 100 they lie 5, 15 and so on to 95
  // below the top. Even rows run left to right and odd ones back, so the finger never jumps
  // across. 0.48 keeps it 2% of the width inside either edge.
  constexpr int kRows = 10;
  Rect rect = object.GetRect();
  std::vector<Vec2> path;
  for (int row = 0; row < kRows; ++row) {
    float y = rect.Top() - rect.height * (static_cast<float>(row) + 0.5f) / kRows;
    float reach = rect.width * (row % 2 ? 0.48f : -0.48f);
    for (float x : {reach, -reach}) path.push_back(LocalToScreen(object, {rect.Center().x + x, y}));
  }
  return path;
}

// Digits only: a sign, a point or an empty text makes it no number.
bool IsNumber(std::string_view text) {
  return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

// The key of a number pad; null without one.
const ScreenItem* FindKey(const ScreenText& screen, char digit) {
  return screen.Find(fmt::format("Digit {}", digit));
}

void PressItem(const ScreenItem& item) {
  if (auto* list = dynamic_cast<ScrollRect*>(item.control.Get()); list && !item.action) {
    // y is 1 at the top and 0 at the bottom, x is 0 at the left. The hint names a way that still
    // has something to show: a list at its top gets "down", one at its bottom "up".
    const Vec2 at = list->NormalizedPosition();
    const bool across = list->horizontal && !list->vertical;
    const char* way = across ? (at.x < 0.999f ? "right" : "left") : (at.y > 0.001f ? "down" : "up");
    throw CommandError(Say("{0} is a list; this moves it: scroll {1} {2}",
                           ControlName(list->object->name), item.number, way));
  }
  // Press answers with what stood in its way; an empty answer means that it worked.
  if (std::string obstacle = item.Press(); !obstacle.empty()) throw CommandError(obstacle);
}

}  // namespace

struct TerminalPlayer::Command {
  std::string_view name, usage, help;
  // With the rest of the line, which it has if its usage says more than its name. None: whoever
  // reads the lines does it.
  std::function<Routine(TerminalPlayer&, std::string)> run;
};

std::span<const TerminalPlayer::Command> TerminalPlayer::Commands() {
  using Self = TerminalPlayer;
  // Static, because the span that is returned only points to it.
  static const Command all[] = {
      {"press", "3, Buy  or  press Buy", "use a control, by its number, text or name",
       &Self::Press},
      {"hold", "hold 3 [2.5]", "keep a finger on it, so many seconds", &Self::Hold},
      {"drag", "drag 3 up [200]",
       "up, down, left or right, so many pixels; \"to 5\"; \"over\": all of it", &Self::Drag},
      {"type", "type 3 TEXT", "fill a field or set a slider; \"Nick name\" in quotes", &Self::Type},
      {"scroll", "scroll [3] down [2]", "a list: down, up, left or right, so many pages",
       &Self::Scroll},
      {"back", "back", "the phone's back button",
       [](Self&, std::string) -> Routine {
         // An open dropdown or a component that describes itself may offer its own way back; the
         // Escape key is for all other screens. The function is taken out of the reading, which is
         // gone after this line.
         if (std::function<void()> close = ScreenText::Read().back)
           close();
         else
           Input::Current().PressKey(Key::Escape);
         co_return;
       }},
      {"wait", "wait 2.5", "seconds",
       [](Self&, std::string time) -> Routine { co_await engine::Seconds(Seconds(time)); }},
      {"expect", "expect TEXT [within 10]", "wait until it is shown; a script fails without it",
       [](Self&, std::string text) { return Expect(std::move(text), true); }},
      {"gone", "gone TEXT [within 10]", "wait until it is no longer shown",
       [](Self&, std::string text) { return Expect(std::move(text), false); }},
      {"logged", "logged TEXT", "in a script: expect this error line; any other fails it", {}},
      {"open", "open NAME", "open a screen by its template's or class's name", &Self::Open},
      {"screen", "screen", "show all of it again", {}},
      {"details", "details", "the same with pictures and animations, or without them again", {}},
      {"restart", "restart", "end the client and start it again, with the same data folder", {}},
      {"help", "help", "show this list", {}},
      {"quit", "quit", "end the client",
       [](Self&, std::string) -> Routine {
         App::Current().Quit();
         co_return;
       }},
  };
  return all;
}

std::string TerminalPlayer::Help() {
  std::string help;
  auto add = [&](std::string_view usage, std::string_view words) {
    help += fmt::format("{:<24} {}\n", usage, Say(std::string(words)));
  };
  for (const Command& command : Commands()) add(command.usage, command.help);
  for (const auto& [name, command] : AddedCommand::All())
    add(fmt::format("{} {}", name, command.parameters), command.help);
  return help;
}

// The order matters: whatever is written on a control wins over a command of the same name, and
// Press comes last because it takes any text.
Task<std::string> TerminalPlayer::Do(std::string line) {
  line = text::Trim(line);
  // "Hand ranks" is a button, though there may be a command "hand".
  if (ScreenText screen = ScreenText::Read(); const ScreenItem* item = screen.FindWhole(line)) {
    PressItem(*item);
    co_return "";
  }
  std::string rest = line, name = text::ToLower(TakeWord(rest));
  if (auto added = AddedCommand::All().find(name); added != AddedCommand::All().end()) {
    // Alone, the word may also be a button: "Deal".
    if (!rest.empty() || added->second.parameters.empty() || !ScreenText::Read().Find(name))
      co_return added->second.run(rest);
  }
  // A command runs only if it gets arguments exactly when its usage shows some. "hold 3" holds,
  // but "hold" alone goes on to look for a control of that name, and so does "quit now".
  auto command = std::ranges::find(Commands(), name, &Command::name);
  if (command != Commands().end() && command->run &&
      rest.empty() == (command->usage == command->name))
    co_await command->run(*this, rest);
  else if (co_await IsCode(line))
    co_await PressDigits(line);
  else
    co_await Press(line);
  co_return "";
}

// found keeps the latest reading, so after the wait a control that is missing can be told from one
// that is there but can't be used.
Task<ScreenItem> TerminalPlayer::FindControl(std::string name, bool toFill) {
  std::optional<ScreenItem> found;
  co_await Within(patience_,
                  [&] { return (found = ScreenText::Reach(name, toFill)) && found->usable; });
  if (!found)
    throw CommandError(
        Say("there is no control {0} on the screen; \"help\" lists the commands", name));
  if (!found->usable) throw CommandError(found->Obstacle());
  co_return *found;
}

Routine TerminalPlayer::Press(std::string name) {
  PressItem(co_await FindControl(std::move(name)));
}

// Digits for a number pad, and no control's text. One below the pad, such as a room, doesn't count.
Task<bool> TerminalPlayer::IsCode(std::string line) {
  bool isCode = false;
  // Up to three digits go straight to Press, without waiting for a pad.
  if (line.size() < 4 || !IsNumber(line)) co_return isCode;
  // The wait ends early once either reading is certain. If the pad is there but its keys stay
  // unusable, the answer is still yes, and PressDigits then reports that the pad takes no more.
  co_await Within(patience_, [&] {
    ScreenText screen = ScreenText::Read();
    const ScreenItem *fits = screen.Find(line), *key = FindKey(screen, '0');
    bool isControl = fits && fits->usable;
    isCode = key && !isControl;
    return isControl || (key && key->usable);
  });
  co_return isCode;
}

Routine TerminalPlayer::PressDigits(std::string digits) {
  for (char digit : digits) {
    // Read again for each digit, since the one before may have filled or closed the pad. Digits
    // already pressed stay entered if a later one fails.
    ScreenText screen = ScreenText::Read();
    const ScreenItem* key = FindKey(screen, digit);
    if (!key || !key->usable) throw CommandError(Say("the number pad takes no more digits"));
    PressItem(*key);
    co_await NextFrame();
  }
}

Routine TerminalPlayer::Hold(std::string arguments) {
  std::string name = TakeWord(arguments);
  // Read before the finger goes down, so that a wrong number leaves no touch behind.
  double seconds = arguments.empty() ? 2.5 : Seconds(arguments);
  Vec2 at = PutFingerOn(co_await FindControl(name));
  co_await engine::Seconds(seconds);
  co_await NextFrame();  // the frame has seen the touch begin, however short it is
  Pointer::Current().Up();
  Input::Current().TouchUp(at);
}

Routine TerminalPlayer::Drag(std::string arguments) {
  ScreenItem item = co_await FindControl(TakeWord(arguments));
  std::string how = TakeWord(arguments);
  std::vector<Vec2> path;
  std::optional<Vec2> offset = Direction(how);
  if (offset) {
    auto pixels = arguments.empty() ? 200.f : text::Parse<float>(arguments);
    if (!pixels) throw CommandError(Say("{0} is no number of pixels", arguments));
    offset = *offset * *pixels;
  } else if (how == "to" && !arguments.empty()) {
    ScreenItem goal = co_await FindControl(TakeWord(arguments));
    path = {LocalToScreen(*goal.control->object, goal.control->object->GetRect().Center())};
  } else if (how == "over" && item.control) {
    path = PathOver(*item.control->object);
  } else {
    throw CommandError(Say("drag a control up, down, left, right, to another one, or over"));
  }
  // Only now, when all arguments have proved right, does the finger go down. An offset counts from
  // where it landed, which isn't known earlier.
  Vec2 at = PutFingerOn(item);
  if (offset) path = {at + *offset};
  constexpr int kSteps = 10;
  for (Vec2 goal : path) {
    // Each leg takes ten frames at even steps: of 200 pixels the third step reaches 60. The 20
    // points of "over" thus take 200 frames.
    for (int step = 1; step <= kSteps; ++step) {
      co_await NextFrame();
      Input::Current().TouchMove(at + (goal - at) * (static_cast<float>(step) / kSteps));
    }
    at = goal;
  }
  // The last move gets a frame of its own before the finger lifts, and the lift gets one before
  // the next command.
  co_await NextFrame();
  Input::Current().TouchUp(at);
  co_await NextFrame();
}

// Judges by the screen as it is at the call and doesn't wait for controls. Once the line has been
// carried out, other controls may be there.
std::string TerminalPlayer::Echo(const std::string& line) {
  std::string rest = line, command = text::ToLower(TakeWord(rest));
  ScreenText screen = ScreenText::Read();
  if (command != "type") {
    auto isSecret = [](const ScreenItem* item) {
      return item && item->control && item->control->object->tag == "Secret";
    };
    bool isNamed = (command == "press" || command == "hold" || command == "drag") && !rest.empty();
    // For "press" the whole rest is the name, for "hold" and "drag" only its first word. With a
    // secret pad on the screen "1234" becomes "***" and "press 7" becomes "press ***".
    std::string control = !isNamed             ? std::string(text::Trim(line))
                          : command == "press" ? rest
                                               : TakeWord(rest);
    // Of a code that is being typed nothing is shown either.
    if (control.empty() ||
        !(isSecret(screen.Find(control)) || (IsNumber(control) && isSecret(FindKey(screen, '0')))))
      return line;
    return isNamed ? command + " ***" : "***";
  }
  std::string name = TakeWord(rest);
  const ScreenItem* item = name.empty() ? nullptr : screen.Find(name, true);
  auto* field = item ? dynamic_cast<InputField*>(item->control.Get()) : nullptr;
  // A field that isn't there yet may turn out to take a password.
  bool isSecret = !item || (field && (field->contentType == ContentType::Password ||
                                      field->contentType == ContentType::Pin));
  // A slider or an ordinary field shows its value. A name that isn't found hides it.
  return isSecret && !rest.empty() ? "type " + name + " ***" : line;
}

Routine TerminalPlayer::Type(std::string arguments) {
  ScreenItem item = co_await FindControl(TakeWord(arguments), true);
  if (auto* slider = dynamic_cast<Slider*>(item.control.Get())) {
    auto value = text::Parse<float>(arguments);
    if (!value) throw CommandError(Say("{0} is no number", arguments));
    slider->SetValue(*value);
  } else {
    if (PressResult result = EnterText(item.control, arguments); !result)
      throw CommandError(Say(result.obstacle));
    // The line end goes to the field that has the focus. A MultiLineNewline field would take it as
    // part of its text.
    if (auto field = InputField::Focused(); field && field->lineType != LineType::MultiLineNewline)
      field->Type("\n");
  }
}

Routine TerminalPlayer::Scroll(std::string arguments) {
  std::string word = TakeWord(arguments), name;
  // "scroll 3 down 2" first yields "3", which is no direction: it becomes the name, "down" the
  // word, and "2" is left for the pages.
  if (!Direction(word)) name = std::exchange(word, TakeWord(arguments));
  auto way = Direction(word);
  if (!way) throw CommandError(Say("scroll down, up, left or right"));
  way = *way * -1.f;  // a finger pulls the page the other way
  double pages = arguments.empty() ? 1 : Seconds(arguments);

  // A Ref, since the list may be destroyed during the frames that follow.
  Ref<ScrollRect> list;
  if (!name.empty()) {
    ScreenItem item = co_await FindControl(name);
    list = dynamic_cast<ScrollRect*>(item.control.Get());
  } else {
    // Sections come topmost first, so without a name the first list of the uppermost screen is
    // taken.
    for (const ScreenSection& section : ScreenText::Read().sections)
      for (const ScreenItem& item : section.items)
        if (!list && item.control) list = dynamic_cast<ScrollRect*>(item.control.Get());
  }
  if (!list) throw CommandError(Say("there is no such list on the screen"));

  SceneObject& view = list->viewport ? *list->viewport : *list->object;
  Rect rect = view.GetRect();
  Vec2 middle = LocalToScreen(view, rect.Center());
  // Twice the way from the middle to the top right corner is the size of the view on the screen: a
  // corner 150 right and 300 up gives a page of 300 by 600.
  Vec2 page = (LocalToScreen(view, {rect.Right(), rect.Top()}) - middle) * 2;
  if (page.x <= 0 || page.y <= 0) page = {400, 400};  // content states no size
  // Beyond its end a list only gives way for as long as it is pulled.
  auto position = [&] {
    // Clamped, so that being pulled beyond its end doesn't look like progress.
    Vec2 at = list->NormalizedPosition();
    return Vec2{Clamp01(at.x), Clamp01(at.y)};
  };
  constexpr int kSteps = 10, kRest = 30;  // it rests at the end, so that the list doesn't run on
  // A page leaves some of the last one in view, and turns one of a list that snaps to its pages.
  for (; pages > 0.01; pages -= 1) {
    Vec2 before = position();
    Vec2 begin = middle + *way * 20;  // enough for a drag to begin
    // 2.5 pages become three drags of 0.8, 0.8 and 0.5 of the view. way is zero on one axis, which
    // keeps the path straight.
    Vec2 path = page * *way * static_cast<float>(std::min(pages, 0.8));
    Pointer& pointer = Pointer::Current();
    pointer.Cancel();
    pointer.Down(middle, list->object);
    for (int i = 0; i <= kSteps + kRest; ++i) {
      pointer.Move(begin + path * (static_cast<float>(std::min(i, kSteps)) / kSteps));
      co_await NextFrame();
    }
    pointer.Up(begin + path);
    // A list that hasn't moved is at its end, so "scroll down 100" stops there. Whether it still
    // exists is asked first, because position() reads it.
    if (!list || position() == before) co_return;
  }
}

Routine TerminalPlayer::Expect(std::string text, bool wanted) {
  double seconds = 10;
  // Only a number behind the last " within " is a time: "Deal within 5" looks for "Deal" for 5
  // seconds, while "seats within reach" is looked for whole.
  if (size_t within = text.rfind(" within "); within != text.npos)
    if (auto given = text::Parse<double>(std::string_view(text).substr(within + 8))) {
      seconds = *given;
      text.resize(within);
    }
  // He looks ten times a second: reading the screen takes longer than a frame of the client.
  for (double end = Clock::Real() + seconds; ScreenText::ReadWords().Shows(text) != wanted;
       co_await RealSeconds(0.1))
    if (Clock::Real() >= end)
      throw CommandError(Say(wanted ? "the screen doesn't show \"{0}\" after {1} s"
                                    : "the screen still shows \"{0}\" after {1} s",
                             text, seconds));
}

Routine TerminalPlayer::Open(std::string name) {
  Content& content = Content::Current();
  // Asked first, so that Template is called only with a name that a template or a class has.
  bool isKnown = content.TemplateStatement(name, {}) || Class::Find(name);
  Ref<SceneObject> original = isKnown ? content.Template(name) : nullptr;
  if (!original) throw CommandError(Say("there is no template or class {0}", name));
  Instantiate(original);
  // Nothing here waits, but this makes the function a coroutine like the other commands.
  co_return;
}

}  // namespace client
