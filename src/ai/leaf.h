#pragma once
// The leaves of the behaviour trees: questions about the match, and actions in it. Each is a row in a table, under the
// name that the tree files use. One without settings is a function:
//
//     {"ConditionIsHighBall", [](const LeafView& now) { return now.ball.IsHighBallNow; }},
//
// One with settings is a struct with a field list, and its row is `leaf<ConditionCheckMyMoveState>`:
//
//     struct ConditionCheckMyMoveState {
//         MoveState moveState = MoveState::ForwardMove;
//         FIELDS(ConditionCheckMyMoveState, moveState)
//         bool holds(const LeafView& now) const { return now.host.motionEntity.moveState == moveState; }
//     };
//
// Questions answer with a bool. Actions say `run` in place of `holds`, and give a TaskStatus, or nothing when they
// cannot fail. A leaf remembers nothing: one tree serves all footballers, and what lasts belongs to the match. Settings
// that have to be worked out once, such as the hash of a name, are worked out in `void OnInit()`.
#include "ai/behaviour_tree.h"

struct NoSettings { FIELDS(NoSettings) };

namespace leafDetail {

template <class Answer, class View> TaskStatus statusOf(Answer answer, const View& now) {
    using Given = decltype(answer(now));
    if constexpr (std::is_same_v<Given, TaskStatus>) return answer(now);
    else if constexpr (std::is_same_v<Given, bool>) return answer(now) ? TaskStatus::Success : TaskStatus::Failure;
    else return answer(now), TaskStatus::Success;
}

template <class> struct ViewOf;
template <class Given, class T, class View> struct ViewOf<Given (T::*)(const View&) const> { using type = View; };

}  // namespace leafDetail

struct Leaf {
    const char* name;
    const Record& (*settings)();
    const ViewKind* looksAt;
    TaskStatus (*run)(const void* settings, const void* view);
    void (*init)(void* settings) = nullptr;

    template <class Answer>
    constexpr Leaf(const char* leafName, Answer) : name(leafName), settings(NoSettings::fieldList<>) {
        using View = typename leafDetail::ViewOf<decltype(&Answer::operator())>::type;
        looksAt = &viewKind<View>;
        run = [](const void*, const void* view) {
            return leafDetail::statusOf(Answer(), *static_cast<const View*>(view));
        };
    }
    template <class T>
    constexpr explicit Leaf(std::type_identity<T>) : name(T::fieldListName), settings(T::template fieldList<>) {
        constexpr bool asks = requires { &T::holds; };
        const auto use = [this]<class Given, class View>(Given (T::*)(const View&) const) {
            looksAt = &viewKind<View>;
            run = [](const void* at, const void* view) {
                const auto answer = [&](const View& now) {
                    if constexpr (asks)
                        return static_cast<const T*>(at)->holds(now);
                    else
                        return static_cast<const T*>(at)->run(now);
                };
                return leafDetail::statusOf(answer, *static_cast<const View*>(view));
            };
        };
        if constexpr (asks) use(&T::holds);
        else use(&T::run);
        if constexpr (requires { &T::OnInit; }) init = [](void* at) { static_cast<T*>(at)->OnInit(); };
    }
};
template <class T> inline constexpr Leaf leaf{std::type_identity<T>()};

/// Once for each table, before trees are loaded. Stored data may name the leaves from then on.
void registerLeaves(std::span<const Leaf> leaves);
const Leaf* findLeaf(std::string_view name);           ///< null for an unknown name

/// A leaf in a tree, with its settings.
struct Leaf_BTree final : ITask_BTree {
    void* const settings;
    const ViewKind* const looksAt;                     // both as `leaf` has them, but at hand
    TaskStatus (*const run)(const void* settings, const void* view);
    const Leaf& leaf;

    explicit Leaf_BTree(const Leaf& kind) : settings(kind.settings().make()), looksAt(kind.looksAt), run(kind.run), leaf(kind) {}
    ~Leaf_BTree() override { leaf.settings().destroy(settings); }
    void OnAwake(const ViewKind& view) override;
    TaskStatus OnUpdate(const AnyView& now) const override {
        const void* view = now.as(*looksAt);
        return view ? run(settings, view) : TaskStatus::Failure;
    }
};
