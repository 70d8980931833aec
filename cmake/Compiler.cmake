# How everything is compiled. Every target takes these from the directory, so that one precompiled header serves all.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# Not errors: an overload that hides one of a base class, and old functions that libstdc++ itself uses.
add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers
    -Wno-overloaded-virtual -Wno-deprecated-declarations
    -ffp-contract=off -fno-math-errno
    -ffile-prefix-map=${CMAKE_BINARY_DIR}=build -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
# SDL2 asks for it; what some sources define, all must, or they could not share the precompiled header.
add_compile_definitions(_REENTRANT)
if(OSTVARS_SANITIZE)
    add_compile_options(-O1 -g1 -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
    add_compile_definitions(OSTVARS_SANITIZE)
else()
    add_compile_options(-O2 -g1)
    # Keeps one of those functions that are the same. The sanitizers' own libraries are stripped of what it needs, and it
    # warns of each object in them.
    add_link_options(-Wl,--icf=safe)
endif()

# This linker also puts functions side by side that call each other often.
add_link_options(-fuse-ld=lld -Wl,--as-needed)
if(OSTVARS_RECORD)
    add_link_options(-fprofile-generate)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()
