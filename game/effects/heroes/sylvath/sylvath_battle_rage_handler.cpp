/*
 * Collects stacks for protected deaths and, when there are enough, starts a timed rage with an
 * effect on the hero and a red flash on her character. StacksUpdated decides when it begins, and
 * the countdown of the base class ends it through CalmDown. The raging flag keeps a second rage
 * from starting meanwhile, and the flash may outlast the rage while it fades.
 */
#include "game/effects/heroes/sylvath/sylvath_battle_rage_handler.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/flash_effect.h"

namespace game
{

void SylvathBattleRageHandler::AddEffect()
{
    using H = SylvathBattleRageHandler;
    if (!hero || !effectStacks)
        return;
    listen(campaignEvents->SylvathProtectedKilled, Bind<&H::ProtectedKilled>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    listen(effectStacks->OnStacksUpdated, Bind<&H::StacksUpdated>(this));
}

void SylvathBattleRageHandler::RemoveEffect()
{
    // CalmDown only starts to fade the gleam. StopGleam then takes it off at once, as this handler
    // won't be there to see the fade through.
    CalmDown();
    StopGleam();
    SylvathCountdown::RemoveEffect();
}

void SylvathBattleRageHandler::ProtectedKilled()
{
    // Deaths during a rage don't count towards the next one.
    if (!raging)
        effectStacks->AddStackCount(1);
}

void SylvathBattleRageHandler::StacksUpdated()
{
    // At least 1, since with 0 the emptied stacks would again be enough, and clearing them below
    // would lead back here without end.
    const std::int32_t needed = std::max(1, SafeRead::Int(Data(), "protected_killed_for_effect"_sym));
    // Without a slot the stacks are kept, and the rage can begin at a later stack update when she
    // has one.
    if (effectStacks->StackCount() < needed || !hero->Slot())
        return;
    // If the stacks fill up by some other way during a rage, they are cleared but nothing starts
    // anew.
    const bool wasRaging = std::exchange(raging, true); // before the stacks change again
    effectStacks->SetStackCount(0);
    if (!wasRaging)
        Rage();
}

void SylvathBattleRageHandler::Rage()
{
    rage = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "effect_id"_sym)), *hero);
    // The stacks are hidden while the seconds are shown, and CalmDown shows them again.
    parentEffectKeyHandler->GetEffectKeyParams().ShowStacks = false;
    Gleam();
    CountDown(SafeRead::Float(Data(), "time"_sym), Bind(this, [this] {
        // Fired only when the time runs out, not from CalmDown, so a rage cut short by the removal
        // of the effect doesn't count as ended for the listeners.
        campaignEvents->FireSylvathBattleRageEnded();
        CalmDown();
    }));
}

void SylvathBattleRageHandler::CalmDown()
{
    // Makes a second call do nothing, as when the effect is removed after the rage is over.
    if (!std::exchange(raging, false))
        return;
    End(rage);
    parentEffectKeyHandler->GetEffectKeyParams().ShowStacks = true;
    if (gleam)
        gleam->FadeOut(1, Bind<&SylvathBattleRageHandler::StopGleam>(this));
}

// --- Appearance

void SylvathBattleRageHandler::SlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved != hero || !raging)
        return;
    if (!gleam)
        Gleam(); // nobody saw the party when she began to rage
    else if (Character())
        Character()->HeroGraphic().AddLiveEffect(gleam);
    else if (gleam->Target())
        gleam->Target()->RemoveLiveEffect(gleam);
}

void SylvathBattleRageHandler::Gleam()
{
    // With no character to show it on, a gleam left from before is dropped too.
    if (!Character() || gameInstance->IsHeadless())
        return StopGleam();
    if (!gleam) { // else that of the last rage still fades
        gleam = New<FlashEffect>();
        gleam->SetColor({1, 0, 0, 1});
        gleam->MaxFadePercent = 0.2f;
    }
    Character()->HeroGraphic().AddLiveEffect(gleam);
    gleam->FadeIn(1);
}

void SylvathBattleRageHandler::StopGleam()
{
    // The field is emptied first, and the local reference keeps the flash alive until it is off
    // its target.
    const Ref<FlashEffect> ended = std::exchange(gleam, nullptr);
    if (ended && ended->Target())
        ended->Target()->RemoveLiveEffect(ended);
}

}
