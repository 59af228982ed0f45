// Puts what is on the screen into words, from the objects of the scenes.
#include "terminal/screen_text.h"

#include <fmt/format.h>

#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/content/localization.h"
#include "engine/content/word_table.h"
#include "engine/core/screen.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/caption.h"
#include "engine/ui/collider.h"
#include "engine/ui/description.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layers.h"
#include "engine/ui/loop_list_view.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/text_mesh.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_system.h"
#include "terminal/control_numbers.h"
#include "terminal/object_names.h"

namespace client {

// --- words --------------------------------------------------------------------------------------

namespace {

using TitleSource = ScreenSection::TitleSource;

bool IsDecimal(char c) { return c >= '0' && c <= '9'; }

// Currencies and the suits of cards count as letters: they say what stands beside them.
bool HasLetters(std::string_view text) {
  constexpr std::string_view kTimes = "×";
  for (size_t at = 0; at < text.size(); ++at) {
    if (text.substr(at).starts_with(kTimes))
      at += kTimes.size() - 1;
    else if ((text[at] & 0x80) || std::isalpha(text[at]))
      return true;
  }
  return false;
}

// "1,250", "01:08:39", and with units "1M", "1K/500" or "3억 2,000만". "-" is none of something.
bool IsAmount(std::string_view text) {
  if (text == "-") return true;
  if (std::ranges::none_of(text, IsDecimal)) return false;
  if (!HasLetters(text)) return true;
  const std::string parts = text::Replace(text, "/", " ");
  return std::ranges::all_of(text::Split(parts, " ", text::Empty::Skip), [](std::string_view word) {
    size_t end = word.find_last_of("0123456789");
    return end != word.npos && !HasLetters(word.substr(0, end)) &&
           text::Length(word.substr(end + 1)) <= 1;
  });
}

std::string Named(std::string_view name, std::string_view value) {
  return name.empty() || name == "-" ? std::string(value) : fmt::format("{}: {}", name, value);
}

// The words of a Caption or a Heading, which may also be the key of a text.
const std::string& InWords(const std::string& words) {
  const std::string& given = GivenWords(words);
  return given.empty() ? words : given;
}

bool EndsWithDigit(std::string_view text) { return !text.empty() && IsDecimal(text.back()); }

// Without decimals in groups of three: "50,000,000", "0.25".
std::string Grouped(float value) {
  bool isWhole = value == std::floor(value) && std::abs(value) < 1e15f;
  return isWhole ? Format("{0:N0}", static_cast<int64_t>(value)) : fmt::format("{:.4g}", value);
}

// Behind a long number its size in words: "12,345,678,901 (12.3 billion)", or "(123.4억)"; of coins
// "2,500,000 (2,500 chips)".
std::string WithSize(std::string text, const SceneObject& object) {
  double value = 0;
  for (char c : text) {
    if (IsDecimal(c))
      value = value * 10 + (c - '0');
    else if (c != ',' && c != ' ' && c != '$' && c != '+' && c != '-')
      return text;
  }
  if (value < 1e6) return text;
  if (object.GetComponentInParent<CoinAmounts>())
    return fmt::format("{} ({})", text,
                       Say("{0} chips", Format("{0:N0}", static_cast<int64_t>(value / 1000))));
  if (value < 1e9) return text;
  struct Sizes {
    double first, step;
    std::vector<std::string_view> names;
  };
  static const Sizes kEnglish{1e9, 1e3, {" billion", " trillion", " quadrillion", " quintillion"}};
  static const Sizes kKorean{1e8, 1e4, {"억", "조", "경"}};
  const auto& [first, step, names] = WordTable::IsUsed() ? kKorean : kEnglish;
  size_t size = 0;
  for (value /= first; value >= step && size + 1 < names.size(); ++size) value /= step;
  return fmt::format("{} ({:.5g}{})", text, std::floor(value * 10) / 10, names[size]);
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

// The words of a canvas text or a mesh text; nothing for any other component.
std::optional<std::string> TextOf(Component* component) {
  if (auto* text = engine::detail::As<Text>(component)) return Shown(*text);
  if (auto* mesh = engine::detail::As<TextMesh>(component))
    return OneLine(Text::WithoutTags(mesh->text));
  return std::nullopt;
}

// The name of the sprite that an image or a renderer shows; empty if it has none.
std::string_view SpriteOf(Component* component) {
  Ref<Sprite> sprite;
  if (auto* image = engine::detail::As<Image>(component)) sprite = image->ShownSprite();
  if (auto* renderer = engine::detail::As<SpriteRenderer>(component)) sprite = renderer->sprite;
  return sprite ? std::string_view(sprite->name) : "";
}

// --- roles --------------------------------------------------------------------------------------

// What a component is to the reader, as bits. A waiting script reads the screen in every frame, so
// the casts are made once for each class.
enum Role : unsigned {
  kOfClient = 1 << 0,
  kDescribes = 1 << 1,
  kMayHide = 1 << 2,  // its object and all below it
  kHeading = 1 << 3,
  kMask = 1 << 4,
  kPicture = 1 << 5,  // or a text
  kAnimator = 1 << 6,
  kList = 1 << 7,
  kTouchable = 1 << 8,
  kSeenByCameras = 1 << 9,
};

template <class... T>
unsigned RoleIfAny(Component& component, Role role) {
  return (engine::detail::As<T>(&component) || ...) ? role : 0u;
}

unsigned RolesOf(Component& c) {
  static std::unordered_map<const Class*, unsigned> byClass;  // the same in every run
  auto [known, isNew] = byClass.try_emplace(&c.GetClass());
  if (isNew)
    known->second =
        (c.GetClass().fullName.starts_with("engine::") ? 0u : kOfClient) |
        RoleIfAny<Describable>(c, kDescribes) |
        RoleIfAny<Canvas, Caption, CanvasGroup>(c, kMayHide) | RoleIfAny<Heading>(c, kHeading) |
        RoleIfAny<Mask>(c, kMask) | RoleIfAny<Graphic, Renderer>(c, kPicture) |
        RoleIfAny<Animator>(c, kAnimator) | RoleIfAny<ScrollRect>(c, kList) |
        RoleIfAny<Collider, PointerClickHandler, PointerDownHandler, DragHandler>(c, kTouchable) |
        RoleIfAny<Renderer, Collider>(c, kSeenByCameras);
  return known->second;
}

// Of all its components, active or not.
unsigned RolesOf(const SceneObject& object) {
  unsigned roles = 0;
  for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c))
    roles |= RolesOf(*c);
  return roles;
}

bool IsSeenByCameras(const SceneObject& object) {
  return object.IsActive() && (RolesOf(object) & kSeenByCameras ||
                               std::ranges::any_of(object.Children(), [](SceneObject* child) {
                                 return IsSeenByCameras(*child);
                               }));
}

bool IsControl(Component* c) {
  // A collider with nothing of the game beside it is a wall, and a trigger is there for contacts.
  if (auto* collider = engine::detail::As<Collider>(c))
    return !collider->isTrigger && c->object->layer != Layers::kIgnoreRaycast &&
           RolesOf(*c->object) & kOfClient;
  if (engine::detail::As<Selectable>(c) || engine::detail::As<PointerClickHandler>(c) ||
      engine::detail::As<DragHandler>(c))
    return true;
  // Effects listen for presses too, wherever they are: they count only where a touch can land.
  return engine::detail::As<PointerDownHandler>(c) && c->GetComponent<Graphic>();
}

// --- reading ------------------------------------------------------------------------------------

class Reader {
 public:
  explicit Reader(bool isForWords) : isForWords_(isForWords) {}

