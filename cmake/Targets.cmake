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
