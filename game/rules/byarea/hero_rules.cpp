/*
 * Chooses the key hero of an adventure, and reads the data for healing on area changes and for
 * damage that heroes take. ApplyEffects keeps the controller, saves a hero with the party and
 * listens for the adventure's reset, which clears the saved id again. The party's adventure data
 * under "dict_str_int" is the shared state: the restriction text looks there first and draws a
 * hero only if none is found. The other constructors only turn JSON into fields.
 */
#include "game/rules/byarea/hero_rules.h"

#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

Hero* FindSavedHero(QuellaneGameInstance& party)
{
    // The id is nested: "dict_str_int" holds a dictionary, and the hero's id is one entry in it.
    const Json& saved = party.ObjectiveHandler().AdventureSpecificData()["dict_str_int"_sym];
    return saved.Has("override_forced_valdruns"_sym)
        ? UserData::Instance().HeroHandler().GetHeroByID(SafeRead::Int(saved, "override_forced_valdruns"_sym))
        : nullptr;
}

}

// --- The key hero

KeyValdrunInfo::KeyValdrunInfo(const Json& details)
    : Slot(SafeRead::Int(details, "slot_id"_sym)),
      ForceSlot(SafeRead::Bool(details, "force_slot"_sym)),
      allowInfo(ReadAllowedHeroes(details, AllowedHeroesFlag::Allow))
{
}

// The same while the account owns the same heroes and has completed no other variant.
Hero* KeyValdrunInfo::GetKeyValdrun(GameRules& rules) const
{
    // The types of this rule's own conditions go to the game rules as the ones to leave out; the
    // conditions themselves are tested below, and a hero must pass all of them. With no conditions
    // every candidate stays.
    std::vector<Symbol> own;
    for (const Ref<AllowedHeroesInfo>& info : allowInfo)
        own.push_back(info->AllowType);
    std::vector<Hero*> candidates = rules.GetHeroesUnblockedByOtherRules(own);
    std::erase_if(candidates, [this](const Hero* hero) {
        return !std::ranges::all_of(
            allowInfo, [hero](const Ref<AllowedHeroesInfo>& info) { return info->IsHeroAvailable(*hero); });
    });
    // Must come before the modulo at the end, which would divide by zero for an empty list.
    if (candidates.empty())
        return nullptr;
    UserData& account = UserData::Instance();
    // Only the number of owned heroes goes into the lot, not which ones they are.
    const auto owned = std::ranges::count_if(account.HeroHandler().Heroes(), &Hero::Owned);
    const std::int32_t lot = engine::Utils::GetSeededNthRandom(
        static_cast<std::int32_t>(owned), account.StatHandler().UniqueVariantsCompleted);
    // The modulo brings any lot into the list: a lot of 7 with 3 candidates gives index 1. The
    // result thus also depends on the length and order of the candidate list.
    return candidates[static_cast<std::size_t>(lot) % candidates.size()];
}

std::string KeyValdrunInfo::GetRestrictionText(GameRules& rules, QuellaneGameInstance& party) const
{
    // The saved hero comes first, so the text doesn't change during an adventure when the account
    // gains heroes. A hero drawn here is only shown, not saved.
    const Hero* hero = FindSavedHero(party);
    if (!hero)
        hero = GetKeyValdrun(rules);
    return engine::Utils::Replace(Text("key_valdrun"_sym, "(Key Valdrun: $valdrunName)"), "$valdrunName",
        hero ? hero->Def().Name() : Text("none"_sym, "None"));
}

void KeyValdrunInfo::ApplyEffects(OstvarsGameController& party)
{
    // Has to be set before SaveHero, which uses it without a test.
    controller = &party;
    SaveHero();
    party.ActiveCampaign().EventDispatcher().AdventureReset.Add(Bind<&KeyValdrunInfo::ForgetSavedHero>(this));
}

void KeyValdrunInfo::RemoveEffects()
{
    // Still null if the effects were never applied; then there is nothing to unsubscribe.
    if (controller)
        controller->ActiveCampaign().EventDispatcher().AdventureReset.Remove(
            Bind<&KeyValdrunInfo::ForgetSavedHero>(this));
}

void KeyValdrunInfo::SaveHero()
{
    Json& data = controller->GameInstance().ObjectiveHandler().AdventureSpecificData();
    GameRules* const rules = controller->CurrentRules();
    // Only the presence of the key counts, so a hero is drawn once, and later calls keep the saved
    // one.
    const Hero* const hero = rules && !data.Has("dict_str_int"_sym) ? GetKeyValdrun(*rules) : nullptr;
    if (!hero)
        return;
    Json saved;
    saved.Set("override_forced_valdruns"_sym, hero->Def().ID);
    data.Set("dict_str_int"_sym, std::move(saved));
    controller->GameInstance().IsDirty = true;
}

// The key stays: the adventure that ends gets no other hero.
void KeyValdrunInfo::ForgetSavedHero()
{
    Json& data = controller->GameInstance().ObjectiveHandler().AdventureSpecificData();
    // Without a key nothing is written, so a later SaveHero can still draw a hero.
    if (data.Has("dict_str_int"_sym))
        data.Set("dict_str_int"_sym, nullptr);
}

// --- Health

SkipAreaChangeHealInfo::SkipAreaChangeHealInfo(const Json& details)
    : OnAreaChangeForward(SafeRead::Bool(details, "on_area_change_forward"_sym, true)),
      OnAreaChangeBackward(SafeRead::Bool(details, "on_area_change_backward"_sym, true))
{
}

DamageAmount::DamageAmount(const Json& details)
{
    // Percentages become fractions: 25 is stored as 0.25. Without either key MinPercent stays
    // unset, which differs from 0.
    for (const Symbol percent : {"percent"_sym, "min_percent"_sym}) // the second wins
        if (details.Has(percent))
            MinPercent = SafeRead::Double(details, percent) / 100;
    if (details.Has("monster_damage_mult"_sym))
        MonsterDamageMult = SafeRead::Double(details, "monster_damage_mult"_sym);
}

RandomOstvarDamageInfo::RandomOstvarDamageInfo(const Json& details)
    : MinAreaChange(details),
      Every(SafeRead::Double(details, "every"_sym)),
      TimeRandomRange(SafeRead::Double(details, "time_random_range"_sym)),
      UseRealTime(SafeRead::Bool(details, "use_real_time"_sym)),
      Damage(details),
      VisualEffect(SafeRead::GetSymbol(details, "effect"_sym)),
      DodgeChance(details["dodge_chance"_sym]),
      Details(details),
      ActiveOnBossLevels(SafeRead::Bool(details, "boss_levels"_sym, true))
{
    // A list that is present but empty gives an empty set, which is not the same as no set at all.
    if (details.Has("for_area_tags"_sym))
        ForAreaTags = SafeRead::SymbolSet(details, "for_area_tags"_sym);
}

}