  ScreenText Read() {
    World& world = World::Current();
    std::vector<Scene*> scenes = world.Scenes();
    scenes.push_back(&world.Persistent());
    std::vector<SceneObject*> looseScreens;
    // From the bottom up: what cameras show, canvases, and screens opened outside of all canvases.
    for (Scene* scene : scenes)
      for (SceneObject* root : scene->Roots()) {
        if (IsSeenByCameras(*root))
          VisitRoot(*root);
        else
          looseScreens.push_back(root);
      }
    for (Canvas* canvas : UISystem::Current().DrawnCanvases()) {
      canvas_ = canvas;
      VisitRoot(*canvas->object);
    }
    canvas_ = nullptr;
    for (SceneObject* root : looseScreens) VisitRoot(*root);

    if (!isForWords_) FindParts();
    std::erase_if(sections_, [](const ScreenSection& section) { return section.items.empty(); });
    std::ranges::reverse(sections_);
    for (ScreenSection& section : sections_) {
      if (section.titleSource != TitleSource::ObjectName) continue;
      if (const std::string& given = GivenWords(section.title); !given.empty()) {
        section.title = given;
        section.titleSource = TitleSource::Text;
      } else {
        section.title = Say(TitleInWords(section.title));
      }
    }
    return {std::move(sections_), std::move(back_)};
  }

