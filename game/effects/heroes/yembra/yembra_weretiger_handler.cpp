/*
 * Switches the hero between human and tiger. As a human she collects attacks in AttackFinished
 * until AttacksNeeded is reached; as a tiger a timer runs, and TimeIsUp allows the way back. Both
 * ways go through Transform, which pauses her attacks and plays an animation where one can be
 * shown, then through BecomeTiger or BecomeHuman, and end in HasTransformed, which resumes the
 * attacks and tells the others. While transforming is set, no attack counts and no second change
 * begins. The bar and the description are derived from the same counters and timer.
 */
#include "game/effects/heroes/yembra/yembra_weretiger_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/yembra/yembra_form.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t barGraphic = 3629;
const Symbol& fewerAttacks = "reduce_yembra_weretiger_attacks"_sym;
const Symbol& moreTime = "buff_yembra_weretiger_time_reduce"_sym;

}

void YembraWeretigerHandler::AddEffect()
{
    using H = YembraWeretigerHandler;
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    attacks = 0;
    transforming = readyToTurnBack = false;
    listen(hero->OnAttackEnded, Bind<&H::AttackFinished>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::HeroSkinChanged>(this));
    // These two keys change the number of attacks and the time, so bar and description must follow
    // when they do.
    for (const Symbol key : {fewerAttacks, moreTime})
        listen(hero->EffectKeys(), key, Bind<&H::ValuesChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    timeAsTiger.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
    OverlayDef look;
    look.OffsetY = -190;
    look.FramePercent = 0;
    bar = &ShowOverlay(*hero, barGraphic, look);
}

void YembraWeretigerHandler::RemoveEffect()
{
    // Stops a change that is still playing, so that its callback can't alter the form after the
    // effect has gone.
    plays.Cancel();
    // The flag is cleared first because HasTransformed shows and reports whatever form it finds
    // there.
    if (std::exchange(tiger, false))
        HasTransformed();
}

// Her own keys count also while she is dead or benched.
Quad YembraWeretigerHandler::ValueOf(Symbol key, Quad base, EffectKeyCombineMode mode) const
{
    return hero->EffectKeys().GetEffectKeyValue(
        key, "amount"_sym, base, mode, {.Controller = controller, .AlwaysAllowFrom = hero});
}

std::int32_t YembraWeretigerHandler::AttacksNeeded() const
{
    const Quad needed = ValueOf(fewerAttacks, SafeRead::Int(Data(), "attacks"_sym), EffectKeyCombineMode::Additive);
    // Fractions round up: 4.2 needed attacks become 5.
    return static_cast<std::int32_t>(std::ceil(static_cast<double>(needed)));
}

void YembraWeretigerHandler::ValuesChanged()
{
    UpdateBar();
    effect->FireDescriptionUpdated();
}

void YembraWeretigerHandler::Update()
{
    if (tiger)
        UpdateBar();
}

void YembraWeretigerHandler::UpdateBar()
{
    if (!bar)
        return;
    // The bar fills as a human and drains as a tiger. Three of five attacks show 0.6, and 2 of 10
    // seconds left show 0.2. The part is capped at 1, since the number needed can drop below what
    // she already has, and a whole of 0 shows an empty bar instead of dividing by it.
    const float whole = tiger ? timeAsTiger.Duration() : static_cast<float>(AttacksNeeded());
    const float part = tiger ? timeAsTiger.TimeLeft() : static_cast<float>(attacks);
    const double shown = whole > 0 ? std::min(1.f, part / whole) : 0;
    // Update comes here on each frame in tiger form, so the overlay is told only of real changes.
    if (bar->Properties.FramePercent == shown)
        return;
    bar->Properties.FramePercent = shown;
    hero->OverlayUpdated(*bar);
}

void YembraWeretigerHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        YembraForm::Of(*controller).Show(*hero);
}

// --- From one form to the other

