/*
 * Shows an adventure as a wide row: picture, texts, a special reward, the boxes for journal and
 * monsters, and its variants. Init fills the parts from the adventure and the campaign's handler,
 * and completion decides between real contents and placeholders. Layout works inwards from the
 * right edge, and the texts get the width that remains. The category held by each page box steers
 * its prompt and its gamepad button too, so Init comes before any of these can work.
 */
#include "game/dialogs/collections/campaign_adventure_entry.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/reward_item_box.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/dialogs/collections/titled_group_label.h"
#include "game/dialogs/collections/variant_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/data_summary_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// Layout multiplies the gap and the area's width by the element scale; the edge stays as it is.
constexpr float edge = 8, gap = 16, areaWidth = 96;
constexpr std::int32_t labelHeight = 18;

}

// Members are built in the order of their declaration. The tips are declared after the journal and
// monster boxes because they are given these boxes, which have to exist by then.
CampaignAdventureEntry::CampaignAdventureEntry()
    : background(New<SimpleSquare>()),
      picture(New<VariantBox>()),
      reward(New<RewardItemBox>()),
      journal(New<SummaryBoxItem>()),
      monsters(New<SummaryBoxItem>()),
      variantsTitle(New<TitledGroupLabel>()),
      journalTip(*journal, ToolTipPosition::Left),
      monstersTip(*monsters, ToolTipPosition::Left)
{
    background->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    // The list names its type because the parts are Refs to different classes, from which no
    // common type could be deduced.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{background, picture, reward, journal, monsters, variantsTitle})
        addChild(part);
    for (Ref<VariantBox>& variant : variants) {
        variant = New<VariantBox>();
        addChild(variant);
    }
    name = engine::AddLabel(*this, "", DataSummaryUtils::ScaledFont("Zhavarr20"), {.outlined = true});
    description = engine::AddLabel(
        *this, "", DataSummaryUtils::ScaledFont("Verdana14"), {.color = CollectionColors::BoxItemHighlightBlue});
    highestArea = engine::AddLabel(*this, "", DataSummaryUtils::ScaledFont("Verdana12"), {.align = "center"});
    variantStar = engine::AddIcon(*this, "Collections_VariantStar", {28, 28}, {2, 2});
    variantsTitle->Font = "Verdana12";
    variantsTitle->LineWeight = 1;
    variantsTitle->LineColour = CollectionColors::Line;
    variantsTitle->FaceUp = true;
    variantsTitle->SetTitle(game::Text("collections_label_variants"_sym, "Variants"));
    journalPrompt = ConsoleLook::AddPrompt(*this, engine::ConsoleButtonData(engine::GamepadButton::A));
    monstersPrompt = ConsoleLook::AddPrompt(*this, engine::ConsoleButtonData(engine::GamepadButton::X));
    journalPrompt->SetVisible(false);
    monstersPrompt->SetVisible(false);
}

// --- Contents

void CampaignAdventureEntry::Init(AdventureDef& adventure, CampaignSummaryHandler& campaign)
{
    const bool isComplete = campaign.IsAdventureComplete(adventure.ID);
    if (isComplete) {
        picture->Init(adventure.GraphicID);
        picture->MarkComplete();
    } else
        picture->ShowHidden("");
    ShowTexts(adventure, isComplete);
    ShowVariants(adventure, campaign, isComplete);
    ShowReward(adventure, campaign);
    journal->SetName("journal of " + adventure.Name);
    monsters->SetName("monsters of " + adventure.Name);
    ShowPage(*journal, journalTip, campaign.JournalOf(adventure));
    ShowPage(*monsters, monstersTip, campaign.MonstersOf(adventure));
    // Both pages are set by now. The prompts start hidden, also when the entry showed another
    // adventure before.
    OnGamepadSelectionChanged(false);
}

