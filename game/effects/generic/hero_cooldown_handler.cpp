/*
 * Counts down seconds for each hero, once per frame between Activate and Deactivate.
 */
#include "game/effects/generic/hero_cooldown_handler.h"

#include "game/battle/heroes/hero.h"

namespace game
{

void HeroCooldownHandler::Activate(engine::FrameTime time, Callback<bool()> updateCondition)
{
    condition = std::move(updateCondition);
    engine::EnterFrameManager::Instance().Add(this, Bind<&HeroCooldownHandler::Update>(this), time);
}

void HeroCooldownHandler::Deactivate()
{
    engine::EnterFrameManager::Instance().Remove(this);
    if (clearOnDeactivate)
        cooldowns.Clear();
}

void HeroCooldownHandler::SetCooldown(Hero& hero, float seconds)
{
    cooldowns[&hero] = seconds;
}

bool HeroCooldownHandler::IsOnCooldown(Hero& hero) const
{
    return cooldowns.Get(&hero) > 0;
}

void HeroCooldownHandler::AddToAll(float seconds)
{
    // Elapsed time comes in as a negative number, while a positive one lengthens cooldowns. With 2
    // seconds left, -0.5 leaves 1.5 and -2 removes the entry, so finished heroes don't pile up.
    for (auto& [hero, left] : cooldowns)
        if ((left += seconds) <= 0)
            cooldowns.Remove(Weak<Hero>(hero));
}

void HeroCooldownHandler::Update(float elapsed)
{
    if (!condition || condition())
        AddToAll(-elapsed);
}

}
