# Some neighbouring files, a room, compile together: what they include is read once for all, so a header that everybody includes
# costs a third. No room has files of two areas, as Game/Scripts/town. Each file must compile by itself, too: -DALONE=ON builds them so.
# A new file moves its neighbours to other rooms, so no two files of an area may use one name for different things: -DROOM_SIZE=1000 finds those.
option(ALONE "compile each file by itself" OFF)
set(ROOM_SIZE 16 CACHE STRING "most files of a room")

# join_rooms(LIST TARGET) puts rooms in the place of a list's files. They lie outside the build directories: ccache knows files by their path.
function(join_rooms list target)
    if(ALONE OR NOT ${list})
        return()
    endif()
    foreach(file ${${list}})
        cmake_path(RELATIVE_PATH file BASE_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE path)
        string(REGEX MATCH "^[^/]+/([^/]+/)?([^/]+/)?" area ${path})
        list(APPEND areas ${area})
        list(APPEND in_${area} "#include \"${file}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES areas)
    foreach(area ${areas})
        list(LENGTH in_${area} count)
        math(EXPR rooms "(${count} + ${ROOM_SIZE} - 1) / ${ROOM_SIZE}")
        foreach(room RANGE 1 ${rooms})
            math(EXPR first "(${room} - 1) * ${count} / ${rooms}")
            math(EXPR length "${room} * ${count} / ${rooms} - ${first}")
            list(SUBLIST in_${area} ${first} ${length} lines)
            string(CONCAT content ${lines})
            set(path ${CMAKE_SOURCE_DIR}/build/joined/${ROOM_SIZE}/${target}/${area}${room}.cpp)
            file(CONFIGURE OUTPUT ${path} CONTENT "${content}" @ONLY)
            list(APPEND paths ${path})
        endforeach()
    endforeach()
    set(${list} ${paths} PARENT_SCOPE)

    # Nothing builds this one. Editors read in compile_commands.json how each file compiles.
    add_library(${target}_alone OBJECT EXCLUDE_FROM_ALL ${${list}})
    target_compile_options(${target}_alone PRIVATE $<TARGET_PROPERTY:${target},COMPILE_OPTIONS>)
    target_include_directories(${target}_alone PRIVATE $<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>)
    target_link_libraries(${target}_alone PRIVATE libraries)
endfunction()
