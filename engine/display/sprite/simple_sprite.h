#pragma once

#include "base/dictionary.h"
#include "base/event.h"
#include "base/matrix.h"
#include "base/rect.h"
#include "engine/display/material_parameters.h"
#include "engine/display/sprite/masked_info.h"
#include "engine/display/sprite_sequence_def.h"
#include "platform/graphics/scene_object.h"

namespace engine
{

class QuadBufferBuilder;

// What a display node draws: a frame of its graphic, a box, a list of quads or a mesh of its own. Owned by its node.
//
// Geometry is in the node's pixels with y up, so a frame hangs below its pivot. A rectangle of texture coordinates has
// its left edge and its *top* edge, its bottom is y − height. Quads have the order that platform::Mesh gives them.
class SimpleSprite : public base::Object
{
public:
    explicit SimpleSprite(Drawable& owner);

    Drawable& Owner() const { return owner; }
    platform::SceneObject& SceneObj() const { return *sceneObj; }
    void SetLayer(std::int32_t layer) { sceneObj->SetLayer(layer); }

    // --- Sequences and frames (simple_sprite.cpp)

    void SetSequences(std::span<const base::Ref<SpriteSequenceDef>> more);
    void AddSequence(SpriteSequenceDef* sequence) { sequences.emplace_back(sequence); }
    void SetKeySequences(const base::Dictionary<std::string, base::Ref<SpriteSequenceDef>>& more);
    std::int32_t NumSequences() const { return std::int32_t(sequences.size()); }
    std::int32_t GetSequenceLength(std::int32_t sequence) const;
    std::int32_t GetSequenceLength(std::string_view key) const;
    void SetSequence(std::int32_t sequence, std::int32_t frame);
    void SetKeySequence(std::string_view key, std::int32_t frame);
    void SetFrame(std::int32_t frame); // beyond the end it begins again
    std::int32_t CurrentFrame() const { return currentFrame; }
    void ClearSpriteInfo(); // forgets the sequences; what is drawn stays
    void ClearSequences(); // and draws nothing

    // Built anew with the next request, even for the same frame.
    bool FrameDirty = false;

    // --- Size

    bool IsRendererEnabled() const { return sceneObj->MeshVisible(); }
    void SetRendererEnabled(bool enabled) { sceneObj->SetMeshVisible(enabled); }
    bool HasSize() const { return IsRendererEnabled() || (customWidth > 0 && customHeight > 0); }
    base::Rect InternalCoordsSize() const; // y up
    base::Vector2 CenterPoint() const { return currentFrameCenter; }
    float OriginalWidth() const;
    float OriginalHeight() const;
    // What nine slices are stretched to; a side that nobody has set is as long as the frame's.
    void SetWidth(float width)
    {
        customWidth = width;
        widthIsSet = true;
    }
    void SetHeight(float height)
    {
        customHeight = height;
        heightIsSet = true;
    }
    void ClearCustomSize()
    {
        customWidth = customHeight = 0;
        widthIsSet = heightIsSet = false;
    }

    // Fractions of the frame where the stretched middle begins and ends, from the left and from the top.
    const base::Rect& NineRect() const { return nineRect; }
    void SetNineRect(const base::Rect& cuts);
    bool UsesNineSlice() const { return useNine; }
    void ResetNineSlice();

    // --- Boxes and quads (simple_sprite_boxes.cpp); y of pixel rectangles points down

    void SetSimpleBox(const base::Rect& pixels, const base::Rect& uv, bool forceTopLeft = false);
    void SetSimpleBox(const base::Rect& pixels, std::int32_t textureID, const base::Rect& uv);
    void SetSimpleBox(const base::Rect& pixels, platform::Texture* texture, const base::Rect& uv);
    void SetSimpleBox(platform::Texture* texture, bool forceTopLeft = false);
    void SetCropBox(std::int32_t width, std::int32_t height); // the middle of the first frame

    struct BoxLook {
        bool tile = false;
        base::Rect uv;
        base::Color startColor = base::Color::White; // at the bottom, or at the left
        base::Color endColor = base::Color::White;
        bool horizontal = false;
        bool pad = true; // stays clear of the edges of its part of the texture
        std::span<const base::Rect> holes;
        float scaleFactor = 1;
        float padFactor = 1;
    };
    void SetAsBox(std::int32_t width, std::int32_t height, platform::Texture* texture, const BoxLook& look);
    void SetAsBox(std::int32_t width, std::int32_t height, std::int32_t textureID, const BoxLook& look);
    void SetAsBox(std::int32_t width, std::int32_t height, const base::Color& color = base::Color::White)
    {
        SetAsBox(width, height, color, color);
    }
    void SetAsBox(std::int32_t width, std::int32_t height, const base::Color& start, const base::Color& end,
        bool horizontal = false);
    void SetAsScreenCapture(); // the screen as it was at the first call

    void SetQuads(std::span<const base::Rect> pixels, std::span<const base::Rect> uvs, std::int32_t textureID);
    void SetQuadsWithTransforms(std::span<const base::Rect> pixels, std::span<const base::Rect> uvs,
        std::span<const base::Matrix> transforms, std::int32_t textureID);
    void SetFrom(QuadBufferBuilder& buffer);
    void CopyBuffersFrom(const SimpleSprite& source);
    void CopyTextureFrom(const SimpleSprite& source);
    void CopyForText(const SimpleSprite& source); // its letters in colours of one's own

