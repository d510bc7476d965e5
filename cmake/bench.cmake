# bench/<name>.cpp is the program bench_<name>. Built as the target `benches`, best with the preset `release`.
# Each prints "name figure limit" and fails when the figure is above the limit.
file(GLOB benches CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/*.cpp)
add_custom_target(benches)
foreach(source ${benches})
  get_filename_component(name ${source} NAME_WE)
  add_executable(bench_${name} EXCLUDE_FROM_ALL ${source})
  target_link_libraries(bench_${name} PRIVATE ravo_client ravo_rig ravo_server nlohmann_json::nlohmann_json)
  use_precompiled(bench_${name} system_headers)
  add_dependencies(benches bench_${name} packages)
endforeach()
