/*
 * Counts attacks down and, when the count runs out, gives a stack to a random buff that still has
 * room and puts one more wasp in orbit around the hero. AddEffect builds the buffs and registers
 * the listeners, and from then on the attack events drive the stacks while the frame event moves
 * the wasps. Appearing dead selects the second amount of each buff and lifts the wasps higher. An
 * area change sets the stacks to zero and removes the wasps, but the buffs themselves last until
 * RemoveEffect. The vectors buffs and amounts run in parallel and must keep the same order and
 * length.
 */
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler_v2.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/movement/orbit_movement.h"

namespace game
{

// A drawable that circles a figure. It reads its sizes and speeds from the effect's data once,
// when it is built, and is then placed anew by each call of Follow.
class WizzikWaspirationHandlerV2::Wasp : public engine::Drawable
{
public:
    Wasp(std::int32_t graphic, const Json& data)
        : Drawable(graphic),
          scale(SafeRead::Float(data, "wasp_scale"_sym, 0.3f)),
          height(SafeRead::Float(data, "wasp_y_offset"_sym, -80)),
          spiritHeight(SafeRead::Float(data, "wasp_y_offset_when_spirit"_sym, -110))
    {
        SetMouseEnabled(false);
        SetScale(scale);
        orbit.Start({.Radius = SafeRead::Float(data, "wasp_radius"_sym, 60),
            .MinSpeed = SafeRead::Float(data, "min_wasp_speed"_sym, 3),
            .MaxSpeed = SafeRead::Float(data, "max_wasp_speed"_sym, 6),
            .FloatRadius = SafeRead::Float(data, "wasp_max_float_radius"_sym, 20),
            .FloatSpeed = SafeRead::Float(data, "wasp_float_speed"_sym, 10)});
    }

    void Follow(const FormationCharacter* around, bool isSpirit)
    {
        // Without a figure, or with a hidden one, the wasp hides too. In the first case it also
        // keeps its old place until a figure is back.
        SetVisible(around && around->Visible());
        if (!around)
            return;
        const float above = isSpirit ? spiritHeight : height;
        SetScaleX(orbit.Circle().y < 0 ? scale : -scale); // the wisp faces its direction
        SetXYUnrounded(around->Position() + orbit.Place() + Vector2{0, above});
        // The depth leaves out the lift, so the wasp is sorted by the ground below it and passes
        // behind and in front of the figure. With the figure at y 400, an orbit offset of 0 and a
        // lift of -80, Y is 320 and Z is 320 + 80 + 1 = 401.
        SetZ(Y() - above + 1);
    }

