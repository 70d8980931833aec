/*
 * Chooses a guest hero for a party, stores his ID in the party's statistics and lets him play
 * through a force_allow_hero effect. InitSpecialGuestValdrunsForGameInstance must run before
 * AddEffect, which only reads the stored ID and does nothing without a guest. While the effect
 * lasts, its definition shows the guest's portrait, and RemoveEffect puts the usual graphic back.
 */
#include "game/effects/generic/ds1.h"

#include "base/random.h"
#include "engine/core/util/utils_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/force_allow_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t hostID = 99, overlayGraphic = 14265;

UserHeroHandler& Heroes()
{
    return UserData::Instance().HeroHandler();
}

bool NeedsInvitation(QuellaneGameInstance& party, const Hero& hero)
{
    return !party.HeroHandler().CanPurchaseHero(hero.Def().ID, true);
}

bool MayStay(QuellaneGameInstance& party, const Hero* guest)
{
    // A guest who is already force-allowed may stay whatever CanPurchaseHero says of him, so an
    // invitation in force doesn't cost him his place.
    return guest && guest->Owned
        && (party.HeroHandler().GetForceAllowHandler().HasForceAllowHero(guest->Def().ID)
            || NeedsInvitation(party, *guest));
}

// Chooses from a seat whose heroes are all shut out, else from one where some are, but never from the host's own.
Hero* ChooseGuest(QuellaneGameInstance& party)
{
    const Hero* const host = Heroes().GetHeroByID(hostID);
    if (!host)
        return nullptr;
    std::vector<std::vector<Hero*>> all, some; // of each seat, those who are shut out
    for (const std::int32_t seat : Heroes().SeatsWithHeroes()) {
        if (seat == host->Def().SeatID)
            continue;
        const std::vector<Hero*>& owned = Heroes().GetHeroesOwnedBySeatID(seat);
        std::vector<Hero*> shutOut;
        std::ranges::copy_if(
            owned, std::back_inserter(shutOut), [&](const Hero* hero) { return NeedsInvitation(party, *hero); });
        // A seat with three owned heroes goes to the first list if all three are shut out, and to
        // the second if only one or two are.
        if (!shutOut.empty())
            (shutOut.size() == owned.size() ? all : some).push_back(shutOut);
    }
    // The seed belongs to the party, so the same candidates lead to the same guest each time. The
    // seat is drawn before the hero, and both draws use the same sequence.
    base::SeededRandom lots(party.StatHandler().StaticRandomSeed);
    const auto seat = engine::Utils::GetRandom(all.empty() ? some : all, lots);
    return seat ? engine::Utils::GetRandomElement(*seat, lots) : nullptr;
}

}

Hero* DS1::GetSpecialGuestHeroByGameInstance(QuellaneGameInstance& party)
{
    const std::int32_t id = party.StatHandler().DSpec1HeroId;
    return id > 0 ? Heroes().GetHeroByID(id) : nullptr;
}

void DS1::InitSpecialGuestValdrunsForGameInstance(QuellaneGameInstance& party)
{
    // A guest who still qualifies is kept, so the choice doesn't change under the player.
    // Otherwise the new ID replaces the old one, or 0 does, which the getter reads as no guest.
    if (MayStay(party, GetSpecialGuestHeroByGameInstance(party)))
        return;
    const Hero* const guest = ChooseGuest(party);
    party.StatHandler().DSpec1HeroId = guest ? guest->Def().ID : 0;
}

void DS1::AddEffect()
{
    Hero* const guest = GetSpecialGuestHeroByGameInstance(*gameInstance);
    if (!guest || !hero)
        return;
    Json data;
    data.Set("hero_ids"_sym, Json::List{guest->Def().ID});
    Begin(EffectDef::GetEffectDefFromString("force_allow_hero", data), *hero, {.Owner = hero, .Source = hero});
    // The definition itself may be changed: nobody else has this ability, and its hero plays in one party.
    usualIcon = std::exchange(effect->Def().GraphicId, guest->Def().PortraitGraphic);
    ShowOverlay(*guest, overlayGraphic, {}, OverlayShowFlags::Portrait);
}

void DS1::RemoveEffect()
{
    // The icon is empty if AddEffect found no guest. Emptying it here keeps a second removal from
    // writing an outdated graphic.
    if (usualIcon)
        effect->Def().GraphicId = *std::exchange(usualIcon, {});
}

}
