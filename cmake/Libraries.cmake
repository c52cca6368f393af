# Everything that comes from Debian's packages, behind one target.
find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(system REQUIRED IMPORTED_TARGET
  sdl2 openal glesv2 freetype2 librsvg-2.0 cairo pugixml libbson-1.0 openssl zlib)

add_library(kelvraxLibraries INTERFACE)
# Not asked for by pkg-config: Debian 13's curl has an -isystem there, which CMake puts elsewhere from its second run on,
# and the second ./play would compile everything again.
target_link_libraries(kelvraxLibraries INTERFACE PkgConfig::system fmt::fmt Threads::Threads box2d curl)

# The encrypted SQLite exports the names of the plain one. Linked statically and hidden, each user of SQLite keeps its own;
# nothing here may link sqlite3, or files that should be encrypted are silently plain.
target_link_libraries(kelvraxLibraries INTERFACE -Wl,--exclude-libs,libsqlcipher.a -l:libsqlcipher.a crypto)
