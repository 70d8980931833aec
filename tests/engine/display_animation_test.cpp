/*
 * Checks the animator that runs queued steps on a drawable, the callbacks that tell how a played
 * sequence ended, the shapes drawn from code and the lookup of fonts. Steps are appended first and
 * wait for StartAnimation, which runs them until one needs time, a frame or a resume; passes of
 * the frame manager carry the rest. Callbacks add letters to the text of a Notes object, so one
 * string shows both their order and their number.
 */
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_animator_pool.h"
#include "engine/display/graphic_def.h"
#include "engine/display/outlined_shaped_container_drawable.h"
#include "engine/display/shape_drawer.h"
#include "tests/engine/display_scene.h"

#include <gmock/gmock.h>

namespace engine
{

using base::New;

class DisplayAnimation : public DisplayScene
{
protected:
    static void Frame(float seconds) { Pass(seconds, false); }
    // A loaded graphic with two sequences of five frames.
    static base::Ref<GraphicDef> Graphic()
    {
        auto graphic = New<GraphicDef>();
        for (int i = 0; i < 2; ++i) {
            graphic->Sequences.push_back(New<SpriteSequenceDef>());
            for (int frame = 0; frame < 5; ++frame)
                graphic->Sequences.back()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 1, 1}, 1);
        }
        // A step that loads a graphic waits until the graphic is marked as loaded.
        graphic->SetLoaded();
        return graphic;
    }
};

// The callbacks it makes are bound to the object itself and keep their own copy of the letters.
// Outcome writes a plus for a play that reached its end and a minus for one that was broken off or
// couldn't start.
struct Notes : base::Object {
    std::string text;
    base::Callback<void()> Note(std::string what)
    {
        return base::Bind(this, [this, what] { text += what; });
    }
    base::Callback<void(bool)> Outcome()
    {
        return base::Bind(this, [this](bool finished) { text += finished ? '+' : '-'; });
    }
};

TEST_F(DisplayAnimation, StepsRunOneAfterAnother)
{
    const auto notes = New<Notes>();
    const auto animator = New<DrawableAnimator>(base::Bind(notes, [=] { notes->text += '!'; }));
    Drawable& node = animator->GetDrawable();
    animator->AppendActionSetParent(root);
    // The step prepends another while it runs. That one goes before everything still queued, so b
    // follows a at once, ahead of the delay.
    animator->AppendActionDrawableCallback(base::Bind(notes, [=](Drawable&) {
        notes->text += 'a';
        animator->PrependAction(
            animator->CreateDrawableCallbackAction(base::Bind(notes, [=](Drawable&) { notes->text += 'b'; })));
    }));
    animator->AppendActionWaitDelay(0.5f);
    // The share t runs from 0 to 1, so x goes from 20 to 30.
    animator->AppendActionTween(
        base::Bind(notes, [](Drawable& moved, float t) { moved.SetXYUnrounded(20 + t * 10, 0); }), 1);
    animator->AppendActionWaitFrame();
    animator->AppendAction(notes->Note("c"), true);
    // It is static so that the two conditions can read it without a capture. While it is false the
    // animator stands still: the 5 seconds passed below use up nothing of the delay.
    static bool runs;
    runs = true;
    animator->StartAnimation([] { return runs; }, [] { return runs; });
    EXPECT_EQ(notes->text, "ab");
    EXPECT_EQ(node.Parent(), root);
    Frame(0.1f);
    runs = false;
    Frame(5);
    runs = true;
    Frame(0.6f); // the wait is over
    EXPECT_EQ(node.X(), 20) << "it is drawn there before it moves";
    Frame(0.1f); // the first pass costs the tween nothing
    Frame(0.5f);
    // Half of the second has been spent, so x is about 25. The margin lets it be one step of 0.1
    // off, which is 1 in x.
    EXPECT_NEAR(node.X(), 25, 1.1f);
    // More time passes than the tween has left, and x must stop at 30 instead of running past it.
    Frame(0.7f);
    EXPECT_EQ(node.X(), 30);
    EXPECT_EQ(notes->text, "ab");
    Frame(0.1f);
    Frame(0.1f);
    // The last step and the end of the queue come after the awaited frame. At the end the drawable
    // is also taken from its parent.
    EXPECT_EQ(notes->text, "abc!");
    EXPECT_EQ(node.Parent(), nullptr);

    // It may be used again, also in the middle of something.
    animator->AppendActionWaitDelay(1);
    animator->AppendAction(notes->Note("never"), true);
    animator->StartAnimation();
    Frame(0.1f);
    // With false the rest of the queue is dropped and the finish callback isn't called, so neither
    // the note nor another exclamation mark appears.
    animator->ForceFinish(false);
    Frame(3);
    EXPECT_EQ(notes->text, "abc!");
}

