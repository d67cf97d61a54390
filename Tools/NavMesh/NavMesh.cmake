# Where one can walk on each land.
function(bake_nav_mesh name folder)
    file(GLOB texts CONFIGURE_DEPENDS ${folder}/*.txt)
    list(PREPEND texts ${ARGN})
    add_custom_command(OUTPUT ${baked}/World/${name}.nav
        COMMAND NavMesh ${assets}/Models/Palette.txt ${texts} land ${baked}/World/${name}.land into ${baked}/World/${name}.nav
        DEPENDS NavMesh ${baked}/World/${name}.land ${texts} VERBATIM)
    bake(${baked}/World/${name}.nav)
endfunction()
target_sources(NavMesh PRIVATE ${PROJECT_SOURCE_DIR}/Engine/Navigation/NavMeshBuilder.cpp ${PROJECT_SOURCE_DIR}/Tools/Land/World.cpp)
bake_nav_mesh(DivadaVadad ${assets}/World/DivadaVadad)
bake_nav_mesh(Yard ${PROJECT_SOURCE_DIR}/Tests/Assets/World/Yard ${assets}/World/DivadaVadad/0-World.txt)