    // --- Meshes of one's own

    struct CustomMesh {
        std::span<base::Vector3> vertices;
        std::span<base::Vector2> uvs;
        std::span<base::Color> colors; // multiplied by tint and alpha
        std::span<std::int32_t> indices;
    };
    CustomMesh SizeForCustomMesh(std::int32_t vertexCount, std::int32_t triangleCount);
    void RefreshMesh(); // shows what the buffers hold
    std::span<const base::Vector3> Vertices() const { return vertices; }
    std::span<const base::Vector2> UVs() const { return uvs; }
    std::span<const std::int32_t> TriIndices() const { return triIndices; }
    void SetVertices(std::vector<base::Vector3> to);
    base::Rect CalculateVerticesRect() const;

    // --- Temporary frame: one picture in place of everything; whatever else is shown next ends it

    // `contained`: the tint and alpha that the picture was taken with.
    void SetTemporaryFrame(const base::Rect& bounds, const base::Matrix& transform, platform::Texture* texture,
        const base::Rect& uv, const base::Color& contained = base::Color::White);
    void RemoveTemporaryFrame();
    bool HasTempFrame() const { return temporary; }
    base::Event<void(bool)> OnTemporaryFrameChanged;

    // --- Colours and material (simple_sprite_material.cpp)

    float Alpha() const { return alpha; }
    const base::Color& Tint() const { return tint; }
    void UpdateTintAndAlpha(const base::Color& newTint, float newAlpha);
    base::Color GetFinalColor() const { return {tint.r, tint.g, tint.b, alpha}; }
    // Other colours for some vertices; they count from the next UpdateVertexColors on.
    void OverrideVertexColors(std::int32_t start, std::int32_t end, const base::Color& color);
    void ClearOverrideColors() { overrideColors.clear(); }
    void UpdateVertexColors();

    bool Greyscale() const { return parameters.Grayscale; }
    void SetGreyscale(bool greyscale);
    bool Highlight() const { return parameters.Highlight; }
    void SetHighlight(bool highlight);
    bool Additive() const { return parameters.AdditiveBlending; }
    void SetAdditive(bool additive);
    bool NoOverwrite() const { return parameters.ZTest == platform::Compare::Less; }
    void SetNoOverwrite(bool noOverwrite); // leaves out where something of the same depth is
    bool IsMask() const { return parameters.Type == MaterialType::Mask; }
    bool IsMasked() const;
    void UpdateMasking(bool isMask, std::int32_t maskLayer, const MaskedInfo& masked);
    const MaterialParameters& MaterialParams() const { return parameters; }

    std::int32_t TextureID() const { return lastFrameTextureID; } // -1 for a texture without one
    void SetTexture(platform::Texture* texture);
    void SetMaterial(platform::Material* material);

private:
    struct OverrideColor {
        std::int32_t start;
        std::int32_t end;
        base::Color color;
    };
    struct TemporaryFrame;

    bool RequestFrame(std::int32_t& frame);
    void BuildFrame(std::int32_t frame);
    void BuildNineSlicedFrame(std::int32_t frame);
    void UseTexture(std::int32_t textureID);
    void ClearTexture();
    void ChangeBufferSize(std::int32_t quads);
    void WriteQuads(std::span<const base::Rect> pixels, std::span<const base::Rect> uvs, std::int32_t textureID);
    void WriteQuad(std::int32_t quad, const base::Rect& box, const base::Rect& uv); // the box's y is its top, up
    std::array<base::Color, 4> TemporaryColors() const;
    void EndTemporaryFrame(bool tell);
    void ApplyMaterial();
    void MeasureMesh();

    Drawable& owner;
    base::Ref<platform::SceneObject> sceneObj;
    std::vector<base::Vector3> vertices;
    std::vector<base::Vector2> uvs;
    std::vector<base::Color> colors;
    std::vector<base::Color> baseColors; // none unless some vertices have colours of their own
    std::vector<std::int32_t> triIndices;

    std::vector<base::Ref<SpriteSequenceDef>> sequences;
    base::Dictionary<std::string, base::Ref<SpriteSequenceDef>> keySequences;
    base::Ref<SpriteSequenceDef> currentSequence;
    std::int32_t currentFrame = -1;
    std::int32_t lastFrameSet = -1;
    std::int32_t lastFrameTextureID = -1;
    base::Vector2 currentFrameCenter;
    base::Vector2 textureSize; // in logical pixels
    float customWidth = 0;
    float customHeight = 0;
    bool widthIsSet = false;
    bool heightIsSet = false;
    base::Rect meshBounds;
    base::Rect nineRect;
    bool useNine = false;

    base::Color tint = base::Color::White;
    float alpha = 1;
    std::vector<OverrideColor> overrideColors;
    MaterialParameters parameters;
    base::Ref<TemporaryFrame> temporary;
    base::Ref<platform::Texture> screenTexture;
};

}
