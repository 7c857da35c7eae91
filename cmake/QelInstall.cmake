# cmake --install puts the libraries, the headers and the package that find_package(QelGeometricObjects) finds.
include(GNUInstallDirs)
include(CMakePackageConfigHelpers)

install(TARGETS QelPlatform QelGeometricObjects EXPORT QelGeometricObjectsTargets
  LIBRARY DESTINATION ${CMAKE_INSTALL_LIBDIR})
install(DIRECTORY ${PROJECT_SOURCE_DIR}/platform DESTINATION include/qel FILES_MATCHING PATTERN "*.h")
install(EXPORT QelGeometricObjectsTargets NAMESPACE Qel::
  DESTINATION ${CMAKE_INSTALL_LIBDIR}/cmake/QelGeometricObjects)

file(WRITE ${PROJECT_BINARY_DIR}/QelGeometricObjectsConfig.cmake
  "include(\${CMAKE_CURRENT_LIST_DIR}/QelGeometricObjectsTargets.cmake)\n")
write_basic_package_version_file(${PROJECT_BINARY_DIR}/QelGeometricObjectsConfigVersion.cmake
  COMPATIBILITY SameMinorVersion)
install(FILES
  ${PROJECT_BINARY_DIR}/QelGeometricObjectsConfig.cmake
  ${PROJECT_BINARY_DIR}/QelGeometricObjectsConfigVersion.cmake
  DESTINATION ${CMAKE_INSTALL_LIBDIR}/cmake/QelGeometricObjects)
