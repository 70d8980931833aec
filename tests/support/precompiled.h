// Headers that nearly every test needs, read once by the compiler.
#pragma once
#include "base/precompiled.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

// How a failed test writes values of these types. All tests of a program must agree on it, so it stands here.
namespace base
{
class Json;
class Symbol;
void PrintTo(const Json& value, std::ostream* out);
void PrintTo(Symbol value, std::ostream* out);
}

namespace engine
{
class Quad;
void PrintTo(Quad value, std::ostream* out);
}