void CampaignAdventureEntry::ShowTexts(const AdventureDef& adventure, bool isComplete)
{
    engine::ChangeText(*name, isComplete ? adventure.BaseName() : "???");
    engine::ChangeText(*description, isComplete ? adventure.Description : "???");
    std::string area = game::Text("not_applicable"_sym, "N/A");
    if (isComplete) {
        const std::int32_t highest = UserData::Instance().StatHandler().HighestAreasByAdventure.Get(adventure.ID);
        // A completed adventure without a recorded area shows its area goal instead: with a goal
        // of 50, a record of 0 gives 50 and a record of 75 gives 75.
        area = base::Concat(highest > 0 ? highest : adventure.GetAreaGoal(nullptr, 0));
    }
    engine::ChangeText(*highestArea,
        game::Text("collections_event_area"_sym, "Highest Area Completed: $area",
            {{"$area", "\n" + engine::Drawable::WithColor(CollectionColors::TextOrange, area)}}));
}

void CampaignAdventureEntry::ShowVariants(
    const AdventureDef& adventure, const CampaignSummaryHandler& campaign, bool isComplete)
{
    const std::vector<AdventureDef*> known = adventure.Variants();
    // Goes through the slots, not the variants: with two variants the third slot shows nothing,
    // and a fourth variant would have no slot.
    for (std::size_t i = 0; i < variants.size(); ++i) {
        if (i >= known.size())
            variants[i]->ShowNothing();
        else if (!isComplete)
            variants[i]->ShowHidden(game::Text(
                "collections_campaign_variant_hidden"_sym, "Completed the base adventure to see this variant!"));
        else {
            // Completing the base adventure reveals a variant; the mark depends on the variant's
            // own completion.
            variants[i]->Init(*known[i]);
            if (campaign.IsAdventureComplete(known[i]->ID))
                variants[i]->MarkComplete();
        }
    }
}

// The first one, the adventure's own before those of its variants.
void CampaignAdventureEntry::ShowReward(const AdventureDef& adventure, const CampaignSummaryHandler& campaign)
{
    // Hidden first, since the loop may find no special reward at all, and an earlier Init may have
    // left both visible.
    reward->SetVisible(false);
    variantStar->SetVisible(false);
    std::vector<const AdventureDef*> sources{&adventure};
    std::ranges::copy(adventure.Variants(), std::back_inserter(sources));
    for (const AdventureDef* const source : sources)
        if (const auto special = CampaignSummaryHandler::SpecialRewardsOf(*source); !special.empty()) {
            // The completion passed on is the source's: for a variant's reward the variant counts,
            // not the base adventure.
            reward->Init(*special.front(), campaign.IsAdventureComplete(source->ID), false);
            reward->SetVisible(true);
            variantStar->SetVisible(source != &adventure);
            return;
        }
}

void CampaignAdventureEntry::ShowPage(SummaryBoxItem& box, HoverTip& tip, DataSummaryHandler& page)
{
    box.Init(page, false);
    // OnOpen is read at the click and not here, so the owner may set it before or after Init.
    box.OnClick = Bind(this, [this, opened = Ref(&page)] { OnOpen(*opened); });
    // An open page gets an empty text, which also replaces the reason left by a locked one.
    tip.SetText(!page.Disabled() ? ""
                                 : game::Text("collections_campaign_subpanel_locked"_sym,
                                       "Available once this adventure has been completed!"));
}

// --- Layout: the parts have their widths, and the name takes what is left

