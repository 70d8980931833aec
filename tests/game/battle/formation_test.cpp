/*
 * Plays small battles and checks how the formation seats heroes, lets them attack, draws them and
 * finds them under the pointer. The tests change slots through Init and SwapIn, let time pass with
 * Run, and then read the outcome from hero, slot and graphics, which have to agree. Tests on
 * FormationTest start with three heroes and wait for a monster to appear; those on BattleParty
 * begin their own game, some after changing settings or definitions. Purchases and mouse releases
 * are fired by hand.
 */
#include "game/battle/formation/formation.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_finger_drag_animation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/hud/active_hero_ui_overlay.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/conditions/condition_table.h"
#include "game/tutorial/conditions/tutorial_condition_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/formation_bubble_circle_stack.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

// Heroes 1001 and 1002 begin in slots 0 and 1. The tests that need an attack set a hero's cooldown
// to 0 themselves.
class FormationTest : public BattleParty
{
protected:
    FormationTest()
    {
        Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 6}]})"); // enough for all their blows
        Begin({.heroes = {{.id = 1001}, {.id = 1002}, {.id = 1003}}});
        // The long cooldown keeps the heroes from attacking while the first monster walks in, so a
        // test finds it unhurt.
        for (const std::int32_t id : {1001, 1002, 1003})
            GetHero(id).BaseAttack()->SetCooldownTimer(100);
        // The limit of 10 seconds keeps a missing monster from hanging the tests.
        while (Party().Controller()->GetArea().NumMonstersOnScreen() == 0 && Now() < 10)
            Run(0.1);
    }

    Formation& Slots() const { return Party().Controller()->GetFormation(); }
    FormationSlot& Slot(std::size_t index) const { return *Slots().Slots()[index]; }
};

}

// All are ready at once. Each pass lets one of them begin.
TEST_F(FormationTest, StartsOneAttackAPass)
{
    for (const std::int32_t id : {1001, 1002, 1003})
        GetHero(id).BaseAttack()->SetCooldownTimer(0);
    const auto attacking = [this] {
        int count = 0;
        for (const std::int32_t id : {1001, 1002, 1003})
            count += GetHero(id).Attacking();
        return count;
    };
    for (int pass = 1; pass <= 3; ++pass) {
        // The step is as long as the run, so this is a single pass. The count can equal the number
        // of the pass only if one attack begins in each and none ends within the three.
        Run(0.1, 0.1);
        EXPECT_EQ(attacking(), pass);
    }
}

// Among heroes who are ready, the one who has waited longest attacks first.
TEST_F(FormationTest, LetsThemAttackInTurn)
{
    // Heroes who are not named get a cooldown far longer than the test runs, which rules them out.
    const auto ready = [this](std::initializer_list<std::int32_t> ids) {
        for (const std::int32_t id : {1001, 1002, 1003})
            GetHero(id).BaseAttack()->SetCooldownTimer(std::ranges::find(ids, id) != ids.end() ? 0.f : 1000.f);
    };
    // Each attacks alone, with five seconds to finish, and this sets the order of waiting: 1003
    // struck longest ago, then 1001, then 1002. Once they are all ready, they must begin in that
    // same order, which is neither the order of their ids nor that of their slots.
    for (const std::int32_t id : {1003, 1001, 1002}) {
        ready({id});
        Run(5);
    }
    ready({1001, 1002, 1003});
    for (const std::int32_t id : {1003, 1001, 1002}) {
        Run(0.1, 0.1);
        EXPECT_TRUE(GetHero(id).Attacking()) << id;
    }
}

