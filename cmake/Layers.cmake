# One object library for each folder of src/, one test program for each layer (the folder's first name).

# The standard headers that nearly every file needs, compiled once.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/common.cpp CONTENT "")  # written once: configuring again builds nothing
add_library(common OBJECT ${CMAKE_BINARY_DIR}/common.cpp)
target_precompile_headers(common PRIVATE
  <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory> <optional> <string> <string_view> <unordered_map>
  <utility> <vector>)

function(add_code target)
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
  target_link_libraries(${target} PRIVATE PkgConfig::LIBS ${BOX2D} Threads::Threads)
endfunction()

set_source_files_properties(src/base/Roots.cpp PROPERTIES
  COMPILE_DEFINITIONS "GAME_ROOT=\"${CMAKE_SOURCE_DIR}\";BUILD_ROOT=\"${CMAKE_BINARY_DIR}\"")

function(add_layers)
  set(folders ${FOLDERS})
  if(NOT folders)
    set(folders ${ALL_FOLDERS})
  endif()

  set(tool "")  # tools and benchmarks are built with everything, or nobody sees that they no longer build
  if(SANITIZE)
    set(tool EXCLUDE_FROM_ALL)
  endif()

  set(objects "")  # of all folders so far
  set(layers "")
  foreach(folder ${ALL_FOLDERS})
    if(NOT folder IN_LIST folders)
      continue()
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
    string(REPLACE "/" "_" name ${folder})
    string(REGEX REPLACE "/.*" "" layer ${folder})
    if(sources)
      add_library(${name} OBJECT ${sources})
      add_code(${name})
      target_precompile_headers(${name} REUSE_FROM common)
      list(APPEND objects ${name})
    endif()
    set(objects_${layer} ${objects})  # the layer's own folders and all below
    list(APPEND layers ${layer})
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    list(APPEND tests_${layer} ${tests})
    file(GLOB benches CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/${folder}/*.cpp)
    list(APPEND bench_sources ${benches})
  endforeach()

  list(REMOVE_DUPLICATES layers)
  if(TARGET game_framework)  # the proving ground: one scene for tests and benchmarks
    file(GLOB proving CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/proving/*.cpp)
    list(APPEND tests_game ${proving})
    list(APPEND bench_sources ${proving})
  endif()
  foreach(layer game ui)  # tested with a game core behind them
    list(APPEND tests_${layer} ${CMAKE_SOURCE_DIR}/tests/GCore/CoreGame.cpp)
  endforeach()
  if(objects_ui)
    set(objects_game ${objects_ui})  # these two layers know each other
  endif()
  foreach(layer ${layers})
    add_tests(${layer}_tests "${tests_${layer}}" "${objects_${layer}}")
  endforeach()

  if(NOT FOLDERS)
    # All of src/app but the command line, so that tests can play the whole game.
    set(main ${CMAKE_SOURCE_DIR}/src/app/main.cpp)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/app/*.cpp)
    list(REMOVE_ITEM sources ${main})
    add_library(app OBJECT ${sources})
    add_code(app)
    list(APPEND objects app)
    add_executable(duskmarrow ${main})
    add_code(duskmarrow)
    target_link_libraries(duskmarrow PRIVATE ${objects})
    file(GLOB_RECURSE plays CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/play/*.cpp)
    add_tests(play_tests "${plays}" "${objects}")
    set(career GameRun Hands Career HubVisit Month)
    list(TRANSFORM career PREPEND ${CMAKE_SOURCE_DIR}/tests/play/)
    list(TRANSFORM career APPEND .cpp)
    add_executable(careers ${tool} ${CMAKE_SOURCE_DIR}/tools/levels/main.cpp
                   ${CMAKE_SOURCE_DIR}/tools/levels/Days.cpp ${career})
    add_code(careers)
    target_link_libraries(careers PRIVATE ${objects} GTest::gmock)
    set(ring GameRun Hands Ring)
    list(TRANSFORM ring PREPEND ${CMAKE_SOURCE_DIR}/tests/play/)
    list(TRANSFORM ring APPEND .cpp)
    add_executable(creatures ${tool} ${CMAKE_SOURCE_DIR}/tools/creatures/main.cpp ${ring})
    add_code(creatures)
    target_link_libraries(creatures PRIVATE ${objects} GTest::gmock)
    file(GLOB benches CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/game/*.cpp)  # of the whole game
    list(APPEND bench_sources ${benches})
  endif()
  if(TARGET server)
    add_executable(gameserver ${CMAKE_SOURCE_DIR}/tools/server/main.cpp)
    add_code(gameserver)
    target_link_libraries(gameserver PRIVATE base engine_core NativeComm server PkgConfig::HTTP_SERVER)
  endif()
  if(bench_sources)
    find_package(benchmark REQUIRED)
    add_executable(benchmarks ${tool} ${bench_sources})
    add_code(benchmarks)
    target_link_libraries(benchmarks PRIVATE ${objects} benchmark::benchmark_main)
  endif()
endfunction()

function(add_tests name sources objects)
  if(NOT sources)
    return()
  endif()
  find_package(GTest REQUIRED)
  include(GoogleTest)
  add_executable(${name} ${sources})
  add_code(${name})
  target_link_libraries(${name} PRIVATE ${objects} PkgConfig::HTTP_SERVER GTest::gmock GTest::gtest_main)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES TIMEOUT 300)
endfunction()
