/*
 * Turns presses and drags on the formation into moves of heroes between slots, and decides which
 * moves the adventure's rules allow. A press is kept in mouseDownSlot; SlotDragging marks the
 * places that would take the hero, and SlotDragged ends the drag, handing a completed one to Drop.
 * Drop swaps him in, benches him or leaves him, then takes out heroes whose places no longer hold.
 * A hero from the list goes through the same handlers in heroListDragSlot, a slot outside the
 * formation. draggingSlot must be null again at the end, even after an exception.
 */
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_arrow_generator.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/ui_controller.h"
#include "game/hud/ui_settings.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::EngineSettings;

// --- Press and click

void Formation::MouseDown(Vector2 at)
{
    if (slots.empty() || IsDragging() || !controller.GameScreen().MouseOverWorld())
        return;
    if (FormationSlot* slot = GetSlotPointedAt(at))
        PressSlot(*slot);
}

// With MobileFormation the drag begins after 0.6 seconds of holding, through StartHeldDrag, unless
// PointerReleased stops the timer first. The timer acts on mouseDownSlot, so a slot that can't be
// dragged must return before it is set.
void Formation::PressSlot(FormationSlot& slot)
{
    if (!slot.Dragable())
        return;
    if (UISettings::MobileFormation)
        holdToDragTimer.Start(0.6f, Bind<&Formation::StartHeldDrag>(this));
    mouseDownSlot = &slot;
    slot.MouseDown();
    if (auto* const console = dynamic_cast<ConsoleOstvarsGameScreen*>(&controller.GameScreen()))
        console->SelectHero(slot.GetHero());
}

void Formation::StartHeldDrag()
{
    // Cleared before the drag begins, so one press can't start two; null if the pointer was let go
    // in the meantime.
    if (FormationSlot* slot = std::exchange(mouseDownSlot, nullptr))
        slot->DragInitiated();
}

void Formation::PointerReleased()
{
    holdToDragTimer.Stop();
    mouseDownSlot = nullptr;
}

void Formation::MouseClick(Vector2 at)
{
    if (slots.empty() || IsDragging() || !controller.GameScreen().MouseOverWorld())
        return;
    if (FormationSlot* slot = GetSlotPointedAt(at))
        slot->MouseClicked();
}

void Formation::StartDragSlot(Hero& hero)
{
    // The -1 keeps this slot apart from the real ones, whose ids index the slots list. It is set
    // up anew for each drag and then pressed like a slot of the formation.
    heroListDragSlotDef = New<FormationSlotDef>();
    heroListDragSlotDef->ID = -1;
    heroListDragSlotDef->Column = -1;
    heroListDragSlot->InitFormation(*heroListDragSlotDef);
    heroListDragSlot->Init(&hero);
    heroListDragSlot->OnDragging = Bind<&Formation::SlotDragging>(this);
    heroListDragSlot->OnDragged = Bind<&Formation::SlotDragged>(this);
    PressSlot(*heroListDragSlot);
}

// --- Allowed drags

void Formation::SetForcedDrag(std::int32_t heroID, std::int32_t toSlotID)
{
    forcedDrag = {heroID, toSlotID};
}

void Formation::ClearForcedDrag()
{
    forcedDrag.reset();
}

bool Formation::IsStartDragAllowed(const FormationSlot& slot) const
{
    return !forcedDrag || (slot.HasHero() && slot.GetHero()->Def().ID == forcedDrag->HeroID);
}

// A wipe, or a hero busy in another game instance, refuses even a forced drag. A forced drag skips
// the later checks on monsters and places.
bool Formation::IsEndDragAllowed(const FormationSlot& slot, const Hero& hero) const
{
    QuellaneGameInstance& party = controller.GameInstance();
    if (allWiped || (hero.ActiveGameInstanceId > 0 && hero.ActiveGameInstanceId != party.GameInstanceId()))
        return false;
    if (forcedDrag)
        return slot.SlotID() == forcedDrag->ToSlotID;
    if (slot.HaveAttackingMonstersReached() || !party.HeroHandler().SlotCanPutHero(slot, &hero))
        return false;
    const Monster* front = controller.GetArea().GetFrontMonster();
    // A slot has to lie at least SlotSize plus 20 to the left of the front monster. With the
    // monster at x 600 and a SlotSize of 100, a slot at 480 passes and one at 481 doesn't.
    if (front && slot.SlotBasePosition().x > front->X() - FormationSlot::SlotSize - 20)
        return false;
    if (!AttackingMonstersReached())
        return true;
    // Once monsters have reached the party, heroes may join only behind the fighting column. With
    // column 1 fighting, column 2 takes a hero and columns 0 and 1 don't; with no targetable
    // column none does.
    const std::optional<std::int32_t> fighting = GetFrontmostTargetableColumn();
    return fighting && slot.Column() > *fighting;
}

