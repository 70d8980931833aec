/*
 * Provides the steps by which a second figure joins the hero's ultimate: his graphic is loaded, he
 * is shown and moved, attacks, and leaps to the slot, which completes the run. Start has to come
 * first, since it chooses the sequence and the graphic which the other steps use. Derived classes
 * decide when each step is taken and what the strike does.
 */
#include "game/visuals/characters/heroes/partner_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

FormationCharacterAnimationPartnerUltimate::FormationCharacterAnimationPartnerUltimate(
    FormationCharacter& character, std::size_t form)
    : FormationCharacterAnimationAttack(character),
      partner(New<engine::Drawable>()),
      form(form)
{
}

void FormationCharacterAnimationPartnerUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    struck = false;
    // Both lookups read the hero through the attack, so they have to follow the base class's
    // Start.
    special = PartnerDef().AnimationFrames.Special();
    partner->LoadFromGraphicID(PartnerGraphic());
}

const HeroDef& FormationCharacterAnimationPartnerUltimate::PartnerDef() const
{
    const HeroDef& own = attackInstance->GetHero()->Def();
    // With two heroes in the list, form 1 gives the second, and form 2 falls back to the hero's
    // own definition.
    return form < own.AllHeroes.size() ? *own.AllHeroes[form] : own;
}

std::int32_t FormationCharacterAnimationPartnerUltimate::PartnerGraphic() const
{
    const HeroSkinDef* const skin = attackInstance->GetHero()->SkinDef();
    const auto looks = skin ? SafeRead::ListDictStrObj(skin->Properties, "many_heros_is_one_graphics"_sym)
                            : std::vector<const Json*>();
    // The skin's list goes by the same index as the forms. Without a skin, or with form 1 and a
    // list of one entry, the definition's graphic is used.
    return form < looks.size() ? SafeRead::Int(looks[form], "base_graphic_id"_sym) : PartnerDef().Graphic;
}

// Plays up to the first frame only: that ends when the graphic has loaded or can't be had, and at once in a catch-up.
void FormationCharacterAnimationPartnerUltimate::WhenPartnerLoaded(Callback<void()> begin)
{
    const auto loaded = [begin = std::move(begin)](bool) { begin(); };
    PlayWithManagedCallback(*partner, special, Bind(this, loaded), engine::Drawable::PlayMode::Forwards, 0, 0);
}

void FormationCharacterAnimationPartnerUltimate::ShowPartner(Vector2 at)
{
    MovePartner(at);
    partner->SetSequence(special);
    partner->gotoAndStop(0);
    character->GameController().GameScreen().CharacterLayer().addChild(partner);
}

void FormationCharacterAnimationPartnerUltimate::MovePartner(Vector2 to)
{
    partner->SetXYUnrounded(to);
    partner->SetZ(to.y + 1);
}

void FormationCharacterAnimationPartnerUltimate::PartnerAttacks(float speedBack)
{
    partner->SetFrameEvent(special, attackDef->AnimationInfo()->DamageFrame(), WhileRunning([this] { Strike(); }));
    PlayWithManagedCallback(*partner, special, Bind(this, [this, speedBack](bool) {
        Strike();
        // Asked after the strike, because the leap needs a run that still goes on and a slot to
        // land in.
        if (!Active() || !character->ParentSlot())
            return;
        constexpr float height = -50;
        // Only x and y follow the leap. Z stays as MovePartner last set it, so the height of the
        // arc doesn't change it.
        leapToSlot.Start(partner->Position(), character->ParentSlot()->SlotBasePosition(), height, speedBack,
            WhileRunning([this] { Complete(); }),
            WhileRunning([this] { partner->SetXYUnrounded(leapToSlot.X(), leapToSlot.Y()); }));
    }));
}

// Once in a run, also when his graphic is too short for the frame or doesn't come.
void FormationCharacterAnimationPartnerUltimate::Strike()
{
    // The attack is tested first, so a call without one doesn't use up the strike. The exchange
    // marks it as done before the damage begins, and a second call turns back here.
    if (!attackInstance || std::exchange(struck, true))
        return;
    ShakeScreen(25, 0.4f);
    PartnerStrikes();
}

void FormationCharacterAnimationPartnerUltimate::Deactivate(bool finished)
{
    leapToSlot.Stop();
    // The partner's drawable is kept from run to run, so his events and his place in the layer
    // would otherwise carry over into the next one.
    partner->ClearFrameEvents();
    partner->RemoveFromParent();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