void YembraWeretigerHandler::AttackFinished(HeroAttackInstance& attack)
{
    if (transforming)
        return;
    if (tiger) {
        // When her time ran out during an attack, the change waits for the end of a regular one.
        // Other attacks don't bring it about.
        if (readyToTurnBack && attack.IsRegularHeroAttack())
            Transform(false);
        return;
    }
    ++attacks;
    ValuesChanged();
    // The number needed is read anew for each attack. If a key lowers it in the meantime, the
    // change comes with the next attack, not at once.
    if (attacks >= AttacksNeeded())
        Transform(true);
}

void YembraWeretigerHandler::TimeIsUp()
{
    readyToTurnBack = true;
    // If she is attacking, only the flag is set and AttackFinished begins the change.
    if (!hero->Attacking() && !transforming)
        Transform(false);
}

void YembraWeretigerHandler::Transform(bool toTiger)
{
    transforming = true;
    // The tiger's bonuses end as the way back begins, not when the animation is over.
    if (!toTiger) {
        End(strength);
        End(greed);
    }
    // Stays in force until HasTransformed, which both ways reach.
    PauseAttacks(AttacksPausedFlags::All);
    const auto done = Bind(this, [this, toTiger] {
        if (toTiger)
            BecomeTiger();
        else
            BecomeHuman();
    });
    FormationCharacter* const figure = Character();
    // Without a figure, on the bench, or when the mask hides the change to a tiger, the form
    // switches at once. The state must not depend on an animation that can't be shown.
    if (figure && !hero->Benched() && !(toTiger && YembraForm::Of(*controller).IsMasked()))
        plays.PlayNew(
            figure->HeroGraphic(), figure->AniFrames().AttackC(), done, engine::Drawable::PlayMode::Forwards, 1);
    else if (toTiger)
        BecomeTiger();
    else
        BecomeHuman();
}

void YembraWeretigerHandler::BecomeTiger()
{
    // The next count as a human starts from 0.
    attacks = 0;
    tiger = true;
    // The length is fixed here. A later change of the key updates the bar and text but not the
    // running timer.
    const Quad seconds = ValueOf(moreTime, SafeRead::Float(Data(), "time"_sym), EffectKeyCombineMode::Multiplicative);
    StartTimer(timeAsTiger, static_cast<float>(seconds), Bind<&YembraWeretigerHandler::TimeIsUp>(this));
    strength = Begin(EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,0"), *hero,
        {.Amount = effectKey->GetDefaultComputedAmount()});
    greed = Begin(EffectDef::GetEffectDefFromString("debuff_upgrade,50,1233"), *hero);
    HasTransformed();
}

void YembraWeretigerHandler::BecomeHuman()
{
    tiger = readyToTurnBack = false;
    HasTransformed();
}

void YembraWeretigerHandler::HasTransformed()
{
    // Shared end of both changes and of RemoveEffect. The callers set tiger beforehand, as the
    // graphic and the event are taken from it.
    transforming = false;
    YembraForm::Of(*controller).SetTiger(*hero, tiger);
    ResumeAttacks();
    campaignEvents->FireYembraWeretiger(tiger);
    campaignEvents->FireThingsTransformed(1);
    ValuesChanged();
}

std::string YembraWeretigerHandler::GetDescription() const
{
    const std::string state = base::Concat(Text("current_state"_sym, "Current State"), ": ",
        tiger ? Text("weretiger"_sym, "Weretiger") : Text("human"_sym, "Human"), ", ");
    if (tiger)
        return base::Concat(state, Text("TOPNOTIFICATION_TIME_LEFT_TEXT"_sym, "Time left"), ": ",
            engine::Utils::FormatTime2(static_cast<std::int32_t>(std::ceil(timeAsTiger.TimeLeft())),
                engine::Utils::TimeResolution::Seconds, false, 2));
    const std::int32_t left = AttacksNeeded() - attacks;
    return base::Concat(state, Text("transforming_in"_sym, "Transforming in"), ": ", left, " ",
        left == 1 ? Text("attack"_sym, "Attack") : Text("attacks"_sym, "Attacks"));
}

}
