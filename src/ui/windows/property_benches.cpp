#include "ui/windows/property_benches.h"

#include <charconv>

#include "config/config_reader.h"
#include "config/tables/energy.h"
#include "config/tables/training.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/input/input_commands.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "serialization/data_files.h"
#include "ui/framework/windows.h"

using namespace UIListCellItem;
using engine::Handle;
using engine::Node;

/// For what the match tells later, when the window may have gone.
template <class Window, class Call> static auto ifOpen(Call call) {
    return [call](auto&... told) {
        if (auto* const open = dynamic_cast<Window*>(UIManager::Singleton().getOpendWindow(Window::path))) call(*open, told...);
    };
}

void BenchWindow::goTo(const char* path) {
    const MatchShown match = shown;
    closeSelf();
    UIManager::Singleton().open(path, match);
}
void BenchWindow::goBack() { goTo(Practice_Property_MainWindow::path); }

// ---- the menu ----

void Practice_Property_MainWindow::onOpened() {
    static constexpr struct { const char *name, *window; PracticePropertyType type; } benches[] = {
        {"冲刺速度逻辑", Practice_Property_RunSpeedWindow::path, PracticePropertyType::RunSpeed},
        {"推挤拉扯", Practice_Property_ShoveEvent::path, PracticePropertyType::ShoveEvent},
        {"趟球训练", Practice_Property_Dribble::path, PracticePropertyType::Dribble},
        {"射门训练", Practice_Property_Shoot::path, PracticePropertyType::Shoot}};
    send(std::make_shared<CmdPropertyReset>());
    CreateTextNum();
    menu.emplace(*this, at("训练列表"));
    const Handle<Node> pattern = at("项目单元");
    pattern->setActive(false);
    for (const auto& bench : benches)
        menu->add<CellButton>(pattern, {.name = bench.name, .callback = [this, &bench] {
            const auto choose = std::make_shared<CmdPropertyTypeSelect>();
            choose->practiceType = bench.type;
            send(choose);
            goTo(bench.window);
        }});
    onButton("退出", [this] { if (shown.match) shown.match->room->leaveBattle(); });
}

/// They lie flat on the grass.
void Practice_Property_MainWindow::CreateTextNum() const {
    if (objPoints || !bench()) return;
    objPoints = ResManger::newGameObject("Points", "test points");
    for (int number = 1; number <= MatchPractice_Property::testPoints; ++number) {
        const XVector2 place = bench()->testPoint(number);
        const Handle<Node> marker = ResManger::newGameObject(std::to_string(number), "test point");
        marker->setParent(objPoints, engine::Keep::local);
        marker->setLocal({float(place.x), 0.05f, float(place.y)}, quat::euler(90, 0, 0));
        const Handle<engine::ShownText> text = marker->add<engine::ShownText>();
        text->text = marker->name;
        text->characterSize = 2;
        text->anchor = text->align = engine::TextAlign::centre;
        text->colour = Colour{0, 1, 1, 1};
    }
}

// ---- running ----

namespace {

using Run = PracticeData_RunSpeed;

XNumber between(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }

constexpr struct { const char *name, *label; XNumber (*value)(const Run&); } columns[Practice_Property_RunSpeedWindow::figures] = {
    {"sprintSpeedParam", "冲刺速度属性值", [](const Run& r) { return r.sprintSpeedParam; }},
    {"sprintSpeed", "冲刺速度", [](const Run& r) { return r.sprintSpeed; }},
    {"speedUpParam", "加速属性值", [](const Run& r) { return r.speedUpParam; }},
    {"speedUp", "加速速倍率", [](const Run& r) { return r.speedUp; }},
    {"t", "从起点到目标点总耗时", [](const Run& r) { return r.x4 - r.x1; }},
    {"s", "从起点到目标点总距离", [](const Run& r) { return between(r.pos_x1, r.pos_x4); }},
    {"t0", "从启动到冲刺速度耗时", [](const Run& r) { return r.x3 - r.x1; }},
    {"s0", "从启动到冲刺速度距离", [](const Run& r) { return between(r.pos_x1, r.pos_x3); }},
    {"angle", "转向角度", [](const Run& r) { return r.angle; }},
    {"v1", "启动完成时速度", [](const Run& r) { return r.v1; }},
    {"t1", "启动耗时", [](const Run& r) { return r.x2 - r.x1; }},
    {"t2", "加速耗时", [](const Run& r) { return r.x3 - r.x2; }},
    {"s2", "加速距离", [](const Run& r) { return between(r.pos_x2, r.pos_x3); }},
    {"t3", "持续冲刺时间", [](const Run& r) { return r.x4 - r.x3; }},
    {"s3", "持续冲刺距离", [](const Run& r) { return between(r.pos_x3, r.pos_x4); }}};

/// The first row for an ability; 0 where the table ends.
template <class Row> XNumber lookUp(const std::vector<Row>& rows, XNumber ability, XNumber Row::*value) {
    const auto row = std::ranges::find(rows, int(ability), &Row::value);
    return row == rows.end() ? 0 : (*row).*value;
}

constexpr const char* byteOrderMark = "\xEF\xBB\xBF";

}  // namespace

