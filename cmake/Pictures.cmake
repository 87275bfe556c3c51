# Keeps the pixels of all SVGs in the build folder up to date; what has not changed costs a few milliseconds.
if(TARGET engine_render)
  add_executable(prepare_pictures cmake/preparePictures.cpp)
  add_code(prepare_pictures)
  target_link_libraries(prepare_pictures PRIVATE base engine_core engine_render)
  add_custom_target(pictures ALL
    COMMAND prepare_pictures ${CMAKE_SOURCE_DIR}/content ${CMAKE_BINARY_DIR}/art
    COMMENT "Preparing pictures")
  foreach(program duskmarrow benchmarks)
    if(TARGET ${program})
      add_dependencies(${program} pictures)
    endif()
  endforeach()
endif()