 private:
  // What is alone in its component belongs to the one around it.
  void FindParts() {
    struct Part {
      int words = 0, controls = 0;
    };
    std::unordered_map<const void*, Part> parts;
    auto forParts = [&](auto visit) {
      for (ScreenSection& section : sections_)
        for (ScreenItem& item : section.items)
          if (item.part && !item.outOfView) visit(item, parts[item.part]);
    };
    forParts([](ScreenItem& item, Part& part) { ++(item.control ? part.controls : part.words); });
    forParts([&](ScreenItem& item, const Part& part) {
      item.isMixed = part.words > 0 && part.controls > 0;
      if (part.words + part.controls > 1) return;
      if (auto around = around_.find(item.part); around != around_.end())
        item.part = around->second;
    });
  }

  void VisitRoot(SceneObject& root) {
    section_ = Begin(root);
    part_ = &root;
    if (!canvas_) return Visit(root, RolesOf(root), nullptr);
    hidden_ = AskComponents(root);
    VisitContents(root, &root);
    hidden_ = false;
  }

  size_t Begin(const SceneObject& object) {
    label_ = amount_ = unit_ = nullptr;
    if (auto heading = object.GetComponentInParent<Heading>()) {
      auto [known, isNew] = headed_.emplace(heading->words, sections_.size());
      if (isNew) sections_.push_back({InWords(heading->words), {}, TitleSource::Heading});
      lineBegins_ = true;
      return known->second;
    }
    sections_.push_back({object.name, {}});  // put in words at the end; most stay empty
    return sections_.size() - 1;
  }

  // What lies directly on a canvas and has a component of its own is a screen of its own.
  void VisitContents(SceneObject& object, const SceneObject* canvasRoot) {
    size_t outer = section_;
    const SceneObject* part = part_;
    std::vector<SceneObject*> rows;
    if (&object == content_) rows = RowsInOrder(object);
    for (size_t i = 0; i < object.ChildCount(); ++i) {
      SceneObject& child = rows.empty() ? *object.Children()[i] : *rows[i];
      unsigned roles = RolesOf(child);
      bool isScreen = &object == canvasRoot && roles & kOfClient;
      if (isScreen || roles & kHeading) section_ = Begin(child);
      if (&object == content_) part_ = &child;  // each row of a list is one
      Visit(child, roles, canvasRoot);
      section_ = outer;
      part_ = part;
    }
  }

  // A list that was scrolled back has made its first rows last.
  static std::vector<SceneObject*> RowsInOrder(const SceneObject& content) {
    std::vector<SceneObject*> rows(content.Children().begin(), content.Children().end());
    std::ranges::stable_sort(rows, {}, [](const SceneObject* row) {
      auto item = row->GetComponent<LoopListItem>();
      return item ? item->ItemIndex() : -1;
    });
    return rows;
  }

