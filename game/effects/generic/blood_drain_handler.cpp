/*
 * Marks heroes who try to hit a certain kind of monster with an overlay, and takes health from the
 * marked ones at regular intervals. The dictionary of heroes and overlays is the shared state:
 * hits add to it, the timer reads it, and a kill, a change of area or the end of the effect
 * empties it.
 */
#include "game/effects/generic/blood_drain_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

constexpr std::int32_t bloodGraphic = 5844;
constexpr float secondsBetweenDamage = 5;
constexpr double partOfHealth = 0.05;

}

void BloodDrainHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    monsterId = OstvarsObjects::GetThisAs<Monster>(key.Target())->Def().ID;
}

void BloodDrainHandler::AddEffect()
{
    listen(campaignEvents->AreaChanged, Bind<&BloodDrainHandler::StopBleeding>(this));
    listen(campaignEvents->AttemptingMonsterHit, Bind<&BloodDrainHandler::AttemptingMonsterHit>(this));
    listen(campaignEvents->MonsterKilled, Bind<&BloodDrainHandler::MonsterKilled>(this));
    // The timer runs from the start of the effect, not from a hero's first attack, so his first
    // loss may come sooner than five seconds after it.
    StartTimer(timer, secondsBetweenDamage, Bind<&BloodDrainHandler::Drain>(this), engine::Repeat::Loop);
}

void BloodDrainHandler::AttemptingMonsterHit(ActiveCampaignData&, Hero& attacker, Monster& monster)
{
    // A hero who already bleeds keeps his one overlay.
    if (monster.Def().ID != monsterId || bleeding.Contains(&attacker))
        return;
    OverlayDef look;
    look.OffsetY = -40;
    look.FramePercent = 0;
    bleeding[&attacker] = &ShowOverlay(attacker, bloodGraphic, look);
}

void BloodDrainHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    if (monster.Def().ID == monsterId)
        StopBleeding();
}

void BloodDrainHandler::Drain()
{
    // A copy is used, so the loop stays valid if the loss of health leads to a change in the
    // dictionary.
    for (const auto& [one, blood] : Dictionary(bleeding))
        if (one)
            one->ChangeHealthBy(-one->MaxHealth() * partOfHealth, true, EffectSource(), true);
}

void BloodDrainHandler::StopBleeding()
{
    for (auto& [one, blood] : std::exchange(bleeding, {}))
        HideOverlay(blood);
}

}
