# How everything is compiled. Every target takes these from the directory, so that one precompiled header serves all.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# GCC 12 warns of overflows in std::string that can't happen.
add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -Wno-stringop-overflow -Wno-restrict -Wno-array-bounds -Wno-stringop-overread
    -ffp-contract=off -fno-math-errno
    -ffile-prefix-map=${CMAKE_BINARY_DIR}=build -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
# The compiler looks for memory to free less often: a tenth less time for some 50 MB more.
add_compile_options(--param=ggc-min-heapsize=500000)
# SDL2 asks for it; what some sources define, all must, or they could not share the precompiled header.
add_compile_definitions(_REENTRANT)
if(OSTVARS_SANITIZE)
    # With the sanitizers' checks GCC warns of uninitialized values that can't be.
    add_compile_options(-Wno-maybe-uninitialized)
    # -Og compiles in two thirds of the time of -O1, and the tests run as fast.
    add_compile_options(-Og -g1 -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
    add_compile_definitions(OSTVARS_SANITIZE)
else()
    add_compile_options(-O2 -g1)
endif()

add_link_options(-Wl,--as-needed)
find_program(MOLD mold)
if(OSTVARS_RELEASE)
    add_link_options(-flto=auto -fprofile-use -w) # which mold can't
elseif(MOLD)
    # Code that battles run often stays side by side, as other linkers leave it by default.
    add_link_options(-fuse-ld=mold -Wl,-z,keep-text-section-prefix)
endif()
if(OSTVARS_RECORD)
    add_link_options(-fprofile-generate)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile)
endif()