  // Whether the object and all below it are left out of this walk.
  bool IsSkipped(const SceneObject& object, unsigned roles) const {
    if (!object.IsActive()) return true;
    if (!(roles & kMayHide)) return false;
    if (auto canvas = object.GetComponent<Canvas>())  // it is switched off, or has its own turn
      if (!canvas->IsActive() || !canvas_ || canvas->overrideSorting) return true;
    if (auto caption = object.GetComponent<Caption>(); caption && caption->words.empty())
      return true;
    auto group = object.GetComponent<CanvasGroup>();
    return group && group->IsActive() && group->alpha <= 0;
  }

  void Visit(SceneObject& object, unsigned roles, const SceneObject* canvasRoot) {
    if (IsSkipped(object, roles)) return;
    if (roles & kOfClient && !hidden_) lineBegins_ = true;
    if (roles & kOfClient) around_[&object] = part_;
    bool hidesChildren = roles & kDescribes && AskComponents(object);
    Component *control = nullptr, *picture = nullptr;
    ScrollRect* scroll = nullptr;
    const SceneObject* clip = clip_;
    for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
      if (!c->IsActive()) continue;
      unsigned role = RolesOf(*c);
      if (role & kMask)
        clip_ = &object;
      else if (role & kPicture)
        picture = picture && TextOf(picture) ? picture : c;
      else if (role & kAnimator)
        AddMovement(object, static_cast<Animator&>(*c));
      else if (role & kList)
        scroll = static_cast<ScrollRect*>(c);
      else if (role & kTouchable && IsControl(c) && (!control || engine::detail::As<Selectable>(c)))
        control = c;
    }
    if ((control || picture) && (!hidden_ || labels_.contains(&object)) && InView(object)) {
      if (control)
        AddControl(object, *control);
      else if (picture)
        AddPicture(object, *picture);
    }
    if (scroll) clip_ = scroll->viewport ? scroll->viewport.Get() : &object;
    const SceneObject* content = content_;
    if (scroll) content_ = scroll->content.Get();
    bool hidden = std::exchange(hidden_, hidden_ || hidesChildren);
    const SceneObject* part = std::exchange(part_, roles & kOfClient ? &object : part_);
    VisitContents(object, canvasRoot);
    part_ = part;
    content_ = content;
    hidden_ = hidden;
    if (scroll && !hidden_) AddList(object, *scroll);
    clip_ = clip;
  }

  // Takes up what the object's components say of themselves. True if they hide what is below.
  bool AskComponents(const SceneObject& object) {
    bool hidesChildren = false;
    // A label from above also takes the place of what a text says of itself.
    bool isLabelled = labels_.contains(&object);
    for (Component* c = object.FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
      auto* describable = c->IsActive() ? engine::detail::As<Describable>(c) : nullptr;
      if (!describable) continue;
      Description said;
      try {
        describable->Describe(said);
      } catch (...) {
        LogCurrentException(fmt::format("{}.Describe", c->GetClass().name));
      }
      // The outermost component has the last word.
      for (auto* parts : {&said.labels, &said.hints})
        for (auto& part : *parts) part.text = Say(std::move(part.text));
      for (auto& part : said.labels) labels_.emplace(part.component->object.Get(), part);
      for (auto& part : said.hints) hints_.emplace(part.component->object.Get(), part.text);
      if (said.back) back_ = said.back;
      hidesChildren |= said.hidesChildren;
      if (isLabelled && said.entries.size() == 1 && !said.entries.front().act && !IsControl(c))
        continue;
      if (!hidden_ && InView(object)) AddEntries(*c, said.entries);
    }
    return hidesChildren;
  }

