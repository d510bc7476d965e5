# The packages' drawings, made into what the client reads, in <build>/res. docs/resources.md.
set(RES ${CMAKE_BINARY_DIR}/res)

foreach(font "default.ttf:/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf" "cjk.ttc:/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")
  string(REPLACE ":" ";" font ${font})
  list(GET font 0 name)
  list(GET font 1 file)
  add_custom_command(OUTPUT ${RES}/fonts/${name} DEPENDS ${file} VERBATIM
                     COMMAND ${CMAKE_COMMAND} -E copy ${file} ${RES}/fonts/${name})
  list(APPEND fonts ${RES}/fonts/${name})
endforeach()

target_link_options(respack PRIVATE -l:librsvg-2.so.2 -l:libgobject-2.0.so.0 -l:libcairo.so.2)
if(TARGET fontmaker)
  set(fontmaker $<TARGET_FILE:fontmaker>)
endif()
add_custom_command(OUTPUT ${RES}/.built DEPFILE ${RES}/.depends VERBATIM
                   COMMAND respack ${CMAKE_SOURCE_DIR}/res ${RES} ${fontmaker}
                   DEPENDS respack ${fontmaker} ${fonts}
                   COMMENT "Drawing resources")
add_custom_target(resources ALL DEPENDS ${RES}/.built)
