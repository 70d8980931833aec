/*
 * Provides three handler templates that turn game events into answers to tutorial conditions. Ask
 * puts a question to the game and remembers nothing, Once holds what an event told for one round
 * of checks, and Seen remembers heroes until it is told to forget. They subscribe in Listen
 * through ListenTo, which finds the object that owns the event by the event's type, and they call
 * Changed when something relevant was heard. Once also needs BeginCheck before each round, as that
 * retires old events.
 */
#pragma once

#include "base/number.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/tutorial/conditions/tutorial_condition_handler.h"
#include "game/tutorial/tutorial_blocker.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"

// The kinds of conditions. Each names the events that it hears of: &TutorialEvents::OnSwapClicked.
namespace game::TutorialConditions
{

// Picks the owner by the class in the event's member pointer. A class without a branch here must
// have a static Instance().
template <class Source>
Source& SourceOf(OstvarsGameController& party)
{
    if constexpr (std::is_same_v<Source, TutorialEvents>)
        return party.GetTutorialEvents();
    else if constexpr (std::is_same_v<Source, ActiveCampaignEventDispatcher>)
        return party.ActiveCampaign().EventDispatcher();
    else if constexpr (std::is_same_v<Source, UserEventDispatcher>)
        return party.GetUserData().EventDispatcher();
    else if constexpr (std::is_same_v<Source, Formation>)
        return party.GetFormation();
    else if constexpr (std::is_same_v<Source, engine::DrawableEventDispatcher>)
        return party.GetTutorialBlocker()->Events();
    else
        return Source::Instance();
}

// Callers build a new Bind for each call, so Remove relies on binds of the same method and object
// comparing equal.
template <class Source, class E, class Method>
void ListenTo(OstvarsGameController& party, E Source::* event, Method method, bool to)
{
    E& heard = SourceOf<Source>(party).*event;
    if (to)
        heard.Add(method);
    else
        heard.Remove(method);
}

// Asks the game, now and after each of the events.
template <auto... Events>
class Ask final : public TutorialConditionHandler
{
public:
    using Question = bool (*)(OstvarsGameController& party, const NameAndParams& condition);
    explicit Ask(Question question) : question(question) { }
    bool CheckCondition(const NameAndParams& condition) override { return question(Party(), condition); }

private:
    // An empty Events expands to nothing: such a condition never prompts a check itself and is
    // answered only when one happens anyway.
    void Listen([[maybe_unused]] bool to) override { (ListenTo(Party(), Events, Bind<&Ask::Heard>(this), to), ...); }
    void Heard() { Changed(); }

    const Question question;
};

// True from an event until the controller has checked all conditions after it. The condition's first `asked` parameters
// name what the event told, "hero_recruited,1002"; others don't count.
template <auto Event>
class Once final : public TutorialConditionHandler
{
public:
    using Words = std::vector<std::string>;
    using Filter = bool (*)(const Words& told);
    // With asked 0 the parameters are ignored and each event that passes the filter fits.
    explicit Once(std::size_t asked, Filter filter = nullptr) : asked(asked), filter(filter) { }

    bool CheckCondition(const NameAndParams& condition) override
    {
        const auto isSame = [](const std::string& wanted, const std::string& word) { // also " 1002" and "False"
            // A told number is compared by value. For other words the wanted text is also tried in
            // lower case, so told text with capitals needs an exact match.
            const std::optional<std::int64_t> number = base::ParseInteger(word);
            return wanted == word || (number ? base::ParseInteger(wanted) == number : base::ToLower(wanted) == word);
        };
        const std::span wanted = std::span(condition.Params).first(std::min(asked, condition.Params.size()));
        // The size test comes first because std::equal would read past the end of a shorter told.
        const auto fits = [&](const Words& told) {
            return wanted.size() <= told.size() && std::equal(wanted.begin(), wanted.end(), told.begin(), isSame);
        };
        // Looks at both lists, so an event heard in the middle of a round counts at once and still
        // in the next.
        return std::ranges::any_of(before, fits) || std::ranges::any_of(since, fits);
    }
    void BeginCheck() override { before = std::exchange(since, {}); }

private:
    void Listen(bool to) override { Subscribe(Event, to); }
    template <class Source, class... A>
    void Subscribe(base::Event<void(A...)> Source::* event, bool to)
    {
        ListenTo(Party(), event, Bind<&Once::template Heard<A...>>(this), to);
    }

    template <class... A>
    void Heard(A... arguments)
    {
        Words told;
        (Add(told, arguments), ...);
        if (filter && !filter(told))
            return;
        since.push_back(std::move(told));
        Changed();
    }
    template <class T>
    static void Add([[maybe_unused]] Words& told, [[maybe_unused]] const T& argument)
    {
        // Arguments of other types add no word, which moves later ones forward; filters and
        // parameters count positions in the result.
        if constexpr (std::is_same_v<T, Hero>)
            told.push_back(base::Concat(argument.Def().ID));
        else if constexpr (std::is_same_v<T, AreaLevel>)
            told.push_back(base::Concat(argument.Level()));
        else if constexpr (std::is_same_v<T, bool>)
            told.emplace_back(argument ? "true" : "false");
        else if constexpr (std::is_same_v<T, std::int32_t> || std::is_same_v<T, std::string_view>)
            told.push_back(base::Concat(argument));
    }

    const std::size_t asked;
    const Filter filter;
    std::vector<Words> before, since; // what the events told before the last check began, and since
};

// Remembers of which heroes it has heard, or that it has heard at all, while somebody waited.
template <auto Event, class Def>
class Seen final : public TutorialConditionHandler
{
public:
    // 0: nobody's, and the condition means any; nothing: it doesn't count.
    using HeroOf = std::optional<std::int32_t> (*)(const Def& def);
    explicit Seen(HeroOf heroOf) : heroOf(heroOf) { }
    bool CheckCondition(const NameAndParams& condition) override
    {
        // With only 1002 in the set, "hero_loot_gained" and "hero_loot_gained,1002" hold but
        // "hero_loot_gained,1003" doesn't; a 0 makes all three hold.
        return heroes.Contains(0) || (condition.Params.empty() ? !heroes.IsEmpty() : heroes.Contains(condition.Int(0)));
    }
    void Forget(std::int32_t heroID) override
    {
        // Forgetting one hero leaves a stored 0 in place; only an ID of 0 or less clears it.
        if (heroID > 0)
            heroes.Remove(heroID);
        else
            heroes.Clear();
    }

private:
    void Listen(bool to) override { ListenTo(Party(), Event, Bind<&Seen::Heard>(this), to); }
    void Heard(Def& def)
    {
        const std::optional<std::int32_t> hero = heroOf(def);
        if (!hero)
            return;
        heroes.Add(*hero);
        Changed();
    }

    const HeroOf heroOf;
    Set<std::int32_t> heroes;
};

}
