#pragma once

#include "base/dictionary.h"
#include "base/singleton.h"
#include "engine/display/material_parameters.h"

namespace engine
{

// One material for all sprites that want the same, so that they can be drawn together.
class MaterialCache : public base::Object, public base::Singleton<MaterialCache>
{
public:
    platform::Material& GetCachedMaterial(const MaterialParameters& parameters);
    // For textures that come and go, which the cache would keep.
    base::Ref<platform::Material> MakeMaterial(const MaterialParameters& parameters);
    // One of the caller's own, for pictures that soon go away; it gives it back with ReturnTempMaterial.
    base::Ref<platform::Material> GetCachedTempMaterial(const MaterialParameters& parameters);
    void ReturnTempMaterial(platform::Material* material);
    void TextureUnloaded(platform::Texture* texture);
    std::int32_t NotFoundCount() const { return notFoundCount; } // materials made so far

    // Makes any material one that these parameters ask for.
    static void UpdateMaterial(platform::Material& material, const MaterialParameters& parameters);
    static bool MatchesMaterialType(const platform::Material& material, MaterialType type);

private:
    base::Dictionary<MaterialParameters, base::Ref<platform::Material>> materials;
    std::vector<base::Ref<platform::Material>> unused; // they differ in nothing but their values
    std::int32_t notFoundCount = 0;
};

}
