#include "terminal/screen_text.h"

#include <fmt/format.h>

#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/loop_list_view.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_system.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbol.h"

namespace client {

// --- words --------------------------------------------------------------------------------------

namespace {

// "OnClickClose" and "btnClose" are "Close", "betAmountText" is "Bet amount".
std::string NameInWords(std::string_view name) {
  if (size_t copy = name.find("(Clone)"); copy != name.npos) name = name.substr(0, copy);
  std::string_view whole = name;
  for (std::string_view prefix : {"OnClick", "btn_", "Btn_", "btn", "Btn", "txt", "Txt", "_"})
    if (name.starts_with(prefix)) name.remove_prefix(prefix.size());
  for (std::string_view suffix : {"Button", "Btn", "Text", "Toggle", "Label", "_", " "})
    if (name.ends_with(suffix)) name.remove_suffix(suffix.size());
  if (name.empty()) name = whole;

  std::string words;
  bool wasLower = false;
  for (char c : name) {
    bool upper = c >= 'A' && c <= 'Z';
    if (upper && wasLower) words += ' ', c = static_cast<char>(c + 32);
    words += c == '_' ? ' ' : c;
    wasLower = !upper && c != '_' && c != ' ';
  }
  if (!words.empty() && words[0] >= 'a' && words[0] <= 'z')
    words[0] = static_cast<char>(words[0] - 32);
  return words;
}

bool HasLetters(std::string_view text) {
  return std::ranges::any_of(text, [](char c) { return (c & 0x80) || std::isalpha(c); });
}

// Behind a long number its size in words: "12,345,678,901 (12.3 billion)".
std::string WithSize(std::string text) {
  double value = 0;
  for (char c : text) {
    if (c >= '0' && c <= '9')
      value = value * 10 + (c - '0');
    else if (c != ',' && c != ' ' && c != '$' && c != '+' && c != '-')
      return text;
  }
  if (value < 1e9) return text;
  constexpr std::string_view names[] = {"billion", "trillion", "quadrillion", "quintillion"};
  size_t size = 0;
  for (value /= 1e9; value >= 1000 && size + 1 < std::size(names); ++size) value /= 1000;
  return fmt::format("{} ({:.4g} {})", text, std::floor(value * 10) / 10, names[size]);
}

std::string OneLine(std::string_view text) {
  std::string line;
  for (char c : text) {
    if (static_cast<unsigned char>(c) > ' ')
      line += c;
    else if (!line.empty() && line.back() != ' ')
      line += ' ';
  }
  if (line.ends_with(' ')) line.pop_back();
  return line;
}

std::string Shown(const Text& text) {
  return OneLine(text.richText ? Text::WithoutTags(text.text) : text.text);
}

bool IsClientClass(const Class& type) { return !type.fullName.starts_with("engine::"); }

// --- reading ------------------------------------------------------------------------------------

class Reader {
 public:
  std::vector<ScreenSection> Read() {
    for (Canvas* canvas : UISystem::Current().DrawnCanvases()) {
      canvas_ = canvas;
      VisitRoot(*canvas->object);
    }
    // Screens outside of all canvases lie above them.
    canvas_ = nullptr;
    World& world = World::Current();
    std::vector<Scene*> scenes = world.Scenes();
    scenes.push_back(&world.Persistent());
    for (Scene* scene : scenes)
      for (SceneObject* root : scene->Roots()) VisitRoot(*root);

    std::ranges::reverse(sections_);
    std::erase_if(sections_, [](const ScreenSection& section) { return section.items.empty(); });
    return std::move(sections_);
  }

 private:
  void VisitRoot(SceneObject& root) {
    size_t own = Begin(root);
    section_ = own;
    if (canvas_)
      VisitContents(root, &root);
    else
      Visit(root, nullptr);
  }

  size_t Begin(const SceneObject& object) {
    sections_.push_back({NameInWords(object.name), {}});
    return sections_.size() - 1;
  }

  static bool HasClientComponent(const SceneObject& object) {
    for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c))
      if (IsClientClass(c->GetClass())) return true;
    return false;
  }

  // What lies directly on a canvas and has a component of its own is a screen of its own.
  void VisitContents(SceneObject& object, const SceneObject* canvasRoot) {
    size_t outer = section_;
    for (size_t i = 0; i < object.ChildCount(); ++i) {
      SceneObject& child = *object.Children()[i];
      bool isScreen = &object == canvasRoot && HasClientComponent(child);
      if (isScreen) section_ = Begin(child);
      Visit(child, canvasRoot);
      section_ = outer;
    }
  }

