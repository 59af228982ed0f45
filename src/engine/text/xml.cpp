/*
 * Wraps a pugixml tree in handles that turn null when their node is removed. A handle shares a
 * Place and the Place shares the Document, so the tree lives as long as a handle needs it. The
 * Document lists its Places weakly, which avoids an ownership cycle. Nodes are deleted through
 * Place::Free, which first nulls the Places at or below them.
 */
#include "engine/text/xml.h"

#include <pugixml.hpp>
#include <sstream>

namespace engine {

struct XmlNode::Document {
  pugi::xml_document tree;
  std::vector<std::weak_ptr<Place>> places;  // to be cleared when their nodes are freed
};

struct XmlNode::Place {
  std::shared_ptr<Document> document;
  pugi::xml_node node;

  static XmlNode Of(const std::shared_ptr<Document>& document, pugi::xml_node node) {
    auto& places = document->places;
    // Expired entries are swept out when the list is full, so dropped handles do not make it grow
    // forever and the scan is not paid on every call.
    if (places.size() == places.capacity())
      std::erase_if(places, [](const auto& place) { return place.expired(); });
    XmlNode handle;
    handle.place_ = std::make_shared<Place>(Place{document, node});
    places.push_back(handle.place_);
    return handle;
  }

  // The node is taken by value, because the loop may null the very Place it was read from. Walking
  // up from each known node finds those inside the subtree, whose pointers would dangle once
  // pugixml frees it.
  void Free(pugi::xml_node gone) const {
    for (const auto& known : document->places)
      if (std::shared_ptr<Place> place = known.lock())
        for (pugi::xml_node at = place->node; at; at = at.parent())
          if (at == gone) place->node = {};
    gone.parent().remove_child(gone);
  }
};

XmlNode XmlNode::NewDocument() {
  auto document = std::make_shared<Document>();
  return Place::Of(document, document->tree);
}

XmlNode XmlNode::Parse(std::string_view text) {
  XmlNode root = NewDocument();
  // The extra flag keeps white space that is an element's whole content, so an element holding one
  // space does not read as empty.
  pugi::xml_parse_result result = root.place_->document->tree.load_buffer(
      text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  if (!result) throw XmlError(std::string("XML: ") + result.description());
  return root;
}

XmlNode::operator bool() const { return place_ && place_->node; }
bool XmlNode::operator==(const XmlNode& other) const {
  // Compares nodes, not Places, since each lookup makes a new Place. Two nulls are equal.
  return *this && other ? place_->node == other.place_->node : !*this && !other;
}

std::string XmlNode::ToText() const {
  std::ostringstream text;
  if (*this) place_->node.print(text, "  ");
  return text.str();
}

std::vector<XmlNode> XmlNode::Select(const std::string& path) const try {
  if (!*this) return {};
  pugi::xpath_node_set found = place_->node.select_nodes(path.c_str());
  found.sort();
  std::vector<XmlNode> nodes;
  // An attribute match has no node() and is skipped, so a path ending in @id gives nothing.
  for (const pugi::xpath_node& each : found)
    if (each.node()) nodes.push_back(Place::Of(place_->document, each.node()));
  return nodes;
} catch (const pugi::xpath_exception& error) {
  throw XmlError("XPath " + path + ": " + error.what());
}

XmlNode XmlNode::SelectFirst(const std::string& path) const {
  std::vector<XmlNode> nodes = Select(path);
  return nodes.empty() ? XmlNode() : nodes.front();
}

XmlNode XmlNode::Parent() const {
  return *this ? Place::Of(place_->document, place_->node.parent()) : XmlNode();
}

XmlNode XmlNode::AppendElement(const std::string& name) const {
  if (name.empty() || name.find_first_of(" \t\r\n<>&\"'/=?!") != name.npos)
    throw XmlError("XML: \"" + name + "\" is no name of an element");
  return *this ? Place::Of(place_->document, place_->node.append_child(name.c_str())) : XmlNode();
}

void XmlNode::Remove() const {
  // The document itself has no parent and stays.
  if (*this && place_->node.parent()) place_->Free(place_->node);
}

std::string XmlNode::InnerText() const {
  return *this ? pugi::xpath_query(".").evaluate_string(place_->node) : "";
}

// Children go through Free one by one, so that handles to them become null before the new text is
// added.
void XmlNode::SetInnerText(const std::string& text) const {
  if (!*this) return;
  while (pugi::xml_node child = place_->node.first_child()) place_->Free(child);
  place_->node.text().set(text.c_str());
}

std::string XmlNode::Attribute(const std::string& name) const {
  return *this ? place_->node.attribute(name.c_str()).value() : "";
}

void XmlNode::SetAttribute(const std::string& name, const std::string& value) const {
  if (!*this) return;
  pugi::xml_attribute attribute = place_->node.attribute(name.c_str());
  (attribute ? attribute : place_->node.append_attribute(name.c_str())).set_value(value.c_str());
}

void XmlNode::RemoveAttribute(const std::string& name) const {
  if (*this) place_->node.remove_attribute(name.c_str());
}

}  // namespace engine
