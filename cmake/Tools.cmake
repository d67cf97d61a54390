# Programs that run while the game is built, and what they make.
#
# Tools/<Name>/*.cpp becomes the program <Name>, which may use Engine/Core, Math and Text.
# Tools/<Name>/*.cmake says when it runs. There, add_custom_command makes files, and one of these two hands them on:
#   bake(files ...)       assets, below ${baked}: found by the game beside those of Assets/; what players don't get, below ${baked_for_tests}
#   generate(files ...)   headers, below ${generated}: ready before Framework, Game and Tests are compiled
# Both are made once, for the optimised and the sanitized build. ${assets} is the folder Assets/. A command that is told a folder, not its
# files, must notice when one comes or goes, whatever its date:
#   list_file(RESULT files ...)   a file to depend on, beside those files: it changes with their list only

set(assets ${PROJECT_SOURCE_DIR}/Assets)
set(baked ${CMAKE_BINARY_DIR}/Assets)
set(baked_for_tests ${CMAKE_BINARY_DIR}/TestAssets)
file(MAKE_DIRECTORY ${baked} ${generated})

add_custom_target(Bake ALL)
add_custom_target(Generate)

function(hand_on target files)
    string(MD5 id "${files}")
    add_custom_target(${target}-${id} DEPENDS ${files})
    add_dependencies(${target} ${target}-${id})
endfunction()
function(bake)
    hand_on(Bake "${ARGN}")
    set_property(GLOBAL APPEND PROPERTY baked_files ${ARGN})
endfunction()
function(generate)
    hand_on(Generate "${ARGN}")
endfunction()

function(list_file result)
    string(MD5 id "${result}")
    list(JOIN ARGN "\n" names)
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/Lists/${id} CONTENT "${names}" @ONLY)
    set(${result} ${CMAKE_BINARY_DIR}/Lists/${id} PARENT_SCOPE)
endfunction()

file(GLOB tool_sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/Tools/*/*.cpp)
set(tools)
foreach(source ${tool_sources})
    cmake_path(GET source PARENT_PATH folder)
    cmake_path(GET folder FILENAME tool)
    list(APPEND tools ${tool})
    list(APPEND sources_${tool} ${source})
endforeach()
list(REMOVE_DUPLICATES tools)
foreach(tool ${tools})
    add_executable(${tool} EXCLUDE_FROM_ALL ${sources_${tool}})
    target_compile_options(${tool} PRIVATE ${optimised})
    target_link_libraries(${tool} PRIVATE Ground ${engine_libraries})
    set_target_properties(${tool} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/Tools)
endforeach()

file(GLOB steps CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/Tools/*/*.cmake)
foreach(step ${steps})
    include(${step})
endforeach()

# The sheets of a folder whose last drawing went.
file(GLOB_RECURSE sheets ${baked}/Sprites.txt)
get_property(wanted GLOBAL PROPERTY baked_files)
list(REMOVE_ITEM sheets ${wanted})
foreach(sheet ${sheets})
    cmake_path(GET sheet PARENT_PATH folder)
    file(GLOB left ${folder}/Sprites*)
    file(REMOVE ${left})
endforeach()
