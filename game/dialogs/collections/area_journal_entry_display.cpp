/*
 * Turns the texts of a cinematic into a column of speeches and quests under a title plate. Init
 * makes a Line for each item that is shown and attaches its node; Layout then places the parts
 * inside the nodes, stacks the nodes and adds up the height. Init measures nothing, so Layout has
 * to follow it before Height() fits the new lines. The lines get their fonts when they are made,
 * while Layout rescales just the title's.
 */
#include "game/dialogs/collections/area_journal_entry_display.h"

#include "engine/ui/kit.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The rim stays free on each side of the portrait, so the picture in it is 80 - 2 * 5 = 70 wide
// and high.
constexpr float portraitSize = 80, portraitRim = 5, padding = 12, lineGap = 20, besidePortrait = 20, questIconSize = 28;
constexpr float pointerOverlap = 4; // hides the bubble's rim

}

AreaJournalEntryDisplay::AreaJournalEntryDisplay()
    : titlePlate(engine::AddPanel(*this, "ContainerBox1")),
      title(engine::AddLabel(*this, "", DataSummaryUtils::ScaledFont("Zhavarr18")))
{
}

void AreaJournalEntryDisplay::Init(const CinematicDef& scene, std::int32_t area)
{
    engine::ChangeText(*title, game::Text("collections_journal_area"_sym, "Area $area", {{"$area", area}}));
    // The exchange empties the member at once and keeps the old lines alive until the loop has
    // detached their nodes.
    for (const Line& line : std::exchange(lines, {}))
        line.node->RemoveFromParent();
    for (const Ref<CinematicSequence>& sequence : scene.Sequences)
        for (const Ref<CinematicSequenceItem>& item : sequence->SequenceItems)
            if (item->Type != CinematicSequenceItemType::Action && !item->Text.empty()) {
                // Actions and items without a text have been passed over. Of the rest, ShowQuest
                // gives a quest and any other type a speech.
                lines.push_back(
                    item->Type == CinematicSequenceItemType::ShowQuest ? MakeQuest(*item) : MakeSpeech(*item));
                addChild(lines.back().node);
            }
}

AreaJournalEntryDisplay::Line AreaJournalEntryDisplay::MakeSpeech(const CinematicSequenceItem& item)
{
    Line line{.node = New<engine::Drawable>()};
    engine::Drawable& node = *line.node;
    line.frame = engine::AddPanel(node, "NPCDialogPortrait", {0, 0, portraitSize, portraitSize});
    line.picture = engine::AddIcon(
        node, "", {portraitSize - 2 * portraitRim, portraitSize - 2 * portraitRim}, {portraitRim, portraitRim});
    line.picture->SetGraphicByID(item.GraphicID);
    line.bubble = engine::AddPanel(node, "ContainerBox1");
    line.pointer = engine::AddGraphic(node, "ToolTip_AboveArrow");
    line.speaker = engine::AddLabel(
        node, item.Name + ":", DataSummaryUtils::ScaledFont("Zhavarr16"), {.color = CollectionColors::TextOrange});
    line.text = engine::AddLabel(node, item.Text, DataSummaryUtils::ScaledFont("Verdana15"));
    return line;
}

AreaJournalEntryDisplay::Line AreaJournalEntryDisplay::MakeQuest(const CinematicSequenceItem& item)
{
    // Frame, bubble, pointer and speaker stay null here. Layout knows a quest by its missing
    // bubble.
    Line line{.node = New<engine::Drawable>()};
    line.picture = engine::AddIcon(*line.node, "AdventureQuestIcon", {questIconSize, questIconSize});
    line.text = engine::AddLabel(
        *line.node, item.Text, DataSummaryUtils::ScaledFont("Verdana15"), {.color = CollectionColors::TextOrange});
    return line;
}

void AreaJournalEntryDisplay::Layout(float width)
{
    DataSummaryUtils::ScaleFont(*title, "Zhavarr18");
    // A short title still gets a sixth of the width. At a width of 900 that is 150, but a title of
    // 120 needs 120 + 48 = 168, and the plate takes that.
    const float plateWidth = std::max(std::floor(width / 6), title->TextWidth() + 4 * padding);
    titlePlate->SetWidth(plateWidth);
    titlePlate->SetHeight(std::ceil(title->TextHeight()) + padding);
    titlePlate->SetPosition({std::floor((width - plateWidth) / 2), 0});
    title->SetPosition({std::floor((width - title->TextWidth()) / 2), padding / 2});
    size = {width, titlePlate->Height()};
    bool speakerIsLeft = true;
    for (const Line& line : lines) {
        // The gap comes before each line, so none is left over below the last one.
        size.y += lineGap;
        line.node->SetY(size.y);
        if (line.bubble) {
            size.y += PlaceSpeech(line, width, speakerIsLeft);
            // Changes sides after a speech only; a quest in between does not disturb the
            // alternation.
            speakerIsLeft = !speakerIsLeft;
        } else
            size.y += PlaceQuest(line, width);
    }
}

float AreaJournalEntryDisplay::PlaceSpeech(const Line& line, float width, bool speakerIsLeft)
{
    // The wrapping width comes first, since the sizes measured below depend on it.
    line.text->SetTextAreaWidth(0.7f * width);
    const float inner = std::ceil(std::max(line.text->TextWidth(), line.speaker->TextWidth()));
    // The 4 is the space between name and text. With 20 and 30 for their heights this gives 50 +
    // 24 + 4 = 78, which is raised to the portrait's 80.
    const Vector2 bubble{inner + 2 * padding,
        std::max(std::ceil(line.speaker->TextHeight() + line.text->TextHeight()) + 2 * padding + 4, portraitSize)};
    const float portraitX = speakerIsLeft ? 0 : width - portraitSize;
    // At a width of 600 a bubble of 300 starts at 100 on the left. On the right it starts at 600 -
    // 80 - 20 - 300 = 200 and ends 20 before the portrait at 520.
    const float bubbleX
        = speakerIsLeft ? portraitSize + besidePortrait : width - portraitSize - besidePortrait - bubble.x;
    line.picture->SetX(portraitX + portraitRim);
    line.frame->SetX(portraitX);
    line.bubble->SetX(bubbleX);
    line.bubble->SetWidth(bubble.x);
    line.bubble->SetHeight(bubble.y);
    line.pointer->SetRotation(speakerIsLeft ? 90 : -90);
    line.pointer->SetPosition(
        {speakerIsLeft ? bubbleX + pointerOverlap : bubbleX + bubble.x - pointerOverlap, portraitSize / 2});
    line.speaker->SetPosition({bubbleX + padding, padding});
    line.text->SetPosition({bubbleX + padding, padding + std::ceil(line.speaker->TextHeight()) + 4});
    return bubble.y;
}

float AreaJournalEntryDisplay::PlaceQuest(const Line& line, float width)
{
    line.text->SetTextAreaWidth(0.8f * width);
    const float textHeight = std::ceil(line.text->TextHeight()), height = std::max(textHeight, questIconSize);
    // Centres icon, space and text as one group: at a width of 600 and a text of 300 the icon
    // stands at 132 and the text at 168.
    const float left = std::floor((width - questIconSize - 8 - line.text->TextWidth()) / 2);
    line.picture->SetPosition({left, (height - questIconSize) / 2});
    line.text->SetPosition({left + questIconSize + 8, (height - textHeight) / 2});
    return height;
}

}
