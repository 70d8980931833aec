// The abilities and attacks of each hero who has a record beside this file, in the hands of a demo hero to whom
// everything happens: he falls, leaves, changes his skin, his abilities and the area in the middle of it. Whatever
// begins must end, and nobody may complain.
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"

#include <filesystem>
#include <typeindex>
#include <unordered_map>

using namespace game;

namespace
{

constexpr std::int32_t heroID = 1001, skinID = 1;

// GoogleTest takes only letters, digits and underscores here, so a path such as
// tests/game/heroes/pazzu.json is cut down to pazzu. The file stems must therefore keep to these
// and be unique.
std::string NameOf(const testing::TestParamInfo<std::string>& file)
{
    return std::filesystem::path(file.param).stem().string();
}

// Gives an event a fixed object and method to bind, while what happens can be exchanged in
// between. With no function set End does nothing, so it can be bound before the moment has come.
struct Ender : base::Object {
    std::function<void()> end;
    void End() const
    {
        if (end)
            end();
    }
};

class Parade : public BattleParty, public testing::WithParamInterface<std::string>
{
protected:
    Parade() : record(*Json::Parse(platform::ReadFile(GetParam()).value()))
    {
        UseDemoContent();
        Define(record.Write());
        UseLongFigures();
        Logs = false;
        Start start = TenHeroes(40, 3);
        start.watched = true;
        Begin(start);
        hero = &GetHero(heroID);
        // Remembered here because his own Slot() is no help once a mishap has emptied the place;
        // the same slot takes him back.
        place = hero->Slot();
    }

    // An empty list is a valid answer: PassesBy then takes the ultimate he already has, and
    // AttacksLeaveNothingBehind skips. A row without an id yields 0.
    std::vector<std::int32_t> Ids(Symbol table) const
    {
        std::vector<std::int32_t> ids;
        for (const Json& one : record[table].Items())
            ids.push_back(one.Read("id"_sym, 0));
        return ids;
    }

    // A few that nobody kills. Those of the last area are gone.
    void CallMonsters()
    {
        Area& area = Party().Controller()->GetArea();
        if (Party().Controller()->Transitioning())
            return;
        // Tops the area up to four. The position follows from the number: with two left, i is 2
        // and 3, and the new ones stand at 1200, 610 and at 1350, 690.
        for (std::size_t i = area.ActiveMonsters().size(); i < 4; ++i) {
            const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(2001);
            def->HealthRanges.front().MaxHealth = 1e12;
            def->HealthRanges.front().DontOverrideMaxHealth = true;
            area.ActivateMonster(def, nullptr, {900 + 150 * float(i), 450 + 80 * float(i)}, true)->DoneTransitioning();
        }
    }

    // The keys on everybody, and how the heroes are.
    std::vector<std::string> Look() const
    {
        std::vector<std::string> seen;
        const auto keysOf = [&](std::string_view name, IEffectOwner& owner) {
            // The amount belongs to the text, so a key that stays but goes from 100 to 150 shows
            // up as one line missing and one left. Parents are left out, since the party, the area
            // and the slots are listed by themselves.
            for (const EffectKey* const key : owner.EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents))
                seen.push_back(base::Concat(name, " has ", key->Key(), " ", double(key->GetBaseAmount())));
        };
        keysOf("the party", Party().GetActiveCampaignData());
        keysOf("the area", Party().Controller()->GetArea());
        for (FormationSlot* const slot : Party().Controller()->GetFormation().Slots()) {
            keysOf(base::Concat("slot ", slot->SlotID()), *slot);
            Hero* const one = slot->GetHero();
            if (!one)
                continue;
            const std::string who = base::Concat("hero ", one->Def().ID);
            keysOf(who, *one);
            seen.push_back(base::Concat(who, " looks like ", one->HeroGraphic(), " under ",
                one->OverlayGraphics().size(), " overlays, strikes with ", one->BaseAttack()->ID,
                one->AttacksEnabled() && one->UltimateAttackEnabled ? "" : ", is held"));
            for (std::int32_t i = 0; const FormationCharacter* const companion = slot->GetCompanion(i); ++i)
                if (companion->ShouldBeVisible())
                    seen.push_back(base::Concat(who, " is with companion ", i));
        }
        // set_difference needs both lists sorted, and sorting also makes the order in which the
        // keys were applied irrelevant.
        std::ranges::sort(seen);
        return seen;
    }

