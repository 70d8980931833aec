#pragma once

#include "engine/display/graphic_def.h"

namespace engine
{

// All definitions with the same name: variants of a graphic for different sizes, the default first.
// Owned by the graphic factory.
class GraphicDefNameSet : public base::Object
{
public:
    explicit GraphicDefNameSet(std::string name) : Name(std::move(name)) { }
    explicit GraphicDefNameSet(const base::Json& record) { ReadData(record); }

    std::string Name;
    std::vector<base::Ref<GraphicDef>> Defs;

    void ReadData(const base::Json& record); // creates a definition for each of "available_sizes"
    // Replaces a placeholder by this definition, or copies loaded contents into an existing definition.
    void MergeDef(GraphicDef* definition);
    void MergeDefs(std::span<const base::Ref<GraphicDef>> definitions);
    GraphicDef* GetDefaultSize() const { return Defs.empty() ? nullptr : Defs.front().Get(); }
    GraphicDef* GetBestSize(std::int32_t width, std::int32_t height) const;
    bool IsFont() const { return !Defs.empty() && Defs.front()->IsFont(); }

private:
    void Merge(GraphicDef* definition);
    void Sort();
};

}
