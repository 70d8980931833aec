#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

class MultiCardUpgradeDialog : public engine::Dialog
{
public:
    void SetUsesRemaining(std::int32_t);
    void HandleLootAction(const Json&); // played one after the other
    bool MayDoAgain = false;
};

}