bool Formation::HeroCanDrop(const Hero* hero) const
{
    if (!hero || hero->Slot())
        return true;
    const GameRules* rules = controller.CurrentRules();
    if (rules && rules->LimitActiveOstvars && numFilledSlots >= *rules->LimitActiveOstvars)
        return false;
    return CheckMatchingTags(nullptr, hero) && CheckMaxActiveByTag(nullptr, hero) && CheckUniqueStats(nullptr, hero);
}

bool Formation::CanDropMoreOstvars() const
{
    return !draggingSlot || HeroCanDrop(draggingSlot->GetHero());
}

// Like HeroCanDrop, but for one slot, whose hero would leave. A hero who already has a slot
// doesn't raise the number, so he passes. At the limit a newcomer can only replace someone: with 5
// of 5 filled, an open slot refuses him.
bool Formation::SlotCanDropHero(const FormationSlot& slot, const Hero* hero) const
{
    if (!hero || hero->Slot())
        return true;
    const GameRules* rules = controller.CurrentRules();
    if (rules && rules->LimitActiveOstvars && numFilledSlots >= *rules->LimitActiveOstvars)
        return slot.HasHero();
    const Hero* replaced = slot.GetHero();
    return CheckMatchingTags(replaced, hero) && CheckMaxActiveByTag(replaced, hero) && CheckUniqueStats(replaced, hero);
}

bool Formation::HeroCanRemove(const Hero& hero) const
{
    const GameRules* rules = controller.CurrentRules();
    return CheckMatchingTags(&hero, nullptr) && !(rules && rules->BlockHeroRemoval);
}

std::int32_t Formation::CountHeroes(std::string_view tags) const
{
    std::int32_t count = 0;
    for (const Hero* hero : GetNonEscortHeroes())
        count += hero->ParseTagExpression(tags);
    return count;
}

bool Formation::CheckMaxActiveByTag(const Hero* removed, const Hero* added) const
{
    const GameRules* rules = controller.CurrentRules();
    if (!added || !rules)
        return true;
    // A replaced hero who suits the same tags makes room for the new one, so the count stays. With
    // at most 2 allowed and 2 present, a third is refused unless he replaces one of them.
    for (const auto& [tags, most] : rules->MaxActiveValdrunsByTag)
        if (added->ParseTagExpression(tags) && !(removed && removed->ParseTagExpression(tags))
            && CountHeroes(tags) >= most)
            return false;
    return true;
}

// Some adventures demand as many heroes of one kind as of another. Where that doesn't hold, a move must not make it
// worse.
bool Formation::CheckMatchingTags(const Hero* removed, const Hero* added) const
{
    const GameRules* rules = controller.CurrentRules();
    if (!rules || !rules->MustMatchTags)
        return true;
    const auto& [firstTags, secondTags] = *rules->MustMatchTags;
    // What the move does to each side, from -1 to 1. A hero who suits both expressions shifts both
    // alike and is left out; so are a removed hero who is benched and an added one who isn't.
    std::int32_t firstChange = 0, secondChange = 0;
    const auto count = [&](const Hero& hero, std::int32_t change) {
        const bool first = hero.ParseTagExpression(firstTags), second = hero.ParseTagExpression(secondTags);
        firstChange += first && !second ? change : 0;
        secondChange += second && !first ? change : 0;
    };
    if (removed && !removed->Benched())
        count(*removed, -1);
    if (added && added->Benched())
        count(*added, 1);
    const std::int32_t first = CountHeroes(firstTags), second = CountHeroes(secondTags);
    if (first > second)
        return secondChange >= 0 && firstChange <= 0;
    if (second > first)
        return secondChange <= 0 && firstChange >= 0;
    // From a tie of 3 and 3, a single hero may join or leave, since the product is 0. Replacing
    // one kind by the other would make it 2 against 4, and -1 * 1 is refused.
    return firstChange * secondChange >= 0;
}

bool Formation::CheckUniqueStats(const Hero* removed, const Hero* added) const
{
    const GameRules* rules = controller.CurrentRules();
    if (!added || !rules)
        return true;
    // The callers let a hero with a slot through before this, so the newcomer isn't compared with
    // himself. The replaced hero is skipped because his value becomes free.
    for (const Symbol stat : rules->UniqueStats)
        for (const Hero* hero : GetNonEscortHeroes())
            if (hero != removed && hero->StatFromString(stat) == added->StatFromString(stat))
                return false;
    return true;
}

// --- The drag

void Formation::ClearMouseOverSlot()
{
    if (FormationSlot* slot = std::exchange(mouseOverSlot, nullptr))
        slot->MouseExit();
    mouseOverHero = nullptr;
}

