# Draws the art into atlases under build/content, which all build types share.
# The atlas maker stands on no floor of the house, so that only art and the tool itself make it run again.
pkg_check_modules(ATLAS_MAKER_LIBS REQUIRED IMPORTED_TARGET librsvg-2.0 libwebp)
add_executable(atlas_maker tools/atlas_maker/main.cpp)
add_executable(test_atlas_maker tests/Main.cpp tests/atlas_maker/Atlases.cpp)
target_link_libraries(test_atlas_maker PRIVATE GTest::gmock GTest::gtest)
foreach(program atlas_maker test_atlas_maker)
  target_sources(${program} PRIVATE tools/atlas_maker/Atlas.cpp tools/atlas_maker/Drawing.cpp tools/atlas_maker/Packing.cpp)
  target_include_directories(${program} PRIVATE tools)
  target_link_libraries(${program} PRIVATE PkgConfig::ATLAS_MAKER_LIBS nlohmann_json::nlohmann_json)
  if(SANITIZE)
    # The drawing libraries keep caches until exit, which the leak check would report.
    target_compile_options(${program} PRIVATE -O2 -fno-sanitize=all)
    target_link_options(${program} PRIVATE -fno-sanitize=all)
  endif()
endforeach()
gtest_discover_tests(test_atlas_maker DISCOVERY_MODE PRE_TEST)

set(CONTENT ${CMAKE_SOURCE_DIR}/build/content)
set(atlases "")
file(GLOB drawings CONFIGURE_DEPENDS assets/art/*/*.svg)
set(folders ${drawings})
list(TRANSFORM folders REPLACE "/[^/]+$" "")
list(REMOVE_DUPLICATES folders)
set(sprites "")
foreach(drawing IN LISTS drawings)
  get_filename_component(sprite ${drawing} NAME)
  if(sprite IN_LIST sprites)
    message(FATAL_ERROR "Two sprites have the name ${sprite}: the game could not tell them apart")
  endif()
  list(APPEND sprites ${sprite})
endforeach()
foreach(folder IN LISTS folders)
  get_filename_component(atlas ${folder} NAME)
  set(members ${drawings})
  list(FILTER members INCLUDE REGEX "/art/${atlas}/")
  # The list of names makes a removed drawing count as a change.
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/atlases/${atlas}.txt CONTENT "${members}\n")
  add_custom_command(
    OUTPUT ${CONTENT}/art/${atlas}.json
    COMMAND atlas_maker ${folder} ${CMAKE_SOURCE_DIR}/assets/art/shared.svg ${CONTENT}/art
    DEPENDS atlas_maker ${members} assets/art/shared.svg ${CMAKE_BINARY_DIR}/atlases/${atlas}.txt
    COMMENT "Drawing the atlas ${atlas}"
    VERBATIM)
  list(APPEND atlases ${CONTENT}/art/${atlas}.json)
endforeach()
add_custom_target(content ALL DEPENDS ${atlases})
