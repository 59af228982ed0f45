/*
 * Builds the texts under which failed service calls are logged, out of run-time type names, and
 * reads a link's platform from its result.
 */
#include "platform_sdk/exceptions.h"

#include <cxxabi.h>

#include "engine/text/text.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/exception_handlers.h"

namespace client {

std::string VyrexException::Describe(std::string_view typeName) {
  // The name must contain "VyrexException": for any other, find gives npos and substr throws
  // std::out_of_range.
  std::string_view name = typeName.substr(typeName.find("VyrexException"));
  return "Exception of type '" + text::Replace(name, "::", ".") + "' was thrown.";
}

vyrex::AuthPlatform VyrexException::Auth::LinkLoginException::AuthPlatform() const {
  return vyrex::Auth::ConvertToAuthPlatform(LinkResult->linkPlatform);
}

std::string detail::DescribeCurrentException() {
  // abi::__cxa_demangle allocates its text with malloc, so std::free has to release it.
  std::unique_ptr<char, void (*)(void*)> type(
      abi::__cxa_demangle(abi::__cxa_current_exception_type()->name(), nullptr, nullptr, nullptr),
      std::free);
  try {
    // Rethrowing is how the error gets a type to ask for what(), so this may only be called inside
    // a handler.
    throw;
  } catch (const std::exception& error) {
    return std::string(type.get()) + " : " + error.what();
  }
}

}  // namespace client
