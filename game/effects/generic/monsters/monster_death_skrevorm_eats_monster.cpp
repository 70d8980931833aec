/*
 * Plays a death in which the static monster Skrevorm comes in, bites the dying monster and carries
 * it off towards its home. GoInternal starts two movements of equal length, and Arrived waits for
 * both before BringToMouth adds a short pull to Skrevorm's way back. Swallowed then splashes blood
 * and finishes the death. Eater holds what was changed on Skrevorm and undoes it once Skrevorm is
 * home and has been let go, so the handler can be deactivated at any stage of the meal.
 */
#include "game/effects/generic/monsters/monster_death_skrevorm_eats_monster.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_additional_graphic_layer.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

constexpr std::int32_t biteAttack = 296;
constexpr float meetingTime = 2; // seconds until both have arrived

// The details of the attack with which Skrevorm also grabs heroes.
Json DetailsOfBite()
{
    // Without the attack or its animation info the result is empty, and the offsets and the speed
    // read from it later fall back to their defaults.
    const AttackDef* const attack = OstvarsGameDataSet::Instance().GetAttackDefByID(biteAttack);
    return attack && attack->AnimationInfo()
        ? attack->AnimationInfo()->AttackFrameSequences.front()->AllData["special_attack_handler"_sym]
        : Json();
}

// The eater walks home more slowly on narrow screens.
float SpeedHome()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // At 1920 by 1080 the width is just 16:9 and the speed about 200; at 2400 by 1080 the extra
    // 480 make it 248.
    return 200 + 0.1f * std::max(0.f, float(screen.ScreenWidth) - float(screen.ScreenHeight) * 1.7777778f);
}

}

// Skrevorm during its meal. It goes home and becomes a usual static monster again also when its victim is gone, and
// while it moves its movement keeps it.
class MonsterDeathSkrevormEatsMonster::Eater : public base::Object
{
public:
    // Home is taken from the monster's position now, before Come moves it away.
    explicit Eater(Monster& monster) : monster(&monster), home(monster.Position())
    {
        monster.SetManuallyMovingMonster("skrevormeat"_sym, true);
        monster.SetPauseAttacks(true);
        HoldLayer(false);
    }

    void Come(Vector2 from, Vector2 to, Callback<void()> arrived)
    {
        engine::Drawable& graphic = monster->MonsterGraphic();
        graphic.SetSequence(monster->AnimationFrames().AttackB());
        // Holds the first frame of the bite during the approach; BiteAndGoHome lets it play.
        graphic.gotoAndStop(0);
        comeMovement.Start(from, to, meetingTime, {}, std::move(arrived), Bind(this, [this] { Place(comeMovement); }));
    }

    void BiteAndGoHome()
    {
        if (monster) {
            monster->MonsterGraphic().SetStopAtEnd(true);
            monster->MonsterGraphic().play();
        }
        GoHome();
    }

    void LetGo()
    {
        // After a normal bite Skrevorm is already on its way, and this only notes that the meal is
        // over. If the handler is deactivated during the approach, Skrevorm turns round here
        // without biting.
        hasEaten = true;
        if (!goesHome)
            GoHome();
        CheckDone();
    }

    Vector2 WayBack() const { return place - turnedAt; } // how far it has come since it turned round
    Vector2 Position() const { return place; }
    float Z() const { return monster ? monster->Z() : place.y; }

private:
    void GoHome()
    {
        // Stopping the approach keeps its arrival from being reported once Skrevorm has turned
        // round.
        comeMovement.Stop();
        goesHome = true;
        // WayBack measures from this point, so it is set before the way home begins.
        turnedAt = place;
        homeMovement.Start(place, home, SpeedHome(), {},
            Bind(this,
                [this] {
                    isHome = true;
                    CheckDone();
                }),
            Bind(this, [this] { Place(homeMovement); }));
    }

    void Place(const LineMovement& movement)
    {
        place = {movement.X(), movement.Y()};
        if (monster)
            monster->SetPosition(place);
    }

    void HoldLayer(bool held)
    {
        if (auto* const layer = dynamic_cast<MonsterAdditionalGraphicLayer*>(monster->FirstLayer()))
            layer->HoldInPlace(held);
    }