TEST_F(FormationTest, ExchangesHeroes)
{
    // A slot can't be exchanged with itself, and the call says so by returning false.
    EXPECT_FALSE(Slot(0).SwapIn(Slot(0)));
    EXPECT_TRUE(Slot(0).SwapIn(Slot(1)));
    EXPECT_EQ(Slot(0).GetHero(), &GetHero(1002));
    EXPECT_EQ(GetHero(1001).SlotID(), 1);
    // Slot 5 is empty and slot 1 now holds 1001, so the exchange is a plain move and leaves slot 1
    // open.
    EXPECT_TRUE(Slot(5).SwapIn(Slot(1)));
    EXPECT_TRUE(Slot(1).Open());
    EXPECT_EQ(GetHero(1001).Slot(), &Slot(5));
    // A hero stands in one slot at most: Init with somebody who already stands elsewhere has to
    // empty his old slot as well.
    Slot(4).Init(&GetHero(1001)); // as a saved formation that names him twice
    EXPECT_TRUE(Slot(5).Open());
    EXPECT_EQ(GetHero(1001).Slot(), &Slot(4));
}

// One round takes three seconds. The hero's picture is the first of its parts.
TEST_F(FormationTest, ShowsHowToDragAHero)
{
    const auto hint = New<FormationFingerDragAnimation>();
    hint->Init(Slot(0), Slot(1));
    hint->Start();
    const engine::Drawable& ghost = *hint->GetAllChildren().front();
    float scale = 1;
    bool arrived = false;
    // Forty runs of 0.1 seconds make four seconds, more than one full round, so the arrival is
    // seen wherever in the round it falls.
    for (int i = 0; i < 40; ++i) {
        Run(0.1, 0.05);
        scale = std::max(scale, Slot(1).FormationCircle().Scale());
        // The comparison is exact, so the picture has to rest on the target's base position at the
        // end of some run, not just pass near it.
        arrived = arrived || ghost.Position() == Slot(1).SlotBasePosition();
    }
    EXPECT_TRUE(arrived);
    // The circle of the target slot swells while the hint plays; 1.4 is the peak that was seen,
    // not its last scale.
    EXPECT_EQ(scale, 1.4f);
    // Stopping hides the picture at once, without another pass.
    hint->Stop();
    EXPECT_EQ(ghost.Alpha(), 0);
    EXPECT_FALSE(hint->Active());
}

TEST_F(FormationTest, CountsWhoIsAlive)
{
    // A death counts immediately, while the return to life is read after a pass has run.
    GetHero(1001).KillHero(false);
    EXPECT_EQ(Slots().NumAliveHeroes(), 2);
    GetHero(1001).RestoreHealth(false);
    Run(0.1);
    EXPECT_EQ(Slots().NumAliveHeroes(), 3);
}

// Its attack has ended by then.
TEST_F(FormationTest, LandsTheShotOfAHeroWhoHasLeft)
{
    GetHero(1002).BaseAttack()->SetCooldownTimer(0);
    // With the two others gone, any damage to the monster must come from 1002.
    Slot(0).Init(nullptr);
    Slot(2).Init(nullptr);
    // Long enough for the attack to be under way, but too short for its shot to arrive; the
    // monster's full health below confirms it.
    Run(0.5);
    ASSERT_TRUE(GetHero(1002).Attacking());
    const Monster& monster = *Party().Controller()->GetArea().ActiveMonsters().front();
    EXPECT_EQ(monster.Health(), monster.MaxHealth());
    // Emptying the slot ends the attack but not the shot in flight. The exact loss of 50 shows
    // that it lands once and that no second one follows.
    Slot(1).Init(nullptr);
    EXPECT_FALSE(GetHero(1002).Attacking());
    Run(3);
    EXPECT_EQ(monster.Health(), monster.MaxHealth() - Quad(50));
}

