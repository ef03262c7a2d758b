if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  message(FATAL_ERROR "Build with the presets: g++ 12 destroys temporaries of co_await expressions twice.")
endif()

# Debian 12's own headers use what they call deprecated.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-deprecated-declarations -fdiagnostics-color=always)
add_link_options(-fuse-ld=lld)

if(SANITIZE)
  add_compile_options(-O0 -g1 -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-sanitize=vptr)
  add_link_options(-fsanitize=address,undefined)
endif()

find_program(CCACHE ccache)
# ccache takes what follows a dollar in the folder's name for a variable.
if(CCACHE AND NOT CMAKE_SOURCE_DIR MATCHES "[$]")
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
      CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_SLOPPINESS=time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

# The libraries are many small files: only the linker sees enough to inline across them.
if(CMAKE_BUILD_TYPE STREQUAL "Release")
  set(CMAKE_INTERPROCEDURAL_OPTIMIZATION ON)
  # Relative to the build folder: an absolute path could contain a comma, at which -Wl would split it.
  add_link_options(-Wl,--thinlto-cache-dir=lto)
endif()