Practice_Property_RunSpeedWindow::ResultData Practice_Property_RunSpeedWindow::measured(const PracticeData& record) {
    ResultData result;
    for (size_t i = 0; i < figures; ++i) result[i] = columns[i].value(record);
    return result;
}

std::string Practice_Property_RunSpeedWindow::ToString(const ResultData& result) {
    std::string line;
    for (const XNumber value : result) line += toText(value) + "\t";
    return line;
}

void Practice_Property_RunSpeedWindow::SetPanelParam(PracticeData& into, const PracticeData& from) {
    into.sprintSpeedParam = from.sprintSpeedParam, into.speedUpParam = from.speedUpParam, into.speedUpStart = from.speedUpStart;
    into.startPoint = from.startPoint, into.targetPoint = from.targetPoint, into.setAngle = from.setAngle;
    into.sprintSpeed = from.sprintSpeed, into.speedUp = from.speedUp;
    into.startPos = from.startPos, into.targetPos = from.targetPos;
    into.forward = (into.targetPos - into.startPos).normalized().x0z().rotate(into.setAngle);
}

void Practice_Property_RunSpeedWindow::onAddListeners() {
    onButton("开始运行", [this] { ButtonStart(); });
    onButton("保存结果表并退出", [this] { SaveData(), goBack(); });
    onButton("修改参数", [this] { ShowParamsPanel(true); });
    onButton("保存结果列表按钮", [this] { SaveData(); });
    const auto exchange = [this](bool confirms) {
        if (!bench()) return;
        for (const auto& [id, chosen] : {std::pair(testedPlayer, &dataA_temp), std::pair(testedOpponent, &dataB_temp)})
            confirms ? SetPanelParam(recordOf(id), *chosen) : SetPanelParam(*chosen, recordOf(id));
        show("参数选择面板", false);
    };
    onButton("确定参数按钮", [=] { exchange(true); });
    onButton("取消参数按钮", [=] { exchange(false); });
}

void Practice_Property_RunSpeedWindow::onOpened() {
    for (const char* pattern : {"类型1：+1-1带影响参数", "类型2：+1-1+7-7", "类型3：开关", "类型4：Text", "结果单元"}) show(pattern, false);
    listParam.emplace(*this, at("参数选项列表"));
    listResult.emplace(*this, at("结果列表"));
    file = ResPath::ResRoot01 + "PracticeResultData3.csv";
    if (!XFile::Exists(file)) {
        std::string head = byteOrderMark;
        for (const auto& column : columns) head += std::string(column.name) + "\t";
        if (!XFile::WriteAllText(file, head)) XLogger::LogError("cannot write " + file);
    }
    if (bench()) for (const int id : {testedPlayer, testedOpponent}) equip(*bench()->GetPlayer(id), 100, {});
    ShowParamsPanel(true);
}

void Practice_Property_RunSpeedWindow::ShowParamsPanel(bool isShown) {
    if (isShown) displayParamList(), show("结果面板", false);
    show("参数选择面板", isShown);
}

void Practice_Property_RunSpeedWindow::displayParamList() {
    listParam->clear();
    if (!bench()) return;
    addSettings("PlayerA", recordOf(testedPlayer), dataA_temp, 4);
    addSettings("PlayerB", recordOf(testedOpponent), dataB_temp, 2);
}

