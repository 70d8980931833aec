/*
 * Keeps items in a grid of buckets, one per cell, with a directory from each item to the bucket
 * that holds it, so that moving or removing an item needs no search. AddOrUpdateItem, RemoveItem
 * and Clear must change both together. The directory points into the bucket vector, which keeps
 * its size after construction. GetItemsWithin returns a lazy range whose iterator walks the cells
 * and skips the empty ones.
 */
#pragma once

#include "base/vector.h"
#include "engine/foundation/i_clearable.h"
#include "engine/foundation/key_view.h"

namespace engine
{

// Finds nearby items quickly: items are stored in the cells of a fixed grid by their last reported position. Items
// reported outside the grid are removed. Derived classes map positions to cells. Items may move during a loop.
template <class T>
class SimpleSpatialHash : public base::Object, public IClearable
{
public:
    struct Cell {
        std::int32_t x = 0;
        std::int32_t y = 0;
        friend bool operator==(Cell, Cell) = default;
    };
    // Knows its cell, so that code holding only a bucket can tell where it is.
    struct Bucket : base::Set<T> {
        Cell Index;
    };

    explicit SimpleSpatialHash(Cell size) : size(size), buckets(std::size_t(size.x) * std::size_t(size.y))
    {
        // The reverse of the formula in BucketAt. With size.y = 4, bucket 6 is cell {1, 2}, and 1
        // * 4 + 2 is 6 again.
        for (std::size_t i = 0; i < buckets.size(); ++i)
            buckets[i].Index = {std::int32_t(i) / size.y, std::int32_t(i) % size.y};
    }
    base::Object& AsObject() final { return *this; }

    void AddOrUpdateItem(base::Vector2 position, const T& item)
    {
        Bucket* bucket = BucketAt(TransformPositionToIndex(position));
        if (!bucket)
            return RemoveItem(item);
        // Already in this cell, so the directory is right too. This is the short way out for items
        // that moved within a cell.
        if (!bucket->Add(item))
            return;
        // Creates a null entry for a new item, which is why the old bucket is checked before
        // removing from it.
        Bucket*& holding = directory[item];
        if (holding)
            holding->Remove(item);
        holding = bucket;
    }
    void RemoveItem(const T& item)
    {
        if (Bucket** holding = directory.Find(item)) {
            (*holding)->Remove(item);
            directory.Remove(item);
        }
    }
    void Clear() override
    {
        // Goes through the items, not the grid, so a large empty grid costs nothing. A bucket with
        // several items is cleared more than once, which does no harm.
        for (const auto& [item, bucket] : directory)
            bucket->Clear();
        directory.Clear();
    }

    std::size_t GetNumberOfItemsAt(base::Vector2 position) const { return GetItemsAt(position).Count(); }
    const base::Set<T>& GetItemsAt(base::Vector2 position) const
    {
        return GetItemsAtIndex(TransformPositionToIndex(position));
    }

    // Items in the cells between two corners, column by column. Returns whole cells, without checking exact positions.
    class ItemsWithin;
    // The range refers to this hash, which must outlive it.
    ItemsWithin GetItemsWithin(base::Vector2 minPosition, base::Vector2 maxPosition) const
    {
        return {*this, TransformPositionToIndex(minPosition), TransformPositionToIndex(maxPosition)};
    }

protected:
    virtual Cell TransformPositionToIndex(base::Vector2 position) const = 0;

    bool IsInRange(Cell index) const { return index.x >= 0 && index.x < size.x && index.y >= 0 && index.y < size.y; }
    KeyView<T, Bucket*> Items() const { return KeyView(directory); }

    // Null outside the grid.
    Bucket* BucketAt(Cell index)
    {
        // The range check can't be left to the vector's size: with size.y = 4, cell {0, 4} would
        // give index 4, which is cell {1, 0}.
        return IsInRange(index) ? &buckets[std::size_t(index.x) * size.y + index.y] : nullptr;
    }
    const Bucket* BucketAt(Cell index) const { return const_cast<SimpleSpatialHash*>(this)->BucketAt(index); }
    Bucket* BucketOf(const T& item) const { return directory.Get(item); } // null for unknown items
    const base::Set<T>& GetItemsAtIndex(Cell index) const
    {
        static const base::Set<T> nothing;
        const Bucket* bucket = BucketAt(index);
        return bucket ? *bucket : nothing;
    }

    // The sets of all cells that contain any of these items, in the order of the items. Unknown items are skipped.
    template <class ItemList>
    std::vector<base::Set<T>> GroupItemsByBucket(const ItemList& items) const
    {
        // Each group holds only the items passed in, not the others in their cell. Items a, b, c
        // in cells P, Q, P give {a, c} and {b}.
        std::vector<base::Set<T>> groups;
        base::Dictionary<const Bucket*, std::size_t> groupOf;
        for (const T& item : items)
            if (const Bucket* bucket = BucketOf(item)) {
                // Adding succeeds only for a bucket not seen before; the size at that moment is
                // the index of the group created next. Indexes are kept since pointers would break
                // when the vector grows.
                if (groupOf.Add(bucket, groups.size()))
                    groups.emplace_back();
                groups[*groupOf.Find(bucket)].Add(item);
            }
        return groups;
    }

private:
    Cell size;
    std::vector<Bucket> buckets;
    base::Dictionary<T, Bucket*> directory;
};

template <class T>
class SimpleSpatialHash<T>::ItemsWithin
{
    using Walker = decltype(std::declval<const base::Set<T>&>().begin());

public:
    // Each corner is clamped on one side only, so an area wholly outside the grid stays empty:
    // with 10 columns, a first.x of 12 meets a last.x of at most 9.
    ItemsWithin(const SimpleSpatialHash& hash, Cell first, Cell last)
        : hash(hash),
          first{std::max(first.x, 0), std::max(first.y, 0)},
          last{std::min(last.x, hash.size.x - 1), std::min(last.y, hash.size.y - 1)}
    {
    }

    class Iterator
    {
    public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        explicit Iterator(const ItemsWithin& range)
            : range(&range),
              cell(range.first),
              item(range.hash.GetItemsAtIndex(cell).begin())
        {
            // The end is recognized by the column alone. Without this, rows 3 to 1 would still
            // give the items in row 3 of each column.
            if (range.first.y > range.last.y)
                cell.x = range.last.x + 1;
            SkipEmpty();
        }
        const T& operator*() const { return *item; }
        Iterator& operator++()
        {
            ++item;
            SkipEmpty();
            return *this;
        }
        Iterator operator++(int)
        {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return cell == other.cell && item == other.item; }
        bool operator==(std::nullptr_t) const { return cell.x > range->last.x; }

    private:
        void SkipEmpty()
        {
            // Goes down a column, then to the first row of the next. The step past the last column
            // may leave the grid, where GetItemsAtIndex returns an empty set.
            while (cell.x <= range->last.x && item == nullptr) {
                if (++cell.y > range->last.y) {
                    cell.y = range->first.y;
                    ++cell.x;
                }
                item = range->hash.GetItemsAtIndex(cell).begin();
            }
        }

        const ItemsWithin* range = nullptr;
        Cell cell;
        Walker item;
    };
    Iterator begin() const { return Iterator(*this); }
    std::nullptr_t end() const { return nullptr; }

private:
    const SimpleSpatialHash& hash;
    Cell first;
    Cell last;
};

}
