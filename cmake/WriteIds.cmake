# Called by the build: writes the enumeration `name` into `header`, with those forms or table rows of `files`
# whose names stand in `used`. See Ids.cmake.
cmake_minimum_required(VERSION 3.25)
set(members)
set(known None)
file(STRINGS ${used} named REGEX "^${name}::")
list(TRANSFORM named REPLACE "^.*::" "")

macro(add_member member id)
  if(${member} IN_LIST named AND NOT ${member} IN_LIST known)  # of several rows with one name the first counts
    list(APPEND known ${member})
    string(APPEND members "    ${member} = ${id},\n")
  endif()
endmacro()

foreach(file ${files})
  if(file MATCHES "xml$")
    file(READ ${file} text)
    string(REGEX MATCHALL "<form [^>]*>" forms "${text}")
    foreach(form ${forms})
      if(form MATCHES " name=\"([A-Za-z0-9_]+)\"")
        set(member ${CMAKE_MATCH_1})
        if(form MATCHES " id=\"([0-9]+)\"")
          add_member(${member} ${CMAKE_MATCH_1})
        endif()
      endif()
    endforeach()
  else()
    file(STRINGS ${file} rows REGEX "^[0-9]+\t[A-Za-z_][A-Za-z0-9_]*\t")
    foreach(row ${rows})
      string(REGEX MATCH "^([0-9]+)\t([A-Za-z0-9_]+)" row "${row}")
      add_member(${CMAKE_MATCH_2} ${CMAKE_MATCH_1})
    endforeach()
  endif()
endforeach()

string(REPLACE "Enum" "" what ${name})
file(CONFIGURE OUTPUT ${header} CONTENT "// Written by the build: the names of the content's @what@ that code uses.
#pragma once

namespace kelvrax {

enum class @name@ {
    None = 0,
@members@};

}  // namespace kelvrax
" @ONLY)
