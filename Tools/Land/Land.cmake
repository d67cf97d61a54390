# A land is all the texts of a folder, after those that it shares with others.
function(bake_land to name folder)
    file(GLOB texts CONFIGURE_DEPENDS ${folder}/*.txt)
    list(PREPEND texts ${ARGN})
    add_custom_command(OUTPUT ${to}/World/${name}.land
        COMMAND Land ${assets}/Models/Palette.txt ${texts} models ${baked}/Models into ${to}/World/${name}
        DEPENDS Land ${baked}/Models.stamp ${assets}/Models/Palette.txt ${texts} VERBATIM)
    bake(${to}/World/${name}.land)
endfunction()
target_sources(Land PRIVATE ${PROJECT_SOURCE_DIR}/Tools/Models/Library.cpp ${PROJECT_SOURCE_DIR}/Tools/Models/Shapes.cpp)
bake_land(${baked} DivadaVadad ${assets}/World/DivadaVadad)
bake_land(${baked_for_tests} Yard ${PROJECT_SOURCE_DIR}/Tests/Assets/World/Yard ${assets}/World/DivadaVadad/0-World.txt)
