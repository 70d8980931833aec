# The game's calls are tested with a real play server.
set(uses game playserver PkgConfig::HTTPLIB OpenSSL::SSL)
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/playserver/client.cpp)
