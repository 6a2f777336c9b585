# Headers that many files need are parsed once for each set of flags, outside the build directories: all share the result.
# An update of the system changes what it has parsed, and ninja doesn't see that: its files look older. The list of packages tells.
file(GLOB packages /var/lib/dpkg/status)
function(precompile name header optimize)
    file(GLOB found CONFIGURE_DEPENDS ${header})
    if(NOT found)
        return()
    endif()
    set(all_flags -std=c++20 ${flags} ${optimize} ${ARGN} -I${CMAKE_SOURCE_DIR}/Engine)
    string(MD5 hash "${CMAKE_CXX_COMPILER} ${CMAKE_CXX_COMPILER_VERSION} ${all_flags}")
    string(SUBSTRING ${hash} 0 8 hash)
    get_filename_component(file ${header} NAME)
    set(pch ${CMAKE_SOURCE_DIR}/build/pch/${hash}/${file}.pch)
    add_custom_command(OUTPUT ${pch} DEPFILE ${pch}.d VERBATIM COMMENT "Precompiling ${header}"
        COMMAND bash ${CMAKE_SOURCE_DIR}/cmake/precompile.sh ${found} ${pch} ${CMAKE_CXX_COMPILER_LAUNCHER} ${CMAKE_CXX_COMPILER} ${all_flags}
        DEPENDS ${found} cmake/precompile.sh ${packages})
    add_custom_target(precompiled_${name} DEPENDS ${pch})
    set(${name}_pch ${pch} PARENT_SCOPE)
    set(${name}_optimize ${optimize} PARENT_SCOPE)
endfunction()

function(use_precompiled name target)
    if(${name}_pch)
        add_dependencies(${target} precompiled_${name})
        get_target_property(files ${target} SOURCES)    # else an update would leave old objects beside new ones
        set_property(SOURCE ${files} APPEND PROPERTY OBJECT_DEPENDS ${${name}_pch})
        target_compile_options(${target} PRIVATE ${${name}_optimize} "SHELL:-include-pch \"${${name}_pch}\"")
    endif()
endfunction()

precompile(core Engine/core/Core.h -O2)
precompile(network Engine/net/WebLibraries.h ${OPTIMIZE})
set(upper_roots -I${CMAKE_SOURCE_DIR}/Game/Scripts -I${CMAKE_SOURCE_DIR}/Framework/Scripts -I${CMAKE_SOURCE_DIR})
precompile(framework Framework/Scripts/Framework.h ${OPTIMIZE} ${upper_roots})
precompile(tests Tests/Tests.h ${OPTIMIZE} ${upper_roots} -DGTEST_HAS_PTHREAD=1)
