# The game, the tools, the tests and the benchmarks.

if(EXISTS ${CMAKE_SOURCE_DIR}/src/app/main.cpp)
  add_executable(game src/app/main.cpp)
  stand_on(game app)
endif()

# Each folder of tools/ is a program of that name, with all that lies below. Its file `floor` names the highest floor
# it uses.
file(GLOB tools CONFIGURE_DEPENDS tools/*/floor)
foreach(floorFile IN LISTS tools)
  get_filename_component(folder ${floorFile} DIRECTORY)
  get_filename_component(tool ${folder} NAME)
  file(STRINGS ${floorFile} floor LIMIT_COUNT 1)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  add_executable(${tool} ${sources})
  list(APPEND programs ${tool})
  stand_on(${tool} ${floor})
  if(EXISTS ${folder}/extra.cmake)
    include(${folder}/extra.cmake)
  endif()
endforeach()

# All but tests and benchmarks: what ./play builds.
add_custom_target(programs)
add_dependencies(programs game ${programs} check_includes)

# tests/FLOOR/*.cpp make the program test_FLOOR, bench/FLOOR/*.cpp the program bench_FLOOR.
find_library(MARISA marisa)
enable_testing()
include(GoogleTest)
set(drawnLevels "")  # for the tests of every floor above the board
foreach(floor IN LISTS FLOORS)
  file(GLOB_RECURSE tests CONFIGURE_DEPENDS tests/${floor}/*.cpp)
  if(tests)
    add_executable(test_${floor} tests/Main.cpp ${tests} ${drawnLevels})
    stand_on(test_${floor} ${floor})
    target_include_directories(test_${floor} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(test_${floor} PRIVATE GTest::gmock GTest::gtest)
    gtest_discover_tests(test_${floor} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_MODE PRE_TEST)
  endif()
  if(floor STREQUAL board)
    set(drawnLevels tests/board/TestLevel.cpp)
  endif()
  file(GLOB_RECURSE benches CONFIGURE_DEPENDS bench/${floor}/*.cpp)
  if(benches)
    add_executable(bench_${floor} ${benches} bench/Allocations.cpp)
    stand_on(bench_${floor} ${floor})
    target_include_directories(bench_${floor} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(bench_${floor} PRIVATE benchmark::benchmark benchmark::benchmark_main)
    if(MARISA)  # only to compare dictionaries with
      target_link_libraries(bench_${floor} PRIVATE ${MARISA})
    endif()
  endif()
endforeach()

# Whole games, played by touch.
if(TARGET game)
  foreach(language Arabic English)
    add_test(NAME Tours.WinAndLose.${language} COMMAND ${CMAKE_SOURCE_DIR}/tests/tours/win_and_lose ${language})
    set_tests_properties(Tours.WinAndLose.${language} PROPERTIES ENVIRONMENT PROGRAMS=$<TARGET_FILE_DIR:game>)
  endforeach()
  add_test(NAME Tours.Travel COMMAND ${CMAKE_SOURCE_DIR}/tests/tours/travel ${CMAKE_BINARY_DIR}/pictures/travel)
  set_tests_properties(Tours.Travel PROPERTIES ENVIRONMENT PROGRAMS=$<TARGET_FILE_DIR:game>)
  add_test(NAME Tours.AnyTouches COMMAND ${CMAKE_SOURCE_DIR}/tests/tours/any_touches)
  set_tests_properties(Tours.AnyTouches PROPERTIES ENVIRONMENT PROGRAMS=$<TARGET_FILE_DIR:game>)
endif()
