#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A shape with a white rim and a soft glow, generated from its outline. Derived classes draw the fill.
class OutlinedShapeDrawable : public Drawable
{
public:
    explicit OutlinedShapeDrawable(std::string name);

    Drawable& ColorLayer() const { return *colorLayer; }
    Drawable& BorderLayer() const { return *borderLayer; }
    Drawable& GlowLayer() const { return *glowLayer; }
    bool HasMesh() const { return hasMesh; }
    void Create(); // call it once the size is known, and after changes

protected:
    virtual void CreateMesh(Drawable& into) = 0;
    // Closed paths around the fill, as indices of mesh vertices.
    virtual std::vector<std::vector<std::int32_t>> GetOutlineIndices() = 0;

private:
    void DoOutline(Drawable& into, double growth, const base::Color& color);

    base::Ref<Drawable> colorLayer;
    base::Ref<Drawable> borderLayer;
    base::Ref<Drawable> glowLayer;
    bool hasMesh = false;
};

}
