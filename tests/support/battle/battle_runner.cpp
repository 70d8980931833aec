/*
 * Runs the game in fixed steps without showing it, and writes the party's events into a log. A
 * constructor sets the random numbers and reads the definitions, to which Define adds; Begin gives
 * them to the game together with an account made from the Start, and sets up the party; Run then
 * moves the clock and the engine pass by pass. Definitions changed after Begin stay outside the
 * game until LoadDefinitions is called. The game itself lives in singletons, so runners are used
 * one after another, not side by side.
 */
#include "tests/support/battle/battle_runner.h"

#include "base/clock.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/app/frame.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_old.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_data_handler.h"
#include "platform/app/time.h"
#include "platform/app/window.h"
#include "platform/files/files.h"
#include "platform/web/web_request.h"

#include <filesystem>

using namespace game;
using base::Concat;

namespace
{

constexpr std::int64_t beginning = 1'704'110'400'000; // 2024-01-01 12:00 UTC
constexpr int width = 1920, height = 1080;

// The first of these keys that a record has is its identity. A table whose records use another key
// needs it here, or Define can't tell them apart and FindDefinition finds none.
Json IdOf(const Json& record)
{
    for (const base::Symbol key :
        {"id"_sym, "effect_key_id"_sym, "sound_id"_sym, "affiliation_id"_sym, "collection_quest_id"_sym})
        if (record.Has(key))
            return record[key];
    return {};
}

// Read once for all the tests of a program.
const Json& DemoContent()
{
    // The first call fills this, and later ones return the same tables. A file hero.json becomes
    // the table hero_defines, the name under which the server's form has it.
    static const Json content = [] {
        Json tables;
        for (const auto& file : std::filesystem::directory_iterator("content/tables"))
            if (file.path().extension() == ".json")
                tables.Set(base::Symbol(Concat(file.path().stem().string(), "_defines")),
                    Json::Parse(platform::ReadFile(file.path().string()).value()).value());
        return tables;
    }();
    return content;
}

// As figures have them, and nothing to see.
Ref<engine::SpriteSequenceDef> MakeSequence(std::size_t frames)
{
    // The four lists have one entry for each frame, and Length says the same number. They must
    // stay equal, since a frame's index is used for all of them.
    const auto sequence = base::New<engine::SpriteSequenceDef>();
    sequence->TextureIDs.assign(frames, -1);
    sequence->CenterPoints.assign(frames, {});
    sequence->Rects.assign(frames, {0, 1, 1, 1});
    sequence->PixelRects.assign(frames, {0, 0, 100, 150});
    sequence->Length = std::int32_t(frames);
    return sequence;
}

// Every graphic becomes a figure, also those that are only named in code.
void DrawFigures(engine::Drawable& root, std::size_t sequences, std::size_t frames)
{
    // These sequences are made once and shared by all graphics. Only the first is made anew for
    // each, or a frame added for one graphic would turn up in the others. There must be at least
    // one sequence.
    std::vector<Ref<engine::SpriteSequenceDef>> shared;
    for (std::size_t i = 0; i < sequences; ++i)
        shared.push_back(MakeSequence(frames));
    engine::GraphicFactory::Instance().DrawUnknown = Bind(&root, [shared, frames](engine::GraphicDef& graphic) {
        graphic.Sequences = shared;
        graphic.Sequences[0] = MakeSequence(frames); // portraits add frames to it
        graphic.AllowUnload = false; // there is no file to load it again
        graphic.SetLoaded();
    });
}

// Turns the events of a party into lines of the log. Monsters are numbered in the order of their coming.
class Recorder : public base::Object
{
public:
    Recorder(ActiveCampaignEventDispatcher& events, std::function<void(std::string_view)> log) : log(std::move(log))
    {
        events.AreaChanged.Add(Bind<&Recorder::AreaChanged>(this));
        events.AreaCompleted.Add(Bind<&Recorder::AreaCompleted>(this));
        events.AreaFailed.Add(Bind<&Recorder::AreaFailed>(this));
        events.MonsterSpawned.Add(Bind<&Recorder::MonsterSpawned>(this));
        events.MonsterDamaged.Add(Bind<&Recorder::MonsterDamaged>(this));
        events.MonsterKilledPreDeactivate.Add(Bind<&Recorder::MonsterKilled>(this)); // later its life is another
        events.GoldGained.Add(Bind<&Recorder::GoldGained>(this));
        events.HeroAttackStarted.Add(Bind<&Recorder::HeroAttackStarted>(this));
        events.HeroDamaged.Add(Bind<&Recorder::HeroDamaged>(this));
        events.HeroHealed.Add(Bind<&Recorder::HeroHealed>(this));
        events.HeroKilled.Add(Bind<&Recorder::HeroKilled>(this));
        events.HeroRevived.Add(Bind<&Recorder::HeroRevived>(this));
        events.HeroLevelChanged.Add(Bind<&Recorder::HeroLevelChanged>(this));
        events.UpgradePurchased.Add(Bind<&Recorder::UpgradePurchased>(this));
    }

private:
    void AreaChanged(ActiveCampaignData&, AreaLevel&, AreaLevel& to) { log(Concat("area ", to.Level())); }
    void AreaCompleted(ActiveCampaignData&, AreaLevel& area) { log(Concat("area ", area.Level(), " completed")); }
    void AreaFailed(ActiveCampaignData&, AreaLevel& area) { log(Concat("area ", area.Level(), " failed")); }
    void MonsterSpawned(ActiveCampaignData&, Monster& monster) { log(Concat(NameOf(monster), " comes")); }
    void MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad, Quad taken, IEffectSource* source)
    {
        log(Concat(NameOf(monster), " loses ", taken.ToString(), By(source)));
    }
    void MonsterKilled(ActiveCampaignData&, Monster& monster) { log(Concat(NameOf(monster), " dies")); }
    void GoldGained(ActiveCampaignData&, Quad amount) { log(Concat("gold +", amount.ToString())); }
    void HeroAttackStarted(ActiveCampaignData&, Hero& hero, HeroAttackInstance& attack)
    {
        log(Concat(NameOf(hero), " begins ", attack.GetAttackDef()->Name));
    }
    void HeroDamaged(ActiveCampaignData&, Hero& hero, double, double lost)
    {
        log(Concat(NameOf(hero), " loses ", lost));
    }
    void HeroHealed(ActiveCampaignData&, Hero& hero, double, double gained)
    {
        log(Concat(NameOf(hero), " gains ", gained));
    }
    void HeroKilled(ActiveCampaignData&, Hero& hero) { log(Concat(NameOf(hero), " is down")); }
    void HeroRevived(ActiveCampaignData&, Hero& hero) { log(Concat(NameOf(hero), " is up again")); }
    void HeroLevelChanged(ActiveCampaignData&, Hero& hero, std::int32_t level)
    {
        log(Concat(NameOf(hero), " has level ", level));
    }
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef& upgrade) { log(Concat("upgrade ", upgrade.ID)); }

    static std::string NameOf(const Hero& hero) { return hero.Def().Name(); }
    std::string NameOf(Monster& monster)
    {
        // A monster gets its number at the first event that names it. They are counted across all
        // kinds: after Rat 1 and Rat 2 a bat is Bat 3. The key is weak, so that the log keeps no
        // monster alive.
        const Weak<Monster> life = &monster;
        if (!numbers.Contains(life))
            numbers.Add(life, numbers.Count() + 1);
        return Concat(monster.Def().Name, " ", *numbers.Find(life));
    }
    static std::string By(IEffectSource* source)
    {
        // Damage may come from no source or from one that isn't a hero. The line then ends after
        // the amount.
        const Hero* hero = source ? source->AsHero() : nullptr;
        return hero ? Concat(" by ", NameOf(*hero)) : std::string();
    }

    const std::function<void(std::string_view)> log;
    Dictionary<Weak<Monster>, std::int32_t> numbers;
};

}

