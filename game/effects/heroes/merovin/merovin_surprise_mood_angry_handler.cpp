/*
 * Keeps one flag, whether the hero is angry, and lets the inherited debuffs on attacks through
 * only while it is set. Events about heroes who die, revive or move to or from the bench lead to a
 * fresh look at all slots. SetAngry raises the shared event on a change, and its listeners can
 * then ask MoodTint for the colour that fits.
 */
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/game_text.h"

namespace game
{

namespace
{

Color ReadColor(const Json& data, Symbol name, std::string_view usual)
{
    // A missing entry gives the usual colour, one that can't be parsed gives white.
    return Color::Parse(SafeRead::GetString(data, name, usual)).value_or(Color::White);
}

}

void MerovinSurpriseMoodAngryHandler::AddEffect()
{
    using H = MerovinSurpriseMoodAngryHandler;
    GenericDebuffOnAttackActiveEffectKeyHandler::AddEffect();
    for (auto* const event : {&campaignEvents->HeroKilled, &campaignEvents->HeroRevived, &campaignEvents->HeroBenched,
             &campaignEvents->HeroUnbenched, &campaignEvents->HeroAppearsDeadChanged})
        listen(*event, Bind<&H::HeroesChanged>(this));
    // Someone may be dead already when the effect begins.
    HeroesChanged();
}

void MerovinSurpriseMoodAngryHandler::RemoveEffect()
{
    GenericDebuffOnAttackActiveEffectKeyHandler::RemoveEffect();
    // Tells the listeners that the anger is over, if there was any.
    SetAngry(false);
}

void MerovinSurpriseMoodAngryHandler::HeroesChanged()
{
    // Looks at all slots again instead of counting events: if one of two dead heroes revives, the
    // other still keeps him angry. Empty slots don't matter.
    SetAngry(std::ranges::any_of(formation->Slots(), [](const FormationSlot* slot) {
        const Hero* const in = slot->GetHero();
        return in && (!in->Alive() || in->ShouldAppearDead());
    }));
}

void MerovinSurpriseMoodAngryHandler::SetAngry(bool to)
{
    // The flag is stored before the event is raised, so a listener that calls MoodTint already
    // gets the new colour. Setting the same value again raises nothing.
    if (std::exchange(angry, to) != to)
        OnAngryStateChanged()(*activeCampaign);
}

void MerovinSurpriseMoodAngryHandler::CampaignEvents_PreAttemptingMonsterHit(ActiveCampaignData& campaign,
    Hero& attacker, Monster& monster, HeroAttackInstance& attack, Quad& damage, HitType hit)
{
    if (angry)
        GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_PreAttemptingMonsterHit(
            campaign, attacker, monster, attack, damage, hit);
}

void MerovinSurpriseMoodAngryHandler::CampaignEvents_HeroAttackEnded(
    ActiveCampaignData& campaign, Hero& attacker, HeroAttackInstance& attack)
{
    // The mood is asked again at the end of the attack: if the anger has passed since the hit, the
    // base class doesn't hear of the end.
    if (angry)
        GenericDebuffOnAttackActiveEffectKeyHandler::CampaignEvents_HeroAttackEnded(campaign, attacker, attack);
}

// --- Questions of other classes

std::string MerovinSurpriseMoodAngryHandler::GetDescription(Hero* of)
{
    const auto* const mood = GetHandler<MerovinSurpriseMoodAngryHandler>(of);
    if (!mood)
        return "";
    // The word stands in braces with its colour behind, as in "Active: {Yes}#00FF00".
    return base::Concat(Text("ACTIVE_TEXT"_sym, "Active"), ": {",
        mood->angry ? Text("YES_TEXT"_sym, "Yes") : Text("NO_TEXT"_sym, "No"), mood->angry ? "}#00FF00" : "}#FF0000");
}

Color MerovinSurpriseMoodAngryHandler::AttackTint() const
{
    return ReadColor(Data(), "attack_tint"_sym, "#FF0000");
}

Color MerovinSurpriseMoodAngryHandler::MoodTint(Hero& of, const Json& data)
{
    // The order decides: anger comes before any upgrade, then the first one bought counts. With
    // both 9608 and 9609 the anxious colour wins. A hero without this ability can still get a
    // colour from his upgrades.
    const auto* const mood = GetHandler<MerovinSurpriseMoodAngryHandler>(&of);
    if (mood && mood->angry)
        return ReadColor(data, "angry_mood_tint"_sym, "#FF0000");
    if (of.IsUpgradePurchased(SafeRead::Int(data, "mood_relaxed_upgrade_id"_sym, 9607)))
        return ReadColor(data, "relaxed_mood_tint"_sym, "#00FF00");
    if (of.IsUpgradePurchased(SafeRead::Int(data, "mood_anxious_upgrade_id"_sym, 9608)))
        return ReadColor(data, "anxious_mood_tint"_sym, "#FFCC00");
    if (of.IsUpgradePurchased(SafeRead::Int(data, "mood_determined_upgrade_id"_sym, 9609)))
        return ReadColor(data, "determined_mood_tint"_sym, "#E64DFF");
    return ReadColor(data, "default_tint"_sym, "#BEBEFF");
}

}
