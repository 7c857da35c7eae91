# What every target of the project is compiled with.
find_package(Threads REQUIRED)

add_library(qel_options INTERFACE)
target_include_directories(qel_options INTERFACE $<BUILD_INTERFACE:${PROJECT_SOURCE_DIR}>)
target_link_libraries(qel_options INTERFACE Threads::Threads)
# Results must not depend on the compiler's freedom: no contraction to fused operations, no "fast math".
target_compile_options(qel_options INTERFACE
  -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual -Wcast-align
  -ffp-contract=off)
# Exported functions may still be inlined within their library: nobody replaces them from outside.
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU" OR CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 14)
  target_compile_options(qel_options INTERFACE -fno-semantic-interposition)
endif()
if(QEL_WARNINGS_AS_ERRORS)
  target_compile_options(qel_options INTERFACE -Werror)
endif()
if(QEL_SANITIZE)
  target_compile_options(qel_options INTERFACE
    -fsanitize=${QEL_SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  target_link_options(qel_options INTERFACE -fsanitize=${QEL_SANITIZE})
endif()
math(EXPR QEL_BUILD_NUMBER
  "${PROJECT_VERSION_MAJOR} * 10000 + ${PROJECT_VERSION_MINOR} * 100 + ${PROJECT_VERSION_PATCH}")

# The objects of one folder. They are compiled once; the shared libraries and the tests are linked from them.
function(qel_add_folder name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${ARGN}/*.cpp)
  if(NOT sources)
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/${name}_empty.cpp "")
    set(sources ${CMAKE_CURRENT_BINARY_DIR}/${name}_empty.cpp)
  endif()
  add_library(${name} OBJECT ${sources})
  target_link_libraries(${name} PRIVATE qel_options)
  target_compile_definitions(${name} PRIVATE QEL_BUILD_NUMBER=${QEL_BUILD_NUMBER})
endfunction()

# A shared library made of such folders; every symbol must be found when it is linked.
function(qel_add_shared_library name)
  add_library(${name} SHARED)
  foreach(folder ${ARGN})
    target_sources(${name} PRIVATE $<TARGET_OBJECTS:${folder}>)
  endforeach()
  set_target_properties(${name} PROPERTIES
    LINKER_LANGUAGE CXX VERSION ${PROJECT_VERSION} SOVERSION ${PROJECT_VERSION_MAJOR}
    INSTALL_RPATH "\$ORIGIN")  # they find each other, also when a program loads them by itself
  target_compile_features(${name} INTERFACE cxx_std_20)
  target_include_directories(${name} INTERFACE
    $<BUILD_INTERFACE:${PROJECT_SOURCE_DIR}> $<INSTALL_INTERFACE:include/qel>)
  target_link_libraries(${name} PRIVATE $<BUILD_INTERFACE:qel_options>)
  if(NOT QEL_SANITIZE)
    target_link_options(${name} PRIVATE -Wl,-z,defs)
  endif()
endfunction()
