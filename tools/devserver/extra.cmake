# Tests run the same server within their own process.
set(pages ${sources})
list(FILTER pages EXCLUDE REGEX "/main\\.cpp$")
add_library(devserver_pages STATIC ${pages})
target_include_directories(devserver_pages PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
target_link_libraries(devserver_pages PUBLIC third_party)
target_precompile_headers(devserver_pages PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/Precompiled.h <nlohmann/json.hpp>)
set_target_properties(devserver PROPERTIES SOURCES ${folder}/main.cpp)
target_link_libraries(devserver PRIVATE devserver_pages)

# The tests' programs are made further on.
function(give_tests_the_devserver)
  foreach(floor IN LISTS FLOORS)
    if(TARGET test_${floor})
      target_link_libraries(test_${floor} PRIVATE devserver_pages)
    endif()
  endforeach()
endfunction()
cmake_language(DEFER CALL give_tests_the_devserver)