// All three sources of chance get the seed before the body runs, so whatever it draws while
// setting up is already repeatable.
BattleRunner::BattleRunner(std::int32_t seed)
    : luck(base::SharedRandom(), base::SeededRandom(seed)),
      engineLuck(base::EngineRandom(), base::SeededRandom(seed)),
      looksLuck(engine::LooksRandom(), base::SeededRandom(seed))
{
    // Each runner starts at the same moment and with the same size of window, so that a log
    // doesn't depend on the hour or the machine.
    platform::Time::Reset();
    platform::Time::SetWallClock(beginning);
    platform::Window::OpenNull(width, height);
    engine::EngineSettings& settings = engine::EngineSettings::Instance();
    settings.WebRoot = "http://127.0.0.1:9/"; // nobody answers, and no name is looked up, which may take seconds
    settings.ScreenWidth = width;
    settings.ScreenHeight = height;
    root = base::New<engine::Drawable>();
    engine::Drawable::SetRoot(root);
    engine::Drawable::GlobalSettings().FastRenderMode = true;
    // These three must keep their order: MakeGraphics calls the function that DrawFigures sets,
    // for the graphics that ReadTables brings.
    DrawFigures(*root, 8, 10);
    ReadTables();
    MakeGraphics();
}

// `drawn` is what later makes the destructor, UseDemoContent and SetUpParty leave alone what
// belongs to the owner of the screen. Clock, window and engine settings stay as they are.
BattleRunner::BattleRunner(engine::Drawable& screen, std::int32_t seed)
    : root(&screen),
      drawn(true),
      luck(base::SharedRandom(), base::SeededRandom(seed)),
      engineLuck(base::EngineRandom(), base::SeededRandom(seed)),
      looksLuck(engine::LooksRandom(), base::SeededRandom(seed))
{
    ReadTables();
}

