/*
 * Keeps the hits that are announced for one monster but haven't landed. A token enters by
 * QueueDamage and leaves when its hit is taken back, when its time runs out or when the queue is
 * cleared. GetQueuedDamage adds up what is left, so the sum is worked out anew at each call and
 * needs no upkeep when tokens come and go.
 */
#include "game/battle/heroes/queued_damage_helper.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using base::Concat;

namespace
{

// Tells the kind of attacker by its dynamic type. "null" means that the target has lost its
// monster or hero, while an empty text means no attacker or one of another kind.
std::string Describe(Target* attacker)
{
    if (const auto* target = dynamic_cast<MonsterTarget*>(attacker)) {
        const Monster* monster = target->GetMonster();
        return monster ? Concat("Monster:", monster->Def().Name, "(", monster->Def().ID, ")") : "null";
    }
    if (const auto* target = dynamic_cast<CharacterTarget*>(attacker)) {
        const FormationCharacter* character = target->GetCharacter();
        const HeroDef* hero = character && character->ParentSlot() ? character->ParentSlot()->GetHeroDef() : nullptr;
        return hero ? Concat("Character:", hero->Name(), "(", hero->ID, ")") : "null";
    }
    return {};
}

}

void QueuedDamageHelper::QueueDamage(Ref<QueuedDamageToken> token)
{
    if (token)
        tokens.Add(std::move(token));
}

bool QueuedDamageHelper::UnqueueDamage(QueuedDamageToken* token)
{
    // Gives false for a null token and for one that has already left the queue.
    return token && tokens.Remove(token);
}

Quad QueuedDamageHelper::GetQueuedDamage(SumQueuedMode mode) const
{
    Quad sum;
    if (tokens.IsEmpty())
        return sum; // most of the time
    for (const QueuedDamageToken* token : tokens)
        switch (mode) {
        case SumQueuedMode::Damage:
            sum += token->Amount;
            break;
        case SumQueuedMode::UniqueHits:
            sum += token->NumUniqueHits;
            break;
        case SumQueuedMode::ArmorHits:
            // A hit counts against armor only if the damage is enough for a whole chunk: 5 hits
            // with an amount of 250 and chunks of 100 count as 2. With an amount of 900 they count
            // as 5, the number of hits being the upper limit.
            sum += Quad::Min(token->NumUniqueHits, Quad::Floor(token->Amount / monster.ArmorChunkSize()));
            break;
        }
    return sum;
}

void QueuedDamageHelper::Update(float elapsed)
{
    if (tokens.IsEmpty())
        return;
    for (const Ref<QueuedDamageToken>& token : tokens) {
        token->TimeLeft -= elapsed;
        if (token->TimeLeft <= 0)
            tokens.Remove(token);
    }
}

std::string QueuedDamageHelper::GetDebugInfo() const
{
    std::string text = "[";
    for (const QueuedDamageToken* token : tokens) {
        // More than the opening bracket means that an entry stands before this one.
        if (text.size() > 1)
            text += ',';
        text += Concat("(Amt:", engine::Utils::FormatBigNumber(token->Amount), ",Hits:", token->NumUniqueHits,
            ",Time:", token->TimeLeft,
            ",Attack:", token->Attack ? Concat(token->Attack->Name, "(", token->Attack->ID, "),") : "null,",
            Describe(token->Source), ")");
    }
    return text + "]";
}

}
