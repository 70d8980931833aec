/*
 * Shows one category as a clickable box with a picture, a title, progress or a caption, and an
 * arrow. Init takes the category and its look and sets all that does not depend on size; Layout
 * then places the parts, and has to follow because picture and title decide the room for the rest.
 * SetPremiumState switches the progress shown and lays out again. The background receives the
 * pointer for the whole box, and the gamepad ends in the same Clicked and Hover.
 */
#include "game/dialogs/collections/summary_box_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/sound_player.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/dialogs/collections/collection_box_background.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/hero_rarity_box.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/locked_chains.h"
#include "game/game_text.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

namespace
{

constexpr float edge = 4, padding = 16, textGap = 6;
constexpr float barShare = 0.55f; // of the width
constexpr float arrowWidth = 32, arrowAlpha = 0.6f;
constexpr float iconShare = 0.68f, largestIcon = 190; // of the height
constexpr float sprigsOutside = 11;
constexpr float leastTitleSize = 8;

// The journal and the monsters of an adventure share its row with much else.
bool IsShort(const SummaryBoxLook& look)
{
    // Such a box has neither bar, hero nor portrait; it gets a smaller title and half the usual
    // gap.
    return !look.ShowsProgress && !look.Hero && look.PortraitGraphicID <= 0;
}

}

SummaryBoxItem::SummaryBoxItem()
    : background(New<CollectionBoxBackground>(CollectionColors::BoxItemBlue, CollectionColors::BoxItemHighlightBlue))
{
    addChild(background);
    icon = engine::AddIcon(*this, "", {});
    title = engine::AddLabel(*this, "", "Zhavarr24");
    titleGraphic = engine::AddIcon(*this, "", {});
    progressBar = New<LabelledProgressBar>();
    addChild(progressBar);
    caption = engine::AddLabel(*this, "", "Verdana14", {.color = CollectionColors::BoxItemHighlightBlue});
    arrow = engine::AddIcon(*this, "CollectionsArrowLarge", {});
    chains = New<LockedChains>();
    addChild(chains);
    sprigs = engine::AddPanel(*this, "GuideQuests_GoldenBorderDecoration");
    // Only the background takes the pointer, so that icon, texts and chains do not get in the way
    // of its hover and click. This runs after all parts are added; the hero box comes later and is
    // set the same way in ShowPicture.
    for (engine::Drawable* const part : GetAllChildren())
        if (part != background.Get()) {
            part->SetMouseEnabled(false);
            part->SetMouseChildren(false);
        }
    background->OnClick = Bind<&SummaryBoxItem::Clicked>(this);
    background->OnMouseIn = Bind<&SummaryBoxItem::Entered>(this);
    background->OnMouseOut = Bind<&SummaryBoxItem::Left>(this);
}

void SummaryBoxItem::Init(DataSummaryHandler& shown, bool premium)
{
    category = &shown;
    look = shown.BoxLook();
    // A callback from an earlier category must not stay, so the owner sets OnClick after Init, not
    // before.
    OnClick = nullptr;

    // Undoes the gold of a category shown earlier, since only golden looks set tints below.
    background->ResetBorderTints();
    if (look.IsGolden)
        background->SetBorderTints(CollectionColors::ForRarity(QuestRarity::Gold), Color::White);
    arrow->SetTint(shown.BoxHighlightColour);
    sprigs->SetVisible(look.IsGolden);
    ShowPicture();
    titleGraphic->Clear();
    titleGraphic->SetGraphicByID(look.TitleGraphicID);
    ShowState(premium);
    Hover(false);
}

void SummaryBoxItem::SetPremiumState(bool premium)
{
    if (!category)
        return;
    // Bar and caption may appear or vanish here, which moves the column; the call without sizes
    // keeps the present ones.
    ShowState(premium);
    Layout();
}

