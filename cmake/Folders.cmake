# One target for each source folder. A folder is included by its path below src
# (#include "engine/Object.h"), through an include directory of its own that holds nothing but
# that folder; so a file can only include the folders that its target uses.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)

function(library_group name)
  pkg_check_modules(${name}_found REQUIRED IMPORTED_TARGET ${ARGN})
  add_library(${name} INTERFACE)
  target_link_libraries(${name} INTERFACE PkgConfig::${name}_found)
endfunction()

library_group(graphics_libraries sdl2 SDL2_image glesv2 freetype2 harfbuzz)
library_group(media_libraries vorbisfile theoradec ogg)
library_group(packer_libraries tinygltf)
library_group(web_libraries libcurl openssl zlib libzip simdjson)
# The build of Lua whose errors are C++ exceptions, so that they unwind our frames properly.
library_group(script_libraries lua5.2-c++)
library_group(server_libraries cpp-httplib sqlite3)

# HOT: see Compiling.cmake. PLAYED: its tests are linked with the whole game and a player.
function(source_folder path)
  cmake_parse_arguments(arg "HOT;PLAYED" "" "USES;LIBRARIES" ${ARGN})
  string(REPLACE "/" "_" name ${path})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${path}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main[.]cpp$")

  set(include ${PROJECT_BINARY_DIR}/include/${name})
  get_filename_component(parent ${include}/${path} DIRECTORY)
  file(MAKE_DIRECTORY ${parent})
  if(NOT EXISTS ${include}/${path})
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/src/${path} ${include}/${path} SYMBOLIC)
  endif()

  if(sources)
    add_library(${name} OBJECT ${sources})
    compile_as(${name} ${arg_HOT})
    set(scope PUBLIC)
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(${name} ${scope} ${include})
  target_link_libraries(${name} ${scope} ${arg_LIBRARIES} Threads::Threads)

  # Everything this folder stands on, itself first. Components register themselves by static
  # objects, so programs take every object of these.
  set(closure ${name})
  foreach(used ${arg_USES})
    string(REPLACE "/" "_" used ${used})
    target_link_libraries(${name} ${scope} ${used})
    get_property(below GLOBAL PROPERTY closure_${used})
    list(APPEND closure ${below})
  endforeach()
  list(REMOVE_DUPLICATES closure)
  set_property(GLOBAL PROPERTY closure_${name} "${closure}")
  if(NOT arg_PLAYED)
    set_property(GLOBAL APPEND PROPERTY tested_alone ${path})
  endif()
endfunction()

function(link_folder target path)
  string(REPLACE "/" "_" name ${path})
  get_property(closure GLOBAL PROPERTY closure_${name})
  target_link_libraries(${target} PRIVATE ${closure})
endfunction()

