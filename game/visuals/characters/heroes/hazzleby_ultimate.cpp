/*
 * Sends a hundred animals from left to right over the play area and damages monsters in their
 * path. Start scatters them beyond the left edge and subscribes to kills and to the frame clock.
 * Update then derives their places from the time passed, and an animal that finds a monster is
 * used up by the hit. The nodes only show those places, so headless games run the same logic
 * without them. Kills come back through the event dispatcher and set hasKilled, which decides in
 * End whether temporary health is due.
 */
#include "game/visuals/characters/heroes/hazzleby_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::size_t friendCount = 100;
// Reach is half the size of the hit box and also the margin outside the field; betweenHits is in
// seconds and counts per monster.
constexpr float reach = 40, betweenHits = 0.5f;

// How far it is in its step is left to chance; also which animal it is, if the graphic has one in each sequence.
class Animal : public engine::Drawable
{
public:
    Animal(std::int32_t graphic, bool hasAllKinds) : Drawable(graphic), hasAllKinds(hasAllKinds)
    {
        SetMouseEnabled(false);
        // The numbers of sequences and frames may be unknown until the graphic has loaded, so Run
        // comes again then. The max in it keeps the random range from being empty at a count of 0.
        OnGraphicLoaded.Add(Bind<&Animal::Run>(this));
        Run();
    }

private:
    void Run()
    {
        if (hasAllKinds)
            SetSequence(engine::LooksRandom().Next(0, std::max(1, NumSequences())));
        gotoAndPlay(engine::LooksRandom().Next(0, std::max(1, TotalFrames())));
    }

    const bool hasAllKinds;
};

}

const Json& FormationCharacterAnimationHazzlebyUltimate::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

void FormationCharacterAnimationHazzlebyUltimate::Start(const AttackRun& run)
{
    using A = FormationCharacterAnimationHazzlebyUltimate;
    FormationCharacterAnimationAttack::Start(run);
    passed = 0;
    hasKilled = false;
    Release();
    listen(character->GameController().ActiveCampaign().EventDispatcher().MonsterKilledPreDeactivate,
        Bind<&A::MonsterKilled>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&A::Update>(this));
    // The hero idles once his own sequence is over, but the attack lasts until Update calls End.
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), Bind(this, [this] { Idle(); }));
}

void FormationCharacterAnimationHazzlebyUltimate::Release()
{
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    const float least = SafeRead::Float(Data(), "min_time"_sym, 6), most = SafeRead::Float(Data(), "max_time"_sym, 10);
    for (std::size_t i = 0; i < friendCount; ++i) {
        // With a field from x 0 and 1000 wide, the starts lie between -1040 and -40, so the
        // animals come in spread out and not as one wall.
        const float x = field.x - field.width * engine::Utils::RandomFloat() - reach;
        const float y = field.y + field.height * engine::Utils::RandomFloat();
        friends.push_back({{x, y}, engine::Utils::RandomFloatInRange(least, most), MakeNode({x, y})});
    }
}

Ref<engine::Drawable> FormationCharacterAnimationHazzlebyUltimate::MakeNode(Vector2 place) const
{
    const OstvarsGameController& party = character->GameController();
    if (party.GameInstance().IsHeadless())
        return nullptr;
    const std::vector<std::int32_t> kinds = SafeRead::ListInt(Data(), "forest_friend_ids"_sym);
    // The combined graphic takes precedence over the list of single ones. Looks are drawn from
    // LooksRandom, while Release draws places and times without it.
    const auto animal = New<Animal>(SafeRead::Int(Data(), "forest_friends_combined_id"_sym,
                                        engine::Utils::GetRandomElement(kinds, engine::LooksRandom())),
        Data().Has("forest_friends_combined_id"_sym));
    animal->SetXYUnrounded(place);
    party.GameScreen().CharacterLayer().addChild(animal);
    return animal;
}

// --- The stampede

