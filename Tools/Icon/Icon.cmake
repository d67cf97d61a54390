# The game's icon in the sizes that desktops, phones (48 to 192) and their stores (512, 1024) want. Only the window's is an asset.
set(icons)
foreach(size 48 72 96 144 192 512 1024)
    set(icon ${CMAKE_BINARY_DIR}/Icon/${size}.png)
    if(size EQUAL 192)
        set(icon ${baked}/Icon/${size}.png)
    endif()
    cmake_path(GET icon PARENT_PATH folder)
    add_custom_command(OUTPUT ${icon}
        COMMAND ${CMAKE_COMMAND} -E make_directory ${folder}
        COMMAND rsvg-convert -w ${size} -o ${icon} ${CMAKE_CURRENT_LIST_DIR}/Icon.svg
        DEPENDS ${CMAKE_CURRENT_LIST_DIR}/Icon.svg
        COMMENT "Drawing the icon, ${size} pixels wide" VERBATIM)
    list(APPEND icons ${icon})
endforeach()
bake(${icons})

# For who wants the game on his desktop: a file to put there.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/Sornet.desktop CONTENT [=[
[Desktop Entry]
Type=Application
Name=Sornet
Exec="@PROJECT_SOURCE_DIR@/play"
Icon=@CMAKE_BINARY_DIR@/Icon/512.png
Categories=Game;
]=] @ONLY)
