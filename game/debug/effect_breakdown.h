#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/debug/breakdown_page.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Tells where a party's damage and gold come from: what each effect adds to them, by the kind of its source.
class EffectBreakdown : public base::Object
{
public:
    static void Show(OstvarsGameController&); // opens a page in the browser

    explicit EffectBreakdown(OstvarsGameController&);

private:
    using Kind = BreakdownPage::Kind;
    using Keys = std::vector<EffectKey*>;
    using KeyName = std::optional<std::string> (*)(const EffectKey&);
    // A step of a value chain.
    struct Step {
        const EffectKeyCollection& On;
        const EffectKeyApplicationGroup& Group;
        Quad Input = 1;
        Kind Shown = Kind::Factor;
        bool AddsUp = false; // keys are added to 1 before they count as a factor
    };
    struct Heading;
    static std::span<const Heading> Headings();

    void LoadPortraits();
    std::string NameWithPortrait(Hero&) const;
    void Finish();
    void WriteDPS();
    void WriteHeroesDPS();
    void WriteAddedDPS();
    void WriteGold();
    void WriteStep(std::string_view title, const Step&);
    void WriteHeading(const Step&, const Heading&, const Keys&);
    void WriteKeys(const Step&, KeyName, const Keys&);
    void WriteEvents(const Step&, Keys&);
    Quad ValueOf(const Step&, const Keys&); // of these alone

    OstvarsGameController& controller;
    std::vector<Hero*> heroes; // in the formation
    Dictionary<Hero*, Ref<engine::Drawable>> portraits;
    engine::CountWaiter loading{engine::CountWaiterMode::WaitForGo};
    BreakdownPage page;
};

}
