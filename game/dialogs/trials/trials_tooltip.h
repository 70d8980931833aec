#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Lists what the heroes and potions of the trials campaign do for a party.
class TrialsTooltip : public engine::Drawable
{
public:
    TrialsTooltip();
    void Init(const UserTrialsHandler&, QuellaneGameInstance&);
    // A box for each row, which only the console's list of buffs shows: it has no tooltips.
    void AddConsoleBoxes(ActiveBuffsBar2&, base::Object& owner) const;
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    using Rows = std::vector<Ref<Drawable>>;
    struct Line {
        std::int32_t GraphicID = 0;
        std::string Name;
        std::string Description;
    };

    void AddRow(Rows&, std::int32_t graphicID, std::string_view name, std::string_view description);
    void AddHeroes(const Dictionary<std::int32_t, Ref<Effect>>&);
    void AddBuffs(const Dictionary<std::int32_t, Ref<Effect>>&, QuellaneGameInstance&);
    void Layout();

    const Ref<Drawable> title;
    Rows heroes;
    Rows buffs;
    std::vector<Line> lines; // of both
    Vector2 size;
};

}