Vector2 FormationCharacterAnimationHazzlebyUltimate::PlaceOf(const Friend& one, float time) const
{
    // On a field 1000 wide the way is 2080, so even an animal that starts at -1040 ends at 1040,
    // beyond the right edge. A time of 0 or less puts it at the end at once.
    const float way = 2 * character->GameController().PlayAreaRect().PlayArea().width + 2 * reach;
    return one.start + Vector2{way * (one.seconds > 0 ? std::min(time / one.seconds, 1.f) : 1), 0};
}

void FormationCharacterAnimationHazzlebyUltimate::Update(float elapsed)
{
    if (!attackInstance)
        return Stop();
    if (!character->GameController().ShouldGameTimersRun())
        return;
    // The old time is kept so that the stretch run in this step can be searched, not just its end.
    const float before = std::exchange(passed, passed + elapsed);
    if (targetSource)
        targetSource->UpdateTargetList();
    // The index moves on only if nothing was hit, since after an erase the next animal has taken
    // this place.
    for (std::size_t i = 0; i < friends.size();) {
        const Vector2 place = PlaceOf(friends[i], passed);
        if (const Ref<engine::Drawable>& node = friends[i].node) {
            node->SetXYUnrounded(place);
            node->SetZ(place.y);
        }
        TargetInfo* const target = FindTarget(PlaceOf(friends[i], before), place);
        if (!target) {
            ++i;
            continue;
        }
        // The animal leaves the list before the damage is dealt, because the hit may end the
        // attack and empty the list.
        if (friends[i].node)
            friends[i].node->RemoveFromParent();
        friends.erase(friends.begin() + static_cast<std::ptrdiff_t>(i));
        Hit(*target, place);
        if (!Active() || !attackInstance)
            return;
    }
    if (friends.empty() || passed >= SafeRead::Float(Data(), "max_time"_sym, 10))
        End();
}

// In a catch-up they take long steps to the right.
TargetInfo* FormationCharacterAnimationHazzlebyUltimate::FindTarget(Vector2 from, Vector2 to) const
{
    if (!targetSource)
        return nullptr;
    for (const Ref<TargetInfo>& target : targetSource->Targets()) {
        Monster* const monster = target->Target ? target->Target->GetMonster() : nullptr;
        // A step from x 100 to 160 reaches monsters between 60 and 200, so a long frame can't
        // carry an animal past one. The height has to be within 40 of the animal's.
        if (!monster || !monster->IsAlive() || monster->X() <= from.x - reach || monster->X() >= to.x + reach
            || std::abs(monster->Y() - to.y) >= reach)
            continue;
        const float* const last = lastHits.Find(monster);
        // A monster hit at 2.0 seconds can be struck again from 2.5 on; until then other animals
        // run through it and keep their hit.
        if (!last || passed >= *last + betweenHits)
            return target;
    }
    return nullptr;
}

void FormationCharacterAnimationHazzlebyUltimate::Hit(TargetInfo& target, Vector2 place)
{
    // The time is noted before the damage, while the target is sure to have its monster.
    lastHits[target.Target->GetMonster()] = passed;
    character->GetArea()->AddBloodSplatter(place, {0.25f, 0.25f}, "BloodSplatter");
    DealDamage(target);
}

void FormationCharacterAnimationHazzlebyUltimate::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    // Kills by other attacks neither heal nor count for hasKilled.
    if (!blow.AttackDef || blow.AttackDef->ID != attackDef->ID)
        return;
    hasKilled = true;
    for (const Hero* const hero : character->GameController().GetFormation().GetNonEscortHeroes())
        hero->Slot()->HealHero(hero->MaxHealth() / 10);
}

void FormationCharacterAnimationHazzlebyUltimate::End()
{
    // Only a stampede that runs its course gets here. A stop goes past this and gives no temporary
    // health.
    if (!hasKilled)
        for (Hero* const hero : character->GameController().GetFormation().GetNonEscortHeroes())
            hero->ActivateTemporaryHP(hero->MaxHealth(), attackInstance->Source());
    Complete();
}

void FormationCharacterAnimationHazzlebyUltimate::Deactivate(bool finished)
{
    listen.Clear();
    lastHits.Clear();
    // The member is emptied first, and the loop works on the list that was taken out of it.
    for (const Friend& one : std::exchange(friends, {}))
        if (one.node)
            one.node->RemoveFromParent();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
