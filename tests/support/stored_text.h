#pragma once

#include <string_view>

// Compares a long text (a log, a tree, a layout) with the file "stored/SUITE.TEST.txt" beside the test's source. A test
// with several texts names them. "tools/run-tests --renew NAME" writes the files anew; git shows what has changed.
void ExpectStored(std::string_view text, std::string_view name = {});
