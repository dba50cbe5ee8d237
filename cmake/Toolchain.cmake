# Warnings, sanitizers, compiler cache and linker, the same for every target.
option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

add_compile_options(-Wall -Wextra -Werror)
if(NOT CMAKE_UNITY_BUILD)
  add_compile_options(-Wshadow)  # files that are compiled as one see names of each other
endif()

if(SANITIZE)
  add_compile_options(-O1 -g1 -fno-omit-frame-pointer -fsanitize=address,undefined -fno-sanitize-recover=undefined)
  add_link_options(-fsanitize=address,undefined)
  # At a fixed place a program starts at once: else it first corrects millions of the sanitizers' pointers.
  add_compile_options(-fno-pie)
  add_link_options(-no-pie)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime ${CCACHE})
  # A precompiled header without its time is the same one after each build, so what was built with it is found again.
  add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
