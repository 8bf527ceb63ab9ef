#pragma once
// Inside of the engine: who lives in the scene, and in which order they get their callbacks. Used by the frame loop and
// by whoever builds nodes; the game uses node.h.
#include <unordered_map>

#include "engine/node.h"

namespace engine {

struct Life {
    /// A node outside the tree, so that a whole template can be filled in before anybody wakes up.
    static std::unique_ptr<Node> outside(std::string_view name);
    static Node& append(Node& parent, std::unique_ptr<Node> child);
    static Component& append(Node&, const ComponentType&, bool on = true);
    /// Puts a finished subtree into the tree (a root when there is no parent) and wakes it.
    static Handle<Node> enter(std::unique_ptr<Node>, Handle<Node> parent);

    static void startPass();
    static void run(Callback);
    static void paused(bool);
    /// Destroys what was marked, and frees what has ended.
    static void bury(double now);
    /// All nodes of the scene leave the look-ups now and end with this frame; kept ones stay.
    static void endScene();
    /// Ends everything, kept nodes too.
    static void endAll();
    static double now;                                 ///< scaled seconds, as of this frame

    static Handle<Node> clone(const Node&, Handle<Node> parent, Keep);
    static void end(Object&);

  private:
    friend struct Node;
    friend struct Component;
    static std::unique_ptr<Node> copy(const Node&, std::unordered_map<int, Object*>& copies);
    static std::vector<std::unique_ptr<Node>>& siblings(Node&);
    static void refresh(Node&);
    static void tellOfTree(Node&);
    static void wake(Component&);
    static void rest(Component&);
    static void endTree(Node&);
    static void endPart(Component&);
    static void forgetTree(Node&);
};

}  // namespace engine
