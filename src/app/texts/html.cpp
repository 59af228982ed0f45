/*
 * Replaces the five characters special to HTML byte by byte; text that is already escaped gets
 * escaped again, "&amp;" becoming "&amp;amp;".
 */
#include "app/texts/html.h"

namespace client {

std::string EscapeHtml(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    switch (c) {
      case '&': escaped += "&amp;"; break;
      case '<': escaped += "&lt;"; break;
      case '>': escaped += "&gt;"; break;
      case '"': escaped += "&quot;"; break;
      case '\'': escaped += "&#39;"; break;
      default: escaped += c;
    }
  }
  return escaped;
}

}  // namespace client