void BattleRunner::ReadTables()
{
    const auto tables = platform::ReadFile("tests/game/battle/definitions.json");
    if (!tables)
        throw std::runtime_error("there are no definitions: battles are played in the project's folder");
    // Goes through Define as a test's own records do, so a file that names an id twice has the
    // second record laid over the first.
    Define(*tables);
}

BattleRunner::~BattleRunner()
{
    // The clock, the window and the requests belong to whoever made the screen.
    if (drawn)
        return;
    platform::WebRequest::Stop(); // saves that nobody answers
    platform::Time::Reset();
    platform::Window::Close();
}

void BattleRunner::Run(double seconds, double step)
{
    platform::Time::SetFixedStep(float(step));
    // Rounded and not cut: 0.3 / 0.1 is a little less than 3 in doubles, and cutting would lose a
    // pass. Run(60) makes 600 passes, and less than half a step makes none.
    for (std::int64_t passes = std::llround(seconds / step); passes > 0; --passes) {
        // The clock moves before the pass, so that what asks for the time during the pass gets the
        // new one.
        platform::Time::BeginFrame();
        engine::RunPass({float(step), float(step), false});
    }
}

double BattleRunner::Now() const
{
    return platform::Time::RealtimeSinceStartup();
}

void BattleRunner::Log(std::string_view what)
{
    std::string time = base::FormatNumber(Now(), "0.00");
    // Fills up to seven characters: "3.20" gets three blanks. From "10000.00" on there is nothing
    // to fill, and since sizes are unsigned, 7 - 8 would be a huge number without the check.
    time.insert(0, time.size() < 7 ? 7 - time.size() : 0, ' ');
    log += base::Concat(time, "  ", what, "\n");
}

void BattleRunner::Define(std::string_view tables)
{
    std::string error;
    const auto added = Json::Parse(tables, &error);
    // The outermost value must be an object of tables. Anything else stops here, before a
    // definition has changed.
    if (!added || !added->AsDictionary())
        throw std::runtime_error("these definitions can't be read: " + error);
    for (const auto& [table, records] : *added->AsDictionary()) {
        // A table that isn't known yet starts as an empty list, so that the lookup below finds
        // one.
        if (!definitions.Has(table.AsSymbol()))
            definitions.Set(table.AsSymbol(), Json::List());
        Json::List& known = *definitions.AsDictionary()->Find(table)->AsList();
        for (const Json& record : records.Items()) {
            // `known` also has what this call has added so far, so records of one call can build
            // on each other.
            const auto same = std::ranges::find_if(known, [&](const Json& old) { return IdOf(old) == IdOf(record); });
            if (same == known.end())
                known.push_back(record);
            else
                for (const auto& [key, value] : *record.AsDictionary())
                    same->Set(key.AsSymbol(), value);
        }
    }
}

