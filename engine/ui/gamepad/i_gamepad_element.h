#pragma once

#include "engine/core/i_gamepad_element.h"