void Formation::SlotDragging(FormationSlot& dragged)
{
    PointerReleased();
    draggingSlot = &dragged;
    ClearMouseOverSlot();
    Hero* hero = dragged.GetHero();
    const bool console = engine::IsConsole();
    for (FormationSlot* slot : slots) {
        const bool allowed = controller.GameInstance().HeroHandler().SlotCanPutHero(*slot, hero);
        if (console) {
            slot->ShowBlockedGraphic(!allowed);
        } else if (allowed || slot->HasHero()) {
            slot->ShowFormationCircle(true, hero);
        } else {
            slot->ForceShowFormationCircle();
            slot->ShowBlockedGraphic(true);
        }
        slot->HideUI(true);
    }
    dragArrows->Init(dragged, false);
    ShowFormationAbilityArrows(*dragArrows);
    if (UIController* hud = Hud(); hud && hero)
        hud->ShowHeroSummaryPopUp(*hero);
}

UIController* Formation::Hud() const
{
    return controller.GameInstance().IsActiveInstance() ? controller.GameScreen().GetUIController() : nullptr;
}

bool Formation::IsOnBottomBar(Vector2 at) const
{
    const UIController* const hud = engine::IsConsole() ? nullptr : Hud();
    // The taller height counts, up from the bottom edge: on a screen 720 high, 150 puts y values
    // above 570 on the bar.
    const std::int32_t height = std::max(UISettings::BottomBarHeight, hud ? hud->GetBottomBar().BarHeight() : 0);
    return at.y > static_cast<float>(EngineSettings::Instance().ScreenHeight - height);
}

void Formation::SlotDragged(FormationSlot& dragged, Vector2 at, bool completed)
{
    FormationSlot* target = nullptr;
    if (completed) {
        // The block covers the whole drop, which may change several slots, and has to be lifted on
        // both ways out.
        SetTempBlockFormationEvents(true);
        try {
            target = Drop(dragged, at);
        } catch (...) { // from a listener: without this no hero could be dragged any more
            draggingSlot = nullptr;
            SetTempBlockFormationEvents(false);
            throw;
        }
        SetTempBlockFormationEvents(false);
    }
    draggingSlot = nullptr;

    const bool console = engine::IsConsole();
    for (FormationSlot* slot : slots) {
        slot->ShowBlockedGraphic(false);
        if (console)
            continue;
        slot->ShowFormationCircle(false);
        if (!UserOptions::Instance().HideFormationCircles)
            slot->ShowUI(true);
    }
    if (!target || !UISettings::MobileFormation)
        ClearFormationArrows();
    if (UIController* hud = Hud())
        hud->HideHeroSummaryPopUp();
}

// The result is the slot that took the hero, or none.
FormationSlot* Formation::Drop(FormationSlot& dragged, Vector2 at)
{
    UserInstanceHeroHandler& heroes = controller.GameInstance().HeroHandler();
    float distance = 99999;
    // The point (-1, -1) stands for no place and gives no target. The distance is kept only if the
    // slot accepts the hero; otherwise it goes back to 99999 and passes the test for benching
    // below.
    FormationSlot* target = at == Vector2{-1, -1} ? nullptr : GetClosestSlot(at, {}, true, &distance);
    if (target && (target->Locked() || !dragged.GetHero() || !IsEndDragAllowed(*target, *dragged.GetHero())))
        target = nullptr;
    if (target)
        target->SwapIn(dragged);
    else
        distance = 99999;
    // Cleared before heroes are taken out, so that CanDropMoreOstvars sees no drag if it is asked
    // meanwhile.
    draggingSlot = nullptr;

    // Read after SwapIn, as the dragged slot may hold someone else by now, or nobody.
    Hero* left = dragged.GetHero();
    const GameRules* rules = controller.CurrentRules();
    const auto removalBlocked = [&] {
        const FormationRemovalInfo* removal
            = rules ? rules->FormationRemoval->GetChangeAtArea(ActiveCampaign().CurrentAreaID()) : nullptr;
        return removal && removal->Block;
    };
    // Benching needs a drop on the bottom bar, no accepting slot within 100, no forced drag and no
    // rule against it. With an accepting slot 60 away nobody is benched.
    if (left && !left->Benched() && IsOnBottomBar(at) && !forcedDrag && distance > 100 && HeroCanRemove(*left)
        && heroes.HeroCanRemoveFromFormation(left) && !removalBlocked()) {
        controller.GetUserData().StatHandler().ClearCachedSeasonChallengeStatForHero(*left);
        dragged.Init(nullptr);
        ActiveCampaign().DisplayValuesUpdated();
    }
    // This slot is only a carrier, so whoever is still in it after the drop has to go.
    if (heroListDragSlot->HasHero()) {
        heroListDragSlot->Init(nullptr);
        ActiveCampaign().DisplayValuesUpdated();
    }
    if (target && UISettings::MobileFormation)
        target->ShowFadeSlotArrow();
    // The move may make other heroes' places invalid.
    for (FormationSlot* slot : slots)
        if (Hero* hero = slot->GetHero();
            slot != target && hero && !hero->IsEscort() && !heroes.SlotCanPutHero(*slot, hero))
            slot->Init(nullptr);
    return target;
}

}
