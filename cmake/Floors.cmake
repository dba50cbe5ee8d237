# The floors of the house, from the ground up. A file includes only its own floor and those before it;
# CheckIncludes.cmake holds everybody to that.
set(FLOORS engine ports core publisher_sdk levels board ui player creatures play map services social store events devtools app)

# Rooms that stand in an order within their floor: of it, each includes only itself and those before it.
set(ROOMS
  engine/base engine/platform engine/time engine/storage engine/object engine/draw engine/animation engine/text
  engine/input engine/net engine/particles engine/sound engine/run
  core core/messages core/net core/prefs core/downloads core/pool core/settings core/states core/time core/tween
  core/utils
  publisher_sdk/base publisher_sdk/states publisher_sdk/vendors publisher_sdk/device publisher_sdk/events
  publisher_sdk/fronts publisher_sdk/trackers
  board/supply board/grid board/words
  ui/text ui/layout ui/sound ui/screens ui/widgets ui/dialogs ui/effects ui/utils
  player/levels player/stats player/inventory player/piggybank player/words
  play/board play/launch play/popups play/hud play/videos play/chests play/endless play/lessons play/crowd play/word
  play/powerups play/hints play/reports play/dialogs play/features play/story
  map map/avatars map/collection map/life map/island map/sea map/view map/menu
  services/analytics services/ads services/care services/languages services/links services/news services/reminders
  services/remote
  social/questions social/account social/friends social/match social/scores
  store/catalogue store/purchases store/piggybank store/offers store/shelves
  events events/challenges events/crew events/gifts events/letterrush events/luckyspin events/streak events/sunchest
  events/treasurehunt events/wordfest
  devtools devtools/publisher devtools/testshop devtools/tools devtools/trials
  app/boot app app/flow)

# Where CMAKE_UNITY_BUILD is on, the files of a room are compiled as one, which takes a third of the time.
function(build_rooms_as_one target)
  set_target_properties(${target} PROPERTIES UNITY_BUILD_MODE GROUP)
  foreach(source IN LISTS ARGN)
    get_filename_component(room ${source} DIRECTORY)
    file(RELATIVE_PATH room ${CMAKE_SOURCE_DIR} ${room})
    string(REPLACE "/" "_" room ${room})
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${room})
    file(STRINGS ${source} opened REGEX "^using (enum|namespace)" LIMIT_COUNT 1)
    if(opened)  # names for everybody who comes after it
      set_source_files_properties(${source} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
    endif()
  endforeach()
endfunction()

# Makes one library for each floor that has sources. Classes register themselves in static objects,
# so programs link whole archives.
set(STANDING_FLOORS "")
foreach(floor IN LISTS FLOORS)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/${floor}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(NOT sources)
    continue()
  endif()
  add_library(${floor} STATIC ${sources})
  build_rooms_as_one(${floor} ${sources})
  target_include_directories(${floor} PUBLIC src)
  target_link_libraries(${floor} PUBLIC third_party)
  if(EXISTS ${CMAKE_SOURCE_DIR}/src/${floor}/Precompiled.h)
    target_precompile_headers(${floor} PRIVATE src/${floor}/Precompiled.h)
    set(precompiled ${floor})
  else()
    target_precompile_headers(${floor} REUSE_FROM ${precompiled})
  endif()
  list(APPEND STANDING_FLOORS ${floor})
endforeach()

# Links a program with `top` and every floor below it, but for those named after it.
function(stand_on program top)
  set(reached "")
  foreach(floor IN LISTS FLOORS)
    if(floor IN_LIST STANDING_FLOORS AND NOT floor IN_LIST ARGN)
      list(PREPEND reached ${floor})
    endif()
    if(floor STREQUAL top)
      break()
    endif()
  endforeach()
  list(JOIN reached "," archives)
  target_link_libraries(${program} PRIVATE "$<LINK_LIBRARY:WHOLE_ARCHIVE,${archives}>" third_party)
  target_include_directories(${program} PRIVATE ${CMAKE_SOURCE_DIR}/src)
endfunction()

file(GLOB_RECURSE house CONFIGURE_DEPENDS src/*.h src/*.cpp)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/includes.checked
  COMMAND ${CMAKE_COMMAND} "-DFLOORS=${FLOORS}" "-DROOMS=${ROOMS}" -DSOURCE=${CMAKE_SOURCE_DIR}/src
          -DSTAMP=${CMAKE_BINARY_DIR}/includes.checked -P ${CMAKE_SOURCE_DIR}/cmake/CheckIncludes.cmake
  DEPENDS ${house} cmake/CheckIncludes.cmake
  COMMENT "Checking that no floor or room includes one above it"
  VERBATIM)
add_custom_target(check_includes ALL DEPENDS ${CMAKE_BINARY_DIR}/includes.checked)

# Dictionaries count bits at every step. Each x86 processor of the last fifteen years has an instruction for that.
if(CMAKE_SYSTEM_PROCESSOR MATCHES "x86_64|AMD64")
  set_source_files_properties(src/board/words/SharpDawg.cpp PROPERTIES
    COMPILE_OPTIONS -mpopcnt SKIP_PRECOMPILE_HEADERS ON)
endif()
