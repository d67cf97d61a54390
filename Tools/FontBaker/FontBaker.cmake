# The two fonts of the interface, and what fills in the letters that they lack: of Korean, of Latin and Thai, of Chinese. They hold every
# character that the game's texts use.
target_include_directories(FontBaker PRIVATE /usr/include/freetype2)
target_link_libraries(FontBaker PRIVATE freetype)

foreach(font BMEULJIROTTF NanumSquareRoundEB NanumGothicExtraBold ArundinaSans-Bold DroidSansFallbackFull)
    file(GLOB_RECURSE found /usr/share/fonts/*${font}.ttf)
    if(NOT found)
        message(FATAL_ERROR "The font ${font} is missing; Tools/Setup installs it.")
    endif()
    set(${font} ${found})
endforeach()

file(GLOB_RECURSE texts CONFIGURE_DEPENDS ${assets}/*.xml ${assets}/*.json ${assets}/*.txt ${PROJECT_SOURCE_DIR}/Game/*.cpp ${PROJECT_SOURCE_DIR}/Game/*.h
    ${PROJECT_SOURCE_DIR}/Framework/*.cpp ${PROJECT_SOURCE_DIR}/Framework/*.h)
list_file(list_of_texts ${texts})
set(characters ${CMAKE_BINARY_DIR}/Characters.txt)
add_custom_command(OUTPUT ${characters}.checked BYPRODUCTS ${characters}
    COMMAND FontBaker characters ${characters} ${assets} ${PROJECT_SOURCE_DIR}/Game ${PROJECT_SOURCE_DIR}/Framework
    COMMAND ${CMAKE_COMMAND} -E touch ${characters}.checked
    DEPENDS FontBaker ${texts} ${list_of_texts} COMMENT "Collecting the characters of all texts" VERBATIM)

set(fonts)
foreach(font "ui_display ${BMEULJIROTTF}" "ui_text ${NanumSquareRoundEB}")
    separate_arguments(font)
    list(POP_FRONT font name)
    add_custom_command(OUTPUT ${baked}/Fonts/${name}.txt
        COMMAND FontBaker font ${name} ${characters} ${baked}/Fonts ${font} ${NanumGothicExtraBold} ${ArundinaSans-Bold}
            ${DroidSansFallbackFull}
        DEPENDS FontBaker ${characters} COMMENT "Drawing the font ${name}" VERBATIM)
    list(APPEND fonts ${baked}/Fonts/${name}.txt)
endforeach()

add_custom_command(OUTPUT ${baked}/Fonts/License.txt
    COMMAND cat /usr/share/doc/fonts-woowa-bm/copyright /usr/share/doc/fonts-nanum/copyright /usr/share/doc/fonts-arundina/copyright
        /usr/share/doc/fonts-droid-fallback/copyright > ${baked}/Fonts/License.txt
    COMMENT "Adding the fonts' licence" VERBATIM)
bake(${characters}.checked ${fonts} ${baked}/Fonts/License.txt)
