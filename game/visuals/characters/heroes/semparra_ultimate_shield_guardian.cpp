/*
 * Sends a guardian in from the left, has him fire a counted number of bolts and walks him out
 * again. The steps are chained by callbacks: the end of the walk and the end of each strike only
 * set a flag, and Update acts on it by firing or leaving. The walk back ends the summon,
 * independently of her own animation.
 */
#include "game/visuals/characters/heroes/semparra_ultimate_shield_guardian.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// At least one.
std::int32_t CountBolts(const HeroAttackInstance& attack, const Json& data)
{
    OstvarsGameController& party = attack.Controller();
    // A missing upgrade leaves `keys` empty, and that one test also keeps AmountFuncName from
    // being asked of a null handler. Without keys or a function there is one bolt, and a result of
    // 0 is raised to one as well.
    const EffectKeyHandler* const upgrade = party.GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(
        SafeRead::Int(data, "upgrade_id_for_stack_function"_sym));
    const std::vector<Ref<EffectKey>> keys = upgrade ? upgrade->AllEffectKeys() : std::vector<Ref<EffectKey>>();
    const StackFunction count
        = keys.empty() ? StackFunction() : EffectKeyCollection::GetStackFunctionByName(upgrade->AmountFuncName());
    return count ? std::max(1,
                       static_cast<std::int32_t>(count(
                           keys.front(), party.ControllerQueryParams(), attack.GetHero(), 0, &party.ActiveCampaign())))
                 : 1;
}

}

void FormationCharacterAnimationSemparraUltimateShieldGuardian::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const float middle = character->GameController().PlayAreaRect().PlayArea().Center().y;
    // He starts at x -50 and Go takes him to 20 at the same height, so 35 a second would bring him
    // there in two seconds.
    Summon(*New<ShieldGuardian>(SemparraSummon::Call{
        *attackInstance, Data()["shield_guardian"_sym], "guardian_graphic_id"_sym, {-50, middle}, dmg}));
    Play(sequencesDef->Ultimate());
}

ShieldGuardian::ShieldGuardian(const Call& call)
    : SemparraSummon(call),
      entrance(call.Place),
      walkSpeed(SafeRead::Float(call.Data, "walk_speed"_sym)),
      walkBackSpeed(SafeRead::Float(call.Data, "walk_back_speed"_sym)),
      boltsLeft(CountBolts(call.Attack, call.Data))
{
    if (attackDef)
        attackDef->RequireTargetsToStart = false; // without monsters the bolts fly over the field
}

void ShieldGuardian::Go()
{
    figure->Walk();
    WalkTo({20, entrance.y}, walkSpeed, &ShieldGuardian::GetReady);
}

void ShieldGuardian::WalkTo(Vector2 to, float speed, Step then)
{
    // Each step of the walk goes through StandAt, so the default position moves along and an
    // attack returns him to where he stands.
    walk.Start(figure->Position(), to, speed, {}, Bind(this, [this, then] { (this->*then)(); }),
        Bind(this, [this] { StandAt({walk.X(), walk.Y()}); }));
}

void ShieldGuardian::Update(float)
{
    // The flag is cleared before Strike because `done` may set it again from within; clearing it
    // afterwards would lose that and he would never act again. A failed strike thus waits for the
    // next Update instead of calling itself.
    if (!std::exchange(isReady, false))
        return;
    // With 2 bolts the test sees 2, 1 and 0: two strikes, then the way out. A strike that couldn't
    // begin uses up its bolt too.
    if (boltsLeft-- > 0)
        Strike(Bind<&ShieldGuardian::Aim>(this), Bind<&ShieldGuardian::GetReady>(this));
    else
        Leave();
}

void ShieldGuardian::Aim(MonsterTargetSource& targets)
{
    const Rect field = Party().PlayAreaRect().PlayArea();
    const FormationSlot* const slot = figure->ParentSlot();
    const float behind = slot ? slot->SlotBasePosition().x : 0; // monsters there are no targets
    // Without a monster in front of the slot the bolt needs a point to fly to: 50 beyond the right
    // edge, at a random height of the field.
    if (Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, behind).empty())
        targets.AddManualBasePoint({field.Right() + 50, field.y + engine::Utils::RandomFloat() * field.height});
}

void ShieldGuardian::Leave()
{
    figure->HeroGraphic().SetSequence(figure->AniFrames().Special());
    // The walk decides when he is gone, so the sequence must not stop before it.
    figure->HeroGraphic().SetStopAtEnd(false);
    figure->HeroGraphic().gotoAndPlay(0);
    WalkTo(entrance, walkBackSpeed, &ShieldGuardian::End);
}

void ShieldGuardian::Ended()
{
    // He may be called off in mid-walk, and a walk still going would move the figure on and then
    // call its next step.
    walk.Stop();
    SemparraSummon::Ended();
}

}
