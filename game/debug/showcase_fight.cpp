/*
 * Plays an endless battle in which a strike is first only an animation. Its eighth frame calls
 * Blow, which picks a foe and either hits at once or sends a projectile that hits on arrival. Hit
 * lowers the health, and a foe that has none left falls, drops coins and stands up again with full
 * health. The coins report their worth through OnGold only when they reach the counter. The owner
 * must set the callbacks before the first blow and put the fight into the display tree before its
 * first update.
 */
#include "game/debug/showcase_fight.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/hud/hero_rings.h"
#include "game/hud/monster_health_bar.h"
#include "game/visuals/effects/battle_text.h"
#include "game/visuals/effects/melee_hit.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

using Stars = engine::SharedPool<MeleeHit, ShowcaseFight>;

enum Sequence { Idle = 0, Flinch = 3, Fall = 4, Strikes = 3 }; // heroes strike with what makes monsters flinch
constexpr std::int32_t blowFrame = 8;
// Seven heroes taking turns, one every 0.9 seconds, as the showcase's timer calls them: 7 * 0.9 =
// 6.3.
constexpr float timeBetweenBlows = 6.3f; // of one hero
constexpr double foeHealth = 60;

struct Place {
    const char* name;
    float x, y; // from the lower left corner of the fight, on a screen 720 high
    const char* projectile = ""; // none: he strikes by hand
};
// Blow reads the projectile by a fighter's index, so heroes must be filled in exactly this order.
constexpr Place team[]{{"hedda", 470, 120}, {"tamsin", 330, 190, "needle"}, {"orlo", 200, 170, "spark"},
    {"marta", 110, 90, "bee"}, {"bodo", 390, 40}, {"nils", 250, 70}, {"bramble", 570, 60}};
constexpr Place enemies[]{{"burrling", 700, 130}, {"strawjack", 800, 200}, {"bogwink", 870, 50}, {"sloshel", 990, 140}};
// One for each enemy, in the same order: how far above its feet the health bar floats.
constexpr float barHeights[]{130, 205, 125, 170};

// Goes back to idling only after a sequence that ran to its end. One that was cut short leaves the
// figure alone, so that it doesn't disturb what is playing now.
void Play(Drawable& figure, std::int32_t sequence)
{
    engine::PlayWithCallback::Play(figure, sequence, Bind(&figure, [&figure](bool finished) {
        if (finished) {
            figure.SetSequence(Idle);
            figure.gotoAndPlay(0);
        }
    }));
}

// Moves a node in so many seconds.
void Move(Ref<Drawable> node, Vector2 to, float seconds, float height, Callback<void()> arrived)
{
    const Vector2 from = node->Position();
    const auto tween = New<SimpleTween>();
    // A straight line with a parabola on top: it adds nothing at both ends and the full height
    // halfway. With a height of 60, a quarter of the way gives 60 * 4 * 0.25 * 0.75 = 45. It is
    // subtracted because y grows downwards.
    const auto step = [node = node.Get(), from, to, height](float part) {
        node->SetXYUnrounded(
            from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part - height * 4 * part * (1 - part));
    };
    tween->Init(Bind(node, step), SimpleTween::EaseLinear, 0, 1, seconds);
    tween->OnFinish = std::move(arrived);
}

}

