# How sources become translation units: one for each folder, with the precompiled header of its area.

# Writes a file that includes the remaining arguments.
function(write_includes file)
  list(TRANSFORM ARGN REPLACE ".+" "#include \"\\0\"\n" OUTPUT_VARIABLE lines)
  string(JOIN "" content ${lines})
  file(CONFIGURE OUTPUT ${file} CONTENT "${content}")
endfunction()

# Precompiles the remaining arguments, headers, on top of the precompiled header `below` (or ""). The
# rule is our own, so that the compiler cache can tell the result by the sum beside it, which is
# the same in every checkout. It and its sources are compiled with `flags_<name>` besides.
function(add_pch name below)
  set(pch ${CMAKE_BINARY_DIR}/${name}.pch)
  set(header ${CMAKE_BINARY_DIR}/units/${name}_pch.h)
  write_includes(${header} ${ARGN})
  if(below)
    set(base ${CMAKE_BINARY_DIR}/${below}.pch)
    set(on_base -include-pch ${base})
  endif()
  add_custom_command(
    OUTPUT ${pch} ${pch}.sum
    COMMAND ${CMAKE_CXX_COMPILER} ${flags} ${flags_${name}} ${on_base} -x c++-header ${header} -o ${pch}
            -fpch-instantiate-templates -Xclang -fno-pch-timestamp -MD -MF ${pch}.d -MT ${pch}
    COMMAND ${root}/tools/pch_sum ${root} ${pch} ${base}
    DEPFILE ${pch}.d
    DEPENDS ${header} ${root}/tools/pch_sum ${base}
    COMMENT "Precompiling the headers: ${name}"
    VERBATIM)
  add_custom_target(${name}_pch DEPENDS ${pch})
  if(below)
    add_dependencies(${name}_pch ${below}_pch)
  endif()
endfunction()

# Adds the remaining arguments to `target` as sources that are compiled with the header `pch`.
function(add_sources target pch)
  target_sources(${target} PRIVATE ${ARGN})
  add_dependencies(${target} ${pch}_pch)
  set_source_files_properties(${ARGN} PROPERTIES
    COMPILE_OPTIONS "-include-pch;${pch}.pch;${flags_${pch}}" OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/${pch}.pch)
endfunction()

# Adds the sources of the given folders (relative to the root) to `target`.
function(add_folders target)
  foreach(folder ${ARGN})
    pch_of(${folder} pch)
    set(sources ${sources_${folder}})
    if(NOT BUILD STREQUAL alone)
      set(sources ${CMAKE_BINARY_DIR}/units/${folder}.cpp)
      write_includes(${sources} ${sources_${folder}})
    endif()
    add_sources(${target} ${pch} ${sources})
  endforeach()
endfunction()

# Sets `out` to the folders below `top` that hold sources, and `sources_<folder>` to those sources.
macro(find_folders top out)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS RELATIVE ${root} ${top}/*.cpp)
  list(FILTER found EXCLUDE REGEX "^src/main\\.cpp$|^src/protocol/generator/|^tests/fuzz/")
  foreach(source ${found})
    cmake_path(GET source PARENT_PATH folder)
    list(APPEND sources_${folder} ${source})
    list(APPEND ${out} ${folder})
  endforeach()
  list(REMOVE_DUPLICATES ${out})
endmacro()

# Sets `out` to the plug-in that `path` belongs to, or to nothing. Plug-ins register themselves
# and nothing else calls them, so a program can do without: each numbered machine, and the older
# slot generation with all its themes, whose content files name each other's classes.
function(plugin_of path out)
  if(path MATCHES "/(machines/[0-9]+)(/|$)")
    set(${out} ${CMAKE_MATCH_1} PARENT_SCOPE)
  elseif(path MATCHES "/(legacy|zqlibs)(/|$)")
    set(${out} legacy PARENT_SCOPE)
  else()
    set(${out} "" PARENT_SCOPE)
  endif()
endfunction()

# Narrows `source_folders` and `test_folders` to what the tests in the folders ONLY need: all that
# is no plug-in, their own plug-ins, and those whose headers these include.
function(narrow_folders)
  list(JOIN ONLY "|" areas)
  foreach(folder ${test_folders})
    string(REGEX REPLACE "^tests/(.*)/support$" "\\1" served ${folder})  # helpers of the folders beside them
    if(folder MATCHES "^tests$|^tests/(${areas})(/|$)" OR ONLY MATCHES "(^|;)${served}/")
      list(APPEND kept_tests ${folder})
    endif()
  endforeach()
  set(pending ${source_folders} ${kept_tests})
  list(FILTER pending INCLUDE REGEX "^(src|tests)/(${areas})(/|$)")
  if(outside IN_LIST ONLY)  # its tests start the program, which sets up the older machines' dealer
    list(APPEND pending src/practice/legacy)
  endif()
  foreach(folder ${source_folders})
    plugin_of(${folder} plugin)
    list(APPEND folders_of_${plugin} ${folder})
  endforeach()
  set(kept ${folders_of_})
  while(pending)
    list(POP_FRONT pending folder)
    set(paths ${folder})
    file(GLOB files ${folder}/*.cpp ${folder}/*.h)
    foreach(file ${files})
      file(STRINGS ${file} includes REGEX "^#include \"(slots/machines|slots/legacy|zqlibs)/")
      list(APPEND paths ${includes})
    endforeach()
    foreach(path ${paths})
      string(REPLACE "#include \"" "src/" path ${path})
      plugin_of(${path} plugin)
      if(plugin AND NOT plugin IN_LIST plugins)
        list(APPEND plugins ${plugin})
        list(APPEND kept ${folders_of_${plugin}})
        list(APPEND pending ${folders_of_${plugin}})
      endif()
    endforeach()
  endwhile()
  if(NOT whole IN_LIST ONLY)  # tests/whole plays every machine
    set(source_folders ${kept} PARENT_SCOPE)
  endif()
  set(test_folders ${kept_tests} PARENT_SCOPE)
endfunction()