  void AddEntries(Component& owner, std::vector<Description::Entry>& entries) {
    if (entries.empty()) return;
    for (Description::Entry& entry : entries) entry.text = Say(std::move(entry.text));
    bool acts = std::ranges::any_of(entries, [](const auto& entry) { return !!entry.act; });
    if (auto caption = owner.GetComponent<Caption>(); caption && !acts)
      entries.front().text = Named(InWords(caption->words), entries.front().text);
    // Its controls may go on behind its last line. Nothing else stands beside several lines.
    const Description::Entry* lastLine = &entries.front();
    for (const Description::Entry& entry : entries)
      if (entry.beginsLine) lastLine = &entry;
    speaker_ = owner.object.Get();
    if (lastLine != &entries.front()) around_[speaker_] = nullptr;
    bool firstAction = true;
    bool reached = acts && !IsCovered(*owner.object);
    lineBegins_ = true;
    for (Description::Entry& entry : entries) {
      lineBegins_ |= entry.beginsLine || (entry.act && std::exchange(firstAction, false));
      Add({.text = std::move(entry.text),
           .name = std::move(entry.name),
           .control = entry.act ? &owner : nullptr,
           .action = entry.act,
           .usable = entry.act && entry.usable && reached,
           .outOfView = entry.outOfView,
           .cantWait = entry.cantWait,
           .part = entry.act || &entry >= lastLine ? speaker_ : nullptr});
    }
    lineBegins_ = true;
  }

  // By another screen, such as a popup. Its own parts and what it lies on don't count.
  static bool IsCovered(const SceneObject& object) {
    if (!EventSystem::TakesTouches()) return true;
    Ref<SceneObject> top = TopmostAt(LocalToScreen(object, object.GetRect().Center()));
    if (!top || top->IsUnder(object) || object.IsUnder(*top)) return false;
    auto own = object.GetComponentInParent<Canvas>();
    if (!own)
      return top->GetComponentInParent<Canvas>() && !object.GetComponentInChildren<Graphic>();
    return IsDrawnAbove(*top, object);
  }
  static bool IsDrawnAbove(const SceneObject& a, const SceneObject& b) {
    std::vector<Canvas*> canvases = UISystem::Current().DrawnCanvases();
    auto order = [&](const SceneObject& object) {
      std::vector<ptrdiff_t> path;  // the canvas, then the way down from it
      for (const SceneObject* at = &object; at; at = at->Parent()) {
        auto canvas = std::ranges::find(canvases, at->GetComponent<Canvas>().Get());
        if (canvas != canvases.end()) {
          path.insert(path.begin(), canvas - canvases.begin());
          return path;
        }
        path.insert(path.begin(), static_cast<ptrdiff_t>(at->SiblingIndex()));
      }
      return std::vector<ptrdiff_t>();
    };
    return order(a) > order(b);
  }

  // A closed list or tooltip is often just moved far to the side.
  static bool IsParked(const SceneObject& object) {
    Vec2 size = Screen::Current().Size();
    float margin = std::max(size.x, size.y), x = LocalToScreen(object, {}).x;
    return x < -margin || x > size.x + margin;
  }

  // Rows that are scrolled away exist but are not seen.
  bool InView(const SceneObject& object) const {
    if (!clip_) return !IsParked(object);
    Rect view = clip_->GetRect();
    if (view.width <= 0 || view.height <= 0) return true;
    return view.Contains(clip_->ToLocal(object.ToWorld(object.GetRect().Center())));
  }

  void Add(ScreenItem item) {
    label_ = amount_ = unit_ = nullptr;
    item.beginsLine =
        item.detail || item.outOfView ? lineBegins_ : std::exchange(lineBegins_, false);
    sections_[section_].items.push_back(std::move(item));
  }

  // What plays once and is worth waiting for; loops go on all the time.
  void AddMovement(const SceneObject& object, Animator& animator) {
    for (int layer = 0, count = animator.LayerCount(); layer < count; ++layer) {
      AnimatorStateInfo state = animator.CurrentState(layer);
      if (!state.loop && state.normalizedTime < 1 && animator.CurrentClip(layer))
        Add({.text = fmt::format("~{}: {}~", NameInWords(object.name), state.Name()),
             .name = object.name,
             .detail = true});
    }
  }

