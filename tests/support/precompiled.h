// Headers that nearly every test needs, read once by the compiler.
#pragma once
#include "base/precompiled.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
