/*
 * Shows one adventure as a column of picture, texts and titled sections. The constructor builds
 * the parts and hides those that the given About has no use for; Init fills them from the party
 * and the adventure; Layout wraps the texts, places the parts and sets the height. Init picks
 * pendingIcon before it calls Fill, which reads it for the bullets. Layout measures what Init has
 * filled in, so it has to run again after each Init.
 */
#include "game/console/panels/adventure/console_details_panel.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/adventure/console_adventure_rewards_panel.h"
#include "game/console/panels/adventure/console_bullet_list.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/campaign_select/adventure_rows.h"
#include "game/dialogs/campaign_select/campaign_formation_box.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

namespace
{

// The frame is 96 + 2 * 5 = 106 wide and high, which leaves the rim free around the picture.
constexpr float pictureSize = 96, rim = 5, frameSize = pictureSize + 2 * rim, flairHeight = 24;
constexpr float gap = 20, smallGap = 6, formationWidth = 110, lineWidth = 240;

Ref<engine::Drawable> AddCentred(engine::Drawable& to, std::string_view font, const Color& color)
{
    // The width of 1 is a placeholder until Layout sets the real one.
    return engine::AddLabel(to, "", font, {.width = 1, .align = "center", .outlined = true, .color = color});
}

}

// Members are initialised in the order of their declaration, so the contents have to be declared
// above the sections that are built from them.
ConsoleDetailsPanel::ConsoleDetailsPanel(About about)
    : about(about),
      pictureFrame(engine::AddPanel(*this, "ConsoleBorder", {0, 0, frameSize, frameSize})),
      picture(engine::AddIcon(*this, "", {pictureSize, pictureSize})),
      flairs{engine::AddGraphic(*this, "ConsoleFlair"), engine::AddGraphic(*this, "ConsoleFlair")},
      patron(AddCentred(*this, "Zhavarr20", ConsoleLook::Title)),
      name(AddCentred(*this, "Zhavarr36", ConsoleLook::Title)),
      freePlay(AddCentred(*this, "Zhavarr20", AdventureDef::FreePlayColor())),
      description(AddCentred(*this, "Zhavarr20", Color::White)),
      requirements(New<ConsoleBulletList>()),
      objectives(New<ConsoleBulletList>()),
      restrictions(New<ConsoleBulletList>()),
      rewards(New<ConsoleAdventureRewardsPanel>()),
      formation(New<CampaignFormationBox>()),
      requirementsSection(AddSection("REQUIREMENTS_TEXT"_sym, "Requirements", requirements)),
      objectivesSection(AddSection("objectives_not_capitalized"_sym, "Objectives", objectives)),
      restrictionsSection(AddSection("restrictions_not_capitalized"_sym, "Restrictions", restrictions)),
      rewardsSection(AddSection("rewards"_sym, "Rewards", rewards)),
      formationSection(AddSection("formation_word"_sym, "Formation", formation))
{
    engine::ChangeText(*freePlay, game::Text("CAMPAIGNOBJECTIVEDETAILSPANEL_FREE_PLAY_TEXT"_sym, "Free Play"));
    // Mirrored, the left flair extends leftwards from its position, which Layout relies on.
    flairs[0]->SetScaleX(-1);
    const bool isPlayed = about == About::Played;
    for (engine::Drawable* const part :
        {pictureFrame.Get(), static_cast<engine::Drawable*>(picture), flairs[0].Get(), flairs[1].Get()})
        part->SetVisible(isPlayed);
    // Objectives and restrictions aren't in this list because both uses show them, though Init may
    // still hide the restrictions of a running adventure.
    for (const Section* const section : {&requirementsSection, &rewardsSection, &formationSection})
        section->Show(!isPlayed);
}

ConsoleDetailsPanel::Section ConsoleDetailsPanel::AddSection(
    Symbol key, std::string_view english, Ref<engine::Drawable> contents)
{
    addChild(contents);
    return {
        engine::AddLabel(*this, game::Text(key, english), "Zhavarr26", {.outlined = true, .color = ConsoleLook::Title}),
        engine::AddPanel(*this, "ConsoleSeperatorLine", {0, 0, lineWidth, 0}), contents};
}

void ConsoleDetailsPanel::Section::Show(bool to) const
{
    for (const Ref<engine::Drawable>& part : {title, line, contents})
        part->SetVisible(to);
}