  // Loading screens are black: what lies behind them isn't ready.
  static bool IsCurtain(const SceneObject& object, Component& picture) {
    auto* image = engine::detail::As<Image>(&picture);
    if (!image || image->color != Color{0, 0, 0, 1} || image->ShownSprite()) return false;
    const Vec2 corner{1, 1};
    return ScreenPointInside(object, corner) &&
           ScreenPointInside(object, Screen::Current().Size() - corner);
  }

  void AddPicture(const SceneObject& object, Component& picture) {
    if (IsCurtain(object, picture))
      for (size_t i = 0; i < sections_.size(); ++i)
        if (i != section_) sections_[i].items.clear();
    if (shown_.contains(&object)) return;
    if (auto label = labels_.find(&object); label != labels_.end()) {
      if (!label->second.text.empty()) Add({.text = label->second.text, .name = object.name});
      return;
    }
    if (auto text = TextOf(&picture)) return AddText(object, *std::move(text));
    std::string_view sprite = SpriteOf(&picture);
    if (sprite.empty()) return;
    const std::string& words = GivenWords(sprite);
    if (words.empty())
      return Add({.text = fmt::format("{{{}}}", sprite), .name = object.name, .detail = true});
    bool isUnit = words.find(' ') == words.npos;  // a picture of chips, beside their number
    if (isUnit && amount_ && amount_->Parent() == object.Parent()) {
      sections_[section_].items.back().text += " " + words;
      amount_ = nullptr;
      return;
    }
    Add({.text = words, .name = object.name});
    if (isUnit) unit_ = &object;
  }

  static bool IsPopup(const SceneObject* object) {
    while (object && !text::ContainsIgnoreCase(object->name, "popup")) object = object->Parent();
    return object;
  }

  void AddText(const SceneObject& object, std::string text) {
    if (text.empty()) return;
    auto caption = object.GetComponent<Caption>();
    if (caption || IsAmount(text)) {  // a number says little without its name
      std::string name = caption ? InWords(caption->words) : TakeLabel(object);
      if (name.empty()) name = AmountName(object, text);
      if (unit_ && unit_->Parent() == object.Parent()) {
        ScreenItem unit = std::move(sections_[section_].items.back());
        sections_[section_].items.pop_back();
        lineBegins_ |= unit.beginsLine;
        // A Korean count follows what it counts: "크리스탈 10개".
        return Add({.text = Named(name, text.ends_with("개") ? unit.text + " " + text
                                                             : text + " " + unit.text),
                    .name = object.name});
      }
      Add({.text = Named(name, WithSize(std::move(text), object)), .name = object.name});
      amount_ = &object;
      return;
    }
    ScreenSection& section = sections_[section_];
    // A popup is known by its title rather than by the name of its template.
    bool isTitle = HasLetters(text) && section.titleSource == TitleSource::ObjectName &&
                   (text::ContainsIgnoreCase(object.name, "title") || object.name == "Heading") &&
                   IsPopup(object.Parent());
    if (isTitle) {
      untitled_ = std::exchange(section.title, text);
      section.titleSource = TitleSource::Text;
    }
    Add({.text = std::move(text), .name = object.name});
    label_ = &object;
    labelIsTitle_ = isTitle;
  }

  // If the text before it only says what the amount is ("Time left"), takes it off the screen.
  std::string TakeLabel(const SceneObject& object) {
    if (!label_ || label_->Parent() != object.Parent() ||
        label_->SiblingIndex() + 1 != object.SiblingIndex())
      return {};
    bool isNamedSo = label_->name == object.name + "Title";
    if (!isNamedSo && (labelIsTitle_ || !label_->GetComponent<Localizer>())) return {};
    ScreenSection& section = sections_[section_];
    if (labelIsTitle_) {
      section.title = untitled_;
      section.titleSource = TitleSource::ObjectName;
    }
    ScreenItem label = std::move(section.items.back());
    section.items.pop_back();
    lineBegins_ |= label.beginsLine;
    return std::string(text::TrimEnd(label.text, ": "));
  }