void CampaignAdventureEntry::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), high = float(height) - 2 * edge;
    DataSummaryUtils::ScaleFont(*name, "Zhavarr20");
    DataSummaryUtils::ScaleFont(*description, "Verdana14");
    DataSummaryUtils::ScaleFont(*highestArea, "Verdana12");
    background->SetSize(width, height);
    picture->Layout(std::int32_t(high), std::int32_t(high));
    picture->SetPosition({edge, edge});

    // Leaves room for the title below the variants. A height of 116 makes high 100 and a variant
    // 74; the title then starts at 8 + 74 + 4 = 86 and ends at 104, above the lower edge at 108.
    const float variantSize = std::floor(0.74f * high);
    const float groupWidth = 3 * variantSize + 2 * edge;
    // From here on this is the left end of what has been placed so far.
    float right = float(width) - edge - groupWidth;
    for (std::size_t i = 0; i < variants.size(); ++i) {
        variants[i]->Layout(std::int32_t(variantSize), std::int32_t(variantSize));
        variants[i]->SetPosition({right + float(i) * (variantSize + edge), edge});
    }
    // Three quarters of the group's width, moved in by an eighth, puts the title in the middle.
    variantsTitle->Layout(std::int32_t(0.75f * groupWidth), labelHeight);
    variantsTitle->SetPosition({right + groupWidth / 8, edge + variantSize + 4});

    // Moves right past a gap and the part, then puts the part there. With a scale of 1, a right of
    // 700 and a part of 100 it becomes 584. The order of the calls is therefore the order on
    // screen, read from the right.
    const auto place = [&](engine::Drawable& part, float partWidth) {
        right -= gap * scale + partWidth;
        part.SetPosition({std::floor(right), edge});
    };
    const float boxWidth = std::floor(float(width) / 7);
    // Monsters come first and so end up to the right of the journal.
    for (const auto& [box, prompt] : {std::pair(monsters, monstersPrompt), std::pair(journal, journalPrompt)}) {
        box->Layout(std::int32_t(boxWidth), std::int32_t(high));
        place(*box, boxWidth);
        // Uses the value that place has just set, the left side of this very box, so it has to
        // come after that call.
        prompt->SetPosition({right + edge, edge + (high - prompt->Height()) / 2});
    }
    reward->Layout(high);
    place(*reward, high);
    highestArea->SetTextAreaWidth(areaWidth * scale);
    place(*highestArea, areaWidth * scale);
    // Replaces the height given by place. The text's height is known only after its width was set.
    highestArea->SetY((float(height) - highestArea->TextHeight()) / 2);

    // What is left between the picture and the area text, with a gap at both sides. With high at
    // 100, a scale of 1 and right at 500, left is 16 + 100 + 16 = 132 and room is 500 - 132 - 16 =
    // 352.
    const float left = 2 * edge + high + gap * scale, room = right - left - gap * scale;
    // The name comes first and takes at most half the height, because the check on the description
    // needs its final size.
    name->ScaleTextToFit(room, high / 2, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr20")));
    description->SetTextAreaWidth(room);
    description->SetVisible(
        std::ceil(name->TextHeight()) + description->TextHeight() <= high); // hidden when there is no room
    const engine::Arrangement texts = engine::Column(4, {name, description});
    texts.PlaceAt({left, std::floor((float(height) - texts.Size().y) / 2)});
}

// --- Gamepad

bool CampaignAdventureEntry::LeadsTo(const DataSummaryHandler& page) const
{
    // Pages are compared by address, so another handler with the same contents does not match.
    return journal->GetCategory() == &page || monsters->GetCategory() == &page;
}

bool CampaignAdventureEntry::OnGamepadSelectionChanged(bool selected)
{
    // A prompt shows only if its button would open something; OnGamepadButton makes the same check
    // on the page.
    journalPrompt->SetVisible(selected && journal->GetCategory() && !journal->GetCategory()->Disabled());
    monstersPrompt->SetVisible(selected && monsters->GetCategory() && !monsters->GetCategory()->Disabled());
    return true; // the usual ring shows it
}

bool CampaignAdventureEntry::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool isJournal = button == engine::GamepadButton::A;
    if (mode != engine::GamepadButtonMode::Down || (!isJournal && button != engine::GamepadButton::X))
        return false;
    const SummaryBoxItem& box = isJournal ? *journal : *monsters;
    // On a locked page nothing opens, but the press is still answered with true, like any other
    // press of A or X.
    if (box.GetCategory() && !box.GetCategory()->Disabled())
        box.OnClick();
    return true;
}

}
