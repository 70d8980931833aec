/*
 * Holds helpers that give the dialogs of the trials the same headings, names, amounts and vial
 * displays. Most of them wrap a single call; ShowVials also fills and places two displays from the
 * user's data.
 */
#include "game/dialogs/trials/trials_look.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_trials_handler.h"

namespace game::TrialsLook
{

Ref<engine::Drawable> AddHeading(engine::Drawable& to, std::string_view text)
{
    return engine::AddLabel(to, text, "Zhavarr14", {.color = Honey});
}

// Used for names that players made up, so the markup is removed before the text reaches the label.
void ShowPlayerName(engine::Drawable& label, std::string_view name)
{
    label.IsCheckedText = true;
    engine::ChangeText(label, engine::Drawable::WithoutMarkup(name));
}

std::string Amount(Quad amount)
{
    return base::Concat("x", engine::Utils::FormatBigNumber(amount));
}

void ShowVials(const std::array<Ref<LegendaryNumberDisplay>, 2>& displays, const Rect& area)
{
    const UserTrialsHandler& handler = UserData::Instance().TrialsHandler();
    const auto amount = [&](Symbol kind) { return Amount(handler.GetDifficultyTokenCount(kind)); };
    // The font has to be set before the title widths are measured below.
    for (const Ref<LegendaryNumberDisplay>& display : displays)
        display->Font = "Zhavarr10";
    displays[0]->Init(handler.NormalDifficultyTokenGraphicID, handler.NormalDifficultyTokenName, amount("normal"_sym));
    displays[1]->Init(handler.AnyDifficultyTokenGraphicID, handler.AnyDifficultyTokenName, amount("any"_sym));
    constexpr float gap = 10, icon = 52;
    // Both displays get the width of the wider title plus room for the icon, so that the pair is
    // symmetrical. Init has to come first, as it supplies the titles.
    const float wide = std::ceil(std::max(displays[0]->TitleTextWidth(), displays[1]->TitleTextWidth()) + icon);
    // With an area 444 wide and displays of 150, the first begins at (444 - 10) / 2 - 150 = 67 and
    // the second at 227, ending at 377 with 67 left over.
    float x = area.x + std::floor((area.width - gap) / 2 - wide);
    for (const Ref<LegendaryNumberDisplay>& display : displays) {
        display->Layout(std::int32_t(wide), std::int32_t(area.height));
        display->SetPosition({x, area.y});
        x += wide + gap;
    }
}

}
