#pragma once
// XML documents, addressed by XPath. Entities that a document declares are never expanded.
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Malformed XML, or an invalid XPath.
class XmlError : public std::runtime_error {
  using runtime_error::runtime_error;
};

// A document or one of its nodes. Copies refer to the same node and keep its document alive. A
// removed node becomes null, which reads as empty and ignores changes.
class XmlNode {
 public:
  static XmlNode NewDocument();
  static XmlNode Parse(std::string_view text);

  explicit operator bool() const;
  bool operator==(const XmlNode& other) const;
  std::string ToText() const;  // as XML

  std::vector<XmlNode> Select(const std::string& path) const;  // in document order
  XmlNode SelectFirst(const std::string& path) const;
  XmlNode Parent() const;
  XmlNode AppendElement(const std::string& name) const;
  void Remove() const;

  std::string InnerText() const;  // of itself and all below it
  void SetInnerText(const std::string& text) const;
  std::string Attribute(const std::string& name) const;
  void SetAttribute(const std::string& name, const std::string& value) const;
  void RemoveAttribute(const std::string& name) const;

 private:
  struct Document;
  struct Place;
  std::shared_ptr<Place> place_;
};

}  // namespace engine
