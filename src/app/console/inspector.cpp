#include "app/console/inspector.h"

#include "config/cells.h"
#include "config/settings/all.h"
#include "config/settings/login.h"
#include "ui/framework/windows.h"

// ---- plain values ----

static bool isFixedPoint(const FieldType& type) {
    return &type == &typeOf<XNumber> || (type.isFixed && type.width == sizeof(XNumber));
}

std::string plainText(const FieldType& type, const void* at, int part) {
    if (type.shape == Shape::text) return *static_cast<const std::string*>(at);
    const void* const value = static_cast<const char*>(at) + part * type.width;
    if (isFixedPoint(type)) return toText(*static_cast<const XNumber*>(value));
    if (!type.isFloat) return toText(wholeNumber(type, value));
    return type.width == sizeof(float) ? toText(*static_cast<const float*>(value))
                                       : toText(*static_cast<const double*>(value));
}

template <class T> static T realNumber(const std::string& text) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size()
               ? value
               : throw std::invalid_argument(quoted(text) + " is no number");
}

static void setWhole(const FieldType& type, void* at, const std::string& text) {
    const auto value = wholeNumber<int64_t>(text);
    if (!value) throw noWholeNumber(text);
    const int64_t before = wholeNumber(type, at);
    setWholeNumber(type, at, *value);
    if (wholeNumber(type, at) == *value) return;
    setWholeNumber(type, at, before);
    throw std::out_of_range(text + " does not fit");
}

void setPlainText(const FieldType& type, void* at, const std::string& text, int part) {
    if (type.shape == Shape::text) return void(*static_cast<std::string*>(at) = text);
    void* const value = static_cast<char*>(at) + part * type.width;
    if (isFixedPoint(type)) *static_cast<XNumber*>(value) = XNumber::Parse(text);
    else if (!type.isFloat) setWhole(type, value, text);
    else if (type.width == sizeof(float)) *static_cast<float*>(value) = realNumber<float>(text);
    else *static_cast<double*>(value) = realNumber<double>(text);
}

// ---- rows ----

namespace {

struct CellTexts final : InspectorCell<TypedData> {
    using InspectorCell::InspectorCell;
    void onOpened() override {
        write(0, data.name);
        for (size_t i = 0; i < data.values.size(); ++i) {
            const auto field = component<engine::TextField>(int(i) + 1);
            if (!field) continue;
            TypedData::Value& value = data.values[i];
            field->readOnly = !value.callback;
            field->setQuietly(value.text);
            listen(field->ended, [&value](const std::string& typed) {
                if (typed == value.text) return;
                value.text = typed;
                if (value.callback) value.callback(typed);
            });
        }
    }
};

struct SwitchData { std::string name; bool* value; };
struct CellToggle final : InspectorCell<SwitchData> {
    using InspectorCell::InspectorCell;
    void onOpened() override {
        write(0, data.name);
        const auto toggle = component<engine::Switch>(1);
        if (!toggle) return;
        toggle->setQuietly(*data.value);
        listen(toggle->changed, [this](bool isOn) { *data.value = isOn; });
    }
};

struct ChoiceData { std::string name; const FieldType* type; void* value; };
struct CellEnum final : InspectorCell<ChoiceData> {
    using InspectorCell::InspectorCell;
    void onOpened() override {
        write(0, data.name);
        const auto box = component<engine::ChoiceBox>(1);
        if (!box) return;
        const std::string now(data.type->names().nameOf(wholeNumber(*data.type, data.value)));
        std::vector<engine::ChoiceOption> options{{.text = now, .picture = {}}};          // the present one first
        for (const EnumNames::Value& value : data.type->names().all())
            if (value.name != now) options.push_back({.text = value.name, .picture = {}});
        box->options = options;
        box->setQuietly(0);
        listen(box->changed, [this, box](int chosen) {
            if (const auto value = data.type->names().valueOf(box->options()[size_t(chosen)].text))
                setWholeNumber(*data.type, data.value, *value);
        });
    }
};

}  // namespace

// ---- the object ----

void WindowAnyObj::onOpened() {
    for (const Part row : {buttonRow, textRow1, textRow2, textRow3, toggleRow, choiceRow}) node(row)->setActive(false);
    add<UIListCellItem::CellButton>(buttonRow, {"返回", [this] { closeSelf(); }});
    if (mModel.record) display("", *mModel.record->type, mModel.object.get());
    const auto shown = component<UIListContainer>(container);
    shown->setDatas(list);
    shown->display();
}

void WindowAnyObj::addTexts(TypedData row) {
    const Part rows[] = {textRow1, textRow2, textRow3};
    const Part pattern = rows[row.values.size() - 1];
    add<CellTexts>(pattern, std::move(row));
}

/// Numbers that belong together, in one row if there are at most three.
void WindowAnyObj::addParts(const std::string& name, const FieldType& type, void* at) {
    TypedData row{name, {}};
    const auto names = splitAt(type.partNames, ' ');
    for (int part = 0; part < type.parts; ++part) {
        TypedData::Value value{plainText(type, at, part),
                               [&type, at, part](const std::string& text) { setPlainText(type, at, text, part); }};
        if (type.parts <= 3) row.values.push_back(std::move(value));
        else addTexts({formatText("{0}.{1}", name, names[size_t(part)]), {std::move(value)}});
    }
    if (!row.values.empty()) addTexts(std::move(row));
}

