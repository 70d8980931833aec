#pragma once

#include "engine/display/graphic_def.h"

namespace engine
{

// All definitions of one name: the same graphic for different sizes, the default one first.
class GraphicDefNameSet : public base::Object
{
public:
    explicit GraphicDefNameSet(std::string name) : Name(std::move(name)) { }
    explicit GraphicDefNameSet(const base::Json& record) { ReadData(record); }

    std::string Name;
    std::vector<base::Ref<GraphicDef>> Defs;

    void ReadData(const base::Json& record); // one definition for each of its "available_sizes"
    // Puts a definition in the place of one that only stood for it, or what it has loaded into one that is there.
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
