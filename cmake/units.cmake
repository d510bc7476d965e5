# How sources become compiler runs: several files a run, on top of one precompiled header. Nothing that is generated
# here holds the path of the work tree, so that ccache serves every work tree from one result.

set(FILES_PER_UNIT 8)

# find_sources(OUT PATTERN...): the sources below the project's root that match, relative to it.
function(find_sources out)
  list(TRANSFORM ARGN PREPEND ${CMAKE_SOURCE_DIR}/)
  file(GLOB_RECURSE found RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${ARGN})
  set(${out} ${found} PARENT_SCOPE)
endfunction()

# unite(OUT SOURCE...): generated files that each include a few sources of one folder. A source's name picks its unit,
# so a new file changes one unit and leaves the others as they are. Sets unit_of_<source> for each.
function(unite out)
  set(folders)
  foreach(source ${ARGN})
    cmake_path(GET source PARENT_PATH folder)
    list(APPEND folders ${folder})
    list(APPEND in_${folder} ${source})
  endforeach()
  list(REMOVE_DUPLICATES folders)

  set(units)
  foreach(folder ${folders})
    list(LENGTH in_${folder} files)
    math(EXPR count "(${files} + ${FILES_PER_UNIT} - 1) / ${FILES_PER_UNIT}")
    string(REPLACE / . stem ${folder})
    foreach(source ${in_${folder}})
      string(MD5 hash ${source})
      string(SUBSTRING ${hash} 0 6 hash)
      math(EXPR number "0x${hash} % ${count}")
      list(APPEND units ${stem}.${number})
      set(unit_of_${source} ${CMAKE_BINARY_DIR}/units/${stem}.${number}.cpp PARENT_SCOPE)
      string(APPEND text_${stem}.${number} "#include \"${source}\"\n")
    endforeach()
  endforeach()
  list(REMOVE_DUPLICATES units)

  set(paths)
  foreach(unit ${units})
    write_if_changed(${CMAKE_BINARY_DIR}/units/${unit}.cpp "${text_${unit}}")
    list(APPEND paths ${CMAKE_BINARY_DIR}/units/${unit}.cpp)
  endforeach()
  set(${out} ${paths} PARENT_SCOPE)
endfunction()

function(write_if_changed path text)
  if(EXISTS ${path})
    file(READ ${path} old)
  endif()
  if(NOT old STREQUAL text)
    file(WRITE ${path} "${text}")
  endif()
endfunction()

# precompiled(NAME HEADERS ... LINK ...): a precompiled header that targets take with use_precompiled(TARGET NAME).
function(precompiled name)
  cmake_parse_arguments(ARG "" "" "HEADERS;LINK" ${ARGN})
  write_if_changed(${CMAKE_BINARY_DIR}/units/${name}.cpp "\n")
  add_library(${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/units/${name}.cpp)
  target_link_libraries(${name} PRIVATE ${ARG_LINK})
  target_precompile_headers(${name} PRIVATE ${ARG_HEADERS})
  # A compiler never writes the same bytes twice. ccache reads this file in place of the result.
  set(ending pch)
  if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    set(ending gch)
  endif()
  set(versions ${CMAKE_CXX_COMPILER_VERSION} ${fmt_VERSION} ${GTest_VERSION})
  write_if_changed(${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.${ending}.sum "${versions};${ARG_HEADERS}\n")
endfunction()

function(use_precompiled target name)
  target_precompile_headers(${target} REUSE_FROM ${name})
endfunction()

set(SYSTEM_HEADERS
    <algorithm> <array> <atomic> <charconv> <chrono> <cmath> <concepts> <cstdint> <cstdio> <cstdlib> <cstring> <deque>
    <filesystem> <fstream> <functional> <limits> <map> <memory> <mutex> <numbers> <numeric> <optional> <random>
    <ranges> <set> <span> <sstream> <stdexcept> <string> <string_view> <thread> <unordered_map> <utility> <variant>
    <vector> <fmt/format.h>)
