#pragma once

#include "game/dialogs/trials/trials_seat_row.h"

namespace game
{

// One role of a finished campaign: its player, and the damage he did.
class TrialsCompleteRoleItem : public TrialsSeatRow
{
public:
    TrialsCompleteRoleItem();
    void Init(const TrialsPlayerDef& player);
    void Layout(std::int32_t width, std::int32_t height);

private:
    Ref<engine::Drawable> damageGround;
    Ref<engine::Drawable> damage;
    Ref<engine::Drawable> damageTitle;
};

}
