#pragma once

#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace engine
{
class ProgressBar;
class UniformScaledGraphic;
}

namespace game
{

// The contents of a tooltip: a column of texts and pictures, as its data say. ColoredGameToolTip puts a frame round it.
class ColoredToolTip : public engine::Drawable
{
public:
    struct Look {
        std::string titleFont = "Zhavarr14";
        std::string mainFont = "Verdana11";
        std::string subFont = "Verdana9";
        std::string durationFont = "Verdana11";
        std::string textAlignment; // empty: left
        float padding = 8; // between two lines
        bool reduceSpacing = false; // leaves out the rarity's colour too
        bool isConsoleInventory = false; // a yellow title with a line below
    };

    ColoredToolTip();
    void Init(ToolTipData& data, const Look& look);
    float ToolTipWidth() const { return width; }
    float ToolTipHeight() const { return height; }

private:
    struct Line {
        Ref<Drawable> node;
        std::string text;
        float inset = 0;
        bool isMarked = false;
    };
    struct BlockLook {
        float inset = 0;
        bool isMarked = false;
        bool rich = false;
    };

    void Clear();
    Drawable& AddLine(
        std::string_view text, std::string_view font, const Color& color = Color::White, bool isMarked = false);
    Drawable& AddBlock(const std::string& text, std::string_view font, const BlockLook& block);
    engine::UniformScaledGraphic& AddIcon(std::string_view graphic, float size);
    Drawable& EnsurePart(Ref<Drawable>& part, std::string_view graphic);

    void AddTitle();
    void AddCosts();
    void AddRequirements();
    void AddDescriptions();
    void AddAttack();
    void AddLevels();
    void AddDuration();
    void AddBlocks();
    void AddItemList();
    void AddChoices();
    void AddHero();
    void ShowFancyGraphic();
    void ShowPanel();
    void AddDismissHint();
    void Align();
    void PlaceIcons();
    void ShowProgress();

    const ToolTipData* data = nullptr; // while it is laid out
    Look look;
    std::vector<Line> lines;
    std::vector<Ref<engine::UniformScaledGraphic>> icons;
    float y = 0; // of the next line
    float width = 90;
    float height = 0;

    Ref<Drawable> separator;
    Ref<Drawable> coin;
    Ref<Drawable> gem;
    Weak<Drawable> costLine;
    Weak<Drawable> gemCostLine;
    Ref<engine::ProgressBar> progressBar;
    Ref<Drawable> heroGraphic;
    Ref<HeroEquipmentCompactDisplay> equipment;
    Ref<Drawable> fancyGraphic;
    Ref<Drawable> panel;
};

}