    void CheckDone()
    {
        // Coming home and being let go can happen in either order, so both call this and the
        // second one completes it. Clearing the monster at the end makes sure that it is done
        // once.
        if (!isHome || !hasEaten || !monster)
            return;
        HoldLayer(true);
        monster->SetManuallyMovingMonster("skrevormeat"_sym, false);
        monster->SetPauseAttacks(false);
        monster->ResumeAnimation(); // the bite has stopped at its end
        monster->DoneTransitioning();
        monster = nullptr;
    }

    Weak<Monster> monster;
    const Vector2 home;
    Vector2 place;
    Vector2 turnedAt;
    bool goesHome = false;
    bool isHome = false;
    bool hasEaten = false;
    LineMovement comeMovement{true};
    LineMovement homeMovement;
};

void MonsterDeathSkrevormEatsMonster::GoInternal()
{
    if (!DoAtDeathActions(false))
        return;
    Monster* const skrevorm = controller->GetArea().ActivateStaticMonster("skrevorm"_sym);
    // If Skrevorm can't be activated there is no meal, and the death finishes at once.
    if (!skrevorm)
        return DoDeathFinishedActions(true);
    bite = DetailsOfBite();
    arrived = 0;
    const Rect& playArea = controller->PlayAreaRect().PlayArea();
    // In a play area 1280 wide and 600 high with its top at 100, they meet around (1200, 400).
    const Vector2 target = {playArea.width - 80, playArea.y + playArea.height / 2};
    const Vector2 offset
        = {float(SafeRead::Int(bite, "line_up_offset_x"_sym)), float(SafeRead::Int(bite, "line_up_offset_y"_sym))};
    eater = New<Eater>(*skrevorm);
    RunTo(target);
    // Skrevorm starts 10000 to the right of its offset, yet takes the same two seconds as the
    // victim.
    eater->Come(
        {offset.x + 10000, skrevorm->Y()}, target + offset, Bind<&MonsterDeathSkrevormEatsMonster::Arrived>(this));
}

void MonsterDeathSkrevormEatsMonster::RunTo(Vector2 target)
{
    monster->SetFlipped(true);
    monster->SetAnimation("walk"_sym, true);
    runMovement.Start(monster->Position(), target, meetingTime, {},
        Bind<&MonsterDeathSkrevormEatsMonster::Arrived>(this),
        Bind(this, [this] { monster->SetPosition({runMovement.X(), runMovement.Y()}); }));
}

void MonsterDeathSkrevormEatsMonster::Arrived()
{
    // Either of the two may arrive first; the second one starts the bite.
    if (++arrived == 2)
        BringToMouth();
}

void MonsterDeathSkrevormEatsMonster::BringToMouth()
{
    monster->Pause();
    // Has to come before the victim's movement starts, since that adds WayBack, which counts from
    // the turn made here.
    eater->BiteAndGoHome();
    const Vector2 from = monster->Position();
    const Vector2 way = {float(SafeRead::Int(bite, "bring_to_mouth_move_x"_sym)), 0};
    bringToMouthMovement.Start(from, from + way, SafeRead::Float(bite, "bring_to_mouth_move_speed"_sym), {},
        Bind<&MonsterDeathSkrevormEatsMonster::Swallowed>(this), Bind(this, [this] {
            // If the pull has moved the victim by 30 and Skrevorm has gone 200 since turning, the
            // victim is 230 from where it was bitten.
            monster->SetPosition(eater->WayBack() + Vector2{bringToMouthMovement.X(), bringToMouthMovement.Y()});
            monster->SetZ(eater->Z() + 1);
        }));
}

void MonsterDeathSkrevormEatsMonster::Swallowed()
{
    monster->Resume();
    // The splash needs the eater's place, so it comes before Deactivate, which gives the eater up.
    blood.Splash(*controller, eater->Position(), eater->Z());
    Deactivate(); // the monster may stay, to rise again
    DoDeathFinishedActions(true);
}

void MonsterDeathSkrevormEatsMonster::Deactivate()
{
    runMovement.Stop();
    bringToMouthMovement.Stop();
    // Skrevorm is released, not stopped: it still walks home and is restored there.
    if (const Ref<Eater> ended = std::exchange(eater, nullptr))
        ended->LetGo();
}

}
