#include "engine/display/graphic_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

struct AttackAnimation : HeroArena {
    AttackAnimation() : HeroArena("gharvo") { }

    // Has one sequence of four frames, and hasn't come yet.
    static Ref<engine::GraphicDef> ShortGraphic()
    {
        const auto graphic = New<engine::GraphicDef>();
        graphic->AllowUnload = false;
        graphic->Sequences = {New<engine::SpriteSequenceDef>()};
        for (int frame = 0; frame < 4; ++frame)
            graphic->Sequences.front()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 1, 1}, 1);
        return graphic;
    }
};

// The hero may look different, or be gone, before his attack has ended.
TEST_F(AttackAnimation, KeepsItsPoses)
{
    FormationCharacter& figure = Place().HeroGraphic();
    const Ref<const AnimationSequencesDef> own = &figure.AniFrames();
    Come({1000, 500});
    figure.SetAnimationFrames(*New<AnimationSequencesDef>());
    const Weak<const AnimationSequencesDef> poses = &figure.AniFrames();
    Strike(92106, 0.1);
    ASSERT_TRUE(figure.ActiveAnimation());
    figure.SetAnimationFrames(*own);
    Run(0.1);
    EXPECT_TRUE(figure.ActiveAnimation());
    EXPECT_TRUE(poses);
    figure.StopAnimation();
}

// Its length is unknown when the attack begins, and the damage and the end are planned for later frames.
TEST_F(AttackAnimation, EndsThoughALateGraphicIsShorter)
{
    FormationCharacter& figure = Place().HeroGraphic();
    Monster& monster = Come({1000, 500});
    AttackDef& attack = *hero.OwnAttack(3001);
    for (const float pause : {0.f, 0.5f}) {
        if (pause > 0)
            attack.OwnAnimationInfo()->AttackFrameSequences.front()->PauseAtStart = pause;
        const Ref<engine::GraphicDef> late = ShortGraphic();
        figure.HeroGraphic().SetGraphicDef(late);
        const Quad before = monster.Health();
        figure.Attack(hero, attack, true); // as in a catch-up, which doesn't wait for graphics
        Run(0.2);
        ASSERT_TRUE(figure.IsAttacking());
        late->SetLoaded();
        Run(2);
        EXPECT_FALSE(figure.IsAttacking()) << pause;
        EXPECT_LT(monster.Health(), before) << pause;
    }
}

// As Wizzik's does when he becomes a spirit.
TEST_F(AttackAnimation, EndsThoughTheFigureChangesToAShorterOne)
{
    FormationCharacter& figure = Place().HeroGraphic();
    const Ref<engine::GraphicDef> usual = figure.HeroGraphic().Graphic();
    Monster& monster = Come({1000, 500});
    Quad usualDamage = 0;
    for (const double after : {9.0, 0.2, 0.3, 0.4}) { // before and after the hit
        const Quad before = monster.Health();
        figure.Attack(hero, *hero.OwnAttack(3001), true);
        Run(after);
        const Ref<engine::GraphicDef> spirit = ShortGraphic();
        spirit->SetLoaded();
        figure.HeroGraphic().SetGraphicDef(spirit);
        Run(2);
        EXPECT_FALSE(figure.IsAttacking()) << after;
        if (usualDamage == 0)
            usualDamage = before - monster.Health();
        EXPECT_EQ(before - monster.Health(), usualDamage) << after;
        figure.HeroGraphic().SetGraphicDef(usual);
    }
}

// As in a catch-up of a party that plays many times as fast. An unfinished one would be reported as stuck.
TEST_F(AttackAnimation, EndsByItselfInLongPasses)
{
    FormationCharacter& figure = Place().HeroGraphic();
    Come({1000, 500});
    figure.Attack(hero, *hero.OwnAttack(3001), true);
    Run(400, 40);
    EXPECT_FALSE(figure.IsAttacking());
}