# SOURCES is a folder of its own, or the one file that starts what its folder holds.
function(program name sources)
  cmake_parse_arguments(arg "HOT" "" "USES" ${ARGN})
  if(IS_DIRECTORY ${PROJECT_SOURCE_DIR}/${sources})
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${sources}/*.cpp)
    set(folder ${PROJECT_SOURCE_DIR}/${sources})
  else()
    set(files ${PROJECT_SOURCE_DIR}/${sources})
  endif()
  add_executable(${name} ${files})
  compile_as(${name} ${arg_HOT})
  target_include_directories(${name} PRIVATE ${folder})
  link_folder(${name} ${arg_USES})
endfunction()

# The local server is a library too, so that tests can run one of their own. What lies in its folder
# rules asks the game's own, and joins the programs that hold them.
function(local_server used rules)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/localserver/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/localserver/(main[.]cpp|rules/.*)$")
  set(include ${PROJECT_BINARY_DIR}/include/localserver)
  file(MAKE_DIRECTORY ${include})
  if(NOT EXISTS ${include}/localserver)
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/localserver ${include}/localserver SYMBOLIC)
  endif()
  add_library(localserver_parts OBJECT ${sources})
  compile_as(localserver_parts FALSE)
  target_include_directories(localserver_parts PUBLIC ${include})
  target_link_libraries(localserver_parts PUBLIC ${used} server_libraries)

  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/localserver/rules/*.cpp)
  add_library(localserver_rules OBJECT ${sources})
  compile_as(localserver_rules FALSE)
  target_link_libraries(localserver_rules PUBLIC localserver_parts ${rules})

  add_executable(localserver localserver/main.cpp)
  target_link_libraries(localserver PRIVATE localserver_parts localserver_rules)
  link_folder(localserver ${rules})
endfunction()

# Tests draw without a window, play without a sound and keep to a data folder of their own. The
# sanitizer's check for frames that have returned is off, for it mistakes routines.
set(test_environment
    SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
    XDG_DATA_HOME=${PROJECT_BINARY_DIR}/test_data
    ASAN_OPTIONS=detect_stack_use_after_return=0:quarantine_size_mb=32:malloc_context_size=12
    LSAN_OPTIONS=suppressions=${PROJECT_SOURCE_DIR}/tests/leaks.supp:print_suppressions=0)

# Sees all that the player sees, and finds it in played_game when it is loaded.
function(played_module name)
  add_library(${name} MODULE ${ARGN})
  set_target_properties(${name} PROPERTIES PREFIX "")
  foreach(property INCLUDE_DIRECTORIES COMPILE_DEFINITIONS COMPILE_OPTIONS)
    set_property(TARGET ${name} APPEND PROPERTY ${property}
                 $<TARGET_PROPERTY:player,INTERFACE_${property}>)
  endforeach()
  compile_as_test(${name} modules)
  add_dependencies(${name} played_game)
endfunction()

# Every folder below tests/ that holds tests is a target: tests/features/cards becomes
# test_features_cards. Those of the lower floors are programs, and see only their floor of src/. The
# others are modules that played_game loads: with the sanitizers the game is too large to be linked
# anew for each.
function(test_folders)
  find_package(GTest REQUIRED)
  set(root ${PROJECT_SOURCE_DIR}/tests)

  add_library(test_main OBJECT ${root}/main.cpp)
  target_link_libraries(test_main PUBLIC engine GTest::gtest)
  target_include_directories(test_main PUBLIC ${root})
  compile_as_test(test_main tests)

  file(GLOB sources CONFIGURE_DEPENDS ${root}/player/*.cpp)
  add_library(player OBJECT ${sources})
  target_include_directories(player PUBLIC ${root})
  target_link_libraries(player PUBLIC app localserver_parts GTest::gtest)
  compile_as_test(player tests)

  add_executable(played_game)
  set_target_properties(played_game PROPERTIES ENABLE_EXPORTS ON)
  target_link_libraries(played_game PRIVATE test_main player localserver_parts localserver_rules)
  link_folder(played_game app)

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS RELATIVE ${root} ${root}/*Test.cpp)
  list(TRANSFORM tests REPLACE "/[^/]*$" "" OUTPUT_VARIABLE paths)
  list(REMOVE_DUPLICATES paths)
  if(NOT DEVTOOLS)
    list(FILTER paths EXCLUDE REGEX "^devtools")
  endif()
  get_property(alone GLOBAL PROPERTY tested_alone)
  foreach(path ${paths})
    string(REPLACE "/" "_" name ${path})
    file(GLOB sources CONFIGURE_DEPENDS ${root}/${path}/*.cpp)
    if(path IN_LIST alone)
      add_executable(test_${name} ${sources})
      target_link_libraries(test_${name} PRIVATE test_main server_libraries)
      if(NOT path STREQUAL "engine")
        target_link_libraries(test_${name} PRIVATE localserver_parts)
      endif()
      link_folder(test_${name} ${path})
      compile_as_test(test_${name} tests)
      set(command test_${name})
    else()
      played_module(test_${name} ${sources})
      set(command played_game $<TARGET_FILE:test_${name}>)
    endif()
    add_test(NAME ${name} COMMAND ${command} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    set_tests_properties(${name} PROPERTIES ENVIRONMENT "${test_environment}")
  endforeach()
  # It judges what the others have opened.
  get_property(others DIRECTORY PROPERTY TESTS)
  list(REMOVE_ITEM others app_screens)
  set_tests_properties(app_screens PROPERTIES DEPENDS "${others}")
endfunction()

# bench/NAME.cpp measures one thing that must be fast; each is a program of its own.
function(bench_folder)
  find_package(benchmark QUIET)
  if(NOT benchmark_FOUND)
    return()
  endif()
  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/bench/*.cpp)
  if(NOT DEVTOOLS)
    list(FILTER sources EXCLUDE REGEX "/replay_check")
  endif()
  foreach(source ${sources})
    get_filename_component(name ${source} NAME_WE)
    add_executable(bench_${name} EXCLUDE_FROM_ALL ${source})
    compile_as(bench_${name} FALSE)
    target_link_libraries(bench_${name} PRIVATE player localserver_parts localserver_rules)
    link_folder(bench_${name} app)
    target_link_libraries(bench_${name} PRIVATE benchmark::benchmark)
    list(APPEND programs bench_${name})
  endforeach()
  add_custom_target(benches DEPENDS ${programs})
endfunction()
