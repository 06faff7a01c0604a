# Every source file below a folder belongs to that folder's target: a new file needs no change here.
function(collect_sources result)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  set(${result} ${found} PARENT_SCOPE)
endfunction()

# The standard headers that nearly every file needs, compiled once for each target.
function(use_precompiled_header target)
  target_precompile_headers(${target} PRIVATE
    <algorithm> <cstdint> <functional> <memory> <optional> <string> <string_view> <unordered_map> <utility> <vector>)
endfunction()

# Links our own libraries whole: component classes that only documents name would be left out otherwise.
function(link_whole target)
  target_link_libraries(${target} PRIVATE ${ARGN})
  list(JOIN ARGN "," libraries)
  set_property(TARGET ${target} PROPERTY LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,${libraries}")
endfunction()

# With JOIN_FILES, neighbouring files are compiled together, which takes less than half of the time. A batch of at least
# `least` files ends with its folder, so that a new file moves only its neighbours into other ones.
function(join_neighbours target least)
  if(NOT JOIN_FILES)
    return()
  endif()
  get_target_property(sources ${target} SOURCES)
  set(last "")
  set(size 0)
  foreach(source IN LISTS sources)
    cmake_path(GET source PARENT_PATH folder)
    if(size EQUAL 0 OR size EQUAL 10 OR (size GREATER_EQUAL least AND NOT folder STREQUAL last))
      cmake_path(RELATIVE_PATH source OUTPUT_VARIABLE name)  # the same in every clone, and so is the order of tests
      string(MD5 batch ${name})
      set(size 0)
    endif()
    set(last ${folder})
    math(EXPR size "${size} + 1")
    set_property(SOURCE ${source} PROPERTY UNITY_GROUP ${batch})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()
