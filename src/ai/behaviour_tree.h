#pragma once
// Behaviour trees decide what footballers, teams, the crowd and the commentary do next. People write them as files, see
// tree_files.h; what their leaves ask and do is code, see leaf.h.
//
//     Selector       the first child that succeeds
//     Sequence       every child, for as long as they succeed
//     Inverter       succeeds when its child does not
//     Reference      another tree
//
// A tree keeps nothing between two questions: each walks down from the root until the answer is known, so one tree
// serves both teams and all footballers. Whoever asks hands over what the leaves look at:
//
//     aiTree->OnUpdate(LeafView{match, ball, player});
#include "serialization/binary.h"

enum class TaskStatus { Success, Failure, Inactive };  ///< to all but the one who asked, Inactive is a failure

/// What leaves look at is a struct of references, such as a match, or a match and one of its footballers. A leaf made for
/// the first serves in trees that are asked with the second, too.
struct ViewKind {
    const char* name;
    const ViewKind* base = nullptr;
    const void* (*toBase)(const void* view) = nullptr;

    bool includes(const ViewKind& wanted) const { return this == &wanted || (base && base->includes(wanted)); }
};
/// Defined beside each view.
template <class View> extern const ViewKind viewKind;
template <class View, class Base> constexpr ViewKind extendedView(const char* name) {
    return {name, &viewKind<Base>, [](const void* view) -> const void* {
        return static_cast<const Base*>(static_cast<const View*>(view));
    }};
}

struct AnyView {
    const ViewKind* kind;
    const void* view;
    /// Null when it does not include that.
    const void* as(const ViewKind& wanted) const {
        AnyView now = *this;
        while (now.kind != &wanted) {
            if (!now.kind->base) return nullptr;
            now = {now.kind->base, now.kind->toBase(now.view)};
        }
        return now.view;
    }
};

/// What concerns only those who write a tree.
struct NodeLabel {
    std::string Name, FriendlyName;
    bool Disabled = false;                             ///< not written, if it stands in a Selector or Sequence
};

/// A node of a tree. Each frame walks through a thousand of them, so they are small enough to stay at hand.
struct ITask_BTree {
    std::unique_ptr<const NodeLabel> label;            ///< null in a loaded tree

    virtual ~ITask_BTree() = default;
    virtual TaskStatus OnUpdate(const AnyView& now) const = 0;
    /// Once, when the tree has been loaded to be asked with such views. Throws std::runtime_error.
    virtual void OnAwake(const ViewKind& view) { for (const auto& child : children()) child->OnAwake(view); }
    virtual std::span<std::unique_ptr<ITask_BTree>> children() { return {}; }

    // Stored as its names and flag, then the name of its kind, then what that kind stores.
    using Family = ITask_BTree;
    static void writeMember(Writer& out, const ITask_BTree* task);
    static std::unique_ptr<ITask_BTree> readMember(Reader& in);
    FIELDS(ITask_BTree)
};
using Task = std::unique_ptr<ITask_BTree>;

struct XBehaviorTree {
    std::string name;                                  ///< of its file
    Task mTask;                                        ///< the root; null where the file was no good: the tree fails

    template <class View> TaskStatus OnUpdate(const View& now) const { return OnUpdate(AnyView{&viewKind<View>, &now}); }
    TaskStatus OnUpdate(const AnyView& now) const { return mTask ? mTask->OnUpdate(now) : TaskStatus::Failure; }
};

/// What Selector and Sequence have in common.
struct Composite_BTree : ITask_BTree {
    std::vector<Task> mChilds;                         ///< none is null

    std::span<Task> children() override { return mChilds; }
    void writeBinary(Writer& out) const;
    void readBinary(Reader& in);
    static constexpr bool storedAsValue = true;
};

struct Selector_BTree final : Composite_BTree {
    TaskStatus OnUpdate(const AnyView& now) const override;
    FIELDS_WITH_BASE(Selector_BTree, ITask_BTree, mChilds)
};

struct Sequence_BTree final : Composite_BTree {
    TaskStatus OnUpdate(const AnyView& now) const override;
    FIELDS_WITH_BASE(Sequence_BTree, ITask_BTree, mChilds)
};

struct Inverter_BTree final : ITask_BTree {
    Task mChild;

    std::span<Task> children() override { return {&mChild, mChild ? 1u : 0u}; }
    TaskStatus OnUpdate(const AnyView& now) const override;
    static constexpr bool storedAsValue = true;
    FIELDS_WITH_BASE(Inverter_BTree, ITask_BTree, mChild)
};

struct Reference_BTree final : ITask_BTree {
    std::string ReferName;                             ///< of the other tree
    std::shared_ptr<const XBehaviorTree> child;

    void OnAwake(const ViewKind& view) override;       ///< loads it
    TaskStatus OnUpdate(const AnyView& now) const override { return child ? child->OnUpdate(now) : TaskStatus::Failure; }
    static constexpr bool storedAsValue = true;
    FIELDS_WITH_BASE(Reference_BTree, ITask_BTree, ReferName)
};

/// Stands where a tree was made for the other match mode, which has no such leaf. It fails; the loader says so.
struct UnKnown_BTree final : ITask_BTree {
    void OnAwake(const ViewKind& view) override;
    TaskStatus OnUpdate(const AnyView&) const override { return TaskStatus::Failure; }
    static constexpr bool storedAsValue = true;
    FIELDS_WITH_BASE(UnKnown_BTree, ITask_BTree)
};
