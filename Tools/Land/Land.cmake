# Each folder below World is a land.
function(bake_land name folder)
    file(GLOB texts CONFIGURE_DEPENDS ${folder}/*.txt)
    add_custom_command(OUTPUT ${baked}/World/${name}.land
        COMMAND Land ${assets}/Models/Palette.txt ${texts} models ${baked}/Models into ${baked}/World/${name}
        DEPENDS Land ${baked}/Models.stamp ${assets}/Models/Palette.txt ${texts} VERBATIM)
    bake(${baked}/World/${name}.land)
endfunction()
target_sources(Land PRIVATE ${PROJECT_SOURCE_DIR}/Tools/Models/Library.cpp ${PROJECT_SOURCE_DIR}/Tools/Models/Shapes.cpp)
bake_land(DivadaVadad ${assets}/World/DivadaVadad)
