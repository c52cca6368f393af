# Each <form name="…" id="…"> of content/forms is a member of EnumUIForm: the layouts are the one list of forms.
set(formIds ${CMAKE_BINARY_DIR}/generated/ui/EnumUIForm.h)
file(GLOB formFiles CONFIGURE_DEPENDS content/forms/*.xml)
add_custom_command(OUTPUT ${formIds}.stamp BYPRODUCTS ${formIds}
  COMMAND ${CMAKE_COMMAND} "-Dforms=${formFiles}" -Dheader=${formIds} -P ${CMAKE_SOURCE_DIR}/cmake/WriteFormIds.cmake
  COMMAND ${CMAKE_COMMAND} -E touch ${formIds}.stamp
  DEPENDS ${formFiles} cmake/WriteFormIds.cmake VERBATIM)
add_custom_target(formIds DEPENDS ${formIds}.stamp)
add_dependencies(kelvrax formIds)
target_include_directories(kelvrax PUBLIC ${CMAKE_BINARY_DIR}/generated)
