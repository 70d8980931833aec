#include "base/callbacks.h"
#include "base/dictionary.h"
#include "base/event.h"
#include "base/memory.h"
#include "base/scoped.h"
#include "base/subscriptions.h"
#include "base/text.h"

#include <gtest/gtest.h>
#include <random>

using namespace base;

namespace
{

struct IHears : Interface {
    virtual void Told(int) = 0;
};

// Writes down who is called, and may do something else with the list meanwhile.
template <class List>
struct Listener : Object, IHears {
    Listener(std::string& log, char name) : log(log), name(name) { }
    void Hear()
    {
        log += name;
        if (meanwhile)
            meanwhile();
    }
    void HearOther() { log += char(name - 'a' + 'A'); }
    void Told(int value) override { log += std::to_string(value); }

    std::string& log;
    char name;
    std::function<void()> meanwhile;
};

template <class List>
struct Lists : testing::Test {
    static constexpr bool isEvent = std::is_same_v<List, Event<void(int)>>;
    std::string log;
    List list;
    Ref<Listener<List>> a = New<Listener<List>>(log, 'a');
    Ref<Listener<List>> b = New<Listener<List>>(log, 'b');
    Ref<Listener<List>> c = New<Listener<List>>(log, 'c');

    auto Hear(Listener<List>* listener) { return Bind<&Listener<List>::Hear>(listener); }
    std::string Raise()
    {
        log.clear();
        list(7);
        return log;
    }
};

using Both = testing::Types<Event<void(int)>, ActionList<void(int)>>;
TYPED_TEST_SUITE(Lists, Both);

TYPED_TEST(Lists, CallInTheOrderOfAddingAsOftenAsAdded)
{
    using L = Listener<TypeParam>;
    this->list.Add(this->Hear(this->a));
    this->list.Add(Bind<&L::HearOther>(this->b.Get()));
    this->list.Add(this->Hear(this->a));
    this->list.Add(Bind<&IHears::Told>(this->c.Get()));
    EXPECT_EQ(this->Raise(), "aBa7");
    this->list.Remove(this->Hear(this->b)); // another method of the same receiver
    this->list.Remove(this->Hear(this->a));
    EXPECT_EQ(this->Raise(), this->isEvent ? "aB7" : "Ba7");
}

TYPED_TEST(Lists, AreMadeForNamesThatComeUp)
{
    Dictionary<int, TypeParam> byName;
    byName[1].Add(this->Hear(this->a));
    byName[2].Add(this->Hear(this->b));
    byName[1].Add(this->Hear(this->c));
    byName[1](7);
    byName.Remove(1);
    byName[1](7);
    EXPECT_EQ(this->log, "ac");
}

TYPED_TEST(Lists, ChangesDuringACallCountFromTheNextOn)
{
    this->list.Add(this->Hear(this->a));
    this->list.Add(this->Hear(this->b));
    this->a->meanwhile = [this] {
        this->list.Remove(this->Hear(this->a));
        this->list.Remove(this->Hear(this->b));
        this->list.Add(this->Hear(this->c));
    };
    EXPECT_EQ(this->Raise(), "ab");
    EXPECT_EQ(this->Raise(), "c");
}

TYPED_TEST(Lists, SkipReceiversThatAreGone)
{
    this->list.Add(this->Hear(this->a));
    this->list.Add(this->Hear(this->b));
    this->a = nullptr;
    EXPECT_EQ(this->Raise(), "ab") << "until the sweep it is there";
    Object::Sweep();
    EXPECT_EQ(this->Raise(), "b");
    this->b = nullptr;
    Object::Sweep();
    EXPECT_TRUE(this->list.IsEmpty());
    for (int i = 0; i < 20; ++i)
        this->list.Add(this->Hear(this->c));
    EXPECT_EQ(this->Raise(), std::string(20, 'c'));
}

TYPED_TEST(Lists, RecoverFromAnException)
{
    this->list.Add(this->Hear(this->a));
    this->list.Add(this->Hear(this->b));
    this->a->meanwhile = [this] {
        this->list.Add(this->Hear(this->c));
        throw 1;
    };
    EXPECT_THROW(this->Raise(), int);
    this->a->meanwhile = nullptr;
    EXPECT_EQ(this->Raise(), "abc");
}

TYPED_TEST(Lists, MayBeCalledFromWithin)
{
    this->list.Add(this->Hear(this->a));
    this->list.Add(this->Hear(this->b));
    this->a->meanwhile = [this] {
        this->a->meanwhile = nullptr;
        this->list.Remove(this->Hear(this->b));
        this->list(1);
    };
    EXPECT_EQ(this->Raise(), "aab") << "the inner call has the new list already";
    EXPECT_EQ(this->Raise(), "a");
}

// Listeners that change the list, raise it again and die at random, against a list that is copied for every call.
TEST(Event, ReachesTheListAsItWas)
{
    struct Meddler : Object {
        std::function<void(Meddler&)> meddle;
        void Hear() { meddle(*this); }
    };
    std::mt19937 random(12);
    Event<void()> event;
    std::vector<Ref<Meddler>> meddlers(8);
    std::vector<Meddler*> subscribed;
    std::vector<std::vector<Meddler*>> calls; // whom those that run have yet to reach, the next one last

    const auto raise = [&] {
        calls.emplace_back(subscribed.rbegin(), subscribed.rend());
        event();
        EXPECT_TRUE(calls.back().empty());
        calls.pop_back();
    };
    const auto change = [&] {
        Meddler* one = meddlers[random() % meddlers.size()];
        if (random() % 2) {
            event.Add(Bind<&Meddler::Hear>(one));
            subscribed.push_back(one);
        } else {
            const auto last = std::find(subscribed.rbegin(), subscribed.rend(), one);
            EXPECT_EQ(event.Remove(Bind<&Meddler::Hear>(one)), last != subscribed.rend());
            if (last != subscribed.rend())
                subscribed.erase(std::next(last).base());
        }
        if (random() % 50 == 0) {
            event.Clear();
            subscribed.clear();
        }
    };
    const auto meddle = [&](Meddler& heard) {
        ASSERT_FALSE(calls.back().empty());
        EXPECT_EQ(calls.back().back(), &heard);
        calls.back().pop_back();
        if (random() % 4 == 0)
            change();
        if (random() % 8 == 0 && calls.size() < 4)
            raise();
    };
    for (int step = 0; step < 3000 && !HasFailure(); ++step) {
        for (Ref<Meddler>& meddler : meddlers)
            if (!meddler || random() % 500 == 0) {
                std::erase(subscribed, meddler.Get());
                meddler = New<Meddler>();
                meddler->meddle = meddle;
                Object::Sweep();
            }
        change();
        raise();
    }
}

TYPED_TEST(Lists, MayEndDuringTheirOwnCall)
{
    auto list = std::make_unique<TypeParam>();
    list->Add(this->Hear(this->a));
    list->Add(this->Hear(this->b));
    this->a->meanwhile = [&] { list = nullptr; };
    (*list)(7);
    EXPECT_EQ(this->log, "ab");
}

// A list for each name, as collections of effect keys have.
struct Keyed : Object {
    Dictionary<int, ActionList<void(int)>> byKey;
    template <auto Method>
    void AddCallback(int key, BoundMethod<Method> bound)
    {
        byKey[key].Add(bound);
    }
    template <auto Method>
    void RemoveCallback(int key, BoundMethod<Method> bound)
    {
        byKey[key].Remove(bound);
    }
};

TEST(Subscriptions, EndWhatTheyBegan)
{
    struct Base : Object {
        std::string log;
        virtual void Hear(int value) { log += Concat(value); }
    };
    struct Shield : Base {
        void Hear(int value) override { log += Concat("!", value); }
        Subscriptions listen;
    };
    const auto shield = New<Shield>();
    Subscriptions& listen = shield->listen;
    Event<void(int)> event;
    ActionList<void(int)> list;
    auto keyed = New<Keyed>();
    auto gone = std::make_unique<Event<void(int)>>();
    std::vector<Event<void(int)>> moving(1);

    event.Add(Bind<&Shield::Hear>(shield)); // not theirs, so it stays
    listen(event, Bind<&Base::Hear>(shield));
    listen(list, Bind<&Shield::Hear>(shield));
    listen(keyed->byKey[2], Bind<&Shield::Hear>(shield));
    listen(*keyed, 3, Bind<&Shield::Hear>(shield));
    listen(*gone, Bind<&Shield::Hear>(shield));
    listen(moving[0], Bind<&Shield::Hear>(shield));
    gone = nullptr;
    moving.resize(9);
    for (int key = 10; key < 50; ++key)
        keyed->byKey[key]; // the lists find new places
    const auto raise = [&] {
        shield->log.clear();
        event(1);
        list(2);
        keyed->byKey[2](3);
        keyed->byKey[3](4);
        moving[0](5);
        return shield->log;
    };
    EXPECT_EQ(raise(), "!1!1!2!3!4!5");
    listen.Clear();
    EXPECT_EQ(raise(), "!1");

    listen(list, Bind<&Shield::Hear>(shield));
    list.Clear();
    list.Add(Bind<&Shield::Hear>(shield)); // not theirs either
    listen(*keyed, 3, Bind<&Shield::Hear>(shield));
    keyed = nullptr;
    Object::Sweep();
    listen.Clear();
    shield->log.clear();
    list(2);
    EXPECT_EQ(shield->log, "!2");
    {
        Subscriptions shortly;
        shortly(list, Bind<&Shield::Hear>(shield));
    }
    list(2);
    EXPECT_EQ(shield->log, "!2!2");
}

TEST(Subscriptions, EndAtOnceAlsoWithinAnEvent)
{
    struct Ender : Object {
        std::function<void()> end;
        void Hear() { end(); }
    };
    struct Shield : Object {
        std::string log;
        Subscriptions listen;
        void Hear() { log += "s"; }
        void HearByItself() { log += "e"; }
    };
    const auto ender = New<Ender>();
    const auto shield = New<Shield>();
    const auto keyed = New<Keyed>();
    Event<void()> event, other;
    event.Add(Bind<&Ender::Hear>(ender));
    event.Add(Bind<&Shield::HearByItself>(shield));
    shield->listen(event, Bind<&Shield::Hear>(shield));
    shield->listen(other, Bind<&Shield::Hear>(shield));
    event.Add(Bind<&Shield::Hear>(shield)); // stays, as the subscription was the first
    ender->end = [&] {
        event.Remove(Bind<&Shield::HearByItself>(shield));
        other(); // a call within the call
        shield->listen.Clear();
        other();
    };
    event();
    EXPECT_EQ(shield->log, "ses") << "removed by the event itself: still called";
    ender->end = [] { };
    event();
    EXPECT_EQ(shield->log, "sess");

    shield->log.clear();
    keyed->AddCallback(3, Bind<&Ender::Hear>(ender));
    shield->listen(*keyed, 3, Bind<&Shield::Hear>(shield));
    ender->end = [&] { shield->listen.Clear(); };
    keyed->byKey[3](1);
    EXPECT_EQ(shield->log, "") << "also what an object removes for it";
}

// Whoever looks for what to listen to within an event may choose the same as before, and must not miss it.
TEST(Subscriptions, RenewedWithinAnEventStillHearOfIt)
{
    struct Ability : Object {
        std::string log;
        Subscriptions listen;
        std::function<void()> meanwhile;
        void Hear()
        {
            log += "h";
            if (meanwhile)
                meanwhile();
        }
        void HearOther() { log += "o"; }
    };
    const auto first = New<Ability>();
    const auto ability = New<Ability>();
    const auto stranger = New<Ability>();
    Event<void()> event, other;
    const auto renew = [&] {
        ability->listen.Clear();
        ability->listen(event, Bind<&Ability::Hear>(ability));
        ability->listen(other, Bind<&Ability::HearOther>(ability));
    };
    event.Add(Bind<&Ability::Hear>(first));
    renew();
    first->meanwhile = [&] {
        renew();
        renew();
        stranger->listen(event, Bind<&Ability::Hear>(stranger));
    };
    event();
    EXPECT_EQ(ability->log, "h") << "once, however often it was renewed";
    EXPECT_EQ(stranger->log, "") << "new in this event";

    ability->log.clear();
    first->meanwhile = nullptr;
    ability->meanwhile = renew;
    event();
    EXPECT_EQ(ability->log, "h") << "by itself: not again";

    first->meanwhile = [&] {
        renew();
        ability->listen.Clear();
    };
    event();
    EXPECT_EQ(ability->log, "h") << "ended in the end";
}

struct Owner : Object {
    Callback<int(int, int)> callback;
    int Sum(int a, int b) { return a + b; }
    int First(int a) const { return a; }
    void Hear() { }
};

// A closure with captures must be bound to an object, or it would be called when that is gone.
constexpr auto capturing = [value = 1] { (void)value; };
static_assert(!std::is_constructible_v<Callback<void()>, decltype(capturing)>);

TEST(Callbacks, AreSetLikeOneAndJoined)
{
    struct Notes : Object {
        std::string text;
        Callbacks<void()> slot;
        void First()
        {
            text += "1";
            slot = nullptr;
        }
        void Second() { text += "2"; }
    };
    const auto notes = New<Notes>();
    EXPECT_FALSE(notes->slot);
    notes->slot = Bind<&Notes::Second>(notes);
    notes->slot = {};
    EXPECT_FALSE(notes->slot);
    notes->slot = Bind<&Notes::First>(notes);
    notes->slot.Add(Bind<&Notes::Second>(notes));
    notes->slot.Add(Bind<&Notes::Second>(notes));
    notes->slot.Remove(Bind<&Notes::Second>(notes));
    notes->slot();
    EXPECT_EQ(notes->text, "12");
    notes->slot();
    EXPECT_EQ(notes->text, "12");
}

TEST(Callback, CallsMethodsClosuresAndFunctions)
{
    const Ref<Owner> owner = New<Owner>();
    Callback<int(int, int)>& callback = owner->callback;
    EXPECT_EQ(callback(1, 2), 0) << "nothing is set";
    callback = Bind<&Owner::Sum>(owner);
    EXPECT_EQ(callback(1, 2), 3);
    EXPECT_TRUE(callback == (Callback<int(int, int)>(Bind<&Owner::Sum>(owner))));
    callback = Bind<&Owner::First>(owner);
    EXPECT_EQ(callback(1, 2), 1);
    callback = [](int a, int b) { return a * b; };
    EXPECT_EQ(callback(3, 2), 6);
    EXPECT_EQ(callback.GetReceiver(), nullptr);
    callback = Bind(owner.Get(), [factor = 10](int a) { return a * factor; });
    EXPECT_EQ(callback(3, 2), 30);
    EXPECT_EQ(callback.GetReceiver(), owner.Get());
    callback = Bind(static_cast<Owner*>(nullptr), [](int a) { return a; });
    EXPECT_EQ(callback(3, 2), 0) << "nobody, who does nothing";
}

// Two classes that have the interface at different places.
TEST(Callback, FindsTheObjectOfAnInterface)
{
    struct First : Object, IHears {
        int heard = 0;
        void Told(int value) override { heard = value; }
    };
    struct Second : Object {
        std::string text;
    };
    struct Third : Second, IHears {
        int heard = 0;
        void Told(int value) override { heard = value * 2; }
    };
    const auto first = New<First>();
    const auto third = New<Third>();
    for (IHears* hears : {static_cast<IHears*>(first), static_cast<IHears*>(third)}) {
        const Callback<void(int)> callback = Bind<&IHears::Told>(hears);
        callback(4);
        EXPECT_TRUE(callback == Callback<void(int)>(Bind<&IHears::Told>(hears)));
    }
    EXPECT_EQ(first->heard, 4);
    EXPECT_EQ(third->heard, 8);
    Bind<&IHears::Told>(static_cast<IHears*>(nullptr));
}

TEST(Callback, ItsCodeMayReplaceOrEmptyIt)
{
    const Ref<Owner> owner = New<Owner>();
    std::string witness = "a text that is too long to stand in the closure itself";
    Callback<void()> callback;
    std::string read;
    callback = Bind(owner.Get(), [&callback, &read, witness] {
        callback = nullptr;
        read = witness;
    });
    callback();
    EXPECT_EQ(read, witness);
    EXPECT_FALSE(callback);
    int calls = 0;
    callback = Bind(
        owner.Get(), [&] { callback = ++calls < 3 ? Callback<void()>(Bind(owner.Get(), [&] { ++calls; })) : nullptr; });
    callback.CallOnce();
    EXPECT_TRUE(callback) << "set anew by its own code";
    callback();
    EXPECT_EQ(calls, 2);
}

TEST(Callback, SkipsAReceiverThatIsGone)
{
    Ref<Owner> owner = New<Owner>();
    int calls = 0;
    Callback<int()> callback = Bind(owner.Get(), [&] { return ++calls; });
    owner = nullptr;
    EXPECT_EQ(callback(), 1);
    Object::Sweep();
    EXPECT_EQ(callback(), 0);
    EXPECT_EQ(calls, 1);
}

// Attacks and monsters come and go all the time, with their closures and listeners.
TEST(Callback, TakesTheMemoryOfFormerOnes)
{
    const Ref<Owner> owner = New<Owner>();
    int calls = 0;
    const auto useAll = [&] {
        int a = 1, b = 2, c = 3;
        Callbacks<void()> callbacks;
        for (int i = 0; i < 3; ++i)
            callbacks.Add(Bind(owner.Get(), [&calls, a, b, c] { calls += a + b + c; }));
        callbacks();
        Event<void()> event;
        Subscriptions subscriptions;
        for (int i = 0; i < 5; ++i)
            subscriptions(event, Bind<&Owner::Hear>(owner.Get()));
        event();
    };
    useAll();
    const std::size_t before = base::Allocations();
    useAll();
    EXPECT_EQ(base::Allocations(), before);
    EXPECT_EQ(calls, 36);
}

}
