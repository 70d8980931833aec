set(uses playserver PkgConfig::HTTPLIB)
