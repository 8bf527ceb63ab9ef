#include <gtest/gtest.h>

#include <filesystem>

#include "ai/leaf.h"
#include "ai/tree_files.h"
#include "core/log.h"
#include "match/leaves/register.h"
#include "serialization/by_name.h"
#include "serialization/data_files.h"

/// What the leaves of these tests look at. The narrow view has less to see.
struct NarrowView { std::string& asked; };
struct WideView : NarrowView { int answer; };
template <> const ViewKind viewKind<NarrowView>{"a name"};
template <> const ViewKind viewKind<WideView> = extendedView<WideView, NarrowView>("a name and a number");

namespace {

ENUM(Kind, none, small, large)
ENUM(CKind, nothing, little, much)

struct AnswerIs {
    int answer = 1;
    Kind kind = Kind::small;
    std::string wish;
    int wished = 0;
    FIELDS(AnswerIs, answer, kind, wish)
    void OnInit() { wished = int(wish.size()); }
    bool holds(const WideView& now) const { return now.answer == answer + wished; }
};
struct CAnswerIs {
    CKind kind = CKind::nothing;
    int answer = 0, only = 7;
    FIELDS(CAnswerIs, kind, answer, only)
    TaskStatus run(const NarrowView&) const { return TaskStatus::Inactive; }
};

const Leaf testLeaves[] = {
    {"Yes", [](const NarrowView& now) { now.asked += 'Y'; return true; }},
    {"No", [](const NarrowView& now) { now.asked += 'N'; return false; }},
    {"Idle", [](const NarrowView& now) { now.asked += 'I'; return TaskStatus::Inactive; }},
    {"Act", [](const WideView& now) { now.asked += 'A'; }},
    leaf<AnswerIs>, leaf<CAnswerIs>,
};

/// Trees in a folder of their own, as the packed game has them.
struct BehaviourTrees : testing::Test {
    const std::string folder =
        testing::TempDir() + "behaviour_trees_" + testing::UnitTest::GetInstance()->current_test_info()->name();
    std::string asked, log;
    LogSink before = setLogSink([this](LogType, std::string_view line) { log.append(line).append("\n"); });

    static void SetUpTestSuite() {
        registerLeaves(testLeaves);
        registerTreeNodes();
    }
    BehaviourTrees() { DataFiles::init(true, folder, ""); }
    ~BehaviourTrees() override {
        AICreator::unloadBtrees();
        DataFiles::useAB = false;
        setLogSink(before);
        std::filesystem::remove_all(folder);
    }
    void save(const std::string& path, std::string_view json) {
        ASSERT_TRUE(XFile::WriteAllBytes(folder + "/ResRoot/" + path, compileTree(*parseTree(json, path))));
    }
    TaskStatus ask(std::string_view json, int answer = 0) {
        Task root = readTree(compileTree(*parseTree(json, "test")));
        root->OnAwake(viewKind<WideView>);
        asked.clear();
        return XBehaviorTree{"test", std::move(root)}.OnUpdate(WideView{{asked}, answer});
    }
};

TEST_F(BehaviourTrees, WalkUntilTheAnswerIsKnown) {
    const struct { const char* tree; TaskStatus answer; const char* asked; } cases[] = {
        {R"({"Sequence": []})", TaskStatus::Success, ""},
        {R"({"Selector": []})", TaskStatus::Failure, ""},
        {R"({"Sequence": ["Yes", "Idle", "Yes"]})", TaskStatus::Failure, "YI"},
        {R"({"Selector": ["Idle", "No", "Yes", "No"]})", TaskStatus::Success, "INY"},
        {R"({"Inverter": "Idle"})", TaskStatus::Success, "I"},
        {R"({"Inverter": {"Sequence": ["Yes", "Act"]}})", TaskStatus::Failure, "YA"},
        {R"("Idle")", TaskStatus::Inactive, "I"},
        {R"({"Sequence": ["Yes", {"No": {}, "Disabled": true}, {"Name": "last", "Yes": {}}]})", TaskStatus::Success, "YY"},
    };
    for (const auto& [tree, answer, asks] : cases) {
        EXPECT_EQ(ask(tree), answer) << tree;
        EXPECT_EQ(asked, asks) << tree;
    }
}

TEST_F(BehaviourTrees, LeavesHaveSettings) {
    EXPECT_EQ(ask(R"({"AnswerIs": {"answer": 4, "kind": "large", "wish": "ab"}})", 6), TaskStatus::Success);
    EXPECT_EQ(ask(R"("AnswerIs")", 1), TaskStatus::Success);
    EXPECT_EQ(ask(R"("AnswerIs")", 2), TaskStatus::Failure);
}

TEST_F(BehaviourTrees, CompiledFormHoldsNamesKindsAndSettings) {
    const std::vector<uint8_t> bytes = compileTree(*parseTree(R"({"Sequence": ["Yes"]})", ""));
    const std::string none(9, '\0');                   // two names and a flag
    const std::string expected =
        none + std::string("\x0e\0\0\0Sequence_BTree\1\0\0\0", 22) + none + std::string("\3\0\0\0Yes\0", 8);
    EXPECT_EQ(std::string(bytes.begin(), bytes.end()), expected);
}

TEST_F(BehaviourTrees, DumpsShowKindsNamesAndSettings) {
    const Task root = parseTree(R"({"Inverter": {"Name": "one", "AnswerIs": {}}})", "");
    EXPECT_EQ(XJsonReflection::serialize("tree", root),
              "\"tree\":{\n\t\"type\":\"Inverter_BTree\",\n\t\"name\":\"\",\n\t\"mChild\":{\n\t\t\"type\":\"AnswerIs\",\n"
              "\t\t\"name\":\"one\",\n\t\t\"answer\":\"1\",\n\t\t\"kind\":\"small\",\n\t\t\"wish\":\"\"\n\t}\n}");
}

TEST_F(BehaviourTrees, SlipsOfThePenAreNamedWithTheirPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"Selector": ["Yes", {"Sequence": ["Yess"]}]})", "a.json.Selector[1].Sequence[0].Yess: there is no such leaf"},
        {R"({"AnswerIs": {"anwser": 1}})", "a.json.AnswerIs: there is no setting anwser"},
        {R"({"AnswerIs": {"answer": "x"}})", "a.json.AnswerIs: answer: not a whole number"},
        {R"({"Yes": {}, "No": {}})", "a.json.No: a second node in one place"},
        {R"({"Inverter": 3})", "a.json.Inverter: not a node"},
        {R"({"Sequence": "Yes"})", "a.json.Sequence: not a list of nodes"},
    };
    for (const auto& [tree, error] : cases) {
        try {
            parseTree(tree, "a.json");
            ADD_FAILURE() << tree;
        } catch (const JsonError& thrown) {
            EXPECT_STREQ(thrown.what(), error);
        }
    }
}