// Nobody but the frame manager knows the animator until its pool has it back.
TEST_F(DisplayAnimation, GoesOnWhenForgotten)
{
    const auto pool = New<DrawableAnimatorPool>();
    const auto notes = New<Notes>();
    const auto graphic = Graphic();
    // The load step has to wait on this state too and go on when the graphic is loaded after all.
    graphic->LoadStatus = GraphicDef::LoadState::Failed; // for now
    const base::Weak<DrawableAnimator> animator = pool->GetNextObject();
    animator->AppendActionSetParent(root);
    animator->AppendActionLoadGraphic(base::Bind(notes, [=](Drawable& shown) { shown.SetGraphicDef(graphic); }));
    animator->AppendAction(notes->Note("a"), true);
    animator->AppendActionPlayAnimationSeq(1, DrawableAnimator::PlayMode::Once);
    animator->AppendAction(notes->Note("b"), true);
    animator->AppendActionWaitFrame();
    animator->StartAnimation();
    // Sweeping after every pass would remove the animator if nothing held it. The test has a weak
    // handle and nothing more.
    const auto pass = [] {
        Frame(0.1f);
        base::Object::Sweep();
    };
    pass();
    EXPECT_EQ(notes->text, "");
    graphic->SetLoaded();
    pass();
    EXPECT_EQ(notes->text, "a");
    // One pass for each of the five frames of the sequence, which also leaves room for the frame
    // awaited at the end.
    for (int i = 0; i < 5; ++i)
        pass();
    EXPECT_EQ(notes->text, "ab");
    EXPECT_EQ(root->NumChildren(), 0);
    EXPECT_EQ(pool->Available(), 1);
    EXPECT_EQ(animator, nullptr);
}

TEST_F(DisplayAnimation, ForceFinishEndsTheStepAtHand)
{
    using PlayMode = DrawableAnimator::PlayMode;
    const auto notes = New<Notes>();
    const auto node = New<Drawable>(Graphic().Get());
    root->addChild(node);
    const auto animator = New<DrawableAnimator>(node, base::Bind(notes, [=] { notes->text += '!'; }));
    // Each entry leaves the animator in a different kind of wait. In the last, sequence 0 starts
    // at frame 4, the final one of five, so the queue moves straight on to sequence 1.
    const std::function<void()> waits[] = {
        [&] { animator->AppendActionWaitFrame(); },
        [&] { animator->AppendActionWaitDelay(0.1f); },
        [&] { animator->AppendActionTween({}, 0.1f); },
        [&] {
            animator->AppendActionPlayAnimationSeq(0, PlayMode::Once, 4); // over at once
            animator->AppendActionPlayAnimationSeq(1, PlayMode::Once);
        },
    };
    for (const auto& wait : waits) {
        wait();
        animator->StartAnimation();
        animator->ForceFinish(false);
        // The new delay of 10 seconds can't end within the ten frames of 0.1 that follow. An
        // exclamation mark in that time would come from the step that was broken off.
        animator->AppendActionWaitDelay(10);
        animator->StartAnimation({}, {}, false);
        for (int i = 0; i < 10; ++i)
            Frame(0.1f);
        EXPECT_EQ(notes->text, "") << "the old step has moved the new queue";
        animator->ForceFinish();
        EXPECT_EQ(std::exchange(notes->text, ""), "!");
    }
    // Within a pass, before the animator has its turn in it.
    struct Restart : base::Object {
        std::function<void()> code;
        void Update()
        {
            // The code is taken out before it runs, so it runs in one pass and not again in the
            // next.
            if (code)
                std::exchange(code, nullptr)();
        }
    };
    const auto restart = New<Restart>();
    // It is added before the animator is started, which gives it the earlier turn in a pass.
    EnterFrameManager::Instance().Add(restart, base::Bind<&Restart::Update>(restart.Get()));
    Frame(0.1f);
    animator->AppendActionWaitFrame();
    animator->StartAnimation();
    Frame(0);
    notes->text.clear();
    animator->AppendActionWaitFrame();
    animator->StartAnimation();
    // The animator is started anew in the middle of a pass in which its own turn is still to come.
    // The new step waits for a frame, and the rest of this pass must not count as one: the end
    // comes with the second Frame(0).
    restart->code = [&] {
        animator->ForceFinish(false);
        animator->AppendActionWaitFrame();
        animator->StartAnimation();
    };
    Frame(0);
    EXPECT_EQ(notes->text, "");
    Frame(0);
    EXPECT_EQ(std::exchange(notes->text, ""), "!");
    EnterFrameManager::Instance().Remove(restart);

    // A step may start the animator anew.
    animator->AppendActionDrawableCallback(base::Bind(notes, [=](Drawable&) {
        animator->ForceFinish(false);
        animator->AppendActionWaitDelay(1);
        animator->StartAnimation();
    }));
    animator->StartAnimation();
    EXPECT_EQ(notes->text, "");
    Frame(0.1f);
    Frame(1);
    EXPECT_EQ(notes->text, "!");
}

