/*
 * Passes on what happens in a party's game to whoever listens, and remembers a little of it for
 * the session. The code that notices something calls a Fire method, which raises the matching
 * event with the same arguments; listeners subscribe to the event itself. Some Fire methods store
 * a count or a mark first, so that it can still be asked for when the event is over. Flags work
 * apart from that: they are counted by their holders, carry the time they were added, and have
 * events of their own for coming and going.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Tells a party's tutorial what the player did: controller->GetTutorialEvents(), always there.
class TutorialEvents : public base::Object
{
public:
    explicit TutorialEvents(OstvarsGameController&);

    // The text is only a view of the caller's string, here and in the other events that pass one.
    // A listener that needs it after the call must copy it.
    Event<void(std::string_view clip)> OnTutorialClipAvailable;
    void FireTutorialClipAvailable(std::string_view clip) { OnTutorialClipAvailable(clip); } // may be empty
    Event<void(std::string_view clip)> OnTutorialClipChanged;
    void FireTutorialClipChanged(std::string_view clip) { OnTutorialClipChanged(clip); }
    Event<void(Symbol)> OnTutorialOptionAdded;
    void FireTutorialOptionAdded(Symbol option) { OnTutorialOptionAdded(option); }
    Event<void(Symbol)> OnTutorialOptionRemoved;
    void FireTutorialOptionRemoved(Symbol option) { OnTutorialOptionRemoved(option); }
    Event<void()> OnTutorialActivated;
    void FireTutorialActivated() { OnTutorialActivated(); }
    Event<void()> OnTutorialFinished;
    void FireTutorialFinished() { OnTutorialFinished(); }
    Event<void(std::string_view name)> OnTutorialStateComplete;
    void FireTutorialStateComplete(std::string_view name);
    Event<void()> TutorialDialogClosed;
    void FireTutorialDialogClosed() { TutorialDialogClosed(); }
    Event<void()> OnAreaOpeningCinematicPlayed;
    void FireAreaOpeningCinematicPlayed() { OnAreaOpeningCinematicPlayed(); }
    Event<void(AreaLevel&)> OnAreaActivated;
    void FireAreaActivated(AreaLevel& area) { OnAreaActivated(area); }
    Event<void()> OnMonsterHalfway;
    void FireMonsterHalfway() { OnMonsterHalfway(); }
    Event<void()> OnMonsterClicked;
    void FireMonsterClicked()
    {
        // Counted before the event, so a listener that reads MonstersClicked sees this click
        // included: 1 at the first.
        ++MonstersClicked;
        OnMonsterClicked();
    }
    Event<void()> OnNextAreaArrowClicked;
    void FireNextAreaArrowClicked() { OnNextAreaArrowClicked(); }
    Event<void()> OnRangedEnemyAttacked;
    void FireRangedEnemyAttacked() { OnRangedEnemyAttacked(); }
    Event<void()> OnEventTokenDropped;
    void FireEventTokenDropped() { OnEventTokenDropped(); }
    Event<void()> OnBossChestOpened;
    void FireBossChestOpened()
    {
        BossChestThisSession = true;
        OnBossChestOpened();
    }
    Event<void(Hero&)> OnHeroUltimateUsed;
    void FireUltimateUsed(Hero& hero) { OnHeroUltimateUsed(hero); }
    Event<void(ChestTypeDef&)> OnChestOpened;
    void FireChestOpened(ChestTypeDef& chest) { OnChestOpened(chest); }
    Event<void(std::int32_t count, bool premium)> OnBuyChestsSelected;
    void FireBuyChestsSelected(std::int32_t count, bool premium) { OnBuyChestsSelected(count, premium); }
    Event<void()> OnBoughtChests;
    void FireBoughtChests() { OnBoughtChests(); }
    Event<void()> OnSelectChestButton;
    void FireSelectChestButton() { OnSelectChestButton(); }
    Event<void()> OnStoreClicked;
    // The event has the other name, OnStoreClicked; a search for listeners of a shop click must
    // look for that.
    void FireShopClicked() { OnStoreClicked(); }
    Event<void()> OnOpenInventory;
    void FireOpenInventory() { OnOpenInventory(); }
    Event<void()> OnOpenFamiliars;
    void FireOpenFamiliars() { OnOpenFamiliars(); }
    Event<void()> OnSwapClicked;
    void FireSwapClicked() { OnSwapClicked(); }
    Event<void()> OnResetReminderDismissed;
    void FireResetReminderDismissed()
    {
        WasResetReminderDismissed = true;
        OnResetReminderDismissed();
    }

    // Flags tell that something is possible now, as long as somebody holds them.
    Event<void(Symbol)> OnGameFlagAdded;
    Event<void(Symbol)> OnGameFlagRemoved; // in the pass after nobody holds it any more
    void AddTutorialFlag(Symbol);
    void RemoveTutorialFlag(Symbol); // as often as it was added
    void ResetTutorialFlagTime(Symbol);
    // A flag added just now gives about 0, so only a negative result means it is missing.
    double GetFlagActiveTime(Symbol) const; // seconds, −1 when it isn't there

    bool WasTutorialStateCompletedThisSession(std::string_view name) const;
    bool AnyMonsterHalfway() const;
    std::int32_t MonstersClicked = 0;
    bool WasResetReminderDismissed = false;
    bool BossChestThisSession = false;

private:
    struct Flag {
        std::int64_t addedTime; // milliseconds
        // Holders: after two adds and one removal it is 1 and the flag stays.
        std::int32_t count;
    };

    void DropFlags(); // drops the flags that nobody holds

    // Only a reference, so the controller must outlive this object.
    OstvarsGameController& controller;
    Set<std::string> statesCompletedThisSession;
    Dictionary<Symbol, Flag> flags;
};

}
