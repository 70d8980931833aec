/*
 * Draws three hero IDs once for a party, keeps them in its objective handler, and lets a key pick
 * one of them by "inner_circle_index". While the effect is active, that hero is the partner, whose
 * portrait the effect shows and who may receive a tag and the owner's affiliations. The hint text
 * and the seat look him up afresh, so they don't depend on AddEffect having run.
 */
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t drusemaraID = 104;
constexpr std::string_view prefix = "drusemara_inner_circle_";

Hero* FindMember(QuellaneGameInstance& party, std::int32_t index)
{
    // An index outside the stored circle gives null, which callers treat as no partner.
    const std::vector<std::int32_t>& circle = party.ObjectiveHandler().InnerCircleHeroIds();
    return index >= 0 && std::cmp_less(index, circle.size())
        ? UserData::Instance().HeroHandler().GetHeroByID(circle[static_cast<std::size_t>(index)])
        : nullptr;
}

}

// --- The circle

void DrusemaraInnerCircleHandler::InitInnerCircleValdrunsForGameInstance(QuellaneGameInstance& party)
{
    constexpr std::size_t size = 3;
    UserHeroHandler& heroes = UserData::Instance().HeroHandler();
    const Hero* const drusemara = heroes.GetHeroByID(drusemaraID);
    // A circle that is already stored is kept, so calling this again doesn't draw new heroes.
    if (party.ObjectiveHandler().HasInnerCircleHeroes() || !drusemara)
        return;
    std::vector<std::int32_t> candidates, circle;
    for (const std::int32_t seat : heroes.SeatsWithHeroes())
        if (seat != drusemara->Def().SeatID)
            for (const Hero* const hero : heroes.GetHeroesOwnedBySeatID(seat))
                if (!party.WasHeroInitiallyUnavailable(hero->Def().ID))
                    candidates.push_back(hero->Def().ID);
    // Erasing each drawn ID prevents repeats. When nothing is left to draw, Drusemara's own ID
    // fills the place, which also lets the loop end: candidates 7 and 9 give those two and 104.
    while (circle.size() < size) {
        circle.push_back(engine::Utils::GetRandom(candidates).value_or(drusemaraID));
        std::erase(candidates, circle.back());
    }
    party.ObjectiveHandler().SetInnerCircleHeroIds(circle);
}

Hero* DrusemaraInnerCircleHandler::GetInnerCircleHeroByGameInstanceAndKey(QuellaneGameInstance& party, Symbol key)
{
    if (!key.Text().starts_with(prefix))
        return nullptr;
    const auto index = base::ParseInteger(key.Text().substr(prefix.size()));
    // Clamping before the cast keeps large numbers from wrapping into a valid index: 4294967296
    // would become 0, but turns into 100, which lies beyond a circle of three.
    return index ? FindMember(party, static_cast<std::int32_t>(std::clamp<std::int64_t>(*index, -1, 100))) : nullptr;
}

std::int32_t DrusemaraInnerCircleHandler::GetInnerCircleHeroId(const Hero& of)
{
    const auto* const handler = GetHandler<DrusemaraInnerCircleHandler>(const_cast<Hero*>(&of));
    // The partner is set only between AddEffect and RemoveEffect; outside that time the answer is
    // -1.
    return handler && handler->partner ? handler->partner->Def().ID : -1;
}

// --- One of them

std::string DrusemaraInnerCircleHandler::GetCustomSpecHintString() const
{
    const Hero* const chosen = FindPartner();
    return chosen ? chosen->Def().Name() : "NO_HERO";
}

std::int32_t DrusemaraInnerCircleHandler::GetTargetCount(bool) const
{
    const Hero* const chosen = FindPartner();
    return chosen ? chosen->Def().SeatID : -1;
}

Hero* DrusemaraInnerCircleHandler::FindPartner() const
{
    return FindMember(*gameInstance, SafeRead::Int(Data(), "inner_circle_index"_sym));
}

void DrusemaraInnerCircleHandler::AddEffect()
{
    partner = FindPartner();
    if (!hero || !partner)
        return;
    effect->Def().GraphicId = partner->Def().PortraitGraphic;
    ShowOverlay(*partner, 15568, {}, OverlayShowFlags::Portrait);
    if (!partner->ParseTagExpression(SafeRead::GetString(Data(), "tag"_sym), false, false))
        Tag();
}

void DrusemaraInnerCircleHandler::Tag()
{
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(base::Concat("add_hero_tags,0,", SafeRead::GetString(Data(), "tag"_sym)));
    tag = Begin(def, *partner, {.Owner = hero, .Source = hero});
    // The loop runs over a copy because the partner may be the hero herself, when the draw fell
    // back on her ID. Adding to the list being walked could invalidate the loop.
    for (AffiliationDef* const affiliation : std::vector(hero->Affiliations()))
        partner->AddAffiliation(*this, *affiliation);
}

void DrusemaraInnerCircleHandler::RemoveEffect()
{
    effect->Def().GraphicId = 0;
    // Affiliations were added along with the tag effect, so a held tag tells that there are some
    // to clear. This must come before the partner is forgotten.
    if (std::exchange(tag, nullptr))
        partner->ClearAffiliationsFromSource(*this);
    partner = nullptr;
}

}