TEST_F(DisplayAnimation, StepsSetWhatTheySay)
{
    const auto notes = New<Notes>();
    const auto first = Graphic(), second = Graphic();
    first->ID = 1;
    second->ID = 2;
    const auto node = New<Drawable>(first.Get()), other = New<Drawable>();
    root->addChild(node);
    root->addChild(other);
    const auto animator = New<DrawableAnimator>(node);
    // With true the depth is taken from y, which is why Z is 4.5 below.
    animator->AppendActionSetPosition({3.5f, 4.5f}, true);
    // The scale sets both directions and the next step changes x alone, which leaves 2 and 3.
    animator->AppendActionSetScale(3);
    animator->AppendActionSetScaleX(2);
    animator->AppendActionSetFramerate(std::nullopt);
    // No frame passes in this test, so none of the steps before the pause may hold up the queue,
    // this one included.
    animator->AppendActionPlayAnimationSeq(-1, DrawableAnimator::PlayMode::Once);
    // Both graphics are there at once, so the second step runs within the first.
    animator->AppendActionLoadGraphic(base::Bind(notes, [=](Drawable& shown) { shown.SetGraphicDef(second); }));
    animator->AppendActionLoadGraphic(base::Bind(notes, [=](Drawable& shown) { shown.SetGraphicDef(first); }));
    animator->AppendActionPlayAnimationSeq(1, DrawableAnimator::PlayMode::Stopped, 3);
    // StartAnimation returns here with the animator paused, and the note after it has to wait for
    // the resume.
    animator->AppendActionPauseAnimatorPlayback();
    animator->AppendAction(notes->Note("resumed"), true);
    // The node was at index 0, before the other one, and moves behind it.
    animator->AppendActionSetParentIndexed(root, 1);
    animator->AppendActionPauseAnimatorPlayback();
    animator->StartAnimation();
    EXPECT_EQ(notes->text, "");
    EXPECT_TRUE(animator->IsAnimatorPaused());
    EXPECT_EQ(node->Position(), base::Vector2(3.5f, 4.5f));
    EXPECT_EQ(node->Z(), 4.5f);
    EXPECT_EQ(node->ScaleX(), 2);
    EXPECT_EQ(node->ScaleY(), 3);
    EXPECT_EQ(node->GetSequence(), 1);
    EXPECT_EQ(node->CurrentFrame(), 3);
    animator->ResumeAnimatorPlayback();
    EXPECT_EQ(notes->text, "resumed");
    EXPECT_EQ(root->getChildIndex(node), 1);
    animator->ResumeAnimatorPlayback();
    // By now nothing is left in the queue, and one resume too many must do no harm.
    animator->ResumeAnimatorPlayback();
    EXPECT_EQ(node->Parent(), nullptr);
}

