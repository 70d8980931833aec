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
    Event<void(std::string_view clip)> OnTutorialClipAvailable;
    void FireTutorialClipAvailable(std::string_view clip); // may be empty
    Event<void(std::string_view clip)> OnTutorialClipChanged;
    void FireTutorialClipChanged(std::string_view clip);
    Event<void(Symbol)> OnTutorialOptionAdded;
    void FireTutorialOptionAdded(Symbol);
    Event<void(Symbol)> OnTutorialOptionRemoved;
    void FireTutorialOptionRemoved(Symbol);
    Event<void()> OnTutorialActivated;
    void FireTutorialActivated();
    Event<void()> OnTutorialFinished;
    void FireTutorialFinished();
    Event<void(std::string_view name)> OnTutorialStateComplete;
    void FireTutorialStateComplete(std::string_view name);
    Event<void()> TutorialDialogClosed;
    void FireTutorialDialogClosed();
    Event<void()> OnAreaOpeningCinematicPlayed;
    void FireAreaOpeningCinematicPlayed();
    Event<void(AreaLevel&)> OnAreaActivated;
    void FireAreaActivated(AreaLevel&);
    Event<void()> OnMonsterHalfway;
    void FireMonsterHalfway();
    Event<void()> OnMonsterClicked;
    void FireMonsterClicked();
    Event<void()> OnNextAreaArrowClicked;
    void FireNextAreaArrowClicked();
    Event<void()> OnRangedEnemyAttacked;
    void FireRangedEnemyAttacked();
    Event<void()> OnEventTokenDropped;
    void FireEventTokenDropped();
    Event<void()> OnBossChestOpened;
    void FireBossChestOpened();
    Event<void(Hero&)> OnHeroUltimateUsed;
    void FireUltimateUsed(Hero&);
    Event<void(ChestTypeDef&)> OnChestOpened;
    void FireChestOpened(ChestTypeDef&);
    Event<void(std::int32_t count, bool premium)> OnBuyChestsSelected;
    void FireBuyChestsSelected(std::int32_t count, bool premium);
    Event<void()> OnBoughtChests;
    void FireBoughtChests();
    Event<void()> OnSelectChestButton;
    void FireSelectChestButton();
    Event<void()> OnStoreClicked;
    void FireShopClicked();
    Event<void()> OnOpenInventory;
    void FireOpenInventory();
    Event<void()> OnOpenFamiliars;
    void FireOpenFamiliars();
    Event<void()> OnSwapClicked;
    void FireSwapClicked();
    Event<void()> OnResetReminderDismissed;
    void FireResetReminderDismissed();
    void AddTutorialFlag(Symbol);
    void RemoveTutorialFlag(Symbol); // counted
    void ResetTutorialFlagTime(Symbol);
    double GetFlagActiveTime(Symbol) const; // seconds, −1
    bool WasTutorialStateCompletedThisSession(std::string_view name) const;
    bool AnyMonsterHalfway() const;
    std::int32_t MonstersClicked = 0;
    bool WasResetReminderDismissed = false;
    bool BossChestThisSession = false;
};

}
