# The packages' drawings, made into what the client reads, in <build>/res. docs/resources.md.
set(RES ${CMAKE_BINARY_DIR}/res)

function(font name file)
  add_custom_command(OUTPUT ${RES}/${name} DEPENDS ${file} COMMAND ${CMAKE_COMMAND} -E copy ${file} ${RES}/${name} VERBATIM)
  set(fonts ${fonts} ${RES}/${name} PARENT_SCOPE)
endfunction()
font(fonts/default.ttf /usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf)
font(fonts/cjk.ttc /usr/share/fonts/truetype/wqy/wqy-microhei.ttc)
foreach(name Glober-Bold Glober-ExtraBold Glober-Heavy ac_time_lb)  # what layouts call the text font
  font(commonfonts/${name}.ttf ${CMAKE_SOURCE_DIR}/res/fonts/text.ttf)
endforeach()

pkg_check_modules(RSVG REQUIRED IMPORTED_TARGET librsvg-2.0)
target_link_libraries(respack PRIVATE PkgConfig::RSVG)
set(RAVO_DRAWINGS_CACHE $ENV{HOME}/.cache/ravo/drawings CACHE PATH "Drawn resources, shared by all builds")
add_custom_command(OUTPUT ${RES}/.built DEPFILE ${RES}/.depends VERBATIM
                   COMMAND respack ${CMAKE_SOURCE_DIR}/res ${RES} $<TARGET_FILE:fontmaker> ${RAVO_DRAWINGS_CACHE}
                   DEPENDS respack fontmaker ${fonts} ${CMAKE_SOURCE_DIR}/res/fonts/display.ttf ${CMAKE_SOURCE_DIR}/res/fonts/text.ttf
                   COMMENT "Drawing resources")
add_custom_target(resources ALL DEPENDS ${RES}/.built)

# Every data file is read as the client reads it; one line a fault. docs/screens.md.
file(GLOB_RECURSE data CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/res/*.json)
add_custom_command(OUTPUT ${RES}/.checked VERBATIM
                   COMMAND checkres ${CMAKE_SOURCE_DIR}/res ${RES} ${CMAKE_SOURCE_DIR}/src
                   COMMAND ${CMAKE_COMMAND} -E touch ${RES}/.checked
                   DEPENDS checkres ${data} ${RES}/.built
                   COMMENT "Checking resources")
add_custom_target(checked_resources ALL DEPENDS ${RES}/.checked)

# Sounds are written down as scores. Code asks for <name>.mp3 and gets <name>.wav (soundFile, src/HControllers).
file(GLOB_RECURSE scores RELATIVE ${CMAKE_SOURCE_DIR}/res CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/res/*.sound)
foreach(score ${scores})
  string(REGEX REPLACE "sound$" "wav" sound ${RES}/${score})
  cmake_path(GET sound PARENT_PATH folder)
  file(MAKE_DIRECTORY ${folder})
  add_custom_command(OUTPUT ${sound} COMMAND soundmaker ${CMAKE_SOURCE_DIR}/res/${score} ${sound} VERBATIM
                     DEPENDS soundmaker ${CMAKE_SOURCE_DIR}/res/${score} COMMENT "Playing ${score}")
  list(APPEND sounds ${sound})
endforeach()
file(GLOB_RECURSE played ${RES}/*.wav)
foreach(sound ${played})
  if(NOT sound IN_LIST sounds)  # its score was deleted
    file(REMOVE ${sound})
  endif()
endforeach()
add_custom_target(sounds ALL DEPENDS ${sounds})

# What the resource server offers, and the catalogue of it. docs/packages.md. Only its own sources make the tool run again,
# not those of the client, which it links.
set(PACKAGES ${CMAKE_BINARY_DIR}/packages)
file(GLOB packres_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/packres.cpp ${CMAKE_SOURCE_DIR}/tools/packres/*)
file(GLOB activity_tables CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/res/config/activities/* ${CMAKE_SOURCE_DIR}/res/config/challenge/*)
add_custom_command(OUTPUT ${PACKAGES}/published.json DEPFILE ${PACKAGES}/.depends VERBATIM
                   COMMAND packres ${CMAKE_SOURCE_DIR}/res ${RES} ${PACKAGES}
                   DEPENDS ${packres_sources} ${activity_tables} ${RES}/.built ${sounds}
                   COMMENT "Packing resources")
add_custom_target(packages ALL DEPENDS ${PACKAGES}/published.json)
