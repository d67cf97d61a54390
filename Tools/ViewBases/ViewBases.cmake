# A base class for each view, from its template.
file(GLOB_RECURSE templates CONFIGURE_DEPENDS ${assets}/*.xml ${PROJECT_SOURCE_DIR}/Tests/Assets/*.xml)
list(FILTER templates EXCLUDE REGEX "/Assets/Scenes/")
set(bases ${templates})
list(TRANSFORM bases REPLACE ".*/([^/]+)\\.xml$" "${generated}/\\1_Base.h")
list(REMOVE_DUPLICATES bases)
list_file(list_of_templates ${templates})
add_custom_command(OUTPUT ${generated}/ViewBases.stamp BYPRODUCTS ${bases}
    COMMAND ViewBases ${generated} ${assets} ${PROJECT_SOURCE_DIR}/Tests/Assets
    COMMAND ${CMAKE_COMMAND} -E touch ${generated}/ViewBases.stamp
    DEPENDS ViewBases ${templates} ${list_of_templates} COMMENT "Writing the view bases" VERBATIM)
generate(${generated}/ViewBases.stamp)
