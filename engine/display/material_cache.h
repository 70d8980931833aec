#pragma once

#include "base/dictionary.h"
#include "base/singleton.h"
#include "engine/display/material_parameters.h"

namespace engine
{

// Shares one material among sprites with equal parameters, so that they can be drawn together.
class MaterialCache : public base::Object, public base::Singleton<MaterialCache>
{
public:
    platform::Material& GetCachedMaterial(const MaterialParameters& parameters);
    // For temporary textures, which the cache would keep alive.
    base::Ref<platform::Material> MakeMaterial(const MaterialParameters& parameters);
    // A material for the caller alone, for temporary pictures. Return it with ReturnTempMaterial.
    base::Ref<platform::Material> GetCachedTempMaterial(const MaterialParameters& parameters);
    void ReturnTempMaterial(platform::Material* material);
    void TextureUnloaded(platform::Texture* texture);
    std::int32_t NotFoundCount() const { return notFoundCount; } // materials made so far

    // Applies the parameters to an existing material.
    static void UpdateMaterial(platform::Material& material, const MaterialParameters& parameters);
    static bool MatchesMaterialType(const platform::Material& material, MaterialType type);

private:
    base::Dictionary<MaterialParameters, base::Ref<platform::Material>> materials;
    std::vector<base::Ref<platform::Material>> unused; // reusable, since they differ only in their values
    std::int32_t notFoundCount = 0;
};

}
