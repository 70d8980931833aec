/*
 * Does two separate things for the hero: it keeps a saved count of the attacks on him, and it
 * changes his figure while he is attacked. For the figure, WatchSlot follows the attackers at his
 * present slot, AttackersChanged decides, and SetArmored waits for the end of his own attack. Then
 * AttackEnded starts a flash, and Change swaps the form in the middle of it. The pending steps
 * hang on timers and subscriptions, which death or revival clears.
 */
#include "game/effects/heroes/tarvu/tarvu_steelbones_handler.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/flash_effect.h"

namespace game
{

namespace
{

constexpr std::int32_t armoredGraphic = 7347, unnaturalHasteUpgrade = 3452;
constexpr float armorStays = 5, changeTime = 0.8f, flashTime = 0.2f * changeTime; // seconds

}

void TarvuSteelbonesHandler::AddEffect()
{
    using H = TarvuSteelbonesHandler;
    armored = false;
    if (!hero || !effectStacks)
        return;
    // Loaded before StacksChanged listens, so loading isn't taken for a change and saved again.
    effectStacks->SetStackCount(
        double(StacksDataBinderHandler::GetAccountStat(*gameInstance, "TarvuSteelbonesStacks"_sym)));
    listen(effectStacks->OnStacksUpdated, Bind<&H::StacksChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::HeroAttacked>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(hero->OnHeroAliveStatusChanged, Bind<&H::AliveChanged>(this));
    WatchSlot();
}

void TarvuSteelbonesHandler::RemoveEffect()
{
    // These two are held by this class and would otherwise still call it after the effect is gone.
    atSlot.Clear();
    untilAttackEnds.Clear();
    EndFlash();
}

// --- Stacks

std::int64_t TarvuSteelbonesHandler::SteelbonesStackCount() const
{
    return effectStacks ? effectStacks->StackCount() : 0;
}

void TarvuSteelbonesHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked)
{
    // Without a slot he isn't in the formation and gains nothing.
    if (&attacked != hero || !hero->Slot())
        return;
    effectStacks->AddStackCount(1);
    campaignEvents->FireTarvuSteelbonesChanged();
}

// With Unnatural Haste the stacks aren't lost here: that ability converts them.
void TarvuSteelbonesHandler::AdventureReset()
{
    if (!hero->IsUpgradePurchased(unnaturalHasteUpgrade))
        ResetStacks();
}

void TarvuSteelbonesHandler::ResetStacks()
{
    // Also called from outside, perhaps while there are no stacks; listeners are told in either
    // case.
    if (effectStacks)
        effectStacks->SetStackCount(0);
    campaignEvents->FireTarvuSteelbonesChanged();
}

void TarvuSteelbonesHandler::StacksChanged()
{
    if (!HasEffectStacks())
        return; // the stacks end with the ability, the saved count stays
    StacksDataBinderHandler::SetAccountStat(*gameInstance, "TarvuSteelbonesStacks"_sym, SteelbonesStackCount());
    StatHandlerInstanced().RaiseForAccount("TarvuDivinePatience"_sym, SteelbonesStackCount());
}

// --- Armor

void TarvuSteelbonesHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        WatchSlot();
}

void TarvuSteelbonesHandler::WatchSlot()
{
    // The old slot has to be let go first, or attackers there would still count for him.
    atSlot.Clear();
    if (!hero->Slot())
        return;
    atSlot(hero->Slot()->OnAttackingMonstersChanged, Bind<&TarvuSteelbonesHandler::AttackersChanged>(this));
    // Monsters may already be attacking the new slot, which no event would tell.
    AttackersChanged();
}

void TarvuSteelbonesHandler::AttackersChanged()
{
    if (hero->Alive() && hero->Slot() && hero->Slot()->NumAttackers() > 0) {
        // A new attacker within the 5 seconds keeps the armor on.
        armorTimer.Stop();
        SetArmored(true);
    } else if (armored && !armorTimer.Active()) {
        StartClock(armorTimer, armorStays, Bind(this, [this] { SetArmored(false); }));
    }
}

// Runs between areas, too. Otherwise a flash would stay on him until the next area begins.
void TarvuSteelbonesHandler::StartClock(engine::SimpleTimer& timer, float seconds, Callback<void()> then)
{
    StartTimer(timer, seconds, std::move(then));
    timer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(controller);
}

void TarvuSteelbonesHandler::AliveChanged()
{
    // Every step still under way is dropped, so that no late timer changes the figure afterwards.
    // The form is then left at once, without a flash.
    armorTimer.Stop();
    untilAttackEnds.Clear();
    changeTimer.Stop();
    EndFlash();
    armored = false;
    Change();
}

void TarvuSteelbonesHandler::SetArmored(bool to)
{
    // Nothing happens if the state stays the same, so each further attacker doesn't cause another
    // flash.
    if (std::exchange(armored, to) == to)
        return;
    // A change still waiting for the end of an attack is replaced by this one.
    untilAttackEnds.Clear();
    if (hero->Attacking())
        untilAttackEnds(hero->OnAttackEnded, Bind<&TarvuSteelbonesHandler::AttackEnded>(this));
    else
        AttackEnded();
}

void TarvuSteelbonesHandler::AttackEnded()
{
    // Meant for one attack only; otherwise the end of each later one would set off the change
    // again.
    untilAttackEnds.Clear();
    // The form changes after 0.4 seconds. By then the flash, which fades in within 0.16, is full;
    // it fades out by 0.56 and is removed at 0.8.
    StartClock(changeTimer, changeTime / 2, Bind<&TarvuSteelbonesHandler::Change>(this));
    Flash();
}

void TarvuSteelbonesHandler::Change()
{
    if (flash)
        flash->FadeOut(flashTime);
    // Reads the state when the timer fires, so after a quick change of mind the latest state
    // counts.
    if (armored)
        TakeForm("armored_graphic_id"_sym, armoredGraphic);
    else
        LeaveForm();
}

void TarvuSteelbonesHandler::Flash()
{
    EndFlash();
    // Without a figure to be seen there is no flash, but the change itself still takes place.
    if (!Character() || gameInstance->IsHeadless())
        return;
    flash = New<FlashEffect>();
    flash->SetColor({0.75f, 0.75f, 0.75f, 1});
    Character()->HeroGraphic().AddLiveEffect(flash);
    flash->FadeIn(flashTime);
    StartClock(flashTimer, changeTime, Bind<&TarvuSteelbonesHandler::EndFlash>(this));
}

void TarvuSteelbonesHandler::EndFlash()
{
    const Ref<FlashEffect> ended = std::exchange(flash, nullptr);
    // The figure may have gone in the meantime, and the flash then has no target to be removed
    // from.
    if (ended && ended->Target())
        ended->Target()->RemoveLiveEffect(ended);
}

}
