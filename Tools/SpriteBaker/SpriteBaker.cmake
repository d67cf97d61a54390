# Every folder below Assets/ with SVG drawings gets its sprite sheets.
file(GLOB_RECURSE drawings CONFIGURE_DEPENDS ${assets}/*.svg)
set(folders)
foreach(drawing ${drawings})
    cmake_path(GET drawing PARENT_PATH folder)
    list(APPEND folders ${folder})
endforeach()
list(REMOVE_DUPLICATES folders)
set(sheets)
foreach(folder ${folders})
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${assets} OUTPUT_VARIABLE name)
    file(GLOB inFolder ${folder}/*.svg)
    list_file(list_of_${name} ${inFolder})
    add_custom_command(OUTPUT ${baked}/${name}/Sprites.txt
        COMMAND SpriteBaker ${folder} ${baked}/${name} ${CMAKE_BINARY_DIR}/Drawings/${name}
        DEPENDS SpriteBaker ${inFolder} ${list_of_${name}}
        COMMENT "Drawing the sprites of ${name}" VERBATIM)
    list(APPEND sheets ${baked}/${name}/Sprites.txt)
endforeach()
bake(${sheets})