ShowcaseFight::ShowcaseFight(float spread)
{
    // From back to front: rings at -1000, figures between -200 and -40, coins 300, projectiles
    // 400, hit effects 450 and 460, bars 500, numbers 1000.
    SetContainerSortMode(SortMode::Z);
    const auto place = [&](const Place& at) {
        Drawable& figure = *engine::AddGraphic(*this, at.name, {at.x * spread, -at.y * spread});
        figure.SetZ(-at.y); // who stands nearer hides the others
        figure.gotoAndPlay(0);
        return Ref<Drawable>(&figure);
    };
    for (std::size_t i = 0; i < std::size(enemies); ++i) {
        Foe& foe = foes.emplace_back();
        foe.figure = place(enemies[i]);
        foe.bar = New<MonsterHealthBar>();
        foe.bar->Init(nullptr, foeHealth);
        // Centred over the figure. The height isn't multiplied by the spread, as the figures keep
        // their size.
        foe.bar->SetPosition(foe.figure->Position() - Vector2{MonsterHealthBar::DefaultBarWidth / 2, barHeights[i]});
        foe.bar->SetZ(500);
        addChild(foe.bar);
    }
    for (const Place& at : team) {
        Fighter& fighter = heroes.emplace_back();
        fighter.rings = New<HeroRings>();
        fighter.rings->SetPosition({at.x * spread, -at.y * spread});
        fighter.rings->SetZ(-1000);
        fighter.rings->SetHealth(1, 1, 0);
        addChild(fighter.rings);
        fighter.figure = place(at);
        // The damage belongs to this frame and not to the start of the strike, so that it comes
        // when the blow is seen to land.
        fighter.figure->SetFrameEvent(Strikes, blowFrame, Bind<&ShowcaseFight::Blow>(this));
        fighter.figure->Events().MouseClick.Add(Bind<&ShowcaseFight::Clicked>(this));
    }
    engine::EnterFrameManager::Instance().Add(this, Bind<&ShowcaseFight::Update>(this));
}

// A fight that was taken off the screen by a rebuild signs itself off here. The rings fill with
// the rest since the last blow, up to 1: after 3.15 seconds they are half full.
void ShowcaseFight::Update(float elapsed)
{
    if (!HasParent())
        return engine::EnterFrameManager::Instance().Remove(this);
    for (Fighter& hero : heroes) {
        hero.rest += elapsed;
        hero.rings->SetAttack(std::min(1.f, hero.rest / timeBetweenBlows));
    }
}

void ShowcaseFight::NextAttack()
{
    Strike(*heroes[turn++ % heroes.size()].figure);
}

// Leaves the turn as it is. The blows still spread over the foes, because Blow adds each hero's
// index.
void ShowcaseFight::StrikeTogether()
{
    for (const Fighter& hero : heroes)
        Strike(*hero.figure);
}

void ShowcaseFight::Strike(Drawable& hero)
{
    Play(hero, Strikes);
}

void ShowcaseFight::Blow(Drawable& hero)
{
    const auto index = static_cast<std::size_t>(
        std::ranges::find(heroes, &hero, [](const Fighter& fighter) { return fighter.figure.Get(); }) - heroes.begin());
    heroes[index].rest = 0;
    // The turn was already raised by NextAttack. Hedda's first blow has turn 1 and index 0 and
    // goes to foe 1; tamsin's has turn 2 and index 1 and goes to foe 3, provided no other turn
    // starts before the blow lands.
    Foe& foe = foes[(turn + index) % foes.size()];
    // Fixed when the blow starts: a level gained while the projectile is flying doesn't count for
    // it.
    const Quad damage = DamageOf(hero.Name());
    const std::string_view projectile = team[index].projectile;
    if (projectile.empty())
        return Hit(foe, damage);
    const Ref<Drawable> flying = engine::AddGraphic(*this, projectile, hero.Position() + Vector2{40, -60});
    flying->gotoAndPlay(0);
    flying->SetZ(400);
    const Vector2 aim = foe.figure->Position() - Vector2{20, 50};
    const Vector2 way = aim - flying->Position();
    // From radians to degrees. The y is negated because it grows downwards: a way of {100, -100}
    // points up to the right and gives 45.
    flying->SetRotation(std::atan2(-way.y, way.x) * 57.3f);
    // The time follows from the distance, at 1100 units a second, so 550 take half a second. The
    // foe is held by reference, which requires that foes never grows after the constructor.
    Move(flying, aim, way.Length() / 1100, 0, Bind(this, [this, &foe, flying, damage, projectile, aim] {
        flying->RemoveFromParent();
        Hit(foe, damage);
        const Ref<Drawable> scatter = engine::AddGraphic(*this, base::Concat(projectile, "_hit"), aim);
        scatter->SetZ(460);
        scatter->SetStopAtEnd(true);
        scatter->AnimationCompleted = [](Drawable& played) { played.RemoveFromParent(); };
        scatter->gotoAndPlay(0);
    }));
}