    bool Attacks() const { return hero->UltimateAttack()->Active; }
    // Asks before the first step, so nothing runs if it is already done, and asks once more at the
    // end. A condition with side effects, like the one in BeginAttack, must therefore bear being
    // called twice in a row. With 30 seconds it takes about 300 steps.
    bool RunUntil(const std::function<bool()>& done, double seconds)
    {
        for (; !done() && seconds > 0; seconds -= 0.1)
            Run(0.1);
        return done();
    }

    bool BeginAttack(std::int32_t attack)
    {
        bool isReady = false;
        const auto begins = [&] {
            // A short attack can start and end within one step of 0.1 seconds and is then not seen
            // as active. The trace it leaves is the cooldown: at or below 0 after the last step,
            // above 0 now.
            if (isReady && hero->UltimateAttack()->CooldownTimer() > 0)
                return true; // and it may be over
            CallMonsters();
            if (hero->UltimateAttack()->ID != attack) // also after a new area
                hero->SetNewUltimateAttack(attack, false);
            if (!Attacks())
                hero->SetUltimateAttackReady();
            isReady = hero->UltimateAttack()->CooldownTimer() <= 0;
            return Attacks();
        };
        return RunUntil(begins, 30);
    }

    // Gives him all abilities, and compares everybody before with everybody afterwards.
    void LeaveNothingBehind(const std::function<void(const std::function<void()>& loseAbilities)>& happen)
    {
        // GTEST_SKIP returns from this function alone, so the caller carries on after it. NameOf
        // reads nothing but the path, hence the 0 as index.
        if (NameOf({GetParam(), 0}) == "mirrick_weffel")
            GTEST_SKIP() << "he stays whom he has become";
        const base::Scoped<bool> noWaves{
            MonsterSpawner::AdminAllowSpawns, false}; // nearby monsters would change the abilities' results
        // Both pictures are taken after the same rest, without monsters and 20 seconds later, so
        // that effects with a short life have run out and don't count as differences.
        const auto rest = [this] {
            Party().Controller()->GetArea().KillAllMonsters();
            Run(20);
        };
        rest();
        const std::vector<std::string> before = Look();
        std::vector<Ref<Effect>> effects;
        for (const std::int32_t id : Ids("effect_defines"_sym))
            effects.push_back(Apply(*hero, *OstvarsGameDataSet::Instance().GetEffectDefByID(id)));
        CallMonsters();
        happen([&] {
            // The list is emptied before the first effect goes, so a second call, also one from
            // within the first, finds nothing and destroys nothing twice.
            for (const Ref<Effect>& effect : std::exchange(effects, {}))
                effect->UnApplyDestroy();
        });
        rest();
        std::vector<std::string> now = Look(), left, missing;
        std::ranges::set_difference(now, before, std::back_inserter(left));
        std::ranges::set_difference(before, now, std::back_inserter(missing));
        EXPECT_EQ(left, std::vector<std::string>());
        EXPECT_EQ(missing, std::vector<std::string>());
    }

    const Json record;
    Hero* hero = nullptr;
    FormationSlot* place = nullptr;
};

}

