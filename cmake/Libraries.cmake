find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(CURL REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(ZLIB REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(ENGINE_LIBS REQUIRED IMPORTED_TARGET sdl2 SDL2_image glesv2 freetype2 openal sndfile)

add_library(third_party INTERFACE)
target_link_libraries(third_party INTERFACE PkgConfig::ENGINE_LIBS CURL::libcurl SQLite::SQLite3 ZLIB::ZLIB
  OpenSSL::Crypto nlohmann_json::nlohmann_json Threads::Threads)
