/*
 * Shows a graphic in a square area with its name, a sequence counter, two buttons that step
 * through the sequences and one that unloads it. SetGraphic stores the def and hands it to the
 * preview node. GraphicChanged then rewrites the texts and fits the preview into the area; it runs
 * again when the node reports a change or a finished load. SetSize computes that area, so the
 * constructor ends with it.
 */
#include "engine/ui/dialogs/graphic_preview_box.h"

#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/graphic_file_list.h"
#include "engine/ui/kit.h"
#include "engine/ui/ui_colors.h"

namespace engine
{

GraphicPreviewBox::GraphicPreviewBox()
    : background(AddBox(*this, {}, Color::Clear)),
      previewBackground(AddBox(*this, {}, Color::Clear)),
      nameText(AddLabel(*this, "Graphic Name", "Verdana12")),
      sequenceText(AddLabel(*this, "0/0", "Verdana12")),
      prevButton(AddButton(*this, "UI_GenericBlueButton", "<-")),
      nextButton(AddButton(*this, "UI_GenericBlueButton", "->")),
      unloadButton(AddButton(*this, "UI_GenericRedButton", "Unload Graphic")),
      preview(New<Drawable>()),
      origin(New<Drawable>())
{
    addChild(preview);
    addChild(origin);
    origin->Sprite().SetAsBox(4, 4, Color::White);
    prevButton->OnClick = Bind<&GraphicPreviewBox::PrevSequence>(this);
    nextButton->OnClick = Bind<&GraphicPreviewBox::NextSequence>(this);
    unloadButton->OnClick = Bind<&GraphicPreviewBox::Unload>(this);
    preview->OnGraphicChanged.Add(Bind<&GraphicPreviewBox::GraphicChanged>(this));
    preview->OnGraphicLoaded.Add(Bind<&GraphicPreviewBox::GraphicChanged>(this));
    SetSize(400, 200);
}

void GraphicPreviewBox::SetSize(float width, float height)
{
    // The smaller of what is left beside the margins. At 400 x 200 that is min(240, 144) = 144.
    const float side = std::min(width - 160, height - 56);
    area = {5, 25, side, side};
    background->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height), UIConstants::Rgb(53, 127, 201));
    previewBackground->Sprite().SetAsBox(std::int32_t(side), std::int32_t(side), UIConstants::Rgb(53, 50, 100));
    previewBackground->SetPosition(area.Position());
    nameText->SetPosition({5, (20 - nameText->TextHeight()) / 2});
    Row(5, {prevButton, sequenceText, Spring(), nextButton}).PlaceIn({area.x, area.Bottom() + 2, area.width, 30});
    unloadButton->SetPosition(Vector2{width, height} - unloadButton->Background().Size());
    PlacePreview();
}

void GraphicPreviewBox::SetGraphic(GraphicDef& graphic)
{
    def = &graphic;
    preview->SetGraphicDef(&graphic);
    GraphicChanged();
}

void GraphicPreviewBox::GraphicChanged()
{
    if (!def)
        return;
    ChangeText(*nameText, GraphicFileListItem::Describe(*def));
    WriteSequence();
    PlacePreview();
    preview->gotoAndPlay(0);
}

void GraphicPreviewBox::WriteSequence()
{
    ChangeText(*sequenceText, base::Concat(preview->GetSequence() + 1, "/", preview->NumSequences()));
}

void GraphicPreviewBox::PlacePreview()
{
    // Back to full size first, so that the scale of an earlier large graphic doesn't stay on one
    // that fits.
    preview->SetScale(1);
    const Vector2 size = preview->Size();
    if (size.x > area.width || size.y > area.height)
        preview->SetScale(std::min(area.width / size.x, area.height / size.y));
    const Rect bounds = preview->GetScaledBounds();
    // The bounds needn't begin at the node's origin, so their x and y are taken off to centre what
    // is seen.
    preview->SetPosition(
        {area.x + (area.width - bounds.width) / 2 - bounds.x, area.y + (area.height - bounds.height) / 2 - bounds.y});
    // The marker is 4 wide, so 2 less puts its middle on the origin.
    origin->SetPosition(preview->Position() - Vector2{2, 2});
}

void GraphicPreviewBox::ShowSequence(std::int32_t change)
{
    const std::int32_t count = preview->NumSequences();
    if (!def || count == 0)
        return;
    // The added count keeps a step back from going below 0: from 0 of 5, (0 - 1 + 5) % 5 = 4, the
    // last sequence.
    preview->SetSequence((preview->GetSequence() + change + count) % count);
    preview->gotoAndPlay(0);
    WriteSequence();
}

void GraphicPreviewBox::Unload()
{
    if (def)
        GraphicFactory::Instance().UnloadGraphicDef(*def);
}

}
