/*
 * Decides which heroes a party may use. AddAllowInfo turns a rule into entries of AllowedHeroes or
 * BlockedHeroes and adds the active changes that its keys ask for; the queries only read those
 * lists. IsHeroAvailable has the same sense in both lists: true means that the entry lets the hero
 * play, so a blocking entry blocks when it gives false. The queries keep no results, so a rule
 * added later counts from the next call on.
 */
#include "game/rules/game_rules.h"

#include "engine/core/util/utils_collections.h"
#include "game/battle/heroes/hero.h"
#include "game/rules/active/allowed_heroes_updates.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

std::vector<Ref<AllowedHeroesInfo>> GameRules::GetAllowInfo(const Json& rule, AllowedHeroesFlag flag)
{
    return ReadAllowedHeroes(rule, flag);
}

void GameRules::AddAllowInfo(const Json& rule, AllowedHeroesFlag flag)
{
    // Each flag other than Allow leads to the blocked list.
    std::vector<Ref<AllowedHeroesInfo>>& all = flag == AllowedHeroesFlag::Allow ? AllowedHeroes : BlockedHeroes;
    for (Ref<AllowedHeroesInfo>& info : ReadAllowedHeroes(rule, flag))
        all.push_back(std::move(info));
    // These tests look at the keys of the rule, not at the entries read from it, and don't exclude
    // each other: a rule with both by_tags and by_expr hands over two TagUpdate objects.
    if (rule.Has("by_i_levels"_sym))
        AddActiveGameChange(New<ILevelRestriction>());
    if (rule.Has("by_tag_limit"_sym))
        AddActiveGameChange(New<PortraitUpdate>());
    for (const Symbol usesTags : {"by_tags"_sym, "by_expr"_sym})
        if (rule.Has(usesTags))
            AddActiveGameChange(New<TagUpdate>());
}

bool GameRules::HasAllowedOrBlockedHeroes() const
{
    return !AllowedHeroes.empty() || !BlockedHeroes.empty();
}

bool GameRules::CanFieldBlockedOstvars() const
{
    // Without a rule that blocks heroes by area the answer is false.
    return HeroesBlockedByArea && HeroesBlockedByArea->CanFieldBlockedOstvars;
}

bool GameRules::CanSwapDisallowedOstvars() const
{
    const auto allows = [](const Ref<AllowedHeroesInfo>& info) { return info->CanSwapBlocked; };
    // A single entry without CanSwapBlocked forbids the swap for the whole party. With both lists
    // empty the answer is true, as all_of holds for an empty list.
    return std::ranges::all_of(AllowedHeroes, allows) && std::ranges::all_of(BlockedHeroes, allows);
}

bool GameRules::ContainsBlockingRule(Symbol ruleName) const
{
    const auto named = [ruleName](const Ref<AllowedHeroesInfo>& info) { return info->AllowType == ruleName; };
    return std::ranges::any_of(AllowedHeroes, named) || std::ranges::any_of(BlockedHeroes, named);
}

bool GameRules::IsHeroBlockedByStatRestrictionRules(const Hero* hero) const
{
    // Entries of other types are passed over here, even if they would keep the hero out.
    static const Set<Symbol> statRules{
        "by_stat"_sym, "by_stat_total"_sym, "by_edge_stat"_sym, "by_expr"_sym, "by_parity"_sym};
    const auto blocks = [hero](const Ref<AllowedHeroesInfo>& info) {
        return statRules.Contains(info->AllowType) && !info->IsHeroAvailable(*hero);
    };
    // No hero counts as not blocked. Here one failing entry is enough, also among the allowing
    // ones, whereas GetHeroesUnblockedByOtherRules is content when one allowing entry accepts the
    // hero.
    return hero && (std::ranges::any_of(AllowedHeroes, blocks) || std::ranges::any_of(BlockedHeroes, blocks));
}

std::vector<Hero*> GameRules::GetHeroesUnblockedByOtherRules(std::span<const Symbol> ruleNames) const
{
    const auto others = [ruleNames](const std::vector<Ref<AllowedHeroesInfo>>& all) {
        std::vector<AllowedHeroesInfo*> chosen;
        // An entry with SlotTargets is left out whatever its type, so it neither admits nor blocks
        // a hero in this query.
        for (const Ref<AllowedHeroesInfo>& info : all)
            if (!info->SlotTargets && !engine::Utils::Contains(ruleNames, info->AllowType))
                chosen.push_back(info);
        return chosen;
    };
    const std::vector<AllowedHeroesInfo*> allowing = others(AllowedHeroes), blocking = others(BlockedHeroes);
    std::vector<Hero*> heroes;
    for (Hero* hero : UserData::Instance().HeroHandler().Heroes()) {
        const auto available = [hero](const AllowedHeroesInfo* info) { return info->IsHeroAvailable(*hero); };
        // The test for empty is needed because any_of gives false for an empty list, which would
        // turn everybody away once no allowing entry is left. Example: with two allowing entries
        // and one blocking, an owned hero accepted by just the second gets in if the blocking one
        // accepts him too.
        if (hero->Owned && (allowing.empty() || std::ranges::any_of(allowing, available))
            && std::ranges::all_of(blocking, available))
            heroes.push_back(hero);
    }
    return heroes;
}

}
