/*
 * Plays a transformation, the inherited jump attack and the change back as one run. Start sets up
 * the plain attack and plays the transforming sequence, and only its end starts the jump.
 * Deactivate holds back the end of a finished run until the change back has played, and End then
 * hands over to the jump attack. Two flags carry the state between these callbacks: whether the
 * figure is transformed, and whether this run has given its stack.
 */
#include "game/visuals/characters/heroes/tobrand_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t transforming = 8, changingBack = 9; // sequences of the figure

}

void FormationCharacterAnimationTobrandUltimate::Start(const AttackRun& run)
{
    isTransformed = hasStack = false;
    FormationCharacterAnimationAttack::Start(run);
    // The run is captured as a copy, since the reference may be gone when the sequence ends. A run
    // cut off before that was never transformed, so it gives no stack and tells no event.
    ClearManagedCallbacksAndPlay(Graphic(), transforming, Bind(this, [this, run](bool) {
        isTransformed = true;
        FormationCharacterAnimationJumpAttack::Start(run);
        TellTransformed();
    }));
}

void FormationCharacterAnimationTobrandUltimate::Deactivate(bool finished)
{
    // The exchange marks the stack as given on the first call, so a stop during the change back
    // doesn't add another.
    if (isTransformed && !std::exchange(hasStack, true))
        AddStack();
    if (finished)
        PlayWithManagedCallback(Graphic(), changingBack, Bind(this, [this](bool) { End(true); }));
    else
        End(false);
}

void FormationCharacterAnimationTobrandUltimate::End(bool finished)
{
    FormationCharacterAnimationJumpAttack::Deactivate(finished);
    // Told only if the change before it was told, so the events come in pairs.
    if (std::exchange(isTransformed, false))
        TellTransformed();
}

void FormationCharacterAnimationTobrandUltimate::TellTransformed()
{
    character->GameController().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void FormationCharacterAnimationTobrandUltimate::AddStack()
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    FormationSlot* const slot = character->ParentSlot();
    const Hero* const hero = slot ? slot->GetHero() : nullptr;
    EffectStacks* const stacks = hero ? hero->GetUpgradeEffectStacks(SafeRead::Int(data, "target_upgrade_id"_sym, 7299),
                                            SafeRead::Int(data, "target_upgrade_key_index"_sym, 1))
                                      : nullptr;
    // Past this check the slot can't be null either, which the formation below relies on.
    if (!stacks)
        return;
    stacks->AddStackCount(1);
    const auto timer = New<engine::SimpleTimer>();
    timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController());
    // Each stack has its own timer. With 30 seconds, stacks won at 0 and 10 seconds of running
    // time go at 30 and 40. The count stops at 0 in case the stacks were already lowered
    // elsewhere.
    timer->Start(SafeRead::Float(data, "stack_timer"_sym, 30), Bind(stacks, [stacks] {
        if (stacks->Active())
            stacks->SetStackCount(static_cast<double>(std::max<std::int64_t>(0, stacks->StackCount() - 1)));
    }));

    constexpr std::size_t surrounded = 6;
    const Formation& formation = slot->ParentFormation();
    // The new stack is already counted, so an earlier one must still be there, and all six
    // adjacent places must give a target.
    if (stacks->StackCount() > 1 && formation.ProcessTargetsFromKey(nullptr, "adj"_sym, slot).size() == surrounded)
        character->GameController().GameInstance().StatHandler().CountForAccount("TobrandInTheMoodToBeQuiteRude"_sym);
}

}
