# The programs (a source file each in src/main), the tests (a program for each folder below tests/) and the benchmarks.

enable_testing()
find_package(GTest REQUIRED)
include(GoogleTest)

if(NOT FOOTBALL_DETERMINISM_ONLY)
  file(GLOB programs CONFIGURE_DEPENDS src/main/*.cpp)
  foreach(source IN LISTS programs)
    cmake_path(GET source STEM program)
    set(target ${program}_program)                   # one library is called football too
    add_executable(${target} ${source})
    target_link_libraries(${target} PRIVATE app engine_backends)
    target_compile_definitions(${target} PRIVATE FOOTBALL_VERSION="${PROJECT_VERSION}")
    set_target_properties(${target} PROPERTIES OUTPUT_NAME ${program})
  endforeach()
endif()

# What the game reads, packed from data/. The packer leaves alone what has not changed.
if(TARGET pack_data_program)
  file(GLOB_RECURSE dataFiles CONFIGURE_DEPENDS data/*)
  add_custom_command(OUTPUT package.stamp
    COMMAND pack_data_program ${CMAKE_BINARY_DIR}/package
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/package.stamp
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DEPENDS pack_data_program ${dataFiles} VERBATIM)
  add_custom_target(package ALL DEPENDS package.stamp)
  add_dependencies(football_program package)
endif()

# tests/<library>/*.cpp become <library>_tests, linked with that library alone.
file(GLOB testFolders CONFIGURE_DEPENDS LIST_DIRECTORIES true tests/*)
foreach(folder IN LISTS testFolders)
  cmake_path(GET folder FILENAME library)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(NOT sources OR (library IN_LIST ALL_FLOORS AND NOT TARGET ${library}))
    continue()
  endif()
  add_executable(${library}_tests ${sources})
  target_include_directories(${library}_tests PRIVATE src tests)
  target_link_libraries(${library}_tests PRIVATE GTest::gtest_main)
  if(TARGET ${library})
    target_link_libraries(${library}_tests PRIVATE ${library})
  endif()
  if(library STREQUAL ui)                              # its films are decoded for real
    target_link_libraries(${library}_tests PRIVATE engine_backends)
  endif()
  if(library STREQUAL app)                             # they play the packed game
    add_dependencies(${library}_tests package)
  endif()
  precompile(test ${library}_tests ${STANDARD_HEADERS} <gtest/gtest.h>)
  # Two checkouts that are tested at once must not write into the same files.
  file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/test_files)
  gtest_discover_tests(${library}_tests TEST_PREFIX "${library}." DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                       PROPERTIES ENVIRONMENT TEST_TMPDIR=${CMAKE_BINARY_DIR}/test_files/)
endforeach()

find_package(benchmark QUIET)
if(benchmark_FOUND AND NOT FOOTBALL_DETERMINISM_ONLY)
  file(GLOB benchFolders CONFIGURE_DEPENDS LIST_DIRECTORIES true bench/*)
  foreach(folder IN LISTS benchFolders)
    cmake_path(GET folder FILENAME library)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    if(sources)
      add_executable(${library}_bench ${sources})
      target_include_directories(${library}_bench PRIVATE tests)
      target_link_libraries(${library}_bench PRIVATE ${library} benchmark::benchmark_main)
    endif()
  endforeach()
endif()
