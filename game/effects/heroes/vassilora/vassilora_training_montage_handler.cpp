/*
 * Puts effects on monsters at three moments: when they spawn, just before a hero's hit and just
 * before their own attack. The hero is the source of each. The spawn effect goes to every so many
 * monsters, by a running counter, while the other two go through TeachOnce, which skips monsters
 * that already have the effect's key.
 */
#include "game/effects/heroes/vassilora/vassilora_training_montage_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

namespace
{

constexpr std::int32_t pauseID = 709, prepareID = 710, prepareArmoredID = 711, parryID = 712;

EffectDef* Lesson(std::int32_t id)
{
    return OstvarsGameDataSet::Instance().GetEffectDefByID(id);
}

}

void VassiloraTrainingMontageHandler::AddEffect()
{
    using H = VassiloraTrainingMontageHandler;
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonsterSpawned>(this));
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->PreMonsterAttack, Bind<&H::MonsterAttacks>(this));
}

void VassiloraTrainingMontageHandler::Teach(Monster& monster, EffectDef* lesson)
{
    Begin(lesson, monster, {.Source = hero});
}

void VassiloraTrainingMontageHandler::TeachOnce(Monster& monster, EffectDef* lesson)
{
    // The lesson is tested first because its base key is read here. Parents of the monster's keys
    // are searched too, so the same key from elsewhere also prevents the lesson.
    if (lesson && !monster.EffectKeys().HasEffect(lesson->BaseEffectKeyParams->Def->Key, ParentMode::IncludeParents))
        Teach(monster, lesson);
}

void VassiloraTrainingMontageHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // With pause_every at 3, the first two monsters raise the counter to 1 and 2 and leave; the
    // third reaches 3, sets it back to 0 and is taught. At 1 or less every monster is taught.
    if (++sincePause < SafeRead::Int(Data(), "pause_every"_sym))
        return;
    sincePause = 0;
    Teach(monster, Lesson(pauseID));
}

void VassiloraTrainingMontageHandler::MonsterHit(ActiveCampaignData&, Hero&, Monster& monster)
{
    if (!monster.IsAlive())
        return;
    const MonsterHealthType health = monster.CurrentHealthRange().HealthType;
    // Health counted in hits or armour gets its own variant of the lesson.
    const bool isArmored = health == MonsterHealthType::HitsBased || health == MonsterHealthType::ArmorBased;
    TeachOnce(monster, Lesson(isArmored ? prepareArmoredID : prepareID));
}

void VassiloraTrainingMontageHandler::MonsterAttacks(ActiveCampaignData&, Monster& monster)
{
    if (!monster.Def().Boss)
        TeachOnce(monster, Lesson(parryID));
}

}
