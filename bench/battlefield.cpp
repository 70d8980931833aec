// A battle on the screen. Without arguments it holds ten heroes, a hundred monsters and three hundred drops, and prints
// what a frame costs the processor. To look at: bench_battlefield PICTURE.png [SECONDS [AREA [LEVEL_OF_FIRST_HERO
// [BETWEEN [HERO [RECORD]]]]]]. With BETWEEN it takes a picture each so many seconds: PICTURE.png1.png … HERO, an id
// from 1001 to 1010, shows his ultimate attack whenever he can. With RECORD, such as tests/game/heroes/zerevos.json, he
// has its abilities and attack.
#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/demo_graphics.h"
#include "game/debug/journey.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/drops/goober_manager.h"
#include "platform/files/files.h"
#include "platform/graphics/renderer.h"
#include "playserver/server.h"
#include "tests/support/battle/battle_runner.h"

#include <cstdio>
#include <ctime>
#include <filesystem>

using base::operator""_sym;

namespace
{

constexpr std::int32_t manyMonsters = 100, manyDrops = 300;
constexpr std::int32_t crowdsArea = 61; // its monsters survive until they are healed
constexpr double warmUp = 8; // seconds until all graphics are there

// What the command line asks for; the values here stand for arguments left out.
struct Wish {
    std::string picture; // none: a crowd is measured
    // Game time at which the program quits.
    double seconds = 20;
    std::int32_t area = 1;
    std::int32_t level = 30; // later heroes have less
    double between = 0; // seconds
    std::int32_t hero = 0;
    std::string record;
};

double ProcessorTime() // of this thread, in milliseconds
{
    timespec time{};
    // Counts only the time this thread was running, so waiting and the work of other threads stay
    // out.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// The game with a BattleRunner inside. StartGame builds the battle; then each frame prepares the
// field, updates and draws, with the last two timed; Quitting prints the medians and takes the
// last picture.
class Battlefield : public game::GameManager
{
public:
    Battlefield(std::string server, Wish wish) : server(std::move(server)), wish(std::move(wish)) { }

    void GameUpdate() override
    {
        // Without a picture the field is kept full for measuring. This stands outside Measure, so
        // filling up isn't counted as part of the frame.
        if (wish.picture.empty())
            FillUp();
        else
            ShowUltimate();
        Measure(updates, [this] { GameManager::GameUpdate(); });
        if (battle->Now() >= wish.seconds)
            platform::Application::Quit();
    }
    void Draw() override
    {
        // Called before each drawing, so that the counts printed at the end are those of the last
        // frame alone.
        platform::Renderer::TakeCounts();
        Measure(drawings, [this] { GameManager::Draw(); });
        // The number of pictures also serves as the clock: with 2 seconds between, the first comes
        // after second 8, the next after second 10.
        if (wish.between > 0 && !wish.picture.empty() && battle->Now() > warmUp + wish.between * pictures)
            game::TakePicture(base::Concat(wish.picture, ++pictures, ".png"));
    }
    void Quitting() override
    {
        // The median, since a few slow frames would distort a mean. It reorders the list, which
        // must not be empty; of four times it takes the third smallest.
        const auto median = [](std::vector<double>& times) {
            std::ranges::nth_element(times, times.begin() + std::ssize(times) / 2);
            return times[times.size() / 2];
        };
        game::OstvarsGameController& party = *battle->Party().Controller();
        // Both lists stay empty if the run ends during the warm-up.
        if (!updates.empty() && !drawings.empty())
            std::printf("%zu monsters, %d drops: %.2f ms a frame, and %.2f ms to hand it to the graphics\n",
                party.GetArea().ActiveMonsters().size(), party.GetGooberManager().ActiveGooberCount(), median(updates),
                median(drawings));
        const platform::Renderer::Counts& last = platform::Renderer::GetCounts();
        std::printf("the last frame: %d objects, %d triangles, %d draw calls, %d cameras, %d blits\n", last.objects,
            last.triangles, last.drawCalls, last.cameras, last.blits);
        if (!wish.picture.empty())
            game::TakePicture(wish.picture);
    }

protected:
    void StartGame() override
    {
        game::ReadDemoGraphics(server);
        battle.emplace(*rootDrawable);
        battle->Logs = false;
        battle->UseDemoContent();
        if (!wish.record.empty()) {
            // The record's definitions must be known before the battle begins; its abilities are
            // handed over afterwards, when the hero exists.
            battle->Define(platform::ReadFile(wish.record).value());
            DrawUnknownGraphics();
        }
        BattleRunner::Start party{.area = wish.picture.empty() ? crowdsArea : wish.area, .gold = 500};
        // Levels fall by a tenth from hero to hero: from 30 for the first down to 3 for the last.
        // The lower limit matters below 10, where the division would give the last one level 0.
        for (std::int32_t id = 1001; id <= 1010; ++id)
            party.heroes.push_back({.id = id, .level = std::max(1, wish.level * (1011 - id) / 10)});
        battle->Begin(party);
        if (!wish.record.empty())
            HandOver(battle->GetHero(wish.hero), *base::Json::Parse(*platform::ReadFile(wish.record)));
        const engine::EngineSettings& screen = engine::EngineSettings::Instance();
        battle->Party().Screen()->Resize(screen.ScreenWidth, screen.ScreenHeight); // with its interface
    }

private:
    template <class Code>
    void Measure(std::vector<double>& into, const Code& code)
    {
        const double before = ProcessorTime();
        code();
        // Asked after the code has run: there is no battle before StartGame, and the frames of the
        // warm-up would count loading.
        if (battle && battle->Now() > warmUp)
            into.push_back(ProcessorTime() - before);
    }

    // The demo lacks most heroes' graphics: parcels show where they would be.
    void DrawUnknownGraphics()
    {
        engine::GraphicFactory& factory = engine::GraphicFactory::Instance();
        parcel = factory.GetGraphicDefByID(20304);
        // Its sequences are lent to other graphics, so it must stay loaded.
        parcel->AllowUnload = false;
        // Listens before the loading is started below, so the event can't be missed.
        parcel->OnLoaded.Add(base::Bind<&Battlefield::ParcelLoaded>(this));
        // Graphics asked for before the parcel is there wait in `unknown`; later ones are served
        // at once.
        factory.DrawUnknown = base::Bind(this, [this](engine::GraphicDef& graphic) {
            unknown.push_back(&graphic);
            if (parcel->IsLoaded())
                ParcelLoaded();
        });
        factory.LoadGraphicByID(parcel->ID);
    }
    void ParcelLoaded()
    {
        // Empties the list before the loop: SetLoaded may lead to requests for more graphics, and
        // adding them to the list being walked would break the loop.
        for (const base::Ref<engine::GraphicDef>& graphic : std::exchange(unknown, {})) {
            graphic->Sequences = parcel->Sequences;
            graphic->SetLoaded();
        }
    }

    static void HandOver(game::Hero& hero, const base::Json& record)
    {
        // Creates each ability as an effect from the hero on himself. The definitions are looked
        // up by id, so Define must have read the same record before.
        for (const base::Json& ability : record["effect_defines"_sym].Items()) {
            const auto effect = base::New<game::Effect>(hero.Controller(), &hero,
                game::OstvarsGameDataSet::Instance().GetEffectDefByID(ability.Read("id"_sym, 0)), &hero);
            effect->SetOwner(&hero);
            effect->CheckRequirementsAndApply();
        }
        // Only the first attack of the record is used.
        if (const auto attacks = record["attack_defines"_sym].Items(); !attacks.empty())
            hero.SetNewUltimateAttack(attacks.front().Read("id"_sym, 0), false);
    }

    void ShowUltimate()
    {
        // Id 0 means that no hero was asked for.
        game::Hero* const hero = wish.hero ? &battle->GetHero(wish.hero) : nullptr;
        if (!hero || !hero->UltimateAttack())
            return;
        // Made ready first, then queued. As this happens before each update, the hero needn't wait
        // until the attack gets ready by itself.
        hero->SetUltimateAttackReady();
        hero->UltimateAttack()->Queue();
    }

    // Nobody dies, and nothing is picked up for long.
    void FillUp()
    {
        game::OstvarsGameController& party = *battle->Party().Controller();
        game::Area& area = party.GetArea();
        // There is nothing to fill while the area isn't active.
        if (!area.Active())
            return;
        party.GetFormation().RestoreHeroHealth(true);
        area.HealAllMonstersPercent(100);
        const base::Rect& ground = party.PlayAreaRect().PlayArea();
        // Spreads things without chance, so that runs are alike. 37 and 61 share no factor with
        // 100, so a hundred numbers give a hundred places. Number 3 has 111 % 100 = 11, which is
        // 0.4 + 0.55 * 0.11, or about 46 percent of the width.
        const auto place = [&](std::size_t number) {
            return base::Vector2{ground.x + ground.width * (0.4f + 0.55f * float(number * 37 % 100) / 100),
                ground.y + ground.height * (0.2f + 0.75f * float(number * 61 % 100) / 100)};
        };
        // Adds at most one monster per update, so the crowd builds up during the warm-up. The
        // kinds take turns, from 2001 to 2008.
        if (const std::size_t count = area.ActiveMonsters().size(); count < manyMonsters) {
            const std::int32_t kind = 2001 + std::int32_t(count % 8);
            if (game::MonsterDef* const def = game::OstvarsGameDataSet::Instance().GetMonsterDefByID(kind))
                area.ActivateMonster(area.GetAreaLevel()->CreateMonsterDef(*def), nullptr, place(count), true)
                    ->DoneTransitioning(); // a monster in transition isn't drawn
        }
        // Drops are topped up in the same way, at a place that depends on how many there are.
        if (const std::int32_t count = party.GetGooberManager().ActiveGooberCount(); count < manyDrops)
            party.GetGooberManager().AddGoldGoobers(1000, place(std::size_t(count)), 10);
    }

    const std::string server;
    const Wish wish;
    // Empty until StartGame, since the runner needs the root drawable.
    std::optional<BattleRunner> battle;
    // Milliseconds of processor time, one number per frame after the warm-up.
    std::vector<double> updates, drawings;
    int pictures = 0;
    // Null unless a record was given.
    engine::GraphicDef* parcel = nullptr;
    // Graphics that wait for the parcel; the references keep them alive until then.
    std::vector<base::Ref<engine::GraphicDef>> unknown;
};

}

int main(int count, char** arguments)
{
    Wish wish;
    // A first argument with "--" leaves the picture empty, so the crowd is measured.
    if (count > 1 && !std::string_view(arguments[1]).starts_with("--")) // tools/bench has switches for others
        wish.picture = arguments[1];
    // atof gives 0 for a text that isn't a number, and the battle would then quit at its first
    // update.
    if (count > 2)
        wish.seconds = std::atof(arguments[2]);
    if (count > 3)
        wish.area = std::atoi(arguments[3]);
    if (count > 4)
        wish.level = std::atoi(arguments[4]);
    if (count > 5)
        wish.between = std::atof(arguments[5]);
    if (count > 6)
        wish.hero = std::atoi(arguments[6]);
    if (count > 7)
        wish.record = arguments[7];
    const std::string data = std::filesystem::temp_directory_path() / "ostvars-battlefield";
    // Lives in main and is declared before the program, so it is there until the game has ended.
    playserver::Server server({.data = data + "/accounts", .content = "build/content"});
    std::string error;
    // Has to succeed before the program is made, which is given the server's address.
    if (!server.Start(error)) {
        std::fprintf(stderr, "%s\n", error.c_str());
        return 1;
    }
    const auto program = base::New<Battlefield>(server.Address(), wish);
    return platform::Application::Run({.window = {.title = "battlefield", .width = 1920, .height = 1080},
                                          .display = platform::Application::Display::OffScreen,
                                          .resources = "build/content",
                                          .data = data,
                                          // a picture takes longer to write than the time between two
                                          .fixedStep = wish.between > 0 ? 1.f / 60 : 0},
        *program);
}
