/*
 * Judges monsters with two tables that know the same words, one for a live Monster and one for the
 * MonsterDefParseParm of a catch-up. The first reads the monster's definition, effect keys and
 * favored foe sources. The second has no monster to ask for its keys, so it draws by lot whether a
 * debuff would have been there, and the same filter may give another answer on the next call. A
 * word added to one table needs an entry in the other, or PassesTerm logs it as unknown and fails
 * it there.
 */
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/stats/challenge_set_stats.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/filters/filter_words.h"

namespace game
{

namespace
{

using Text = std::string_view;

constexpr ParentMode own = ParentMode::DontIncludeParents;

// --- Monsters

bool IsFavoredFoe(const std::vector<EffectKey*>& sources, Text text)
{
    const FilterParameters given(text);
    // Without from_hero one source of any kind is enough. "from_hero,id,5" wants a source that is
    // a hero and passes "id,5", and from_hero alone leaves an empty filter, which any hero passes.
    if (given[0] != "from_hero")
        return !sources.empty();
    return std::ranges::any_of(sources, [&](const EffectKey* key) {
        return PassesFilter(OstvarsObjects::GetThisAs<Hero>(key->Source()), given.From(1));
    });
}

// Counts keys and not their stacks, so two keys with five stacks each give 2.
std::int32_t CountKeys(Monster& monster, Symbol name)
{
    std::int32_t count = 0;
    for ([[maybe_unused]] const EffectKey* key : monster.EffectKeys().GetEffectsByKey(name, own))
        ++count;
    return count;
}

// "and", or any other word for "or", and names of keys.
bool HasKeys(Monster& monster, Text text)
{
    const FilterParameters given(text);
    if (!given.HasAtLeast(2, "MonsterParseFunctions->effect_keys"))
        return false;
    const bool all = given[0] == "and";
    // Stops at the first name that settles the matter, which is a missing key for "and" and a
    // present one for "or". If only a is there, "and,a,b" ends at b with false, and "or,a,b" ends
    // at a with true. When no name settles it, the answer is true for "and" and false for "or".
    for (std::size_t i = 1; i < given.Count(); ++i)
        if (monster.EffectKeys().HasEffect(Symbol(given[i]), own) != all)
            return !all;
    return all;
}

bool ComparesKeyCount(Monster& monster, Text text)
{
    const FilterParameters given(text);
    return given.HasAtLeast(3, "MonsterParseFunctions->effect_key_count")
        && Compares(CountKeys(monster, Symbol(given[0])), given.From(1));
}

bool ComparesSpecterDebuffs(const Monster& monster, Text text)
{
    const auto* const handler
        = monster.Controller().GameInstance().HeroHandler().GetUpgradeHandler<BratheAccursedSpecterHandler>(13241);
    // The handler keeps the stacks, so without one the word fails, even where a count of zero
    // would have passed.
    return handler
        && Compares(
            handler->GetSpecterDebuffStacks(monster), text, "MonsterParseFunctions->brathe_specter_debuff_count");
}

Quad HexStacks(Monster& monster)
{
    // The key's name alone does not make it a hex; the flag in its data does. The first key with
    // the flag decides, and the stacks are read from the base key of its effect. Without such a
    // key the count is 0, so "lt,1" passes.
    for (const EffectKey* key : monster.EffectKeys().GetEffectsByKey("increase_monster_damage"_sym, own))
        if (SafeRead::Bool(key->Data(), "is_brathe_hex"_sym))
            return key->ParentEffect().BaseEffectKey().GetStackCount();
    return 0;
}

constexpr FilterWord<Monster> monsterWords[] = {
    {"id", [](Monster& monster, Text text) { return IsID(monster.Def().ID, text); }},
    {"ids", [](Monster& monster, Text text) { return IsOneOf(monster.Def().ID, text); }},
    {"tag", [](Monster& monster, Text text) { return monster.Def().ParseTagExpression(text); }},
    {"boss", [](Monster& monster, Text) { return monster.Def().Boss; }},
    {"favored_foe", [](Monster& monster, Text text) { return IsFavoredFoe(monster.GetFavoredFoeSources(), text); }},
    {"effect_key", [](Monster& monster, Text text) { return monster.EffectKeys().HasEffect(Symbol(text), own); }},
    {"effect_keys", [](Monster& monster, Text text) { return HasKeys(monster, text); }},
    {"effect_key_count", [](Monster& monster, Text text) { return ComparesKeyCount(monster, text); }},
    {"brathe_specter_debuff_count", [](Monster& monster, Text text) { return ComparesSpecterDebuffs(monster, text); }},
    {"brathe_hex_stack_count",
        [](Monster& monster, Text text) {
            return Compares(HexStacks(monster), text, "MonsterParseFunctions->brathe_hex_stack_count");
        }},
};

// --- Monsters of a catch-up. Whether an ability would have struck them is drawn by lot.

struct Debuff {
    Text Name;
    std::int32_t UpgradeID;
    // Held against RandomDouble(), so a higher value passes more often.
    double Chance;
};

bool WouldHave(const MonsterDefParseParm& parm, std::int32_t heroID, std::int32_t sandboxHeroID, const Debuff& debuff)
{
    // The draw stands last, so a number is drawn only if there is an area, the monster did not die
    // in play and the upgrade is active. The result is not kept, and each call draws again.
    return parm.Area && !parm.DiedInPlay
        && ChallengeSetStats::IsUpgradeActive(
            parm.Area->GameController().GameInstance(), heroID, sandboxHeroID, debuff.UpgradeID)
        && engine::Utils::RandomDouble() < debuff.Chance;
}

// The paints share one hero id and one sandbox hero id, and differ in upgrade and chance.
bool WouldHavePaint(const MonsterDefParseParm& parm, const Debuff& paint)
{
    return WouldHave(parm, 89, 132, paint);
}

// Knows two keys. Any other fails with no draw and no line in the log.
bool WouldHaveKey(const MonsterDefParseParm& parm, Text key)
{
    if (key == "brathe_hex")
        return WouldHave(parm, 36, 111, {key, 13240, 0.3});
    return key == "tovra_yellow_paint" && WouldHavePaint(parm, {key, 13713, 0.3});
}

bool WouldHaveKeys(const MonsterDefParseParm& parm, Text text)
{
    constexpr Debuff paints[] = {
        {"tovra_paint", 13710, 0.8},
        {"tovra_yellow_paint", 13713, 0.25},
        {"tovra_green_paint", 13714, 0.25},
        {"tovra_blue_paint", 13715, 0.25},
    };
    const FilterParameters given(text);
    if (!given.HasAtLeast(2, "MonsterParseFunctions->effect_keys") || !parm.Area)
        return false;
    const bool all = given[0] == "and";
    for (std::size_t i = 1; i < given.Count(); ++i) {
        // A name that is not in the table counts as a debuff the monster lacks, so it fails "and"
        // and is passed over by "or".
        const auto* const paint = std::ranges::find(paints, given[i], &Debuff::Name);
        // Each paint has a draw of its own. For "and" all of them must succeed, while for "or" the
        // first success ends the loop and the remaining paints are not drawn.
        if ((paint != std::end(paints) && WouldHavePaint(parm, *paint)) != all)
            return !all;
    }
    return all;
}

using Estimated = const MonsterDefParseParm;

// Estimated has to be const, because PassesWords deduces its type from the const parm and from
// this table, and the two must agree. The last three words always fail here, but they are listed
// so that they are not logged as unknown.
constexpr FilterWord<Estimated> monsterDefWords[] = {
    {"id", [](Estimated& parm, Text text) { return IsID(parm.MonsterDef.ID, text); }},
    {"ids", [](Estimated& parm, Text text) { return IsOneOf(parm.MonsterDef.ID, text); }},
    {"tag", [](Estimated& parm, Text text) { return parm.MonsterDef.ParseTagExpression(text); }},
    {"boss", [](Estimated& parm, Text) { return parm.MonsterDef.Boss; }},
    {"favored_foe",
        [](Estimated& parm, Text text) {
            // Only for a monster that died in play do the parameters count. For others they are
            // dropped, so from_hero has no effect and one source of any kind is enough.
            return parm.Area
                && IsFavoredFoe(
                    parm.Area->GetMonsterFavoredFoeSources(parm.MonsterDef), parm.DiedInPlay ? text : Text());
        }},
    {"effect_key", [](Estimated& parm, Text text) { return WouldHaveKey(parm, text); }},
    {"effect_keys", [](Estimated& parm, Text text) { return WouldHaveKeys(parm, text); }},
    {"effect_key_count", [](Estimated&, Text) { return false; }},
    {"brathe_specter_debuff_count", [](Estimated&, Text) { return false; }},
    {"brathe_hex_stack_count", [](Estimated&, Text) { return false; }},
};

}

bool PassesFilter(Monster* monster, std::string_view filter)
{
    return monster && PassesWords(*monster, filter, monsterWords);
}

// Takes a reference and so has no null to turn down. The parm may lack an area, though, and each
// word that needs one checks for it.
bool PassesFilter(const MonsterDefParseParm& parm, std::string_view filter)
{
    return PassesWords(parm, filter, monsterDefWords);
}

}