void ConsoleDetailsPanel::Init(QuellaneGameInstance& party, AdventureDef& adventure)
{
    picture->Clear();
    picture->SetGraphicByID(adventure.GraphicID);
    const PatronDef* const active = adventure.IsPatronEligible() ? party.PatronHandler().ActivePatron() : nullptr;
    // Without an active patron the text is emptied too, so that nothing remains of the adventure
    // shown before.
    engine::ChangeText(*patron, active ? active->Name : "");
    patron->SetVisible(active);
    engine::ChangeText(*name, adventure.IsRepeatable() ? adventure.BaseName() : adventure.Name);
    freePlay->SetVisible(adventure.IsRepeatable());
    engine::ChangeText(*description, adventure.Description);

    const AdventureDef* const current = party.ObjectiveHandler().CurrentAdventure();
    const bool isCurrent = current && current->ID == adventure.ID;
    // This has to be settled before the first Fill. An adventure that isn't running gets the
    // exclamation mark; a running one gets the cross, and the ticked box once it is complete
    // locally.
    pendingIcon = !isCurrent             ? "ConsoleBulletExclamation"
        : adventure.LocalComplete(party) ? "ConsoleCheckboxSelect"
                                         : "ConsoleBulletCross";
    std::vector<AdventureRow> goals = AdventureRows::Objectives(adventure, party);
    if (!isCurrent) // the party has met them in another adventure, if at all
        for (AdventureRow& goal : goals)
            goal.Icon = RowIcon::Pending;
    Fill(*objectives, goals);
    const std::vector<AdventureRow> restricting = AdventureRows::Restrictions(adventure, party);
    Fill(*restrictions, restricting);
    if (about == About::Played) {
        // front() needs at least one row. The section is hidden when that row is the text for
        // having no restrictions.
        restrictionsSection.Show(restricting.front().Text != AdventureDef::NoRestrictionsString());
        // The sections filled below are hidden for a running adventure, so they aren't filled for
        // it.
        return;
    }
    Fill(*requirements, AdventureRows::Requirements(adventure, party));
    rewards->Init(party, adventure);
    formation->Init(*adventure.GetGameRules(&party), formationWidth);
}

void ConsoleDetailsPanel::Fill(ConsoleBulletList& list, std::span<const AdventureRow> rows) const
{
    // Init may run many times on one panel; without this the new bullets would be added below the
    // old ones.
    list.Clear();
    for (const AdventureRow& row : rows) {
        const std::string_view icon = row.Icon == RowIcon::Complete ? "ConsoleCheckboxSelect"
            : row.Icon == RowIcon::Pending                          ? pendingIcon
                                                                    : "ConsoleBulletAsterik";
        // What the patron asks for stands together below its title.
        const auto lines = row.Tint ? std::vector{std::string_view(row.Text)} : base::Split(row.Text, "\n");
        // An untinted row of "a", a blank line and "b" gives two bullets with the same icon, as
        // empty lines are dropped. With a tint the same text stays one bullet.
        for (const std::string_view line : lines)
            if (const std::string_view text = base::Trim(line); !text.empty())
                list.AddItem(text, icon, row.Tint);
    }
}

// --- Layout

void ConsoleDetailsPanel::Layout(float width)
{
    for (const Ref<engine::Drawable>& text : {patron, name, freePlay, description})
        text->SetTextAreaWidth(width);
    // The column below is built from the sizes of its parts, so the lists and the rewards need
    // their own layout first.
    for (ConsoleBulletList* const list : {requirements.Get(), objectives.Get(), restrictions.Get()})
        list->Layout(std::int32_t(width));
    // At a width of 500 the rewards get at most (500 - 20) * 2 / 3 = 320, and the formation has
    // the rest.
    rewards->Layout(std::floor((width - gap) * 2 / 3));
    const auto arrange = [](const Section& section) {
        return engine::Column(
            smallGap, {section.title, section.line, engine::Space({0, 2}), section.contents}, engine::Across::Middle);
    };
    const bool isPlayed = about == About::Played;
    // A running adventure has its restrictions above its objectives, an offered one has them the
    // other way round.
    const engine::Arrangement all = engine::Column(gap,
        {engine::Column(smallGap, {pictureFrame, patron, name, freePlay, description}, engine::Across::Middle),
            arrange(requirementsSection), arrange(isPlayed ? restrictionsSection : objectivesSection),
            arrange(isPlayed ? objectivesSection : restrictionsSection),
            engine::Row(0,
                {engine::Spring(), arrange(rewardsSection), engine::Spring(), arrange(formationSection),
                    engine::Spring()},
                engine::Across::Start)},
        engine::Across::Middle);
    // The panel's width is passed instead of the column's own, so that the parts are centred in
    // the panel.
    all.PlaceIn({0, 0, width, all.Size().y});
    height = all.Size().y;
    // The picture and the flairs aren't part of the column, so they are placed by the frame once
    // it has its position.
    picture->SetPosition(pictureFrame->Position() + Vector2{rim, rim});
    // (106 - 24) / 2 = 41 brings a flair level with the middle of the frame.
    const float flairY = pictureFrame->Y() + (frameSize - flairHeight) / 2;
    flairs[0]->SetPosition({pictureFrame->X() - smallGap, flairY});
    flairs[1]->SetPosition({pictureFrame->X() + frameSize + smallGap, flairY});
}

}