TEST_F(DisplayAnimation, PlaysTellTheirOutcome)
{
    const auto node = New<Drawable>(Graphic().Get());
    root->addChild(node);
    const auto notes = New<Notes>();
    // Nothing is told after the first of the passes; the plus is there after four, with the node
    // at frame 4, the last of the five.
    PlayWithCallback::Play(*node, 1, notes->Outcome());
    Frame(0.1f);
    EXPECT_EQ(notes->text, "");
    for (int i = 0; i < 3; ++i)
        Frame(0.1f);
    EXPECT_EQ(notes->text, "+");
    EXPECT_EQ(node->CurrentFrame(), 4);

    PlayWithCallback::Play(*node, 0, notes->Outcome());
    // Changing the sequence from outside breaks off the play, and its callback is told so in the
    // next pass.
    node->SetSequence(1);
    Frame(0.1f);
    EXPECT_EQ(notes->text, "+-");
    const auto cancel = PlayWithCallback::Play(*node, 0, notes->Outcome(), Drawable::PlayMode::Forwards, 0, 2);
    // Cancelling with true tells the callback, and the second call finds nothing left to cancel,
    // so there is one more minus and not two.
    cancel(true);
    cancel(true);
    EXPECT_EQ(notes->text, "+--");
    // There are two sequences, so 7 fails at once. The next play starts at the last frame and has
    // succeeded at once.
    PlayWithCallback::Play(*node, 7, notes->Outcome());
    PlayWithCallback::Play(*node, 0, notes->Outcome(), Drawable::PlayMode::Forwards, 4);
    EXPECT_EQ(notes->text, "+---+");

    const auto set = New<ManagedAnimationCallbackSet>();
    set->Play(*node, 0, notes->Outcome());
    // Cancelling the set is silent: the text stays as it was, even after the time the sequence
    // would have taken.
    set->Cancel();
    for (int i = 0; i < 5; ++i)
        Frame(0.1f);
    EXPECT_EQ(notes->text, "+---+");
}

TEST_F(DisplayAnimation, PlaysEndWithTheirNode)
{
    base::Ref<Drawable> node = New<Drawable>(Graphic().Get());
    const base::Weak<Drawable> played = node;
    root->addChild(node);
    // The callback is bound to the node that is played. A play under way must not keep that node
    // alive, so the weak handle is empty after a few passes once the last reference is gone.
    PlayWithCallback::Play(*node, 0, base::Bind<&Drawable::RemoveFromParent>(node.Get()));
    node->RemoveFromParent();
    node = nullptr;
    for (int i = 0; i < 3; ++i)
        Frame(0.1f);
    EXPECT_FALSE(played);
}

// The outline is built from the points of the mesh, so both have to use the same number of pieces,
// 16.
struct Ring : OutlinedShapeDrawable {
    Ring() : OutlinedShapeDrawable("ring") { }
    void CreateMesh(Drawable& into) override { ShapeDrawer::DrawCircle(into, 12, 4, 16); }
    std::vector<std::vector<std::int32_t>> GetOutlineIndices() override { return ShapeDrawer::GetOutlineIndices(16); }
};

TEST_F(DisplayAnimation, ShapesHaveARim)
{
    const auto ring = New<Ring>();
    ring->Create();
    ring->SetPosition({50, 40});
    // The tint colours the inner layer alone and leaves the rim white.
    ring->ColorLayer().SetTint(red);
    const auto group = New<OutlinedShapedContainerDrawable>();
    root->addChild(group);
    group->AddComponent(ring);
    const auto picture = Draw();
    // The points lie 10, 14, 20 and 25 from the centre at (50, 40): in the ring, which reaches
    // from 8 to 12, then in the white rim, in its dark outer part and beyond it.
    EXPECT_EQ(At(picture, 60, 40), "FF0000");
    EXPECT_EQ(At(picture, 64, 40), "FFFFFF");
    // The two greys are neighbours, 76 and 77 of 255, so rounding either way passes.
    EXPECT_THAT(At(picture, 70, 40), testing::AnyOf("4C4C4C", "4D4D4D"));
    EXPECT_EQ(At(picture, 75, 40), "000000");
}

