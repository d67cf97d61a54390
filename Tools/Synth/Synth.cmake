# All sounds are played by the synthesizer while the game is built, and packed.
foreach(kind "sounds SFX 6" "music BGM 4")
    separate_arguments(kind)
    list(POP_FRONT kind recipes folder quality)
    set(out ${baked}/Sound/${folder})
    add_custom_command(OUTPUT ${out}/Clips.txt
        COMMAND ${CMAKE_COMMAND} -E rm -rf ${out}
        COMMAND Synth ${assets}/Sound/${recipes}.txt ${out} ${kind}
        COMMAND ${CMAKE_COMMAND} -E chdir ${out} sh -c "oggenc -Q -q ${quality} *.wav && rm *.wav"
        DEPENDS Synth ${assets}/Sound/sounds.txt ${assets}/Sound/${recipes}.txt
        COMMENT "Playing ${recipes}" VERBATIM)
    bake(${out}/Clips.txt)
endforeach()
