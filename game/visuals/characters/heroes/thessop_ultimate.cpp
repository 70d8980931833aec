/*
 * Sends a growing arc across the field, with damage multiplied by the highest boss boost found at
 * the start. Start plays the figure's animation and creates a ThessopArc beside it, and the
 * counter figureAndArc completes the run when both are over. The arc first waits, then lists the
 * monsters in Appear and moves right in Update, striking each listed monster as it passes. Its
 * nodes are only for show: without them the path and the damage stay the same.
 */
#include "game/visuals/characters/heroes/thessop_ultimate.h"

#include "engine/core/util/utils_collections.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

namespace
{

// Used twice, for the boost in Start and for the arc's list in Appear. The arc asks again after
// its wait, so the two results can differ.
MonsterList GetTargets(const Area& area)
{
    return area.GetActiveMonstersWhere(
        [](Monster& monster) { return monster.IsOnScreen() && !monster.NoMonsterActiveEffects(); });
}

}

FormationCharacterAnimationThessopUltimate::FormationCharacterAnimationThessopUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      figureAndArc(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationThessopUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets();
    // Starts at 1 so that the damage never falls. The highest boost counts, not the sum: monsters
    // with 0, 1 and 3 stacks give a factor of 4.
    std::int32_t factor = 1;
    for (const Monster* const monster : GetTargets(*character->GetArea()))
        factor = std::max(factor, monster->BossPowerBoostStacks() + 1);
    if (factor > 1)
        character->GameController().GameInstance().StatHandler().RaiseForAccount(
            "ThessopUltimateBossStacks"_sym, factor);
    dmg = dmg * factor;

    figureAndArc.Init(Bind(this, [this] { Complete(); }));
    // Both waits are taken before anything starts and Go comes last, so neither part can complete
    // the run while Start is still setting up the other.
    figureAndArc.WaitMany(2);
    Graphic().ClearFrameEvents();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { figureAndArc.WaitDone(); }));
    const auto arc = New<ThessopArc>(*attackInstance, *character, dmg);
    arc->OnEnded = WhileRunning([this] { figureAndArc.WaitDone(); });
    arc->Begin(0);
    figureAndArc.Go();
}

void FormationCharacterAnimationThessopUltimate::Deactivate(bool finished)
{
    figureAndArc.Clear();
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The arc

ThessopArc::ThessopArc(HeroAttackInstance& attack, FormationCharacter& from, Quad damage)
    : Aftermath(attack),
      from(from),
      damage(damage)
{
}

void ThessopArc::Appear()
{
    constexpr std::int32_t graphic = 4862, copies = 3; // one over the other, so that it shines
    start = from.Position() + Vector2{75, -100};
    x = start.x;
    // The list is taken once, so monsters that come on screen later aren't struck. It is filled
    // before the test for drawing because headless parties need it too.
    const MonsterList found = GetTargets(Party().GetArea());
    ahead.assign(found.begin(), found.end());
    if (!IsDrawn())
        return;
    for (std::int32_t i = 0; i < copies; ++i) {
        const auto node = New<Drawable>(graphic);
        node->SetMouseEnabled(false);
        node->SetZ(start.y + 1);
        Show(*node, Party().GameScreen().CharacterLayer());
        nodes.push_back(node);
    }
}

void ThessopArc::Update(float elapsed)
{
    constexpr float speed = 2400, growsFor = 600, fullScale = 4.5f, beyond = 50;
    // The update that uses up the wait also moves the arc, by its full elapsed time. With steps of
    // 0.1 s the fifth leaves -0.05, and the arc appears and runs 240 at once, which gives a scale
    // of 4.5 * 240 / 600 = 1.8.
    if (wait > 0) {
        wait -= elapsed;
        if (wait > 0)
            return;
        Appear();
    }
    const float end = Party().PlayAreaRect().PlayArea().Right() + beyond;
    x = std::min(x + speed * elapsed, end);
    for (const Ref<Drawable>& node : nodes) {
        node->SetXYUnrounded({x, start.y});
        node->SetScale(fullScale * std::min((x - start.x) / growsFor, 1.f));
    }
    // Goes backwards so that erasing doesn't shift entries still to be visited. Running() is asked
    // each time because a strike may end the arc.
    for (std::size_t i = ahead.size(); i-- > 0 && Running();) {
        Monster* const monster = ahead[i];
        // Monsters at or beyond the front stay listed. Those gone are dropped, and one that stood
        // left of the start is struck in the first step.
        if (monster && monster->X() >= x)
            continue;
        // Removed before the damage, so a monster is struck at most once even if it is moved ahead
        // of the arc again.
        ahead.erase(ahead.begin() + static_cast<std::ptrdiff_t>(i));
        if (monster && monster->IsAlive())
            monster->DamageMonster(damage, MonsterDamageCategory::DPS, Attack().Source(), {.PopDamage = true});
    }
    // Tested after the strikes, so the last step still hurts what it passed.
    if (x >= end)
        End();
}

}
