# The compiler, by the system that builds; tools/install brings it.
execute_process(COMMAND ${CMAKE_CURRENT_LIST_DIR}/../tools/clang-version
  OUTPUT_VARIABLE version OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
set(CMAKE_C_COMPILER clang-${version})
set(CMAKE_CXX_COMPILER clang++-${version})
