# The tables' texts become the files that the game loads, in the folder tables/ beside the programs.
# The compiler is a program of its own, so that a change of the game's code doesn't make the tables anew.
add_library(tableCompiler STATIC src/engine/base/Formula.cpp tools/tables/TableLine.cpp tools/tables/Tables.cpp tools/tables/References.cpp)
target_include_directories(tableCompiler PUBLIC src ${CMAKE_SOURCE_DIR})
target_link_libraries(tableCompiler PUBLIC fmt::fmt)
add_executable(compile-tables tools/tables/Main.cpp src/engine/record/Row.cpp)
target_link_libraries(compile-tables PRIVATE tableCompiler)

file(GLOB tableTexts CONFIGURE_DEPENDS content/tables/*.tsv content/texts/*.tsv content/sprites/*.txt content/forms/*.xml)
set(tablesMade ${CMAKE_BINARY_DIR}/tables/made)
add_custom_command(OUTPUT ${tablesMade}
  COMMAND compile-tables ${CMAKE_SOURCE_DIR}/content ${CMAKE_BINARY_DIR}/tables
  COMMAND ${CMAKE_COMMAND} -E touch ${tablesMade}
  DEPENDS compile-tables ${tableTexts} COMMENT "Compiling the data tables" VERBATIM)
add_custom_target(tables ALL DEPENDS ${tablesMade})
add_dependencies(game tables)