void SummaryBoxItem::ShowPicture()
{
    icon->Clear();
    // A portrait wins over the icon. The flag is the backing of the plain icon and is hidden for
    // portraits and heroes.
    icon->SetGraphicByID(look.PortraitGraphicID > 0 ? look.PortraitGraphicID : look.IconGraphicID);
    background->SetFlagVisible(look.PortraitGraphicID <= 0 && !look.Hero);
    if (look.Hero) {
        if (!heroBox) {
            heroBox = New<HeroRarityBox>();
            heroBox->SetMouseEnabled(false);
            heroBox->SetMouseChildren(false);
            // Takes the index of the chains, so that the chains and the sprigs stay in front of
            // it.
            addChildAt(heroBox, getChildIndex(chains));
        }
        heroBox->Init(*look.Hero);
    }
    // Once made it is kept, and has to be hidden for a later category without a hero.
    if (heroBox)
        heroBox->SetVisible(look.Hero != nullptr);
}

// Sets all that depends on locked or premium. It uses the category unchecked, so callers make sure
// there is one.
void SummaryBoxItem::ShowState(bool premium)
{
    const bool isLocked = category->Disabled();
    SetGreyscale(isLocked);
    // A locked golden box takes the other branch and gets the grey fill of any locked box.
    if (look.IsGolden && !isLocked) {
        background->SetFillTints(category->BoxBaseColour, Color::White, 0.4f);
        background->SetFillColour(category->BoxBaseColour, CollectionColors::GuideQuestOrangeBelow);
    } else {
        background->SetFillTints(
            isLocked ? CollectionColors::Locked : category->BoxBaseColour, category->BoxHighlightColour);
    }
    chains->SetVisible(isLocked && look.HasChains);
    progressBar->SetVisible(!isLocked && look.ShowsProgress);
    progressBar->Update(category->GetProgress(premium));
    // The subtitle goes before the reason for the lock, and the category's own reason before the
    // general "LOCKED". A category without progress shows no reason at all.
    std::string text = look.Subtitle;
    if (isLocked && text.empty() && look.ShowsProgress)
        text = !category->LockedDescription.empty() ? category->LockedDescription
                                                    : game::Text("collections_category_locked_title"_sym, "LOCKED");
    engine::ChangeText(*caption, text);
    caption->SetVisible(!caption->Text().empty());
}

// --- Layout

void SummaryBoxItem::Layout(std::int32_t width, std::int32_t height)
{
    // Each side is kept on its own: after 300 by 150, a call with 400 and 0 gives 400 by 150.
    size = {width > 0 ? float(width) : size.x, height > 0 ? float(height) : size.y};
    background->SetSize(std::int32_t(size.x), std::int32_t(size.y));
    // The decoration reaches over each edge by 11 at any scale: a box of 400 by 150 gets one of
    // 422 by 172.
    sprigs->SetPosition({-sprigsOutside, -sprigsOutside});
    sprigs->SetWidth(size.x + 2 * sprigsOutside);
    sprigs->SetHeight(size.y + 2 * sprigsOutside);

    const float scale = DataSummaryUtils::ElementScale(1) * (look.IsGolden ? 1.5f : 1);
    const float left = PlacePicture(), arrowRoom = arrowWidth * scale;
    const float barWidth = std::floor(size.x * barShare);
    // Shares what is left into three gaps: before the bar, after it and behind the arrow. At width
    // 600, with the picture ending at 150 and an arrow of 32, the bar takes 330 and each gap is 88
    // / 3, about 29. At width 400 nothing is left, and the lower limit of 8 holds.
    const float gap = progressBar->Visible() ? std::max((size.x - left - barWidth - arrowRoom) / 3, padding / 2)
        : IsShort(look)                      ? padding / 2
                                             : padding;
    arrow->SetSize(arrowRoom, size.y, 32);
    arrow->SetPosition({std::floor(size.x - gap - arrowRoom), 0});

    // Uses the arrow's position, so the arrow has to be placed before.
    const Rect texts{std::floor(left + gap), 0, std::floor(arrow->X() - left - 2 * gap), size.y};
    const bool hasTitleGraphic = look.TitleGraphicID > 0;
    title->SetVisible(!hasTitleGraphic);
    titleGraphic->SetVisible(hasTitleGraphic);
    titleGraphic->SetSize(texts.width, size.y * 0.45f, 4);
    // Title, bar and caption get their final sizes before the column is made, as its height
    // centres them.
    WriteTitle(texts.width);
    progressBar->SetSize(texts.width, 32 * scale);
    DataSummaryUtils::ScaleFont(*caption, "Verdana15");
    caption->SetTextAreaWidth(std::max(texts.width, 1.f));

    const bool isCentred = look.IsGolden || hasTitleGraphic;
    const engine::Arrangement column = engine::Column(textGap * scale, {title, titleGraphic, progressBar, caption},
        isCentred ? engine::Across::Middle : engine::Across::Start);
    if (isCentred)
        column.PlaceInMiddleOf(texts);
    else
        column.PlaceAt({texts.x, std::floor((size.y - column.Size().y) / 2)});
    chains->Layout(size);
}