// While monsters attack, only the slots behind the front take anybody, and the last column has none behind it.
TEST_F(FormationTest, LetsInWhoWasBoughtDuringAFight)
{
    for (FormationSlot* const slot : Slots().Slots())
        slot->Init(nullptr);
    // His slot is in the last column, so he himself is the front and no slot is left behind him
    // for a newcomer.
    Slots().Slots().back()->Init(&GetHero(1001));
    while (!Slots().AttackingMonstersReached() && Now() < 60)
        Run(0.1);
    ASSERT_TRUE(Slots().AttackingMonstersReached());
    // The purchase can't be seated now, but it must not be forgotten: once the monsters are dead,
    // 1002 gets a slot without a second event. No purchase is fired for 1003, so he stays out.
    UserData::Instance().EventDispatcher().FireHeroPurchased(GetHero(1002));
    Run(0.1);
    EXPECT_FALSE(GetHero(1002).Slot());
    Party().Controller()->GetArea().KillAllMonsters();
    Run(1);
    EXPECT_TRUE(GetHero(1002).Slot());
    EXPECT_FALSE(GetHero(1003).Slot());
}

// Monsters walk past an empty formation, and as long as they are there, no slot takes anybody.
TEST_F(FormationTest, LetsInWhoWasBoughtWhileMonstersPassed)
{
    for (FormationSlot* const slot : Slots().Slots())
        slot->Init(nullptr);
    // Asks the same question as the end of a drag does, so the loop below ends when no slot would
    // accept 1002.
    const auto takes = [&](const FormationSlot* slot) { return Slots().IsEndDragAllowed(*slot, GetHero(1002)); };
    while (std::ranges::any_of(Slots().Slots(), takes) && Now() < 60)
        Run(0.1);
    // Nobody is seated at the moment of purchase; the three are left waiting in the order in which
    // they were bought.
    for (const std::int32_t id : {1001, 1002, 1003}) {
        UserData::Instance().EventDispatcher().FireHeroPurchased(GetHero(id));
        ASSERT_FALSE(GetHero(id).Slot()) << id;
    }
    const Ref<TutorialConditionHandler> heldUp = TutorialConditions::Make("heroes_held_up"_sym);
    heldUp->Init(*Party().Controller(), {});
    EXPECT_TRUE(heldUp->CheckCondition({}));
    // Placing a waiting hero by hand and taking him out again also ends his waiting. That is why
    // 1003 is missing from the saved formation and still has no slot at the end.
    Slot(0).Init(&GetHero(1003)); // by the player, who then thinks better of it
    Run(0.1);
    Slot(0).Init(nullptr);

    const auto saved = [&] {
        Json save;
        Party().HeroHandler().AddSaveData(save, false);
        return save["formation"_sym].Write();
    };
    // The list has one entry for each slot, with -1 for an empty one. Heroes who still wait are
    // saved in the places meant for them: 1001, bought first, in slot 9 and 1002 in slot 8.
    EXPECT_EQ(saved(), "[-1,-1,-1,-1,-1,-1,-1,-1,1002,1001]");
    GameRules& rules = *Party().Controller()->CurrentRules();
    const std::string oneOfThem = "[-1,-1,-1,-1,-1,-1,-1,-1,-1,1001]";
    // A limit on active heroes also holds for those who wait. With room for one, the first bought
    // keeps his place and 1002 is left out; the limit by tag gives the same result.
    rules.LimitActiveOstvars = 1;
    EXPECT_EQ(saved(), oneOfThem);
    rules.LimitActiveOstvars.reset();
    rules.MaxActiveValdrunsByTag = {{"good", 1}};
    EXPECT_EQ(saved(), oneOfThem);
    // Both limits have to be lifted before time goes on, or 1002 could not be seated below.
    rules.MaxActiveValdrunsByTag.clear();
    Run(30);
    EXPECT_TRUE(GetHero(1001).Slot());
    EXPECT_FALSE(heldUp->CheckCondition({}));
    EXPECT_TRUE(GetHero(1002).Slot());
    EXPECT_FALSE(GetHero(1003).Slot());
    // Having been seated once, 1001 no longer waits, so taking him out is final and another 30
    // seconds don't bring him back.
    GetHero(1001).Slot()->Init(nullptr);
    Run(30);
    EXPECT_FALSE(GetHero(1001).Slot());
}

