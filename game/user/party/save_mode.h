/*
 * Names the states of saving; WaitingForSave is 0, so a value-initialized SaveMode means waiting,
 * not None.
 */
#pragma once

#include "game/names.h"

namespace game
{

enum class SaveMode { WaitingForSave = 0, Saving, ManualReset, None };

}
