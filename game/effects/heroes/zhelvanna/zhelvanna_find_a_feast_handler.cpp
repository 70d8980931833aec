/*
 * Sends the hero off the field after a spell without attacks on her and returns her with extra
 * monsters. The calm timer restarts whenever she is attacked; when it elapses, wantsToRun is set
 * and AttackEnded starts the run once she is not attacking. A run is a chain of callbacks: RunOut,
 * a tween past the right edge, the away timer, RunIn, a tween home, Arrive. BeBack ends a run at
 * whatever stage it has reached, since an area change, her death, a slot change or removal of the
 * effect can break in.
 */
#include "game/effects/heroes/zhelvanna/zhelvanna_find_a_feast_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

void ZhelvannaFindAFeastHandler::AddEffect()
{
    using H = ZhelvannaFindAFeastHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroAttacked, Bind<&H::HeroAttacked>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::BeBack>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroLeft>(this));
    listen(campaignEvents->HeroRevived, Bind<&H::HeroRevived>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroLeft>(this));
    WaitForCalm();
}

void ZhelvannaFindAFeastHandler::RemoveEffect()
{
    BeBack();
}

// --- How many monsters

double ZhelvannaFindAFeastHandler::Monsters() const
{
    return static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100;
}

std::pair<std::int32_t, std::int32_t> ZhelvannaFindAFeastHandler::GetSpawnRange(Hero* of)
{
    const auto* const handler = GetHandler<ZhelvannaFindAFeastHandler>(of);
    const double expected = handler ? handler->Monsters() : 0;
    // With an amount of 250 the expected number is 2.5 and the range is 2 to 3. For a whole number
    // both ends are equal, and without a handler both are 0.
    return {static_cast<std::int32_t>(std::floor(expected)), static_cast<std::int32_t>(std::ceil(expected))};
}

float ZhelvannaFindAFeastHandler::GetExtraChance(Hero* of)
{
    const auto* const handler = GetHandler<ZhelvannaFindAFeastHandler>(of);
    // The fraction that is left above the lower number, as a percentage: 2.5 gives 50. It is the
    // same chance that BringMonsters rolls against.
    return handler ? static_cast<float>(std::fmod(handler->Monsters(), 1) * 100) : 0;
}

void ZhelvannaFindAFeastHandler::BringMonsters()
{
    Area& area = controller->GetArea();
    const double expected = Monsters(), sure = std::floor(expected);
    // The comparison adds 1 when the roll falls below the fraction: for 2.5 there are 2 sure
    // monsters and a third in half of the cases.
    const std::int32_t count = static_cast<std::int32_t>(sure) + (engine::Utils::RandomFloat() < expected - sure);
    AreaLevel& level = *area.GetAreaLevel();
    // The kind is drawn anew for each monster. A draw without a result or without a definition is
    // skipped, so fewer than count may come.
    for (std::int32_t i = 0; i < count; ++i)
        if (const auto kind = engine::Utils::GetRandom(level.GetAreaDef().Monsters))
            if (const MonsterDef* const def = OstvarsGameDataSet::Instance().GetMonsterDefByID(*kind)) {
                // The tag goes on a copy, because the definition in the data set is shared and
                // other monsters of that kind must not carry it.
                const Ref<MonsterDef> brought = def->Copy();
                brought->DefaultTags.Add("zhelvanna_find_a_feast"_sym); // rules of the area may ask for it
                area.SpawnMonster(level.CreateMonsterDef(*brought));
            }
}

// --- When she runs

bool ZhelvannaFindAFeastHandler::IsActive(Hero* of)
{
    const auto* const handler = GetHandler<ZhelvannaFindAFeastHandler>(of);
    return handler && handler->IsAbilityActive();
}

bool ZhelvannaFindAFeastHandler::IsAbilityActive() const
{
    const Area& area = controller->GetArea();
    return hero && hero->Alive() && area.GetAreaLevel() && !area.GetAreaLevel()->IsBossArea()
        && std::ranges::none_of(area.ActiveMonsters(), &Monster::IsStaticMonster);
}

float ZhelvannaFindAFeastHandler::Seconds(Symbol name, std::int32_t usual) const
{
    // The lower limit of 1 keeps a zero or negative value in the data from giving a timer or tween
    // no duration, and Run divides by this result.
    return static_cast<float>(std::max(1, SafeRead::Int(Data(), name, usual)));
}

void ZhelvannaFindAFeastHandler::WaitForCalm()
{
    StartTimer(calm, Seconds("time"_sym, 15), Bind(this, [this] {
        wantsToRun = true;
        // Tries at once, for the case that she is idle now. If she is attacking, the flag stays
        // set and the HeroAttackEnded event tries again.
        AttackEnded();
    }));
}

void ZhelvannaFindAFeastHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked)
{
    if (&attacked == hero)
        WaitForCalm();
}

void ZhelvannaFindAFeastHandler::AttackEnded()
{
    // The event comes for other heroes' attacks too, so both conditions are checked here and not
    // taken from the event.
    if (!wantsToRun || hero->Attacking())
        return;
    wantsToRun = false;
    // If the run is not possible now, the whole wait begins again instead of trying at each
    // attack's end.
    if (!IsAbilityActive() || !Character())
        WaitForCalm();
    else if (!runner)
        RunOut();
}

void ZhelvannaFindAFeastHandler::HeroLeft(ActiveCampaignData&, Hero& gone)
{
    if (&gone == hero)
        BeBack();
}

