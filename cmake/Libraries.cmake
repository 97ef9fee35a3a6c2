# Every library comes from the system's packages; cmake/packages.txt lists them. None comes from what else is in PATH,
# such as Anaconda.
set(CMAKE_FIND_USE_SYSTEM_ENVIRONMENT_PATH OFF)
set(CMAKE_FIND_USE_CMAKE_ENVIRONMENT_PATH OFF)
list(PREPEND CMAKE_PREFIX_PATH ${CMAKE_SOURCE_DIR}/build/boost/usr) # which cmake/setup.sh makes where it is needed
find_package(Threads REQUIRED)
find_package(fmt REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(Boost 1.81 REQUIRED CONFIG) # CMake no longer looks for it itself
find_package(OpenSSL REQUIRED)
find_package(CURL REQUIRED)
find_package(PkgConfig REQUIRED)
pkg_check_modules(SYSTEM REQUIRED IMPORTED_TARGET
    bullet libenet sdl2 epoxy freetype2 openal icu-uc icu-i18n sqlite3 stb)
find_package(box2d REQUIRED)
find_library(IMGUI imgui REQUIRED)
find_path(IMGUI_INCLUDE imgui.h PATH_SUFFIXES imgui REQUIRED)

add_library(imgui INTERFACE)
target_link_libraries(imgui INTERFACE ${IMGUI} PkgConfig::SYSTEM) # stb rasterises its glyphs
target_include_directories(imgui SYSTEM INTERFACE ${IMGUI_INCLUDE})

set(ENGINE_LIBRARIES Threads::Threads fmt::fmt nlohmann_json::nlohmann_json Boost::headers OpenSSL::Crypto
    OpenSSL::SSL CURL::libcurl PkgConfig::SYSTEM box2d::box2d imgui)