void ShowcaseFight::Hit(Foe& foe, Quad damage)
{
    engine::SoundPlayer::Instance().PlaySound("hit", 0.2f);
    const Vector2 place = foe.figure->Position();
    // The star is borrowed from a shared pool, and its callback gives it back.
    const Ref<MeleeHit> star = Stars::Instance().GetNextObject();
    star->Play(
        place + Vector2{0, 20}, Bind(&Stars::Instance(), [star] { Stars::Instance().ReturnObject(star); }), *this, 450);
    ShowNumber({place.x, foe.bar->Y() - 34}, damage);
    foe.bar->SetHealth(foe.bar->Health() - damage, true, true);
    // At level 1 a blow takes 12 of 60, so the fifth one no longer gets past this line.
    if (foe.bar->Health() > 0)
        return Play(*foe.figure, Flinch);
    DropGold(place, damage);
    Drawable& figure = *foe.figure;
    // Unlike in Play, the flag is ignored: even a fall that was cut short ends with the foe on its
    // feet and its health refilled.
    engine::PlayWithCallback::Play(figure, Fall, Bind(&figure, [&figure, bar = foe.bar](bool) {
        figure.SetSequence(Idle);
        figure.gotoAndPlay(0);
        bar->SetHealth(foeHealth, false, false);
        bar->Hide();
    }));
}

void ShowcaseFight::ShowNumber(Vector2 place, Quad amount)
{
    const Ref<Drawable> number = engine::AddLabel(*this, engine::Utils::FormatBigNumber(amount), "Zhavarr26");
    number->SetTint(BattleText::Damage);
    BattleText::AddEdge(*number);
    // Only now is the width of the text known, so the label is centred after it was made.
    number->SetPosition(place - Vector2{number->TextWidth() / 2, 0});
    number->SetZ(1000);
    Move(number, number->Position() - Vector2{0, 46}, 0.7f, 0,
        Bind(number, [node = number.Get()] { node->RemoveFromParent(); }));
}

// --- Gold hops out, lies a moment and flies to the counter

void ShowcaseFight::DropGold(Vector2 place, Quad worth)
{
    // The worth of the last blow is split evenly: 60 gives five coins of 12. Each starts at
    // another frame, so they don't turn in step, and leaves the ground 0.08 seconds after the one
    // before, so they reach the counter one by one.
    constexpr int coins = 5;
    for (int i = 0; i < coins; ++i) {
        const Ref<Drawable> coin = engine::AddGraphic(*this, "gold_small", place - Vector2{0, 30});
        coin->gotoAndPlay(i);
        coin->SetZ(300);
        const Vector2 ground = place + Vector2{engine::LooksJitter(130), 14 + engine::LooksJitter(30)};
        Move(coin, ground, 0.45f, 60, Bind(this, [this, coin, share = worth / coins, i] {
            New<engine::SimpleTimer>(
                0.6f + 0.08f * static_cast<float>(i), Bind(this, [this, coin, share] { FlyToCounter(coin, share); }));
        }));
    }
}

void ShowcaseFight::FlyToCounter(Ref<Drawable> coin, Quad worth)
{
    // The counter is given in screen units and the coin moves in those of the fight, hence the
    // conversion. The gold is credited on arrival, so the number rises as the coin vanishes.
    Move(coin, GlobalToLocal(GoldCounter), 0.5f, 40, Bind(this, [this, coin, worth] {
        coin->RemoveFromParent();
        OnGold(worth);
    }));
}

}
