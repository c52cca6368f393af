# Each file in tools/ and bench/ is a program of its own, named after it.
file(GLOB toolSources CONFIGURE_DEPENDS tools/*.cpp bench/*.cpp)
foreach(source ${toolSources})
  get_filename_component(name ${source} NAME_WE)
  add_executable(${name} ${source})
  target_link_libraries(${name} PRIVATE $<LINK_LIBRARY:WHOLE_ARCHIVE,kelvrax>)
endforeach()
