# Where one can walk on each land.
function(bake_nav_mesh to name folder)
    file(GLOB texts CONFIGURE_DEPENDS ${folder}/*.txt)
    list(PREPEND texts ${ARGN})
    add_custom_command(OUTPUT ${to}/World/${name}.nav
        COMMAND NavMesh ${assets}/Models/Palette.txt ${texts} land ${to}/World/${name}.land into ${to}/World/${name}.nav
        DEPENDS NavMesh ${to}/World/${name}.land ${texts} VERBATIM)
    bake(${to}/World/${name}.nav)
endfunction()
target_sources(NavMesh PRIVATE ${PROJECT_SOURCE_DIR}/Engine/Navigation/NavMeshBuilder.cpp ${PROJECT_SOURCE_DIR}/Tools/Land/World.cpp)
bake_nav_mesh(${baked} DivadaVadad ${assets}/World/DivadaVadad)
bake_nav_mesh(${baked_for_tests} Yard ${PROJECT_SOURCE_DIR}/Tests/Assets/World/Yard ${assets}/World/DivadaVadad/0-World.txt)
