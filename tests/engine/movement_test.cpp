/*
 * Moves nodes by frames of chosen length and checks where they stand, how they are turned and how
 * bright they are after known times. Frame runs one pass with a game time and a real time, which
 * may differ, so a test can tell which clock an effect follows. The effects change the node as the
 * passes go by and report their end through callbacks, which Counter counts. The tweener and the
 * flashes get a first frame that doesn't count, so the tests feed one before they measure.
 */
#include "base/log.h"
#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/assets/skeletal_animation_piece_follower.h"
#include "engine/display/effect_generic_flash.h"
#include "engine/display/effect_glow_box_flash.h"
#include "engine/display/effects/animation_chest_rattle.h"
#include "engine/display/effects/animation_controller.h"
#include "engine/display/effects/animation_rattle.h"
#include "engine/display/effects/animation_shake.h"
#include "tests/engine/display_scene.h"

#include <gmock/gmock.h>

namespace engine
{

using base::New;

namespace
{

void Frame(float seconds, float realSeconds)
{
    RunPass({seconds, realSeconds});
}
void Frame(float seconds)
{
    Frame(seconds, seconds);
}

struct Counter : base::Object {
    int count = 0;
    void Add() { ++count; }
    base::Callback<void()> Count() { return base::Bind<&Counter::Add>(this); }
};

}

using Movement = PictureScene;

TEST_F(Movement, GoesFromKeyframeToKeyframe)
{
    const MultiTransformTweener::Transform keys[]
        = {{.Time = 0, .X = 10.f, .Rotation = 0.f}, {.Time = 0.2f, .X = 20.f, .Rotation = 0.f},
            {.Time = 0.3f, .X = 20.f, .Rotation = 0.f}, {.Time = 0.4f, .X = 20.f, .Rotation = 90.f}};
    const auto node = New<Drawable>();
    const auto counter = New<Counter>();
    const auto tweener = New<MultiTransformTweener>();
    tweener->UseRealTime = true;
    // 2 stretches X and 10 stretches time: X runs from 10 * 2 = 20 to 20 * 2 = 40 in 0.2 * 10 = 2
    // s. Rotation isn't stretched and still ends at 90.
    tweener->Init(node, keys, 2, 10);
    tweener->FinalCallback = counter->Count();
    EXPECT_EQ(node->X(), 20);
    Frame(0, 0.1f); // the first one costs nothing
    Frame(0, 1);
    EXPECT_EQ(node->X(), 30);
    Frame(0, 1);
    EXPECT_EQ(node->X(), 40);
    // The hold lasts (0.3 - 0.2) * 10 = 1 s. The second frame ends it, and the 0.98 s left over is
    // not carried into the turn, which still stands at 0.
    for (int i = 0; i < 2; ++i) // a step in which nothing changes waits as long
        Frame(0, 0.99f);
    EXPECT_EQ(node->Rotation(), 0);
    for (int i = 0; i < 4; ++i)
        Frame(0, 0.5f);
    EXPECT_EQ(node->Rotation(), 90);
    EXPECT_EQ(counter->count, 1);

    tweener->Init(node, keys);
    // The last keyframe is applied without calling back, now or in the frames after: the count
    // stays at 1.
    tweener->GoToEnd(node, keys);
    Frame(0, 0.1f);
    Frame(0, 0.1f);
    EXPECT_EQ(node->X(), 20);
    EXPECT_EQ(node->Rotation(), 90);
    EXPECT_EQ(counter->count, 1);
}

TEST_F(Movement, AnimationsAddUpAndLeaveTheNodeWhereItWas)
{
    const auto node = New<Drawable>();
    node->SetPosition({50, 40});
    node->SetRotation(5);
    const auto controller = New<AnimationController>();
    const auto counter = New<Counter>();
    controller->SetDrawable(node);
    const auto shake = New<AnimationShake>(), still = New<AnimationShake>();
    const auto rattle = New<AnimationRattle>();
    shake->Init(10, 1, true);
    rattle->Init(20, 0.5f, 1);
    still->Init(3, 0);
    for (Animation* animation : std::initializer_list<Animation*>{shake, rattle, still}) {
        animation->Active = true;
        animation->OnComplete = counter->Count();
        controller->AddAnimation(animation);
    }
    Frame(0); // a standing clock ends nothing
    // The one that has ended is still, whose length is 0.
    EXPECT_EQ(counter->count, 1);
    EXPECT_EQ(node->Position(), base::Vector2(50, 40));
    Frame(0.25f);
    // The rattle adds its full 20 to the node's own 5.
    EXPECT_FLOAT_EQ(node->Rotation(), 25);
    float farthest = 0;
    for (int i = 0; i < 5; ++i) {
        farthest = std::max(farthest, std::abs(node->X() - 50));
        EXPECT_LE(node->Y(), 40);
        Frame(0.05f);
    }
    EXPECT_GT(farthest, 0);
    EXPECT_LE(farthest, 10);
    // The controller holds the rotation to which the animations add, so the node comes to rest at
    // 0 and not at the 5 it had.
    controller->Rotation = 0;
    for (int i = 0; i < 12; ++i)
        Frame(0.05f);
    EXPECT_EQ(counter->count, 3);
    EXPECT_EQ(node->Position(), base::Vector2(50, 40));
    EXPECT_EQ(node->Rotation(), 0);

    const auto chest = New<AnimationChestRattle>();
    chest->Init(1, 1);
    chest->OnComplete = counter->Count();
    controller->AddAnimation(chest);
    controller->Rotation = 5;
    float turned = 0;
    for (int i = 0; i < 40; ++i) {
        Frame(0.01f, 1.f / 60);
        turned = std::min(turned, node->Rotation());
    }
    // From a rest of 5, anything below -4 is a swing of more than 9.
    EXPECT_LT(turned, -4);
    EXPECT_TRUE(chest->Active);
    // Removal in the middle of a swing puts the node back at once, before another frame.
    controller->RemoveAllAnimations();
    EXPECT_EQ(node->Position(), base::Vector2(50, 40));
    EXPECT_EQ(node->Rotation(), 5);
    Frame(1);
    EXPECT_EQ(node->Rotation(), 5);
}

TEST_F(Movement, FlashesShineAndFade)
{
    const auto flash = New<EffectGlowBoxFlash>();
    const auto middle = New<Counter>(), end = New<Counter>();
    flash->Init(1.4f, 100, 50, red);
    flash->OnMidpoint = middle->Count();
    flash->OnFinish = end->Count();
    const Drawable& frame = *flash->getChildAt(1);
    EXPECT_EQ(frame.Position(), base::Vector2(-30, -33));
    EXPECT_EQ(frame.GraphicName(), "GlowBox_Corner");
    EXPECT_EQ(frame.Tint(), red);
    flash->Go();
    Frame(0);
    Frame(0.2f);
    // Half of a rise of 0.4 s gives 0.5 * 0.5 = 0.25, so the glow sets in slowly.
    EXPECT_NEAR(frame.Alpha(), 0.25f, 0.001f);
    Frame(0.2f);
    EXPECT_EQ(frame.Alpha(), 1);
    EXPECT_EQ(middle->count, 1);
    // Each of the three stages is given a frame of 0 first. The timed frames come to 1.42 s, just
    // past the 1.4 s given to Init.
    Frame(0);
    Frame(0.41f);
    EXPECT_NEAR(frame.Alpha(), 0.38f, 0.001f);
    Frame(0);
    Frame(0.61f);
    EXPECT_EQ(frame.Alpha(), 0);
    EXPECT_EQ(end->count, 1);
    // With the same height but a width of 74 in place of 100, it takes the smaller corner.
    flash->Init(1, 74, 50);
    EXPECT_EQ(frame.GraphicName(), "GlowBox_CornerSmall");

    EXPECT_EQ(base::Log::TakeWarnings().size(), 4u); // there are no such graphics here

    const auto glow = New<EffectGenericFlash>();
    const auto shown = Box(10, 10, 20, 20, blue);
    root->addChild(shown);
    glow->SetPosition(shown->Position());
    glow->Init(*shown, 1, green);
    root->addChild(glow);
    // Until Go is called the glow leaves the picture as it was.
    EXPECT_EQ(At(Draw(), 20, 20), "0000FF");
    glow->Go();
    Frame(0);
    Frame(0.3f);
    EXPECT_EQ(At(Draw(), 20, 20), "FFFFFF");
    EXPECT_EQ(shown->Parent(), root);
}

TEST_F(Movement, FollowsAPieceOfACharacter)
{
    // Two pieces; the second isn't in the first frame.
    const auto clip = New<SkeletalAnimationClipData>();
    const auto sequence = New<SkeletalAnimationSequenceData>("0", 2);
    const auto bitmap
        = [](int size) { return New<PieceBitmapInfo>(-1, base::Rect{0, 1, 1, 1}, size, size, base::Vector2()); };
    const auto pose = [](double x, double y) { return SkeletalAnimationFrameData{.X = x, .Y = y}; };
    sequence->AddPiece({bitmap(18), ""}, {pose(5, 6), pose(7, 8)});
    sequence->AddPiece({bitmap(20), ""}, {std::nullopt, pose(30, 20)});
    sequence->AllPiecesAdded();
    clip->AddSequence(sequence);
    const auto character = New<Drawable>(), group = New<Drawable>();
    character->SetPosition({10, 10});
    character->LoadSkeletalAnimation(*clip, 0);
    group->SetPosition({2, 0});
    root->addChild(character);
    root->addChild(group);

    const auto follower = New<SkeletalAnimationPieceFollower>();
    group->addChild(follower);
    follower->Init(character, New<FindBySize>(20, 20));
    character->gotoAndStop(0);
    Frame(0.01f);
    // The piece of size 20 isn't in this frame, so the one of 18 is followed. Its pose (5, 6) plus
    // the character's (10, 10) less the group's (2, 0) is (13, 16), as the follower's position
    // counts from its own parent.
    EXPECT_EQ(follower->Position(), base::Vector2(13, 16));
    character->gotoAndStop(1);
    Frame(0.01f);
    // Now the piece is there: 10 + 30 - 2 = 38 and 10 + 20 = 30.
    EXPECT_EQ(follower->Position(), base::Vector2(38, 30));
    follower->Clear();
    character->SetPosition({0, 0});
    Frame(0.01f);
    EXPECT_EQ(follower->Position(), base::Vector2(38, 30));
}

}