  static std::string AmountName(const SceneObject& object, std::string_view amount) {
    std::string_view name = object.name;
    if ((name == "Text" || name == "Label") && object.Parent()) name = object.Parent()->name;
    if (const std::string& given = GivenWords(name); !given.empty()) return given;
    return HasLetters(amount) ? "" : Say(AmountInWords(name));
  }

  // The texts that belong to a control, in their order, and what its pictures say, such as the unit
  // of a price. None if it has other controls in it.
  bool CollectLabel(const SceneObject& object, std::string& label, std::string& pictures,
                    std::vector<const SceneObject*>& texts) const {
    for (SceneObject* child : object.Children()) {
      if (!child->IsActive()) continue;
      if (child->GetComponent<Selectable>()) return false;
      for (Component* c = child->FirstComponent(); c; c = SceneObject::NextComponent(*c)) {
        if (!c->IsActive()) continue;
        std::optional<std::string> part = TextOf(c);
        bool isPicture = !part && RolesOf(*c) & kPicture;
        if (isPicture)
          if (const std::string& words = GivenWords(SpriteOf(c)); !words.empty()) part = words;
        if (!part) continue;
        if (auto given = labels_.find(child); given != labels_.end()) part = given->second.text;
        if (!part->empty()) (isPicture ? pictures : label) += " " + *part;
        texts.push_back(child);
      }
      if (!CollectLabel(*child, label, pictures, texts)) return false;
    }
    return true;
  }

  // "Nickname: Bob", or what the field asks for: "Nickname: [up to 10 letters]".
  static std::string FieldInWords(const InputField& field, const std::string& name,
                                  std::vector<const SceneObject*>& texts) {
    if (field.textComponent) texts.push_back(field.textComponent->object.Get());
    std::string hint;
    if (auto* text = dynamic_cast<Text*>(field.placeholder.Get())) {
      texts.push_back(text->object.Get());
      hint = Shown(*text);
    }
    std::string value = field.textComponent ? field.textComponent->text : field.GetText();
    const bool isHidden =
        field.contentType == ContentType::Password || field.contentType == ContentType::Pin;
    if (isHidden && !field.textComponent)
      value = std::string(static_cast<size_t>(text::Length(value)), '*');
    return name + ": " + (value.empty() ? "[" + hint + "]" : value) +
           (field.IsFocused() ? "_" : "");
  }

  // What stands on the control, with its name where that alone says too little.
  std::string LabelOf(const SceneObject& object, const std::string& name,
                      std::vector<const SceneObject*>& texts) const {
    std::string label, pictures;
    if (!CollectLabel(object, label, pictures, texts)) {
      texts.clear();
      return name;
    }
    if (label.empty() || (EndsWithDigit(label) && name.ends_with(label)))
      label = name;  // also a key "Digit 4" that shows 4
    else if (HasLetters(label) && !(object.GetComponent<Caption>() && IsAmount(label)))
      label.erase(0, 1);
    else
      label = name + (EndsWithDigit(name) ? ":" : "") + label;
    if (!text::ContainsIgnoreCase(label, text::Trim(pictures))) label += pictures;
    return label;
  }

  // Adds what the control is set to.
  static std::string WithSetting(std::string label, const std::string& name, Component& control) {
    if (auto* toggle = engine::detail::As<Toggle>(&control))
      return label + ": " + Say(toggle->IsOn() ? "on" : "off");
    if (auto* slider = engine::detail::As<Slider>(&control))
      return fmt::format("{}: {} ({})", label, Grouped(slider->Value()),
                         Say("{0} to {1}", Grouped(slider->minValue), Grouped(slider->maxValue)));
    auto* dropdown = engine::detail::As<Dropdown>(&control);
    if (!dropdown) return label;
    auto chosen = static_cast<size_t>(dropdown->Value());
    return fmt::format(
        "{}: {} ({})", name,
        chosen < dropdown->options.size() ? std::string(dropdown->options[chosen]) : "",
        Say("one of {0}", dropdown->options.size()));
  }

