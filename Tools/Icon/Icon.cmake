# The game's icon in the sizes that windows, desktops, phones (48 to 192) and their stores (512, 1024) want.
set(icons)
foreach(size 48 72 96 144 192 512 1024)
    add_custom_command(OUTPUT ${baked}/Icon/${size}.png
        COMMAND ${CMAKE_COMMAND} -E make_directory ${baked}/Icon
        COMMAND rsvg-convert -w ${size} -o ${baked}/Icon/${size}.png ${CMAKE_CURRENT_LIST_DIR}/Icon.svg
        DEPENDS ${CMAKE_CURRENT_LIST_DIR}/Icon.svg
        COMMENT "Drawing the icon, ${size} pixels wide")
    list(APPEND icons ${baked}/Icon/${size}.png)
endforeach()
bake(${icons})

# For who wants the game on his desktop: a file to put there.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/Sornet.desktop CONTENT [=[
[Desktop Entry]
Type=Application
Name=Sornet
Exec="@PROJECT_SOURCE_DIR@/play"
Icon=@baked@/Icon/512.png
Categories=Game;
]=] @ONLY)
