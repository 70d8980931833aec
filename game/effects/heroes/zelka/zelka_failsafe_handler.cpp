/*
 * Gives the hero temporary health when she becomes overwhelmed, together with a stun and a picture
 * at her slot. wasUsed holds back a second barrier until AreaChanged clears it. The end of the
 * overwhelmed state, temporary health of 0 and the end of the effect all lead to LowerBarrier,
 * where isUp lets only the first of them through.
 */
#include "game/effects/heroes/zelka/zelka_failsafe_handler.h"

#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"

namespace game
{

void ZelkaFailsafeHandler::AddEffect()
{
    using H = ZelkaFailsafeHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroOverwhelmedChanged, Bind<&H::OverwhelmedChanged>(this));
    listen(hero->TempHPChanged, Bind<&H::TempHPChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
}

void ZelkaFailsafeHandler::RemoveEffect()
{
    LowerBarrier();
}

void ZelkaFailsafeHandler::OverwhelmedChanged(ActiveCampaignData&, Hero& changed, bool overwhelmed)
{
    if (&changed != hero)
        return;
    // The slot is tested before the exchange, so being overwhelmed without a slot does not use up
    // the barrier of this area. RaiseBarrier also relies on the slot being there.
    if (!overwhelmed)
        LowerBarrier();
    else if (hero->Slot() && !std::exchange(wasUsed, true))
        RaiseBarrier();
}

void ZelkaFailsafeHandler::TempHPChanged(Hero&, double now)
{
    if (now == 0)
        LowerBarrier();
}

void ZelkaFailsafeHandler::AreaChanged()
{
    // Only the right to a new barrier comes back. One that is still up stays.
    wasUsed = false;
}

double ZelkaFailsafeHandler::BarrierHealth() const
{
    // An amount of 1000 with a BrainBuff of 0.21 gives 1210.
    return static_cast<double>(effectKey->GetDefaultComputedAmount()) * (1 + BrainBuff());
}

void ZelkaFailsafeHandler::RaiseBarrier()
{
    isUp = true;
    // When the hero does not take the temporary health, given is 0 and LowerBarrier asks for
    // nothing back.
    given = hero->ActivateTemporaryHP(BarrierHealth(), EffectSource()) ? BarrierHealth() : 0;
    stun = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["stun_effect"_sym]), *hero, {.Source = hero});
    const Vector2 place = hero->Slot()->SlotBasePosition()
        + Vector2{SafeRead::Float(Data(), "graphic_offset_x"_sym), SafeRead::Float(Data(), "graphic_offset_y"_sym)};
    picture = New<engine::Drawable>(GetPropertyValue("barrier_graphic_id"_sym, 7698));
    picture->SetMouseEnabled(false);
    picture->SetPosition(place);
    picture->SetZ(place.y + SafeRead::Float(Data(), "graphic_offset_z"_sym));
    controller->GameScreen().CharacterLayer().addChild(picture);
    picture->gotoAndPlay(0);
}

void ZelkaFailsafeHandler::LowerBarrier()
{
    // isUp is cleared before the health is taken. Should RemoveTempHP bring TempHPChanged with 0,
    // that second call ends here.
    if (!std::exchange(isUp, false))
        return;
    hero->RemoveTempHP(given);
    End(stun);
    if (const Ref<engine::Drawable> shown = std::exchange(picture, nullptr))
        shown->RemoveFromParent();
}

std::string ZelkaFailsafeHandler::EffectDescription(bool shortForm) const
{
    if (shortForm)
        return {};
    return base::Concat(Describe("monster_brain_buff"_sym, "Monster Brain Buff", BrainBuff()),
        Text("barrier_health"_sym, "Barrier Health"), ": ", engine::Utils::FormatBigNumber(BarrierHealth()));
}

}
