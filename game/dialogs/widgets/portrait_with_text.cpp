/*
 * Lays out a portrait beside a panel of text, and animates the panel out from behind it. Init sets
 * the contents and makes everything invisible, Layout measures the text and derives the sizes, and
 * Show fades in and then stretches the panel. Layout must have had a positive size before Show,
 * since the animation runs between the frameWidth and fullWidth it computes. Expand is the one
 * place that sets the panel's width, and it keeps the mask over the text equal to the panel.
 */
#include "game/dialogs/widgets/portrait_with_text.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

constexpr float portraitMargin = 35, frameMargin = 14, inset = 10, panelTop = 15, textGap = 3, lineGap = 4;
constexpr float crossGap = 9; // the words begin below the cross
constexpr float fadeTime = 0.5f, stretchTime = 0.25f;
constexpr float widening = 20;
constexpr std::int32_t maskLayer = 10;

}

// The order of creation matters: frame and portrait come after panel and text, so they cover the
// folded panel.
PortraitWithText::PortraitWithText()
    : panel(engine::AddPanel(*this, "BGThin")),
      mask(engine::AddBox(*this, {}, Color::White)),
      title(engine::AddLabel(*this, "", "Zhavarr18", {.color = {1, 0.7607843f, 0, 1}})),
      body(engine::AddLabel(*this, "", "Verdana12", {.color = Color::White})),
      frame(engine::AddPanel(*this, "NPCDialogPortrait")),
      portrait(engine::AddIcon(*this, "", {1, 1}))
{
    mask->SetMask(maskLayer);
    mask->SetMouseEnabled(false);
    // Even indices are left and odd ones right, the first two above. One graphic serves all four
    // corners by mirroring: index 3, below right, is flipped both ways.
    for (std::size_t i = 0; i < flairs.size(); ++i) {
        flairs[i] = engine::AddGraphic(*this, "NPCDialogFlair");
        flairs[i]->SetScaleX(i % 2 == 0 ? 1 : -1);
        flairs[i]->SetScaleY(i < 2 ? 1 : -1);
    }
    closeButton = New<engine::DrawableButton>("UI_CloseButton");
    closeButton->OnClick = Bind<&PortraitWithText::Closed>(this);
    addChild(closeButton);
    for (Drawable* const part : {title.Get(), body.Get(), static_cast<Drawable*>(closeButton.Get())})
        part->SetMaskedBy(mask);
    if (engine::IsConsole()) {
        titleLine = engine::AddGraphic(*this, "ConsoleSeperatorLineLeft");
        titleLine->SetMaskedBy(mask);
    }
    // The graphic may arrive after Init, so the layout is repeated then with the stored size.
    portrait->Contents().OnGraphicLoaded.Add(Bind<&PortraitWithText::PortraitLoaded>(this));
}

void PortraitWithText::Init(std::int32_t portraitID, std::string_view called, std::string_view titleFont,
    std::string_view said, std::string_view textFont, bool portraitOnLeft, std::optional<Color> highlight)
{
    stretch.Stop();
    fade.Stop();
    SetAlpha(0);
    isPortraitOnLeft = portraitOnLeft;
    portrait->SetGraphicByID(portraitID);
    title->SetText(called, titleFont);
    WriteBody(said, textFont, highlight);
    // Reuses the last size for the new text. Before the first Layout the width is 0, and this does
    // nothing.
    Layout(width, height, maxWidth);
}

void PortraitWithText::WriteBody(std::string_view text, std::string_view font, std::optional<Color> highlight)
{
    if (highlight)
        body->SetTextWithHighlightFormating(text, *highlight, font);
    else
        body->SetText(text, font);
    // Off consoles a bracket is ordinary text and stays in the plain body.
    const bool hasButtons = engine::IsConsole() && text.find('[') != std::string_view::npos;
    body->SetVisible(!hasButtons);
    if (hasButtons && !bodyWithButtons) {
        bodyWithButtons = New<engine::ConsoleButton>();
        bodyWithButtons->SetMouseEnabled(false);
        bodyWithButtons->SetMouseChildren(false);
        bodyWithButtons->SetMaskedBy(mask);
        // Takes the body's place in the child order, so that it too stays behind frame and
        // portrait.
        addChildAt(bodyWithButtons, getChildIndex(body));
    }
    if (hasButtons)
        bodyWithButtons->Init(engine::ConsoleButtonData(text, font));
    else if (bodyWithButtons)
        bodyWithButtons->Clear();
}

void PortraitWithText::PortraitLoaded()
{
    Layout(width, height, maxWidth);
}

