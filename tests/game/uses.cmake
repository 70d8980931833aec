# The game's calls are tested with a real play server.
set(uses game playserver PkgConfig::HTTPLIB OpenSSL::SSL)
set(more ${CMAKE_SOURCE_DIR}/tests/playserver/client.cpp)
# It plays for longer than all other tests.
set(pieces_of_game/heroes/parade 6)