void Practice_Property_RunSpeedWindow::addSettings(const char* name, const PracticeData& now, PracticeData& chosen, XNumber slowestStart) {
    const Handle<Node> step = at("类型1：+1-1带影响参数"), point = at("类型2：+1-1+7-7");
    const auto none = [](XNumber) { return std::string("无"); };
    const auto sprints = std::make_shared<std::vector<TestSprintSpeedConfigItem>>(ConfigReader::ReadCSV<TestSprintSpeedConfigItem>("match/Practice/TestSprintSpeed"));
    const auto gains = std::make_shared<std::vector<TestAccelerationConfigItem>>(ConfigReader::ReadCSV<TestAccelerationConfigItem>("match/Practice/TestAcceleration"));
    listParam->add<CellText>(at("类型4：Text"), {name});
    listParam->add<CellButtonSetParamCell1>(step, {"冲刺速度属性值", now.sprintSpeedParam, [&chosen, sprints](XNumber value) {
        chosen.sprintSpeedParam = value;
        return toText(chosen.sprintSpeed = lookUp(*sprints, value, &TestSprintSpeedConfigItem::sprintSpeed));
    }, 5, 0, 100});
    listParam->add<CellButtonSetParamCell1>(step, {"加速度属性值", now.speedUpParam, [&chosen, gains](XNumber value) {
        chosen.speedUpParam = value;
        return toText(chosen.speedUp = lookUp(*gains, value, &TestAccelerationConfigItem::Acceleration));
    }, 5, 0, 100});
    listParam->add<CellButtonSetParamCell1>(step, {"开始加速时速度", now.speedUpStart, [&chosen, none](XNumber value) { return none(chosen.speedUpStart = value); },
                                                   XNumber::half, slowestStart, 7.5_x});
    const auto choosePoint = [&](const char* text, int number, int PracticeData::*chosenNumber, XVector2 PracticeData::*place) {
        listParam->add<CellButtonSetParamCell2>(point, {text, number, [this, &chosen, chosenNumber, place](int value) {
            chosen.*chosenNumber = value;
            chosen.*place = bench()->testPoint(value);
        }, 1, MatchPractice_Property::testPoints});
    };
    choosePoint("初始化点位置", now.startPoint, &PracticeData::startPoint, &PracticeData::startPos);
    choosePoint("目标带点位置", now.targetPoint, &PracticeData::targetPoint, &PracticeData::targetPos);
    listParam->add<CellButtonSetParamCell1>(step, {"初始面向", now.setAngle, [&chosen, none](XNumber value) { return none(chosen.setAngle = value); }, 90, 0, 270});
}

void Practice_Property_RunSpeedWindow::ButtonStart() {
    XLogger::Log("开始运行");
    if (!bench()) return;
    bench()->startRuns(ifOpen<Practice_Property_RunSpeedWindow>([](auto& open, PracticeData& record) { open.ShowResult(record); }));
    show("结果面板", false);
}

void Practice_Property_RunSpeedWindow::ShowResult(PracticeData& record) {
    record.isEnd = true;
    const PracticeData &a = recordOf(testedPlayer), &b = recordOf(testedOpponent);
    if (!a.isEnd || !b.isEnd) return;
    const ResultData ofA = measured(a), ofB = measured(b);
    results.insert(results.end(), {ofA, ofB});
    listResult->clear();
    for (size_t i = 0; i < figures; ++i) listResult->add<CellDataAB>(at("结果单元"), {columns[i].label, ofA[i], ofB[i]});
    show("参数选择面板", false);
    show("结果面板", true);
}

void Practice_Property_RunSpeedWindow::SaveData() {
    if (results.empty()) return;
    const std::optional<std::string> before = XFile::ReadAllText(file);
    if (!before) return XLogger::LogError("cannot read " + file);
    std::string lines = *before;
    if (!lines.starts_with(byteOrderMark)) lines.insert(0, byteOrderMark);
    if (!lines.ends_with('\n')) lines += '\n';
    for (const ResultData& result : results) lines += ToString(result) + "\n";
    if (XFile::WriteAllText(file, lines)) XLogger::Log("保存成功！");
    else XLogger::LogError("cannot write the results to " + file + ": close it elsewhere");
    results.clear();
}

// ---- dribbling ----

void Practice_Property_Dribble::onAddListeners() {
    onButton("btnstart", [this] { OnClickStart(); });
    onButton("btnParam", [this] { ShowParamsPanel(!at("paramsPanel")->active()); });
    onButton("btnBack", [this] { goBack(); });
}

void Practice_Property_Dribble::ShowParamsPanel(bool isShown) {
    show("paramsPanel", isShown);
    show("tipsPanel", isShown);
}

