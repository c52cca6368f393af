# Collects the headers that define data modules, so that one file registers them all, and those that define rows of
# tables, so that a test compares each with the schema.
if(CMAKE_SCRIPT_MODE_FILE)
  file(GLOB_RECURSE headers RELATIVE ${SOURCE} ${SOURCE}/*.h)
  list(SORT headers)
  set(modules "#define REGISTER_DATA_OF_HEADERS true\n#include \"data/tables/DataTableMaking.h\"\n")
  set(rows "#pragma once\n")
  set(names)
  foreach(header ${headers})
    file(STRINGS ${SOURCE}/${header} found REGEX "^(REGISTER_DATA\\(|struct DR[A-Za-z0-9]+ [:{])")
    if(found MATCHES "REGISTER_DATA")
      string(APPEND modules "#include \"${header}\"\n")
    endif()
    string(REGEX MATCHALL "struct DR[A-Za-z0-9]+" found "${found}")
    if(found)
      string(APPEND rows "#include \"${header}\"\n")
      list(APPEND names ${found})
    endif()
  endforeach()
  string(REPLACE "struct " "kelvrax::" names "${names}")
  string(REPLACE ";" ", " names "${names}")
  file(CONFIGURE OUTPUT ${OUTPUT}/DataModules.cpp CONTENT "${modules}" @ONLY)
  file(CONFIGURE OUTPUT ${OUTPUT}/AllRows.h CONTENT "${rows}
template <class... Rows>
struct RowList {};
using AllRows = RowList<${names}>;
" @ONLY)
  return()
endif()

set(generated ${CMAKE_BINARY_DIR}/generated)
file(GLOB_RECURSE headers CONFIGURE_DEPENDS src/*.h)
file(CONFIGURE OUTPUT ${generated}/Headers.txt CONTENT "${headers}" @ONLY)  # changes when one is deleted, too
add_custom_command(OUTPUT ${generated}/DataModules.cpp ${generated}/AllRows.h
  DEPENDS ${headers} ${generated}/Headers.txt cmake/DataModules.cmake
  COMMAND ${CMAKE_COMMAND} -DSOURCE=${CMAKE_SOURCE_DIR}/src -DOUTPUT=${generated} -P ${CMAKE_SOURCE_DIR}/cmake/DataModules.cmake)
