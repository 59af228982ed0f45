#pragma once
// Parses content files: JSON with comments, trailing commas and "$each". Every value records its
// line and its path for error messages.
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <string_view>

#include "engine/content/content.h"

namespace engine {

enum class ContentKind : uint8_t { Null, Bool, Number, Text, List, Object };

class ContentNode {
  // These two come first to avoid padding: a run holds tens of thousands of nodes.
  uint32_t count_ = 0;
  bool isSkipped_ = false;  // the members are not parsed yet, and `text` is their source

 public:
  ContentKind kind = ContentKind::Null;
  bool isItem = false;  // was exactly "$item", so it may also be read as a number
  uint32_t line = 0;
  uint32_t copyIndex = 0;  // position among the copies that "$each" made
  std::string_view key;    // its name in an object
  std::string_view text;   // a decoded string, or another scalar as it is written
  const ContentFile* file = nullptr;
  const ContentNode* parent = nullptr;

  bool IsNull() const { return kind == ContentKind::Null; }
  bool IsText() const { return kind == ContentKind::Text; }
  bool IsList() const { return kind == ContentKind::List; }
  bool IsObject() const { return kind == ContentKind::Object; }

  // These throw ContentError if the value is of another kind.
  bool Bool() const;
  double Number() const;
  int64_t Integer() const;
  std::string_view Text() const;

  // The members of a list or object. In an outline, looking at them may throw ContentError.
  uint32_t Count() const { return Parsed().count_; }
  const ContentNode* Find(std::string_view key) const;  // in an object

  class Iterator {
   public:
    explicit Iterator(const ContentNode* at) : at_(at) {}
    const ContentNode& operator*() const { return *at_; }
    Iterator& operator++() {
      at_ = at_->next_;
      return *this;
    }
    bool operator==(const Iterator&) const = default;

   private:
    const ContentNode* at_;
  };
  Iterator begin() const { return Iterator(Parsed().first_); }
  Iterator end() const { return Iterator(nullptr); }

  // Throws ContentError: "content/shop.jsonc:12: templates.Shop.items[2]: <message>".
  [[noreturn]] void Fail(std::string_view message) const;
  std::string Place() const;

 private:
  friend class ContentParser;
  const ContentNode& Parsed() const {
    if (isSkipped_) ParseSkipped();
    return *this;
  }
  void ParseSkipped() const;

  const ContentNode* first_ = nullptr;
  const ContentNode* next_ = nullptr;
};

// One file. Only its header is parsed until somebody asks for the rest.
class ContentFile {
 public:
  ContentFile(std::string name, std::string source);  // throws ContentError
  ContentFile(const ContentFile&) = delete;

  const std::string name;
  std::string bundle;  // empty if the content is built in
  std::string scope;   // the namespace in which class names are looked up first

  const ContentNode& Root() const;  // throws ContentError
  // The same tree, but the inside of each definition is parsed only when somebody looks into it.
  // The definitions are the members of the root's members; in "assets" they lie one level deeper.
  const ContentNode& Outline() const;
  // Frees all nodes; the next Root or Outline parses the file again.
  void ForgetNodes() const { tree_.reset(); }
  // A quick test that needs no parsing: false means that the file doesn't define that name.
  bool Mentions(std::string_view word) const { return source_.find(word) != source_.npos; }

 private:
  friend class ContentParser;
  struct Tree {
    std::deque<std::string> texts;  // keys and texts that don't stand in the source as they are
    std::deque<ContentNode> nodes;
  };
  std::string source_;
  mutable std::unique_ptr<Tree> tree_;
};

// All content files below a folder, in alphabetical order. Tests share one instance among runs.
struct ContentFiles {
  std::deque<ContentFile> files;

  explicit ContentFiles(const std::string& folder);  // throws ContentError
};

}  // namespace engine