TEST_F(BattleParty, WhoLeavesIsNoLongerOverwhelmed)
{
    // Keeps the ids of those who are overwhelmed at the moment by following the event: true adds
    // an id and false removes it.
    struct Witness : base::Object {
        void Changed(ActiveCampaignData&, Hero& hero, bool overwhelmed)
        {
            if (overwhelmed)
                Overwhelmed.push_back(hero.Def().ID);
            else
                std::erase(Overwhelmed, hero.Def().ID);
        }
        std::vector<std::int32_t> Overwhelmed;
    };
    GameSettings::Instance().TankingAndHealingChanges = true;
    Define(R"({"effect_defines": [{"id": 242, "effect_keys": [{"effect_string": "health_reduce,10"}]}]})");
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    const auto witness = New<Witness>();
    Party().Events().HeroOverwhelmedChanged.Add(Bind<&Witness::Changed>(witness.Get()));
    FormationSlot& slot = *GetHero(1001).Slot();
    // Adds one holder more than the hero can bear: for an Overwhelm of 2, i takes the values 0, 1
    // and 2, which makes three holders.
    for (std::int64_t i = 0; i <= GetHero(1001).Overwhelm(); ++i)
        slot.AddHolder();
    EXPECT_EQ(witness->Overwhelmed, std::vector{1001});
    // The holders belong to the slot and not to the hero. After the exchange 1001 must be reported
    // as free and 1002, who took his place, as overwhelmed.
    slot.SwapIn(*GetHero(1002).Slot());
    EXPECT_EQ(witness->Overwhelmed, std::vector{1002});
    // Emptying the slot has to send the event too, or the listener would keep 1002 for good.
    slot.Init(nullptr);
    EXPECT_EQ(witness->Overwhelmed, std::vector<std::int32_t>());
}

TEST_F(BattleParty, WhomAMonsterHoldsCantBeDragged)
{
    Begin({.heroes = {{.id = 1001}}});
    FormationSlot& slot = *GetHero(1001).Slot();
    EXPECT_TRUE(slot.Dragable());
    slot.AddHolder();
    EXPECT_FALSE(slot.Dragable());
}

TEST_F(BattleParty, NumbersItsSlotsForViewersAfterACatchUp)
{
    GameSettings::Instance().IsTwitchPlays = true;
    Begin({.heroes = {{.id = 1001}}});
    // Ends the catch-up, after which the numbers must be on screen.
    Party().ClearHeadlessGameMode(true);
    // Viewers count from 1 while slots are indexed from 0, so this builds "[1][2][3]" and so on.
    // The search needs the numbers in one unbroken run, in slot order.
    std::string numbers;
    for (std::size_t i = 1; i <= Party().Controller()->GetFormation().Slots().size(); ++i)
        numbers += "[" + std::to_string(i) + "]";
    const std::string shown = ShownTexts(Party().Controller()->GameScreen().UILayer());
    EXPECT_NE(shown.find(numbers), std::string::npos) << shown;
}

// A tutorial shows a circle until a hero is dropped there. It may end before.
TEST_F(FormationTest, ForgetsTheCircleOfATutorial)
{
    // The last argument pins the circle: an ordinary request to hide it, as in the next line, has
    // no effect.
    Slot(4).ShowFormationCircle(true, nullptr, true);
    Slot(4).ShowFormationCircle(false);
    EXPECT_TRUE(Slot(4).FormationCircle().Visible());
    // Setting up the formation again with its own definition must drop the pin, so that the
    // following pair of calls shows and hides the circle as usual.
    Slots().Init(Slots().Def());
    Slot(4).ShowFormationCircle(true);
    Slot(4).ShowFormationCircle(false);
    EXPECT_FALSE(Slot(4).FormationCircle().Visible());
}