void Practice_Property_Dribble::onOpened() {
    const Handle<Node> step = at("类型1：+1-1带影响参数"), toggle = at("类型3：开关");
    for (const Handle<Node>& pattern : {step, toggle}) pattern->setActive(false);
    ShowParamsPanel(true);
    listCells.emplace(*this, at("参数选项列表"));
    listCells->add<CellButtonSetParamCell1>(step, {"冲刺速度属性", dataTemp.dribbleSpeed, [this](XNumber value) { return toText((dataTemp.dribbleSpeed = value) / 100); }, 10, 0, 100});
    listCells->add<CellBool>(toggle, {"是否为5步一趟", dataTemp.isFiveDribble, [this](bool on) { dataTemp.isFiveDribble = on; }});
}

void Practice_Property_Dribble::OnClickStart() {
    XLogger::Log("点击开始！");
    ShowParamsPanel(false);
    if (bench()) bench()->startDribble(dataTemp, ifOpen<Practice_Property_Dribble>([](auto& open) { open.OnArriveEndPos(); }));
}

void Practice_Property_Dribble::OnArriveEndPos() {
    const int frames = bench()->FrameIndex - bench()->GetPlayer(testedPlayer)->practice_dribble->frameStart;
    component<engine::Label>("time")->text = toText(frames * SyncSetting::interval);
    ShowParamsPanel(true);
}

// ---- shoving ----

std::optional<vec2> Practice_Property_ShoveEvent::validPosInputValue(const std::string& text) {
    vec2 place;
    const char *from = text.data(), *const end = from + text.size();
    const auto x = std::from_chars(from, end, place.x);
    if (x.ec != std::errc() || x.ptr == end || *x.ptr != ',') return {};
    const auto y = std::from_chars(x.ptr + 1, end, place.y);
    return y.ec == std::errc() && y.ptr == end && std::isfinite(place.x) && std::isfinite(place.y) ? std::optional(place) : std::nullopt;
}

void Practice_Property_ShoveEvent::readPosition(std::string_view field, vec2& position, const char* usual) {
    const auto typed = component<engine::TextField>(field);
    listen(typed->ended, [=, &position](const std::string& text) {
        if (const std::optional<vec2> place = validPosInputValue(text)) position = *place;
        else typed->set(usual), position = *validPosInputValue(usual);
    });
    typed->setQuietly(usual);
    position = *validPosInputValue(usual);
}

void Practice_Property_ShoveEvent::onAddListeners() {
    onButton("Start", [this] { StartShoveEvent(); });
    onButton("SetPanel", [this] { toggle("ParamPanel"); });
    onButton("Back", [this] { goBack(); });
    readPosition("aPosInputField", duel.aPosition, "42,-24");
    readPosition("bPosInputField", duel.bPosition, "40,-25");
}

void Practice_Property_ShoveEvent::onOpened() {
    XLogger::Log("初始化成功!");
    static constexpr struct { const char* name; XNumber PracticeData_ShoveEvent::*ability; } rows[] = {
        {"speed属性", &PracticeData_ShoveEvent::speed},     {"strong属性", &PracticeData_ShoveEvent::strong},
        {"mark属性", &PracticeData_ShoveEvent::mark},       {"balance属性", &PracticeData_ShoveEvent::balance},
        {"其他属性", &PracticeData_ShoveEvent::other}};
    const Handle<Node> numbers = at("unitInput2"), toggle = at("unitToggle"), speeds = at("unit");
    for (const Handle<Node>& pattern : {numbers, toggle, speeds}) pattern->setActive(false);
    listParams.emplace(*this, at("listParam"));
    for (const auto& row : rows)
        listParams->add<CellInput2>(numbers, {row.name, duel.dataTempA.*row.ability, duel.dataTempB.*row.ability, [this, &row](XNumber a, XNumber b) {
            duel.dataTempA.*row.ability = a;
            duel.dataTempB.*row.ability = b;
        }});
    listParams->add<CellBool>(toggle, {"躺球者是否加速", duel.isSpeedUp, [this](bool on) { duel.isSpeedUp = on; }});
    listShowData.emplace(*this, at("listData"));
    runtimeData_speed = &listShowData->add<CellRuntimeDataAB>(speeds, {.name = "统计速度"});
}

void Practice_Property_ShoveEvent::onLateUpdate() {
    if (!bench() || !runtimeData_speed) return;
    const auto speedOf = [&](int id) { return toText(bench()->GetPlayer(id)->motionEntity.playerRealVelocity.magnitude()); };
    runtimeData_speed->SetRuntimeText(speedOf(testedPlayer), speedOf(testedOpponent));
}

