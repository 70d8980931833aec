#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

struct AttackAnimation : HeroArena {
    AttackAnimation() : HeroArena("gharvo") { }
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
