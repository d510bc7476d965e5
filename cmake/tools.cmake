# tools/<name>.cpp is the program <name>, with what lies in tools/<name>/. Tools make what the client reads, so they link
# no floor of it: resources build beside the engine. They are built for speed in every preset.
file(GLOB programs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/*.cpp)
list(REMOVE_ITEM programs ${CMAKE_SOURCE_DIR}/tools/checkres.cpp)  # this one reads the data as the client does
foreach(source ${programs})
  get_filename_component(name ${source} NAME_WE)
  file(GLOB parts CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/${name}/*.cpp)
  add_executable(${name} ${source} ${parts})
  target_compile_options(${name} PRIVATE -O2 -fno-sanitize=all)
  target_link_options(${name} PRIVATE -fno-sanitize=all)
  target_link_libraries(${name} PRIVATE fmt::fmt nlohmann_json::nlohmann_json PNG::PNG Freetype::Freetype
                                        PkgConfig::HARFBUZZ Threads::Threads)
endforeach()
target_sources(fontmaker PRIVATE ${CMAKE_SOURCE_DIR}/engine/base/Utf8.cpp)

add_executable(checkres ${CMAKE_SOURCE_DIR}/tools/checkres.cpp)
target_link_libraries(checkres PRIVATE ravo_client)
