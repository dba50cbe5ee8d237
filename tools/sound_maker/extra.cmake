# Tests use its parts.
set(parts ${sources})
list(FILTER parts EXCLUDE REGEX "/main\\.cpp$")
add_library(sound_maker_parts STATIC ${parts})
target_include_directories(sound_maker_parts PUBLIC ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(sound_maker_parts PUBLIC third_party)
cmake_language(DEFER CALL target_link_libraries test_engine PRIVATE sound_maker_parts)
