/*
 * Lets listed heroes play where the party's adventure would shut them out. The first handler
 * registers its IDs with the party's ForceAllowHandler, puts the heroes back in their remembered
 * slots and then keeps that memory up to date. The second selects owned heroes by a tag expression
 * and starts a force_allow_hero effect with their IDs. Both can be limited to certain campaigns
 * and patrons, and both report how many heroes they newly admit.
 */
#include "game/effects/generic/force_allow_valdrun_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/force_allow_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

using engine::Utils::Contains;

namespace
{

std::int32_t CampaignOf(QuellaneGameInstance& party)
{
    // Having no adventure counts as campaign 0, just as having no patron counts as patron 0 below.
    // Conditions can therefore ask for either.
    const AdventureDef* const adventure = party.ObjectiveHandler().CurrentAdventure();
    return adventure ? adventure->CampaignID : 0;
}

std::int32_t PatronOf(QuellaneGameInstance& party)
{
    const PatronDef* const patron = party.PatronHandler().ActivePatron();
    return patron ? patron->ID : 0;
}

bool IsOwned(std::int32_t heroID)
{
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(heroID);
    return hero && hero->Owned;
}

std::int32_t CountNewcomers(QuellaneGameInstance& party, const std::vector<std::int32_t>& ids, const Hero* except)
{
    // Of the IDs 4, 7 and 9, if 4 isn't owned and 7 can be had without help, only 9 counts and the
    // result is 1.
    return static_cast<std::int32_t>(std::ranges::count_if(ids, [&](std::int32_t id) {
        return (!except || except->Def().ID != id) && IsOwned(id) && !party.HeroHandler().CanPurchaseHero(id, false);
    }));
}

}

void ForceAllowValdrunHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    heroIDs = SafeRead::ListInt(Data(), "hero_ids"_sym);
    // A hero can't allow himself to play, except by a permanent effect.
    if (const Hero* const source = IsPermanentEffect() ? nullptr : OstvarsObjects::GetThisAs<Hero>(EffectSource()))
        std::erase(heroIDs, source->Def().ID);
}

bool ForceAllowValdrunHandler::HoldsHere() const
{
    // The condition is put in lower case to match the names written into the context below. An
    // empty one holds everywhere.
    const std::string condition = base::ToLower(SafeRead::GetString(Data(), "if"_sym));
    if (condition.empty())
        return true;
    engine::MiniContext context;
    context.Write("campaign_id"_sym, CampaignOf(*gameInstance));
    context.Write("patron_id"_sym, PatronOf(*gameInstance));
    return engine::MiniEval::Eval<bool>(condition, context);
}

void ForceAllowValdrunHandler::AddEffect()
{
    // The answer is kept for RemoveEffect, because the campaign or patron may be another by then
    // and a new test could leave heroes registered.
    allows = HoldsHere();
    if (!allows)
        return;
    // The heroes must be allowed before they are placed.
    for (const std::int32_t id : heroIDs)
        gameInstance->HeroHandler().GetForceAllowHandler().AddForceAllowHero(*this, id);
    // This is a copy, because placing a hero can make another handler of this kind rewrite the
    // stored list during the loop.
    const std::vector<std::int32_t> places = gameInstance->ObjectiveHandler().ForceAllowHeroFormation();
    for (std::size_t slot = 0; slot < places.size(); ++slot)
        if (Contains(heroIDs, places[slot]))
            PlaceAgain(places[slot], static_cast<std::int32_t>(slot));
    // Listening starts only after the heroes are back. Otherwise the first one placed would make
    // RememberPlaces erase the slots of those still to come.
    listen(campaignEvents->HeroBenched, Bind<&ForceAllowValdrunHandler::RememberPlaces>(this));
    listen(campaignEvents->HeroUnbenched, Bind<&ForceAllowValdrunHandler::RememberPlaces>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&ForceAllowValdrunHandler::RememberPlaces>(this));
}

void ForceAllowValdrunHandler::RemoveEffect()
{
    if (std::exchange(allows, false))
        for (const std::int32_t id : heroIDs)
            gameInstance->HeroHandler().GetForceAllowHandler().RemoveForceAllowHero(*this, id);
}

