/*
 * Tests a hero who gains stacks from weather, describes his quest bonus, changes mood when a
 * companion dies and throws a bolt that jumps between monsters. Weather is set through the
 * controller, while deaths and moves go through heroes and slots. Results are read from
 * description texts, saved statistics, overlay tints and lost health. The bolt test runs on two
 * fixtures, watched and unwatched, which must give the same numbers.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/battle/weather_key.h"
#include "game/defs/battle/area_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/merovin/merovin_rapid_fire_description_handler.h"
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"
#include "game/effects/heroes/merovin/merovin_weather_stacks_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t chainBolt = 91260;

struct Merovin : HeroArena {
    explicit Merovin(bool watched = true)
        : HeroArena("merovin", {.heroes = {{1001, 5, {9607, 9608}}, {1002}, {1003}}, .watched = watched})
    {
    }

    void Bring(WeatherType weather, WeatherChangeSource source = WeatherChangeSource::HeroUlt)
    {
        Party().Controller()->SetWeather(weather, {}, source);
    }
    // Gives lost health in units of one bolt, so it holds for monsters that came with 1e9 health.
    double Taken(const Monster& monster) const { return double((1e9 - monster.Health()) / Damage(chainBolt)); }
    void BoltJumps();
};

struct MerovinUnseen : Merovin {
    MerovinUnseen() : Merovin(false) { }
};

}

TEST_F(Merovin, LearnsFromTheWeather)
{
    const Ref<Effect> ability = Grant(91260);
    const auto description = [this] { return MerovinWeatherStacksHandler::GetDescription(&hero); };
    // Snow is brought three times and Fog twice, yet both end at 2, so the last Snow adds nothing.
    // SnowingOnly gets no line of its own, and the total is 2 + 2 = 4.
    for (const WeatherType weather : {WeatherType::None, WeatherType::Snow, WeatherType::SnowingOnly, WeatherType::Fog,
             WeatherType::Snow, WeatherType::Fog, WeatherType::Snow})
        Bring(weather);
    EXPECT_EQ(description(), "Snow Stacks: 2\nFog Stacks: 2\n");
    EXPECT_EQ(UserData::Instance().StatHandler().MerovinTotalWeatherStacks, 4);

    // The source matters: weather that comes with setting an area doesn't count where the party
    // has already been, so the text stays the same.
    Bring(WeatherType::Rain, WeatherChangeSource::NewAreaSet);
    EXPECT_EQ(description(), "Snow Stacks: 2\nFog Stacks: 2\n") << "the party has been here";
    Bring(WeatherType::None);
    // Catching up adds stacks without live weather changes. The 4 counted before were all Snow and
    // Fog, but now Rain has 1 and None has 2, and the highest area recorded is 25.
    ActiveEffectKeyHandler::GetHandler<MerovinWeatherStacksHandler>(&hero)->CatchUp(
        {Party().GetActiveCampaignData(), 20, 25, 0, 0});
    EXPECT_EQ(Party().StatHandler().MerovinWeatherStacks.Get(WeatherType::Rain), 1);
    EXPECT_EQ(Party().StatHandler().MerovinWeatherStacks.Get(WeatherType::None), 2);
    EXPECT_EQ(Party().StatHandler().MerovinHighestAreaContributedToWeatherStacks, 25);
    ability->UnApplyDestroy();
}

TEST_F(Merovin, DescribesRapidFire)
{
    EXPECT_EQ(MerovinRapidFireDescriptionHandler::GetDescription(&hero), "");
    const Ref<Effect> ability = Grant(91261);
    // Above 100 the amount splits: 135 gives a certain 2x and 135 - 100 = 35% for 3x. At 50 there
    // is one chance for 2x, and 0 prints no digit before the percent sign.
    for (const auto& [amount, expected] : std::initializer_list<std::pair<double, std::string_view>>{
             {135, "Chance for at least 2x quest progress: 100%\nChance for 3x quest progress: 35%"},
             {50, "Chance for 2x quest progress: 50%"}, {0, "Chance for 2x quest progress: %"}}) {
        ability->BaseEffectKey().SetEffectAmount(amount);
        EXPECT_EQ(MerovinRapidFireDescriptionHandler::GetDescription(&hero), expected);
    }
    ability->UnApplyDestroy();
}

TEST_F(Merovin, IsAngryWhenAFriendFalls)
{
    OverlayDef look;
    look.ManualGraphic = "merovin_storm_sorcerer_underlay";
    // Looks in the slot where the hero stands now, so the answer follows him when he moves. An
    // empty string means that the slot has no such overlay.
    const auto glow = [&](std::int32_t id) -> std::string {
        const Overlay* const overlay = GetHero(id).Slot()->GetOverlay(look);
        return overlay ? std::string(overlay->Graphic().Tint().HexDigits()) : "";
    };
    const Ref<Effect> mood = Grant(91262), underlays = Grant(91263);
    Monster& monster = Come({900, 450});
    // Plays a whole attack by hand: damage, the ended event, then release. The attack isn't
    // touched after FinishedUse, and the monster is asked last, when each step has had its effect.
    const auto isWeaker = [&] {
        HeroAttackInstance& attack = BeginAttack();
        attack.DamageMonsterTarget(&monster.TargetReference(), 1, 1);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
        return monster.EffectKeys().HasEffect("increase_monster_damage"_sym, ParentMode::DontIncludeParents);
    };
    Run(0.3);
    EXPECT_EQ(glow(1001), "");
    EXPECT_EQ(glow(1002), Color(0, 1, 0, 1).HexDigits());
    // Asked before the death, because the same monster is used again and could still carry the
    // effect from an angry attack.
    EXPECT_FALSE(isWeaker());
    // The tint turns from green to red at once, without running time. The hero's own slot has no
    // glow, only his neighbour's is checked here.
    GetHero(1003).KillHero(false);
    EXPECT_EQ(glow(1002), Color(1, 0, 0, 1).HexDigits());
    EXPECT_TRUE(isWeaker());
    EXPECT_EQ(MerovinSurpriseMoodAngryHandler::GetDescription(&hero), "Active: {Yes}#00FF00");
    GetHero(1003).RestoreHealth(false);
    EXPECT_EQ(MerovinSurpriseMoodAngryHandler::GetDescription(&hero), "Active: {No}#FF0000");
    // The old slot is emptied first, then he takes the place of 1002, and 1003 moves into the slot
    // he left. The glow must now be around his new place: none under him, one under 1003.
    FormationSlot &before = Place(), &after = *GetHero(1002).Slot();
    before.Init(nullptr);
    after.Init(&hero);
    before.Init(&GetHero(1003));
    Run(0.3);
    EXPECT_EQ(glow(1001), "") << "he has changed places";
    EXPECT_NE(glow(1003), "");
    // Removing the underlays alone clears the glow, although the mood effect is still applied.
    underlays->UnApplyDestroy();
    EXPECT_EQ(glow(1003), "");
    mood->UnApplyDestroy();
}

void Merovin::BoltJumps()
{
    Monster &first = Come({900, 450}), &second = Come({1100, 450}), &third = Come({1300, 450});
    // The bolt hits seven times in all: 3 on the first monster and 2 on each of the others. It
    // also leaves a thunderstorm behind.
    Strike(chainBolt, 12);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(Taken(first), 3, 1e-9);
    EXPECT_NEAR(Taken(second), 2, 1e-9);
    EXPECT_NEAR(Taken(third), 2, 1e-9);
    EXPECT_EQ(Party().Controller()->GetWeatherType(), WeatherType::Thunderstorm);
}

TEST_F(Merovin, BoltJumpsFromOneToTheOther)
{
    BoltJumps();
}

TEST_F(MerovinUnseen, BoltJumpsFromOneToTheOther)
{
    BoltJumps();
}
