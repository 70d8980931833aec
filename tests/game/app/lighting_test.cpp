#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/platform/razer_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/dialogs/settings/general_settings_panel.h"
#include "game/user/party/reset_info.h"
#include "tests/game/battle/battle_world.h"

namespace game
{

namespace
{

constexpr Color32 black{}, red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, dead{20, 20, 20};

struct Lights : LightingDevice {
    State Start() override { return state; }
    void ShowKeyboard(const KeyboardFrame& frame) override { keyboard = frame; }
    void Show(Part part, Color32 color) override { parts[std::size_t(part)] = color; }
    void ShowLamp(std::int32_t index, Color32 color) override { lamps[std::size_t(index)] = color; }

    // The keys lie row by row, 22 to a row: Key(1, 2) is index 24 and Key(5, 21) is 131.
    Color32 Key(std::int32_t row, std::int32_t column) const { return keyboard.Keys[std::size_t(row * 22 + column)]; }

    // What Start answers; a test sets it to Missing to play a computer without such a device.
    State state = State::Ready;
    KeyboardFrame keyboard;
    std::array<Color32, 3> parts;
    std::array<Color32, Lamps> lamps;
};

// The device is shared between the test and the manager, so the test can read the colors that the
// manager sent.
struct Lighting : BattleWorld {
    const Ref<Lights> lights = New<Lights>();

    RazerManager& Begin()
    {
        BattleWorld::Begin({.heroes = {{1001, 5}, {1002, 5}}});
        GameSettings::Instance().SetRazerSupport(true);
        RazerManager::Install(New<RazerManager>(lights));
        RazerManager& manager = *RazerManager::Existing();
        manager.Init(*Party().Controller());
        // Draws the first frame without letting time pass, so that tests can compare colors at
        // once.
        manager.Update(0);
        return manager;
    }
};

}

TEST_F(Lighting, KeysShowWhatTheyDo)
{
    RazerManager& manager = Begin();
    EXPECT_EQ(lights->Key(0, 1), blue) << "Escape";
    // Kept as the color of a key that has nothing to do just now: 51 is a fifth of full red.
    const Color32 others = lights->Key(1, 8);
    EXPECT_EQ(others, (Color32{51, 0, 0})) << "7, without a hero";
    // 7 is at column 8, so the keys 1 and 2 are at columns 2 and 3, one for each hero. A ready
    // attack shows green, and a killed hero's key is gray although the hero has an attack.
    GetHero(1001).SetNewUltimateAttack(3002, false);
    GetHero(1002).SetNewUltimateAttack(3004, false);
    GetHero(1001).SetUltimateAttackReady();
    GetHero(1002).KillHero(false);
    UserOptions::Instance().SetAutoProgress(Party(), false);
    manager.Update(0);
    EXPECT_EQ(lights->Key(1, 2), green);
    EXPECT_EQ(lights->Key(1, 3), dead);
    EXPECT_EQ(lights->Key(3, 6), others) << "G";
    UserOptions::Instance().SetAutoProgress(Party(), true);
    manager.Update(0);
    EXPECT_EQ(lights->Key(3, 6), green);

    // Switching off darkens the keys at the next Update, and switching on again lights them
    // without another Init.
    GameSettings::Instance().SetRazerSupport(false);
    manager.Update(1);
    EXPECT_EQ(lights->Key(0, 1), black);
    GameSettings::Instance().SetRazerSupport(true);
    manager.Update(1);
    EXPECT_EQ(lights->Key(0, 1), blue);
}

TEST_F(Lighting, EventsFlashAndEnd)
{
    RazerManager& manager = Begin();
    ActiveCampaignEventDispatcher& events = Party().Events();
    AreaLevel& area = *Party().GetActiveCampaignData().CurrentArea();
    // Escape rests at blue, so another color there means that an effect is running. Each call lets
    // 0.1 seconds pass, which counts towards the effect's time.
    const auto flashes = [&] {
        manager.Update(0.1f);
        return lights->Key(0, 1) != blue;
    };
    events.FireAreaFailed(area);
    EXPECT_TRUE(flashes());
    EXPECT_EQ(lights->parts[0], (Color32{127, 0, 0}));
    // With the 0.1 before and the 0.1 in flashes, 1.4 seconds have passed since the area failed.
    manager.Update(1.2f);
    EXPECT_FALSE(flashes()) << "its time is over";

    Hero& hero = GetHero(1001);
    hero.SetNewUltimateAttack(3002, false);
    const auto begin = [&](std::int32_t attack) -> HeroAttackInstance& {
        return HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.OwnAttack(attack), true);
    };
    HeroAttackInstance &ultimate = begin(3002), &usual = begin(3001);
    events.FireHeroAttackStarted(hero, ultimate);
    EXPECT_TRUE(flashes());
    EXPECT_EQ(lights->lamps[1], lights->parts[0]);
    EXPECT_EQ(lights->lamps[2], black);
    // The end of another attack by the same hero must not stop the flash; the instance has to be
    // the one that began it.
    events.FireHeroAttackEnded(hero, usual);
    EXPECT_TRUE(flashes()) << "it was another attack";
    events.FireHeroAttackEnded(hero, ultimate);
    EXPECT_FALSE(flashes());
    events.FireHeroAttackStarted(hero, ultimate);
    // Init drops effects that are still running, even though no end was ever fired for this
    // attack.
    manager.Init(*Party().Controller());
    EXPECT_FALSE(flashes()) << "play has begun anew";
    // The test took these two attacks itself, so it has to finish them itself.
    ultimate.FinishedUse();
    usual.FinishedUse();