TEST_F(DisplayAnimation, RingsAndSectorsLieWhereTheyShould)
{
    const auto shape = New<Drawable>();
    shape->SetPosition({50, 40});
    root->addChild(shape);
    // Looks at a point 16 from the centre, halfway through a ring that reaches from 12 to 20. At
    // 90 degrees that is close to (66, 40). The scene is drawn anew for each look.
    const auto covers = [&](float degrees) { // clockwise from the top
        const float angle = degrees * 3.14159f / 180;
        const auto x = int(50 + std::sin(angle) * 16), y = int(40 - std::cos(angle) * 16);
        return At(Draw(), x, y) != "000000";
    };
    // DrawSector counts its angles from the right, unlike covers, which counts from the top.
    // Turned by -90, a sector from 0 to 90 runs clockwise from the top to the right. The other
    // way, 100 degrees run from the right up past the top, which covers calls 90 back to 350, so
    // 355 is covered and 340 is free. Equal angles give nothing.
    const struct {
        const char* name;
        std::function<void(Drawable&)> draw;
        std::vector<float> covered, free;
    } cases[] = {
        {"a ring", [](Drawable& into) { ShapeDrawer::DrawCircle(into, 20, 8, 36); }, {0, 90, 180, 270, 355}, {}},
        {"a quarter", [](Drawable& into) { ShapeDrawer::DrawWedge(into, 20, 8, 36, 4); }, {12, 45, 78},
            {100, 180, 350}},
        {"a shorter quarter", [](Drawable& into) { ShapeDrawer::DrawWedge(into, 20, 8, 38, 4, 3); }, {12, 45},
            {70, 100, 350}},
        {"a single piece", [](Drawable& into) { ShapeDrawer::DrawWedge(into, 20, 8, 36, 1); }, {0, 5, 90, 270, 355},
            {}},
        {"clockwise", [](Drawable& into) { ShapeDrawer::DrawSector(into, 20, 0, 90, -90); }, {10, 80}, {100, 350}},
        {"the other way", [](Drawable& into) { ShapeDrawer::DrawSector(into, 20, 0, 100, 0, 40, false); }, {5, 80, 355},
            {100, 340}},
        {"nothing", [](Drawable& into) { ShapeDrawer::DrawSector(into, 20, 30, 30); }, {}, {0, 90, 120, 180, 270}},
    };
    for (const auto& [name, draw, covered, free] : cases) {
        // Every case draws into the same node, so drawing has to replace the earlier mesh.
        // Otherwise the empty sector at the end would still show the one before it.
        draw(*shape);
        for (const float degrees : covered)
            EXPECT_TRUE(covers(degrees)) << name << " at " << degrees;
        for (const float degrees : free)
            EXPECT_FALSE(covers(degrees)) << name << " at " << degrees;
    }
}

TEST(Fonts, StepsThroughSizes)
{
    using namespace Utils;
    // Without a second name the list goes down to the smallest size. With one it runs from the
    // first name to the second, upwards or downwards.
    EXPECT_EQ(GetFontList("Zhavarr12"), (std::vector<std::string>{"Zhavarr12", "Zhavarr11", "Zhavarr10", "Zhavarr9"}));
    EXPECT_EQ(GetFontList("Zhavarr9", "Zhavarr11"), (std::vector<std::string>{"Zhavarr9", "Zhavarr10", "Zhavarr11"}));
    EXPECT_EQ(GetFontList("Verdana17", "Verdana15"), (std::vector<std::string>{"Verdana17", "Verdana16", "Verdana15"}));
    EXPECT_EQ(GetSizingFonts("Verdana10"), (std::vector<std::string>{"Verdana10", "Verdana9"}));
    // Verdana17 is known to the list above but has no sizes to step through here.
    EXPECT_TRUE(GetSizingFonts("Verdana17").empty());
    EXPECT_EQ(GetFontSize("Zhavarr26"), 26);
    // There is no font of this size, which is told by 0.
    EXPECT_EQ(GetFontSize("Zhavarr27"), 0);
    // Size 17 is missing: true looks for the next larger font, while the default takes the next
    // smaller. Sizes beyond the largest end at 36.
    EXPECT_EQ(GetClosestDefinedFont("Zhavarr17", true), "Zhavarr18");
    EXPECT_EQ(GetClosestDefinedFont("Zhavarr17"), "Zhavarr16");
    EXPECT_EQ(GetClosestDefinedFont("Zhavarr40"), "Zhavarr36");
    EXPECT_EQ(GetClosestDefinedFont("Verdana8", true), "Verdana9");
    // A line height is given even for a size that isn't defined.
    EXPECT_EQ(GetFontLineHeight("Zhavarr17"), 21);
}

}
