/*
 * Turns a hero's health and temporary hit points into two bars and a line of text. Init works out
 * both shares of the maximum plus the shield, and Fill makes a width of each. The shield's bar is
 * as long as health and shield together, and the health's bar covers its beginning, so that just
 * the shield's own part stays in sight.
 */
#include "game/dialogs/hero/hero_info_health_box.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float inset = 3;
constexpr float fullWidth = HeroInfoHealthBox::FixedSize.x - 2 * inset;
constexpr float barHeight = HeroInfoHealthBox::FixedSize.y - 7;
constexpr float leastWidth = 8; // below that the ends of the bar would overlap

// A part of 0 hides the bar, and any larger one shows at least the least width: 0.01 of 284 is
// rounded up to 3 and drawn as 8.
void Fill(engine::Drawable& bar, double part)
{
    const float width = std::ceil(fullWidth * float(std::clamp(part, 0., 1.)));
    bar.SetVisible(width > 0);
    bar.SetWidth(std::max(width, leastWidth));
}

}

HeroInfoHealthBox::HeroInfoHealthBox()
    : background(engine::AddPanel(*this, "ContainerBox2", {0, 0, FixedSize.x, FixedSize.y})),
      shield(engine::AddPanel(*this, "ShieldBarFill", {inset, inset, fullWidth, barHeight})),
      health(engine::AddPanel(*this, "HealthBarFill", {inset, inset, fullWidth, barHeight})),
      text(engine::AddLabel(*this, "", "Zhavarr12", {.width = FixedSize.x, .align = "center", .outlined = true}))
{
}

void HeroInfoHealthBox::Init(Hero* hero)
{
    if (!hero)
        return;
    const bool isLocked = hero->Level() < 1;
    const double max = hero->GetMaxHealthIfAlive(), now = std::max(hero->Health(), 0.), extra = hero->TemporaryHP();
    std::string words = game::Text("LOCKED_TEXT"_sym, "Locked");
    if (!isLocked) {
        words = base::Concat(engine::Utils::FormatBigNumber(now, true), "/", engine::Utils::FormatBigNumber(max, true),
            " ", game::Text("hp"_sym, "HP"));
        if (extra > 0)
            words += base::Concat(
                " +", engine::Utils::FormatBigNumber(std::ceil(extra)), " ", game::Text("shield"_sym, "Shield"));
    }
    engine::ChangeText(*text, words);
    text->SetY(std::floor((FixedSize.y - text->TextHeight()) / 2));

    // With 50 of 100 health and a shield of 25, full is 125: the health fills 0.4 and the shield's
    // bar 0.6. The check for full <= 0 prevents a division by zero.
    const double full = max + extra;
    const bool isEmpty = isLocked || full <= 0;
    Fill(*health, isEmpty ? 0 : now / full);
    Fill(*shield, isEmpty || extra <= 0 ? 0 : (now + extra) / full); // lies below the health
}

}