void ZhelvannaFindAFeastHandler::HeroRevived(ActiveCampaignData&, Hero& revived)
{
    // A countdown may have gone on through her death; it is kept and not started over.
    if (&revived == hero && !calm.Active())
        WaitForCalm();
}

// --- The run

void ZhelvannaFindAFeastHandler::RunOut()
{
    // From here until BeBack, runner marks the run in progress. It also tells BeBack that there
    // are locked animations and paused attacks to undo.
    runner = Character();
    runner->RestoreDefaultPosition();
    PauseAttacks(AttacksPausedFlags::All);
    hero->AnimationsLocked = true;
    Run(true, Bind(this, [this] {
        StartTimer(away, Seconds("offscreen_time"_sym, 2), Bind<&ZhelvannaFindAFeastHandler::RunIn>(this));
    }));
}

void ZhelvannaFindAFeastHandler::RunIn()
{
    BringMonsters();
    ShowFood();
    // Minus the absolute value gives a mirrored figure whatever the sign was before, where a plain
    // negation could turn her back.
    runner->SetScaleX(-std::abs(runner->ScaleX()));
    Run(false, Bind<&ZhelvannaFindAFeastHandler::Arrive>(this));
}

// The time without a hit begins anew, also if somebody hit her on the way.
void ZhelvannaFindAFeastHandler::Arrive()
{
    BeBack();
    WaitForCalm();
}

void ZhelvannaFindAFeastHandler::Run(bool out, Callback<void()> arrived)
{
    constexpr std::int32_t runningOut = 4, runningIn = 5; // sequences of her figure
    constexpr float stride = 7; // for each frame
    const float seconds = Seconds("transition_time"_sym, 2);
    // The far end lies 100 units beyond the play area's right edge, so that she is past it when
    // the tween stops.
    const float home = runner->DefaultPosition.x, end = controller->PlayAreaRect().PlayArea().Right() + 100;
    const float speed = std::abs(end - home) / seconds, ground = controller->GetArea().ScrollSpeed();
    engine::Drawable& figure = runner->HeroGraphic();
    // The legs keep pace with the ground, which scrolls while she runs. With 800 units in 2
    // seconds and a scroll speed of 50, she gets (400 + 50) / 7, about 64 frames per second, on
    // the way out and 350 / 7 = 50 on the way in. The limit of 0 matters when the ground is faster
    // than she is.
    figure.SetFramerate(std::max(0.f, out ? speed + ground : speed - ground) / stride);
    figure.SetStopAtEnd(false);
    figure.SetSequence(out ? runningOut : runningIn);
    figure.gotoAndPlay(0);
    way.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    way.Init(Bind(this,
                 [this](float x) {
                     runner->SetHeroPos({x, runner->Y()}, false);
                     // There is no food on the way out, nor in headless parties.
                     if (food) {
                         food->SetPosition(runner->Position() - Vector2{0, 75});
                         food->ParticleLayer().SetZ(runner->Z() - 0.25f);
                     }
                 }),
        engine::SimpleTween::EaseLinear, out ? home : end, out ? end : home, seconds);
    way.OnFinish = std::move(arrived);
}

void ZhelvannaFindAFeastHandler::BeBack()
{
    // Both clocks stop first, so that neither can move the figure or begin the next leg after she
    // has been put back.
    away.Stop();
    way.Stop();
    if (const Ref<ParticleSystem> dropped = std::exchange(food, nullptr))
        dropped->Deactivate();
    // Taking the pointer out makes a second call skip this block, so one run resumes the attacks
    // only once.
    if (const Ref<FormationCharacter> figure = std::exchange(runner, nullptr).Get()) {
        hero->AnimationsLocked = false;
        figure->HeroGraphic().SetFramerate(30);
        figure->RestoreDefaultPosition();
        figure->SetNormalGraphicState();
        ResumeAttacks();
    }
    if (!calm.Active() && hero && hero->Alive()) // else she waits from her revival on
        WaitForCalm();
}

void ZhelvannaFindAFeastHandler::ShowFood()
{
    engine::Drawable* const layer = CharacterLayer();
    if (!layer || gameInstance->IsHeadless())
        return;
    food = New<ParticleSystem>();
    food->SetParticleGraphics(std::array<std::string, 6>{"Effect_AppleSnack", "Effect_BreadSnack", "Effect_CheeseSnack",
        "Effect_DrumstickSnack", "Effect_ToeMuffinSnack", "Effect_VedbreadSnack"});
    food->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    food->InitialVelocity = {0, -250};
    food->VelocityJitter = {100, 100};
    food->RotationJitter = 360;
    food->SpawnRate = 10;
    food->ExtraVelocityLerp.Add({0, 0}, 0);
    food->ExtraVelocityLerp.Add({0, 500}, 1);
    // The snacks stay opaque for the first three quarters of their life and fade out in the last.
    food->AlphaLerp.Add(1, 0);
    food->AlphaLerp.Add(1, 0.75f);
    food->AlphaLerp.Add(0, 1);
    // The particle layer and the system are added to the character's layer as two separate
    // children, so both have to be removed.
    food->OnFinished = Bind(food, [](ParticleSystem& eaten) {
        eaten.ParticleLayer().RemoveFromParent();
        eaten.RemoveFromParent();
    });
    layer->addChild(&food->ParticleLayer());
    layer->addChild(food);
    food->Activate(gameInstance);
}

}
