# tests/<floor>/**.cpp make one program a floor; ctest runs each test in a process of its own.
include(GoogleTest)
function(floor_tests floor library)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${floor}/*.cpp)
  if(sources)
    add_executable(test_${floor} ${sources} tests/KeepLibraries.cpp)
    target_link_libraries(test_${floor} PRIVATE ${library} GTest::gmock GTest::gtest_main)
    gtest_discover_tests(test_${floor} DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                         PROPERTIES TIMEOUT 300 ENVIRONMENT "SDL_AUDIODRIVER=dummy")
  endif()
endfunction()
floor_tests(engine ravo_engine)
floor_tests(server ravo_server)
floor_tests(client "ravo_client;ravo_server")

add_test(NAME floors COMMAND ${CMAKE_SOURCE_DIR}/tools/floors.sh)

# A recorded play dropped into tests/journeys/ is a test.
file(GLOB journeys CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/journeys/*.journey)
foreach(journey ${journeys})
  get_filename_component(name ${journey} NAME_WE)
  add_test(NAME journey_${name} COMMAND ravo --journey ${journey} --pictures ${CMAKE_BINARY_DIR}/pictures)
endforeach()

# tests/fuzz/<name>.cpp is the program fuzz_<name>; its test is a short run.
file(GLOB fuzzers CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/fuzz/*.cpp)
foreach(source ${fuzzers})
  get_filename_component(name ${source} NAME_WE)
  add_executable(fuzz_${name} ${source})
  target_link_libraries(fuzz_${name} PRIVATE ravo_client ravo_server)
  add_test(NAME fuzz_${name} COMMAND fuzz_${name} 20000)
endforeach()

# tests/soak/<name>.cpp is the program soak_<name>; its test is a short play, `./check --long` lets it play on.
file(GLOB soaks CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/soak/*.cpp)
foreach(source ${soaks})
  get_filename_component(name ${source} NAME_WE)
  add_executable(soak_${name} ${source})
  target_link_libraries(soak_${name} PRIVATE ravo_client ravo_server)
  add_test(NAME soak_${name} COMMAND soak_${name} 200)
endforeach()
