#pragma once

namespace client {

// For use in a page, also between quotation marks.
std::string EscapeHtml(std::string_view text);

}  // namespace client
