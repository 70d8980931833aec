/*
 * Puts the hero into another form while the formation is under attack and back when it isn't.
 * Update compares the wanted state with transformed every frame, Transform plays the animation,
 * and ApplyForm and EndForm create and destroy the effect that carries the form. On the way in the
 * effect comes after the animation, on the way out it goes before it.
 */
#include "game/effects/generic/transform_while_attacked_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void TransformWhileAttackedHandler::Init(EffectKey& key)
{
    hero = key.ParentEffect().Owner();
    inSequence = SafeRead::Int(key.Data(), "in_anim"_sym, 7);
    outSequence = SafeRead::Int(key.Data(), "out_anim"_sym, 8);
    attackID = SafeRead::Int(key.Data(), "attack_id"_sym);
    graphicID = SafeRead::Int(key.Data(), "graphic_id"_sym);
}

void TransformWhileAttackedHandler::AddEffect()
{
    if (!hero)
        return;
    listen(engine::EnterFrameManager::Instance(), Bind<&TransformWhileAttackedHandler::Update>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&TransformWhileAttackedHandler::MonsterKilled>(this));
}

void TransformWhileAttackedHandler::RemoveEffect()
{
    // A hero who stands in the formation and isn't attacking gets to play his way back. Otherwise
    // the form is dropped at once, along with a change still under way.
    if (transformed && hero->Slot() && !hero->Attacking())
        return Transform(false);
    transformed = false;
    change.Cancel();
    EndForm();
}

void TransformWhileAttackedHandler::Update()
{
    if (!controller->Inited())
        return;
    if (!hero->Slot()) { // benched: nobody sees it change
        change.Cancel();
        if (std::exchange(transformed, false))
            EndForm();
        return;
    }
    const bool attacked = formation->AttackingMonstersReached() || formation->NumRangedAttackingMonsters() > 0;
    // A dead hero counts as not attacked, so he changes back: with attacked true, Alive false and
    // transformed true, false differs from true and Transform(false) runs.
    if ((attacked && hero->Alive()) != transformed && hero->Slot()->HeroGraphic().HasGraphic() && !hero->Attacking())
        Transform(!transformed);
}

void TransformWhileAttackedHandler::Transform(bool into)
{
    // Set before the animation starts, or Update could begin the same change again in the next
    // frame. MonsterKilled thus counts a boxed hero's kills from the start of the change.
    transformed = into;
    if (!into)
        EndForm();
    change.Play(*hero, into ? inSequence : outSequence, Bind(this, [this, into] {
        if (into)
            ApplyForm();
    }));
}

void TransformWhileAttackedHandler::ApplyForm()
{
    Json data;
    data.Set("change_ostvar_world_graphic_id"_sym, graphicID);
    // For a boxed hero the graphic of his skin replaces the graphic_id from the data, with 6090 as
    // the fallback.
    if (IsBoxedHero(hero))
        data.Set("change_ostvar_world_graphic_id"_sym, hero->SkinGraphic("box_graphic_id"_sym, 6090));
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromString(base::Concat("change_base_attack,", attackID), data);
    EndForm();
    form = New<Effect>(controller, hero, def, hero);
    form->CheckRequirementsAndApply();
}

void TransformWhileAttackedHandler::EndForm()
{
    // The member is emptied before the effect is destroyed, and calling this without a form does
    // nothing.
    if (const Ref<Effect> ended = std::exchange(form, nullptr))
        ended->UnApplyDestroy();
}

// Pobbin hides in a box.
bool TransformWhileAttackedHandler::IsBoxedHero(const Hero* one) const
{
    return one && (one->Def().ID == 48 || (one->Def().ID == 108 && GameSettings::Instance().ADMIN()));
}

void TransformWhileAttackedHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    if (controller->Inited() && transformed && IsBoxedHero(blow.Hero))
        controller->GameInstance().StatHandler().CountForAccount("PobbinBoxedEnemies"_sym);
}

}
