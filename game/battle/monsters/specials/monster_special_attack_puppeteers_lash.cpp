/*
 * Takes the target out of his formation slot and shows a copy of him being lifted, pulled and
 * dropped into the area background. ActivateMelee queues the flight while the slot still holds
 * him, then empties and blocks the slot, then starts playback; the last queued action reports the
 * attack as done. The records in removedHeroes outlast the attack: they stay until the party of
 * that record changes area or the handler is cancelled. Since one handler can hold heroes of
 * several parties, a record also keeps its party.
 */
#include "game/battle/monsters/specials/monster_special_attack_puppeteers_lash.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

MonsterSpecialAttackPuppeteersLash::MonsterSpecialAttackPuppeteersLash() : heroAnimator(New<engine::DrawableAnimator>())
{
}

bool MonsterSpecialAttackPuppeteersLash::ActivateMelee(const Json& details)
{
    // The order matters: the slot is asked for after HasFighters has passed, and resistance is
    // tested last, for a target that could really be flung.
    if (!HasFighters() || !target->Slot() || HitEscort() || TargetResists(details)) {
        CallOnDone();
        return true;
    }
    // The animator serves one fling after another, so an earlier flight is ended before new
    // actions are appended.
    heroAnimator->ForceFinish(false);
    SetupAnimation(details);
    // Must be computed before RemoveAndBlockTarget adds a record for this party, or the search
    // would find that record and no listener would be added. With one hero of the party already
    // away, a second fling reuses the existing subscription.
    const bool isFirst = std::ranges::find(removedHeroes, controller, &RemovedHero::party) == removedHeroes.end();
    RemoveAndBlockTarget();
    const auto condition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    heroAnimator->StartAnimation(condition, condition);
    if (isFirst)
        listen(controller->ActiveCampaign().EventDispatcher().AreaChanged,
            Bind<&MonsterSpecialAttackPuppeteersLash::AreaChanged>(this));
    return false;
}

void MonsterSpecialAttackPuppeteersLash::SetupAnimation(const Json& details)
{
    const FormationCharacter& figure = target->Slot()->HeroGraphic();
    const auto number = [&](Symbol key) { return float(SafeRead::Int(details, key)); };
    // Keeps progress within 0 to 1, so a value of 1.02 still ends exactly on the goal.
    const auto part = [](float t) { return std::clamp(t, 0.f, 1.f); };
    const Vector2 start = figure.Position();
    const Vector2 lifted = {start.x, number("lift_pos_y"_sym)};
    const Vector2 pulled = {number("pull_pos_x"_sym), lifted.y};
    const Vector2 fallen = {number("hero_final_pos_x"_sym), number("hero_final_pos_y"_sym)};
    const float pullScale = SafeRead::Float(details, "pull_target_scale"_sym);
    const float finalScale = SafeRead::Float(details, "hero_final_scale"_sym);
    const float spins = SafeRead::Float(details, "num_fall_spins"_sym);

    engine::DrawableAnimator& animator = *heroAnimator;
    Drawable& background = controller->GameScreen().AreaBackgroundLayer();
    animator.AppendActionLoadGraphic(target->HeroGraphic());
    animator.AppendActionPlayAnimationSeq(figure.AniFrames().Idle(), engine::DrawableAnimator::PlayMode::Repeating);
    animator.AppendActionSetParent(&controller->GameScreen().CharacterLayer());
    animator.AppendActionSetPosition(start);
    animator.AppendActionSetScale(1);
    animator.AppendActionSetRotation(0);
    // The tween functions run after this method has returned, so they capture the points and
    // scales by value.
    animator.AppendActionTween(
        Bind(this, [=](Drawable& node, float t) { node.SetPosition(start + (lifted - start) * part(t)); }),
        SafeRead::Float(details, "lift_time"_sym), SimpleTween::QuadEaseOut);
    animator.AppendActionTween(Bind(this,
                                   [=](Drawable& node, float t) {
                                       node.SetPosition(lifted + (pulled - lifted) * part(t));
                                       // With a pull scale of 0.6, half way gives 1 + 0.5 * (0.6 -
                                       // 1) = 0.8.
                                       node.SetScale(1 + part(t) * (pullScale - 1));
                                   }),
        SafeRead::Float(details, "pull_time"_sym), SimpleTween::QuadEaseOut);
    // From here the copy belongs to the background. With three children there the index is 2; the
    // max keeps it at 0 for an empty layer.
    animator.AppendActionSetParentIndexed(&background, std::max(0, background.NumChildren() - 1));
    animator.AppendActionTween(Bind(this,
                                   [=](Drawable& node, float t) {
                                       node.SetPosition(pulled + (fallen - pulled) * part(t));
                                       node.SetScale(pullScale + part(t) * (finalScale - pullScale));
                                       // Two spins give 360 at half time and 720 at the end.
                                       node.SetRotation(part(t) * spins * 360);
                                   }),
        SafeRead::Float(details, "fall_time"_sym), SimpleTween::QuadEaseIn);
    animator.AppendAction(Bind(this, [this] { CallOnDone(); }), true);
}

void MonsterSpecialAttackPuppeteersLash::RemoveAndBlockTarget()
{
    BlockedSlotInfo info;
    info.GreyscaleBlocked = true;
    info.BlockedPortraitGraphic = 13093;
    FormationSlot& slot = *target->Slot();
    // Recorded before the slot is emptied, because ReturnHeroes needs this very slot to put him
    // back.
    removedHeroes.push_back({target, &slot, controller});
    slot.Init(nullptr);
    // Paired with RemoveHolder in ReturnHeroes: one holder for one record.
    slot.AddHolder();
    target->UpdateBlocked(&controller->GameInstance(), "puppeteers_lash"_sym, true, &info, false);
}

void MonsterSpecialAttackPuppeteersLash::AreaChanged(ActiveCampaignData& campaign)
{
    OstvarsGameController* const party = campaign.GameController();
    // The handler's own party ends everything, including a flight still running. Another party
    // gets back just its own heroes.
    if (party == controller)
        Finish();
    else if (party)
        ReturnHeroes(*party);
}

void MonsterSpecialAttackPuppeteersLash::Finish()
{
    heroAnimator->ForceFinish(false);
    heroAnimator->ForceRemoveFromParent();
    // Heroes of other parties stay recorded, and the subscriptions stay with them.
    ReturnHeroes(*controller);
    source = nullptr;
    target = nullptr;
}

void MonsterSpecialAttackPuppeteersLash::ReturnHeroes(OstvarsGameController& party)
{
    const BlockedSlotInfo info;
    // The list is moved out first, so records of other parties can be pushed back while looping.
    // With records of parties A, B, A and a call for A, the one of B remains.
    for (const RemovedHero& removed : std::exchange(removedHeroes, {})) {
        const auto& [hero, slot, from] = removed;
        if (from != &party) {
            removedHeroes.push_back(removed);
            continue;
        }
        // Released even if the hero no longer exists, or the slot would keep the holder.
        slot->RemoveHolder();
        if (!hero)
            continue;
        hero->UpdateBlocked(&party.GameInstance(), "puppeteers_lash"_sym, false, &info, false);
        slot->Init(hero);
    }
    if (removedHeroes.empty())
        listen.Clear();
}

}
