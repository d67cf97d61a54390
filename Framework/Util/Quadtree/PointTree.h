#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/OrderedMap.h"
#include <limits>
#include <vector>

namespace Quorvel {

// One square of a plane: four smaller ones, or at the last depth the things that lie in it.
template<class T> class PointNode {
    using Vector2 = Engine::Vector2;

public:
    PointNode(Vector2 center, Vector2 size, int depth, int depthLimit)
        : _depthSelf(depth), _depthLimit(depthLimit), _boundLeftBottom(center - size / 2), _boundRightTop(center + size / 2),
          _center(center), _size(size) {
        if (!IsLastDepth()) CreateChildNodes();
    }

    Vector2 Center() const { return _center; }
    Vector2 Size() const { return _size; }
    bool IsLastDepth() const { return _depthSelf >= _depthLimit; }
    bool InBound(Vector2 pos) const { // edges included
        return pos.x >= _boundLeftBottom.x && pos.x <= _boundRightTop.x && pos.y >= _boundLeftBottom.y && pos.y <= _boundRightTop.y;
    }

    void Add(const T& target, Vector2 pos, int64_t key) {
        if (IsLastDepth())
            _dataSet[key] = {target, pos};
        else if (PointNode* child = Find(pos))
            child->Add(target, pos, key);
        else
            Engine::Log::Error(
                Engine::Format("[Quorvel.Util.Quadtree.Node.Add] 정보를 추가하지 못했습니다. pos: ({0:f2}, {1:f2})", pos.x, pos.y));
    }
    void Remove(int64_t key) {
        _dataSet.Remove(key);
        for (PointNode& child : _childNodes) child.Remove(key);
    }
    bool TryGetNearby(Vector2 pos, T& nearby) {
        nearby = {};
        if (!IsLastDepth()) {
            PointNode* child = Find(pos);
            return child && child->TryGetNearby(pos, nearby);
        }
        float nearest = std::numeric_limits<float>::max();
        for (auto& [key, data] : _dataSet)
            if (float distance = (data.Pos - pos).LengthSquared(); distance < nearest) {
                nearest = distance;
                nearby = data.Target;
            }
        return !_dataSet.IsEmpty();
    }
    void Clear() {
        _childNodes.clear();
        _dataSet.Clear();
    }

private:
    struct Data {
        T Target{};
        Vector2 Pos;
    };
    static constexpr int CHILD_NODE_SIZE = 4;

    void CreateChildNodes() {
        _childNodes.reserve(CHILD_NODE_SIZE);
        Vector2 quarter = _size / 4;
        for (Vector2 side : {Vector2{-1, -1}, Vector2{1, -1}, Vector2{-1, 1}, Vector2{1, 1}})
            _childNodes.emplace_back(_center + quarter * side, _size / 2, _depthSelf + 1, _depthLimit);
    }
    PointNode* Find(Vector2 pos) { // on a shared edge the first one
        for (PointNode& child : _childNodes)
            if (child.InBound(pos)) return &child;
        return nullptr;
    }

    int _depthSelf, _depthLimit;
    Vector2 _boundLeftBottom, _boundRightTop, _center, _size;
    OrderedMap<int64_t, Data> _dataSet;
    std::vector<PointNode> _childNodes;
};

// Files things under places on a plane, and finds the one nearest to a point within that point's own cell. Clear is its end.
// Things are told apart by their numbers; whoever gives numbers of his own files one thing a number in each cell.
template<class T> class PointTree {
public:
    PointTree(Engine::Vector2 center, Engine::Vector2 size, int depthLimit) : _rootNode(center, size, 1, depthLimit) {}

    void Add(const T& target, Engine::Vector2 pos) { Add(target, pos, KeyOf(target)); }
    void Add(const T& target, Engine::Vector2 pos, int64_t key) { _rootNode.Add(target, pos, key); }
    void Remove(const T& target) { RemoveKey(KeyOf(target)); }
    void RemoveKey(int64_t key) { _rootNode.Remove(key); }
    bool TryGetNearby(Engine::Vector2 pos, T& nearby) { return _rootNode.TryGetNearby(pos, nearby); }
    void Clear() { _rootNode.Clear(); }

private:
    static int64_t KeyOf(const T& target) {
        if constexpr (requires { target->GetInstanceID(); })
            return target->GetInstanceID();
        else
            return int64_t(target);
    }
    PointNode<T> _rootNode;
};

} // namespace Quorvel