void BattleRunner::UseDemoContent()
{
    // Replaces everything, also what Define has added, so a test's own records must come after
    // this call.
    definitions = DemoContent();
    // A catch-up may take 1.5 real seconds for an area. Here the clock runs with the game: that would be eight passes.
    Json progress = (*FindDefinition("game_rule_defines"_sym, 6))["rule"_sym];
    progress.Set("max_ticks_per_step"_sym, 24'000'000);
    // The rule goes the way of any other record, and the other fields of record 6 stay. That
    // record must exist in the demo content.
    Define(base::Concat(R"({"game_rule_defines": [{"id": 6, "rule": )", progress.Write(), "}]}"));
    // The new tables name other graphics, which need figures before they are used. A screen that
    // was given has its own.
    if (!drawn)
        MakeGraphics();
}

void BattleRunner::UseLongFigures()
{
    // Twelve sequences of 120 frames from now on. MakeGraphics then goes over the graphics again,
    // so that those with short figures get long ones; a later UseDemoContent makes long ones too.
    DrawFigures(*root, 12, 120);
    MakeGraphics();
}

const Json* BattleRunner::FindDefinition(base::Symbol table, std::int32_t id) const
{
    const std::span<const Json> records = definitions[table].Items();
    // Compares by IdOf, so tables with other id keys work as well. The pointer leads into the
    // table: a Define that adds a record there may move it, so it shouldn't be kept over such a
    // call.
    const auto found = std::ranges::find(records, Json(id), IdOf);
    return found == records.end() ? nullptr : &*found;
}

void BattleRunner::LoadDefinitions(std::initializer_list<base::Symbol> tables)
{
    Json wanted;
    for (const base::Symbol table : tables)
        wanted.Set(table, definitions[table]);
    game::OstvarsGameDataSet::Instance().ReadData(tables.size() > 0 ? wanted : definitions, true);
}

void BattleRunner::MakeGraphics()
{
    for (const Json& record : definitions["graphic_defines"_sym].Items()) {
        const auto set = base::New<engine::GraphicDefNameSet>(record);
        engine::GraphicFactory& factory = engine::GraphicFactory::Instance();
        factory.AddGraphicName(*set);
        // Called by hand, so that each graphic of the table has its figure before anything asks
        // for it. The name has to be added first, as the graphic is looked up by it.
        factory.DrawUnknown(*factory.GetGraphicDefByName(set->Name));
    }
}

// Later values win: first come the fixed ones, then the plain fields of the Start, and last its
// party and account texts.
Json BattleRunner::Account(const Start& start)
{
    Json heroes = Json::List(), formation = Json::List();
    for (const Member& member : start.heroes) {
        Json upgrades = Json::List();
        for (const std::int32_t upgrade : member.upgrades)
            upgrades.Append(upgrade);
        Json hero;
        hero.Set("hero_id"_sym, member.id);
        hero.Set("owned"_sym, 1);
        hero.Set("level"_sym, member.level);
        hero.Set("game_instance_id"_sym, 1);
        // Copied here and moved only in the next line. The other way round, the choices would be
        // left without their list.
        hero.Set("specialization_choices"_sym, upgrades);
        hero.Set("upgrades"_sym, std::move(upgrades));
        heroes.Append(std::move(hero));
        formation.Append(member.id);
    }
    Json answer = *Json::Parse(R"({"success": true, "details": {"multi_instance_backend": true, "show_tos": false,
        "is_new_game": 0, "instance_id": 1, "use_new_save_handler": true, "options": {"auto_progress": 1, "cinematic_speed": 6}, "loot": [],
        "stats": {"resets": 0, "forced_tutorial_done": 1}, "active_game_instance_id": 1}})");
    Json party = *Json::Parse(R"({"game_instance_id": 1, "current_adventure_id": 9001, "click_level": 0, "stats": {},
        "seconds_since_last_save": 0, "offline_progress_required": false, "seconds_since_reset": 0, "buffs": []})");
    party.Set("current_area"_sym, start.area);
    party.Set("highest_area"_sym, start.area);
    party.Set("gold"_sym, start.gold);
    party.Set("formation"_sym, std::move(formation));
    // Sets outer fields only. A party text of {"gold": 50} beats start.gold, and an account text
    // with "heroes" replaces the whole list made above.
    const auto tell = [](Json& to, std::string_view more) {
        const Json fields = Json::Parse(more).value();
        for (const auto& [key, value] : *fields.AsDictionary())
            to.Set(key.AsSymbol(), value);
    };
    tell(party, start.party);
    answer.Set("current_time"_sym, base::Clock::Now() / 1000);
    Json details = answer["details"_sym];
    details.Set("heroes"_sym, std::move(heroes));
    details.Set("game_instances"_sym, Json::List{std::move(party)});
    // Comes after the party is in place, so an account text with "game_instances" replaces that as
    // well, and start.party with it.
    tell(details, start.account);
    answer.Set("details"_sym, std::move(details));
    return answer;
}