    void Leave()
    {
        orbit.Stop(); // a running movement would keep the wasp in memory
        RemoveFromParent();
    }

private:
    const float scale, height, spiritHeight;
    OrbitMovement orbit;
};

void WizzikWaspirationHandlerV2::AddEffect()
{
    using H = WizzikWaspirationHandlerV2;
    // The callbacks use hero without a check, so none may be registered when there is no hero.
    if (!hero)
        return;
    attacksLeft = SafeRead::Int(Data(), "stacks_until_effect"_sym, 10);
    amounts.clear();
    for (const Json* const buff : SafeRead::ListDictStrObj(Data(), "effects"_sym)) {
        // AddBuff adds nothing for an unknown effect, so the size tells whether an amount belongs
        // here. If the second of three definitions is missing, both vectors end with two entries
        // and still match by index.
        const std::size_t before = buffs.size();
        AddBuff(OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(buff, "effect_id"_sym)));
        if (buffs.size() > before)
            amounts.emplace_back(SafeRead::Quad(buff, "base_amount"_sym), SafeRead::Quad(buff, "buffed_amount"_sym));
    }
    UpdateAmounts();
    listen(campaignEvents->HeroAttackStarted, Bind<&H::HeroAttackStarted>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroAppearsDeadChanged, Bind<&H::AppearsDeadChanged>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::HeroSkinChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void WizzikWaspirationHandlerV2::RemoveEffect()
{
    WizzikWasps::RemoveEffect();
    ClearWasps();
}

// --- Buffs

void WizzikWaspirationHandlerV2::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    // In spirit form the attacks of adjacent heroes are counted, otherwise only his own.
    const bool isSpirit = hero->CheckHasEffect("wizzik_spirit_v2"_sym, true);
    if (isSpirit ? !IsBesideHim(attacker) : &attacker != hero)
        return;
    // With 10 in the data, nine attacks bring the count from 10 to 1. The tenth brings it to 0,
    // which sets it back to 10 and adds the stack.
    if (--attacksLeft <= 0) {
        attacksLeft = SafeRead::Int(Data(), "stacks_until_effect"_sym, 10);
        AddStack();
    }
    effect->FireDescriptionUpdated();
}

void WizzikWaspirationHandlerV2::AddStack()
{
    // Full buffs are left out before the draw, so a stack is never lost on one of them. When all
    // are full there is no stack, no wasp and no event, though the countdown has already begun
    // again.
    std::vector<WizzikWaspBuff*> open;
    for (const Ref<WizzikWaspBuff>& buff : buffs)
        if (!buff->IsFull())
            open.push_back(buff);
    if (open.empty())
        return;
    WizzikWaspBuff& chosen = **engine::Utils::GetRandom(open);
    chosen.SetStacks(chosen.Stacks() + 1);
    AddWasp();
    UserEvents().FireSimpleEvent(*gameInstance, "WizzikInvent"_sym);
}

void WizzikWaspirationHandlerV2::AreaChanged()
{
    // Only the stacks and wasps go here. The countdown to the next stack carries over into the new
    // area.
    for (const Ref<WizzikWaspBuff>& buff : buffs)
        buff->SetStacks(0);
    ClearWasps();
}

void WizzikWaspirationHandlerV2::AppearsDeadChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        UpdateAmounts();
}

void WizzikWaspirationHandlerV2::UpdateAmounts()
{
    // Depends on AddEffect having filled both vectors in step. It runs once at the start and again
    // when his appearance changes.
    for (std::size_t i = 0; i < buffs.size(); ++i)
        buffs[i]->SetAmount(hero->ShouldAppearDead() ? amounts[i].second : amounts[i].first);
}

std::string WizzikWaspirationHandlerV2::GetDescription(Hero* hero)
{
    const auto* const handler = GetHandler<WizzikWaspirationHandlerV2>(hero);
    return handler ? Text("stacks_until_next_effect"_sym, "Stacks until next effect: $numStacks",
                         {{"$numStacks", handler->attacksLeft}})
                   : "";
}

// --- Wasps

std::int32_t WizzikWaspirationHandlerV2::WaspGraphic() const
{
    return hero->SkinGraphic("wasp_graphic_override"_sym, SafeRead::Int(Data(), "wasp_default_graphic"_sym, 18378));
}

void WizzikWaspirationHandlerV2::AddWasp()
{
    // Headless games and those without a character layer still get the stack, just no wasp to show
    // it.
    if (gameInstance->IsHeadless() || !CharacterLayer())
        return;
    wasps.push_back(New<Wasp>(WaspGraphic(), Data()));
    CharacterLayer()->addChild(wasps.back());
    // Places the new wasp at once instead of leaving it at its initial position until the next
    // frame.
    Update();
}

void WizzikWaspirationHandlerV2::ClearWasps()
{
    // The member is emptied before the wasps leave, so Update and HeroSkinChanged can no longer
    // reach a wasp that is going.
    for (const Ref<Wasp>& wasp : std::exchange(wasps, {}))
        wasp->Leave();
}

void WizzikWaspirationHandlerV2::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    // Only the graphic is exchanged, so the wasps keep their place in the orbit.
    for (const Ref<Wasp>& wasp : wasps)
        wasp->LoadFromGraphicID(WaspGraphic());
}

void WizzikWaspirationHandlerV2::Update()
{
    for (const Ref<Wasp>& wasp : wasps)
        wasp->Follow(Character(), hero->ShouldAppearDead());
}

}
