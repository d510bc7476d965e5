# tests/<floor>/**.cpp make one program a floor; ctest runs each test in a process of its own.
include(GoogleTest)
precompiled(test_headers HEADERS ${SYSTEM_HEADERS} <gmock/gmock.h> <gtest/gtest.h> LINK ${libraries} GTest::gmock)

# chosen_<floor> is the same program with only the test files that `./check <feature>` has listed, their neighbours in
# a unit, and the sources that are no tests.
set(choice ${CMAKE_BINARY_DIR}/chosen-tests.txt)
if(NOT EXISTS ${choice})
  file(TOUCH ${choice})
endif()
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${choice})
file(STRINGS ${choice} chosen)

function(test_program name libraries)
  add_executable(${name} ${ARGN} tests/KeepLibraries.cpp)
  target_link_libraries(${name} PRIVATE ${libraries} GTest::gmock GTest::gtest_main)
  use_precompiled(${name} test_headers)
endfunction()

function(floor_tests floor libraries)
  find_sources(sources tests/${floor}/*.cpp)
  unite(units ${sources})
  test_program(test_${floor} "${libraries}" ${units})
  gtest_discover_tests(test_${floor} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                       PROPERTIES ENVIRONMENT "SDL_AUDIODRIVER=dummy")

  set(chosen_units)
  foreach(source ${sources})
    if(source IN_LIST chosen OR NOT source MATCHES "Test\\.cpp$")
      list(APPEND chosen_units ${unit_of_${source}})
    endif()
  endforeach()
  test_program(chosen_${floor} "${libraries}" EXCLUDE_FROM_ALL ${chosen_units})
endfunction()
floor_tests(engine ravo_engine)
foreach(program test_engine chosen_engine)
  add_dependencies(${program} respack fontmaker soundmaker)  # their tests run them
endforeach()
floor_tests(server ravo_server)
floor_tests(client "ravo_client;ravo_rig;ravo_server")

add_test(NAME floors COMMAND ${CMAKE_SOURCE_DIR}/tools/floors.sh)
add_test(NAME format COMMAND ${CMAKE_SOURCE_DIR}/tools/format.sh --check)

# A recorded play dropped into tests/journeys/ is a test. Only the sanitizers' build draws all of its pictures.
set(pictures --pictures ${CMAKE_BINARY_DIR}/pictures)
if(NOT CMAKE_CXX_FLAGS_DEBUG MATCHES "sanitize")
  list(APPEND pictures --one-picture)
endif()
file(GLOB journeys CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/journeys/*.journey)
foreach(journey ${journeys})
  get_filename_component(name ${journey} NAME_WE)
  add_test(NAME journey_${name} COMMAND ravo --journey ${journey} ${pictures})
endforeach()

# tests/fuzz/<name>.cpp is the program fuzz_<name>, tests/soak/<name>.cpp is soak_<name>. Each gets the length of its
# run; the test is a short one, `./check --long` lets them go on. Further sources lie in a folder of the program's name.
set(length_of_fuzz 20000)
set(length_of_soak 200)
set(length_of_soak_game 1)  # days
set(length_of_soak_collects 1)  # interruptions at each place
foreach(kind fuzz soak)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${kind}/*.cpp)
  foreach(source ${sources})
    get_filename_component(name ${source} NAME_WE)
    file(GLOB further CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${kind}/${name}/*.cpp)
    add_executable(${kind}_${name} ${source} ${further})
    target_link_libraries(${kind}_${name} PRIVATE ravo_client ravo_rig ravo_server)
    use_precompiled(${kind}_${name} system_headers)
    if(NOT DEFINED length_of_${kind}_${name})
      set(length_of_${kind}_${name} ${length_of_${kind}})
    endif()
    add_test(NAME ${kind}_${name} COMMAND ${kind}_${name} ${length_of_${kind}_${name}})
  endforeach()
endforeach()
set_property(TEST soak_collects PROPERTY COST 1000)  # the longest begins first
foreach(player collects hostile slots)
  target_sources(soak_${player} PRIVATE tests/soak/game/Screen.cpp)
endforeach()
set_property(SOURCE tests/soak/game/Scenarios.cpp tests/soak/collects.cpp PROPERTY COMPILE_DEFINITIONS "RAVO_JOURNEYS=\"${CMAKE_SOURCE_DIR}/tests/journeys\"")
