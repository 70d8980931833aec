/*
 * Drives timers, tweens, queues and pools by hand-made passes, so game time moves just by the
 * steps a test gives. The callbacks of Owner write letters into a shared log, and one string then
 * shows who was called, how often and in what order. Passes runs whole passes, while Frames::Pass
 * calls the EnterFrameManager directly and returns what that pass logged. Weak references, object
 * counts and the pools' InUse show how long running things hold their receivers. The manager and
 * the shared pools are singletons, so what a test leaves running can reach the next one.
 */
#include "base/clock.h"
#include "base/subscriptions.h"
#include "base/text.h"
#include "engine/app/frame.h"
#include "engine/core/count_waiter.h"
#include "engine/core/deferred_action_queue.h"
#include "engine/core/easing_functions.h"
#include "engine/core/lerp_sets.h"
#include "engine/core/multi_tween.h"
#include "engine/core/simple_time_remaining.h"
#include "engine/core/timer_group.h"
#include "engine/core/tween_group.h"
#include "engine/display/bounce_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"

#include <gtest/gtest.h>

using namespace engine;
using base::Bind;
using base::Concat;
using base::New;
using base::Ref;

namespace
{

// Real time stands still unless a test asks for it. The tests also run passes before they expect
// an owner they let go to be gone.
void Passes(int count, float step = 0.1f, float real = 0)
{
    for (; count > 0; --count)
        RunPass({step, real, false});
}

struct Owner : base::Object {
    Owner(std::string& log, char name) : log(log), name(name) { }
    void Update(float step)
    {
        log += name;
        // Marks a step of zero, which lets a test see from the log which of the two time bases a
        // callback was given.
        if (step == 0)
            log += '0';
        // Runs after the letter is written, so an owner whose action throws still appears in the
        // log.
        if (meanwhile)
            meanwhile();
    }
    void Other(float) { log += '!'; }
    void Tick() { log += name; }
    std::string& log;
    char name;
    std::function<void()> meanwhile;
    SimpleTimer timer;
    SimpleTween tween;
};

struct Frames : testing::Test {
    // Members are built in the order of their declaration: the string must exist before the owners
    // take a reference to it.
    std::string log;
    Ref<Owner> a = New<Owner>(log, 'a'), b = New<Owner>(log, 'b'), c = New<Owner>(log, 'c');
    EnterFrameManager& manager = EnterFrameManager::Instance();

