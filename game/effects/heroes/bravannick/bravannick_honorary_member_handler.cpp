/*
 * The hero joins the largest affiliations in the formation and gets stacks according to their
 * size. Each change of the formation runs Rejoin, which undoes the last membership, finds the
 * groups again and joins them. The affiliations, the tag effect and the stacks are set together
 * there and cleared together in Leave.
 */
#include "game/effects/heroes/bravannick/bravannick_honorary_member_handler.h"

#include "base/text.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void BravannickHonoraryMemberHandler::AddEffect()
{
    using H = BravannickHonoraryMemberHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroBenched, Bind<&H::Rejoin>(this));
    listen(campaignEvents->HeroUnbenched, Bind<&H::Rejoin>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::Rejoin>(this));
    // The events only report later changes, so the present formation is handled here.
    Rejoin();
}

void BravannickHonoraryMemberHandler::RemoveEffect()
{
    if (hero)
        Leave();
}

BravannickHonoraryMemberHandler::Common BravannickHonoraryMemberHandler::FindCommon() const
{
    Common common;
    for (const auto& [group, members] : formation->GetAffiliationCounts()) {
        // A larger group throws out those found so far, and the next check then adds it. Counts of
        // 2, 3 and 3 leave the last two groups, with 3 members.
        if (members > common.Members)
            common = {{}, members};
        if (members == common.Members)
            common.Groups.push_back(group);
    }
    return common;
}

void BravannickHonoraryMemberHandler::Rejoin()
{
    // Comes before the count, or the hero's own borrowed memberships would be counted and hold him
    // in groups that are no longer the largest.
    Leave();
    const Common common = FindCommon();
    if (common.Groups.empty())
        return;
    std::string text = "add_hero_tags,0";
    for (AffiliationDef* const group : common.Groups) {
        // Groups he belongs to by himself are not added again, but their tags still go into the
        // text below.
        if (std::ranges::find(hero->Affiliations(), group) == hero->Affiliations().end())
            hero->AddAffiliation(*this, *group);
        text += base::Concat(",", group->Tag);
    }
    tags = Begin(EffectDef::GetEffectDefFromString(text), *hero, {.Owner = hero, .Source = hero});
    // Two groups of 3 give 2 * 3 + 1 = 7 stacks.
    SetStacks(common.Groups.size() * static_cast<std::size_t>(common.Members) + 1);
    // Done last, when the new affiliations and tags are in place.
    Hero::RetargetAllFormationEffects(*controller);
}

void BravannickHonoraryMemberHandler::Leave()
{
    End(tags);
    // Takes away only what was added with this handler as source; his own affiliations remain.
    hero->ClearAffiliationsFromSource(*this);
    SetStacks(0);
}

void BravannickHonoraryMemberHandler::SetStacks(std::size_t count) const
{
    if (EffectStacks* const justice = effect->BaseEffectKey().Stacks())
        justice->SetStackCount(static_cast<double>(count));
}

std::string BravannickHonoraryMemberHandler::GetDescription(Hero* hero)
{
    std::string text;
    if (const auto* const handler = GetHandler<BravannickHonoraryMemberHandler>(hero)) {
        const Common common = handler->FindCommon();
        for (const AffiliationDef* const group : common.Groups)
            text += base::Concat(group->Name, ": ", common.Members, "\n");
    }
    return text;
}

}