  void Visit(SceneObject& object, const SceneObject* canvasRoot) {
    if (!object.IsActive()) return;
    Component* control = nullptr;
    Text* text = nullptr;
    Image* image = nullptr;
    ScrollRect* scroll = nullptr;
    const SceneObject* clip = clip_;
    for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
      if (!c->IsActive()) continue;
      if (auto* canvas = engine::detail::As<Canvas>(c)) {
        if (!canvas_ || canvas->overrideSorting) return;  // has its own turn
      } else if (auto* group = engine::detail::As<CanvasGroup>(c)) {
        if (group->alpha <= 0) return;
      } else if (engine::detail::As<Mask>(c)) {
        clip_ = &object;
      } else if (auto* found = engine::detail::As<Text>(c)) {
        text = found;
      } else if (auto* found = engine::detail::As<Image>(c)) {
        image = found;
      } else if (auto* found = engine::detail::As<Animator>(c)) {
        AddMovement(object, *found);
      } else if (auto* found = engine::detail::As<slots::ReelGroup>(c)) {
        AddReels(*found);
      } else if (auto* found = engine::detail::As<ScrollRect>(c)) {
        scroll = found;
      } else if (!control && !engine::detail::As<Scrollbar>(c) &&
                 (engine::detail::As<Selectable>(c) || dynamic_cast<PointerClickHandler*>(c))) {
        control = c;
      }
    }
    if (HasClientComponent(object)) lineBegins_ = true;
    if (control) {
      AddControl(object, *control);
    } else if (InView(object)) {
      if (text)
        AddText(object, Shown(*text));
      else if (image && image->ShownSprite())
        Add({.text = "{" + image->ShownSprite()->name + "}", .name = object.name});
    }
    if (scroll) clip_ = scroll->viewport ? scroll->viewport.Get() : &object;
    VisitContents(object, canvasRoot);
    if (scroll) AddList(object, *scroll);
    clip_ = clip;
  }

  // Rows that are scrolled away exist but are not seen.
  bool InView(const SceneObject& object) const {
    if (!clip_) return true;
    Rect view = clip_->GetRect();
    if (view.width <= 0 || view.height <= 0) return true;
    return view.Contains(clip_->ToLocal(object.ToWorld(object.GetRect().Center())));
  }

  void Add(ScreenItem item) {
    item.beginsLine = std::exchange(lineBegins_, false);
    sections_[section_].items.push_back(std::move(item));
  }

  // What plays once and is worth waiting for; loops go on all the time.
  void AddMovement(const SceneObject& object, Animator& animator) {
    for (int layer = 0, count = animator.LayerCount(); layer < count; ++layer) {
      AnimatorStateInfo state = animator.CurrentState(layer);
      if (!state.loop && state.normalizedTime < 1 && animator.CurrentClip(layer))
        Add({.text = fmt::format("~{}: {}~", NameInWords(object.name), state.Name()),
             .name = object.name});
    }
  }

  // The grid of a slot machine as it looks: a line for each row, with what its symbols are worth.
  // Reels may stand in several rows as well.
  void AddReels(const slots::ReelGroup& reels) {
    std::vector<std::vector<std::string>> lines;
    float last = INFINITY;
    for (int column = 0; column < reels.Column(); ++column) {
      Ref<slots::BaseReel> reel = reels.GetReel(column);
      if (!reel) continue;
      float x = reel->object->Position().x;
      if (x <= std::exchange(last, x))
        lines.resize(lines.size() + static_cast<size_t>(reels.Row()));
      for (int row = 0; row < reels.Row(); ++row)
        lines[lines.size() - 1 - static_cast<size_t>(row)].push_back(Cell(*reel, row));
    }
    size_t width = 2;
    for (const auto& line : lines)
      for (const std::string& cell : line) width = std::max(width, cell.size());
    for (const auto& line : lines) {
      std::string text;
      for (const std::string& cell : line) text += fmt::format("  {:>{}}", cell, width);
      lineBegins_ = true;
      Add({.text = std::move(text), .name = reels.object->name});
    }
    lineBegins_ = true;
  }
  static std::string Cell(const slots::BaseReel& reel, int row) {
    if (reel.IsBusy()) return "~";
    if (row >= reel.mainSymbolsLength || reel.symbols.empty()) return "";
    Ref<slots::Symbol> symbol = reel.GetMainSymbol(row, true);
    return symbol->id + (symbol->Value().empty() ? "" : ":" + symbol->Value());
  }

  void AddText(const SceneObject& object, std::string text) {
    if (text.empty() || shown_.contains(&object)) return;
    if (!HasLetters(text)) {  // a number says little without its name
      std::string_view name = object.name;
      if ((name == "Text" || name == "Label") && object.Parent()) name = object.Parent()->name;
      text = NameInWords(name) + ": " + WithSize(std::move(text));
    }
    Add({.text = std::move(text), .name = object.name});
  }

  // The texts that belong to a control, in their order. None if it has other controls in it.
  bool CollectLabel(const SceneObject& object, std::string& label,
                    std::vector<const SceneObject*>& texts) const {
    for (SceneObject* child : object.Children()) {
      if (!child->IsActive()) continue;
      if (child->GetComponent<Selectable>()) return false;
      if (auto text = child->GetComponent<Text>(); text && text->IsActive()) {
        std::string part = Shown(*text);
        if (!part.empty()) label += (label.empty() ? "" : " ") + part;
        texts.push_back(child);
      }
      if (!CollectLabel(*child, label, texts)) return false;
    }
    return true;
  }

  void AddControl(const SceneObject& object, Component& control) {
    if (!InView(object)) return;
    std::string label;
    std::vector<const SceneObject*> texts;
    std::string name = NameInWords(object.name);
    if (auto* field = engine::detail::As<InputField>(&control)) {
      if (field->textComponent) texts.push_back(field->textComponent->object.Get());
      std::string hint;
      if (auto* text = dynamic_cast<Text*>(field->placeholder.Get())) {
        texts.push_back(text->object.Get());
        hint = Shown(*text);
      }
      std::string value = field->textComponent ? field->textComponent->text : field->GetText();
      bool hidden =
          field->contentType == ContentType::Password || field->contentType == ContentType::Pin;
      if (hidden && !field->textComponent)
        value = std::string(static_cast<size_t>(text::Length(value)), '*');
      label = name + ": " + (value.empty() ? "[" + hint + "]" : value) +
              (field->IsFocused() ? "_" : "");
    } else if (!CollectLabel(object, label, texts)) {
      texts.clear();
      label = name;
    } else if (label.empty()) {
      label = name;
    } else if (!HasLetters(label)) {
      label = name + " " + label;
    }
    if (auto* toggle = engine::detail::As<Toggle>(&control)) {
      label += toggle->IsOn() ? ": on" : ": off";
    } else if (auto* slider = engine::detail::As<Slider>(&control)) {
      label += fmt::format(": {:.4g} ({:.4g} to {:.4g})", slider->Value(), slider->minValue,
                           slider->maxValue);
    } else if (auto* dropdown = engine::detail::As<Dropdown>(&control)) {
      auto chosen = static_cast<size_t>(dropdown->Value());
      label = name + ": " +
              (chosen < dropdown->options.size() ? std::string(dropdown->options[chosen]) : "") +
              " (one of " + std::to_string(dropdown->options.size()) + ")";
    }
    shown_.insert(texts.begin(), texts.end());
    Add({.text = std::move(label),
         .name = object.name,
         .control = &control,
         .usable = static_cast<bool>(CanPress(&control))});
  }

  void AddList(const SceneObject& object, ScrollRect& scroll) {
    if (!scroll.content) return;
    Vec2 view = clip_->Size(), all = scroll.content->Size(), at = scroll.NormalizedPosition();
    std::string more;
    auto tell = [&](bool is, std::string_view where) {
      if (is) more += (more.empty() ? "more " : ", ") + std::string(where);
    };
    if (auto* list = engine::detail::As<LoopListView>(&scroll)) {
      // Only its rows in view exist.
      if (list->ShownItems().empty()) return;
      const LoopListItem &first = *list->ShownItems().front(), &last = *list->ShownItems().back();
      bool across = list->axis == Axis::Horizontal;
      float end = list->DistanceFromStart(last) + last.ItemSize();
      tell(last.ItemIndex() != list->ItemCount() - 1 || end > (across ? view.x : view.y) + 1,
           across ? "to the right" : "below");
      tell(first.ItemIndex() != 0 || list->DistanceFromStart(first) < -1,
           across ? "to the left" : "above");
    } else {
      if (scroll.vertical && all.y > view.y + 1) {
        tell(at.y > 0.001f, "below");
        tell(at.y < 0.999f, "above");
      }
      if (scroll.horizontal && all.x > view.x + 1) {
        tell(at.x < 0.999f, "to the right");
        tell(at.x > 0.001f, "to the left");
      }
    }
    if (more.empty()) return;
    Ref<SceneObject> top = TopmostAt(LocalToScreen(*clip_, clip_->GetRect().Center()));
    lineBegins_ = true;
    Add({.text = NameInWords(object.name) + ": " + more,
         .name = object.name,
         .control = &scroll,
         .usable = !top || top->IsUnder(object)});
    lineBegins_ = true;
  }

  std::vector<ScreenSection> sections_;
  size_t section_ = 0;
  const Canvas* canvas_ = nullptr;
  const SceneObject* clip_ = nullptr;
  std::unordered_set<const SceneObject*> shown_;  // texts that a control tells
  bool lineBegins_ = true;
};

}  // namespace

