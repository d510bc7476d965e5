# tests/<floor>/**.cpp make one program a floor; ctest runs each test in a process of its own.
include(GoogleTest)
precompiled(test_headers HEADERS ${SYSTEM_HEADERS} <gmock/gmock.h> <gtest/gtest.h> LINK ${libraries} GTest::gmock)
function(floor_tests floor library)
  find_sources(sources tests/${floor}/*.cpp)
  unite(units ${sources})
  add_executable(test_${floor} ${units} tests/KeepLibraries.cpp)
  target_link_libraries(test_${floor} PRIVATE ${library} GTest::gmock GTest::gtest_main)
  use_precompiled(test_${floor} test_headers)
  gtest_discover_tests(test_${floor} DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                       PROPERTIES TIMEOUT 300 ENVIRONMENT "SDL_AUDIODRIVER=dummy")
endfunction()
floor_tests(engine ravo_engine)
floor_tests(server ravo_server)
floor_tests(client "ravo_client;ravo_rig;ravo_server")

add_test(NAME floors COMMAND ${CMAKE_SOURCE_DIR}/tools/floors.sh)

# A recorded play dropped into tests/journeys/ is a test.
file(GLOB journeys CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/journeys/*.journey)
foreach(journey ${journeys})
  get_filename_component(name ${journey} NAME_WE)
  add_test(NAME journey_${name} COMMAND ravo --journey ${journey} --pictures ${CMAKE_BINARY_DIR}/pictures)
endforeach()

# tests/fuzz/<name>.cpp is the program fuzz_<name>, tests/soak/<name>.cpp is soak_<name>. Each gets the length of its
# run; the test is a short one, `./check --long` lets them go on.
set(length_of_fuzz 20000)
set(length_of_soak 200)
foreach(kind fuzz soak)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${kind}/*.cpp)
  foreach(source ${sources})
    get_filename_component(name ${source} NAME_WE)
    add_executable(${kind}_${name} ${source})
    target_link_libraries(${kind}_${name} PRIVATE ravo_client ravo_server)
    use_precompiled(${kind}_${name} system_headers)
    add_test(NAME ${kind}_${name} COMMAND ${kind}_${name} ${length_of_${kind}})
  endforeach()
endforeach()