float SummaryBoxItem::PlacePicture()
{
    if (look.Hero) {
        // At a height of 150 the portrait is 120 with a margin of 15 and ends at 135.
        const float side = std::floor(size.y * 0.8f);
        const float margin = std::floor((size.y - side) / 2);
        heroBox->SetSize(std::int32_t(side));
        heroBox->SetPosition({margin, margin});
        return margin + side;
    }
    if (look.PortraitGraphicID > 0) {
        icon->SetSize(size.x * 0.4f, size.y - 2 * edge, 4);
        icon->SetPosition({edge, edge});
        return edge + icon->MaxWidth();
    }
    // The smallest of three limits: a flag of 100 and a height of 150 at scale 1 allow 94, 102 and
    // 190, so the side is 94. The picture's room ends with the flag, not with the icon.
    const float flag = float(background->FlagWidth());
    const float side
        = std::floor(std::min({flag - 6, size.y * iconShare, largestIcon * DataSummaryUtils::ElementScale(1)}));
    icon->SetSize(side, side, 2);
    icon->SetPosition({std::floor(edge + (flag - side) / 2), std::floor((size.y - side) / 2)});
    return flag + edge;
}

// Writes the name as large as the room allows. Beside a portrait it wraps and shrinks step by
// step; elsewhere it stays on one line and shrinks at once.
void SummaryBoxItem::WriteTitle(float room)
{
    const std::string name = base::ToUpper(category->ShortName());
    const float scale = DataSummaryUtils::ElementScale(1);
    const bool wraps = look.PortraitGraphicID > 0; // it leaves little room beside it
    const auto write = [&](float fontSize) {
        title->SetText(name, base::Concat("Zhavarr", std::int32_t(fontSize)), wraps ? "center" : "left");
    };
    title->SetTextAreaWidth(wraps ? std::max(room, 1.f) : 0);
    float fontSize = (look.IsGolden ? 40.f : IsShort(look) ? 20.f : 24.f) * scale;
    write(fontSize);
    // Goes down by one until no word is broken, or the size reaches the lower limit.
    while (wraps && title->LastSetTextHadToSplitWord && fontSize > leastTitleSize)
        write(--fontSize);
    // Text width grows with the font, so one step is enough: 200 wide at size 24 in a room of 150
    // gives 18.
    if (!wraps && title->TextWidth() > room && room > 0)
        write(fontSize * room / title->TextWidth());
    if (look.IsGolden)
        title->tmpText().RemoveTextEffect();
    else
        title->tmpText().SetOutline(CollectionColors::Ink, 0.35f);
    title->SetTint(look.IsGolden ? CollectionColors::Ink : Color::White);
}

// --- Pointer and gamepad

void SummaryBoxItem::Clicked()
{
    // Guards pointer and gamepad alike, as both come through here.
    if (!category || category->Disabled())
        return;
    OnClick();
    engine::SoundPlayer::Instance().PlaySound(engine::DrawableButton::Style().ClickSound);
}

void SummaryBoxItem::Hover(bool isOver)
{
    // A console lights up locked boxes too, so that the player sees where the selection is.
    const bool shines = isOver && category && (!category->Disabled() || engine::IsConsole());
    background->SetHighlighted(shines);
    arrow->SetAlpha(shines ? 1 : arrowAlpha);
}

bool SummaryBoxItem::OnGamepadSelectionChanged(bool selected)
{
    Hover(selected);
    return true; // the usual ring shows it
}

bool SummaryBoxItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    // The press counts as handled even if the box is locked and nothing opens.
    Clicked();
    return true;
}

}
