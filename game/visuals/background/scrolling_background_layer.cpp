/*
 * Draws one plane of the scenery as a row of equal copies that moves past the screen and wraps
 * around. Each copy is a holder with a chunk inside: the chunk shows the graphic, the holder also
 * carries what lives beside it, such as doodads and distraction spots. Init swaps the graphic and
 * loads it into the chunks; GraphicLoaded then takes out the live parts, runs the processors and
 * reports to the owner, once for each copy. holders and chunks share their indices and have to
 * grow together.
 */
#include "game/visuals/background/scrolling_background_layer.h"

#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/object_pool.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/background/background_distraction_container.h"
#include "game/visuals/background/background_doodad.h"
#include "game/visuals/background/background_wall.h"
#include "game/visuals/background/phasing_layer_effect.h"

namespace game
{

namespace
{

using Spots = engine::SharedPool<BackgroundDistractionContainer>;

constexpr std::size_t UsualCopies = 3;
constexpr float LeftOfScreen = 1.5f; // copies, at most
constexpr float SmallNode = 1000; // narrower children of a holder are decorations

bool NameHas(const engine::Drawable& node, std::string_view part)
{
    return node.Name().find(part) != std::string::npos;
}

}

ScrollingBackgroundLayer::ScrollingBackgroundLayer(OstvarsGameController* controller)
    : controller(controller),
      phasing(New<PhasingLayerEffect>(controller))
{
    while (holders.size() < UsualCopies)
        AddCopy();
    PlaceHolders();
}

void ScrollingBackgroundLayer::AddCopy()
{
    const Ref<engine::Drawable>& holder = holders.emplace_back(New<engine::Drawable>());
    const Ref<engine::Drawable>& chunk = chunks.emplace_back(New<engine::Drawable>());
    holder->SetName("ParalaxBackgroundChunkHolder");
    chunk->SetName("ParalaxBackgroundChunk");
    holder->addChild(chunk);
    // Later copies take on the look of the first. The first can ask itself, as it is already in
    // the list.
    holder->SetTint(holders.front()->Tint());
    holder->SetAlpha(GetLayerAlpha());
    addChild(holder);
}

// --- Graphic

void ScrollingBackgroundLayer::Init(std::int32_t graphicID, Callback<void(ScrollingBackgroundLayer&)> loaded)
{
    onLoaded = std::move(loaded);
    // Nothing is rebuilt for the same graphic: doodads and distractions stay, and the owner is
    // told within this call.
    if (graphicID == shownGraphicID) {
        onLoaded(*this);
        return;
    }
    shownGraphicID = graphicID;
    RemoveLiveParts();
    RemoveAllDistractions();
    engine::GraphicDef* const next
        = graphicID > 0 ? engine::GraphicFactory::Instance().GetGraphicDefByID(graphicID) : nullptr;
    if (graphic && graphic != next)
        engine::GraphicFactory::Instance().UnloadGraphicDef(*graphic);
    graphic = next;
    Reload();
}

void ScrollingBackgroundLayer::RemoveLiveParts()
{
    phasing->Clear();
    doodads.clear();
    for (const Ref<BackgroundWall>& wall : std::exchange(walls, {}))
        wall->Clear();
    for (std::size_t i = 0; i < holders.size(); ++i) {
        for (engine::Drawable* child : holders[i]->GetAllChildren()) {
            // Distraction spots survive, since the reload after removing a processor keeps them;
            // Init removes them itself.
            if (child == chunks[i] || std::ranges::any_of(spots, [child](const auto& spot) { return spot == child; }))
                continue;
            child->RemoveFromParent();
        }
        chunks[i]->RemoveBakedFrame();
        chunks[i]->ClearSprite();
        chunks[i]->RemoveAllChildren();
    }
}

void ScrollingBackgroundLayer::Reload()
{
    PlaceHolders();
    if (!graphic)
        return;
    using State = engine::GraphicDef::LoadState;
    if (graphic->LoadStatus == State::Failed || graphic->LoadStatus == State::DataError)
        return onLoaded(*this); // a failed graphic sends no further event
    for (const Ref<engine::Drawable>& chunk : chunks)
        Load(*chunk);
}

void ScrollingBackgroundLayer::Load(engine::Drawable& chunk)
{
    // Removed before they are added, so a chunk that is loaded again before it has reported
    // doesn't report twice. SetGraphicDef comes last so that no event is missed.
    chunk.OnGraphicLoaded.Remove(Bind<&ScrollingBackgroundLayer::GraphicLoaded>(this));
    chunk.OnGraphicFailed.Remove(Bind<&ScrollingBackgroundLayer::GraphicFailed>(this));
    chunk.OnGraphicLoaded.Add(Bind<&ScrollingBackgroundLayer::GraphicLoaded>(this));
    chunk.OnGraphicFailed.Add(Bind<&ScrollingBackgroundLayer::GraphicFailed>(this));
    chunk.SetGraphicDef(graphic);
}

void ScrollingBackgroundLayer::PlaceHolders()
{
    for (std::size_t i = 0; i < holders.size(); ++i)
        holders[i]->SetXYUnrounded((float(i) - 1) * ChunkWidth, 0);
}

// In previews and headless games no walls are made, and the wall children stay in the picture as
// they are.
bool ScrollingBackgroundLayer::ShowsWalls() const
{
    return controller && !controller->GameInstance().IsHeadless();
}

// The area doesn't wait for a picture that never comes.
void ScrollingBackgroundLayer::GraphicFailed(engine::Drawable& chunk)
{
    chunk.OnGraphicFailed.Remove(Bind<&ScrollingBackgroundLayer::GraphicFailed>(this));
    onLoaded(*this);
}

void ScrollingBackgroundLayer::GraphicLoaded(engine::Drawable& chunk)
{
    chunk.OnGraphicLoaded.Remove(Bind<&ScrollingBackgroundLayer::GraphicLoaded>(this));
    std::size_t index = 0;
    while (chunks[index] != &chunk)
        ++index;
    for (engine::Drawable* child : chunk.GetAllChildren()) {
        if (NameHas(*child, "effect_fadelayer"))
            phasing->AddElement(*child);
        // Animated children and those with "doodad" in their name move to the holder; the rest
        // stays in the chunk.
        if (!NameHas(*child, "doodad") && child->TotalFrames() <= 1)
            continue;
        const Ref<engine::Drawable> doodad = child;
        holders[index]->addChild(doodad);
        doodads.push_back(New<BackgroundDoodad>(*this, *doodad, std::int32_t(index)));
    }
    if (ShowsWalls())
        ProcessWalls(index);
    // Goes over a copy, so a processor may add or remove processors meanwhile.
    for (const Processor& process : std::vector(processors))
        process(*this, chunk);
    chunk.SetName(base::Concat("ChunkedBG_", index));
    // The usual copies start the row afresh as they load. One added for a wider screen stands at
    // the end of a moving row, which mustn't jump back.
    if (index < UsualCopies)
        PlaceHolders();
    // Comes last, since the owner of a fixed scenery answers by moving the holders to their static
    // places.
    onLoaded(*this);
}

void ScrollingBackgroundLayer::ProcessWalls(std::size_t index)
{
    for (engine::Drawable* child : chunks[index]->GetAllChildren()) {
        if (!NameHas(*child, "wall"))
            continue;
        child->SetVisible(false);
        if (index + 1 != UsualCopies) // one of the copies serves the whole layer
            continue;
        walls.push_back(New<BackgroundWall>(*this));
        walls.back()->Init(*child, visibleWidth);
    }
}

void ScrollingBackgroundLayer::AddBackgroundPreprocessor(Processor process)
{
    processors.push_back(process);
    for (const Ref<engine::Drawable>& chunk : chunks)
        if (chunk->Loaded())
            process(*this, *chunk);
}

void ScrollingBackgroundLayer::RemoveBackgroundPreprocessor(const Processor& process)
{
    if (std::erase(processors, process) == 0)
        return;
    // What the process did to the nodes isn't undone piece by piece; the graphic is built anew
    // without it.
    RemoveLiveParts();
    Reload();
}

// --- Movement and looks

void ScrollingBackgroundLayer::Update(float elapsed)
{
    const std::size_t copies = holders.size();
    for (std::size_t i = 0; Speed != 0 && i < copies; ++i) {
        holders[i]->SetXYUnrounded(holders[i]->X() - Speed * elapsed, 0);
        if (holders[i]->X() >= -LeftOfScreen * ChunkWidth)
            continue;
        // The copy that went too far left moves to the right end. The others are set as well, so
        // rounding errors can't add up to gaps. With three copies and the first one past -1.5,
        // they come to stand at -0.5, 0.5 and 1.5 copy widths. All have their place then, so the
        // loop ends.
        for (std::size_t next = 1; next <= copies; ++next)
            holders[(i + next) % copies]->SetXYUnrounded((float(next) - LeftOfScreen) * ChunkWidth, 0);
        break;
    }
    for (const Ref<BackgroundDoodad>& doodad : doodads)
        doodad->Update();
    for (const Ref<BackgroundWall>& wall : walls)
        wall->Update();
    phasing->Update(elapsed);
    // An index still works if a listener changes the list during an update.
    for (std::size_t i = 0; i < spots.size(); ++i)
        spots[i]->Update();
}

void ScrollingBackgroundLayer::SetLayerTint(const Color& tint)
{
    for (const Ref<engine::Drawable>& holder : holders)
        holder->SetTint(tint);
}

void ScrollingBackgroundLayer::SetLayerAlpha(float alpha)
{
    for (const Ref<engine::Drawable>& holder : holders)
        holder->SetAlpha(alpha);
}

float ScrollingBackgroundLayer::GetLayerAlpha() const
{
    return holders.front()->Alpha();
}

void ScrollingBackgroundLayer::SetVisibleWidth(std::int32_t to)
{
    visibleWidth = to;
    for (const Ref<BackgroundWall>& wall : walls)
        wall->SetWidth(to);
    // Just before a copy wraps, the row begins 1.5 copies left of 0, so n copies reach n - 1.5
    // widths to the right: three cover 1.5, four cover 2.5.
    while ((float(holders.size()) - LeftOfScreen) * ChunkWidth < float(to)) {
        float end = 0;
        for (const Ref<engine::Drawable>& holder : holders)
            end = std::max(end, holder->X() + ChunkWidth);
        AddCopy();
        holders.back()->SetXYUnrounded(end, 0);
        if (graphic)
            Load(*chunks.back());
    }
}

// With a copy width of 2000, a screen of 1900 puts the copies at -2100, -100 and 1900, and a
// fourth at -4100. The second one fills the screen, and only its doodads are shown.
void ScrollingBackgroundLayer::SetupAsStatic(std::int32_t screenWidth)
{
    for (const Ref<BackgroundDoodad>& doodad : doodads)
        doodad->Node().SetVisible(doodad->ChunkIndex() == 1);
    // The middle one of the usual copies ends with the screen, further ones stand on the left.
    for (std::size_t i = 0; i < holders.size(); ++i)
        holders[i]->SetXYUnrounded(float(screenWidth) + (i < UsualCopies ? float(i) - 2 : -float(i)) * ChunkWidth, 0);
}

// --- Places

engine::Drawable* ScrollingBackgroundLayer::GetBackgroundChunkHolderAt(Vector2 place) const
{
    // Both edges count, so at a seam the holder earlier in the list is taken; beyond the row the
    // result is null.
    for (const Ref<engine::Drawable>& holder : holders)
        if (holder->X() <= place.x && place.x <= holder->X() + ChunkWidth)
            return holder;
    return nullptr;
}

engine::Drawable* ScrollingBackgroundLayer::GetStaticBackgroundChunk() const
{
    return holders[1];
}

Vector2 ScrollingBackgroundLayer::GetRelativePosition(const engine::Drawable& node) const
{
    return node.Parent() ? node.Position() + node.Parent()->Position() : node.Position();
}

void ScrollingBackgroundLayer::AddToBackground(Vector2 place, engine::Drawable& node)
{
    engine::Drawable* const left = GetBackgroundChunkHolderAt(place);
    engine::Drawable* const right = GetBackgroundChunkHolderAt({place.x + std::trunc(node.Width()), place.y});
    // A node that sticks out of the row at either end isn't added.
    if (!left || !right)
        return;
    // A node across a seam goes into the holder drawn later, or the neighbour would cover part of
    // it.
    engine::Drawable& holder = getChildIndex(left) > getChildIndex(right) ? *left : *right;
    // From layer to holder coordinates: x 2500 in a holder at 2000 becomes 500. Has to come before
    // the search, which compares y within the holder.
    node.SetPosition(place - holder.Position());
    // Nodes further down are in front.
    const engine::Drawable* before = nullptr;
    // Looks for the nearest child further down, to insert the node before it. Among children at y
    // 300, 500 and 700, a node at 400 goes before the one at 500.
    for (const engine::Drawable* child : holder.GetAllChildren())
        if (child->Width() < SmallNode && child->Y() > node.Y() && (!before || child->Y() < before->Y()))
            before = child;
    holder.addChildAt(&node, before ? holder.getChildIndex(before) : -1);
}

// --- Spots of distractions, one in each copy

void ScrollingBackgroundLayer::AddDistractions(const BackgroundDef& scenery)
{
    RemoveAllDistractions();
    for (const BackgroundDistractionDef& entry : scenery.Distractions) {
        if (entry.X <= 0 && entry.Y < 1) // distractions without a place fly by
            continue;
        for (const Ref<engine::Drawable>& holder : holders) {
            const Ref<BackgroundDistractionContainer> spot = Spots::Instance().GetNextObject();
            holder->addChild(spot);
            spot->Init(entry);
            spot->OnScreenEnter
                = Bind(this, [this](BackgroundDistractionContainer& ready) { OnDistractionReady(ready); });
            spots.push_back(spot);
        }
    }
}

void ScrollingBackgroundLayer::RemoveAllDistractions()
{
    // The spots go back to a shared pool, so each is torn down and taken off its holder first.
    for (const Ref<BackgroundDistractionContainer>& spot : std::exchange(spots, {})) {
        spot->TearDown();
        spot->RemoveFromParent();
        Spots::Instance().ReturnObject(spot);
    }
}

}
