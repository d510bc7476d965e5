# tools/<name>.cpp is the program <name>, with what lies in tools/<name>/. Tools make what the client reads, so they link
# no floor of it: resources build beside the engine. They are built for speed in every preset.
file(GLOB programs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/*.cpp)
set(client_tools checkres packres)  # these read the data as the client does
list(TRANSFORM client_tools PREPEND ${CMAKE_SOURCE_DIR}/tools/ OUTPUT_VARIABLE sources)
list(TRANSFORM sources APPEND .cpp)
list(REMOVE_ITEM programs ${sources})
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

foreach(name ${client_tools})
  file(GLOB parts CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/${name}/*.cpp)
  add_executable(${name} ${CMAKE_SOURCE_DIR}/tools/${name}.cpp ${parts})
  target_link_libraries(${name} PRIVATE ravo_client)
  use_precompiled(${name} system_headers)
endforeach()
