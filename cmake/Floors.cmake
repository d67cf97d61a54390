# The floors of the house (Engine, Framework, Game), and what stands on them: the game, its tests, its benchmarks.

set(generated ${CMAKE_BINARY_DIR}/Generated) # headers that tools write: #include "<Name>.h"
set(engine_libraries SDL2 GLESv2 EGL openal Recast Detour pugixml curl crypto gmpxx gmp vorbisfile)

# An empty floor must build too.
file(WRITE ${CMAKE_BINARY_DIR}/Empty.cpp.new "")
file(COPY_FILE ${CMAKE_BINARY_DIR}/Empty.cpp.new ${CMAKE_BINARY_DIR}/Empty.cpp ONLY_IF_DIFFERENT)

function(precompile target)
    if(PRECOMPILE)
        target_precompile_headers(${target} PRIVATE <algorithm> <functional> <memory> <string> <unordered_map> <vector>
            Engine/Core/Log.h Engine/Core/SceneObject.h Engine/Text/Format.h)
    endif()
endfunction()

function(find_sources result)
    set(patterns ${ARGN})
    list(TRANSFORM patterns PREPEND ${PROJECT_SOURCE_DIR}/)
    file(GLOB_RECURSE found CONFIGURE_DEPENDS ${patterns})
    set(${result} ${CMAKE_BINARY_DIR}/Empty.cpp ${found} PARENT_SCOPE)
endfunction()

function(add_house suffix flags)
    find_sources(ground Engine/Core/*.cpp Engine/Math/*.cpp Engine/Text/*.cpp)
    find_sources(engine Engine/*.cpp)
    list(REMOVE_ITEM engine ${ground})
    find_sources(framework Framework/*.cpp)
    find_sources(game Game/*.cpp)
    list(REMOVE_ITEM game ${PROJECT_SOURCE_DIR}/Game/Main.cpp)
    find_sources(scenes Tests/Scenes/*.cpp)
    find_sources(tests Tests/*.cpp)
    list(REMOVE_ITEM tests ${scenes})
    find_sources(benchmarks Benchmarks/*.cpp)

    # Templates name classes that no code names, so every floor is linked whole.
    # Ground is the part of the engine that the tools need as well, a library of its own so that they need not wait for the rest.
    set(floors Ground Engine Framework Game Scenes)
    set(sources_Ground ${ground} ${CMAKE_BINARY_DIR}/Empty.cpp)
    set(sources_Engine ${engine} ${CMAKE_BINARY_DIR}/Empty.cpp)
    set(sources_Framework ${framework})
    set(sources_Game ${game})
    set(sources_Scenes ${scenes})
    set(whole)
    foreach(floor ${floors})
        set(target ${floor}${suffix})
        add_library(${target} STATIC EXCLUDE_FROM_ALL ${sources_${floor}})
        target_compile_options(${target} PRIVATE ${flags})
        target_include_directories(${target} PRIVATE ${generated})
        precompile(${target})
        if(NOT floor MATCHES "Ground|Engine")
            add_dependencies(${target} Generate)
        endif()
        list(APPEND whole $<LINK_LIBRARY:WHOLE_ARCHIVE,${target}>)
    endforeach()

    add_executable(Sornet${suffix} Game/Main.cpp)
    add_executable(Tests${suffix} ${tests} ${CMAKE_BINARY_DIR}/Empty.cpp)
    add_executable(Benchmarks${suffix} ${benchmarks})
    target_link_libraries(Tests${suffix} PRIVATE gtest)
    target_link_libraries(Benchmarks${suffix} PRIVATE benchmark)
    foreach(program Sornet Tests Benchmarks)
        set(target ${program}${suffix})
        target_compile_options(${target} PRIVATE ${flags})
        target_link_options(${target} PRIVATE ${flags})
        target_include_directories(${target} PRIVATE ${generated})
        target_link_libraries(${target} PRIVATE ${whole} ${engine_libraries})
        add_dependencies(${target} Generate Bake)
    endforeach()

    precompile(Tests${suffix})

    if(suffix)
        set_target_properties(Sornet${suffix} Tests${suffix} Benchmarks${suffix} PROPERTIES EXCLUDE_FROM_ALL ON)
        add_custom_target(sanitized DEPENDS Sornet${suffix} Tests${suffix})
    endif()
endfunction()