  void AddControl(const SceneObject& object, Component& control) {
    auto caption = object.GetComponent<Caption>();
    const std::string name = caption ? InWords(caption->words) : ControlName(object.name);
    std::vector<const SceneObject*> texts;  // that the label tells
    auto* field = engine::detail::As<InputField>(&control);
    std::string label = field ? FieldInWords(*field, name, texts) : LabelOf(object, name, texts);
    shown_.insert(texts.begin(), texts.end());
    if (auto* dropdown = engine::detail::As<Dropdown>(&control); dropdown && dropdown->IsExpanded())
      back_ = [list = Ref(dropdown)] {
        if (list) list->Hide();
      };

    ScreenItem item{.text = WithSetting(std::move(label), name, control),
                    .name = object.name,
                    .control = &control};
    if (auto given = labels_.find(&object); given != labels_.end()) {
      if (given->second.text.empty()) return;
      item.text = given->second.text;
      if (!given->second.name.empty()) item.name = given->second.name;
    }
    if (auto hint = hints_.find(&object); hint != hints_.end())
      item.hint = hint->second;
    else if (caption && !caption->hint.empty())
      item.hint = caption->hint;
    else if (engine::detail::As<DragHandler>(&control) && !engine::detail::As<Selectable>(&control))
      item.hint = Say("drag");
    item.usable = !isForWords_ && CanPress(&control) && item.hint != kDisabledHint;
    item.part = speaker_ == &object ? speaker_ : part_;
    Add(std::move(item));
  }

  void AddList(const SceneObject& object, ScrollRect& scroll) {
    auto given = labels_.find(&object);
    if (!scroll.content || (given != labels_.end() && given->second.text.empty())) return;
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
      tell(end > (across ? view.x : view.y) + 1, across ? "to the right" : "below");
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
    Add({.text = ControlName(object.name) + ": " + Say(std::move(more)),
         .name = object.name,
         .control = &scroll,
         .usable = !top || top->IsUnder(object)});
    lineBegins_ = true;
  }

  const bool isForWords_;
  std::vector<ScreenSection> sections_;
  size_t section_ = 0;
  const Canvas* canvas_ = nullptr;
  const SceneObject* clip_ = nullptr;
  std::unordered_set<const SceneObject*> shown_;  // texts that a control tells
  std::unordered_map<const SceneObject*, Description::Part> labels_;
  std::unordered_map<const SceneObject*, std::string> hints_;
  std::unordered_map<std::string, size_t> headed_;  // sections by the words of their Heading
  std::function<void()> back_;
  const SceneObject* part_ = nullptr;     // the component that what is being read lies in
  const SceneObject* speaker_ = nullptr;  // the last one that said something of itself
  std::unordered_map<const void*, const SceneObject*> around_;  // for each component the next outer
  const SceneObject* content_ = nullptr;                        // of the list that is being read
  // The text that was added last, if it may be what the next one is called.
  const SceneObject* label_ = nullptr;
  const SceneObject *amount_ = nullptr, *unit_ = nullptr;  // likewise, if it is one of these
  bool labelIsTitle_ = false;
  std::string untitled_;  // what the section was called before
  bool hidden_ = false;   // below a component that hides its children
  bool lineBegins_ = true;
};

}  // namespace

ScreenText ScreenText::Read() {
  ScreenText now = Reader(false).Read();
  RunState<ControlNumbers>().GiveTo(now);
  return now;
}
ScreenText ScreenText::ReadWords() { return Reader(true).Read(); }

}  // namespace client
