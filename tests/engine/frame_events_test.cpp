/*
 * Checks how drawables play: when frame events and ends are told, and what happens when a graphic
 * comes late, fails or is replaced. A frame with an event holds its node until the next pass;
 * there the callback writes to the shared notes, and the time that was left is played. So many
 * tests run a pass with time and then one of zero seconds before they read and empty the notes
 * with Told. The expected numbers fit about thirty frames a second.
 */
#include "base/log.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/display/assets/animation_avatar.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/play_with_callback.h"
#include "tests/engine/display_scene.h"

// Attacks land when an animation reaches a frame, so it matters in which pass that is told.
namespace engine
{

using base::New;

class FrameEvents : public DisplayScene
{
protected:
    // Makes two sequences of equal length. With loaded false nothing has been announced yet, and a
    // test sends SetLoaded or LoadFailed later to play a late or a broken graphic.
    static base::Ref<GraphicDef> Graphic(int frames = 10, bool loaded = true)
    {
        auto graphic = New<GraphicDef>();
        for (int i = 0; i < 2; ++i) {
            graphic->Sequences.push_back(New<SpriteSequenceDef>());
            for (int frame = 0; frame < frames; ++frame)
                graphic->Sequences.back()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 1, 1}, 1);
        }
        if (loaded)
            graphic->SetLoaded();
        return graphic;
    }
    base::Ref<Drawable> Playing(std::string name = {}, int from = 0)
    {
        auto node = New<Drawable>(Graphic().Get());
        node->SetName(std::move(name));
        node->gotoAndPlay(from);
        root->addChild(node);
        return node;
    }
    // Notes the node's name and the frame at which it stands when it is told.
    Drawable::FrameCallback Note()
    {
        return base::Bind(notes, [notes = notes.Get()](Drawable& node) {
            notes->text += base::Concat(node.Name(), node.CurrentFrame(), " ");
        });
    }
    std::string Told() { return std::exchange(notes->text, {}); }

    struct Notes : base::Object {
        std::string text;
        void Completed(Drawable& node) { text += base::Concat(node.Name(), "! "); }
        // Does nothing: it is enough that somebody listens, since frames that nobody hears of may
        // be passed over.
        void Watch() { }
    };
    base::Ref<Notes> notes = New<Notes>();
};

TEST_F(FrameEvents, HoldTheirFrameUntilTheNextPass)
{
    for (const bool draws : {false, true}) {
        const auto node = Playing();
        node->SetFrameEvent(0, 2, Note());
        node->SetFrameEvent(0, 3, Note());
        // The events at 2 and 3 each stop the node on its way to 6, so one long pass needs two
        // more passes to be played out.
        Pass(0.21f, draws); // enough for six frames
        EXPECT_EQ(node->CurrentFrame(), 2);
        EXPECT_EQ(Told(), "");
        Pass(0, draws);
        EXPECT_EQ(Told(), "2 ");
        EXPECT_EQ(node->CurrentFrame(), 3); // with the time that was left
        Pass(0, draws);
        EXPECT_EQ(Told(), "3 ");
        EXPECT_EQ(node->CurrentFrame(), 6);
        node->RemoveFromParent();
    }
}

TEST_F(FrameEvents, HoldTheirFrameAlsoWhenNobodyListensAnyMore)
{
    const auto node = Playing();
    const Drawable::FrameCallback note = Note();
    node->SetFrameEvent(0, 2, note);
    // Without its callback the frame is still marked: the node stops at 2 and goes on to 6 a pass
    // later, just without a note.
    node->RemoveFrameEvent(0, 2, note);
    Pass(0.21f, false);
    EXPECT_EQ(node->CurrentFrame(), 2);
    Pass(0, false);
    EXPECT_EQ(node->CurrentFrame(), 6);
    EXPECT_EQ(Told(), "");
    // Clearing the events takes the mark away too, so the same 0.21 s now lead straight to 6.
    node->ClearFrameEvents(0);
    node->gotoAndPlay(0);
    Pass(0.21f, false);
    EXPECT_EQ(node->CurrentFrame(), 6);
}