void ForceAllowValdrunHandler::PlaceAgain(std::int32_t heroID, std::int32_t slot)
{
    Hero* const placed = UserData::Instance().HeroHandler().GetHeroByID(heroID);
    const auto& slots = formation->Slots();
    // The formation may have changed since the slot was remembered. The hero stays out if he
    // already stands somewhere, has no level, isn't the one chosen for his seat, or if the slot is
    // beyond the end or not open.
    if (placed && !placed->Slot() && placed->Level() > 0 && slot < static_cast<std::int32_t>(slots.size())
        && slots[static_cast<std::size_t>(slot)]->Open()
        && gameInstance->HeroHandler().GetHeroInSeat(placed->Def().SeatID) == placed)
        formation->PlaceInSlotByIndex(*placed, slot);
}

void ForceAllowValdrunHandler::RememberPlaces(ActiveCampaignData&, Hero& moved)
{
    std::vector<std::int32_t>& places = gameInstance->ObjectiveHandler().ForceAllowHeroFormation();
    const auto& slots = formation->Slots();
    // A list of another length belongs to a differently sized formation and is left as it is.
    if (!moved.Inited() || !Contains(heroIDs, moved.Def().ID) || places.size() != slots.size())
        return;
    // Only entries of this handler's heroes are cleared, so that other handlers can use the same
    // list. If hero 7 is ours and moves from slot 1 to slot 0, the list -1, 7, 3 becomes 7, -1, 3,
    // and the 3 is kept.
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const Hero* const standing = slots[i]->GetHero();
        if (standing && Contains(heroIDs, standing->Def().ID))
            places[i] = standing->Def().ID;
        else if (Contains(heroIDs, places[i]))
            places[i] = -1;
    }
}

std::int32_t ForceAllowValdrunHandler::GetTargetCount(bool excludeOwner) const
{
    return HoldsHere() ? CountNewcomers(*gameInstance, heroIDs, excludeOwner ? hero : nullptr) : 0;
}

// --- By tag

void ForceAllowValdrunByTagHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    const std::string tag = SafeRead::GetString(Data(), "tag"_sym);
    heroIDs.clear();
    // The selection is made once here, so a hero acquired later is missing until the next Init.
    for (const Ref<HeroDef>& def : OstvarsGameDataSet::Instance().HeroDefines())
        if (IsOwned(def->ID) && def->ParseTagExpression(tag))
            heroIDs.push_back(def->ID);
}

bool ForceAllowValdrunByTagHandler::HoldsHere() const
{
    const auto allows = [this](Symbol list, std::int32_t id) {
        // A list that is absent sets no limit. One that is present needs a real ID, so a party
        // without a patron fails any patron list.
        return !Data().Has(list) || (id > 0 && SafeRead::Lists(Data(), list, id));
    };
    return allows("valid_for_patron_ids"_sym, PatronOf(*gameInstance))
        && allows("valid_for_campaign_ids"_sym, CampaignOf(*gameInstance));
}

void ForceAllowValdrunByTagHandler::AddEffect()
{
    // With nobody to allow or in the wrong place, no effect is made and allowance stays empty,
    // which RemoveEffect accepts.
    if (heroIDs.empty() || !HoldsHere())
        return;
    Json data;
    data.Set("hero_ids"_sym, Json::List(heroIDs.begin(), heroIDs.end()));
    allowance = New<Effect>(controller, hero, EffectDef::GetEffectDefFromString("force_allow_hero", data), hero);
    allowance->SetOwner(hero);
    allowance->CheckRequirementsAndApply();
}

void ForceAllowValdrunByTagHandler::RemoveEffect()
{
    // Emptying allowance first means that a second removal finds nothing to end.
    if (const Ref<Effect> ended = std::exchange(allowance, nullptr))
        ended->UnApplyDestroy();
}

std::int32_t ForceAllowValdrunByTagHandler::GetTargetCount(bool excludeOwner) const
{
    // The count follows the current campaign and patron, whether or not the effect has been added.
    return HoldsHere() ? CountNewcomers(*gameInstance, heroIDs, excludeOwner ? hero : nullptr) : 0;
}

}
