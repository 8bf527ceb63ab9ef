# What the libraries take from Debian. Heavy headers are included in source files only, so all of it is private.

find_package(PkgConfig REQUIRED)

# uses(<library> <pkg-config module>...)
function(uses library)
  if(NOT TARGET ${library})
    return()                                        # not part of this build
  endif()
  get_target_property(kind ${library} TYPE)
  if(kind STREQUAL "INTERFACE_LIBRARY")
    return()                                        # no sources yet
  endif()
  foreach(module IN LISTS ARGN)
    string(MAKE_C_IDENTIFIER "PKG_${module}" variable)
    if(NOT TARGET PkgConfig::${variable})
      pkg_check_modules(${variable} REQUIRED IMPORTED_TARGET GLOBAL ${module})
      # Macros from here would part a library from the precompiled headers that all share. None is needed.
      set_target_properties(PkgConfig::${variable} PROPERTIES INTERFACE_COMPILE_OPTIONS "")
    endif()
    target_link_libraries(${library} PRIVATE PkgConfig::${variable})
  endforeach()
endfunction()

uses(core minizip libpcre2-8)
uses(serialization liblz4 minizip nlohmann_json)
# Lua as C++ code: its errors are exceptions, and run destructors. Scripts' sockets name the other build, so not as a module.
uses(scripting lua5.4-c++)
if(TARGET scripting)
  target_link_libraries(scripting PRIVATE lua5.4-socket)
endif()
uses(engine libpng libjpeg libqrencode nlohmann_json)
uses(engine_backends egl glesv2 sdl2 imgui freetype2 sndfile libavformat libavcodec libavutil libswscale libswresample)
if(TARGET resources)
  target_link_libraries(resources PRIVATE meshoptimizer)         # knows no modules
endif()
uses(transport libcurl libssl libcrypto)
