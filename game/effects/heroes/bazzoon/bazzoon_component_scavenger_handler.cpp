/*
 * Shows components from boss sacks flying to the hero, and keeps the party's totals of found
 * components for the description. The two paths are separate: SackOpened only makes the goobers,
 * while the totals change through ComponentsGained, which checks that the news is meant for this
 * party. The limit in the text is one value for the whole program, set from outside through a
 * static method.
 */
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t componentGraphic = 8013;
constexpr float aboveFigure = 60;

// The server decides what is granted; this is only shown. It may come before the account exists.
std::int32_t maxComponents = 2000;

}

std::int32_t BazzoonComponentScavengerHandler::MaxTikkorComponents()
{
    return maxComponents;
}

// The value lives outside the handlers, so it can be set before any exists and holds for every
// party.
void BazzoonComponentScavengerHandler::SetTikkorComponentMax(std::int32_t to)
{
    maxComponents = to;
}

void BazzoonComponentScavengerHandler::AddEffect()
{
    using H = BazzoonComponentScavengerHandler;
    listen(controller->GetArea().OnBossSackOpened, Bind<&H::SackOpened>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(UserEvents().BazzoonComponentsGained, Bind<&H::ComponentsGained>(this));
    // ComponentsGained tests its news against these two numbers. If they weren't loaded from the
    // stats, a party with earlier finds would refuse its own.
    collected = StatHandlerInstanced().BazzoonTikkorComponentsCollected;
    collectedThisAdventure = StatHandlerInstanced().BazzoonTikkorComponentsCollectedThisAdventure;
}

void BazzoonComponentScavengerHandler::SackOpened(Goober& sack, const ChestLootList& loot)
{
    // Makes one goober for each loot entry that brings craft pieces; other loot is passed over.
    for (const Ref<ChestLootDetails>& details : loot)
        if (details->AddTikkorCraftPieceAmount > 0)
            controller->GetGooberManager().AddGenericGoober(componentGraphic, componentGraphic, {sack.X(), sack.Y()},
                Bind(this,
                    [this, from = Vector2{sack.X(), sack.Y()}] {
                        // The target is a function, so it can follow a hero who changes slots.
                        // Without a hero or a slot it is the place where the sack lay, copied
                        // beforehand so that the sack itself needn't be kept.
                        return hero && hero->Slot() ? hero->Slot()->GetHeroGlobalPosition() - Vector2{0, aboveFigure}
                                                    : from;
                    }),
                Bind(&UserData::Instance(), [] { ++UserData::Instance().TikkorHandler().TikkorComponentPieces; }));
}

// The account tells every party when one of them has found components. Only for that one do the sums fit.
void BazzoonComponentScavengerHandler::ComponentsGained(
    std::int32_t gained, std::int32_t total, std::int32_t thisAdventure)
{
    // Both sums must fit. A party with 40 in all and 5 in this adventure accepts a gain of 3 with
    // totals 43 and 8; one with 10 and 2 gets 13 and 5 and refuses.
    if (gained + collected != total || gained + collectedThisAdventure != thisAdventure) {
        base::Log::Info(base::Concat("Another party has found ", gained, " components"));
        return;
    }
    // The field and the saved stat change together. If the field stayed behind, the next gain
    // would fail the test above.
    collected = StatHandlerInstanced().BazzoonTikkorComponentsCollected = total;
    collectedThisAdventure = StatHandlerInstanced().BazzoonTikkorComponentsCollectedThisAdventure = thisAdventure;
    // The account's stats get the total under two names, the second time together with the party
    // it belongs to.
    StatHandler().SetStatValue("BazzoonTikkorComponentsCollected"_sym, total);
    StatHandler().SetStatValue("bazzoon_tikkor_components_collected"_sym, total, gameInstance);
    effect->FireDescriptionUpdated();
}

void BazzoonComponentScavengerHandler::AdventureReset()
{
    // The total of all adventures stays. Without this step a party with 12 would expect 15 after a
    // gain of 3, and refuse the 3 that a new adventure reports.
    collectedThisAdventure = 0;
}

std::string BazzoonComponentScavengerHandler::GetDescription(Hero* of)
{
    // May be called for any hero; one without this handler gets an empty text.
    auto* const handler = GetHandler<BazzoonComponentScavengerHandler>(of);
    return handler ? handler->Describe() : std::string();
}

std::string BazzoonComponentScavengerHandler::Describe() const
{
    return base::Concat(Text("components_scavenged_this_adventure"_sym, "Components Scavenged This Adventure"), ": ",
        collectedThisAdventure, "\n", Text("components_scavenged"_sym, "Components Scavenged"), ": ", collected, "\n",
        Text("tikkor_component_max"_sym, "Tikkor Component Max"), ": ", maxComponents);
}

}