void PortraitWithText::Layout(std::int32_t toWidth, std::int32_t toHeight, std::int32_t toMaxWidth)
{
    // Nothing is stored for an empty size, so an earlier valid one survives.
    if (toWidth <= 0 || toHeight <= 0)
        return;
    width = toWidth;
    height = toHeight;
    maxWidth = toMaxWidth;
    const auto w = float(width), h = float(height);
    const float picture = h - portraitMargin;
    frameWidth = picture + frameMargin;
    // OnClose decides the gap here, so it has to be set before the layout.
    const float belowTitle = titleLine ? titleLine->Height() + 2 * lineGap : OnClose ? crossGap : textGap;
    float extra = 0, text = 0;
    // Widens by 20 until the text fits into h - 45. It stops early with the portrait on the right,
    // or when two more steps would reach maxWidth: from 400 with a limit of 500 it ends at 460. A
    // limit of -1 ends it in the first round.
    for (;; extra += widening) {
        const float column = w + extra - frameWidth - 2 * inset;
        for (Drawable* const line : {title.Get(), body.Get()})
            line->SetTextAreaWidth(column);
        if (!body->Visible())
            bodyWithButtons->Layout(column);
        text = title->TextHeight() + belowTitle + (body->Visible() ? body->TextHeight() : bodyWithButtons->Height());
        if (text <= h - 45 || !isPortraitOnLeft || w + extra + 2 * widening >= float(maxWidth))
            break;
    }
    // Text that still doesn't fit makes the panel taller: at h = 150 it is 119 high, but 155 for
    // 140 of text.
    panelHeight = std::max(h - 31, text + 15);
    fullWidth = w + extra - inset;

    const float frameX = isPortraitOnLeft ? 0 : w - frameWidth;
    const float frameTop = (h - frameWidth) / 2; // a square, like the picture
    frame->SetPosition({frameX, frameTop});
    frame->SetWidth(frameWidth);
    frame->SetHeight(frameWidth);
    portrait->SetSize(picture, picture, 2);
    portrait->SetScaleX(isPortraitOnLeft ? 1 : -1); // looks at the words
    // A mirrored picture extends to the left of its position, so it is moved right by its own
    // width to stay inside the frame.
    portrait->SetPosition({frameX + frameMargin / 2 + (isPortraitOnLeft ? 0 : picture), (h - picture) / 2});
    for (std::size_t i = 0; i < flairs.size(); ++i)
        flairs[i]->SetPosition({i % 2 == 0 ? frameX : frameX + frameWidth, i < 2 ? frameTop : h - frameTop});
    const float textX = isPortraitOnLeft ? frameWidth + inset : inset;
    title->SetPosition({textX, panelTop + 5});
    body->SetPosition({textX, title->Y() + title->TextHeight() + belowTitle});
    if (titleLine) {
        titleLine->SetWidth(w / 4);
        titleLine->SetPosition({textX, title->Y() + title->TextHeight() + lineGap});
    }
    if (bodyWithButtons)
        bodyWithButtons->SetPosition(body->Position());
    closeButton->SetPosition({fullWidth + inset - closeButton->Width() - 1, panelTop + 1});
    // A running stretch sets the width itself; doing it here as well would make the panel jump to
    // its end.
    if (!stretch.Active())
        Expand(isFolded ? frameWidth : fullWidth);
}

// --- Coming

void PortraitWithText::Show(bool instant)
{
    stretch.Stop();
    fade.Stop();
    if (instant) {
        SetAlpha(1);
        isFolded = false;
        return Expand(fullWidth);
    }
    // The fade starts from the present alpha, so a half visible speech doesn't blink. It takes 0.5
    // seconds, and its end starts the stretch of another 0.25.
    Fold();
    fade.Init(Bind<&Drawable::SetAlpha>(this), SimpleTween::EaseLinear, Alpha(), 1, fadeTime);
    fade.OnFinish = Bind<&PortraitWithText::ExpandOutDialog>(this);
}

void PortraitWithText::Fold()
{
    // Otherwise a running stretch would open the panel again on its next step.
    stretch.Stop();
    isFolded = true;
    Expand(frameWidth);
}

void PortraitWithText::ExpandOutDialog()
{
    // Cleared before the stretch begins, so that a later Layout at rest keeps the panel open.
    isFolded = false;
    stretch.Init(Bind<&PortraitWithText::Expand>(this), SimpleTween::EaseLinear, std::min(frameWidth, fullWidth),
        fullWidth, stretchTime);
    stretch.OnFinish = nullptr;
}

// From behind the portrait.
void PortraitWithText::Expand(float to)
{
    // The edge at the portrait's side stays fixed. With the portrait on the right and a width of
    // 400, growing from 129 to 390 moves x from 261 to 0, while the right edge stays at 390.
    const float x = isPortraitOnLeft ? inset : float(width) - inset - to;
    panel->SetPosition({x, panelTop});
    panel->SetWidth(to);
    panel->SetHeight(panelHeight);
    mask->Sprite().SetAsBox(std::int32_t(to), std::int32_t(panelHeight));
    mask->SetPosition(panel->Position());
}

bool PortraitWithText::IsExpanded() const
{
    // False at rest, whether the panel is folded or fully out.
    return fade.Active() || stretch.Active();
}

float PortraitWithText::GetContextY() const
{
    return panelTop + panelHeight + 6;
}

float PortraitWithText::Height() const
{
    // Exceeds the given height when long text pushes the panel below it: a panel of 155 at 15
    // gives 170, even if 150 was asked for.
    return std::max(float(height), panelTop + panelHeight);
}

void PortraitWithText::SetTints(const Color& color)
{
    for (Drawable* const part : {frame.Get(), panel.Get()})
        part->SetTint(color);
    for (Drawable* const flair : flairs)
        flair->SetTint(color);
}

void PortraitWithText::AddCloseButton()
{
    addChild(closeButton);
}

void PortraitWithText::RemoveCloseButton()
{
    // The member still holds the button, so Layout can go on placing it and AddCloseButton can
    // bring it back.
    closeButton->RemoveFromParent();
}

}
