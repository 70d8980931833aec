#pragma once

#include "base/random.h"
#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Some slots ask for a kind of hero, in words of tag expressions: "dps" or "male|nonbinary". All of them have an
// effect, and another one if such a hero stands there. A party gets the same puzzle again as long as nothing unlocks
// more of it.
class ObunaCelestialPuzzleHandler : public BaseActiveEffectKeyHandler
{
public:
    // The tag expressions for the locked slot of the puzzle's second version; empty before the first puzzle.
    std::string LockedSlotExprEasy() const { return lockedEasy; }
    std::string LockedSlotExprMedium() const { return lockedMedium; }
    std::string LockedSlotExprHard() const { return lockedHard; }
    static std::string GetTagExpressionDisplayString(std::string_view);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Puzzle : base::Object {
        FormationSlot* Slot = nullptr;
        std::string Expression;
        Ref<Effect> Given;
        Ref<Effect> Reward; // while it is solved
        bool Solved = false;
    };
    struct Choice {
        base::SeededRandom Random;
        std::vector<FormationSlot*> Free;
    };
    using Expressions = std::vector<std::string>;

    bool IsSecondVersion() const;
    Expressions Read(Symbol list) const;
    std::int32_t CountOf(Symbol key) const; // of the hero's keys
    std::int32_t Seed() const;
    void Rebuild();
    void SetFirstVersion(Choice&);
    void SetSecondVersion(Choice&);
    static std::string Pick(Choice&, const Expressions&); // empty from an empty list
    void SetPuzzles(Choice&, const Expressions&, std::int32_t count);
    void SetPuzzle(Choice&, std::string_view expression);
    void ClearPuzzles();
    void Check(Puzzle&);
    static void ShowLabel(const Puzzle&, bool);
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void AreaCompleted();

    std::vector<Ref<Puzzle>> puzzles;
    std::string lockedEasy, lockedMedium, lockedHard;
};

}
