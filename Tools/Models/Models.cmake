file(GLOB texts CONFIGURE_DEPENDS ${assets}/Models/*.txt ${assets}/Effects/*.txt)
add_custom_command(OUTPUT ${baked}/Models.stamp
    COMMAND Models ${texts} into ${baked}/Models && ${CMAKE_COMMAND} -E touch ${baked}/Models.stamp
    DEPENDS Models ${texts} VERBATIM)
bake(${baked}/Models.stamp)