TEST_F(FrameEvents, EndsAreTold)
{
    const auto node = Playing("a", 8);
    node->SetStopAtEnd(true);
    node->SetFrameEvent(0, 9, Note());
    for (int i = 0; i < 2; ++i)
        node->AnimationCompleted = base::Bind<&Notes::Completed>(notes); // one in place of the other
    // From 8 to 9 is one step, and 9 is the last of ten frames. The node has stopped when this
    // pass ends, but both notes wait for the next one.
    Pass(0.11f, false);
    EXPECT_FALSE(node->isPlaying());
    EXPECT_EQ(node->CurrentFrame(), 9);
    EXPECT_EQ(Told(), "");
    Pass(0, false);
    EXPECT_EQ(Told(), "a9 a! ");
    // Backwards the end is frame 0. A frame lasts about 0.033 s, so 0.03 s alone would not lead
    // there from 1, but 0.04 s do.
    node->gotoAndPlay(1, Drawable::PlayMode::Backwards);
    Pass(0.03f, false); // with the hundredth that was left
    Pass(0, false);
    EXPECT_EQ(Told(), "a! ");
    EXPECT_EQ(node->CurrentFrame(), 0);
}

TEST_F(FrameEvents, ASinglePictureEndsToo)
{
    const auto node = New<Drawable>(Graphic(1).Get());
    node->SetName("a");
    root->addChild(node);
    node->SetStopAtEnd(true);
    node->AnimationCompleted = base::Bind<&Notes::Completed>(notes);
    node->gotoAndPlay(0);
    // Six passes of a sixtieth make 0.1 s, about three frames. An end that was told again and
    // again would leave more than one note.
    for (int i = 0; i < 6; ++i)
        Pass(1 / 60.f, false);
    EXPECT_EQ(Told(), "a! ");
    EXPECT_FALSE(node->isPlaying());
}

