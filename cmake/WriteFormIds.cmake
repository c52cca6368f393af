# Called by the build with the layouts (`forms`) and the `header` to write; see FormIds.cmake.
cmake_minimum_required(VERSION 3.25)
set(members)
foreach(file ${forms})
  file(READ ${file} text)
  string(REGEX MATCHALL "<form [^>]*>" tags "${text}")
  foreach(tag ${tags})
    if(tag MATCHES " name=\"([A-Za-z0-9_]+)\"")
      set(name ${CMAKE_MATCH_1})
      if(tag MATCHES " id=\"([0-9]+)\"")
        string(APPEND members "    ${name} = ${CMAKE_MATCH_1},\n")
      endif()
    endif()
  endforeach()
endforeach()
file(CONFIGURE OUTPUT ${header} CONTENT "// Written by the build from content/forms.
#pragma once

namespace kelvrax {

enum class EnumUIForm {
    None = 0,
@members@};

}  // namespace kelvrax
" @ONLY)