void WindowAnyObj::display(const std::string& name, const FieldType& type, void* at) {
    switch (type.shape) {
        case Shape::boolean: return add<CellToggle>(toggleRow, {name, static_cast<bool*>(at)});
        case Shape::enumeration: return add<CellEnum>(choiceRow, {name, &type, at});
        case Shape::integer: case Shape::real: case Shape::text: case Shape::raws: return addParts(name, type, at);
        case Shape::list:
            addTexts({name, {{}}});
            for (size_t i = 0; i < type.list->size(at); ++i) display(toText(i), *type.item, type.list->at(at, i));
            return;
        case Shape::optional: case Shape::pointer:
            if (void* const held = type.holder->get(at)) display(name, *type.item, held);
            return;
        case Shape::record:
            eachField(type.record(), [&](const Field& field) {
                display(field.notes.label ? field.notes.label : field.name, *field.type, field.of(at));
            });
            return;
        case Shape::custom: return;
    }
}

// ---- the list of settings ----

/// In the order in which developers know them.
static constexpr std::pair<const char*, const char*> settingNames[] = {
    {"CAIParamConfig", "教练模式比赛 AI相关配置"},
    {"CCommonConfig", "教练模式比赛 通用配置"},
    {"CGoalConfig", "教练模式比赛 目标相关配置"},
    {"CPhysicalPowerConfig", "教练模式比赛 球员体力配置"},
    {"CPlayerConfig", "教练模式比赛 球员相关配置"},
    {"CScriptEventConfig", "教练模式比赛 事件相关配置"},
    {"CUIConfig", "教练模式-UI配置"},
    {"AIParameterConfig", "AI参数"},
    {"AutoStealConfig", "自动抢断配置"},
    {"AvoidConfig", "躲避数据配置"},
    {"AvoidPlayerConfig", "避人参数配置"},
    {"CameraConfig", "摄像机配置"},
    {"ClearanceConfig", "破坏球配置"},
    {"ConstConfig", "通用老配置"},
    {"CornerKickConfig", "角球数据配置"},
    {"DebugSwichConfig", "调试开关"},
    {"DefenceConfig", "防守配置"},
    {"DribbleConfig", "趟球配置"},
    {"FootballConfig", "Football配置"},
    {"FreeKickConfig", "任意球站位配置"},
    {"FreeMoveConfig", "无球跑配置"},
    {"FuncSwitchConfig", "功能开关"},
    {"GetBallConfig", "GetBall条件配置"},
    {"GoalKeeperConfig", "守门员配置"},
    {"GoalKickConfig", "球门球参数配置"},
    {"GoToStealConfig", "GoToSteal配置"},
    {"IKDataConfig", "IK限制数据"},
    {"LoginConfig", "登录配置"},
    {"MatchCommonConfig", "比赛通用配置"},
    {"PassBallConfig", "传球参数配置"},
    {"PassHighConfig", "起高球相关配置"},
    {"PatchConfig", "补丁包配置"},
    {"PenaltyKickConfig", "点球数据配置"},
    {"PerformanceTestConfig", "性能测试配置"},
    {"PhysicalPowerConfig", "球员体力配置"},
    {"PlayerModelConfig", "球员模型配置"},
    {"RunToPointConfig", "跑位到点配置"},
    {"ScriptConfig", "脚本限制配置"},
    {"ShootConfig", "射门参数配置"},
    {"StartShowConfig", "进场动画设置"},
    {"StopBallConfig", "停球配置"},
    {"SupplyPositionConflict", "目标选点冲突配置"},
    {"TempSwitchConfig", "临时开关配置"},
    {"ThrowInConfig", "边界球参数配置"},
    {"UIParameterConfig", "外围系统功能参数设置"},
    {"VerifyConfig", "验证服配置"},
    {"XAvatarConfig", "新动作系统骨架配置"}};

/// Those that this program has, the nameless ones at the end.
static std::vector<std::pair<std::string, SettingClass>> namedSettings() {
    std::vector<SettingClass> all = AllSettings::list();
    all.push_back(LoginConfig::describe());
    std::vector<std::pair<std::string, SettingClass>> named;
    for (const auto& [cls, name] : settingNames)
        if (const auto found = std::ranges::find(all, std::string_view(cls), &SettingClass::name); found != all.end()) {
            named.emplace_back(name, *found);
            all.erase(found);
        }
    for (const SettingClass& setting : all) named.emplace_back(setting.name, setting);
    return named;
}

void WindowAllConfig::onOpened() {
    enum Part { container, buttonRow };
    node(buttonRow)->setActive(false);
    const auto rows = std::make_shared<UIListCells>();
    const auto add = [&](std::string name, std::function<void()> callback) {
        using Button = UIListCellItem::CellButton;
        rows->push_back(
            UIListView<Button, Button::Data>::create(node(buttonRow), {std::move(name), std::move(callback)}));
    };
    add("返回", [this] { closeSelf(); });
    for (const auto& [name, setting] : namedSettings())
        add(name, [setting] {
            UIManager::Singleton().open(WindowAnyObj::path, InspectedObject{setting.live(), &setting.record()});
        });
    const auto list = component<UIListContainer>(container);
    list->setDatas(rows);
    list->display();
}

void registerInspector() {
    registerWindow<WindowAllConfig>(WindowAllConfig::path);
    registerWindow<WindowAnyObj>(WindowAnyObj::path);
}
