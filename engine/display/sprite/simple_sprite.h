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

// The content of a display node: a frame of its graphic, a box, a list of quads or a custom mesh. Owned by its node.
//
// Coordinates are in the node's pixels with y up, so a frame extends below its pivot. Texture rectangles are given by
// their left and *top* edge; the bottom is y − height. Quads use the vertex order of platform::Mesh.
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
    void SetFrame(std::int32_t frame); // wraps around at the end
    std::int32_t CurrentFrame() const { return currentFrame; }
    void ClearSpriteInfo(); // removes the sequences, but keeps what is drawn
    void ClearSequences(); // also clears what is drawn

    // Rebuilds the frame with the next request, even if it is the same.
    bool FrameDirty = false;

    // --- Size

    bool IsRendererEnabled() const { return sceneObj->MeshVisible(); }
    void SetRendererEnabled(bool enabled) { sceneObj->SetMeshVisible(enabled); }
    bool HasSize() const { return IsRendererEnabled() || (customWidth > 0 && customHeight > 0); }
    base::Rect InternalCoordsSize() const; // y up
    base::Vector2 CenterPoint() const { return currentFrameCenter; }
    float OriginalWidth() const;
    float OriginalHeight() const;
    // Size of the nine-slice; sides that aren't set use the frame's size.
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

    // Start and end of the stretched middle, as fractions of the frame from the left and the top.
    const base::Rect& NineRect() const { return nineRect; }
    void SetNineRect(const base::Rect& cuts);
    void ResetNineSlice();

    // --- Boxes and quads (simple_sprite_boxes.cpp); pixel rectangles have y down

    void SetSimpleBox(const base::Rect& pixels, const base::Rect& uv, bool forceTopLeft = false);
    void SetSimpleBox(const base::Rect& pixels, std::int32_t textureID, const base::Rect& uv);
    void SetSimpleBox(const base::Rect& pixels, platform::Texture* texture, const base::Rect& uv);
    void SetSimpleBox(platform::Texture* texture, bool forceTopLeft = false);
    void SetCropBox(std::int32_t width, std::int32_t height); // shows only the middle of the first frame

    struct BoxLook {
        bool tile = false;
        base::Rect uv;
        base::Color startColor = base::Color::White; // bottom or left end of the gradient
        base::Color endColor = base::Color::White;
        bool horizontal = false;
        bool pad = true; // keeps a distance from the edges of its texture region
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
    void SetAsScreenCapture(); // shows the screen as it was at the first call

    void SetQuads(std::span<const base::Rect> pixels, std::span<const base::Rect> uvs, std::int32_t textureID);
    void SetQuadsWithTransforms(std::span<const base::Rect> pixels, std::span<const base::Rect> uvs,
        std::span<const base::Matrix> transforms, std::int32_t textureID);
    void SetFrom(QuadBufferBuilder& buffer);
    void CopyBuffersFrom(const SimpleSprite& source);
    void CopyTextureFrom(const SimpleSprite& source);
    void CopyForText(const SimpleSprite& source); // copies letters, so that they can have other colours

    // --- Custom meshes

    struct CustomMesh {
        std::span<base::Vector3> vertices;
        std::span<base::Vector2> uvs;
        std::span<base::Color> colors; // multiplied by tint and alpha
        std::span<std::int32_t> indices;
    };
    CustomMesh SizeForCustomMesh(std::int32_t vertexCount, std::int32_t triangleCount);
    void RefreshMesh(); // uploads changes of the buffers
    std::span<const base::Vector3> Vertices() const { return vertices; }
    std::span<const base::Vector2> UVs() const { return uvs; }
    std::span<const std::int32_t> TriIndices() const { return triIndices; }
    void SetVertices(std::vector<base::Vector3> to);
    base::Rect CalculateVerticesRect() const;

    // --- Temporary frame: replaces everything by one picture, until something else is shown

    // A picture of the sprite itself already contains its tint, alpha and shades.
    enum class PictureOf : std::uint8_t { Anything, Itself };
    void SetTemporaryFrame(const base::Rect& bounds, const base::Matrix& transform, platform::Texture* texture,
        const base::Rect& uv, PictureOf content = PictureOf::Anything);
    void RemoveTemporaryFrame();
    bool HasTempFrame() const { return temporary; }
    base::Event<void(bool)> OnTemporaryFrameChanged;

    // --- Colours and material (simple_sprite_material.cpp)

    float Alpha() const { return alpha; }
    const base::Color& Tint() const { return tint; }
    void UpdateTintAndAlpha(const base::Color& newTint, float newAlpha);
    base::Color GetFinalColor() const { return {tint.r, tint.g, tint.b, alpha}; }
    // Overrides the colours of some vertices, from the next UpdateVertexColors on.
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
    void SetNoOverwrite(bool noOverwrite); // doesn't draw over sprites of the same depth
    bool IsMask() const { return parameters.Type == MaterialType::Mask; }
    bool IsMasked() const;
    void UpdateMasking(bool isMask, std::int32_t maskLayer, const MaskedInfo& masked);
    const MaterialParameters& MaterialParams() const { return parameters; }

    std::int32_t TextureID() const { return lastFrameTextureID; } // -1 if the texture has no id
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
    void WriteQuad(
        std::int32_t quad, const base::Rect& box, const base::Rect& uv); // y of the box is its top edge, with y up
    std::array<base::Color, 4> TemporaryColors() const;
    void EndTemporaryFrame(bool tell);
    void ApplyMaterial();
    void MeasureMesh();

    Drawable& owner;
    base::Ref<platform::SceneObject> sceneObj;
    std::vector<base::Vector3> vertices;
    std::vector<base::Vector2> uvs;
    std::vector<base::Color> colors;
    std::vector<base::Color> baseColors; // only if some vertices have their own colours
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
