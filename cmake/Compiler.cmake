# For the game and for the services: clang 19, or the next one where a Debian has it no more, as scripts/prepare.sh installs it.
foreach(version RANGE 19 39)
    list(APPEND compilers clang++-${version})
endforeach()
find_program(CMAKE_CXX_COMPILER NAMES ${compilers} REQUIRED DOC "the g++ of Debian 12 miscompiles coroutines")