ScreenText ScreenText::Read(const ScreenText& before) {
  ScreenText now{Reader().Read()};
  std::unordered_map<Ref<Component>, int> numbers;
  std::set<int> taken;
  for (const ScreenSection& section : before.sections)
    for (const ScreenItem& item : section.items)
      if (item.control) numbers[item.control] = item.number;
  auto each = [&](auto&& visit) {
    for (ScreenSection& section : now.sections)
      for (ScreenItem& item : section.items)
        if (item.control) visit(item);
  };
  each([&](ScreenItem& item) {
    if (auto known = numbers.find(item.control); known != numbers.end())
      taken.insert(item.number = known->second);
  });
  int next = 1;
  each([&](ScreenItem& item) {
    while (!item.number && taken.contains(next)) ++next;
    if (!item.number) item.number = next++;
  });
  return now;
}

// --- asking -------------------------------------------------------------------------------------

const ScreenItem* ScreenText::Find(std::string_view wanted) const {
  if (auto number = text::Parse<int>(wanted))
    for (const ScreenSection& section : sections)
      for (const ScreenItem& item : section.items)
        if (item.number == *number) return &item;
  const ScreenItem* best = nullptr;
  int bestRank = 0;
  for (const ScreenSection& section : sections)
    for (const ScreenItem& item : section.items) {
      if (!item.control) continue;
      int rank = 0;
      if (text::EqualsIgnoreCase(item.text, wanted) || text::EqualsIgnoreCase(item.name, wanted))
        rank = 3;
      else if (text::EqualsIgnoreCase(NameInWords(item.name), wanted) ||
               text::EqualsIgnoreCase(text::Substring(item.text, 0, text::Length(wanted)), wanted))
        rank = 2;
      else if (wanted.find('/') != wanted.npos && item.control->object->Path().ends_with(wanted))
        rank = 3;
      else if (text::ContainsIgnoreCase(item.text, wanted))
        rank = 1;
      if (rank == 0) continue;
      rank += item.usable ? 10 : 0;
      if (rank > bestRank) best = &item, bestRank = rank;
    }
  return best;
}

