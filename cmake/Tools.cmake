# Programs that run while the game is built, and what they make.
#
# Tools/<Name>/*.cpp becomes the program <Name>, which may use Engine/Core, Math and Text.
# Tools/<Name>/*.cmake says when it runs. There, add_custom_command makes files, and one of these two hands them on:
#   bake(files ...)       assets, below ${baked}: found by the game beside those of Assets/; what players don't get, below ${baked_for_tests}
#   generate(files ...)   headers, below ${generated}: ready before Framework, Game and Tests are compiled
# Both are made once, for the optimised and the sanitized build. ${assets} is the folder Assets/.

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
endfunction()
function(generate)
    hand_on(Generate "${ARGN}")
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
