#include "game/effects/heroes/quivan/quivan_in_the_grip_of_morvek_rex_handler.h"

#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

const Symbol& attackCount = "quivan_in_the_grip_of_morvek_rex_attack_count"_sym; // the party keeps it
constexpr std::int32_t changingForm = 7, turningBack = 8; // sequences of his figure

}

QuivanInTheGripOfMorvekRexHandler::QuivanInTheGripOfMorvekRexHandler()
{
    grip.OnSecondsChanged = Bind<&QuivanInTheGripOfMorvekRexHandler::SecondsChanged>(this);
}

void QuivanInTheGripOfMorvekRexHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    buffIndicies = SafeRead::ListInt(Data(), "morvek_effect_key_indexes"_sym);
}

void QuivanInTheGripOfMorvekRexHandler::AddEffect()
{
    using H = QuivanInTheGripOfMorvekRexHandler;
    if (!hero)
        return;
    OverlayDef look;
    look.OffsetY = -70;
    gauge = &ShowOverlay(*hero, 17715, look);
    ShowGauge();
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroMoved>(this));
}

void QuivanInTheGripOfMorvekRexHandler::RemoveEffect()
{
    RemoveMotes();
    if (std::exchange(inForm, false))
        hero->SetOverrideHeroName("");
}

// --- For texts

bool QuivanInTheGripOfMorvekRexHandler::IsActive(Hero* of)
{
    const auto* const handler = GetHandler<QuivanInTheGripOfMorvekRexHandler>(of);
    return handler && handler->grip.Active();
}

Quad QuivanInTheGripOfMorvekRexHandler::GetMorvekDuration(Hero* of)
{
    return IsActive(of) ? GetHandler<QuivanInTheGripOfMorvekRexHandler>(of)->grip.TimeSecondsLeft() : 0;
}

Quad QuivanInTheGripOfMorvekRexHandler::GetCurrentAttackCount(Hero* of)
{
    const auto* const handler = GetHandler<QuivanInTheGripOfMorvekRexHandler>(of);
    return handler ? handler->Attacks() : 0;
}

// --- The grip

std::int32_t QuivanInTheGripOfMorvekRexHandler::Attacks() const
{
    return static_cast<std::int32_t>(gameInstance->StatHandler().GetStatValue(attackCount));
}

void QuivanInTheGripOfMorvekRexHandler::SetAttacks(std::int32_t to)
{
    StatHandlerInstanced().SetStatValue(attackCount, to);
    ShowGauge();
}

void QuivanInTheGripOfMorvekRexHandler::AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    if (grip.Active() || !attack.IsBaseAttack())
        return;
    const std::int32_t attacks = Attacks() + 1;
    const bool enough = attacks >= SafeRead::Int(Data(), "attack_count"_sym);
    SetAttacks(enough ? 0 : attacks);
    if (enough)
        Seize();
}

void QuivanInTheGripOfMorvekRexHandler::Seize()
{
    const Symbol form = "morvek_graphic_id"_sym;
    constexpr std::int32_t usualForm = 17717;
    StartTimer(grip, static_cast<float>(effectKey->GetDefaultComputedAmount()),
        Bind<&QuivanInTheGripOfMorvekRexHandler::Release>(this));
    if (respite.Active())
        StatHandler().IncrementStatValue("quivan_my_sorrow_for_your_troubles"_sym, gameInstance);
    if (inForm) // still in the form of the last grip
        return TakeForm(form, usualForm);
    PlayAnimation(changingForm, Bind(this, [this] { return !inForm && grip.Active(); }), Bind(this, [this, form] {
        inForm = true;
        hero->SetOverrideHeroName(base::Concat("\"", hero->Def().Name(), "\""));
        TakeForm(form, usualForm);
        ApplyBuffEffectKeys();
        ShowGauge();
        if (!grip.Active()) // it was shorter than the change
            Release();
    }));
}

void QuivanInTheGripOfMorvekRexHandler::Release()
{
    constexpr float soon = 30;
    if (!inForm)
        return;
    StartTimer(respite, soon, {});
    LeaveForm();
    PlayAnimation(turningBack, Bind(this, [this] { return inForm && !grip.Active(); }),
        Bind<&QuivanInTheGripOfMorvekRexHandler::TurnBack>(this));
}

void QuivanInTheGripOfMorvekRexHandler::TurnBack()
{
    if (!grip.Active()) { // a new grip keeps him in his form
        inForm = false;
        hero->SetOverrideHeroName("");
        UnapplyBuffEffectKeys();
        ShowGauge();
    }
    if (Character())
        Character()->SetNormalGraphicState();
}

// --- Appearance

void QuivanInTheGripOfMorvekRexHandler::SecondsChanged()
{
    effect->FireDescriptionUpdated();
    ShowGauge();
    if (Character() && !gameInstance->IsHeadless())
        CircleHim();
}

void QuivanInTheGripOfMorvekRexHandler::ShowGauge()
{
    if (!gauge)
        return;
    const float whole = inForm ? grip.Duration() : static_cast<float>(SafeRead::Int(Data(), "attack_count"_sym));
    const float part = inForm ? grip.TimeLeft() : static_cast<float>(Attacks());
    gauge->Properties.FramePercent = whole > 0 ? part / whole : 0;
    hero->OverlayUpdated(*gauge);
}

void QuivanInTheGripOfMorvekRexHandler::CircleHim()
{
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    std::erase(motes, nullptr);
    for (std::int32_t i = 0; i < 5; ++i) {
        const auto mote = New<engine::DrawableAnimator>();
        const auto fly = [figure = Weak<FormationCharacter>(Character()), height = 10 + 110 * engine::LooksPart()](
                             engine::Drawable& node, float t) {
            if (!figure)
                return;
            const Vector2 ground = figure->Position() + Vector2{45 * std::sin(turn * t), -30 * std::cos(turn * t)};
            node.SetXYUnrounded(ground - Vector2{0, height});
            node.SetZ(ground.y);
        };
        mote->AppendActionWaitDelay(static_cast<float>(i) / 5);
        mote->AppendActionLoadGraphic(4142);
        mote->AppendActionSetRotation(-90);
        mote->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Repeating);
        mote->AppendActionSetParent(CharacterLayer());
        mote->AppendActionTween(Bind(mote, fly), 1);
        mote->StartAnimation(Bind<&OstvarsGameController::ShouldGameTimersRun>(controller));
        motes.push_back(mote);
    }
}

void QuivanInTheGripOfMorvekRexHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        RemoveMotes();
}

void QuivanInTheGripOfMorvekRexHandler::RemoveMotes()
{
    for (const Weak<engine::DrawableAnimator>& mote : std::exchange(motes, {}))
        if (mote) {
            mote->ForceFinish();
            mote->ForceRemoveFromParent();
        }
}

}