bool ScreenText::Shows(std::string_view wanted) const {
  for (const ScreenSection& section : sections)
    for (const ScreenItem& item : section.items)
      if (text::ContainsIgnoreCase(item.text, wanted)) return true;
  return false;
}

// --- layout -------------------------------------------------------------------------------------

std::vector<std::string> ScreenText::Lines(int width, bool styled) const {
  constexpr int kColumn = 20;
  constexpr std::string_view kBold = "\x1b[1m", kDim = "\x1b[2m", kPlain = "\x1b[0m";
  auto in = [&](std::string_view style, const std::string& text) {
    return styled ? fmt::format("{}{}{}", style, text, kPlain) : text;
  };
  std::vector<std::string> lines;
  bool usableAbove = false;
  for (const ScreenSection& section : sections) {
    // Of what lies behind a popup the title is enough.
    auto is = [&](bool usable) {
      return std::ranges::any_of(section.items, [&](const ScreenItem& item) {
        return item.control && item.usable == usable;
      });
    };
    bool behind = usableAbove && is(false) && !is(true);
    usableAbove |= is(true);
    std::string title = "-- " + section.title + (behind ? " (behind) " : " ");
    title.append(static_cast<size_t>(std::max(width - text::Width(title), 2)), '-');
    lines.push_back(in(kDim, text::CutToWidth(title, width)));
    if (behind) continue;
    std::string line;
    int used = 0;
    auto end = [&] {
      if (!line.empty()) lines.push_back(std::exchange(line, {}));
      used = 0;
    };
    for (const ScreenItem& item : section.items) {
      std::string number = item.usable ? fmt::format("[{}] ", item.number) : "";
      std::string text = item.control && !item.usable ? "(" + item.text + ")" : item.text;
      int wanted = text::Width(number) + text::Width(text);
      // Columns, so that a longer value seldom moves what is behind it.
      int column = (used + 2 + kColumn - 1) / kColumn * kColumn;
      if (item.beginsLine || (used > 0 && column + wanted > width)) end();
      if (used > 0) {
        line.append(static_cast<size_t>(column - used), ' ');
        used = column;
      }
      if (!number.empty()) line += in(kBold, number);
      // Long texts go on in further lines, broken between words.
      int room = width - text::Width(number);
      while (text::Width(text) > room) {
        std::string part = text::CutToWidth(text, room, "");
        if (size_t blank = part.rfind(' '); blank != part.npos && blank > part.size() / 2)
          part.resize(blank);
        line += part;
        end();
        text = std::string(text::Trim(std::string_view(text).substr(part.size())));
        room = width;
      }
      line += item.control && !item.usable ? in(kDim, text) : text;
      used += wanted;
    }
    end();
  }
  return lines;
}

}  // namespace client