    void Add(Owner* owner, FrameTime time = FrameTime::Game) { manager.Add(owner, Bind<&Owner::Update>(owner), time); }
    std::string Pass(float step = 1, float real = 1)
    {
        // Emptied first, so that the result holds the letters of this pass alone.
        log.clear();
        manager.EnterFrame(step, real);
        return log;
    }
};

TEST_F(Frames, ChangesCountFromTheNextPass)
{
    Add(a);
    Add(b);
    // Both changes are made in the middle of a pass: b, already removed, still runs in it, and c
    // waits for the next, hence "ab" and then "ac".
    a->meanwhile = [&] {
        Add(c);
        manager.Remove(b);
    };
    EXPECT_EQ(Pass(), "ab");
    // Otherwise the next pass would add c and remove b once more.
    a->meanwhile = nullptr;
    EXPECT_EQ(Pass(), "ac");
    Add(b);
    EXPECT_EQ(Pass(), "acb");
    manager.Remove(b);
    Pass();
    // The order is now a, c. Then b joins at the end, a leaves and d follows, which makes "cbd"; b
    // does not get its former place back.
    Add(b);
    manager.Remove(a);
    const auto d = New<Owner>(log, 'd');
    Add(d);
    EXPECT_EQ(Pass(), "cbd") << "who comes later stands behind, whoever ended meanwhile";
}

TEST_F(Frames, AnOwnerKeepsItsFirstCallback)
{
    Add(a);
    Pass();
    // An owner has one callback at a time: this second one is not taken, or the log would show
    // '!'.
    manager.Add(a, Bind<&Owner::Other>(a));
    EXPECT_EQ(Pass(), "a");
    manager.Remove(a);
    // No pass lies between Remove and Add, so the old Update stays and only the time base changes.
    // The real step of 0 then shows as "a0".
    manager.Add(a, Bind<&Owner::Other>(a), FrameTime::Real);
    EXPECT_EQ(Pass(1, 0), "a0") << "removing was taken back; the time base follows";
    manager.Remove(a);
    EXPECT_EQ(Pass(), "");
    // Added and removed before a pass could see it, b is never called.
    Add(b);
    manager.Remove(b);
    EXPECT_EQ(Pass(), "");
}

TEST_F(Frames, AnExceptionEndsOneCallbackOnceTheGuardStands)
{
    Add(a);
    Add(b);
    // Without a handler the exception leaves EnterFrame and reaches the caller. With OnException
    // set it ends just a's callback, and b still gets its turn.
    a->meanwhile = [] { throw 1; };
    EXPECT_THROW(Pass(), int);
    int caught = 0;
    manager.OnException = Bind(&manager, [&] { ++caught; });
    EXPECT_EQ(Pass(), "ab");
    EXPECT_EQ(caught, 1);
}

TEST_F(Frames, KeepWhatIsRegistered)
{
    Add(a);
    const base::Weak<Owner> weak = a;
    // From here on the registration alone holds the owner; it must survive the passes and go after
    // Remove.
    a = nullptr;
    Passes(2);
    ASSERT_NE(weak, nullptr);
    manager.Remove(weak);
    Passes(2);
    EXPECT_EQ(weak, nullptr);
}

TEST_F(Frames, TimersCountDown)
{
    // Ten passes use up 0.9 seconds, as the first is free, and the eleventh makes it 1.0. The
    // limit of 0.95 lies halfway, so rounding of floats cannot move the end to another pass.
    a->timer.Start(0.95f, Bind<&Owner::Tick>(a));
    Passes(10);
    EXPECT_EQ(log, "") << "the first pass costs nothing";
    Passes(1);
    EXPECT_EQ(log, "a");
    EXPECT_FALSE(a->timer.Active());

    log.clear();
    a->timer.Start(1, Bind<&Owner::Tick>(a), Repeat::Loop);
    Passes(1);
    // The step is longer than two rounds: 1 - 2.5 leaves -1.5, and one end adds 1 again. The
    // remaining -0.5 brings the next end in the following pass, even with a step of 0.
    Passes(1, 2.5f);
    EXPECT_EQ(log, "a");
    EXPECT_FLOAT_EQ(a->timer.TimeLeft(), -0.5f);
    Passes(1, 0);
    EXPECT_EQ(log, "aa") << "one end a pass at most";
    // Pauses are counted: after two of them a single Resume does not let the timer go on.
    a->timer.Pause();
    a->timer.Pause();
    a->timer.Resume();
    Passes(5, 1);
    EXPECT_EQ(log, "aa");
    a->timer.Resume();
    // One Resume too many is not saved up against a later Pause.
    a->timer.Resume();
    Passes(1, 1);
    EXPECT_EQ(log, "aaa");
    a->timer.Pause();
    // Stopping is final, so the Resume after it has nothing to wake.
    a->timer.Stop();
    a->timer.Resume();
    Passes(3, 1);
    EXPECT_EQ(log, "aaa");
}

TEST_F(Frames, TimersTellTheirProgress)
{
    std::vector<int> seconds;
    float progress = 0;
    SimpleTimer& timer = a->timer;
    timer.OnSecondsChanged = Bind(a.Get(), [&](int left) { seconds.push_back(left); });
    timer.OnSecondsChanged.Add(Bind<&Owner::Tick>(b)); // of somebody else, who loses interest
    timer.Start(3.5f, nullptr);
    // The single "b" in the log comes from Start, which reports the first number, 4 for 3.5
    // seconds, before it returns. Nothing may follow once b is removed.
    timer.OnSecondsChanged.Remove(Bind<&Owner::Tick>(b));
    timer.OnUpdate = Bind(a.Get(), [&](float value) { progress = value; });
    timer.OnUpdateMode = SimpleTimer::UpdateCallbackMode::T;
    bool plays = true;
    timer.PlayCondition = Bind(a.Get(), [&] { return plays; });
    // The first pass is free and the second uses 0.35 of 3.5 seconds, so progress, told as a share
    // of the whole, is 0.1.
    Passes(2, 0.35f);
    EXPECT_FLOAT_EQ(progress, 0.1f);
    plays = false;
    // Five seconds would be more than enough to end the timer, but time does not count while the
    // condition says no.
    Passes(5, 1);
    plays = true;
    // Nine more steps make up the 3.5 seconds; the tenth leaves room for rounding.
    Passes(10, 0.35f);
    EXPECT_EQ(seconds, (std::vector<int>{4, 3, 2, 1, 0}));
    EXPECT_EQ(log, "b");
    EXPECT_FALSE(timer.Active());

    timer.Start(0, nullptr);
    EXPECT_EQ(progress, 1) << "nothing to wait for is all done";
    timer.Start(10, nullptr);
    // The test calls Update itself here, and a step of 0 takes the place of the free first pass.
    // Then 10 - 7 leaves 3.
    timer.Update(0);
    timer.Update(7);
    EXPECT_FLOAT_EQ(timer.TimeLeft(), 3);
}

TEST_F(Frames, ATimerThatRunsKeepsWhomItWorksFor)
{
    const base::Weak<Owner> weak = a;
    b->timer.Start(0.3f, Bind<&Owner::Tick>(a));
    a = nullptr;
    Passes(6);
    EXPECT_EQ(log, "a");
    EXPECT_EQ(weak, nullptr);

    // Without the one that decides, neither goes on, and both end.
    const base::Weak<Owner> waiting = b;
    b->timer.Start(1, nullptr);
    b->tween.Init({}, SimpleTween::EaseLinear, 0, 1, 1);
    b->timer.PlayCondition = b->tween.PlayCondition = Bind(c, [] { return true; });
    b = c = nullptr;
    // Three passes are at most 0.3 of the one second given to both, so neither has run out by
    // itself when b is found gone.
    Passes(3);
    EXPECT_EQ(waiting, nullptr);
}

// Nobody else may know whom a tween is to tell in the end, and that is often set last.
TEST_F(Frames, WhatRunsKeepsTheReceiversOfAllItsCallbacks)
{
    struct Mover : Owner {
        using Owner::Owner;
        void Move(float) { }
        void Land(std::int32_t) { log += name; }
        void Arrive(Drawable&) { log += name; }
    };
    const auto make = [&](char name) { return New<Mover>(log, name); };
    // The fixture's own owners are in this number too, so the test compares with it instead of
    // zero.
    const std::size_t before = base::Object::Count<Owner>();
    SimpleTween tween;
    tween.Init(Bind<&Mover::Move>(make('1')), SimpleTween::EaseLinear, 0, 1, 0.3f);
    // Set after Init has already begun the tween; the receiver must be held all the same.
    tween.OnFinish = Bind<&Owner::Tick>(make('2'));
    SimpleTimer timer(0.3f, Bind<&Owner::Tick>(make('3')));
    timer.OnUpdate = Bind<&Mover::Move>(make('4'));
    MultiTween row(Bind<&Owner::Tick>(make('5')), Bind<&Mover::Move>(make('6')));
    row.AddSimpleTween({.Time = 0.1f});
    row.AddSimpleTween({.Time = 0.1f});
    row.Start();
    const auto node = New<Drawable>();
    BounceTween bounce;
    bounce.Init(node, {0, 0}, {8, 0}, 0.4f, 0.1f, Bind<&Mover::Land>(make('7')), Bind<&Mover::Arrive>(make('8')));
    Passes(2);
    // Each receiver was made inside its Bind call, and the test holds none of them. That all eight
    // still live shows that the running objects do.
    EXPECT_EQ(base::Object::Count<Owner>(), before + 8);
    Passes(9);
    // Move writes nothing, so 1, 4 and 6 cannot appear; the four letters looked for are those told
    // at an end.
    EXPECT_NE(log.find('2'), log.npos);
    EXPECT_NE(log.find('3'), log.npos);
    EXPECT_NE(log.find('5'), log.npos);
    EXPECT_NE(log.find('8'), log.npos);
    EXPECT_EQ(base::Object::Count<Owner>(), before) << "and nobody any longer than that";
}

// A list that grows would leave them behind.
static_assert(!std::is_copy_constructible_v<SimpleTimer> && !std::is_copy_constructible_v<SimpleTween>);

TEST_F(Frames, ATimerThatEndsWhileItRunsLeavesNothing)
{
    const base::Weak<Owner> weak = a;
    std::optional<SimpleTimer> timer;
    timer.emplace(1.0f, Bind<&Owner::Tick>(a), Repeat::Loop);
    a = nullptr;
    Passes(2);
    EXPECT_NE(weak, nullptr);
    // Destroys the timer in the middle of its run. The 15 seconds that follow must not call the
    // receiver, and must not keep it either.
    timer.reset();
    Passes(3, 5);
    EXPECT_EQ(weak, nullptr);
    EXPECT_EQ(log, "");
}

TEST_F(Frames, SubscriptionsEndFrameCallbacks)
{
    const base::Weak<Owner> weak = a;
    base::Subscriptions listen;
    listen(manager, Bind<&Owner::Update>(a));
    a = nullptr;
    Passes(2);
    EXPECT_EQ(log, "aa");
    // Ends the registration, which was the last thing to hold the owner.
    listen.Clear();
    Passes(2);
    EXPECT_EQ(log, "aa");
    EXPECT_EQ(weak, nullptr);
}

TEST_F(Frames, LentTimersGoBackByThemselves)
{
    const Ref<TimerGroup> group = New<TimerGroup>();
    group->AddNew(0.1f, Bind<&Owner::Tick>(a));
    const Ref<SimpleTimer> stopped = group->AddNew(9, Bind<&Owner::Tick>(b));
    group->AddNew(0.1f, Bind<&Owner::Tick>(c), Repeat::Loop);
    Passes(3);
    // The first pass is free, the second ends a's timer and the first round of c's, the third ends
    // another round of c. The timer of a is back in the pool by then, which leaves two in use.
    EXPECT_EQ(log, "acc");
    auto& pool = SharedPool<SimpleTimer>::Instance();
    EXPECT_EQ(pool.InUse(), 2);
    // Stopping gives the timer back at once, without waiting for a pass.
    stopped->Stop();
    EXPECT_EQ(pool.InUse(), 1);
    group->Clear();
    EXPECT_EQ(pool.InUse(), 0);
    Passes(3);
    EXPECT_EQ(log, "acc");
}

// The owner of a callback may own the group, be gone before the end, or outlive the group.
TEST_F(Frames, GroupsOwnNobodyAndEndWhatTheyBegan)
{
    struct Hero : Owner {
        using Owner::Owner;
        TimerGroup timers;
        TweenGroup tweens;
    };
    auto hero = New<Hero>(log, 'h');
    // Hero owns both groups but receives none of these callbacks, so nothing that runs holds it.
    hero->timers.AddNew(0.2f, Bind<&Owner::Tick>(a));
    hero->tweens.AddNew(nullptr, Bind<&Owner::Tick>(b), &SimpleTween::EaseLinear, 0, 1, 0.2f);
    const base::Weak<Hero> weak = hero;
    hero = nullptr;
    Passes(1);
    EXPECT_EQ(weak, nullptr);
    Passes(5);
    // The groups died with hero, yet both ends are still told: destroying a group lets what it
    // lent run out, whereas Clear below cuts it short.
    EXPECT_EQ(log, "ab");

    const Ref<TweenGroup> group = New<TweenGroup>();
    const base::Weak<SimpleTween> loop
        = group->AddNew(nullptr, Bind<&Owner::Tick>(c), &SimpleTween::EaseLinear, 0, 1, 0.1f);
    // Looping is switched on after the tween has begun. Of the four passes the first is free, so
    // the end is told three times.
    loop->Loop = true;
    Passes(4);
    EXPECT_EQ(log, "abccc");
    ASSERT_NE(loop, nullptr);
    group->Clear();
    Passes(4);
    EXPECT_EQ(log, "abccc");
    EXPECT_EQ(SharedPool<SimpleTween>::Instance().InUse() + SharedPool<SimpleTimer>::Instance().InUse(), 0);

    hero = New<Hero>(log, 'h'); // nothing may be left of it at the end of this test
    // Here the receiver of the callbacks owns the groups that began them, and with 9 seconds to go
    // both are still running when the test ends.
    hero->timers.AddNew(9, Bind<&Owner::Tick>(hero), Repeat::Loop);
    hero->tweens.AddNew(nullptr, Bind<&Owner::Tick>(hero), &SimpleTween::EaseLinear, 0, 1, 9);
    Passes(2);
}

TEST_F(Frames, TweensFollowTheirCurve)
{
    std::vector<float> values;
    SimpleTween& tween = a->tween;
    const auto hear = [&] { return Bind(a.Get(), [&](float value) { values.push_back(value); }); };
    // The last argument asks for whole numbers, and they are cut, not rounded: 2.5 gives 2 and 7.5
    // gives 7. The free first pass tells no value, so there are four.
    tween.Init(hear(), &SimpleTween::EaseLinear, 0, 10, 1, true);
    tween.OnFinish = Bind<&Owner::Tick>(a);
    Passes(9, 0.25f);
    EXPECT_EQ(values, (std::vector<float>{2, 5, 7, 10}));
    EXPECT_EQ(log, "a");

    values.clear();
    // Limits what a single pass may use up: of the step of 0.3 just 0.05 counts, half of 0.1, and
    // the square of 0.5 is 0.25.
    tween.MaxTime = 0.05f;
    tween.Init(hear(), &SimpleTween::QuadEaseIn, 0, 1, 0.1f);
    Passes(2, 0.3f);
    EXPECT_FLOAT_EQ(values.at(0), 0.25f);
    tween.Init(hear(), &SimpleTween::EaseLinear, 1, 3, 0);
    Passes(2, 0.3f);
    EXPECT_EQ(values.back(), 3);
    EXPECT_FALSE(tween.Active());

    EXPECT_EQ(SimpleTween::GetTweenFunctionByName("Quad_in"), &SimpleTween::EaseLinear);
    for (const std::string& name : SimpleTween::TweenFunctionNames()) {
        const auto curve = SimpleTween::GetTweenFunctionByName(name);
        // The arguments are time, start, change and duration. The third is not the end value: 2
        // and 3 make 5 when the time is up.
        EXPECT_NEAR(curve(0, 2, 3, 4), 2, 1e-6) << name;
        EXPECT_NEAR(curve(4, 2, 3, 4), 5, 1e-6) << name;
    }
    // Ten to the power of 400 is far beyond the range of a double, which ends near 1.8e308. The
    // last value has to equal the end exactly, with no tolerance.
    SimpleTweenQuad big(nullptr, &SimpleTweenQuad::StrongEaseInOut, 0, Quad::Pow(10, 400), 1);
    Passes(6, 0.25f);
    EXPECT_EQ(big.TweenValue(), big.EndValue());
}

TEST_F(Frames, TweensBegunOrEndedOnTheWayStillReachTheirEnd)
{
    std::string values;
    SimpleTween& tween = a->tween;
    const auto restart = Bind(a.Get(), [&](float value) {
        values += std::to_string(int(value)) + " ";
        if (value == 1) { // at its end, anew and at once
            // The tween is begun anew from inside its own update callback. Finishing the first run
            // must not undo the second, which still has to tell 5 and then call OnFinish once.
            tween.Init(Bind(a.Get(), [&](float last) { values += std::to_string(int(last)); }),
                &SimpleTween::EaseLinear, 1, 5, 0);
            tween.OnFinish = Bind<&Owner::Tick>(a);
        }
    });
    tween.Init(restart, &SimpleTween::EaseLinear, 0, 1, 0.1f);
    Passes(5);
    EXPECT_EQ(values + log, "1 5a");

    float last = 0;
    const auto hurry = Bind(a.Get(), [&](float value) {
        last = value;
        // Finishing tells the end value 10 through this same callback, which calls ForceFinish
        // again. That second call must not tell anything more, or the two would call each other
        // without end.
        tween.ForceFinish();
    });
    tween.Init(hurry, &SimpleTween::EaseLinear, 0, 10, 100);
    Passes(5);
    EXPECT_EQ(last, 10);
    EXPECT_FALSE(tween.Active());
}

TEST_F(Frames, TweensRunInRowsAndGroups)
{
    std::string steps;
    // The finish callback comes first here, while SimpleTween::Init and TweenGroup::AddNew begin
    // with the one for updates.
    const Ref<MultiTween> row = New<MultiTween>(
        Bind<&Owner::Tick>(a), Bind(a.Get(), [&](float value) { steps += std::to_string(int(value)); }));
    row->Start();
    EXPECT_EQ(log, "a") << "without steps it ends at once";
    for (const float end : {1.0f, 2.0f, 3.0f})
        row->AddSimpleTween({&SimpleTween::EaseLinear, 0, end});
    // The same row can be started again. Each step tells its end value once, and the finish
    // callback comes once for the row, not for each step.
    row->Start();
    Passes(8);
    EXPECT_EQ(steps, "123");
    EXPECT_EQ(log, "aa");

    const Ref<TweenGroup> group = New<TweenGroup>();
    group->AddNew(nullptr, Bind<&Owner::Tick>(b), &SimpleTween::EaseLinear, 0, 1, 0.2f);
    // Reaches the tween that is already running: nine passes would otherwise be plenty for its 0.2
    // seconds.
    group->SetTimeScale(0);
    Passes(9);
    group->SetTimeScale(1);
    EXPECT_EQ(log, "aa");
    Passes(3);
    EXPECT_EQ(log, "aab");
    EXPECT_EQ(SharedPool<SimpleTween>::Instance().InUse(), 0);
}

TEST_F(Frames, BouncingNodesLandOnTheirTarget)
{
    const Ref<Drawable> node = New<Drawable>();
    std::string landings;
    BounceTween bounce;
    bounce.Init(node, {0, 50}, {400, 50}, 8, 0.1f,
        Bind(a.Get(), [&](std::int32_t landing) { landings += std::to_string(landing); }),
        Bind(a.Get(), [&](Drawable& landed) { landings += Concat(" ", landed.X(), ",", landed.Y()); }));
    // Y grows downwards, so the highest point is the smallest Y; -50 lies 100 above the start.
    float highest = 50;
    for (int i = 0; i < 60; ++i) {
        Passes(1, 0.02f);
        highest = std::min(highest, node->Y());
    }
    EXPECT_NEAR(highest, -50, 1);
    // The digits are the numbers of the two landings. The finish callback adds the place, which
    // has to be exactly the target.
    EXPECT_EQ(landings, "12 400,50");

    Ref<Drawable> gone = New<Drawable>();
    bounce.Init(gone, {0, 0}, {400, 0});
    Passes(5, 0.02f);
    // The test gives up its node in the middle of the flight, and the remaining passes have to get
    // through that.
    gone = nullptr;
    Passes(60, 0.02f);
}

TEST_F(Frames, WorkIsSpreadOverFrames)
{
    const Ref<DeferredActionQueue> queue = New<DeferredActionQueue>(1000);
    // Queued actions wait for a pass, even if there would be time for them now.
    for (int i = 0; i < 3; ++i)
        queue->QueueAction(Bind<&Owner::Tick>(a));
    EXPECT_EQ(log, "");
    Passes(1);
    EXPECT_EQ(log, "aaa");
    // The second argument runs the action at once, before QueueAction returns.
    queue->QueueAction(Bind<&Owner::Tick>(b), true);
    EXPECT_EQ(log, "aaab");
    Passes(3);
}

TEST(CountWaiter, CallsOnceWhenAllIsDone)
{
    struct Counter : base::Object {
        int calls = 0;
        void Done() { ++calls; }
    };
    const Ref<Counter> counter = New<Counter>();
    CountWaiter waiter;
    waiter.Init(Bind<&Counter::Done>(counter));
    waiter.WaitMany(2);
    waiter.WaitDone();
    EXPECT_EQ(counter->calls, 0);
    waiter.WaitDone();
    // The count goes up and back to zero a second time, but the callback was used up by the first;
    // Init is needed to arm the waiter again.
    waiter.Wait();
    waiter.WaitDone();
    EXPECT_EQ(counter->calls, 1);
    // In this mode a count of zero is not enough: the callback waits for Go, and a second Go does
    // nothing.
    waiter.Init(Bind<&Counter::Done>(counter), CountWaiterMode::WaitForGo);
    waiter.Wait();
    waiter.WaitDone();
    EXPECT_EQ(counter->calls, 1);
    waiter.Go();
    waiter.Go();
    EXPECT_EQ(counter->calls, 2);

    // One that only what it waits for knows.
    Ref<CountWaiter> known = New<CountWaiter>();
    known->Init(Bind<&Counter::Done>(counter));
    known->WaitMany(2);
    // Both copies refer to the waiter and are all that keeps it through the Sweep. The vector
    // still exists at the final count, so a callback used by CallOnce no longer holds its
    // receiver.
    std::vector<base::Callback<void()>> parts(2, known->WaitDoneCallback());
    known = nullptr;
    base::Object::Sweep();
    for (auto& part : parts)
        part.CallOnce();
    EXPECT_EQ(counter->calls, 3);
    base::Object::Sweep();
    EXPECT_EQ(base::Object::Count<CountWaiter>(), 0u);
}

TEST(SimpleTimeRemaining, FollowsTheWorldsClock)
{
    // Static, because the clock's function reads it without capturing anything.
    static std::int64_t now;
    now = 1'000'000'000'000;
    base::Clock::Set([] { return now; });
    SimpleTimeRemaining sale(90);
    // The clock counts milliseconds and the timer seconds: 88.5 are left and are cut to 88. After
    // another 100 seconds, 101.5 have passed, 11.5 more than the 90, which gives 11.
    now += 1500;
    EXPECT_EQ(sale.TimeRemaining(), 88);
    now += 100'000;
    EXPECT_FALSE(sale.Active());
    EXPECT_EQ(sale.TimeSinceOver(), 11);
    // Fits 32 bits as seconds but not as milliseconds, so the sum has to be done in 64 bits.
    sale.Init(2'000'000'000);
    EXPECT_EQ(sale.TimeRemaining(), 2'000'000'000);
    // The clock is shared by the whole program; left as it is, time would stand still for later
    // tests.
    base::Clock::Set(nullptr);
}

TEST(ObjectPool, LendsTheOneReturnedLongestAgo)
{
    struct Thing : base::Object {
        explicit Thing(int value) : value(value) { }
        int value;
    };
    const Ref<ObjectPool<Thing, int>> pool = New<ObjectPool<Thing, int>>();
    Ref<Thing> a = pool->GetNextObject(1), b = pool->GetNextObject(2);
    const base::Weak<Thing> before = a;
    pool->ReturnObject(a);
    // Returning it twice counts once: InUse stays at 0, and the pool does not hold the object two
    // times.
    pool->ReturnObject(a);
    pool->ReturnObject(b);
    EXPECT_EQ(before, nullptr) << "its life as lent to us is over";
    EXPECT_EQ(pool->InUse(), 0);
    // The pool hands out a before b, and the argument is used just to build new objects, so the
    // value is still 1.
    EXPECT_EQ(pool->GetNextObject(7), a);
    EXPECT_EQ(a->value, 1);
    pool->RemoveAvailable(b);
    EXPECT_EQ(pool->GetNextObject(7)->value, 7);
    // Three were built, but b was taken out of the pool and no longer counts.
    EXPECT_EQ(pool->ObjectsCreated(), 2);
    EXPECT_EQ(pool->RemoveAvailable(), nullptr);
    pool->Clear();
    // An object lent before Clear can still be returned after it.
    pool->ReturnObject(a);
    EXPECT_EQ(pool->Available(), 1);
}

TEST(Easing, EndsWhereItShould)
{
    // 0.03125 is 2 to the power of -5. Carried on to 1, such a curve would stop slightly above
    // zero, so the exact 0 has to be ensured.
    EXPECT_EQ(EasingFunctions::EaseOutExpo(0.5f), 0.03125f);
    EXPECT_EQ(EasingFunctions::EaseOutExpo(1), 0);
    EXPECT_EQ(EasingFunctions::EaseInExpo(1), 1);
    ColorLerpSet colours;
    colours.Add({0, 0, 0, 0.5f});
    colours.Add({1, 1, 1, 0.5f});
    // At the first colour its own alpha comes back; halfway between the two the alpha is 1,
    // although both have 0.5.
    EXPECT_EQ(colours.Get(0).a, 0.5f);
    EXPECT_EQ(colours.Get(0.5f).a, 1);
}

}
