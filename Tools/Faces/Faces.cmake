# The weapons' pictures are drawn after their models, so that a card shows what the hero will hold.
target_sources(Faces PRIVATE ${PROJECT_SOURCE_DIR}/Tools/Models/Library.cpp ${PROJECT_SOURCE_DIR}/Tools/Models/Shapes.cpp)
set(texts ${assets}/Models/Palette.txt ${assets}/Models/Gear.txt)
set(drawn ${CMAKE_BINARY_DIR}/Drawings/Faces)
set(sheets ${baked}/Weapon/Icons_Face)
add_custom_command(OUTPUT ${sheets}/Sprites.txt
    COMMAND Faces ${texts} into ${drawn}
    COMMAND SpriteBaker ${drawn} ${sheets} ${drawn}
    DEPENDS Faces SpriteBaker ${texts}
    COMMENT "Drawing the weapons" VERBATIM)
bake(${sheets}/Sprites.txt)
