# app/<name>.cpp is the program <name>; everything else is in the floors' libraries, where tests can reach it.
file(GLOB programs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/app/*.cpp)
foreach(source ${programs})
  get_filename_component(name ${source} NAME_WE)
  set(target ${name})
  if(TARGET ${name})  # a floor has this name
    set(target ${name}_program)
  endif()
  add_executable(${target} ${source})
  set_target_properties(${target} PROPERTIES OUTPUT_NAME ${name})
  target_link_libraries(${target} PRIVATE ravo_client ravo_rig ravo_server)
  use_precompiled(${target} system_headers)
endforeach()