void Practice_Property_ShoveEvent::StartShoveEvent() {
    send(std::make_shared<CmdPropertyShoveEvent>(duel));
    show("ParamPanel", false);
}

// ---- shooting ----

Handle<Node> Practice_Property_Shoot::in(std::string_view panel, std::string_view part) const {
    return component<UIContext>(panel)->getGameObject2(part);
}

void Practice_Property_Shoot::onAddListeners() {
    const auto onButton = [this](std::string_view button, std::function<void()> action) {
        listen(in("functionPanel", button)->get<engine::PushButton>()->clicked, std::move(action));
    };
    onButton("btnParams", [this] { ShowSetParams(!at("paramsPanel")->active()); });
    onButton("btnShootOnce", [this] { PracticeOnce(); });
    onButton("btnShoot1000", [this] { Practice1000(); });
    onButton("btnBack", [this] { goBack(); });
}

void Practice_Property_Shoot::ShowSetParams(bool isShown) {
    show("paramsPanel", isShown);
    if (isShown) show("resultPanel", false);
}

void Practice_Property_Shoot::onOpened() {
    for (const char* pattern : {"cell_input", "cell_enum", "cell_bool"}) in("paramsPanel", pattern)->setActive(false);
    in("resultPanel", "cell_Text")->setActive(false);
    list_params.emplace(*this, in("paramsPanel", "listContainer"));
    list_result.emplace(*this, in("resultPanel", "listContainer"));
    ShowSetParams(true);
    if (!bench()) return;
    bench()->leaveToBench();
    using enum PracticeShootType;
    using enum XGoalHeadTypeEnum;
    const XNumber ground = bench()->ball->radius;
    _dataShootTemp.ballPos.y = ground;
    _dataShootTemp.shootConfig = {{脚射门Shoot, Top_Shoot, ground},        {头射门ShootHead, Top_Shoot, 4.5_x},
                                  {反弹头球ShootLowKick, Top_ShootPush, 4.5_x}, {吊射ShootHighKick, Top_ShootFlip, ground},
                                  {头球吊射ShootHighHead, Top_ShootFlip, 4.5_x}, {地滚推射PushShoot, Top_ShootPush, ground},
                                  {高球推射PushShoot, Top_ShootPush, 1.5_x}};
    DisplaySetParams();
}

void Practice_Property_Shoot::DisplaySetParams() {
    PracticeData_Shoot& set = _dataShootTemp;
    const auto number = [&](const char* name, XNumber& value) { list_params->add<CellInput1>(in("paramsPanel", "cell_input"), {name, value, [&value](XNumber now) { value = now; }}); };
    const auto choice = [&]<class T>(const char* name, T& value) { list_params->add<CellEnum<T>>(in("paramsPanel", "cell_enum"), {name, [&value](T now) { value = now; }, int(value)}); };
    const auto toggle = [&](const char* name, bool& value) { list_params->add<CellBool>(in("paramsPanel", "cell_bool"), {name, value, [&value](bool now) { value = now; }}); };
    number("射门位置球平面坐标X", set.ballPos.x);
    number("射门位置球平面坐标Z", set.ballPos.z);
    number("射术shoot", set.shoot);
    number("射门力量shootstrong", set.shootstrong);
    number("头球head", set.head);
    number("弧度radian", set.radian);
    number("其他属性", set.other);
    number("射门力度", set.energy);
    choice("输入方向选择", set.inputType);
    choice("射门类型选择", set.shootType);
    toggle("是否需要守门员", set.isNeedGk);
    toggle("是否手动射门", set.isManualShoot);
    number("守门员属性gk_saveball", set.gk_saveball);
    number("守门员属性gk_controll", set.gk_controll);
    number("守门员属性gk_reaction", set.gk_reaction);
    number("守门员其他属性", set.gk_other);
}

void Practice_Property_Shoot::prepare() const {
    const XVector2 goal = bench()->GetPlayer(testedPlayer)->oppTeam->OwnDoor->getCenter();
    bench()->shooting().results.dis2door = XVector2::Distance(_dataShootTemp.ballPos.xz(), goal);
}

void Practice_Property_Shoot::PracticeOnce() {
    if (!bench()) return;
    const auto shot = std::make_shared<CmdPropertyShoot>();
    shot->data_temp = _dataShootTemp;
    send(shot);
    prepare();
    bench()->judgeNextShot(ifOpen<Practice_Property_Shoot>([](auto& open) {
        open.bench()->SetUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate, true);
        open.ShowResult(false);
    }));
    bench()->audience->resetCamera();
    ShowSetParams(false);
    show("resultPanel", false);
}

