# The message classes. They are written while configuring, so that every build knows all their files
# from the start; a changed schema configures anew.
file(GLOB schema CONFIGURE_DEPENDS src/protocol/*.msg)
file(GLOB generator_sources CONFIGURE_DEPENDS src/protocol/generator/*)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schema} ${generator_sources})

set(generator ${CMAKE_BINARY_DIR}/message_generator)
foreach(source ${generator_sources})
  if(${source} IS_NEWER_THAN ${generator})
    file(GLOB generator_cpp src/protocol/generator/*.cpp)
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -Wall -Wextra -Werror ${generator_cpp}
                            -o ${generator} COMMAND_ERROR_IS_FATAL ANY)
    break()
  endif()
endforeach()
execute_process(COMMAND ${generator} ${CMAKE_BINARY_DIR}/gen/protocol ${schema}
                COMMAND_ERROR_IS_FATAL ANY)

# Apart from the rest and with a small precompiled header: the engine's other headers may change
# without all messages being compiled again.
file(GLOB message_sources ${CMAKE_BINARY_DIR}/gen/protocol/*.cpp)
add_library(messages STATIC)
add_pch(messages "" protocol/stream_helper.h)
add_sources(messages messages ${message_sources})
if(BUILD STREQUAL sanitize)  # to guide tests/fuzz/messages.cpp
  target_compile_options(messages PRIVATE -fsanitize-coverage=inline-8bit-counters,pc-table,trace-cmp)
endif()