    events.FireHeroTransitionOffComplete();
    // Two neighboring keys differ here because the effect moves across the keyboard: after 0.75
    // seconds Escape is dark while the key before it is still lit.
    manager.Update(0.75f);
    EXPECT_EQ(lights->Key(0, 1), black);
    EXPECT_NE(lights->Key(0, 0), black) << "the band has begun to leave";
    manager.Update(1);
    EXPECT_FALSE(flashes());

    const Ref<ResetInfo> reset = New<ResetInfo>();
    reset->GameInstance = &Party();
    reset->AdventureBeforeReset = Party().GetActiveCampaignData().GetAdventureDef();
    // This effect lasts until the reset screen closes.
    events.FireAdventureReset(*reset);
    EXPECT_TRUE(flashes());
    events.FireResetScreenClosed();
    EXPECT_FALSE(flashes());
}

TEST_F(Lighting, LampsFillUpWhileTheGameLoads)
{
    GameSettings::Instance().SetRazerSupport(true);
    const Ref<RazerManager> manager = New<RazerManager>(lights);
    // The lit lamps don't grow evenly with the progress: half of it lights one, and the fourth
    // comes at 1. Progress beyond 1, like the 7 here, lights no more than 1 does.
    for (const auto& [progress, lit] : {std::pair(0.f, 0), {0.5f, 1}, {0.9f, 3}, {1.f, 4}, {7.f, 4}}) {
        manager->LoadingScreenUpdate(progress);
        EXPECT_EQ(std::ranges::count(lights->lamps, lights->parts[0]), lit) << progress;
    }
    EXPECT_EQ(lights->Key(5, 21), green);
}

TEST_F(Lighting, IsOfferedOnlyWhereThereIsSome)
{
    // Makes a new panel each time, so its rows follow the manager and device as they are now.
    const auto isOffered = [] {
        const auto page = New<GeneralSettingsPanel>();
        return std::ranges::any_of(
            page->GetAllChildren(), [](const engine::Drawable* row) { return row->Name() == "Razer Support"; });
    };
    EXPECT_FALSE(isOffered());
    RazerManager::Install(New<RazerManager>(lights));
    EXPECT_TRUE(isOffered());
    lights->state = LightingDevice::State::Missing;
    // The wish in the settings isn't enough: without a device the row stays away.
    GameSettings::Instance().SetRazerSupport(true);
    EXPECT_FALSE(isOffered());
}

TEST(RazerEffects, ChangeWithTime)
{
    const Ref<base::Object> owner = New<base::Object>();
    int ends = 0;
    const Callback<void()> done = Bind(owner, [&] { ++ends; });
    // Each call is given the time since the last one, and the effect adds them up. After 1 of 2
    // seconds the color is halfway, {100, 50, 0}; past the end it stays at the goal, and done is
    // called once, not at each later call.
    const auto fade = RazerEffects::Fade(black, {200, 100, 0}, 2, done);
    EXPECT_EQ(fade(1), (Color32{100, 50, 0}));
    EXPECT_EQ(fade(5), (Color32{200, 100, 0}));
    EXPECT_EQ(fade(5), (Color32{200, 100, 0}));
    EXPECT_EQ(ends, 1);
    // The wrapper paints the whole keyboard in one color, so the first and last keys stand for the
    // rest.
    const auto breath = RazerEffects::GetKeyboardEffectFromColorEffect(RazerEffects::Breathe(red, black, 1, 2, done));
    EXPECT_EQ(breath(1).Keys.front(), black);
    EXPECT_EQ(breath(0.5f).Keys.back(), black) << "and back";
    // 102 is 0.4 of 255.
    EXPECT_EQ(breath(0.4f).Keys.back(), (Color32{102, 0, 0}));
    // Still the 1 from the fade, since only 1.9 seconds have been given to the breath. The next
    // two calls bring it to 2.3, past its end.
    EXPECT_EQ(ends, 1);
    breath(0.2f);
    breath(0.2f);
    EXPECT_EQ(ends, 2);
}

}
