/*
 * Names the layers that a dialog can be asked for in.
 */
#pragma once

#include "engine/names.h"

namespace engine
{

enum class UseLayer { Dialogs, Tutorial, DialogsOver };

}
