# The picture of the game's map, painted after the land that the build has made.
set(picture ${baked}/DivadaVadad/UI/Minimap.png)
cmake_path(GET picture PARENT_PATH folder)
add_custom_command(OUTPUT ${picture}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${folder}
    COMMAND Minimap ${baked}/World/DivadaVadad ${baked}/Models ${assets}/World/Moods.txt into ${picture}
    DEPENDS Minimap ${baked}/World/DivadaVadad.land ${assets}/World/Moods.txt
    COMMENT "Painting the map" VERBATIM)
bake(${picture})
