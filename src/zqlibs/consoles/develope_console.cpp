/*
 * Keeps a typed log, a table of commands and a table of watched variables, and shows one of three
 * views of them. The static operations go through Instance, which makes the console on first use,
 * and then call the member that does the work. A typed line runs from SubmitCommandLine to
 * EvalInputString, which looks up the command and logs the outcome. Describe lists the view of the
 * current mode, while OnFrame shows or hides the input field to match.
 */
#include "zqlibs/consoles/develope_console.h"

#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

namespace client::zq {

FIELDS(zqDevelopeConsole, showWhenStart, useShortcutKey, _maxLinesForDisplay, _defaultTextColor,
       _mode)

namespace {

struct LiveDevelopeConsole {
  // OnCreated fills this and Instance reads it.
  Ref<zqDevelopeConsole> _instance;
};

// In the order of MessageTypes.
struct MessageLook {
  // Put around the text in the plain copy. An empty tag also tells Labels to use the default
  // colour.
  std::string_view tag;
  Color color;
};
// Labels and BuildDisplayString index this by the enum's value, so a new message type needs its
// row at the same position or the lookup runs past the end.
constexpr MessageLook kMessageLooks[] = {{},
                                         {"error", ConsoleColors::red},
                                         {"warning", ConsoleColors::yellow},
                                         {"command", ConsoleColors::magenta},
                                         {"system", ConsoleColors::green}};

}  // namespace

zqDevelopeConsole& zqDevelopeConsole::Instance() {
  if (!RunState<LiveDevelopeConsole>()._instance)
    SceneObject::Create("Debug Console")->AddComponent<zqDevelopeConsole>();
  // This relies on OnCreated having filled the slot by the time AddComponent returns.
  return *RunState<LiveDevelopeConsole>()._instance;
}

void zqDevelopeConsole::OnCreated() {
  object->KeepOnLoad();
  Ref<zqDevelopeConsole>& live = RunState<LiveDevelopeConsole>()._instance;
  if (live) {
    // A duplicate on another object takes that object with it. On the same object it is only
    // disabled, since destroying the object would end the live console too.
    if (live->object != object) object->Destroy();
    return SetEnabled(false);
  }
  // The slot has to be filled before the calls below: Log and RegisterCommand go through Instance,
  // which would otherwise make another console.
  live = this;
  Log(" DebugConsole version " + ToText(VERSION, "F2", InvariantCulture()), MessageTypes::System);
  Log(" Type /? for the list of commands.", MessageTypes::System);
  Log(" ");
  RegisterCommand("close", [](const auto&) { SetIsOpen(false); });
  RegisterCommand("clear", [](const auto&) { Clear(); });
  AddCommandLine();
  _isOpen = showWhenStart;
}

void zqDevelopeConsole::AddCommandLine() {
  Ref<SceneObject> window = SceneObject::Create("Window", object);
  window->AddComponent<Canvas>()->sortingOrder = INT16_MAX;
  Ref<SceneObject> line = SceneObject::Create("Command", window);
  line->SetSizeDelta({220, 20});
  Ref<Text> typed = line->AddComponent<Text>();
  commandLine_ = line->AddComponent<InputField>();
  commandLine_->textComponent = typed;
  // The field starts inactive; OnFrame activates it once the console is open in Log mode.
  line->SetActive(false);
}

void zqDevelopeConsole::OnFrame() {
  if (useShortcutKey && Input::Current().WentUp(kScrollLock)) _isOpen = !_isOpen;
  // Setting this on each frame lets changes made by SetIsOpen, the close command or the mode
  // buttons reach the field without telling it themselves.
  commandLine_->object->SetActive(_isOpen && _mode == Mode::Log);
}

// --- the log

void zqDevelopeConsole::Log(std::string text, MessageTypes messageType, Color displayColor,
                            bool useCustomColor) {
  Instance().LogMessage(std::move(text), messageType, displayColor, useCustomColor);
}
void zqDevelopeConsole::LogMessage(std::string text, MessageTypes messageType, Color displayColor,
                                   bool useCustomColor) {
  _messages.push_back({std::move(text), messageType, displayColor, useCustomColor});
}
void zqDevelopeConsole::Log(std::string text, Color displayColor) {
  Instance().LogMessage(std::move(text), displayColor);
}
void zqDevelopeConsole::LogMessage(std::string text, Color displayColor) {
  // The closing true is what makes the colour count; without it Labels would colour the line by
  // its type.
  LogMessage(std::move(text), MessageTypes::Normal, displayColor, true);
}

std::vector<ConsoleLabel> zqDevelopeConsole::Labels() const {
  std::vector<ConsoleLabel> labels;
  for (const auto& [text, type, color, hasColor] : _messages) {
    const MessageLook& look = kMessageLooks[static_cast<size_t>(type)];
    // A custom colour wins over the type. Without one, an Error is red and a Normal line takes
    // _defaultTextColor.
    labels.push_back({">> " + text, hasColor           ? color
                                    : look.tag.empty() ? _defaultTextColor
                                                       : look.color});
  }
  return labels;
}

std::string zqDevelopeConsole::BuildDisplayString() const {
  std::string copy;
  for (const auto& [text, type, color, hasColor] : _messages) {
    const std::string tag = hasColor ? Format("customColor(RGBA({0:F3}, {1:F3}, {2:F3}, {3:F3}))",
                                              color.r, color.g, color.b, color.a)
                                     : std::string(kMessageLooks[static_cast<size_t>(type)].tag);
    // An Error with the text "lost" becomes ">> [error]lost[/error]", and a Normal one ">> lost".
    // A custom colour replaces the type's tag, and its four channels stand in both the opening and
    // the closing tag.
    copy += tag.empty() ? ">> " + text + "\n" : Format(">> [{0}]{1}[/{0}]\n", tag, text);
  }
  return copy;
}

// --- commands

void zqDevelopeConsole::RegisterCommand(std::string_view commandString,
                                        DebugCommand commandCallback) {
  Instance().RegisterCommandCallback(commandString, std::move(commandCallback));
}
void zqDevelopeConsole::RegisterCommandCallback(std::string_view commandString,
                                                DebugCommand commandCallback) {
  // The lower-case key makes "Help" and "help" the same command. emplace leaves an existing entry
  // alone, so the first command survives when a second one throws.
  if (!_cmdTable.emplace(text::ToLower(commandString), commandCallback).second)
    throw std::invalid_argument(Format("there already is a command {0}", commandString));
}

void zqDevelopeConsole::UnRegisterCommand(std::string_view commandString) {
  Instance().UnRegisterCommandCallback(commandString);
}
void zqDevelopeConsole::UnRegisterCommandCallback(std::string_view commandString) {
  // The key is lowered as at registration, so any spelling matches; an unknown name changes
  // nothing.
  _cmdTable.erase(text::ToLower(commandString));
}

void zqDevelopeConsole::SubmitCommandLine() {
  const std::string typed = commandLine_->GetText();
  // The field is emptied before the command runs, so it is clear even if the command throws.
  commandLine_->SetText({});
  EvalInputString(typed);
}

void zqDevelopeConsole::EvalInputString(const std::string& inputString) {
  if (inputString == "/?") {
    Log("Command List: ", MessageTypes::System);
    for (const auto& [name, command] : _cmdTable) Log(name, MessageTypes::System);
    return Log("End Of Command List", MessageTypes::System);
  }
  // "Give Coin 5" becomes "give", "coin" and "5": the first word is the key and the other two are
  // the arguments.
  std::vector<std::string> words = text::Split(text::ToLower(inputString), " ");
  // front() needs at least one word, so an empty list counts as not found.
  auto found = words.empty() ? _cmdTable.end() : _cmdTable.find(words.front());
  if (found == _cmdTable.end()) return Log("***Unknown Command***", MessageTypes::System);
  const DebugCommand command = found->second;  // a copy: it may remove itself
  command({words.begin() + 1, words.end()});
  // The echo follows the command's own output. After "clear" it is therefore the one line left in
  // the log.
  Log(inputString, MessageTypes::Command);
}

// --- watched variables

void zqDevelopeConsole::RegisterWatchVar(const std::string& name, const zqWatchVar& watchVar) {
  Instance().AddWatchVarToTable(name, watchVar);
}
void zqDevelopeConsole::AddWatchVarToTable(const std::string& name, const zqWatchVar& watchVar) {
  // The table holds the variable's address, not a copy, so later changes to the value show up in
  // the window. A variable must not outlive its place in memory while it is listed.
  if (!_watchVarTable.emplace(name, &watchVar).second)
    throw std::invalid_argument("there already is a watched variable " + name);
}

zqWatchVar::zqWatchVar(std::string name)
    : Name(std::move(name)), console_(&zqDevelopeConsole::Instance()) {
  // This passes the member, because the parameter has been moved from by now. Only the address is
  // stored here; GetValue is still pure virtual during this constructor and must not be called
  // from it.
  zqDevelopeConsole::RegisterWatchVar(Name, *this);
}

zqWatchVar::~zqWatchVar() {
  // The stored reference is used instead of Instance, which would make a new console if the old
  // one were gone. Rows are matched by address, since after UnRegisterWatchVar the name may belong
  // to another variable.
  if (console_)
    std::erase_if(console_->_watchVarTable, [this](const auto& row) { return row.second == this; });
}

// --- the window

void zqDevelopeConsole::Describe(Description& out) {
  if (!_isOpen) return;
  out.Line("Debug Console  v" + ToText(VERSION, "F2", InvariantCulture()));
  switch (_mode) {
    case Mode::Log:
      out.Line("Normal Log:");
      for (const ConsoleLabel& label : Labels()) out.Line(label.text);
      out.Action("Enter", [this] { SubmitCommandLine(); });
      break;
    case Mode::CopyLog:
      out.Line("Copy Log:");
      for (const std::string& line : text::SplitLines(BuildDisplayString())) out.Line(line);
      break;
    case Mode::WatchVars:
      out.Line("Watched Vars:");
      for (const auto& [name, watched] : _watchVarTable)
        out.Line(name + ": " + watched->GetValue());
      break;
  }
  constexpr std::pair<Mode, const char*> kButtons[] = {
      {Mode::Log, "Normal Mode"}, {Mode::CopyLog, "Copy Log"}, {Mode::WatchVars, "Watch Vars"}};
  // Only the two other modes get a button, and each action keeps its own copy of the mode it
  // switches to.
  for (auto [mode, label] : kButtons)
    if (mode != _mode) out.Action(label, [this, mode] { _mode = mode; });
}

}  // namespace client::zq
