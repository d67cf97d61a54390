# The design tables, written into the sources: what a changed number does to them is seen before it is committed.
file(GLOB texts CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/content/*.txt ${CMAKE_CURRENT_LIST_DIR}/*.py ${CMAKE_CURRENT_LIST_DIR}/parts/*.py)
list_file(list_of_tables ${texts})
file(GLOB tables CONFIGURE_DEPENDS ${assets}/text/statics/*.json)
add_custom_command(OUTPUT ${baked}/Tables.stamp BYPRODUCTS ${tables}
    COMMAND ${CMAKE_CURRENT_LIST_DIR}/make_tables.py && ${CMAKE_COMMAND} -E touch ${baked}/Tables.stamp
    DEPENDS ${texts} ${list_of_tables} ${PROJECT_SOURCE_DIR}/Game/Types/QuestTypes.h ${PROJECT_SOURCE_DIR}/Game/Types/SkillKeyType.h
        ${PROJECT_SOURCE_DIR}/Game/Types/WeaponTypes.h ${PROJECT_SOURCE_DIR}/Framework/Telmar/IAP_v2/DataBase.cpp
    COMMENT "Writing the tables" VERBATIM)
bake(${baked}/Tables.stamp)