TEST_F(FrameEvents, OneThatFailsDoesNotHoldUpTheOthers)
{
    const auto a = Playing("a"), b = Playing("b"), c = Playing("c");
    a->SetFrameEvent(0, 1, Note());
    b->SetFrameEvent(0, 1, [](Drawable&) { throw std::runtime_error("b"); });
    c->SetFrameEvent(0, 1, Note());
    a->AnimationCompleted.Add(base::Bind<&Notes::Completed>(notes));
    Pass(0.04f, false);
    Pass(0, false);
    // The exception from b becomes one warning and doesn't leave the pass, though c has its turn
    // after b.
    EXPECT_EQ(Told(), "a1 c1 ");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

// Changes the order of nodes while they play. The others must neither lose time nor get it twice.
struct Mover : base::Object {
    // A plain pointer, so the test's own list has to keep the node while the mover can be called.
    Drawable* node;
    enum { ToFront, ToBack, Out } where;
    void Moved(std::int32_t)
    {
        Drawable* parent = node->Parent();
        if (where == Out)
            node->RemoveFromParent();
        else if (parent)
            parent->setChildIndex(node, where == ToFront ? parent->NumChildren() : 0);
    }
};

TEST_F(FrameEvents, EveryNodePlaysOnceInAPass)
{
    // Nine cases: the first, second or last of four nodes goes to the front, to the back or out
    // while the pass is still under way.
    for (const auto where : {Mover::ToFront, Mover::ToBack, Mover::Out})
        for (const int moving : {0, 1, 3}) {
            std::vector<base::Ref<Drawable>> nodes;
            for (int i = 0; i < 4; ++i)
                nodes.push_back(Playing());
            const auto mover = New<Mover>();
            mover->node = nodes[std::size_t(moving)];
            mover->where = where;
            mover->node->OnFrameChanged.Add(base::Bind<&Mover::Moved>(mover));
            // A node that was skipped would stand at 0. One that got its 0.04 s twice would have
            // 0.08 s and stand at 2.
            Pass(0.04f, false);
            for (const auto& node : nodes)
                EXPECT_EQ(node->CurrentFrame(), 1) << moving << " goes to " << where;
            root->RemoveAllChildren();
        }
}

// Frames that nobody hears of are passed over, and nothing else may be.
TEST_F(FrameEvents, ComeInTheSamePassWhoeverWatchesTheFrames)
{
    base::SeededRandom random(5);
    for (int round = 0; round < 200; ++round) {
        const auto passing = Playing(), watched = Playing();
        watched->OnFrameChanged.Add(base::Bind<&Notes::Watch>(notes));
        const std::int32_t events[]{random.Next(-1, 11), random.Next(0, 10), random.Next(0, 10)};
        const bool stops = random.Next(0, 3) == 0;
        for (Drawable* node : {passing.Get(), watched.Get()}) {
            // Frames that divide by four go to sequence 1, which isn't played here: an event at 4
            // must hold neither node, one at 5 must hold both.
            for (const std::int32_t frame : events)
                node->SetFrameEvent(frame % 4 ? 0 : 1, frame, Note());
            node->SetStopAtEnd(stops);
        }
        for (int pass = 0; pass < 20; ++pass) {
            const auto mode = random.Next(0, 2) ? Drawable::PlayMode::Forwards : Drawable::PlayMode::Backwards;
            // Short passes of up to 0.1 s cover about three frames. Long ones of up to 3 s cover
            // about ninety, nine times round a sequence of ten.
            const float seconds = float(random.NextDouble()) * (random.Next(0, 4) ? 0.1f : 3);
            for (Drawable* node : {passing.Get(), watched.Get()})
                node->play(mode);
            Pass(seconds, false);
            ASSERT_EQ(passing->CurrentFrame(), watched->CurrentFrame()) << round << " " << pass;
            ASSERT_EQ(passing->isPlaying(), watched->isPlaying()) << round << " " << pass;
        }
        root->RemoveAllChildren();
    }
}

TEST_F(FrameEvents, PooledNodesForgetTheirEarlierLife)
{
    const auto node = Drawable::GetPoolDrawable();
    const auto play = [&] {
        node->SetGraphicDef(Graphic());
        node->SetStopAtEnd(true);
        node->AnimationCompleted.Add(base::Bind<&Notes::Completed>(notes));
        root->addChild(node);
        // Frame 8 of ten, so that the time of one frame brings the node to its end.
        node->gotoAndPlay(8);
    };
    play();
    Pass(0.04f, false); // the animation is at its end
    // Given back after it has reached the end and before that is told. What still waits must go
    // with this life of the node.
    Drawable::ReturnPoolDrawable(node);
    ASSERT_EQ(Drawable::GetPoolDrawable(), node);
    play();
    Pass(0, false);
    EXPECT_EQ(Told(), "");
    Pass(0.04f, false);
    Pass(0, false);
    // One mark, although the listener was added in both lives; one left over would make it two.
    EXPECT_EQ(Told(), "! ");

    // The clock and the movement of before would be wrong for whoever borrows it next.
    node->UseRealTime = true;
    node->AllowAnimations = false;
    node->SetSequence(1);
    node->gotoAndPlay(0);
    // A rest of these 0.03 s must be gone too: 0.11 s lead to frame 3, but 0.14 s would lead to
    // frame 4.
    Pass(0.03f, false);
    Drawable::ReturnPoolDrawable(node);
    ASSERT_EQ(Drawable::GetPoolDrawable(), node);
    node->SetGraphicDef(Graphic());
    root->addChild(node);
    EXPECT_EQ(node->GetSequence(), 0);
    node->gotoAndPlay(0);
    RunPass({0.11f, 0, false});
    EXPECT_EQ(node->CurrentFrame(), 3);
}

TEST_F(FrameEvents, ANamedSequenceIsForGraphicsThatHaveIt)
{
    const auto named = Graphic();
    named->KeySequences["strike"] = named->Sequences[1];
    const auto node = New<Drawable>();
    root->addChild(node);
    node->SetSequence("strike"); // before there is a graphic
    node->SetGraphicDef(named);
    EXPECT_EQ(node->GetSequenceName(), "strike");
    EXPECT_EQ(node->TotalFrames(), 10);

    // This graphic doesn't know the name. The event on sequence 0 is told, so the node has gone
    // back to that one instead of standing still.
    node->SetGraphicDef(Graphic());
    node->SetFrameEvent(0, 1, Note());
    node->gotoAndPlay(0);
    Pass(0.04f, false);
    Pass(0, false);
    EXPECT_EQ(Told(), "1 ");
}

TEST_F(FrameEvents, PlaysOnWhenAnAvatarHasLoadedTheMovement)
{
    GraphicFactory::Install(New<GraphicFactory>());
    const auto idle = New<GraphicDef>(), strike = New<GraphicDef>();
    const auto avatar = GraphicFactory::Instance().GetAnimationAvatar("drill", true);
    avatar->AddSequence("Idle", *idle);
    avatar->AddSequence("Strike", *strike);
    avatar->SequenceLoaded("Idle", New<SkeletalAnimationSequenceData>("Idle", 1));
    const auto graphic = New<GraphicDef>();
    graphic->AvatarName = "drill";
    graphic->AnimationSetPieces["arm"] = New<PieceBitmapInfo>();
    graphic->SetLoaded();
    const auto node = New<Drawable>(graphic.Get());
    root->addChild(node);
    ASSERT_EQ(node->GetSequenceName(), "Idle");

    EXPECT_EQ(node->SetSequence("Strike"), Drawable::SetNamedSequenceResult::Loading);
    EXPECT_FALSE(node->isPlaying());
    // Asked for while the data of Strike is still on its way. The wish must outlast the pass and
    // take effect once the data has come.
    node->play();
    Pass(0.04f, false); // the old movement has but one frame
    avatar->SequenceLoaded("Strike", New<SkeletalAnimationSequenceData>("Strike", 8));
    EXPECT_TRUE(node->isPlaying());
    EXPECT_EQ(node->TotalFrames(), 8);
}

TEST_F(FrameEvents, GraphicsThatWaitGiveWayToWhatIsAskedForLater)
{
    const auto gone = New<Drawable>(), cleared = New<Drawable>(), waits = New<Drawable>();
    const auto later = Graphic(10, false);
    for (Drawable* node : {gone.Get(), cleared.Get(), waits.Get()})
        node->SetGraphicDef(later, -1, -1, true);
    // Two nodes give up their wish before the pass, and a cleared one must not get the graphic
    // after all.
    gone->Destroy();
    cleared->ClearSprite();
    Pass(0, false);
    EXPECT_EQ(cleared->Graphic(), nullptr);
    EXPECT_EQ(waits->Graphic(), later); // in the first pass, since nobody is before it
}

// Collects how plays end, a plus for one that finished and a minus for one that was broken off, so
// the text also shows their order.
struct Outcome : base::Object {
    std::string text;
    base::Callback<void(bool)> Note()
    {
        return base::Bind(this, [this](bool finished) { text += finished ? '+' : '-'; });
    }
};

TEST_F(FrameEvents, PlaysWaitForTheGraphicThatWasThere)
{
    const auto frame = [](float seconds) { Pass(seconds, false); };
    const auto outcome = New<Outcome>();
    const auto slow = Graphic(3, false);
    const auto node = New<Drawable>(slow.Get());
    root->addChild(node);
    PlayWithCallback::Play(*node, 1, outcome->Note());
    frame(0.1f);
    frame(0.1f);
    EXPECT_EQ(outcome->text, "");
    slow->SetLoaded();
    EXPECT_TRUE(node->isPlaying()); // at once
    EXPECT_EQ(node->GetSequence(), 1);
    frame(0.1f);
    frame(0.1f);
    EXPECT_EQ(outcome->text, "+");

    // Another graphic ends the wait, and what it plays goes on.
    const auto never = Graphic(3, false);
    node->SetGraphicDef(never);
    PlayWithCallback::Play(*node, 1, outcome->Note());
    // Ends the wait for the other graphic, which is answered with a minus. The sequence and frame
    // set next belong to the new one.
    node->SetGraphicDef(Graphic());
    node->SetSequence(0);
    node->gotoAndPlay(5);
    frame(0);
    frame(0);
    EXPECT_EQ(outcome->text, "+-");
    // A load that comes too late must not start sequence 1 on a node that has moved on. Passes of
    // zero seconds leave it at frame 5.
    never->SetLoaded();
    frame(0);
    EXPECT_EQ(node->GetSequence(), 0);
    EXPECT_EQ(node->CurrentFrame(), 5);

    // The real one comes for one that only stood for it.
    const auto stand = New<GraphicDef>();
    node->SetGraphicDef(stand);
    PlayWithCallback::Play(*node, 1, outcome->Note());
    // Fills the graphic in place. The node keeps the same object, so this doesn't end the wait as
    // another graphic would.
    stand->OnChange(*Graphic(3));
    for (int i = 0; i < 4; ++i)
        frame(0.1f);
    EXPECT_EQ(outcome->text, "+-+");
}

// The graphic comes within the pass, before the play has its turn in it.
TEST_F(FrameEvents, APlayMayEndAsItsGraphicArrives)
{
    struct Server : base::Object {
        base::Ref<GraphicDef> graphic;
        void Update()
        {
            if (graphic)
                std::exchange(graphic, nullptr)->SetLoaded();
        }
    };
    const auto server = New<Server>();
    // Added before the play, and so called before it in the pass.
    EnterFrameManager::Instance().Add(server, base::Bind<&Server::Update>(server.Get()));
    const auto outcome = New<Outcome>();
    const auto single = Graphic(1, false);
    const auto node = New<Drawable>(single.Get());
    PlayWithCallback::Play(*node, 1, outcome->Note());
    EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    server->graphic = single;
    EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    EXPECT_EQ(outcome->text, "+");
    EnterFrameManager::Instance().Remove(server);
}

TEST_F(FrameEvents, AnimationsThatPlayOnceWaitForTheirGraphic)
{
    for (const bool fast : {false, true}) {
        const auto slow = Graphic(4, false), broken = Graphic(4, false);
        const base::Ref<Drawable> nodes[]{New<Drawable>(slow.Get()), New<Drawable>(broken.Get())};
        // The setting is global and would reach into the next test, so it is set back at the end
        // of the round.
        Drawable::GlobalSettings().FastRenderMode = fast;
        for (const auto& node : nodes) {
            root->addChild(node);
            node->SetStopAtEnd(true);
            node->AnimationCompleted = base::Bind<&Notes::Completed>(notes);
            node->gotoAndPlay(0);
        }
        nodes[0]->SetName("slow");
        nodes[1]->SetName("broken");
        const auto pass = [this] {
            Pass(0.05f, false);
            Pass(0, false);
            return Told();
        };
        EXPECT_EQ(pass(), fast ? "slow! broken! " : "");
        broken->LoadFailed(true);
        EXPECT_EQ(pass(), fast ? "" : "broken! ");
        slow->SetLoaded();
        // Time counts from the load: 0.05 s lead to frame 1, and after 0.15 s the last frame, 3,
        // is past and the end is told. In fast mode it was told before, so nothing moves any more.
        pass();
        EXPECT_EQ(nodes[0]->CurrentFrame(), fast ? 0 : 1);
        pass();
        EXPECT_EQ(pass(), fast ? "" : "slow! ");
        Drawable::GlobalSettings().FastRenderMode = false;
    }
}

// Otherwise heroes whose graphics are late or missing would never hit anything.
TEST_F(FrameEvents, ComeWithoutTheGraphicWhereNothingWaitsForIt)
{
    const auto slow = Graphic(10, false), broken = Graphic(10, false);
    const auto node = New<Drawable>(slow.Get()), other = New<Drawable>(broken.Get());
    node->SetName("slow");
    other->SetName("broken");
    for (const auto& one : {node, other}) {
        root->addChild(one);
        one->SetSequence(1);
        one->SetFrameEvent(one->GetSequence(), 2, Note());
        one->SetFrameEvent(one->GetSequence(), 6, Note());
        one->gotoAndPlay(0);
    }
    Drawable::GlobalSettings().FastRenderMode = true;
    broken->LoadFailed(false);
    const auto pass = [this](float seconds) {
        Pass(seconds, false);
        Pass(0, false);
        return Told();
    };
    EXPECT_EQ(pass(0.1f), "slow2 broken2 ");
    slow->SetLoaded();
    // The load must not set the play back to its start, or the event at 2 would be told again.
    EXPECT_EQ(node->CurrentFrame(), 2);
    EXPECT_EQ(pass(0.2f), "slow6 broken6 ");
    const auto late = Graphic(10, false);
    node->SetGraphicDef(late);
    const auto outcome = New<Outcome>();
    PlayWithCallback::Play(*node, 1, outcome->Note());
    EXPECT_EQ(outcome->text, "");
    EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    EXPECT_EQ(outcome->text, "+");
    Drawable::GlobalSettings().FastRenderMode = false;
}

// Otherwise an attack that began before its graphic came would wait for its end for ever.
TEST_F(FrameEvents, ComeThoughTheLateGraphicIsShorter)
{
    for (const bool fast : {false, true}) {
        Drawable::GlobalSettings().FastRenderMode = fast;
        const auto late = Graphic(4, false);
        const auto node = New<Drawable>(late.Get());
        root->addChild(node);
        node->SetStopAtEnd(true);
        node->SetSequence(3); // the graphic has two
        // Both events are set for a sequence that the graphic turns out not to have, and 7 lies
        // beyond its last frame, 3. They must follow the node to sequence 1 and still be told.
        for (const int frame : {2, 7})
            node->SetFrameEvent(node->GetSequence(), frame, Note());
        node->gotoAndPlay(0);
        const auto pass = [this] {
            Pass(0.17f, false);
            Pass(0, false);
            return Told();
        };
        EXPECT_EQ(pass(), fast ? "2 " : "");
        late->SetLoaded();
        EXPECT_EQ(node->GetSequence(), 1);
        std::string told;
        for (int i = 0; i < 4; ++i)
            told += pass();
        EXPECT_EQ(told, fast ? "7 " : "2 7 ");
        EXPECT_FALSE(node->isPlaying());
        node->ClearFrameEvents();
        EXPECT_EQ(node->TotalFrames(), 4) << "else the next play would stand still at its end";
        Drawable::GlobalSettings().FastRenderMode = false;
    }
}

}
