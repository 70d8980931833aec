/*
 * Helpers that the collections share for sizes, fonts, texts, tooltip sides and id lists. The
 * sizes are worked out from the current screen at each call, so a layout has to ask again after
 * the screen changes.
 */
#include "game/dialogs/collections/data_summary_utils.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/game_text.h"
#include "game/widgets/tool_tip_look.h"

namespace game::DataSummaryUtils
{

namespace
{

constexpr Vector2 fullSize{1600, 1080};
constexpr float scaledShare = 0.6f; // of a font's size

}

// At 1280 by 720 the size is min(0.8, 0.667): weight 1 gives 0.667, weight 3 gives (2 + 0.667) / 3
// = 0.889. Larger screens stop at 1.
float ElementScale(float weight)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    const float size = std::min(screen.x / fullSize.x, screen.y / fullSize.y);
    return std::min(1.f, (weight - 1 + size) / weight);
}

// Splits the name at its first digit and scales the number. At 1280 by 720 and weight 2 Zhavarr24
// becomes Zhavarr17. Where no number can be read, 12 stands in.
std::string ScaledFont(std::string_view font, float weight)
{
    const std::size_t digits = std::min(font.find_first_of("0123456789"), font.size());
    const auto size = float(base::ParseInteger(font.substr(digits)).value_or(12));
    const float scaled = size * (1 + (ElementScale(weight) - 1) / scaledShare);
    return base::Concat(font.substr(0, digits), std::int32_t(scaled + 0.001f)); // 14 stays 14
}

void ScaleFont(engine::Drawable& label, std::string_view font)
{
    label.SetText(std::string(label.Text()), ScaledFont(font), std::string(label.Alignment()), label.LineSpacing());
}

std::string AverageItemLevelText(std::int32_t level)
{
    return Text("collections_hero_avg_ilvl_desc"_sym, "Average Item Level: $level",
        {{"$level", engine::Drawable::WithColor(CollectionColors::TextOrange, base::Concat(level))}});
}

std::string EffectsOf(const HeroFeatDef& feat)
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return std::string(base::Trim(feat.GetEffectDescription(party ? party->Controller() : nullptr)));
}

ToolTipPosition SideWithRoom(const engine::Drawable& node)
{
    const float middle = float(engine::EngineSettings::Instance().ScreenWidth) / 2;
    return node.ScreenBounds().x < middle ? ToolTipPosition::Right : ToolTipPosition::Left;
}

// Each word holds 64 ids: id 70 is bit 6 of word 1. Negative ids and ids past the end count as not
// set.
bool HasBit(std::span<const std::int64_t> bits, std::int32_t id)
{
    const auto word = std::size_t(id / 64);
    return id >= 0 && word < bits.size() && (std::uint64_t(bits[word]) >> (id % 64) & 1) != 0;
}

}
