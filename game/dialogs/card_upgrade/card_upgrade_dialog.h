#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

enum class CardUpgradeBGMode { CardBack, Hero, None };

class CardUpgradeDialog : public engine::Dialog
{
public:
    Callback<void()> OnConfirm; // set after Show
    bool Waiting = false;
    void SetBuffsRemaining(std::int32_t);
    void HandleLootAction(const Json&); // played one after the other
};

}