TEST_P(Parade, PassesBy)
{
    std::vector<Ref<Effect>> effects;
    const auto gainAbilities = [&] {
        for (const std::int32_t id : Ids("effect_defines"_sym))
            effects.push_back(Apply(*hero, *OstvarsGameDataSet::Instance().GetEffectDefByID(id)));
    };
    const auto loseAbilities = [&] {
        for (const Ref<Effect>& effect : std::exchange(effects, {}))
            effect->UnApplyDestroy();
    };
    OstvarsGameController& party = *Party().Controller();
    // What happens comes 0.7 seconds into the attack, and end undoes it once the attack is over,
    // so the next round finds him alive, in his place and with his abilities. The change of area
    // needs no undoing: it goes to 3 from 2, and to 2 from anywhere else.
    const struct {
        std::string_view name;
        std::function<void()> happen, end;
    } mishaps[] = {
        {"nothing happens", [] { }, [] { }},
        {"he falls", [&] { hero->KillHero(true); }, [&] { hero->SetHealth(hero->MaxHealth()); }},
        {"he leaves", [&] { place->Init(nullptr); }, [&] { place->Init(hero); }},
        {"he changes his skin", [&] { hero->SetSkinID(skinID); }, [&] { hero->SetSkinID(-1); }},
        {"he loses his abilities", loseAbilities, gainAbilities},
        {"all go on", [&] { party.SetActiveAreaByID(party.GetArea().GetAreaLevel()->Level() == 2 ? 3 : 2, true); },
            [] { }},
    };

    std::vector<std::int32_t> attacks = Ids("attack_defines"_sym);
    if (attacks.empty())
        attacks.push_back(hero->UltimateAttack()->ID);
    gainAbilities();
    for (const std::int32_t attack : attacks)
        for (const auto& mishap : mishaps) {
            SCOPED_TRACE(base::Concat("attack ", attack, " while ", mishap.name));
            ASSERT_TRUE(BeginAttack(attack)) << "it never begins";
            Run(0.7);
            mishap.happen();
            // An expectation rather than an assertion: the test goes on after a failure, and end
            // still puts him back for the next mishap.
            EXPECT_TRUE(RunUntil([this] { return !hero->Attacking(); }, 60)) << "it never ends";
            mishap.end();
            Run(5);
        }
    BeginCatchUp(600);
    Run(120, 0.2);
    loseAbilities();
    Run(1);
}

TEST_P(Parade, AbilitiesLeaveNothingBehind)
{
    LeaveNothingBehind([this](const std::function<void()>& loseAbilities) {
        Run(10);
        loseAbilities();
    });
}

// They end while an event is being told that they listen to as well.
TEST_P(Parade, AbilitiesThatEndWithinAnEventLeaveNothingBehind)
{
    OstvarsGameController& party = *Party().Controller();
    ActiveCampaignEventDispatcher& events = Party().Events();
    const auto ender = New<Ender>();
    const auto moves = [this] {
        place->Init(nullptr);
        place->Init(hero);
    };
    const auto falls = [this] {
        hero->KillHero(true);
        hero->SetHealth(hero->MaxHealth());
    };
    const auto changesArea = [&] {
        party.SetActiveAreaByID(party.GetArea().GetAreaLevel()->Level() == 2 ? 3 : 2, true);
        Run(10);
    };
    // Ender is bound before LeaveNothingBehind applies the abilities, and gets loseAbilities only
    // once they are there. The event that happen sets off then takes them away while its listeners
    // are being called; the call after happen covers the case that the event did not.
    const auto endIn = [&](std::string_view name, auto& event, const std::function<void()>& happen) {
        SCOPED_TRACE(name);
        event.Add(Bind<&Ender::End>(ender));
        LeaveNothingBehind([&](const std::function<void()>& loseAbilities) {
            ender->end = loseAbilities;
            Run(1);
            happen();
            loseAbilities();
        });
        // The copied function refers to the list inside the LeaveNothingBehind that has just
        // returned, so it must be gone before the event can fire again.
        ender->end = nullptr;
        event.Remove(Bind<&Ender::End>(ender));
    };
    endIn("HeroBenched", events.HeroBenched, moves);
    endIn("OnHeroAliveStatusChanged", hero->OnHeroAliveStatusChanged, falls);
    endIn("AreaChanged", events.AreaChanged, changesArea);
}

