/*
 * Declares the source of wedges for ultimate attacks, with what it keeps between updates: the
 * countdowns of the current wedges and the attacks it has queued.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/wheel_handler.h"
#include "game/defs/forward.h"

namespace game
{

// A wheel of the party's ultimate attacks. Nothing in the game makes one yet.
class UltimatesWheelHandler : public WheelHandler
{
public:
    explicit UltimatesWheelHandler(OstvarsGameController& controller) : controller(controller) { }
    Wedges GetWheelDetails() override;
    void Update(float elapsed) override;

private:
    struct Countdown {
        Hero* hero;
        Ref<engine::Drawable> time;
        // Differs from any real count, so the first Update writes the label; being below 0, it
        // does not make the wheel dirty for an attack without cooldown.
        std::int32_t shown = -1; // seconds
    };
    bool AllowsUltimates() const;
    Color ColorOf(Hero& hero) const;
    Ref<engine::Drawable> Describe(Hero& hero) const;
    void Use(Hero& hero);

    OstvarsGameController& controller;
    std::vector<Countdown> countdowns;
    std::vector<Ref<AttackDef>> queued;
};

}
