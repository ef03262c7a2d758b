# Adds a static library from src/<name>. Only libraries that use it can include its headers, as "<name>/file.h". Its
# tests are beside the code as *_test.cpp and become one program, <name>_tests. What they share, test_*.cpp, becomes the
# library <name>_testing, for the tests of this library and of those that use it.
function(add_project_library name)
  cmake_parse_arguments(LIBRARY "" "" "USES;EXTERNAL" ${ARGN})
  set(folder ${CMAKE_SOURCE_DIR}/src/${name})
  set(includes ${CMAKE_BINARY_DIR}/include/${name})
  file(MAKE_DIRECTORY ${folder} ${includes})
  file(CREATE_LINK ${folder} ${includes}/${name} SYMBOLIC)

  # Not the links that Emacs makes beside files with unsaved changes: ".#file.cpp".
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/[^.]*.cpp)
  set(tests ${sources})
  set(helpers ${sources})
  list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
  list(FILTER helpers INCLUDE REGEX "/test_[^/]*\\.cpp$")
  list(REMOVE_ITEM sources ${tests} ${helpers})

  add_sources(${name} ${sources})
  target_include_directories(${name} ${scope} ${includes})
  target_link_libraries(${name} ${scope} ${LIBRARY_USES} ${LIBRARY_EXTERNAL})

  add_sources(${name}_testing ${helpers})
  list(TRANSFORM LIBRARY_USES APPEND _testing)
  target_link_libraries(${name}_testing ${scope} ${name} ${LIBRARY_USES} GTest::gmock)

  if(tests)
    add_executable(${name}_tests ${tests})
    target_link_libraries(${name}_tests PRIVATE ${name}_testing GTest::gtest_main)
    add_parts(${name})
  endif()
endfunction()

# Adds a library. ${scope} is then PUBLIC, or INTERFACE without sources, so that its users get what is added with it.
macro(add_sources name)
  if("${ARGN}" STREQUAL "")
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  else()
    add_library(${name} STATIC ${ARGN})
    set(scope PUBLIC)
  endif()
endmacro()

# The tests of a library run in as many parts as it has test files, side by side on all cores. Each part has a folder of
# its own for what it writes.
function(add_parts name)
  get_target_property(files ${name}_tests SOURCES)
  list(LENGTH files parts)
  foreach(part RANGE 1 ${parts})
    set(folder ${CMAKE_BINARY_DIR}/tests/${name}-${part})
    file(MAKE_DIRECTORY ${folder})
    math(EXPR index "${part} - 1")
    add_test(NAME ${name}-${part} COMMAND ${name}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${name}-${part} PROPERTIES ENVIRONMENT
      "GTEST_TOTAL_SHARDS=${parts};GTEST_SHARD_INDEX=${index};TMPDIR=${folder};TEST_TMPDIR=${folder}/")
  endforeach()
endfunction()

# A program from one source file of the current folder: add_program(name library...).
function(add_program name)
  add_executable(${name} ${name}.cpp)
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