// The graphics of an attack go with it, also when the party leaves the area in the middle.
TEST_P(Parade, AttacksLeaveNothingBehind)
{
    // Rounds 0 to 5 only fill the record of counts; growth is noted in rounds 6 to 13.
    constexpr int warmUp = 6, watched = 8; // rounds; pools fill in the first ones
    if (Ids("attack_defines"_sym).empty())
        GTEST_SKIP() << "he has none of his own";
    OstvarsGameController& party = *Party().Controller();
    std::vector<Ref<Effect>> effects;
    for (const std::int32_t id : Ids("effect_defines"_sym))
        effects.push_back(Apply(*hero, *OstvarsGameDataSet::Instance().GetEffectDefByID(id)));
    std::map<std::string, int> before;
    std::map<std::string, int> grown; // rounds after which there were more than ever
    for (int round = 0; round < warmUp + watched; ++round) {
        for (const std::int32_t attack : Ids("attack_defines"_sym))
            if (BeginAttack(attack)) {
                Run(0.6);
                party.SetActiveAreaByID(party.GetArea().GetAreaLevel()->Level() == 2 ? 3 : 2, true);
                // The new area must have settled too, or the next attack would have to begin in
                // the transition, where CallMonsters brings nobody.
                RunUntil([&] { return !hero->Attacking() && !party.Transitioning(); }, 60);
            }
        party.GetArea().Deactivate();
        party.GetArea().KillAllMonsters();
        Run(20, 0.2);
        party.GetArea().Activate();
        struct Living {
            std::string name;
            int count = 0;
        };
        std::unordered_map<std::type_index, Living> now;
        // CountIf serves as a walk over the living objects; its own count is not used, so the
        // function returns false. ClassName is asked once for each type.
        base::Object::CountIf([&](const base::Object& object) {
            Living& alike = now[typeid(object)];
            if (++alike.count == 1)
                alike.name = object.ClassName();
            return false;
        });
        for (const auto& [type, alike] : now) {
            const auto& [name, count] = alike;
            // exchange stores the new maximum and returns the old one, and it stands before the
            // round check so that the warm-up feeds it too. For counts of 5, 7, 6, 8 the maximum
            // goes 5, 7, 7, 8: the 6 is no growth, the 8 is.
            if (count > std::exchange(before[name], std::max(before[name], count)) && round >= warmUp)
                ++grown[name];
        }
    }
    // Pools of particles fill for long, with all that a node consists of. Some records give effects without an end, and
    // a hastened blow waits until it is struck.
    std::erase_if(grown, [](const auto& one) {
        const std::string_view name = one.first;
        return (!name.starts_with("game::") && !name.ends_with("RunningPlay")) || name.starts_with("game::Effect")
            || name == "game::Particle" || name == "game::AdditionalAttackDelay";
    });
    // One object more per round reaches 8 and fails; a class that stood still in a single watched
    // round has at most 7 and passes.
    for (const auto& [name, rounds] : grown)
        EXPECT_LT(rounds, watched) << name << " become more each time";
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

TEST_P(Parade, EndsWithTheParty)
{
    std::vector<Ref<Effect>> effects;
    for (const std::int32_t id : Ids("effect_defines"_sym))
        effects.push_back(Apply(*hero, *OstvarsGameDataSet::Instance().GetEffectDefByID(id)));
    // No attack is awaited here, so the party is torn down 0.7 seconds after the last one began,
    // perhaps in the middle of it.
    for (const std::int32_t attack : Ids("attack_defines"_sym)) {
        EXPECT_TRUE(BeginAttack(attack));
        Run(0.7);
    }
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

// Another .json in this folder gets all five tests without a change here.
INSTANTIATE_TEST_SUITE_P(Heroes, Parade, testing::ValuesIn(platform::ListFiles("tests/game/heroes", ".json")), NameOf);