// Escorts may stand beside their place and above all others.
TEST_F(FormationTest, GivesItsOwnPlaceToWhoFollowsAnEscort)
{
    const FormationCharacter& figure = Slot(0).HeroGraphic();
    // Copies taken before the changes. The figure itself is a reference, because the slot keeps
    // using the same one when its hero changes.
    const float depth = figure.DefaultDepth;
    const Vector2 place = figure.DefaultPosition;
    Slot(0).Sort = FormationSlotSorting::Top;
    Slot(0).SetBasePosition(Slot(0).SlotBasePosition());
    Slot(0).SetHeroGraphicOffset({30, 0});
    Slot(0).MoveSlot({2000, 500}); // between two areas
    // A new hero must not inherit what was set for the one before him: sorting on top, the offset
    // of 30 or the slot's move.
    Slot(0).Init(&GetHero(1002));
    EXPECT_EQ(figure.DefaultPosition, place);
    EXPECT_EQ(figure.DefaultDepth, depth);
}

// The formation keeps for a while who was dragged from the list of heroes.
TEST_F(FormationTest, KeepsWhoStandsThoughTheListForgetsHim)
{
    Slot(0).Init(nullptr);
    Slot(1).Init(nullptr);
    Slots().StartDragSlot(GetHero(1001));
    engine::MouseUpdater::Instance().MouseUp({5, 5}); // before the drag begins
    Slot(4).Init(&GetHero(1001)); // by a saved formation
    // Starting a second drag makes the formation let go of the hero it still remembers from the
    // first. As 1001 has found a slot in the meantime, he must be neither removed nor benched.
    Slots().StartDragSlot(GetHero(1002));
    EXPECT_EQ(GetHero(1001).Slot(), &Slot(4));
    EXPECT_FALSE(GetHero(1001).Benched());
    // The mouse updater is shared by the whole process, so the second drag is ended here too.
    engine::MouseUpdater::Instance().MouseUp({5, 5});
}

TEST_F(BattleParty, CompanionsAreSeenAfterACatchUp)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Formation& formation = Party().Controller()->GetFormation();
    const FormationCharacter& companion = GetHero(1001).Slot()->AddCompanionGraphic();
    // Going into headless mode and back must leave the companion attached to the scene. Emptying
    // the slot then detaches it; the reference is read after that, so the object has to outlive
    // its removal.
    formation.SetHeadlessGameMode();
    formation.ClearHeadlessGameMode();
    EXPECT_TRUE(companion.HasParent());
    GetHero(1001).Slot()->Init(nullptr);
    EXPECT_FALSE(companion.HasParent());
}

TEST_F(BattleParty, ArrowsToABubbleEndWithIt)
{
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}, .watched = true});
    const Formation& formation = Party().Controller()->GetFormation();
    // The target "other" leaves out the hero who has the ability, so the bubble appears over 1002.
    const Ref<Effect> ability = Apply(GetHero(1001), *Json::Parse(R"({"properties": {"is_formation_ability": true},
        "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100", "targets": ["other"]}]})"));
    engine::Drawable& layer = *GetHero(1002).Slot()->HeroUIOverlay().BubbleStack().GetAllChildren().back();
    ASSERT_EQ(layer.NumChildren(), 1);
    engine::Drawable& bubble = *layer.GetAllChildren().front();
    bubble.Events().FireMouseOver();
    EXPECT_TRUE(formation.ShownArrows());
    // The pointer is still over the bubble and no event for leaving it is fired, so the arrows
    // have to go because the effect ends.
    ability->UnApplyDestroy();
    EXPECT_FALSE(formation.ShownArrows());
}

namespace
{

// Ends an effect from inside the event that its own keys fire, that is, while it is still being
// applied. The effect must be set before the event can arrive.
struct EndsAtItsFirstKey : base::Object {
    Ref<Effect> effect;
    void End() { effect->UnApplyDestroy(); }
};

}

