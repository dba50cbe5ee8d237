# The made sounds and music lie beside their recipes, so players need no synthesiser. After changing a recipe:
# cmake --build build/release --target sounds
set(soundFolders ${CMAKE_SOURCE_DIR}/assets/sounds ${CMAKE_SOURCE_DIR}/assets/music
  ${CMAKE_SOURCE_DIR}/tools/devserver/music)

add_custom_target(sounds
  COMMAND sound_maker ${soundFolders}
  COMMENT "Making the sounds whose recipes have changed"
  VERBATIM)
add_test(NAME sounds_match_their_recipes COMMAND sound_maker --check ${soundFolders})
