# Keeps the way from an edit to its test short. Most of a compile goes into the standard library's
# headers, so they are compiled once. Only the system's own files go into that, which keeps the
# result the same in every checkout, and with it the compiler's cache.

find_file(standard_headers bits/stdc++.h PATHS ${CMAKE_CXX_IMPLICIT_INCLUDE_DIRECTORIES} REQUIRED)
find_file(test_headers gtest/gtest.h REQUIRED)

function(precompile name header)
  string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
  separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
  get_directory_property(options COMPILE_OPTIONS)
  add_custom_command(OUTPUT ${name}.pch DEPENDS ${header} ${CMAKE_CXX_COMPILER}
    COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${flags} ${options} -w -fpch-instantiate-templates
            -fdebug-compilation-dir=. -Xclang -fno-pch-timestamp ${ARGN}
            -x c++-header ${header} -o ${name}.pch)
  add_custom_target(${name}_pch DEPENDS ${name}.pch)
endfunction()

precompile(standard ${standard_headers})
precompile(tests ${test_headers} -include ${standard_headers} -DGTEST_HAS_PTHREAD=1)
precompile(modules ${test_headers} -include ${standard_headers} -DGTEST_HAS_PTHREAD=1 -fPIC)

function(use_precompiled target name)
  add_dependencies(${target} ${name}_pch)
  target_compile_options(${target} PRIVATE "SHELL:-include-pch ${name}.pch"
                                           "SHELL:-Xclang -fno-pch-timestamp")
endfunction()

# What is hot takes most of a test's time, and is optimised a little in the tests' build too.
function(compile_as target is_hot)
  if(is_hot)
    target_compile_options(${target} PRIVATE $<$<CONFIG:Debug>:-O1>)
  else()
    use_precompiled(${target} standard)
  endif()
endfunction()

# Failures name their file from the root of the project, wherever the cache has the result from.
function(compile_as_test target headers)
  use_precompiled(${target} ${headers})
  target_compile_options(${target} PRIVATE -fmacro-prefix-map=${PROJECT_SOURCE_DIR}/=)
endfunction()
