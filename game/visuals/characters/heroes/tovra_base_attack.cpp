#include "game/visuals/characters/heroes/tovra_base_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

void FormationCharacterAnimationTovraBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const Json& data = attackDef->AnimationInfo()->AllData;
    Graphic().SetFrameEvent(SafeRead::Int(data, "seq_attack"_sym, 3), SafeRead::Int(data, "dmg_frame_attack"_sym, 10),
        WhileRunning([this] { Strike(); }));
    const Ref<TargetInfo> first = engine::Utils::GetRandomElement(targets);
    StrikeThere(first ? first->Target.Get() : nullptr, WhileRunning([this] { StrikeAnother(); }));
}

void FormationCharacterAnimationTovraBaseAttack::StrikeAnother()
{
    const Callback<void()> goHome
        = WhileRunning([this] { Dash(character->DefaultPosition, WhileRunning([this] { Complete(); })); });
    if (Monster* const other = character->GameController().GetArea().GetRandomActiveMonster())
        StrikeThere(&other->TargetReference(), goHome);
    else
        goHome();
}

void FormationCharacterAnimationTovraBaseAttack::StrikeThere(MonsterTarget* target, Callback<void()> then)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    struck = target;
    Dash(target ? target->Position() + SafeRead::Vector2(data, "target_offset"_sym) : character->DefaultPosition,
        Bind(this, [this, then = std::move(then), sequence = SafeRead::Int(data, "seq_attack"_sym, 3)] {
            PlayWithManagedCallback(Graphic(), sequence, Bind(this, [then](bool) { then(); }));
        }));
}

void FormationCharacterAnimationTovraBaseAttack::Dash(Vector2 to, Callback<void()> arrived)
{
    constexpr float seconds = 0.15f;
    const Json& data = attackDef->AnimationInfo()->AllData;
    const std::int32_t moving = SafeRead::Int(data, "seq_chargeloop"_sym, 2);
    const auto leap = [this, to, moving, arrived = std::move(arrived)](bool) {
        auto* const way = character->GetAnimation<FormationCharacterAnimationLeap>();
        dash = way;
        way->Start(to, std::abs(to.x - character->X()) / seconds, 0,
            Bind(this,
                [arrived](bool finished) {
                    if (finished)
                        arrived();
                }),
            {.JumpSequence = moving, .RepeatAnimation = true, .ShowBlur = true});
    };
    character->SetBaseScale(to.x < character->X() ? -1.f : 1.f, {});
    PlayWithManagedCallback(Graphic(), SafeRead::Int(data, "seq_chargestart"_sym, 2), Bind(this, leap));
}

void FormationCharacterAnimationTovraBaseAttack::Strike()
{
    if (!struck || !struck->IsAlive() || !attackInstance)
        return;
    PlaySound(SafeRead::Int(attackDef->AnimationInfo()->AllData["attack_sounds"_sym], "melee"_sym));
    DealDamage(*New<TargetInfo>(struck));
}

void FormationCharacterAnimationTovraBaseAttack::Deactivate(bool finished)
{
    if (FormationCharacterAnimation* const running = std::exchange(dash, nullptr); running && running->Active())
        running->Stop();
    struck = nullptr;
    Graphic().ClearFrameEvents();
    character->SetBaseScale(1, {});
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
