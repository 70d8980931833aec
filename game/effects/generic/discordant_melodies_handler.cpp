/*
 * Reads the list of effects once in Init and starts a looping timer in AddEffect. On each tick
 * Play goes through the current targets and begins the effects on those that the draw hits.
 */
#include "game/effects/generic/discordant_melodies_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/effects/effect_def.h"

namespace game
{

void DiscordantMelodiesHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    notes = EffectDef::GetEffectDefsFromJSONObjectList(Data()["effects"_sym].Items());
}

void DiscordantMelodiesHandler::AddEffect()
{
    StartTimer(timer, static_cast<float>(SafeRead::Int(Data(), "tick_rate"_sym, 10)),
        Bind<&DiscordantMelodiesHandler::Play>(this), engine::Repeat::Loop);
}

void DiscordantMelodiesHandler::Play()
{
    const float chance = static_cast<float>(SafeRead::Int(Data(), "chance"_sym, 100)) / 100;
    // One draw decides for the whole list: a chance of 35 becomes 0.35, and a target that draws
    // 0.2 gets every note, one that draws 0.5 none.
    for (IEffectOwner* const listener : EffectTargets())
        if (engine::Utils::RandomFloat() < chance)
            for (const Ref<EffectDef>& note : notes)
                Begin(note, *listener);
}

}
