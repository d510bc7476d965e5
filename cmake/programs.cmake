# app/<name>.cpp is the program <name>; everything else is in the floors' libraries, where tests can reach it.
file(GLOB programs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/app/*.cpp)
foreach(source ${programs})
  get_filename_component(name ${source} NAME_WE)
  add_executable(${name} ${source})
  target_link_libraries(${name} PRIVATE ravo_client ravo_server)
endforeach()