TEST_F(BattleParty, NoBubbleOfAnAbilityThatItsKeyHasEnded)
{
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}, .watched = true});
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(R"({"properties": {"is_formation_ability": true},
        "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100", "targets": ["other"]}]})"));
    const auto ender = New<EndsAtItsFirstKey>();
    // Made by hand and not with Apply, because the listener has to be bound between making the
    // effect and applying it.
    ender->effect = New<Effect>(Party().Controller(), &GetHero(1001), def, &GetHero(1001));
    Party().GetActiveCampaignData().EventDispatcher().EffectKeyChanged.Add(Bind<&EndsAtItsFirstKey::End>(ender));
    ender->effect->CheckRequirementsAndApply();
    EXPECT_EQ(GetHero(1002).Slot()->HeroUIOverlay().BubbleStack().GetAllChildren().back()->NumChildren(), 0);
}

// Figures are taller than places are apart.
TEST_F(BattleParty, ThePointerMeansTheFigureBelowIt)
{
    Begin({.heroes = {{.id = 1001}, {.id = 1002}, {.id = 1003}}, .watched = true});
    const Formation& formation = Party().Controller()->GetFormation();
    const engine::Drawable& layer = Party().Screen()->CharacterLayer();
    std::vector<Ref<engine::Drawable>> bodies;
    for (const std::int32_t id : {1001, 1002, 1003}) {
        const Ref<engine::Drawable>& body = bodies.emplace_back(New<engine::Drawable>());
        // A box of 60 by 150, moved by half its width and its full height, stands with the middle
        // of its lower edge on the figure's origin.
        body->Sprite().SetAsBox(60, 150, Color::White);
        body->SetPosition({-30, -150});
        GetHero(id).Slot()->HeroGraphic().HeroGraphic().addChild(body);
    }
    // At 0.4 the box measures 24 by 60, yet the same points must find the same slot, so the choice
    // can't depend on the size of the current pose.
    for (const float pose : {1.f, 0.4f}) { // whoever strikes or breathes is still meant
        for (const Ref<engine::Drawable>& body : bodies)
            body->SetScale(pose);
        for (const std::int32_t id : {1001, 1002, 1003})
            for (const float height : {50.f, 75.f, 100.f}) {
                FormationSlot* const slot = GetHero(id).Slot();
                // Upwards is negative y, and the formation expects global coordinates, hence the
                // conversion from the layer.
                const Vector2 at = layer.LocalToGlobal(slot->SlotPosition() - Vector2{0, height});
                EXPECT_EQ(formation.GetSlotPointedAt(at), slot) << id << " at " << height << " in pose " << pose;
            }
    }
    EXPECT_FALSE(formation.GetSlotPointedAt(layer.LocalToGlobal({1500, 100})));
    FormationSlot& large = *GetHero(1001).Slot();
    large.HeroGraphic().SetScale(2); // as adventures do with escorts
    // Twice 150 is 300, so a point 280 above the slot lies within the enlarged figure, though it
    // would be far above one of normal size.
    EXPECT_EQ(formation.GetSlotPointedAt(layer.LocalToGlobal(large.SlotPosition() - Vector2{0, 280})), &large);
}

// The area waits for the graphics of the wipe.
TEST_F(BattleParty, GoesBackAfterAWipe)
{
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}, .area = 2, .watched = true});
    Run(5);
    OverlayDef explosion;
    explosion.GraphicName = "HeroCircle";
    Formation& formation = Party().Controller()->GetFormation();
    // The wipe kills the other hero at once, but the change of area has to wait. Fifteen seconds
    // later the party is one area back, in 1 instead of 2, and alive again.
    formation.ActivateWipeAll(GetHero(1001), explosion);
    EXPECT_FALSE(GetHero(1002).Alive());
    EXPECT_FALSE(formation.ReadyToTransitionAfterWipe());
    Run(15);
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 1);
    EXPECT_TRUE(GetHero(1002).Alive());
}