TEST_F(BehaviourTrees, AreSharedAndSurviveBadFiles) {
    save("ai_configs/main", R"({"Selector": [{"Reference": "Circle"}, {"Reference": "../secret"}, {"Reference": "Lost"},
                                             {"Reference": "Short"}, {"Reference": "Coach_Part"}, "No"]})");
    save("ai_configs/circle", R"({"Selector": [{"Reference": "Main"}, "Yes"]})");
    save("ai_configs/short", R"({"Sequence": ["Yes", "Yes"]})");
    std::filesystem::resize_file(folder + "/ResRoot/ai_configs/short", 60);
    save("coachai/coach_part", R"("Yes")");
    save("ai_configs/narrow", R"({"Sequence": ["Yes", "Act"]})");

    const auto main = AICreator::createTree<WideView>("Main");
    EXPECT_EQ(main, AICreator::createTree<WideView>("Main"));
    EXPECT_EQ(main->OnUpdate(WideView{{asked}, 0}), TaskStatus::Success);
    EXPECT_EQ(asked, "Y") << "only the tree of the coach mode could be read";
    const auto narrow = AICreator::createTree<NarrowView>("Narrow");
    EXPECT_EQ(narrow->OnUpdate(NarrowView{asked}), TaskStatus::Failure);
    EXPECT_EQ(log, "behaviour tree Circle: it leads back to Main\n"
                   "behaviour tree ../secret: a tree has a name, not a path\n"
                   "behaviour tree Lost: there is no file AI_configs/Lost\n"
                   "behaviour tree Short: byte 57: the data ends too early\n"
                   "behaviour tree Narrow: Act looks at a name and a number, and the tree is asked about a name\n");
}

TEST_F(BehaviourTrees, GoOverToTheCoachMode) {
    Task tree = parseTree(R"({"Sequence": [{"AnswerIs": {"answer": 5, "kind": "large"}, "Name": "five"}, "Yes"]})", "");
    makeCoachTree(tree);
    const auto* twin = dynamic_cast<Leaf_BTree*>(tree->children()[0].get());
    ASSERT_TRUE(twin);
    EXPECT_EQ(twin->label->Name, "five");
    EXPECT_EQ(toJson(*twin->leaf.settings().type, twin->settings), R"({"kind":2,"answer":5,"only":7})");
    EXPECT_TRUE(dynamic_cast<UnKnown_BTree*>(tree->children()[1].get()));
    EXPECT_EQ(readTree(compileTree(*tree))->children().size(), 2u);
}

}  // namespace