BattleRunner::Start BattleRunner::TenHeroes(std::int32_t level, std::int32_t area) const
{
    Start party{.area = area};
    // Upgrades are looked up in the definitions as they are now, so UseDemoContent must come
    // first. At level 10 one that requires 10 is taken and one that requires 11 isn't; a record
    // that names no level counts as 0. They keep the table's order, which decides where the last
    // one counts.
    for (std::int32_t id = 1001; id <= 1010; ++id) {
        party.heroes.push_back({.id = id, .level = level});
        for (const Json& upgrade : definitions["upgrade_defines"_sym].Items())
            if (upgrade.Read("hero_id"_sym, 0) == id && upgrade.Read("required_level"_sym, 0) <= level)
                party.heroes.back().upgrades.push_back(upgrade.Read("id"_sym, 0));
    }
    return party;
}

void BattleRunner::Begin(const Start& start)
{
    // The definitions go in before the account, whose heroes and upgrades are only ids that refer
    // to them.
    LoadDefinitions();
    Game::Instance().ClearGameInstances(); // makes the parties; the account asks for the one in front
    UserData& user = UserData::Instance();
    user.ReadUserData(Account(start));
    user.InitActive();
    SetUpParty(start);
    // This is how Run reaches the party: in each pass its screen is updated first, and then its
    // data handlers, with the same elapsed time.
    engine::EnterFrameManager::Instance().Add(party, Bind(party, [party = party.Get()](float elapsed) {
        party->Screen()->Update(elapsed);
        for (UserInstanceDataHandler* const handler : party->DataHandlers())
            handler->Update(elapsed, false);
    }));
}

void BattleRunner::SetUpParty(const Start& start)
{
    Game& game = Game::Instance();
    party = game.ActiveValdrunsInstance();
    party->Init(game, game.GetScreenController());
    root->addChild(party->Screen());
    // Listens before the party gets its user and is set up, so that events of the setup are logged
    // too. Logs is read only here: changing it after Begin has no effect.
    if (Logs)
        recorder = New<Recorder>(party->Events(), [this](std::string_view what) { Log(what); });
    party->SetUserInstance(*UserData::Instance().GetInstanceData(1), false, false, false);
    // On a screen that was given the battle is watched, whatever the Start says.
    const bool isWatched = drawn || start.watched;
    if (!isWatched)
        party->offlineHandler->OLD_SetupBGProgress(0);
    party->SetupInstance(false);
    if (!isWatched) { // a catch-up that nobody ends
        // This follows SetupInstance, so the handler is made for a party that is complete. It has
        // to be in its place before Setup is called through the party.
        party->mode = GameInstanceMode::OfflineProgress;
        party->offlineHandler = OfflineProgressHandlerOLD::MakeChosen(*party);
        party->offlineHandler->Setup();
    }
    // On a screen that was given `blind` is passed over, since there the looks are wanted.
    if (!drawn && start.blind)
        party->headless = HeadlessMode::Global;
    // Comes last, so that those who listen find the mode and the handler as they will stay.
    party->Events().FireGameStarted();
}

void BattleRunner::BeginCatchUp(std::int32_t seconds)
{
    // The handler learns the seconds before it starts. This only begins the catch-up: the caller
    // must go on with Run until the handler has simulated them all. Begin must have been called,
    // as there is no party before.
    party->offlineHandler->OLD_SetupBGProgress(seconds);
    party->mode = GameInstanceMode::BackgroundProgress;
    party->offlineHandler->Start();
}

Hero& BattleRunner::GetHero(std::int32_t id) const
{
    // Takes the hero's id, not the slot in the formation. The account given to Begin must have
    // this hero, since the result is used without a check.
    return *UserData::Instance().HeroHandler().GetHeroByID(id);
}
