# Each file in tools/ and bench/ is a program of its own, named after it.
# `extras` builds what daily work can do without: benchmarks and the fuzzer. ./check builds it too.
add_custom_target(extras)
file(GLOB toolSources CONFIGURE_DEPENDS tools/*.cpp bench/*.cpp)
foreach(source ${toolSources})
  get_filename_component(name ${source} NAME_WE)
  add_executable(${name} ${source})
  target_link_libraries(${name} PRIVATE $<LINK_LIBRARY:WHOLE_ARCHIVE,kelvrax>)
  add_dependencies(${name} tables)
  if(source MATCHES "/bench/")
    set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ON)
    add_dependencies(extras ${name})
  endif()
endforeach()