void Practice_Property_Shoot::Practice1000() {
    if (!bench()) return;
    prepare();
    bench()->shootMany(_dataShootTemp, MULTICOUNT);
    ShowResult(true);
}

void Practice_Property_Shoot::ShowResult(bool isOfMany) {
    const PracticeShootResults& shots = bench()->shooting().results;
    show("paramsPanel", false);
    show("resultPanel", true);
    list_result->clear();
    const auto add = [this](const char* name, const auto& value) { list_result->add<CellTextValue>(in("resultPanel", "cell_Text"), {name, toText(value)}); };
    add("距离", shots.dis2door);
    add("出球速度", shots.kickSpeed);
    add("历时", shots.timeEnd - shots.timeKick);
    if (isOfMany) {
        add("得分次数", XNumber(shots.countSuccess));
        add("射正次数", XNumber(shots.countShootIn));
        add("失败次数", XNumber(shots.countFailure));
        add("未出界次数", XNumber(shots.countNoOutofRange));
    } else {
        add("结果", nameOf(shots.resultType));
        add("是否为扑救", shots.countGKCatch == 1);
    }
    add("射门成功率判定成功次数", shots.countShootInSuccess);
    add("射门偏向死角次数", shots.countCorrectDeadCorner);
    add("射门偏向守门员次数", shots.countCorrectGK);
    add("射门Roll=1次数", shots.countCorrectRoll1);
    add("射门Roll=2次数", shots.countCorrectRoll2);
    if (!isOfMany) return;
    add("单组测试进球率", XNumber(shots.countSuccess) / MULTICOUNT);
    add("单组测试扑救率", XNumber(shots.countGKCatch) / MULTICOUNT);
}

// ---- charging ----

std::array<XNumber, Practice_ChargingWindow::frames> Practice_ChargingWindow::ramp(int count) {
    std::array<XNumber, frames> percent;
    for (int frame = 0; frame < frames; ++frame) percent[size_t(frame)] = frame >= count - 1 ? 100 : 100 * frame / (count - 1);
    return percent;
}

void Practice_ChargingWindow::onAddListeners() {
    onClick(function, [this] { ShowPanel1(!node(frameSetting)->active()), ShowPanel2(false); });
    onClick(ok, [this] { OnClickOk(); });
    onClick(back, [this] { ShowPanel1(true); });
    onClick(confirm, [this] { OnClickComfirm(); });
}

void Practice_ChargingWindow::onOpened() {
    node(item)->setActive(false);
    list.emplace(*this, node(container));
    ShowPanel1(false);
}

void Practice_ChargingWindow::ShowPanel1(bool isShown) {
    node(frameSetting)->setActive(isShown);
    ShowPanel2(false);
}

void Practice_ChargingWindow::OnClickOk() {
    const std::string& text = component<engine::TextField>(input)->get();
    const auto [end, wrong] = std::from_chars(text.data(), text.data() + text.size(), count);
    if (wrong != std::errc() || end != text.data() + text.size() || count < 3 || count > 20) return;
    list_value = ramp(count);
    list->clear();
    for (int frame = 0; frame < frames; ++frame)
        list->add<CellInputIndex>(node(item), {formatText("第{0}帧(30帧/s)力度", frame), frame, list_value[size_t(frame)],
                                               [this](int index, XNumber value) { list_value[size_t(index)] = value; }});
    node(frameSetting)->setActive(false);
    ShowPanel2(true);
}

void Practice_ChargingWindow::OnClickComfirm() {
    EnergyTypeConfigItem curve;
    std::ranges::copy(list_value, std::begin(curve.energy));
    curve.id = 1;
    if (shown.match) shown.match->charges->PracticeEnegy(count, curve);
    ShowPanel2(false);
}

void registerBenches() {
    registerWindow<Practice_Property_MainWindow>(Practice_Property_MainWindow::path);
    registerWindow<Practice_Property_RunSpeedWindow>(Practice_Property_RunSpeedWindow::path);
    registerWindow<Practice_Property_Dribble>(Practice_Property_Dribble::path);
    registerWindow<Practice_Property_ShoveEvent>(Practice_Property_ShoveEvent::path);
    registerWindow<Practice_Property_Shoot>(Practice_Property_Shoot::path);
    registerWindow<Practice_ChargingWindow>(Practice_ChargingWindow::path);
}
